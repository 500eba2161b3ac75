namespace Parlour;

/// <summary>Draws the piece of a line that lies in one cell. All measures are shares of the cell's height.</summary>
static class Pipe
{
    const float Width = 0.4f, Bend = 1 / 3f, Rim = 0.0375f;

    /// Pieces reach a little into the next cell, or hairlines would show between them while the board moves.
    public const float Overlap = 0.05f;

    /// <summary>A pipe that comes in from one side, and goes out on another or ends in the middle.</summary>
    /// <param name="painter">Draws it.</param>
    /// <param name="cell">The cell's place.</param>
    /// <param name="isHexagon">The cell is a hexagon, not a square.</param>
    /// <param name="fill">Its colour.</param>
    /// <param name="rim">The colour of its edge.</param>
    /// <param name="from">The side where it comes in, clockwise from the top in degrees.</param>
    /// <param name="to">The side where it goes out.</param>
    public static void Draw(Painter painter, SKRect cell, bool isHexagon, SKColor fill, SKColor rim, int from, int? to)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        if (isHexagon)
        {
            using var shape = FlowCell.Hexagon(cell, Overlap);
            canvas.ClipPath(shape);
        }
        else
            canvas.ClipRect(SKRect.Inflate(cell, cell.Height * Overlap, cell.Height * Overlap));

        using var bend = to is { } end && (end - from) % 180 != 0 ? Bent(cell, from, end) : null;
        Stroke(rim, Width + Rim * 2, 0, Rim);
        Stroke(fill, Width, 0, 0);
        Stroke(Color.Mix(fill, SKColors.White, 0.38f), 0.06f, -0.025f, -0.0875f);
        canvas.Restore();

        void Stroke(SKColor color, float width, float right, float down)
        {
            canvas.Save();
            canvas.Translate(right * cell.Height, down * cell.Height);
            var pen = painter.Line(color, width * cell.Height);
            if (bend == null)
                canvas.DrawLine(Outside(cell, from), to is { } end ? Outside(cell, end) : Middle(cell), pen);
            else
                canvas.DrawPath(bend, pen);
            canvas.Restore();
        }
    }

    static SKPath Bent(SKRect cell, int from, int to)
    {
        var turn = 180 - Math.Abs((to - from + 540) % 360 - 180);
        using var way = new SKPathBuilder();
        way.MoveTo(Outside(cell, from));
        // A sharp bend is tighter, or it would begin outside the cell.
        way.ArcTo(Middle(cell), Outside(cell, to), cell.Height * Math.Min(Bend, 0.46f / MathF.Tan(turn * MathF.PI / 360)));
        way.LineTo(Outside(cell, to));
        return way.Detach();
    }

    static SKPoint Middle(SKRect cell) => new(cell.MidX, cell.MidY);

    /// <summary>A point well beyond the cell's edge.</summary>
    static SKPoint Outside(SKRect cell, int angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return Middle(cell) + new SKPoint(sin * cell.Height, -cos * cell.Height);
    }
}
