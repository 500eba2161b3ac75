using System.Globalization;
using System.Runtime.InteropServices;

namespace Parlour;

/// <summary>Writes a mail in the player's own mail program. What it says about the computer stands there to be read.</summary>
public static class EmailTool
{
    public const string Support = "support@parlour.example";

    public static string Model =>
        $"{(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux")} {RuntimeInformation.OSArchitecture}";
    public static string System => RuntimeInformation.OSDescription;

    static string Version => typeof(EmailTool).Assembly.GetName().Version?.ToString(3) ?? "";

    public static void SendEmailCross(string email, string subject, string body) =>
        App.Host.OpenLink(new($"mailto:{email}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}"));

    public static string EmailSubject() => $"Parlour V{Version} {Model}";

    public static string EmailBody(string info) => string.Join('\n',
        info,
        "App version=" + Version,
        "Device type=Desktop",
        "Device model=" + Model,
        "Device os=" + System,
        $"Screen={App.Host.Resolution.Width}*{App.Host.Resolution.Height}",
        "Lauguage=" + NameOf(CultureInfo.InstalledUICulture),
        "");

    /// <summary>A language in English, without the country where it is spoken.</summary>
    public static string NameOf(CultureInfo language) => (language.IsNeutralCulture ? language : language.Parent).EnglishName;
}
