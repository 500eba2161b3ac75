/*
 * Finds a stage's puzzle text and its unfinished game, both under the mode's number plus one;
 * missing text, or text that SudokuLevel.Read rejects, gives no level.
 */
namespace Parlour;

/// <summary>Leads into the stages of Sudoku.</summary>
public sealed class SudokuInit : PuzzleEntry<SudokuLevel>, IGameEntry
{
    public bool KeepsBoard(GameMode mode, int stage) => SudokuModel.GetSudokuPlayRecord((int)mode + 1, stage) != null;

    protected override SudokuLevel? Load(GameName game, GameMode mode, int stage) =>
        Resources.Text(SudokuLevel.Path((int)mode + 1, stage)) is { } text ? SudokuLevel.Read(text) : null;

    protected override WindowId WindowOf(SudokuLevel level) => WindowId.SUDOKU;
}
