namespace Parlour;

/// <summary>
/// Two players who never look farther than the next point, but who don't go where no curve leads on. One goes on anyhow, the other to
/// where the fewest curves are left. The more seldom they complete a figure, the more there is to find out.
/// </summary>
/// <remarks>All their strokes are counted, not drawn at random: what is left from a point is the same however it was reached.</remarks>
public sealed class CarelessCurveStroke
{
    /// Bits that hold how often a curve is still to be drawn. So there is room for 32 curves.
    const int Bits = 2;

    readonly bool toFewest;
    readonly List<(int Curve, int To)>[] ways;
    readonly List<int>[] curves;
    readonly Dictionary<(int At, ulong Left), double> known = [];

    /// <param name="level">The stage.</param>
    /// <param name="toFewest">Goes to a point with the fewest curves left, else anywhere.</param>
    public CarelessCurveStroke(OneLineCurveLevelData level, bool toFewest)
    {
        this.toFewest = toFewest;
        var points = level.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).Distinct().ToList();
        ways = [.. points.Select(_ => new List<(int, int)>())];
        curves = [.. points.Select(_ => new List<int>())];
        var all = 0UL;
        foreach (var (i, curve) in level.lstCurve.Index())
        {
            var (from, to) = (points.IndexOf(curve.point1), points.IndexOf(curve.point2));
            ways[from].Add((i, to));
            if (!curve.isOneWay)
                ways[to].Add((i, from));
            curves[from].Add(i);
            curves[to].Add(i);
            all |= (curve.isDoubleLink ? 2UL : 1) << i * Bits;
        }

        // What comes to a point leaves it again, but for the first and the last: from the others no stroke succeeds.
        var odd = Enumerable.Range(0, points.Count).Where(point => Count(point, all) % 2 == 1).ToList();
        var starts = odd.Count > 0 ? odd : [.. Enumerable.Range(0, points.Count)];
        RightStarts = (double)starts.Count / points.Count;
        FromRight = starts.Average(point => Luck(point, all));
    }

    /// <summary>The share of points from which a stroke can succeed.</summary>
    double RightStarts { get; }

    /// <summary>The share of strokes that complete the figure, of those that begin at such a point.</summary>
    public double FromRight { get; }

    /// <summary>The same of those that begin at any point.</summary>
    public double FromAnywhere => FromRight * RightStarts;

    /// <summary>How often a figure is completed, on average of both players.</summary>
    /// <param name="level">The stage.</param>
    /// <param name="guess">How much the guess where to begin counts: 1 is all of it, 0 nothing.</param>
    public static double Luck(OneLineCurveLevelData level, double guess) => new[] { false, true }
        .Select(toFewest => new CarelessCurveStroke(level, toFewest)).Average(s => s.FromRight * Math.Pow(s.RightStarts, guess));

    double Luck(int at, ulong left)
    {
        if (left == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;
        var next = ways[at].Where(way => Passes(way.Curve, left) > 0).Select(way => (way.To, Left: left - (1UL << way.Curve * Bits)))
            .Where(next => next.Left == 0 || ways[next.To].Exists(way => Passes(way.Curve, next.Left) > 0)).ToList();
        if (toFewest && next.Count > 0)
        {
            var fewest = next.Min(next => Count(next.To, next.Left));
            next.RemoveAll(next => Count(next.To, next.Left) > fewest);
        }
        return known[(at, left)] = next.Select(next => Luck(next.To, next.Left)).DefaultIfEmpty().Average();
    }

    static int Passes(int curve, ulong left) => (int)(left >> curve * Bits & 3);

    int Count(int point, ulong left) => curves[point].Sum(curve => Passes(curve, left));
}
