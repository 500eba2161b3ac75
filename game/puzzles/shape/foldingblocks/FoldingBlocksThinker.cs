namespace Parlour;

/// <summary>
/// Somebody who thinks before folding: always goes on at the cell that the fewest places can cover, and follows every wrong one until it
/// leaves a cell that nothing can cover.
/// </summary>
public static class FoldingBlocksThinker
{
    /// <summary>How many thoughts go wrong until a board is covered, even if the best of equal cells is chosen each time.</summary>
    /// <param name="places">What each colour can cover in the end, one bit a cell.</param>
    /// <param name="open">The cells that are left.</param>
    public static int CountWrong(ulong[][] places, ulong open) => Think(places, open).Wrong;

    static (int Wrong, bool IsCovered) Think(ulong[][] places, ulong open)
    {
        if (open == 0)
            return (0, true);
        var cells = Cells(open).GroupBy(cell => places.Sum(ends => ends.Count(end => (end & cell) != 0))).MinBy(equal => equal.Key)!;
        // Without a choice any of them will do, and those that the same places can cover are one.
        return cells.Key < 2 ? TryAll(places, open, cells.First())
            : cells.DistinctBy(cell => string.Join(' ', places.SelectMany(ends => ends.Where(end => (end & cell) != 0))))
                .Select(cell => TryAll(places, open, cell)).MinBy(tried => tried.Wrong);
    }

    static (int Wrong, bool IsCovered) TryAll(ulong[][] places, ulong open, ulong cell)
    {
        var (wrong, isCovered) = (0, false);
        foreach (var (color, ends) in places.Index())
            foreach (var end in ends.Where(end => (end & cell) != 0))
            {
                var rest = places.Where((_, other) => other != color).Select(others => Array.FindAll(others, other => (other & end) == 0));
                var next = Think([.. rest], open & ~end);
                wrong += next.Wrong + (next.IsCovered ? 0 : 1);
                isCovered |= next.IsCovered;
            }
        return (wrong, isCovered);
    }

    static IEnumerable<ulong> Cells(ulong open)
    {
        for (; open != 0; open &= open - 1)
            yield return open & ~(open - 1);
    }
}
