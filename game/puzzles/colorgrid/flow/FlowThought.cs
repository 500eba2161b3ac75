namespace Parlour;

/// <summary>
/// What a board asks of a player's head. Two players draw its solution, and each time they would go wrong somebody puts them right: a
/// careful one always goes on where the fewest ways look right, and a hasty one always joins the pair that lies nearest.
/// </summary>
public sealed class FlowThought
{
    readonly UInt128[] links;
    /// <summary>Each colour's way in the solution.</summary>
    readonly int[][] ways;
    /// <summary>How far a colour's line has come from either end of its way.</summary>
    readonly (int Head, int Tail)[] drawn;
    /// <summary>What lies behind the ends of each colour's line.</summary>
    readonly UInt128[] passed;
    /// <summary>The nodes on which no line lies yet, and the ends of all lines that aren't joined.</summary>
    UInt128 free, ends;

    FlowThought(FlowLevelData level)
    {
        var graph = new FlowGraph(FlowGrid.For(level));
        links = [.. graph.Links.Select(links => NodeSet.Of(links))];
        ways = [.. level.lstAnswer.Select(answer => graph.NodesOf(answer.lstGridIndex))];
        drawn = [.. ways.Select(way => (0, way.Length - 1))];
        passed = new UInt128[ways.Length];
        ends = NodeSet.Of(ways.SelectMany(way => new[] { way[0], way[^1] }));
        free = NodeSet.Of(Enumerable.Range(0, links.Length)) & ~ends;
    }

    /// <summary>All that the board asks for. Choices are worth nothing where haste gets through.</summary>
    public static double Amount(FlowLevelData level)
    {
        var mistakes = Mistakes(level);
        return Choices(level) * Math.Min(1, mistakes) + mistakes;
    }

    /// <summary>
    /// The choices that are left to the careful player, in doublings: 1 for a choice between two ways, 2 for one between four or for two
    /// between two.
    /// </summary>
    public static double Choices(FlowLevelData level)
    {
        var board = new FlowThought(level);
        var choices = 0.0;
        while (board.ends != 0)
        {
            var (next, fewest) = ((Color: 0, IsHead: true), int.MaxValue);
            for (var color = 0; color < board.ways.Length; color++)
                foreach (var isHead in (ReadOnlySpan<bool>)[true, false])
                    if (board.IsOpen(color) && board.CountWays(color, isHead) is var count && count < fewest)
                        (next, fewest) = ((color, isHead), count);
            choices += Math.Log2(fewest);
            board.GoOn(next.Color, next.IsHead);
        }
        return choices;
    }

    /// <summary>How many pairs the hasty player joins by another way than the right one.</summary>
    public static double Mistakes(FlowLevelData level)
    {
        var board = new FlowThought(level);
        var mistakes = 0.0;
        for (var open = Enumerable.Range(0, board.ways.Length).ToList(); open.Count > 0;)
        {
            var (color, length, count) = open.Select(board.Nearest).MinBy(pair => pair.Length);
            mistakes += 1 - (length == board.ways[color].Length - 1 ? 1.0 / count : 0);
            board.free &= ~NodeSet.Of(board.ways[color]);
            open.Remove(color);
        }
        return mistakes;
    }

    bool IsOpen(int color) => drawn[color].Head < drawn[color].Tail;

    int End(int color, bool isHead) => ways[color][isHead ? drawn[color].Head : drawn[color].Tail];

    /// <summary>Draws a line on from one of its ends, as the solution has it.</summary>
    void GoOn(int color, bool isHead)
    {
        var ((head, tail), end) = (drawn[color], NodeSet.One(End(color, isHead)));
        drawn[color] = isHead ? (head + 1, tail) : (head, tail - 1);
        passed[color] |= end;
        var next = NodeSet.One(End(color, isHead));
        free &= ~next;
        ends = IsOpen(color) ? ends & ~end | next : ends & ~end & ~next;
    }

    /// <summary>
    /// The ways on from a line's end that look right: the line doesn't touch itself, so it joins its other end when that is beside it, and
    /// no cell is left that can't be passed any more.
    /// </summary>
    int CountWays(int color, bool isHead)
    {
        var end = End(color, isHead);
        if (links[end].Has(End(color, !isHead)))
            return 1;

        // What can be reached from nowhere but one other side has to be passed now.
        var (others, urgent, count) = ((free | ends) & ~NodeSet.One(end), UInt128.Zero, 0);
        for (var left = links[end] & free; left != 0; left &= left - 1)
            if (UInt128.PopCount(links[left.First()] & others) < 2)
                urgent |= NodeSet.One(left.First());
        for (var left = links[end] & free; left != 0; left &= left - 1)
            if ((urgent & ~NodeSet.One(left.First())) == 0 && (links[left.First()] & passed[color]) == 0)
                count++;
        return count;
    }

    /// <summary>The length of the shortest way between a colour's end points past all that is drawn, and the number of such ways.</summary>
    (int Color, int Length, long Count) Nearest(int color)
    {
        var (end, length, counts) = (ways[color][^1], 0, new long[links.Length]);
        counts[ways[color][0]] = 1;
        var (last, open) = (NodeSet.One(ways[color][0]), free | NodeSet.One(end));
        for (; !last.Has(end); length++)
        {
            var next = links.Union(last) & open;
            for (var left = next; left != 0; left &= left - 1)
                for (var from = links[left.First()] & last; from != 0; from &= from - 1)
                    counts[left.First()] += counts[from.First()];
            (last, open) = (next, open & ~next);
        }
        return (color, length, counts[end]);
    }
}
