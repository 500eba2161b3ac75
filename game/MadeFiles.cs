namespace Parlour;

/// <summary>
/// Files of the game that belong to no puzzle but are made or proven by tools all the same: boards of chess, tables of texts. Their
/// row stands in <see cref="Rooms.Files"/>.
/// </summary>
/// <param name="Name">What "tools levels" and "tools check" know them by.</param>
/// <param name="Faults">Says what is wrong with them.</param>
/// <param name="Make">Makes them: the resource paths with endings, and the texts. Null when they are written by hand.</param>
public sealed record MadeFiles(string Name, Func<IEnumerable<string>> Faults, Func<IEnumerable<(string Path, string Text)>>? Make = null);
