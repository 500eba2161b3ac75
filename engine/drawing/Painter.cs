using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// What an element draws with: the canvas in its own coordinates, the palette in force, and how strong it is to
/// appear.
/// </summary>
public sealed class Painter(SKCanvas canvas, float scale, SKRect screen)
{
    readonly SKPaint paint = new() { IsAntialias = true };

    public SKCanvas Canvas => canvas;

    /// <summary>Pixels a stage unit.</summary>
    public float Scale => scale;

    /// <summary>The whole window in stage units: more than the stage where the window has another shape.</summary>
    public SKRect Screen => screen;

    public Palette Palette { get; set; } = null!;
    public float Alpha { get; internal set; } = 1;

    /// <summary>A paint to fill with. It is the same object at every call, so use it at once.</summary>
    public SKPaint Fill(Color color) => Fill(color.In(Palette));

    public SKPaint Fill(SKColor color)
    {
        paint.Reset();
        paint.IsAntialias = true;
        paint.Color = Faded(color);
        return paint;
    }

    public SKPaint Line(Color color, float width)
    {
        var line = Fill(color);
        line.Style = SKPaintStyle.Stroke;
        line.StrokeWidth = width;
        line.StrokeCap = SKStrokeCap.Round;
        line.StrokeJoin = SKStrokeJoin.Round;
        return line;
    }

    public SKColor Faded(SKColor color) => Alpha >= 1 ? color : color.WithAlpha((byte)MathF.Round(color.Alpha * Math.Max(0, Alpha)));
}

/// <summary>Something that can be drawn inside a <see cref="Graph"/>: a board, particles, a line effect.</summary>
public interface IDrawable
{
    /// <summary>What it may cover, in the graph's coordinates.</summary>
    SKRect Bounds { get; }

    void Draw(Painter painter);
}
