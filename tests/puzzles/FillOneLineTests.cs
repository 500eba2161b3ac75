/*
 * Checks the one-line puzzle from its rules up to the finger on the screen. Small boards from
 * Board go straight to the model, the hint search and the level reader; levels that ship with the
 * game are loaded, graded and compared; the rest is played through windows that Enter or JoinGame
 * opens. Those plays need a TestGame before a stage is opened, and they read the outcome from the
 * shared FillOneLineModel.inst. Posted input and motion need HeadlessHost.Run to pass time, so the
 * lengths of the waits matter: some let a motion end, others stop in the middle of it.
 */
using Parlour.ColorGrid;
using Parlour.UI.FillOneLine;

namespace Parlour.Tests.Puzzles;

public class FillOneLineTests
{
    /// <summary>
    /// The order of way is the solution: a cell's place in it becomes its pt, and cells that way
    /// leaves out become holes. Board(3, 2, 0, 1, 2, 5, 4, 3) thus gives cell 5 the pt 3 and has no
    /// hole.
    /// </summary>
    static FillOneLineModel Board(int columns, int rows, params int[] way)
    {
        // IndexOf gives -1 for a hole, which Max lifts to 0, so a hole has the same pt as the
        // start and only colorType tells them apart.
        var cells = Enumerable.Range(0, columns * rows).Select(i => new Grid
        {
            idx = i, colorType = way.Contains(i) ? ColorType.BLACK : ColorType.NONE, pt = Math.Max(0, Array.IndexOf(way, i)),
        }).ToList();
        var level = new LevelData
        {
            level = 1, stage = 2, maxCol = columns, maxRow = rows, lstGridData = cells,
            lstUnusePoint = [.. cells.Where(c => c.colorType == ColorType.NONE).Select(c => c.idx)]
        };
        var model = new FillOneLineModel();
        // The level goes through its text form and back, so a board made here has to pass the
        // reader's checks like a stored one.
        model.SetLevelData(ColorFillLoadTool.Read(ColorFillLoadTool.Write(level), 1, 2));
        return model;
    }

    /// <summary>
    /// Opens an easy stage as the lobby does and lets its entry pass before the play frame is
    /// handed out.
    /// </summary>
    static UIFillOneLinePlayFrame Enter(int stage)
    {
        LobbyUtils.JoinGame(stage, GameMode.EASY, GameName.FILL_ONE_LINE);
        HeadlessHost.Run(1);
        return ((UIFillOneLineFrame)WindowManager.Get(WindowId.FILL_ONE_LINE)!.ContentPane!).frmPlay;
    }

    [Theory]
    [InlineData(40, 10, 1)]
    [InlineData(10, 40, 3)]
    public void A_diagonal_is_reached_through_the_cell_that_the_finger_is_nearer_to(float x, float y, int first)
    {
        // Cell 4 touches cell 0 only at a corner, so the line has to go by 1 on the right or by 3
        // below. With x = 40 and y = 10 the finger is further to the right, which gives 1; swapped
        // values give 3. Extend returns that first step, not the cell aimed at.
        var model = Board(3, 3, 0, 1, 2, 5, 4, 3, 6, 7, 8);
        var start = model.lstGridPoint[0];
        // CanFill does not ask for neighbours: it holds for the diagonal cell too, and finding the
        // way there is left to Extend.
        Assert.True(model.CanFill(start, 4));
        Assert.Equal(first, model.Extend(start, model.lstGridPoint[4], x, y)!.idx);
    }

    [Fact]
    public void Any_line_that_fills_the_board_solves_it_and_a_full_one_grows_no_more()
    {
        // The line drawn below is 0, 3, 4, 1, 2, 5, not the board's own 0, 1, 2, 5, 4, 3.
        // Completion therefore has to depend on the cells covered and not on their pt.
        var model = Board(3, 2, 0, 1, 2, 5, 4, 3);
        var end = model.lstGridPoint[0];
        foreach (var idx in new[] { 3, 4, 1, 2, 5 })
        {
            Assert.False(model.IsCompleteLevel());
            end = model.Append(end, idx);
        }
        Assert.True(model.IsCompleteLevel());
        // Cutting keeps the cell that is named: 0, 3, 4 stay while 1, 2 and 5 go. The new end must
        // lose its nextPoint as well, or the chain would still lead into cells that are no longer
        // in the list.
        model.CutTo(model.lstGridPoint[4]);
        Assert.Equal([0, 3, 4], model.lstColorPoint[ColorType.BLACK].Select(c => c.idx));
        Assert.Null(model.lstGridPoint[4].nextPoint);
    }

    [Fact]
    public void After_a_blind_alley_hints_go_on_with_the_line_that_they_had_shown()
    {
        int[] way = [0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11];
        // The way serves twice, as the level's solution and as the line that hints have shown so
        // far.
        IReadOnlyList<int> Solve(params int[] drawn) => new FillOneLineSearch(Board(4, 3, way).levelData, way).Solve(drawn, way);
        // After 6, 10 and 9 cell 11 can still be entered from neither side, as 7 and 10 are used
        // up. The search goes back to 0, 1, 2, 3, 7, 6, which the shown way shares, and returns
        // that very list and not an equal copy.
        Assert.Same(way, Solve(0, 1, 2, 3, 7, 6, 10, 9));
        // One's own line counts where it leads to the end as well.
        Assert.Equal([0, 1, 2, 6], Solve(0, 1, 2, 6, 10).Take(4));
    }

    /// <summary>
    /// A board of two cells is refused with no cells at all, with places that jump from 0 to 2, and
    /// with a second cell of another colour type that repeats place 0.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("""{"idx":0,"colorType":0,"pt":0},{"idx":1,"colorType":0,"pt":2}""")]
    [InlineData("""{"idx":0,"colorType":0,"pt":0},{"idx":1,"colorType":10,"pt":0}""")]
    public void A_board_that_breaks_its_own_rules_is_refused(string cells)
    {
        // The grid is a JSON text inside a JSON text, so the quotes of the cells have to be
        // escaped once more before they go in.
        var text = $$"""{"maxCol":"2","maxRow":"1","gridData":"[{{cells.Replace("\"", "\\\"")}}]"}""";
        Assert.Throws<FormatException>(() => ColorFillLoadTool.Read(text, 1, 1));
    }

    [Fact]
    public void No_board_comes_twice_turned_mirrored_or_with_another_start()
    {
        // Form is given nothing but the size and the holes. Two boards with equal holes and
        // different starts therefore count as one, and five modes of 40 stages must still yield
        // 200 different forms.
        var boards = from mode in Enumerable.Range(1, 5)
                     from stage in Enumerable.Range(1, 40)
                     let level = ColorFillLoadTool.LoadLevelData(mode, stage, GameName.FILL_ONE_LINE)
                     select new Cells(level.maxCol, level.maxRow).Form(cell => level.lstGridData[cell].colorType == ColorType.NONE);
        Assert.Equal(200, boards.Distinct().Count());
        // Other games have no such boards, though their files may have the same names.
        Assert.Null(ColorFillLoadTool.LoadLevelData(1, 1, GameName.FLOW));
    }

    /// <summary>Whoever cuts the free cells in two would fill only half and three quarters of the first two.</summary>
    [Theory]
    [InlineData(4, new[] { 2, 3, 4 }, 7, 1)]
    [InlineData(5, new[] { 0 }, 6, 1)]
    [InlineData(5, new[] { 0, 1, 3 }, 18, 0.25)]
    public void A_beginner_goes_straight_on_turns_or_chooses_at_random_whichever_helps_most(int rows, int[] holes, int start, double luck)
    {
        // Boards here are four cells wide, and the holes are taken out of the full range of cells.
        var cells = new Cells(4, rows);
        // Luck is a share of plays: 1 means that the beginner surely fills the board from this
        // start, 0.25 that one play in four does. It is computed in floating point, hence nine
        // decimals.
        Assert.Equal(luck, new FillOneLineBeginner(new(cells, Enumerable.Range(0, cells.Count).Except(holes))).Luck(start), 9);
    }

    /// <summary>
    /// Into the lower right corner of the first leads a way that ends after two cells, and half of the orders take it. The second asks for
    /// the same whichever way one prefers.
    /// </summary>
    [Theory]
    [InlineData(3, new[] { 1, 8 }, 11, 1, true)]
    [InlineData(4, new[] { 0, 1, 3 }, 10, 6, false)]
    public void Who_takes_back_counts_what_was_in_vain_with_every_order_of_directions(int rows, int[] holes, int start, double vain,
        bool luck)
    {
        // Vain is a mean over the orders of directions: two cells lost in half of them make 1.
        // HangsOnLuck does not follow from its size, since the board that costs 6 whatever one
        // prefers counts as free of luck, while the one that costs 1 does not.
        var thinker = Thinker(rows, holes, start);
        Assert.Equal((vain, luck), (thinker.Vain, thinker.HangsOnLuck));
    }

    /// <summary>A zigzag fills a bare board from its corner. In the second one only who counts the ways on gets through.</summary>
    [Theory]
    [InlineData(5, new int[0], 0, true)]
    [InlineData(5, new[] { 5, 14 }, 4, false)]
    public void Who_goes_straight_on_or_along_a_wall_fills_some_boards_by_habit(int rows, int[] holes, int start, bool falls) =>
        Assert.Equal(falls, Thinker(rows, holes, start).FallsToHabit);

    /// <summary>
    /// The start is passed as the first cell of the list and in no other way, so it is put in front
    /// and filtered out of the rest, where it would otherwise appear twice.
    /// </summary>
    static FillOneLineThinker Thinker(int rows, int[] holes, int start)
    {
        var cells = new Cells(4, rows);
        return new(cells, [start, .. Enumerable.Range(0, cells.Count).Except(holes).Where(cell => cell != start)]);
    }

    /// <summary>The share of plays by rules of thumb that fill the last ten boards of a mode.</summary>
    [Theory]
    [InlineData(1, 0.55)]
    [InlineData(2, 0.35)]
    public void Along_each_mode_rules_of_thumb_help_less(int mode, double most)
    {
        // In these modes the grade is the share with its sign turned, so that a harder board has
        // the higher grade; the minus turns it back.
        var tens = Tens(mode, grade => -grade);
        // The four averages must already stand in falling order. Equal neighbours would pass here,
        // which is why the last assertion asks for a clear distance between first and last.
        Assert.Equal(tens.OrderDescending(), tens);
        // The lower bound keeps the last boards within reach of a lucky play.
        Assert.InRange(tens[^1], 0.01, most);
        Assert.True(tens[0] > tens[^1] * 1.5, string.Join(", ", tens));
    }

    /// <summary>The cells that whoever takes back draws in vain on the first and on the last ten boards.</summary>
    [Theory]
    [InlineData(3, 20, 65)]
    [InlineData(4, 60, 220)]
    [InlineData(5, 250, 850)]
    public void Along_the_later_modes_more_and_more_is_drawn_in_vain(int mode, double first, double last)
    {
        // The later modes are graded by a logarithm. Exp is applied to each level before
        // averaging, so the tens are plain means of cells.
        var tens = Tens(mode, Math.Exp);
        Assert.Equal(tens.Order(), tens);
        // The bounds leave room for 30 percent above the given number: 20 to 26 cells at the start
        // of mode 3, for example, and 850 to 1105 at the end of mode 5.
        Assert.InRange(tens[0], first, first * 1.3);
        Assert.InRange(tens[^1], last, last * 1.3);
    }

    /// <summary>
    /// Measures the 40 stages of a mode in their order and averages them by tens, so index 0 stands
    /// for stages 1 to 10 and index 3 for 31 to 40. A stage that is missing or has no grade ends
    /// the run with an exception.
    /// </summary>
    static double[] Tens(int mode, Func<double, double> measure) =>
        [.. Enumerable.Range(1, 40).Select(stage => ColorFillLoadTool.LoadLevelData(mode, stage, GameName.FILL_ONE_LINE)!)
            .Select(level => measure(FillOneLineLevelMaker.Grade(level)!.Value))
            .Chunk(10).Select(ten => ten.Average())];

    /// <summary>
    /// From a corner of the 2 by 2 board one can go round in two directions. The 3 by 3 board has 8
    /// lines from a corner, and with a limit of 5 the count stops at 5. From cell 1 there is none:
    /// coloured like a chessboard the board has five cells of the corners' colour and four of the
    /// other, and a full line must start on the larger side.
    /// </summary>
    [Theory]
    [InlineData(2, 2, 1, 9, 2)]
    [InlineData(3, 3, 0, 9, 8)]
    [InlineData(3, 3, 0, 5, 5)]
    [InlineData(3, 3, 1, 9, 0)]
    public void The_lines_that_fill_a_board_are_counted_up_to_a_number(int columns, int rows, int start, int most, int count)
    {
        var board = new Cells(columns, rows);
        var cells = new FillOneLineCells(board, Enumerable.Range(0, board.Count));
        // The second argument is a bit mask of the cells still to be filled. The start is already
        // on the line, so its bit is taken out.
        Assert.Equal(count, cells.CountLines(start, cells.All & ~(1UL << start), most));
    }

    /// <summary>
    /// A level is judged as if it stood at another place: mode and stage say which one is loaded,
    /// at and place where it is put. At its own place the last level has no fault; the others show
    /// what is said about too many answers, about a step back in difficulty, and about an early
    /// level among the later modes.
    /// </summary>
    [Theory]
    [InlineData(5, 40, 5, 40, null)]
    [InlineData(5, 39, 5, 40, "it ends the mode and can be filled in more than 8 ways")]
    [InlineData(5, 10, 5, 30, "it asks less than the stage before")]
    [InlineData(2, 20, 3, 1, "it hangs on luck or habit")]
    public void Each_stage_asks_for_more_and_the_last_one_has_hardly_any_answers(int mode, int stage, int at, int place, string? fault)
    {
        var level = ColorFillLoadTool.LoadLevelData(mode, stage, GameName.FILL_ONE_LINE)!;
        // Level files count modes from 1 and GameMode from 0, hence at - 1.
        Assert.Equal(fault, new FillOneLineLevelMaker().Fault(ColorFillLoadTool.Write(level), (GameMode)(at - 1), place));
    }

    [Fact]
    public void The_line_follows_a_fast_finger_heals_on_retreat_and_solves_the_stage()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        var model = FillOneLineModel.inst;
        // Cells are squares of 106 units, and half a cell more leads to the middle.
        SKPoint At(PointStruct cell) => cells.LocalToGlobal(new SKPoint((cell.col + 0.5f) * 106, (cell.row + 0.5f) * 106));
        var way = model.lstColorPointTip[ColorType.BLACK].ConvertAll(At);

        // A way of one's own counts, and then no hand is needed.
        var hand = cells.Parent!.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        // The eighth cell of the solution can be entered right from the start. The line then has
        // two cells and has left the way that the hand points out.
        HeadlessHost.Drag(way[0], way[7]);
        Assert.Equal((2, false), (model.lstColorPoint[ColorType.BLACK].Count, hand.Visible));
        // A click on the start cuts the line back to it, after which the hand's way is valid
        // again.
        HeadlessHost.Click(way[0]);
        HeadlessHost.Run(0.3f);
        Assert.True(hand.Visible);

        // The finger jumps over two cells and then back, so the gap has to be filled first and the
        // line cut to its second cell afterwards.
        HeadlessHost.Drag(way[0], way[3], way[1]);
        HeadlessHost.Run(0.3f);
        Assert.Equal(2, model.lstColorPoint[ColorType.BLACK].Count);
        // Drawing goes on from the line's end at way[1]; a press on the start would have cut it
        // again.
        HeadlessHost.Drag([way[1], .. way.Skip(2)]);
        Assert.True(model.IsCompleteLevel());
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.FILL_ONE_LINE, GameMode.EASY));
    }

    [Fact]
    public void A_touched_line_sways_in_one_piece()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        SKPoint At(int cell) => cells.GetChildAt(cell).LocalToGlobal(new SKPoint(53, 53));
        HeadlessHost.Drag(At(0), At(2), At(6));
        HeadlessHost.Run(0.5f);

        // The finger stays down on the end of the line, so the swaying can be watched frame by
        // frame.
        App.Input.PostPress(At(6));
        var places = new HashSet<SKPoint>();
        for (var frame = 0; frame < 30; frame++)
        {
            // For two opposite corners of each drawn piece the shift against its own cell is
            // measured. Single demands one shift for the whole line, and the second corner would
            // betray a piece that turns or grows instead of moving. Rounding to hundredths takes
            // out floating point noise.
            HeadlessHost.Run(Time.Step);
            // All pieces lie alike in their cells, whichever corner one looks at.
            places.Add(Assert.Single(FillOneLineModel.inst.Drawn.Select(cells.GetChildAt).Cast<UIFillOneLineGrid>()
                .SelectMany(cell => new[] { SKPoint.Empty, new(106, 106) }
                    .Select(corner => cell.GlobalToLocal(cell.frmShape.LocalToGlobal(corner)) - corner))
                .Select(place => new SKPoint(MathF.Round(place.X, 2), MathF.Round(place.Y, 2))).Distinct()));
        }
        // At least three different places prove that the line moves at all; 30 is merely the
        // number of frames.
        Assert.InRange(places.Count, 3, 30);
    }

    /// <summary>
    /// Asks the search as if no hint had been shown yet, with the level's own solution as the line
    /// to fall back on.
    /// </summary>
    static IReadOnlyList<int> Solve(FillOneLineModel model, params int[] drawn) =>
        new FillOneLineSearch(model.levelData, model.Solution).Solve(drawn, model.Solution);

    /// <summary>
    /// The wait before the click lets earlier motion end, the one after it lets the hint be drawn.
    /// </summary>
    static void Hint()
    {
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(((UIFillOneLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!).bottomAreaFrame.comAdTips);
        HeadlessHost.Run(0.5f);
    }

    static void Reset()
    {
        HeadlessHost.Click(((UIFillOneLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!).bottomAreaFrame.btnReset);
        HeadlessHost.Run(1);
    }

    /// <summary>
    /// Marks the free hints as used up, so that a new hint has to be paid from the given gold.
    /// </summary>
    static TestGame WithoutFreeHints(int gold) => TestGame.InLobby(store =>
    {
        store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
        store.Set(PrefsDef.GOLD, gold);
    });

    [Fact]
    public void Each_payment_shows_five_more_cells_and_a_last_one_and_a_reset_loses_none_of_them()
    {
        // The gold pays for one hint and leaves 20. That hint shows the start and five cells,
        // which makes 6, and after a reset the same 6 come back while the 20 stay.
        using var game = WithoutFreeHints(GlobalData.GAME_TIPS_COST + 20);
        WindowManager.Open(WindowId.FILL_ONE_LINE, null, Board(4, 3, 0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11).levelData);
        Hint();
        AssertShown(6, 20);
        Reset();
        Hint();
        AssertShown(6, 20);

        // With 20 left nothing is drawn and the shop opens instead. It is closed again before the
        // gold is topped up, so that the next click reaches the board.
        Hint();
        AssertShown(6, 20);
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        WindowManager.Close(WindowId.PURCHASE);
        CharModel.inst.AddGold(GlobalData.GAME_TIPS_COST);
        Hint();
        // Five more cells would make 11 of 12; the single one left over is added to the same
        // payment.
        AssertShown(12, 20);

        static void AssertShown(int cells, int gold) =>
            Assert.Equal((cells, gold), (FillOneLineModel.inst.Drawn.Count(), CharModel.inst.gold));
    }

    [Fact]
    public void Another_way_is_another_hint_and_the_first_one_comes_back_for_nothing_all_the_same()
    {
        // Three payments: two for the first way and one for the other. The last hint then has to
        // be free, as no gold is left.
        using var game = WithoutFreeHints(GlobalData.GAME_TIPS_COST * 3);
        LobbyUtils.JoinGame(27, GameMode.HARD, GameName.FILL_ONE_LINE);
        var model = FillOneLineModel.inst;
        Hint();
        Hint();
        var shown = model.Drawn.ToList();
        Reset();

        var (start, cells) = (shown[0], ((UIFillOneLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!).frmPlay.ListGrid);
        // Single makes a condition of the stage: its start must have exactly one free neighbour
        // besides the one that the hint took.
        var other = new Cells(model.levelData.maxCol, model.levelData.maxRow).Around(start)
            .Single(cell => cell != shown[1] && model.CanFill(model.lstGridPoint[start], cell));
        HeadlessHost.Drag([.. new[] { start, other }.Select(cells.GetChildAt).Select(cell => cell.LocalToGlobal(new SKPoint(53, 53)))]);
        Hint();
        // Two drawn cells and five new ones make 7, and the third payment brings the gold to 0.
        Assert.Equal((other, 7, 0), (model.Drawn.ElementAt(1), model.Drawn.Count(), CharModel.inst.gold));

        Reset();
        Hint();
        // One click brings back what two payments had shown, although another way was hinted in
        // between.
        Assert.Equal(shown, model.Drawn);
        Assert.Equal(0, CharModel.inst.gold);
    }

    /// <summary>Though the line runs otherwise than the level's own.</summary>
    [Fact]
    public void What_the_player_has_drawn_comes_back_with_the_hint_behind_it()
    {
        using var game = WithoutFreeHints(GlobalData.GAME_TIPS_COST);
        LobbyUtils.JoinGame(27, GameMode.HARD, GameName.FILL_ONE_LINE);
        var (model, cells) = (FillOneLineModel.inst, ((UIFillOneLineFrame)GamePlayMonitor.PlayWindow!.ContentPane!).frmPlay.ListGrid);
        SKPoint At(int cell) => cells.GetChildAt(cell).LocalToGlobal(new SKPoint(53, 53));
        var other = new Cells(model.levelData.maxCol, model.levelData.maxRow).Around(model.Solution[0])
            .Single(cell => cell != model.Solution[1] && model.CanFill(model.lstGridPoint[model.Solution[0]], cell));
        HeadlessHost.Run(1);
        // The search gives a full solution that begins with the other neighbour, and nine of its
        // cells are drawn by hand. The hint adds five, hence 14.
        HeadlessHost.Drag([.. Solve(model, model.Solution[0], other).Take(9).Select(At)]);
        Hint();
        var shown = model.Drawn.ToList();
        Assert.Equal((other, 14), (shown[1], shown.Count));

        // The line is lost once by a click on its fourth cell, which cuts it there, and once by a
        // reset. Both times a hint must restore all 14 cells, with no gold and without the shop.
        foreach (var lose in new Action[] { () => HeadlessHost.Click(At(shown[3])), Reset })
        {
            lose();
            HeadlessHost.Run(1);
            Assert.InRange(model.Drawn.Count(), 1, 4);
            Hint();
            Assert.Equal(shown, model.Drawn);
        }
        Assert.Equal((0, false), (CharModel.inst.gold, WindowManager.Opened(WindowId.PURCHASE)));
    }

    [Fact]
    public void The_line_stays_as_it_is_below_the_menu()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        SKPoint At(int cell) => cells.GetChildAt(cell).LocalToGlobal(new SKPoint(53, 53));
        // Hold does not release, so the touch is still drawing when the menu opens, and the move
        // that follows must not lengthen the line.
        HeadlessHost.Hold(At(0), At(1));
        WindowManager.Open(WindowId.MENU);
        App.Input.PostMove(At(2));
        HeadlessHost.Run(0.3f);
        Assert.Equal([0, 1], FillOneLineModel.inst.Drawn);
    }

    [Fact]
    public void However_often_a_touch_goes_back_it_counts_as_one_more_try()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        SKPoint At(int cell) => cells.GetChildAt(cell).LocalToGlobal(new SKPoint(53, 53));

        // Each touch goes back twice, from 3 to 2 and from 3 to 1, yet tryCount rises by one for
        // each touch and not for each cut.
        foreach (var tries in new[] { 1, 2 })
        {
            HeadlessHost.Drag(At(0), At(3), At(2), At(3), At(1));
            HeadlessHost.Run(0.3f);
            Assert.Equal((2, tries), (FillOneLineModel.inst.lstColorPoint[ColorType.BLACK].Count, RouletteModel.inst.tryCount));
        }
    }

    [Fact]
    public void A_finger_that_grazes_the_cell_before_a_corner_goes_on()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        SKPoint At(float col, float row) => cells.LocalToGlobal(new SKPoint((col + 0.5f) * 106, (row + 0.5f) * 106));
        int[] Line() => [.. FillOneLineModel.inst.Drawn];

        // The fourth point lies in cell 0, but about 64 units from its middle, and the finger goes
        // on to cell 4. Cutting the line there would lose 1 and 5.
        HeadlessHost.Drag(At(0, 0), At(1, 0), At(1, 1), At(0.4f, 0.45f), At(0, 1));
        HeadlessHost.Run(0.3f);
        Assert.Equal([0, 1, 5, 4], Line());
        // Back to its middle it means it, the short way too.
        HeadlessHost.Drag(At(1, 1), At(0.2f, 0.1f));
        // This finger ends about 24 units from the middle of cell 0. The last one below stays
        // about 49 units away and must still count as a way back.
        HeadlessHost.Run(0.3f);
        Assert.Equal([0], Line());
        // A hand that hurries back cuts the corner and hardly comes near to that middle.
        HeadlessHost.Drag(At(0, 0), At(1, 0), At(1, 1));
        HeadlessHost.Drag(At(1, 1), At(0.3f, 0.35f));
        HeadlessHost.Run(0.3f);
        Assert.Equal([0], Line());
    }

    [Fact]
    public void What_is_drawn_again_after_a_cut_is_there_at_once()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 1).ListGrid;
        Element[] first = [.. FillOneLineModel.inst.lstColorPointTip[ColorType.BLACK].Take(3).Select(cell => cells.GetChildAt(cell.idx))];
        SKPoint[] way = [.. first.Select(cell => cell.LocalToGlobal(new SKPoint(53, 53)))];

        HeadlessHost.Hold(way);
        // Going back one cell cuts the third, which then fades out; an alpha below 1 shows that
        // the fade has begun.
        App.Input.PostMove(way[1]);
        HeadlessHost.Run(0.1f);
        Assert.InRange(first[2].Alpha, 0, 0.9f);
        App.Input.PostMove(way[2]);
        HeadlessHost.Run(Time.Step * 2);
        // Two steps after the cell is drawn again it must be fully opaque: a fade that went on
        // would hide a cell that belongs to the line.
        Assert.Equal((3, 1), (FillOneLineModel.inst.Drawn.Count(), first[2].Alpha));

        // A hint draws it again, too.
        App.Input.PostRelease(way[2]);
        HeadlessHost.Click(way[0]);
        HeadlessHost.Run(0.05f);
        Assert.InRange(first[1].Alpha, 0, 0.9f);
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.05f);
        Assert.Equal((true, 1), (FillOneLineModel.inst.Drawn.Count() > 1, first[1].Alpha));
    }

    [Fact]
    public void The_board_lives_on_after_a_hint_and_the_last_one_solves_the_stage()
    {
        using var game = TestGame.InLobby();
        var cells = Enter(stage: 2).ListGrid;
        var way = FillOneLineModel.inst.lstColorPointTip[ColorType.BLACK];
        SKPoint At(int place) => cells.GetChildAt(way[place].idx).LocalToGlobal(new SKPoint(53, 53));

        // The press comes while the hint still grows.
        Message.Send(MsgType.FREE_USE_TIP);
        // The hint covers places 0 to 5, so the drag takes hold of its end and adds two cells,
        // which makes 8. No time passes between the hint and the press.
        HeadlessHost.Drag(At(5), At(6), At(7));
        Assert.Equal(8, FillOneLineModel.inst.lstColorPoint[ColorType.BLACK].Count);
        // Four hints bring up to twenty cells more, enough to fill this board.
        for (var hint = 0; hint < 4; hint++)
        {
            Message.Send(MsgType.FREE_USE_TIP);
            HeadlessHost.Run(0.3f);
        }
        // The number counts passed stages: stage 2 alone makes 1.
        Assert.Equal(1, LobbyModel.inst.GetPassStageNum(GameName.FILL_ONE_LINE, GameMode.EASY));
    }
}
