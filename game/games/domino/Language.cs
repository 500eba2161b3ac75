namespace Parlour.Domino;

/// <summary>The texts of Domino: most by number, some by name.</summary>
public static class Language
{
    sealed class Texts
    {
        public readonly TextTable Table = new("domino");
        public readonly string[] All;

        public Texts() => All = Table.All("text");
    }

    /// <summary>A text that has a name.</summary>
    public static string Get(string name) => App.One<Texts>().Table[name];

    /// <summary>A text; empty when there is none of this number.</summary>
    /// <param name="replace">A piece of it that stands for something else.</param>
    /// <param name="by">What takes its place; without it the text stays whole.</param>
    public static string Get(int key, string? replace = null, object? by = null)
    {
        var text = App.One<Texts>().All.ElementAtOrDefault(key) ?? "";
        return string.IsNullOrEmpty(replace) || by == null ? text : text.Replace(replace, by.ToString());
    }
}
