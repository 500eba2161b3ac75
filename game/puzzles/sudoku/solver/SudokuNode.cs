namespace Parlour.SudokuLib;

/// <summary>A cell of the board. Rows, columns and blocks count from 1, cells from 0, row by row.</summary>
public sealed class SudokuNode(int index, int num, bool isRaw)
{
    /// <summary>The pencil marks, in the order in which they were entered.</summary>
    public readonly List<int> lstCandidate = [];

    /// <summary>The digit in the cell, or 0.</summary>
    public int num { get; set; } = num;

    /// <summary>A digit of the puzzle, which nobody can change.</summary>
    public bool isRaw { get; } = isRaw;

    public int index { get; } = index;
    public int row { get; } = SudokuTool.GetNodeRow(index);
    public int col { get; } = SudokuTool.GetNodeCol(index);
    public int block { get; } = SudokuTool.GetNodeBlock(index);

    /// <summary>The row, column or block in which the cell lies.</summary>
    public int In(AreaKind kind) => kind switch { AreaKind.BLOCK => block, AreaKind.ROW => row, _ => col };

    /// <summary>Whether the cell is empty and marked with this digit.</summary>
    public bool Holds(int candidate) => num == 0 && lstCandidate.Contains(candidate);

    /// <summary>Both lie in one row, column or block.</summary>
    public bool Sees(SudokuNode other) => row == other.row || col == other.col || block == other.block;

    public void AddCandidate(int candidate)
    {
        if (!lstCandidate.Contains(candidate))
            lstCandidate.Add(candidate);
    }

    public void RemoveCandidate(int candidate) => lstCandidate.Remove(candidate);
    public void ClearCandidate() => lstCandidate.Clear();
}
