namespace Parlour;

/// <summary>
/// Somebody who has drawn many boards: he goes on where the fewest ways look right, sees cells that can't be passed any more, and takes
/// back when he is stuck. What a board costs him is the number of tries that there are in it.
/// </summary>
public sealed class FlowTries
{
    /// Often several ends leave as few ways, and which one comes first can double the tries. So all are counted that often.
    public const int Orders = 16;

    readonly UInt128[] links;
    /// <summary>
    /// Where a colour's line has got to from either of its end points. Two numbers that follow each other are one colour.
    /// </summary>
    readonly int[] at;
    /// <summary>What lies behind the ends of each colour's line.</summary>
    readonly UInt128[] passed;
    readonly int[] order;
    /// <summary>He hasn't found out yet that no line touches itself.</summary>
    readonly bool isNew;
    /// <summary>The nodes on which no line lies yet, and the ends of all lines that aren't joined.</summary>
    UInt128 free, ends;
    double tries, most;

    FlowTries(FlowLevelData level, bool isNew)
    {
        this.isNew = isNew;
        var graph = new FlowGraph(FlowGrid.For(level));
        links = [.. graph.Links.Select(links => NodeSet.Of(links))];
        // The same board counts the same, in whichever order its lines are written.
        at = [.. level.lstAnswer.Select(answer => graph.NodesOf(answer.lstGridIndex)).Select(way => new[] { way[0], way[^1] }.Order())
            .OrderBy(pair => pair.First()).SelectMany(pair => pair)];
        passed = new UInt128[at.Length / 2];
        order = [.. Enumerable.Range(0, at.Length)];
        ends = NodeSet.Of(at);
        free = NodeSet.Of(Enumerable.Range(0, links.Length)) & ~ends;
    }

    /// <summary>How often the number of tries doubles: 5 stands for 32.</summary>
    /// <param name="level">The board.</param>
    /// <param name="most">From here on nobody needs to know exactly how many more there are.</param>
    /// <param name="orders">Fewer are enough for a rough idea.</param>
    public static double Doublings(FlowLevelData level, double most = double.MaxValue, int orders = Orders) =>
        new FlowTries(level, isNew: false).Doublings(most, orders, double.MaxValue);

    /// <summary>The same for somebody who lets lines touch themselves, since he hasn't found out yet that none does.</summary>
    /// <param name="level">The board.</param>
    /// <param name="most">From here on nobody needs to know exactly how many more there are.</param>
    public static double DoublingsWhenNew(FlowLevelData level, double most)
    {
        // In some orders he would try for hours. After 8000 tries he is lost, unless that is what the whole count may come to.
        const double patience = 13, more = 0.6;
        return new FlowTries(level, isNew: true).Doublings(most, Orders, Math.Max(patience, most + more));
    }

    /// <param name="most">What the mean of all orders may come to.</param>
    /// <param name="orders">How many there are.</param>
    /// <param name="mostInOrder">Where a single one is cut off.</param>
    double Doublings(double most, int orders, double mostInOrder)
    {
        var (random, sum) = (new Random(1), 0.0);
        for (var i = 0; i < orders && sum <= most * orders; i++)
        {
            random.Shuffle(order);
            (tries, this.most) = (0, Math.Pow(2, Math.Min(most * orders - sum, mostInOrder)));
            GoOn(order[0]);
            sum += Math.Log2(tries);
        }
        return sum / orders;
    }

    /// <summary>Tries all that can follow.</summary>
    /// <param name="last">The end that has been drawn on.</param>
    void GoOn(int last)
    {
        var (end, ways, fewest) = (0, UInt128.Zero, ends == 0 ? 0 : int.MaxValue);
        // Mostly the line in hand has only one way on, and then nobody looks at the others.
        if (fewest > 0 && ends.Has(at[last]) && Ways(last) is var only && UInt128.PopCount(only) <= 1)
            (end, ways, fewest) = (last, only, (int)UInt128.PopCount(only));
        for (var i = 0; i < order.Length && fewest > 1; i++)
            if (ends.Has(at[order[i]]) && Ways(order[i]) is var open && (int)UInt128.PopCount(open) is var count && count < fewest)
                (end, ways, fewest) = (order[i], open, count);
        if (fewest == 0)
            tries++;

        var (color, before) = (end / 2, (at[end], free, ends, passed[end / 2]));
        for (; ways != 0 && tries <= most; ways &= ways - 1)
        {
            var (here, next) = (NodeSet.One(at[end]), NodeSet.One(ways.First()));
            // Where the line meets its other end, both are gone.
            (at[end], free, ends, passed[color]) = (ways.First(), free & ~next, ends ^ here ^ next, passed[color] | here);
            GoOn(end);
            (at[end], free, ends, passed[color]) = before;
        }
    }

    /// <summary>
    /// The ways on from a line's end that look right: the line doesn't touch itself, so it joins its other end when that is beside it, and
    /// no cell is left that can't be passed any more. Who is new minds only the cells.
    /// </summary>
    UInt128 Ways(int end)
    {
        var (here, other) = (at[end], at[end ^ 1]);
        var (beside, open, ways) = (links[here] & free, (free | ends) & ~NodeSet.One(here), UInt128.Zero);
        if (links[here].Has(other))
        {
            if (DeadEnds((links[here] | links[other]) & free, open & ~NodeSet.One(other)) == 0)
                ways = NodeSet.One(other);
            if (!isNew)
                return ways;
        }

        // What can be reached from nowhere but one other side has to be passed now.
        var urgent = DeadEnds(beside, open);
        if ((urgent & (urgent - 1)) != 0)
            return 0;
        for (var left = urgent != 0 ? urgent : beside; left != 0; left &= left - 1)
            if (isNew || (links[left.First()] & passed[end / 2]) == 0)
                ways |= left & ~(left - 1);
        return ways;
    }

    UInt128 DeadEnds(UInt128 nodes, UInt128 open)
    {
        var found = UInt128.Zero;
        for (; nodes != 0; nodes &= nodes - 1)
            if (UInt128.PopCount(links[nodes.First()] & open) < 2)
                found |= nodes & ~(nodes - 1);
        return found;
    }
}
