using System.Text.Json;

namespace Parlour;

/// <summary>Maps as JSON objects, for callers who can go on with an empty one.</summary>
public static class JsonUtlis
{
    /// <summary>Reads an object's members. Its names become texts or whole numbers.</summary>
    public static Dictionary<TKey, TValue> JsonToDic<TKey, TValue>(string json) where TKey : notnull
    {
        try
        {
            return Json.Read<Dictionary<TKey, TValue>>(json);
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException)
        {
            Log.Error("The text can't be read as a map", failure);
            return [];
        }
    }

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
