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
    sealed class Kept(SKImage image)
    {
        public SKImage Image => image;
        public long Pixels => (long)image.Width * image.Height;
        public long LastUse;
    }

    /// Enough for the hub's tiles, whatever the scale.
    const int MostStages = 4;

    /// The hub's, and that of the game.
    const int MostTables = 2;

    const int MostSeenOnce = 1000;

    readonly Dictionary<SurfaceKey, Kept> kept = [];
    readonly HashSet<SurfaceKey> seenOnce = [];
    long pixels, uses;

    public void Draw(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        if (!kept.TryGetValue(key, out var surface))
        {
            if (key.Surface != Surface.Table && painter.Alpha >= 1 && seenOnce.Add(key))
            {
                painter.Canvas.Save();
                painter.Align(area.Location);
                draw(painter);
                painter.Canvas.Restore();
                return;
            }
            surface = Keep(painter, key, area, draw);
        }

        surface.LastUse = ++uses;
        painter.Draw(surface.Image, area.Location);
    }

    public void Dispose() => Clear();

    public void Clear()
    {
        foreach (var surface in kept.Values)
            surface.Image.Dispose();
        kept.Clear();
        seenOnce.Clear();
        pixels = 0;
    }

    Kept Keep(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        if (seenOnce.Count > MostSeenOnce)
            seenOnce.Clear();
        var surface = new Kept(Render(painter, area, draw));
        pixels += surface.Pixels;

        // What nobody has drawn for longest goes.
        var (stage, screen) = (Root.DesignWidth * Root.DesignHeight, painter.Screen.Width * painter.Screen.Height);
        var most = (MostStages * stage + MostTables * screen) * painter.Scale * painter.Scale;
        foreach (var (oldKey, old) in pixels > most ? kept.OrderBy(pair => pair.Value.LastUse).ToArray() : [])
        {
            if (pixels <= most)
                break;
            kept.Remove(oldKey);
            pixels -= old.Pixels;
            old.Image.Dispose();
        }

        return kept[key] = surface;
    }

    static SKImage Render(Painter painter, SKRect area, Action<Painter> draw)
    {
        var scale = painter.Scale;
        using var bitmap = new SKBitmap(new SKImageInfo((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale),
            SKColorType.Bgra8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using var whole = new SKCanvas(bitmap);

        Bands.Draw(whole, bitmap.Info, bitmap.GetPixels(), bitmap.Info.Rect, canvas =>
        {
            canvas.Scale(scale);
            canvas.Translate(-area.Left, -area.Top);
            using var inner = new Painter(canvas, scale, painter.Screen) { Palette = painter.Palette };
            draw(inner);
        });

        // Else the image would be a copy.
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }
}
