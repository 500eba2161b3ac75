namespace Parlour.OneLine;

/// <summary>What may stand in a stage.</summary>
[Flags]
enum Parts { None = 0, Arrows = 1, Doubles = 2, DoubleArrows = 4, Transfer = 8, Dynamic = 16 }

/// <summary>
/// Makes a stage of a figure: lays doubles and perhaps a transfer pair on it, finds a stroke by the game's own rules, and lays arrows
/// along that.
/// </summary>
static class Laying
{
    /// Tries to find a stroke.
    const int TriesOfStrokes = 40;

    /// <summary>A step of the solution.</summary>
    /// <param name="From">The point that it leaves.</param>
    /// <param name="To">The one that it reaches.</param>
    /// <param name="IsTurned">A dynamic arrow drawn from where it leaves has been turned by then.</param>
    /// <param name="TurnsBack">The same for one drawn from where it arrives.</param>
    readonly record struct Step(int From, int To, bool IsTurned, bool TurnsBack);

    /// <summary>The stage with its solution, or null when this try brings none.</summary>
    public static PathData? Try(Figure figure, Parts parts, Random random)
    {
        var doubles = new HashSet<(int, int)>();
        var edges = new List<(int A, int B)>(figure.Edges);
        List<int> Odd() => [.. Enumerable.Range(0, figure.Points.Count)
            .Where(p => edges.Count(e => (e.A == p || e.B == p) && !doubles.Contains(e)) % 2 == 1)];

        if (parts.HasFlag(Parts.Doubles) || parts.HasFlag(Parts.DoubleArrows))
        {
            // A double counts twice at both ends: between odd points it makes them even, anywhere else it needs company.
            foreach (var edge in edges)
                if (Odd() is { Count: > 2 } odd && odd.Contains(edge.A) && odd.Contains(edge.B))
                    doubles.Add(edge);
            if (doubles.Count == 0)
                doubles.Add(edges[random.Next(edges.Count)]);
            if (doubles.Count > edges.Count / 2)
                return null;
        }

        if (Odd().Count > 2)
            return null;

        // No figure can be played without a solution. This is none yet.
        var data = new PathData { lstResultPath = [0] };
        foreach (var point in figure.Points)
            data.AddPoint(point);
        foreach (var edge in edges)
            if (doubles.Contains(edge))
                data.DoubleLinkPoint(edge.A, edge.B);
            else
                data.LinkPoint(edge.A, edge.B);

        if (parts.HasFlag(Parts.Transfer))
        {
            var pairs = from a in Enumerable.Range(0, figure.Points.Count)
                        from b in Enumerable.Range(a + 1, figure.Points.Count - a - 1)
                        where Uses(a) == Uses(b) && !edges.Contains((a, b))
                        select (a, b);
            var all = pairs.ToList();
            if (all.Count == 0)
                return null;
            var (one, two) = all[random.Next(all.Count)];
            data.SetTransfer(one);
            data.SetTransfer(two);
        }

        if (new CarelessStroke(data, random).Find(TriesOfStrokes) is not { } way || way.Count < 4)
            return null;
        data.lstResultPath = way;
        return (parts & (Parts.Arrows | Parts.Dynamic | Parts.DoubleArrows)) != 0 && !LayArrows(data, parts, random) || !Solves(data)
            ? null : data;

        int Uses(int p) => edges.Sum(e => e.A == p || e.B == p ? doubles.Contains(e) ? 2 : 1 : 0);
    }

    /// <summary>Turns edges into arrows that the solution follows. False when there is none that could be one.</summary>
    static bool LayArrows(PathData data, Parts parts, Random random)
    {
        if (Trace(data) is not { } steps)
            return false;
        bool IsDouble(Step step) => data.dicDoublePointLink[Math.Min(step.From, step.To)].Contains(Math.Max(step.From, step.To));
        var singles = steps.Where(step => !IsDouble(step)).OrderBy(_ => random.Next()).ToList();
        if (parts.HasFlag(Parts.Dynamic) && !LayDynamicArrows(data, singles))
            return false;
        if (parts.HasFlag(Parts.Arrows))
            foreach (var step in singles.Take(Math.Max(1, singles.Count / (2 + random.Next(3)))))
            {
                data.RemoveLink(step.From, step.To, true);
                data.ArrowLinkPoint(step.From, step.To);
            }
        return parts.HasFlag(Parts.DoubleArrows) ? LayDoubleArrows(data, steps.Where(IsDouble))
            : parts.HasFlag(Parts.Dynamic) || singles.Count > 0;
    }

    /// <summary>The solution's steps; null when it can't be drawn.</summary>
    static List<Step>? Trace(PathData data)
    {
        var steps = new List<Step>();
        var model = new OneLineModel(data);
        var arrivals = data.dicPointPos.Keys.ToDictionary(p => p, _ => 0);
        model.Reached += point => arrivals[point]++;
        model.ChooseStart(data.lstResultPath![0]);
        foreach (var to in data.lstResultPath.Skip(1))
        {
            steps.Add(new(model.End, to, arrivals[model.End] % 2 == 1, arrivals[to] % 2 == 1));
            if (!model.TryPassPoint(to))
                return null;
        }
        return steps;
    }

    /// <summary>
    /// Lays a few arrows that turn whenever the stroke arrives at the point from which they are drawn. So each is drawn the way it has to
    /// point in time, or from the other end if the stroke has turned it by then. What becomes one is no longer among the singles.
    /// </summary>
    static bool LayDynamicArrows(PathData data, List<Step> singles)
    {
        const int most = 3;
        var fit = singles.Where(step => !data.lstTransferPoint.Contains(step.From) && !data.lstTransferPoint.Contains(step.To)
            && (!step.IsTurned || step.TurnsBack)).Take(most).ToList();
        foreach (var step in fit)
        {
            data.RemoveLink(step.From, step.To, true);
            if (step.TurnsBack)
                data.DynamicArrowLinkPoint(step.To, step.From);
            else
                data.DynamicArrowLinkPoint(step.From, step.To);
            singles.Remove(step);
        }
        return fit.Count > 0;
    }

    /// <summary>Lays an arrow for two uses wherever the stroke takes a double the same way twice.</summary>
    static bool LayDoubleArrows(PathData data, IEnumerable<Step> doubles)
    {
        var sameWay = doubles.CountBy(step => (step.From, step.To)).Where(way => way.Value == 2).Select(way => way.Key).ToList();
        foreach (var (from, to) in sameWay)
        {
            data.RemoveLink(from, to, true);
            data.DoubleArrowLinkPoint(from, to);
        }
        return sameWay.Count > 0;
    }

    /// <summary>The figure's solution draws it.</summary>
    public static bool Solves(PathData data)
    {
        var model = new OneLineModel(data);
        model.ChooseStart(data.lstResultPath![0]);
        return data.lstResultPath.Skip(1).All(model.TryPassPoint) && model.CheckIsComplete();
    }
}
