using System.Xml;
using System.Xml.Linq;

namespace Parlour;

/// <summary>
/// The texts of one game in one language: a file below "Langue/", named after the language. Each text has a name; in a translation it
/// also carries its English original, so that a translator sees both and a changed original is found.
/// </summary>
public sealed class TextTable
{
    public const string English = "English";

    readonly string folder, language;
    readonly Dictionary<string, string> texts, english;

    /// <param name="game">The game's folder below "Langue/".</param>
    /// <param name="language">The file's name.</param>
    public TextTable(string game, string language = English)
    {
        (folder, this.language) = (GamePath.LANGUE + game + '/', language);
        english = Load(English);
        texts = language == English ? english : Load(language);
    }

    /// <summary>A text by its name. What the language lacks is shown in English.</summary>
    public string this[string name]
    {
        get
        {
            if (texts.TryGetValue(name, out var text) || english.TryGetValue(name, out text))
                return text;
            Log.Error($"{folder}{language} has no text \"{name}\".");
            return name;
        }
    }

    /// <summary>The texts whose names are a word with a number behind it, from 0 on.</summary>
    public string[] All(string name) =>
        [.. Enumerable.Range(0, int.MaxValue).Select(i => $"{name}_{i}").TakeWhile(english.ContainsKey).Select(row => this[row])];

    /// <summary>Gives a screen its words: where its layout says "#play", the text of that name stands from now on.</summary>
    public void Fill(Component screen)
    {
        foreach (var child in screen.Children)
            if (child is Component inner)
                Fill(inner);
            else if (child is TextField { Text: ['#', .. var name] } text)
                text.Text = this[name];
    }

    /// <summary>What is wrong with a game's translations.</summary>
    /// <param name="game">The game's folder.</param>
    /// <param name="languages">All that the game speaks.</param>
    /// <param name="kept">Words that no translation may change.</param>
    public static IEnumerable<string> Faults(string game, IEnumerable<string> languages, params string[] kept)
    {
        var folder = GamePath.LANGUE + game;
        var english = Rows(Resources.Text($"{folder}/{English}") ?? "<none/>").ToDictionary(Name, row => row.Value);
        var files = Directory.GetFiles(Resources.Directory(folder) ?? "", "*.xml").Order().ToArray();
        foreach (var language in languages.Except(files.Select(Path.GetFileNameWithoutExtension)))
            yield return $"{folder}/{language} is missing";

        foreach (var file in files)
        {
            var language = Path.GetFileNameWithoutExtension(file);
            if (language == English)
                continue;
            var rows = Rows(File.ReadAllText(file)).ToDictionary(Name);
            foreach (var name in english.Keys.Except(rows.Keys))
                yield return $"{language} has no \"{name}\"";
            foreach (var (name, row) in rows)
                if (Fault(row, english.GetValueOrDefault(name), kept) is { } fault)
                    yield return $"{language}, \"{name}\": {fault}";
        }
    }

    /// <summary>Reads a table into a map from names to texts; null when there is none or it can't be read.</summary>
    /// <param name="path">The file's path.</param>
    /// <param name="key">The attribute that names a row.</param>
    public static Dictionary<string, string>? Read(string path, string key = "name") => Resources.Read(path, text =>
    {
        var texts = new Dictionary<string, string>();
        foreach (var row in Rows(text))
            texts[row.Attribute(key)?.Value ?? ""] = row.Value;
        return texts;
    });

    Dictionary<string, string> Load(string language)
    {
        if (Read(folder + language) is { } found)
            return found;
        Trouble.NoteOnce();
        return [];
    }

    static string? Fault(XElement row, string? original, string[] kept) =>
        original == null ? "is no text of the game"
        : (string?)row.Attribute("original") != original ? "its original has changed"
        : row.Value.Length == 0 && !IsPiece(original) ? "is empty"
        : Array.Find(kept, word => Has(original, word) && !Has(row.Value, word)) is { } lost ? $"has lost \"{lost}\""
        : row.Value == original && (string?)row.Attribute("same") != "yes" && original.Any(char.IsLetter) ? "isn't translated" : null;

    /// <summary>It is joined with a number. Where a language begins with the number, nothing stands before it.</summary>
    static bool IsPiece(string original) => original.EndsWith(' ');

    static bool Has(string text, string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);

    static IEnumerable<XElement> Rows(string text) => XDocument.Parse(text, LoadOptions.PreserveWhitespace).Root!.Elements();

    static string Name(XElement row) => (string?)row.Attribute("name") ?? throw new XmlException("A text has no name.");
}
