namespace Parlour.SudokuLib;

/// <summary>
/// A cell holds the digits X and Y and sees two wings, one with X and Z, the other with Y and Z. Whatever it takes, one wing is left
/// with Z.
/// </summary>
public sealed class XYWingSolution() : PatternSolution(SolutionType.XY_WING)
{
    public override string solutionName => GameText.SUDOKU_S_XY_WING;

    protected override bool Find()
    {
        var pairs = rawSudoku.Nodes.Where(node => node is { num: 0, lstCandidate.Count: 2 }).ToList();
        foreach (var pivot in pairs)
            foreach (var wing1 in pairs.Where(node => node.block != pivot.block && node.Sees(pivot)))
                foreach (var wing2 in pairs.Where(node => node != pivot && node.Sees(pivot) && !node.Sees(wing1)))
                    if (FindXYWing(pivot, wing1, wing2))
                        return true;
        return false;
    }

    bool FindXYWing(SudokuNode pivot, SudokuNode wing1, SudokuNode wing2)
    {
        foreach (var x in pivot.lstCandidate.Where(wing1.Holds))
        {
            var y = pivot.lstCandidate.Find(candidate => candidate != x);
            var z = wing1.lstCandidate.Find(candidate => candidate != x);
            if (z == y || !wing2.Holds(y) || !wing2.Holds(z))
                continue;

            chain = new();
            if (!Exclude(CommonPeers(wing1, wing2, pivot), z))
                return false;
            chain.AddElicitCandidate([x, y, z]);
            foreach (var (node, candidate) in ((SudokuNode, int)[])[(pivot, x), (pivot, y), (wing1, x), (wing1, z), (wing2, y), (wing2, z)])
                chain.AddElicitCandidate(node.index, candidate);
            chain.AddKeyCandidate(wing1.index, z);
            chain.AddKeyCandidate(wing2.index, z);
            return true;
        }
        return false;
    }
}
