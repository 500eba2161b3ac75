using System.Runtime.InteropServices;
using SkiaSharp;

namespace Parlour.Engine;

/// <summary>The picture that the player sees, in memory. It keeps what it showed and draws only what has changed.</summary>
public sealed unsafe class Screen : IDisposable
{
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
        surface = SKSurface.Create(Info, Pixels, RowBytes);
        App.Stage.RedrawAll();
    }

    /// <summary>Draws what has changed and answers where that was.</summary>
    public List<SKRectI> Draw()
    {
        var damage = App.Stage.TakeDamage(Size);
        foreach (var rect in damage)
            Bands.Draw(surface!.Canvas, Info, Pixels, rect, canvas => App.Stage.Draw(canvas, rect, Size));
        return damage;
    }

    /// <summary>A copy of the picture.</summary>
    public SKImage Copy() => SKImage.FromPixelCopy(Info, Pixels, RowBytes);

    public void Dispose() => Free();

    SKImageInfo Info => new(Size.Width, Size.Height, SKColorType.Bgra8888, SKAlphaType.Premul);

    void Free()
    {
        surface?.Dispose();
        surface = null;
        NativeMemory.Free(memory);
        memory = null;
    }
}
