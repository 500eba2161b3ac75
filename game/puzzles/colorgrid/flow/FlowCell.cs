namespace Parlour;

/// <summary>The outline of a single cell, for the board and for the tint of covered cells.</summary>
static class FlowCell
{
    const float Gap = 0.03f, Radius = 0.14f;

    /// <summary>Fills a cell.</summary>
    /// <param name="area">Its place with its share of the gaps.</param>
    /// <param name="isHexagon">A hexagon that lies on a side, or a square.</param>
    public static void Draw(Painter painter, SKRect area, bool isHexagon, Color color)
    {
        if (isHexagon)
        {
            using var shape = Hexagon(area, -Gap);
            painter.Canvas.DrawPath(shape, painter.Fill(color));
            return;
        }
        var gap = area.Height * Gap;
        painter.Canvas.DrawRoundRect(SKRect.Inflate(area, -gap, -gap), area.Height * Radius, area.Height * Radius, painter.Fill(color));
    }

    /// <param name="beyond">How far the outline reaches over the cell's, as a share of its height.</param>
    public static SKPath Hexagon(SKRect area, float beyond)
    {
        using var builder = new SKPathBuilder();
        // The corners lie on a circle that is wider than the cell is high.
        var reach = area.Height * (0.5f + beyond) / 0.866f;
        builder.AddPoly([.. Enumerable.Range(0, 6).Select(corner => MathF.SinCos(corner * MathF.PI / 3))
            .Select(at => new SKPoint(area.MidX + at.Cos * reach, area.MidY + at.Sin * reach))], true);
        return builder.Detach();
    }
}
