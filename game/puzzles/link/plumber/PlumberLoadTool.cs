using System.Text.Json.Nodes;

namespace Parlour;

/// <summary>
/// Reads and writes levels. A file holds the level and its answer as two texts, and each of these holds its list as a text again, so
/// that the editor's own files fit in as they are.
/// </summary>
public static class PlumberLoadTool
{
    public static string Path(int mode, int level) => $"bundle/Plumber/stage{mode}_{level}";

    /// <summary>The level of a stage with its answer; null when there is none or it is broken.</summary>
    public static PlumberStage? LoadLevel(int mode, int level) => Resources.Read(Path(mode, level), text => Read(text, mode, level));

    /// <exception cref="FormatException">The level can't be played, or not even be shown if it is a draft.</exception>
    public static PlumberStage Read(string text, int mode, int level, bool isDraft = false)
    {
        var file = Json.Tree(text).AsObject();
        var data = ParseLevelDataFromJson(Text(file, "levelData"), mode, level) ?? throw new FormatException("it has no level");
        var answer = ParseLevelAnswerFromJson(Text(file, "answerData"), mode, level) ?? new() { mode = mode, level = level };
        var stage = new PlumberStage(data, answer);
        return (isDraft ? data.FindFault(isDraft) : stage.FindFault()) is { } fault ? throw new FormatException(fault) : stage;
    }

    public static PlumberLevelData? ParseLevelDataFromJson(string json, int mode, int level)
    {
        if (json.Length == 0)
            return null;
        var tree = Json.Tree(json).AsObject();
        return new()
        {
            mode = mode, level = level, mapLength = int.Parse(tree["mapLength"]?.ToString() ?? "0"),
            pipeList = Text(tree, "pipeList") is { Length: > 0 } list ? Json.Read<List<PipeData>>(list) : [],
        };
    }

    public static PlumberAnswerData? ParseLevelAnswerFromJson(string json, int mode, int level) => json.Length == 0 ? null : new()
    {
        mode = mode, level = level,
        pathList = Text(Json.Tree(json).AsObject(), "pathList") is { Length: > 0 } list ? Json.Read<List<PlumberAnswerPath>>(list) : [],
    };

    /// <summary>The level as text, as the editor keeps it.</summary>
    public static string Write(PlumberLevelData data) => Json.Write(new JsonObject
    {
        ["mapLength"] = data.mapLength.ToString(), ["level"] = data.level.ToString(), ["mode"] = data.mode.ToString(),
        ["pipeList"] = Json.WriteRecord(data.pipeList),
    });

    public static string Write(PlumberAnswerData data) => Json.Write(new JsonObject { ["pathList"] = Json.WriteRecord(data.pathList) });

    /// <summary>The game's file of a level and an answer that are texts already.</summary>
    public static string Join(string levelData, string answerData) =>
        Json.Write(new JsonObject { ["levelData"] = levelData, ["answerData"] = answerData });

    static string Text(JsonObject tree, string member) => tree[member]?.GetValue<string>() ?? "";
}
