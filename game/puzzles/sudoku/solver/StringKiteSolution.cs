/*
 * Pairs each row link of a digit with each column link; the base class gets the pairs and the two
 * overrides that test and explain them.
 */
namespace Parlour.SudokuLib;

/// <summary>A link in a row and one in a column meet in a block.</summary>
public sealed class StringKiteSolution() : JoinedLinksSolution(SolutionType.STRING_KITE)
{
    public override string solutionName => GameText.SUDOKU_S_STRING_KITE_2;

    protected override IEnumerable<(Link, Link)> FindLinks(int candidate)
    {
        var cols = StrongLinks(AreaKind.COL, candidate);
        return from row in StrongLinks(AreaKind.ROW, candidate) from col in cols select (row, col);
    }

    protected override bool IsJoined(SudokuNode head1, SudokuNode head2) => head1.block == head2.block;

    protected override void AddKeys(SudokuNode head1, SudokuNode head2)
    {
        // The row link comes first in each pair, so the row is read from head1 and the column from
        // head2.
        chain.AddKeyRow(head1.row);
        chain.AddKeyCol(head2.col);
    }
}
