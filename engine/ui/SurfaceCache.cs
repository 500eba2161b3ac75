using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Everything that makes one surface look unlike another.</summary>
readonly record struct SurfaceKey(Surface Surface, float Width, float Height, float Radii, float OtherRadii, SKColor Fill, SKColor Lip,
    float LipHeight, bool IsDisabled, float Scale, string Palette);

/// <summary>
/// Keeps drawn surfaces as pictures: soft shadows take longer than anything else on the screen, and most tiles look alike. A surface is
/// kept from its second drawing on, so what changes its size at every frame leaves nothing behind. A table and what is faded are kept at
/// once: the one covers the whole window, and of the other, drawn part by part, the lip would show through the face.
/// </summary>
sealed class SurfaceCache : IDisposable
{
    /// Enough for the hub's tiles, whatever the scale.
    const int MostStages = 4;

    /// The hub's, and that of the game.
    const int MostTables = 2;

    const int MostSeenOnce = 1000;

    readonly KeptImages<SurfaceKey> kept = new();
    readonly HashSet<SurfaceKey> seenOnce = [];

    public void Draw(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        var image = kept.Find(key);
        if (image == null && key.Surface != Surface.Table && painter.Alpha >= 1 && seenOnce.Add(key))
        {
            painter.Canvas.Save();
            painter.Align(area.Location);
            draw(painter);
            painter.Canvas.Restore();
            return;
        }

        painter.Draw(image ?? Keep(painter, key, area, draw), area.Location);
    }

    public void Dispose() => Clear();

    public void Clear()
    {
        kept.Dispose();
        seenOnce.Clear();
    }

    SKImage Keep(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        if (seenOnce.Count > MostSeenOnce)
            seenOnce.Clear();
        // A wide window shows more than the stage.
        var table = painter.Screen.Width * painter.Screen.Height / (Root.DesignWidth * Root.DesignHeight);
        return kept.Keep(key, Render(painter, area, draw), MostStages + MostTables * table, painter.Scale);
    }

    static SKImage Render(Painter painter, SKRect area, Action<Painter> draw)
    {
        var scale = painter.Scale;
        return Bands.Make((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale), canvas =>
        {
            canvas.Scale(scale);
            canvas.Translate(-area.Left, -area.Top);
            using var inner = new Painter(canvas, scale, painter.Screen) { Palette = painter.Palette };
            draw(inner);
        });
    }
}
