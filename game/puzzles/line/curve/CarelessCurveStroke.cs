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
    /// The share of points from which a stroke can succeed, and that of strokes from there which do.
    readonly double rightStarts, fromRight;
    readonly List<(int Curve, int To)>[] ways;
    readonly List<int>[] curves;
    /// The bits of all curves that lead away from each point.
    readonly ulong[] leaving;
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
        leaving = Array.ConvertAll(ways, from => from.Aggregate(0UL, (bits, way) => bits | 3UL << way.Curve * Bits));

        // What comes to a point leaves it again, but for the first and the last: from the others no stroke succeeds.
        var odd = Enumerable.Range(0, points.Count).Where(point => Count(point, all) % 2 == 1).ToList();
        var starts = odd.Count > 0 ? odd : [.. Enumerable.Range(0, points.Count)];
        rightStarts = (double)starts.Count / points.Count;
        fromRight = starts.Average(point => Luck(point, all));
    }

    /// <summary>How often the figure is completed.</summary>
    /// <param name="guess">How much the guess where to begin counts: 1 is all of it, 0 nothing.</param>
    public double Luck(double guess) => fromRight * Math.Pow(rightStarts, guess);

    double Luck(int at, ulong left)
    {
        if (left == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;

        Span<(int To, ulong Left)> best = stackalloc (int, ulong)[ways[at].Count];
        var (count, lowest) = (0, int.MaxValue);
        foreach (var (curve, to) in ways[at])
        {
            if (Passes(curve, left) == 0)
                continue;
            var next = left - (1UL << curve * Bits);
            if (next != 0 && (next & leaving[to]) == 0)
                continue;
            var grade = toFewest ? Count(to, next) : 0;
            if (grade < lowest)
                (count, lowest) = (0, grade);
            if (grade == lowest)
                best[count++] = (to, next);
        }
        foreach (var (to, next) in best[..count])
            luck += Luck(to, next);
        return known[(at, left)] = luck / Math.Max(1, count);
    }

    static int Passes(int curve, ulong left) => (int)(left >> curve * Bits & 3);

    int Count(int point, ulong left) => curves[point].Sum(curve => Passes(curve, left));
}
