namespace Parlour.SudokuLib;

/// <summary>A cell of the board. Rows, columns and blocks count from 1, cells from 0, row by row.</summary>
public sealed class SudokuNode(int index, int num, bool isRaw)
{
    /// <summary>The pencil marks, in the order in which they were entered.</summary>
    public readonly List<int> lstCandidate = [];

    /// <summary>
    /// The marks that the player or a hint has struck out. Whatever else isn't marked may still fit: it was never written, or a digit that
    /// has gone again took it away.
    /// </summary>
    public readonly List<int> lstStruck = [];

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
        lstStruck.Remove(candidate);
        if (!lstCandidate.Contains(candidate))
            lstCandidate.Add(candidate);
    }

    /// <summary>Takes a mark away because the cell can't be this digit. That stays known.</summary>
    public void StrikeOut(int candidate)
    {
        lstCandidate.Remove(candidate);
        if (!lstStruck.Contains(candidate))
            lstStruck.Add(candidate);
    }

    public void RemoveCandidate(int candidate) => lstCandidate.Remove(candidate);
    public void ClearCandidate() => lstCandidate.Clear();
}
