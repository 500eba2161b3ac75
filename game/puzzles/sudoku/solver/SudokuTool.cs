namespace Parlour.SudokuLib;

/// <summary>The three kinds of area in which every digit stands once, in the order in which they are searched.</summary>
public enum AreaKind { BLOCK, ROW, COL }

/// <summary>What two cells have in common; each is a bit of <see cref="Sudoku.GetRelation"/>.</summary>
public static class NodeRelation
{
    public const int NONE = 0, SAME_NUM = 1, SAME_ROW = 2, SAME_COL = 3, SAME_BLOCK = 4;
}

/// <summary>Where cells lie, and whether areas are solved.</summary>
public static class SudokuTool
{
    public static int GetNodeRow(int index) => index / Sudoku.PLACE + 1;
    public static int GetNodeCol(int index) => index % Sudoku.PLACE + 1;
    public static int GetNodeBlock(int index) => GetNodeBlock(GetNodeRow(index), GetNodeCol(index));
    public static int GetNodeBlock(int row, int col) => (row - 1) / 3 * 3 + (col - 1) / 3 + 1;
    public static int GetNodeIndex(int row, int col) => (row - 1) * Sudoku.PLACE + col - 1;

    /// <summary>All cells are filled, and no digit stands there twice.</summary>
    public static bool IsFullHouse(IReadOnlyCollection<SudokuNode> lstNode) =>
        lstNode.All(node => node.num != 0) && lstNode.DistinctBy(node => node.num).Count() == lstNode.Count;

    public static bool IsBlockFullHouse(Sudoku sudoku, int block) => IsFullHouse(sudoku.GetNodes(AreaKind.BLOCK, block));
    public static bool IsRowFullHouse(Sudoku sudoku, int row) => IsFullHouse(sudoku.GetNodes(AreaKind.ROW, row));
    public static bool IsColFullHouse(Sudoku sudoku, int col) => IsFullHouse(sudoku.GetNodes(AreaKind.COL, col));
}
