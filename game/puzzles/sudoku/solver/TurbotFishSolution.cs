/*
 * Pairs a digit's block links with its row and column links, and gives the block and the second
 * link's line as the reason.
 */
namespace Parlour.SudokuLib;

/// <summary>A link within a block and one between blocks meet in a row or column.</summary>
public sealed class TurbotFishSolution() : JoinedLinksSolution(SolutionType.TURBOT_FISH)
{
    public override string solutionName => GameText.SUDOKU_S_TURBOT_FISH;

    protected override IEnumerable<(Link, Link)> FindLinks(int candidate)
    {
        var lines = StrongLinks(AreaKind.ROW, candidate).Concat(StrongLinks(AreaKind.COL, candidate)).ToList();
        // A line link with both cells in one block is dropped, as the second link has to lead into
        // another block.
        return from block in StrongLinks(AreaKind.BLOCK, candidate) from line in lines where !line.IsInOneBlock select (block, line);
    }

    protected override bool IsJoined(SudokuNode head1, SudokuNode head2) => head1.row == head2.row || head1.col == head2.col;

    protected override void AddKeys(SudokuNode head1, SudokuNode head2)
    {
        chain.AddKeyBlock(head1.block);
        // Heads in one row are joined by it, so the second link is taken to run down the column:
        // heads in row 2, columns 1 and 7, give column 7.
        if (head1.row == head2.row)
            chain.AddKeyCol(head2.col);
        else
            chain.AddKeyRow(head2.row);
    }
}
