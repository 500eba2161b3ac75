namespace Parlour.OneLine;

/// <summary>
/// Makes the stages of OneLine and its extension. A shape gets doubles and perhaps a transfer pair, then a stroke is found by the
/// game's own rules, and arrows are laid along it. Careless strokes measure how hard it is.
/// </summary>
public sealed class OneLineLevelMaker(GameName game) : LevelMaker
{
    /// Tries to find a stroke.
    const int TriesOfStrokes = 40;
    /// So many successful strokes measure a stage roughly, and the finalists for a place well.
    const int Roughly = 20, Well = 400, Finalists = 12;
    /// Where nearly every way leads to the end, there is nothing to find out.
    const double NoRiddle = 0.97;
    /// Most arrows and portals make a thing too easy, those that turn most of all, so each is tried often. Nets are many anyway.
    const int TriesOfThings = 24, TriesOfTurning = 48;
    /// The extension shows things of its own. It tries them more often, and one of OneLine has to be this much nearer to be taken.
    const int TriesOfOwn = 3;
    const double Borrowed = 0.5;
    /// A thing with a stage of its own has to be as hard as that one asks.
    const int TriesOfPlaced = 2000;

    /// <summary>What may stand in a stage.</summary>
    [Flags]
    enum Parts { None = 0, Arrows = 1, Doubles = 2, DoubleArrows = 4, Transfer = 8, Dynamic = 16 }

    /// <param name="Luck">The share of careless strokes that succeed.</param>
    /// <param name="HasLooseEnd">A loose end tells where to begin.</param>
    sealed record Stage(string Text, Figure Figure, double Luck, int Steps, bool HasLooseEnd)
    {
        public string Kind => Figure.Kind;
        public bool IsThing => Kind is not ("net" or "ring");
        /// <summary>The same with its luck measured well.</summary>
        public Stage Measure() => this with { Luck = new CarelessStroke(Read(Text), new Random(Steps)).Luck(Well) };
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
            var isFirst = mode == 0 && !IsExtend && stage <= 2;
            var fit = pool.Where(s => !taken.Exists(t => t.Text == s.Text) && !(s.IsThing && taken.Exists(t => t.Kind == s.Kind))
                && (isFirst ? s.Steps <= 4 + stage : s.Luck < NoRiddle)).OrderBy(s => Cost(s, mode, stage));
            taken.Add(Best(fit.Where(s => taken.LastOrDefault()?.Figure is not { } before
                || s.Kind != before.Kind && !s.Figure.IsLike(before)), mode, stage));
        }
        // What was drawn for one stage takes it only now, so that no other stage is made anew.
        foreach (var figure in Clear(Figures.Known(game).Where(f => f.Place?.Mode == mode + 1)))
        {
            var stage = figure.Place!.Value.Stage;
            taken[stage - 1] = Best(Tries(figure, stage, Wanted(mode + 1, stage)), mode, stage);
        }
        if (NeedsArrows(mode, taken.Count))
            taken[^1] = Best(Tries(taken[^1].Figure, taken.Count, Parts.Doubles | Parts.Arrows).Where(s => IsHalfKnown(Read(s.Text))),
                mode, taken.Count);
        return taken;

        IEnumerable<Stage> Tries(Figure figure, int stage, Parts parts) =>
            Build(Enumerable.Repeat(figure, TriesOfPlaced), parts, mode).OrderBy(s => Cost(s, mode, stage));
    }

    /// <summary>
    /// Whoever begins at an odd point and never cuts off what is left draws every figure without arrows. The last one of Normal has some,
    /// so that this leads through in half of all tries.
    /// </summary>
    bool NeedsArrows(int mode, int stage) => !IsExtend && mode == (int)GameMode.NORMAL && stage == Stages[mode];

    static bool IsHalfKnown(PathData figure) => new CarelessStroke(figure, new Random(0)).LuckByRule(Well) is > 0.4 and < 0.6;

    /// <summary>The nearest in difficulty, and among equals in length. A net has to be much nearer than a thing to be taken.</summary>
    double Cost(Stage s, int mode, int stage)
    {
        var goal = Goal(mode, (stage - 1) / (Stages[mode] - 1.0));
        var length = (IsExtend ? 14 : 5 + 4 * mode) + 11.0 * (stage - 1) / Stages[mode];
        return Math.Abs(Math.Log10(s.Luck / goal)) * 4 + Math.Abs(s.Steps - length) * 0.08
            + (s.Figure.Home == game ? 0 : s.IsThing ? Borrowed : 0.6) + (s.HasLooseEnd && (IsExtend || mode > 0) ? 0.6 : 0);
    }

    /// <summary>The best of the first few for a stage, measured well.</summary>
    Stage Best(IEnumerable<Stage> fit, int mode, int stage) =>
        fit.Take(Finalists).AsParallel().AsOrdered().Select(s => s.Measure()).ToList().MinBy(s => Cost(s, mode, stage))
            ?? throw new FormatException($"There is no figure left for stage {stage} of mode {mode + 1}.");

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var figure = Read(text);
        return figure.Fault() ?? (!Solves(figure) ? "its solution doesn't solve it"
            : NeedsArrows((int)mode, stage) && !IsHalfKnown(figure) ? "the known rule doesn't draw it in half of all tries" : null);
    }

    static PathData Read(string text)
    {
        var figure = new PathData();
        figure.ParseFromJson(text);
        return figure;
    }

    /// <summary>New kinds of edges come where the game explains them, and stay.</summary>
    Parts Wanted(int mode, int stage)
    {
        var every = stage % 3;
        if (IsExtend)
            return (mode, stage) switch
            {
                // Whoever comes here first meets lines with one way, and lines for two uses, each by themselves.
                (1, 1) => Parts.Arrows,
                (1, 2) => Parts.Doubles,
                (3, 1) => Parts.Dynamic,
                (3, _) => Parts.Dynamic | Parts.Doubles | (every == 0 ? Parts.DoubleArrows : every == 1 ? Parts.Transfer : Parts.None),
                (2, >= 26) => Parts.Transfer | Parts.Doubles | (every == 0 ? Parts.DoubleArrows : Parts.Arrows),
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

    /// <summary>The share of careless strokes that should succeed, falling over each mode.</summary>
    double Goal(int mode, double along)
    {
        var (first, last) = IsExtend ? mode switch { 0 => (0.04, 0.007), 1 => (0.012, 0.002), _ => (0.006, 0.0011) }
            : mode switch { 0 => (0.75, 0.07), 1 => (0.1, 0.02), 2 => (0.025, 0.006), _ => (0.009, 0.0009) };
        return first * Math.Pow(last / first, along);
    }

    List<Stage> Pool(Parts parts, int mode)
    {
        var used = chosen.SelectMany(stages => stages).Select(s => s.Kind).ToHashSet();
        var things = Figures.Known(game).Where(f => f.Place == null).Concat(IsExtend ? Figures.Known(GameName.ONE_LINE) : []);
        var figures = things.Where(f => !used.Contains(f.Kind))
            .Concat(Figures.Ornaments(IsExtend || mode >= 2 ? 3000 : 12000, 100 + mode));
        return Build(Clear(figures).SelectMany(f => Enumerable.Repeat(f, Tries(f))), parts, mode);

        int Tries(Figure f) => f.Home == null ? 1
            : (parts.HasFlag(Parts.Dynamic) ? TriesOfTurning : TriesOfThings) * (IsExtend && f.Home == game ? TriesOfOwn : 1);
    }

    /// <summary>The different ones that can be read at a glance, as large as the board.</summary>
    static IEnumerable<Figure> Clear(IEnumerable<Figure> figures)
    {
        var all = figures.ToList();
        all.ForEach(f => f.Fit());
        return all.AsParallel().AsOrdered()
            .Where(f => f.Edges.Count is >= 3 and <= 26 && (f.Kind != "net" || f.IsSymmetric()) && f.IsClear())
            .AsSequential().DistinctBy(f => f.Signature());
    }

    static List<Stage> Build(IEnumerable<Figure> figures, Parts parts, int mode) => [.. figures.AsParallel().AsOrdered()
        .Select((f, i) => Build(f, parts, new Random(i * 7 + (int)parts * 1009 + mode))).OfType<Stage>()];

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
        if ((parts & (Parts.Arrows | Parts.Dynamic | Parts.DoubleArrows)) != 0 && !LayArrows(data, parts, random) || !Solves(data))
            return null;

        return new(data.ParseToJson(way), figure, new CarelessStroke(data, random).Luck(Roughly), way.Count - 1,
            Enumerable.Range(0, figure.Points.Count).Any(p => Uses(p) == 1 && !data.lstTransferPoint.Contains(p)));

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

    static bool Solves(PathData data)
    {
        var model = new OneLineModel(data);
        model.ChooseStart(data.lstResultPath![0]);
        return data.lstResultPath.Skip(1).All(model.TryPassPoint) && model.CheckIsComplete();
    }
}
