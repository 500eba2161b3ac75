namespace Parlour.SudokuLib;

/// <summary>An area lacks one digit.</summary>
public sealed class FullHouseSolution() : Solution(SolutionType.FULL_HOUSE)
{
    public override string solutionName => GameText.SUDOKU_S_FULL_HOUSE;
    public override bool canElicitNum => true;

    protected override bool Find()
    {
        foreach (var (kind, number, nodes) in rawSudoku.Areas)
            if (CheckUniqueNum(nodes) is var (num, index) && num > 0)
            {
                chain.SetCheck(kind, number);
                (chain.elicitIndex, chain.elicitNum) = (index, num);
                return true;
            }
        return false;
    }

    /// <summary>The digit for the last empty cell, or -1 when more are empty or clashing digits leave none for it.</summary>
    (int Num, int Index) CheckUniqueNum(IReadOnlyList<SudokuNode> nodes)
    {
        if (nodes.Count(node => node.num == 0) != 1)
            return (-1, -1);
        var empty = nodes.First(node => node.num == 0).index;
        var num = rawSudoku.FreeNums(empty).FirstOrDefault(-1);
        return (num, num > 0 ? empty : -1);
    }
}
