namespace Parlour.UI.Flow;

/// <summary>
/// One layer of a cell. It draws a piece of pipe from the cell's edge to its middle and on; what transitions can swell, such as end
/// points and markers, lies over it as a part of its own. All measures are shares of the cell.
/// </summary>
public partial class UIFlowLineFrame
{
    const float Ball = 0.72f;

    sealed class Circle(UIFlowLineFrame frame) : IDrawable
    {
        public SKRect Bounds => frame.Area;
        public void Draw(Painter painter) => frame.DrawCircle(painter);
    }

    FlowPiece piece = new(FlowLineType.None, 0, 0, 180);

    FlowLineType Type => (FlowLineType)ctrlLineType.SelectedIndex;
    bool IsHexagon => Width != Height;
    SKPoint Middle => new(Width / 2, Height / 2);
    string Fill => ctrlColor.SelectedPage;

    protected override float Overhang => Height * Pipe.Overlap;

    /// <summary>Shows a piece, or nothing where there is none.</summary>
    public void Show(FlowPiece next)
    {
        tTailTouchBegin.Stop(false);
        tTailTouchEnd.Stop(false);
        imgCircle.SetScale(1);
        Visible = next.Visible;
        if (next == piece || !next.Visible)
            return;
        piece = next;
        ctrlLineType.SelectedIndex = (int)next.Type;
        ctrlColor.SelectedIndex = next.Color;
        Invalidate();
    }

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        imgCircle.Content = new Circle(this);
    }

    protected override void Paint(Painter painter)
    {
        switch (Type)
        {
            case FlowLineType.RectBg or FlowLineType.HexesBg:
                FlowCell.Draw(painter, Area, IsHexagon, $"@{Fill}");
                break;
            case FlowLineType.RectHead or FlowLineType.HexesHead:
                DrawPipe(painter, piece.Rotation, null);
                break;
            case FlowLineType.RectTail or FlowLineType.HexesTail:
                // This light lies below the pipe, but swells with the circle above it.
                painter.Canvas.DrawCircle(Middle, Height * 0.42f * imgCircle.ScaleX, painter.Fill($"@{Fill} 35%"));
                DrawPipe(painter, piece.Rotation, null);
                break;
            case FlowLineType.RectBody or FlowLineType.HexesBody:
                DrawPipe(painter, piece.Rotation, piece.Line2Rotation);
                break;
            case FlowLineType.RectBridge:
                DrawPipe(painter, 270, 90);
                break;
        }
    }

    void DrawPipe(Painter painter, int from, int? to) =>
        Pipe.Draw(painter, Area, IsHexagon, painter.Palette[Fill], painter.Palette[Fill + "Rim"], from, to);

    void DrawCircle(Painter painter)
    {
        var canvas = painter.Canvas;
        switch (Type)
        {
            case FlowLineType.RectInit or FlowLineType.HexesInit or FlowLineType.RectHead or FlowLineType.HexesHead:
                var radius = Ball * Height / 2;
                canvas.DrawCircle(Middle + new SKPoint(0, Height * 0.06f), radius, painter.Fill($"@{Fill}Rim"));
                canvas.DrawCircle(Middle, radius, painter.Fill($"@{Fill}"));
                var shine = SKRect.Inflate(SKRect.Create(Middle, default), radius * 0.78f, radius * 0.78f);
                canvas.DrawArc(shine, 215, 110, false, painter.Line("#61FFFFFF", Height * 0.05f));
                PuzzleColors.DrawSymbol(painter, ctrlColor.SelectedIndex, Middle, Height * 0.36f);
                break;
            case FlowLineType.Select:
                canvas.DrawCircle(Middle, Height * 0.3f, painter.Fill($"@{Fill} 30%"));
                break;
            case FlowLineType.LinkComplete:
                canvas.DrawCircle(Middle, Height * 0.42f, painter.Line($"@{Fill}", Height * 0.08f));
                break;
        }
    }
}
