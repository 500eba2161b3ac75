using Parlour.SudokuLib;

namespace Parlour;

// The clock, the unfinished game, the pause, and the end.
public sealed partial class SudokuWindow
{
    /// <summary>Whoever only looks in leaves no unfinished game behind.</summary>
    const int SAVE_START_TIME = 15;

    /// So many digits are no slip, and neither is what has stood for so many seconds.
    const int Many = 5, Long = 60;

    /// When each cell was last seen empty.
    readonly int[] emptyAt = new int[Sudoku.COUNT];

    int _useSeconds, _resetCount;
    bool _isTimerStop;

    /// The stored game isn't this one: the player hasn't taken it up, or isn't asked yet. It stays until this one is worth keeping, too.
    bool keepsLastGame = true;

    protected override int PlayedSeconds => _useSeconds;

    void InitClock()
    {
        TimeManager.Add(1, OnTimerTick, 0, this);
        _uiPanel.lblTimer.Click.Add(OnPauseClick);
        Message.AddListener(MsgType.SUDOKU_CONTINUE, _ => OnContinue(), this);
        Message.AddListener(MsgType.MENU_OPEN, _ => _isTimerStop = true, this);
        Message.AddListener(MsgType.MENU_CLOSE, _ => _isTimerStop = false, this);
        Message.AddListener(MsgType.SUDOKU_GUIDE_CLOSE, _ => _isTimerStop = false, this);
    }

    void OnTimerTick()
    {
        // The explanation of a hint shows the board as well, and whoever reads it thinks about that.
        if (_isTimerStop || IsSolved || App.Current.IsPaused || App.Root.TopWindow is not (SudokuWindow or SudokuTipWindow))
            return;
        _useSeconds++;
        SavePlayRecord();
        RefreshTimerView();
    }

    void RefreshTimerView() => _uiPanel.lblTimer.Title = TimeTool.FormatSecondToMMSS((uint)_useSeconds, "{0}:{1}");

    /// <summary>
    /// Help that was paid for is kept from the first second on, and so is what follows in a game that is stored already. But neither takes
    /// another game's place so soon.
    /// </summary>
    void SavePlayRecord()
    {
        foreach (var node in _sudoku.Nodes)
            if (!_sudoku.CanClear(node.index))
                emptyAt[node.index] = _useSeconds;
        if (keepsLastGame ? !IsWorthKeeping()
            : _useSeconds < SAVE_START_TIME && GamePlayMonitor.TipCount == 0 && SudokuModel.GetSudokuPlayRecord(_level, _stage) == null)
            return;
        keepsLastGame = false;
        SudokuModel.SavePlayRecord(_sudoku, _level, _stage, _useSeconds, GamePlayMonitor.TipCount, _resetCount,
            HasLesson && _proxyGuide == null, GamePlayMonitor.TipCount > 0 ? CountGivenOnBoard() + Hints.OnBoard : 0, Hints);
    }

    bool IsWorthKeeping() => _sudoku.Nodes.Count(node => !node.isRaw && node.num > 0) >= Many
        || Array.Exists(emptyAt, second => _useSeconds - second >= Long);

    void RemovePlayRecord() => SudokuModel.RemovePlayRecord(_level, _stage);

    void CheckContinue()
    {
        if (SudokuModel.GetSudokuPlayRecord(_level, _stage) is not { } record)
        {
            keepsLastGame = false;
            return;
        }
        var board = level.NewBoard();
        record.Restore(board);
        // Whoever has only looked at the stage has nothing to choose.
        if (GameSltInfo.goesOn || board.IsBare)
        {
            ContinueGame(record);
            return;
        }
        _isTimerStop = true;
        Game.ShowAskWindow(GameText.SUDOKU_7, () => ContinueGame(record), () => _isTimerStop = false, onClose: LobbyUtils.BackToStage);
    }

    void ContinueGame(SudokuPlayRecord record)
    {
        // Damaged seconds could run over, and a time below zero would be a record that nobody beats.
        (_useSeconds, _resetCount) = (Math.Clamp(record.iUseTime, 0, 99 * TimeTool.HOUR_SECOND), record.resetCount);
        _isTimerStop = keepsLastGame = false;
        // The player may have begun another one.
        ClearBoard();
        GamePlayMonitor.TipCount = Math.Max(0, record.iUseTipsCnt);
        record.Restore(_sudoku);
        record.Restore(Hints);
        Hints.OnBoard = Math.Max(0, record.toldHints - CountGivenOnBoard());
        if (record.endedLesson)
            UseGuide(null);
        BeginQueue();
        RefreshTimerView();
        // It was left while a hint showed the last step.
        CheckComplete();
    }

    /// <summary>Turns all cells over, so that nobody thinks on while the clock stands.</summary>
    void OnPauseClick()
    {
        EndRemoval();
        _isTimerStop = true;
        ShowPause(true);
        WindowManager.Open(WindowId.SUDOKU_STOP);
        // The other half of a slow double click would end it at once.
        App.Stage.QuestionAsked();
    }

    void OnContinue()
    {
        _isTimerStop = false;
        ShowPause(false);
    }

    void ShowPause(bool isPaused)
    {
        _frmPlay.gTipLabel.Visible = _frmPlay.frmGuide.Visible = !isPaused && _proxyGuide != null;
        for (var index = 0; index < Sudoku.COUNT; index++)
            NodeAt(index).imgStop.Visible = isPaused;
    }

    /// <summary>A full board without a clash isn't enough: only the answer counts.</summary>
    bool CheckComplete()
    {
        if (!_sudoku.IsFull() || level.CheckErrorNum(_sudoku).Count > 0)
            return false;
        _frmPlay.gTipLabel.Visible = _frmPlay.frmGuide.Visible = false;
        ShowCompleteEffect();
        RemovePlayRecord();
        Complete();
        return true;
    }

    /// <summary>A wave of light crosses the board from the last digit.</summary>
    void ShowCompleteEffect()
    {
        const float secondsACell = 0.03f;
        var cells = new Cells(Sudoku.PLACE, Sudoku.PLACE);
        for (var index = 0; index < Sudoku.COUNT; index++)
            NodeAt(index).tCompleteAll.Play(1, cells.Distance(index, Math.Max(0, selectedIndex)) * secondsACell);
    }
}
