namespace Parlour;

/// <summary>Finds the fewest slides that paint what is left of a board.</summary>
public sealed class MoonieSolver
{
    /// Boards with more places and paintings than this to go through take too long.
    const int MostStates = 400_000;
    /// One bit for each.
    const int MostCells = 64;

    /// <summary>A slide from one resting place to another, with the cells that it paints.</summary>
    readonly record struct Slide(int To, ulong Paints, Direction Direction);

    readonly MoonieModel model;
    readonly List<int> open;
    readonly ulong all;
    readonly Dictionary<int, List<Slide>> slides = [];

    MoonieSolver(MoonieModel model, List<int> open)
    {
        (this.model, this.open, all) = (model, open, ulong.MaxValue >> (MostCells - open.Count));
        var waiting = new Queue<int>([model.Player]);
        while (waiting.TryDequeue(out var place))
        {
            if (!slides.TryAdd(place, []))
                continue;
            foreach (var direction in Enum.GetValues<Direction>())
            {
                model.Enter(place);
                if (model.FindPath(direction) is not { Count: > 0 } path)
                    continue;
                slides[place].Add(new(path[^1], Cells(path), direction));
                waiting.Enqueue(path[^1]);
            }
        }
    }

    /// <summary>A solver for a board; null when that has too many cells to paint.</summary>
    public static MoonieSolver? For(MoonieLevelData level)
    {
        var model = new MoonieModel(level);
        List<int> open = [.. Enumerable.Range(0, model.Cells.Count).Where(model.CanWalk)];
        return open.Count > MostCells ? null : new(model, open);
    }

    /// <summary>There is a resting place from which not everything can be painted any more.</summary>
    public bool CanGetLost => slides.Keys.Any(place => Reach(place) != all);

    /// <summary>The fewest slides that complete a board after some others; null when there is no way, or none is found in time.</summary>
    public List<Direction>? Solve(IEnumerable<Direction> made, CancellationToken cancel = default)
    {
        model.Reset();
        var first = (Place: model.Player, Painted: Cells([model.Player]));
        foreach (var direction in made)
        {
            var slide = slides[first.Place].Find(slide => slide.Direction == direction);
            first = (slide.To, first.Painted | slide.Paints);
        }

        var from = new Dictionary<(int Place, ulong Painted), ((int, ulong) Before, Direction Direction)> { [first] = default };
        for (var waiting = new Queue<(int Place, ulong Painted)>([first]); waiting.TryDequeue(out var now) && from.Count < MostStates;)
        {
            cancel.ThrowIfCancellationRequested();
            foreach (var slide in slides[now.Place])
            {
                var next = (slide.To, now.Painted | slide.Paints);
                if (!from.TryAdd(next, (now, slide.Direction)))
                    continue;
                if (next.Item2 != all)
                {
                    waiting.Enqueue(next);
                    continue;
                }

                var answer = new List<Direction>();
                for (var place = next; place != first; place = from[place].Before)
                    answer.Add(from[place].Direction);
                answer.Reverse();
                return answer;
            }
        }
        return null;
    }

    ulong Cells(IEnumerable<int> path) => path.Aggregate(0ul, (cells, cell) => cells | 1ul << open.IndexOf(cell));

    /// <summary>All that can be painted from a resting place on.</summary>
    ulong Reach(int from)
    {
        var (seen, cells) = (new HashSet<int> { from }, 0ul);
        for (var next = new Queue<int>([from]); next.TryDequeue(out var place);)
            foreach (var slide in slides[place])
            {
                cells |= slide.Paints;
                if (seen.Add(slide.To))
                    next.Enqueue(slide.To);
            }
        return cells;
    }
}
