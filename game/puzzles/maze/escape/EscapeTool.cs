namespace Parlour;

public static class EscapeTool
{
    /// <summary>Row and column of a cell, both counted from 1.</summary>
    public static (int Row, int Col) GetRowCol(int index, int width) => (index / width + 1, index % width + 1);

    public static int GetIndex(int row, int col, int width) => (row - 1) * width + col - 1;

    /// <summary>What a move of one cell adds to a cell's number.</summary>
    public static int Step(EscapeDirection direction, int width) => direction switch
    {
        EscapeDirection.Up => -width,
        EscapeDirection.Left => -1,
        EscapeDirection.Right => 1,
        EscapeDirection.Down => width,
        _ => 0,
    };

    public static EscapeDirection GetMutexDirection(EscapeDirection direction) => direction switch
    {
        EscapeDirection.Up => EscapeDirection.Down,
        EscapeDirection.Down => EscapeDirection.Up,
        EscapeDirection.Left => EscapeDirection.Right,
        EscapeDirection.Right => EscapeDirection.Left,
        _ => EscapeDirection.None,
    };
}
