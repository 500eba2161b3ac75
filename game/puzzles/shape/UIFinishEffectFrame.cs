namespace Parlour.UI.Common;

/// <summary>The shine of a finished board.</summary>
public partial class UIFinishEffectFrame
{
    /// <summary>Runs over the pieces of a layer, and only over them. Each rises a little as it passes.</summary>
    /// <param name="pieces">The layer, as large as this effect's parent.</param>
    /// <param name="board">What to cover.</param>
    public void Shine(Component pieces, Element board)
    {
        Resize(board.Width, board.Height);
        MoveTo(board.X, board.Y);
        ctrlMaskType.SelectedPage = "picture";
        imgMask.Texture = pieces.Capture(App.Stage.Palette, 1, SKRect.Create(board.X, board.Y, board.Width, board.Height));
        Mask = imgMask;
        Visible = true;
        tliuguang.Play();
        foreach (var piece in pieces.Children)
            Rise(piece, (piece.X + piece.Width / 2 - board.X) / board.Width * tliuguang.Duration / 2);
    }

    static void Rise(Element piece, float wait)
    {
        const float height = 4, seconds = 0.3f;
        var rest = piece.Y;
        Tween.Run(t => piece.Y = rest - height * MathF.Sin(MathF.PI * t), seconds).By(Eases.Linear).After(wait + seconds / 2).For(piece);
    }
}
