/*
 * Lets the player pick a number of stars by click or by hovering, and shows the rate button after
 * the first pick. Each pick goes through Select, which stores the index and has the list drawn
 * again. Only the rate button acts on the result.
 */
using Parlour.UI.Common;

namespace Parlour;

/// <summary>Asks for up to five stars. Whoever gives all of them is led to where the game is rated.</summary>
public sealed class RateUsWindow : WindowExtend
{
    const int MAX_STAR = 5;

    UIRateUsFrame _uiPanel = null!;
    /// <summary>
    /// Counts from 0; -1 means that nothing is picked yet.
    /// </summary>
    int _selectedIndex = -1;

    /// <param name="bDelayShow">Of no effect: the question is there at once.</param>
    public RateUsWindow(bool bDelayShow) => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        _uiPanel = (UIRateUsFrame)ContentPane!;
        _uiPanel.btnRate.Visible = false;
        _uiPanel.btnRate.Click.Add(OnRateClick);
        _uiPanel.lstStar.ItemRenderer = OnStarRender;
        _uiPanel.lstStar.ItemCount = MAX_STAR;
        _uiPanel.lstStar.ItemClick.Add(click => Select(_uiPanel.lstStar.GetChildIndex((Element)click.Data!)));
        _uiPanel.tGuide.Play(-1);
    }

    void OnStarRender(int index, Component star)
    {
        ((UIRateUsStar)star).ctrlSelected.SelectedIndex = _selectedIndex >= index ? 1 : 0;
        // Stars are rendered again after each pick, so handlers would pile up without this.
        star.RollOver.Clear();
        star.RollOver.Add(() => Select(index));
    }

    void Select(int index)
    {
        _uiPanel.tGuide.Stop();
        _uiPanel.imgFinger.Visible = false;
        // Only the first pick fades in; it must be checked before _selectedIndex changes.
        if (_selectedIndex == -1)
            _uiPanel.tFadeIn.Play();
        _uiPanel.btnRate.Visible = true;
        _selectedIndex = index;
        // The count is the same, but setting it renders the stars anew: index 2 lights stars 0 to
        // 2.
        _uiPanel.lstStar.ItemCount = MAX_STAR;
    }

    void OnRateClick()
    {
        // Five stars are index 4. Index 3, four stars, just closes the window.
        if (_selectedIndex >= MAX_STAR - 1)
            AppTool.OpenScorePage();
        Close();
    }
}
