namespace Parlour;

/// <summary>
/// Somebody who thinks. He draws whatever can't run otherwise, wherever that is on the board. When nothing is left of that, he asks of
/// each line's end: "What if it went on there?", and bars the way if something can't be right then. He never guesses.
/// </summary>
public sealed class FlowThinker
{
    readonly UInt128[] links;
    /// <summary>For each node the neighbours to which a line may still run on, and how many times one has to.</summary>
    readonly UInt128[] open;
    readonly int[] missing;
    /// <summary>For each end of a piece of line: its other end, its colour or -1, and all its nodes.</summary>
    readonly int[] far, colors;
    readonly UInt128[] pieces;
    /// <summary>Where there may be something new to see.</summary>
    UInt128 changed;
    bool isWrong;

    FlowThinker(FlowLevelData level)
    {
        var graph = new FlowGraph(FlowGrid.For(level));
        var nodes = Enumerable.Range(0, graph.Count).ToArray();
        links = [.. graph.Links.Select(links => NodeSet.Of(links))];
        open = [.. links];
        far = nodes;
        pieces = [.. nodes.Select(NodeSet.One)];
        changed = NodeSet.Of(nodes);
        (missing, colors) = ([.. nodes.Select(_ => 2)], [.. nodes.Select(_ => -1)]);
        foreach (var (color, answer) in level.lstAnswer.Index())
            foreach (var end in new[] { graph.NodesOf(answer.lstGridIndex)[0], graph.NodesOf(answer.lstGridIndex)[^1] })
                (missing[end], colors[end]) = (1, color);
    }

    FlowThinker(FlowThinker other)
    {
        links = other.links;
        (open, pieces) = ([.. other.open], [.. other.pieces]);
        (missing, far, colors) = ([.. other.missing], [.. other.far], [.. other.colors]);
    }

    bool HasSolved => !isWrong && Array.TrueForAll(open, ways => ways == 0);

    /// <summary>
    /// What he has to ask: nothing (0), one question whose answer gives all the rest (1), or more than that (2). Null when questions don't
    /// get through, and one would have to search.
    /// </summary>
    public static int? Questions(FlowLevelData level)
    {
        var board = new FlowThinker(level);
        board.Follow();
        if (board.HasSolved)
            return 0;
        for (var isFirst = true; !board.HasSolved; isFirst = false)
        {
            var barred = board.Ask();
            if (barred.Count == 0)
                return null;
            if (isFirst && barred.Exists(way => board.After(b => b.Bar(way.From, way.To)).HasSolved))
                return 1;
            barred.ForEach(way => board.Bar(way.From, way.To));
            board.Follow();
        }
        return 2;
    }

    /// <summary>The ways on from the lines' ends that can't be right.</summary>
    List<(int From, int To)> Ask()
    {
        var barred = new List<(int, int)>();
        for (var end = 0; end < open.Length; end++)
            for (var left = colors[end] < 0 ? 0 : open[end]; left != 0; left &= left - 1)
                if (After(board => board.Join(end, left.First())).isWrong)
                    barred.Add((end, left.First()));
        return barred;
    }

    FlowThinker After(Action<FlowThinker> change)
    {
        var board = new FlowThinker(this);
        change(board);
        board.Follow();
        return board;
    }

    /// <summary>Draws what can't run otherwise, until nothing new follows or something can't be right.</summary>
    void Follow()
    {
        while (changed != 0 && !isWrong)
        {
            var node = changed.First();
            changed &= changed - 1;
            for (var left = open[node]; left != 0; left &= left - 1)
                if (!CanJoin(node, left.First()))
                    Bar(node, left.First());
            var count = (int)UInt128.PopCount(open[node]);
            isWrong |= count < missing[node];
            // Two ends of a colour that meet are joined: no line touches itself.
            for (var left = open[node]; left != 0 && !isWrong; left &= left - 1)
                if (open[node].Has(left.First()) && (count == missing[node] || colors[node] >= 0 && colors[node] == colors[left.First()]))
                    Join(node, left.First());
        }
    }

    void Bar(int a, int b)
    {
        open[a] &= ~NodeSet.One(b);
        open[b] &= ~NodeSet.One(a);
        changed |= NodeSet.One(a) | NodeSet.One(b);
    }

    /// <summary>Two pieces can be one line if they have no two colours, and touch nowhere else.</summary>
    bool CanJoin(int a, int b)
    {
        if (colors[a] >= 0 && colors[b] >= 0 && colors[a] != colors[b])
            return false;
        var touches = 0;
        for (var left = pieces[a]; left != 0; left &= left - 1)
            touches += (int)UInt128.PopCount(links[left.First()] & pieces[b]);
        return touches == 1;
    }

    void Join(int a, int b)
    {
        isWrong |= !CanJoin(a, b);
        Bar(a, b);
        foreach (var node in (ReadOnlySpan<int>)[a, b])
            if (--missing[node] == 0)
                for (var left = open[node]; left != 0; left &= left - 1)
                    Bar(node, left.First());
        var (one, other) = (far[a], far[b]);
        (far[one], far[other]) = (other, one);
        pieces[one] = pieces[other] = pieces[a] | pieces[b];
        colors[one] = colors[other] = Math.Max(colors[a], colors[b]);
        changed |= NodeSet.One(one) | NodeSet.One(other) | open[one] | open[other];
    }
}
