namespace Parlour;

/// <summary>
/// Looks for slides that paint a whole board. It tries all ways on which every slide paints something new; if none paints all, it
/// goes on from the best of them, each time on the shortest way to a cell that is left.
/// </summary>
/// <param name="level">A board on which every slide ends at a wall.</param>
/// <param name="mostSteps">After so many tried slides it gives up.</param>
public sealed class AutomaticFindPath(MoonieLevelData level, int mostSteps = 1_000_000)
{
    static readonly (int Columns, int Rows)[] Steps =
        [.. new[] { Direction.Down, Direction.Up, Direction.Right, Direction.Left }.Select(MoonieModel.Step)];

    readonly MoonieModel board = new(level);
    readonly int[] open = [.. Enumerable.Range(0, level.Cells.Count).Where(new MoonieModel(level).CanWalk)];
    bool isFirstEnough;
    int steps;

    /// <summary>Every cell that the figure enters, from its start on. After a failure it is what was found until then.</summary>
    public List<int> Path { get; private set; } = [];

    /// <summary>A cell that can't be reached any more from where the search has come to; null when there is none.</summary>
    public int? Unreachable { get; private set; }

    public SearchEnd Start()
    {
        Path = [board.Player];
        FindMost([board.Player]);
        return Complete();
    }

    /// <summary>
    /// Goes on with a way that has been begun. That is quick, but roundabout: it takes the first slides that reach a cell, not the
    /// shortest.
    /// </summary>
    public SearchEnd Complete(IEnumerable<int> begun)
    {
        (Path, isFirstEnough) = ([.. begun], true);
        return Complete();
    }

    SearchEnd Complete()
    {
        // Cells column by column: the first that is left comes first, from then on the last.
        var left = open.Except(Path).OrderBy(board.Cells.Column).ThenBy(board.Cells.Row).ToList();
        for (var target = left.FirstOrDefault(); left.Count > 0 && steps <= mostSteps; target = left.LastOrDefault())
        {
            List<int>? way = null;
            FindWay([Path[^1]], target, ref way);
            if (way == null)
            {
                Unreachable = steps > mostSteps ? null : target;
                break;
            }
            Path.AddRange(way.Skip(1));
            left.RemoveAll(way.Contains);
        }
        return steps > mostSteps ? SearchEnd.GaveUp : Unreachable == null ? SearchEnd.Found : SearchEnd.Impossible;
    }

    /// <summary>Keeps the way that paints the most cells, and stops at one that paints all.</summary>
    bool FindMost(List<int> way)
    {
        if (way.Distinct().Count() is var painted && painted > Path.Distinct().Count())
            Path = way;
        return painted == open.Length || Slides(way).Any(FindMost);
    }

    /// <summary>Keeps the shortest way over a cell, or the first if that is enough.</summary>
    void FindWay(List<int> way, int target, ref List<int>? shortest)
    {
        foreach (var next in Slides(way))
        {
            if (isFirstEnough && shortest != null)
                return;
            if (!next.Skip(way.Count).Contains(target))
                FindWay(next, target, ref shortest);
            else if (shortest == null || next.Count < shortest.Count)
                shortest = next;
        }
    }

    /// <summary>The way with one more slide, for each slide over at least one cell that it hasn't entered yet.</summary>
    IEnumerable<List<int>> Slides(List<int> way)
    {
        foreach (var (columns, rows) in Steps)
        {
            var line = new List<int>();
            for (var cell = board.Cells.From(way[^1], columns, rows); board.CanWalk(cell); cell = board.Cells.From(cell, columns, rows))
                line.Add(cell);
            if (line.Except(way).Any() && ++steps <= mostSteps)
                yield return [.. way, .. line];
        }
    }
}
