namespace Parlour.Domino;

/// <summary>The texts of Domino by number.</summary>
public static class Language
{
    sealed class Texts
    {
        public readonly string[] All = new TextTable("domino").All("text");
    }

    /// <summary>A text; empty when there is none of this number.</summary>
    /// <param name="replace">A piece of it that stands for something else.</param>
    /// <param name="by">What takes its place.</param>
    public static string Get(int key, string? replace = null, object? by = null)
    {
        var text = App.One<Texts>().All.ElementAtOrDefault(key) ?? "";
        return replace == null ? text : text.Replace(replace, by?.ToString());
    }
}
