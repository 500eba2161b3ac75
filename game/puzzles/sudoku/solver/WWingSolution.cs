namespace Parlour.SudokuLib;

/// <summary>
/// Two cells hold the same two digits, and each sees one end of a link of the first digit. One end takes that digit, so one of the two
/// cells is left with the second digit, and whatever sees both can't hold it.
/// </summary>
public sealed class WWingSolution() : PatternSolution(SolutionType.W_WING)
{
    public override string solutionName => GameText.SUDOKU_S_W_WING;

    protected override bool Find() => FindInLines((candidate, line) =>
        StrongLinks(line, candidate).Exists(link => CheckWing(link, candidate, line)));

    bool CheckWing(Link link, int candidate, AreaKind line)
    {
        var (wings1, wings2) = (WingsOf(link.First), WingsOf(link.Second));
        for (var w = 1; w <= Sudoku.PLACE; w++)
            foreach (var wing1 in wings1.Where(node => w != candidate && node.Holds(w)))
                if (wings2.Exists(wing2 => wing2.Holds(w) && HandleWing(link, wing1, wing2, candidate, w, line)))
                    return true;
        return false;

        // In the link's own line, nothing but its ends can take the digit.
        List<SudokuNode> WingsOf(SudokuNode end) =>
        [
            .. rawSudoku.GetNodes(Across(line), end.In(Across(line))).Concat(rawSudoku.GetNodes(AreaKind.BLOCK, end.block)).Distinct()
                .Where(node => node != end && node.lstCandidate.Count == 2 && node.Holds(candidate)),
        ];
    }

    bool HandleWing(Link link, SudokuNode wing1, SudokuNode wing2, int candidate, int wCandidate, AreaKind line)
    {
        chain = new();
        if (!Exclude(CommonPeers(wing1, wing2, link.First, link.Second), wCandidate))
            return false;

        chain.AddKey(line, link.First.In(line));
        AddPattern(candidate, link.First, link.Second);
        chain.AddElicitCandidate(wCandidate);
        foreach (var wing in (SudokuNode[])[wing1, wing2])
        {
            chain.AddElicitCandidate(wing.index, candidate);
            chain.AddElicitCandidate(wing.index, wCandidate);
            chain.AddKeyCandidate(wing.index, wCandidate);
        }
        return true;
    }
}
