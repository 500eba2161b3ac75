namespace Parlour;

/// <summary>The light that a figure leaves behind for a moment.</summary>
public sealed class MoonieTrail : Graph, IDrawable
{
    const float Seconds = 0.32f;

    /// By figure: moon, star, planet, comet, sun.
    static readonly Color[] Lights = ["#F6D77A", "#FFC9D6", "#F7B27E", "#B5E3FF", "#FFC24F"];

    readonly Color light;
    readonly List<(SKPoint At, float Age)> points = [];

    /// <param name="figure">Whose trail it is, from 0.</param>
    public MoonieTrail(int figure) => (light, Touchable, Color, Content) = (Lights[figure], false, Color.Clear, this);

    /// <summary>How wide the trail begins.</summary>
    public float Thickness { get; set; }

    SKRect IDrawable.Bounds => points.Count == 0 ? SKRect.Empty
        : SKRect.Inflate(points.Select(point => SKRect.Create(point.At, SKSize.Empty)).Aggregate(SKRect.Union), Thickness, Thickness);

    /// <summary>Lets the light fade, and adds some where the figure is now.</summary>
    public void Step(SKPoint at, float seconds)
    {
        var isStill = points is [.., var last] && last.At == at;
        if (points.Count == 0 || !isStill)
            points.Add((at, 0));
        else if (points.Count == 1)
            return;
        for (var i = 0; i < points.Count; i++)
            points[i] = points[i] with { Age = points[i].Age + seconds / Seconds };
        points.RemoveAll(point => point.Age >= 1 && point.At != at);
        Invalidate();
    }

    public void Forget()
    {
        points.Clear();
        Invalidate();
    }

    void IDrawable.Draw(Painter painter)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var rest = Math.Max(0, 1 - points[i - 1].Age);
            var line = painter.Line(light.Fade(0.45f * rest), Thickness * rest);
            // Round ends would lie over each other and show as beads.
            line.StrokeCap = SKStrokeCap.Butt;
            painter.Canvas.DrawLine(points[i - 1].At, points[i].At, line);
            // A spark beside every other piece, now left and now right.
            if (i % 2 == 0 && rest > 0)
                painter.Canvas.DrawCircle(points[i].At.X + Thickness * 0.4f * MathF.Sin(i * 2.4f), points[i].At.Y + Thickness * 0.4f * MathF.Cos(i * 2.4f),
                    Thickness * 0.07f * rest, painter.Fill(light.Fade(rest)));
        }
    }
}
