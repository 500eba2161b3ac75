namespace Parlour.SudokuLib;

/// <summary>
/// What the techniques with strong links and wings share. Where an area has exactly two cells for a digit, one of them holds it; and a
/// cell that sees both possible places of a digit can't hold it itself.
/// </summary>
public abstract class PatternSolution(int solutionType) : Solution(solutionType)
{
    /// <summary>The only two cells of an area that can take a digit, in the order of the board.</summary>
    protected readonly record struct Link(SudokuNode First, SudokuNode Second)
    {
        public bool IsInOneBlock => First.block == Second.block;

        /// <summary>Both ways to tell the cells apart.</summary>
        public (SudokuNode Head, SudokuNode Tail)[] Ways => [(First, Second), (Second, First)];
    }

    /// <summary>The other kind of line.</summary>
    protected static AreaKind Across(AreaKind line) => line == AreaKind.ROW ? AreaKind.COL : AreaKind.ROW;

    /// <summary>Looks for a pattern with every digit along the rows, then with every digit along the columns.</summary>
    protected static bool FindInLines(Func<int, AreaKind, bool> find)
    {
        foreach (var line in (AreaKind[])[AreaKind.ROW, AreaKind.COL])
            for (var candidate = 1; candidate <= Sudoku.PLACE; candidate++)
                if (find(candidate, line))
                    return true;
        return false;
    }

    /// <summary>The strong links of a digit in all areas of a kind.</summary>
    protected List<Link> StrongLinks(AreaKind kind, int candidate)
    {
        var links = new List<Link>();
        for (var number = 1; number <= Sudoku.PLACE; number++)
        {
            var (count, first, second) = (0, default(SudokuNode), default(SudokuNode));
            foreach (var node in rawSudoku.GetNodes(kind, number))
                if (node.Holds(candidate))
                    (count, first, second) = (count + 1, first ?? node, node);
            if (count == 2)
                links.Add(new(first!, second!));
        }
        return links;
    }

    /// <summary>All pairs of links, each once.</summary>
    protected static IEnumerable<(Link, Link)> Pairs(List<Link> links) =>
        from i in Enumerable.Range(0, links.Count) from j in Enumerable.Range(i + 1, links.Count - i - 1) select (links[i], links[j]);

    /// <summary>The cells that see both a and b, but for the pattern's own: those in a's block, then in its row, then its column.</summary>
    protected IEnumerable<SudokuNode> CommonPeers(SudokuNode a, SudokuNode b, params SudokuNode[] pattern) =>
        Enum.GetValues<AreaKind>().SelectMany(kind => rawSudoku.GetNodes(kind, a.In(kind))).Distinct()
            .Where(node => node != a && node != b && node.Sees(b) && !pattern.Contains(node));

    /// <summary>Marks the cells of a pattern that turns on one digit.</summary>
    protected void AddPattern(int candidate, params SudokuNode[] nodes)
    {
        chain.AddElicitCandidate(candidate);
        foreach (var node in nodes)
            chain.AddElicitCandidate(node.index, candidate);
    }
}

/// <summary>
/// Two links of one digit whose heads see each other: only one head can hold it, so one of the tails does, and whatever sees both tails
/// can't.
/// </summary>
public abstract class JoinedLinksSolution(int solutionType) : PatternSolution(solutionType)
{
    protected override bool Find() => Enumerable.Range(1, Sudoku.PLACE).Any(candidate =>
        FindLinks(candidate).Any(pair => Check(pair.Item1, pair.Item2, candidate)));

    /// <summary>The pairs of links to look at.</summary>
    protected abstract IEnumerable<(Link, Link)> FindLinks(int candidate);

    protected abstract bool IsJoined(SudokuNode head1, SudokuNode head2);
    protected abstract void AddKeys(SudokuNode head1, SudokuNode head2);

    /// <summary>Only the first way in which the heads are joined counts.</summary>
    bool Check(Link link1, Link link2, int candidate)
    {
        foreach (var (head1, tail1) in link1.Ways)
            foreach (var (head2, tail2) in link2.Ways)
            {
                if (head1 == head2 || tail1 == tail2)
                    return false;
                if (!IsJoined(head1, head2))
                    continue;
                chain = new();
                if (!Exclude(CommonPeers(tail1, tail2, head1, head2), candidate))
                    return false;
                AddKeys(head1, head2);
                AddPattern(candidate, head1, head2, tail1, tail2);
                return true;
            }
        return false;
    }
}
