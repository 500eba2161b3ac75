using System.Globalization;
using System.Text.Json;

namespace Parlour;

/// <summary>Maps as JSON objects, for callers who can go on with a part of one.</summary>
public static class JsonUtlis
{
    static readonly Type[] KeyTypes = [typeof(string), typeof(int), typeof(uint)];

    /// <summary>Reads an object's members, as far as they can be read. Its names become texts or whole numbers.</summary>
    public static Dictionary<TKey, TValue> JsonToDic<TKey, TValue>(string json) where TKey : notnull
    {
        var map = new Dictionary<TKey, TValue>();
        try
        {
            foreach (var (name, value) in Json.Read<Dictionary<string, JsonElement>>(json))
                if (KeyTypes.Contains(typeof(TKey)))
                    map[(TKey)Convert.ChangeType(name, typeof(TKey), CultureInfo.InvariantCulture)] = Read<TValue>(value);
                else
                    Log.Warning($"A map can't have keys of the type {typeof(TKey).Name}.");
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException or FormatException or OverflowException)
        {
            Log.Error("The text can't be read as a map", failure);
        }
        return map;
    }

    static T Read<T>(JsonElement value) =>
        value.ValueKind == JsonValueKind.Null && default(T) is null ? default! : Json.Read<T>(value.GetRawText());

    public static string DicToJson<TKey, TValue>(Dictionary<TKey, TValue> map) where TKey : notnull
    {
        try
        {
            return Json.Write(map);
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException)
        {
            Log.Error("The map can't be written", failure);
            return "";
        }
    }
}
