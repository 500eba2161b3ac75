using System.Globalization;

namespace Parlour.Dice;

/// <summary>The languages that dice speaks.</summary>
public static class StaticLanguage
{
    /// <summary>Each with the culture of those who speak it.</summary>
    static readonly (string Name, string Culture)[] All =
    [
        (TextTable.English, "en"), ("French", "fr"), ("Spanish", "es"), ("Italian", "it"), ("German", "de"), ("Portuguese", "pt"),
        ("Russian", "ru"), ("Turkish", "tr"), ("Greek", "el"), ("Polish", "pl"), ("Czech", "cs"), ("Romanian", "ro"), ("Bulgarian", "bg"),
        ("Hungarian", "hu"), ("Indonesian", "id"), ("Malay", "ms"), ("Thai", "th"), ("Vietnamese", "vi"), ("ChineseSimplified", "zh"),
        ("ChineseTraditional", "zh-Hant"), ("Japanese", "ja"), ("Korean", "ko"),
    ];

    public static IReadOnlyList<string> ListOfLanguages { get; } = [.. All.Select(language => language.Name)];

    /// <summary>The language of a culture, or of the next of its parents that has one; English for all others.</summary>
    public static string Of(CultureInfo culture)
    {
        for (; culture.Name.Length > 0; culture = culture.Parent)
            if (Array.Find(All, language => language.Culture == culture.Name).Name is { } name)
                return name;
        return TextTable.English;
    }

    /// <summary>The code by which fonts know a language.</summary>
    public static string Code(string language) =>
        Array.Find(All, known => known.Name == language).Culture switch { "zh" => "zh-CN", "zh-Hant" => "zh-TW", var culture => culture };
}
