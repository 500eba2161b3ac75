namespace Parlour;

static partial class CurveMotifs
{
    /// <summary>Things with loops that a hasty stroke leaves behind. They need no double.</summary>
    static IEnumerable<CurveWeave> LoopedThings() =>
    [
        new CurveWeave("caterpillar").Loop(0.22, At(0, 0), At(1, 0.3)).Loop(0.22, At(1, 0.3), At(2, 0)).Loop(0.22, At(2, 0), At(2.9, 0.6))
            .Loop(0.22, At(2.9, 0.6), At(2.9, 1.7)).Bow(At(2.9, 1.7), At(2.3, 2.5), -0.1).Bow(At(2.9, 1.7), At(3.5, 2.5), 0.1),
        new CurveWeave("funny glasses").Both((w, side) => w.Loop(0.4, At(side * 0.5, 0), At(side * 1.5, 0.1))
                .Bow(At(0, 0.1), At(side * 0.5, 0))).Loop(0.2, At(0, 0.1), At(0, -1.3)),
        new CurveWeave("balloons").Both((w, side) => w.Loop(0.33, At(side * 0.7, 0.1), At(side * 1, 1.4))
                .Bow(At(0, -1.5), At(side * 0.7, 0.1), side * -0.1)),
        new CurveWeave("kite").Loop(0, At(0, 1.4), At(0.9, 0.4), At(0, -0.9), At(-0.9, 0.4)).Bow(At(-0.9, 0.4), At(0.9, 0.4), -0.1)
            .Loop(0.15, At(0, -0.9), At(0.7, -1.6)).Loop(0.15, At(0.7, -1.6), At(0, -2.4)),
        new CurveWeave("doll").Loop(0.3, At(0, 0.5), At(0, 1.6)).Loop(0.05, At(0, 0.5), At(0.8, -1.2), At(-0.8, -1.2))
            .Both((w, side) => w.Bow(At(0, 0.5), At(side * 1.1, 0.4))),
        new CurveWeave("flowerpot").Loop(0, At(0, -0.8), At(0.7, -0.8), At(0.5, -1.9), At(-0.5, -1.9), At(-0.7, -0.8))
            .Bow(At(0, -0.8), At(0, 0.4)).Loop(0.1, At(0, 0.4), At(0, 1.7))
            .Both((w, side) => w.Loop(0.12, At(0, 0.4), At(side * 1.2, 0.5))),
        new CurveWeave("key").Loop(0.36, At(-0.4, 0.4), At(-1.3, 1.3)).Bow(At(-0.4, 0.4), At(0.5, -0.5))
            .Loop(0, At(0.5, -0.5), At(1.1, 0.1), At(1.9, -0.7), At(1.3, -1.3)),
        new CurveWeave("desk lamp").Loop(0.05, At(-0.5, 1), At(-0.2, 0.1), At(-1.3, 0.4)).Bow(At(-0.5, 1), At(0.7, 0.5), 0.25)
            .Bow(At(0.7, 0.5), At(0.2, -0.7), 0.1).Loop(0.1, At(0.2, -0.7), At(1, -1.4), At(-0.6, -1.4)),
        new CurveWeave("swan").Loop(0.3, At(-1.2, 0.1), At(0.5, -0.3)).Bend(At(0.5, -0.3), At(1.5, 0.1), At(0.1, 0.9), At(0.7, 1.5))
            .Loop(0.2, At(0.7, 1.5), At(1.5, 1.2)),
        new CurveWeave("dragonfly").Loop(0.08, At(0, 0.3), At(0, 1.7)).Bow(At(0, 0.3), At(0, -1.7))
            .Both((w, side) => w.Loop(0.08, At(0, 0.3), At(side * 1.5, 0.9)).Loop(0.08, At(0, 0.3), At(side * 1.3, -0.75))),
        new CurveWeave("palm").Bow(At(0, 0.6), At(-0.3, -1.8), -0.1).Both((w, side) => w.Loop(0.08, At(0, 0.6), At(side * 0.9, 1.9))
                .Loop(0.08, At(0, 0.6), At(side * 1.4, 0.5))),
        new CurveWeave("penguin").Loop(0.36, At(0, 0.7), At(0, -1.2)).Loop(0.15, At(0, 0.7), At(0, -1.2))
            .Loop(0.3, At(0, 0.7), At(0, 1.7)),
        new CurveWeave("hare").Loop(0.33, At(0, 0), At(0, -1.4)).Both((w, side) => w.Loop(0.08, At(0, 0), At(side * 1.1, 1.5))),
        new CurveWeave("submarine").Loop(0.15, At(-1.3, 0), At(0, 0.5), At(1.3, 0), At(0, -0.5))
            .Loop(0, At(0, 0.5), At(-0.4, 1.3), At(0.5, 1.3)).Both((w, side) => w.Loop(0.1, At(-1.3, 0), At(-2, side * 0.9))),
        new CurveWeave("teddy").Loop(0.2, At(0, 0.3), At(-0.65, 1.2), At(0.65, 1.2)).Loop(0.15, At(0, 0.3), At(0.6, -1), At(-0.6, -1))
            .Both((w, side) => w.Loop(0.3, At(side * 0.65, 1.2), At(side * 1.2, 1.9))
                .Loop(0.2, At(side * 0.6, -1), At(side * 1.2, -1.7))),
        new CurveWeave("mouse").Bow(At(-1.1, -0.5), At(-0.3, 0.4), 0.15).Bow(At(-0.3, 0.4), At(1, -0.5), 0.25)
            .Bow(At(-1.1, -0.5), At(1, -0.5)).Loop(0.25, At(-0.3, 0.4), At(-0.7, 1.4)).Bow(At(1, -0.5), At(2, 0.4), -0.3),
        new CurveWeave("ribbon").Both((w, side) => w.Loop(0.2, default, At(side * 1.3, 0.6)).Loop(0.08, default, At(side * 0.7, -1.3))),
        new CurveWeave("turnip").Loop(0.3, At(0, 0.4), At(0, -1)).Bow(At(0, -1), At(0.1, -1.9), 0.15).Loop(0.1, At(0, 0.4), At(0, 1.7))
            .Both((w, side) => w.Loop(0.1, At(0, 0.4), At(side * 1.2, 0.85))),
        new CurveWeave("jellyfish").Bow(At(-1, 0), At(1, 0), 0.5).Bow(At(-1, 0), At(0, 0), -0.15).Bow(At(0, 0), At(1, 0), -0.15)
            .Loop(0.15, At(0, 0), At(0, -1.6)).Both((w, side) => w.Loop(0.15, At(side, 0), At(side * 0.9, -1.4))),
        new CurveWeave("necklace").Bow(At(-0.9, 0.9), At(0.9, 0.9), 0.5)
            .Both((w, side) => w.Loop(0.2, At(side * 0.9, 0.9), At(side * 0.9, -0.2)).Loop(0.12, At(side * 0.9, -0.2), At(0, -1))),
        new CurveWeave("moon").Bow(At(0.6, 1.2), At(0.2, -1.3), -0.55).Bow(At(0.6, 1.2), At(0.2, -1.3), -0.22)
            .Loop(0, At(0.6, 1.2), At(1.6, 1.5), At(1.3, 0.5)),
        new CurveWeave("yacht").Loop(0, At(0, -0.4), At(1.3, -0.4), At(0.8, -1.2), At(-0.8, -1.2), At(-1.3, -0.4))
            .Both((w, side) => w.Loop(0, At(0, -0.4), At(side * 0.45, 1.6), At(side * 1.2, 0.4))),
        new CurveWeave("igloo").Bow(At(-1.2, -0.6), At(0, 0.6), 0.2).Bow(At(0, 0.6), At(1.2, -0.6), 0.2)
            .Loop(0, At(0, 0.6), At(0, 1.6), At(0.9, 1.2)).Bow(At(-1.2, -0.6), At(-0.4, -0.6)).Bow(At(0.4, -0.6), At(1.2, -0.6))
            .Bow(At(-0.4, -0.6), At(0.4, -0.6), 0.7),
        new CurveWeave("handbag").Loop(0, At(-1, 0.2), At(-0.5, 0.2), At(0.5, 0.2), At(1, 0.2), At(1.2, -1.2), At(-1.2, -1.2))
            .Bow(At(-0.5, 0.2), At(0.5, 0.2), 0.5).Bow(At(-0.5, 0.2), At(0.5, 0.2), 1.1),
        new CurveWeave("twig").Bow(At(-0.4, -1.8), At(-0.1, -0.8), -0.05).Bow(At(-0.1, -0.8), At(0.05, 0.3), -0.05)
            .Bow(At(0.05, 0.3), At(0, 1.7)).Loop(0.15, At(-0.1, -0.8), At(1.2, -0.7)).Loop(0.15, At(0.05, 0.3), At(-1.2, 0.5)),
        new CurveWeave("fern").Bow(At(0, -1.9), At(0, -1)).Bow(At(0, -1), At(0, 0.1)).Loop(0.1, At(0, 0.1), At(0, 1.7))
            .Both((w, side) => w.Loop(0.12, At(0, -1), At(side * 1.2, -0.8)).Loop(0.1, At(0, 0.1), At(side * 1.1, 0.4))),
        new CurveWeave("birthday cake")
            .Loop(0, At(-1.1, -0.2), At(-0.6, -0.2), At(0, -0.2), At(0.6, -0.2), At(1.1, -0.2), At(1.1, -1.4), At(-1.1, -1.4))
            .Loop(0.15, At(0, -0.2), At(0, 1)).Both((w, side) => w.Loop(0.15, At(side * 0.6, -0.2), At(side * 0.6, 1))),
        new CurveWeave("bunting").Bow(At(-1.7, 0.9), At(-0.9, 0.3), -0.05).Bow(At(-0.9, 0.3), At(0, 0.1), -0.05)
            .Bow(At(0, 0.1), At(0.9, 0.3), -0.05).Bow(At(0.9, 0.3), At(1.7, 0.9), -0.05).Loop(0, At(0, 0.1), At(0.3, -1), At(-0.3, -1))
            .Both((w, side) => w.Loop(0, At(side * 0.9, 0.3), At(side * 0.95, -0.9), At(side * 1.6, -0.6))),
        new CurveWeave("dinosaur").Bow(At(-1.8, -0.3), At(-0.9, 0.3), 0.1).Bow(At(-0.9, 0.3), At(0, 0.6), 0.05)
            .Bow(At(0, 0.6), At(0.9, 0.3), 0.05).Bow(At(0.9, 0.3), At(2, -0.7), 0.1).Bow(At(2, -0.7), At(-1.8, -0.3), 0.15)
            .Loop(0.15, At(0, 0.6), At(0, 1.7)).Both((w, side) => w.Loop(0.15, At(side * 0.9, 0.3), At(side * 1.2, 1.3))),
        new CurveWeave("sun").Loop(0.16, Corners(5, 0.8)).Repeat(5, (w, i) => w.Loop(0.12, On(i * 72, 0.8), On(i * 72, 1.7))),
        new CurveWeave("apple tree").Loop(0.2, At(0, -0.4), At(-1.1, 0.2), At(-0.8, 1.3), At(0.8, 1.3), At(1.1, 0.2))
            .Bow(At(0, -0.4), At(0, -1.8)).Both((w, side) => w.Loop(0.25, At(side * 0.8, 1.3), At(side * 0.35, 0.5))),
        new CurveWeave("pig").Loop(0.05, At(-1.2, 0), At(-0.6, 0.75), At(0.6, 0.75), At(1.2, 0), At(0.6, -0.75), At(-0.6, -0.75))
            .Loop(0.15, At(-0.6, 0.75), At(-1, 1.6)).Loop(0.15, At(1.2, 0), At(2, 0.5)).Loop(0.2, At(-1.2, 0), At(-2, -0.1))
            .Both((w, side) => w.Loop(0.15, At(side * 0.6, -0.75), At(side * 0.8, -1.7))),
        new CurveWeave("pagoda")
            .Repeat(3, (w, i) => w.Loop(-0.02, At(0, 1.8 - i * 1.2), At(0.9 + i * 0.2, 0.6 - i * 1.2),
                At(0, 0.6 - i * 1.2), At(-0.9 - i * 0.2, 0.6 - i * 1.2))),
        new CurveWeave("rattle").Loop(0.35, At(-0.9, 0.9), At(-1.6, 1.6)).Bow(At(-0.9, 0.9), At(0, 0)).Bow(At(0, 0), At(0.9, -0.9))
            .Loop(0.35, At(0.9, -0.9), At(1.6, -1.6)).Both((w, side) => w.Loop(0.25, default, At(side * 0.8, side * 0.8))),
        new CurveWeave("lobster").Loop(0.3, At(0, 0.3), At(0, -0.8)).Loop(0.2, At(0, -0.8), At(0.5, -1.7), At(-0.5, -1.7))
            .Both((w, side) => w.Bow(At(0, 0.3), At(side * 0.8, 0.8), side * -0.1).Loop(0.3, At(side * 0.8, 0.8), At(side * 0.7, 1.8))),
        new CurveWeave("ladle").Loop(0.25, At(-0.4, -0.5), At(0.6, -0.9), At(-0.8, -1.5)).Bow(At(-0.4, -0.5), At(0.3, 0.8), 0.1)
            .Loop(0.3, At(0.3, 0.8), At(0.8, 1.7)),
        new CurveWeave("beehive").Loop(0.1, At(0, 1.4), At(0.8, 0.4), At(1, -0.8), At(0, -0.8), At(-1, -0.8), At(-0.8, 0.4))
            .Loop(0.36, At(0, -0.8), At(0, 0.1)).Both((w, side) => w.Loop(0.2, At(0, 1.4), At(side * 0.9, 2))),
        new CurveWeave("sunflower").Loop(0.11, Corners(7, 0.9))
            .Repeat(7, (w, i) => w.Loop(0.13, On(i * 360 / 7.0, 0.9), On(i * 360 / 7.0, 1.8))),
        new CurveWeave("feather").Repeat(3, (w, i) => w.Bow(At(0, i * 0.9 - 2.4), At(0, i * 0.9 - 1.5))
                .Both((v, side) => v.Loop(0.12, At(0, i * 0.9 - 1.5), At(side * 1.2, i * 0.9 - 1.3)))).Loop(0.12, At(0, 0.3), At(0, 1.5)),
        new CurveWeave("ivy").Repeat(4, (w, i) => w.Bow(At(i % 2 * 0.3, i - 2), At((i + 1) % 2 * 0.3, i - 1), i % 2 == 0 ? 0.1 : -0.1)
                .Loop(0.15, At((i + 1) % 2 * 0.3, i - 1), At(i % 2 == 0 ? 1.5 : -1.2, i - 1.1))),
        new CurveWeave("crocodile")
            .Loop(0.03, At(-2, 0), At(-1.2, 0.5), At(-0.4, 0.6), At(0.4, 0.6), At(1.2, 0.5), At(2.2, 0), At(1, -0.5), At(-0.8, -0.5))
            .Both((w, side) => w.Loop(0.15, At(side * 0.4, 0.6), At(side * 0.5, 1.5))
                .Loop(0.15, At(side * 1.2, 0.5), At(side * 1.5, 1.4))).Loop(0.15, At(1, -0.5), At(1.2, -1.4))
            .Loop(0.15, At(-0.8, -0.5), At(-1, -1.4)),
        new CurveWeave("wreath").Loop(0.13, Corners(6, 1.4))
            .Repeat(6, (w, i) => w.Loop(0.2, On(i * 60, 1.4), On(i * 60, i % 2 == 0 ? 2.3 : 0.55))),
        new CurveWeave("tiered cake").Loop(0, At(-1.5, -0.6), At(-0.8, -0.6), At(0.8, -0.6), At(1.5, -0.6), At(1.5, -1.6), At(-1.5, -1.6))
            .Bow(At(-0.8, -0.6), At(-0.8, 0.4)).Bow(At(0.8, -0.6), At(0.8, 0.4)).Bow(At(-0.8, 0.4), At(0, 0.4))
            .Bow(At(0, 0.4), At(0.8, 0.4)).Loop(0.15, At(0, 0.4), At(0, 1.4))
            .Both((w, side) => w.Loop(0.15, At(side * 0.8, 0.4), At(side * 0.8, 1.4))),
        new CurveWeave("pram").Bow(At(-1.1, 0.4), At(1.1, 0.4)).Bow(At(1.1, 0.4), At(0.6, -0.6), 0.15)
            .Bow(At(0.6, -0.6), At(-0.6, -0.6), 0.1).Bow(At(-0.6, -0.6), At(-1.1, 0.4), 0.15).Bow(At(1.1, 0.4), At(2, 1.1), -0.2)
            .Both((w, side) => w.Loop(0.3, At(side * 0.6, -0.6), At(side * 0.9, -1.5))),
        new CurveWeave("scales").Both((w, side) => w.Bow(At(0, 1), At(side * 1.4, 0.7), side * 0.1)
                .Loop(0, At(side * 1.4, 0.7), At(side * 1.4 + 0.5, -0.4), At(side * 1.4 - 0.5, -0.4)))
            .Loop(0, At(0, 1), At(0.5, -1.3), At(-0.5, -1.3)),
        new CurveWeave("tram")
            .Loop(0, At(-1.3, 0.6), At(0, 0.6), At(1.3, 0.6), At(1.3, -0.6), At(0.7, -0.6), At(-0.7, -0.6), At(-1.3, -0.6))
            .Loop(0, At(0, 0.6), At(0.5, 1.1), At(0, 1.6), At(-0.5, 1.1))
            .Both((w, side) => w.Loop(0, At(side * 0.7, -0.6), At(side * 0.7 + 0.4, -1.4), At(side * 0.7 - 0.4, -1.4))),
        new CurveWeave("robot").Loop(0, At(0, 0.4), At(-0.7, 0.4), At(-0.7, 1.4), At(0.7, 1.4), At(0.7, 0.4)).Bow(At(0, 0.4), At(0, -0.4))
            .Loop(0, At(0, -0.4), At(0.8, -0.4), At(0.7, -1.5), At(-0.7, -1.5), At(-0.8, -0.4))
            .Both((w, side) => w.Loop(0.2, At(side * 0.8, -0.4), At(side * 1.7, 0.1))),
        new CurveWeave("bird").Loop(0.2, At(-0.9, 0.6), At(0.2, 0.3), At(1.1, -0.5), At(-0.6, -0.5))
            .Loop(0.1, At(-0.9, 0.6), At(-1.8, 0.6), At(-1.5, 1.3)).Loop(0.15, At(0.2, 0.3), At(0.9, 1.6))
            .Loop(0.1, At(1.1, -0.5), At(2.1, -0.2), At(1.9, -1)),
        new CurveWeave("diver").Loop(0.3, At(0, 0.6), At(0, 1.6)).Loop(0.2, At(0, 0.6), At(0, -0.7))
            .Both((w, side) => w.Loop(0.12, At(0, -0.7), At(side * 1.2, -1.9)).Bow(At(0, 0.6), At(side * 1.2, 0.5))),
    ];
}
