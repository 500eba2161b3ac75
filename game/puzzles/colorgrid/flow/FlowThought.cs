namespace Parlour;

/// <summary>
/// What a board asks of a player's head. Two players draw its solution, and each time they would go wrong somebody puts them right: a
/// careful one always goes on where the fewest ways look right, and a hasty one always joins the pair that lies nearest.
/// </summary>
public sealed class FlowThought
{
    const int Nobody = -1;

    readonly FlowGraph graph;
    /// <summary>Each colour's way in the solution.</summary>
    readonly int[][] ways;
    /// <summary>The colour whose line lies on a node.</summary>
    readonly int[] owner;
    /// <summary>How far a colour's line has come from either end of its way.</summary>
    readonly (int Head, int Tail)[] drawn;

    FlowThought(FlowLevelData level)
    {
        graph = new(FlowGrid.For(level));
        ways = [.. level.lstAnswer.Select(answer => graph.NodesOf(answer.lstGridIndex))];
        drawn = [.. ways.Select(way => (0, way.Length - 1))];
        owner = [.. Enumerable.Repeat(Nobody, graph.Count)];
        for (var color = 0; color < ways.Length; color++)
            owner[ways[color][0]] = owner[ways[color][^1]] = color;
    }

    /// <summary>
    /// The choices that are left to the careful player, in doublings: 1 for a choice between two ways, 2 for one between four or for two
    /// between two.
    /// </summary>
    public static double Choices(FlowLevelData level)
    {
        var board = new FlowThought(level);
        var choices = 0.0;
        while (board.Ends().Select(end => (End: end, Ways: board.CountWays(end))).ToList() is { Count: > 0 } open)
        {
            var (end, count) = open.MinBy(next => next.Ways);
            choices += Math.Log2(count);
            board.GoOn(end);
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
            foreach (var node in board.ways[color])
                board.owner[node] = color;
            open.Remove(color);
        }
        return mistakes;
    }

    bool IsOpen(int color) => drawn[color].Head < drawn[color].Tail;

    bool IsEnd(int node) => owner[node] is >= 0 and var color && IsOpen(color)
        && (ways[color][drawn[color].Head] == node || ways[color][drawn[color].Tail] == node);

    /// <summary>The ends of all lines that aren't joined.</summary>
    IEnumerable<int> Ends() => Enumerable.Range(0, ways.Length).Where(IsOpen)
        .SelectMany(color => new[] { ways[color][drawn[color].Head], ways[color][drawn[color].Tail] });

    /// <summary>Draws a line on from one of its ends, as the solution has it.</summary>
    void GoOn(int end)
    {
        var color = owner[end];
        var (head, tail) = drawn[color];
        var isHead = ways[color][head] == end;
        drawn[color] = isHead ? (head + 1, tail) : (head, tail - 1);
        owner[ways[color][isHead ? head + 1 : tail - 1]] = color;
    }

    /// <summary>
    /// The ways on from a line's end that look right: the line doesn't touch itself, so it joins its other end when that is beside it, and
    /// no cell is left that can't be passed any more.
    /// </summary>
    int CountWays(int end)
    {
        var color = owner[end];
        return graph.Links[end].Any(to => owner[to] == color && IsEnd(to)) ? 1 : graph.Links[end].Count(to => owner[to] == Nobody
            && !graph.Links[to].Any(next => next != end && owner[next] == color && !IsEnd(next))
            && graph.Links[end].All(left => owner[left] != Nobody || CountExits(left, end) > (left == to ? 0 : 1)));
    }

    /// <summary>From where else a line could still come to a free node, or go on from it.</summary>
    int CountExits(int node, int end) => graph.Links[node].Count(next => next != end && (owner[next] == Nobody || IsEnd(next)));

    /// <summary>The length of the shortest way between a colour's end points past all that is drawn, and the number of such ways.</summary>
    (int Color, int Length, long Count) Nearest(int color)
    {
        var (start, end) = (ways[color][0], ways[color][^1]);
        var found = new Dictionary<int, (int Length, long Count)> { [start] = (0, 1) };
        for (var waiting = new Queue<int>([start]); waiting.TryDequeue(out var from) && from != end;)
            foreach (var to in graph.Links[from])
                if (owner[to] == Nobody || to == end)
                {
                    var (length, count) = found[from];
                    if (found.TryAdd(to, (length + 1, count)))
                        waiting.Enqueue(to);
                    else if (found[to].Length == length + 1)
                        found[to] = (length + 1, found[to].Count + count);
                }
        return (color, found[end].Length, found[end].Count);
    }
}
