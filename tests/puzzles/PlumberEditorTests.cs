/*
 * Works the plumber editor as a user would, by clicks and a key in a headless window, and checks
 * the texts shown, the shared editor model and the files written. The constructor opens the editor
 * for each test with a temporary folder as its store, and Dispose removes that folder. Most tests
 * lay pipes with MakeMap and Click and read them back from the model or from disk. The last two
 * check PipeTurns on boards of their own, without clicks.
 */
using Parlour.UI.Plumber;

namespace Parlour.Tests.Puzzles;

public sealed class PlumberEditorTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so the game is there when the editor
    /// is opened.
    /// </summary>
    readonly TestGame game = new();
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly UIPlumberEditorFrame desk;

    public PlumberEditorTests()
    {
        // The save tool is shared by the whole program, so its folder is set before the editor can
        // write anything.
        PlumberSaveTool.inst.Folder = folder;
        Array.Find(Rooms.Editors, editor => editor.Name == "plumber")!.Open();
        // Some time has to pass before the window is on top and can be fetched.
        HeadlessHost.Run(0.5f);
        desk = (UIPlumberEditorFrame)App.Root.TopWindow!.ContentPane!;
    }

    public void Dispose()
    {
        // The game ends first, so that nothing of it still uses the folder when that is deleted.
        game.Dispose();
        Directory.Delete(folder, true);
    }

    static PlumberEditorModel Model => PlumberEditorModel.inst;

    void Click(params Element[] buttons) => Array.ForEach(buttons, HeadlessHost.Click);

    /// <summary>
    /// The first click on an empty cell lays the chosen pipe at 0 degrees and each further one
    /// turns it by 90, so four clicks leave it at 270.
    /// </summary>
    void Click(int cell, int times = 1)
    {
        for (var i = 0; i < times; i++)
            HeadlessHost.Click(desk.map.lstMap.GetChildAt(cell));
    }

    void MakeMap(int side)
    {
        // The size is chosen step by step: five clicks give a map of five by five.
        for (var i = 0; i < side; i++)
            Click(desk.btnNextMap);
        Click(desk.btnCreateMap);
    }

    [Fact]
    public void A_level_is_laid_shuffled_saved_and_becomes_one_of_the_game()
    {
        // This number lies far beyond the 40 stages of a mode, so none of the game's own is
        // overwritten.
        const int level = 999;
        Model.levelNum = level;
        MakeMap(5);
        Click(desk.btnTest);
        Assert.Equal("There is no valve yet", desk.txtTip.Text);
        Click(desk.startPipe);
        Click(0, 4);
        HeadlessHost.Press(Key.Digit1);
        Click(1, 2);
        Click(desk.endPipe);
        Click(2, 2);
        Click(desk.btnInitAnswer);
        Assert.Equal("Saved", desk.txtAnsewers.Text);

        Click(desk.btnRandomSP);
        // Shuffling has put the straight pipe across, and one click would put it right again.
        Assert.Equal("1", desk.txtStep.Text);
        // There is no answer to save now, and the one that was saved isn't forgotten.
        Click(desk.btnInitAnswer);
        Assert.Equal(("The answer lacks 1 ways", "1"), (desk.txtAnsewers.Text, desk.txtStep.Text));
        Click(desk.btnMergeBatch);
        // Merging needs the level as well as its answer, and so far only the answer has been
        // saved.
        Assert.Null(PlumberLoadTool.LoadLevel(1, level));

        Click(desk.btnSaveLevel);
        var file = Path.Combine(LevelFiles.Folder, PlumberLoadTool.Path(1, level) + ".json");
        PlumberStage stage;
        // Merging writes into the game's own folder, so the file has to go even if something
        // fails.
        try
        {
            Click(desk.btnMergeBatch);
            stage = PlumberLoadTool.LoadLevel(1, level)!;
        }
        finally
        {
            File.Delete(file);
        }
        // Valve and basin lie as they were laid, while the straight pipe is across. For that one 0
        // and 180 look the same, hence the remainder by 180.
        Assert.Equal([270, 0, 90], stage.Level.pipeList.Select(pipe => pipe.defaultRotation % (pipe.index == 1 ? 180 : 360)));
        Assert.Equal([0, 1, 2], Assert.Single(stage.Answer.pathList).nodes.Select(node => node.position));
        // The format is fixed here: a byte order mark, numbers as strings, and the list of pipes
        // as JSON within a string.
        Assert.StartsWith("\uFEFF{\"mapLength\":\"5\",\"level\":\"999\",\"mode\":\"1\",\"pipeList\":\"[{",
            System.Text.Encoding.UTF8.GetString(File.ReadAllBytes(Path.Combine(folder, "1_999.json"))));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_level_is_saved_half_done_and_opened_again()
    {
        Model.levelNum = 999;
        Click(desk.btnLoadMap);
        Assert.Equal("There is no such level", desk.txtTip.Text);
        MakeMap(5);
        Click(desk.kneedPipe);
        Click(7, 2);
        Click(desk.btnSaveLevel);
        Assert.Equal("Saved", desk.txtTip.Text);
        // The map is cleared first, so the pipe found afterwards can only come from the file.
        Click(desk.btnClearMap, desk.btnLoadMap);
        var pipe = Assert.Single(Model.board.normalPipe);
        Assert.Equal((7, 90, "Level 1_999"), (pipe.indexInMap, pipe.rotation, desk.txtTip.Text));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Double_pipes_are_laid_turned_mirrored_and_cleared_together()
    {
        MakeMap(5);
        Click(desk.doubleKneedPipe);
        Click(0, 2);
        Click(desk.doubleStraightPipe);
        Click(6);
        // One click lays both pipes of a double: elbows half a turn apart, straight ones a
        // quarter.
        Assert.Equal("0:90 0:270 6:0 6:90", Shown());

        // Within a row of five, column 0 goes to 4 and 1 to 3, so cell 6 becomes 8. The angles
        // stay. Upside down, row 1 goes to row 3, so 8 becomes 18.
        Click(desk.btnLeftTransRight);
        Assert.Equal("4:90 4:270 8:0 8:90", Shown());
        Click(desk.btnUpTransDown);
        Assert.Equal("18:0 18:90 24:90 24:270", Shown());
        Click(desk.btnClear);
        Click(24);
        Assert.Equal("18:0 18:90", Shown());

        static string Shown() => string.Join(' ', Model.board.normalPipe.Select(pipe => $"{pipe.indexInMap}:{pipe.rotation}"));
    }

    [Fact]
    public void Commands_for_all_levels_leave_out_those_that_there_are_not()
    {
        Click(desk.btnReCreateAll);
        // Each of the six modes yields 39 files, and the levels of a seventh are only named in the
        // tip.
        Assert.Equal(6 * 39, Directory.GetFiles(folder).Length);
        Assert.Contains("7_1, 7_2", desk.txtTip.Text);

        Click(desk.btnCreateStepData);
        var lines = File.ReadAllText(Path.Combine(folder, "stepData.txt")).Split("\r\n");
        // There is a line for each of 240 stages, and the split leaves one more piece after the
        // last line break.
        Assert.Equal(6 * 40 + 1, lines.Length);
        Assert.Equal("1_1\t3\tS:3\tDS:0\tK:0\tDK:0\tT:0\tALL:3\tDIF:3\t"
            + "RED_S:0\tBLUE_S:1\tGREEN_S:0\tRED_E:0\tBLUE_E:1\tGREEN_E:0\tPURPLE_E:0\t"
            + "YELLOW_E:0\tCYAN_E:0", lines[0]);

        // Of these names one is a level of the game, one has the form of a level that doesn't
        // exist, and one is no level at all.
        var temp = Directory.CreateDirectory(Path.Combine(folder, "temp")).FullName;
        foreach (var name in new[] { "2_1.json", "9_9.json", "note.txt" })
            File.WriteAllText(Path.Combine(temp, name), "");
        // The game's levels start turned away, so no answer can be found in them as they lie.
        Click(desk.btnAnswerBatch);
        HeadlessHost.Run(0.2f);
        Assert.Contains("9_9", desk.txtTip.Text);
        Assert.Empty(Directory.GetFiles(folder, "*_answer.json"));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// A straight pipe looks the same after half a turn, so 270 to 90 costs nothing, while a single
    /// elbow needs two clicks. Two elbows together look the same after half a turn, and two crossed
    /// straight pipes after a quarter.
    /// </summary>
    [Theory]
    [InlineData(PipeType.STRAIGHT, 1, 270, 90, 0)]
    [InlineData(PipeType.STRAIGHT, 1, 0, 90, 1)]
    [InlineData(PipeType.KNEED, 1, 270, 90, 2)]
    [InlineData(PipeType.KNEED, 2, 0, 90, 1)]
    [InlineData(PipeType.STRAIGHT, 2, 0, 90, 0)]
    public void Clicks_to_the_answer_are_counted(PipeType type, int count, int from, int to, int clicks)
    {
        var board = new PipeBoard { mapLength = 3 };
        for (var i = 0; i < count; i++)
            board.Add(new(type, 4, from + i * (type == PipeType.KNEED ? 180 : 90), PipeColor.WHITE));
        // The answer also names cell 7, which holds no pipe and adds nothing to the count.
        Assert.Equal(clicks, PipeTurns.AnswerStep(board, [new([new(4, to), new(7, 0)])]));
        // Without any answer the result is -1, as 0 would mean that all pipes lie right.
        Assert.Equal(-1, PipeTurns.AnswerStep(board, []));
    }

    [Fact]
    public void Quarter_turns_leave_no_pipe_as_it_was()
    {
        var board = new PipeBoard { mapLength = 3 };
        foreach (var (cell, type, angle) in new[]
        {
            (0, PipeType.TMODE, 0), (1, PipeType.KNEED, 0), (1, PipeType.KNEED, 180), (2, PipeType.START, 90),
        })
            board.Add(new(type, cell, angle, PipeColor.RED));
        // Shuffling is random, so twenty seeds are tried, each starting from where the last one
        // left the pipes.
        for (var seed = 0; seed < 20; seed++)
        {
            var before = board.normalPipe.ConvertAll(pipe => pipe.rotation);
            PipeTurns.ShuffleSP(board, new(seed));
            // The remainder is 90 only for turns of 90 or 270 degrees. None or half a turn would
            // give 0.
            Assert.All(board.normalPipe.Zip(before), pair => Assert.Equal(90, Math.Abs(pair.First.rotation - pair.Second) % 180));
            // The two elbows of one cell turn together and stay opposite each other.
            Assert.Equal(180, Math.Abs(board.normalPipe[1].rotation - board.normalPipe[2].rotation));
        }
        Assert.Equal(90, board.starts[2].rotation);
    }
}
