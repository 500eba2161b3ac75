using System.Text.RegularExpressions;

namespace Parlour.Engine;

/// <summary>
/// Turns the texts' square tags into the angled ones that <see cref="TextLayout"/> shows. Each tag has a pair of
/// texts for its beginning and end, made from its value; a game adds its own. What a tag puts out may be markup itself.
/// </summary>
public partial class Markup
{
    /// <summary>From a tag's name to its opening (with the value behind "=") and its closing text.</summary>
    public Dictionary<string, (Func<string, string> Open, string Close)> Tags { get; } = new(StringComparer.OrdinalIgnoreCase)
    {
        ["b"] = (_ => "<b>", "</b>"),
        ["i"] = (_ => "<i>", "</i>"),
        ["u"] = (_ => "<u>", "</u>"),
        ["color"] = (value => $"<font color=\"{value}\">", "</font>"),
        ["size"] = (value => $"<font size=\"{value}\">", "</font>"),
        ["url"] = (value => $"<a href=\"{value}\">", "</a>"),
        // The address stands between the tags.
        ["img"] = (_ => "<img src=\"", "\">"),
    };

    public string Parse(string text) => Tag().Replace(text, tag =>
    {
        if (!Tags.TryGetValue(tag.Groups[2].Value, out var found))
            return tag.Value;
        return tag.Groups[1].Length > 0 ? found.Close : found.Open(tag.Groups[3].Value);
    });

    [GeneratedRegex(@"\[(/?)([a-zA-Z]+)(?:=([^\]]*))?\]")]
    private static partial Regex Tag();
}
