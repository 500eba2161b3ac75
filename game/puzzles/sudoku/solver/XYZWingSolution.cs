namespace Parlour.SudokuLib;

/// <summary>
/// A cell holds the digits X, Y and Z and sees two wings, one with X and Z outside its block, the other with Y and Z inside. One of the
/// three takes Z, so no cell that sees them all can.
/// </summary>
public sealed class XYZWingSolution() : PatternSolution(SolutionType.XYZ_WING)
{
    public override string solutionName => GameText.SUDOKU_S_XYZ_WING;

    protected override bool Find()
    {
        var pairs = rawSudoku.Nodes.Where(node => node is { num: 0, lstCandidate.Count: 2 }).ToList();
        foreach (var pivot in rawSudoku.Nodes.Where(node => node is { num: 0, lstCandidate.Count: 3 }))
            foreach (var wing1 in pairs.Where(node => node.block != pivot.block && node.Sees(pivot)))
                foreach (var wing2 in pairs.Where(node => node.block == pivot.block && !node.Sees(wing1)))
                    if (FindXYZWing(pivot, wing1, wing2))
                        return true;
        return false;
    }

    bool FindXYZWing(SudokuNode pivot, SudokuNode wing1, SudokuNode wing2)
    {
        // The wings' digits must be the pivot's, and only one of them can be in both.
        if (!wing1.lstCandidate.TrueForAll(pivot.Holds) || !wing2.lstCandidate.TrueForAll(pivot.Holds)
            || wing1.lstCandidate.FindAll(wing2.Holds) is not [var z])
            return false;
        var (x, y) = (wing1.lstCandidate.Find(candidate => candidate != z), wing2.lstCandidate.Find(candidate => candidate != z));

        chain = new();
        if (!Exclude(CommonPeers(wing1, wing2, pivot).Where(node => node.block == pivot.block), z))
            return false;
        chain.AddElicitCandidate([x, y, z]);
        AddCell(pivot, x, y, z);
        AddCell(wing1, x, z);
        AddCell(wing2, y, z);
        return true;

        void AddCell(SudokuNode node, params int[] candidates)
        {
            Array.ForEach(candidates, candidate => chain.AddElicitCandidate(node.index, candidate));
            chain.AddKeyCandidate(node.index, z);
        }
    }
}
