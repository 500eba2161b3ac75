/*
 * Steps through the tutorial's pages: Initialize wires the buttons and must run first, Activate
 * opens the first page, and both arrows go through ChangePage to Show, which sets page, number and
 * arrows together.
 */
using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>The rules on three pages.</summary>
public partial class UITutoManager
{
    MenuManager mm = null!;

    int pageNumber => step.PageCount;

    public void Initialize(MenuManager menu)
    {
        mm = menu;
        totalPageText.Text = $" / {pageNumber}";
        leftArrow.Click.Add(() => ChangePage(false));
        rightArrow.Click.Add(() => ChangePage(true));
        PlayBody.Click.Add(() => mm.ClosePopUp(play: true));
        btnClose.Click.Add(() => mm.ClosePopUp());
        // On the last page the button that closes them lies where the arrow was.
        step.Changed.Add(App.Stage.ScreenChanged);
    }

    public void Activate() => Show(0);

    public void ChangePage(bool up)
    {
        var page = step.SelectedIndex + (up ? 1 : -1);
        // Pages count from 0: of three, index 2 is the last, so a step to -1 or 3 ends here,
        // before the sound.
        if (page < 0 || page == pageNumber)
            return;
        mm.PlaySound("change", 0.5f);
        Show(page);
    }

    void Show(int page)
    {
        step.SelectedIndex = page;
        pageText.Text = $"{page + 1}";
        (leftArrow.Enabled, rightArrow.Enabled) = (page > 0, page + 1 < pageNumber);
    }
}
