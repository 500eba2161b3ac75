using Parlour.UI.Common;

namespace Parlour;

/// <summary>A screen of its own on the table, under a header with its title, the way back and the player's coins.</summary>
public abstract class CoinBackWindow : WindowExtend
{
    protected CoinBackWindow() => fitType = FitScreen.FullScreen;

    /// <summary>The header and what lies behind everything. It stands once the base has initialised.</summary>
    protected UICoinBackModalBG _modalBG { get; private set; } = null!;

    protected override void OnInit()
    {
        base.OnInit();
        _modalBG = ContentPane!.AddChildAt(UICoinBackModalBG.CreateInstance(), 0);
        _modalBG.btnBack.Click.Add(OnCloseBtnClick);
        CloseOnBack();
    }

    /// <summary>For a screen that tabs lead away from: its title takes the place of the way back.</summary>
    protected void HideBack()
    {
        _modalBG.btnBack.Visible = false;
        var left = _modalBG.btnBack.X + 6;
        _modalBG.txtDetail.Width += _modalBG.txtDetail.X - left;
        _modalBG.txtTitle.X = _modalBG.txtDetail.X = left;
    }

    /// <summary>Says more in a line above the title.</summary>
    protected void Explain(string detail)
    {
        _modalBG.ctrlDetail.SelectedPage = "yes";
        _modalBG.txtDetail.Text = detail;
    }
}
