namespace Parlour;

static partial class CurveMotifs
{
    /// <summary>Things that take a double or two: without them no stroke goes through.</summary>
    static IEnumerable<CurveWeave> GreatThings() =>
    [
        new CurveWeave("apple")
            .Both((w, side) => w.Bend(At(0, 0.6), At(side * 0.35, 1.15), At(side * 1.15, 0.95), At(side * 1.05, 0.05))
                .Bend(At(side * 1.05, 0.05), At(side * 0.95, -0.75), At(side * 0.45, -1.15), At(0, -0.95))
                .Bow(At(0, 0.6), At(0, -0.95), side * 0.25)).Bow(At(-1.05, 0.05), At(1.05, 0.05), -0.1)
            .Bow(At(0, 0.6), At(0.1, 1.3), 0.1).Bow(At(0.1, 1.3), At(0.9, 1.4), 0.15).Bow(At(0.1, 1.3), At(0.9, 1.4), -0.15),
        new CurveWeave("cherries").Circle(At(-0.65, -0.75), 0.5).Circle(At(0.65, -0.6), 0.5).Bow(At(0.1, 1), At(-0.65, -0.25), -0.15)
            .Bow(At(0.1, 1), At(0.65, -0.1), -0.12).Bow(At(0.1, 1), At(1.2, 1.05), 0.2).Bow(At(0.1, 1), At(1.2, 1.05), -0.2)
            .Bow(At(0.1, 1), At(1.2, 1.05)),
        new CurveWeave("tulip")
            .Both((w, side) => w.Bend(At(0, -0.1), At(side * 0.9, -0.1), At(side * 1.1, 0.6), At(side * 0.8, 1.1))
                .Bow(At(side * 0.8, 1.1), At(0, 0.5), side * -0.1).Bow(At(0, -0.1), At(side * 0.8, 1.1))
                .Bow(At(0, -1.3), At(side, -0.75), 0.12).Bow(At(0, -1.3), At(side, -0.75), -0.12)).Bow(At(0, 0.5), At(0, -0.1))
            .Bow(At(0, -0.1), At(0, -1.3)),
        new CurveWeave("snail").Bow(At(-0.9, -0.5), At(0.5, -0.5), 0.85).Bow(At(-0.35, -0.5), At(0.5, -0.5), 0.5)
            .Bow(At(-0.9, -0.5), At(1, -0.5)).Bow(At(1, -0.5), At(1.2, 0.35), -0.2).Bow(At(1.2, 0.35), At(0.95, 0.85), 0.1)
            .Bow(At(1.2, 0.35), At(1.55, 0.8), -0.1),
        new CurveWeave("whale").Bow(At(-1.1, 0), At(0.7, 0.1), 0.38).Bow(At(-1.1, 0), At(0.7, 0.1), -0.4)
            .Bow(At(-1.1, 0), At(0.7, 0.1), -0.05).Loop(0, At(0.7, 0.1), At(0.95, 0.95), At(1.5, 0.35))
            .Bow(At(-0.238, 0.734), At(-0.7, 1.35), 0.1).Bow(At(-0.238, 0.734), At(0.2, 1.35), -0.1),
        new CurveWeave("turtle").Bow(At(-1, -0.2), At(1, -0.2), 0.45).Bow(At(-1, -0.2), At(1, -0.2))
            .Both((w, side) => w.Bow(At(side * 0.45, -0.2), At(side, -0.2), side * -0.6)
                .Bow(At(side * 0.45, -0.2), At(side * 0.3, 0.654), side * 0.05))
            .Bend(At(1, -0.2), At(1.7, -0.2), At(1.5, 0.6), At(0.75, 0.364)),
        new CurveWeave("ladybird").Circle(default, 1)
            .Both((w, side) => w.Bow(At(0, 1), At(0, -1), side * 0.25).Bow(On(side * 35), At(side * 0.85, 1.45), side * -0.15))
            .Bow(On(-78), On(78), -0.1),
        new CurveWeave("octopus").Bow(At(-0.8, 0), At(0.8, 0), 0.6).Bow(At(-0.8, 0), At(0.8, 0)).Bow(At(-0.8, 0), At(-0.27, 0), -1)
            .Bow(At(-0.27, 0), At(0.27, 0), -1.3).Bow(At(0.27, 0), At(0.8, 0), -1)
            .Both((w, side) => w.Bow(At(0, 0.96), At(side * 0.27, 0), side * 0.1)),
        new CurveWeave("teapot").Circle(default, 0.8).Bow(On(-50, 0.8), On(50, 0.8), -0.08).Bow(On(-17, 0.8), On(17, 0.8), 0.9)
            .Bow(On(-135, 0.8), At(-1.5, 0.65), 0.15).Bow(At(-1.5, 0.65), On(-85, 0.8), 0.05).Bow(On(50, 0.8), On(130, 0.8), 0.7),
        new CurveWeave("vase")
            .Both((w, side) => w.Bend(At(side * 1.1, 2.4), At(side * 0.5, 1.2), At(side * 2.4, 0.8), At(side * 1.7, -0.6))
                .Bend(At(side * 1.7, -0.6), At(side * 1.4, -1.6), At(side * 0.6, -1.8), At(side, -2.5)))
            .Bow(At(-1.1, 2.4), At(1.1, 2.4), 0.2).Bow(At(-1.1, 2.4), At(1.1, 2.4), -0.15).Bow(At(-1.7, -0.6), At(1.7, -0.6), 0.2)
            .Bow(At(-1.7, -0.6), At(1.7, -0.6), -0.2).Bow(At(-1, -2.5), At(1, -2.5), 0.05).Bow(At(-1, -2.5), At(1, -2.5), -0.2),
        new CurveWeave("bell")
            .Both((w, side) => w.Bend(At(0, 0.95), At(side * 0.45, 0.65), At(side * 0.52, 0.45), At(side * 0.54, 0.1))
                .Bend(At(side * 0.54, 0.1), At(side * 0.58, -0.35), At(side * 0.75, -0.55), At(side, -0.8)))
            .Bow(At(-0.54, 0.1), At(0.54, 0.1), -0.1).Bow(At(-1, -0.8), At(1, -0.8)).Bow(At(-1, -0.8), At(1, -0.8), -0.2)
            .Circle(At(0, -1.25), 0.28).Circle(At(0, 1.25), 0.3),
        new CurveWeave("light bulb").Circle(At(0, 0.8), 1.8)
            .Both((w, side) => w.Bow(At(side, -0.6967), At(side * 0.8, -2.3)).Bow(At(side, -0.6967), At(0, 1), side * -0.1))
            .Bow(At(-0.8, -2.3), At(0.8, -2.3), -0.35).Bow(At(-0.8, -2.3), At(0.8, -2.3)).Bow(At(-0.9, -1.4984), At(0.9, -1.4984)),
        new CurveWeave("guitar").Circle(At(0, -0.75), 0.75).Circle(At(0, 0.15), 0.6).Bow(At(0, 1.5), At(0, -1.5)).Circle(At(0, 1.8), 0.3)
            .Bow(At(-0.7228, -0.95), At(0.7228, -0.95)),
        new CurveWeave("daisy").Circle(At(0, 0.5), 0.45)
            .Repeat(5, (w, i) => w.Bow(At(0, 0.5) + On(i * 72 + 36, 0.45), At(0, 0.5) + On(i * 72 + 108, 0.45), 0.6))
            .Bow(At(0, 0.05), At(0, -1.3))
            .Both((w, side) => w.Bow(At(0, -1.3), At(side * 1.1, -0.75), 0.2).Bow(At(0, -1.3), At(side * 1.1, -0.75), -0.2)
                .Bow(At(0, -1.3), At(side * 1.1, -0.75))),
        new CurveWeave("rainbow").Bow(At(-1.2, 0), At(1.2, 0), 0.5).Bow(At(-0.8, 0), At(0.8, 0), 0.5).Bow(At(-0.4, 0), At(0.4, 0), 0.5)
            .Both((w, side) => w.Bow(At(side * 1.2, 0), At(side * 0.4, 0)).Bow(At(side * 1.2, 0), At(side * 0.4, 0), side * 0.5)),
        new CurveWeave("shell").Repeat(4, (w, i) => w.Bow(At(0, -0.9) + On(i * 30 - 60, 1.8), At(0, -0.9) + On(i * 30 - 30, 1.8), 0.35))
            .Repeat(5, (w, i) => w.Bow(At(0, -0.9), At(0, -0.9) + On(i * 30 - 60, 1.8)))
            .Bow(At(0, -0.9) + On(-60, 1.1), At(0, -0.9) + On(60, 1.1), 0.2887)
            .Both((w, side) => w.Bow(At(0, -0.9), At(side * 0.5, -1.5))).Bow(At(-0.5, -1.5), At(0.5, -1.5), -0.1),
        new CurveWeave("globe").Circle(At(0, 0.2), 1)
            .Both((w, side) => w.Bow(At(0, 1.2), At(0, -0.8), side * 0.22).Bow(At(0, -1.2), At(side * 0.7, -1.5), side * 0.05))
            .Bow(At(-1, 0.2), At(1, 0.2), -0.15).Bow(At(0, -0.8), At(0, -1.2)).Bow(At(-0.7, -1.5), At(0.7, -1.5), -0.1),
        new CurveWeave("basketball").Circle(default, 1).Bow(At(0, 1), At(0, -1)).Bow(At(-1, 0), At(1, 0))
            .Both((w, side) => w.Bow(On(side * 50), On(side * 130), side * -0.12)),
        new CurveWeave("planet").Circle(default, 0.8).Ellipse(default, 1.35, 0.3, -20).Bow(On(-58, 0.8), On(18, 0.8), -0.05)
            .Bow(On(122, 0.8), On(198, 0.8), -0.05),
        new CurveWeave("saucer").Ellipse(At(0, 0.2), 1.2, 0.4).Bow(At(-0.55, 0.555), At(0.55, 0.555), 0.6)
            .Both((w, side) => w.Bow(At(side * 0.55, -0.155), At(side * 0.8, -1.2))).Bow(At(-0.8, -1.2), At(0.8, -1.2), -0.15)
            .Bow(At(0, -0.2), At(0, -1.44)),
        new CurveWeave("anchor").Circle(At(0, 1.1), 0.3).Bow(At(0, 0.8), At(0, -1.1)).Bow(At(-0.65, 0.28), At(0.65, 0.28))
            .Bow(At(-1.1, -0.3), At(1.1, -0.3), -0.3636)
            .Both((w, side) => w.Bow(At(side * 0.65, 0.28), At(side * 1.1, -0.3), side * 0.1)
                .Bow(At(side * 1.1, -0.3), At(side * 1.45, 0.15), side * -0.1)),
        new CurveWeave("whirl").Circle(default, 2).Circle(default, 1).Bow(At(0, 2), default, -0.28).Bow(default, At(0, -2), 0.28)
            .Bow(At(-2, 0), default, -0.28).Bow(default, At(2, 0), 0.28),
        new CurveWeave("bicycle").Both((w, side) => w.Circle(At(side * 0.9, -0.4), 0.45)).Bow(At(-0.9, -0.4), At(-0.4, 0.6))
            .Bow(At(-0.4, 0.6), At(0.55, 0.6)).Bow(At(0.9, -0.4), At(0.55, 0.6)).Bow(At(-0.9, -0.4), At(0, -0.4))
            .Bow(At(0, -0.4), At(0.55, 0.6)).Bow(At(0, -0.4), At(-0.4, 0.6)).Bow(At(0.55, 0.6), At(0.95, 0.95), 0.3),
        new CurveWeave("car").Both((w, side) => w.Circle(At(side * 1.16, -1), 0.65)).Bow(At(-2.75, -1), At(2.75, -1))
            .Both((w, side) => w.Bow(At(side * 2.75, -1), At(side * 1.7, 0.5), side * -0.25)).Bow(At(-1.7, 0.5), At(1.7, 0.5), 0.45)
            .Bow(At(-1.7, 0.5), At(1.7, 0.5)).Bow(At(0, 2.03), At(0, 0.5)),
        new CurveWeave("rocket").Bow(At(0, 1.3), At(0, -0.8), 0.25).Bow(At(0, -0.8), At(0, 1.3), 0.25)
            .Bow(At(-0.5, 0.5), At(0.5, 0.5), -0.1)
            .Both((w, side) => w.Bow(At(side * 0.5, 0), At(side * 0.9, -0.9), side * 0.2)
                .Bow(At(side * 0.9, -0.9), At(0, -0.8), side * -0.1)).Bow(At(0, -0.8), At(0, -1.4), 0.3)
            .Bow(At(0, -0.8), At(0, -1.4), -0.3),
        new CurveWeave("hourglass")
            .Both((w, side) => w.Bend(At(side * 0.8, 1.1), At(side * 0.8, -0.2), At(side * -0.8, 0.2), At(side * -0.8, -1.1))
                .Bow(default, At(0, side * 0.7))).Bow(At(-0.8, 1.1), At(0.8, 1.1)).Bow(At(-0.8, 1.1), At(0.8, 1.1), -0.25)
            .Bow(At(-0.8, -1.1), At(0.8, -1.1)).Bow(At(-0.8, -1.1), At(0.8, -1.1), 0.25),
        new CurveWeave("wine glass")
            .Both((w, side) => w.Bow(At(side * 0.65, 1.25), At(side * 0.8, 0.6), side * 0.05)
                .Bend(At(side * 0.8, 0.6), At(side * 0.8, 0.2), At(side * 0.5, 0), default)
                .Bow(At(0, -0.95), At(side * 0.65, -1.3), side * -0.1)).Bow(At(-0.65, 1.25), At(0.65, 1.25), 0.15)
            .Bow(At(-0.65, 1.25), At(0.65, 1.25), -0.15).Bow(At(-0.8, 0.6), At(0.8, 0.6), -0.05).Bow(default, At(0, -0.95))
            .Bow(At(-0.65, -1.3), At(0.65, -1.3), -0.1),
        new CurveWeave("cat").Circle(default, 1)
            .Both((w, side) => w.Bow(On(side * 15), At(side * 0.85, 1.45), side * 0.1)
                .Bow(At(side * 0.85, 1.45), On(side * 70), side * 0.1).Bow(At(0, -0.2), On(side * 120), side * -0.25)
                .Bow(At(side * 0.3, 0.15), At(0, -0.2))).Bow(At(-0.3, 0.15), At(0.3, 0.15)),
        new CurveWeave("rabbit").Circle(At(0, -0.5), 0.85)
            .Both((w, side) => w.Loop(0.15, At(0, -0.5) + On(side * 22, 0.85), At(side * 0.7, 1.6))
                .Bow(At(0, -0.7), At(0, -0.5) + On(side * 80, 0.85), side * -0.15)).Bow(At(0, -0.7), At(0, -1.35)),
        new CurveWeave("crab").Ellipse(At(0, -0.3), 0.9, 0.55)
            .Both((w, side) => w.Bow(At(side * 0.6, 0.11), At(side * 0.75, 0.6), side * 0.15).Circle(At(side * 0.9, 0.92), 0.353)
                .Bow(At(side * 0.85, -0.481), At(side * 0.4, -0.793), side * 0.9)),
        new CurveWeave("leaf").Bow(At(0, 1.2), At(0, -0.9), 0.4).Bow(At(0, -0.9), At(0, 1.2), 0.4).Bow(At(0, 1.2), At(0, -1.4))
            .Both((w, side) => w.Bow(At(0, -0.4), At(side * 0.8213, 0.35), side * -0.1)
                .Bow(At(0, 0.2), At(side * 0.6572, 0.75), side * -0.1)),
        new CurveWeave("tree").Loop(0.3, At(-0.7, -0.15), At(-0.85, 0.7), At(0, 1.2), At(0.85, 0.7), At(0.7, -0.15))
            .Both((w, side) => w.Bow(At(0, 0.2), At(side * 0.85, 0.7), side * -0.1).Bow(At(0, -1), At(side * 0.5, -1.35), side * 0.1))
            .Bow(At(0, 1.2), At(0, -1)).Bow(At(-0.5, -1.35), At(0.5, -1.35)),
        new CurveWeave("acorn").Bow(At(-0.9, 0.2), At(0.9, 0.2), 0.45).Bow(At(-0.9, 0.2), At(0.9, 0.2), -0.12)
            .Both((w, side) => w.Bend(At(side * 0.5, 0.0482), At(side * 0.65, -0.7), At(side * 0.3, -1), At(0, -1.3))
                .Bow(At(side * 0.4, 0.9168), At(side * 0.5, 0.0482), side * 0.05)).Bow(At(0, 1.01), At(0.15, 1.5), 0.1),
        new CurveWeave("candle").Loop(0.25, At(0, 1.6), At(0, 0.8)).Bow(At(0, 0.8), At(0, 0.4)).Bow(At(-0.45, 0.4), At(0.45, 0.4))
            .Both((w, side) => w.Bow(At(side * 0.45, 0.4), At(side * 0.45, -0.9))
                .Bow(At(side * 0.45, -0.9), At(side * 1.05, -0.7), side * 0.1)).Bow(At(-0.45, -0.9), At(0.45, -0.9))
            .Bow(At(-1.05, -0.7), At(1.05, -0.7), -0.3),
        new CurveWeave("cupcake").Bow(At(-0.95, 0), At(0.95, 0), 0.35).Bow(At(-0.95, 0), At(0.95, 0), -0.1)
            .Bow(At(-0.6, 0.468), At(0.6, 0.468), 0.4).Circle(At(0, 1.1), 0.3)
            .Both((w, side) => w.Bow(At(side * 0.95, 0), At(side * 0.6, -1.2)).Bow(At(side * 0.3, -0.172), At(side * 0.2, -1.2)))
            .Bow(At(-0.6, -1.2), At(0.6, -1.2)),
        new CurveWeave("horseshoe").Bow(At(-0.9, -0.9), At(0.9, -0.9), 0.95).Bow(At(-0.4, -0.9), At(0.4, -0.9), 0.9)
            .Both((w, side) => w.Bow(At(side * 0.9, -0.9), At(side * 0.4, -0.9))
                .Bow(At(side * 0.408, -0.4156), At(side * 0.9455, 0.2641))).Bow(At(0, -0.18), At(0, 0.81)),
        new CurveWeave("lyre")
            .Both((w, side) => w.Bend(At(0, -0.9), At(side * 1.3, -0.9), At(side * 0.6, 0.1), At(side * 0.75, 0.75))
                .Bow(At(side * 0.75, 0.75), At(side * 1.1, 1.25), side * 0.2).Bow(At(side * 0.371, 0.75), At(side * 0.371, -0.863))
                .Bow(At(0, -0.9), At(side * 0.45, -1.5))).Bow(At(-0.75, 0.75), At(0.75, 0.75)).Bow(At(-0.45, -1.5), At(0.45, -1.5)),
        new CurveWeave("jug")
            .Both((w, side) => w.Bend(At(side * 0.5, 1.1), At(side * 0.2, 0.5), At(side * 1.1, 0), At(side * 0.6, -1.1)))
            .Bow(At(-0.5, 1.1), At(0.5, 1.1), 0.15).Bow(At(-0.5, 1.1), At(0.5, 1.1), -0.2).Bow(At(-0.6, -1.1), At(0.6, -1.1))
            .Bow(At(-0.6, -1.1), At(0.6, -1.1), -0.2).Bow(At(0.5, 1.1), At(0.74, -0.3), 0.5).Bow(At(-0.74, -0.3), At(0.74, -0.3), -0.1),
        new CurveWeave("round tree").Circle(At(0, 0.6), 0.9).Both((w, side) => w.Bow(At(0, 1.5), At(0, -0.3), side * 0.2))
            .Bow(At(-0.9, 0.6), At(0.9, 0.6)).Bow(At(0, -0.3), At(0, -1.6)).Loop(0.15, At(0, -0.9), At(0.8, -0.6))
            .Loop(0.15, At(0, -0.9), At(-0.8, -0.6)),
    ];
}
