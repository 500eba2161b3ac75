namespace Parlour.Tests.Puzzles;

public sealed class FlowRulesTests
{
    /// <summary>Five colours, each with a line of its own from the left to the right.</summary>
    static FlowLevelData Stripes() => Level(5, 5, "0 1 2 3 4|5 6 7 8 9|10 11 12 13 14|15 16 17 18 19|20 21 22 23 24");

    /// <summary>The second colour crosses the third on the middle cell.</summary>
    static FlowLevelData Crossing()
    {
        var level = Level(5, 5, "0 5 6 1|10 11 12 13 14|2 7 12 17 22|3 8 9 4|15 20 21 16|18 23 24 19");
        (level.levelType, level.lstBridgeIndex) = (FlowLevelType.Briedges, [12]);
        return level;
    }

    static FlowLevelData Level(int width, int height, string answers) => new()
    {
        width = width,
        height = height,
        lstGridData = [.. Enumerable.Repeat(FlowGridState.Normal, width * height)],
        lstAnswer = [.. answers.Split('|').Select(path => new FlowAnswerData { lstGridIndex = [.. Cells(path)] })],
    };

    static IEnumerable<int> Cells(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse);

    /// <summary>One touch: down on the first cell, over the others, and up.</summary>
    static void Drag(FlowBoard board, string cells, bool release = true)
    {
        var way = Cells(cells).ToList();
        if (!board.StartLink(way[0]))
            return;
        way.Skip(1).ToList().ForEach(cell => board.OnLink(cell));
        if (release)
            board.EndLink();
    }

    static string Lines(FlowBoard board) => string.Join('|', board.Lines.Select(line => string.Join(' ', line))).TrimEnd('|');

    [Theory]
    // An end point that is only pressed draws nothing, and takes back what was there.
    [InlineData("0", "", 0)]
    [InlineData("0 1 2; 4", "", 1)]
    [InlineData("12", "", 0)]
    // What the finger skips is filled in; the last step to the other end point is given.
    [InlineData("0 2", "0 1 2", 0)]
    [InlineData("4 1", "4 3 2 1 0", 0)]
    // A joined line goes no further.
    [InlineData("0 1 2 3 4 9", "0 1 2 3 4", 0)]
    // Other colours' end points are in the way.
    [InlineData("10 6", "||10 11 6", 0)]
    [InlineData("0 6 5", "0 1 6", 0)]
    // A line is cut where it is touched, and under a finger that goes back; one touch counts once.
    [InlineData("0 1 2 3; 2", "0 1 2", 1)]
    [InlineData("0 1 2; 2 3", "0 1 2 3 4", 0)]
    [InlineData("0 1 2 7 2 1 6 1", "0 1", 1)]
    // It cuts others. Where only the end point would remain, nothing does; and all comes back if the finger retreats in time.
    [InlineData("0 4; 5 6 7 2", "0 1|5 6 7 2", 0)]
    [InlineData("0 4; 5 6 1", "|5 6 1", 0)]
    [InlineData("0 4; 5 6 1 6", "0 1 2 3 4|5 6", 1)]
    public void A_line_follows_the_finger(string touches, string lines, int takenBack)
    {
        var board = new FlowBoard(Stripes());
        var count = 0;
        board.TookBack += () => count++;
        foreach (var touch in touches.Split(';'))
            Drag(board, touch);
        Assert.Equal(lines, Lines(board));
        Assert.Equal(takenBack, count);
    }

    [Theory]
    [InlineData("10 14; 2 22", "|10 11 12 13 14|2 7 12 17 22")]
    // It is left straight on, so the way to the cell above leads round.
    [InlineData("10 11 12 7", "|10 11 12 13 8 7")]
    // Two lines don't fit on it in the same direction.
    [InlineData("10 11 12; 3 8 13 12", "|10 11||3 8 13 12")]
    public void Lines_cross_on_a_bridge(string touches, string lines)
    {
        var board = new FlowBoard(Crossing());
        foreach (var touch in touches.Split(';'))
            Drag(board, touch);
        Assert.Equal(lines, Lines(board));
    }

    [Theory]
    // A line that runs over its other end point stops there.
    [InlineData(4, "0 1 2", "0 3", "0 1 2")]
    // Beside a cell that can't be entered stand three others, 3, 3 and 1 away: they are tried as third, second, first.
    [InlineData(3, "7 10|1 4", "7 1", "7 8 5 2")]
    // It goes round a hole.
    [InlineData(3, "0 2", "0 2", "0 3 4 5 2", 1)]
    public void A_line_ends_near_what_it_cannot_reach(int width, string answers, string touch, string line, int? hole = null)
    {
        var level = Level(width, 4, answers);
        if (hole is { } cell)
            level.lstGridData[cell] = FlowGridState.None;
        var board = new FlowBoard(level);
        Drag(board, touch);
        Assert.Equal(line, Lines(board));
    }

    [Fact]
    public void The_snip_sounds_once_for_each_line_that_is_run_into()
    {
        var board = new FlowBoard(Stripes());
        var snips = 0;
        board.CutOtherLine += () => snips++;
        Drag(board, "0 4");
        Drag(board, "10 14");
        Drag(board, "5 6 7 2 7 12 13");
        Assert.Equal(2, snips);
    }

    [Fact]
    public void A_line_that_a_hint_has_drawn_stays()
    {
        var board = new FlowBoard(Crossing());
        Drag(board, "10 11 6");
        board.TipHandle(0);
        Assert.Equal("0 5 6 1|10 11", Lines(board));

        Drag(board, "0 5");
        Drag(board, "10 11 6");
        Assert.Equal("0 5 6 1|10 11", Lines(board));
        board.ResetHandle();
        Assert.Equal("0 5 6 1", Lines(board));

        // On a bridge the player's own line can be taken up again, whichever way it runs.
        Drag(board, "10 11 12");
        Drag(board, "12 13");
        Assert.Equal("0 5 6 1|10 11 12 13 14", Lines(board));
        board.ResetHandle();
        board.TipHandle(1);
        Drag(board, "2 7 12");
        Drag(board, "12 17");
        Assert.Equal("0 5 6 1|10 11 12 13 14|2 7 12 17 22", Lines(board));

        foreach (var color in new[] { 3, 5, 4 })
        {
            Assert.False(board.IsSolved);
            board.TipHandle(color);
        }
        Assert.True(board.IsSolved);
    }

    [Theory]
    // Whatever lies right stays, from either end. Of the others the right beginning does, unless that is an end point alone.
    [InlineData("24 23 22; 10 11 12; 5 6", "0 1 2 3 4|5 6|10 11 12||24 23 22", false)]
    [InlineData("10 11 12 17 18; 9 8 3", "0 1 2 3 4|9 8|10 11 12", true)]
    [InlineData("5 10; 15 16 11 12 13 18 19", "0 1 2 3 4|||15 16", true)]
    [InlineData("0 1 6 7", "0 1 2 3 4", false)]
    public void A_hint_takes_back_what_leads_astray(string touches, string lines, bool isHeard)
    {
        var board = new FlowBoard(Stripes());
        foreach (var touch in touches.Split(';'))
            Drag(board, touch);
        var hasSnipped = false;
        board.CutOtherLine += () => hasSnipped = true;
        board.TipHandle(0);
        Assert.Equal((lines, isHeard, false), (Lines(board), hasSnipped, board.HasMistake));
    }

    [Fact]
    public void All_colours_joined_is_not_yet_solved()
    {
        var board = new FlowBoard(Level(2, 2, "0 2 3 1"));
        Drag(board, "0 1");
        Assert.True(board.IsLinkComplete(0));
        Assert.False(board.IsSolved);
        board.TipHandle(0);
        Assert.Equal("0 2 3 1", Lines(board));
        Assert.True(board.IsSolved);
    }

    [Fact]
    public void Hints_alone_finish_every_stage_however_its_pairs_are_joined()
    {
        var joined = 0;
        foreach (var (game, mode, stage) in from game in new[] { GameName.FLOW, GameName.FLOW_EXTEND }
                                            from mode in Enumerable.Range(1, game == GameName.FLOW ? 6 : 4)
                                            from stage in Enumerable.Range(1, 40)
                                            select (game, mode, stage))
        {
            var (random, level) = (new Random(mode * 100 + stage), FlowIOManager.LoadLevelData(game, mode, stage)!);
            var (board, colors) = (new FlowBoard(level), Enumerable.Range(0, level.lstAnswer.Count).ToArray());
            for (var tries = 0; tries < 20 && board.GetNotLinkCompleteColor() >= 0; tries++)
            {
                board.ResetHandle();
                random.Shuffle(colors);
                Assert.All(colors, color => JoinShortly(board, level, color));
            }
            joined += board.GetNotLinkCompleteColor() < 0 && !board.IsSolved ? 1 : 0;
            for (var hints = 0; !board.IsSolved; hints++)
            {
                Assert.InRange(hints, 0, colors.Length - 1);
                board.TipHandle(Enumerable.Range(0, colors.Length).First(color => !board.IsRight(color)));
                Assert.False(board.HasMistake);
            }
        }
        Assert.InRange(joined, 10, 400);
    }

    /// <summary>Joins a pair by a shortest way over empty cells, if there is one.</summary>
    static void JoinShortly(FlowBoard board, FlowLevelData level, int color)
    {
        var (from, to) = (level.lstAnswer[color].lstGridIndex[0], level.lstAnswer[color].lstGridIndex[^1]);
        var (before, queue) = (new Dictionary<int, int> { [to] = to }, new Queue<int>([to]));
        while (queue.TryDequeue(out var cell) && cell != from)
            foreach (var next in board.Grid.GetAroundGridList(cell))
                if (level.lstGridData[next] == FlowGridState.Normal && (next == from || !board.Layer(next).Visible)
                    && before.TryAdd(next, cell))
                    queue.Enqueue(next);
        if (!before.ContainsKey(from))
            return;
        var way = new List<int> { from };
        while (way[^1] != to)
            way.Add(before[way[^1]]);
        Drag(board, string.Join(' ', way));
    }

    [Fact]
    public void Cells_show_the_pieces_of_the_lines()
    {
        var board = new FlowBoard(Crossing());
        Drag(board, "2 7 12 17");
        Drag(board, "10 11 12 13 8", release: false);
        Assert.Equal(new(FlowLineType.RectHead, 1, 90), board.Layer(10));
        Assert.Equal(new(FlowLineType.RectBody, 1, 270, 90), board.Layer(11));
        Assert.Equal(new(FlowLineType.RectBody, 2, 0, 180), board.Layer(12));
        Assert.Equal(new(FlowLineType.RectBridge, 1, 0), board.Layer2(12));
        Assert.Equal(new(FlowLineType.RectBody, 1, 270, 0), board.Layer(13));
        Assert.Equal(new(FlowLineType.RectTail, 1, 180), board.Layer(8));
        Assert.Equal(new(FlowLineType.RectInit, 1, 0), board.Layer(14));
        Assert.False(board.Layer(9).Visible);
    }

    [Theory]
    // Odd columns stand higher: the cell left and right of them in the same line lies lower.
    [InlineData(11, "10 12 5 7 16 6", "240 120 300 60 180 0")]
    [InlineData(12, "11 13 16 18 17 7", "300 60 240 120 180 0")]
    [InlineData(0, "1 6 5", "60 120 180")]
    public void Hexagons_touch_up_to_six_others(int cell, string around, string angles)
    {
        var level = Level(5, 5, "0 5");
        level.levelType = FlowLevelType.Hexes;
        var grid = FlowGrid.For(level);
        Assert.Equal(Cells(around), grid.GetAroundGridList(cell));
        Assert.Equal(Cells(angles), grid.GetAroundGridList(cell).Select(next => grid.GetAngle(cell, next)));
    }

    [Theory]
    [InlineData("0 1 2 5 4 3 6 7 8", "has more than one solution")]
    [InlineData("0 1 2|3 4 5|6 7 8", null)]
    [InlineData("0 1 2 5 4 3 6 7", "the lines don't cover every cell once")]
    [InlineData("0 1 2 5 4 3|3 6 7 8", "the lines don't cover every cell once")]
    [InlineData("0 1 2 5 4 3|8 6 7", "the line of colour 1 has a gap")]
    [InlineData("0 1 2 5 4 3|6 7 8 9", "a line or bridge lies outside the board")]
    [InlineData("0 1 2 5 4 3 6 7|8", "the line of colour 1 can't be drawn")]
    public void A_level_is_proved_before_it_is_played(string answers, string? fault) =>
        Assert.Equal(fault, new FlowLevelMaker(GameName.FLOW).Fault(Json.WriteRecord(Level(3, 3, answers)), GameMode.EASY, 1));

    [Theory]
    // Straight lines side by side: nothing to choose, and haste is right.
    [InlineData(3, "0 1 2|3 4 5|6 7 8", 0, 0)]
    // Two ways are open once, and one pair has to go round.
    [InlineData(5, "5 0 1|8 13 12 11 10 15 20 21 22 23|6 7 2 3 4 9 14 19 24|16 17 18", 1, 1)]
    public void Choices_are_left_and_haste_errs(int size, string answers, double choices, double mistakes)
    {
        var level = Level(size, size, answers);
        Assert.Equal((choices, mistakes), (FlowThought.Choices(level), FlowThought.Mistakes(level)));
    }

    [Theory]
    // Nothing can go wrong, in whichever order the lines are drawn.
    [InlineData(3, "0 1 2|3 4 5|6 7 8", 1, 1)]
    // There are two solutions.
    [InlineData(5, "17 22 21 20 15 10 5 0 1 2 7 8|3 4 9 14 19 24|6 11 16|12 13 18 23", 2, 2.27)]
    // Whoever lets lines touch themselves, or joins two ends beside a cell that can't be passed then, needs more.
    [InlineData(6, "13 12 6 0 1 2 3 4 5 11|7 8 14 15 21 27 26|9 10 16 17 23 29 35|18 24 30|20 19 25 31 32 33 34 28 22", 2, 5.24)]
    public void All_tries_are_counted_to_their_dead_ends(int size, string answers, int tries, double whenNew)
    {
        var level = Level(size, size, answers);
        Assert.Equal(Math.Log2(tries), FlowTries.Doublings(level), 3);
        Assert.Equal(whenNew, Math.Pow(2, FlowTries.DoublingsWhenNew(level, most: 10)), 2);
        level.lstAnswer.Reverse();
        level.lstAnswer.ForEach(answer => answer.lstGridIndex.Reverse());
        Assert.Equal(Math.Log2(tries), FlowTries.Doublings(level), 3);
    }

    [Theory]
    [InlineData(3, "0 1 2|3 4 5|6 7 8", 0)]
    [InlineData(5, "0 1 2 3 4|17 16 15 10 5 6 7 8 9|11 12 13 14 19 24|20 21 22 23 18", 1)]
    [InlineData(6, "11 17 23 29 35 34 33 32 31 30 24 18 12 6 0 1 2 8 14|3 9 15|7 13 19 20 21 22 16 10 4 5|25 26 27 28", 2)]
    // Two solutions: no question tells which one it is.
    [InlineData(5, "17 22 21 20 15 10 5 0 1 2 7 8|3 4 9 14 19 24|6 11 16|12 13 18 23", null)]
    public void Who_thinks_asks_where_a_line_could_go_on(int size, string answers, int? questions) =>
        Assert.Equal(questions, FlowThinker.Questions(Level(size, size, answers)));

    [Theory]
    // Two lines lie at the walls, and then the third along both.
    [InlineData(3, "0 1 2|3 4 5|6 7 8", 1)]
    // Two ways look as good.
    [InlineData(5, "0 1 2 3 4 9 14 13 12 11 16|8 7 6 5 10 15 20 21 22 23|17 18 19 24", 0.5)]
    // Each line has to cross the open board somewhere.
    [InlineData(6, "10 16 22 28 34 35|30 31 25 19 13 7|29 23 17 11 5 4 3 9 15 21 27 33|24 18 12 6 0 1 2 8 14 20 26 32", 0)]
    public void A_beginner_keeps_along_what_is_there(int size, string answers, double luck) =>
        Assert.Equal(luck, new FlowBeginner(Level(size, size, answers)).Luck(), 3);

    public static TheoryData<GameName, int> Modes => [.. from game in new[] { GameName.FLOW, GameName.FLOW_EXTEND }
                                                         from mode in Enumerable.Range(1, new FlowLevelMaker(game).Stages.Length)
                                                         select (game, mode)];

    static List<FlowLevelData> Load(GameName game, int mode) => [.. Enumerable.Range(1, new FlowLevelMaker(game).Stages[mode - 1])
        .Select(stage => FlowIOManager.LoadLevelData(game, mode, stage)!)];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void The_first_modes_ask_for_more_and_more_thought(int mode)
    {
        var tens = Load(GameName.FLOW, mode).ConvertAll(FlowThought.Amount).Chunk(10).Select(ten => ten.Average()).ToList();
        Assert.Equal(tens.Order(), tens);
    }

    [Theory]
    [InlineData(GameName.FLOW, 3)]
    [InlineData(GameName.FLOW_EXTEND, 1)]
    public void Each_mode_costs_more_tries_than_the_one_before(GameName game, int first)
    {
        var before = new List<double>();
        for (var mode = first; mode <= new FlowLevelMaker(game).Stages.Length; mode++)
        {
            var tens = Load(game, mode).ConvertAll(level => FlowTries.Doublings(level)).Chunk(10).Select(ten => ten.Average()).ToList();
            Assert.Equal(tens.Order(), tens);
            // It takes up what has been learned, and goes on from there.
            if (before.Count > 0)
                Assert.True(tens[0] < before[^1] && tens[1] > before[1] && tens[^1] > before[^1], $"{game} {mode}");
            before = tens;
        }
    }

    [Theory]
    [InlineData(GameName.FLOW, 3)]
    [InlineData(GameName.FLOW_EXTEND, 1)]
    public void A_rule_of_thumb_wins_ever_less_and_then_never(GameName game, int first)
    {
        var luck = Load(game, first).ConvertAll(level => new FlowBeginner(level).Luck());
        Assert.True(luck[..10].Average() > luck[10..20].Average() + 0.1, string.Join(", ", luck));
        Assert.All(luck[20..], share => Assert.Equal(0, share));

        // What brings something new begins with three easy boards.
        for (var mode = first + 1; mode <= new FlowLevelMaker(game).Stages.Length; mode++)
            Assert.All(Load(game, mode)[3..], level => Assert.False(new FlowBeginner(level).CanWin()));
    }

    [Theory]
    [InlineData(GameName.FLOW, 2, 100, 80, 68, 57)]
    // On the first of these boards a hand draws.
    [InlineData(GameName.FLOW_EXTEND, 1, 42, 14, 0, 0)]
    public void It_never_wins_more_often_than_on_the_board_before(GameName game, int mode, params int[] percents)
    {
        var luck = Load(game, mode).ConvertAll(level => Math.Round(new FlowBeginner(level).Luck() * 100, 3));
        Assert.Equal(luck[1..].OrderDescending(), luck[1..]);
        Assert.All(luck.Chunk(10).Zip(percents), ten => Assert.InRange(ten.First.Average(), ten.Second - 3, ten.Second + 3));
    }

    [Fact]
    public void A_level_has_to_suit_its_place()
    {
        var maker = new FlowLevelMaker(GameName.FLOW_EXTEND);
        string? FaultAt(int stage, int place) => maker.Fault(Resources.Text(maker.Path(GameMode.EASY, stage))!, GameMode.EASY, place);
        Assert.Equal((null, null), (FaultAt(2, 2), FaultAt(40, 40)));
        Assert.NotNull(FaultAt(2, 40));
        Assert.NotNull(FaultAt(40, 2));

        // It costs as many tries as others there, but hardly any thought.
        var flow = new FlowLevelMaker(GameName.FLOW);
        Assert.Equal("it gives way to a single question", flow.Fault(Resources.Text(flow.Path(GameMode.NORMAL, 1))!, GameMode.HARD, 8));
    }

    [Theory]
    // The line from 25 to 14 goes round the whole board. Who knows that none touches itself hardly has to try.
    [InlineData(GameName.FLOW_EXTEND, GameMode.EASY, 2, 9, "30 39 48 49 50 41|16 17 26 35 44 43|13 22 21 20 29 38 47 56 57|"
        + "40 31 32 23 24 15 6 7 8|53 52 61 70 79 78|25 34 33 42 51 60 59 58 67 66 65 64 55 54 45 36 27 18 9 10 11 12 3 4 5 14|"
        + "63 72 73 74 75 76 77 68 69|19 28 37 46|0 1 2|62 71 80", "who lets lines touch themselves is lost")]
    [InlineData(GameName.FLOW, GameMode.EXPERT, 22, 8, "48 49 50 51 44|40 32 24 16 8 0 1 2 10 18 26 34|3 11 19 27 35|"
        + "30 22 14 6 5 4 12 20 28|9 17 25 33 41 42 43 36 45|7 15 23 31 39 47 55 54|13 21 29 37 38 46 53 52",
        "it is a gift, even to those who let lines touch themselves")]
    public void Who_has_yet_to_find_out_that_no_line_touches_itself_is_lost_only_among_hexagons(
        GameName game, GameMode mode, int stage, int width, string answers, string fault)
    {
        var level = Level(width, Cells(answers.Replace('|', ' ')).Count() / width, answers);
        level.levelType = mode == GameMode.EXPERT ? FlowLevelType.Hexes : FlowLevelType.Rect;
        Assert.Equal(fault, new FlowLevelMaker(game).Fault(Json.WriteRecord(level), mode, stage));
    }

    [Theory]
    [MemberData(nameof(Modes))]
    public void Hints_draw_long_lines_first(GameName game, int mode)
    {
        // On the very first board a hand draws them all.
        foreach (var level in Load(game, mode)[(game, mode) == (GameName.FLOW, 1) ? 1.. : 0..])
        {
            var lengths = level.lstAnswer.ConvertAll(answer => Math.Min(answer.lstGridIndex.Count, 5));
            Assert.Equal(lengths.OrderDescending(), lengths);
        }
    }
}
