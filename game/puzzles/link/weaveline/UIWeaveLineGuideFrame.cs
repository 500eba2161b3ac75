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

    sealed class Veil : IDrawable, IDisposable
    {
        const float Light = 84;

        /// One shape with holes: a layer to cut them from would be expensive in every frame.
        readonly SKPath veil;

        public Veil(SKRect area, (SKPoint From, SKPoint To) line, SKPoint point, SKRect goal)
        {
            // Beside the stage the window goes on.
            Bounds = SKRect.Inflate(area, 3000, 3000);
            // All that the line sweeps on its way to the point.
            using var sweep = Build(path => path.AddPoly([line.From, point, line.To], true));
            using var pen = new SKPaint { Style = SKPaintStyle.StrokeAndFill, StrokeWidth = Light, StrokeJoin = SKStrokeJoin.Round };
            using var swept = pen.GetFillPath(sweep);
            using var target = Build(path => path.AddRoundRect(new SKRoundRect(SKRect.Inflate(goal, 6, 6), 28)));
            using var holes = swept.Op(target, SKPathOp.Union);
            using var everything = Build(path => path.AddRect(Bounds));
            veil = everything.Op(holes, SKPathOp.Difference);
        }

        public SKRect Bounds { get; }

        public void Draw(Painter painter) => painter.Canvas.DrawPath(veil, painter.Fill(((Color)"@scrim").Fade(0.82f)));

        public void Dispose() => veil.Dispose();

        static SKPath Build(Action<SKPathBuilder> add)
        {
            using var builder = new SKPathBuilder();
            add(builder);
            return builder.Detach();
        }
    }
}
