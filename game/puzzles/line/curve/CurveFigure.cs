namespace Parlour;

/// <summary>A figure of curves that is still being put together, and the measures that make it fit to play.</summary>
sealed class CurveFigure(string family)
{
    const double Same = 1e-6;
    /// How much longer than another a curve may be that it meets.
    const double MostLonger = 2.9;
    const double Shortest = 0.7;
    /// Curves are drawn 0.26 wide: nearer to each other than this, two look like one.
    const double LeastBetween = 0.32;

    /// <summary>What kind of figure it is, so that neighbouring stages can differ.</summary>
    public string Family => family;
    /// <summary>A thing that the player knows, not an ornament.</summary>
    public bool IsThing => !family.Any(char.IsDigit);
    public readonly List<OneLineCurveCurveData> Curves = [];

    static Vector2d Round(Vector2d p) => new(Math.Round(p.x, 4), Math.Round(p.y, 4));

    public CurveFigure AddBezier(Vector2d from, Vector2d one, Vector2d two, Vector2d to, bool isBezier = true)
    {
        Curves.Add(new() { point1 = from, point2 = to, controlPoint1 = one, controlPoint2 = two, isBezier = isBezier });
        return this;
    }

    /// <summary>Brings the figure to the size of the board, and points that should be one to exactly the same place.</summary>
    public void Fit(double width, double height)
    {
        var reach = Curves.SelectMany(c => Enumerable.Range(0, 13).Select(i => Shape(c).GetPosition(i / 12.0))).ToList();
        var (left, right, low, high) = (reach.Min(p => p.x), reach.Max(p => p.x), reach.Min(p => p.y), reach.Max(p => p.y));
        var scale = Math.Min(width / (right - left), height / (high - low));
        var middle = new Vector2d((left + right) / 2, (low + high) / 2);
        Vector2d Place(Vector2d p) => Round((p - middle) * scale);
        var ends = new List<Vector2d>();

        Vector2d End(Vector2d p)
        {
            var placed = Place(p);
            var known = ends.FindIndex(e => e.IsNear(placed, 0.03));
            if (known >= 0)
                return ends[known];
            ends.Add(placed);
            return placed;
        }

        foreach (var c in Curves)
        {
            c.point1 = End(c.point1);
            c.point2 = End(c.point2);
            c.controlPoint1 = c.isBezier ? Place(c.controlPoint1) : default;
            c.controlPoint2 = c.isBezier ? Place(c.controlPoint2) : default;
        }
    }

    /// <summary>Every curve can be reached from every other.</summary>
    public bool IsJoined()
    {
        var reached = new HashSet<Vector2d>(Ends(Curves[0]));
        while (Curves.Find(c => reached.Contains(c.point1) != reached.Contains(c.point2)) is { } next)
            reached.UnionWith(Ends(next));
        return Curves.TrueForAll(c => reached.Contains(c.point1));
    }

    /// <summary>Halves curves that are several times as long as one that they meet: a finger would draw the short one with them.</summary>
    public void Divide()
    {
        if (Curves.Exists(c => Length(c) < Shortest))
            return;
        while (Curves.Find(c => Length(c) > MostLonger * Curves.Where(o => o != c && Ends(o).Intersect(Ends(c)).Any())
            .Min(Length)) is { } longer)
            // Its mirror images are as long, and are halved with it.
            foreach (var curve in Curves.Where(c => Math.Abs(Length(c) - Length(longer)) < 0.02).ToList())
            {
                var (from, to) = (curve.point1, curve.point2);
                var whole = curve.isBezier ? new BezierOutline(from, curve.controlPoint1, curve.controlPoint2, to)
                    : new BezierOutline(from, from, to, to);
                foreach (var half in new[] { whole.Part(0, 0.5), whole.Part(0.5, 1) })
                    AddBezier(half[0], half[1], half[2], half[3], curve.isBezier);
                Curves.Remove(curve);
            }
    }

    static double Length(OneLineCurveCurveData curve) => Shape(curve).Length;
    static Vector2d[] Ends(OneLineCurveCurveData curve) => [curve.point1, curve.point2];

    /// <summary>The figure fills the board: a thin column of small curves is tiresome to draw.</summary>
    public bool IsBroad()
    {
        var points = Curves.SelectMany(c => Enumerable.Range(0, 9).Select(i => Shape(c).GetPosition(i / 8.0))).ToList();
        return points.Max(p => p.x) - points.Min(p => p.x) > 2.4 && points.Max(p => p.y) - points.Min(p => p.y) > 2.4;
    }

    public static ParametricCurve Shape(OneLineCurveCurveData c) =>
        c.isBezier ? new BezierCurve2d(c.point1, c.controlPoint1, c.controlPoint2, c.point2) : new Segment2d(c.point1, c.point2);

    /// <summary>
    /// Every curve can be told from its neighbours by a finger: they leave a point at clearly different angles, don't come too
    /// near to each other or to foreign points, and none is several times as long as one it meets.
    /// </summary>
    public bool IsClear()
    {
        var shapes = Curves.ConvertAll(Shape);
        var points = Curves.SelectMany(Ends).Distinct().ToList();
        for (var i = 0; i < points.Count; i++)
            for (var j = 0; j < i; j++)
                if (Vector2d.DistanceSquared(points[i], points[j]) < 0.8 * 0.8)
                    return false;

        for (var i = 0; i < Curves.Count; i++)
        {
            if (Curves[i].point1 == Curves[i].point2 || shapes[i].Length < Shortest)
                return false;
            if (points.Exists(p => p != Curves[i].point1 && p != Curves[i].point2
                && Math.Sqrt(shapes[i].GetDistanceSquared(p, out _)) < 0.36))
                return false;
            for (var j = 0; j < i; j++)
                if (!AreApart(i, j, shapes))
                    return false;
        }

        return true;
    }

    bool AreApart(int i, int j, List<ParametricCurve> shapes)
    {
        var (a, b) = (Curves[i], Curves[j]);
        var common = Ends(a).Intersect(Ends(b)).ToList();
        if (common.Count > 0 && Math.Max(shapes[i].Length, shapes[j].Length) > MostLonger * Math.Min(shapes[i].Length, shapes[j].Length))
            return false;

        foreach (var point in common)
            if (Vector2d.Dot(Away(a, shapes[i], point), Away(b, shapes[j], point)) > Math.Cos(21 * Math.PI / 180))
                return false;

        if (AreOne(a, b))
            return false;

        // Near a common point they may touch; elsewhere a finger's width stays between them.
        for (var k = 1; k < 24; k++)
        {
            var at = shapes[i].GetPosition(k / 24.0);
            if (!common.Exists(p => Vector2d.DistanceSquared(p, at) < 0.75 * 0.75) && shapes[j].GetDistanceSquared(at, out _) < 0.3 * 0.3)
                return false;
        }

        return true;
    }

    /// <summary>Both join the same points, so near to each other that nobody can tell them apart.</summary>
    public static bool AreOne(OneLineCurveCurveData a, OneLineCurveCurveData b) =>
        Ends(a).Intersect(Ends(b)).Count() == 2
            && Shape(a).GetDistanceSquared(Shape(b).GetPosition(0.5), out _) < LeastBetween * LeastBetween;

    static Vector2d Away(OneLineCurveCurveData curve, ParametricCurve shape, Vector2d point) =>
        curve.point1.IsNear(point, Same) ? shape.GetTangent(0.02) : shape.GetTangent(0.98) * -1;

    /// <summary>Figures of the same kind are one ornament in slightly other measures.</summary>
    public string Kind() => $"{family} {string.Join(' ', Curves.SelectMany(Ends).GroupBy(p => p).Select(g => g.Count()).Order())}";

    /// <summary>
    /// The same for all figures whose points are joined alike, wherever they lie and however they are dashed: they are one to the player.
    /// Every point is told by what it is joined to, and that again by its own joins, until all that differ have been told apart.
    /// </summary>
    public static string Joins(IReadOnlyCollection<OneLineCurveCurveData> curves)
    {
        var names = curves.SelectMany(Ends).Distinct().ToDictionary(p => p, _ => 0);
        while (true)
        {
            var told = names.ToDictionary(p => p.Key, p => $"{p.Value}:" + string.Join(',', curves.Where(c => Ends(c).Contains(p.Key))
                .GroupBy(c => c.point1 == p.Key ? c.point2 : c.point1).Select(c => $"{names[c.Key]}x{c.Count()}")
                .Order(StringComparer.Ordinal)));
            var order = told.Values.Distinct().Order(StringComparer.Ordinal).ToList();
            if (order.Count == names.Values.Distinct().Count())
                return string.Join(';', told.Values.Order(StringComparer.Ordinal));
            foreach (var (point, name) in told)
                names[point] = order.IndexOf(name);
        }
    }

    /// <summary>
    /// At least half of the curves have another one between the same two points. Who goes there comes back, so there is nothing to decide.
    /// </summary>
    public static bool IsLeafy(IReadOnlyCollection<OneLineCurveCurveData> curves) =>
        curves.Count(c => curves.Any(other => other != c && Ends(other).Intersect(Ends(c)).Count() == 2)) * 2 >= curves.Count;

    /// <summary>The least distance between two points: the more, the better to play.</summary>
    public double Room()
    {
        var points = Curves.SelectMany(Ends).Distinct().ToList();
        return points.Min(p => points.Where(q => q != p).Min(q => (p - q).Length));
    }
}
