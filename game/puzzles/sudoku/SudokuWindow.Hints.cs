using Parlour.SudokuLib;
using Parlour.UI.Sudoku;

namespace Parlour;

// The help that the hint button gives. It is paid for when it is given, not when it is offered.
public sealed partial class SudokuWindow
{
    const float RemovalSeconds = 2;

    readonly List<UIAniNumTips> _lstNumTips = [];

    /// What is still shown of a hint, though the board has changed already.
    Action? removal;

    protected override void FindTip()
    {
        switch (_proxyGuide == null ? SudokuHint.For(_sudoku, level) : null)
        {
            case SudokuHint.Errors errors:
                Game.ShowConfirmWindow(GameText.SUDOKU_4, () => Give(() => Remove(errors)));
                break;
            case SudokuHint.Step step:
                Give(() => ShowTips(step.Solution));
                break;
            case SudokuHint.Marks marks:
                Game.ShowAskWindow(GameText.SUDOKU_5, () => Give(() => AutoCandidates(marks.Cells)), CancelTip);
                break;
            case SudokuHint.Answer:
                Game.ShowAskWindow(GameText.SUDOKU_6, () => Give(GiveRandomAnswer), CancelTip);
                break;
            default:
                CancelTip();
                _uiPanel.comAdTips.Enabled = _proxyGuide == null;
                break;
        }

        void Give(Action help)
        {
            var given = GamePlayMonitor.TipCount;
            if (!TipFound())
                return;
            // Nobody books a gift, yet whoever has taken one has had help.
            if (GamePlayMonitor.TipCount == given)
                GamePlayMonitor.UseTipOnce();
            help();
        }
    }

    /// <summary>Strikes out what is wrong. The player sees it for a while, but it is gone at once: leaving loses nothing.</summary>
    void Remove(SudokuHint.Errors errors)
    {
        ShowNumTips(errors.Nums);
        foreach (var (index, candidates) in errors.Candidates)
            foreach (var candidate in candidates)
            {
                NodeAt(index).Mark(candidate).tError.Play();
                _sudoku.GetNode(index).RemoveCandidate(candidate);
            }
        errors.Nums.ForEach(index => _sudoku.ClearNode(index));
        NoteStep();
        RefreshCtrlView();

        ShowFor(() =>
        {
            PlaySound("clear_tip");
            RefreshView();
        });
    }

    void AutoCandidates(List<int> cells)
    {
        cells.ForEach(index => level.WriteCandidates(_sudoku, index));
        SaveQueue();
    }

    /// <summary>Takes the step on the board, and explains it.</summary>
    void ShowTips(ISolution solution)
    {
        if (solution.chain.elicitNum > 0)
            selectedIndex = solution.chain.elicitIndex;
        _sudoku = solution.solvedSudoku.Clone();
        SaveQueue();
        WindowManager.Open(WindowId.SUDOKU_TIP, null, solution);
    }

    /// <summary>The explanation is closed.</summary>
    /// <param name="index">The cell that the step has filled, or -1.</param>
    void OnTipClose(int index)
    {
        if (!CheckComplete() && index >= 0)
            CheckIndexArea(index, true);
    }

    void GiveRandomAnswer()
    {
        var empty = _sudoku.Nodes.Where(node => node.num == 0).ToList();
        selectedIndex = empty[Random.Shared.Next(empty.Count)].index;
        FillNum(selectedIndex, level.lstAnswer[selectedIndex]);
        ShowNumTips([selectedIndex]);
        ShowFor(() => { });
    }

    void ShowNumTips(List<int> lstNodeIndex)
    {
        foreach (var index in lstNodeIndex)
            _lstNumTips.Add(UIAniNumTips.Over(_frmPlay, _frmPlay.lstNode, index, "red"));
    }

    void ClearNumTips()
    {
        _lstNumTips.ForEach(marker => marker.Dispose());
        _lstNumTips.Clear();
    }

    /// <summary>Lets the markers stand until the player goes on, or for a while.</summary>
    void ShowFor(Action then)
    {
        removal = then;
        TimeManager.Add(RemovalSeconds, EndRemoval, 1, this);
    }

    void EndRemoval()
    {
        if (removal is not { } end)
            return;
        removal = null;
        TimeManager.Remove(EndRemoval, true);
        ClearNumTips();
        end();
    }
}
