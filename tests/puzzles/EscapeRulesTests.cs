/*
 * Checks the rules of the sliding-bar puzzle without opening a window: cell numbering, free ways,
 * the solver, the measures of difficulty and the checks on levels. Board turns a drawing into a
 * map and confirms that it has no fault, and an EscapeModel built on it holds the bars' current
 * cells. Hint writes the solver's steps as text, so that expected answers can be read beside the
 * drawings.
 */
namespace Parlour.Tests.Puzzles;

public sealed class EscapeRulesTests
{
    /// <summary>A board as it looks: "r" is the red bar, other letters are bars, and the exit is a cell's number.</summary>
    internal static EscapeMap Board(int exit, params string[] rows)
    {
        var cells = string.Concat(rows);
        var map = new EscapeMap
        {
            width = rows[0].Length, height = rows.Length, mapOut = exit,
            cellData = [.. cells.Where(char.IsLetter).Distinct().OrderBy(bar => bar != 'r').Select((bar, i) => new EscapeCell
            {
                idx = i, escape = bar == 'r', data = [.. Enumerable.Range(0, cells.Length).Where(cell => cells[cell] == bar)],
                direction = rows.Any(row => row.Count(cell => cell == bar) > 1) ? MoveDirection.Horizontal : MoveDirection.Vertical,
            })],
        };
        Assert.Null(map.FindFault());
        return map;
    }

    /// <summary>
    /// Empty text means that the way is free already, "none" that there is no way out.
    /// </summary>
    static string Hint(EscapeMap map) => EscapeSolver.TrySolve(map, new EscapeModel(map).Position) is { } steps
        ? string.Join(", ", steps.Select(step => $"{step.escaperIndex} {step.direction} {step.moveStepCnt}")) : "none";

    [Theory]
    [InlineData(0, 6, 1, 1)]
    [InlineData(7, 6, 2, 2)]
    [InlineData(11, 4, 3, 4)]
    public void Rows_and_columns_are_counted_from_one(int cell, int width, int row, int column)
    {
        // Cell 11 on a board four wide: 11 / 4 is 2 and the rest is 3, which gives row 3, column
        // 4.
        Assert.Equal((row, column), EscapeTool.GetRowCol(cell, width));
        Assert.Equal(cell, EscapeTool.GetIndex(row, column, width));
    }

    /// <summary>
    /// The column is that of the exit in the second row, hence 6 added to it. A bar behind the red
    /// one does no harm, while one on the exit cell itself blocks.
    /// </summary>
    [Theory]
    [InlineData(5, true, "......", ".rr...")]
    [InlineData(5, false, "....a.", ".rr.a.")]
    [InlineData(0, true, "....a.", ".rr.a.")]
    [InlineData(5, false, ".....a", ".rr..a")]
    public void The_red_bar_leaves_when_nothing_lies_up_to_the_exit(int column, bool isFree, params string[] rows) =>
        Assert.Equal(isFree, new EscapeModel(Board(6 + column, rows)).CanEscape);

    [Fact]
    public void A_standing_red_bar_leaves_above_or_below()
    {
        // The red bar stands on cells 4 and 7. The exit above it, cell 1, is covered by a, and the
        // one below, cell 10, is free.
        string[] rows = [".aa", ".r.", ".r.", "..."];
        Assert.False(new EscapeModel(Board(1, rows)).CanEscape);
        Assert.True(new EscapeModel(Board(10, rows)).CanEscape);
    }

    [Theory]
    [InlineData("", "....a.", "rr....", "....b.", "....b.")]
    // Moves of one bar that follow each other are one step.
    [InlineData("1 Down 2", "....a.", "rr..a.", "......", "......")]
    [InlineData("2 Left 1, 1 Down 1", "......", "rr..a.", "....a.", "...bb.")]
    [InlineData("none", "....b.", "rr..b.", "....a.", "....a.")]
    public void A_hint_is_the_shortest_way_in_the_fewest_steps(string steps, params string[] rows) =>
        Assert.Equal(steps, Hint(Board(11, rows)));

    /// <summary>
    /// Here c is 1, b is 2 and a is 3. Moving a left by 1, b down 2, a left by 1 more and c down 2
    /// also makes six moves, but in four steps instead of three.
    /// </summary>
    [Fact]
    public void Of_ways_with_equally_many_moves_the_one_with_the_fewest_steps_is_shown() =>
        Assert.Equal("3 Left 2, 1 Down 2, 2 Down 2", Hint(Board(9, "..cb.", "rrcb.", ".....", "..aa.")));

    [Fact]
    public void The_hardest_hint_is_found_and_can_be_called_off()
    {
        var map = EscapeMap.Load(5, 40)!;
        var start = new EscapeModel(map).Position;
        // Counts cells, not steps. A search called off throws, so it cannot be taken for a board
        // without a way out, which gives null.
        Assert.Equal(44, EscapeSolver.TrySolve(map, start, TestContext.Current.CancellationToken)!.Sum(step => step.moveStepCnt));
        Assert.ThrowsAny<OperationCanceledException>(() => EscapeSolver.TrySolve(map, start, new(canceled: true)));
    }

    /// <summary>
    /// A pull of any length counts as one, a move as one cell: in the second board a goes down two
    /// cells, 1 pull and 2 moves. Both are null when there is no way out.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "......", "rr....", "....a.", "....a.")]
    [InlineData(1, 2, "....a.", "rr..a.", "......", "......")]
    [InlineData(2, 3, "....b.", "rr..b.", "...aa.", "......")]
    [InlineData(null, null, "....b.", "rr..b.", "....a.", "....a.")]
    public void A_pull_takes_a_bar_any_way_and_a_move_one_cell(int? pulls, int? moves, params string[] rows)
    {
        var space = EscapeSpace.Explore(new(Board(11, rows)), 1000);
        Assert.Equal((pulls, moves), (space?.Pulls[0], space?.Moves[0]));
    }

    [Fact]
    public void A_hasty_player_frees_what_stands_in_the_way_and_strays_where_that_is_wrong()
    {
        // In the first board a can simply go down. In the second, a must first go left far enough
        // for both standing bars, and a wrong choice can lead astray.
        Assert.Equal(1, Luck("....a.", "rr..a.", "..bb..", "......"));
        Assert.InRange(Luck("..cb.", "rrcb.", ".....", "..aa."), 0.01, 0.8);

        static double Luck(params string[] rows) =>
            EscapeSpace.Explore(new(Board(rows[0].Length * 2 - 1, rows)), 1000)!.Luck(0, new(1));
    }

    [Fact]
    public void A_stage_with_another_number_of_pulls_than_its_own_is_refused()
    {
        var maker = new EscapeLevelMaker();
        var text = Resources.Text(maker.Path(GameMode.NORMAL, 1))!;
        // The same text is judged twice, so it is the stage number alone that makes it fail.
        Assert.Null(maker.Fault(text, GameMode.NORMAL, 1));
        Assert.NotNull(maker.Fault(text, GameMode.NORMAL, 40));
    }

    [Fact]
    public void No_board_comes_again_with_its_bars_pushed_elsewhere()
    {
        string[] rows = ["..cb.", "rrcb.", ".....", "..aa."];
        // The second board is the first one mirrored from left to right, with its bars slid along
        // their lines, and must give the same lines. The third differs from the first in its exit
        // alone, and must not.
        Assert.Equal(EscapeLevelMaker.Lines(Board(9, rows)), EscapeLevelMaker.Lines(Board(5, ".....", ".b.rr", ".bc..", "aac..")));
        Assert.NotEqual(EscapeLevelMaker.Lines(Board(9, rows)), EscapeLevelMaker.Lines(Board(5, rows)));

        var maker = new EscapeLevelMaker();
        var stages = from mode in Enumerable.Range(1, maker.Stages.Length)
                     from stage in Enumerable.Range(1, maker.Stages[mode - 1])
                     select (Stage: $"{mode}_{stage}", Lines: EscapeLevelMaker.Lines(EscapeMap.Load(mode, stage)!));
        Assert.All(stages.GroupBy(board => board.Lines), same => Assert.Single(same));
    }

    [Fact]
    public void A_bar_slides_between_its_neighbours()
    {
        // The replacements make the last row "cc...d", so its letters do not join the bars a and b
        // above. Bar a stands on cells 9 and 15.
        var model = new EscapeModel(Board(11, "..b...", "rr.a..", "...a..", "aa...b".Replace('a', 'c').Replace('b', 'd')));
        Assert.Equal([6, 7, 8], model.GetRectIndxs(0));
        var bar = model.GetEscapers().First(escaper => escaper.curBlockIdxs.Contains(9));
        Assert.Equal([3, 9, 15, 21], model.GetRectIndxs(bar.index));

        // The model hands out its own bars, so setting the cells here moves a out of the red bar's
        // row. Reset then reports true as something had moved, and false when called again.
        bar.curBlockIdxs = [15, 21];
        Assert.Equal([6, 7, 8, 9, 10, 11], model.GetRectIndxs(0));
        Assert.True(model.CanEscape);
        Assert.True(model.Reset());
        Assert.False(model.Reset());
        Assert.Equal([9, 15], bar.curBlockIdxs);
        model.Red.curBlockIdxs = [10, 11];
        Assert.Equal([10, 11], model.GetRectIndxs(0));
    }

    [Fact]
    public void Broken_levels_are_told_from_sound_ones()
    {
        // One fault at a time on a fresh board of 24 cells, with red on 6 and 7 and a on 4 and 10.
        // Among them are an exit off the red bar's row (4) or not at its end (8), and cells that
        // break across rows (5, 6), overlap red (7) or lie outside (28).
        foreach (var spoil in new Action<EscapeMap>[]
        {
            map => map.width = 0,
            map => map.mapOut = 4,
            map => map.mapOut = 8,
            map => map.cellData[1].idx = 0,
            map => map.cellData[1].idx = EscapeCell.NONE,
            map => map.cellData[1].escape = true,
            map => map.cellData[0].escape = false,
            map => map.cellData[1].data = [],
            map => map.cellData[1].data = [5, 6],
            map => map.cellData[1].data = [7, 13],
            map => map.cellData[1].data = [22, 28],
        })
        {
            var map = Board(11, "....a.", "rr..a.", "......", "......");
            spoil(map);
            Assert.NotNull(map.FindFault());
        }
        // Numbers need to differ but not to follow on from each other.
        var numbered = Board(11, "....a.", "rr..a.", "......", "......");
        numbered.cellData[1].idx = 1000;
        Assert.Null(numbered.FindFault());
    }
}
