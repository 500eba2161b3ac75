namespace Parlour.UI.Flow;

/// <summary>
/// One layer of a cell. It draws a piece of pipe from the cell's edge to its middle and on; what transitions can swell, such as end
/// points and markers, lies over it as a part of its own. All measures are shares of the cell.
/// </summary>
public partial class UIFlowLineFrame
{
    const float Pipe = 0.4f, Ball = 0.72f, Bend = 1 / 3f, Rim = 0.0375f;
    /// Pieces reach a little into the next cell, or hairlines would show between them while the board moves.
    const float Overlap = 0.05f;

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

    protected override float Overhang => Height * Overlap;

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

    /// <summary>Draws a pipe that comes in from one side, and goes out on another or ends in the middle.</summary>
    void DrawPipe(Painter painter, int from, int? to)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        if (IsHexagon)
        {
            using var cell = FlowCell.Hexagon(Area, Overlap);
            canvas.ClipPath(cell);
        }
        else
            canvas.ClipRect(SKRect.Inflate(Area, Overhang, Overhang));
        using var bend = to is { } end && (end - from) % 180 != 0 ? Bent(from, end) : null;
        var (fill, rim) = (painter.Palette[Fill], painter.Palette[Fill + "Rim"]);
        Stroke(rim, Pipe + Rim * 2, 0, Rim);
        Stroke(fill, Pipe, 0, 0);
        Stroke(Color.Mix(fill, SKColors.White, 0.38f), 0.06f, -0.025f, -0.0875f);
        canvas.Restore();

        void Stroke(SKColor color, float width, float right, float down)
        {
            canvas.Save();
            canvas.Translate(right * Height, down * Height);
            var pen = painter.Line(color, width * Height);
            if (bend == null)
                canvas.DrawLine(Outside(from), to is { } end ? Outside(end) : Middle, pen);
            else
                canvas.DrawPath(bend, pen);
            canvas.Restore();
        }
    }

    SKPath Bent(int from, int to)
    {
        var turn = 180 - Math.Abs((to - from + 540) % 360 - 180);
        using var way = new SKPathBuilder();
        way.MoveTo(Outside(from));
        // A sharp bend is tighter, or it would begin outside the cell.
        way.ArcTo(Middle, Outside(to), Height * Math.Min(Bend, 0.46f / MathF.Tan(turn * MathF.PI / 360)));
        way.LineTo(Outside(to));
        return way.Detach();
    }

    /// <summary>A point well beyond the cell's edge.</summary>
    SKPoint Outside(int angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return Middle + new SKPoint(sin * Height, -cos * Height);
    }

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
