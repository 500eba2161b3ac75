using Parlour.Ludo;

namespace Parlour.UI.Ludo;

/// <summary>Shows where each token that can be chosen would go: dots along its way, and a ring on the last square.</summary>
public sealed class TokenWays : Element
{
    const float Dot = 6, DotGap = 12, TargetSize = 12;

    readonly List<SKPoint[]> ways = [];
    Color color = Color.Clear;

    /// <param name="tokens">Those of one player; none to hide all ways.</param>
    /// <param name="dice">The roll.</param>
    public void Show(IReadOnlyList<OfflineTokenHandler> tokens, int dice)
    {
        ways.Clear();
        foreach (var token in tokens.DistinctBy(token => token.currentPositionIndex))
        {
            color = $"@ludo.{GlobalStorage.playersColors[token.myPlayer.myTokensColor]}";
            // Out of the base it is one jump.
            int[] start = token.currentPositionIndex == OfflineTokenHandler.START_POSITION ? [] : [token.currentPositionIndex];
            ways.Add([.. start.Concat(token.WayFor(dice)).Select(place => UIToken.OnBoard(token.PointOf(place)))]);
        }
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        foreach (var way in ways)
        {
            DrawDots(painter, way);
            painter.Canvas.DrawCircle(way[^1], TargetSize + 3, painter.Fill(new SKColor(0xFF, 0xFC, 0xF3)));
            painter.Canvas.DrawCircle(way[^1], TargetSize - 1, painter.Line(color, 4));
            painter.Canvas.DrawCircle(way[^1], TargetSize / 3, painter.Fill(color));
        }
    }

    void DrawDots(Painter painter, SKPoint[] way)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(way, false);
        using var path = builder.Detach();
        using var dots = SKPathEffect.CreateDash([0.1f, DotGap], 0);
        var pen = painter.Line(color, Dot);
        pen.PathEffect = dots;
        painter.Canvas.DrawPath(path, pen);
    }
}
