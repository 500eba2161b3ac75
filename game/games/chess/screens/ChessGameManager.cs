/*
 * Runs one game against the engine, from choosing the board to showing the result. Created picks
 * the board's record and lets SetupBoard build the board script, whose events drive all that
 * follows. A move switches the turn, refreshes the buttons and stores the game; the end of the
 * game leaves a result in Data.lastResult. That result waits there until the continue button books
 * it or undo clears it. PlayersTurn ties the parts together, since setting it also fades the
 * progress bar and pauses or resumes the game.
 */
using Parlour.UI.Chess;
using static Parlour.Chess.StatsManager;

namespace Parlour.Chess;

/// <summary>A game against the engine that counts: the stored classic one, or a mini or daily board. The player has white.</summary>
public sealed class ChessGameManager : ChessScreen<UIGame>, IChessGame
{
    /// <summary>
    /// The number of a value is part of a text's key, such as type_1 for Mini, so the order here
    /// must match the texts.
    /// </summary>
    public enum GameType { Classic, Mini, Daily }
    /// <summary>
    /// Used by number as well: Check reads message_2. A value put in between would shift the texts
    /// of those behind it.
    /// </summary>
    public enum MessageType { YourTurn, OpponentPlaying, Check, WhiteWins, BlackWins, ItsADraw, CalculatingHint, Canceling }

    /// <summary>What the result tells, and what it books.</summary>
    public readonly record struct GameOverParameters(bool whiteWins, bool blackWins, float elapsedTime, float timeForStar, int movesMade,
        int movesForStar, int coinsWon, MessageType outcomeMessageType, GameOutcome outcome)
    {
        /// <summary>Why nobody has won.</summary>
        public Draw Draw { get; init; }

        /// <summary>
        /// Reaching the limit exactly still earns the star. With limits of 60 seconds and 4 moves,
        /// a win after 60 seconds in 5 moves gives two stars: one for winning, one for time.
        /// </summary>
        public bool IsFast => elapsedTime <= timeForStar;
        public bool IsShort => movesMade <= movesForStar;

        /// <summary>One star for the win, and one more for each aim that was reached.</summary>
        public int Stars => whiteWins ? 1 + (IsFast ? 1 : 0) + (IsShort ? 1 : 0) : 0;
    }

    public const int COINS_FOR_WIN = 2, COINS_FOR_DRAW = 1;
    const float PROGRESS_BAR_APPEARANCE_DURATION = 0.25f, ClockAppearance = 0.5f;

    /// <summary>How far the engine looks ahead at each difficulty.</summary>
    static readonly int[] _weakDepthDifficulties = [1, 2, 3, 4], _strongDepthDifficulties = [2, 3, 4, 4];

    /// <summary>
    /// In a classic game this is the very object in Data.classicBoard, so whatever changes here is
    /// stored with the next SaveData. For a mini or daily board it is a copy, and GD.otherBoard
    /// keeps its starting position.
    /// </summary>
    CustomBoard _customBoard = null!;
    cgChessBoardScript _board = null!;
    bool _playersTurn = true, _isGameOver;
    GameOverParameters _gameOverParameters;
    /// <summary>
    /// The reading of App.Time.Played up to which the clock has been credited.
    /// </summary>
    double counted;
    Tween? progressFade;

    static GDManager GD => GDManager.Instance;
    static GameData Data => GD.Data;

    public override bool IsMatchOver => _isGameOver;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        ui.btnBack.Click.Add(() =>
        {
            Click();
            Leave();
        });
        ui.undoButton.Click.Add(OnButtonPressed_Undo);
        ui.hintButton.Click.Add(OnButtonPressed_Hint);
        ui.btnDesign.Click.Add(OnButtonPressed_Design);
        ui.btnSettings.Click.Add(OnButtonPressed_Settings);
        ui.result.continueButton.Click.Add(OnButtonPressed_ContinueAfterGameOver);

        // Must come before the labels: it fills _customBoard and may turn the game type back to
        // Classic, and they read both.
        SetupCustomBoard();
        ui.gameTypeLabel.Text = ChessText.Get($"type_{(int)GD.gameType}")
            + (GD.gameType == GameType.Mini ? $" {_customBoard.miniGameID + 1}" : "");
        ui.aims.SelectedPage = GD.gameType == GameType.Mini ? "stars" : "none";
        ui.black.playerName.Text = ChessText.Get("engine");
        ui.white.playerName.Text = ChessText.Get("you");
        ui.message.progressBar.Alpha = 0;
        Tween.Run(t => ui.timeLabel.Alpha = t, ClockAppearance).Unscaled().For(ui.timeLabel);
        SetupBoard(_customBoard.ToBoard());
    }

    /// <summary>Time stands while the engine thinks, so the clock counts the player's own. It is always ready to be stored.</summary>
    protected override void Frame()
    {
        if (!_isGameOver)
            _customBoard.elapsedTime += (float)(App.Time.Played - counted);
        // Moves on even when the game is over. If it ends at 100 and undo comes at 130, those 30
        // seconds are never charged to the player.
        counted = App.Time.Played;
        if (GD.gameType == GameType.Mini)
            ui.ShowAims(_customBoard);
        else
            ui.timeLabel.Text = MyUtil.ConvertSecondsToString(_customBoard.elapsedTime, MyUtil.TimeFormat.h_mm_ss);
        base.Frame();
    }

    public void StopThinking() => _board.StopThinking();

    /// <summary>Nothing is lost by it: the game is stored after every move. No mate comes while the board grows dark.</summary>
    protected override void Leave()
    {
        StopThinking();
        SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Menu);
    }

    void SetupCustomBoard()
    {
        // Without a chosen board there is nothing to play but the classic game. The type is
        // written back because the labels, the clock and KeepGame go by it.
        if (GD.gameType == GameType.Classic || GD.otherBoard == null)
        {
            GD.gameType = GameType.Classic;
            // Only a game that has been stored at least once and has not ended goes on; in every
            // other case, a missing record included, a new one takes its place.
            if (Data.classicBoard is not { playing: true, isClassicBoardGameOver: false })
                Data.classicBoard = CustomBoard.CreateNewClassicBoard();
            _customBoard = Data.classicBoard;
        }
        else
            _customBoard = GD.otherBoard.Duplicate();
        // The clock starts from now, or the first frame would add all the time played before this
        // screen.
        counted = App.Time.Played;
    }

    /// <summary>Builds the board in the chosen themes, in whatever position it is.</summary>
    void SetupBoard(cgBoard position)
    {
        // There is no board yet on the first call. Later calls come from a change of theme and
        // replace the old one, so the handlers have to be attached anew.
        _board?.Dispose();
        _board = ui.Place(position, cgChessBoardScript.BoardMode.PlayerVsEngine);
        _board.IsPuzzle = GD.gameType != GameType.Classic;
        _board.OnMoveMade += Board_OnMoveMade;
        _board.OnEngineProgressUpdated += progress => ui.message.progressBar.Value = progress * 100;
        _board.OnSuggestMoveFinished += Board_OnSuggestMoveFinished;
        _board.OnPieceSelectionChanged += Board_OnPieceSelectionChanged;
        _board.OnGameOver += Board_OnGameOver;

        // Needs the new _board, and has to set the search depths before start.
        UpdateBoardDifficulty();
        PlayersTurn = _board.playerCanMove;
        SetButtonsInteractability(PlayersTurn, alsoSetUndoButton: false);
        ShowTurn();
        ui.ShowMoves(_board);
        _board.start();
    }

    /// <summary>
    /// Check goes first, so a player whose king is attacked reads that instead of the plain call to
    /// move.
    /// </summary>
    void ShowTurn() => ShowMessage(_board.AbstractBoard.isChecked(_board.whiteTurnToMove) ? MessageType.Check
        : PlayersTurn ? MessageType.YourTurn : MessageType.OpponentPlaying);

    void ShowMessage(MessageType type) => ui.message.bottomMessage.Text = ChessText.Get($"message_{(int)type}");

    void UpdateBoardDifficulty()
    {
        // Difficulty runs from 1 to 4 and the arrays from 0: difficulty 2 takes index 1, a weak
        // depth of 2 and a strong one of 3.
        _board.Difficulty = Data.difficulty;
        (_board.searchDepthWeak, _board.searchDepthStrong) =
            (_weakDepthDifficulties[Data.difficulty - 1], _strongDepthDifficulties[Data.difficulty - 1]);
        var aim = _customBoard.movesForMoveStar > 0 ? " · " + ChessText.Get("mate_in", _customBoard.movesForMoveStar) : "";
        ui.difficultyLabel.Text = ChessText.Get($"difficulty_{Data.difficulty - 1}") + aim;
    }

    /// <param name="interactable">What the buttons may do.</param>
    /// <param name="alsoSetUndoButton">Otherwise undo is there whenever there is something to take back.</param>
    void SetButtonsInteractability(bool interactable, bool alsoSetUndoButton)
    {
        foreach (var button in new[] { ui.hintButton, ui.btnDesign, ui.btnSettings })
            button.Enabled = interactable;
        // With alsoSetUndoButton false, undo ignores interactable. That keeps it usable after the
        // end of a game, when the other buttons are off.
        ui.undoButton.Enabled = alsoSetUndoButton ? interactable && _board.movesMade > 0 : _board.movesMade > 0;
    }

    /// <summary>While it is the engine's turn its progress shows, and time stands.</summary>
    bool PlayersTurn
    {
        get => _playersTurn;
        set
        {
            _playersTurn = value;
            var bar = ui.message.progressBar;
            bar.Value = value ? 100 : 0;
            // A fade still running would go on writing the same alpha as the new one.
            progressFade?.Kill();
            progressFade = Tween.To(() => bar.Alpha, alpha => bar.Alpha = alpha, value ? 0 : 1,
                value ? MyDef.defaultMusicFadeDuration : PROGRESS_BAR_APPEARANCE_DURATION).Unscaled().For(bar);
            MyUtil.PauseGame(!value);
        }
    }

    void Board_OnMoveMade()
    {
        PlayersTurn = _board.playerCanMove;
        // Counts the player's moves only: after one of them the turn is the engine's, after the
        // engine's answer it is the player's again.
        if (!PlayersTurn)
            _customBoard.movesMade++;
        SetButtonsInteractability(PlayersTurn, alsoSetUndoButton: true);
        ShowTurn();
        ui.ShowMoves(_board);
        KeepGame();
    }

    /// <summary>Stores a classic game after every move, so that it goes on exactly here, and of all games how they have ended.</summary>
    void KeepGame()
    {
        if (GD.gameType == GameType.Classic)
        {
            // From here on SetupCustomBoard takes the record up again instead of starting a new
            // game.
            _customBoard.playing = true;
            // Writes the moves only. The position must agree with them, for ToBoard drops a list
            // that doesn't lead to the stored squares, and with it the turn and undo.
            _customBoard.Keep(_board.AbstractBoard);
        }
        GD.SaveData();
    }

    void Board_OnPieceSelectionChanged(bool selected)
    {
        // Hint and undo rest while a piece is selected; undo needs a move to take back besides.
        ui.hintButton.Enabled = PlayersTurn && !selected;
        ui.undoButton.Enabled = ui.hintButton.Enabled && _board.movesMade > 0;
    }

    void Board_OnSuggestMoveFinished()
    {
        SetButtonsInteractability(true, alsoSetUndoButton: false);
        PlayersTurn = true;
        ShowTurn();
    }

    /// <summary>Takes back the player's last move, with the engine's answer if there was one.</summary>
    void OnButtonPressed_Undo()
    {
        Click();
        ShowMessage(MessageType.Canceling);
        // With white to move the engine has answered, so two moves go back. With black to move, as
        // after the player has given mate, only the player's own does.
        _board.RevertLastMove(_board.whiteTurnToMove ? 2 : 1);
        (_isGameOver, _customBoard.isClassicBoardGameOver, Data.lastResult) = (false, false, null);
        ui.state.SelectedPage = "playing";
        ui.IsPlayed = true;

        PlayersTurn = _board.playerCanMove;
        SetButtonsInteractability(PlayersTurn, alsoSetUndoButton: false);
        ShowTurn();
        ui.ShowMoves(_board);
        // Also stores that lastResult is gone. Otherwise the saved data would still hold the
        // result of an ending that was taken back, and Book would count it.
        KeepGame();
        _board.start();
    }

    void OnButtonPressed_Hint()
    {
        Click();
        // Passing true switches undo off too, so the position can't be changed by it during the
        // search.
        SetButtonsInteractability(false, alsoSetUndoButton: true);
        // The player is still to move, but this shows the progress bar and stops the clock until
        // Board_OnSuggestMoveFinished sets it back.
        PlayersTurn = false;
        ShowMessage(MessageType.CalculatingHint);
        _board.SuggestMove();
    }

    void OnButtonPressed_Settings()
    {
        Click();
        // Closing the pop-up reads Data.difficulty again, so a change there applies to the game in
        // progress.
        Open(UISettingsPopup.CreateInstance(), UpdateBoardDifficulty);
    }

    void OnButtonPressed_Design()
    {
        Click();
        // Remembered so that the board is rebuilt only if a theme has really changed. It is
        // rebuilt from the current position, and the game goes on.
        var before = (Data.selectedTheme_Boards, Data.selectedTheme_Pieces);
        Open(UIDesignManager.CreateInstance(), () =>
        {
            if (before != (Data.selectedTheme_Boards, Data.selectedTheme_Pieces))
                SetupBoard(_board.AbstractBoard);
        });
    }

    /// <summary>Opens a pop-up during which the clock rests.</summary>
    static void Open(Component content, Action closed)
    {
        var popup = PopUp.ShowPopup(content);
        popup.pauseEverything = true;
        popup.OnPopupClosedCallback += _ => closed();
    }

    void Board_OnGameOver(bool whiteWins, bool blackWins)
    {
        // The player has white, so whiteWins means a win and 2 crowns. Neither flag set means a
        // draw and 1 crown; a loss brings none.
        var (message, earnings, outcome) = whiteWins ? (MessageType.WhiteWins, COINS_FOR_WIN, GameOutcome.Won)
            : blackWins ? (MessageType.BlackWins, 0, GameOutcome.Lost) : (MessageType.ItsADraw, COINS_FOR_DRAW, GameOutcome.Draw);
        ShowMessage(message);
        PrepareForGameOver(whiteWins, blackWins, message, earnings, outcome);
    }

    void PrepareForGameOver(bool whiteWins, bool blackWins, MessageType mType, int earnings, GameOutcome outcome)
    {
        _isGameOver = true;
        _customBoard.isClassicBoardGameOver = GD.gameType == GameType.Classic;
        SetButtonsInteractability(false, alsoSetUndoButton: false);
        _gameOverParameters = new(whiteWins, blackWins, _customBoard.elapsedTime, _customBoard.secondsForTimeStar, _customBoard.movesMade,
            _customBoard.movesForMoveStar, earnings, mType, outcome)
        { Draw = _board.AbstractBoard.FindDraw() };
        // Has to be filled before KeepGame, which stores it. Book tells the kind of game by the
        // two ids: both are -1 for a classic one.
        Data.lastResult = new()
        {
            outcome = outcome, coinsWon = earnings, stars = _gameOverParameters.Stars, elapsedTime = _customBoard.elapsedTime,
            date = GDManager.Today.Ticks, miniGameID = _customBoard.miniGameID, dailyGameDate = _customBoard.dailyGameDate,
        };
        KeepGame();

        // The last change of turn may have left a fade running, which would overwrite the alpha
        // set next.
        progressFade?.Kill();
        ui.message.progressBar.Alpha = 0;
        ui.state.SelectedPage = "over";
        ui.IsPlayed = false;
        ui.result.title.Text = ChessText.Get($"message_{(int)mType}");
        ui.result.reason.Text = ChessText.Of(_gameOverParameters.Draw);
        ui.result.end.SelectedIndex = outcome == GameOutcome.Draw ? 1 : 0;
        var button = ui.result.continueButton;
        Tween.Run(button.SetScale, 0.35f).By(Eases.BackOut).Unscaled().For(button);
    }

    /// <summary>
    /// Undo is switched off before booking, since Book adds the crowns for good and clears
    /// lastResult.
    /// </summary>
    void OnButtonPressed_ContinueAfterGameOver()
    {
        Click();
        // What is booked can be neither booked again nor taken back.
        ui.result.continueButton.Enabled = ui.undoButton.Enabled = false;
        AdsAll.Instance.ShowInterstitial();
        GameResult.Book();
        Start(ShowResult());

        // Its stars and crowns come only once. No break may cover them, nor the question for a rating.
        IEnumerable<Wait> ShowResult()
        {
            // Looks again each frame until no modal window is open, and only then shows the
            // result.
            while (App.Root.ModalLayer.Visible)
                yield return Wait.NextFrame;
            // Takes the values kept at the end of the game, because Book has already emptied
            // Data.lastResult.
            var popup = PopUp.ShowPopup(UIGameOverPopup.For(_gameOverParameters));
            (popup._touchOutsideToRemove, popup.WayBack) = (false, ui.btnBack);
            App.Stage.LetRead(popup.Content);
        }
    }
}
