using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// The mark round the button that the keys are on. Any colour lies below it, since every board game has a table of its own, so it is a
/// dark and a light line: one of them stands out everywhere.
/// </summary>
sealed class FocusRing : Element
{
    const float Gap = 4, Ring = 4, Rim = 3;

    float radius;
    SKRect seen;

    protected override float Overhang => Gap + Ring + Rim;

    /// <summary>Lies round something, and is cut with it. Both are given in the stage's units.</summary>
    public void Surround(SKRect area, float corners, SKRect within)
    {
        within.Offset(-area.Left, -area.Top);
        Change(ref seen, within, Invalidate);
        MoveTo(area.Left, area.Top);
        Resize(area.Width, area.Height);
        Change(ref radius, corners, Invalidate);
    }

    protected override void Paint(Painter painter)
    {
        painter.Canvas.ClipRect(seen);
        // They overlap a little, against a seam. Wholly, the light one would shine through where the ring is pale.
        Draw("@onAccent", Gap + Ring - 1, Rim + 1);
        Draw("@accent", Gap, Ring);

        void Draw(Color color, float from, float width)
        {
            var middle = from + width / 2;
            var corners = radius + middle;
            painter.Canvas.DrawRoundRect(SKRect.Inflate(Area, middle, middle), corners, corners, painter.Line(color, width));
        }
    }
}
