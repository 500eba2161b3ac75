namespace Parlour;

/// <summary>The figures that stages are made of. Each stands round the origin and is about two units wide.</summary>
static class CurveMotifs
{
    static Vector2d On(double degrees, double radius = 1) => new(Math.Sin(degrees * Math.PI / 180) * radius, Math.Cos(degrees * Math.PI / 180) * radius);
    static Vector2d At(double x, double y) => new(x, y);

    /// <summary>Points on a circle, joined by arcs.</summary>
    static CurveFigure Ring(string family, int count, double bulge, double turn = 0)
    {
        var figure = new CurveFigure(family);
        for (var i = 0; i < count; i++)
            figure.Add(On(turn + 360.0 * i / count), On(turn + 360.0 * (i + 1) / count), bulge);
        return figure;
    }

    /// <summary>Petals round a middle point, perhaps with arcs from tip to tip.</summary>
    static CurveFigure Flower(int petals, double width, double around, double turn = 0)
    {
        var figure = new CurveFigure(around == 0 ? "flower" : "daisy");
        for (var i = 0; i < petals; i++)
        {
            var tip = On(turn + 360.0 * i / petals);
            figure.Add(default, tip, width).Add(tip, default, width);
            if (around != 0)
                figure.Add(tip, On(turn + 360.0 * (i + 1) / petals), around);
        }
        return figure;
    }

    /// <summary>A ring of inner points with a peak over each side.</summary>
    static CurveFigure Star(int peaks, double inner, double bulge, double side)
    {
        var figure = new CurveFigure("star");
        for (var i = 0; i < peaks; i++)
        {
            var (a, b) = (On(360.0 * i / peaks, inner), On(360.0 * (i + 1) / peaks, inner));
            var peak = On(360.0 * (i + 0.5) / peaks);
            figure.Add(a, peak, bulge).Add(peak, b, bulge).Add(a, b, side);
        }
        return figure;
    }

    /// <summary>Two strands that cross again and again: beads on a string.</summary>
    static CurveFigure Braid(int beads, double width, bool upright)
    {
        var figure = new CurveFigure("braid");
        Vector2d Knot(int i) => upright ? At(0, 2.0 * i / beads - 1) : At(2.0 * i / beads - 1, 0);
        for (var i = 0; i < beads; i++)
            figure.Add(Knot(i), Knot(i + 1), width).Add(Knot(i), Knot(i + 1), -width);
        return figure;
    }

    /// <summary>Rings that hang together, each crossing the next in two points.</summary>
    static CurveFigure Chain(int rings, bool upright)
    {
        var figure = new CurveFigure("chain");
        const double step = 1.3;
        var half = Math.Sqrt(1 - step * step / 4);
        Vector2d Turn(Vector2d p) => upright ? At(p.y, p.x) : p;
        void Arc(Vector2d center, Vector2d from, Vector2d to)
        {
            var (a, b) = (Math.Atan2(from.y - center.y, from.x - center.x), Math.Atan2(to.y - center.y, to.x - center.x));
            if (b < a)
                b += 2 * Math.PI;
            var reach = 4.0 / 3 * Math.Tan((b - a) / 4);
            figure.AddBezier(Turn(from), Turn(from + At(-Math.Sin(a), Math.Cos(a)) * reach), Turn(to + At(Math.Sin(b), -Math.Cos(b)) * reach), Turn(to));
        }
        for (var i = 0; i < rings; i++)
        {
            var middle = At(i * step, 0);
            var (leftTop, leftLow) = (At((i - 0.5) * step, half), At((i - 0.5) * step, -half));
            var (rightTop, rightLow) = (At((i + 0.5) * step, half), At((i + 0.5) * step, -half));
            var (isFirst, isLast) = (i == 0, i == rings - 1);
            if (isFirst)
                leftTop = leftLow = middle - At(1, 0);
            if (isLast)
                rightTop = rightLow = middle + At(1, 0);
            Arc(middle, rightTop, leftTop);
            Arc(middle, leftLow, rightLow);
            if (!isFirst)
                Arc(middle, leftTop, leftLow);
            if (!isLast)
                Arc(middle, rightLow, rightTop);
        }
        return figure;
    }

    /// <summary>Diamonds with curved sides, side by side and above each other.</summary>
    static CurveFigure Quilt(int columns, int rows, double bulge)
    {
        var figure = new CurveFigure("quilt");
        for (var x = 0; x < columns; x++)
            for (var y = 0; y < rows; y++)
            {
                var (left, right, top, low) = (At(x, y + 0.5), At(x + 1, y + 0.5), At(x + 0.5, y + 1), At(x + 0.5, y));
                var bend = (x + y) % 2 == 0 ? bulge : -bulge;
                figure.Add(left, top, bend).Add(top, right, bend).Add(right, low, bend).Add(low, left, bend);
            }
        return figure;
    }

    static CurveFigure Heart(bool hasSmall)
    {
        var (dip, tip) = (At(0, 0.45), At(0, -1));
        var figure = new CurveFigure("heart");
        foreach (var side in new[] { -1.0, 1.0 })
        {
            var cheek = At(side, 0.35);
            figure.AddBezier(dip, At(side * 0.1, 1.15), At(side * 0.95, 1.15), cheek).AddBezier(cheek, At(side * 1.02, -0.25), At(side * 0.4, -0.55), tip);
            if (hasSmall)
                figure.AddBezier(dip, At(side * 0.62, 0.35), At(side * 0.5, -0.45), tip);
        }
        return figure;
    }

    static CurveFigure Fish(bool hasFin)
    {
        var (nose, root) = (At(-1, 0), At(0.55, 0));
        var (up, down) = (At(1.15, 0.55), At(1.15, -0.55));
        var figure = new CurveFigure("fish").Add(nose, root, 0.33).Add(root, nose, 0.33).Add(root, up, -0.12).Add(root, down, 0.12).Add(up, down, -0.18);
        return hasFin ? figure.Add(nose, root) : figure;
    }

    static CurveFigure Butterfly(bool isLarge)
    {
        var figure = new CurveFigure("butterfly");
        var (head, tail) = (At(0, 0.5), At(0, -0.5));
        foreach (var side in new[] { -1.0, 1.0 })
        {
            var (high, low) = (At(side * 1.05, 0.95), At(side * 0.85, -0.95));
            figure.Add(head, high, side * 0.2).Add(high, default, side * 0.12).Add(default, low, side * 0.12).Add(low, tail, side * 0.2);
            if (isLarge)
                figure.Add(high, low, side * 0.12);
        }
        return isLarge ? figure.Add(head, default).Add(default, tail) : figure;
    }

    static CurveFigure Leaf(int ribs)
    {
        var figure = new CurveFigure("leaf");
        var (low, high) = (At(0, -1), At(0, 1));
        var spine = Enumerable.Range(0, ribs + 2).Select(i => At(0, -1 + 2.0 * i / (ribs + 1))).ToList();
        foreach (var side in new[] { -1.0, 1.0 })
        {
            var edge = spine.Skip(1).SkipLast(1).Select(p => At(side * 0.8 * Math.Cos(p.y * 1.1), p.y + 0.15)).ToList();
            var way = edge.Prepend(low).Append(high).ToList();
            for (var i = 1; i < way.Count; i++)
                figure.Add(way[i - 1], way[i], side * -0.12);
            for (var i = 0; i < ribs; i++)
                figure.Add(spine[i + 1], edge[i], side * -0.1);
        }
        for (var i = 1; i < spine.Count; i++)
            figure.Add(spine[i - 1], spine[i]);
        return figure;
    }

    static CurveFigure Vase(double waist)
    {
        var (top, neck, foot) = (new[] { At(-0.6, 1), At(0.6, 1) }, new[] { At(-waist, 0.35), At(waist, 0.35) }, new[] { At(-0.5, -1), At(0.5, -1) });
        return new CurveFigure("vase").Add(top[0], top[1], 0.14).Add(top[0], top[1], -0.14).Add(top[0], neck[0], 0.14).Add(top[1], neck[1], -0.14)
            .Add(neck[0], neck[1], -0.16).Add(neck[0], neck[1], 0.16).Add(neck[0], foot[0], -0.28).Add(neck[1], foot[1], 0.28).Add(foot[0], foot[1], -0.12);
    }

    static CurveFigure Trefoil(int leaves, double bulge)
    {
        var figure = new CurveFigure("knot");
        for (var i = 0; i < leaves; i++)
        {
            var (a, b) = (On(360.0 * i / leaves, 0.42), On(360.0 * (i + 1) / leaves, 0.42));
            var tip = On(360.0 * (i + 0.5) / leaves);
            figure.Add(a, tip, bulge).Add(tip, b, bulge).Add(a, b, -0.22);
        }
        return figure;
    }

    static CurveFigure Wheel(int spokes, double rim)
    {
        var figure = Ring("wheel", spokes, rim);
        for (var i = 0; i < spokes; i++)
            figure.Add(default, On(360.0 * i / spokes));
        return figure;
    }

    static CurveFigure Crown()
    {
        var figure = new CurveFigure("crown");
        var feet = new[] { At(-1, -0.6), At(-0.35, -0.75), At(0.35, -0.75), At(1, -0.6) };
        var peaks = new[] { At(-0.9, 0.75), At(0, 1), At(0.9, 0.75) };
        for (var i = 0; i < 3; i++)
            figure.Add(feet[i], feet[i + 1], -0.06).Add(feet[i], peaks[i], 0.1).Add(peaks[i], feet[i + 1], 0.1);
        return figure;
    }

    static CurveFigure Sail()
    {
        var (bow, stern, mast, top) = (At(1.1, -0.45), At(-1.1, -0.45), At(0, -0.45), At(0, 1.1));
        return new CurveFigure("sail").Add(stern, mast).Add(mast, bow).Add(bow, stern, -0.24).Add(mast, top).Add(top, bow, -0.16).Add(top, stern, 0.12);
    }

    static IEnumerable<CurveFigure> Simple()
    {
        for (var n = 3; n <= 8; n++)
            yield return Ring("ring", n, Math.Tan(Math.PI / n / 2) / 2, 180.0 / n);
        foreach (var n in new[] { 3, 4, 5, 6 })
        {
            yield return Ring("blossom", n, 0.38);
            yield return Ring("pillow", n, -0.13);
            yield return Flower(n, n > 4 ? 0.2 : 0.26, 0, 180.0 / n);
            yield return Flower(n, n > 4 ? 0.17 : 0.22, 0.42);
            yield return Flower(n, 0.16, 0.28, 180.0 / n);
            yield return Star(n, 0.5, 0.1, 0.08);
            yield return Star(n, 0.55, 0.22, -0.12);
            yield return Trefoil(n, 0.2);
            yield return Wheel(n, 0.2);
        }
        for (var n = 2; n <= 4; n++)
        {
            yield return Braid(n, 0.36, true);
            yield return Braid(n, 0.3, false);
            yield return Chain(n, true);
            yield return Chain(n, false);
        }
        foreach (var (columns, rows) in new[] { (1, 2), (2, 2), (2, 3), (3, 2), (3, 3) })
        {
            yield return Quilt(columns, rows, 0.14);
            yield return Quilt(columns, rows, 0.24);
        }
        yield return Heart(false);
        yield return Heart(true);
        yield return Fish(false);
        yield return Fish(true);
        yield return Butterfly(false);
        yield return Butterfly(true);
        yield return Leaf(1);
        yield return Leaf(2);
        yield return Vase(0.34);
        yield return Vase(0.5);
        yield return Crown();
        yield return Sail();
    }

    /// <summary>
    /// All figures: each alone, several of one round a common point, and two or three on top of each other.
    /// </summary>
    public static IEnumerable<CurveFigure> All()
    {
        var simple = Simple().ToList();
        foreach (var figure in simple)
            yield return figure;
        foreach (var figure in simple)
            for (var count = 2; count <= 6; count++)
                if (Rosette(figure, count) is { } rosette)
                    yield return rosette;
        foreach (var low in simple)
            foreach (var high in simple)
                foreach (var size in new[] { 0.7, 1, 1.3 })
                    if (Stack(low, high, size) is { } pair)
                        yield return pair;
        foreach (var outer in simple)
            foreach (var middle in simple.Where(m => m.Curves.Count <= 6))
                if (Stack(outer, middle, 0.8) is { } pair && Stack(pair, outer, 1, mirrored: true) is { } three)
                    yield return three;
    }

    /// <summary>Turns copies of a figure round its single lowest point.</summary>
    static CurveFigure? Rosette(CurveFigure leaf, int count)
    {
        var foot = leaf.Curves.SelectMany(c => new[] { c.point1, c.point2 }).MinBy(p => p.y);
        if (Math.Abs(foot.x) > 0.01)
            return null;
        var figure = new CurveFigure($"{leaf.Family}*{count}");
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = Math.SinCos(2 * Math.PI * i / count + (count == 2 ? Math.PI / 2 : 0));
            figure.Add(leaf, p => At((p.x - foot.x) * cos + (p.y - foot.y) * sin, (p.y - foot.y) * cos - (p.x - foot.x) * sin));
        }
        return figure;
    }

    /// <summary>Stands one figure on another, if one has a single highest and the other a single lowest point in the middle.</summary>
    static CurveFigure? Stack(CurveFigure low, CurveFigure high, double size, bool mirrored = false)
    {
        Vector2d Turn(Vector2d p) => mirrored ? At(p.x, -p.y) : p;
        var ends = low.Curves.SelectMany(c => new[] { c.point1, c.point2 }).ToList();
        var others = high.Curves.SelectMany(c => new[] { Turn(c.point1), Turn(c.point2) }).ToList();
        var (top, foot) = (ends.MaxBy(p => p.y), others.MinBy(p => p.y));
        if (Math.Abs(top.x) > 0.01 || Math.Abs(foot.x) > 0.01)
            return null;
        return new CurveFigure($"{low.Family}+{high.Family}").Add(low, p => p).Add(high, p => (Turn(p) - foot) * size + top);
    }
}
