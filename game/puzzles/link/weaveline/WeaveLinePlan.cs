namespace Parlour;

/// <summary>
/// How a stage of Weave hangs together. Whoever has seen through one knows it again when it is only stretched or turned, or when a line
/// lies beside it that nobody bends. So each corner is told by what it is joined to, and that by what lies behind it, but never by its
/// place.
/// </summary>
/// <param name="Figures">The same for stages whose figures hang together in the same way, at the start and in the goal.</param>
/// <param name="Bends">The same where the goal may look different, but is reached by the same recipe.</param>
public readonly record struct WeaveLinePlan(ulong Figures, ulong Bends)
{
    enum Tie { Start, Goal, ToBend, FromBend }

    /// So many steps away a corner still counts: that is once through any figure of the grid.
    const int Depth = 5;

    public static WeaveLinePlan Of(WeaveLineLevelData level)
    {
        var model = level.Play();
        var start = model.lstShowLine.ConvertAll(group => group.ToList());
        level.lstTips.ForEach(move => model.TryBend(move));
        var idle = start.SelectMany(group => group).Intersect(model.lstShowLine.SelectMany(group => group)).ToHashSet();
        List<GridSegment> Bent(IEnumerable<int> lines) => [.. lines.Where(line => !idle.Contains(line)).Select(model.GetLine)];

        var goal = Bent(model.lstShowLine.SelectMany(group => group));
        GridSegment.Merge(goal);
        return new(
            Tell([.. Bent(start.SelectMany(group => group)).SelectMany(Ties(Tie.Start)), .. goal.SelectMany(Ties(Tie.Goal))]),
            Tell([.. Bent(start[0]).SelectMany(Ties(Tie.Start)), .. level.lstTips.SelectMany(move => new[]
            {
                (move[0], move[2], Tie.ToBend), (move[1], move[2], Tie.ToBend), (move[2], move[0], Tie.FromBend),
                (move[2], move[1], Tie.FromBend),
            })]));
    }

    /// <summary>Nobody takes one for the other.</summary>
    public bool IsLike(WeaveLinePlan other) => Figures == other.Figures || Bends == other.Bends;

    static Func<GridSegment, (int, int, Tie)[]> Ties(Tie tie) =>
        line => [(line.point1, line.point2, tie), (line.point2, line.point1, tie)];

    /// <summary>A number for all corners together, in whatever order they come.</summary>
    static ulong Tell(List<(int From, int To, Tie Tie)> ties)
    {
        var names = new ulong[GridSegment.Grid.Count];
        for (var step = 0; step < Depth; step++)
        {
            var next = Array.ConvertAll(names, Mix);
            foreach (var (from, to, tie) in ties)
                next[from] += Mix(names[to] + (ulong)tie + 1);
            names = next;
        }
        return ties.Select(tie => tie.From).Distinct().Aggregate(0ul, (sum, corner) => sum + Mix(names[corner]));
    }

    /// <summary>Spreads numbers that are near to each other, so that different sums don't meet.</summary>
    static ulong Mix(ulong name)
    {
        name = (name + 0x9E3779B97F4A7C15) * 0xBF58476D1CE4E5B9;
        name = (name ^ name >> 32) * 0x94D049BB133111EB;
        return name ^ name >> 29;
    }
}
