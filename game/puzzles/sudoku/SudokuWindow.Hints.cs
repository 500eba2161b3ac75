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

    /// The board is as it was when this was found out.
    bool comesBack;

    /// <summary>The lessons show by themselves what to do.</summary>
    protected override bool HasTip => _proxyGuide == null;

    protected override bool ComesBack => comesBack;

    protected override void FindTip()
    {
        EndRemoval();
        if (BringBack())
            return;
        var hint = SudokuHint.For(_sudoku, level);
        var facts = FactsOf(hint);
        switch (hint)
        {
            case SudokuHint.Errors errors:
                Offer(facts, () => Remove(errors), GameText.SUDOKU_4);
                break;
            case SudokuHint.Step step:
                if (TipFound(facts, RightDigits))
                    ShowTips(step.Solution);
                break;
            case SudokuHint.Marks marks:
                Offer(facts, () => AutoCandidates(marks.Cells), GameText.SUDOKU_5);
                break;
            case SudokuHint.Answer:
                var empty = _sudoku.Nodes.Where(node => node.num == 0).ToList();
                var cell = empty[Random.Shared.Next(empty.Count)].index;
                Offer([(cell, level.lstAnswer[cell], Verdict.Right)], () => GiveAnswer(cell), GameText.SUDOKU_6);
                break;
            default:
                CancelTip();
                break;
        }
    }

    /// <summary>What a hint tells. The answer's cell is only chosen when it is given.</summary>
    List<(int Index, int Num, Verdict Verdict)> FactsOf(SudokuHint? hint) => hint switch
    {
        SudokuHint.Errors errors => [.. errors.Nums.Select(index => (index, _sudoku.GetNode(index).num, Verdict.Wrong)),
            .. Facts(errors.Candidates, Verdict.Clashes)],
        SudokuHint.Step { Solution: { canElicitNum: true, chain: var chain } } => [(chain.elicitIndex, chain.elicitNum, Verdict.Right)],
        SudokuHint.Step { Solution.chain: var chain } => [.. Facts(chain.dicExcludeCandidate, Verdict.Wrong)],
        // That the right one was struck out is worth more than marks that anybody can write.
        SudokuHint.Marks marks => [.. marks.Cells.Select(index =>
            (index, _sudoku.GetNode(index).lstStruck.Find(num => num == level.lstAnswer[index]), Verdict.IsMissing))],
        _ => [],
    };

    /// <summary>
    /// Asks before a hint is given. The question tells something already, so it only comes to who can pay.
    /// </summary>
    void Offer(List<(int, int, Verdict)> facts, Action help, string question)
    {
        var costs = !IsHintFree && !facts.TrueForAll(IsTold);
        if (!costs || _uiPanel.comAdTips.CanPay())
            Game.ShowAskWindow(question, () =>
            {
                if (TipFound(facts, RightDigits))
                    help();
            }, CancelTip, costs);
        else
            CancelTip();
    }

    /// <summary>Those on the board. A hint leaves no others.</summary>
    IEnumerable<(int, int, Verdict)> RightDigits => _sudoku.Nodes.Where(node => node.num == level.lstAnswer[node.index])
        .Select(node => (node.index, node.num, Verdict.Right));

    static IEnumerable<(int, int, Verdict)> Facts(OrderedDictionary<int, List<int>> candidates, Verdict verdict) =>
        candidates.SelectMany(cell => cell.Value.Select(candidate => (cell.Key, candidate, verdict)));

    /// <summary>
    /// So many hints of this run still show on the board. One that the player has undone or written over would have to be told again after
    /// a new start.
    /// </summary>
    int CountGivenOnBoard() => Hints.Given.OfType<(int Index, int Num, Verdict Verdict)>().Count(fact =>
        _sudoku.GetNode(fact.Index) is var node && fact.Verdict switch
        {
            Verdict.Right => node.num == fact.Num,
            Verdict.Wrong => node.num != fact.Num && !node.Holds(fact.Num),
            _ => true,
        });

    /// <summary>
    /// Looks whether the next hint only tells what others have told. Clashes and missing marks it has to look for. But beside anything that
    /// nobody has checked, the price would tell for nothing whether that is right.
    /// </summary>
    void CheckComesBack() => comesBack = WrongAgain.Any() || RightAway.Any()
        || Told<(int, int, Verdict Verdict)>().Any(fact => fact.Verdict is Verdict.Clashes or Verdict.IsMissing)
            && _sudoku.Nodes.All(IsChecked)
            && FactsOf(SudokuHint.For(_sudoku, level)) is { Count: > 0 } facts && facts.TrueForAll(IsTold);

    /// <summary>Hints have told that the digit is right, and what was struck out wrong.</summary>
    bool IsChecked(SudokuNode node) => (node.isRaw || node.num == 0 || IsTold((node.index, node.num, Verdict.Right)))
        && node.lstStruck.TrueForAll(num => IsTold((node.index, num, Verdict.Wrong)));

    /// <summary>What hints have struck out and is back.</summary>
    IEnumerable<(int index, int num, Verdict)> WrongAgain => _sudoku.Nodes
        .SelectMany(node => node.lstCandidate.Append(node.num).Select(num => (node.index, num, Verdict.Wrong)))
        .Where(fact => fact.num != level.lstAnswer[fact.index] && IsTold(fact));

    /// <summary>Digits of hints that the player has cleared or written over.</summary>
    IEnumerable<(int index, int num, Verdict)> RightAway => _sudoku.Nodes.Where(node => node.num != level.lstAnswer[node.index])
        .Select(node => (node.index, num: level.lstAnswer[node.index], Verdict.Right)).Where(IsTold);

    /// <summary>What hints have told holds again. False when there is nothing of it to mend.</summary>
    bool BringBack()
    {
        var (wrong, right) = (WrongAgain.ToList(), RightAway.ToList());
        if (wrong.Count + right.Count == 0)
            return false;
        if (!TipFound(wrong.Concat(right)))
            return true;

        var notes = wrong.FindAll(fact => _sudoku.GetNode(fact.index).Holds(fact.num));
        foreach (var (index, num, _) in wrong)
            if (_sudoku.GetNode(index).num == num)
                _sudoku.ClearNode(index);
            else
                _sudoku.RemoveCandidate(index, num);
        // A digit takes all notes away that clash. What these replace goes first, so that no note goes because of it.
        right.ForEach(fact => _sudoku.ClearNode(fact.index));
        right.ForEach(fact => _sudoku.FillNum(fact.index, fact.num));
        SaveQueue();
        PlaySound(right.Count > 0 ? "input_num" : "clear_tip");
        var filled = right.ConvertAll(fact => fact.index);
        ShowNumTips([.. wrong.Except(notes).Select(fact => fact.index).Except(filled)]);
        ShowNumTips(filled, "blue");
        ShowStruck(notes.Where(fact => !filled.Contains(fact.index)).Select(fact => (fact.index, fact.num)));
        ShowFor(RefreshView);
        if (!CheckComplete())
            CheckIndexArea(true, right.Select(fact => fact.index));
        return true;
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
        if (CheckComplete())
            return;
        if (index >= 0)
        {
            CheckIndexArea(true, index);
            return;
        }
        // Behind the explanation nobody has seen them go.
        ShowStruck(from node in _lstEditQueue[_curStep - 1].Nodes
                   from candidate in node.lstCandidate.Except(_sudoku.GetNode(node.index).lstCandidate)
                   select (node.index, candidate));
        ShowFor(RefreshView);
    }

    void GiveAnswer(int index)
    {
        selectedIndex = index;
        FillNum(index, level.lstAnswer[index]);
        ShowNumTips([index]);
        ShowFor(() => { });
    }

    /// <summary>Shows notes that have just gone. Their frame isn't red: they were no mistakes.</summary>
    void ShowStruck(IEnumerable<(int Index, int Candidate)> notes)
    {
        foreach (var cell in notes.GroupBy(note => note.Index, note => NodeAt(note.Index).Mark(note.Candidate)))
        {
            foreach (var mark in cell)
                (mark.Visible, mark.ctrlTip.SelectedPage) = (true, "struck");
            ShowNumTips([cell.Key], "plain");
        }
    }

    void ShowNumTips(List<int> lstNodeIndex, string color = "red")
    {
        foreach (var index in lstNodeIndex)
            _lstNumTips.Add(UIAniNumTips.Over(_frmPlay, _frmPlay.lstNode, index, color));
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
