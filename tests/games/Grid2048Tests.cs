/*
 * Checks the rules of the 2048 board: shifting and merging, scoring, drawing new cells, losing,
 * and reading and writing a board as text. Boards are written as rows of numbers, which Grid turns
 * into the game's own text and loads, and Rows turns the cells back for comparison. Move runs the
 * steps of a move in order, while tests about new cells call those steps themselves to look in
 * between. Where a draw decides the outcome, Dice replaces chance.
 */
using Parlour.G2048;

namespace Parlour.Tests;

public class Grid2048Tests
{
    /// <summary>Draws what the test wants, and notes out of how many.</summary>
    sealed class Dice(params int[] draws) : Random
    {
        /// <summary>
        /// Counts on over the whole life of the object and wraps round, so grids sharing one Dice
        /// continue the same sequence.
        /// </summary>
        int at;

        public List<int> Widths { get; } = [];

        public override int Next(int maxValue)
        {
            Widths.Add(maxValue);
            return draws[at++ % draws.Length];
        }
    }

    /// <summary>Rows from the top to the bottom, as one sees them.</summary>
    static Grid2048 Grid(string rows, int score = 0, Random? random = null)
    {
        // The game's text starts with the bottom row, so the rows are reversed; within a row the
        // order stays. The score follows as the last entry.
        var lines = rows.Split(" | ").Reverse().ToArray();
        var grid = new Grid2048(GridManager2048.Types.Single(type => type.length == lines.Length), random ?? Random.Shared);
        Assert.True(grid.LoadGrid(string.Concat(lines.SelectMany(line => line.Split(' ')).Select(number => number + "-")) + score));
        return grid;
    }

    static string Rows(Grid2048 grid) =>
        string.Join(" | ", grid.Cells.Chunk(grid.Type.length).Reverse()
            .Select(row => string.Join(' ', row.Select(cell => cell.IsThere ? cell.number : 0))));

    /// <summary>A whole move but for the cell that would come. Answers the numbers that bounce where they land.</summary>
    static string Move(Grid2048 grid, int move)
    {
        Assert.True(grid.ManageMoveCells(move));
        // Must be read before DoubleUpNumber: until then a merging cell still holds its old
        // number, hence the doubling here.
        var bouncing = string.Join(' ', grid.Cells.Where(cell => cell.doAnim).Select(cell => cell.number * 2));
        grid.DoubleUpNumber(doAnim: true);
        grid.DoubleUpNumber(doAnim: false);
        grid.ResetData();
        return bouncing;
    }

    /// <summary>
    /// A merge bounces only if the number receiving it has itself moved. In "2 2 2 2" the first 4
    /// forms on the resting left cell, the second on a 2 that slid there, so just one 4 bounces.
    /// </summary>
    [Theory]
    [InlineData("2 2 0 0", "4 0 0 0", 4, "")]
    [InlineData("2 0 2 4", "4 4 0 0", 4, "")]
    [InlineData("2 2 2 0", "4 2 0 0", 4, "")]
    [InlineData("4 2 2 0", "4 4 0 0", 4, "")]
    [InlineData("2 2 2 2", "4 4 0 0", 8, "4")]
    [InlineData("0 8 0 8", "16 0 0 0", 16, "16")]
    [InlineData("0 0 0 2", "2 0 0 0", 0, "")]
    public void Cells_shift_and_merge_towards_every_side(string line, string result, int points, string bouncing)
    {
        static string Turned(string line) => string.Join(' ', line.Split(' ').Reverse());
        static string Row(string line) => $"0 0 0 0 | {line} | 0 0 0 0 | 0 0 0 0";
        static string Column(string line) => string.Join(" | ", line.Split(' ').Select(number => $"0 {number} 0 0"));

        foreach (var (move, from, to) in new[]
        {
            (Grid2048.Left, Row(line), Row(result)), (Grid2048.Right, Row(Turned(line)), Row(Turned(result))),
            (Grid2048.Up, Column(line), Column(result)), (Grid2048.Down, Column(Turned(line)), Column(Turned(result))),
        })
        {
            // Starting at 100 shows that points are added to the score, not put in its place.
            var grid = Grid(from, score: 100);
            Assert.Equal(bouncing, Move(grid, move));
            Assert.Equal((to, 100 + points), (Rows(grid), grid.score));
        }
    }

    [Fact]
    public void A_move_that_changes_nothing_is_none()
    {
        var grid = Grid("2 4 8 16 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0", 12);
        Assert.False(grid.ManageMoveCells(Grid2048.Left));
        Assert.False(grid.ManageMoveCells(Grid2048.Up));
        Assert.Equal("0-0-0-0-0-0-0-0-0-0-0-0-2-4-8-16-12", grid.RegisterGrid());
    }

    [Fact]
    public void Each_new_largest_number_from_256_on_is_a_milestone_once()
    {
        var grid = Grid("64 64 0 0 | 128 128 0 0 | 0 0 0 0 | 0 0 0 0");
        Move(grid, Grid2048.Left);
        Assert.Equal((true, 256), (grid.special_merge, grid.biggest_cell_numb));
        // The loaded 256 already counts as the largest, so merging 128 and 128 into another is an
        // ordinary merge; only 512 is new.
        grid = Grid("128 128 0 0 | 256 0 0 0 | 0 0 0 0 | 0 0 0 0");
        Move(grid, Grid2048.Left);
        Assert.Equal((true, false), (grid.merge, grid.special_merge));
        Move(grid, Grid2048.Up);
        Assert.Equal((true, 512), (grid.special_merge, grid.biggest_cell_numb));
    }

    [Theory]
    [InlineData(4, 5_000, 5)]
    [InlineData(4, 5_001, 7)]
    [InlineData(5, 30_001, 10)]
    [InlineData(6, 100_001, 15)]
    [InlineData(8, 300_000, 15)]
    [InlineData(8, 300_001, 20)]
    public void A_higher_score_brings_larger_cells(int length, int score, int width)
    {
        // The first draw picks the place among the free cells, the second the number. Drawing
        // width - 1 reaches the last choice of the range.
        var dice = new Dice(0, width - 1);
        var grid = Grid(string.Join(" | ", Enumerable.Repeat(string.Join(' ', Enumerable.Repeat(0, length)), length)), score, dice);
        Assert.InRange(grid.DefineNewCellToAdd().Number, 2, 16);
        Assert.Equal([length * length, width], dice.Widths);
    }

    [Fact]
    public void The_next_cell_comes_to_a_free_place_after_the_bounces_and_before_the_other_merges_count()
    {
        var dice = new Dice(0);
        var grid = Grid("2 4 2 4 | 4 2 4 2 | 2 4 2 4 | 2 2 0 0", 4_998, dice);
        Assert.True(grid.ManageMoveCells(Grid2048.Left));
        grid.DoubleUpNumber(doAnim: true);
        var (cell, _) = grid.DefineNewCellToAdd();
        // The merge at the left does not bounce, so its 4 points are still missing: 4,998 keeps
        // the width at 5. The place it vacated is already free.
        Assert.Equal((1, 0, 5), (cell.X, cell.Y, dice.Widths[^1]));
        grid.DoubleUpNumber(doAnim: false);
        Assert.Equal(5_002, grid.score);

        // Here both 2s slide, so the merge bounces and counts first: 5,002 is past 5,000 and
        // widens the draw to 7.
        grid = Grid("2 4 2 4 | 4 2 4 2 | 2 4 2 4 | 0 2 0 2", 4_998, dice);
        grid.ManageMoveCells(Grid2048.Left);
        grid.DoubleUpNumber(doAnim: true);
        grid.DefineNewCellToAdd();
        Assert.Equal(7, dice.Widths[^1]);
    }

    [Fact]
    public void A_new_game_begins_with_two_cells()
    {
        // Draws go in pairs of place and number. The first 3 is cell 3, the second the fourth free
        // cell, which is cell 4 as cell 3 is taken. The largest number outlasts the new game, the
        // score does not.
        var grid = Grid("1024 4 2 4 | 4 2 4 2 | 2 4 2 4 | 4 2 4 2", 9_000, new Dice(3, 1, 3, 0));
        Assert.Equal(2, grid.NewGame().Length);
        Assert.Equal(("0-0-0-4-2-0-0-0-0-0-0-0-0-0-0-0-0", 1024), (grid.RegisterGrid(), grid.biggest_cell_numb));
    }

    [Theory]
    [InlineData("2 4 2 4 | 4 2 4 2 | 2 4 2 4 | 4 2 4 2", true)]
    [InlineData("2 4 2 4 | 4 2 4 2 | 2 4 2 4 | 4 2 4 0", false)]
    [InlineData("2 4 2 4 | 4 2 4 2 | 2 4 2 4 | 4 2 8 8", false)]
    [InlineData("2 4 2 8 | 4 2 4 8 | 2 4 2 4 | 4 2 4 2", false)]
    public void A_full_board_without_equal_neighbours_is_lost(string rows, bool isLost) => Assert.Equal(isLost, Grid(rows).CheckIfLost());

    /// <summary>
    /// A 4 by 4 board needs 17 entries, 16 cells and the score. An unreadable cell becomes 2 and an
    /// unreadable score 0, but a wrong count refuses the text.
    /// </summary>
    [Theory]
    [InlineData("2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-0-4", "2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-0-4")]
    [InlineData("x-4--0-0-0-0-0-0-0-0-0-0-0-0-0-many", "2-4-2-0-0-0-0-0-0-0-0-0-0-0-0-0-0")]
    [InlineData("2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-4", null)]
    [InlineData("", null)]
    public void A_board_comes_back_from_its_text_even_with_a_broken_number(string text, string? board)
    {
        var grid = new Grid2048(GridManager2048.Types[0], Random.Shared);
        Assert.Equal(board != null, grid.LoadGrid(text));
        if (board != null)
            Assert.Equal(board, grid.RegisterGrid());
    }
}
