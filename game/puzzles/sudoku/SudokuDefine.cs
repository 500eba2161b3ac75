namespace Parlour;

/// <summary>The measures of the board, on the play screen and in the hint.</summary>
public static class SudokuDefine
{
    /// <summary>The edge of a cell. A gap of 1 lies between cells.</summary>
    public const int NODE_EDGE = 64;

    /// <summary>The upper left corner of a cell, beside the list that holds it. The list may be drawn smaller.</summary>
    public static SKPoint GetNodePos(Element lstNode, int nodeIndex)
    {
        var pitch = (NODE_EDGE + 1) * lstNode.ScaleX;
        return new(lstNode.X + nodeIndex % SudokuLib.Sudoku.PLACE * pitch, lstNode.Y + nodeIndex / SudokuLib.Sudoku.PLACE * pitch);
    }
}
