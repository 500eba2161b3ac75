using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Fills a rectangle of pixels: a large one in strips, on several threads at the same time.</summary>
static class Bands
{
    /// More pixels than this are worth several threads.
    const int ManyPixels = 300_000;
    const int Threads = 4, Count = 8;

    /// <summary>
    /// Makes a picture. Its memory is cleared first: new memory that is read before it was written costs the system several times as much.
    /// </summary>
    /// <param name="width">In pixels.</param>
    /// <param name="height">The same.</param>
    /// <param name="draw">Fills it.</param>
    /// <param name="isOpaque">Nothing shines through it, so it can be copied to the screen as it is.</param>
    public static SKImage Make(int width, int height, Action<SKCanvas> draw, bool isOpaque = false)
    {
        var info = new SKImageInfo(width, height, SKColorType.Bgra8888, isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul);
        var (memory, size) = PictureMemory.Take(info.BytesSize);
        using (var surface = SKSurface.Create(info, memory, info.RowBytes))
            Draw(surface.Canvas, info, memory, info.Rect, canvas =>
            {
                canvas.Clear();
                draw(canvas);
            });
        using var pixels = new SKPixmap(info, memory, info.RowBytes);
        return SKImage.FromPixels(pixels, (address, _) => PictureMemory.Return(address, size));
    }

    /// <param name="canvas">The canvas on the pixels, for a small rectangle.</param>
    /// <param name="info">The whole picture to which the rectangle belongs.</param>
    /// <param name="pixels">Its memory.</param>
    /// <param name="area">The rectangle.</param>
    /// <param name="draw">Draws into the whole picture. It is called once, on this thread.</param>
    public static void Draw(SKCanvas canvas, SKImageInfo info, nint pixels, SKRectI area, Action<SKCanvas> draw)
    {
        if (area.Width * area.Height < ManyPixels)
        {
            draw(canvas);
            return;
        }

        using var recorder = new SKPictureRecorder();
        draw(recorder.BeginRecording(info.Rect));
        using var picture = recorder.EndRecording();
        var height = (area.Height + Count - 1) / Count;
        var (next, left, done) = (0, Count, new ManualResetEventSlim(false, spinCount: 0));
        for (var i = 1; i < Threads; i++)
            Task.Run(Fill);
        try
        {
            Fill();
        }
        finally
        {
            // The others still draw what ends here. While this thread waits it doesn't work: spinning took a seventh of each frame.
            done.Wait();
        }

        // Whoever is free takes the next strip, so the last one isn't long in coming.
        void Fill()
        {
            for (var band = Interlocked.Increment(ref next); band <= Count; band = Interlocked.Increment(ref next))
                try
                {
                    var top = area.Top + (band - 1) * height;
                    var rows = Math.Min(height, area.Bottom - top);
                    if (rows <= 0)
                        continue;
                    using var strip = SKSurface.Create(info.WithSize(info.Width, rows), pixels + top * info.RowBytes, info.RowBytes);
                    strip.Canvas.Translate(0, -top);
                    strip.Canvas.DrawPicture(picture);
                }
                finally
                {
                    if (Interlocked.Decrement(ref left) == 0)
                        done.Set();
                }
        }
    }
}
