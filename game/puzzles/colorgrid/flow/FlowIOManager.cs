namespace Parlour;

/// <summary>Reads and writes level files.</summary>
public static class FlowIOManager
{
    /// <summary>The resource path of a stage. The beta folder holds other levels to try out.</summary>
    public static string GetPath(GameName gameName, int mode, int level, bool isBeta = false) =>
        $"bundle/{(gameName == GameName.FLOW ? "Flow" : "FlowExtend")}/{(isBeta ? "B/" : "")}{mode}_{level}";

    /// <summary>Calls back at once, with null for a file that is missing or can't be read.</summary>
    public static void LoadLevelData(GameName gameName, int mode, int level, Action<FlowLevelData?> callback, bool isBeta = false) =>
        callback(Resources.Read(GetPath(gameName, mode, level, isBeta), Read));

    public static void SaveLevelData(GameName gameName, FlowLevelData levelData)
    {
        var file = Path.Combine(Resources.Folder, GetPath(gameName, levelData.mode, levelData.level) + ".json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, Json.WriteRecord(levelData));
    }

    /// <summary>A level that can't be played counts as broken: the rules rely on a sound one.</summary>
    static FlowLevelData Read(string text)
    {
        var level = Json.ReadRecord<FlowLevelData>(text);
        return level.FindFault() is { } fault ? throw new FormatException(fault) : level;
    }
}
