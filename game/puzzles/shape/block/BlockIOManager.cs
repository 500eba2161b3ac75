namespace Parlour;

/// <summary>Reads and writes the levels of Blocks.</summary>
public static class BlockIOManager
{
    /// <summary>The resource path of a stage.</summary>
    public static string GetPath(int mode, int level) => $"bundle/Block/{mode}_{level}";

    /// <summary>The level of a stage, or null when there is none or it can't be played.</summary>
    public static BlockLevelData? LoadLevelData(int mode, int level) => Resources.Read(GetPath(mode, level), Read);

    public static void SaveLevelData(int mode, int level, BlockLevelData levelData) =>
        LevelFiles.Write(GetPath(mode, level) + ".json", Json.Write(levelData));

    public static BlockLevelData Read(string text)
    {
        var level = Json.Read<BlockLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    }
}
