namespace Parlour.OneLine;

/// <summary>
/// Makes the stages of OneLine and its extension. Whoever begins learns to draw figures: careless strokes measure how hard one is. Later
/// that is known, and arrows make the riddle.
/// </summary>
public sealed class OneLineLevelMaker(GameName game) : LevelMaker
{
    /// So many successful strokes measure a stage roughly, and the finalists for a place well.
    const int Roughly = 20, Well = 400, Finalists = 12;
    /// Where nearly every way leads to the end, there is nothing to find out.
    const double NoRiddle = 0.97;
    /// Most arrows make a thing too easy, so each is tried often. Nets are many anyway.
    const int TriesOfThings = 24, Ornaments = 12000;
    /// A thing with a stage of its own has to be as hard as that one asks.
    const int TriesOfPlaced = 2000;

    /// <param name="Luck">The share of careless strokes that succeed.</param>
    /// <param name="HasLooseEnd">A loose end tells where to begin.</param>
    sealed record Stage(string Text, Figure Figure, double Luck, int Steps, bool HasLooseEnd)
    {
        /// <summary>The same with its luck measured well.</summary>
        public Stage Measure() => this with { Luck = new CarelessStroke(Read(Text), new Random(Steps)).Luck(Well) };
    }

    public override int[] Stages => game == GameName.ONE_LINE_EXTEND ? [40, 40, 40] : [40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => OneLineManager.Path(game, (int)mode + 1, stage);

    /// What the first modes have so far: a thing comes once in a game.
    readonly List<List<Stage>> chosen = [];

    public override string[] Make(GameMode mode)
    {
        if (Riddles(mode) is { } riddles)
            return riddles.Make();
        while (chosen.Count <= (int)mode)
            chosen.Add(Choose(chosen.Count));
        return [.. chosen[(int)mode].Select(s => s.Text)];
    }

    /// <summary>Makes the stages of a mode for those who know how to draw figures; null for the others.</summary>
    OneLineRiddles? Riddles(GameMode mode) =>
        game == GameName.ONE_LINE_EXTEND || mode > GameMode.NORMAL ? new(game, mode, Stages[(int)mode]) : null;

    List<Stage> Choose(int mode)
    {
        var pools = new Dictionary<Parts, List<Stage>>();
        var taken = new List<Stage>();
        for (var stage = 1; stage <= Stages[mode]; stage++)
        {
            var parts = Wanted(mode, stage);
            if (!pools.TryGetValue(parts, out var pool))
                pools[parts] = pool = Pool(parts, mode);
            var isFirst = mode == 0 && stage <= 2;
            var fit = pool.Where(s => !taken.Exists(t => t.Text == s.Text || s.Figure.IsThing && t.Figure.Kind == s.Figure.Kind)
                && (isFirst ? s.Steps <= 4 + stage : s.Luck < NoRiddle)).OrderBy(s => Cost(s, mode, stage));
            taken.Add(Best(fit.Where(s => taken.LastOrDefault()?.Figure is not { } before
                || s.Figure.Kind != before.Kind && !s.Figure.IsLike(before)), mode, stage));
        }
        if (NeedsArrows(mode, taken.Count))
            taken[^1] = Best(Build(Enumerable.Repeat(taken[^1].Figure, TriesOfPlaced), Parts.Doubles | Parts.Arrows, mode)
                .OrderBy(s => Cost(s, mode, taken.Count)).Where(s => IsHalfKnown(Read(s.Text))), mode, taken.Count);
        return taken;
    }

    /// <summary>
    /// Whoever begins at an odd point and never cuts off what is left draws every figure without arrows. The last one of Normal has some,
    /// so that this leads through in half of all tries.
    /// </summary>
    bool NeedsArrows(int mode, int stage) => game == GameName.ONE_LINE && mode == (int)GameMode.NORMAL && stage == Stages[mode];

    static bool IsHalfKnown(PathData figure) => new KnowingStroke(figure.ToFigure()).Luck.Average() is > 0.4 and < 0.6;

    /// <summary>The nearest in difficulty, and among equals in length. A net has to be much nearer than a thing to be taken.</summary>
    double Cost(Stage s, int mode, int stage)
    {
        var goal = Goal(mode, (stage - 1) / (Stages[mode] - 1.0));
        var length = 5 + 4 * mode + 11.0 * (stage - 1) / Stages[mode];
        return Math.Abs(Math.Log10(s.Luck / goal)) * 4 + Math.Abs(s.Steps - length) * 0.08
            + (s.Figure.IsThing ? 0 : 0.6) + (s.HasLooseEnd && mode > 0 ? 0.6 : 0);
    }

    /// <summary>The best of the first few for a stage, measured well.</summary>
    Stage Best(IEnumerable<Stage> fit, int mode, int stage) =>
        fit.Take(Finalists).AsParallel().AsOrdered().Select(s => s.Measure()).ToList().MinBy(s => Cost(s, mode, stage))
            ?? throw new FormatException($"There is no figure left for stage {stage} of mode {mode + 1}.");

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var figure = Read(text);
        return figure.Fault() ?? (!Laying.Solves(figure) ? "its solution doesn't solve it"
            : NeedsArrows((int)mode, stage) && !IsHalfKnown(figure) ? "the known rule doesn't draw it in half of all tries"
            : Riddles(mode)?.Fault(figure, stage));
    }

    static PathData Read(string text)
    {
        var figure = new PathData();
        figure.ParseFromJson(text);
        return figure;
    }

    /// <summary>New kinds of edges come where the game explains them, and stay.</summary>
    static Parts Wanted(int mode, int stage) => ((GameMode)mode, stage) switch
    {
        (GameMode.EASY, < 10) => Parts.None,
        (GameMode.EASY, 10) or (_, < 10) => Parts.Arrows,
        (GameMode.EASY, _) => stage % 3 == 0 ? Parts.Arrows : Parts.None,
        (_, 10) => Parts.Doubles,
        _ => stage % 3 == 1 ? Parts.Doubles : Parts.Arrows | Parts.Doubles,
    };

    /// <summary>The share of careless strokes that should succeed, falling over each mode.</summary>
    static double Goal(int mode, double along)
    {
        var (first, last) = mode == 0 ? (0.75, 0.07) : (0.1, 0.02);
        return first * Math.Pow(last / first, along);
    }

    List<Stage> Pool(Parts parts, int mode)
    {
        var used = chosen.SelectMany(stages => stages).Select(s => s.Figure.Kind).ToHashSet();
        var figures = Figures.Known(game).Where(f => !used.Contains(f.Kind)).Concat(Figures.Ornaments(Ornaments, 100 + mode));
        return Build(Figures.Clear(figures).SelectMany(f => Enumerable.Repeat(f, f.IsThing ? TriesOfThings : 1)), parts, mode);
    }

    static List<Stage> Build(IEnumerable<Figure> figures, Parts parts, int mode) => [.. figures.AsParallel().AsOrdered()
        .Select((f, i) => Build(f, parts, new Random(i * 7 + (int)parts * 1009 + mode))).OfType<Stage>()];

    static Stage? Build(Figure figure, Parts parts, Random random)
    {
        if (Laying.Try(figure, parts, random) is not { lstResultPath: { } way } data)
            return null;
        var edges = new OneLineModel(data).Edges;
        return new(data.ParseToJson(way), figure, new CarelessStroke(data, random).Luck(Roughly), way.Count - 1,
            data.dicPointPos.Keys.Any(p => edges.Sum(e => e.Begin == p || e.End == p ? e.Uses : 0) == 1));
    }
}
