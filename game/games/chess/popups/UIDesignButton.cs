using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The button of a theme, for a board or for pieces.</summary>
public interface IDesignButton
{
    DesignTheme Theme { get; set; }
    void SetLook();
}

public partial class UIDesignButton : IDesignButton
{
    public DesignTheme Theme { get; set; } = null!;

    public void SetLook()
    {
        previewImage.Content = new ThemeSwatch(Theme, null, previewImage.Width);
        selected.Visible = Theme.IsSelected;
        title.Text = Theme.Unlocked ? ChessText.Get($"theme_{Theme}") : "";
        priceContainer.Show(Theme);
    }
}
