namespace Parlour;

public static class EscapeTool
{
    /// <summary>Row and column of a cell, both counted from 1.</summary>
    public static (int Row, int Col) GetRowCol(int index, int width) => (index / width + 1, index % width + 1);

    public static int GetIndex(int row, int col, int width) => (row - 1) * width + col - 1;

    /// <summary>The columns and rows that a move of one cell leads on.</summary>
    public static (int Columns, int Rows) Way(EscapeDirection direction) => direction switch
    {
        EscapeDirection.Up => (0, -1),
        EscapeDirection.Left => (-1, 0),
        EscapeDirection.Right => (1, 0),
        EscapeDirection.Down => (0, 1),
        _ => (0, 0),
    };

    /// <summary>What a move of one cell adds to a cell's number.</summary>
    public static int Step(EscapeDirection direction, int width) => Way(direction).Rows * width + Way(direction).Columns;

    public static EscapeDirection GetMutexDirection(EscapeDirection direction) => direction switch
    {
        EscapeDirection.Up => EscapeDirection.Down,
        EscapeDirection.Down => EscapeDirection.Up,
        EscapeDirection.Left => EscapeDirection.Right,
        EscapeDirection.Right => EscapeDirection.Left,
        _ => EscapeDirection.None,
    };
}
