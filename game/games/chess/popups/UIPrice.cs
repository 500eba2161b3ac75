/*
 * Shows a theme's price while it is locked, and whether the player's coins reach it.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIPrice
{
    public void Show(DesignTheme theme)
    {
        Visible = !theme.Unlocked;
        priceLabel.Text = $"{theme.price}";
        look.SelectedPage = GDManager.Instance.Data.coins >= theme.price ? "affordable" : "dear";
    }
}
