/*
 * Measures the puzzles' colours as numbers: how far apart two look in Oklab to four kinds of eyes,
 * and how strongly two contrast in brightness. Both measures begin with Light, which turns bytes
 * into linear light; Seen goes on through an eye's matrix to Oklab, Contrast to a ratio. The first
 * test needs just the palettes, while the others start a game and take colours from interface
 * objects or from the rendered picture.
 */
using System.Numerics;
using Parlour.UI.OneLine;
using Parlour.UI.Sudoku;

namespace Parlour.Tests.Puzzles;

/// <summary>Whether the colours of the puzzles serve every pair of eyes, in every theme.</summary>
public class ColorTests
{
    /// The light that eyes see which lack the red, the green or the blue kind of cone, by Machado, Oliveira and Fernandes (2009).
    static readonly Vector3[][] Eyes =
    [
        [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ],
        [new(0.1523f, 1.0526f, -0.2049f), new(0.1145f, 0.7863f, 0.0992f), new(-0.0039f, -0.0481f, 1.0520f)],
        [new(0.3673f, 0.8606f, -0.2280f), new(0.2801f, 0.6725f, 0.0474f), new(-0.0118f, 0.0429f, 0.9689f)],
        [new(1.2555f, -0.0767f, -0.1788f), new(-0.0784f, 0.9308f, 0.1476f), new(0.0047f, 0.6914f, 0.3039f)],
    ];

    /// From light to Oklab, in which equal steps look equal.
    static readonly Vector3[] Cones = [new(0.4122f, 0.5363f, 0.0514f), new(0.2119f, 0.6807f, 0.1074f), new(0.0883f, 0.2817f, 0.6300f)];
    /// <summary>
    /// Works on the cube roots of the cone values. The first row sums to 1 and the others to 0, so
    /// white becomes about (1, 0, 0) and black (0, 0, 0).
    /// </summary>
    static readonly Vector3[] Oklab = [new(0.2105f, 0.7936f, -0.0041f), new(1.9780f, -2.4286f, 0.4506f), new(0.0259f, 0.7828f, -0.8087f)];

    [Theory]
    [InlineData("c1 c2 c3 c4 c5 c6 c7 c8 c9 c10 c11 c12 cell", 0.045f)]
    [InlineData("plumber.red plumber.blue plumber.purple plumber.green plumber.yellow plumber.cyan", 0.07f)]
    public void Colours_stay_apart_for_colour_blind_players(string tokens, float least)
    {
        var all = tokens.Split(' ');
        // Pairs a token with later ones only, so six tokens make 15 pairs. One eye that sees less
        // than the least distance is enough to list the pair.
        Assert.Empty(from palette in Palette.All.Values
                     from pair in all.SelectMany((one, i) => all.Skip(i + 1).Select(other => (one, other)))
                     where Eyes.Any(eye => Vector3.Distance(Seen(palette[pair.one], eye), Seen(palette[pair.other], eye)) < least)
                     select $"{palette.Name}: {pair}");
    }

    [Fact]
    public void Numbers_stand_out_from_what_they_lie_on()
    {
        using var game = new TestGame();
        UITool.LoadUIPackage("OneLine", () => { });
        UITool.LoadUIPackage("Sudoku", () => { });
        var point = UIOneLinePoint.CreateInstance();
        point.path.SelectedPage = "passed";
        foreach (var palette in Palette.All.Values)
            foreach (var ground in new[] { "oneline.lacquer", "onelinex.lacquer" })
                foreach (var text in new[] { point.txtFirstPoint, point.txtHint })
                    Assert.InRange(Contrast(text.Color.In(palette), palette[ground]), 4.5, 21);

        var night = Palette.All["NIGHT"];
        Assert.InRange(Contrast(UICandidate.CreateInstance().title.Color.In(night), night["sudoku.check"]), 4.5, 21);
    }

    [Theory]
    [InlineData(GameName.BLOCK, "frmPlay.gpMapArea")]
    [InlineData(GameName.MAZE_DASH, "frmContent.frmPlay")]
    public void At_night_holes_and_walls_are_darker_than_cells(GameName name, string cells)
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(9, GameMode.EASY, name);
        App.Stage.Palette = Palette.All["NIGHT"];
        HeadlessHost.Run(1);
        var shown = GamePlayMonitor.PlayWindow!.ContentPane!.Find(cells)!;
        var area = SKRectI.Round(shown.LocalToGlobal(shown.Area));
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        // A colour counts when it fills more than a twentieth of the area, which leaves out
        // blended edges and small details. Green weighs most in brightness, so the order by green
        // puts the presumed darkest first.
        var colors = (from x in Enumerable.Range(area.Left, area.Width)
                      from y in Enumerable.Range(area.Top, area.Height)
                      group 1 by picture.GetPixel(x, y) into pixels
                      where pixels.Count() > area.Width * area.Height / 20
                      orderby pixels.Key.Green
                      select pixels.Key).ToList();
        // With a single colour the check below would have nothing to compare and would pass.
        Assert.InRange(colors.Count, 2, 20);
        Assert.All(colors[1..], color => Assert.InRange(Contrast(color, colors[0]), 1.5, 21));
    }

    static Vector3 Seen(SKColor color, Vector3[] eye)
    {
        // Clamped because the matrices have negative parts: pure blue gives the second eye a red
        // of -0.2049.
        var cones = Times(Cones, Vector3.Clamp(Times(eye, Light(color)), Vector3.Zero, Vector3.One));
        return Times(Oklab, new(MathF.Cbrt(cones.X), MathF.Cbrt(cones.Y), MathF.Cbrt(cones.Z)));
    }

    /// <summary>
    /// The order of the two does not matter. Equal colours give 1, black and white 1.05 / 0.05 =
    /// 21.
    /// </summary>
    internal static double Contrast(SKColor one, SKColor other)
    {
        var (a, b) = (Brightness(one), Brightness(other));
        return (Math.Max(a, b) + 0.05) / (Math.Min(a, b) + 0.05);

        static double Brightness(SKColor color) => Vector3.Dot(Light(color), new(0.2126f, 0.7152f, 0.0722f));
    }

    static Vector3 Light(SKColor color)
    {
        return new(Part(color.Red), Part(color.Green), Part(color.Blue));

        // Undoes the sRGB curve, whose straight foot ends near 0.04: 10 / 255 is 0.039, 11 / 255
        // is 0.043.
        static float Part(byte part) => part <= 10 ? part / 255f / 12.92f : MathF.Pow((part / 255f + 0.055f) / 1.055f, 2.4f);
    }

    static Vector3 Times(Vector3[] rows, Vector3 by) => new(Vector3.Dot(rows[0], by), Vector3.Dot(rows[1], by), Vector3.Dot(rows[2], by));
}
