using System.Runtime.InteropServices;
using SkiaSharp;

namespace Parlour.Engine;

/// <summary>The picture that the player sees, in memory. It keeps what it showed and draws only what has changed.</summary>
public sealed unsafe class Screen : IDisposable
{
    /// More pixels than this are worth several threads.
    const int ManyPixels = 300_000;
    const int Bands = 4;

    void* memory;
    SKSurface? surface;

    public SKSizeI Size { get; private set; }
    public int RowBytes => Size.Width * 4;
    public nint Pixels => (nint)memory;

    public void Resize(SKSizeI size)
    {
        if (size == Size && surface != null)
            return;
        Free();
        Size = size;
        memory = NativeMemory.AllocZeroed((nuint)(RowBytes * size.Height));
        surface = SKSurface.Create(Info(size.Height), Pixels, RowBytes);
        App.Stage.RedrawAll();
    }

    /// <summary>Draws what has changed and answers where that was.</summary>
    public List<SKRectI> Draw()
    {
        var damage = App.Stage.TakeDamage(Size);
        foreach (var rect in damage)
            if (rect.Width * rect.Height < ManyPixels)
                App.Stage.Draw(surface!.Canvas, rect, Size);
            else
                DrawInBands(rect);
        return damage;
    }

    /// <summary>A copy of the picture.</summary>
    public SKImage Copy() => SKImage.FromPixelCopy(Info(Size.Height), Pixels, RowBytes);

    public void Dispose() => Free();

    /// <summary>Records the drawing once and plays it into several strips of the memory at the same time.</summary>
    void DrawInBands(SKRectI rect)
    {
        using var recorder = new SKPictureRecorder();
        App.Stage.Draw(recorder.BeginRecording(new(0, 0, Size.Width, Size.Height)), rect, Size);
        using var picture = recorder.EndRecording();
        var height = (rect.Height + Bands - 1) / Bands;

        Parallel.For(0, Bands, band =>
        {
            var top = rect.Top + band * height;
            var rows = Math.Min(height, rect.Bottom - top);
            if (rows <= 0)
                return;
            using var strip = SKSurface.Create(Info(rows), Pixels + top * RowBytes, RowBytes);
            strip.Canvas.Translate(0, -top);
            strip.Canvas.DrawPicture(picture);
        });
    }

    SKImageInfo Info(int height) => new(Size.Width, height, SKColorType.Bgra8888, SKAlphaType.Premul);

    void Free()
    {
        surface?.Dispose();
        surface = null;
        NativeMemory.Free(memory);
        memory = null;
    }
}
