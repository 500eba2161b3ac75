using Parlour.SudokuLib;

namespace Parlour.UI.Sudoku;

/// <summary>A cell on the play screen's board and on the hint's.</summary>
public partial class UISudokuNode
{
    UICandidate[] marks = [];

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        marks = [lblCdd1, lblCdd2, lblCdd3, lblCdd4, lblCdd5, lblCdd6, lblCdd7, lblCdd8, lblCdd9];
    }

    public UICandidate Mark(int candidate) => marks[candidate - 1];

    /// <summary>Shows the digit, and whether it clashes with another one, or the marks.</summary>
    public void Show(SudokuLib.Sudoku sudoku, SudokuNode node)
    {
        txtNum.Visible = node.num > 0;
        if (node.num > 0)
            txtNum.Text = node.num.ToString();
        ctrlNum.SelectedPage = node.isRaw ? "raw" : node.num == 0 || sudoku.CanFill(node.index, node.num) ? "right" : "error";
        for (var candidate = 1; candidate <= marks.Length; candidate++)
        {
            Mark(candidate).tError.Finish();
            Mark(candidate).Visible = node.Holds(candidate);
        }
    }
}
