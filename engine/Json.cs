using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Parlour.Engine;

/// <summary>JSON as the game's files and stored texts use it.</summary>
public static class Json
{
    static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        // Texts stay readable in the store.
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    static readonly JsonSerializerOptions Plain = new(Options) { Converters = { new PairedMaps() } };

    /// <summary>The first text that is read costs a twentieth of a second, so the start reads one beside everything else.</summary>
    public static void WarmUp() => Task.Run(() => ReadRecord<Dictionary<string, string>>(WriteRecord(new Dictionary<string, string>())));

    /// <summary>Reads a record, a list or a map.</summary>
    public static T Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options) ?? throw new JsonException("The text is null.");

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Options);

    /// <summary>A tree whose members keep their order. A name that stands there twice is a fault here, not when the tree is used.</summary>
    public static JsonNode Tree(string text) =>
        JsonNode.Parse(text, documentOptions: new()
        {
            AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip, AllowDuplicateProperties = false,
        })
        ?? throw new JsonException("The text is null.");

    /// <summary>
    /// The stored form of a record: fields in declared order, enums as numbers, and maps as
    /// {"keys":[..],"values":[..]}.
    /// </summary>
    public static string WriteRecord<T>(T value) => JsonSerializer.Serialize(value, Plain);

    public static T ReadRecord<T>(string text) =>
        JsonSerializer.Deserialize<T>(text, Plain) ?? throw new JsonException("The text is null.");

    sealed class PairedMaps : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Paired<,>).MakeGenericType(type.GetGenericArguments()))!;
    }

    sealed class Paired<TKey, TValue> : JsonConverter<Dictionary<TKey, TValue>> where TKey : notnull
    {
        sealed record Lists(List<TKey> keys, List<TValue> values);

        public override Dictionary<TKey, TValue> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var lists = JsonSerializer.Deserialize<Lists>(ref reader, options);
            if (lists?.keys == null || lists.values == null || lists.keys.Exists(key => key is null))
                throw new JsonException("A map needs keys and values.");
            var map = new Dictionary<TKey, TValue>();
            // Of a repeated key the later one wins; what is left over in the longer list has no partner.
            foreach (var (key, item) in lists.keys.Zip(lists.values))
                map[key] = item;
            return map;
        }

        public override void Write(Utf8JsonWriter writer, Dictionary<TKey, TValue> map, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new Lists([.. map.Keys], [.. map.Values]), options);
    }
}
