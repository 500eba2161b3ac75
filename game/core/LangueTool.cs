/*
 * Lists the codes of the languages with the name that each gives itself, and answers two questions
 * about a language from the codes alone.
 */
namespace Parlour;

/// <summary>The codes of the languages that the game knows by name. <see cref="DEFAULT"/> is none: some tables use it as a key.</summary>
public static class LangueCode
{
    public const string DEFAULT = "default", en_US = "en_US", zh_CN = "zh_CN", zh_TW = "zh_TW", pt = "pt", ru = "ru", ja = "ja", es = "es",
        ko = "ko", id = "id", de = "de", ms = "ms", th = "th", vi = "vi", ar = "ar", it = "it", fr = "fr";
}

public static class LangueDef
{
    static readonly Dictionary<string, string> Names = new()
    {
        [LangueCode.en_US] = "English", [LangueCode.zh_CN] = "简体中文", [LangueCode.zh_TW] = "繁體中文", [LangueCode.pt] = "Português",
        [LangueCode.ru] = "русский язык", [LangueCode.ja] = "日本語", [LangueCode.es] = "Español", [LangueCode.ko] = "한국어",
        [LangueCode.id] = "Indonesia", [LangueCode.de] = "Deutsche", [LangueCode.ms] = "Melayu", [LangueCode.th] = "ไทย",
        [LangueCode.vi] = "Tiếng việt", [LangueCode.ar] = "العربية", [LangueCode.it] = "Italiano", [LangueCode.fr] = "Le français",
    };

    /// <summary>How a language calls itself.</summary>
    public static string GetLangueName(string langueCode)
    {
        // DEFAULT has no entry here, so asking for it ends like an unknown code: an error in the
        // log and an empty text, not null.
        if (Names.TryGetValue(langueCode, out var name))
            return name;
        Log.Error($"The language \"{langueCode}\" has no name.");
        return "";
    }
}

public static class LangueTool
{
    /// <summary>
    /// The whole code counts, case included: "ar" gives true, "AR" or "ar_EG" gives false.
    /// </summary>
    public static bool IsRTL(string langueCode) => langueCode == LangueCode.ar;
    /// <summary>
    /// A fixed answer; nothing is asked of the device.
    /// </summary>
    public static string GetSystemDefaultLangue() => LangueCode.en_US;
}
