namespace Parlour.UI.Common;

/// <summary>The shine of a finished board.</summary>
public partial class UIFinishEffectFrame
{
    /// <summary>Runs over the pieces of a layer, and only over them.</summary>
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
    }
}
