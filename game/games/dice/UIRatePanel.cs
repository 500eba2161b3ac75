/*
 * Takes a rating of one to five stars and keeps count in KesStaticData of how often the player was
 * asked. Picking a star brings out the rate button, and pressing that saves the count and turns
 * step from "ask" to "thanks". Initialize has to come first, as it supplies the screen that runs
 * the animations and the callback that closes the panel.
 */
using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>Asks how the player likes the game. Four or five stars end the question for good.</summary>
public partial class UIRatePanel
{
    const int Settled = 4;

    SceneObject owner = null!;
    Action close = () => { };
    int stars;

    public void Initialize(SceneObject screen, Action whenClosed)
    {
        (owner, close) = (screen, whenClosed);
        foreach (var (i, star) in new[] { star0, star1, star2, star3, star4 }.Index())
            star.Click.Add(() => UpdateStarsRate(i + 1));
        btnRate.Click.Add(ClickOnRateBtn);
        btnClose.Click.Add(CloseRateScreen);
        ShowStars();
    }

    /// <summary>Whoever puts the question away is asked again some day.</summary>
    public void CloseRateScreen()
    {
        // Once rated, the page is "thanks" and the count is already saved, so closing mustn't
        // raise it again.
        if (step.SelectedPage == "ask")
            KesStaticData.Instance.SaveRates(KesStaticData.Instance.numberOfRates + 1);
        close();
    }

    void UpdateStarsRate(int chosen)
    {
        stars = chosen;
        ShowStars();
        // Only the first choice makes the button grow; a later one just redraws the stars.
        if (btnRate.Visible)
            return;
        btnRate.Visible = true;
        btnRate.SetScale(0);
        owner.Start(StaticMove.ChangeUIObjectScale(btnRate, 1, Eases.BackOut, 0.3f));
    }

    void ShowStars()
    {
        // With three stars chosen, 0 to 2 are full, 3 and 4 empty.
        foreach (var (i, star) in new[] { star0, star1, star2, star3, star4 }.Index())
            (star.full.Visible, star.no_star_img.Visible) = (i < stars, i >= stars);
    }

    void ClickOnRateBtn()
    {
        var data = KesStaticData.Instance;
        var isHappy = stars >= 4;
        // Four stars store 4 at once, whatever the count was; three stars turn 1 into 2.
        data.SaveRates(isHappy ? Settled : data.numberOfRates + 1);
        KesSoundManager.Instance.PlaySound("pop");
        (step.SelectedPage, btnRate.Visible) = ("thanks", false);
        if (!isHappy)
            owner.Start(CloseSoon());

        IEnumerable<Wait> CloseSoon()
        {
            yield return Wait.Seconds(1.6f);
            // The player may have closed the panel during the wait, and close shouldn't run a
            // second time.
            if (Touchable && Visible)
                close();
        }
    }
}
