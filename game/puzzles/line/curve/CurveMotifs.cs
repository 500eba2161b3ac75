namespace Parlour;

/// <summary>The figures that stages are made of: things that the player knows, and ornaments. Each is about two units wide.</summary>
static partial class CurveMotifs
{
    static Vector2d On(double degrees, double radius = 1) => CurveWeave.On(degrees, radius);
    static Vector2d At(double x, double y) => new(x, y);
    static Vector2d[] Corners(int count, double radius = 1, double turn = 0) =>
        [.. Enumerable.Range(0, count).Select(i => On(turn + 360.0 * i / count, radius))];

    public static IEnumerable<CurveWeave> All() =>
        [.. Things(), .. LoopedThings(), .. GreatThings(), .. Rings(), .. Ovals(), .. Stars(), .. Blossoms(), .. Chains()];

    /// <summary>What there is on the left, -1, is on the right too.</summary>
    static CurveWeave Both(this CurveWeave weave, Action<CurveWeave, double> add)
    {
        add(weave, -1);
        add(weave, 1);
        return weave;
    }

    static CurveWeave Wings(this CurveWeave weave, bool areJoined) => weave.Both((w, side) =>
    {
        var (high, low) = (At(side * 1.05, 0.95), At(side * 0.85, -0.95));
        w.Bow(At(0, 0.5), high, side * 0.2).Bow(high, default, side * 0.12).Bow(default, low, side * 0.12)
            .Bow(low, At(0, -0.5), side * 0.2);
        if (areJoined)
            w.Bow(high, low, side * 0.12);
    });

    static IEnumerable<CurveWeave> Things() =>
    [
        new CurveWeave("circle").Circle(default, 1),
        new CurveWeave("heart").Both((w, side) => w
            .Bend(At(0, 0.45), At(side * 0.1, 1.15), At(side * 0.95, 1.15), At(side, 0.35))
            .Bend(At(side, 0.35), At(side * 1.02, -0.25), At(side * 0.4, -0.55), At(0, -1))),
        new CurveWeave("fish").Bow(At(-1, 0), At(0.5, 0), 0.36).Bow(At(0.5, 0), At(-1, 0), 0.36)
            .Loop(0.1, At(0.5, 0), At(1.1, 0.55), At(1.1, -0.55)),
        new CurveWeave("bear").Circle(default, 1).Both((w, side) => w.Circle(At(side * 0.8, 0.85), 0.45)),
        new CurveWeave("snowman").Circle(At(0, -0.7), 0.8).Circle(At(0, 0.45), 0.6).Circle(At(0, 1.3), 0.42),
        new CurveWeave("house").Loop(0, At(-0.8, -1), At(-0.8, 0.4), At(0.8, 0.4), At(0.8, -1)).Bow(At(-0.8, 0.4), At(0, 1.3))
            .Bow(At(0, 1.3), At(0.8, 0.4)).Bow(At(-0.8, 0.4), At(0.8, -1)).Bow(At(-0.8, -1), At(0.8, 0.4)),
        new CurveWeave("sweet").Circle(default, 0.75)
            .Both((w, side) => w.Loop(side * 0.08, default, At(side * 1.4, 0.7), At(side * 1.4, -0.7))),
        new CurveWeave("ice").Circle(At(0, 0.6), 0.85).Loop(0, At(0, -1.6), At(-0.55, 0.6), At(0.55, 0.6)),
        new CurveWeave("fir").Loop(0, At(0, 1.5), At(-0.8, 0.1), At(0.8, 0.1)).Loop(0, At(0, 0.75), At(-1.1, -1.1), At(1.1, -1.1)),
        new CurveWeave("balloon").Circle(At(0, 0.5), 1).Loop(0, At(-0.35, -1.6), At(0.35, -1.6), At(0.6, 0.3), At(-0.6, 0.3)),
        new CurveWeave("boat").Bow(At(-1.1, -0.5), At(1.1, -0.5), -0.3).Bow(At(-1.1, -0.5), At(1.1, -0.5))
            .Bow(At(0, 1.2), At(0.5, -0.5), 0.16).Bow(At(0, 1.2), At(-0.5, -0.5), -0.1),
        new CurveWeave("mushroom").Bow(At(-1.1, 0), At(1.1, 0), 0.48).Bow(At(-1.1, 0), At(1.1, 0), -0.1)
            .Bow(At(-0.4, -1.3), At(0.4, -1.3), -0.15)
            .Both((w, side) => w.Bow(At(side * 0.4, -1.3), At(side * 0.35, 1), side * -0.05)),
        new CurveWeave("umbrella").Bow(At(-1, 0), At(1, 0), 0.5).Bow(At(-1, 0), At(-0.36, 0), 0.16).Bow(At(-0.36, 0), At(0.36, 0), 0.16)
            .Bow(At(0.36, 0), At(1, 0), 0.16).Both((w, side) => w.Bow(At(0, 1), At(side * 0.36, 0), side * 0.1)),
        new CurveWeave("cup").Bow(At(-0.8, 0.7), At(0.8, 0.7), 0.14).Bow(At(-0.8, 0.7), At(0.8, 0.7), -0.14)
            .Both((w, side) => w.Bow(At(side * 0.8, 0.7), At(side * 0.5, -0.9), side * 0.06))
            .Bow(At(-0.5, -0.9), At(0.5, -0.9), -0.1).Bow(At(0.8, 0.7), At(0.69, -0.4), 0.6),
        new CurveWeave("crown").Loop(0, At(-1, -0.7), At(-1.1, 0.6), At(-0.5, 0), At(0, 0.95), At(0.5, 0), At(1.1, 0.6), At(1, -0.7))
            .Bow(At(-0.5, 0), At(0.5, 0), -0.2),
        new CurveWeave("butterfly").Wings(areJoined: false),
        new CurveWeave("moth").Bow(At(0, 0.5), At(0, -0.5)).Wings(areJoined: true),
    ];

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
