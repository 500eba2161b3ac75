using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIPurse
{
    const float Gap = 10;

    /// <summary>Shows how many crowns the player has. The crown stands right before the number, and both in the middle.</summary>
    public void Refresh()
    {
        count.Text = MyUtil.ConvertIntToStringWithCommas(GDManager.Instance.Data.coins);
        crown.X = (Width - crown.Width - Gap - count.TextWidth) / 2;
        count.X = crown.X + crown.Width + Gap;
    }
}
