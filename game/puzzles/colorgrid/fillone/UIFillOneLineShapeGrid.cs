using Parlour.ColorGrid;

namespace Parlour.UI.FillOneLine;

/// <summary>The line's piece in one cell: a pipe, with a ball where it starts and a light round its end.</summary>
public partial class UIFillOneLineShapeGrid
{
    /// Shares of the cell.
    const float Ball = 0.33f, Lip = 0.06f, Light = 0.46f, StartDot = 0.14f, EndDot = 0.22f;

    /// <summary>The sides through which the line goes on from a cell; -1 where it doesn't.</summary>
    readonly record struct Piece(string Color, int Back, int On, ShapeType Shape);

    Piece piece = new("fillone", -1, -1, ShapeType.INIT);

    protected override float Overhang => Height * Pipe.Overlap;

    /// <param name="cell">A cell that the line covers.</param>
    /// <param name="color">The game whose lacquer the line has.</param>
    public void Show(PointStruct cell, string color)
    {
        var next = new Piece(color, Side(cell, cell.lastPoint), Side(cell, cell.nextPoint), cell.shapeType);
        if (next == piece)
            return;
        piece = next;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var (canvas, middle) = (painter.Canvas, new SKPoint(Width / 2, Height / 2));
        var color = painter.Palette[$"{piece.Color}.lacquer"];
        var rim = Color.Mix(color, SKColors.Black, 0.38f);
        if (piece.Shape == ShapeType.END)
            canvas.DrawCircle(middle, Height * Light, painter.Fill(color.WithAlpha(80)));
        if (Math.Max(piece.Back, piece.On) is >= 0 and var side)
            Pipe.Draw(painter, Area, false, color, rim, side, Math.Min(piece.Back, piece.On) is >= 0 and var other ? other : null);
        if (piece.Shape is ShapeType.LINE or ShapeType.CORNER)
            return;

        canvas.DrawCircle(middle + new SKPoint(0, Height * Lip), Height * Ball, painter.Fill(rim));
        canvas.DrawCircle(middle, Height * Ball, painter.Fill(color));
        canvas.DrawCircle(middle, Height * (piece.Shape == ShapeType.END ? EndDot : StartDot), painter.Fill("@picture.peg"));
    }

    static int Side(PointStruct cell, PointStruct? next) =>
        next == null ? -1 : next.row < cell.row ? 0 : next.col > cell.col ? 90 : next.row > cell.row ? 180 : 270;
}
