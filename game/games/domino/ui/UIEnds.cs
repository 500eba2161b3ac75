namespace Parlour.UI.Domino;

/// <summary>Small numbers at the ends of the line, which they follow when it moves.</summary>
public partial class UIEnds
{
    readonly List<(SKPoint At, UIEnd Sign)> signs = [];

    /// <summary>The line at whose ends they stand.</summary>
    public UILine Line { get; set; } = null!;

    /// <summary>Shows these numbers and no others.</summary>
    /// <param name="ends">The laid tile at each end, and its number.</param>
    /// <param name="isPale">Tells which numbers stand back; without it none does.</param>
    public void Show(IReadOnlyList<(int Id, int Number)> ends, Func<int, bool>? isPale = null)
    {
        RemoveChildren(dispose: true);
        signs.Clear();
        if (ends.Count == 0)
            return;

        UIEnd[] made = [.. ends.Select(_ => AddChild(UIEnd.CreateInstance()))];
        var (middles, scale) = Line.PlaceSigns(ends.Select(end => end.Id), made[0].Width);
        foreach (var (i, sign) in made.Index())
        {
            sign.title.Text = ends[i].Number.ToString();
            sign.points.SelectedPage = isPale?.Invoke(ends[i].Number) == true ? "none" : "some";
            sign.SetScale(scale);
            signs.Add((middles[i], sign));
        }
        Update();
    }

    protected override void Update()
    {
        foreach (var (at, sign) in signs)
        {
            var middle = Line.ToScreen(at);
            sign.MoveTo(middle.X - sign.Width / 2, middle.Y - sign.Height / 2);
        }
    }
}
