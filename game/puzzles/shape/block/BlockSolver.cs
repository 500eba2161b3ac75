namespace Parlour;

/// <summary>Fills a board as a patient player would: it always looks for a shape that covers the first open cell.</summary>
public sealed class BlockSolver
{
    readonly UInt128[][] places;
    readonly int mostSteps;

    /// <param name="cells">The board.</param>
    /// <param name="shapes">The cells of each shape, wherever it lies.</param>
    /// <param name="mostSteps">After so many shapes laid it gives up.</param>
    public BlockSolver(Cells cells, IReadOnlyList<int[]> shapes, int mostSteps)
    {
        this.mostSteps = mostSteps;
        places = [.. shapes.Select(shape => Enumerable.Range(0, cells.Count).Select(first => Place(cells, shape, first)).ToArray())];
        var open = shapes.SelectMany(shape => shape).Aggregate(UInt128.Zero, (mask, cell) => mask | UInt128.One << cell);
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
        var first = (int)UInt128.TrailingZeroCount(open);
        for (var shape = 0; shape < places.Length && IsThrough; shape++)
            if ((left & 1u << shape) != 0 && places[shape][first] is var place && place != 0 && (place & ~open) == 0)
            {
                Steps++;
                Search(open & ~place, left & ~(1u << shape));
            }
    }

    /// <summary>The cells of a shape whose first cell lies here, or none where it would leave the board.</summary>
    static UInt128 Place(Cells cells, int[] shape, int first)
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
