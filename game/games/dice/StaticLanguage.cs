namespace Parlour.Dice;

/// <summary>The languages that dice speaks.</summary>
public static class StaticLanguage
{
    /// <summary>Each with its code.</summary>
    static readonly (string Name, string Code)[] All =
    [
        (TextTable.English, "en"), ("French", "fr"), ("Spanish", "es"), ("Italian", "it"), ("German", "de"), ("Portuguese", "pt"),
        ("Russian", "ru"), ("Turkish", "tr"), ("Greek", "el"), ("Polish", "pl"), ("Czech", "cs"), ("Romanian", "ro"), ("Bulgarian", "bg"),
        ("Hungarian", "hu"), ("Indonesian", "id"), ("Malay", "ms"), ("Thai", "th"), ("Vietnamese", "vi"), ("ChineseSimplified", "zh"),
        ("ChineseTraditional", "zh-Hant"), ("Japanese", "ja"), ("Korean", "ko"),
    ];

    /// <summary>Those of the consent, which knows fewer languages and two others.</summary>
    static readonly (string Name, string Code)[] Consents =
    [
        .. All.Where(language => language.Name is TextTable.English or "French" or "German" or "Spanish" or "Italian" or "Portuguese"
            or "Polish" or "Greek" or "Hungarian" or "Bulgarian" or "Romanian" or "Czech"),
        ("Dutch", "nl"), ("Croatian", "hr"), ("Croatian", "bs"), ("Croatian", "sr"),
    ];

    public static List<string> ListOfLanguages { get; } = [.. All.Select(language => language.Name)];

    /// <summary>What is wrong with the texts in all these languages.</summary>
    public static IEnumerable<string> Faults() => TextTable.Faults("dice", ListOfLanguages, "Pentaroll")
        .Concat(TextTable.Faults("consent", Consents.Select(language => language.Name)));

    /// <summary>The language of a player; English for whoever speaks none of them.</summary>
    public static string Of(string code) => Find(All, code);

    public static string OfConsent(string code) => Find(Consents, code);

    static string Find((string Name, string Code)[] languages, string code) =>
        Array.Find(languages, language => language.Code == code).Name ?? TextTable.English;

    /// <summary>The code by which fonts know a language.</summary>
    public static string Code(string language) =>
        Array.Find(All, known => known.Name == language).Code switch { "zh" => "zh-CN", "zh-Hant" => "zh-TW", var code => code };
}
