using Parlour.ColorGrid;

namespace Parlour.UI.ColorFill;

/// <summary>
/// A snake's piece in one cell. Its body reaches over to the cells before and after it, so that a snake is one shape on one lip.
/// All measures are in the units of a cell.
/// </summary>
public partial class UIColorIcon
{
    const float Gap = 6, Radius = 20, Lip = 8, Line = 14;
    /// Pieces reach a little over the edge, or hairlines would show between cells.
    const float Over = 3;

    /// <summary>The sides on which the snake goes on, and whether it starts here.</summary>
    readonly record struct Piece(string Color, bool Left, bool Up, bool Right, bool Down, bool IsStart);

    Piece piece = new("c1", false, false, false, false, true);

    protected override float Overhang => Lip;

    public void Show(PointStruct cell)
    {
        Visible = cell.colorType != ColorType.NONE;
        if (!Visible)
            return;
        bool To(int x, int y) =>
            new[] { cell.lastPoint, cell.nextPoint }.Any(next => next?.col == cell.col + x && next.row == cell.row + y);
        var next = new Piece(ColorFillTool.GetColorToken(cell.colorType), To(-1, 0), To(0, -1), To(1, 0), To(0, 1), cell.lastPoint == null);
        if (next == piece)
            return;
        piece = next;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var canvas = painter.Canvas;
        var (color, rim) = (painter.Palette[piece.Color], painter.Palette[piece.Color + "Rim"]);
        using var lip = Body(0.75f);
        canvas.Save();
        canvas.Translate(0, Lip);

        canvas.DrawPath(lip, painter.Fill(rim));
        canvas.Restore();
        using var body = Body(Over);
        canvas.DrawPath(body, painter.Fill(color));
        using var way = Way();
        var pen = painter.Line(Color.Mix(color, SKColors.White, 0.3f), Line);
        pen.StrokeCap = SKStrokeCap.Butt;
        canvas.DrawPath(way, pen);
        if (!piece.IsStart)
            return;
        var middle = new SKPoint(Width / 2, Height / 2);
        canvas.DrawCircle(middle, 22, painter.Fill("@picture.peg"));
        canvas.DrawCircle(middle, 10, painter.Fill(rim));
    }

    /// <param name="over">How far it reaches into the next cells.</param>
    SKPath Body(float over)
    {
        using var builder = new SKPathBuilder();
        using var middle = new SKRoundRect();
        var (near, far) = (Gap, Width - Gap);

        SKPoint Corner(bool one, bool other) => one || other ? SKPoint.Empty : new(Radius, Radius);
        middle.SetRectRadii(new(near, near, far, far),
            [Corner(piece.Left, piece.Up), Corner(piece.Up, piece.Right), Corner(piece.Right, piece.Down), Corner(piece.Down, piece.Left)]);
        builder.AddRoundRect(middle);
        if (piece.Left)
            builder.AddRect(new(-over, near, Width / 2, far));
        if (piece.Right)
            builder.AddRect(new(Width / 2, near, Width + over, far));
        if (piece.Up)
            builder.AddRect(new(near, -over, far, Height / 2));
        if (piece.Down)
            builder.AddRect(new(near, Height / 2, far, Height + over));
        return builder.Detach();
    }

    /// <summary>The thin line along the snake.</summary>
    SKPath Way()
    {
        // Further than the bodies reach, or their edges would show on it.
        const float over = Over * 2;
        using var builder = new SKPathBuilder();
        var middle = new SKPoint(Width / 2, Height / 2);
        var ends = new List<SKPoint>();

        if (piece.Left)
            ends.Add(new(-over, middle.Y));
        if (piece.Right)
            ends.Add(new(Width + over, middle.Y));
        if (piece.Up)
            ends.Add(new(middle.X, -over));
        if (piece.Down)
            ends.Add(new(middle.X, Height + over));
        if (ends.Count > 0)
            builder.AddPoly(ends.Count == 1 ? [ends[0], middle] : [ends[0], middle, ends[1]], false);
        return builder.Detach();
    }
}
