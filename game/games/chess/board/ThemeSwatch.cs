/*
 * Paints the board's colours first and the knight over them, leaving out whichever part has no
 * theme.
 */
namespace Parlour.Chess;

/// <summary>A theme at a glance: four squares, a knight, or both.</summary>
public sealed class ThemeSwatch(DesignTheme? board, DesignTheme? pieces, float size) : IDrawable
{
    public SKRect Bounds => new(0, 0, size, size);

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        if (board != null)
        {
            var (look, half) = (ChessBoardPicture.LookOf(board), size / 2);
            // The matching restore ends the rounded clip, so the knight isn't cut by it.
            canvas.Save();
            using var shape = new SKRoundRect(Bounds, size * 0.18f);
            canvas.ClipRoundRect(shape, antialias: true);
            // Light covers everything, so only the top right and bottom left squares need painting
            // dark.
            canvas.DrawRect(Bounds, painter.Fill(look["light"]));
            canvas.DrawRect(half, 0, half, half, painter.Fill(look["dark"]));
            canvas.DrawRect(0, half, half, half, painter.Fill(look["dark"]));
            canvas.Restore();
        }
        // PictureOf takes a negative piece as black; without a picture nothing is drawn.
        if (pieces != null && Pictures.Get(ChessBoardPicture.PictureOf(pieces, -cgBoard.Knight), painter.Palette) is { } picture)
            Pictures.Draw(painter, picture, SKRect.Inflate(Bounds, -size * 0.04f, -size * 0.04f), SKColors.White, false);
    }
}
