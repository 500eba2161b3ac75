namespace Parlour;

/// <summary>
/// Makes the figures of Curves: outlines laid over each other, kept where a finger can tell every curve, solved by the game's
/// own rules, and put in order by how often a careless stroke succeeds.
/// </summary>
public sealed class OneLineCurveLevelMaker : LevelMaker
{
    /// Tries at each figure: doubles and one-ways make many puzzles of one.
    const int Tries = 8;

    /// Passes of the longest figure.
    const int Most = 26;

    /// Beyond a mode's last stage.
    const int Never = 99;

    /// So far apart the curves of two figures must lie that look different, and those of stages that follow each other.
    const double Apart = 0.2, NeighboursApart = 0.36;
    const int Neighbours = 3;

    /// Fingers that wander this far off the curves, and how many of them must still draw what they mean.
    const double Wander = 0.1;
    const int Wanderers = 20, LeastRight = 16;

    /// <param name="Luck">How often careless strokes succeed.</param>
    sealed record Candidate(OneLineCurveLevelData Level, CurveFigure Figure, double Luck)
    {
        /// <summary>Where no two ways part, there is nothing to find out.</summary>
        public bool IsPuzzle => Level.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).CountBy(p => p).Any(p => p.Value > 2);
        /// <summary>A point with a single pass: everybody sees that the stroke begins there, or ends.</summary>
        public bool HasLooseEnd => Level.lstTip.Select(t => Level.lstCurve[t.curveIndex])
            .SelectMany(c => new[] { c.point1, c.point2 }).CountBy(p => p).Any(p => p.Value == 1);
        /// <summary>The first words of its family tell what an ornament looks like.</summary>
        public string Pattern => string.Join(' ', Figure.Family.Split(' ').Take(2));
        public string Joins { get; } = CurveFigure.Joins(Level.lstCurve);
        readonly Lazy<CurveLook> look = new(() => new(Level.lstCurve));
        public bool IsLike(Candidate other, double apart) => look.Value.IsLike(other.look.Value, apart);
        readonly Lazy<bool> isSure = new(() => Solves(Level) && OneLineCurveLevelMaker.IsSure(Level) && !DrawsGoingBack(Level));
        public bool IsSure => isSure.Value;
    }

    /// <summary>What a mode takes.</summary>
    /// <param name="Fewest">Passes of its shortest figure.</param>
    /// <param name="Most">Passes of its longest one.</param>
    /// <param name="Doubles">From this stage on there are doubles.</param>
    /// <param name="OneWays">The same of one-ways.</param>
    /// <param name="Guess">How much the guess where to begin counts. Later on, players know how to find that out.</param>
    /// <param name="First">How often careless strokes succeed in its first stage. Above 1, several are as easy as can be.</param>
    /// <param name="Last">The same of its last stage.</param>
    sealed record Plan(int Fewest, int Most, int Doubles, int OneWays, double Guess, double First, double Last);

    static readonly Plan[] Plans =
    [
        new(3, 14, Never, Never, 1, 1.5, 0.28), new(5, 22, 36, Never, 0.5, 1.1, 0.1),
        new(8, 24, 1, Never, 0.5, 0.17, 0.035), new(10, Most, 20, 1, 0.5, 0.09, 0.009),
    ];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => OneLineCurveManager.Path(mode, stage);

    /// The figures that can be played, each ornament in its roomiest measures.
    readonly Lazy<List<CurveFigure>> figures = new(() => [.. CurveMotifs.All().AsParallel().AsOrdered().Select(weave => weave.Make(Most))
        .AsSequential().OfType<CurveFigure>().GroupBy(figure => figure.Kind()).Select(alike => alike.MaxBy(figure => figure.Room())!)]);

    /// What has been chosen for the modes so far: no later one repeats it.
    readonly List<List<Candidate>> chosen = [];

    public override string[] Make(GameMode mode)
    {
        while (chosen.Count <= (int)mode)
            chosen.Add(Choose(chosen.Count));
        return [.. chosen[(int)mode].Select(c => Json.Write(c.Level))];
    }

    List<Candidate> Choose(int mode)
    {
        var plan = Plans[mode];
        var pools = new Dictionary<(bool Doubles, bool OneWays), List<Candidate>>();
        var taken = new List<Candidate>();
        var parts = Enumerable.Range(1, Stages[mode]).Select(stage => (
            Doubles: stage >= plan.Doubles && (plan.Doubles == 1 || stage == plan.Doubles || stage % 2 == 0),
            OneWays: stage >= plan.OneWays)).ToList();
        foreach (var (i, part) in parts.Index())
        {
            if (!pools.TryGetValue(part, out var pool))
                pools[part] = pool = Candidates(plan, part.Doubles, part.OneWays, mode);
            var goal = plan.First * Math.Pow(plan.Last / plan.First, i / (Stages[mode] - 1.0));
            // The very first figure is a circle.
            taken.Add(mode == 0 && i == 0 ? pool.Find(c => c.Figure.Family == "circle")! : Next(pool, taken, goal));
        }

        // Not every goal is met: the harder ones of a kind still come later, but none beside one that looks like it.
        var order = new List<Candidate>();
        foreach (var part in parts)
        {
            var left = taken.Where((c, i) => parts[i] == part && !order.Contains(c)).OrderByDescending(c => c.Luck).ToList();
            order.Add(left.Find(c => order.Count == 0 || !c.IsLike(order[^1], NeighboursApart)) ?? left[0]);
        }
        return order;
    }

    /// <summary>The candidate nearest to a share of careless strokes that no player would take for one of the mode's others.</summary>
    Candidate Next(List<Candidate> pool, List<Candidate> taken, double goal)
    {
        var before = chosen.SelectMany(mode => mode).ToList();
        var (here, elsewhere) = (taken.Select(c => c.Joins).ToHashSet(), before.Select(c => c.Joins).ToHashSet());
        return pool.Where(c => c.IsPuzzle && !here.Contains(c.Joins) && !taken.Exists(t => t.Figure.Family == c.Figure.Family))
            .OrderBy(c => Math.Abs(Math.Log(c.Luck / goal)) + Repeats(c) - (c.Figure.IsThing ? 0.15 : 0))
            .FirstOrDefault(c => c.IsSure && !taken.Exists(t => c.IsLike(t, Apart))
                && !taken.TakeLast(Neighbours).Any(t => c.IsLike(t, NeighboursApart)))
            ?? throw new FormatException($"There is no figure left for stage {taken.Count + 1}.");

        // Things that the player knows are the most welcome; an ornament shouldn't come again and again, nor lack a part without need.
        double Repeats(Candidate c) => taken.TakeLast(4).Count(t => t.Pattern == c.Pattern) * 0.2
            + taken.Count(t => t.Pattern == c.Pattern) * 0.04
            + before.Count(t => t.Figure == c.Figure) * 0.2 + (elsewhere.Contains(c.Joins) ? 2 : 0)
            + (c.Level.lstCurve.Count < c.Figure.Curves.Count ? 0.3 : 0) + (chosen.Count > 0 && c.HasLooseEnd ? 1 : 0);
    }

    List<Candidate> Candidates(Plan plan, bool doubles, bool oneWays, int mode) =>
        [.. figures.Value.Where(figure => figure.Curves.Count > plan.Fewest - 3 && figure.Curves.Count <= plan.Most)
            .SelectMany(figure => Enumerable.Repeat(figure, Tries)).AsParallel().AsOrdered()
            .Select((figure, i) => Solve(figure, new Random(i * 31 + mode * 7 + (doubles ? 3 : 0) + (oneWays ? 5 : 0)), doubles, oneWays,
                plan.Guess))
            .AsSequential().OfType<Candidate>().Where(c => c.Level.lstTip.Count >= plan.Fewest && c.Level.lstTip.Count <= plan.Most)];

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.Read<OneLineCurveLevelData>(text);
        if (OneLineCurveManager.Fault(level) is { } fault)
            return fault;
        for (var i = 0; i < level.lstCurve.Count; i++)
            if (level.lstCurve.Take(i).Any(other => CurveFigure.AreOne(other, level.lstCurve[i])))
                return $"curve {i} lies on another one";
        if (!Solves(level))
            return "the finger that follows the hints doesn't solve it";
        if (!IsSure(level))
            return "a finger that wanders a little takes wrong curves";
        return DrawsGoingBack(level) ? "a finger that goes back over its stroke draws others" : null;
    }

    /// <summary>Finds a stroke through a figure. Doubles are laid where they make one possible, one-ways along it.</summary>
    static Candidate? Solve(CurveFigure figure, Random random, bool doubles, bool oneWays, double guess)
    {
        var level = new OneLineCurveLevelData { lstCurve = figure.Curves.ConvertAll(c => c with { }) };
        var odd = Odd(level);

        if (doubles)
        {
            // A double counts twice at both its ends: laid between odd points it makes them even.
            foreach (var c in level.lstCurve.OrderBy(_ => random.Next()))
                if (odd.Count > 2 && odd.Contains(c.point1) && odd.Contains(c.point2))
                {
                    c.isDoubleLink = true;
                    odd = Odd(level);
                }
            if (!level.lstCurve.Exists(c => c.isDoubleLink))
            {
                level.lstCurve[random.Next(level.lstCurve.Count)].isDoubleLink = true;
                odd = Odd(level);
            }
        }
        else if (!figure.IsThing)
            // An ornament is still one when it has lost the curves that are in the way of a stroke.
            foreach (var c in level.lstCurve.OrderBy(_ => random.Next()).ToList())
                if (odd.Count > 2 && odd.Contains(c.point1) && odd.Contains(c.point2))
                {
                    level.lstCurve.Remove(c);
                    odd = Odd(level);
                }

        var start = odd.FirstOrDefault(level.lstCurve[random.Next(level.lstCurve.Count)].point1);
        if (odd.Count > 2 || Stroke(level, start, random) is not { } tips)
            return null;
        level.lstTip = tips;
        if (oneWays)
            LayOneWays(level, random);
        return new(level, figure, CarelessCurveStroke.Luck(level, guess));
    }

    static List<Vector2d> Odd(OneLineCurveLevelData level) =>
        [.. level.lstCurve.SelectMany(c => c.isDoubleLink ? [] : new[] { c.point1, c.point2 }).GroupBy(p => p)
            .Where(g => g.Count() % 2 == 1).Select(g => g.Key)];

    /// <summary>One stroke over everything: walks until it is stuck, then joins in the rounds that were left out.</summary>
    static List<OneLineCurveTipData>? Stroke(OneLineCurveLevelData level, Vector2d start, Random random)
    {
        var left = level.lstCurve.SelectMany((c, i) => Enumerable.Repeat(i, c.isDoubleLink ? 2 : 1)).OrderBy(_ => random.Next()).ToList();
        var (way, done) = (new Stack<(Vector2d At, OneLineCurveTipData? Pass)>([(start, null)]), new List<OneLineCurveTipData>());
        while (way.Count > 0)
        {
            var (at, pass) = way.Peek();
            var next = left.FindIndex(i => level.lstCurve[i].point1 == at || level.lstCurve[i].point2 == at);
            if (next < 0)
            {
                way.Pop();
                if (pass != null)
                    done.Add(pass);
                continue;
            }
            var curve = level.lstCurve[left[next]];
            var isReverse = curve.point1 != at;
            way.Push((isReverse ? curve.point1 : curve.point2, new() { curveIndex = left[next], isReverse = isReverse }));
            left.RemoveAt(next);
        }
        done.Reverse();
        return left.Count == 0 ? done : null;
    }

    static void LayOneWays(OneLineCurveLevelData level, Random random)
    {
        var plain = level.lstTip.Where(t => !level.lstCurve[t.curveIndex].isDoubleLink).OrderBy(_ => random.Next()).ToList();
        foreach (var tip in plain.Take(Math.Max(1, plain.Count / (2 + random.Next(3)))))
        {
            var c = level.lstCurve[tip.curveIndex];
            if (tip.isReverse)
                (c.point1, c.point2, c.controlPoint1, c.controlPoint2) = (c.point2, c.point1, c.controlPoint2, c.controlPoint1);
            c.isOneWay = true;
            tip.isReverse = false;
        }
    }

    /// <summary>Fingers that wander a little nearly always draw what they mean.</summary>
    static bool IsSure(OneLineCurveLevelData level) =>
        Enumerable.Range(0, Wanderers).Count(finger => Solves(level, new Random(finger))) >= LeastRight;

    /// <summary>Draws with a finger along every pass of the solution, through the rules of the game.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="wander">Leads the finger astray, each half curve another way.</param>
    static bool Solves(OneLineCurveLevelData level, Random? wander = null)
    {
        var (model, stroke) = Begin(level);
        var completed = 0;
        stroke.Completed += () => completed++;
        Follow(model, stroke, level.lstTip.Select(tip => (tip.curveIndex, tip.isReverse)), wander);
        return completed == 1;
    }

    /// <summary>From wherever a finger goes back over the solution's stroke, it draws something new.</summary>
    static bool DrawsGoingBack(OneLineCurveLevelData level)
    {
        for (var count = 1; count < level.lstTip.Count; count++)
        {
            var (model, stroke) = Begin(level);
            var drawn = level.lstTip.Take(count).Select(tip => (tip.curveIndex, tip.isReverse)).ToList();
            Follow(model, stroke, drawn);
            // Back over a double's first pass is its second one.
            Follow(model, stroke, drawn.AsEnumerable().Reverse().TakeWhile(pass => model.CheckCurveDrawComplete(pass.curveIndex))
                .Select(pass => (pass.curveIndex, !pass.isReverse)).ToList());
            if (model.lstDrawModel.Count != count)
                return true;
        }
        return false;
    }

    static (OneLineCurveModel, OneLineCurveStroke) Begin(OneLineCurveLevelData level)
    {
        var model = new OneLineCurveModel { levelData = level };
        model.Init();
        var stroke = new OneLineCurveStroke(model, () => 0);
        stroke.OnTouchBegin(model.lstAllPoint[model.StartOf(level.lstTip[0].curveIndex, level.lstTip[0].isReverse)]);
        return (model, stroke);
    }

    /// <summary>Leads the finger along these curves.</summary>
    static void Follow(OneLineCurveModel model, OneLineCurveStroke stroke, IEnumerable<(int Curve, bool IsReverse)> passes,
        Random? wander = null)
    {
        const int steps = 20;
        var (from, to) = (default(Vector2d), default(Vector2d));
        foreach (var (curve, isReverse) in passes)
            for (var i = 0; i <= steps; i++)
            {
                if (i % (steps / 2) == 0 && wander != null)
                    (from, to) = (to, CurveWeave.On(wander.Next(360), Wander));
                stroke.OnTouchMove(model.GetPosition(curve, isReverse ? 1 - (double)i / steps : (double)i / steps)
                    + from + (to - from) * (i % (steps / 2) / (steps / 2.0)));
            }
    }
}
