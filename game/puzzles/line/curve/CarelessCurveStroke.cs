namespace Parlour;

/// <summary>
/// Somebody who begins anywhere and goes on anyhow. The more seldom that completes a figure, the more there is to find out.
/// </summary>
/// <remarks>All such strokes are counted, not drawn at random: what is left from a point is the same however it was reached.</remarks>
public sealed class CarelessCurveStroke
{
    /// Bits that hold how often a curve is still to be drawn. So there is room for 32 curves.
    const int Bits = 2;

    readonly List<(int Curve, int To)>[] ways;
    readonly Dictionary<(int At, ulong Left), double> known = [];

    CarelessCurveStroke(OneLineCurveLevelData level, List<Vector2d> points)
    {
        ways = [.. points.Select(_ => new List<(int, int)>())];
        foreach (var (i, curve) in level.lstCurve.Index())
        {
            var (from, to) = (points.IndexOf(curve.point1), points.IndexOf(curve.point2));
            ways[from].Add((i, to));
            if (!curve.isOneWay)
                ways[to].Add((i, from));
        }
    }

    /// <summary>The share of all careless strokes that complete the figure.</summary>
    public static double Luck(OneLineCurveLevelData level)
    {
        var passes = level.lstCurve.SelectMany(c => Enumerable.Repeat(c, c.isDoubleLink ? 2 : 1)).ToList();
        var ends = passes.SelectMany(c => new[] { c.point1, c.point2 }).CountBy(p => p).ToList();
        var careless = new CarelessCurveStroke(level, ends.ConvertAll(end => end.Key));
        var all = level.lstCurve.Index().Aggregate(0UL, (all, c) => all | (c.Item.isDoubleLink ? 2UL : 1) << c.Index * Bits);
        // What comes to a point leaves it again, but for the first and the last: from the others no stroke succeeds.
        var hasOdd = ends.Exists(end => end.Value % 2 == 1);
        return ends.Index().Where(end => !hasOdd || end.Item.Value % 2 == 1).Sum(end => careless.Luck(end.Index, all)) / ends.Count;
    }

    double Luck(int at, ulong left)
    {
        if (left == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;
        var count = 0;
        foreach (var (curve, to) in ways[at])
            if ((left >> curve * Bits & 3) != 0)
            {
                count++;
                luck += Luck(to, left - (1UL << curve * Bits));
            }
        return known[(at, left)] = luck / Math.Max(1, count);
    }
}
