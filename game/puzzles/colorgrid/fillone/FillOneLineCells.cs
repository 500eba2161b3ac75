using System.Numerics;

namespace Parlour;

/// <summary>The cells of a board that a line can enter, as one bit each: searches and measures look at millions of boards.</summary>
public sealed class FillOneLineCells
{
    const int MostCells = 64;

    readonly ulong[] around;

    /// <param name="cells">The whole board.</param>
    /// <param name="open">Its cells that aren't holes.</param>
    public FillOneLineCells(Cells cells, IEnumerable<int> open)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cells.Count, MostCells);
        All = Bits(open);
        around = [.. Enumerable.Range(0, cells.Count).Select(cell => Bits(cells.Around(cell)) & All)];
    }

    public ulong All { get; }

    public static ulong Bits(IEnumerable<int> cells) => cells.Aggregate(0UL, (bits, cell) => bits | 1UL << cell);

    /// <summary>The free cells beside one.</summary>
    public ulong Next(int cell, ulong free) => around[cell] & free;

    public int WaysOn(int cell, ulong free) => BitOperations.PopCount(Next(cell, free));

    /// <summary>One sees that a line can't fill the free cells: some are cut off, or there are two blind alleys.</summary>
    /// <param name="end">Where the line ends now.</param>
    /// <param name="free">The cells that are left.</param>
    public bool IsLost(int end, ulong free) => HasTwoAlleys(end, free) || !AreTogether(free);

    /// <summary>A line can end in one blind alley only. Those beside its end don't count: it can still come through.</summary>
    bool HasTwoAlleys(int end, ulong free)
    {
        var alleys = 0;
        for (var cells = free & ~around[end]; cells != 0; cells &= cells - 1)
            if (WaysOn(BitOperations.TrailingZeroCount(cells), free) < 2 && ++alleys == 2)
                return true;
        return false;
    }

    /// <summary>Whether the free cells hang together.</summary>
    public bool AreTogether(ulong free)
    {
        var seen = free & ~(free - 1);
        for (var waiting = seen; waiting != 0;)
        {
            var more = Next(BitOperations.TrailingZeroCount(waiting), free) & ~seen;
            seen |= more;
            waiting = waiting & (waiting - 1) | more;
        }
        return seen == free;
    }

    /// <summary>In how many ways a line can go on and fill the free cells.</summary>
    /// <param name="end">Where the line ends now.</param>
    /// <param name="free">The cells that are left.</param>
    /// <param name="most">After so many it stops counting.</param>
    public int CountLines(int end, ulong free, int most) => CountLines(end, free, most, []);

    int CountLines(int end, ulong free, int most, HashSet<(int End, ulong Free)> vain)
    {
        if (free == 0)
            return 1;
        if (vain.Contains((end, free)) || IsLost(end, free))
            return 0;
        var lines = 0;
        for (var next = Next(end, free); next != 0 && lines < most; next &= next - 1)
        {
            var cell = BitOperations.TrailingZeroCount(next);
            lines += CountLines(cell, free & ~(1UL << cell), most - lines, vain);
        }
        if (lines == 0)
            vain.Add((end, free));
        return lines;
    }
}
