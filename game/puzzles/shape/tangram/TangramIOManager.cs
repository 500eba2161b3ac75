namespace Parlour;

/// <summary>Reads and writes the levels of the three tangrams.</summary>
public static class TangramIOManager
{
    /// <summary>Where a game's stages lie, and the figures of which they are made.</summary>
    public static string Folder(GameName gameName) => "bundle/" + gameName switch
    {
        GameName.TANGRAM_SHAPES => "TangramShapes",
        GameName.TANGRAM_CLASSIC => "TangramClassic",
        _ => "Tangram",
    };

    /// <summary>The resource path of a stage.</summary>
    public static string GetPath(GameName gameName, int mode, int level) => $"{Folder(gameName)}/{mode}_{level}";

    /// <summary>The level of a stage, or null when there is none or it can't be played.</summary>
    public static TangramLevelData? LoadLevelData(GameName gameName, int mode, int level)
    {
        var data = Resources.Read(GetPath(gameName, mode, level), Read);
        if (data != null)
            (data.mode, data.level) = (mode, level);
        return data;
    }

    public static string SaveLevelData(GameName gameName, TangramLevelData levelData) =>
        LevelFiles.Save(gameName, levelData.mode, levelData.level, Json.Write(levelData));

    public static TangramLevelData Read(string text)
    {
        var level = Json.Read<TangramLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    }
}
