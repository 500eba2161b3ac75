/*
 * Draws one picture, looked up by its address, inside the element's own area. Property setters
 * only store a value and invalidate; the lookup happens at each paint, with the painter's palette.
 * From there a tiled vector picture is rendered to an image and repeated by a shader, while
 * everything else goes through the shared helper that flips, clips and places it. Attributes read
 * as text end up in the same properties.
 */
using SkiaSharp;

namespace Parlour.Engine;

public enum Fit { None, Inside, Fill, Stretch, Tile }

/// <summary>A picture of the resources: an SVG file, a group of one, or an icon.</summary>
public class Picture : Element, IColored
{
    const float DisabledAlpha = 0.6f;

    string address = "";
    Color color = Color.White;
    bool flipX, flipY, tinted;
    Fit fit = Fit.Inside;

    /// <summary>See <see cref="Pictures"/> for the addresses.</summary>
    public string Address { get => address; set => Change(ref address, value, Invalidate); }

    /// <summary>An icon has this colour; another picture is multiplied by it.</summary>
    public Color Color
    {
        get => color;
        set => Change(ref color, value, () =>
        {
            // White multiplies to no change, so only another colour asks for tinting when drawing.
            tinted = value != Color.White;
            Invalidate();
        });
    }

    public bool FlipX { get => flipX; set => Change(ref flipX, value, Invalidate); }
    public bool FlipY { get => flipY; set => Change(ref flipY, value, Invalidate); }
    public Fit Fit { get => fit; set => Change(ref fit, value, Invalidate); }

    protected override void Paint(Painter painter)
    {
        if (address.Length == 0 || Width <= 0 || Height <= 0 || Pictures.Get(address, painter.Palette) is not { } picture)
            return;
        // A picture without a vector doesn't tile; it goes on below, where Place fits it as
        // Inside.
        if (picture.Vector != null && fit == Fit.Tile)
        {
            PaintTiles(painter, Pictures.Render(picture, picture.Size, painter.Scale));
            return;
        }
        var ink = picture.Icon != null && IsGreyed ? "@faintInk" : color;
        // Other pictures have many colours.
        if (picture.Icon == null && !Enabled)
            painter.Alpha *= DisabledAlpha;
        Paint(painter, into => Pictures.Draw(painter, picture, into, ink, tinted), picture.Size);
    }

    /// <summary>Flips and fits; the rest is the given action's.</summary>
    protected void Paint(Painter painter, Action<SKRect> draw, SKSize size)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        // Mirrors about the centre, so the flipped picture still covers the same area.
        if (flipX || flipY)
            canvas.Scale(flipX ? -1 : 1, flipY ? -1 : 1, Width / 2, Height / 2);
        if (fit == Fit.Fill)
            canvas.ClipRect(Area);
        draw(Place(size));
        canvas.Restore();
    }

    /// <summary>Lays the picture out like tiles, each at its own size.</summary>
    void PaintTiles(Painter painter, SKImage image)
    {
        var (canvas, scale) = (painter.Canvas, painter.Scale);
        var paint = painter.Fill(SKColors.White);
        if (tinted)
            paint.ColorFilter = SKColorFilter.CreateBlendMode(color.In(painter.Palette), SKBlendMode.Modulate);
        canvas.Save();
        // The image has the painter's scale already, so this undoes it: at scale 2 a width of 100
        // becomes a rectangle of 200, drawn at half size.
        canvas.Scale(1 / scale);
        using var tiles = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat);
        paint.Shader = tiles;
        canvas.DrawRect(new(0, 0, Width * scale, Height * scale), paint);
        canvas.Restore();
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "of": Address = value; return true;
            case "fill": Color = value; return true;
            // Sets both directions at once: "x" also turns an earlier vertical flip off.
            case "flip": (FlipX, FlipY) = (value.Contains('x'), value.Contains('y')); return true;
            // Upper and lower case are alike; an unknown name throws.
            case "fit": Fit = Enum.Parse<Fit>(value, true); return true;
            default: return base.Set(attribute, value);
        }
    }

    /// <summary>Where something of this size stands in here.</summary>
    internal SKRect Place(SKSize size)
    {
        if (fit == Fit.Stretch)
            return Area;
        var (sx, sy) = (Width / size.Width, Height / size.Height);
        // For a size of 50 by 100 in an area of 100 by 100, the ratios are 2 and 1. Inside takes 1
        // and leaves 25 free at either side; Fill takes 2 and starts at y -50, which is why Paint
        // clips it.
        var scale = fit switch { Fit.None => 1, Fit.Fill => Math.Max(sx, sy), _ => Math.Min(sx, sy) };
        var (w, h) = (size.Width * scale, size.Height * scale);
        return SKRect.Create((Width - w) / 2, (Height - h) / 2, w, h);
    }
}
