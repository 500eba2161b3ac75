/*
 * Fills a theme's button from Theme, which must be set before SetLook runs; a locked theme gets an
 * empty title.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIDesignPieces : IDesignButton
{
    public DesignTheme Theme { get; set; } = null!;

    public void SetLook()
    {
        previewImage.Content = new ThemeSwatch(null, Theme, previewImage.Width);
        selected.Visible = Theme.IsSelected;
        title.Text = Theme.Unlocked ? ChessText.Get($"theme_{Theme}") : "";
        priceContainer.Show(Theme);
    }
}
