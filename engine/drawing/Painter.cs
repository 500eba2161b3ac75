using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// What an element draws with: the canvas in its own coordinates, the palette in force, and how strong it is to
/// appear.
/// </summary>
public sealed class Painter(SKCanvas canvas, float scale, SKRect screen) : IDisposable
{
    readonly SKPaint paint = new() { IsAntialias = true };

    public SKCanvas Canvas => canvas;

    /// <summary>Pixels a stage unit.</summary>
    public float Scale => scale;

    /// <summary>The whole window in stage units: more than the stage where the window has another shape.</summary>
    public SKRect Screen => screen;

    public Palette Palette { get; set; } = null!;
    public float Alpha { get; internal set; } = 1;

    /// <summary>The table that a screen arrives on. It's there already, so it needn't fade in with the rest.</summary>
    internal Element? Ground { get; set; }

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

    /// <summary>
    /// Draws a picture that was made at the screen's scale. Unless it is scaled or turned it lands on whole pixels: its edges
    /// stay as crisp as if they were drawn, in a third of the time.
    /// </summary>
    /// <param name="image">The picture.</param>
    /// <param name="at">Its upper left corner.</param>
    /// <param name="middle">So many columns in its middle are all alike.</param>
    /// <param name="wanted">So many of them are shown: fewer, or some again and again.</param>
    public void Draw(SKImage image, SKPoint at, int middle = 0, int wanted = 0)
    {
        canvas.Save();
        var pixel = Pixel(at);
        if (pixel is { } whole)
            canvas.SetMatrix(SKMatrix.CreateTranslation(whole.X, whole.Y));
        else
        {
            canvas.Translate(at.X, at.Y);
            canvas.Scale(1 / scale);
        }

        var sampling = new SKSamplingOptions(pixel != null ? SKFilterMode.Nearest : SKFilterMode.Linear);
        var white = Fill(SKColors.White);
        if (wanted == middle)
            canvas.DrawImage(image, 0, 0, sampling, white);
        else
        {
            // Where its parts meet, each pixel belongs to one of them.
            white.IsAntialias = false;
            var side = (image.Width - middle) / 2;
            var x = Part(0, 0, side + Math.Min(middle, wanted));
            while (x < side + wanted)
                x += Part(side, x, Math.Min(middle, side + wanted - x));
            Part(side + middle, x, image.Width - side - middle);
        }
        canvas.Restore();

        int Part(int from, int to, int width)
        {
            // A clip takes half the time of drawing a part of the picture.
            canvas.Save();
            canvas.ClipRect(SKRect.Create(to, 0, width, image.Height));
            canvas.DrawImage(image, to - from, 0, sampling, white);
            canvas.Restore();
            return width;
        }
    }

    /// <summary>
    /// Covers an area with a picture that repeats, pixel on pixel. That takes a twentieth of the time of a shader that computes each one.
    /// </summary>
    internal void Cover(SKRect area, SKImage part, SKPointI from)
    {
        var covered = canvas.TotalMatrix.MapRect(area);
        using var shader = part.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Nearest),
            SKMatrix.CreateTranslation(from.X, from.Y));
        var fill = Fill(SKColors.White);
        fill.Shader = shader;
        canvas.Save();
        canvas.SetMatrix(SKMatrix.Identity);
        canvas.DrawRect(covered, fill);
        canvas.Restore();
    }

    /// <summary>The whole pixel next to a point; null where the canvas is scaled or turned.</summary>
    SKPoint? Pixel(SKPoint at)
    {
        var matrix = canvas.TotalMatrix;
        if (matrix.ScaleX != scale || matrix.ScaleY != scale || matrix is not { SkewX: 0, SkewY: 0 })
            return null;
        var point = matrix.MapPoint(at);
        return new(Whole(point.X), Whole(point.Y));
    }

    /// <summary>
    /// The whole number next to one. Halves all go the same way, also those that a sum has left a little short: what stands in a row
    /// keeps its distances.
    /// </summary>
    internal static float Whole(float number) => MathF.Floor(number + 0.51f);

    public void Dispose() => paint.Dispose();

    public SKColor Faded(SKColor color) => Alpha >= 1 ? color : color.WithAlpha((byte)MathF.Round(color.Alpha * Math.Max(0, Alpha)));
}

/// <summary>Something that can be drawn inside a <see cref="Graph"/>: a board, particles, a line effect.</summary>
public interface IDrawable
{
    /// <summary>What it may cover, in the graph's coordinates.</summary>
    SKRect Bounds { get; }

    void Draw(Painter painter);
}
