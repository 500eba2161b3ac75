namespace Parlour;

/// <summary>A colour as searches see it, with one bit for each cell of a board of up to 64.</summary>
/// <param name="Cells">Where it starts.</param>
/// <param name="Places">All that it can cover as long as nothing lies in its way; the least is its start.</param>
public sealed record FoldingBlocksStart(ulong Cells, ulong[] Places)
{
    public static ulong Bits(IEnumerable<Position2> cells, int width) =>
        cells.Aggregate(0ul, (bits, at) => bits | 1ul << at.x + at.y * width);

    public static FoldingBlocksStart Of(int width, int height, Position2[] cells)
    {
        var places = new HashSet<ulong>();
        Fold(cells, BlocksRange.Around(cells));
        return new(places.First(), [.. places]);

        void Fold(Position2[] cells, BlocksRange range)
        {
            if (!places.Add(Bits(cells, width)))
                return;
            foreach (var direction in Enum.GetValues<FoldDirection>())
                if (range.Fold(direction) is { xMin: >= 0, yMin: >= 0 } next && next.xMax < width && next.yMax < height)
                    Fold([.. cells, .. cells.Select(at => range.Mirror(at, direction))], next);
        }
    }

    /// <summary>What all colours of a board can cover without leaving it, or lying where another one starts.</summary>
    public static ulong[] FindPlaces(FoldingBlocksStart[] starts, ulong board)
    {
        var taken = starts.Aggregate(0ul, (all, start) => all | start.Cells);
        return [.. starts.SelectMany(start => start.Places.Where(place => (place & ~board) == 0 && (place & taken) == start.Cells))];
    }
}
