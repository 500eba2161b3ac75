using System.Collections.Concurrent;
using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The unevenness of a table's material. Noise takes long to compute, so only a part of it is, and that repeats: it ends on each side as
/// it begins on the other.
/// </summary>
/// <param name="Part">The size of that part in stage units: so large that nobody sees it come again.</param>
/// <param name="Across">How fine it is. A lower number along one axis makes fibres that run along it.</param>
/// <param name="Along">The same downwards.</param>
/// <param name="Strength">How much it darkens the ground.</param>
sealed record Grain(SKSizeI Part, float Across, float Along, float Strength)
{
    public static readonly Grain Leather = new(new(512, 512), 0.24f, 0.24f, 0.2f), Baize = new(new(512, 512), 0.32f, 0.9f, 0.16f),
        Slate = new(new(512, 512), 0.03f, 0.03f, 0.05f), Cherry = new(new(256, 1000), 0.06f, 0.003f, 0.16f);

    /// Nobody sees a grain that is a tenth too coarse, so a few sizes serve all scales.
    const int SizesAnOctave = 4;

    static readonly ConcurrentDictionary<(Grain, int), Lazy<SKImage>> Made = [];
    static int prepared = int.MinValue;

    /// <summary>Makes ready in the background what the tables need at a scale, and lets go of what they needed at the last.</summary>
    public static void Prepare(float scale)
    {
        var size = Size(scale);
        if (Interlocked.Exchange(ref prepared, size) == size)
            return;
        Made.Clear();
        foreach (var grain in (Grain[])[Leather, Baize, Slate, Cherry])
            Task.Run(() => grain.Get(size));
    }

    /// <param name="painter">Draws the ground before.</param>
    /// <param name="area">What is covered.</param>
    /// <param name="from">Where the part begins that repeats.</param>
    public void Paint(Painter painter, SKRect area, SKPoint from = default)
    {
        var matrix = painter.Canvas.TotalMatrix;
        var corner = matrix.MapPoint(from);
        painter.Cover(area, Get(Size(matrix.ScaleX)), new((int)MathF.Round(corner.X), (int)MathF.Round(corner.Y)));
    }

    static int Size(float scale) => (int)MathF.Round(MathF.Log2(Math.Max(scale, 0.1f)) * SizesAnOctave);

    SKImage Get(int size) => Made.GetOrAdd((this, size), _ => new(() => Make(MathF.Pow(2, (float)size / SizesAnOctave)))).Value;

    SKImage Make(float scale)
    {
        var (width, height) = ((int)MathF.Round(Part.Width * scale), (int)MathF.Round(Part.Height * scale));
        return Bands.Make(width, height, canvas =>
        {
            canvas.Scale((float)width / Part.Width, (float)height / Part.Height);
            using var noise = SKShader.CreatePerlinNoiseFractalNoise(Across, Along, 3, 3, Part);
            // One channel of the noise becomes the strength of black.
            using var ink = SKColorFilter.CreateColorMatrix(
                [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, Strength * 2.4f, 0, 0, 0, -Strength * 0.7f]);
            using var paint = new SKPaint { Shader = noise, ColorFilter = ink };
            canvas.DrawRect(SKRect.Create(Part.Width, Part.Height), paint);
        });
    }
}
