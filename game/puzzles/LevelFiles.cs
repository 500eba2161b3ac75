namespace Parlour;

/// <summary>Writes levels to where the game reads them: for level makers and editors.</summary>
public static class LevelFiles
{
    /// <param name="path">The resource path, with the file's ending.</param>
    /// <param name="text">The level.</param>
    public static void Write(string path, string text)
    {
        var file = Path.Combine(Resources.Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text.TrimEnd('\n') + "\n");
    }

    /// <summary>Writes a stage that was drawn in an editor. One that nobody would be offered is refused.</summary>
    /// <exception cref="IOException">It can't be written, or the configuration doesn't have it.</exception>
    public static void Save(GameName game, int mode, int stage, string text)
    {
        if (stage < 1 || !(stage <= LobbyUtils.FetchLevelBrief(game, (GameMode)(mode - 1))?.stageNum))
            throw new IOException($"the game has no stage {mode}_{stage}; {GameCfg.Path} says how many there are");
        var levels = Rooms.PuzzleOf(game)!.Levels;
        Write(levels.Path((GameMode)(mode - 1), stage) + levels.Ending, text);
    }
}
