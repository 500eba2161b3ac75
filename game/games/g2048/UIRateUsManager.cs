/*
 * Runs the rating pop-up from the first star to the thanks. Activate resets it before each
 * opening, a star brings up the button, and Rate either closes or goes on to the thanks. Close
 * reports good_rank to the menu, which decides whether to ask again.
 */
using Parlour.G2048;
using Parlour.UI.Board;

namespace Parlour.UI.G2048;

/// <summary>Asks for stars. Only four or five of them end the question for good.</summary>
public partial class UIRateUsManager
{
    MenuManager mm = null!;
    bool rated, good_rank;
    int rank;

    UIStar[] Stars => [star0, star1, star2, star3, star4];

    public void Initialize(MenuManager menu)
    {
        mm = menu;
        foreach (var (i, star) in Stars.Index())
            star.Click.Add(() => UpdateStars(i));
        RateButton.Click.Add(Rate);
        btnClose.Click.Add(Close);
    }

    /// <summary>
    /// The rank needs no reset, since the button stays hidden until UpdateStars has set one.
    /// </summary>
    public void Activate()
    {
        (rated, good_rank) = (false, false);
        (state.SelectedPage, RateButton.Title, RateButton.Visible) = ("asks", "Rate", false);
        ShowStars(-1);
    }

    public void Close() => mm.CloseRatePopUp(good_rank);

    void UpdateStars(int a)
    {
        ShowStars(rank = a);
        // The stars may still change, but the button grows in only once.
        if (rated)
            return;
        rated = true;
        RateButton.SetScale(0);
        RateButton.Visible = true;
        mm.Start(StaticMove.ChangeUIObjectScale(RateButton, 1, Curves2048.rate, 0.1f));
    }

    void Rate()
    {
        // Ranks count from 0, so up to 2 means one to three stars. After a good rank the same
        // button just closes.
        if (good_rank || rank <= 2)
        {
            Close();
            return;
        }
        mm.PlaySound("pop", 1);
        good_rank = true;
        MainAll.Rating2();
        mm.Start(Thank());
    }

    /// <summary>
    /// The rank already counts as good during this second, so closing early still reports it.
    /// </summary>
    IEnumerable<Wait> Thank()
    {
        yield return Wait.Seconds(1);
        (state.SelectedPage, RateButton.Title) = ("thanks", "Close");
    }

    void ShowStars(int last)
    {
        foreach (var (i, star) in Stars.Index())
            (star.full.Visible, star.no_star_img.Visible) = (i <= last, i > last);
    }
}
