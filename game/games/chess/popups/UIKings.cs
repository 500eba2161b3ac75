/*
 * Sets up both kings and tips over the loser's after half a second: black's by 80 degrees if white
 * wins, white's by -80 if black does.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIKings
{
    /// <summary>After a draw both stand.</summary>
    public void Show(bool whiteWins, bool blackWins)
    {
        white.Address = ChessBoardPicture.PictureOf(cgBoard.King);
        black.Address = ChessBoardPicture.PictureOf(-cgBoard.King);
        if (whiteWins || blackWins)
            Fall(whiteWins ? black : white, whiteWins ? 80 : -80);
    }

    static void Fall(Picture king, float degrees) =>
        Tween.Run(t => king.Rotation = degrees * t, 0.35f).After(0.5f).By(Eases.CubicIn).Unscaled().For(king);
}
