namespace Parlour.UI.Domino;

/// <summary>Small numbers beside the ends of the line, which they follow when it moves.</summary>
public partial class UIEnds
{
    readonly List<(SKPoint At, UIEnd Sign)> signs = [];

    /// <summary>The line beside which they stand.</summary>
    public UILine Line { get; set; } = null!;

    /// <summary>Shows these numbers and no others.</summary>
    /// <param name="ends">The middle of each on the line's grid, and its number.</param>
    public void Show(IEnumerable<(SKPoint At, int Number)> ends)
    {
        RemoveChildren(dispose: true);
        signs.Clear();
        foreach (var (at, number) in ends)
        {
            var sign = AddChild(UIEnd.CreateInstance());
            sign.title.Text = number.ToString();
            signs.Add((at, sign));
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
