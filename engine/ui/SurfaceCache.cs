using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Everything that makes one surface look unlike another.</summary>
readonly record struct SurfaceKey(Surface Surface, float Width, float Height, float Radii, float OtherRadii, SKColor Fill, SKColor Lip,
    float LipHeight, bool IsDisabled, float Scale, string Palette);

/// <summary>
/// Keeps drawn surfaces as pictures: soft shadows are the dearest thing on the screen, and most tiles look alike. A surface is
/// kept from its second drawing on, so what changes its size at every frame leaves nothing behind. A faded one is kept at once:
/// drawn part by part, its lip would show through its face.
/// </summary>
sealed class SurfaceCache : IDisposable
{
    /// Enough for the table and the tiles on the largest screens.
    const long MostPixels = 20_000_000;

    readonly Dictionary<SurfaceKey, SKImage?> images = [];
    long pixels;

    public void Draw(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        if (!images.TryGetValue(key, out var image) && painter.Alpha >= 1)
        {
            images[key] = null;
            painter.Canvas.Save();
            painter.Align(area.Location);
            draw(painter);
            painter.Canvas.Restore();
            return;
        }

        if (image == null)
        {
            var (width, height) = ((int)MathF.Ceiling(area.Width * painter.Scale), (int)MathF.Ceiling(area.Height * painter.Scale));
            if ((pixels += (long)width * height) > MostPixels)
                Clear();
            using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
            surface.Canvas.Scale(painter.Scale);
            surface.Canvas.Translate(-area.Left, -area.Top);
            using var inner = new Painter(surface.Canvas, painter.Scale, painter.Screen) { Palette = painter.Palette };
            draw(inner);
            images[key] = image = surface.Snapshot();
        }

        painter.Draw(image, area.Location);
    }

    public void Dispose() => Clear();

    public void Clear()
    {
        foreach (var image in images.Values)
            image?.Dispose();
        images.Clear();
        pixels = 0;
    }
}
