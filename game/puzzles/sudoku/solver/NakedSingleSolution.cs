namespace Parlour.SudokuLib;

/// <summary>A cell can take only one digit.</summary>
/// <param name="isIntuition">Only what can be seen without marks counts.</param>
public sealed class NakedSingleSolution(bool isIntuition) : Solution(SolutionType.NAKED_SINGLE)
{
    public override string solutionName => GameText.SUDOKU_S_NAKED_SINGLE;
    public override bool canElicitNum => true;

    /// <summary>How the step was asked for, which tells the sentence that explains it.</summary>
    public bool isIntuition { get; } = isIntuition;

    protected override bool Find() => FindByNums() || !isIntuition && FindByCandidates();

    bool FindByNums()
    {
        foreach (var node in rawSudoku.Nodes.Where(node => node.num == 0))
        {
            var nums = rawSudoku.FreeNums(node.index).Take(2).ToList();
            if (nums.Count != 1)
                continue;
            foreach (var kind in Enum.GetValues<AreaKind>())
                chain.SetCheck(kind, node.In(kind));
            (chain.elicitIndex, chain.elicitNum) = (node.index, nums[0]);
            return true;
        }
        return false;
    }

    bool FindByCandidates()
    {
        // Every cell lies in a block, so there is no need to look through the other areas.
        foreach (var (kind, number, nodes) in rawSudoku.Areas.Take(Sudoku.PLACE))
            if (nodes.FirstOrDefault(node => node is { num: 0, lstCandidate.Count: 1 }) is { } node)
            {
                chain.SetCheck(kind, number);
                chain.AddElicitCandidate(node.index, node.lstCandidate[0]);
                (chain.elicitIndex, chain.elicitNum) = (node.index, node.lstCandidate[0]);
                return true;
            }
        return false;
    }
}
