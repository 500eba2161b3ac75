namespace Parlour.OneLine;

/// <summary>Where the shapes of the stages come from: things that one recognises, and symmetric nets on grids and rings.</summary>
static class Figures
{
    /// <summary>The things that were drawn for a game.</summary>
    public static IEnumerable<Figure> Known(GameName game) => Lines(game, "figures").Select(Figure.Read);

    /// <summary>What the stages of a mode show.</summary>
    public static IEnumerable<Figure> Of(GameName game, GameMode mode)
    {
        // The extension borrows a few from OneLine.
        var known = Known(game).Concat(Known(GameName.ONE_LINE)).ToList();
        var names = Lines(game, "modes").Select(line => line.Split(": ")).First(line => line[0] == $"{(int)mode + 1}")[1];
        return names.Split(", ").Select(name => known.Find(figure => figure.Kind == name)
            ?? throw new FormatException($"Nobody has drawn \"{name}\"."));
    }

    static IEnumerable<string> Lines(GameName game, string name) => LevelFiles.Figures($"{OneLineManager.Folder(game)}/{name}");

    /// <summary>The different ones that can be read at a glance, as large as the board.</summary>
    public static List<Figure> Clear(IEnumerable<Figure> figures)
    {
        var all = figures.ToList();
        all.ForEach(f => f.Fit());
        return [.. all.AsParallel().AsOrdered()
            .Where(f => f.Edges.Count is >= 3 and <= 26 && (f.Kind != "net" || f.IsSymmetric()) && f.IsClear())
            .AsSequential().DistinctBy(f => f.Signature())];
    }

    /// <summary>As many nets and rings as wanted, always the same for a seed.</summary>
    public static IEnumerable<Figure> Ornaments(int count, int seed)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
            yield return random.Next(4) == 0 ? Ring(random) : Net(random);
    }

    /// <summary>A grid of points with edges that mirror each other from left to right, and often also from top to bottom.</summary>
    static Figure Net(Random random)
    {
        var (columns, rows) = (random.Next(3, 6), random.Next(3, 7));
        var isShifted = random.Next(3) == 0;
        var mirrorsDown = random.Next(2) == 0;
        var figure = new Figure("net");

        for (var y = 0; y < rows; y++)
            for (var x = 0; x < columns; x++)
                figure.Points.Add(new(x + (isShifted && y % 2 == 1 ? 0.5 : 0), -y * 1.1));

        if (isShifted)
            for (var y = 1; y < rows; y += 2)
                figure.Points[y * columns + columns - 1] = new(-0.5, -y * 1.1);

        var middle = (figure.Points.Max(p => p.x) + figure.Points.Min(p => p.x)) / 2;
        var center = (figure.Points.Max(p => p.y) + figure.Points.Min(p => p.y)) / 2;
        int Mirror(int p, bool down) => p < 0 ? -1 : figure.Points.FindIndex(q =>
            q.IsNear(down ? new(figure.Points[p].x, center * 2 - figure.Points[p].y)
                : new(middle * 2 - figure.Points[p].x, figure.Points[p].y), 0.01));

        var density = 0.3 + random.NextDouble() * 0.35;
        for (var a = 0; a < figure.Points.Count; a++)
            for (var b = a + 1; b < figure.Points.Count; b++)
            {
                var length = Vector2d.DistanceSquared(figure.Points[a], figure.Points[b]);
                if (length > 2.6 || random.NextDouble() > density * (length > 1.3 ? 0.7 : 1))
                    continue;
                Together(figure, [(a, b), (Mirror(a, false), Mirror(b, false))], mirrorsDown, Mirror);
            }

        return figure;
    }

    static void Together(Figure figure, List<(int A, int B)> edges, bool mirrorsDown, Func<int, bool, int> mirror)
    {
        if (mirrorsDown)
            edges.AddRange(edges.ConvertAll(e => (mirror(e.A, true), mirror(e.B, true))));
        foreach (var (a, b) in edges)
            if (a >= 0 && b >= 0)
                figure.Add(a, b);
    }

    /// <summary>Rings round a middle point, with the same edges in every sector.</summary>
    static Figure Ring(Random random)
    {
        var (sectors, rings, hasMiddle) = (random.Next(4, 8), random.Next(1, 3), random.Next(2) == 0);
        var figure = new Figure("ring");
        for (var r = 1; r <= rings; r++)
            for (var s = 0; s < sectors; s++)
            {
                var (sin, cos) = Math.SinCos(2 * Math.PI * (s + (r == 2 && sectors < 6 ? 0.5 : 0)) / sectors);
                figure.Points.Add(new(sin * r, cos * r));
            }

        var middle = figure.Points.Count;
        if (hasMiddle)
            figure.Points.Add(default);
        int At(int ring, int sector) => ring * sectors + (sector + sectors) % sectors;
        var choices = Enumerable.Range(0, 6).Select(_ => random.Next(3) > 0).ToArray();

        for (var s = 0; s < sectors; s++)
        {
            if (choices[0])
                figure.Add(At(0, s), At(0, s + 1));
            if (hasMiddle && (choices[1] || s % 2 == 0))
                figure.Add(At(0, s), middle);
            if (rings < 2)
                continue;
            if (choices[2])
                figure.Add(At(1, s), At(1, s + 1));
            figure.Add(At(1, s), At(0, s));
            if (choices[4])
                figure.Add(At(1, s), At(0, s + 1));
        }

        return figure;
    }
}
