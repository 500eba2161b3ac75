/*
 * Fits a still board with its pieces into a shape: the square size is chosen first, then a wrapper
 * moves the picture, which draws from its own corner, to the middle.
 */
namespace Parlour.Chess;

/// <summary>Small pictures of boards.</summary>
public static class BoardPreview
{
    /// <summary>Shows a board as large as the shape allows, in its middle.</summary>
    public static void ShowBoard(this Graph shape, CustomBoard record, float frame)
    {
        const float largest = 60;
        var cell = Math.Min(largest,
            Math.Min((shape.InitialWidth - frame * 2) / record.width, (shape.InitialHeight - frame * 2) / record.height));
        var picture = new ChessBoardPicture(new([.. record.piecePlacements], record.width, record.height), cell, frame, hasPieces: true);
        // The squares begin a frame's width inside the picture, so that is taken off: 3 by 3
        // squares in 200 by 200 with frame 4 get cells of 60, not 64, and a shift of 10 - 4 = 6.
        shape.Content = new Shifted(picture, (shape.InitialWidth - record.width * cell) / 2 - frame,
            (shape.InitialHeight - record.height * cell) / 2 - frame);
        shape.IsKept = true;
    }

    sealed class Shifted(IDrawable picture, float x, float y) : IDrawable
    {
        public SKRect Bounds
        {
            get
            {
                var bounds = picture.Bounds;
                bounds.Offset(x, y);
                return bounds;
            }
        }

        public void Draw(Painter painter)
        {
            painter.Canvas.Save();
            painter.Canvas.Translate(x, y);
            picture.Draw(painter);
            painter.Canvas.Restore();
        }
    }
}
