/*
 * Checks the plumber puzzle from its single pipes up to the played game. Rules are tried on small
 * boards made by Board, where Refresh lets the water run and the solver reports each way through
 * its events; IsSolved is read after that. Other tests measure real stages with the tools that
 * judge how hard they are. The rest play in a headless window, where PlumberModel.inst and
 * PlumberTool.inst are shared with the window, so they first need a TestGame and then Enter.
 * Turned compares the pipes with how they lay at the beginning, which shows what hints and clicks
 * have done.
 */
using Parlour.UI.Plumber;

namespace Parlour.Tests.Puzzles;

public sealed class PlumberTests
{
    const PipeType Straight = PipeType.STRAIGHT, Elbow = PipeType.KNEED, Tee = PipeType.TMODE, Start = PipeType.START, End = PipeType.END;
    const PipeColor Red = PipeColor.RED, Blue = PipeColor.BLUE, Purple = PipeColor.PURPLE;

    /// <summary>A stage of the tests' own with two answers. The game's have one, but those that somebody draws needn't.</summary>
    internal const int TwoAnswers = 900;

    /// <summary>Offers it in the running game.</summary>
    internal static void OfferTwoAnswers()
    {
        Engine.Toolkit.UseFiles();
        // The mode is made to count as many stages as this number, so this needs a running game
        // and comes before the stage is entered.
        LobbyUtils.FetchLevelBrief(GameName.PLUMBER, GameMode.EASY)!.stageNum = TwoAnswers;
    }

    /// <summary>
    /// White stands for a pipe without water, so only valves and basins need a colour.
    /// </summary>
    static PipeData Pipe(int cell, PipeType type, int rotation, PipeColor color = PipeColor.WHITE) =>
        new() { index = cell, pipetype = type, defaultRotation = rotation, pipecolor = color };

    /// <summary>A board of four by four cells outside any game, with what the water finds.</summary>
    static (PlumberModel Model, PlumberTool Tool, List<string> Found) Board(params PipeData[] pipes)
    {
        var (model, solver, found) = (new PlumberModel(), new PlumberSolver(), new List<string>());
        // The listeners are added only after the map is laid, so the list holds what later calls
        // of Refresh find and nothing from the setup.
        model.InitMap(new() { mapLength = 4, pipeList = [.. pipes] }, solver);
        solver.AnswerFound += nodes => found.Add($"answer {Way(nodes)}");
        solver.AccessFound += nodes => found.Add($"access {Way(nodes)}");
        return (model, new(model, solver), found);

        // A way is written as its cells in the order of the water, such as 0-1-5.
        static string Way(List<PlumberAnswerNodeData> nodes) => string.Join('-', nodes.Select(node => node.position));
    }

    [Fact]
    public void A_cell_holds_up_to_two_pipes_and_an_empty_one_none()
    {
        var (model, _, _) = Board(Pipe(1, Elbow, 0), Pipe(1, Elbow, 180), Pipe(2, Tee, 0));
        Assert.Equal([(PipeType.DEFAULT, 0), (Elbow, 2), (Tee, 1)],
            Enumerable.Range(0, 3).Select(cell => (model.GetPipeType(cell), model.GetPipeCount(cell))));
    }

    [Theory]
    [InlineData(Straight, 90, "RIGHT LEFT")]
    [InlineData(Elbow, 270, "UP LEFT")]
    [InlineData(Tee, 90, "UP RIGHT LEFT")]
    [InlineData(Start, 180, "UP")]
    [InlineData(End, 360, "DOWN")]
    public void Turned_pipes_open_to_other_sides(PipeType type, int angle, string open)
    {
        // The pipe starts at 0 degrees, so the angle is also its final rotation. A full turn must
        // open the same side as none.
        var pipe = new PipeModel(type, 0, 0, PipeColor.WHITE);
        pipe.RotatePipe(angle);
        // The sides come in the order of the enumeration, whatever the angle, so the expected
        // texts keep to it.
        Assert.Equal(open, string.Join(' ', Enum.GetValues<PlumberDirection>().Where(pipe.IsExitOpen)));
    }

    [Fact]
    public void A_hint_lets_water_run_on_though_an_answer_without_it_is_nearer()
    {
        // Cells with their pipes and quarter turns. In the nearest answer the water of the upper valve runs elsewhere.
        const string board = "3V0 10V3 18V1 5B2 9B1 15B3 21B2 0L1 1I1 2L2 6L1 7L1 7L3 8L0 8L2 11L2 11L0 12T1 13L3 16L2 16L0 17I1";
        // Each word is a cell number, a letter for the kind and a digit for the quarter turns:
        // 10V3 is a valve in cell 10, turned by 270 degrees. Valves and basins are red, all others
        // begin dry.
        var level = new PlumberLevelData
        {
            mapLength = 5,
            pipeList =
            [
                .. board.Split(' ').Select(pipe => Pipe(int.Parse(pipe[..^2]),
                    pipe[^2] switch { 'V' => Start, 'B' => End, 'L' => Elbow, 'I' => Straight, _ => Tee }, (pipe[^1] - '0') * 90,
                    pipe[^2] is 'V' or 'B' ? Red : PipeColor.WHITE)),
            ],
        };
        // The search takes only the angles of pipes that can be turned, in their order. The first
        // seven entries are valves and basins and are left out.
        var nearest = PlumberSearch.FindNearest(level, [.. level.pipeList.Skip(7).Select(pipe => pipe.defaultRotation)], [],
            TestContext.Current.CancellationToken);
        // The upper valve lies in cell 3, and its water has to reach the basin in cell 9 through
        // the pipe between them.
        Assert.Contains("3-8-9", nearest!.Select(path => string.Join('-', path.nodes.Select(node => node.position))));
    }

    [Fact]
    public void Along_each_mode_following_the_water_helps_less()
    {
        foreach (var mode in Enumerable.Range(1, 6))
        {
            var (first, middle, last) = (Luck(1), Luck(20), Luck(40));
            // Both steps must fall strictly: two equal values fail as well.
            Assert.True(first > middle && middle > last, $"{mode}: {first}, {middle}, {last}");

            double Luck(int stage) => new PlumberBeginner(BoardOf(mode, stage)).Luck(500);
        }
    }

    [Fact]
    public void Who_never_guesses_solves_a_board_of_many_doubts_but_none_with_two_answers()
    {
        // The board with two answers is the tests' own and can only be read once files are in use.
        Engine.Toolkit.UseFiles();
        var (many, two) = (new PlumberThinker(BoardOf(6, 40)), new PlumberThinker(BoardOf(1, TwoAnswers)));
        Assert.Equal((10, 5, true), (many.Doubts, many.Rounds, many.HasSolved));
        // Where two answers fit, no reasoning can rule one out, so a thinker that never guesses
        // must stop unsolved.
        Assert.False(two.HasSolved);
    }

    [Fact]
    public void A_stage_of_easy_that_asks_for_a_guess_or_comes_too_late_is_found()
    {
        Engine.Toolkit.UseFiles();
        var maker = new PlumberLevelMaker();
        // The text of one stage is judged as if it stood at another place of the mode. Null means
        // that nothing is wrong there.
        string? Fault(int stage, int at) => maker.Fault(Resources.Text(maker.Path(GameMode.EASY, stage))!, GameMode.EASY, at);

        Assert.Equal("can't be solved by thought alone", Fault(TwoAnswers, 20));
        // Stage 12 passes at its own place. At place 24 it is compared with a harder neighbour and
        // found too easy.
        Assert.Equal((null, "a beginner solves it more often than the stage before"), (Fault(12, 12), Fault(12, 24)));
        // The last one in which nothing can go wrong.
        Assert.Equal((null, "a beginner solves it in 100 % of all plays"), (Fault(10, 10), Fault(10, 11)));
    }

    [Fact]
    public void A_stage_that_asks_for_less_thought_than_the_one_before_is_found()
    {
        // Places 3 to 22 are tried, each with the stage from two places before. One such place
        // with just this complaint is enough, since most neighbours may ask for equal thought.
        var maker = new PlumberLevelMaker();
        // Where a mode begins to ask for more, the stage before that comes too late by two places.
        Assert.Contains(Enumerable.Range(3, 20), stage => maker.Fault(Resources.Text(maker.Path(GameMode.HARD, stage - 2))!, GameMode.HARD,
            stage) == "it asks for less thought than the stage before");
    }

    static PipeBoard BoardOf(int mode, int stage)
    {
        // The model and its solver are new each time, so the board has no tie to a running game.
        var model = new PlumberModel();
        model.InitMap(PlumberLoadTool.LoadLevel(mode, stage)!.Level, new());
        return model.board;
    }

    [Fact]
    public void Two_waters_mix_and_a_third_finds_no_room()
    {
        // Red twice stays red, blue makes it purple, and green then changes nothing because the
        // pipe already carries two waters.
        var pipe = new PipeModel(Straight, 0, 0, PipeColor.WHITE);
        foreach (var (water, mixture) in new[] { (Red, Red), (Red, Red), (Blue, Purple), (PipeColor.GREEN, Purple) })
        {
            pipe.AddColor(water);
            Assert.Equal(mixture, pipe.pipeColor);
        }
        pipe.ClearColor();
        // Purple that arrives as one water counts as one, so green still finds room and the
        // mixture changes.
        pipe.AddColor(Purple);
        pipe.AddColor(PipeColor.GREEN);
        Assert.Equal(PipeColor.CYAN, pipe.pipeColor);
    }

    [Fact]
    public void Water_runs_only_into_basins_of_its_colour_and_never_round_the_edge()
    {
        // The last cell of the first row opens to the right, where the next row begins.
        var (model, tool, found) = Board(Pipe(1, Start, 270, Red), Pipe(2, Tee, 270), Pipe(3, Straight, 90),
            Pipe(4, Straight, 90), Pipe(6, End, 180, Blue));
        // The tee in cell 2 also opens down to the blue basin in cell 6, which takes no red water.
        // Cell 3 opens over the edge, and cell 4, the next number but in another row, stays dry.
        tool.Refresh();
        Assert.Empty(found);
        Assert.Equal([Red, Red, PipeColor.WHITE], model.board.normalPipe.Select(pipe => pipe.pipeColor));
    }

    [Theory]
    [InlineData(Red, Blue)]
    [InlineData(Blue, Red)]
    public void A_basin_for_mixed_water_waits_for_the_second_colour(PipeColor first, PipeColor second)
    {
        var (model, tool, found) = Board(Pipe(0, Start, 270, first), Pipe(1, Tee, 270), Pipe(2, Start, 90, second),
            Pipe(5, End, 180, Purple));
        tool.Refresh();
        // The first water is only an access, as the basin wants a mixture, and is held back. When
        // the second arrives, the held way is reported as an answer before the new one. Cell 1
        // comes twice in the first way because the water ran against the other valve before it
        // turned down.
        Assert.Equal(["access 0-1-1-5", "answer 0-1-1-5", "answer 2-1-5"], found);
        // There is a single basin, yet two answers are counted, one for each water that it needs.
        Assert.Equal((2, true), (model.answerCnt, model.IsSolved));
    }

    [Fact]
    public void Two_held_ways_are_released_by_the_same_water()
    {
        // Both basins hang on one pipe, so both ways wait on it.
        var (model, tool, found) = Board(Pipe(2, Start, 0, Red), Pipe(10, Start, 180, Blue), Pipe(6, Tee, 0), Pipe(5, Tee, 90),
            Pipe(1, End, 0, Purple), Pipe(4, End, 270, Purple));
        // Red runs from cell 2 through the tees 6 and 5 to the basins above and to the left of
        // cell 5, and is held at both. Blue from cell 10 comes the same way and releases both, so
        // four answers follow.
        tool.Refresh();
        // Where the water ran against the other valve first, its way names that cell twice.
        Assert.Equal(["access 2-6-6-5-4", "access 2-6-6-5-5-1", "answer 2-6-6-5-4", "answer 2-6-6-5-5-1", "answer 10-6-5-4",
            "answer 10-6-5-5-1"], found);
        Assert.True(model.IsSolved);
    }

    [Fact]
    public void A_dry_pipe_a_forgotten_basin_or_an_idle_valve_keeps_a_board_unsolved()
    {
        PipeData[] way = [Pipe(0, Start, 270, Red), Pipe(1, Straight, 90), Pipe(2, End, 90, Red)];
        // The way from valve to basin is complete, but the pipe in cell 9 has no water.
        var (model, tool, _) = Board([.. way, Pipe(9, Straight, 0)]);
        tool.Refresh();
        Assert.False(model.IsSolved);

        // A ring brings the water to one basin twice, which is as often as there are basins.
        (model, tool, var found) = Board(Pipe(0, Start, 270, Red), Pipe(1, Tee, 270), Pipe(2, Tee, 270), Pipe(3, End, 90, Red),
            Pipe(5, Elbow, 0), Pipe(6, Elbow, 270), Pipe(12, End, 0, Red));
        tool.Refresh();
        // The basin in cell 3 is reached directly and round through cells 5 and 6. So the number
        // of ways alone would be enough, although the basin in cell 12 is dry.
        Assert.True(found.Count >= model.answerCnt);
        Assert.False(model.IsSolved);

        // Both basins are filled by one valve, while the other pours over the edge.
        (model, tool, found) = Board(Pipe(0, Start, 270, Red), Pipe(1, Tee, 270), Pipe(2, End, 90, Red), Pipe(5, End, 180, Red),
            Pipe(12, Start, 0, Red));
        tool.Refresh();
        // Here all basins are full and the count is right. What is missing is a way from the valve
        // in the last row, which opens downwards.
        Assert.Equal((2, false), (found.Count, model.IsSolved));

        (model, tool, _) = Board(Pipe(0, Start, 270, Red), Pipe(1, Tee, 270), Pipe(2, Tee, 270), Pipe(3, End, 90, Red), Pipe(5, Elbow, 0),
            Pipe(6, Elbow, 270));
        // The same ring without the dry basin is solved: water that reaches a basin twice does no
        // harm.
        tool.Refresh();
        Assert.True(model.IsSolved);
    }

    [Fact]
    public void Hints_turn_one_way_after_another_and_leave_what_looks_right()
    {
        var (model, tool, _) = Board(Pipe(0, Start, 270, Red), Pipe(1, Straight, 0), Pipe(2, End, 90, Red),
            Pipe(8, Start, 270, Blue), Pipe(9, Elbow, 90), Pipe(9, Elbow, 270), Pipe(13, End, 180, Blue));
        model.InitAnswer(new() { pathList = [new([new(0, 270), new(1, 270), new(2, 90)]), new([new(8, 270), new(9, 0), new(13, 180)])] });
        // The straight pipe now lies at 90 while the answer says 270. Both look the same, so the
        // hint must pass over it and turn the second way.
        model.board.normalPipe[0].RotatePipe(90);
        Assert.True(tool.TrySetAnswer());
        // The elbows go on from 90 to 180 and from 270 to 0. One of them then lies as the answer
        // wants, and the other stays opposite.
        Assert.Equal([90, 180, 0], model.board.normalPipe.Select(pipe => pipe.rotation));
        // With all ways right there is nothing to turn, and the result says so.
        Assert.False(tool.TrySetAnswer());

        tool.RotatePipeModel(9, false);
        // Turn takes all nodes at once and returns only the cells that it had to turn, not those
        // that already looked right.
        Assert.Equal([9], tool.Turn([.. model.answerPathList.SelectMany(path => path.nodes)]));
        Assert.Equal([90, 0, 180], model.board.normalPipe.Select(pipe => pipe.rotation));
    }

    /// <summary>Nobody needs a hint for a single pipe, so that comes along.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    public void A_hint_turns_the_way_on_which_most_pipes_lie_wrong(int others, int hints)
    {
        // The short way has one or two pipes and the long one three, and all of them lie wrong at
        // first.
        int[] shorter = [.. Enumerable.Range(0, others)], longer = [8, 9, 10];
        var (model, tool, _) = Board([.. shorter.Concat(longer).Select(cell => Pipe(cell, Straight, 0))]);
        // One of the long ones is enough, but it isn't put off for that.
        model.InitAnswer(new() { pathList = [Way(shorter), Way(longer), Way(longer)] });
        // With a single pipe in the short way one hint does it all. With two, the first hint turns
        // only the long way and the second one the rest.
        for (var hint = 1; hint <= hints; hint++)
        {
            Assert.True(tool.TrySetAnswer());
            Assert.Equal([.. shorter.Select(_ => hint == hints ? 90 : 0), 90, 90, 90],
                model.board.normalPipe.Select(pipe => pipe.rotation));
        }
    }

    /// <summary>The other two would turn all of the longest way.</summary>
    [Fact]
    public void No_hint_goes_to_a_way_that_others_put_right()
    {
        // The first way has six pipes, but the other two, of five each, cover all of them: 0, 1, 2
        // and 3, 4, 5. So two hints finish the board and the third call finds nothing to do.
        var (model, tool, _) = Board([.. Enumerable.Range(0, 10).Select(cell => Pipe(cell, Straight, 0))]);
        model.InitAnswer(new() { pathList = [Way(0, 1, 2, 3, 4, 5), Way(0, 1, 2, 6, 7), Way(3, 4, 5, 8, 9)] });
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => tool.TrySetAnswer()));
    }

    /// <summary>
    /// All pipes of such a way are wanted at 90 degrees, so a straight one laid at 0 is wrong.
    /// </summary>
    static PlumberAnswerPath Way(params int[] cells) => new([.. cells.Select(cell => new PlumberAnswerNodeData(cell, 90))]);

    /// <summary>
    /// The cases lack the level altogether, lack pipes and an answer, hold the level as an object
    /// instead of a string, or put a pipe in cell 25, where five by five cells end at 24. Any
    /// exception will do.
    /// </summary>
    [Theory]
    [InlineData("""{}""")]
    [InlineData("""{"levelData":"{\"mapLength\":\"4\"}","answerData":""}""")]
    [InlineData("""{"levelData":{"mapLength":4}}""")]
    [InlineData("""{"levelData":"{\"mapLength\":5,\"pipeList\":\"[{\\\"index\\\":25,\\\"pipetype\\\":4}]\"}"}""")]
    public void A_broken_level_is_refused(string text) => Assert.ThrowsAny<Exception>(() => PlumberLoadTool.Read(text, 1, 1));

    [Fact]
    public void A_level_reads_as_it_was_written_and_its_size_also_as_a_number()
    {
        var level = new PlumberLevelData { mode = 2, level = 3, mapLength = 5 };
        level.pipeList = [Pipe(0, Start, 270, Red), Pipe(1, End, 90, Red)];
        var answer = new PlumberAnswerData { pathList = [new([new(0, 270), new(1, 90)])] };
        var text = PlumberLoadTool.Join(PlumberLoadTool.Write(level), PlumberLoadTool.Write(answer));
        // The second text has the size without quotation marks. The literal ends in a blank that
        // is trimmed, because a raw string can't end in the mark that closes it.
        foreach (var written in new[] { text, text.Replace("""\"mapLength\":\"5\" """.TrimEnd(), """\"mapLength\":5""") })
        {
            var (read, way) = PlumberLoadTool.Read(written, 2, 3);
            // The whole level is compared as text, which covers each written field and the list of
            // pipes.
            Assert.Equal(Json.WriteRecord(level), Json.WriteRecord(read));
            Assert.Equal(answer.pathList[0].nodes, way.pathList[0].nodes);
        }
    }

    static UIPlumberWindow Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.PLUMBER);
        // A second passes so that the window is there to be returned.
        HeadlessHost.Run(1);
        return (UIPlumberWindow)GamePlayMonitor.PlayWindow!.ContentPane!;
    }

    [Fact]
    public void In_the_first_stage_the_hand_shows_a_pipe_that_is_still_to_turn_whichever_the_player_has_turned()
    {
        using var game = TestGame.InLobby();
        var frame = Enter(GameMode.EASY, 1);
        var cells = frame.playFrame.lstMap;
        var traces = 0;
        PlumberSolver.Inst.Traced += () => traces++;
        var hand = frame.playFrame.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        // The hand's place at the start is kept, as the checks below are about how far it moves.
        var first = hand.X;
        HeadlessHost.Click(cells.GetChildAt(12));
        HeadlessHost.Run(0.6f);
        // Cell 12 wasn't the one pointed at, so the hand stays, although one pipe fewer is left to
        // turn.
        Assert.Equal(first, hand.X);
        HeadlessHost.Click(cells.GetChildAt(11));
        HeadlessHost.Run(0.6f);
        // Once cell 11 is turned the hand skips cell 12, which is done, and goes two cells on to
        // 13.
        Assert.Equal(first + 240, hand.X);
        Assert.Equal([true, true, false], Turned());

        // All pipes turn back before the water runs, or a reset could win on the way.
        traces = 0;
        HeadlessHost.Click(frame.bottomAreaFrame.btnReset);
        Assert.Equal([false, false, false], Turned());
        // Had each pipe let the water run as it turned back, there would be more than one trace
        // here.
        Assert.Equal(1, traces);
        foreach (var cell in new[] { 11, 12, 13 })
        {
            // This is asked before each click, so only the last of the three may win.
            Assert.False(StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.EASY, 1));
            HeadlessHost.Click(cells.GetChildAt(cell));
        }
        Assert.True(StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.EASY, 1));
        Assert.Equal(1, RouletteModel.inst.tryCount);
        Assert.Equal("yes", ((Component)cells.GetChildAt(14)).Children.OfType<UIEndPipe>().Single().ctrlFull.SelectedPage);

        // The pipes turn round once more for joy.
        var pipe = ((Component)cells.GetChildAt(12)).Children.OfType<UIStraightPipe>().Single();
        // The pipe is still at rest after half a second and on its way at 0.8 seconds, which an
        // angle between quarter turns shows.
        HeadlessHost.Run(0.5f);
        Assert.Equal(0, pipe.Rotation % 90);
        HeadlessHost.Run(0.3f);
        Assert.NotEqual(0, pipe.Rotation % 90);
        Assert.Empty(game.Complaints);

        static IEnumerable<bool> Turned() => PlumberModel.inst.board.normalPipe.Select(pipe => pipe.rotation != pipe.defaultRotation);
    }

    [Fact]
    public void Every_click_counts_while_a_pipe_still_turns()
    {
        using var game = TestGame.InLobby();
        var frame = Enter(GameMode.HARD, 5);
        var overs = 0;
        Message.AddListener(MsgType.PIPE_UI_ROTATE_OVER, _ => overs++);
        // The pattern takes a cell with exactly one pipe, a straight one, so cell[0] is all that
        // turns there.
        var (index, cell) = PlumberModel.inst.board.pipes.First(cell => cell.Value is [{ pipeType: Straight }]);
        var view = (UIPipeNode)frame.playFrame.lstMap.GetChildAt(index);

        // No time passes between the clicks, so the second and third come while the first turn is
        // still being shown.
        for (var i = 0; i < 3; i++)
            HeadlessHost.Click(view);
        HeadlessHost.Run(0.5f);
        // The model counts all three quarter turns, with the sum kept below 360.
        Assert.Equal((cell[0].defaultRotation + 270) % 360, cell[0].rotation);
        Assert.Equal((float)cell[0].rotation, view.Children.OfType<UIStraightPipe>().Single().Rotation);
        // Although there were three turns, the view reports only once that it is over.
        Assert.Equal((1, 0), (overs, RouletteModel.inst.tryCount));
        HeadlessHost.Click(view);
        Assert.Equal(1, RouletteModel.inst.tryCount);

        // A valve can't be turned. It sounds once, and then no more.
        var (sounds, start) = (game.Sounds.Count, PlumberModel.inst.board.starts.Values.First());
        var valve = frame.playFrame.lstMap.GetChildAt(start.indexInMap);
        HeadlessHost.Click(valve);
        HeadlessHost.Click(valve);
        Assert.Equal((sounds + 1, start.defaultRotation), (game.Sounds.Count, start.rotation));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Hints_solve_a_stage_with_mixed_water_and_its_rules_are_shown()
    {
        using var game = TestGame.InLobby(store =>
        {
            // With the free hints used up and gold at hand, each hint has to be paid for.
            store.Set("gold", 5000);
            store.Set("freeTipsUsedCnt", 9);
        });
        // Waters mix there when the stage begins, but no basin wants them mixed.
        Assert.False(Enter(GameMode.HARD, 18).groupColorTip.Visible);
        Assert.Contains(PlumberModel.inst.board.normalPipe, pipe => PlumberSolver.IsBlendColor(pipe.pipeColor));
        var frame = Enter(GameMode.EXPERT, 40);
        Assert.True(frame.groupColorTip.Visible);
        var traces = 0;
        // The listener is added after the stage has begun, so only what the hints set off is
        // counted.
        PlumberSolver.Inst.Traced += () => traces++;
        HeadlessHost.Click(frame.bottomAreaFrame.comAdTips);
        // A double click pays once.
        HeadlessHost.Click(frame.bottomAreaFrame.comAdTips);
        // One trace and one price for two quick clicks show that the second did nothing.
        Assert.Equal((1, 5000 - GlobalData.GAME_TIPS_COST), (traces, CharModel.inst.gold));
        // The bound keeps the test from running for ever if hints don't lead to the end. The half
        // second in each round makes the next click count as a new one.
        for (var i = 0; i < 30 && !StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.EXPERT, 40); i++)
        {
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(frame.bottomAreaFrame.comAdTips);
        }
        Assert.True(StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.EXPERT, 40));
        // After the win the window takes no more clicks.
        Assert.False(frame.Touchable);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void What_a_hint_has_turned_lights_up_for_two_seconds_that_the_player_sees()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 5000));
        Enter(GameMode.HARD, 21);
        Ask();
        // The cells are listed now, because Turned reads the board anew each time and that will
        // change.
        var turned = Turned().Select(pipe => pipe.Cell).ToList();
        Assert.Equal(turned, Lit());

        // It takes no press from the pipe.
        var pipe = PlumberModel.inst.GetPipeModel(turned[0])![0];
        // The expected angle is worked out before the click, one quarter on from where the hint
        // has put the pipe.
        var wanted = (pipe.rotation + 90) % 360;
        HeadlessHost.Click(Cells[turned[0]]);
        Assert.Equal(wanted, pipe.rotation);

        LobbyUtils.BackToStage();
        HeadlessHost.Run(10);
        Enter(GameMode.HARD, 21);
        // Ten seconds have passed outside the stage and the light is still there, so only time
        // within the stage counts.
        Assert.Equal(turned, Lit());
        // Half a second after the hint, one on entering again and these 0.6 make 2.1, just past
        // the two seconds.
        HeadlessHost.Run(0.6f);
        Assert.Empty(Lit());

        // What comes back has turned, too. Of two quick hints only the last one is lit.
        Ask();
        // The click above had turned this pipe away, so the next hint brings back only this one
        // and lights it alone.
        Assert.Equal([turned[0]], Lit());
        Ask();
        // The second hint turns new cells, and the one lit just before must have gone out.
        Assert.Equal(Turned().Select(pipe => pipe.Cell).Except(turned), Lit());
        HeadlessHost.Click(Tools.btnReset);
        Assert.Empty(Lit());

        while (!StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.HARD, 21))
            Ask();
        // The last hint wins the stage, and its light then ends sooner than it otherwise would.
        Assert.NotEmpty(Lit());
        HeadlessHost.Run(0.3f);
        Assert.Empty(Lit());

        static void Ask()
        {
            HeadlessHost.Click(Tools.comAdTips);
            HeadlessHost.Run(0.5f);
        }
    }

    /// <summary>
    /// The window is looked up at each use, since entering a stage again may bring another one.
    /// </summary>
    static List<UIPipeNode> Cells => ((UIPlumberWindow)GamePlayMonitor.PlayWindow!.ContentPane!).playFrame.Cells;
    static IEnumerable<int> Lit() => Cells.Index().Where(cell => cell.Item.shine.Alpha > 0).Select(cell => cell.Index);

    [Theory]
    [InlineData(true, 0)]
    [InlineData(true, 5)]
    [InlineData(true, 99)]
    [InlineData(false, 1)]
    [InlineData(false, 99)]
    public void What_hints_have_shown_comes_back_for_nothing_whatever_has_become_of_it_and_the_next_one_shows_more(bool reset, int byHand)
    {
        List<(int Cell, int Turn)> wanted;
        // The first game only shows how the board looks after three hints in a row. It ends before
        // the second begins, so the cells are copied into a list while it runs.
        using (Begin())
        {
            Click(Tools.comAdTips);
            wanted = [.. Turned()];
        }

        using var game = Begin();
        // These are the cells that two hints have turned, and the player now disturbs or restores
        // some of them.
        var shown = Turned().ToList();
        if (reset)
            Click(Tools.btnReset);
        // After a reset each chosen pipe is turned until it lies again as the hint had it. Without
        // one, a single turn takes it away from there. The number 99 just means all, as Take stops
        // at the end.
        foreach (var pipe in shown.Take(byHand))
            do
                PlumberTool.inst.RotatePipeModel(pipe.Cell, true);
            while (reset && !Turned().Contains(pipe));
        // Without gold and free hints, a hint that isn't for nothing would open the purchase
        // window.
        CharModel.inst.UseGold(CharModel.inst.gold);
        // Whoever has turned all back by hand needs nothing back.
        if (!reset || byHand < shown.Count)
            Click(Tools.comAdTips);
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));
        // The player gets the price of exactly one hint, so the next one must both be paid for and
        // use up all the gold.
        CharModel.inst.AddGold(GlobalData.GAME_TIPS_COST);
        Click(Tools.comAdTips);
        Assert.Equal(0, CharModel.inst.gold);
        // The board must be the same as after three hints that nobody disturbed, so nothing was
        // lost and nothing was shown twice.
        Assert.Equal(wanted, Turned());
        Assert.False(StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.HARD, 8));

        static TestGame Begin()
        {
            var game = TestGame.InLobby(store =>
            {
                // The free hints count as used, so the two hints below are paid with gold.
                store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
                store.Set(PrefsDef.GOLD, 5000);
            });
            Enter(GameMode.HARD, 8);
            for (var hint = 0; hint < 2; hint++)
                Click(Tools.comAdTips);
            return game;
        }

        static void Click(Component button)
        {
            HeadlessHost.Click(button);
            HeadlessHost.Run(0.5f);
        }
    }

    /// <summary>Also one that shares pipes with the way that the hint has turned, and runs only since then.</summary>
    [Theory]
    [InlineData(GameMode.HARD, 21, false)]
    [InlineData(GameMode.NORMAL, 12, true)]
    public void After_a_reset_a_way_of_the_players_own_comes_back_with_the_hint_that_followed_it(GameMode mode, int stage, bool isShared)
    {
        using var game = TestGame.InLobby();
        Enter(mode, stage);
        // The enumeration starts at 0 and the stages' files at 1.
        var ways = PlumberLoadTool.LoadLevel((int)mode + 1, stage)!.Answer.pathList;
        // These are the pipes that the last way has in common with the first.
        var shared = ways[^1].nodes.FindAll(node => ways[0].nodes.Exists(other => other.position == node.position));
        // Where ways share pipes, the player turns only those that belong to the last way alone.
        // It then runs only once the hint has turned the rest.
        PlumberTool.inst.Turn(isShared ? [.. ways[^1].nodes.Except(shared)] : ways[^1].nodes);
        Ask();
        var turned = Turned().ToList();
        HeadlessHost.Click(Tools.btnReset);
        Assert.Empty(Turned());
        Ask();
        // As many cells are turned as before the reset, none of them a new one, and a free hint is
        // still left.
        Assert.Equal((turned.Count, 0, 1), (Turned().Count(), Turned().Except(turned).Count(), CharModel.inst.FreeTipCnt));

        static void Ask()
        {
            HeadlessHost.Click(Tools.comAdTips);
            HeadlessHost.Run(0.5f);
        }
    }

    [Fact]
    public void A_way_that_was_shown_never_breaks_another_answer()
    {
        // Each digit is the quarter turns of one pipe, in the order of normalPipe.
        const string otherAnswer = "1222021302013113032";
        using var game = TestGame.InLobby();
        OfferTwoAnswers();
        Enter(GameMode.EASY, TwoAnswers);
        HeadlessHost.Click(Tools.comAdTips);
        HeadlessHost.Run(0.5f);
        // The reset takes the hint's turns back, but what it has shown stays known and could now
        // get in the way.
        HeadlessHost.Click(Tools.btnReset);
        // All pipes but the first are laid as in the other answer, without events, so no water
        // runs yet.
        foreach (var (pipe, turns) in PlumberModel.inst.board.normalPipe.Zip(otherAnswer).Skip(1))
            pipe.RotateTo((turns - '0') * 90, sendEvent: false);
        HeadlessHost.Click(Tools.comAdTips);
        HeadlessHost.Run(0.5f);
        // One hint is enough to win only if it completes the other answer instead of returning to
        // the way shown before.
        Assert.True(StageModel.inst.HasPassed(GameName.PLUMBER, GameMode.EASY, TwoAnswers));
    }

    [Fact]
    public void What_hints_have_shown_comes_back_for_nothing_though_the_pipes_lie_nearer_to_another_answer()
    {
        const string otherAnswer = "1222021302013113032";
        // Just one free hint is left, which the first question uses up.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT - 1));
        OfferTwoAnswers();
        Enter(GameMode.EASY, TwoAnswers);
        Ask();
        var pipes = PlumberModel.inst.board.normalPipe;
        // The whole board is laid as in the other answer, and then two pipes are turned away from
        // it, so that answer is by far the nearer one.
        foreach (var (pipe, turns) in pipes.Zip(otherAnswer))
            pipe.RotateTo((turns - '0') * 90, sendEvent: false);
        // No water runs without them.
        foreach (var pipe in new[] { 0, 9 })
            PlumberTool.inst.RotatePipeModel(pipes[pipe].indexInMap, true);

        Ask();
        // There the answers differ, and the hint's lay right from the start.
        Assert.DoesNotContain(Turned(), cell => cell.Cell is 6 or 7);
        // No purchase was offered, so the second question brought back what the first had shown
        // and cost nothing.
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));

        static void Ask()
        {
            HeadlessHost.Click(Tools.comAdTips);
            HeadlessHost.Run(0.5f);
        }
    }

    /// <summary>
    /// This too is read from the window that is open now, so it serves after each Enter.
    /// </summary>
    static UIBottomAreaFrame Tools => ((UIPlumberWindow)GamePlayMonitor.PlayWindow!.ContentPane!).bottomAreaFrame;

    /// <summary>The cells that lie otherwise than at the beginning, and how.</summary>
    static IEnumerable<(int Cell, int Turn)> Turned() => PlumberModel.inst.board.pipes
        .Select(cell => (cell.Key, cell.Value[0].TurnTo(cell.Value[0].defaultRotation) % PipeBoard.GetCoincideRotation(cell.Value)))
        .Where(cell => cell.Item2 != 0);
}
