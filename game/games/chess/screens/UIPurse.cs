using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIPurse
{
    /// <summary>Shows how many crowns the player has.</summary>
    public void Refresh() => count.Text = MyUtil.ConvertIntToStringWithCommas(GDManager.Instance.Data.coins);
}
