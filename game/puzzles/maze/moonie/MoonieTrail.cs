namespace Parlour;

/// <summary>The shine that a figure leaves on its paint for a moment, with sparks in its own colour.</summary>
public sealed class MoonieTrail : Graph, IDrawable
{
    const float Seconds = 0.32f;
    const byte Glow = 80;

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

    void IDrawable.Draw(Painter painter)
    {
        // Drawn solid into a layer that shines through as a whole: else the pieces would show where they overlap.
        using var glow = new SKPaint { Color = SKColors.White.WithAlpha(Glow) };
        painter.Canvas.SaveLayer(((IDrawable)this).Bounds, glow);
        for (var i = 1; i < points.Count; i++)
            if (Rest(i - 1) is > 0 and var rest)
                painter.Canvas.DrawLine(points[i - 1].At, points[i].At, painter.Line(SKColors.White, Thickness * rest));
        painter.Canvas.Restore();

        // A spark beside every other piece, all round.
        for (var i = 0; i < points.Count; i += 2)
            if (Rest(i) is > 0 and var rest)
                painter.Canvas.DrawCircle(points[i].At.X + Thickness * 0.4f * MathF.Sin(i * 2.4f),
                    points[i].At.Y + Thickness * 0.4f * MathF.Cos(i * 2.4f),
                    Thickness * 0.08f * rest, painter.Fill(light));

        float Rest(int point) => 1 - points[point].Age;
    }
}
