using Parlour.SudokuLib;
using Parlour.UI.Sudoku;

namespace Parlour;

/// <summary>The screen of Sudoku: the board, the pad, and the way back through all that was entered.</summary>
public sealed partial class SudokuWindow(SudokuLevel level) : PuzzleWindow
{
    readonly int _level = (int)GameSltInfo.mode + 1, _stage = GameSltInfo.num;
    readonly List<Sudoku> _lstEditQueue = [];

    /// Hints and steps back replace the board, so nobody else may keep it.
    Sudoku _sudoku = level.NewBoard();
    int _curStep = -1;

    /// The note that the last press has written in the chosen cell, or 0.
    int newNote;
    UISudokuWindow _uiPanel = null!;

    UISudokuPlayFrame _frmPlay => _uiPanel.frmPlay;

    /// <summary>The chosen cell, or -1.</summary>
    int selectedIndex { get => _frmPlay.lstNode.SelectedIndex; set => _frmPlay.lstNode.SelectedIndex = value; }

    protected override bool HasWork => !_sudoku.IsBare;
    protected override bool CanUndo => _curStep > 0 && _proxyGuide == null;

    protected override void OnInit()
    {
        base.OnInit();
        _uiPanel = (UISudokuWindow)ContentPane!;
        InitView();
        InitClock();
        GamePlayMonitor.GameStart();
        Restart();
    }

    protected override void OnShown()
    {
        var comesBack = IsAway;
        base.OnShown();
        if (comesBack)
        {
            // He may have left out of the pause, or while a hint showed the last step.
            OnContinue();
            CheckComplete();
        }
        // To go on with the last game would take away what he has begun since.
        if (keepsLastGame && _sudoku.IsBare)
            CheckContinue();
    }

    protected override void OnLeave()
    {
        EndRemoval();
        if (!IsSolved && _uiPanel != null)
            SavePlayRecord();
    }

    protected override void OnKeys()
    {
        base.OnKeys();
        foreach (var key in App.Input.Keys.TakeWhile(_ => !IsSolved))
            switch (key)
            {
                case >= Key.Digit1 and <= Key.Digit9: Press((Button)_uiPanel.lstInputNum.GetChildAt(key - Key.Digit1)); break;
                case Key.Delete or Key.Backspace: Press(_uiPanel.btnClear); break;
                case Key.N: Press(_uiPanel.btnNote); break;
                case Key.Left: MoveSelection(-1, 0); break;
                case Key.Right: MoveSelection(1, 0); break;
                case Key.Up: MoveSelection(0, -1); break;
                case Key.Down: MoveSelection(0, 1); break;
            }

        void Press(Button button)
        {
            EndRemoval();
            // Tab and the arrow keys may have led on from the chosen cell, and the player looks at the one that has the focus.
            if (App.Stage.Focus is UISudokuNode { Selected: false } cell)
                cell.FireClick();
            button.FireClick();
        }
    }

    void InitView()
    {
        _frmPlay.lstNode.ItemRenderer = OnNodeRender;
        _frmPlay.lstNode.ItemClick.Add(RefreshView);
        _uiPanel.lstInputNum.ItemRenderer = OnInputNumberRender;
        _uiPanel.lstInputNum.ItemClick.Add(click => OnInputNumClick(_uiPanel.lstInputNum.ItemIndex((Element)click.Data!) + 1));
        _uiPanel.btnReplay.Click.Add(OnReplayClick);
        _uiPanel.btnClear.Click.Add(OnClearClick);
        // It is heard when there is something to wipe away.
        _uiPanel.btnClear.HasQuietButtons = true;
        _uiPanel.btnNote.Click.Add(RefreshCtrlView);
        _uiPanel.TouchBegin.Add(touch =>
        {
            // A second press on the button means the hint that is there.
            if (touch.Initiator != _uiPanel.comAdTips)
                EndRemoval();
        });
        UseTools(_uiPanel);
        Message.AddListener(MsgType.SUDOKU_TIP_CLOSE, index => OnTipClose((int)index!), this);
    }

    void RefreshView()
    {
        EndRemoval();
        newNote = 0;
        _frmPlay.lstNode.ItemCount = Sudoku.COUNT;
        RefreshCtrlView();
    }

    void RefreshCtrlView()
    {
        var selected = selectedIndex >= 0 ? _sudoku.GetNode(selectedIndex) : null;
        _uiPanel.lstInputNum.ItemCount = Sudoku.PLACE;
        // While it is on, it can always be turned off.
        _uiPanel.btnNote.Enabled = _uiPanel.btnNote.Selected || selected?.num == 0;
        _uiPanel.btnClear.Enabled = selected != null && _sudoku.CanClear(selected.index);
        CheckComesBack();
    }

    void OnNodeRender(int index, Component item)
    {
        var (cell, node) = ((UISudokuNode)item, _sudoku.GetNode(index));
        var relation = _sudoku.GetRelation(index, selectedIndex);
        cell.Show(_sudoku, node);
        cell.ctrlRelate.SelectedPage = relation == NodeRelation.NONE ? "none"
            : (relation & 1 << NodeRelation.SAME_NUM) != 0 ? "num" : "layout";
    }

    void OnInputNumberRender(int index, Component item)
    {
        var (button, num) = ((UIInputNum)item, index + 1);
        var selected = selectedIndex >= 0 ? _sudoku.GetNode(selectedIndex) : null;
        button.txtNum.Text = num.ToString();
        button.Enabled = _uiPanel.btnNote.Selected ? selected?.num == 0
            : selected?.isRaw == false && _sudoku.GetLegalNumCnt(num) < Sudoku.PLACE;
        button.ctrlMarked.SelectedPage = _uiPanel.btnNote.Selected && selected?.Holds(num) == true ? "yes" : "no";
    }

    /// <summary>
    /// Goes to the next cell in that direction, from the one that Tab has reached or else from the chosen one. The first one is that
    /// nearest to the middle, and in a lesson a gap in its light.
    /// </summary>
    void MoveSelection(int columns, int rows)
    {
        EndRemoval();
        var cells = new Cells(Sudoku.PLACE, Sudoku.PLACE);
        var from = App.Stage.Focus is UISudokuNode reached ? _frmPlay.lstNode.ItemIndex(reached) : selectedIndex;
        App.Stage.Focus = null;
        var next = from < 0 ? FirstCell() : cells.From(from, columns, rows) is >= 0 and var beside ? beside : from;
        if (next != selectedIndex)
            NodeAt(next).FireClick();

        int FirstCell() => _sudoku.Nodes.Where(node => _proxyGuide?.IsLit(node) != false)
            .MinBy(node => (_proxyGuide != null && node.num > 0, cells.Distance(node.index, Sudoku.COUNT / 2)))!.index;
    }

    void OnInputNumClick(int num)
    {
        if (selectedIndex < 0)
            return;
        if (!_uiPanel.btnNote.Selected)
            FillNum(selectedIndex, num);
        else if (num == newNote)
        {
            // Who takes it back at once has slipped, and ruled nothing out.
            _sudoku = _lstEditQueue[_curStep - 1].Clone();
            SaveQueue();
        }
        else if (_sudoku.RemoveCandidate(selectedIndex, num))
            SaveQueue();
        else if (_sudoku.FillCandidate(selectedIndex, num))
        {
            SaveQueue();
            newNote = num;
        }
    }

    void FillNum(int index, int num)
    {
        if (!_sudoku.FillNum(index, num))
            return;
        var isLegal = _sudoku.CanFill(index, num);
        PlaySound(isLegal ? "input_num" : "input_error");
        CheckIndexArea(isLegal, index);
        CheckOwnWay(index, num);
        SaveQueue();
        CheckComplete();
    }

    void OnClearClick()
    {
        if (selectedIndex < 0 || !_sudoku.ClearNode(selectedIndex))
            return;
        PlaySound("clear_tip");
        SaveQueue();
    }

    /// <summary>Lets the areas of these cells shine that are complete.</summary>
    void CheckIndexArea(bool playSound, params IEnumerable<int> indexes)
    {
        var areas = indexes.Select(_sudoku.GetNode)
            .SelectMany(node => Enum.GetValues<AreaKind>().Select(kind => _sudoku.GetNodes(kind, node.In(kind))));
        var complete = areas.Where(SudokuTool.IsFullHouse).ToList();
        foreach (var cell in complete.SelectMany(nodes => nodes).Distinct())
            NodeAt(cell.index).tCompletArea.Play();
        if (playSound && complete.Count > 0)
            PlaySound("area_complete");
    }

    /// <summary>The board has changed: notes it for the way back, for the next visit and for the guide, and shows it.</summary>
    void SaveQueue()
    {
        NoteStep();
        Guide();
        RefreshView();
    }

    void NoteStep()
    {
        _lstEditQueue.RemoveRange(_curStep + 1, _lstEditQueue.Count - _curStep - 1);
        _lstEditQueue.Add(_sudoku.Clone());
        _curStep++;
        newNote = 0;
        SavePlayRecord();
    }

    /// <summary>Begins the history with the board as it is.</summary>
    void BeginQueue()
    {
        _lstEditQueue.Clear();
        _curStep = -1;
        SaveQueue();
    }

    void Restart()
    {
        ClearBoard();
        BeginQueue();
    }

    void ClearBoard()
    {
        BeginGuide();
        GamePlayMonitor.TipCount = Hints.OnBoard = 0;
        _sudoku.Reset();
    }

    /// <summary>Offers to mark all cells. No button leads here: marks are a part of what hints are paid for.</summary>
    public void OnMarkClick() => Game.ShowAskWindow(GameText.SUDOKU_3, () =>
    {
        _sudoku.AutoCandidate();
        if (!_sudoku.IsEqual(_lstEditQueue[_curStep]))
            SaveQueue();
    }, null);

    void OnReplayClick()
    {
        if (_sudoku.IsBare)
            Replay();
        else
            Game.ShowAskWindow(GameText.SUDOKU_2, Replay, null, costs: true);
    }

    void Replay()
    {
        if (!keepsLastGame)
            RemovePlayRecord();
        Restart();
        _resetCount++;
        GamePlayMonitor.ResetOnce();
    }

    protected override void Undo()
    {
        GoTo(_curStep - 1);
        GamePlayMonitor.UndoOnce();
    }

    protected override void Redo()
    {
        EndRemoval();
        if (_proxyGuide == null && _curStep < _lstEditQueue.Count - 1)
            GoTo(_curStep + 1);
    }

    void GoTo(int step)
    {
        _curStep = step;
        _sudoku = _lstEditQueue[step].Clone();
        SavePlayRecord();
        RefreshView();
    }

    UISudokuNode NodeAt(int index) => (UISudokuNode)_frmPlay.lstNode.GetChildAt(index);

    static void PlaySound(string name) => SoundTool.inst.PlaySoundEffect(GamePath.SUDOKU_SOUND_DIR + name);
}
