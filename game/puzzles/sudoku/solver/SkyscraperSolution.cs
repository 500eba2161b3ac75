namespace Parlour.SudokuLib;

/// <summary>
/// Two rows have two cells each for a digit, and one of each stands in the same column. There it can't stand twice, so one of the other
/// two, the roofs, holds it. The same holds with rows and columns exchanged.
/// </summary>
public sealed class SkyscraperSolution() : PatternSolution(SolutionType.SKYSCRAPER)
{
    public override string solutionName => GameText.SUDOKU_S_SKYSCRAPER;

    protected override bool Find() => FindInLines((candidate, line) =>
        Pairs(StrongLinks(line, candidate)).Any(pair => CheckSkyscraper(pair.Item1, pair.Item2, candidate, line)));

    bool CheckSkyscraper(Link a, Link b, int candidate, AreaKind line)
    {
        var across = Across(line);
        var (areFirst, areSecond) = (a.First.In(across) == b.First.In(across), a.Second.In(across) == b.Second.In(across));
        if (areFirst == areSecond)
            return false;
        var (base1, roof1) = a.Ways[areFirst ? 0 : 1];
        var (base2, roof2) = b.Ways[areFirst ? 0 : 1];

        chain = new();
        if (!Exclude(CommonPeers(roof1, roof2, base1, base2), candidate))
            return false;
        chain.AddKey(line, base1.In(line));
        chain.AddKey(line, base2.In(line));
        AddPattern(candidate, base1, base2, roof1, roof2);
        return true;
    }
}
