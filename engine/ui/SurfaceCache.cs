using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Everything that makes one surface look unlike another, beside its width if that is only a matter of its middle.</summary>
readonly record struct SurfaceKey(Surface Surface, float Width, float Height, float Radii, float OtherRadii, SKColor Fill,
    TileEdge Edge, float Scale, string Palette);

/// <summary>
/// Keeps drawn surfaces as pictures: soft shadows take longer than anything else on the screen, and most tiles look alike. What is faded
/// needs its picture anyway: drawn part by part, the lip would show through the face.
/// </summary>
sealed class SurfaceCache : IDisposable
{
    /// Enough for any screen's tiles, whatever the scale.
    const int MostStages = 4;

    /// The hub's, and that of the game.
    const int MostTables = 2;

    readonly KeptImages<SurfaceKey> tiles = new();
    readonly KeptImages<(SKRect Screen, float Scale, string Palette)> tables = new();

    public SKImage Tile(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw) =>
        tiles.Find(key) ?? tiles.Keep(key, Render(painter, area, draw), MostStages, painter.Scale);

    public SKImage Table(Painter painter, SKRect screen)
    {
        var key = (screen, painter.Scale, painter.Palette.Key);
        // A wide window shows more than the stage.
        var stages = screen.Width * screen.Height / (Root.DesignWidth * Root.DesignHeight);
        return tables.Find(key)
            ?? tables.Keep(key, Render(painter, screen, Surfaces.Table, isOpaque: true), MostTables * stages, painter.Scale);
    }

    public void Dispose() => Clear();

    public void Clear()
    {
        tiles.Dispose();
        tables.Dispose();
    }

    static SKImage Render(Painter painter, SKRect area, Action<Painter> draw, bool isOpaque = false)
    {
        var scale = painter.Scale;
        return Bands.Make((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale), canvas =>
        {
            canvas.Scale(scale);
            canvas.Translate(-area.Left, -area.Top);
            using var inner = new Painter(canvas, scale, painter.Screen) { Palette = painter.Palette };
            draw(inner);
        }, isOpaque);
    }
}
