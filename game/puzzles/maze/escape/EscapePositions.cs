namespace Parlour;

/// <summary>
/// The positions of a level's bars as numbers: three bits a bar tell how far it lies along its line. So many thousands of them can be
/// looked through while the player waits for a hint.
/// </summary>
public sealed class EscapePositions
{
    public const int MostEdge = 8, MostBars = 21;

    /// <summary>A bar's cells, as bits, in each of its places.</summary>
    readonly ulong[][] covers;
    /// <summary>In each place of the red bar: the cells that have to be free for it to leave.</summary>
    readonly ulong[] ways;
    readonly EscapeMap map;
    readonly int red;

    public EscapePositions(EscapeMap map)
    {
        this.map = map;
        covers = [.. map.cellData.Select(Places)];
        red = Array.FindIndex(map.cellData, bar => bar.escape);
        var isExitFirst = (covers[red][0] & 1ul << map.mapOut) != 0;
        ways = [.. covers[red].Select((own, place) =>
            covers[red].Where((_, other) => isExitFirst ? other < place : other > place)
                .Aggregate(0ul, (way, cells) => way | cells) & ~own)];
    }

    /// <summary>The position in which each bar begins with this cell.</summary>
    public ulong Of(IEnumerable<int> firstCells) => firstCells.Index().Aggregate(0ul, (position, first) =>
        position | (ulong)Array.FindIndex(covers[first.Index], cells =>
            ulong.TrailingZeroCount(cells) == (ulong)first.Item) << first.Index * 3);

    /// <summary>A bar's cells in a position, from left to right or from top to bottom.</summary>
    public int[] CellsOf(ulong position, int bar) =>
        [.. Enumerable.Range(0, map.width * map.height).Where(cell => (covers[bar][Place(position, bar)] & 1ul << cell) != 0)];

    /// <summary>Nothing lies between the red bar and the exit, nor on the exit itself.</summary>
    public bool CanEscape(ulong position) => (Taken(position) & ways[Place(position, red)]) == 0;

    /// <summary>The bar lies between the red one and the exit.</summary>
    public bool IsInTheWay(ulong position, int bar) => (covers[bar][Place(position, bar)] & ways[Place(position, red)]) != 0;

    /// <summary>All that one bar reaches by one cell. Bars come in the level's order, and go up or left first.</summary>
    public IEnumerable<(ulong Position, int Bar, EscapeDirection Direction)> Moves(ulong position)
    {
        var taken = Taken(position);
        for (var bar = 0; bar < covers.Length; bar++)
        {
            var isHorizontal = map.cellData[bar].direction == MoveDirection.Horizontal;
            if (IsFree(taken, position, bar, -1))
                yield return (position - (1ul << bar * 3), bar, isHorizontal ? EscapeDirection.Left : EscapeDirection.Up);
            if (IsFree(taken, position, bar, 1))
                yield return (position + (1ul << bar * 3), bar, isHorizontal ? EscapeDirection.Right : EscapeDirection.Down);
        }
    }

    static int Place(ulong position, int bar) => (int)(position >> bar * 3 & 7);

    bool IsFree(ulong taken, ulong position, int bar, int step)
    {
        var (places, now) = (covers[bar], Place(position, bar));
        return now + step >= 0 && now + step < places.Length && (taken & places[now + step] & ~places[now]) == 0;
    }

    ulong Taken(ulong position)
    {
        var taken = 0ul;
        for (var bar = 0; bar < covers.Length; bar++)
            taken |= covers[bar][Place(position, bar)];
        return taken;
    }

    ulong[] Places(EscapeCell bar)
    {
        var (cells, isHorizontal) = (map.Cells, bar.direction == MoveDirection.Horizontal);
        var (column, row) = (cells.Column(bar.data[0]), cells.Row(bar.data[0]));
        return [.. Enumerable.Range(0, (isHorizontal ? map.width : map.height) - bar.data.Length + 1).Select(place =>
            Enumerable.Range(place, bar.data.Length).Aggregate(0ul, (covered, i) =>
                covered | 1ul << (isHorizontal ? cells.At(i, row) : cells.At(column, i))))];
    }
}
