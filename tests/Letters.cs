namespace Parlour.Tests;

/// <summary>
/// A text that is too long for its place takes narrow letters. Alone it may; beside others of its kind it looks like a slip.
/// </summary>
static class Letters
{
    /// <summary>What stands in narrow letters beside wide ones: among a component's own texts, and among those of its parts.</summary>
    public static IEnumerable<string> NarrowBesideWide(Component around)
    {
        var parts = around.Children.OfType<Component>().Where(part => part.IsShown).ToList();
        var kinds = parts.SelectMany(Texts).GroupBy(text => (text.Name, text.Style))
            .Concat(Texts(around).GroupBy(text => ("", text.Style)));
        return kinds.Where(kind => !kind.All(IsNarrow)).SelectMany(kind => kind.Where(IsNarrow)).Select(text => text.Text)
            .Concat(parts.SelectMany(NarrowBesideWide));
    }

    static IEnumerable<TextField> Texts(Component of) => of.Children.OfType<TextField>().Where(text => text.IsShown);

    static bool IsNarrow(TextField text)
    {
        if (text.AutoSize != AutoSize.Shrink || text.Width <= 0)
            return false;
        var wide = new TextLayout(new(text.Markup ? App.Stage.Markup.Parse(text.Text) : text.Text, text.Style)
        {
            Markup = text.Markup, Width = text.Wraps ? text.Width : float.PositiveInfinity, Gap = text.LineGap,
        });
        return wide.Width > text.Width + 0.5f || text.Wraps && wide.Height > text.Height + 1;
    }
}
