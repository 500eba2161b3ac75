namespace Parlour;

/// <summary>
/// Somebody who draws by a rule of thumb and never looks further than one line ahead: "Keep each line along a wall or a drawn line, and
/// cut nothing off." Between pairs that can be joined so he chooses at random, and between the ways for one, too. He takes none back.
/// </summary>
public sealed class FlowBeginner
{
    /// The cells that each colour's line covers between its end points, and these end points.
    readonly UInt128[] lines, ends;
    readonly int[] starts;
    /// For each cell those that a line can go on to, and all that touch it, be it with a corner.
    readonly UInt128[] links, around;
    readonly UInt128 walls;
    readonly Dictionary<int, double> known = [];

    /// <param name="level">A board with a single solution.</param>
    public FlowBeginner(FlowLevelData level)
    {
        var grid = FlowGrid.For(level);
        var graph = new FlowGraph(grid);
        var nodes = Enumerable.Range(0, graph.Count).ToList();
        var nodesOf = nodes.ToLookup(graph.CellOf);
        var ways = level.lstAnswer.ConvertAll(answer => graph.NodesOf(answer.lstGridIndex));
        lines = [.. ways.Select(way => NodeSet.Of(way[1..^1]))];
        ends = [.. ways.Select(way => NodeSet.Of([way[0], way[^1]]))];
        starts = [.. ways.Select(way => way[0])];
        links = [.. graph.Links.Select(links => NodeSet.Of(links))];
        around = [.. nodes.Select(node => NodeSet.Of(Touching(graph.CellOf(node)).SelectMany(cell => nodesOf[cell])))];
        var most = nodes.Max(node => grid.GetAroundGridList(graph.CellOf(node)).Length);
        walls = NodeSet.Of(nodes.Where(node => grid.GetAroundGridList(graph.CellOf(node)).Length < most));

        IEnumerable<int> Touching(int cell)
        {
            var (column, line) = grid.GetColumnAndLine(cell);
            return level.levelType == FlowLevelType.Hexes ? grid.GetAroundGridList(cell)
                : from x in Enumerable.Range(column - 1, 3)
                  from y in Enumerable.Range(line - 1, 3)
                  where grid.GetGridIndex(x, y) >= 0
                  select grid.GetGridIndex(x, y);
        }
    }

    /// <summary>The rule leads to the solution unless chance leads astray. What can be drawn now can be drawn later, too.</summary>
    public bool CanWin()
    {
        var open = (1 << lines.Length) - 1;
        for (var before = 0; before != open;)
        {
            before = open;
            for (var color = 0; color < lines.Length; color++)
                if (IsOpen(open, color) && (lines[color] & ~Along(open, color, mindsEnds: true)) == 0)
                    open &= ~(1 << color);
        }
        return open == 0;
    }

    /// <summary>
    /// The share of all plays that solve the board, by the habit that does better there: a line may also run along other pairs' end points,
    /// or not.
    /// </summary>
    public double Luck() => !CanWin() ? 0 : new[] { true, false }.Max(mindsEnds =>
    {
        known.Clear();
        return Luck((1 << lines.Length) - 1, mindsEnds);
    });

    /// <param name="open">The colours that aren't joined yet, as bits. All others lie right: who errs once has lost.</param>
    /// <param name="mindsEnds">Whether end points are something to keep along.</param>
    double Luck(int open, bool mindsEnds)
    {
        if (open == 0)
            return 1;
        if (known.TryGetValue(open, out var luck))
            return luck;

        var pairs = 0;
        for (var color = 0; color < lines.Length; color++)
        {
            if (!IsOpen(open, color))
                continue;
            var found = Find(open, color, mindsEnds);
            pairs += Math.Min(1, found.Count);
            if (found.Contains(lines[color]))
                luck += Luck(open & ~(1 << color), mindsEnds) / found.Count;
        }
        return known[open] = luck / Math.Max(1, pairs);
    }

    /// <summary>The cells along a wall or a drawn line, and for some also along the end points of other pairs.</summary>
    UInt128 Along(int open, int color, bool mindsEnds)
    {
        var drawn = All(lines, ~open) | All(ends, ~open);
        return walls | around.Union(mindsEnds ? drawn | All(ends, open & ~(1 << color)) : drawn);
    }

    /// <summary>
    /// Finds all lines for a pair that never touch themselves and cut nothing off. One that leaves a dead end beside it is given up at
    /// once: on large boards there are far too many to draw each to its end.
    /// </summary>
    List<UInt128> Find(int open, int color, bool mindsEnds)
    {
        var (others, found) = (open & ~(1 << color), new List<UInt128>());
        var (start, end) = (NodeSet.One(starts[color]), ends[color] & ~NodeSet.One(starts[color]));
        var (free, dots) = (All(lines, open), All(ends, others));
        var along = free & Along(open, color, mindsEnds);
        GoOn(starts[color], 0);
        return found;

        void GoOn(int at, UInt128 line)
        {
            if ((links[at] & end) != 0)
            {
                if (!CutsOff(free & ~line, others))
                    found.Add(line);
                return;
            }
            for (var left = links[at] & along & ~line; left != 0; left &= left - 1)
            {
                var (next, longer) = (left.First(), line | left & ~(left - 1));
                var rest = free & ~longer;
                if ((links[next] & (line | start) & ~NodeSet.One(at)) == 0 && !HasDeadEnd(links[at] & rest, rest | dots))
                    GoOn(next, longer);
            }
        }
    }

    /// <summary>One of these cells can't be passed any more.</summary>
    bool HasDeadEnd(UInt128 cells, UInt128 open)
    {
        for (; cells != 0; cells &= cells - 1)
            if (UInt128.PopCount(links[cells.First()] & open) < 2)
                return true;
        return false;
    }

    /// <summary>A free cell is a dead end, or a pair or some free cells have nobody left to join or to cover them.</summary>
    bool CutsOff(UInt128 free, int open)
    {
        var (dots, served) = (All(ends, open), 0);
        if (HasDeadEnd(free, free | dots))
            return true;

        while (free != 0)
        {
            var (part, edge, isCovered) = (UInt128.Zero, UInt128.Zero, false);
            for (var next = free & ~(free - 1); next != 0; next = edge & free & ~part)
                (part, edge) = (part | next, edge | links.Union(next));
            for (var color = 0; color < lines.Length; color++)
                if (IsOpen(open, color) && (edge & ends[color]) == ends[color])
                    (served, isCovered) = (served | 1 << color, true);
            if (!isCovered)
                return true;
            free &= ~part;
        }
        return served != open;
    }

    static bool IsOpen(int open, int color) => (open >> color & 1) > 0;

    static UInt128 All(UInt128[] cells, int colors)
    {
        var all = UInt128.Zero;
        for (var color = 0; color < cells.Length; color++)
            if (IsOpen(colors, color))
                all |= cells[color];
        return all;
    }
}
