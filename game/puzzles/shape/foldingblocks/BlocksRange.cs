namespace Parlour;

/// <summary>The rectangle that a colour's blocks take up, from its first to its last column and row.</summary>
public readonly record struct BlocksRange(int xMin, int yMin, int xMax, int yMax)
{
    public int Columns => xMax - xMin + 1;
    public int Rows => yMax - yMin + 1;

    /// <summary>Its middle in cells; after a fold that is the edge over which the blocks went.</summary>
    public SKPoint Center => new((xMin + xMax) / 2f, (yMin + yMax) / 2f);

    public static BlocksRange Around(IReadOnlyCollection<Position2> cells) =>
        new(cells.Min(at => at.x), cells.Min(at => at.y), cells.Max(at => at.x), cells.Max(at => at.y));

    /// <summary>The range and its mirror image over one of its edges.</summary>
    public BlocksRange Fold(FoldDirection direction) => direction switch
    {
        FoldDirection.UP => this with { yMax = yMax + Rows },
        FoldDirection.DOWN => this with { yMin = yMin - Rows },
        FoldDirection.LEFT => this with { xMin = xMin - Columns },
        FoldDirection.RIGHT => this with { xMax = xMax + Columns },
        _ => this,
    };

    /// <summary>The half that was there before a fold in this direction.</summary>
    public BlocksRange Unfold(FoldDirection direction) => direction switch
    {
        FoldDirection.UP => this with { yMax = yMax - Rows / 2 },
        FoldDirection.DOWN => this with { yMin = yMin + Rows / 2 },
        FoldDirection.LEFT => this with { xMin = xMin + Columns / 2 },
        FoldDirection.RIGHT => this with { xMax = xMax - Columns / 2 },
        _ => this,
    };

    /// <summary>Where a cell comes to lie when it is folded over an edge.</summary>
    public Position2 Mirror(Position2 at, FoldDirection direction) => direction switch
    {
        FoldDirection.UP => at with { y = 2 * yMax - at.y + 1 },
        FoldDirection.DOWN => at with { y = 2 * yMin - at.y - 1 },
        FoldDirection.LEFT => at with { x = 2 * xMin - at.x - 1 },
        FoldDirection.RIGHT => at with { x = 2 * xMax - at.x + 1 },
        _ => at,
    };

    public bool Contains(Position2 at) => at.x >= xMin && at.x <= xMax && at.y >= yMin && at.y <= yMax;
}
