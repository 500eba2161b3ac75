using SkiaSharp;

namespace Parlour.Engine;

/// <summary>What a graph is made of: how its rectangle is lit and what lies around it.</summary>
public enum Surface
{
    /// <summary>Fill and line, nothing else.</summary>
    Plain,
    /// <summary>Raised: a lit face on a coloured lip, with its shadows.</summary>
    Tile,
    /// <summary>Lies on the table and casts a soft shadow, but has no lip.</summary>
    Card,
    /// <summary>Sunken into what it lies in.</summary>
    Tray,
    /// <summary>A flat cut-out: corridors, outlines, empty cells.</summary>
    Cutout,
    /// <summary>A thin line let into a face, with hollow corners.</summary>
    Inlay,
    /// <summary>The table itself. It covers the whole window, whatever the graph's size.</summary>
    Table,
}

/// <summary>What lies around the face of a tile.</summary>
/// <param name="LipFill">The colour of the lip.</param>
/// <param name="Lip">Its height.</param>
/// <param name="Sink">How far the face stands below its place; the lip's lower edge stays.</param>
/// <param name="IsDisabled">It lost its colour and its shadows.</param>
/// <param name="LineFill">The colour of a line round all of it.</param>
/// <param name="Line">Its width.</param>
readonly record struct TileEdge(SKColor LipFill, float Lip, float Sink, bool IsDisabled, SKColor LineFill, float Line);

/// <summary>Draws surfaces. The numbers are the look's recipes; a shadow's blur is twice its sigma.</summary>
public static class Surfaces
{
    /// <summary>The widest reach of a shadow below and beside a surface.</summary>
    public const float Reach = 34;

    /// So far from its corners a surface looks the same all along: the widest blur ends there.
    const float Soft = 26;

    /// So many pixels of a wide surface's middle are kept.
    const int Middle = 64;

    /// How many times the lit table is enlarged.
    const int Coarse = 8;

    internal static void Paint(Painter painter, Surface surface, SKRoundRect shape, SKColor fill, TileEdge edge = default)
    {
        var cache = App.One<SurfaceCache>();
        if (surface == Surface.Table)
        {
            var screen = AllOf(painter.Screen);
            painter.Draw(cache.Table(painter, screen), screen.Location);
            return;
        }

        if (surface is Surface.Plain or Surface.Inlay)
        {
            PaintAnew(painter, surface, shape, fill, edge);
            return;
        }

        // Its edges lie between pixels, or each would be a soft line; so it is drawn by itself, and then lands on whole ones. Equal
        // surfaces have equal sizes wherever they stand.
        var (radii, scale) = (shape.Radii, painter.Scale);
        var (width, height) = (Painter.Whole(shape.Width * scale), Painter.Whole(shape.Height * scale));
        edge = edge with { Lip = Painter.Whole(edge.Lip * scale) / scale, Line = Painter.Whole(edge.Line * scale) / scale };

        // A wide one is drawn narrow, and its middle repeated: one picture serves every width.
        var sides = MathF.Ceiling(2 * (radii.Max(corner => corner.X) + Soft) * scale);
        var middle = (int)Math.Max(0, width - sides);
        if (middle > 0)
            width = sides + Middle;

        // Only what stands on the table casts a shadow; that falls down.
        var isRaised = surface is Surface.Tile or Surface.Card;
        var (beside, above, below) = isRaised ? (Soft, Soft - 8, Soft + 8 + edge.Lip - Math.Min(0, edge.Sink)) : (2, 2, 2);
        var area = new SKRect(-Pixels(beside), -Pixels(above), width / scale + Pixels(beside), height / scale + Pixels(below));

        var key = new SurfaceKey(surface, width, height, radii[0].X + radii[2].X * 1000, radii[1].X + radii[3].X * 1000, fill, edge, scale,
            painter.Palette.Key);
        var picture = cache.Tile(painter, key, area, inner =>
        {
            using var whole = new SKRoundRect();
            whole.SetRectRadii(SKRect.Create(width / scale, height / scale), radii);
            PaintAnew(inner, surface, whole, fill, edge);
        });
        painter.Draw(picture, shape.Rect.Location + area.Location, middle > 0 ? Middle : 0, middle);

        float Pixels(float units) => MathF.Ceiling(units * scale) / scale;
    }

    static void PaintAnew(Painter painter, Surface surface, SKRoundRect shape, SKColor fill, TileEdge edge)
    {
        switch (surface)
        {
            case Surface.Tile:
                Tile(painter, shape, fill, edge);
                break;

            case Surface.Card:
                Shadow(painter, shape, 2, 3, 0.35f);
                Shadow(painter, shape, 8, 16, 0.26f);
                painter.Canvas.DrawRoundRect(shape, painter.Fill(fill));
                break;

            case Surface.Tray:
                var shine = SKColors.White.WithAlpha(painter.Palette.IsDark ? (byte)41 : (byte)89);
                using (var rim = Shift(shape, 1.5f))
                    painter.Canvas.DrawRoundRect(rim, painter.Fill(shine));
                painter.Canvas.DrawRoundRect(shape, painter.Fill(fill));
                InnerShadow(painter, shape, 5, 10, 0.42f);
                break;

            case Surface.Cutout:
                painter.Canvas.DrawRoundRect(shape, painter.Fill(fill));
                InnerShadow(painter, shape, 3, 8, 0.45f);
                break;

            case Surface.Inlay:
                Inlay(painter, shape, fill);
                break;
            default:
                painter.Canvas.DrawRoundRect(shape, painter.Fill(fill));
                break;
        }
    }

    static void Tile(Painter painter, SKRoundRect face, SKColor fill, TileEdge edge)
    {
        var canvas = painter.Canvas;
        // The lip's lower edge rests on the table while the face sinks towards it.
        var below = Math.Max(0, edge.Lip - edge.Sink);
        if (!edge.IsDisabled)
        {
            using var bottom = Shift(face, below);
            Shadow(painter, bottom, 2, 3, 0.35f);
            if (edge.Sink <= 0)
                Shadow(painter, bottom, 8, 16, edge.Sink < 0 ? 0.34f : 0.26f);
            // All round: a white face on a white card has an upper edge, too.
            Shadow(painter, face, 0, 3, 0.2f);
        }

        if (edge.Line > 0 && !edge.IsDisabled)
        {
            // It lies behind the tile: beside it, their soft edges would let the shadow through.
            using var around = new SKRoundRect(face);
            around.Inflate(edge.Line, edge.Line);
            using var rim = Deepen(around, below);
            canvas.DrawRoundRect(rim, painter.Fill(edge.LineFill));
        }

        // What is disabled loses its colour, whatever that is: the faint label has to be read on it.
        if (below > 0)
        {
            using var lip = Lip(face, below);
            canvas.DrawRoundRect(lip, painter.Fill(edge.IsDisabled ? Grey(0.6f) : edge.LipFill));
        }

        if (edge.IsDisabled)
            canvas.DrawRoundRect(face, painter.Fill(Grey(0.25f)));
        else
            Light(painter, face, fill);

        // A line of light along the upper inner edge: strong on bone alone, or others look bitten off where they lie on it.
        canvas.Save();
        canvas.ClipRoundRect(face, antialias: true);
        var shine = painter.Palette.IsDark ? new SKColor(0xFF, 0xEC, 0xCF, 41)
            : SKColors.White.WithAlpha(!edge.IsDisabled && Brightness(fill) > 200 ? (byte)230 : (byte)46);
        canvas.ClipRect(new(face.Rect.Left, face.Rect.Top, face.Rect.Right, face.Rect.MidY));
        using var strip = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        strip.AddRoundRect(face);
        using var lower = Shift(face, 2);
        strip.AddRoundRect(lower);
        using var line = strip.Detach();
        canvas.DrawPath(line, painter.Fill(shine));
        canvas.Restore();

        SKColor Grey(float share) => Color.Mix(painter.Palette["surface"], painter.Palette["slot"], share);
    }

    /// <summary>
    /// Fills a face that is lit from above. The colours are so close that a strip for each looks the same as a gradient, which takes
    /// sixty times as long: three milliseconds for a dialog.
    /// </summary>
    static void Light(Painter painter, SKRoundRect face, SKColor fill)
    {
        // Up to its edges and beyond: a pixel that the face covers only by half is lit, too, or it would show the lip as a thin line.
        var (canvas, area) = (painter.Canvas, SKRect.Inflate(face.Rect, 2, 2));
        var (top, low) = Lit(painter, fill);
        var steps = Math.Abs(top.Red - low.Red) + Math.Abs(top.Green - low.Green) + Math.Abs(top.Blue - low.Blue);
        if (steps == 0)
        {
            canvas.DrawRoundRect(face, painter.Fill(fill));
            return;
        }

        canvas.Save();
        canvas.ClipRoundRect(face, antialias: true);
        var strip = area;
        for (var i = 0; i <= steps; i++)
        {
            // A strip begins at the very number where the last has ended, so no pixel is painted twice or left out.
            strip.Bottom = area.Top + area.Height * (i + 1) / (steps + 1);
            var paint = painter.Fill(Color.Mix(top, low, (float)i / steps));
            paint.IsAntialias = false;
            canvas.DrawRect(strip, paint);
            strip.Top = strip.Bottom;
        }
        canvas.Restore();
    }

    /// <summary>
    /// The face's colours at the top and below: bone from raised to surface, lacquer a little lighter at the top. A dark board
    /// stays even, or its upper cells would vanish in the light.
    /// </summary>
    static (SKColor, SKColor) Lit(Painter painter, SKColor fill) =>
        fill == painter.Palette["surface"] ? (painter.Palette["raised"], fill)
        : fill == painter.Palette["board"] ? (fill, fill) : (Color.Mix(fill, SKColors.White, 0.09f), fill);

    static int Brightness(SKColor c) => (c.Red * 3 + c.Green * 6 + c.Blue) / 10;

    public static void Shadow(Painter painter, SKRoundRect shape, float down, float blur, float strength)
    {
        if (App.Stage.Quality == Quality.Plain)
            return;
        var paint = painter.Fill(painter.Palette["shadow"].WithAlpha((byte)(255 * strength)));
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
        paint.MaskFilter = soft;
        using var cast = Shift(shape, down);
        painter.Canvas.DrawRoundRect(cast, paint);
    }

    static void InnerShadow(Painter painter, SKRoundRect shape, float down, float blur, float strength)
    {
        if (App.Stage.Quality == Quality.Plain)
            return;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ClipRoundRect(shape, antialias: true);
        using var outside = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };

        outside.AddRect(SKRect.Inflate(shape.Rect, 40, 40));
        using var lit = Shift(shape, down);
        outside.AddRoundRect(lit);
        using var path = outside.Detach();
        var paint = painter.Fill(painter.Palette["shadow"].WithAlpha((byte)(255 * strength)));
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
        paint.MaskFilter = soft;
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>A little more than the window, so that no edge shows a gap where a kept picture stands on whole pixels.</summary>
    static SKRect AllOf(SKRect screen) => SKRect.Inflate(screen, 1, 1);

    internal static void Table(Painter painter)
    {
        var screen = AllOf(painter.Screen);
        using var lit = Lamplight(painter.Palette, screen);
        painter.Canvas.DrawImage(lit, SKRect.Create(screen.Left, screen.Top, lit.Width * Coarse, lit.Height * Coarse),
            new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(SKColors.White));
        TableMaterials.Paint(painter, painter.Screen);
    }

    /// <summary>
    /// The table's colour, which darkens downwards, in the light of the lamp above. It is so soft that it is drawn small and enlarged, in a
    /// fraction of the time. Both are mixed before they become pixels: laid over each other, the faint end of the light was a dark arc.
    /// </summary>
    static SKImage Lamplight(Palette palette, SKRect screen)
    {
        const int across = 760, down = 640;
        var (ground, light) = (palette["ground"], palette["groundHi"]);
        return Bands.Make((int)MathF.Ceiling(screen.Width / Coarse), (int)MathF.Ceiling(screen.Height / Coarse), canvas =>
        {
            canvas.Scale(1f / Coarse);
            canvas.Translate(-screen.Left, -screen.Top);
            using var shade = SKShader.CreateLinearGradient(new(0, 0), new(0, Root.DesignHeight), [ground, palette["groundLo"]], null,
                SKShaderTileMode.Clamp);
            using var lamp = SKShader.CreateRadialGradient(new(0, 0), across, [light, light.WithAlpha(0)], null, SKShaderTileMode.Clamp,
                SKMatrix.CreateScaleTranslation(1, (float)down / across, 320, -80));
            using var both = SKShader.CreateCompose(shade, lamp);
            using var paint = new SKPaint { Shader = both };
            canvas.DrawPaint(paint);
        }, isOpaque: true);
    }

    /// <summary>Makes ready in the background what the tables of board games take longest for.</summary>
    public static void PrepareTables()
    {
        if (App.Stage.PixelsAUnit is { } scale)
            Grain.Prepare(scale);
    }

    static void Inlay(Painter painter, SKRoundRect shape, SKColor color)
    {
        var (rect, r) = (shape.Rect, shape.Radii[0].X);
        using var line = new SKPathBuilder();
        line.MoveTo(rect.Left + r, rect.Top);
        line.LineTo(rect.Right - r, rect.Top);

        line.ArcTo(SKRect.Create(rect.Right - r, rect.Top - r, r * 2, r * 2), 180, -90, false);
        line.LineTo(rect.Right, rect.Bottom - r);
        line.ArcTo(SKRect.Create(rect.Right - r, rect.Bottom - r, r * 2, r * 2), 270, -90, false);
        line.LineTo(rect.Left + r, rect.Bottom);
        line.ArcTo(SKRect.Create(rect.Left - r, rect.Bottom - r, r * 2, r * 2), 0, -90, false);
        line.LineTo(rect.Left, rect.Top + r);
        line.ArcTo(SKRect.Create(rect.Left - r, rect.Top - r, r * 2, r * 2), 90, -90, false);
        line.Close();
        using var path = line.Detach();
        painter.Canvas.DrawPath(path, painter.Line(color, 2));
    }

    static SKRoundRect Shift(SKRoundRect shape, float down)
    {
        var shifted = new SKRoundRect(shape);
        shifted.Offset(0, down);
        return shifted;
    }

    static SKRoundRect Deepen(SKRoundRect shape, float by)
    {
        var rect = shape.Rect;
        rect.Bottom += by;
        var deeper = new SKRoundRect();
        deeper.SetRectRadii(rect, shape.Radii);
        return deeper;
    }

    /// <summary>What shows of a tile below its face. Behind the face's other edges it would shine through as a thin line.</summary>
    static SKRoundRect Lip(SKRoundRect face, float below)
    {
        var (rect, radii) = (face.Rect, face.Radii);
        rect = new(rect.Left, rect.Bottom - Math.Max(radii[2].Y, radii[3].Y), rect.Right, rect.Bottom + below);
        var lip = new SKRoundRect();
        lip.SetRectRadii(rect, [default, default, radii[2], radii[3]]);
        return lip;
    }
}
