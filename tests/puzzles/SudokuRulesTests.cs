/*
 * Checks the sudoku rules, solver, hints, level reading, saved games and guide with xUnit. Boards
 * come from one fixed solved grid with chosen cells blanked, from an empty grid, or from stages
 * read out of the game's resources. Cells are indexed 0 to 80 row by row, while rows, columns and
 * blocks count from 1. Most hint tests share a path: apply hint steps until no digit follows
 * without marks, write the marks, then change them and ask again. Steps within a test build on the
 * board left by earlier ones, so their order matters.
 */
using Parlour.SudokuLib;

namespace Parlour.Tests.Puzzles;

public sealed class SudokuRulesTests
{
    /// <summary>
    /// A valid solution written row by row. Tests rely on particular digits in it: cells 0 and 40
    /// both hold 3, and cell 80 holds 9. Changing it means recalculating those expectations.
    /// </summary>
    const string Answer = "316874592724953618598126734279468351685231947431597286947312865152689473863745129";

    static readonly string Nothing = new('.', Sudoku.COUNT);

    /// <summary>
    /// The number in the path is one above the enum value. Read gives null for text it refuses, and
    /// the ! only quiets the compiler, so a bad stage shows up as a failure at the first use of the
    /// level.
    /// </summary>
    static SudokuLevel Level(GameMode mode, int stage) => SudokuLevel.Read(Resources.Text(SudokuLevel.Path((int)mode + 1, stage))!)!;

    /// <summary>The answer without the digits of these cells.</summary>
    static SudokuLevel Without(params int[] cells) =>
        SudokuLevel.Read($"{string.Concat(Answer.Select((sign, index) => cells.Contains(index) ? '.' : sign))}#{Answer}")!;

    [Fact]
    public void A_digit_takes_the_marks_that_it_forbids()
    {
        var sudoku = new Sudoku(Nothing);
        sudoku.FillCandidate(0, 7);
        foreach (var cell in (int[])[0, 8, 72, 10, 40])
            sudoku.FillCandidate(cell, 5);
        // Cell 1 lies in row 1, column 2 and block 1. Cells 0 and 8 lose their 5 through the row
        // and cell 10 through the column and block, while 72 and 40 share no area with it.
        Assert.True(sudoku.FillNum(1, 5));

        Assert.Equal([7], sudoku.GetNode(0).lstCandidate);
        Assert.Equal([72, 40], new[] { 0, 8, 72, 10, 40 }.Where(cell => sudoku.HasCandidate(cell, 5)));
        // The same digit again is nothing new, and a clash is the player's own affair.
        Assert.False(sudoku.FillNum(1, 5));
        Assert.True(sudoku.FillNum(2, 5));
        // The fives in cells 1 and 2 clash. Both still count as used, which leaves 9 - 2 = 7 to
        // place, but neither counts as legal.
        Assert.Equal((false, 7, 0), (sudoku.CanFill(1, 5), sudoku.GetRemainNumCnt(5), sudoku.GetLegalNumCnt(5)));
    }

    [Fact]
    public void Given_digits_stay_and_a_reset_takes_all_others()
    {
        using var game = new TestGame();
        var sudoku = Without(0, 1, 2).NewBoard();
        var start = sudoku.Clone();
        // Cell 3 is a given, so filling, marking and clearing must each refuse and say so with
        // false.
        Assert.Equal((false, false, false), (sudoku.FillNum(3, 1), sudoku.FillCandidate(3, 1), sudoku.ClearNode(3)));
        sudoku.FillNum(0, 3);
        sudoku.AutoCandidate();
        // Column 2 holds each digit but 1, so the automatic marks leave just that one.
        Assert.Equal([1], sudoku.GetNode(1).lstCandidate);
        Assert.False(sudoku.FillCandidate(0, 1));
        Assert.Equal((true, false), (sudoku.IsEqual(sudoku.Clone()), sudoku.IsEqual(start)));
        sudoku.Reset();
        Assert.True(sudoku.IsEqual(start));

        // The order in which marks were entered doesn't matter.
        sudoku.AutoCandidate();
        sudoku.FillCandidate(1, 6);
        // After the reset the automatic marks are 3, 1 and 6 for cells 0, 1 and 2, and cell 1 then
        // gets a 6 as well. The clone receives the same four marks in another order.
        var other = start.Clone();
        foreach (var (cell, mark) in ((int, int)[])[(2, 6), (1, 6), (1, 1), (0, 3)])
            other.FillCandidate(cell, mark);
        Assert.True(sudoku.IsEqual(other));
        other.FillCandidate(0, 9);
        // Comparing both ways catches a check that only looks for one board's marks in the other
        // and so overlooks the extra 9.
        Assert.Equal((false, false), (sudoku.IsEqual(other), other.IsEqual(sudoku)));

        _ = new Sudoku(Answer + "1");
        // The count is taken before the next assertion, whose lookups of row 0 and column 10 are
        // out of range as well.
        Assert.Equal(4, game.Complaints.Count);
        Assert.Equal((9, null, null), (sudoku.GetRowNodes(9)!.Count, sudoku.GetRowNodes(0), sudoku.GetColNodes(10)));
    }

    /// <summary>
    /// The result is a set of flags, one bit for each relation. A selection of -1 relates to
    /// nothing. A cell compared with itself shares digit, row, column and block, and 30 is 2 + 4 +
    /// 8 + 16, so four flags are set together.
    /// </summary>
    [Theory]
    [InlineData(0, -1, 0)]
    [InlineData(0, 8, 1 << NodeRelation.SAME_ROW)]
    [InlineData(0, 72, 1 << NodeRelation.SAME_COL)]
    [InlineData(0, 10, 1 << NodeRelation.SAME_BLOCK)]
    [InlineData(40, 0, 1 << NodeRelation.SAME_NUM)]
    [InlineData(40, 40, 30)]
    public void Cells_are_related_by_digit_row_column_and_block(int cell, int selected, int relation) =>
        Assert.Equal(relation, new Sudoku(Answer).GetRelation(cell, selected));

    [Fact]
    public void Singles_come_from_the_simplest_and_tell_their_reasons()
    {
        // The last empty cell of an area comes before everything else.
        var solver = new Solver();
        Assert.True(solver.TryIntuitionSolve(Without(0, 1, 80).NewBoard()));
        // Columns 1 and 2 also have a single gap each, at cells 0 and 1. Expecting cell 80
        // therefore pins the search order too, not just the kind of step.
        Assert.Equal((SolutionType.FULL_HOUSE, 80, 9, 9), Summary(solver));

        // A wrong 3 beside the first cell leaves it no digit, so the next area has its turn.
        var clashing = Without(0, 3, 80).NewBoard();
        clashing.FillNum(3, 3);
        Assert.True(solver.TryIntuitionSolve(clashing));
        Assert.Equal((SolutionType.FULL_HOUSE, 80, 9, 9), Summary(solver));

        // R5C5 sees all digits but the 9, in its three areas.
        var sudoku = new Sudoku(Nothing);
        // Row 5 supplies 1 to 3, column 5 supplies 4 to 6, and block 5 supplies 7 and 8.
        foreach (var (cell, num) in ((int, int)[])[(36, 1), (37, 2), (38, 3), (4, 4), (13, 5), (22, 6), (30, 7), (50, 8)])
            sudoku.FillNum(cell, num);
        Assert.True(solver.TryIntuitionSolve(sudoku));
        Assert.Equal((SolutionType.NAKED_SINGLE, 40, 9, 5), Summary(solver));
        Assert.Equal((5, 5), (solver.lstSolution[0].chain.checkRow, solver.lstSolution[0].chain.checkCol));

        // Four sevens around block 1 leave one cell. Each other empty cell names what forbids it.
        sudoku.Reset();
        // The sevens close rows 2 and 3 and columns 2 and 3, and the 1 occupies cell 10, which
        // leaves cell 0 for the 7.
        foreach (var (cell, num) in ((int, int)[])[(12, 7), (25, 7), (28, 7), (56, 7), (10, 1)])
            sudoku.FillNum(cell, num);
        Assert.True(solver.TryIntuitionSolve(sudoku));
        Assert.Equal((SolutionType.HIDDEN_SINGLE, 0, 7, 1), Summary(solver));
        var chain = solver.lstSolution[0].chain;
        // Each entry is an empty cell and the sevens that rule it out, the one in its row before
        // the one in its column. Cell 11, in row 2 and column 3, names 12 and then 56. Cell 10 is
        // absent because it holds a digit.
        Assert.Equal("1:28 2:56 9:12 11:12,56 18:25 19:25,28 20:25,56",
            string.Join(' ', chain.dicExcludeIndex.Select(cell => $"{cell.Key}:{string.Join(',', cell.Value)}")));
        Assert.Equal([2, 3], chain.lstKeyRow);
        Assert.Equal([2, 3], chain.lstKeyCol);

        // The pattern matches a list of exactly one step. With none or several the result is all
        // zeros, which equals no expected value here.
        static (int, int, int, int) Summary(Solver solver) => solver.lstSolution is [var step]
            ? (step.solutionType, step.chain.elicitIndex, step.chain.elicitNum, step.chain.checkBlock) : default;
    }

    [Fact]
    public void Marks_are_read_only_when_asked_for()
    {
        using var game = new TestGame();
        var (solver, sudoku) = (new Solver(), new Sudoku(Nothing));
        sudoku.FillCandidate(80, 3);
        // Cell 80 has a single mark, yet this search must ignore it. Solve, called next on the
        // same board, does use it.
        Assert.False(solver.TryIntuitionSolve(sudoku));
        Assert.True(solver.Solve(sudoku, false, false));
        Assert.Equal((SolutionType.NAKED_SINGLE, 80, 3), Found(solver));
        // The solver reports the digit without writing it into the board it was given.
        Assert.Equal(0, sudoku.GetNode(80).num);

        // Two cells hold a 4, but in block 9 only one does.
        foreach (var (cell, num) in ((int, int)[])[(80, 4), (70, 3), (70, 5), (8, 4), (8, 5), (8, 3)])
            sudoku.FillCandidate(cell, num);
        Assert.True(solver.Solve(sudoku, false, false));
        // The step comes before block 9 is reached: cell 8 is the only marked cell of row 1 and
        // block 3, so each of its marks is single there, and 3 is the lowest of them. Cell 80 no
        // longer counts as a naked single, since it now has two marks.
        Assert.Equal((SolutionType.HIDDEN_SINGLE, 8, 3), Found(solver));

        Assert.False(solver.Solve(new Sudoku(Answer), true, true));
        // The same solver found a step just before, so a failed search must also empty the list.
        Assert.Empty(solver.lstSolution);
        Assert.False(Solver.TrySolve(sudoku, SolutionType.MAX + 1, out _, false));
        Assert.Single(game.Complaints);

        static (int, int, int) Found(Solver solver) =>
            (solver.lstSolution[0].solutionType, solver.lstSolution[0].chain.elicitIndex, solver.lstSolution[0].chain.elicitNum);
    }

    [Fact]
    public void Hints_mend_first_and_guess_last()
    {
        var level = Level(GameMode.ELITE, 1);
        var sudoku = level.NewBoard();
        var empty = sudoku.Nodes.First(node => node.num == 0).index;
        var right = level.lstAnswer[empty];
        // The next digit up, with 9 wrapping to 1, so it stays within 1 to 9 and differs from the
        // right one.
        var wrong = right % 9 + 1;

        sudoku.FillNum(empty, wrong);
        Assert.Equal([empty], Assert.IsType<SudokuHint.Errors>(SudokuHint.For(sudoku, level)).Nums);
        sudoku.ClearNode(empty);
        // A mark counts as an error when its digit already stands in the cell's row, column or
        // block.
        var clash = Enumerable.Range(1, 9).First(num => !sudoku.CanFill(empty, num));
        sudoku.FillCandidate(empty, clash);
        Assert.Equal([clash], Assert.IsType<SudokuHint.Errors>(SudokuHint.For(sudoku, level)).Candidates[empty]);
        sudoku.ClearNode(empty);

        // Without marks until no single is left, then all marks, then a step that reads them.
        while (SudokuHint.For(sudoku, level) is SudokuHint.Step step)
            sudoku = step.Solution.solvedSudoku;
        var marks = Assert.IsType<SudokuHint.Marks>(SudokuHint.For(sudoku, level));
        Assert.Equal(sudoku.Nodes.Count(node => node.num == 0), marks.Cells.Count);
        marks.Cells.ForEach(sudoku.AutoCandidate);
        // The first step that needs marks strikes some out instead of yielding a digit.
        Assert.False(Assert.IsType<SudokuHint.Step>(SudokuHint.For(sudoku, level)).Solution.canElicitNum);

        Assert.Null(SudokuHint.For(new Sudoku(Answer), Without()));
        // All marks wrong but the right ones: nothing can be concluded.
        var blank = new Sudoku(Nothing);
        // Nothing is forbidden on an empty board, so each cell gets all nine marks. No technique
        // can exclude any of them, and only giving away the answer remains.
        for (var cell = 0; cell < Sudoku.COUNT; cell++)
            blank.AutoCandidate(cell);
        Assert.IsType<SudokuHint.Answer>(SudokuHint.For(blank, Without()));
    }

    /// <summary>A board that needs notes now, with all of them.</summary>
    static (SudokuLevel Level, Sudoku Board) Noted()
    {
        var level = Level(GameMode.ELITE, 1);
        var sudoku = level.NewBoard();
        while (SudokuHint.For(sudoku, level) is SudokuHint.Step step)
            sudoku = step.Solution.solvedSudoku;
        sudoku.AutoCandidate();
        return (level, sudoku);
    }

    /// <summary>Or a hint would say of a cell that only one digit is left for it, though others fit as well.</summary>
    [Theory]
    [InlineData("forgotten")]
    [InlineData("wiped away")]
    [InlineData("taken by a wrong digit")]
    [InlineData("taken when it clashed")]
    public void A_note_that_fits_is_ruled_out_only_by_striking_it_out(string how)
    {
        var (level, sudoku) = Noted();
        // More than two notes means the right digit and at least two wrong ones: the first is
        // struck out on purpose, the second gets lost in the way under test.
        var cell = sudoku.Nodes.First(node => node.lstCandidate.Count > 2);
        // ToList takes a copy. The notes change below, and a lazy query would read the changed
        // ones.
        var (right, wrong) = (level.lstAnswer[cell.index], cell.lstCandidate.Where(note => note != level.lstAnswer[cell.index]).ToList());
        sudoku.RemoveCandidate(cell.index, wrong[0]);
        Assert.IsType<SudokuHint.Step>(SudokuHint.For(sudoku, level));

        // The peer's own answer must not be wrong[1], so that this digit is a mistake there and
        // takes the note from the cell.
        var peer = sudoku.Nodes.First(node => node.num == 0 && node != cell && node.Sees(cell) && level.lstAnswer[node.index] != wrong[1]);
        switch (how)
        {
            // Called on the node, not the board, so the note disappears without counting as struck
            // out.
            case "forgotten": cell.RemoveCandidate(wrong[1]); break;
            case "wiped away": sudoku.ClearNode(cell.index); break;
            case "taken by a wrong digit":
                sudoku.FillNum(peer.index, wrong[1]);
                sudoku.ClearNode(peer.index);
                break;
            case "taken when it clashed":
                // While the peer holds the digit, the note clashes, and removing it then is no
                // judgement about the cell. Once the peer is cleared the digit fits again and must
                // be reported as lacking.
                sudoku.FillNum(peer.index, wrong[1]);
                sudoku.FillCandidate(cell.index, wrong[1]);
                sudoku.RemoveCandidate(cell.index, wrong[1]);
                sudoku.ClearNode(peer.index);
                break;
        }
        var lacking = Assert.IsType<SudokuHint.Marks>(SudokuHint.For(sudoku, level)).Cells;
        // Not an exact match, because filling and clearing the peer costs that cell its own notes
        // too.
        Assert.Contains(cell.index, lacking);
        lacking.ForEach(index => level.WriteCandidates(sudoku, index));
        // The struck note wrong[0] stays away while the rest returns in ascending order, even
        // after the whole cell was wiped.
        Assert.Equal(wrong.Skip(1).Append(right).Order(), cell.lstCandidate);
        Assert.IsType<SudokuHint.Step>(SudokuHint.For(sudoku, level));

        // The right digit doesn't come back alone.
        sudoku.RemoveCandidate(cell.index, right);
        Assert.Equal([cell.index], Assert.IsType<SudokuHint.Marks>(SudokuHint.For(sudoku, level)).Cells);
        level.WriteCandidates(sudoku, cell.index);
        // Striking out the right digit voids the earlier strike as well. With notes 1, 4 and 7 and
        // the answer 4, all three return, so the refill doesn't point at the 4.
        Assert.Equal(wrong.Append(right).Order(), cell.lstCandidate);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    // Games of older versions don't tell what was struck out. It was, if no cell is without notes.
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void A_saved_game_remembers_what_was_struck_out(bool hasBareCell, bool isOld)
    {
        using var game = new TestGame();
        var (level, sudoku) = Noted();
        var step = Assert.IsType<SudokuHint.Step>(SudokuHint.For(sudoku, level)).Solution;
        sudoku = step.solvedSudoku;
        // An empty cell that the step left alone, so that clearing it can't be confused with the
        // notes the step struck out.
        var bare = sudoku.Nodes.First(node => node.num == 0 && !step.chain.dicExcludeCandidate.ContainsKey(node.index)).index;
        if (hasBareCell)
            sudoku.ClearNode(bare);
        SudokuModel.SavePlayRecord(sudoku, 4, 1, 20, 0, 0);
        var record = SudokuModel.GetSudokuPlayRecord(4, 1)!;
        if (isOld)
            Array.ForEach(record.nodes, node => node.strStruck = null);

        var restored = level.NewBoard();
        record.Restore(restored);
        // This holds for old records too, where the strikes may be unknown, so equality covers
        // digits and marks but not strikes.
        Assert.True(restored.IsEqual(sudoku));
        // With strikes recorded, only the bare cell lacks notes. Without them a bare cell shows
        // that notes may simply be missing, so the cells the step struck from are listed as well.
        // With no bare cell nothing is lacking, whatever the age of the record.
        int[] lacking = !hasBareCell ? [] : isOld ? [bare, .. step.chain.dicExcludeCandidate.Keys] : [bare];
        Assert.Equal(lacking.Order(), level.CheckLackCandidate(restored));
    }

    [Fact]
    public void An_unfinished_game_keeps_its_written_form()
    {
        using var game = new TestGame();
        var sudoku = Without(0, 1, 2).NewBoard();
        sudoku.FillNum(0, 3);
        sudoku.FillCandidate(2, 6);
        sudoku.FillCandidate(2, 1);
        SudokuModel.SavePlayRecord(sudoku, 1, 3, 20, 2, 1);
        // The exact text matters because saved games are read back from it. Givens and the empty,
        // unmarked cell 1 are left out, and marks keep the order of entry, hence "6,1".
        Assert.Equal("""{"iLevel":1,"iStage":3,"iUseTime":20,"iUseTipsCnt":2,"resetCount":1,"nodes":"""
            + """[{"index":0,"num":3,"strCandidate":""},{"index":2,"num":0,"strCandidate":"6,1"}]}""",
            App.Store.Text("sudoku_play_record_1_3"));
    }

    [Fact]
    public void A_damaged_level_is_refused()
    {
        var sound = Level(GameMode.EASY, 3).ToString();
        Assert.NotNull(SudokuLevel.Read(sound + "\n"));
        Assert.Equal(sound, SudokuLevel.Read(sound)!.ToString());
        // This is a char, so the arithmetic below works on its character code: '1' is 49, and 49 %
        // 9 + 1 gives 5. The result lies within 1 to 9 and is never the digit itself.
        var digit = sound.First(char.IsDigit);
        foreach (var text in (string[])["", "#", sound[1..], sound[..^1], sound.Replace('#', '.'), sound.Replace(digit, '0'),
                     $"{Nothing}#{Nothing}", $"{Nothing}#{new string('1', 81)}", $"{digit % 9 + 1}{sound[1..]}"])
            Assert.Null(SudokuLevel.Read(text));
    }

    /// <summary>All stages are proven by the tool. These are the first and last of each kind.</summary>
    [Theory]
    [InlineData(GameMode.EASY, 1)]
    [InlineData(GameMode.EASY, 2)]
    [InlineData(GameMode.HARD, 60)]
    [InlineData(GameMode.ELITE, 13)]
    [InlineData(GameMode.ELITE, 60)]
    public void The_check_proves_levels_and_finds_their_faults(GameMode mode, int stage)
    {
        var (maker, level) = (new SudokuLevelMaker(), Level(mode, stage));
        Assert.Null(maker.Fault(level.ToString(), mode, stage));
        // The mode passed here differs from the level's own, so a level that is sound for one mode
        // must fail for another.
        Assert.NotNull(maker.Fault(level.ToString(), mode == GameMode.HARD ? GameMode.ELITE : GameMode.HARD, 1));
        // The answer is valid, but a board without givens has many solutions.
        Assert.NotNull(maker.Fault($"{Nothing}#{string.Concat(level.lstAnswer)}", mode, stage));
    }

    [Fact]
    public void The_guide_lights_one_part_after_the_other_and_skips_what_is_done()
    {
        var (level, guide) = (Level(GameMode.EASY, 1), new SudokuGuideProxy(1));
        var sudoku = level.NewBoard();
        Assert.Equal(1, guide.Guide(sudoku));
        guide.GoTo(1);
        Assert.Null(guide.Guide(sudoku));
        Assert.Equal((true, false), (guide.IsLit(sudoku.GetNode(0)), guide.IsLit(sudoku.GetNode(3))));

        // Completes block 1 and row 1 together, so the guide must pass over part 2 and go straight
        // to 3.
        foreach (var node in sudoku.Nodes.Where(node => node.num == 0 && (node.block == 1 || node.row == 1)))
            sudoku.FillNum(node.index, level.lstAnswer[node.index]);
        Assert.Equal(3, guide.Guide(sudoku));
        guide.GoTo(3);
        Assert.Equal((true, false), (guide.IsLit(sudoku.GetNode(72)), guide.IsLit(sudoku.GetNode(8))));

        // A continued game: the last part is full, but wrong.
        foreach (var node in sudoku.Nodes.Where(node => node.num == 0))
            sudoku.FillNum(node.index, node.col == 1 ? level.lstAnswer[node.index] : 1);
        Assert.Equal(4, new SudokuGuideProxy(1).Guide(sudoku));
    }
}
