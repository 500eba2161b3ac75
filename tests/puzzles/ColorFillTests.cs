/*
 * Tests the colour-fill puzzle, where each colour's snake grows from its start cell until the
 * board is full. Some tests build a small board from text and drive a ColorFillModel directly;
 * Draw extends snakes and Snakes writes the outcome as text to compare. Others start a TestGame,
 * open a stage with Join and act through presses and drags, then look at ColorFillModel.inst, the
 * model that the open window plays on. The game has to be started first and the stage opened next,
 * as inst holds that stage only then. Hints run through both kinds: what they draw, what they take
 * back and what they cost.
 */
using Parlour.ColorGrid;
using Parlour.UI.ColorFill;

namespace Parlour.Tests.Puzzles;

public class ColorFillTests
{
    /// <summary>A board written as one text a row: a letter for each colour and its place in the snake, or "--" for a hole.</summary>
    static ColorFillModel Board(string[] rows, Action<LevelData>? lay = null)
    {
        // Cells are numbered row by row, so in "r0 r1 r2", "y0 y1 y2" the y0 has index 3 and place
        // 0. The place is the distance of its character from '0', so places above 9 go on with the
        // characters after '9', such as ':' for 10.
        var cells = rows.SelectMany(row => row.Split(' ')).Select((cell, i) => new Grid
        {
            idx = i, pt = cell == "--" ? 0 : cell[1] - '0',
            colorType = cell[0] switch
            {
                'r' => ColorType.RED,
                'y' => ColorType.YELLOW,
                'c' => ColorType.CYAN,
                'g' => ColorType.GREEN,
                _ => ColorType.NONE,
            },
        }).ToList();
        // The width is the number of cells divided by the rows, so all rows must be equally long.
        var level = new LevelData { maxRow = rows.Length, maxCol = cells.Count / rows.Length, lstGridData = cells };
        level.lstUnusePoint = [.. cells.Where(c => c.colorType == ColorType.NONE).Select(c => c.idx)];
        lay?.Invoke(level);
        var model = new ColorFillModel();
        // Writing the level and reading it again puts each test board through the same reader as a
        // level file, with its checks.
        model.SetLevelData(ColorFillLoadTool.Read(ColorFillLoadTool.Write(level), 1, 2));
        return model;
    }

    /// <summary>
    /// Goes on from where the snake ends now, so the way must not repeat that cell and a second
    /// call continues the first. Each step has to be allowed before it is made. With no way it
    /// changes nothing and returns the present end.
    /// </summary>
    static PointStruct Draw(ColorFillModel model, ColorType color, params int[] way)
    {
        var end = model.lstColorPoint[color][^1];
        foreach (var idx in way)
        {
            Assert.True(model.CanFill(end, idx), $"{color} can't go to {idx}");
            end = model.Append(end, idx);
        }
        return end;
    }

    /// <summary>
    /// Holes are kept under NONE and left out here. The cells stand in the order in which they were
    /// drawn.
    /// </summary>
    static string Snakes(ColorFillModel model) =>
        string.Join(' ', model.lstColorPoint.Where(s => s.Key != ColorType.NONE)
            .Select(s => $"{s.Key}:{string.Join(',', s.Value.Select(c => c.idx))}"));

    [Fact]
    public void A_lock_opens_when_all_keys_are_filled_and_an_emptied_key_cuts_what_lies_on_it()
    {
        var model = Board(["r0 r1 r2", "y0 y1 y2", "c0 c1 c2"], level => (level.lstKeys, level.lstLocks) = ([1, 8], [4]));
        Assert.False(model.CanFill(Draw(model, ColorType.RED, 1, 2), 5), "a whole snake grows no more");
        // Red has filled key 1, but key 8 is still empty, so yellow can't step from 3 onto the
        // lock.
        Assert.False(model.CanFill(model.lstGridPoint[3], 4));
        // Cyan has to come first: its end on key 8 opens lock 4, through which yellow then passes.
        Draw(model, ColorType.CYAN, 7, 8);
        Draw(model, ColorType.YELLOW, 4, 5);
        Assert.True(model.IsCompleteLevel());
        // Taking cyan back to 7 empties key 8. The lock closes again and yellow loses 4 and 5,
        // while red, which touches no lock, stays whole.
        model.CutTo(model.lstGridPoint[7]);
        Assert.Equal("RED:0,1,2 YELLOW:3 CYAN:6,7", Snakes(model));

        // A start cell on a lock can't go, but all after it does.
        model = Board(["r0 r1 r2", "y0 y1 y2", "c0 c1 c2"], level => (level.lstKeys, level.lstLocks) = ([8], [3]));
        // Yellow leaves its start on the lock before key 8 is filled: a lock bars the way in, not
        // the way out.
        Draw(model, ColorType.YELLOW, 4, 5);
        Draw(model, ColorType.CYAN, 7, 8);
        model.CutTo(model.lstGridPoint[7]);
        Assert.Equal("RED:0 YELLOW:3 CYAN:6,7", Snakes(model));
    }

    /// <summary>The snake stands in the middle of 3 × 3 cells, or comes to it: into or out of an arrow.</summary>
    [Theory]
    [InlineData(ArrowType.UP, "1357", "1")]
    [InlineData(ArrowType.DOWN, "1357", "7")]
    [InlineData(ArrowType.RIGHT, "1357", "5")]
    [InlineData(ArrowType.LEFT, "1357", "3")]
    [InlineData(ArrowType.DOWN_LEFT, "7", "3")]
    [InlineData(ArrowType.DOWN_RIGHT, "7", "5")]
    [InlineData(ArrowType.LEFT_DOWN, "3", "7")]
    [InlineData(ArrowType.LEFT_UP, "3", "1")]
    [InlineData(ArrowType.RIGHT_DOWN, "5", "7")]
    [InlineData(ArrowType.RIGHT_UP, "5", "1")]
    [InlineData(ArrowType.UP_LEFT, "1", "3")]
    [InlineData(ArrowType.UP_RIGHT, "1", "5")]
    public void An_arrow_says_where_a_snake_comes_in_and_leaves(ArrowType arrow, string from, string to)
    {
        // Cell 4 is the middle, with 1 above, 3 to the left, 5 to the right and 7 below. The arrow
        // is laid on it.
        var model = Board(["r0 r1 r2", "r5 r4 r3", "r6 r7 r8"], level => level.lstArrowList = [new() { idx = 4, dir = arrow }]);
        // Tries all four neighbours in rising order and joins those that pass, so "1357" means
        // that every side is allowed.
        string Allowed(Func<PointStruct, bool> test) => string.Concat(new[] { 1, 3, 5, 7 }.Where(i => test(model.lstGridPoint[i])));
        Assert.Equal(from, Allowed(side => model.IsArrowRight(side, model.lstGridPoint[4])));
        Assert.Equal(to, Allowed(side => model.IsArrowRight(model.lstGridPoint[4], side)));
        // The same rule must hold in real play. Red stands on 1 and so enters from above, which
        // RIGHT_UP, for one, refuses because it is entered from 5 only.
        Assert.Equal(from.Contains('1'), model.CanFill(Draw(model, ColorType.RED, 1), 4));
    }

    [Fact]
    public void A_number_is_entered_only_when_so_many_cells_still_follow()
    {
        var model = Board(["r0 r1 r2", "r5 r4 r3"], level => level.lstLimitNumList = [4]);
        // The number isn't stored but follows from the level's own snake: of its six cells only
        // cell 3 comes after cell 4, which gives 1.
        Assert.Equal(1, model.GetGridLimitNum(4));
        var start = model.lstGridPoint[0];
        // Red covers 0, 1, 2 and 5, so cell 4 is its fifth of six and leaves one, just as the
        // number asks.
        Assert.True(model.CanFill(Draw(model, ColorType.RED, 1, 2, 5), 4));
        model.CutTo(start);
        // By the short way cell 4 would be only the third, with three cells to follow instead of
        // one.
        Assert.False(model.CanFill(Draw(model, ColorType.RED, 1), 4));
    }

    [Fact]
    public void A_solution_keeps_whole_snakes_beside_a_wrong_one_and_takes_each_key_before_its_lock()
    {
        var model = Board(["c0 c1 -- r0 r1 r2", "c3 c2 -- r5 r4 r3"]);
        // Cyan is whole, though not as the level has it, and is kept. Red's 3, 4, 10 parts cell 9
        // from 5 and 11, so no end can cover both sides and red gets another way.
        Assert.Equal("c:0,6,7,1 r:3,4,5,11,10,9", Solve(model, (ColorType.CYAN, [0, 6, 7, 1]), (ColorType.RED, [3, 4, 10])));
        // From 0 the snake could also run 1, 3, 2, but that meets lock 1 before key 2. Only 0, 2,
        // 3, 1 is left, and it also has one cell after the number on 3.
        model = Board(["r0 r3", "r1 r2"], level => (level.lstKeys, level.lstLocks, level.lstLimitNumList) = ([2], [1], [3]));
        Assert.Equal("r:0,2,3,1", Solve(model, (ColorType.RED, [0])));

        // Turns each drawn snake into pairs of colour and cell in drawing order, as the search
        // takes them, and writes its answer with one small letter for each colour.
        static string Solve(ColorFillModel model, params (ColorType Color, int[] Cells)[] drawn) => string.Join(' ',
            new ColorFillSearch(model.levelData).Solve([.. drawn.SelectMany(snake => snake.Cells.Select(cell => (snake.Color, cell)))])!
                .Select(snake => $"{char.ToLower(snake.Key.ToString()[0])}:{string.Join(',', snake.Value.Select(cell => cell.idx))}"));
    }

    [Fact]
    public void Hints_draw_one_colour_more_each_time_with_keys_first_and_go_on_behind_opened_locks()
    {
        // Yellow holds a key and passes a lock, so it has to wait for cyan's key.
        var model = Board(["r0 r1 r2", "y0 y1 y2", "c0 c1 c2"], level => (level.lstKeys, level.lstLocks) = ([4, 7], [1, 5]));
        // Cyan has a key and no lock, yellow waits for cyan, and red has only a lock, so it comes
        // last.
        Assert.Equal([ColorType.CYAN, ColorType.YELLOW, ColorType.RED], model.lstTipOrder);
        Draw(model, ColorType.RED);
        model.SetTipGrid();
        Assert.Equal("RED:0 YELLOW:3 CYAN:6,7,8", Snakes(model));
        // Puts all snakes back to their starts, so that the next two hints show cyan and then
        // yellow from the beginning.
        model.SetStartPoint();
        model.SetTipGrid();
        model.SetTipGrid();
        Assert.Equal("RED:0 YELLOW:3,4,5 CYAN:6,7,8", Snakes(model));

        // Two snakes that each need the other's key: the first goes on after all have had their turn.
        model = Board(["r0 r1 r2 r3", "y0 y1 y2 y3"], level => (level.lstKeys, level.lstLocks) = ([1, 5], [2, 6]));
        // Red stops on its key at 1, because lock 2 needs yellow's key as well. The second hint
        // fills that key at 5, and yellow can run through to its end.
        model.SetTipGrid();
        model.SetTipGrid();
        Assert.Equal("RED:0,1 YELLOW:4,5,6,7", Snakes(model));
        // Both keys are filled by now, so red's second turn takes it through lock 2 to the end.
        model.SetTipGrid();
        Assert.True(model.IsCompleteLevel());

        // On the player's own way it is the other snake that fills the key.
        model = Board(["r1 r0 y2", "r2 y0 y1"], level => (level.lstKeys, level.lstLocks) = ([2], [0]));
        Draw(model, ColorType.YELLOW, 3);
        // In the level itself yellow fills key 2 and red crosses lock 0. This solution swaps the
        // two, so red has to be hinted first; an order taken from the level would pick yellow.
        model.Solution = Board(["y2 r0 r1", "y1 y0 r2"]).lstColorPointTip;
        model.SetTipGrid();
        Assert.Equal("RED:1,2,5 YELLOW:4,3", Snakes(model));
    }

    [Theory]
    [InlineData("arrow", """[{\"idx\":0,\"dir\":12}]""")]
    [InlineData("lstGuide", """[{\"guideColor\":9,\"guideTranslation\":\"tzhiying1\"}]""")]
    public void A_level_with_an_unknown_arrow_or_a_guide_for_no_snake_is_refused(string key, string value)
    {
        // The lists are JSON texts within the JSON, hence the escaped quotes. The single cell has
        // colour 8, so a guide for colour 9 finds no snake.
        var text = $$"""{"maxCol":"1","maxRow":"1","gridData":"[{\"idx\":0,\"colorType\":8,\"pt\":0}]","{{key}}":"{{value}}"}""";
        Assert.Throws<FormatException>(() => ColorFillLoadTool.Read(text, 1, 1));
    }

    /// <summary>
    /// Needs a running TestGame. The second that passes lets the window open before its content is
    /// fetched.
    /// </summary>
    static UIColorFillFrame Join(int stage, GameMode mode)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.COLOR_FILL);
        HeadlessHost.Run(1);
        return (UIColorFillFrame)WindowManager.Get(WindowId.COLORFILL_MAIN)!.ContentPane!;
    }

    /// <summary>
    /// A cell is 140 on each side: column 2 in row 1 has its middle at (350, 210) within the grid,
    /// which is then turned into a point of the whole screen.
    /// </summary>
    static SKPoint At(UIColorFillFrame pane, PointStruct cell) =>
        pane.frmPlay.ListGrid.LocalToGlobal(new SKPoint((cell.col + 0.5f) * 140, (cell.row + 0.5f) * 140));

    /// <summary>
    /// Passes through the middle of each cell in turn. A single cell makes a mere press, which cuts
    /// the snake back to that cell.
    /// </summary>
    static void Drag(UIColorFillFrame pane, IEnumerable<PointStruct> way)
    {
        HeadlessHost.Drag([.. way.Select(cell => At(pane, cell))]);
        HeadlessHost.Run(0.3f);
    }

    [Fact]
    public void The_hand_leads_through_the_first_stage_and_its_finish_leads_on()
    {
        using var game = TestGame.InLobby();
        var pane = Join(1, GameMode.EASY);
        var model = ColorFillModel.inst;
        var (red, yellow, cyan) = (model.lstColorPointTip[ColorType.RED], model.lstColorPointTip[ColorType.YELLOW],
            model.lstColorPointTip[ColorType.CYAN]);

        // It shows red first, but any order will do.
        Drag(pane, yellow);
        Assert.Equal((true, true), (model.IsColorComplete(ColorType.YELLOW), pane.frmPlay.hand.Visible));
        // Red is drawn to its end and then back to its third cell without letting go, so going
        // back over a snake has to shorten it to three.
        Drag(pane, [.. red, red[2]]);
        Assert.Equal(3, model.lstColorPoint[ColorType.RED].Count);

        // Where the player goes another way the hand goes too, until that is taken back.
        Drag(pane, [cyan[0], cyan[1], model.lstGridPointTip[14]]);
        Assert.False(pane.frmPlay.hand.Visible);
        // Pressing the start takes back cyan's wrong turn, and with it the reason for hiding the
        // hand.
        Drag(pane, [cyan[0]]);
        Assert.True(pane.frmPlay.hand.Visible);
        // Sets out from the third cell, where red was left, and so goes on with the snake instead
        // of starting anew.
        Drag(pane, red.Skip(2));
        Drag(pane, cyan);
        Assert.True(model.IsCompleteLevel());
        Assert.False(pane.frmPlay.hand.Visible);
        HeadlessHost.Click("frmTopArea.btnMenu");
        // The stage is already won, so the menu must stay shut while the finish is on its way. The
        // pass is counted by now, before the finish window is used.
        Assert.False(WindowManager.Opened(WindowId.MENU));
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.COLOR_FILL, GameMode.EASY));
        HeadlessHost.Run(4);
        HeadlessHost.Click(WindowManager.Get(WindowId.FINISH)!.ContentPane!.Find("frmContent.frmBottom.btnNextStage")!);
        HeadlessHost.Run(1);
        Assert.True(WindowManager.Opened(WindowId.COLORFILL_MAIN));
        // The model fetched at the beginning now shows stage 2, so the next stage is loaded into
        // the same object.
        Assert.Equal(2, model.levelData.stage);
        Assert.Empty(game.Complaints);
    }

    /// <summary>The whole stroke falls into one frame, the second time while the snake is still being taken back to its start.</summary>
    [Fact]
    public void A_snake_takes_the_way_of_the_quickest_hand()
    {
        using var game = TestGame.InLobby();
        var pane = Join(12, GameMode.EASY);
        var model = ColorFillModel.inst;
        // The longest snake of the stage gives the most moves to lose.
        var way = model.lstColorPointTip.Values.MaxBy(snake => snake.Count)!;

        for (var stroke = 0; stroke < 2; stroke++)
        {
            // Only the press gets a frame of its own. The moves and the release are all posted
            // before time runs again, so the game must take every point and not just the last.
            App.Input.PostPress(At(pane, way[0]));
            HeadlessHost.Run(Time.Step);
            way.ForEach(cell => App.Input.PostMove(At(pane, cell)));
            App.Input.PostRelease(At(pane, way[^1]));
            HeadlessHost.Run(1);
            Assert.Equal(way.Select(cell => cell.idx), model.lstColorPoint[way[0].colorType].Select(cell => cell.idx));
        }

        // Between the discs of both ends the light line has no gaps.
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        // Leaves out the first and last cell, whose discs would add other colours to the samples.
        var middles = way[1..^1].ConvertAll(cell => At(pane, cell));
        // Takes 40 points between the middles of each two neighbouring cells. They must all have
        // one colour, and that must differ from a point 18 to the side and down, or a board with
        // no line at all would pass.
        var line = from step in middles.Zip(middles.Skip(1))
                   from i in Enumerable.Range(0, 40)
                   select Seen(step.First, step.Second, i / 40f);
        Assert.NotEqual(Assert.Single(line.ToHashSet()), picture.GetPixel((int)middles[0].X + 18, (int)middles[0].Y + 18));

        SKColor Seen(SKPoint from, SKPoint to, float part) =>
            picture.GetPixel((int)float.Lerp(from.X, to.X, part), (int)float.Lerp(from.Y, to.Y, part));
    }

    [Fact]
    public void After_a_rest_behind_the_menu_the_next_snake_to_finish_lights_up()
    {
        using var game = TestGame.InLobby();
        var pane = Join(12, GameMode.EASY);
        // The first cell of the snake that comes first in the hint order. Its index also finds its
        // child in the grid.
        var next = ColorFillModel.inst.lstColorPoint[ColorFillModel.inst.lstTipOrder[0]][0];
        bool Glows() => ((UIColorGridRender)pane.frmPlay.ListGrid.GetChildAt(next.idx)).tBlink.Playing;
        // Closing the menu right after the stage has opened must not light anything. The same
        // message after three seconds must, so it is the time passed that counts.
        Message.Send(MsgType.MENU_CLOSE);
        Assert.False(Glows());
        HeadlessHost.Run(3);
        Message.Send(MsgType.MENU_CLOSE);
        Assert.True(Glows());
    }

    [Fact]
    public void A_reset_or_a_hint_in_the_middle_of_a_cut_leaves_a_whole_board()
    {
        using var game = TestGame.InLobby();
        var pane = Join(12, GameMode.EASY);
        var model = ColorFillModel.inst;
        var first = model.lstTipOrder[0];

        // The reset comes first and leaves its snake at the start, so the round with the hint can
        // draw it again.
        foreach (var button in new Component[] { pane.bottomAreaFrame.btnReset, pane.bottomAreaFrame.comAdTips })
        {
            Drag(pane, model.lstColorPointTip[first]);
            HeadlessHost.Run(1);
            Assert.True(model.IsColorComplete(first));
            // The press on the start begins the cut, and the button follows with no time given for
            // it to end. A reset must then leave the snake undone, a hint must leave it whole.
            HeadlessHost.Click(pane.frmPlay.ListGrid.GetChildAt(model.lstColorPoint[first][0].idx));
            HeadlessHost.Click(button);
            HeadlessHost.Run(1.5f);
            Assert.Equal(button == pane.bottomAreaFrame.comAdTips, model.IsColorComplete(first));
        }

        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_hint_shows_more_than_the_player_has_drawn()
    {
        using var game = TestGame.InLobby();
        var pane = Join(12, GameMode.EASY);
        var model = ColorFillModel.inst;
        Drag(pane, model.lstColorPointTip[model.lstTipOrder[0]]);
        HeadlessHost.Click(pane.bottomAreaFrame.comAdTips);
        // The player had the first snake already, so a hint that merely told it again would be
        // wasted.
        Assert.True(model.IsColorComplete(model.lstTipOrder[0]) && model.IsColorComplete(model.lstTipOrder[1]));
        // FreeTipCnt counts the free hints used, not those left.
        Assert.Equal(1, CharModel.inst.FreeTipCnt);
    }

    /// <summary>Whoever has no coins left stays out of the shop, too.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(GlobalData.GAME_TIPS_COST * 2)]
    public void What_a_hint_has_drawn_comes_back_for_nothing_and_the_next_one_buys(int gold)
    {
        using var game = TestGame.InLobby();
        var pane = Join(30, GameMode.EASY);
        var (model, ways) = (ColorFillModel.inst, ColorFillModel.inst.lstColorPointTip);
        var order = model.lstTipOrder;
        Drag(pane, ways[order[0]]);
        // The player has drawn the first snake, so these two hints tell the second and the third.
        Hint();
        Hint();
        // Emptying the purse first makes the gold exact whatever a new player starts with. The
        // third free hint is then used up, so from here only a hint already had can be free.
        CharModel.inst.UseGold(CharModel.inst.gold);
        CharModel.inst.AddGold(gold);
        CharModel.inst.CostFreeTipOnce();

        // Cuts the second snake back to its start, which the next hint has to restore without pay.
        HeadlessHost.Click(At(pane, ways[order[1]][0]));
        AssertFree(order[0], order[1], order[2]);
        // The first one was the player's own work, which nobody buys.
        HeadlessHost.Click(pane.bottomAreaFrame.btnReset);
        AssertFree(order[0], order[1], order[2]);
        Hint();
        // Without coins the purchase window opens and the fourth snake stays undone. With coins
        // for two hints one price is left, and the snake is drawn.
        Assert.Equal((gold == 0, Math.Max(0, gold - GlobalData.GAME_TIPS_COST), gold > 0),
            (WindowManager.Opened(WindowId.PURCHASE), CharModel.inst.gold, model.IsColorComplete(order[3])));

        void Hint()
        {
            HeadlessHost.Run(1);
            HeadlessHost.Click(pane.bottomAreaFrame.comAdTips);
            HeadlessHost.Run(1);
        }

        // Fewer snakes than expected must be whole beforehand, or the hint would prove nothing.
        // One press then brings back all that are missing, and exactly those. It still counts as a
        // hint, but neither gold nor free hints change.
        void AssertFree(params ColorType[] whole)
        {
            var hints = GamePlayMonitor.TipCount;
            HeadlessHost.Run(1);
            Assert.True(order.Count(model.IsColorComplete) < whole.Length);
            Hint();
            Assert.Equal(whole, order.Where(model.IsColorComplete));
            Assert.Equal((gold, 3, hints + 1), (CharModel.inst.gold, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
        }
    }

    /// <summary>The player has left its hand's way by then.</summary>
    [Fact]
    public void What_a_hint_has_told_in_the_lesson_comes_back_and_the_next_one_tells_more_for_nothing_too()
    {
        // With the free hints used up and no gold, only the lesson itself can make these hints
        // free.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT));
        CharModel.inst.UseGold(CharModel.inst.gold);
        var pane = Join(1, GameMode.EASY);
        var (model, ways) = (ColorFillModel.inst, ColorFillModel.inst.lstColorPointTip);
        var (first, last) = (model.lstTipOrder[0], model.lstTipOrder[^1]);
        Hint();
        HeadlessHost.Click(At(pane, ways[first][0]));
        HeadlessHost.Run(0.5f);
        var end = ways[last][0];
        // Takes a neighbour of the last snake's start that the snake may enter but that isn't the
        // next cell of its solution, and so leaves the hand's way.
        Drag(pane, [end, model.lstGridPoint[new Cells(model.levelData.maxCol, model.levelData.maxRow).Around(end.idx)
            .First(cell => cell != ways[last][1].idx && model.CanFill(model.lstColorPoint[last][0], cell))]]);
        Assert.Equal((false, "free"), (model.IsColorComplete(first), pane.bottomAreaFrame.comAdTips.ctrlState.SelectedPage));
        Hint();
        // The first press only brings back what was told before. The one after it tells a second
        // snake.
        Assert.Equal([first], model.lstTipOrder.Where(model.IsColorComplete));
        Hint();
        Assert.Equal((2, false), (model.lstTipOrder.Count(model.IsColorComplete), WindowManager.Opened(WindowId.PURCHASE)));

        void Hint()
        {
            HeadlessHost.Click(pane.bottomAreaFrame.comAdTips);
            HeadlessHost.Run(1);
        }
    }

    /// <summary>
    /// Red was paid for: as the level has it or, after a beginning of one's own, as it runs there. What is wrong elsewhere stays, since
    /// telling that would be another hint.
    /// </summary>
    [Theory]
    [InlineData(new int[0], new int[0], "RED:16,15,10,5,0,1,2,3,4 BLACK:6 CYAN:18 YELLOW:20")]
    [InlineData(new int[0], new[] { 6, 1 }, "RED:16,15,10,5,0,1,2,3,4 BLACK:6 CYAN:18 YELLOW:20")]
    [InlineData(new int[0], new[] { 18, 19 }, "RED:16,15,10,5,0,1,2,3,4 BLACK:6 CYAN:18,19 YELLOW:20")]
    [InlineData(new[] { 16, 21 }, new int[0], "RED:16,21,22,23,24,19,14,9,4 BLACK:6 CYAN:18 YELLOW:20")]
    [InlineData(new[] { 16, 21 }, new[] { 18, 23 }, "RED:16,21,22,23,24,19,14,9,4 BLACK:6 CYAN:18 YELLOW:20")]
    public void After_a_reset_what_was_paid_for_comes_back_whatever_lies_in_its_place(int[] before, int[] after, string snakes)
    {
        // No free hint is left and the gold pays for just one, so a second charge would show as an
        // open purchase window.
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
            store.Set(PrefsDef.GOLD, GlobalData.GAME_TIPS_COST);
        });
        var pane = Join(24, GameMode.EASY);
        // The first press buys red, by the level's way or along the player's beginning over 21.
        // After the reset the second press has to bring back that same way.
        Play(before);
        HeadlessHost.Click(pane.bottomAreaFrame.btnReset);
        // The board is five wide. A black step to 1 lies on red's way and is cut back to 6, while
        // cyan's step to 19 lies beside it and stays. Where red runs along the bottom, cyan's step
        // to 23 is the one that goes.
        Play(after);
        Assert.Equal((snakes, 0, 2), (Snakes(ColorFillModel.inst), CharModel.inst.gold, GamePlayMonitor.TipCount));
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));

        void Play(int[] way)
        {
            // An empty way means the hint alone is pressed.
            if (way.Length > 0)
                Drag(pane, way.Select(cell => ColorFillModel.inst.lstGridPoint[cell]));
            HeadlessHost.Click(pane.bottomAreaFrame.comAdTips);
            HeadlessHost.Run(1);
        }
    }

    [Fact]
    public void A_snake_that_is_cut_while_a_hint_is_looked_for_stays_cut()
    {
        using var game = TestGame.InLobby();
        var pane = Join(24, GameMode.EASY);
        var cells = ColorFillModel.inst.lstGridPoint;
        // Cell 21 is off the level's own way for red, so the hint has to find a solution that goes
        // on from here.
        Drag(pane, new[] { 16, 21 }.Select(cell => cells[cell]));
        Drag(pane, new[] { 6, 7, 8 }.Select(cell => cells[cell]));
        // Fires the button directly, so that the press on black's start comes while the solution
        // is still sought. Black must then stay at 6 and not return to the 7 and 8 it had when the
        // hint was asked for.
        pane.bottomAreaFrame.comAdTips.FireClick();
        HeadlessHost.Click(At(pane, cells[6]));
        HeadlessHost.Run(1);
        Assert.Equal("RED:16,21,22,23,24,19,14,9,4 BLACK:6 CYAN:18 YELLOW:20", Snakes(ColorFillModel.inst));
    }

    [Fact]
    public void While_a_long_snake_grows_a_press_buys_nothing()
    {
        using var game = TestGame.InLobby();
        // Makes three rows of twenty cells. The places run from '0' to 'C', which Board reads as 0
        // to 19.
        var rows = "ryc".Select(color => string.Join(' ', Enumerable.Range('0', 20).Select(place => $"{color}{(char)place}")));
        WindowManager.Open(WindowId.COLORFILL_MAIN, null, Board([.. rows]).levelData);
        HeadlessHost.Run(1);
        var button = ((UIColorFillFrame)GamePlayMonitor.PlayWindow!.ContentPane!).bottomAreaFrame.comAdTips;
        // The presses are half a second apart. The second falls within the growth of the first
        // snake and costs nothing, the third counts again, and the button stays enabled
        // throughout.
        foreach (var hints in new[] { 1, 1, 2 })
        {
            HeadlessHost.Click(button);
            Assert.Equal((hints, true), (CharModel.inst.FreeTipCnt, button.Enabled));
            HeadlessHost.Run(0.5f);
        }
    }

    [Fact]
    public void Hints_alone_solve_a_stage_with_keys_and_locks()
    {
        using var game = TestGame.InLobby();
        Join(20, GameMode.NORMAL);
        // The limit ends the loop should the hints stop making progress; the count of passed
        // stages then shows the failure.
        for (var hints = 0; !ColorFillModel.inst.IsCompleteLevel() && hints < 12; hints++)
        {
            Message.Send(MsgType.FREE_USE_TIP);
            HeadlessHost.Run(1);
        }
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.COLOR_FILL, GameMode.NORMAL));
    }

    /// <summary>Whoever buys a late mode hasn't seen the others.</summary>
    [Fact]
    public void Each_mode_explains_what_its_boards_have()
    {
        using var game = TestGame.InLobby();
        for (var mode = GameMode.NORMAL; mode <= GameMode.ELITE2; mode++)
        {
            // Begins anew for each mode, so each has to explain a rule even if an earlier mode has
            // done so.
            var known = new HashSet<string>();
            // known.Add is true only the first time a rule appears, so only those stages are
            // opened, and their task text must name the rule.
            for (var stage = 1; stage <= 40; stage++)
                foreach (var rule in Rules(ColorFillLoadTool.LoadLevelData((int)mode + 1, stage, GameName.COLOR_FILL)!).Where(known.Add))
                    Assert.Contains(rule, Join(stage, mode).frmPlay.txtTask.Text);
        }

        // Reads the rules from the level data and not from the window, so the text is checked
        // against what the board really has. A missing list counts like an empty one.
        static IEnumerable<string> Rules(LevelData level)
        {
            if (level.lstLocks is { Count: > 0 })
                yield return "Cover every key to open the locks";
            if (level.lstArrowList is { Count: > 0 })
                yield return "Follow every arrow that you cross";
            if (level.lstLimitNumList is { Count: > 0 })
                yield return "Counters must match the ringed numbers they reach";
        }
    }

    [Theory]
    [InlineData(ArrowType.RIGHT, null)]
    [InlineData(ArrowType.UP, "the hints don't solve it")]
    public void A_level_whose_arrow_bars_its_own_snake_is_no_good(ArrowType arrow, string? fault)
    {
        // The snake runs straight from 0 to 2. RIGHT on the middle cell points along it, while UP
        // points off the board and leaves no way on.
        var level = Board(["r0 r1 r2"], level => level.lstArrowList = [new() { idx = 1, dir = arrow }]).levelData;
        Assert.Equal(fault, new ColorFillLevelMaker().Fault(ColorFillLoadTool.Write(level), GameMode.HARD, 1));
    }

    [Fact]
    public void A_hint_leaves_all_snakes_that_lie_out_of_its_way()
    {
        var model = Board(["r0 r1 r2", "y0 y1 y2", "c0 c1 c2"]);
        // Yellow turns up onto cell 1, which red needs, while cyan is finished out of the way.
        Draw(model, ColorType.YELLOW, 4, 1);
        Draw(model, ColorType.CYAN, 7, 8);
        // Red takes cell 1 back, and yellow loses only that, keeping 4. The second hint then has
        // just yellow to finish.
        model.SetTipGrid();
        Assert.Equal("RED:0,1,2 YELLOW:3,4 CYAN:6,7,8", Snakes(model));
        model.SetTipGrid();
        Assert.True(model.IsCompleteLevel());
    }

    [Fact]
    public void A_hint_takes_back_a_snake_that_bars_the_solution_and_keeps_what_lies_right_behind_its_key()
    {
        // Yellow has filled cyan's key, and red has gone on through the lock.
        var model = Board(["r0 r1 r2", "y0 y1 y2", "c0 c1 c2"], level => (level.lstKeys, level.lstLocks) = ([7], [1]));
        Draw(model, ColorType.YELLOW, 4, 7);
        Draw(model, ColorType.RED, 1);
        // Cyan takes its key at 7 from yellow and fills it again itself, so lock 1 counts as open
        // in the end and red may stay on it.
        model.SetTipGrid();
        Assert.Equal("RED:0,1 YELLOW:3,4 CYAN:6,7,8", Snakes(model));

        // It has filled the keys of two: one alone would close the lock again.
        model = Board(["r0 r1 r2 r3", "y0 y1 y2 y3", "c0 c1 c2 c3", "g0 g1 g2 g3"],
            level => (level.lstKeys, level.lstLocks) = ([9, 13], [1]));
        Draw(model, ColorType.YELLOW, 5, 9, 13);
        Draw(model, ColorType.RED, 1);
        // Cutting yellow at 9 empties key 13 as well. The one hint therefore draws both cyan and
        // green, or red would lose its place on the lock.
        model.SetTipGrid();
        Assert.Equal("RED:0,1 YELLOW:4,5 CYAN:8,9,10,11 GREEN:12,13,14,15", Snakes(model));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_ends_the_motion_in_which_a_hint_takes_a_snake_back(bool isReset)
    {
        using var game = TestGame.InLobby();
        WindowManager.Open(WindowId.COLORFILL_MAIN, null,
            Board(["r0 r1 r2 r3 r4 r5 r6 r7", "y0 y1 y2 y3 y4 y5 y6 y7", "c0 c1 c2 c3 c4 c5 c6 c7"]).levelData);
        HeadlessHost.Run(1);
        var (pane, model) = ((UIColorFillFrame)GamePlayMonitor.PlayWindow!.ContentPane!, ColorFillModel.inst);
        // Yellow goes down from 9 to 17 and along the bottom row, barring cyan, which has only its
        // start at 16.
        Drag(pane, new[] { 8, 9, 17, 18, 19, 20, 21, 22 }.Select(cell => model.lstGridPoint[cell]));
        HeadlessHost.Click(pane.bottomAreaFrame.comAdTips);
        // The model has its final state at once, while the picture lags behind: 17 still looks
        // painted, unlike 23, which nobody has touched.
        Assert.Equal("RED:0,1,2,3,4,5,6,7 YELLOW:8,9 CYAN:16", Snakes(model));
        Assert.NotEqual(ColorOf(23), ColorOf(17));

        HeadlessHost.Click(isReset ? pane.bottomAreaFrame.btnReset : pane.frmPlay.ListGrid.GetChildAt(23));
        // A press on a cell has to end the motion at once, so no time is given. A reset has a
        // motion of its own and gets time for it.
        HeadlessHost.Run(isReset ? 1.5f : 0);
        Assert.Equal(ColorOf(23), ColorOf(17));
        // Cyan must be able to run over the cells just freed, so nothing of yellow may be left in
        // them.
        Drag(pane, model.lstColorPointTip[ColorType.CYAN]);
        Assert.True(model.IsColorComplete(ColorType.CYAN));

        // Compares what is seen, not what the model holds. Taking the same spot in each cell, 20
        // below the middle, makes the colours comparable.
        SKColor ColorOf(int cell)
        {
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
            var middle = At(pane, model.lstGridPoint[cell]);
            return picture.GetPixel((int)middle.X, (int)middle.Y + 20);
        }
    }

    /// <summary>The cells still fade out and in, or the last snake is still on its way back.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_stroke_counts_that_begins_within_a_motion(bool isReset)
    {
        using var game = TestGame.InLobby();
        var pane = Join(12, GameMode.EASY);
        var model = ColorFillModel.inst;
        var (first, second) = (model.lstColorPointTip[model.lstTipOrder[0]], model.lstColorPointTip[model.lstTipOrder[1]]);
        Drag(pane, first);
        // Sets going either the fading of the whole board or the way back of the first snake. The
        // stroke follows with no time between.
        HeadlessHost.Click(isReset ? pane.bottomAreaFrame.btnReset : pane.frmPlay.ListGrid.GetChildAt(first[0].idx));
        HeadlessHost.Drag([.. second.Select(cell => At(pane, cell))]);
        // The second snake counts as soon as the stroke ends, and the motion still under way must
        // not bring back more than the start of the first.
        Assert.True(model.IsColorComplete(model.lstTipOrder[1]));
        Assert.Single(model.lstColorPoint[model.lstTipOrder[0]]);
    }
}
