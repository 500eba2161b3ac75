/*
 * Gathers the options of a free game and starts it. Begin selects a human as white and the normal
 * board, wires the buttons, and then calls ToggleMode, DifficultyChanged and ShowView once so that
 * the display fits these defaults. The buttons and the slider hold the choices themselves; only
 * the mode is kept in a field. Play puts everything into GDManager before it starts the game.
 */
using Parlour.Chess;
using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.UI.Chess;

/// <summary>Sets up a free game: who plays which side, how well the engine plays, and on which board.</summary>
public partial class UIcgMenuScript : IPopUpContent
{
    const int Difficulties = 4;

    BoardMode currentBoardMode;

    /// <summary>
    /// Spreads the slider's 0 to 1 over the levels 1 to 4. At 0.5 it gives 1 + Round(1.5) = 3, and
    /// a half goes to the even number.
    /// </summary>
    int Difficulty => 1 + (int)MathF.Round(DifficultySlider.Value * (Difficulties - 1));

    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        HumanAsWhite.king.Address = ChessBoardPicture.PictureOf(cgBoard.King);
        HumanAsBlack.king.Address = ChessBoardPicture.PictureOf(-cgBoard.King);
        HumanAsWhite.Selected = boardNormal.Selected = true;
        HumanAsWhite.Click.Add(ToggleMode);
        HumanAsBlack.Click.Add(ToggleMode);
        DifficultySlider.OnChange += _ => DifficultyChanged();
        // These two handlers keep the boards exclusive. Play asks only whether boardSmall is
        // selected, so the normal board is simply what remains.
        boardNormal.Click.Add(() => boardSmall.Selected = false);
        boardSmall.Click.Add(() => boardNormal.Selected = false);
        foreach (var choice in new Button[] { HumanAsWhite, HumanAsBlack, boardNormal, boardSmall, DisplayAs3D })
            choice.Click.Add(() => GSManager.Instance.PlaySFX(GameConfig.menuClickSfx));
        DisplayAs3D.Click.Add(ShowView);
        btnPlay.Click.Add(Play);
        ToggleMode();
        DifficultyChanged();
        ShowView();
    }

    void ToggleMode()
    {
        // The two sides are switched independently, so all four pairs can occur; with neither
        // selected the engine plays against itself.
        currentBoardMode = (HumanAsWhite.Selected, HumanAsBlack.Selected) switch
        {
            (true, true) => BoardMode.PlayerVsPlayer,
            (true, false) => BoardMode.PlayerVsEngine,
            (false, true) => BoardMode.EngineVsPlayer,
            _ => BoardMode.EngineVsEngine,
        };
        ModeDisplayText.Text = ChessText.Get($"mode_{(int)currentBoardMode}");
        HumanAsWhite.look.state.SelectedPage = HumanAsWhite.Selected ? "on" : "off";
        HumanAsBlack.look.state.SelectedPage = HumanAsBlack.Selected ? "on" : "off";
        // Without an engine in the game its level doesn't matter. The slider keeps its value, so
        // the level is there again when a side goes back to the engine.
        DifficultySlider.Enabled = currentBoardMode != BoardMode.PlayerVsPlayer;
        DifficultySlider.Alpha = DifficultySlider.Enabled ? 1 : 0.4f;
    }

    void ShowView() => DisplayAs3D.toggle.state.SelectedPage = DisplayAs3D.Selected ? "on" : "off";

    void DifficultyChanged() => DifficultyLabel.Text = ChessText.Get("difficulty_level", Difficulty);

    void Play()
    {
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        // Has to be stored before StartNewGame, which is given no arguments.
        GDManager.Instance.freeGame = new(currentBoardMode, Difficulty, boardSmall.Selected, DisplayAs3D.Selected);
        // The list of boards that was looked at before doesn't stand open afterwards.
        GDManager.Instance.gameType = ChessGameManager.GameType.Classic;
        ChessMenuManager.StartNewGame();
    }
}
