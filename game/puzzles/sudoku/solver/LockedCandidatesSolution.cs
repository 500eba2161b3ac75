namespace Parlour.SudokuLib;

/// <summary>All marks of a digit in one area lie in a second one too. So it stands there, and leaves the rest of the second.</summary>
public sealed class LockedCandidatesSolution() : Solution(SolutionType.LOCKED_CANDIDATES)
{
    /// <summary>A block's digit is bound to a line (1), or a line's digit to a block (2).</summary>
    public const int TYPE_1 = 1, TYPE_2 = 2;

    int type = TYPE_1;

    public override string solutionName =>
        type == TYPE_1 ? GameText.SUDOKU_S_LOCKED_CANDIDATE_TYPE_1 : GameText.SUDOKU_S_LOCKED_CANDIDATE_TYPE_2;

    protected override bool Find()
    {
        foreach (var (kind, number, nodes) in rawSudoku.Areas)
        {
            type = kind == AreaKind.BLOCK ? TYPE_1 : TYPE_2;
            if (!CheckCandidates(nodes))
                continue;
            chain.SetCheck(kind, number);
            return true;
        }
        return false;
    }

    bool CheckCandidates(IReadOnlyList<SudokuNode> nodes)
    {
        for (var candidate = 1; candidate <= Sudoku.PLACE; candidate++)
        {
            var locked = nodes.Where(node => node.Holds(candidate)).ToList();
            if (locked.Count == 0)
                continue;
            var areas = SharedAreas(locked).ToList();
            if (areas.Count > 1 && HandleLockedCandidates(locked, candidate, areas))
                return true;
        }
        return false;
    }

    bool HandleLockedCandidates(List<SudokuNode> locked, int candidate, List<(AreaKind Kind, int Number)> areas)
    {
        chain = new();
        chain.AddElicitCandidate(candidate);
        locked.ForEach(node => chain.AddElicitCandidate(node.index, candidate));

        foreach (var (kind, number) in areas)
            foreach (var node in rawSudoku.GetNodes(kind, number).Where(node => node.Holds(candidate) && !locked.Contains(node)))
            {
                chain.AddExcludeCandidate(node.index, candidate);
                chain.AddKey(kind, number);
            }
        return chain.dicExcludeCandidate.Count > 0;
    }
}
