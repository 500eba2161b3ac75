namespace Parlour;

/// <summary>
/// Writes levels to where the game reads them, and reads the drawn figures of which they are made: for level makers and editors.
/// </summary>
public static class LevelFiles
{
    /// <summary>The byte-order mark with which some games' files begin. Readers skip it.</summary>
    public const string Mark = "\uFEFF";

    /// <summary>Where they are written: among the game's own files.</summary>
    public static string Folder { get; set; } = Resources.Folder;

    /// <summary>The figures in a text, one a line. Lines that begin with "#" explain it.</summary>
    public static IEnumerable<string> Figures(string path) =>
        (Resources.Text(path) ?? throw new FormatException($"{path} is missing.")).Split('\n')
            .Where(line => line.Length > 0 && line[0] != '#');

    /// <param name="path">The resource path, with the file's ending.</param>
    /// <param name="text">The level.</param>
    public static void Write(string path, string text)
    {
        var file = Path.Combine(Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text.TrimEnd('\n') + "\n");
    }

    /// <summary>Writes a stage that was drawn in an editor, and answers what there is to say about it.</summary>
    public static string Save(GameName game, int mode, int stage, string text)
    {
        var levels = Rooms.PuzzleOf(game)!.Levels;
        Write(levels.Path((GameMode)(mode - 1), stage) + levels.Ending, text);
        var isOffered = stage > 0 && stage <= LobbyUtils.FetchLevelBrief(game, (GameMode)(mode - 1))?.stageNum;
        return $"Saved level {mode}_{stage}" + (isOffered ? "" : $", not offered yet: see {GameCfg.Path}");
    }
}
