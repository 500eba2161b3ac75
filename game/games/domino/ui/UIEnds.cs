namespace Parlour.UI.Domino;

/// <summary>Small numbers beside the ends of the line.</summary>
public partial class UIEnds
{
    /// <summary>Shows these numbers and no others.</summary>
    /// <param name="ends">The middle of each, in root units, and its number.</param>
    public void Show(IEnumerable<(SKPoint At, int Number)> ends)
    {
        RemoveChildren(dispose: true);
        foreach (var (at, number) in ends)
        {
            var end = AddChild(UIEnd.CreateInstance());
            end.title.Text = number.ToString();
            end.MoveTo(at.X - end.Width / 2, at.Y - end.Height / 2);
        }
    }
}
