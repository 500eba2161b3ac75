using System.Text.Json;

namespace Parlour;

/// <summary>Records that the store keeps as text.</summary>
public static class Saved
{
    /// <summary>
    /// Reads a record; null when there is none. A text that can't be read must not stop a start, nor be lost: it moves to its
    /// key with ".damaged" behind it and counts as absent from then on.
    /// </summary>
    public static T? Read<T>(string key) where T : class => Read(key, Json.ReadRecord<T>);

    /// <summary>The same for a text of another form, which the given function reads.</summary>
    public static T? Read<T>(string key, Func<string, T> read) where T : class
    {
        if (!App.Store.Has(key))
            return null;
        var text = App.Store.Text(key);
        try
        {
            return read(text);
        }
        catch (Exception failure) when (failure is JsonException or FormatException or OverflowException or NotSupportedException)
        {
            Log.Error($"The stored \"{key}\" can't be read and is kept as \"{key}.damaged\"", failure);
            App.Store.Set(key + ".damaged", text);
            App.Store.Delete(key);
            return null;
        }
    }

    public static void Write<T>(string key, T record) => App.Store.Set(key, Json.WriteRecord(record));
}
