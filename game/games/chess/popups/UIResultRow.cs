using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIResultRow
{
    public void Show(string name, string shown, string? wanted = null, string picture = "TimerOutline")
    {
        (title.Text, value.Text, icon.Address) = (ChessText.Get(name), shown, "icon:" + picture);
        aim.Text = wanted == null ? "" : ChessText.Get("aim", wanted);
    }
}
