using Parlour.SudokuLib;

namespace Parlour;

/// <summary>
/// Leads a newcomer through the first two stages: it lights one part of the board after the other. The others can be played too. It only
/// knows the board; the window shows what it says.
/// </summary>
/// <param name="stage">The first stage teaches block, row and column one by one, the second lets them be seen together.</param>
public sealed class SudokuGuideProxy(int stage)
{
    /// <summary>The stages with a guide.</summary>
    public const int STAGES = 2;

    /// <summary>The areas that lie in the light.</summary>
    public readonly List<int> lstEnableBlock = [], lstEnableRow = [], lstEnableCol = [];

    /// <summary>0 before the first step; 1 to 4 in the first stage, 5 and 6 in the second.</summary>
    public int Step { get; private set; }

    public bool IsLit(SudokuNode node) =>
        lstEnableBlock.Contains(node.block) || lstEnableRow.Contains(node.row) || lstEnableCol.Contains(node.col);

    /// <summary>The step to which the board leads on, or null while there is still something to do in this one.</summary>
    public int? Guide(Sudoku sudoku) => (stage == 1 ? CheckLevel1(sudoku) : CheckLevel2(sudoku)) is var step && step > Step ? step : null;

    /// <summary>Lights the areas of a step.</summary>
    public void GoTo(int step)
    {
        Step = step;
        ClearTouchArea();
        lstEnableBlock.AddRange(step switch { 1 => [1], 4 => [5], 5 => [1, 2, 3], 6 => [1, 2, 3, 4, 7], _ => [] });
        lstEnableRow.AddRange(step switch { 2 => [1], 4 => [4], _ => [] });
        lstEnableCol.AddRange(step switch { 3 => [1], 4 => [4], _ => [] });
    }

    /// <summary>Whatever the last areas hold, they stay in the light: a game that is continued may have them full, but wrong.</summary>
    static int CheckLevel1(Sudoku sudoku) => !SudokuTool.IsBlockFullHouse(sudoku, 1) ? 1
        : !SudokuTool.IsRowFullHouse(sudoku, 1) ? 2
        : !SudokuTool.IsColFullHouse(sudoku, 1) ? 3 : 4;

    static int CheckLevel2(Sudoku sudoku) => SudokuTool.IsBlockFullHouse(sudoku, 2) && SudokuTool.IsBlockFullHouse(sudoku, 3) ? 6 : 5;

    void ClearTouchArea()
    {
        lstEnableBlock.Clear();
        lstEnableRow.Clear();
        lstEnableCol.Clear();
    }
}
