namespace Parlour.Dice;

/// <summary>The banner for five of a kind: it flies in, bursts open, hops from side to side, and comes to rest.</summary>
public static class YaztyAnim
{
    const int framePerSecond = 25;
    const float FadeTime = 0.25f;

    /// <summary>Place and size in each frame, in a square of 410.</summary>
    static readonly (int X, int Y, int Width, int Height)[] values =
    [
        (389, 4, 21, 41), (383, 9, 25, 44), (369, 23, 34, 51), (350, 41, 47, 60), (336, 55, 56, 67), (330, 60, 60, 70),
        (321, 65, 64, 73), (299, 77, 74, 82), (271, 93, 86, 93), (249, 105, 96, 102), (240, 110, 100, 105), (233, 111, 103, 108),
        (213, 113, 110, 115), (189, 117, 119, 125), (169, 119, 126, 132), (162, 120, 129, 135), (0, 84, 289, 188), (0, 72, 307, 220),
        (0, 42, 350, 297), (0, 12, 392, 374), (0, 0, 410, 406), (0, 22, 410, 363), (0, 75, 410, 258), (0, 128, 410, 153),
        (0, 150, 410, 110), (4, 134, 401, 138), (15, 95, 380, 205), (26, 56, 359, 272), (30, 40, 350, 300), (27, 37, 350, 295),
        (20, 28, 350, 282), (10, 16, 350, 266), (3, 7, 350, 253), (0, 4, 350, 248), (1, 25, 354, 228), (5, 77, 365, 179),
        (9, 129, 376, 130), (10, 150, 380, 110), (15, 136, 377, 123), (27, 100, 370, 158), (43, 54, 360, 200), (55, 18, 353, 235),
        (60, 4, 350, 248), (53, 25, 356, 228), (35, 77, 370, 180), (17, 129, 384, 132), (10, 150, 390, 112), (9, 138, 393, 131),
        (5, 110, 400, 176), (1, 82, 407, 221), (0, 70, 410, 240), (0, 77, 410, 230), (0, 94, 410, 206), (0, 111, 410, 182),
        (0, 118, 410, 172), (0, 116, 410, 175), (0, 110, 410, 182), (0, 104, 410, 188), (0, 102, 410, 191), (0, 102, 410, 191),
        (0, 102, 410, 191), (0, 102, 410, 191), (0, 102, 410, 191), (0, 102, 410, 191), (0, 102, 410, 191), (0, 102, 410, 191),
        (0, 102, 410, 191), (0, 96, 410, 201), (0, 81, 410, 226), (0, 66, 410, 250), (0, 60, 410, 260), (0, 83, 410, 221),
        (0, 129, 410, 143), (0, 152, 410, 104), (0, 135, 410, 134), (0, 101, 410, 192), (0, 84, 410, 222), (0, 88, 410, 214),
        (0, 98, 410, 199), (0, 102, 410, 191),
    ];

    /// <summary>How many seconds it runs.</summary>
    public static float Duration => values.Length / (float)framePerSecond;

    /// <summary>Runs over the whole width of the stage. It ends as soon as it is hidden, or anything is pressed.</summary>
    /// <param name="top">Where the square begins.</param>
    public static IEnumerable<Wait> Run(Element banner, float top)
    {
        const float ratio = Root.DesignWidth / 410f;
        banner.Visible = true;
        for (var t = 0f; t < Duration && banner.Visible && App.Input.Phase != TouchPhase.Begin; t += App.Time.Delta)
        {
            var frame = Math.Min(t * framePerSecond, values.Length - 1);
            var (a, b, share) = (values[(int)frame], values[(int)MathF.Ceiling(frame)], frame % 1);
            banner.Alpha = Math.Min(1, (Duration - t) / FadeTime);
            banner.MoveTo(float.Lerp(a.X, b.X, share) * ratio, top + float.Lerp(a.Y, b.Y, share) * ratio);
            banner.Resize(float.Lerp(a.Width, b.Width, share) * ratio, float.Lerp(a.Height, b.Height, share) * ratio);
            yield return Wait.NextFrame;
        }
        banner.Visible = false;
    }
}
