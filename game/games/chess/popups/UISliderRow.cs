/*
 * Shows a volume from 0 to 1 as text, slider and switch: 0.456 reads 46%, and 0 reads as off.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UISliderRow
{
    public void Show(string name, float volume)
    {
        var percent = (int)Math.Round(volume * 100);
        label.Text = ChessText.Get(name) + (percent <= 0 ? ChessText.Get("off") : $"{percent}%");
        slider.Value = volume;
        toggle.look.state.SelectedPage = volume > 0 ? "on" : "off";
    }
}
