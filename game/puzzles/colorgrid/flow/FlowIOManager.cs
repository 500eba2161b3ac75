namespace Parlour;

/// <summary>Reads and writes level files.</summary>
public static class FlowIOManager
{
    /// <summary>The resource path of a stage. The beta folder holds other levels to try out.</summary>
    public static string GetPath(GameName gameName, int mode, int level, bool isBeta = false) =>
        $"bundle/{(gameName == GameName.FLOW ? "Flow" : "FlowExtend")}/{(isBeta ? "B/" : "")}{mode}_{level}";

    /// <summary>The level of a stage, or null when there is none or it is broken.</summary>
    public static FlowLevelData? LoadLevelData(GameName gameName, int mode, int level, bool isBeta = false) =>
        Resources.Read(GetPath(gameName, mode, level, isBeta), Read);

    public static void SaveLevelData(GameName gameName, FlowLevelData levelData) =>
        LevelFiles.Write(GetPath(gameName, levelData.mode, levelData.level) + ".json", Json.WriteRecord(levelData));

    /// <summary>A level that can't be played counts as broken: the rules rely on a sound one.</summary>
    static FlowLevelData Read(string text)
    {
        var level = Json.ReadRecord<FlowLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    }
}
