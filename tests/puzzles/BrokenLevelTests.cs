/*
 * Starts from the text of easy stage 2 of a puzzle, spoils one value by replacing a piece of text,
 * and writes a sound and a spoilt copy into a temporary folder that is added to the resource
 * folders. The puzzle's entry must admit the first and refuse the second. A second theory skips
 * the files and asks the level maker's Fault directly about one text under two stage numbers.
 */
namespace Parlour.Tests.Puzzles;

public sealed class BrokenLevelTests
{
    /// <summary>A level that could be read but not played is refused on loading, before a window relies on it.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE, "\"result\":\"", "\"result\":\"99,")]
    [InlineData(GameName.ONE_LINE_EXTEND, "\"result\":\"", "\"result\":\"99,")]
    [InlineData(GameName.ONE_LINE_CURVE, "\"curveIndex\":", "\"curveIndex\":9")]
    [InlineData(GameName.COLOR_FILL, "\"maxCol\":\"", "\"maxCol\":\"1")]
    [InlineData(GameName.FILL_ONE_LINE, "\"maxCol\":\"", "\"maxCol\":\"1")]
    [InlineData(GameName.FLOW, "\"width\":", "\"width\":1")]
    [InlineData(GameName.FLOW_EXTEND, "\"width\":", "\"width\":1")]
    [InlineData(GameName.MAZE_DASH, "\"rowCount\":", "\"rowCount\":1")]
    [InlineData(GameName.ESCAPE, "\"mapOut\":", "\"mapOut\":9")]
    [InlineData(GameName.FOLDING_BLOCKS, "\"x\":", "\"x\":1")]
    [InlineData(GameName.MOONIE, "\"levelData\":[", "\"levelData\":[1,")]
    [InlineData(GameName.WEAVE_LINE, "\"lstGoalLine\":[[", "\"lstGoalLine\":[[9")]
    [InlineData(GameName.PLUMBER, "mapLength\\\":\\\"", "mapLength\\\":\\\"9")]
    [InlineData(GameName.SUDOKU, "#", "#1")]
    [InlineData(GameName.TANGRAM_SHAPES, "\"lineCount\":", "\"lineCount\":-")]
    [InlineData(GameName.BLOCK, "\"mapWidth\":", "\"mapWidth\":1")]
    [InlineData(GameName.TANGRAM, "\"lstStandardPos\":[", "\"lstStandardPos\":[{\"x\":1,\"y\":1},")]
    [InlineData(GameName.TANGRAM_CLASSIC, "\"lstPolygon\":[", "\"lstPolygon\":[{\"vertices\":[]},")]
    public void A_level_that_breaks_its_rules_is_refused(GameName name, string part, string broken)
    {
        // Both stages are written here in the same way, so the sound one proves that the refusal
        // comes from the spoilt text and not from the folder or the high number.
        const int sound = 801, faulty = 802;
        using var game = new TestGame();
        var puzzle = Rooms.PuzzleOf(name)!;
        var maker = puzzle.Levels;
        var text = Resources.Text(maker.Path(GameMode.EASY, 2))!;
        // Without this a replacement that finds nothing would leave both files alike. Replace only
        // inserts text: a maxCol of "5" turns into "15", which still parses but no longer fits the
        // cells.
        Assert.Contains(part, text);

        var folder = Directory.CreateTempSubdirectory().FullName;
        Resources.MoreFolders.Add(folder);
        foreach (var (stage, level) in new[] { (sound, text), (faulty, text.Replace(part, broken)) })
        {
            var file = Path.Combine(folder, maker.Path(GameMode.EASY, stage) + maker.Ending);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, level);
        }

        var entry = puzzle.Entry();
        Assert.True(entry.CanEnter(name, GameMode.EASY, sound));
        Assert.False(entry.CanEnter(name, GameMode.EASY, faulty));
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData(GameName.COLOR_FILL)]
    [InlineData(GameName.FILL_ONE_LINE)]
    [InlineData(GameName.FOLDING_BLOCKS)]
    [InlineData(GameName.WEAVE_LINE)]
    public void An_easy_stage_that_comes_late_is_found(GameName name)
    {
        var maker = Rooms.PuzzleOf(name)!.Levels;
        var text = Resources.Text(maker.Path(GameMode.HARD, 3))!;
        // The same text passes as stage 3 and fails under the number that Stages holds for the
        // mode, so it is the place in the mode that makes the fault, not the content.
        Assert.Null(maker.Fault(text, GameMode.HARD, 3));
        Assert.NotNull(maker.Fault(text, GameMode.HARD, maker.Stages[(int)GameMode.HARD]));
    }
}
