namespace Parlour.UI.WeaveLine;

/// <summary>The veil of the stages that teach. It leaves the goal, the line to take and the point to reach in the light.</summary>
public partial class UIWeaveLineGuideFrame
{
    /// <param name="page">Which words go with it.</param>
    /// <param name="line">The ends of the line, on the stage.</param>
    /// <param name="point">The point to reach.</param>
    /// <param name="goal">The picture of the goal.</param>
    public void Show(int page, (SKPoint From, SKPoint To) line, SKPoint point, SKRect goal)
    {
        Visible = true;
        frmMask2.ctrlGuideStep.SelectedIndex = page;
        frmMask2.veil.Content = new Veil(Area, line, point, goal);
        frmMask1.MoveTo(point.X, point.Y);
        frmMask3.MoveTo((line.From.X + line.To.X) / 2, (line.From.Y + line.To.Y) / 2);
        frmMask1.tPulse.Play(-1);
        frmMask3.tPulse.Play(-1);
    }

    public void Hide()
    {
        Visible = false;
        frmMask1.tPulse.Stop();
        frmMask3.tPulse.Stop();
    }

    sealed class Veil(SKRect area, (SKPoint From, SKPoint To) line, SKPoint point, SKRect goal) : IDrawable
    {
        const float Light = 84;

        // Beside the stage the window goes on.
        public SKRect Bounds { get; } = SKRect.Inflate(area, 3000, 3000);

        public void Draw(Painter painter)
        {
            var canvas = painter.Canvas;
            canvas.SaveLayer();
            canvas.DrawRect(Bounds, painter.Fill(((Color)"@scrim").Fade(0.82f)));
            var light = painter.Line(SKColors.White, Light);
            light.BlendMode = SKBlendMode.DstOut;
            // All that the line sweeps on its way to the point.
            using var builder = new SKPathBuilder();
            builder.AddPoly([line.From, point, line.To], true);
            using var sweep = builder.Detach();
            canvas.DrawPath(sweep, light);
            light.Style = SKPaintStyle.Fill;
            canvas.DrawPath(sweep, light);
            canvas.DrawRoundRect(SKRect.Inflate(goal, 6, 6), 28, 28, light);
            canvas.Restore();
        }
    }
}
