namespace Parlour;

/// <summary>
/// All strokes of a player who chooses at random among the ways that look good to him. They are counted, not drawn: what is left from a
/// point is the same however it was reached.
/// </summary>
public abstract class CurveStrokes
{
    /// Bits that hold how often a curve is still to be drawn. So there is room for 32 curves.
    const int Bits = 2;

    readonly List<int>[] curves;
    readonly ulong all;
    readonly Dictionary<(int At, ulong Left), double> known = [];

    protected CurveStrokes(OneLineCurveLevelData level)
    {
        var points = level.lstCurve.SelectMany(c => new[] { c.point1, c.point2 }).Distinct().ToList();
        Ways = [.. points.Select(_ => new List<(int, int)>())];
        curves = [.. points.Select(_ => new List<int>())];
        foreach (var (i, curve) in level.lstCurve.Index())
        {
            var (from, to) = (points.IndexOf(curve.point1), points.IndexOf(curve.point2));
            Ways[from].Add((i, to));
            if (!curve.isOneWay)
                Ways[to].Add((i, from));
            curves[from].Add(i);
            curves[to].Add(i);
            all |= (curve.isDoubleLink ? 2UL : 1) << i * Bits;
        }

        // What comes to a point leaves it again, but for the first and the last: from the others no stroke succeeds.
        var odd = Enumerable.Range(0, points.Count).Where(point => Count(point, all) % 2 == 1).ToList();
        Starts = odd.Count > 0 ? odd : [.. Enumerable.Range(0, points.Count)];
    }

    /// <summary>The curves that lead away from each point, and where to.</summary>
    protected List<(int Curve, int To)>[] Ways { get; }

    /// <summary>The points from which a stroke can succeed.</summary>
    protected List<int> Starts { get; }

    /// <summary>The bits of a curve.</summary>
    protected static ulong Passes(int curve) => 3UL << curve * Bits;

    /// <summary>How many passes are left at a point.</summary>
    protected int Count(int point, ulong left) => curves[point].Sum(curve => (int)(left >> curve * Bits & 3));

    /// <summary>From this point it looks as if one could go on.</summary>
    /// <param name="to">The next point.</param>
    /// <param name="left">The curves that are left there, never none.</param>
    protected abstract bool LeadsOn(int to, ulong left);

    /// <summary>The lower, the better a next point looks.</summary>
    protected virtual int Grade(int to, ulong left) => 0;

    /// <summary>The share of strokes from a point that complete the figure.</summary>
    protected double LuckFrom(int start) => Luck(start, all);

    double Luck(int at, ulong left)
    {
        if (left == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;

        Span<(int To, ulong Left)> best = stackalloc (int, ulong)[Ways[at].Count];
        var (count, lowest) = (0, int.MaxValue);
        foreach (var (curve, to) in Ways[at])
        {
            if ((left & Passes(curve)) == 0)
                continue;
            var next = left - (1UL << curve * Bits);
            if (next != 0 && !LeadsOn(to, next))
                continue;
            var grade = Grade(to, next);
            if (grade < lowest)
                (count, lowest) = (0, grade);
            if (grade == lowest)
                best[count++] = (to, next);
        }
        foreach (var (to, next) in best[..count])
            luck += Luck(to, next);
        return known[(at, left)] = luck / Math.Max(1, count);
    }
}
