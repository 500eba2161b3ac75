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
        while (points is [{ Age: >= 1 }, _, ..])
            points.RemoveAt(0);
        Invalidate();
    }

    void IDrawable.Draw(Painter painter)
    {
        // One shape, since pieces that shine through would show where they overlap.
        using var glow = new SKPathBuilder();
        for (var i = 1; i < points.Count; i++)
            AddPiece(glow, points[i - 1].At, points[i].At, Thickness / 2 * Rest(i - 1), Thickness / 2 * Rest(i));
        using var shape = glow.Detach();
        painter.Canvas.DrawPath(shape, painter.Fill(SKColors.White.WithAlpha(Glow)));

        // A spark beside every other piece, all round.
        for (var i = 0; i < points.Count; i += 2)
            if (Rest(i) is > 0 and var rest)
                painter.Canvas.DrawCircle(points[i].At.X + Thickness * 0.4f * MathF.Sin(i * 2.4f),
                    points[i].At.Y + Thickness * 0.4f * MathF.Cos(i * 2.4f),
                    Thickness * 0.08f * rest, painter.Fill(light));

        float Rest(int point) => 1 - points[point].Age;
    }

    /// <summary>Adds a piece with round ends, which widens evenly from one to the other.</summary>
    static void AddPiece(SKPathBuilder shape, SKPoint from, SKPoint to, float narrow, float wide)
    {
        var way = to - from;
        var side = new SKPoint(way.Y / way.Length, -way.X / way.Length);
        SKPoint Beside(SKPoint at, float far) => new(at.X + side.X * far, at.Y + side.Y * far);
        // Both run clockwise: shapes that turn against each other would cancel out.
        shape.AddPoly([Beside(from, narrow), Beside(to, wide), Beside(to, -wide), Beside(from, -narrow)], true);
        shape.AddCircle(from.X, from.Y, narrow);
        shape.AddCircle(to.X, to.Y, wide);
    }
}
