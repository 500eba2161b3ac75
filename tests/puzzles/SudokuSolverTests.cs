/*
 * Checks the sudoku solver's techniques on boards that hold little more than the notes a case
 * needs. Marked turns lines such as "4: 21 23" into a board, and Solver.TrySolve is asked for a
 * step of one SolutionType. Explain writes that step as a short string, which two of the theories
 * compare whole; the one on four corners also asks UniqueSolution which type it found. The other
 * two follow a step to the player: one compares the sentences of SudokuTipText, the other opens
 * the tip window and measures whether its text fits.
 */
using Parlour.SudokuLib;
using Parlour.UI.Sudoku;

namespace Parlour.Tests.Puzzles;

/// <summary>The techniques on the smallest boards that show them. A cell is written as its row and column: 27 is row 2, column 7.</summary>
public sealed class SudokuSolverTests
{
    /// <summary>
    /// One dot for each cell stands for a board without digits, so the notes that a case names are
    /// what the solver has to reason from.
    /// </summary>
    static readonly string Nothing = new('.', Sudoku.COUNT);

    /// <summary>
    /// Rows and columns count from 1 here, and each must be a single character: "27" gives '2' -
    /// '0' = 2 and '7' - '0' = 7, which GetNodeIndex turns into the index of the cell.
    /// </summary>
    static int Cell(string name) => SudokuTool.GetNodeIndex(name[0] - '0', name[1] - '0');
    /// <summary>
    /// The way back from Cell, so that a failed comparison shows cells in the same notation as the
    /// case.
    /// </summary>
    static string Name(int index) => $"{SudokuTool.GetNodeRow(index)}{SudokuTool.GetNodeCol(index)}";

    /// <summary>An empty board with marks, such as "4: 21 23".</summary>
    static Sudoku Marked(string[] marks)
    {
        var sudoku = new Sudoku(Nothing);
        // The digit is mark[0], and mark[2..] skips it and the colon. What remains starts with a
        // space, so splitting "4: 21 23" would yield an empty first entry; RemoveEmptyEntries
        // drops it before Cell would index into it. The digits may come in any order: a case below
        // gives 9 before 2 and still expects "2 and 9" in its sentence.
        foreach (var mark in marks)
            foreach (var cell in mark[2..].Split(' ', StringSplitOptions.RemoveEmptyEntries))
                sudoku.GetNode(Cell(cell)).AddCandidate(mark[0] - '0');
        return sudoku;
    }

    /// <summary>What a step strikes out, the pattern that it rests on, and the areas that carry the reason.</summary>
    static string Explain(Sudoku sudoku, int type)
    {
        // The copy is taken before the solver runs, because it is the only witness of what the
        // board looked like if the solver should change it.
        var before = sudoku.Clone();
        if (!Solver.TrySolve(sudoku, type, out var step, false))
            return "none";

        var chain = step!.chain;
        // A step is a proposal: its result lies in solvedSudoku, and the board that was passed in
        // must stay as it was. The loop below relies on this, since it reads the old notes from
        // that same board.
        Assert.True(sudoku.IsEqual(before));
        // Each cell of the solved board must hold its old notes, in their old order, minus those
        // the chain strikes out. So a note that vanishes without being named in the chain fails
        // here, and so does one that is named but stays.
        foreach (var node in sudoku.Nodes)
            Assert.Equal(node.lstCandidate.Where(mark => !chain.IsExcludeCandidate(node.index, mark)),
                step.solvedSudoku.GetNode(node.index).lstCandidate);
        // The order is fixed: struck notes, "by" the pattern, "with" the key notes if there are
        // any, then blocks, rows and columns. For the first pair below this gives "33:3 18:8 by
        // 11:38 12:38 B1 R1": 33 loses its 3 through block 1, 18 its 8 through row 1.
        return $"{Cells(chain.dicExcludeCandidate)} by {Cells(chain.dicElicitCandidate)}"
            + (chain.dicKeyCandidate.Count > 0 ? $" with {Cells(chain.dicKeyCandidate)}" : "")
            + string.Concat(chain.lstKeyBlock.Select(block => $" B{block}")) + string.Concat(chain.lstKeyRow.Select(row => $" R{row}"))
            + string.Concat(chain.lstKeyCol.Select(col => $" C{col}"));

        // Cells appear in the order in which the chain took them in, not sorted, so an expected
        // string also pins that order, as in "12:29 11:29". The digits of one cell are run
        // together: 12:29 is 2 and 9 in row 1, column 2.
        static string Cells(OrderedDictionary<int, List<int>> marks) =>
            string.Join(' ', marks.Select(cell => $"{Name(cell.Key)}:{string.Concat(cell.Value)}"));
    }

    /// <summary>
    /// Each case gives the technique, the string expected from Explain, and the notes. Take the
    /// first skyscraper: row 2 has its 6 only in 21 and 24, row 6 only in 63 and 64. 24 and 64
    /// share column 4, so 21 or 63 must be 6. 13 sees 21 through its block and 63 through its
    /// column, 51 the other way round, and both lose the 6. A pattern that strikes nothing out is
    /// "none": with "4: 21 23 51 53" no further 4 is left in row 2 or row 5, nor in either block.
    /// </summary>
    [Theory]
    // A block's digit in one row leaves the rest of the row; a row's digit in one block leaves the rest of the block.
    [InlineData(SolutionType.LOCKED_CANDIDATES, "25:4 29:4 by 21:4 23:4 R2", "4: 21 23 25 29")]
    [InlineData(SolutionType.LOCKED_CANDIDATES, "43:7 61:7 by 51:7 52:7 B4", "7: 51 52 43 61 49 68")]
    [InlineData(SolutionType.LOCKED_CANDIDATES, "none", "4: 21 23 51 53")]
    // A pair that shares row and block clears both.
    [InlineData(SolutionType.SUBSETS, "33:3 18:8 by 11:38 12:38 B1 R1", "3: 11 12 33", "8: 11 12 18", "5: 33 18 27")]
    // A hidden pair loses its other marks; the bare cell is named first.
    [InlineData(SolutionType.SUBSETS, "11:5 by 12:29 11:29", "2: 11 12", "9: 11 12", "5: 11 13 21")]
    [InlineData(SolutionType.SUBSETS, "21:1 17:2 by 11:12 12:23 13:13 B1 R1",
        "1: 11 13 21", "2: 11 12 17", "3: 12 13", "4: 21 22", "5: 21 22")]
    [InlineData(SolutionType.SUBSETS, "22:1 by 11:12 12:23 13:34 21:14 B1",
        "1: 11 21 22", "2: 11 12", "3: 12 13", "4: 13 21", "5: 22 23", "6: 22 23")]
    [InlineData(SolutionType.X_WING, "82:3 97:3 by 12:3 17:3 52:3 57:3 R1 R5", "3: 12 17 52 57 82 97 84 94 85")]
    [InlineData(SolutionType.X_WING, "28:3 57:3 by 21:3 51:3 24:3 54:3 C1 C4", "3: 21 51 24 54 28 57")]
    // Rows come first, whatever the digit.
    [InlineData(SolutionType.X_WING, "82:7 by 12:7 17:7 52:7 57:7 R1 R5", "3: 21 51 24 54 28 57", "7: 12 17 52 57 82 85 86")]
    [InlineData(SolutionType.SKYSCRAPER, "13:6 51:6 by 24:6 64:6 21:6 63:6 R2 R6", "6: 21 24 63 64 13 51 17 57 18 58")]
    [InlineData(SolutionType.SKYSCRAPER, "none", "6: 22 25 61 62 11 51 17 57 18 58")]
    [InlineData(SolutionType.STRING_KITE, "86:5 by 12:5 21:5 16:5 81:5 R1 C1", "5: 12 16 21 81 86 84 87 26 28")]
    // Links that share a cell are no kite, and only the first way in which two links meet counts.
    [InlineData(SolutionType.STRING_KITE, "none", "5: 11 13 31 22")]
    [InlineData(SolutionType.STRING_KITE, "none", "5: 11 17 22 32 27 24 57")]
    [InlineData(SolutionType.TURBOT_FISH, "73:2 by 22:2 25:2 13:2 75:2 B1 C5", "2: 22 13 25 75 28 78 18 73")]
    // The block's own cells matter too. A link in one block leads nowhere.
    [InlineData(SolutionType.EMPTY_RECTANGLE, "57:5 by 12:5 17:5 with 42:5 51:5 53:5 B4 R1", "5: 12 17 51 53 42 57")]
    [InlineData(SolutionType.EMPTY_RECTANGLE, "none", "5: 12 13 51 53 42 57 64")]
    [InlineData(SolutionType.XY_WING, "88:3 by 55:12 58:13 85:23 with 58:3 85:3", "1: 55 58", "2: 55 85", "3: 58 85 88")]
    [InlineData(SolutionType.XY_WING, "none", "1: 55 58", "2: 55 56", "3: 58 56 88", "4: 56")]
    [InlineData(SolutionType.XYZ_WING, "54:3 56:3 by 55:123 58:13 44:23 with 55:3 58:3 44:3",
        "1: 55 58", "2: 55 44", "3: 55 58 44 54 56 57 45")]
    [InlineData(SolutionType.W_WING, "87:9 42:9 by 12:4 17:4 82:49 47:49 with 82:9 47:9 R1",
        "4: 12 17 82 47", "9: 82 47 88 42 87 48", "1: 42 87 48")]
    // A wing may see its end of the link only through their block.
    [InlineData(SolutionType.W_WING, "27:9 83:9 by 12:4 17:4 23:49 87:49 with 23:9 87:9 R1",
        "4: 12 17 23 87", "9: 23 87 27 83", "1: 27 83")]
    public void A_technique_strikes_out_what_its_pattern_forbids(int type, string expected, params string[] marks) =>
        Assert.Equal(expected, Explain(Marked(marks), type));

    /// <summary>A player who has never heard of the technique must see from these why the notes go.</summary>
    [Theory]
    [InlineData(SolutionType.NAKED_SINGLE,
        "Notes are the digits that still fit in a cell. R9C9 has only one left: 3.",
        "So R9C9 must be 3.",
        "3: 99")]
    [InlineData(SolutionType.HIDDEN_SINGLE,
        "The 4 of the top left box fits only in R1C1. No other cell there has the note 4.",
        "So R1C1 must be 4.",
        "4: 11", "5: 11 12")]
    [InlineData(SolutionType.LOCKED_CANDIDATES,
        "The 4 of the top left box fits only in R2C1 or R2C3. These cells share row 2.",
        "So it is also the 4 of row 2. The note 4 is struck out in the rest of row 2: R2C5 and R2C9.",
        "4: 21 23 25 29")]
    [InlineData(SolutionType.SUBSETS,
        "2 and 9 fit only in two cells of the top left box: R1C1 and R1C2.",
        "So R1C1 and R1C2 are needed for 2 and 9, and all their other notes are struck out.",
        "9: 11 12", "2: 11 12", "5: 11 13 21")]
    [InlineData(SolutionType.SUBSETS,
        "2 and 9 fit only in two cells of the top left box: R1C1 and R1C2.",
        "So R1C1 and R1C2 are needed for 2 and 9, and all their other notes are struck out. 2 and 9 are struck out in the rest of "
            + "row 1: R1C7.",
        "9: 11 12", "2: 11 12 17", "5: 11 13 21")]
    [InlineData(SolutionType.SUBSETS,
        "R1C1 and R1C2 have only the notes 3 and 8: two digits for two cells.",
        "So R1C1 and R1C2 need 3 and 8 for themselves. 3 and 8 are struck out in the rest of row 1 and the top left box: R1C8 "
            + "and R3C3.",
        "8: 11 12 18", "3: 11 12 33", "5: 33 18 27")]
    [InlineData(SolutionType.X_WING,
        "Rows 1 and 5 can take their 3 only in columns 2 and 7.",
        "Rows 1 and 5 can't both use the same column, so each of columns 2 and 7 gets its 3 there. The note 3 is struck out in "
            + "the rest of both columns: R8C2 and R9C7.",
        "3: 12 17 52 57 82 97 84 94 85")]
    [InlineData(SolutionType.X_WING,
        "Columns 1 and 4 can take their 3 only in rows 2 and 5.",
        "Columns 1 and 4 can't both use the same row, so each of rows 2 and 5 gets its 3 there. The note 3 is struck out in the "
            + "rest of both rows: R2C8 and R5C7.",
        "3: 21 51 24 54 28 57")]
    [InlineData(SolutionType.SKYSCRAPER,
        "The 6 of row 2 fits only in R2C1 or R2C4. The 6 of row 6 fits only in R6C3 or R6C4. R2C4 and R6C4 can't both be 6: they "
            + "share column 4.",
        "So R2C1 or R6C3 must be 6. A cell that shares a row, column or box with each of them can't be 6: the note is struck out in "
            + "R1C3 and R5C1.",
        "6: 21 24 63 64 13 51 17 57 18 58")]
    [InlineData(SolutionType.STRING_KITE,
        "The 5 of row 1 fits only in R1C2 or R1C6. The 5 of column 1 fits only in R2C1 or R8C1. R1C2 and R2C1 can't both be 5: they "
            + "share the top left box.",
        "So R1C6 or R8C1 must be 5. A cell that shares a row, column or box with each of them can't be 5: the note is struck out in "
            + "R8C6.",
        "5: 12 16 21 81 86 84 87 26 28")]
    [InlineData(SolutionType.TURBOT_FISH,
        "The 2 of the top left box fits only in R1C3 or R2C2. The 2 of column 5 fits only in R2C5 or R7C5. R2C2 and R2C5 can't both "
            + "be 2: they share row 2.",
        "So R1C3 or R7C5 must be 2. A cell that shares a row, column or box with each of them can't be 2: the note is struck out in "
            + "R7C3.",
        "2: 22 13 25 75 28 78 18 73")]
    [InlineData(SolutionType.EMPTY_RECTANGLE,
        "The 5 of the middle left box fits only in row 5 or column 2. The 5 of row 1 fits only in R1C2 or R1C7.",
        "If R5C7 were 5, the 5 of the middle left box would have to be in column 2, and the 5 of row 1 in R1C2. But column 2 "
            + "takes only one 5. So the note 5 is struck out in R5C7.",
        "5: 12 17 51 53 42 57")]
    [InlineData(SolutionType.W_WING,
        "R4C7 and R8C2 have only the notes 4 and 9. The 9 of row 1 fits only in R1C2 or R1C7.",
        "If R1C2 is 9, R8C2 must be 4. If R1C7 is 9, R4C7 must be 4. So R4C7 or R8C2 must be 4. A cell that shares a row, column or "
            + "box with each of them can't be 4: the note is struck out in R4C2 and R8C7.",
        "9: 12 17 82 47", "4: 82 47 88 42 87 48", "1: 42 87 48")]
    [InlineData(SolutionType.XY_WING,
        "R5C5 is 1 or 2. If it is 1, only 3 is left for R8C5. If it is 2, only 3 is left for R5C8.",
        "So R5C8 or R8C5 must be 3. A cell that shares a row, column or box with each of them can't be 3: the note is struck out in "
            + "R8C8.",
        "1: 55 85", "2: 55 58", "3: 58 85 88")]
    [InlineData(SolutionType.XYZ_WING,
        "R5C5 is 1, 2 or 3. If it is 1, only 3 is left for R5C8. If it is 2, only 3 is left for R4C4.",
        "So R4C4, R5C5 or R5C8 must be 3. A cell that shares a row, column or box with each of them can't be 3: the note is struck "
            + "out in R5C4 and R5C6.",
        "1: 55 58", "2: 55 44", "3: 55 58 44 54 56 57 45")]
    [InlineData(SolutionType.UNIQUE,
        "If R1C2, R1C7, R3C2 and R3C7 held only 1 and 2, these two could change places, and the puzzle would have two solutions.",
        "A puzzle has only one solution. Three of these cells have no other notes, so the fourth must be something else: 1 and 2 "
            + "are struck out in R3C7.",
        "1: 12 17 32 37", "2: 12 17 32 37", "6: 37")]
    [InlineData(SolutionType.UNIQUE,
        "If R1C2, R1C3, R5C2 and R5C3 held only 1 and 2, these two could change places, and the puzzle would have two solutions. "
            + "Only R5C2 and R5C3 can be something else: 4.",
        "A puzzle has only one solution. So R5C2 or R5C3 must be 4. A cell that shares a row, column or box with each of them can't "
            + "be 4: the note is struck out in R5C8 and R6C1.",
        "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 53 61 58")]
    [InlineData(SolutionType.UNIQUE,
        "If R1C2, R1C3, R5C2 and R5C3 held only 1 and 2, these two could change places, and the puzzle would have two solutions. "
            + "Only R5C2 and R5C3 can be something else: 4 or 5.",
        "A puzzle has only one solution. So R5C2 or R5C3 must be 4 or 5. With R5C5 and R5C7, that makes three cells for 4, 5 and 6 "
            + "in row 5. These notes are struck out in the other cells there: R5C9.",
        "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 55", "5: 53 57", "6: 55 57 59", "7: 59")]
    [InlineData(SolutionType.UNIQUE,
        "If R1C2, R1C7, R2C2 and R2C7 held only 1 and 2, these two could change places, and the puzzle would have two solutions.",
        "A puzzle has only one solution. The 1 of row 2 fits only in R2C2 or R2C7. If the other one were 2, all four would hold "
            + "only 1 and 2. So the note 2 is struck out in R2C2 and R2C7.",
        "1: 12 17 22 27", "2: 12 17 22 27 25", "5: 22", "6: 27", "8: 25")]
    public void A_step_is_told_in_words(int type, string before, string after, params string[] marks)
    {
        // The sentences are asked for while a game is running, unlike the strings of Explain,
        // which come from the solver alone.
        using var game = new TestGame();
        Assert.True(Solver.TrySolve(Marked(marks), type, out var step, false));
        // Both sentences are drawn from the same step: false asks for the reason, true for what
        // follows from it. As they are compared as one pair, a failure shows the two together, the
        // way a player reads them.
        Assert.Equal((before, after), (SudokuTipText.For(step!, false), SudokuTipText.For(step!, true)));
    }

    /// <summary>
    /// The number is the expected uniqueType, with 0 for no step. With type 1 a single corner has
    /// another note and loses the pair. With type 2 two corners share one further digit: 52 or 53
    /// must be 4, so 61 (by block 4) and 58 (by row 5) lose it. With type 3 their further digits
    /// join other cells: 4 or 5 in these corners and 45 in 61 use up both digits in block 4, so 62
    /// keeps only 7. With type 4 the 1 of row 2 fits only in 22 and 27, so neither can be 2.
    /// </summary>
    [Theory]
    [InlineData(1, "37:12 by 12:12 17:12 32:12", "1: 12 17 32 37", "2: 12 17 32 37", "6: 37")]
    // Over four blocks nothing can be swapped.
    [InlineData(0, "none", "1: 12 17 52 57", "2: 12 17 52 57", "6: 57")]
    // Neither with four bare corners, nor when two rows offer themselves.
    [InlineData(0, "none", "1: 12 17 32 37", "2: 12 17 32 37")]
    [InlineData(0, "none", "1: 12 17 22 27 32 37", "2: 12 17 22 27 32 37 25 35", "5: 22 32", "6: 27 37", "8: 25 35")]
    [InlineData(4, "22:2 27:2 by 12:12 17:12 22:1 27:1 R2", "1: 12 17 22 27", "2: 12 17 22 27 25", "5: 22", "6: 27", "8: 25")]
    [InlineData(2, "61:4 58:4 by 12:12 13:12 52:12 53:12 with 52:4 53:4 B4 R5", "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 53 61 58")]
    [InlineData(3, "62:4 by 12:12 13:12 52:12 53:12 with 61:45 52:4 53:5 B4",
        "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 61 62", "5: 53 61", "7: 62")]
    // The same with another pair in their row, which strikes nothing out and is no reason.
    [InlineData(3, "62:4 by 12:12 13:12 52:12 53:12 with 61:45 52:4 53:5 B4",
        "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 57 61 62", "5: 53 57 61", "7: 62")]
    // Together with two further cells they make a triple with a digit that neither of them has.
    [InlineData(3, "59:6 by 12:12 13:12 52:12 53:12 with 55:46 57:56 52:4 53:5 R5",
        "1: 12 13 52 53", "2: 12 13 52 53", "4: 52 55", "5: 53 57", "6: 55 57 59", "7: 59")]
    public void Two_digits_never_stay_in_four_corners(int type, string expected, params string[] marks)
    {
        // One board serves both checks, since Explain has asserted that the solver leaves it
        // unchanged.
        var sudoku = Marked(marks);
        Assert.Equal(expected, Explain(sudoku, SolutionType.UNIQUE));
        // The string from Explain does not tell the types apart by number, so the technique is run
        // once more by itself to read uniqueType.
        var solution = new UniqueSolution();
        Assert.Equal(type > 0, solution.Solve(sudoku));
        // Where no step is expected, the type is not looked at; the false from Solve says enough.
        if (type > 0)
            Assert.Equal(type, solution.uniqueType);
    }

    /// <summary>
    /// The boards are filled so that one step strikes out many cells, because each of them is named
    /// in the text. In the X-wing every row has its 3 only in columns 2 and 7, so whichever two
    /// rows form it, the other seven lose two notes each: 14 cells. In the pair case, 11 and 12
    /// hold only 3 and 8, which clears seven more cells in row 1 and six in rows 2 and 3 of the
    /// box: 13 cells.
    /// </summary>
    [Theory]
    [InlineData(SolutionType.LOCKED_CANDIDATES, "4: 37 38 39 17 18 19 27 28 29", "5: 31 32 33 34 35 36")]
    // A pair that clears its row and its box.
    [InlineData(SolutionType.SUBSETS, "3: 11 12 13 14 15 16 17 18 19 21 22 23 31 32 33", "8: 11 12 13 14 15 16 17 18 19 21 22 23 31 32 33",
        "5: 13 14 15 16 17 18 19 21 22 23 31 32 33")]
    [InlineData(SolutionType.X_WING, "3: 12 17 52 57 22 32 42 62 72 82 92 27 37 47 67 77 87 97")]
    [InlineData(SolutionType.W_WING, "4: 12 17 22 27", "9: 22 27 21 23 24 25 26 28 29", "1: 21 23 24 25 26 28 29")]
    // Two corners that form a triple in their row and another one in their box.
    [InlineData(SolutionType.UNIQUE, "1: 42 43 72 73", "2: 42 43 72 73", "4: 72 75 77 79 81 83 91", "5: 73 75 77 81 91 92",
        "6: 75 77", "7: 81 91", "8: 79 83 92")]
    public void The_longest_lists_of_cells_fit_their_window(int type, params string[] marks)
    {
        using var game = TestGame.InLobby();
        Assert.True(Solver.TrySolve(Marked(marks), type, out var step, false));
        // The step goes to the window as its argument, so the panel shows the very pattern that
        // was just found.
        WindowManager.Open(WindowId.SUDOKU_TIP, null, step);
        var panel = (UISudokuTipWindow)WindowManager.Get(WindowId.SUDOKU_TIP)!.ContentPane!;
        // Measured before and after the click on btnExecute, so that a text which changes with the
        // click has to fit as well.
        AssertFits();
        HeadlessHost.Click(panel.btnExecute);
        AssertFits();

        // One unit of height is allowed for rounding. The text itself is the message on failure,
        // so that the list which grew too long can be read at once.
        void AssertFits() => Assert.True(!panel.txtTips.IsCut && panel.txtTips.TextHeight <= panel.txtTips.Height + 1, panel.txtTips.Text);
    }
}
