namespace Parlour;

/// <summary>
/// Makes the figures of Curves: outlines laid over each other, kept where a finger can tell every curve, solved by the game's
/// own rules, and put in order by how often a careless stroke succeeds. The later modes lay arrows on them (<see cref="CurveArrows"/>).
/// </summary>
public sealed class OneLineCurveLevelMaker : LevelMaker
{
    /// Tries at each figure: doubles and one-ways make many puzzles of one.
    const int Tries = 16;

    /// What the first stage of all shows, and the last.
    const string First = "circle", Grand = "cobweb";

    /// Passes of the longest figure.
    const int Most = 26;

    /// Luck that is as good as none.
    const double Floor = 0.005;

    /// Beyond a mode's last stage.
    const int Never = 99;

    /// So far apart the curves of two figures must lie that look different.
    const double Apart = 0.2;

    /// Fingers that wander this far off the curves, and how many of them must still draw what they mean.
    const double Wander = 0.1;
    const int Wanderers = 20, LeastRight = 16;

    /// <param name="Any">How often a stroke succeeds that goes on anyhow.</param>
    /// <param name="Rule">The same of one that goes where the fewest curves are left.</param>
    sealed record Candidate(OneLineCurveLevelData Level, CurveFigure Figure, double Any, double Rule)
    {
        /// <summary>The less, the later it comes. What the rule never solves still differs by the other.</summary>
        public double Luck => Any * (Rule + Floor);
        /// <summary>How far it is from what a stage should be like.</summary>
        public double Off(double any, double rule) => Math.Abs(Math.Log(Any / any)) + Math.Abs(Math.Log((Rule + Floor) / (rule + Floor)));
        /// <summary>Where no two ways part, there is nothing to find out.</summary>
        public bool IsPuzzle => Level.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).CountBy(p => p).Any(p => p.Value > 2);
        /// <summary>A point with a single pass: everybody sees that the stroke begins there, or ends.</summary>
        public bool HasLooseEnd => Level.lstTip.Select(t => Level.lstCurve[t.curveIndex])
            .SelectMany(c => new[] { c.point1, c.point2 }).CountBy(p => p).Any(p => p.Value == 1);
        /// <summary>The first words of its family tell what an ornament looks like.</summary>
        public string Pattern => string.Join(' ', Figure.Family.Split(' ').Take(2));
        public string Joins { get; } = CurveFigure.Joins(Level.lstCurve);
        /// <summary>What has a name comes once.</summary>
        public bool IsAgain(Candidate other) => Joins == other.Joins || Figure.IsThing && Figure.Family == other.Figure.Family;
        readonly Lazy<CurveLook> look = new(() => new(Level.lstCurve));
        public bool IsLike(Candidate other, double apart) => look.Value.IsLike(other.look.Value, apart);
        readonly Lazy<bool> isSure = new(() => IsFit(Level));
        public bool IsSure => isSure.Value;
    }

    /// <summary>What a mode takes.</summary>
    /// <param name="Fewest">Passes of its shortest figure.</param>
    /// <param name="Most">Passes of its longest one.</param>
    /// <param name="Doubles">From this stage on there are doubles.</param>
    /// <param name="OneWays">The same of one-ways, while figures are chosen. What they play with is laid last.</param>
    /// <param name="Guess">How much the guess where to begin counts.</param>
    /// <param name="Any">How often strokes that go on anyhow succeed in its first stage, and in its last. Above 1, several are as easy as
    /// can be.</param>
    /// <param name="Rule">The same of strokes that go where the fewest curves are left.</param>
    /// <param name="Tries">How many tries its first stage costs whoever knows the rule of thumb, and its last. That takes arrows.</param>
    sealed record Plan(int Fewest, int Most, int Doubles, int OneWays, double Guess,
        (double First, double Last) Any, (double First, double Last) Rule, (double First, double Last)? Tries = null);

    static readonly Plan[] Plans =
    [
        new(3, 14, Never, Never, 0.1, (1.3, 0.46), (1.4, 0.6)), new(5, 22, 36, Never, 0.25, (0.94, 0.14), (0.79, 0.036)),
        new(8, 24, 1, Never, 0.25, (0.31, 0.1), (0.46, 0.0042), (1.2, 2.7)),
        new(10, Most, 2, 1, 0.6, (0.07, 0.012), (0.08, 0.0003), (1.45, 4.7)),
    ];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => OneLineCurveManager.Path(mode, stage);

    /// The figures that can be played, each ornament in its roomiest measures.
    readonly Lazy<List<CurveFigure>> figures = new(() => [.. CurveMotifs.All().AsParallel().AsOrdered().Select(weave => weave.Make(Most))
        .AsSequential().OfType<CurveFigure>().GroupBy(figure => figure.Kind()).Select(alike => alike.MaxBy(figure => figure.Room())!)]);

    /// How the figures of all stages are joined.
    readonly Lazy<List<(string Path, string Joins)>> written;

    /// What has been chosen for the modes so far: no later one repeats it.
    readonly List<List<Candidate>> chosen = [];

    public OneLineCurveLevelMaker() => written = new(() =>
        [.. from mode in Enumerable.Range(0, Stages.Length)
            from stage in Enumerable.Range(1, Stages[mode])
            let level = OneLineCurveManager.Load((GameMode)mode, stage)
            where level != null
            select (Path((GameMode)mode, stage), CurveFigure.Joins(level.lstCurve))]);

    public override string[] Make(GameMode mode)
    {
        while (chosen.Count <= (int)mode)
            chosen.Add(Choose(chosen.Count));
        var levels = chosen[(int)mode].ConvertAll(c => c.Level);
        var isLastGiven = Given((int)mode, levels.Count - 1) != null;
        return [.. (Arrows(mode)?.Arrange(levels, isLastGiven, IsFit) ?? levels).Select(Json.Write)];
    }

    /// <summary>What gives the figures of a mode their arrows and places, or null where there are none.</summary>
    CurveArrows? Arrows(GameMode mode) => Plans[(int)mode].Tries is { } tries ? new(tries, Stages[(int)mode]) : null;

    List<Candidate> Choose(int mode)
    {
        var plan = Plans[mode];
        var parts = Enumerable.Range(1, Stages[mode])
            .Select(stage => (Doubles: stage >= plan.Doubles, OneWays: stage >= plan.OneWays)).ToList();
        var pools = parts.Distinct().ToDictionary(part => part, part => Candidates(plan, part.Doubles, part.OneWays, mode));
        var taken = new Candidate?[parts.Count];
        // What is given comes first: its neighbours mustn't look like it.
        foreach (var i in Enumerable.Range(0, taken.Length).OrderBy(i => Given(mode, i) == null))
        {
            taken[i] = Next(pools[parts[i]], taken, i, Given(mode, i), Goal(plan.Any), Goal(plan.Rule));

            double Goal((double First, double Last) luck) => luck.First * Math.Pow(luck.Last / luck.First, i / (taken.Length - 1.0));
        }

        // Not every goal is met: the harder ones of a kind still come later, but none beside one that looks like it. Those beside a given
        // figure were chosen not to.
        var order = taken.OfType<Candidate>().ToArray();
        var kinds = Enumerable.Range(0, order.Length)
            .Where(i => Enumerable.Range(i - 1, 3).All(near => Given(mode, near) == null)).ToLookup(i => parts[i]);
        foreach (var kind in kinds)
            foreach (var (i, next) in kind.Zip(kind.Select(i => order[i]).OrderByDescending(c => c.Luck).ToList()))
                order[i] = next;
        for (var i = 1; i < order.Length; i++)
            if (IsLikeNext(i - 1) && !Separate(i))
                Separate(i - 1);
        return [.. order];

        // Changes places with the nearest one with which nobody looks like a neighbour.
        bool Separate(int i) => kinds[parts[i]].Contains(i) && kinds[parts[i]].OrderBy(j => Math.Abs(j - i)).Any(j =>
        {
            (order[i], order[j]) = (order[j], order[i]);
            if (!new[] { i - 1, i, j - 1, j }.Any(IsLikeNext))
                return true;
            (order[i], order[j]) = (order[j], order[i]);
            return false;
        });

        bool IsLikeNext(int i) => i >= 0 && i + 1 < order.Length && order[i].IsLike(order[i + 1], CurveLook.NeighboursApart);
    }

    /// <summary>The figure that a stage is given, or null.</summary>
    string? Given(int mode, int index) =>
        (mode, index) == (0, 0) ? First : (mode, index) == (Stages.Length - 1, Stages[^1] - 1) ? Grand : null;

    /// <summary>The candidate nearest to a share of careless strokes that no player would take for one that was there before.</summary>
    Candidate Next(List<Candidate> pool, Candidate?[] taken, int index, string? given, double any, double rule)
    {
        var (before, here) = (chosen.SelectMany(mode => mode).ToList(), taken.OfType<Candidate>().ToList());
        return pool.Where(c => given == null ? c.IsPuzzle && c.Figure.Family is not (First or Grand) : c.Figure.Family == given)
            .Where(c => !before.Exists(c.IsAgain) && !here.Exists(t => c.IsAgain(t) || t.Figure.Family == c.Figure.Family))
            .OrderBy(c => c.Off(any, rule) + Repeats(c) - (c.Figure.IsThing ? 0.15 : 0))
            .FirstOrDefault(c => c.IsSure && !before.Concat(here).Any(t => c.IsLike(t, Apart))
                && !Near(1).Any(t => c.IsLike(t, CurveLook.NeighboursApart)))
            ?? throw new FormatException($"There is no figure left for stage {index + 1}.");

        IEnumerable<Candidate> Near(int stages) => taken.Where((_, i) => Math.Abs(i - index) <= stages).OfType<Candidate>();

        // Things that the player knows are the most welcome; an ornament shouldn't come again and again, nor lack a part without need.
        double Repeats(Candidate c) => Near(4).Count(t => t.Pattern == c.Pattern) * 0.2
            + here.Count(t => t.Pattern == c.Pattern) * 0.04 + before.Count(t => t.Figure == c.Figure) * 0.2
            + (c.Level.lstCurve.Count < c.Figure.Curves.Count ? 0.3 : 0) + (chosen.Count > 0 && c.HasLooseEnd ? 1 : 0);
    }

    List<Candidate> Candidates(Plan plan, bool doubles, bool oneWays, int mode) =>
        [.. figures.Value.Where(figure => figure.Curves.Count > plan.Fewest - 3 && figure.Curves.Count <= plan.Most)
            .SelectMany(figure => Enumerable.Repeat(figure, figure.IsThing && !doubles && !oneWays ? 1 : Tries)).AsParallel().AsOrdered()
            .Select((figure, i) => Solve(figure, new Random(i * 31 + mode * 7 + (doubles ? 3 : 0) + (oneWays ? 5 : 0)), doubles, oneWays,
                plan.Guess))
            .AsSequential().OfType<Candidate>().Where(c => c.Level.lstTip.Count >= plan.Fewest && c.Level.lstTip.Count <= plan.Most
                && (mode == 0 || !CurveFigure.IsLeafy(c.Level.lstCurve)))];

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.Read<OneLineCurveLevelData>(text);
        if (OneLineCurveManager.Fault(level) is { } fault)
            return fault;
        for (var i = 0; i < level.lstCurve.Count; i++)
            if (level.lstCurve.Take(i).Any(other => CurveFigure.AreOne(other, level.lstCurve[i])))
                return $"curve {i} lies on another one";
        if (Again(level, mode, stage) is { } other)
            return $"it is joined like {other}";
        if (stage > 1 && OneLineCurveManager.Load(mode, stage - 1) is { } before
            && new CurveLook(level.lstCurve).IsLike(new(before.lstCurve), CurveLook.NeighboursApart))
            return "it looks like the stage before";
        if (mode > GameMode.EASY && CurveFigure.IsLeafy(level.lstCurve))
            return "half of its curves have another one beside them: there is little to decide";
        var arrows = level.lstCurve.Where(c => c.isOneWay).ToList();
        if (arrows.Exists(c => !CurveArrows.HaveRoom(c, level, arrows)))
            return "an arrowhead covers a point or another one";
        if (!Solves(level))
            return "the finger that follows the hints doesn't solve it";
        if (!IsSure(level))
            return "a finger that wanders a little takes wrong curves";
        return DrawsGoingBack(level) ? "a finger that goes back over its stroke draws others" : Arrows(mode)?.Fault(stage - 1, level);
    }

    /// <summary>An earlier stage with the same figure, however it is turned, dashed or pointed; or null.</summary>
    string? Again(OneLineCurveLevelData level, GameMode mode, int stage)
    {
        var joins = CurveFigure.Joins(level.lstCurve);
        return written.Value.TakeWhile(other => other.Path != Path(mode, stage)).FirstOrDefault(other => other.Joins == joins).Path;
    }

    /// <summary>Finds a stroke through a figure. Doubles are laid where they make one possible, one-ways along it.</summary>
    static Candidate? Solve(CurveFigure figure, Random random, bool doubles, bool oneWays, double guess)
    {
        var level = new OneLineCurveLevelData { lstCurve = figure.Curves.ConvertAll(c => c with { }) };
        var odd = CurveSolution.Odd(level);

        if (doubles)
        {
            // A double counts twice at both its ends: laid between odd points it makes them even.
            foreach (var c in level.lstCurve.OrderBy(_ => random.Next()))
                if (odd.Count > 2 && odd.Contains(c.point1) && odd.Contains(c.point2))
                {
                    c.isDoubleLink = true;
                    odd = CurveSolution.Odd(level);
                }
            if (!level.lstCurve.Exists(c => c.isDoubleLink))
            {
                level.lstCurve[random.Next(level.lstCurve.Count)].isDoubleLink = true;
                odd = CurveSolution.Odd(level);
            }
        }
        else if (!figure.IsThing)
            // An ornament is still one when it has lost the curves that are in the way of a stroke.
            foreach (var c in level.lstCurve.OrderBy(_ => random.Next()).ToList())
                if (odd.Count > 2 && odd.Contains(c.point1) && odd.Contains(c.point2))
                {
                    level.lstCurve.Remove(c);
                    odd = CurveSolution.Odd(level);
                }

        var start = odd.FirstOrDefault(level.lstCurve[random.Next(level.lstCurve.Count)].point1);
        if (odd.Count > 2 || CurveSolution.Find(level, start, random) is not { } tips)
            return null;
        level.lstTip = tips;
        if (oneWays)
            CurveArrows.Lay(level, random);
        return new(level, figure, new CarelessCurveStroke(level, toFewest: false).Luck(guess),
            new CarelessCurveStroke(level, toFewest: true).Luck(guess));
    }

    /// <summary>Whatever a finger means, it draws.</summary>
    static bool IsFit(OneLineCurveLevelData level) => Solves(level) && IsSure(level) && !DrawsGoingBack(level);

    /// <summary>Fingers that wander a little nearly always draw what they mean.</summary>
    static bool IsSure(OneLineCurveLevelData level) =>
        Enumerable.Range(0, Wanderers).Count(finger => Solves(level, new Random(finger))) >= LeastRight;

    /// <summary>Draws with a finger along every pass of the solution, through the rules of the game.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="wander">Leads the finger astray, each half curve another way.</param>
    static bool Solves(OneLineCurveLevelData level, Random? wander = null)
    {
        var (model, pen) = Begin(level);
        var completed = 0;
        pen.Completed += () => completed++;
        Follow(model, pen, level.lstTip.Select(tip => (tip.curveIndex, tip.isReverse)), wander);
        return completed == 1;
    }

    /// <summary>From wherever a finger goes back over the solution's stroke, it draws something new.</summary>
    static bool DrawsGoingBack(OneLineCurveLevelData level)
    {
        for (var count = 1; count < level.lstTip.Count; count++)
        {
            var (model, pen) = Begin(level);
            var drawn = level.lstTip.Take(count).Select(tip => (tip.curveIndex, tip.isReverse)).ToList();
            Follow(model, pen, drawn);
            // Back over a double's first pass is its second one.
            Follow(model, pen, drawn.AsEnumerable().Reverse().TakeWhile(pass => model.CheckCurveDrawComplete(pass.curveIndex))
                .Select(pass => (pass.curveIndex, !pass.isReverse)).ToList());
            if (model.lstDrawModel.Count != count)
                return true;
        }
        return false;
    }

    static (OneLineCurveModel, OneLineCurvePen) Begin(OneLineCurveLevelData level)
    {
        var model = new OneLineCurveModel { levelData = level };
        model.Init();
        var pen = new OneLineCurvePen(model, () => 0);
        pen.OnTouchBegin(model.lstAllPoint[model.StartOf(level.lstTip[0].curveIndex, level.lstTip[0].isReverse)]);
        return (model, pen);
    }

    /// <summary>Leads the finger along these curves.</summary>
    static void Follow(OneLineCurveModel model, OneLineCurvePen pen, IEnumerable<(int Curve, bool IsReverse)> passes,
        Random? wander = null)
    {
        const int steps = 20;
        var (from, to) = (default(Vector2d), default(Vector2d));
        foreach (var (curve, isReverse) in passes)
            for (var i = 0; i <= steps; i++)
            {
                if (i % (steps / 2) == 0 && wander != null)
                    (from, to) = (to, CurveWeave.On(wander.Next(360), Wander));
                pen.OnTouchMove(model.GetPosition(curve, isReverse ? 1 - (double)i / steps : (double)i / steps)
                    + from + (to - from) * (i % (steps / 2) / (steps / 2.0)));
            }
    }
}
