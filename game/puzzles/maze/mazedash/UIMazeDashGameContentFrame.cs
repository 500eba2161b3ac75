namespace Parlour.UI.MazeDash;

public partial class UIMazeDashGameContentFrame
{
    const float Rim = 26;

    /// <summary>Lays the board round the cells, whatever their number.</summary>
    public void FitBoard()
    {
        board.Resize(frmPlay.Width * frmPlay.ScaleX + Rim * 2, frmPlay.Height * frmPlay.ScaleY + Rim * 2);
        board.Center();
        // Its soft shadow and its lip would be drawn anew under every item that stirs.
        board.IsKept = true;
    }
}
