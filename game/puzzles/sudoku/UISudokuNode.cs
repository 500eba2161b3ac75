using Parlour.SudokuLib;

namespace Parlour.UI.Sudoku;

/// <summary>A cell on the play screen's board and on the hint's.</summary>
public partial class UISudokuNode
{
    const int MarksInRow = 3, FirstMark = 3, MarkPitch = 19;

    /// Hardly any of them ever shows, and a board would have 729.
    readonly UICandidate?[] marks = new UICandidate?[SudokuLib.Sudoku.PLACE];

    /// <summary>A pencil mark, made when it is first needed.</summary>
    public UICandidate Mark(int candidate) => marks[candidate - 1] ??= MakeMark(candidate);

    /// <summary>Shows the digit, and whether it clashes with another one, or the marks.</summary>
    public void Show(SudokuLib.Sudoku sudoku, SudokuNode node)
    {
        txtNum.Visible = node.num > 0;
        if (node.num > 0)
            txtNum.Text = node.num.ToString();
        ctrlNum.SelectedPage = node.isRaw ? "raw" : node.num == 0 || sudoku.CanFill(node.index, node.num) ? "right" : "error";
        for (var candidate = 1; candidate <= marks.Length; candidate++)
        {
            var isThere = node.Holds(candidate);
            if (!isThere && marks[candidate - 1] == null)
                continue;
            Mark(candidate).tError.Finish();
            (Mark(candidate).Visible, Mark(candidate).ctrlTip.SelectedPage) = (isThere, "none");
        }
    }

    UICandidate MakeMark(int candidate)
    {
        var (row, column) = Math.DivRem(candidate - 1, MarksInRow);
        var mark = AddChildAt(UICandidate.CreateInstance(), GetChildIndex(txtNum));
        (mark.Name, mark.Title) = ($"lblCdd{candidate}", candidate.ToString());
        mark.MoveTo(FirstMark + column * MarkPitch, FirstMark + row * MarkPitch);
        return mark;
    }
}
