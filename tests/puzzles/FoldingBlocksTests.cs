/*
 * Tests the folding puzzle from its rules up to the screen. Levels are written as pictures in
 * which capitals are the blocks a colour starts with, small letters the cells it still has to
 * cover, and blanks holes. The model tests fold, undo and ask for hints directly on a
 * FoldingBlocksGameModel and compare what Show prints. The screen tests need a running TestGame
 * first; Enter then puts a model of their own into the game window, Swipe sends touches to it, and
 * time only passes through HeadlessHost.Run. The internal helpers at the middle play on whatever
 * stage GameSltInfo names.
 */
using Parlour.UI.FoldingBlocks;

namespace Parlour.Tests.Puzzles;

public sealed class FoldingBlocksTests
{
    /// Red goes up and then right, yellow goes left; the lower right corner is a hole.
    const string Corner = "aabB/Aa  ";

    /// <summary>
    /// Looked up anew at each use, since Enter closes the game window and opens another. The casts
    /// fail if some other window is in play.
    /// </summary>
    static UIFoldingBlocksGameFrame Frame => (UIFoldingBlocksGameFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    static UIFoldingBlocksGameHolder Board => Frame.Children.OfType<UIFoldingBlocksGameHolder>().Single();

    static FoldingBlocksLevelData Level(string picture) => FoldingBlocksLevelData.Of(picture);

    /// <summary>What lies on the board: letters, dots for empty cells and blanks for holes.</summary>
    static string Show(FoldingBlocksGameModel model) => string.Join('/', Enumerable.Range(1, model.levelData.height).Select(row =>
        string.Concat(Enumerable.Range(0, model.levelData.width).Select(x =>
            model.GridAt(x, model.levelData.height - row) is not { } grid ? ' ' : grid.color < 0 ? '.' : (char)('A' + grid.color)))));

    /// <summary>Folds by letters such as "Ar", colour A to the right, up to the first that isn't allowed.</summary>
    static bool Fold(FoldingBlocksGameModel model, string folds) => folds.Split(' ').All(fold =>
    {
        // The place of the letter in the text is the number of the direction: u is 1, d is 2, l is
        // 3 and r is 4. The blank in front keeps 0 from standing for a direction.
        var (color, direction) = (fold[0] - 'A', (FoldDirection)" udlr".IndexOf(fold[1]));
        if (!model.CanFoldBlocks(color, direction, out var added))
            return false;
        // The cells that CanFoldBlocks has found are handed on, so both calls have to come in this
        // order on an unchanged board.
        model.FoldBlocks(color, direction, added);
        return true;
    });

    /// <summary>
    /// A fold mirrors all cells of a colour over its outermost edge, so the colour doubles. In
    /// "a/A/A/a/a" the blocks lie at heights 2 and 3; upwards they would land on 4 and 5, but the
    /// board ends at 4, and nothing moves. Where several folds are given, those before the refused
    /// one stay, which is why "Ar Ar" still ends with two blocks.
    /// </summary>
    [Theory]
    [InlineData("Aa", "Ar", true, "AA")]
    [InlineData("Aa", "Ar Ar", false, "AA")]
    [InlineData("a/a/A/A/a/a", "Au", true, "A/A/A/A/./.")]
    [InlineData("a/A/A/a/a", "Au", false, "./A/A/./.")]
    [InlineData(Corner, "Ar Au Bl", true, "AABB/AA  ")]
    // Onto a hole, and onto another colour.
    [InlineData(Corner, "Ar Ar", false, "...B/AA  ")]
    [InlineData(Corner, "Bl Bl Au", false, "BBBB/A.  ")]
    // Another way to fill the board counts as well.
    [InlineData("Ab/aB", "Ar Bl", true, "AA/BB")]
    // Blocks that don't hang together fold as one.
    [InlineData("A  a/ Aa ", "Ar", true, "A  A/ AA ")]
    [InlineData("A  / Aa", "Ar", false, "A  / A.")]
    public void A_colour_folds_when_all_its_blocks_have_room(string level, string folds, bool isAllowed, string after)
    {
        var model = new FoldingBlocksGameModel(Level(level));
        var before = Show(model);
        Assert.Equal((isAllowed, after), (Fold(model, folds), Show(model)));
        // The stage is complete as soon as no cell is empty, whichever colour covers it.
        Assert.Equal(!after.Contains('.'), model.CheckGameComplete());
        // A refused fold must not have left an operation behind, or undoing them all wouldn't lead
        // back to the first picture.
        while (model.lstOperation.Count > 0)
            model.Undo(out _, out _);
        Assert.Equal(before, Show(model));
    }

    /// <summary>Does what a hint does. False when all colours are in their places.</summary>
    static bool Tip(FoldingBlocksGameModel model)
    {
        // Mistakes go first, because they may lie on the cells that the hinted colour needs, and
        // because a colour is only chosen by how it lies afterwards.
        model.TakeBackMistakes();
        // The fallback of -1 is needed since 0 is a colour too.
        var next = Enumerable.Range(0, model.levelData.lstStartGrids.Count).FirstOrDefault(color => !model.IsStandard(color), -1);
        if (next >= 0)
            model.Tip(next);
        return next >= 0;
    }

    [Fact]
    public void A_hint_sends_home_what_lies_in_its_way_and_no_reset_moves_it_again()
    {
        // Yellow and teal both lie on red's row; navy is somewhere else.
        var model = new FoldingBlocksGameModel(Level("bbcc/Aaaa/bBCc/Dd  "));
        // Navy's fold is right. Yellow and teal fold up onto the second row, where red has to lie.
        Assert.True(Fold(model, "Dr Bu Cu"));
        Assert.Equal("..../ABC./.BC./DD  ", Show(model));
        Assert.True(Tip(model));
        Assert.Equal("..../AAAA/.BC./DD  ", Show(model));
        // Only navy's fold is left to undo: those of yellow and teal were taken back, and what the
        // hint drew for red isn't an operation. The undo that follows therefore passes red by.
        Assert.Equal([new(3, FoldDirection.RIGHT)], model.lstOperation);
        model.Undo(out _, out _);
        Assert.Equal("..../AAAA/.BC./D.  ", Show(model));

        // Both folds are the player's own, so the reset removes them and leaves red, which the
        // hint has placed.
        Assert.True(Fold(model, "Dr Bl"));
        model.Reset();
        Assert.Equal(("..../AAAA/.BC./D.  ", 0), (Show(model), model.lstOperation.Count));
        while (Tip(model)) { }
        Assert.Equal(("BBCC/AAAA/BBCC/DD  ", true), (Show(model), model.CheckGameComplete()));
    }

    [Fact]
    public void A_colour_in_the_way_of_a_hint_takes_back_no_more_folds_than_it_must()
    {
        // The second colour goes left to two blocks, then right to four, and only the latter two
        // are in the first colour's place. One fold is taken back and the one to the left stays.
        var model = new FoldingBlocksGameModel(Level("bbaa/bBaa/ccCA"));
        Assert.True(Fold(model, "Bl Br"));
        Assert.Equal("..../BBBB/..CA", Show(model));
        Assert.True(Tip(model));
        Assert.Equal(("..AA/BBAA/..CA", 1), (Show(model), model.lstOperation.Count));
    }

    /// <summary>A fold within a colour's own place can bar it too, since each begins at the last one's edge.</summary>
    [Fact]
    public void A_hint_takes_back_folds_that_bar_the_end_and_no_others()
    {
        foreach (var (mode, stage) in from mode in Enumerable.Range(1, 4) from stage in Enumerable.Range(1, 40) select (mode, stage))
        {
            // The seed depends on mode and stage alone, so a failure comes back in the same way at
            // each run.
            var (random, model) = (new Random(mode * 100 + stage), new FoldingBlocksGameModel(FoldingBlocksLevelData.Load(mode, stage)!));
            var colors = Enumerable.Range(0, model.levelData.lstStartGrids.Count).ToList();
            // Three tries for each colour, of which those without room are passed over. The
            // pattern keeps colour and way in one variable, so that the fold that is made is the
            // one that was checked.
            for (var i = 0; i < colors.Count * 3; i++)
                if ((Color: random.Next(colors.Count), Way: (FoldDirection)random.Next(1, 5)) is var fold
                    && model.CanFoldBlocks(fold.Color, fold.Way, out var added))
                    model.FoldBlocks(fold.Color, fold.Way, added);

            for (var hints = 0; !model.CheckGameComplete(); hints++)
            {
                // Each hint has to settle a colour for good, so there can't be more hints than
                // colours.
                Assert.True(hints < colors.Count);
                // The lists are drawn up before the hint and hold the cells themselves, whose
                // colours are read again after it.
                var right = colors.FindAll(LeadsOn).ConvertAll(color => model.GridsOf(color).ToList());
                var before = Show(model);
                Assert.True(Tip(model));
                Assert.NotEqual(before, Show(model));
                // Had the hint freed or recoloured some of these cells, two different colours
                // would turn up among them.
                Assert.All(right, cells => Assert.Single(cells.Select(grid => grid.color).Distinct()));
                Assert.All(colors, color => Assert.True(LeadsOn(color)));
                Assert.False(model.IsGuideLost);
            }

            // The colour comes into its place from where it lies, as if that were its start.
            bool LeadsOn(int color)
            {
                // Start and remaining cells together are the whole place of the colour. Lying
                // inside it isn't enough: the rest must also be reachable by folds from here,
                // which the search below finds out on a board that has this colour alone.
                var place = model.levelData.lstStartGrids[color].Concat(model.levelData.lstTipGrids[color]).ToList();
                var covered = model.GridsOf(color).Select(grid => grid.gridPos).ToList();
                return !covered.Except(place).Any() && FoldingBlocksAnswer.Find(new()
                {
                    width = model.levelData.width, height = model.levelData.height,
                    lstStartGrids = [covered], lstTipGrids = [[.. place.Except(covered)]],
                }) != null;
            }
        }
    }

    /// <summary>
    /// The masks have one bit for each cell. In the first list 0b0001 and 0b1110 fill 0b1111
    /// together, while 0b0110 and 0b1010 leave a cell that nothing else can cover. In the second,
    /// only 0b1110 reaches the highest bit, so beginning there leaves no wrong choice.
    /// </summary>
    [Fact]
    public void No_stage_asks_for_less_thought_than_the_one_before()
    {
        // The second colour has to cover three cells: whichever one begins with, one of its other places comes to mind.
        Assert.Equal(1, FoldingBlocksThinker.CountWrong([0b0001, 0b0110, 0b1010, 0b1110], 0b1111));
        // Here one had better begin with the last cell, which only one place can cover.
        Assert.Equal(0, FoldingBlocksThinker.CountWrong([0b0001, 0b0010, 0b0110, 0b1110], 0b1111));

        for (var mode = 1; mode <= 4; mode++)
        {
            var wrong = Enumerable.Range(1, 40)
                .Select(stage => FoldingBlocksLevelMaker.CountWrong(FoldingBlocksLevelData.Load(mode, stage)!)).ToArray();
            // The first mode only rises at its end.
            var rising = mode == 1 ? wrong[35..] : wrong;
            // Equal neighbours are allowed; only a fall from one stage to the next fails.
            Assert.Equal(rising.Order(), rising);
            // Index 35 is stage 36. It has to reach at least 2 and the highest count of the 35
            // stages before it, and the last stage has to lie above the first one of the rising
            // part.
            Assert.True(wrong[35] >= Math.Max(2, wrong[..35].Max()) && rising[^1] > rising[0], string.Join(' ', wrong));
        }
        Assert.Equal("it asks for less thought than the stage before",
            new FoldingBlocksLevelMaker().Fault(Json.Write(FoldingBlocksLevelData.Load(4, 35)!), GameMode.ELITE, 40));
    }

    [Fact]
    public void Nobody_careless_gets_far()
    {
        // Two places are the largest, and one of them is wrong. The last cell has a single one, and whoever begins there succeeds.
        Assert.Equal(2.5 / 3, FoldingBlocksBeginner.Luck([0b00001, 0b00101, 0b00010, 0b01110, 0b11010], 0b11111), 6);
        // The largest place is right, and only whoever takes any that covers the tightest cell may miss it.
        Assert.Equal(2.5 / 3, FoldingBlocksBeginner.Luck([0b0001, 0b0101, 0b1001, 0b0010, 0b1110], 0b1111), 6);

        // The same text is accepted in one mode and refused in another, so a fault belongs to the
        // place as much as to the level.
        var first = Json.Write(FoldingBlocksLevelData.Load(2, 1)!);
        Assert.Null(new FoldingBlocksLevelMaker().Fault(first, GameMode.NORMAL, 1));
        Assert.Contains("careless", new FoldingBlocksLevelMaker().Fault(first, GameMode.ELITE, 1));
    }

    /// <summary>
    /// The guide of this level is red up, then yellow left. Yellow alone leaves red's fold as the
    /// first one missing, so the order is free; red to the right isn't in the guide and silences
    /// it.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("Au", 1)]
    [InlineData("Bl", 0)]
    [InlineData("Bl Au", null)]
    [InlineData("Ar", null)]
    public void The_guide_shows_the_first_fold_that_is_missing_until_the_player_makes_another(string folds, int? color)
    {
        var level = Level(Corner);
        // A level without guide data has no step to show, and the data is only added for the
        // second model.
        Assert.Null(new FoldingBlocksGameModel(level).GuideStep);
        level.lstGuideData = [new(0, FoldDirection.UP), new(1, FoldDirection.LEFT)];
        var model = new FoldingBlocksGameModel(level);
        // A case without folds must not reach Fold, which reads two letters from each piece that
        // it splits off.
        Assert.Equal(folds.Length > 0, folds.Length > 0 && Fold(model, folds));
        Assert.Equal(color, model.GuideStep?.guideColor);
        Tip(model);
        // After the hint red is in its place, however it got there, so its step counts as done.
        // Only yellow's is left, unless the player has made it. This brings the guide back even
        // after the fold to the right.
        Assert.Equal(folds.Contains("Bl") ? null : 1, model.GuideStep?.guideColor);
    }

    /// <summary>
    /// Walks through all boards that can be reached in the stage and counts those from which it
    /// can't be solved any more. Different orders of folds often lead to the same board, which is
    /// judged and counted once.
    /// </summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 6)]
    [InlineData(3, 3)]
    public void The_guide_leads_on_as_long_as_the_stage_can_be_solved(int stage, int deadEnds)
    {
        var model = new FoldingBlocksGameModel(FoldingBlocksLevelData.Load(1, stage)!);
        var seen = new Dictionary<string, bool>();
        Assert.True(CanBeSolved());
        Assert.Equal(deadEnds, seen.Values.Count(isOpen => !isOpen));

        bool CanBeSolved()
        {
            if (model.CheckGameComplete())
                return true;
            var board = string.Join(' ', model.lstBlocksRange);
            // When the board is new, this sets isOpen to false, which is the value that the loop
            // below starts from.
            if (seen.TryGetValue(board, out var isOpen))
                return isOpen;
            foreach (var (color, direction) in from color in Enumerable.Range(0, model.lstBlocksRange.Length)
                                               from direction in Enum.GetValues<FoldDirection>()
                                               select (color, direction))
            {
                if (!model.CanFoldBlocks(color, direction, out var added))
                    continue;
                model.FoldBlocks(color, direction, added);
                // The operator doesn't stop at the first success: the call is made for each fold,
                // so that boards beyond a solution are visited and checked too. A fold only adds
                // blocks, so the search comes to an end.
                isOpen |= CanBeSolved();
                // The model is shared by all levels of the search and has to be as before when the
                // next fold is tried, and when the guide is compared below.
                model.Undo(out _, out _);
            }
            // The guide must show a step just where the board can still be solved, and report
            // itself lost just where it can't.
            Assert.Equal((isOpen, !isOpen), (model.GuideStep != null, model.IsGuideLost));
            return seen[board] = isOpen;
        }
    }

    /// <summary>
    /// Each case breaks one thing: a width that leaves yellow's block outside or is far too large,
    /// a colour without cells, a missing list, lists of different lengths, a cell that is named
    /// twice, a guide for colour 2 where there are only 0 and 1, and a guide that folds yellow over
    /// the right wall.
    /// </summary>
    [Theory]
    [InlineData("\"width\":4", "\"width\":3")]
    [InlineData("\"width\":4", "\"width\":400000000")]
    [InlineData("\"lstStartGrids\":[", "\"lstStartGrids\":[[],")]
    [InlineData("\"lstStartGrids\":[", "\"lstStartGrids\":null,\"other\":[")]
    [InlineData("\"lstTipGrids\":[", "\"lstTipGrids\":[[],")]
    [InlineData("\"lstTipGrids\":[[", "\"lstTipGrids\":[[{\"x\":0,\"y\":0},")]
    [InlineData("\"guideColor\":1", "\"guideColor\":2")]
    [InlineData("\"guideDirection\":3", "\"guideDirection\":4")]
    public void A_level_that_cannot_be_played_is_refused(string sound, string broken)
    {
        var level = Level(Corner);
        level.lstGuideData = [new(1, FoldDirection.LEFT)];
        var text = Json.Write(level);
        // The unbroken text has to be readable, or the exception below would prove nothing about
        // the change.
        Assert.Equal(2, FoldingBlocksLevelData.Read(text).lstTipGrids.Count);
        // If the text were written differently, the replacement would change nothing; this tells
        // that case apart.
        Assert.Contains(sound, text);
        Assert.Throws<FormatException>(() => FoldingBlocksLevelData.Read(text.Replace(sound, broken)));
    }

    /// <summary>
    /// The board is centred on 290: five cells of 107 are 535 wide, half of that is 267.5, and the
    /// left edge lies at 22.5.
    /// </summary>
    [Theory]
    [InlineData(5, 7, 107, 290 - 214 - 53.5f)]
    [InlineData(3, 3, 150, 290 - 150 - 75)]
    [InlineData(8, 10, 72, 290 - 252 - 36)]
    public void A_board_fills_the_room_that_there_is(int width, int height, float grid, float left)
    {
        var area = new FoldingBlocksArea(width, height);
        Assert.Equal((grid, left), (area.GridSize, area.Board.Left));
        // One and a half cells from the left is column 1. The point just below the upper edge is
        // in row height - 1, because rows count from the bottom while the screen counts from the
        // top.
        Assert.Equal(new(1, height - 1), area.CellAt(new(left + grid * 1.5f, area.Board.Top + 1)));
    }

    /// <summary>Opens a level of our own as stage 9.</summary>
    static FoldingBlocksGameModel Enter(string level)
    {
        // The regular way in sets up the stage being played, under which a success is recorded.
        // Only then is its window exchanged for one with our own level.
        LobbyUtils.JoinGame(9, GameMode.EASY, GameName.FOLDING_BLOCKS);
        HeadlessHost.Run(0.5f);
        WindowManager.Close(WindowId.FOLDING_BLOCKS_GAME);
        var model = new FoldingBlocksGameModel(Level(level));
        WindowManager.Open(WindowId.FOLDING_BLOCKS_GAME, null, model);
        HeadlessHost.Run(0.5f);
        // The window plays on this very model, so a test can read from it what a swipe has done.
        return model;
    }

    /// <summary>The middle of a block of this colour.</summary>
    static SKPoint BlockOf(FoldingBlocksGameModel model, int color)
    {
        // Only the size of the board and the cells of the colour are used, so a model that isn't
        // the one in play will do as long as that colour still has the block.
        var cell = new FoldingBlocksArea(model.levelData.width, model.levelData.height).AreaOf(model.GridsOf(color).First().gridPos);
        return Board.LocalToGlobal(new SKPoint(cell.MidX, cell.MidY));
    }

    /// <summary>Swipes a colour as <see cref="Fold"/> names it, so far and so fast that it is one step.</summary>
    static void Swipe(FoldingBlocksGameModel model, string fold, float way = 30)
    {
        var from = BlockOf(model, fold[0] - 'A');
        var step = FoldingBlocksArea.StepOf((FoldDirection)" udlr".IndexOf(fold[1]));
        App.Input.PostPress(from);
        App.Input.PostRelease(new(from.X + step.X * way, from.Y + step.Y * way));
        // Posted input is only handled when time passes. Two steps are enough for the fold to
        // reach the model, but not for its flap to lie down.
        HeadlessHost.Run(Time.Step * 2);
    }

    /// <summary>Folds every colour of the stage in play into its place that needs but a single cell.</summary>
    internal static void FoldSmallColors()
    {
        // Modes count from 0 in the enum and from 1 in the levels. The model is a fresh copy that
        // only tells where the blocks lie at the start; the swipes go to the window.
        var model = new FoldingBlocksGameModel(FoldingBlocksLevelData.Load((int)GameSltInfo.mode + 1, GameSltInfo.num)!);
        foreach (var (color, direction) in FoldingBlocksAnswer.Find(model.levelData)!)
            if (model.levelData.lstTipGrids[color].Count == 1)
                Swipe(model, $"{(char)('A' + color)}{" udlr"[(int)direction]}");
    }

    /// <summary>Makes the first fold that no solution has.</summary>
    internal static void FoldWrong()
    {
        // The copy starts empty and takes over the colours that the screen shows, so that earlier
        // folds are in the way here as well.
        var model = new FoldingBlocksGameModel(FoldingBlocksLevelData.Load((int)GameSltInfo.mode + 1, GameSltInfo.num)!);
        foreach (var (color, at) in Covered().Cast<(int, Position2)>())
            model.GridAt(at.x, at.y)!.color = color;
        // Only colours that haven't been folded yet are considered, because the single fold given
        // to CountRight describes a colour only if it is its first.
        var wrong = (from color in Enumerable.Range(0, model.levelData.lstStartGrids.Count)
                     from way in Enum.GetValues<FoldDirection>()
                     where model.GridsOf(color).Count() == model.levelData.lstStartGrids[color].Count
                         && model.CanFoldBlocks(color, way, out _)
                         && FoldingBlocksAnswer.CountRight(model.levelData, color, [new(color, way)]) == 0
                     select (color, way)).First();
        Swipe(model, $"{(char)('A' + wrong.color)}{" udlr"[(int)wrong.way]}");
    }

    /// <summary>Folds a colour of the stage in play into its place, and once too far.</summary>
    internal static void FoldTooFar()
    {
        // Takes the folds of each colour in the answer and adds one in each direction. For
        // "aabB/Aa  " red has no room left once it is in its place, but yellow can go left a
        // second time, which gives "Bl Bl".
        var level = FoldingBlocksLevelData.Load((int)GameSltInfo.mode + 1, GameSltInfo.num)!;
        var folds = from answer in FoldingBlocksAnswer.Find(level)!.GroupBy(fold => (char)('A' + fold.operationColor),
                        fold => " udlr"[(int)fold.operationDirection])
                    from further in "udlr"
                    select answer.Append(further).Select(way => $"{answer.Key}{way}").ToList();
        // Each attempt gets a new model, since Fold leaves its folds on the board. The first list
        // that can be made in full is then swiped on the screen.
        folds.First(way => Fold(new(level), string.Join(' ', way))).ForEach(fold => Swipe(new(level), fold));
    }

    /// <summary>What each colour covers on the screen.</summary>
    internal static IEnumerable<object> Covered() => Board.sheets.Children.Select(sheet => ((Graph)sheet).Content).Cast<PaperSheet>()
        .SelectMany(sheet => sheet.Cells.Select(at => (object)(sheet.Color, at)));

    /// <summary>
    /// Stage 9 is the one that Enter joins.
    /// </summary>
    static bool HasPassed => StageModel.inst.HasPassed(GameName.FOLDING_BLOCKS, GameMode.EASY, 9);

    [Fact]
    public void Swipes_as_fast_as_the_finger_can_solve_the_stage_when_the_last_flap_lies_down()
    {
        using var game = TestGame.InLobby();
        var model = Enter(Corner);
        // A way of 24 is too short to be a swipe, while the 30 that Swipe takes otherwise is
        // enough.
        Swipe(model, "Ar", way: 24);
        Assert.Empty(model.lstOperation);
        // As far across as up counts as across, and a touch folds once, however far it goes on.
        var finger = BlockOf(model, 0);
        HeadlessHost.Drag(finger, finger + new SKPoint(30, -30), finger + new SKPoint(30, -200));
        Assert.Equal([new(0, FoldDirection.RIGHT)], model.lstOperation);
        // Red lies on the lowest row and can't go down. The other two are allowed, which makes
        // three sounds of folding together with the one before.
        foreach (var fold in new[] { "Ad", "Au", "Bl" })
            Swipe(model, fold);
        Assert.Equal("AABB/AA  ", Show(model));
        // The model is full already, but the stage only counts as passed when the last flap has
        // come down.
        Assert.Equal((false, 3), (HasPassed, game.Sounds.Count("Sound/FoldingBlocks/fold".Equals)));
        HeadlessHost.Run(0.6f);
        Assert.True(HasPassed);
        // Once the stage is passed, neither a swipe nor the undo button changes the operations any
        // more.
        Swipe(model, "Au");
        HeadlessHost.Click(Frame.frmBottom.btnUndo);
        Assert.Equal(3, model.lstOperation.Count);
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.FINISH));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_leaves_while_the_solving_fold_still_turns_has_solved_the_stage()
    {
        using var game = TestGame.InLobby();
        var model = Enter(Corner);
        // Folded on the model and not by touch, so that the solving fold is the only one that
        // turns.
        Assert.True(Fold(model, "Ar Au"));
        Swipe(model, "Bl");
        Assert.False(HasPassed);
        HeadlessHost.Click(Frame.frmBottom.btnHome);
        HeadlessHost.Run(2);
        Assert.Equal((true, false), (HasPassed, WindowManager.Opened(WindowId.FINISH)));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_quits_while_the_solving_fold_still_turns_has_solved_the_stage()
    {
        // There is no using here, because the game has to be disposed of before the checks.
        var game = TestGame.InLobby();
        var model = Enter(Corner);
        Assert.True(Fold(model, "Ar Au"));
        Swipe(model, "Bl");
        // Fetched while the game still runs, so that the checks don't depend on what these static
        // members give after its end.
        var (stages, store) = (StageModel.inst, App.Store);
        App.Current.Quit();
        game.Dispose();
        Assert.True(stages.HasPassed(GameName.FOLDING_BLOCKS, GameMode.EASY, 9));
        Assert.True(store.Has(StageModel.GetGameRecordKey(GameName.FOLDING_BLOCKS)));
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData("btnUndo")]
    [InlineData("btnReset")]
    [InlineData("comAdTips")]
    public void Help_that_comes_while_the_solving_fold_still_turns_changes_nothing_and_costs_nothing(string button)
    {
        using var game = TestGame.InLobby();
        var model = Enter(Corner);
        Assert.True(Fold(model, "Ar Au"));
        Swipe(model, "Bl");
        var hints = new List<int>();
        // The listener notes the number of hints at the moment of passing. A single 0 in the list
        // shows both that the stage was passed once and that the click wasn't counted as a hint.
        Message.AddListener(MsgType.STAGE_PASS, _ => hints.Add(GamePlayMonitor.TipCount));
        HeadlessHost.Click(Frame.frmBottom.GetChild(button)!);
        Assert.Equal(("AABB/AA  ", true), (Show(model), HasPassed));
        Assert.Equal([0], hints);
        Assert.Equal((0, 0, 0), (CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount, RouletteModel.inst.tryCount));
        HeadlessHost.Run(2);
        // The click has ended the fold early; the time that passes afterwards must not finish the
        // stage a second time.
        Assert.Equal(1, game.Sounds.Count("Sound/finish".Equals));
    }

    [Fact]
    public void A_swipe_counts_while_a_hint_turns_others_back()
    {
        using var game = TestGame.InLobby();
        var model = Enter("abb/AbB/Cc ");
        // Red should go up, so this fold lies on a cell of the second colour, and the hint has to
        // turn it back.
        Swipe(model, "Ar");
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        var goingHome = Board.flap.Content;
        Assert.Equal((".BB/ABB/C. ", true), (Show(model), goingHome != null));
        Swipe(model, "Cr");
        // The new fold takes the place of the one that was going home on the flap, without waiting
        // for it.
        Assert.Equal((".BB/ABB/CC ", false), (Show(model), Board.flap.Content == goingHome));
        HeadlessHost.Run(1);
        Assert.Null(Board.flap.Content);
        // The only operation left is the third colour's. Red's was taken back, and the second
        // colour was placed by the hint.
        HeadlessHost.Click(Frame.frmBottom.btnUndo);
        Assert.Equal(".BB/ABB/C. ", Show(model));
    }

    [Fact]
    public void Undo_and_reset_need_a_fold_and_a_hint_is_paid_for_once()
    {
        using var game = TestGame.InLobby();
        var model = Enter(Corner);
        // With nothing folded both buttons do nothing, and the reset isn't counted as a try.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        HeadlessHost.Click(Frame.frmBottom.btnUndo);
        Assert.Equal(0, RouletteModel.inst.tryCount);

        Swipe(model, "Au");
        Swipe(model, "Bl");
        HeadlessHost.Press(Key.Z, KeyModifiers.Control);
        Assert.Equal("A..B/A.  ", Show(model));
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal(("...B/A.  ", 1), (Show(model), RouletteModel.inst.tryCount));
        // A swipe doesn't wait for the board to grow again.
        HeadlessHost.Run(0.15f);
        Swipe(model, "Bl");
        Assert.Equal("..BB/A.  ", Show(model));

        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        // The hint fills the last empty cells, so the stage is passed at once.
        Assert.Equal(("AABB/AA  ", 1, true), (Show(model), CharModel.inst.FreeTipCnt, HasPassed));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_colour_that_a_hint_has_placed_stays_there()
    {
        using var game = TestGame.InLobby();
        var model = Enter("abB/AcC");
        var (pinned, free) = (BlockOf(model, 0), BlockOf(model, 1));
        Assert.Equal((false, false), (HasSign(pinned), HasSign(free)));
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.Equal((true, false), (HasSign(pinned), HasSign(free)));
        // The model itself would allow this fold, as the middle column is empty. It is the board
        // that refuses to swipe a colour with a sign.
        Assert.True(model.CanFoldBlocks(0, FoldDirection.RIGHT, out _));
        Swipe(model, "Ar");
        Assert.Equal("A.B/A.C", Show(model));
    }

    /// <summary>An L needs none: it is one piece.</summary>
    [Fact]
    public void Only_a_colour_that_lies_in_several_pieces_has_signs()
    {
        using var game = TestGame.InLobby();
        // Blocks that only touch at a corner, like those of D, are separate pieces, and so are the
        // two of E with a hole between them. C has two blocks side by side and counts as one
        // piece.
        var model = Enter("A B C/AAa C/D E E/ D   ");
        Assert.Equal([false, false, false, true, true], Enumerable.Range(0, 5).Select(color => HasSign(BlockOf(model, color))));
    }

    /// <summary>Whether something is drawn on the middle of a block.</summary>
    static bool HasSign(SKPoint middle)
    {
        // The picture is 60 wide and has the middle of the block at 30, 30. The pixel to compare
        // with lies 26 further left, beside the sign but still on the paper.
        using var picture = SKBitmap.FromImage(App.Root.Capture(App.Stage.Palette, 1, SKRect.Create(middle.X - 30, middle.Y - 30, 60, 60)));
        var (sign, paper) = (picture.GetPixel(30, 30), picture.GetPixel(4, 30));
        return Math.Abs(sign.Red - paper.Red) + Math.Abs(sign.Green - paper.Green) + Math.Abs(sign.Blue - paper.Blue) > 60;
    }

    [Fact]
    public void A_colour_without_room_lifts_over_its_edge_and_falls_back()
    {
        using var game = TestGame.InLobby();
        var model = Enter(Corner);
        Swipe(model, "Bu");
        var before = Board.flap.Content;
        HeadlessHost.Run(0.25f);
        // The same flap is still turning after a quarter of a second, yet no operation has been
        // noted.
        Assert.Equal((true, 0), (before != null && Board.flap.Content == before, model.lstOperation.Count));
        HeadlessHost.Run(0.3f);
        Assert.Null(Board.flap.Content);
        Assert.Equal("...B/A.  ", Show(model));
    }

    [Fact]
    public void In_a_guided_stage_the_folds_can_be_made_in_another_order()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.FOLDING_BLOCKS);
        HeadlessHost.Run(0.5f);
        // A second model beside the one in the window, since JoinGame doesn't hand its own out.
        // Each swipe has to be repeated on it, or the next one would look for blocks in an old
        // position.
        var model = new FoldingBlocksGameModel(FoldingBlocksLevelData.Load(1, 1)!);
        var (hand, folds) = (Board.Children.OfType<UI.Common.UICommonGuideFrame>().Single(), model.levelData.lstGuideData!);
        var way = new List<SKPoint>();
        for (var i = 0; i < 200; i++)
        {
            HeadlessHost.Run(Time.Step);
            way.Add(new(hand.X, hand.Y));
        }
        // It goes from a cell to the next, where the first fold goes.
        var (step, size) = (FoldingBlocksArea.StepOf(folds[0].guideDirection), new FoldingBlocksArea(4, 5).GridSize);
        // Measured along the direction of the first fold, the hand's furthest points lie one cell
        // apart, give or take 5.
        Assert.Equal(size, way.Max(at => at.X * step.X + at.Y * step.Y) - way.Min(at => at.X * step.X + at.Y * step.Y), 5f);

        // The colours are taken in reverse. The sort is stable, so the folds within one colour
        // keep the order they need.
        foreach (var (color, direction) in folds.OrderByDescending(fold => fold.guideColor))
        {
            Assert.True(hand.Visible);
            var fold = $"{(char)('A' + color)}{" udlr"[(int)direction]}";
            Swipe(model, fold);
            Fold(model, fold);
        }
        HeadlessHost.Run(1);
        Assert.Equal((true, false), (StageModel.inst.HasPassed(GameName.FOLDING_BLOCKS, GameMode.EASY, 1), hand.Visible));
    }

    [Fact]
    public void A_wrong_fold_in_a_lesson_shows_the_way_out_in_place_of_the_next_fold()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.FOLDING_BLOCKS);
        HeadlessHost.Run(0.5f);
        var model = new FoldingBlocksGameModel(FoldingBlocksLevelData.Load(1, 1)!);
        var hand = Board.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        void Do(string fold)
        {
            Swipe(model, fold);
            // Keeps the copy in step with the window, and makes sure that the fold was allowed at
            // all.
            Assert.True(Fold(model, fold));
        }

        Do("Au");
        Do("Au");
        Assert.Equal((true, false), (hand.Visible, Frame.frmGuide2.Visible));
        // Yellow has to go down before it goes up.
        Do("Bu");
        Assert.Equal((false, true), (hand.Visible, Frame.frmGuide2.Visible));
        HeadlessHost.Click(Frame.frmBottom.btnUndo);
        Assert.Equal((true, false), (hand.Visible, Frame.frmGuide2.Visible));
        // The reset starts the lesson over, so the hand stays and the way out isn't shown again.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((true, false), (hand.Visible, Frame.frmGuide2.Visible));
        Assert.Equal(1, App.Store.Int(PrefsDef.SHOW_FOLDING_BLOCKS_ERROR_GUIDE));
        Assert.Empty(game.Complaints);
    }
}
