using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who thinks before folding: always goes on at the cell that the fewest places can cover, and follows every wrong one until it
/// leaves a cell that nothing can cover.
/// </summary>
public static class FoldingBlocksThinker
{
    /// <summary>How many thoughts go wrong until a board is covered, even if the best of equal cells is chosen each time.</summary>
    /// <param name="places">All that the colours can cover in the end, one bit a cell. Those of one colour share the cells of its start, so
    /// that only one of them can be chosen.</param>
    /// <param name="open">The cells that are left.</param>
    public static int CountWrong(ulong[] places, ulong open) => Think(places, open, []).Wrong;

    /// <summary>In how many ways a board can be covered.</summary>
    public static int CountCoverings(ulong[] places, ulong open)
    {
        if (open == 0)
            return 1;
        var cell = FindTightest(places, open)[0];
        return places.Where(place => (place & cell) != 0).Sum(place => CountCoverings(Without(places, place), open & ~place));
    }

    static (int Wrong, bool IsCovered) Think(ulong[] places, ulong open, Dictionary<ulong, (int, bool)> known)
    {
        if (open == 0)
            return (0, true);
        if (known.TryGetValue(open, out var thought))
            return thought;
        var best = (Wrong: int.MaxValue, IsCovered: false);
        foreach (var cell in FindTightest(places, open))
        {
            var (wrong, isCovered) = (0, false);
            foreach (var place in places)
                if ((place & cell) != 0)
                {
                    var next = Think(Without(places, place), open & ~place, known);
                    wrong += next.Wrong + (next.IsCovered ? 0 : 1);
                    isCovered |= next.IsCovered;
                }
            if (wrong < best.Wrong)
                best = (wrong, isCovered);
        }
        return known[open] = best;
    }

    /// <summary>The open cells that the fewest places can cover; only the first where nothing is to be chosen, since any will do.</summary>
    public static List<ulong> FindTightest(ulong[] places, ulong open)
    {
        Span<int> ways = stackalloc int[64];
        foreach (var place in places)
            for (var cells = place; cells != 0; cells &= cells - 1)
                ways[BitOperations.TrailingZeroCount(cells)]++;

        var (tightest, fewest) = (new List<ulong>(), int.MaxValue);
        for (var cells = open; cells != 0; cells &= cells - 1)
        {
            var cell = BitOperations.TrailingZeroCount(cells);
            if (ways[cell] < fewest)
                tightest.Clear();
            fewest = Math.Min(fewest, ways[cell]);
            if (ways[cell] == fewest)
                tightest.Add(1ul << cell);
        }
        return fewest < 2 ? tightest[..1] : tightest;
    }

    /// <summary>The places that are left beside one.</summary>
    public static ulong[] Without(ulong[] places, ulong place) => Array.FindAll(places, other => (other & place) == 0);
}
