namespace Parlour.OneLine;

/// <summary>
/// Makes the stages of OneLine and its extension. A shape gets doubles and perhaps a transfer pair, then a stroke is found by the
/// game's own rules, and arrows are laid along it. Random play measures how hard it is.
/// </summary>
public sealed class OneLineLevelMaker(GameName game) : LevelMaker
{
    /// Random plays that measure a stage. Easy ones are known sooner: by so many that succeed.
    const int Plays = 2000, EnoughSolved = 150;
    /// Where nearly every way leads to the end, there is nothing to find out.
    const double NoRiddle = 0.97;
    /// Most arrows and portals make a thing too easy, those that turn most of all, so each is tried often. Nets are many anyway.
    const int TriesOfThings = 24, TriesOfTurning = 120;

    /// <summary>What may stand in a stage.</summary>
    [Flags]
    enum Parts { None = 0, Arrows = 1, Doubles = 2, DoubleArrows = 4, Transfer = 8, Dynamic = 16 }

    /// <param name="Kind">The thing that it shows, or "net" or "ring".</param>
    sealed record Stage(string Text, string Kind, double Luck, int Steps)
    {
        public bool IsThing => Kind is not ("net" or "ring");
    }

    /// <summary>A step of the solution.</summary>
    /// <param name="From">The point that it leaves.</param>
    /// <param name="To">The one that it reaches.</param>
    /// <param name="IsTurned">A dynamic arrow drawn from where it leaves has been turned by then.</param>
    /// <param name="TurnsBack">The same for one drawn from where it arrives.</param>
    readonly record struct Step(int From, int To, bool IsTurned, bool TurnsBack);

    bool IsExtend => game == GameName.ONE_LINE_EXTEND;

    public override int[] Stages => IsExtend ? [40, 40, 40] : [40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => OneLineManager.Path(game, (int)mode + 1, stage);

    /// What the modes have so far: a thing comes once in a game.
    readonly List<List<Stage>> chosen = [];

    public override string[] Make(GameMode mode)
    {
        while (chosen.Count <= (int)mode)
            chosen.Add(Choose(chosen.Count));
        return [.. chosen[(int)mode].Select(s => s.Text)];
    }

    List<Stage> Choose(int mode)
    {
        var pools = new Dictionary<Parts, List<Stage>>();
        var taken = new List<Stage>();
        for (var stage = 1; stage <= Stages[mode]; stage++)
        {
            var parts = Wanted(mode + 1, stage);
            if (!pools.TryGetValue(parts, out var pool))
                pools[parts] = pool = Pool(parts, mode);
            var goal = Goal(mode, (stage - 1) / (Stages[mode] - 1.0));
            var length = (IsExtend ? 14 : 5 + 4 * mode) + 11.0 * (stage - 1) / Stages[mode];

            // The nearest in difficulty and length. A net has to be much nearer than a thing to be taken.
            double Cost(Stage s) => Math.Abs(Math.Log10(Math.Max(s.Luck, 2e-4)) - Math.Log10(goal)) + (s.IsThing ? 0 : 0.6)
                + Math.Abs(s.Steps - length) * 0.04;
            var isFirst = mode == 0 && !IsExtend && stage <= 2;
            var next = pool.Where(s => !taken.Contains(s) && s.Kind != taken.LastOrDefault()?.Kind
                    && !(s.IsThing && taken.Exists(t => t.Kind == s.Kind)) && (isFirst ? s.Steps <= 4 + stage : s.Luck < NoRiddle))
                .MinBy(Cost) ?? throw new FormatException($"There is no figure left for stage {stage} of mode {mode + 1}.");
            taken.Add(next);
        }
        return taken;
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var figure = new PathData();
        figure.ParseFromJson(text);
        return figure.Fault() ?? (Solves(figure) ? null : "its solution doesn't solve it");
    }

    /// <summary>New kinds of edges come where the game explains them, and stay.</summary>
    Parts Wanted(int mode, int stage)
    {
        var every = stage % 3;
        if (IsExtend)
            return (mode, stage) switch
            {
                (3, 1) => Parts.Dynamic,
                (3, _) => Parts.Dynamic | Parts.Doubles | (every == 0 ? Parts.DoubleArrows : every == 1 ? Parts.Transfer : Parts.None),
                (2, 26) => Parts.Transfer,
                (2, > 26) => Parts.Transfer | Parts.Doubles | (every == 0 ? Parts.DoubleArrows : every == 1 ? Parts.Arrows : Parts.None),
                _ => Parts.Doubles | (every == 0 ? Parts.Arrows : every == 1 ? Parts.DoubleArrows | Parts.Arrows : Parts.DoubleArrows),
            };

        return (mode, stage) switch
        {
            (1, < 10) => Parts.None,
            (1, 10) or (2, < 10) => Parts.Arrows,
            (1, _) => every == 0 ? Parts.Arrows : Parts.None,
            (2, 10) => Parts.Doubles,
            (2, _) => every == 1 ? Parts.Doubles : Parts.Arrows | Parts.Doubles,
            (3, 1) => Parts.DoubleArrows | Parts.Doubles,
            _ => Parts.Doubles | (every == 0 ? Parts.Arrows : every == 1 ? Parts.DoubleArrows : Parts.DoubleArrows | Parts.Arrows),
        };
    }

    /// <summary>The share of random play that should succeed, falling over each mode.</summary>
    double Goal(int mode, double along)
    {
        var (first, last) = IsExtend ? mode switch { 0 => (0.1, 0.035), 1 => (0.035, 0.013), _ => (0.013, 0.005) }
            : mode switch { 0 => (1.0, 0.45), 1 => (0.55, 0.15), 2 => (0.2, 0.05), _ => (0.06, 0.01) };
        return first * Math.Pow(last / first, along);
    }

    List<Stage> Pool(Parts parts, int mode)
    {
        var used = chosen.SelectMany(stages => stages).Select(s => s.Kind).ToHashSet();
        var figures = Figures.Known().Where(f => !used.Contains(f.Kind))
            .Concat(Figures.Ornaments(IsExtend || mode >= 2 ? 3000 : 12000, 100 + mode)).ToList();
        figures.ForEach(f => f.Fit());
        var clear = figures.AsParallel().AsOrdered()
            .Where(f => f.Edges.Count is >= 3 and <= 26 && (f.Kind != "net" || f.IsSymmetric()) && f.IsClear())
            .AsSequential().DistinctBy(f => f.Signature());
        return [.. clear.SelectMany(f => Enumerable.Repeat(f, f.Kind is "net" or "ring" ? 1
                : parts.HasFlag(Parts.Dynamic) ? TriesOfTurning : TriesOfThings)).AsParallel().AsOrdered()
            .Select((f, i) => Build(f, parts, new Random(i * 7 + (int)parts * 1009 + mode))).OfType<Stage>()];
    }

    static Stage? Build(Figure figure, Parts parts, Random random)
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

        var data = new PathData();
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

        if (FindStroke(data, random) is not { } way || way.Count < 4)
            return null;
        data.lstResultPath = way;
        if ((parts & (Parts.Arrows | Parts.Dynamic | Parts.DoubleArrows)) != 0 && !LayArrows(data, parts, random) || !Solves(data))
            return null;

        return new(data.ParseToJson(way), figure.Kind, Luck(data, random), way.Count - 1);

        int Uses(int p) => edges.Sum(e => e.A == p || e.B == p ? doubles.Contains(e) ? 2 : 1 : 0);
    }

    /// <summary>A stroke that uses everything up, by the game's own rules with their jumps.</summary>
    static List<int>? FindStroke(PathData data, Random random)
    {
        data.lstResultPath = [0];
        var model = new OneLineModel(data);
        var points = data.dicPointPos.Keys.ToArray();
        var uses = model.Edges.Sum(e => e.Uses);

        for (var tries = 0; tries < 400; tries++)
        {
            model.Reset();
            model.ChooseStart(points[random.Next(points.Length)]);
            var way = new List<int> { model.End };

            while (true)
            {
                // Leaving by a last way out strands the point behind, so such moves are taken only when there is no other.
                var next = Exits(model).ToList();
                if (next.Count == 0)
                    break;
                var good = next.Count == 1 ? next : next.FindAll(p => model.Edges.Sum(e => e.CanPassFrom(p) ? e.Left : 0) > 1);
                var to = (good.Count > 0 ? good : next)[random.Next((good.Count > 0 ? good : next).Count)];
                model.TryPassPoint(to);
                way.Add(to);
            }

            if (model.CheckIsComplete() && way.Count == uses + 1)
                return way;
        }

        return null;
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

    static IEnumerable<int> Exits(OneLineModel model) =>
        model.Edges.Where(e => e.CanPassFrom(model.End)).Select(e => e.Begin + e.End - model.End);

    static bool Solves(PathData data)
    {
        var model = new OneLineModel(data);
        model.ChooseStart(data.lstResultPath![0]);
        return data.lstResultPath.Skip(1).All(model.TryPassPoint) && model.CheckIsComplete();
    }

    /// <summary>The share of random play from the solution's start that succeeds.</summary>
    static double Luck(PathData data, Random random)
    {
        var model = new OneLineModel(data);
        var (solved, plays) = (0, 0);
        while (plays < Plays && solved < EnoughSolved)
        {
            plays++;
            model.Reset();
            model.ChooseStart(data.lstResultPath![0]);
            while (Exits(model).ToArray() is { Length: > 0 } next)
                model.TryPassPoint(next[random.Next(next.Length)]);
            solved += model.CheckIsComplete() ? 1 : 0;
        }
        return (double)solved / plays;
    }
}
