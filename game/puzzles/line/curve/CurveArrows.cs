namespace Parlour;

/// <summary>
/// Lays arrows on the figures of a mode, and gives each the stage for which it can ask enough. Without arrows whoever knows the rule of
/// thumb draws any figure at the first try.
/// </summary>
/// <param name="tries">How many tries the first stage should cost a <see cref="KnowingStroke"/>, and the last.</param>
/// <param name="stages">How many stages there are.</param>
sealed class CurveArrows((double First, double Last) tries, int stages)
{
    /// So many times arrows are laid on each figure.
    const int Ways = 200;

    /// What costs so many times more or less than its stage should is as good as what costs just that, and what is farther off is a fault.
    const double Near = 1.04, Far = 1.35;

    /// Among equals a figure stays near to where it was: so little does each stage count that it moves.
    const double Drift = 0.0005;

    /// An arrowhead must be seen whole: so far it stays from points and from other ones.
    const double Room = 0.45;

    /// <param name="Level">A figure with its arrows.</param>
    /// <param name="IsFit">A finger can draw it. That takes long to see, so only the best are looked at.</param>
    sealed record Way(OneLineCurveLevelData Level, Lazy<bool> IsFit)
    {
        public double Tries { get; } = Cost(new(Level.ToFigure()));

        /// What <see cref="KnowingStroke.Tries"/> tells, but for the last digit. Among ways that cost the same that digit has chosen the
        /// stages that players know.
        static double Cost(KnowingStroke stroke) =>
            stroke.Luck is [var one, var other] ? (4 - one - other) / 2 / (one + other - one * other) : stroke.Tries;
    }

    /// <summary>The figures in the order of what they ask with their arrows.</summary>
    /// <param name="figures">The same in the order of what they ask by themselves.</param>
    /// <param name="isLastGiven">The last one stays the last.</param>
    /// <param name="isFit">Whether a finger can draw a stage.</param>
    public List<OneLineCurveLevelData> Arrange(List<OneLineCurveLevelData> figures, bool isLastGiven,
        Predicate<OneLineCurveLevelData> isFit)
    {
        var first = Opener(figures);
        var looks = figures.ConvertAll(figure => new CurveLook(figure.lstCurve));
        var areLike = Table((one, other) => looks[one].IsLike(looks[other], CurveLook.NeighboursApart));
        var ways = ParallelEnumerable.Range(0, stages * Ways).AsOrdered()
            .Select(i => (Figure: i / Ways, Level: Lay(figures[i / Ways], i / Ways != first, new Random(i))))
            .Select(way => (way.Figure, Way: new Way(way.Level, new(() => isFit(way.Level))))).ToLookup(way => way.Figure, way => way.Way);
        var nearest = Table((figure, stage) => ways[figure].OrderBy(way => Off(stage, way.Tries)).First(way => way.IsFit.Value));

        // Some figures never cost more than a try and a half, whatever the arrows. So each goes where it does best, until none moves.
        List<int> order = [first, .. Enumerable.Range(0, stages).Where(figure => figure != first)];
        var free = isLastGiven ? stages - 1 : stages;
        for (var (before, now) = (double.MaxValue, Cost()); now < before;)
        {
            before = now;
            for (var i = 1; i < free; i++)
                for (var j = 1; j < free; j++)
                {
                    Move(i, j);
                    if (Cost() is var changed && changed < now)
                        now = changed;
                    else
                        Move(j, i);
                }
        }
        return [.. order.Select((figure, stage) => nearest[figure][stage].Level)];

        void Move(int from, int to)
        {
            var figure = order[from];
            order.RemoveAt(from);
            order.Insert(to, figure);
        }

        // Neighbours that look alike count more than all else.
        double Cost() => order.Select((figure, stage) => Math.Pow(Math.Max(Near, Off(stage, nearest[figure][stage].Tries)) - 1, 2)
            + Math.Abs(figure - stage) * Drift + (stage > 0 && areLike[figure][order[stage - 1]] ? stages : 0)).Sum();

        T[][] Table<T>(Func<int, int, T> of) => [.. Enumerable.Range(0, stages).AsParallel().AsOrdered()
            .Select(row => Enumerable.Range(0, stages).Select(column => of(row, column)).ToArray())];
    }

    /// <summary>What keeps a stage, counted from 0, from its place, or null.</summary>
    public string? Fault(int stage, OneLineCurveLevelData level) =>
        new KnowingStroke(level.ToFigure()).Tries is var cost && Off(stage, cost) > Far
            ? $"it costs {cost:0.0} tries instead of {Goal(stage):0.0}" : null;

    double Goal(int stage) => tries.First * Math.Pow(tries.Last / tries.First, stage / (stages - 1.0));

    /// <summary>How many times more or less than it should a stage costs.</summary>
    double Off(int stage, double cost) => Math.Max(cost / Goal(stage), Goal(stage) / cost);

    /// <summary>
    /// The smallest figure that needs no doubles: where arrows are new, nothing else should be, and no mode begins with a tangle.
    /// </summary>
    static int Opener(List<OneLineCurveLevelData> figures) => Enumerable.Range(0, figures.Count)
        .Where(i => CurveSolution.Odd(Plain(figures[i], hasDoubles: false)).Count <= 2).MinBy(i => figures[i].lstCurve.Count);

    static OneLineCurveLevelData Plain(OneLineCurveLevelData figure, bool hasDoubles) =>
        new() { lstCurve = figure.lstCurve.ConvertAll(c => c with { isOneWay = false, isDoubleLink = c.isDoubleLink && hasDoubles }) };

    static OneLineCurveLevelData Lay(OneLineCurveLevelData figure, bool hasDoubles, Random random)
    {
        var level = Plain(figure, hasDoubles);
        var ends = CurveSolution.Odd(level) is { Count: > 0 } odd ? odd : level.lstCurve.ConvertAll(c => c.point1);
        level.lstTip = CurveSolution.Find(level, ends[random.Next(ends.Count)], random)!;
        Lay(level, random);
        return level;
    }

    /// <summary>Lays some arrows along the solution.</summary>
    public static void Lay(OneLineCurveLevelData level, Random random)
    {
        var plain = level.lstTip.Where(t => !level.lstCurve[t.curveIndex].isDoubleLink).OrderBy(_ => random.Next()).ToList();
        var (most, arrows) = (Math.Max(1, plain.Count / (2 + random.Next(3))), new List<OneLineCurveCurveData>());
        foreach (var tip in plain)
        {
            var c = level.lstCurve[tip.curveIndex];
            if (arrows.Count == most || !HaveRoom(c, level, arrows))
                continue;
            if (tip.isReverse)
                (c.point1, c.point2, c.controlPoint1, c.controlPoint2) = (c.point2, c.point1, c.controlPoint2, c.controlPoint1);
            c.isOneWay = true;
            tip.isReverse = false;
            arrows.Add(c);
        }
    }

    /// <summary>An arrowhead in the middle of this curve would cover neither a point nor one of these others.</summary>
    public static bool HaveRoom(OneLineCurveCurveData curve, OneLineCurveLevelData level, List<OneLineCurveCurveData> arrows)
    {
        var at = Middle(curve);
        return level.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).Concat(arrows.Where(c => c != curve).Select(Middle))
            .All(other => Vector2d.DistanceSquared(at, other) >= Room * Room);

        static Vector2d Middle(OneLineCurveCurveData c) => CurveFigure.Shape(c).GetPosition(0.5);
    }
}
