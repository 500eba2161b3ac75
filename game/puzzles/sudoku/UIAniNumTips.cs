namespace Parlour.UI.Sudoku;

/// <summary>A marker that lies over a cell.</summary>
public partial class UIAniNumTips
{
    /// <param name="panel">What holds the board.</param>
    /// <param name="lstNode">The board.</param>
    /// <param name="index">The cell.</param>
    /// <param name="look">A page of the marker.</param>
    public static UIAniNumTips Over(Component panel, Element lstNode, int index, string look)
    {
        const int margin = 8;
        var marker = panel.AddChild(CreateInstance());
        var corner = SudokuDefine.GetNodePos(lstNode, index);
        marker.ctrlColor.SelectedPage = look;
        marker.SetScale(lstNode.ScaleX);
        marker.MoveTo(corner.X - margin * lstNode.ScaleX, corner.Y - margin * lstNode.ScaleX);
        return marker;
    }
}
