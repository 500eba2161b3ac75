namespace Parlour.SudokuLib;

/// <summary>
/// Two rows have their only cells for a digit in the same two columns. It stands there, so it leaves the rest of the columns. The same
/// holds with rows and columns exchanged.
/// </summary>
public sealed class XWingSolution() : PatternSolution(SolutionType.X_WING)
{
    public override string solutionName => GameText.SUDOKU_S_X_WING;

    protected override bool Find() => FindInLines((candidate, line) =>
        Pairs(StrongLinks(line, candidate)).Any(pair => CheckOutRect(pair.Item1, pair.Item2, candidate, line)));

    bool CheckOutRect(Link a, Link b, int candidate, AreaKind line)
    {
        var across = Across(line);
        if (a.First.In(across) != b.First.In(across) || a.Second.In(across) != b.Second.In(across))
            return false;

        chain = new();
        var rest = new[] { a.First, a.Second }.SelectMany(node => rawSudoku.GetNodes(across, node.In(across)))
            .Where(node => node.In(line) != a.First.In(line) && node.In(line) != b.First.In(line));
        if (!Exclude(rest, candidate))
            return false;

        chain.AddKey(line, a.First.In(line));
        chain.AddKey(line, b.First.In(line));
        AddPattern(candidate, a.First, a.Second, b.First, b.Second);
        return true;
    }
}
