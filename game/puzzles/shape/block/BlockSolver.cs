namespace Parlour;

/// <summary>
/// Fills a board: it covers one open cell after the other, each in every way that there is, until it knows all solutions.
/// </summary>
public sealed class BlockSolver
{
    /// <summary>A shape, as one bit, and the cells that it covers here.</summary>
    readonly record struct Place(uint Shape, UInt128 Cells);

    /// For each cell, the places that cover it.
    readonly Place[][] places;
    readonly int mostSteps;
    readonly bool seesTightest;

    /// <param name="cells">The board.</param>
    /// <param name="shapes">The cells of each shape, wherever it lies.</param>
    /// <param name="mostSteps">After so many shapes laid it gives up.</param>
    /// <param name="seesTightest">
    /// It always goes on at the cell that can be covered in the fewest ways, as nobody could do better, instead of at the first one, as a
    /// patient player would.
    /// </param>
    public BlockSolver(Cells cells, IReadOnlyList<int[]> shapes, int mostSteps, bool seesTightest = false)
    {
        (this.mostSteps, this.seesTightest) = (mostSteps, seesTightest);
        var open = shapes.SelectMany(shape => shape).Aggregate(UInt128.Zero, (mask, cell) => mask | UInt128.One << cell);
        var all = shapes.SelectMany((shape, index) => Enumerable.Range(0, cells.Count).Select(first => Lay(cells, shape, first))
            .Where(covered => covered != 0 && (covered & ~open) == 0).Select(covered => new Place(1u << index, covered))).ToArray();
        places = [.. Enumerable.Range(0, cells.Count).Select(cell => Array.FindAll(all, place => (place.Cells >> cell & 1) != 0))];
        Search(open, left: (1u << shapes.Count) - 1);
    }

    /// <summary>How many solutions there are; it stops at the second.</summary>
    public int Solutions { get; private set; }

    /// <summary>How many shapes were laid until all was tried: how hard the board is.</summary>
    public int Steps { get; private set; }

    /// <summary>Every way was tried, so there are no more solutions.</summary>
    public bool IsThrough => Steps < mostSteps && Solutions < 2;

    void Search(UInt128 open, uint left)
    {
        if (open == 0)
        {
            Solutions++;
            return;
        }
        foreach (var place in places[seesTightest ? Tightest(open, left) : (int)UInt128.TrailingZeroCount(open)])
            if (IsThrough && Fits(place, open, left))
            {
                Steps++;
                Search(open & ~place.Cells, left & ~place.Shape);
            }
    }

    int Tightest(UInt128 open, uint left)
    {
        var (tightest, fewest) = (-1, int.MaxValue);
        for (var rest = open; rest != 0 && fewest > 0; rest &= rest - 1)
        {
            var (cell, ways) = ((int)UInt128.TrailingZeroCount(rest), 0);
            foreach (var place in places[cell])
                if (Fits(place, open, left))
                    ways++;
            if (ways < fewest)
                (tightest, fewest) = (cell, ways);
        }
        return tightest;
    }

    static bool Fits(Place place, UInt128 open, uint left) => (place.Shape & left) != 0 && (place.Cells & ~open) == 0;

    /// <summary>The cells of a shape whose first cell lies here, or none where it would leave the board.</summary>
    static UInt128 Lay(Cells cells, int[] shape, int first)
    {
        var from = shape.Min();
        var mask = UInt128.Zero;
        foreach (var cell in shape)
        {
            var at = cells.From(first, cells.Column(cell) - cells.Column(from), cells.Row(cell) - cells.Row(from));
            if (at < 0)
                return 0;
            mask |= UInt128.One << at;
        }
        return mask;
    }
}
