namespace Parlour;

/// <summary>Cuts a board into random quadrilaterals, and joins them to pieces. All corners lie on whole units.</summary>
public static class GraphLogicProxy
{
    /// <summary>Ascending cuts from one end to the other: so many parts, each at least one unit long.</summary>
    public static List<int> GetRandom(int min, int max, int n, Random random)
    {
        var cuts = Enumerable.Range(0, Math.Max(0, n - 1)).Select(_ => random.Next(0, Math.Max(1, max - min - n))).Order().Select((cut, i) => cut + i + 1);
        return [min, .. cuts, max];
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

            var quads = (from i in Enumerable.Range(0, rows) from j in Enumerable.Range(0, columns)
                         select new Polygon([At(i, j), At(i, j + 1), At(i + 1, j + 1), At(i + 1, j)])).ToList();
            // More than the board's area means that some overlap.
            if (quads.Sum(quad => quad.Area) <= lineCount * columnCount + 1e-6)
                return quads;
        }
    }

    /// <summary>Joins polygons along all sides that they share. Null when they leave a hole, or meet at a mere point.</summary>
    public static Polygon? MergeShape(IEnumerable<Polygon> polygons)
    {
        var sides = new HashSet<(Vector2d From, Vector2d To)>();
        foreach (var polygon in polygons)
            for (var i = 0; i < polygon.vertices.Count; i++)
            {
                var (from, to) = (polygon.vertices[i], polygon.vertices[(i + 1) % polygon.vertices.Count]);
                if (!sides.Remove((to, from)))
                    sides.Add((from, to));
            }

        if (sides.DistinctBy(side => side.From).Count() < sides.Count)
            return null;
        var next = sides.ToDictionary(side => side.From, side => side.To);
        var (start, way) = (next.Keys.First(), new List<Vector2d>());
        for (var at = start; way.Count == 0 || at != start; at = next[at])
            way.Add(at);
        return way.Count == sides.Count ? DeleteUselessVertex(way) : null;
    }

    /// <summary>Drops corners that lie in line with their neighbours.</summary>
    static Polygon DeleteUselessVertex(List<Vector2d> way) => new(way.Where((at, i) =>
    {
        var (a, b) = (at - way[(i + way.Count - 1) % way.Count], way[(i + 1) % way.Count] - at);
        return Math.Abs(a.x * b.y - a.y * b.x) > 1e-9;
    }));
}
