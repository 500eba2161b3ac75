namespace Parlour;

/// <summary>
/// Cuts a board into random quadrilaterals, and makes other pieces of them: joined along their sides or cut in two. Pieces turn
/// clockwise on the screen. What takes a piece or a list changes it.
/// </summary>
public static class GraphLogicProxy
{
    const double Tolerance = 1e-5;

    /// <summary>Pieces that fill a board, without corners that they don't need.</summary>
    public static List<Polygon> RandomShapeHandle(int lineCount, int columnCount, Random random)
    {
        var quads = GenerateSmallQuad(lineCount, columnCount, random);
        DeleteUselessVertex(quads);
        return quads;
    }

    /// <summary>Quadrilaterals that fill the board, row by row. Either all rows have straight edges, or all columns.</summary>
    public static List<Polygon> GenerateSmallQuad(int lineCount, int columnCount, Random random)
    {
        var (rows, columns) = ((int)Math.Round(lineCount * 0.6), (int)Math.Round(columnCount * 0.6));
        while (true)
        {
            var across = Enumerable.Range(0, rows + 1).Select(_ => GetRandom(0, columnCount, columns, random)).ToList();
            var down = Enumerable.Range(0, columns + 1).Select(_ => GetRandom(0, lineCount, rows, random)).ToList();
            var hasStraightRows = random.Next(0, 2) == 1;
            Vector2d At(int i, int j) => hasStraightRows ? new(across[i][j], down[0][i]) : new(across[0][j], down[j][i]);

            var quads = (from i in Enumerable.Range(0, rows)
                         from j in Enumerable.Range(0, columns)
                         select new Polygon([At(i, j), At(i, j + 1), At(i + 1, j + 1), At(i + 1, j)])).ToList();
            // More than the board's area means that some overlap.
            if (quads.Sum(quad => quad.Area) <= lineCount * columnCount + Tolerance)
                return quads;
        }
    }

    /// <summary>Ascending cuts from one end to the other: so many parts, each at least one unit long.</summary>
    public static List<int> GetRandom(int min, int max, int n, Random random)
    {
        var cuts = Enumerable.Range(0, Math.Max(0, n - 1)).Select(_ => random.Next(0, Math.Max(1, max - min - n))).Order();
        return [min, .. cuts.Select((cut, i) => min + cut + i + 1), max];
    }

    /// <summary>
    /// Joins the smallest pieces with neighbours, chosen by chance, until so many are left. It ends earlier when none of them has a
    /// neighbour among the others.
    /// </summary>
    public static void MergeShape(List<Polygon> polygons, int shapeCount, Random random)
    {
        for (var before = int.MaxValue; polygons.Count > shapeCount && polygons.Count < before;)
        {
            before = polygons.Count;
            polygons.Sort((a, b) => a.Area.CompareTo(b.Area));
            foreach (var small in polygons.Take(shapeCount).ToList())
            {
                var neighbours = polygons.Skip(shapeCount).Where(other => HasSameEdge(small, other)).ToList();
                if (neighbours.Count == 0)
                    continue;
                var other = neighbours[random.Next(neighbours.Count)];
                MergeShape(small, other);
                polygons.Remove(other);
            }
        }
    }

    /// <summary>
    /// Joins the second polygon to the first along the first side that they share. Where they share more sides a slit stays;
    /// <see cref="Join"/> leaves none.
    /// </summary>
    public static void MergeShape(Polygon polygon1, Polygon polygon2)
    {
        if (FindSameEdge(polygon1, polygon2) is not var (i, j))
            return;
        polygon1.vertices.InsertRange(i + 1, Enumerable.Range(j + 1, polygon2.vertices.Count).Select(polygon2.At));
        DeleteUselessVertex(polygon1);
    }

    /// <summary>Joins polygons along all sides that they share. Null when they leave a hole, or meet at a mere point.</summary>
    public static Polygon? Join(IEnumerable<Polygon> polygons)
    {
        var sides = new HashSet<(Vector2d From, Vector2d To)>();
        foreach (var (from, to) in polygons.SelectMany(polygon => polygon.Sides))
            if (!sides.Remove((to, from)))
                sides.Add((from, to));

        if (sides.DistinctBy(side => side.From).Count() < sides.Count)
            return null;
        var next = sides.ToDictionary(side => side.From, side => side.To);
        var (start, way) = (next.Keys.First(), new List<Vector2d>());
        for (var at = start; way.Count == 0 || at != start; at = next[at])
            way.Add(at);
        return way.Count < sides.Count ? null : new(way.Where((at, i) =>
            Math.Abs(Polygon.Cross(at - way[(i + way.Count - 1) % way.Count], way[(i + 1) % way.Count] - at)) > Tolerance));
    }

    /// <summary>Cuts every polygon in two, from an inner corner or else from one chosen by chance. Triangles stay whole.</summary>
    public static void SplitQuad(List<Polygon> polygons, Random random)
    {
        for (var i = polygons.Count - 1; i >= 0; i--)
        {
            var (polygon, count) = (polygons[i], polygons[i].vertices.Count);
            if (count < 4)
                continue;
            var cut = Enumerable.Range(0, count).LastOrDefault(at =>
                Polygon.Cross(polygon.At(at) - polygon.At(at - 1), polygon.At(at + 1) - polygon.At(at)) <= 0, -1);
            if (cut < 0)
                cut = random.Next(count);
            var half = count / 2;
            polygons.RemoveAt(i);
            polygons.Add(new(Enumerable.Range(cut, half + 1).Select(polygon.At)));
            polygons.Add(new(Enumerable.Range(cut + half, count - half + 1).Select(polygon.At)));
        }
    }

    public static void DeleteUselessVertex(List<Polygon> polygons) => polygons.ForEach(DeleteUselessVertex);

    /// <summary>
    /// Drops corners that are doubled or lie in line with their neighbours. This is a single pass, which leaves out the corner
    /// behind a dropped one.
    /// </summary>
    public static void DeleteUselessVertex(Polygon polygon)
    {
        for (var k = 0; k < polygon.vertices.Count; k++)
        {
            var (before, at, after) = (polygon.At(k - 1), polygon.At(k), polygon.At(k + 1));
            if (at == before || at == after || (at.x == before.x && at.x == after.x)
                || (at.x != before.x && at.x != after.x && (after.y - at.y) / (after.x - at.x) == (at.y - before.y) / (at.x - before.x)))
                polygon.vertices.RemoveAt(k);
        }
    }

    /// <summary>Whether some side of one polygon lies on a side of the other.</summary>
    public static bool HasSameEdge(Polygon polygon1, Polygon polygon2) => FindSameEdge(polygon1, polygon2) != null;

    /// <summary>Whether two sides lie on one line, run against each other as those of neighbours do, and share more than a point.</summary>
    public static bool IsLineOverlap(Vector2d a1, Vector2d a2, Vector2d b1, Vector2d b2)
    {
        var (a, b) = (a2 - a1, b2 - b1);
        if (a == default || b == default || a.x * b.x > 0 || a.y * b.y > 0)
            return false;
        if (a.x == 0 || b.x == 0)
            return a.x == b.x && a1.x == b1.x && Overlap(a1.y, a2.y, b1.y, b2.y);
        var (slope, other) = (a.y / a.x, b.y / b.x);
        return Math.Abs(slope - other) <= Tolerance && Math.Abs(a1.y - slope * a1.x - (b1.y - other * b1.x)) <= Tolerance
            && Overlap(a1.x, a2.x, b1.x, b2.x);
    }

    /// <summary>The box round a polygon; turned inside out when it has no corners.</summary>
    public static SKRect GetRect(Polygon polygon) => polygon.Bounds;

    static bool Overlap(double a1, double a2, double b1, double b2) =>
        Math.Min(a1, a2) < Math.Max(b1, b2) && Math.Max(a1, a2) > Math.Min(b1, b2);

    /// <summary>The first pair of sides that lie on each other, by the corners where they begin.</summary>
    static (int First, int Second)? FindSameEdge(Polygon polygon1, Polygon polygon2)
    {
        for (var i = 0; i < polygon1.vertices.Count; i++)
            for (var j = 0; j < polygon2.vertices.Count; j++)
                if (IsLineOverlap(polygon1.At(i), polygon1.At(i + 1), polygon2.At(j), polygon2.At(j + 1)))
                    return (i, j);
        return null;
    }
}
