namespace Parlour;

/// <summary>How an upright view, measured by half its height, fits screens of other shapes.</summary>
public static class ScreenFit
{
    /// <summary>Widens a view that would cut off a design's width; any other stays.</summary>
    public static float CameraAutoAdapt(SKSize screen, float halfHeight, float designWidth)
    {
        var aspect = screen.Width / screen.Height;
        return designWidth > aspect * 2 * halfHeight ? designWidth / aspect * 0.5f : halfHeight;
    }

    /// <summary>Shows a background as high as it is, or on a narrower screen as wide.</summary>
    public static float AdjustCamToBackground(float aspect, SKSize background, float pixelsAUnit, bool isLandscape = false)
    {
        var (width, height) = isLandscape ? (background.Height, background.Width) : (background.Width, background.Height);
        return height / pixelsAUnit * 0.5f * Math.Max(1, width / height / aspect);
    }

    /// <summary>The part of a screen, in shares of it, that a view of 1 : 2 takes. Bars fill the rest.</summary>
    public static SKRect HeroCam(SKSize screen)
    {
        var share = screen.Width / screen.Height * 2;
        return share < 1 ? SKRect.Create(0, (1 - share) / 2, 1, share) : SKRect.Create((1 - 1 / share) / 2, 0, 1 / share, 1);
    }
}

/// <summary>Keeps things in proportion to what stands around them.</summary>
public static class LayoutFit
{
    /// <summary>Gives an element the size of another one plus an offset. A largest size of 0 is no limit.</summary>
    public static void AdjustSizeByRefObject(Element element, Element reference, SKPoint offset, SKPoint most = default, bool width = true,
        bool height = true)
    {
        static float Limit(float size, float most) => most > 0 ? Math.Min(size, most) : size;
        element.Resize(width ? Limit(reference.Width + offset.X, most.X) : element.Width,
            height ? Limit(reference.Height + offset.Y, most.Y) : element.Height);
    }

    /// <summary>The gap that spreads things over a length. It never shrinks below the given one, unless they don't fit.</summary>
    public static float AutoLayoutSpacing(float length, IReadOnlyCollection<float> sizes, float gap, float factor = 1)
    {
        var free = length - sizes.Sum();
        return Math.Min(free, Math.Max(gap, free / (sizes.Count + 1) * factor));
    }
}

/// <summary>A picture that is pressed only where it is drawn.</summary>
public sealed class AlphaRaycastFilter : Picture
{
    /// <summary>From 0 to 1. What isn't stronger lets touches through.</summary>
    public float MinAlpha { get; set; }

    public override Element? Hit(SKPoint point)
    {
        if (base.Hit(point) == null || Pictures.Get(Address, App.Stage.Palette) is not { Vector: not null } picture)
            return null;
        using var pixels = Pictures.Render(picture, picture.Size, 1).PeekPixels();
        var (x, y) = ((int)(point.X / Width * pixels.Width), (int)(point.Y / Height * pixels.Height));
        return pixels.GetPixelColor(Math.Min(x, pixels.Width - 1), Math.Min(y, pixels.Height - 1)).Alpha > MinAlpha * 255 ? this : null;
    }
}
