using System.Text.Json.Nodes;

namespace Parlour;

/// <summary>
/// The form of Maze Dash's files: an object whose lists and maps are texts that hold JSON themselves. A map's values are such
/// texts once more.
/// </summary>
static class NestedJson
{
    public static JsonNode List<T>(IEnumerable<T> list) => Json.Write(list.ToList());

    public static JsonNode Map<TKey, TValue>(Dictionary<TKey, TValue> map) where TKey : notnull
    {
        if (map.Count == 0)
            return "";
        var tree = new JsonObject();
        foreach (var (key, value) in map)
            tree[$"{key}"] = Json.Write(value);
        return Json.Write(tree);
    }

    public static T Value<T>(JsonNode tree, string member) => Member(tree, member).GetValue<T>();

    public static List<T> ReadList<T>(JsonNode tree, string member) => Json.Read<List<T>>(Value<string>(tree, member));

    public static Dictionary<TKey, TValue> ReadMap<TKey, TValue>(JsonNode tree, string member, Func<string, TKey> key) where TKey : notnull
    {
        var map = new Dictionary<TKey, TValue>();
        if (Value<string>(tree, member) is { Length: > 0 } text)
            foreach (var (name, value) in Json.Tree(text).AsObject())
                map.Add(key(name), Json.Read<TValue>(value!.GetValue<string>()));
        return map;
    }

    static JsonNode Member(JsonNode tree, string member) => tree[member] ?? throw new FormatException($"\"{member}\" is missing");
}
