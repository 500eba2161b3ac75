namespace Parlour.OneLine;

/// <summary>Points and undirected edges that become a stage: the shape only, before any rule is laid on it.</summary>
/// <param name="kind">The thing that it shows, or "net" or "ring".</param>
sealed class Figure(string kind)
{
    public string Kind => kind;
    public bool IsThing => kind is not ("net" or "ring");
    public readonly List<Vector2d> Points = [];
    public readonly List<(int A, int B)> Edges = [];

    /// <summary>Reads a line "name; x,y x,y …; a-b-c a-d …": points with y down, and edges as ways from point to point.</summary>
    public static Figure Read(string line)
    {
        if (line.Split(';') is not [var name, var points, var edges])
            throw new FormatException($"\"{line}\" is no figure.");
        var figure = new Figure(name);
        foreach (var point in points.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            figure.Points.Add(Numbers(point, ',') is [var x, var y] ? new(x, -y) : throw new FormatException($"\"{point}\" is no point."));
        foreach (var way in edges.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(way => Numbers(way, '-')))
            for (var i = 1; i < way.Length; i++)
                figure.Add((int)way[i - 1], (int)way[i]);
        return figure;

        static double[] Numbers(string text, char between) =>
            [.. text.Split(between).Select(number => double.Parse(number, System.Globalization.CultureInfo.InvariantCulture))];
    }

    public void Add(int a, int b)
    {
        if (a != b && !Edges.Contains((Math.Min(a, b), Math.Max(a, b))))
            Edges.Add((Math.Min(a, b), Math.Max(a, b)));
    }

    public int Degree(int point) => Edges.Count(e => e.A == point || e.B == point);

    /// <summary>Drops points without edges, and brings the figure to the size of the board.</summary>
    public void Fit()
    {
        for (var i = Points.Count - 1; i >= 0; i--)
            if (Degree(i) == 0)
            {
                Points.RemoveAt(i);
                for (var e = 0; e < Edges.Count; e++)
                    Edges[e] = (Edges[e].A - (Edges[e].A > i ? 1 : 0), Edges[e].B - (Edges[e].B > i ? 1 : 0));
            }

        if (Points.Count < 2)
            return;
        var (left, right, low, high) = (Points.Min(p => p.x), Points.Max(p => p.x), Points.Min(p => p.y), Points.Max(p => p.y));
        var scale = Math.Min(Math.Min(5.0 / Math.Max(right - left, 0.1), 6.6 / Math.Max(high - low, 0.1)), 2.4);

        for (var i = 0; i < Points.Count; i++)
            Points[i] = new(Math.Round((Points[i].x - (left + right) / 2) * scale, 3),
                Math.Round((Points[i].y - (low + high) / 2) * scale, 3));
    }

    /// <summary>One piece, with room for a finger between points, edges and foreign points, and no crossings.</summary>
    public bool IsClear()
    {
        // Fewer edges than points make a chain, which is soon drawn and soon forgotten.
        if (Points.Count < 3 || Edges.Count < Points.Count || !IsConnected())
            return false;

        for (var i = 0; i < Points.Count; i++)
            for (var j = 0; j < i; j++)
                if (Vector2d.DistanceSquared(Points[i], Points[j]) < 1)
                    return false;

        foreach (var (a, b) in Edges)
        {
            var line = new Segment2d(Points[a], Points[b]);
            for (var p = 0; p < Points.Count; p++)
                if (p != a && p != b && line.GetDistanceSquared(Points[p], out _) < 0.6 * 0.6)
                    return false;
            foreach (var (c, d) in Edges)
                if (c != a && c != b && d != a && d != b && Cross(Points[a], Points[b], Points[c], Points[d]))
                    return false;
        }

        return true;
    }

    /// <summary>The left half mirrors the right one.</summary>
    public bool IsSymmetric()
    {
        int Mirror(int p) => Points.FindIndex(q => q.IsNear(new(-Points[p].x, Points[p].y), 0.01));
        return Edges.TrueForAll(e => (Mirror(e.A), Mirror(e.B)) is var (a, b) && a >= 0 && b >= 0
            && Edges.Contains((Math.Min(a, b), Math.Max(a, b))));
    }

    /// <summary>Laid over each other, the two hardly differ.</summary>
    public bool IsLike(Figure other) => Math.Max(Away(this, other), Away(other, this)) < 0.35;

    public string Signature() =>
        string.Join(' ', Edges.Select(e => $"{Points[e.A].x:0.0},{Points[e.A].y:0.0}-{Points[e.B].x:0.0},{Points[e.B].y:0.0}").Order());

    bool IsConnected()
    {
        var seen = new HashSet<int> { 0 };
        var next = new Stack<int>(seen);
        while (next.TryPop(out var at))
            foreach (var (a, b) in Edges)
                if ((a == at || b == at) && seen.Add(a + b - at))
                    next.Push(a + b - at);
        return seen.Count == Points.Count;
    }

    /// <summary>How far the points of a figure lie from the lines of another one, on average.</summary>
    static double Away(Figure from, Figure to)
    {
        var lines = to.Edges.ConvertAll(e => new Segment2d(to.Points[e.A], to.Points[e.B]));
        return from.Points.Average(p => Math.Sqrt(lines.Min(line => line.GetDistanceSquared(p, out _))));
    }

    static bool Cross(Vector2d a, Vector2d b, Vector2d c, Vector2d d)
    {
        static double Side(Vector2d p, Vector2d q, Vector2d r) => (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
        return Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0;
    }
}
