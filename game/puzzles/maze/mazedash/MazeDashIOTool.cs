namespace Parlour;

/// <summary>Reads and writes Maze Dash's files.</summary>
public static class MazeDashIOTool
{
    const string Folder = "bundle/MazeDash/";

    public const string ConfigPath = Folder + "Config";

    public static string GetPath(int mode, int level) => $"{Folder}{mode}_{level}";

    /// <summary>What holds for all stages, or null when it is missing or broken.</summary>
    public static MazeDashConfigData? LoadConfigData() => Resources.Read(ConfigPath, MazeDashConfigData.FromJson);

    /// <summary>The level of a stage, or null when there is none or it is broken.</summary>
    public static MazeDashLevelData? LoadLevelData(int mode, int level) => Resources.Read(GetPath(mode, level), MazeDashLevelData.FromJson);

    public static string Text(MazeDashLevelData levelData) => LevelFiles.Mark + levelData.ToJson();

    public static void SaveConfigData(MazeDashConfigData configData) =>
        LevelFiles.Write(ConfigPath + ".json", LevelFiles.Mark + configData.ToJson());

    public static string SaveLevelData(MazeDashLevelData levelData) =>
        LevelFiles.Save(GameName.MAZE_DASH, levelData.mode, levelData.level, Text(levelData));
}
