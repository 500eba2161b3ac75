/*
 * Builds a mail about the program and hands it to the host as a mailto link. EmailSubject and
 * EmailBody return plain text, and SendEmailCross escapes what it is given, so their results must
 * not be escaped beforehand. No state is kept: version, system, screen and language are read at
 * each call, so the methods need no order.
 */
using System.Runtime.InteropServices;

namespace Parlour;

/// <summary>Writes a mail in the player's own mail program. What it says about the computer stands there to be read.</summary>
public static class EmailTool
{
    public const string Support = "support@parlour.example";

    /// <summary>
    /// Whatever is neither Windows nor macOS is called Linux. The architecture is the system's, not
    /// the process's: a 32-bit process on 64-bit Intel Windows still gives "Windows X64".
    /// </summary>
    public static string Model =>
        $"{(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux")} {RuntimeInformation.OSArchitecture}";
    public static string System => RuntimeInformation.OSDescription;

    static string Version => typeof(EmailTool).Assembly.GetName().Version?.ToString(3) ?? "";

    /// <summary>
    /// Unescaped, an &amp; in the text would start another field of the link, and a # would end the
    /// query: "a &amp; b" travels as "a%20%26%20b". The address goes in as it is, so it must
    /// already fit a link.
    /// </summary>
    public static void SendEmailCross(string email, string subject, string body) =>
        App.Host.OpenLink(new($"mailto:{email}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}"));

    public static string EmailSubject() => $"Parlour V{Version} {Model}";

    /// <summary>
    /// The caller's text comes first, and the empty last entry ends the body with a line break.
    /// NameOf looks for the code with a space behind it, so "fi" finds "fi Finnish" but not "fil
    /// Filipino", then cuts off code and space.
    /// </summary>
    public static string EmailBody(string info) => string.Join('\n',
        info,
        "App version=" + Version,
        "Device type=Desktop",
        "Device model=" + Model,
        "Device os=" + System,
        $"Screen={App.Host.Resolution.Width}*{App.Host.Resolution.Height}",
        "Lauguage=" + NameOf(App.Host.Language),
        "");

    /// <summary>A language in English. A rare one that isn't listed is named by its code.</summary>
    static string NameOf(string code) =>
        Array.Find(Languages.Split(", "), language => language.StartsWith(code + ' '))?[(code.Length + 1)..] ?? code;

    /// <summary>The languages of the world in English, each behind its code.</summary>
    const string Languages =
        "af Afrikaans, ak Akan, am Amharic, ar Arabic, as Assamese, az Azerbaijani, be Belarusian, bg Bulgarian, bm Bambara, "
        + "bn Bangla, bo Tibetan, br Breton, bs Bosnian, ca Catalan, ce Chechen, cs Czech, cv Chuvash, cy Welsh, da Danish, "
        + "de German, dz Dzongkha, ee Ewe, el Greek, en English, eo Esperanto, es Spanish, et Estonian, eu Basque, fa Persian, ff Fula, "
        + "fi Finnish, fil Filipino, fo Faroese, fr French, fy Western Frisian, ga Irish, gd Scottish Gaelic, gl Galician, gu Gujarati, "
        + "gv Manx, ha Hausa, he Hebrew, hi Hindi, hr Croatian, hu Hungarian, hy Armenian, ia Interlingua, id Indonesian, ig Igbo, "
        + "ii Sichuan Yi, is Icelandic, it Italian, ja Japanese, jv Javanese, ka Georgian, ki Kikuyu, kk Kazakh, kl Kalaallisut, "
        + "km Khmer, kn Kannada, ko Korean, ks Kashmiri, ku Kurdish, kw Cornish, ky Kyrgyz, lb Luxembourgish, lg Ganda, ln Lingala, "
        + "lo Lao, lt Lithuanian, lu Luba-Katanga, lv Latvian, mg Malagasy, mi Māori, mk Macedonian, ml Malayalam, mn Mongolian, "
        + "mr Marathi, ms Malay, mt Maltese, my Burmese, nb Norwegian Bokmål, nd North Ndebele, ne Nepali, nl Dutch, "
        + "nn Norwegian Nynorsk, no Norwegian, om Oromo, or Odia, os Ossetic, pa Punjabi, pl Polish, ps Pashto, pt Portuguese, "
        + "qu Quechua, rm Romansh, rn Rundi, ro Romanian, ru Russian, rw Kinyarwanda, sa Sanskrit, sc Sardinian, sd Sindhi, "
        + "se Northern Sami, sg Sango, si Sinhala, sk Slovak, sl Slovenian, sn Shona, so Somali, sq Albanian, sr Serbian, "
        + "su Sundanese, sv Swedish, sw Swahili, ta Tamil, te Telugu, tg Tajik, th Thai, ti Tigrinya, tk Turkmen, to Tongan, "
        + "tr Turkish, tt Tatar, ug Uyghur, uk Ukrainian, ur Urdu, uz Uzbek, vi Vietnamese, wo Wolof, xh Xhosa, yi Yiddish, "
        + "yo Yoruba, zh Chinese (Simplified), zh-Hant Chinese (Traditional), zu Zulu";
}
