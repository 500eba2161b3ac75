using SkiaSharp;

namespace Parlour.Engine;

/// <summary>A small piece of a table with its seams and rims, to choose one by.</summary>
public sealed class TableSample(Palette table, SKSize size, float radius) : IDrawable
{
    /// How small the material is shown.
    const float Scale = 0.4f;

    public SKRect Bounds => new(0, 0, size.Width, size.Height);

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        using var shape = new SKRoundRect(Bounds, radius);
        canvas.ClipRoundRect(shape, antialias: true);
        canvas.Scale(Scale);
        using var small = new Painter(canvas, painter.Scale, new(0, 0, size.Width / Scale, size.Height / Scale)) { Palette = table };
        Surfaces.Table(small);
        canvas.Restore();
    }
}
