/*
 * Runs a free game on one board, from the player's setting to the result. Created builds the
 * board, subscribes to its events and only then starts it; after that each move comes back through
 * OnMoveMade to Refresh, and the end through Board_OnGameOver to a delayed result. Taking back and
 * pasting change the board first, then refresh the labels and start the play again. Leaving asks
 * first if a game would be missed, and Quit stops a result still waiting before the scene changes.
 */
using Parlour.UI.Board;
using Parlour.UI.Chess;
using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.Chess;

/// <summary>A game that pays nothing and isn't stored: for two people, for either side, or to watch.</summary>
public sealed class FreeGameManager(FreeGame setting) : ChessScreen<UIGame>, IChessGame
{
    const int SmallSide = 6;

    /// After so many moves nobody gives a game up by a slip.
    const int MovesToKeep = 2;

    /// The last move is seen before its result covers the board.
    const float RestTime = 1;

    /// <summary>
    /// Indexed by difficulty less one, so the setting must lie from 1 to 4: difficulty 2 gives 3
    /// and 4, difficulty 4 gives 4 and 5. Any other value throws.
    /// </summary>
    static readonly int[] _weakDepthDifficulties = [3, 3, 4, 4], _strongDepthDifficulties = [3, 4, 4, 5];

    cgChessBoardScript _board = null!;
    /// <summary>
    /// The wait before the result, kept so that Quit or a newer ending can stop it.
    /// </summary>
    Routine? resting;
    /// <summary>
    /// Set once in Quit; from then on no question about a lost game comes up.
    /// </summary>
    bool isLeaving;

    /// <summary>A person plays a game that would be missed.</summary>
    bool IsUnderWay => !isLeaving && _board.movesMade >= MovesToKeep && !_board.IsGameOver && setting.Mode != BoardMode.EngineVsEngine;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        ui.tools.SelectedPage = "free";
        ui.btnBack.Click.Add(Pressed(Leave));
        ui.btnTakeBack.Click.Add(Pressed(TakeBack));
        ui.btnFlip.Click.Add(Pressed(Flip));
        AskTwice(ui.btnReset, Pressed(Reset), Click, when: () => IsUnderWay);
        ui.btnCopy.Click.Add(Pressed(Copy));
        // The clipboard is read only while a game is under way, and a text that can't be read
        // needs no second question because it wouldn't replace the game.
        AskTwice(ui.btnPaste, Pressed(Paste), Click,
            when: () => IsUnderWay && new cgNotation(_board.AbstractBoard).Read(App.Host.Clipboard));

        ui.gameTypeLabel.Text = ChessText.Get("free_game");
        ui.difficultyLabel.Text = ChessText.Get($"mode_{(int)setting.Mode}");
        var side = setting.IsSmall ? SmallSide : 8;
        _board = ui.Place(new(null, side, side), setting.Mode, setting.DisplayAs3d);
        (_board.Difficulty, _board.searchDepthWeak, _board.searchDepthStrong) =
            (setting.Difficulty, _weakDepthDifficulties[setting.Difficulty - 1], _strongDepthDifficulties[setting.Difficulty - 1]);

        // Subscribed before start, so that not even an engine's first move is missed.
        _board.OnMoveMade += Refresh;
        _board.OnMoveMade_Check += () => Show("message_2");
        _board.OnEngineProgressUpdated += progress => ui.message.progressBar.Value = progress * 100;
        _board.OnGameOver += Board_OnGameOver;
        (ui.white.playerName.Text, ui.black.playerName.Text) = setting.Mode switch
        {
            BoardMode.PlayerVsEngine => (ChessText.Get("you"), ChessText.Get("engine")),
            BoardMode.EngineVsPlayer => (ChessText.Get("engine"), ChessText.Get("you")),
            _ => (ChessText.Get("white"), ChessText.Get("black")),
        };
        // The person has Black here, so the board is turned and the name plates change places with
        // it.
        if (setting.Mode == BoardMode.EngineVsPlayer)
            Flip();
        Refresh();
        _board.start();
    }

    public void StopThinking() => _board.StopThinking();

    protected override void Leave() => AskToLeave(Quit);

    protected override Component? OpenLeavingScreen()
    {
        // Null means there is nothing to ask about, as before the second move or after the end.
        if (!IsUnderWay)
            return null;
        // Nobody sees a move below the question.
        _board.DropPiece();
        var question = UILeaveQuestion.CreateInstance();
        question.Say(ChessText.Get("leave_game"), ChessText.Get("not_saved"), ChessText.Get("play_on"), ChessText.Get("leave"));
        var popup = PopUp.ShowPopup(question);
        question.btnStay.Click.Add(popup.ClosePopup);
        question.btnLeave.Click.Add(Pressed(() =>
        {
            popup.ClosePopup();
            LeaveAsAsked();
        }));
        return question;
    }

    void Quit()
    {
        // No result rises any more while the board grows dark.
        resting?.Stop();
        isLeaving = true;
        SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Menu);
    }

    static Action Pressed(Action act) => () =>
    {
        Click();
        act();
    };

    /// <summary>Back to where the person was to move.</summary>
    void TakeBack()
    {
        // Against the engine, when the person is to move, the last two moves are their own and the
        // engine's reply, so both go. While the engine is still thinking, only the person's move
        // has been made, and one is enough. Two people take back one move at a time.
        _board.RevertLastMove(_board.playerCanMove && setting.Mode != BoardMode.PlayerVsPlayer ? 2 : 1);
        Refresh();
        _board.start();
    }

    void Flip()
    {
        // Both heights are read before either is set, so the plates swap, and a second call puts
        // them back.
        _board.FlipBoard();
        (ui.black.Y, ui.white.Y) = (ui.white.Y, ui.black.Y);
    }

    void Copy()
    {
        _board._copyGameToClipboard();
        MyTipView.ShowTips(ChessText.Get("copied"), 1);
    }

    void Paste()
    {
        // Only a successful paste restarts the play; otherwise the tip tells a game that doesn't
        // fit this board from a text that is no game.
        if (_board._pasteGameFromClipboard())
        {
            Refresh();
            _board.start();
        }
        else
            MyTipView.ShowTips(ChessText.Get(cgNotation.IsGame(App.Host.Clipboard) ? "paste_unfit" : "paste_failed"), 2);
    }

    void Reset()
    {
        _board.ResetBoard();
        Refresh();
    }

    void Refresh()
    {
        // Once the game is over, the line keeps the result written by Board_OnGameOver, which
        // ShowResult reads later.
        if (!_board.IsGameOver)
            Show(!_board.playerCanMove ? "message_1" : setting.Mode != BoardMode.PlayerVsPlayer ? "message_0"
                : _board.whiteTurnToMove ? "white_moves" : "black_moves");
        (ui.message.progressBar.Visible, ui.message.progressBar.Value) = (!_board.playerCanMove && !_board.IsGameOver, 0);
        // Nothing can be taken back before the first move, nor when two engines play.
        ui.btnTakeBack.Enabled = _board.movesMade > 0 && setting.Mode != BoardMode.EngineVsEngine;
        ui.ShowMoves(_board);
    }

    void Show(string message) => ui.message.bottomMessage.Text = ChessText.Get(message);

    void Board_OnGameOver(bool whiteWins, bool blackWins)
    {
        // With neither side winning, the game is drawn.
        Show(whiteWins ? "white_wins" : blackWins ? "black_wins" : "message_5");
        // The tile tells which move comes next, and none does.
        (ui.message.number.Text, ui.message.progressBar.Visible) = ("", false);
        // A game can end, be taken back and end again within the wait; stopping the earlier one
        // keeps two results from rising.
        resting?.Stop();
        resting = Start(ShowResult());

        IEnumerable<Wait> ShowResult()
        {
            yield return Wait.Seconds(RestTime);
            // The engine may have mated while the player was asked whether to leave.
            while (PopUp.Top != null)
                yield return Wait.NextFrame;
            // Whoever has taken back the last move meanwhile plays on.
            if (!_board.IsGameOver)
                yield break;
            var over = UIcgGameOverScript.CreateInstance();
            // Reuses the text of the message line, so that line must be set before the wait
            // begins. Reset and Quit are handed over as what the player can do next.
            over.initialize(ui.message.bottomMessage.Text, _board.AbstractBoard.FindDraw(), Reset, Quit);
            over.kings.Show(whiteWins, blackWins);
            PopUp.ShowPopup(over);
            App.Stage.LetRead(over);
        }
    }
}
