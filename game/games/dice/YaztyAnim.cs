namespace Parlour.Dice;

/// <summary>The banner for five of a kind: it flies in from the right, swells, flattens, and stays for a moment.</summary>
public static class YaztyAnim
{
    const int totalFrame = 80, framePerSecond = 25;

    /// <summary>Some of the frames, with place and size in a square of 410; those between lie between.</summary>
    static readonly (int Frame, float X, float Y, float Width, float Height)[] values =
    [
        (0, 389, 4, 21, 41), (15, 162, 120, 129, 135), (16, 0, 84, 289, 188), (20, 0, 0, 410, 406), (24, 20, 90, 370, 172),
        (28, 0, 70, 410, 220), (33, 0, 108, 410, 190), (66, 0, 108, 410, 190),
        (70, 0, 84, 410, 238), (73, 0, 152, 410, 104), (79, 0, 102, 410, 191),
    ];

    public static IEnumerable<Wait> Run(Element banner, float left, float top)
    {
        banner.Visible = true;
        for (var t = 0f; t < totalFrame / (float)framePerSecond; t += App.Time.Delta)
        {
            var frame = Math.Min(t * framePerSecond, totalFrame - 1);
            var next = Math.Max(1, Array.FindIndex(values, key => key.Frame >= frame));
            var (a, b) = (values[next - 1], values[next]);
            var share = (frame - a.Frame) / (b.Frame - a.Frame);
            banner.MoveTo(left + float.Lerp(a.X, b.X, share), top + float.Lerp(a.Y, b.Y, share));
            banner.Resize(float.Lerp(a.Width, b.Width, share), float.Lerp(a.Height, b.Height, share));
            yield return Wait.NextFrame;
        }
        banner.Visible = false;
    }
}
