namespace Parlour;

/// <summary>Finds the fewest slides that paint what is left of a board.</summary>
public sealed class MoonieSolver(MoonieWays ways)
{
    /// Boards with more places and paintings than this to go through take too long.
    const int MostStates = 400_000;

    /// <summary>A solver for a board; null when that has too many cells to paint.</summary>
    public static MoonieSolver? For(MoonieLevelData level) => MoonieWays.For(level) is { } ways ? new(ways) : null;

    /// <summary>
    /// All slides that solve a board: those of the player, but for the ones after which there was no way any more, and then as few as it
    /// takes. Null when there is no way at all, or none is found in time.
    /// </summary>
    public List<Direction>? Solve(IEnumerable<Direction> made, CancellationToken cancel = default)
    {
        var (first, answer) = (ways.Start, new List<Direction>());
        foreach (var direction in made)
        {
            var next = ways.After(first, direction);
            if (!ways.HasWay(next))
                break;
            (first, answer) = (next, [.. answer, direction]);
        }
        if (ways.IsSolved(first))
            return answer;
        if (!ways.HasWay(first))
            return null;

        var from = new Dictionary<MoonieState, (MoonieState Before, Direction Direction)> { [first] = default };
        for (var waiting = new Queue<MoonieState>([first]); waiting.TryDequeue(out var now) && from.Count < MostStates;)
        {
            cancel.ThrowIfCancellationRequested();
            foreach (var slide in ways.From(now.Place))
            {
                var next = now.After(slide);
                if (slide.Leaves && !ways.HasWay(next) || !from.TryAdd(next, (now, slide.Direction)))
                    continue;
                if (!ways.IsSolved(next))
                {
                    waiting.Enqueue(next);
                    continue;
                }

                var rest = new Stack<Direction>();
                for (; next != first; next = from[next].Before)
                    rest.Push(from[next].Direction);
                return [.. answer, .. rest];
            }
        }
        return null;
    }
}
