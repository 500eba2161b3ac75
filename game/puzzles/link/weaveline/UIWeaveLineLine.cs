namespace Parlour.UI.WeaveLine;

/// <summary>A line between two points. It is lit from above however it lies, so it draws itself.</summary>
public partial class UIWeaveLineLine
{
    /// A share of the line's width.
    const float Rim = 0.14f;

    sealed class Ink(UIWeaveLineLine line) : IDrawable
    {
        public SKRect Bounds => SKRect.Inflate(line.imgLine.Area, line.Width, line.Width);
        public void Draw(Painter painter) => line.Draw(painter);
    }

    /// <summary>Stands between two places of its parent.</summary>
    /// <param name="from">The one end.</param>
    /// <param name="to">The other.</param>
    /// <param name="gap">How much of the way stays free, for the points at the ends.</param>
    public void Stretch(SKPoint from, SKPoint to, float gap = 0)
    {
        MoveTo((from.X + to.X) / 2, (from.Y + to.Y) / 2);
        Height = Math.Max(0, SKPoint.Distance(from, to) - gap);
        Rotation = float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)) + 90;
        Invalidate();
    }

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        imgLine.Content = new Ink(this);
        ctrlColor.Changed.Add(imgLine.Invalidate);
        ctrlState.Changed.Add(imgLine.Invalidate);
    }

    void Draw(Painter painter)
    {
        var (canvas, from, to) = (painter.Canvas, new SKPoint(Width / 2, 0), new SKPoint(Width / 2, Height));
        if (ctrlState.SelectedPage == "gone")
        {
            var dots = painter.Line("@edge", 5);
            dots.PathEffect = SKPathEffect.CreateDash([0.01f, 14], 0);
            canvas.DrawLine(from, to, dots);
            return;
        }

        var fill = painter.Palette[ctrlState.SelectedPage == "held" ? "weave.companion" : ctrlColor.SelectedPage];
        // Down on the screen, as the turned line sees it.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Rotation));
        var rim = new SKPoint(sin * Width * Rim, cos * Width * Rim);
        canvas.DrawLine(from + rim, to + rim, painter.Line(Color.Mix(fill, SKColors.Black, 0.38f), Width));
        canvas.DrawLine(from, to, painter.Line(fill, Width));
        var streak = new SKPoint(-sin * Width * 0.22f, 0);
        canvas.DrawLine(from + streak, to + streak, painter.Line(SKColors.White.WithAlpha(89), Width * 0.14f));
    }
}
