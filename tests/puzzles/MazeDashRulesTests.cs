/*
 * Tests the rules without a window: how snakes slide, how an earlier state comes back, how answers
 * and hints are found, how hard a stage is, and how levels are written and checked. Board turns
 * rows of text into a model whose level has been found sound, and the window tests use it as well.
 * Cells are numbered row by row from 0. Move changes model.State and the search fills
 * levelData.staAnswer, and the tests compare these with paths that can be followed by hand on the
 * drawn board.
 */
namespace Parlour.Tests.Puzzles;

public sealed class MazeDashRulesTests
{
    const MazeDashDirection Right = MazeDashDirection.RIGHT, Down = MazeDashDirection.DOWN, Left = MazeDashDirection.LEFT,
        Up = MazeDashDirection.UP;

    static readonly MazeDashConfigData Config = MazeDashConfigData.BuiltIn();

    /// <summary>
    /// A board as it looks: "#" no cell, "1" and "2" snakes, "W" wall, "B" breakable wall, an arrow for each direction, "T" a pair of
    /// teleporters, "K" keys and "L" locks.
    /// </summary>
    internal static MazeDashModel Board(params string[] rows)
    {
        var cells = string.Concat(rows);
        var level = new MazeDashLevelData
        {
            rowCount = rows.Length, colCount = rows[0].Length,
            lstMapData = [.. cells.Select(cell => cell == '#' ? MazeDashMapState.CANT_PASS : MazeDashMapState.CAN_PASS)],
            lstPlayerData = [.. "12".Where(cells.Contains).Select(snake => new MazeDashLevelPlayerData(cells.IndexOf(snake)))],
        };
        // The place of the sign in the first string picks the item id from the array. For "v" that
        // is place 3 and so id 3, and being second among the arrows it gets direction 1, DOWN.
        // Signs that are no arrows give -1, which Max lifts to 0.
        foreach (var (cell, sign) in cells.Index())
            if ("WB>v<^TKL".IndexOf(sign) is >= 0 and var kind)
                level.dicItemData[cell] = MazeDashLevelItemData.Make(Config.dicItemData[new uint[] { 1, 2, 3, 3, 3, 3, 4, 5, 6 }[kind]],
                    (MazeDashDirection)Math.Max(0, ">v<^".IndexOf(sign)));

        // A drawing has two teleporters or none: the first and the last one found are related to
        // each other.
        var (a, b) = (cells.IndexOf('T'), cells.LastIndexOf('T'));
        if (a >= 0)
            (level.dicPosRelation[a], level.dicPosRelation[b]) = ([b], [a]);
        level.RelateAllLockAndKey(Config);
        // A misdrawn board fails here, before the test itself begins.
        Assert.Null(level.FindFault(Config));
        return new(Config, level);
    }

    /// <summary>
    /// A body runs from the start to the head, and a bar parts the snakes, as in "0 1 2 | 3 4".
    /// </summary>
    static string Bodies(MazeDashModel model) => string.Join(" | ", model.State.lstPlayerModel.Select(p =>
        string.Join(' ', p.lstPlayerBody)));

    /// <summary>
    /// The last two values are the bodies after the moves and the number of cells left. In "1.W."
    /// the snake stops on 1; the wall on 2 doesn't count, so just cell 3 is left. In "1B.." the
    /// breakable wall does count, which leaves 3.
    /// </summary>
    public static TheoryData<string, string[], MazeDashDirection[], string, int> Slides => new()
    {
        { "to the edge", ["1..."], [Right], "0 1 2 3", 0 },
        { "a turn round its own body", ["1..", "..."], [Right, Down, Left, Up], "0 1 2 5 4 3", 0 },
        { "a hole stops", ["1.#."], [Right], "0 1", 1 },
        { "a wall stops for good, and needn't be filled", ["1.W."], [Right, Right], "0 1", 1 },
        { "a breakable wall stops once", ["1B.."], [Right], "0", 3 },
        { "and is open then", ["1B.."], [Right, Right], "0 1 2 3", 0 },
        { "an arrow turns", ["1v", "#."], [Right], "0 1 3", 0 },
        { "an arrow can't be entered against it", ["1.<."], [Right], "0 1", 2 },
        { "a teleporter leads on in the same direction", ["1T##", "##T."], [Right], "0 1 6 7", 0 },
        { "a lock stops until its key is taken", ["1L", "K#"], [Right], "0", 2 },
        { "and lets pass then", [".K1L"], [Left, Right], "2 1 0", 1 },
        { "all keys count", ["K1K", "#L#"], [Left, Down], "1 0", 2 },
        { "an earlier snake takes cells from a later one", ["1..", "2^#"], [Right], "0 1 2 | 3 4", 0 },
        { "and the other way round", ["2..", "1^#"], [Right], "3 4 1 | 0", 1 },
    };

    [Theory]
    [MemberData(nameof(Slides))]
    public void Snakes_slide_as_far_as_the_board_lets_them(string why, string[] rows, MazeDashDirection[] moves, string bodies, int left)
    {
        var model = Board(rows);
        foreach (var move in moves)
            model.Move(move);
        // The reason stands on both sides: it can't fail the check, but it names the case in the
        // message.
        Assert.Equal((why, bodies, left), (why, Bodies(model), model.State.needFillCount));
    }

    [Fact]
    public void Only_a_move_that_changes_something_counts_as_one()
    {
        Assert.False(Board("1W").Move(Right));
        Assert.False(Board("1.").Move(Left));
        // The snake stays where it is, but the wall breaks, and that counts as a change. So the
        // same board isn't stuck either.
        Assert.True(Board("1B").Move(Right));
        Assert.True(Board("1W").IsStuck());
        Assert.False(Board("1B").IsStuck());
    }

    [Fact]
    public void A_slide_takes_the_same_time_however_far_it_goes()
    {
        var model = Board("1T##..", "##T...");
        var snake = model.State.lstPlayerModel[0];
        model.AchievePlayerMoveInfo(Right, model.State.lstPlayerModel, model.State.lstItem);
        // The leap itself takes none.
        Assert.Equal((5, 40f), (snake.lstPlayerBodyTemp.Count, snake.speed));
    }

    [Fact]
    public void A_bend_is_drawn_the_way_that_the_snake_takes()
    {
        var model = Board("1.v", "##.");
        model.Move(Right);
        // A cell holds the direction in which the snake leaves it, so the arrow's cell already has
        // Down. The last cell holds the way it was entered.
        Assert.Equal([Right, Right, Down, Down], model.State.lstPlayerModel[0].lstDirection);
        model = Board("1.", "..");
        model.Move(Right);
        model.Move(Down);
        // Cell 1 held Right until the second move led on from it.
        Assert.Equal([Right, Down, Down], model.State.lstPlayerModel[0].lstDirection);
    }

    [Fact]
    public void An_earlier_point_comes_back_whole()
    {
        var model = Board("1BK", ".L.");
        model.Move(Right);
        // Copied after the first move has broken the wall: five cells are left to fill, and two
        // items, the key and the lock. Remember gets this state from before its move.
        var before = model.State.Clone();
        model.Move(Right);
        model.Remember(Right, before);
        // Put in by hand, to see that this list is taken back too.
        model.State.lstPassedTransfer.Add((1, 2));
        Assert.Equal((3, 0), (model.State.needFillCount, model.State.lstItem.Count));

        model.TakeBack(0);
        Assert.Equal((5, 2, 0), (model.State.needFillCount, model.State.lstItem.Count, model.State.lstPassedTransfer.Count));
        Assert.Empty(model.Moves);
        Assert.Equal("0", Bodies(model));
    }

    [Fact]
    public void The_search_finds_the_first_answer_and_tells_when_there_is_none()
    {
        var model = Board("1..", "...");
        Assert.Equal(SearchEnd.Found, model.AchieveAnsterStep());
        Assert.Equal([Right, Down, Left], model.levelData.staAnswer);
        Assert.Equal(SearchEnd.Impossible, Board(".1.").AchieveAnsterStep());
        // Two steps are too few to tell, and that must not be reported as Impossible.
        Assert.Equal(SearchEnd.GaveUp, Board("1...", "....", "....").AchieveAnsterStep(mostSteps: 2));
    }

    /// <summary>To the right leads one way with four swipes, to the left one with five. Below, six are in vain.</summary>
    [Fact]
    public void Who_swipes_blindly_tries_all_that_a_wrong_swipe_leads_to_and_who_looks_cuts_no_cell_off()
    {
        var wanderer = new MazeDashWanderer(Board(".1..", "...."), looks: false);
        // Left, right and down are open at first, and two of these three lead to an answer.
        Assert.Equal((2, 2 / 3d), (wanderer.Ways, wanderer.Luck));
        // The first third swipes right and needs 4, the next goes left and needs 5. The rest goes
        // down, wastes six swipes and then needs 4 or 5 more: 10 up to a share of 5/6, and 11
        // beyond.
        Assert.Equal([4, 5, 5, 10, 11], new[] { 0.33, 0.34, 0.66, 0.75, 0.9 }.Select(wanderer.Swipes));

        wanderer = new(Board(".1..", "...."), looks: true);
        // Who looks gives up after the one swipe down, so that costs 1 instead of 6, and the
        // totals are 5 and 6. The step lies at 5/6, between 0.83 and 0.84.
        Assert.Equal([4, 5, 5, 6], new[] { 0.33, 0.34, 0.83, 0.84 }.Select(wanderer.Swipes));
        // What only a teleporter leads to isn't cut off.
        Assert.Equal(1, new MazeDashWanderer(Board("1##", ".T#", "##T"), looks: true).Ways);
    }

    [Theory]
    [InlineData(GameMode.HARD, 10, GameMode.HARD, 30, "costs less than")]
    [InlineData(GameMode.HARD, 30, GameMode.HARD, 10, "costs much more than")]
    [InlineData(GameMode.ELITE, 10, GameMode.ELITE2, 30, "instead of 70 to 150")]
    [InlineData(GameMode.EASY, 40, GameMode.HARD, 30, "several ways")]
    [InlineData(GameMode.EASY, 39, GameMode.HARD, 1, "gaps")]
    [InlineData(GameMode.EASY, 36, GameMode.HARD, 1, "luck")]
    public void A_late_stage_asks_for_what_its_place_does(GameMode mode, int stage, GameMode at, int place, string fault)
    {
        var (maker, level) = (new MazeDashLevelMaker(), MazeDashIOTool.LoadLevelData((int)mode + 1, stage)!);
        // The stage must pass at its own place first. After that its mode and number alone change,
        // so the fault comes from what the new place demands.
        Assert.Null(maker.Fault(level.ToJson(), mode, stage));
        (level.mode, level.level) = ((int)at + 1, place);
        Assert.Contains(fault, maker.Fault(level.ToJson(), at, place));
    }

    [Fact]
    public void Answers_and_hints_take_no_move_too_many()
    {
        var model = Board("..1", "...");
        model.AchieveAnsterStep();
        Assert.Equal([Down, Left, Up, Right], model.levelData.staAnswer);
        model.ShortenAnswer();
        // Left over 1 to 0, down to 3 and right to 5 takes three moves, where the first answer
        // found took four.
        Assert.Equal([Left, Down, Right], model.levelData.staAnswer);

        // Going on to the right would take one more.
        Assert.Equal([Down, Left, Up, Right, Down], Hint(Board("....", ".#1.", "....").levelData, Down));

        // The shortest way of two snakes may hang on which of them moves first. Then it is no answer.
        model = Board(".K...K", "BB..2.", "###T..", "..L...", "<T.##.", "1..##.", "##....");
        model.AchieveAnsterStep();
        model.ShortenAnswer();
        Assert.Equal((12, 11), (model.levelData.staAnswer.Count, Hint(model.levelData).Count));

        static List<MazeDashDirection> Hint(MazeDashLevelData level, params MazeDashDirection[] moves) =>
            MazeDashModelTool.FindWayOn(Config, level, moves, TestContext.Current.CancellationToken)!;
    }

    [Fact]
    public void Files_keep_their_form()
    {
        var model = Board("1v", "T.", "TK");
        // The last one put in lies on top, so Right is the first move and the file lists 0, 1, 3.
        model.levelData.staAnswer = new([Up, Down, Right]);
        var text = model.levelData.ToJson();
        // Lists and tables are stored as strings that hold JSON themselves, so the quotes are
        // escaped once more at each depth.
        Assert.StartsWith("""{"mode":1,"level":1,"rowCount":3,"colCount":2,"lstDecoration":"[]","lstMapData":"["""
            + """0,0,0,0,0,0]","dicItemData":"{\"1\":\"{\\\"itemId\\\":3,\\\"lstItemEffectParam\\\":[[3],[1],[]]}\",""", text);
        Assert.EndsWith(""","dicPosRelation":"{\"2\":\"[4]\",\"4\":\"[2]\"}","lstAnswer":"[0,1,3]"}""", text);

        var again = MazeDashLevelData.FromJson(text);
        Assert.Equal(text, again.ToJson());
        Assert.Equal(Right, again.staAnswer.Peek());
        Assert.Contains("\"dicItemData\":\"\",", Board("1.").levelData.ToJson());
        Assert.Equal(Config.ToJson(), MazeDashConfigData.FromJson(Config.ToJson()).ToJson());
        Assert.Equal(Config.ToJson(), MazeDashIOTool.LoadConfigData()!.ToJson());
        Assert.Contains("\"moveTime\":0.1,", Config.ToJson());
        Assert.Contains("\"moveTime\":1.0,", new MazeDashConfigData { moveTime = 1 }.ToJson());
    }

    [Fact]
    public void Broken_levels_are_told_from_sound_ones()
    {
        // Each action spoils one thing on a fresh board of two by two that was sound before, such
        // as a snake that starts on cell 9 of four.
        foreach (var spoil in new Action<MazeDashLevelData>[]
        {
            level => level.colCount = 3,
            level => level.lstMapData[3] = (MazeDashMapState)2,
            level => level.lstPlayerData.Clear(),
            level => level.lstPlayerData[0] = new(9),
            level => level.playerColorIndex = 5,
            level => level.dicItemData[1].itemId = 99,
            level => level.dicItemData[1].lstItemEffectParam[1].Clear(),
            level => level.dicPosRelation[1] = [17],
            level => level.staAnswer.Push((MazeDashDirection)7),
        })
        {
            var level = Board("1v", "..").levelData;
            spoil(level);
            Assert.NotNull(level.FindFault(Config));
        }
    }
}
