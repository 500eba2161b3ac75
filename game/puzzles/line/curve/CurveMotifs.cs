namespace Parlour;

/// <summary>The figures that stages are made of: things that the player knows, and ornaments. Each is about two units wide.</summary>
static class CurveMotifs
{
    static Vector2d On(double degrees, double radius = 1) => CurveWeave.On(degrees, radius);
    static Vector2d At(double x, double y) => new(x, y);
    static Vector2d[] Corners(int count, double radius = 1, double turn = 0) =>
        [.. Enumerable.Range(0, count).Select(i => On(turn + 360.0 * i / count, radius))];

    public static IEnumerable<CurveWeave> All() =>
        [.. CurveScript.Figures(), .. Rings(), .. Ovals(), .. Stars(), .. Blossoms(), .. Chains()];

    /// <summary>Every measure from one to another, both included.</summary>
    static IEnumerable<double> Range(double from, double to, double step = 0.05) =>
        Enumerable.Range(0, (int)Math.Round((to - from) / step) + 1).Select(i => from + step * i);

    /// <summary>An ornament alone, and with circles and polygons of many sizes round its middle.</summary>
    static IEnumerable<CurveWeave> Round(string family, int corners, Func<string, CurveWeave> ornament) =>
    [
        ornament(family),
        .. Range(0.3, 1.6, 0.1).Select(radius => ornament($"{family} round").Circle(default, radius)),
        // The last one touches the ornament's tips with its sides.
        .. from radius in Range(0.5, 1.9, 0.1).Append(1 / Math.Cos(Math.PI / corners))
           from turn in new[] { 0, 180.0 / corners }
           select ornament($"{family} framed").Loop(0, Corners(corners, radius, turn)),
    ];

    static IEnumerable<CurveWeave> Rings() =>
        from count in Enumerable.Range(2, 5)
        from turn in count == 2 ? [0, 90] : count == 4 ? [0, 45] : new[] { 0 }
        from radius in Range(0.55, 1.4)
        from weave in Round($"{count} rings {turn}", Math.Max(3, count), name => new CurveWeave(name)
            .Repeat(count, (w, i) => w.Circle(On(turn + 360.0 * i / count), radius)))
        select weave;

    static IEnumerable<CurveWeave> Ovals() =>
        from count in Enumerable.Range(2, 3)
        from turn in new[] { 0, 90.0 / count }
        from width in Range(0.3, 0.75)
        from weave in Round($"{count} ovals {turn}", count == 2 ? 4
            : count, name => new CurveWeave(name).Repeat(count, (w, i) => w.Ellipse(default, width, 1, turn + 180.0 * i / count)))
        select weave;

    /// <summary>Polygons with straight or bent sides, one or two.</summary>
    static IEnumerable<CurveWeave> Stars() =>
        from swell in Range(-0.2, 0.2, 0.1).Select(s => Math.Round(s, 1))
        from weave in (IEnumerable<CurveWeave>)
        [
            .. Enumerable.Range(3, 4)
                .SelectMany(count => Round($"{count} corners {swell}", count, name => new CurveWeave(name).Loop(swell, Corners(count)))),
            .. new[] { 3, 4 }.SelectMany(count =>
                Round($"{count * 2} rays {swell}", count, name => new CurveWeave(name).Loop(swell, Corners(count))
                    .Loop(swell, Corners(count, 1, 180.0 / count)))),
            .. Round($"5 rays {swell}", 5, name => new CurveWeave(name).Loop(swell, On(0), On(144), On(288), On(72), On(216))),
        ]
        select weave;

    /// <summary>Petals or spokes round a middle, with arches from tip to tip.</summary>
    static IEnumerable<CurveWeave> Blossoms() =>
        from count in Enumerable.Range(3, 4)
        from width in new[] { 0, 0.15, 0.2, 0.25, 0.3 }
        from arch in new[] { 0, 0.15, 0.35 }
        where width > 0 || arch > 0
        from weave in Round($"{count} petals {arch}", count, name =>
        {
            var blossom = new CurveWeave(name).Repeat(count, (w, i) => w.Bow(default, On(360.0 * i / count), width));
            if (width > 0)
                blossom.Repeat(count, (w, i) => w.Bow(default, On(360.0 * i / count), -width));
            return arch > 0 ? blossom.Loop(arch, Corners(count)) : blossom;
        })
        select weave;

    /// <summary>Circles that hang together in rows.</summary>
    static IEnumerable<CurveWeave> Chains() =>
        from size in new[] { (1, 3), (1, 4), (2, 2), (2, 3), (3, 3) }
        from radius in Range(0.55, 0.8).Append(Math.Sqrt(0.5))
        select new CurveWeave($"chain {size}")
            .Repeat(size.Item1 * size.Item2, (w, i) => w.Circle(At(i % size.Item1, i / size.Item1), radius));
}
