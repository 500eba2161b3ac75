using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Everything that makes one surface look unlike another.</summary>
readonly record struct SurfaceKey(Surface Surface, float Width, float Height, float Radii, float OtherRadii, SKColor Fill, SKColor Lip, float LipHeight,
    bool IsDisabled, float Scale, string Palette);

/// <summary>
/// Keeps drawn surfaces as pictures: soft shadows are the dearest thing on the screen, and most tiles look alike. A surface is
/// kept from its second drawing on, so what changes its size at every frame leaves nothing behind.
/// </summary>
sealed class SurfaceCache : IDisposable
{
    /// Enough for the table and the tiles on the largest screens.
    const long MostPixels = 20_000_000;

    readonly Dictionary<SurfaceKey, SKImage?> images = [];
    long pixels;

    public void Draw(Painter painter, SurfaceKey key, SKRect area, Action<Painter> draw)
    {
        if (!images.TryGetValue(key, out var image))
        {
            images[key] = null;
            draw(painter);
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
            draw(new(surface.Canvas, painter.Scale, painter.Screen) { Palette = painter.Palette });
            images[key] = image = surface.Snapshot();
        }
        var canvas = painter.Canvas;
        var at = canvas.TotalMatrix;
        if (at.ScaleX == painter.Scale && at.ScaleY == painter.Scale && at is { SkewX: 0, SkewY: 0 })
        {
            // On whole pixels the edges stay as crisp as if they were drawn.
            var corner = at.MapPoint(area.Left, area.Top);
            canvas.Save();
            canvas.SetMatrix(SKMatrix.Identity);
            canvas.DrawImage(image, MathF.Round(corner.X), MathF.Round(corner.Y), new SKSamplingOptions(SKFilterMode.Nearest), painter.Fill(SKColors.White));
            canvas.Restore();
            return;
        }
        var into = SKRect.Create(area.Left, area.Top, image.Width / painter.Scale, image.Height / painter.Scale);
        canvas.DrawImage(image, into, new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(SKColors.White));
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
