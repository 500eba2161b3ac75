namespace Parlour.SudokuLib;

/// <summary>
/// Two, three or four cells of an area share as many digits among them. Either they hold nothing else (naked), and the digits leave
/// their neighbours; or the digits stand nowhere else in the area (hidden), and the cells lose their other marks.
/// </summary>
public sealed class SubsetsSolution() : Solution(SolutionType.SUBSETS)
{
    /// <summary>The cells of a pattern and their digits.</summary>
    sealed record Subsets(bool isHidden, List<SudokuNode> lstNode, List<int> lstCandidate);

    Subsets? found;

    public override string solutionName => (found?.lstNode.Count, found?.isHidden) switch
    {
        (2, true) => GameText.SUDOKU_S_HIDDEN_PAIR,
        (2, _) => GameText.SUDOKU_S_NAKED_PAIR,
        (3, true) => GameText.SUDOKU_S_HIDDEN_TRIPLE,
        (3, _) => GameText.SUDOKU_S_NAKED_TRIPLE,
        (_, true) => GameText.SUDOKU_S_HIDDEN_QUADRUPLE,
        _ => GameText.SUDOKU_S_NAKED_QUADRUPLE,
    };

    protected override bool Find()
    {
        foreach (var (kind, number, nodes) in rawSudoku.Areas)
        {
            var candidates = nodes.Where(node => node.num == 0).SelectMany(node => node.lstCandidate).Distinct().ToList();
            if (!CheckSubsets(nodes, [.. nodes.Select(node => node.num == 0 ? Bits(node.lstCandidate) : 0)], candidates, 0, []))
                continue;
            chain.SetCheck(kind, number);
            return true;
        }
        return false;
    }

    /// <summary>Tries each pair, then the triples that begin with it, and after each triple its quadruples.</summary>
    bool CheckSubsets(IReadOnlyList<SudokuNode> nodes, int[] marks, List<int> candidates, int from, List<int> chosen)
    {
        for (var i = from; i < candidates.Count; i++)
        {
            chosen.Add(candidates[i]);
            if (chosen.Count > 1 && FindSubsets(nodes, marks, chosen) is { } subsets && HandleSubsets(subsets)
                || chosen.Count < 4 && CheckSubsets(nodes, marks, candidates, i + 1, chosen))
                return true;
            chosen.RemoveAt(chosen.Count - 1);
        }
        return false;
    }

    /// <summary>Each board has thousands of combinations to look at, so their marks are compared as bits.</summary>
    static Subsets? FindSubsets(IReadOnlyList<SudokuNode> nodes, int[] marks, List<int> candidates)
    {
        var (wanted, seen, holding, pure) = (Bits(candidates), 0, 0, 0);
        foreach (var mark in marks)
        {
            if ((mark & wanted) == 0)
                continue;
            seen |= mark & wanted;
            holding++;
            if ((mark & ~wanted) == 0)
                pure++;
        }

        var isHidden = pure != candidates.Count;
        if (seen != wanted || isHidden && holding != candidates.Count)
            return null;
        var cells = Enumerable.Range(0, marks.Length).Where(i => (marks[i] & wanted) != 0 && (isHidden || (marks[i] & ~wanted) == 0));
        return new(isHidden, [.. cells.OrderBy(i => (marks[i] & ~wanted) == 0 ? 0 : 1).Select(i => nodes[i])], [.. candidates]);
    }

    static int Bits(List<int> candidates)
    {
        var bits = 0;
        foreach (var candidate in candidates)
            bits |= 1 << candidate;
        return bits;
    }

    bool HandleSubsets(Subsets subsets)
    {
        (found, chain) = (subsets, new());
        chain.AddElicitCandidate(subsets.lstCandidate);
        foreach (var node in subsets.lstNode)
            foreach (var candidate in node.lstCandidate)
                if (subsets.lstCandidate.Contains(candidate))
                    chain.AddElicitCandidate(node.index, candidate);
                else
                    chain.AddExcludeCandidate(node.index, candidate);

        foreach (var (kind, number) in SharedAreas(subsets.lstNode))
            foreach (var node in rawSudoku.GetNodes(kind, number).Where(node => node.num == 0 && !subsets.lstNode.Contains(node)))
                foreach (var candidate in node.lstCandidate.Where(subsets.lstCandidate.Contains))
                {
                    chain.AddExcludeCandidate(node.index, candidate);
                    chain.AddKey(kind, number);
                }
        return chain.dicExcludeCandidate.Count > 0;
    }
}
