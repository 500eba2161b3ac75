namespace Parlour.Chess;

/// <summary>What chess asks of parts of the screen.</summary>
public static class MyExtensions
{
    /// <summary>All that lies in a component, however deep; each part comes before its own parts.</summary>
    public static IEnumerable<Element> All(this Component parent) =>
        parent.Children.SelectMany(child => child is Component below ? below.All().Prepend(child) : [child]);

    /// <summary>The parts that carry a tag as their data.</summary>
    public static IEnumerable<Element> GetChildrenWithTag(this Component parent, object tag) =>
        parent.All().Where(part => tag.Equals(part.Data));

    /// <summary>Lets all buttons be pressed, or none.</summary>
    public static void EnableAllButtons(this Component parent, bool enable)
    {
        foreach (var button in parent.All().OfType<Button>())
            button.Enabled = enable;
    }

    public static bool EpsilonEquals(this SKPoint point, SKPoint other, float epsilon) =>
        Math.Abs(point.X - other.X) <= epsilon && Math.Abs(point.Y - other.Y) <= epsilon;
}
