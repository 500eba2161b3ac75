namespace Parlour.SudokuLib;

/// <summary>An area has only one cell for a digit.</summary>
/// <param name="isIntuition">Only what can be seen without marks counts.</param>
public sealed class HiddenSingleSolution(bool isIntuition) : Solution(SolutionType.HIDDEN_SINGLE)
{
    public override string solutionName => GameText.SUDOKU_S_HIDDEN_SINGLE;
    public override bool canElicitNum => true;

    /// <summary>How the step was asked for, which tells the sentence that explains it.</summary>
    public bool isIntuition { get; } = isIntuition;

    protected override bool Find()
    {
        if (Find((node, num) => node.num == 0 && rawSudoku.CanFill(node.index, num)) is { } seen)
        {
            HandleExcludeNumNodes(seen, chain.elicitIndex, chain.elicitNum);
            return true;
        }
        if (isIntuition || Find((node, num) => node.Holds(num)) == null)
            return false;
        chain.AddElicitCandidate(chain.elicitIndex, chain.elicitNum);
        return true;
    }

    /// <summary>The first area in which only one cell can take some digit.</summary>
    IReadOnlyList<SudokuNode>? Find(Func<SudokuNode, int, bool> canTake)
    {
        foreach (var (kind, number, nodes) in rawSudoku.Areas)
            for (var num = 1; num <= Sudoku.PLACE; num++)
            {
                var places = nodes.Where(node => canTake(node, num)).Take(2).ToList();
                if (places.Count != 1)
                    continue;
                chain.SetCheck(kind, number);
                (chain.elicitIndex, chain.elicitNum) = (places[0].index, num);
                return nodes;
            }
        return null;
    }

    /// <summary>Notes why the digit can't stand in the area's other empty cells: it stands already in one of their areas.</summary>
    void HandleExcludeNumNodes(IReadOnlyList<SudokuNode> nodes, int index, int num)
    {
        foreach (var node in nodes.Where(node => node.num == 0 && node.index != index))
            foreach (var kind in Enum.GetValues<AreaKind>())
                foreach (var reason in rawSudoku.GetNodes(kind, node.In(kind)).Where(reason => reason.num == num))
                {
                    chain.AddExcludeIndex(node.index, reason.index);
                    chain.AddKey(kind, node.In(kind));
                }
    }
}
