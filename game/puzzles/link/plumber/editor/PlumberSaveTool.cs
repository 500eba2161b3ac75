using System.Text;

namespace Parlour;

/// <summary>Writes what the editor makes: a level and its answer as two files, and both joined as a level of the game.</summary>
public sealed class PlumberSaveTool
{
    public static PlumberSaveTool inst => App.One<PlumberSaveTool>();

    /// <summary>Where the editor's own files lie.</summary>
    public string Folder { get; set; } = Path.Combine(Resources.Folder, "..", "tools", "PlumberData");

    public void SaveLevelData(PlumberLevelData data) => Write(LevelFile(data.mode, data.level), PlumberLoadTool.Write(data));

    public void SaveAnswerData(PlumberAnswerData data) => Write(AnswerFile(data.mode, data.level), PlumberLoadTool.Write(data));

    /// <summary>The game's level of the editor's two files. Null when one of them is missing or the level can't be played.</summary>
    public string? MergeEditorData(int mode, int level) => File.Exists(AnswerFile(mode, level)) ? Join(mode, level)?.Text : null;

    /// <summary>What was saved here, however far it is. Null when there is nothing, or nothing that can be shown.</summary>
    public PlumberStage? LoadDraft(int mode, int level) => Join(mode, level, isDraft: true)?.Stage;

    (string Text, PlumberStage Stage)? Join(int mode, int level, bool isDraft = false)
    {
        var (file, answer) = (LevelFile(mode, level), AnswerFile(mode, level));
        if (!File.Exists(file))
            return null;
        var text = PlumberLoadTool.Join(File.ReadAllText(file), File.Exists(answer) ? File.ReadAllText(answer) : "");
        try
        {
            return (text, PlumberLoadTool.Read(text, mode, level, isDraft));
        }
        catch (Exception failure) when (failure is FormatException or System.Text.Json.JsonException or InvalidOperationException)
        {
            Log.Error($"The level {mode}_{level} can't be {(isDraft ? "shown" : "played")}: {failure.Message}");
            return null;
        }
    }

    public void CreateAnswerStepData(string stepData) => Write(Path.Combine(Folder, "stepData.txt"), stepData, new UTF8Encoding(false));

    string LevelFile(int mode, int level) => Path.Combine(Folder, $"{mode}_{level}.json");
    string AnswerFile(int mode, int level) => Path.Combine(Folder, $"{mode}_{level}_answer.json");

    static void Write(string file, string text, Encoding? encoding = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text, encoding ?? Encoding.UTF8);
    }
}
