/*
 * Shows the outcome of a finished game and leads on to the next scene. For stores the result and
 * picks the page for the kind of game; Begin then fills in the texts and wires the buttons. No
 * button changes the scene itself: Leave notes the way in afterwards and closes the pop-up, and
 * the closed callback runs whatever is noted there. Mini boards also get stars, limits to compare
 * with, and a main button that leads to the next board.
 */
using Parlour.Chess;
using static Parlour.Chess.ChessGameManager;

namespace Parlour.UI.Chess;

/// <summary>How a game ended and what it brought. All is booked by now, so every way out leads on.</summary>
public partial class UIGameOverPopup : IPopUpContent
{
    GameOverParameters ParamsForGameOver;
    /// <summary>
    /// Stays the menu when the pop-up closes without one of its buttons, so that closing leads
    /// somewhere in that case too.
    /// </summary>
    Action afterwards = GoToMainMenu;

    static GDManager GD => GDManager.Instance;

    public static UIGameOverPopup For(GameOverParameters parameters)
    {
        var popup = CreateInstance();
        popup.ParamsForGameOver = parameters;
        popup.kind.SelectedIndex = (int)GD.gameType;
        return popup;
    }

    public void Begin(PopUp popup)
    {
        var result = ParamsForGameOver;
        winMessage.Text = ChessText.Get($"message_{(int)result.outcomeMessageType}");
        (reason.Text, end.SelectedIndex) = (ChessText.Of(result.Draw), result.Draw == Draw.None ? 0 : 1);
        var isMini = GD.gameType == GameType.Mini;
        // As the board has shown it: what was over the limit by a moment doesn't look like it.
        var seconds = isMini ? MathF.Ceiling(result.elapsedTime) : result.elapsedTime;
        time.Show("time", MyUtil.ConvertSecondsToString(seconds, MyUtil.TimeFormat.h_mm_ss),
            isMini ? MyUtil.ConvertSecondsToString(result.timeForStar, MyUtil.TimeFormat.h_mm_ss) : null);
        moves.Show("moves", $"{result.movesMade}", isMini ? $"{result.movesForStar}" : null, "ChessPawn");
        reward.Show("crowns", $"{result.coinsWon}");
        (reward.icon.Visible, reward.crown.Visible) = (false, true);

        kings.Show(result.whiteWins, result.blackWins);
        if (isMini)
        {
            ShowStars();
            mainButton.Title = ChessText.Get("next");
            // Only a win for white opens the way to the next board; playing again and the menu
            // stay possible after a loss.
            mainButton.Enabled = result.whiteWins;
        }
        mainButton.Click.Add(() => Leave(isMini ? GoOn : GoToMainMenu));
        btnAgain.Click.Add(() => Leave(() => SceneFader.Instance.RestartCurrentScene(withFade: true)));
        btnMenu.Click.Add(() => Leave(GoToMainMenu));
        popup.OnPopupClosedCallback += _ => afterwards();
        popup.OnPopupShownCallback += _ =>
        {
            if (result.coinsWon == 0)
                return;
            CoinAnim.Fly(this, new SKPoint(reward.X, reward.Y) + reward.Gap, reward.crown);
            GSManager.Instance.PlaySFX("coins");
        };

        void Leave(Action to)
        {
            GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
            // Has to be set before the pop-up closes, because the closed callback reads it.
            afterwards = to;
            popup.ClosePopup();
        }
    }

    static void GoToMainMenu() => SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Menu);

    /// <summary>To the next mini board, or to the menu after the last one.</summary>
    static void GoOn()
    {
        // With 10 boards and number 9 just played, 9 + 1 < 10 fails and the menu follows. The
        // length is tested first, so Choose is only asked for a number inside the array.
        if (GD.lastMiniGamePlayed + 1 < GameConfig.miniGamesArray.Length && MinigameManager.Choose(GD.lastMiniGamePlayed + 1))
            SceneFader.Instance.RestartCurrentScene(withFade: true);
        else
            GoToMainMenu();
    }

    /// <summary>The win, the time and the moves each bring one; they pop up one after another.</summary>
    void ShowStars()
    {
        var result = ParamsForGameOver;
        // Time and moves count only together with a win, so a quick loss brings no star.
        var won = new[] { result.whiteWins, result.whiteWins && result.IsFast, result.whiteWins && result.IsShort };
        foreach (var (i, star) in new[] { star0, star1, star2 }.Index())
        {
            star.state.SelectedPage = won[i] ? "won" : "empty";
            if (!won[i])
                continue;
            star.Show(new(Alpha: 0));
            // The delay goes by the star's place: 0.3, 0.45 and 0.6 seconds. If the second isn't
            // won, its turn passes empty and the third still waits for 0.6.
            Tween.Run(t => star.Show(t >= 1 ? null : new(Scale: Math.Max(0.01f, t))), 0.3f)
                .After(0.3f + 0.15f * i).By(Eases.BackOut).Unscaled().For(star);
        }
    }
}
