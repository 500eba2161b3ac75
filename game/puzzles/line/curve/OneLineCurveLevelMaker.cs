namespace Parlour;

/// <summary>
/// Makes the figures of Curves: outlines laid over each other, kept where a finger can tell every curve, solved by the game's
/// own rules, and put in order by how often random play succeeds.
/// </summary>
public sealed class OneLineCurveLevelMaker : LevelMaker
{
    const int Plays = 400;

    /// Passes of the longest figure.
    const int Most = 26;

    /// Beyond a mode's last stage.
    const int Never = 99;

    sealed record Candidate(OneLineCurveLevelData Level, CurveFigure Figure, double Share)
    {
        /// <summary>A thing that the player knows, not an ornament.</summary>
        public bool IsThing => !Figure.Family.Any(char.IsDigit);
        /// <summary>The first words of its family tell what an ornament looks like.</summary>
        public string Pattern => string.Join(' ', Figure.Family.Split(' ').Take(2));
        /// <summary>Long figures take longer even where luck would do.</summary>
        public double Difficulty => Level.lstTip.Count * 0.12 - Math.Log10(Math.Max(Share, 0.5 / Plays));
    }

    public override GameName Game => GameName.ONE_LINE_CURVE;
    public override int[] Stages => [40, 40, 40, 40];
    public override string Path(GameMode mode, int stage) => OneLineCurveManager.Path(mode, stage);

    /// The figures that can be played, each ornament in its roomiest measures.
    readonly Lazy<List<CurveFigure>> figures = new(() => [.. CurveMotifs.All().AsParallel().AsOrdered().Select(weave => weave.Make(Most)).OfType<CurveFigure>()
        .GroupBy(figure => figure.Kind()).Select(alike => alike.MaxBy(figure => figure.Room())!).DistinctBy(figure => figure.Look())]);

    public override string[] Make(GameMode mode) => [.. Choose(mode).Select(c => Json.Write(c.Level))];

    List<Candidate> Choose(GameMode mode)
    {
        // Which of the figures each mode takes: fewest and most passes, and from which stage on doubles and one-ways appear.
        var (fewest, most, doubles, oneWays) = mode switch
        {
            GameMode.EASY => (3, 14, Never, Never),
            GameMode.NORMAL => (9, 20, 36, Never),
            GameMode.HARD => (10, 22, 1, Never),
            _ => (12, Most, 20, 1),
        };
        var plain = Candidates(fewest, most, doubles: false, oneWays: false, mode);
        // Without doubles and one-ways a figure is the same puzzle again: such ones come back only when there is no other.
        var known = mode == GameMode.NORMAL ? Choose(GameMode.EASY).ConvertAll(c => c.Figure) : [];
        var doubled = doubles < Never ? Candidates(fewest, most, doubles: true, oneWays: false, mode) : [];
        var directed = oneWays < Never ? Candidates(fewest, most, doubles: false, oneWays: true, mode) : [];
        var both = oneWays < Never ? Candidates(fewest, most, doubles: true, oneWays: true, mode) : [];
        var taken = new List<Candidate>();
        // The very first figure is a circle.
        if (mode == GameMode.EASY)
            taken.Add(plain.Find(c => c.Figure.Family == "circle")!);
        for (var stage = taken.Count + 1; stage <= Stages[(int)mode]; stage++)
        {
            var isDouble = stage >= doubles && (stage == doubles || stage % 2 == 0);
            var pool = oneWays < Never ? isDouble ? both : directed : isDouble ? doubled : plain;
            taken.Add(Next(pool, taken, known, (stage - 1) / (Stages[(int)mode] - 1.0)));
        }
        return taken;
    }

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = Json.Read<OneLineCurveLevelData>(text);
        if (OneLineCurveManager.Fault(level) is { } fault)
            return fault;
        return Solves(level, mode == GameMode.EASY && stage == 1) ? null : "the finger that follows the hints doesn't solve it";
    }

    /// <summary>The candidate at this share of the way from easy to hard, unlike what came just before.</summary>
    static Candidate Next(List<Candidate> pool, List<Candidate> taken, List<CurveFigure> known, double share)
    {
        var free = pool.Where(c => !taken.Exists(t => t.Figure == c.Figure)).ToList();
        var at = share * (free.Count - 1);
        // Things that the player knows are the most welcome; an ornament shouldn't come again and again.
        double Repeats(Candidate c) => taken.TakeLast(4).Count(t => t.Pattern == c.Pattern) * 0.1 + taken.Count(t => t.Pattern == c.Pattern) * 0.03 - (c.IsThing ? 0.1 : 0);
        return free.Select((c, i) => (c, Cost: Math.Abs(i - at) / free.Count + Repeats(c) + (known.Contains(c.Figure) ? 1 : 0))).MinBy(f => f.Cost).c;
    }

    List<Candidate> Candidates(int fewest, int most, bool doubles, bool oneWays, GameMode mode) =>
        [.. figures.Value.Where(figure => figure.Curves.Count > fewest - 3 && figure.Curves.Count <= most).AsParallel().AsOrdered()
            .Select((figure, i) => Solve(figure, new Random(i * 31 + (int)mode * 7 + (doubles ? 3 : 0) + (oneWays ? 5 : 0)), doubles, oneWays))
            .OfType<Candidate>().Where(c => c.Level.lstTip.Count >= fewest && c.Level.lstTip.Count <= most).OrderBy(c => c.Difficulty)];

    /// <summary>Finds a stroke through a figure. Doubles are laid where they make one possible, one-ways along it.</summary>
    static Candidate? Solve(CurveFigure figure, Random random, bool doubles, bool oneWays)
    {
        var level = new OneLineCurveLevelData { lstCurve = figure.Curves.ConvertAll(c => c with { }) };
        var odd = Odd(level);
        if (doubles)
        {
            // A double counts twice at both its ends: laid between odd points it makes them even.
            for (var i = 0; i < level.lstCurve.Count && odd.Count > 2; i++)
                if (level.lstCurve[i] is var c && odd.Contains(c.point1) && odd.Contains(c.point2))
                {
                    c.isDoubleLink = true;
                    odd = Odd(level);
                }
            if (odd.Count == 0 && !level.lstCurve.Exists(c => c.isDoubleLink))
            {
                level.lstCurve[random.Next(level.lstCurve.Count)].isDoubleLink = true;
                odd = Odd(level);
            }
            if (!level.lstCurve.Exists(c => c.isDoubleLink))
                return null;
        }
        if (odd.Count > 2 || Stroke(level, odd.FirstOrDefault(level.lstCurve[random.Next(level.lstCurve.Count)].point1), random) is not { } tips)
            return null;
        level.lstTip = tips;
        if (oneWays)
            LayOneWays(level, random);
        return Solves(level, false) ? new(level, figure, Luck(level, random)) : null;
    }

    static List<Vector2d> Odd(OneLineCurveLevelData level) =>
        [.. level.lstCurve.SelectMany(c => c.isDoubleLink ? [] : new[] { c.point1, c.point2 }).GroupBy(p => p).Where(g => g.Count() % 2 == 1).Select(g => g.Key)];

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

    /// <summary>The share of random strokes from the solution's start that solve the stage.</summary>
    static double Luck(OneLineCurveLevelData level, Random random)
    {
        var model = new OneLineCurveModel { levelData = level };
        var solved = 0;
        for (var play = 0; play < Plays; play++)
        {
            model.Init(false);
            model.currStartPoint = model.StartOf(level.lstTip[0].curveIndex, level.lstTip[0].isReverse);
            while (model.GetLinkedCanDrawCurveList(model.currStartPoint) is { Count: > 0 } passes)
            {
                var pass = passes[random.Next(passes.Count)];
                model.AddDrawCurve(pass.curveIndex, pass.isReverse, false, 0);
                model.currStartPoint = model.EndOf(pass.curveIndex, pass.isReverse);
            }
            solved += model.CheckComplete() ? 1 : 0;
        }
        return (double)solved / Plays;
    }

    /// <summary>Draws with a finger along every pass of the solution, through the rules of the game.</summary>
    static bool Solves(OneLineCurveLevelData level, bool isGuide)
    {
        var model = new OneLineCurveModel { levelData = level };
        model.Init(isGuide);
        var stroke = new OneLineCurveStroke(model, () => 0);
        var completed = 0;
        stroke.Completed += () => completed++;
        var isFirst = true;
        foreach (var tip in level.lstTip)
            for (var i = 0; i <= 20; i++)
            {
                var at = model.GetPosition(tip.curveIndex, tip.isReverse ? 1 - i / 20.0 : i / 20.0);
                if (isFirst)
                    stroke.OnTouchBegin(at);
                else
                    stroke.OnTouchMove(at);
                isFirst = false;
            }
        return completed == 1;
    }
}
