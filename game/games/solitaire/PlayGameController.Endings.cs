namespace Parlour.Solitaire;

/// <summary>How a deal ends, and what pops up then: the offer to finish it, the loss, the win and the question for an opinion.</summary>
public sealed partial class PlayGameController
{
    /// After so many levels the player is asked for an opinion.
    const int NumberLevelShowPopUp = 20;

    /// The stars come first.
    const float RateAfter = 1;

    /// Waits for the last cards to arrive.
    Routine? winning;

    bool isDancing;

    void BindPopUps()
    {
        var ui = scene.ui;
        SoluteSceneManager.OnClick(ui.autoWin.btnYes, RunAutoWin);
        SoluteSceneManager.OnClick(ui.autoWin.btnNo, HideAutoPopUp);

        SoluteSceneManager.OnClick(ui.lose.btnNewGame, () =>
        {
            HideLosePopUp();
            NewGame();
        });
        SoluteSceneManager.OnClick(ui.lose.btnClose, HideLosePopUp);

        SoluteSceneManager.OnClick(ui.win.btnNext, ShowAnimationWin);
        SoluteSceneManager.OnClick(ui.win.btnRetry, Retry);
        SoluteSceneManager.OnClick(ui.win.btnHome, LeaveWin);

        SoluteSceneManager.OnClick(ui.rate.btnNotNow, scene.ClosePopUp);
        SoluteSceneManager.OnClick(ui.rate.btnRate, () =>
        {
            MyTipView.ShowTips(Texts["thanks"], 2);
            scene.ClosePopUp();
        });
    }

    void ShowLose()
    {
        StopTimeCount();
        Audio.PlayLoseGame();
        scene.OpenPopUp(scene.ui.lose, HideLosePopUp);
    }

    /// <summary>Whoever takes moves back plays on, and the clock goes on with the next touch.</summary>
    void HideLosePopUp()
    {
        isFirstTouch = true;
        Audio.Stop();
        scene.ClosePopUp();
    }

    void ShowAutoWin()
    {
        StopTimeCount();
        Audio.PlayAutoWin();
        scene.OpenPopUp(scene.ui.autoWin, HideAutoPopUp, endsGame: true);
    }

    /// <summary>The player goes on by hand; the button for undo offers the rest of the way from now on.</summary>
    void HideAutoPopUp()
    {
        isAuto = true;
        scene.ClosePopUp();
        Refresh();
    }

    void RunAutoWin()
    {
        scene.ClosePopUp();
        // A hint may still have cards elsewhere, and they would wait there for their turn.
        Table.Settle();
        ShowWin(Table.ShowAutoWin(deal.RunAutoWin()));
    }

    /// <summary>Records the win at once, and shows it when the last card has arrived.</summary>
    void ShowWin(float after)
    {
        hasDeal = false;
        StopTimeCount();
        var (win, rate, level) = (scene.ui.win, scene.ui.rate, progress.CurrentLevel + 1);

        // What is recorded moves the level on, so the texts come first.
        Refresh();
        if (progress.CurrentLevel >= 0)
        {
            win.ShowPopUpModeArcade(level, time);
            progress.SavePoint(time);
        }
        else
        {
            win.ShowPopUpModeClassis(time);
            SoluteProgress.SaveTopScore(time);
        }

        SaveNow();
        winning = scene.Start(Show());

        IEnumerable<Wait> Show()
        {
            yield return Wait.Seconds(after);
            Audio.PlayWinGame();
            scene.OpenPopUp(win, ShowAnimationWin, endsGame: true);
            win.Celebrate();

            if (level == 0 || level > progress.AllMapData.Length || level % NumberLevelShowPopUp != 0)
                yield break;
            yield return Wait.Seconds(RateAfter);
            scene.OpenPopUp(rate, scene.ClosePopUp, over: true, endsGame: true);
        }
    }

    /// <summary>The player wants to do better in the same level. It stays won.</summary>
    void Retry()
    {
        progress.CurrentLevel--;
        ShowAnimationWin();
    }

    /// <summary>Leads to the map with the stars just won. The next deal comes when the player asks for it.</summary>
    void LeaveWin()
    {
        winning?.Stop();
        Audio.Stop();
        scene.ClosePopUp();
        scene.LeaveTable(Math.Max(-1, progress.CurrentLevel - 1));
    }

    /// <summary>Goes on after a win: the cards dance until the next deal comes.</summary>
    void ShowAnimationWin()
    {
        winning?.Stop();
        Audio.Stop();
        scene.ClosePopUp();
        isDancing = true;
        deal.SortDeck();
        Table.ShowAnimationWin(NewGame);
    }
}
