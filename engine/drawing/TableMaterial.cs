using SkiaSharp;

namespace Parlour.Engine;

/// <summary>What a table is made of. Its colours come from the palette, its grain, seams and rims from here.</summary>
public enum TableMaterial { Plain, Leather, Enamel, Baize, Slate, Cherry }

/// <summary>Draws the grain of a table over its lit ground. All of it follows the window's edge, not the stage.</summary>
static class TableMaterials
{
    public static void Paint(Painter painter, SKRect window)
    {
        switch (painter.Palette.Material)
        {
            case TableMaterial.Leather: Leather(painter, window); break;
            case TableMaterial.Enamel: Enamel(painter, window); break;
            case TableMaterial.Baize: Grain.Baize.Paint(painter, window); break;
            case TableMaterial.Slate: Slate(painter, window); break;
            case TableMaterial.Cherry: Cherry(painter, window); break;
        }
    }

    static void Leather(Painter painter, SKRect window)
    {
        Grain.Leather.Paint(painter, window);
        // A seam runs round the edge: a groove, and the thread in it.
        var seam = SKRect.Inflate(window, -10, -10);
        painter.Canvas.DrawRoundRect(seam, 18, 18, painter.Line(SKColors.Black.WithAlpha(60), 5));
        var thread = painter.Line(painter.Palette["groundInk"].WithAlpha(110), 2);
        using var stitches = SKPathEffect.CreateDash([9, 7], 0);
        thread.PathEffect = stitches;
        painter.Canvas.DrawRoundRect(seam, 18, 18, thread);
    }

    static void Enamel(Painter painter, SKRect window)
    {
        var sheet = SKRect.Inflate(window, -7, -7);
        painter.Canvas.DrawRoundRect(sheet, 20, 20, painter.Line(SKColors.Black.WithAlpha(50), 9));
        painter.Canvas.DrawRoundRect(sheet, 20, 20, painter.Line(painter.Palette["groundInk"].WithAlpha(235), 4));
    }

    static void Slate(Painter painter, SKRect window)
    {
        Grain.Slate.Paint(painter, window);
        // Always the same veins: a table that changes with every picture would flicker.
        var random = new Random(11);
        for (var vein = 0; vein < 6; vein++)
        {
            using var path = new SKPathBuilder();
            // Stone has no sharp bends.
            using var bends = SKPathEffect.CreateCorner(60);
            var (x, y) = (window.Left, window.Top + window.Height * random.NextSingle());
            path.MoveTo(x, y);
            for (var slope = (random.NextSingle() - 0.5f) * 1.6f; x < window.Right;)
            {
                x += 50 + 90 * random.NextSingle();
                y += (slope + (random.NextSingle() - 0.5f) * 0.9f) * 70;
                path.LineTo(x, y);
            }
            using var line = path.Detach();
            var pen = painter.Line(painter.Palette["groundInk"].WithAlpha((byte)random.Next(14, 34)), 1.3f);
            pen.PathEffect = bends;
            painter.Canvas.DrawPath(line, pen);
        }
    }

    static void Cherry(Painter painter, SKRect window)
    {
        const float board = 92;
        var (random, cut) = (new Random(5), new Random(7));
        for (var x = window.MidX - MathF.Ceiling(window.Width / 2 / board) * board; x < window.Right; x += board)
        {
            var wood = SKRect.Create(x, window.Top, board, window.Height);
            // Each board comes from another place of the tree.
            Grain.Cherry.Paint(painter, wood, new(cut.Next(1000), cut.Next(1000)));
            var tone = random.Next(-16, 17);
            // White would make them grey. The wood's own light is weaker, so there is more of it.
            painter.Canvas.DrawRect(wood, painter.Fill(tone < 0 ? SKColors.Black.WithAlpha((byte)-tone)
                : painter.Palette["groundHi"].WithAlpha((byte)(4 * tone))));
            painter.Canvas.DrawRect(SKRect.Create(x - 1, window.Top, 2, window.Height), painter.Fill(SKColors.Black.WithAlpha(90)));
            painter.Canvas.DrawRect(SKRect.Create(x + 1, window.Top, 1, window.Height), painter.Fill(SKColors.White.WithAlpha(26)));
        }
    }
}
