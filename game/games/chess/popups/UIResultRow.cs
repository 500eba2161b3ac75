using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIResultRow
{
    /// <summary>The middle of the free place between its words and its number.</summary>
    public SKPoint Gap => new((title.X + title.TextWidth + value.X + value.Width - value.TextWidth) / 2, Height / 2);

    public void Show(string name, string shown, string? wanted = null, string picture = "TimerOutline")
    {
        (title.Text, value.Text, icon.Address) = (ChessText.Get(name), shown, "icon:" + picture);
        aim.Text = wanted == null ? "" : ChessText.Get("aim", wanted);
    }
}
