using SkiaSharp;

namespace Parlour.Engine;

/// <summary>How the tree gets into a picture: only where something changed, and crisp at every scale.</summary>
public sealed partial class Stage
{
    /// Small places apart are cheap, even as many as snow takes in a wide window; what lies between them isn't.
    const int MostRects = 20;

    SKSizeI size;
    bool isAllDamaged = true;

    /// <summary>Pixels a stage unit, or null before the first picture.</summary>
    public float? PixelsAUnit { get; private set; }

    /// <summary>The whole window in stage units: more than the stage where the window has another shape.</summary>
    public SKRect Screen { get; private set; } = SKRect.Create(Root.DesignWidth, Root.DesignHeight);

    /// <summary>Where the stage stands in a picture of some size: as large as it fits, in the middle.</summary>
    public static (float Scale, SKPoint Offset) Fit(SKSizeI pixels)
    {
        var scale = Math.Min(pixels.Width / Root.DesignWidth, pixels.Height / Root.DesignHeight);
        return (scale, new(MathF.Round((pixels.Width - Root.DesignWidth * scale) / 2),
            MathF.Round((pixels.Height - Root.DesignHeight * scale) / 2)));
    }

    /// <summary>A distance in stage units that is a whole number of pixels: what moves by it looks the same all the way.</summary>
    internal float OnPixels(float distance) => PixelsAUnit is { } scale ? Painter.Whole(distance * scale) / scale : distance;

    public void RedrawAll() => isAllDamaged = true;

    internal void Redraw(SKRect area)
    {
        if (!area.IsEmpty)
            damage.Add(area);
    }

    /// <summary>
    /// Collects what has changed since the last picture, as pixels; nothing when the screen can stay as it is.
    /// </summary>
    public List<SKRectI> TakeDamage(SKSizeI pixels)
    {
        var (scale, offset) = Fit(pixels);
        var everything = ScreenArea(pixels);
        if (pixels != size)
        {
            if (scale != PixelsAUnit)
                ForgetDrawn();
            (size, PixelsAUnit, Screen) = (pixels, scale, everything);
            isAllDamaged = true;
            // Also what hasn't changed may show more now, or less.
            Root.Cover(SKMatrix.Identity, everything);
        }

        Root.Collect(SKMatrix.Identity, everything, damage);
        if (isAllDamaged)
        {
            isAllDamaged = false;
            damage.Clear();
            return [new(0, 0, pixels.Width, pixels.Height)];
        }

        var rects = new List<SKRectI>();
        foreach (var area in damage)
        {
            // One pixel more all round: antialiased edges reach there.
            var rect = new SKRectI((int)MathF.Floor(area.Left * scale + offset.X) - 1, (int)MathF.Floor(area.Top * scale + offset.Y) - 1,
                (int)MathF.Ceiling(area.Right * scale + offset.X) + 1, (int)MathF.Ceiling(area.Bottom * scale + offset.Y) + 1);
            rect = SKRectI.Intersect(rect, new(0, 0, pixels.Width, pixels.Height));
            if (!rect.IsEmpty)
                Merge(rects, rect);
        }

        damage.Clear();
        return rects;
    }

    /// <summary>Draws the part of the stage that lies in a rectangle of pixels.</summary>
    public void Draw(SKCanvas canvas, SKRectI pixels, SKSizeI of)
    {
        var (scale, offset) = Fit(of);
        canvas.Save();
        // A plain clip: an antialiased one would leave seams.
        canvas.ClipRect(pixels);
        canvas.Clear(palette["ground"]);
        canvas.Translate(offset.X, offset.Y);
        canvas.Scale(scale);
        using var painter = new Painter(canvas, scale, ScreenArea(of)) { Palette = palette };
        Root.Draw(painter, SKRect.Create((pixels.Left - offset.X) / scale, (pixels.Top - offset.Y) / scale, pixels.Width / scale,
            pixels.Height / scale));
        canvas.Restore();
    }

    static SKRect ScreenArea(SKSizeI pixels)
    {
        var (scale, offset) = Fit(pixels);
        return SKRect.Create(-offset.X / scale, -offset.Y / scale, pixels.Width / scale, pixels.Height / scale);
    }

    /// <summary>Keeps a few separate rectangles: two changes in opposite corners must not redraw all between them.</summary>
    static void Merge(List<SKRectI> rects, SKRectI added)
    {
        for (var i = 0; i < rects.Count; i++)
        {
            if (!rects[i].IntersectsWith(added) && rects.Count < MostRects)
                continue;
            added = SKRectI.Union(rects[i], added);
            rects.RemoveAt(i);
            i = -1;
        }
        rects.Add(added);
    }
}
