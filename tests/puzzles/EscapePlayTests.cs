/*
 * Plays the sliding-bar puzzle as a player does, by drags and clicks on the open window, and reads
 * the outcome from the views, the arrow and the stored progress. Enter opens a stage and Open a
 * hand-drawn board; Answer has the solver work out the steps on a model of its own, Follow turns
 * them into drags, and a last pull towards ToExit takes bar 0 out. Windows, gold and progress are
 * global state, so a test starts its TestGame before it touches them.
 */
using Parlour.UI.Escape;

namespace Parlour.Tests.Puzzles;

public sealed class EscapePlayTests
{
    /// <summary>
    /// Looked up anew at each use, so that after leaving and entering a stage again it is the frame
    /// now open. With no window open, or another game's, it throws.
    /// </summary>
    static UIEscapeFrame Frame => (UIEscapeFrame)GamePlayMonitor.PlayWindow!.ContentPane!;

    /// <summary>
    /// The shadow that a hint lays on its goal is a UIEscaper in the same room, but not touchable;
    /// without that condition Single could meet two views.
    /// </summary>
    static UIEscaper Bar(int index) => Frame.frmPlay.room.Children.OfType<UIEscaper>()
        .Single(view => view.IsOnStage && view.Touchable && view.escaper.index == index);

    /// <summary>Where the arrow points; nowhere when there is none.</summary>
    static EscapeDirection Shown => Frame.frmPlay.comArrow is { Visible: true } arrow
        ? (EscapeDirection)arrow.ctrlDirection.SelectedIndex : EscapeDirection.None;

    /// <summary>
    /// The half second after joining lets the window open before a test reaches for its bars.
    /// </summary>
    static UIEscapeFrame Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.ESCAPE);
        HeadlessHost.Run(0.5f);
        return Frame;
    }

    /// <summary>Drags a bar by so many cells.</summary>
    static void Drag(int index, EscapeDirection direction, float cells)
    {
        var bar = Bar(index);
        var way = cells * EscapeDef.BLOCK_EDGE;
        // Down is the default case, so None would drag down as well.
        var to = direction switch
        {
            EscapeDirection.Up => new SKPoint(0, -way),
            EscapeDirection.Left => new(-way, 0),
            EscapeDirection.Right => new(way, 0),
            _ => new(0, way),
        };
        // The middle of the bar's first cell, as a cell is 100 units wide. Both ends are turned
        // into screen points before the drag begins, so the bar's own movement does not shift the
        // goal.
        var from = new SKPoint(50, 50);
        HeadlessHost.Drag(bar.LocalToGlobal(from), bar.LocalToGlobal(from + to));
    }

    /// <summary>
    /// The steps must fit the board as it lies now, since a drag that is blocked raises no error
    /// here.
    /// </summary>
    internal static void Follow(IEnumerable<SolveStep> steps)
    {
        foreach (var step in steps)
            Drag(step.escaperIndex, step.direction, step.moveStepCnt);
    }

    /// <summary>
    /// Solves from the starting position, whatever has been moved on the screen; callers cut the
    /// list with Take and Skip to match the board. The steps end when the way is free, with the red
    /// bar still inside. Levels count from one, hence the mode plus one: NORMAL, stage 3 is Load(2,
    /// 3).
    /// </summary>
    internal static List<SolveStep> Answer(GameMode mode, int stage)
    {
        var map = EscapeMap.Load((int)mode + 1, stage)!;
        return EscapeSolver.TrySolve(map, new EscapeModel(map).Position)!;
    }

    static EscapeDirection ToExit(GameMode mode, int stage)
    {
        var map = EscapeMap.Load((int)mode + 1, stage)!;
        // Takes the first bar of the map as the red one. A lying bar that begins at cell 12 with
        // its exit at 17 leaves to the right; with an exit below its first cell's number it would
        // leave to the left.
        var isHorizontal = map.cellData[0].direction == MoveDirection.Horizontal;
        return map.mapOut > map.cellData[0].data[0] ? isHorizontal ? EscapeDirection.Right : EscapeDirection.Down
            : isHorizontal ? EscapeDirection.Left : EscapeDirection.Up;
    }

    /// <summary>
    /// Expects the stage to be open in its starting position. Half a cell is enough for the last
    /// pull, because a bar with a free way leaves without being dragged all the way out.
    /// </summary>
    internal static void Solve(GameMode mode, int stage)
    {
        Follow(Answer(mode, stage));
        Drag(0, ToExit(mode, stage), 0.5f);
    }

    static bool HasPassed(GameMode mode, int stage) => StageModel.inst.HasPassed(GameName.ESCAPE, mode, stage);

    [Theory]
    [InlineData(GameMode.NORMAL, 3)]
    [InlineData(GameMode.HARD, 17)]
    [InlineData(GameMode.ELITE2, 40)]
    public void A_stage_is_solved_by_dragging_however_quick(GameMode mode, int stage)
    {
        using var game = TestGame.InLobby();
        Enter(mode, stage);
        // The answer only clears the way, so the stage is not passed yet, and with nothing left to
        // clear the hint button is off.
        Follow(Answer(mode, stage));
        Assert.False(HasPassed(mode, stage));
        Assert.False(Frame.frmButtons.comAdTips.Enabled);

        // Pulled the wrong way it stays, towards the free exit a bit is enough.
        Drag(0, EscapeTool.GetMutexDirection(ToExit(mode, stage)), 0.3f);
        Assert.False(HasPassed(mode, stage));
        Drag(0, ToExit(mode, stage), 0.2f);
        Assert.True(HasPassed(mode, stage));
        Assert.Contains("Sound/Escape/escape", game.Sounds);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_dropped_bar_takes_the_cell_that_it_covers_by_more_than_a_third()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 3);
        // A second model of the same stage, which the drags do not change, tells where bars start
        // and how far they reach. The chosen bar is not the red one and has at least one free cell
        // ahead, as its last reachable cell lies beyond its own last cell.
        var model = new EscapeModel(EscapeMap.Load(2, 3)!);
        var bar = model.GetEscapers().First(bar => !bar.escape && model.GetRectIndxs(bar.index)[^1] > bar.curBlockIdxs[^1]);
        var (forward, back) = bar.direction == MoveDirection.Horizontal ? (EscapeDirection.Right, EscapeDirection.Left)
            : (EscapeDirection.Down, EscapeDirection.Up);
        var first = bar.curBlockIdxs[0];
        // Cells are numbered row by row, so on a board six wide one cell to the right adds 1 and
        // one down adds 6.
        var next = first + EscapeTool.Step(forward, 6);

        // Each drop starts where the one before left the bar: 0.3 forward falls back to the first
        // cell, 0.4 takes the next, 0.3 back stays there, and 0.4 back is home again. Another
        // order would need other expected cells.
        foreach (var (direction, cells, expected) in new[] { (forward, 0.3f, first), (forward, 0.4f, next), (back, 0.3f, next),
            (back, 0.4f, first) })
        {
            Drag(bar.index, direction, cells);
            Assert.Equal(expected, Bar(bar.index).escaper.curBlockIdxs[0]);
        }

        // However far it is pulled, it stays between its neighbours. Four drops of one bar in a row and this one: four more tries.
        Drag(bar.index, forward, 7);
        Assert.Equal(model.GetRectIndxs(bar.index)[^1], Bar(bar.index).escaper.curBlockIdxs[^1]);
        Assert.Equal(4, RouletteModel.inst.tryCount);
        HeadlessHost.Click(Frame.frmButtons.btnReset);
        // The reset counts as a try too, which takes the count from 4 to 5.
        Assert.Equal((first, 5), (Bar(bar.index).escaper.curBlockIdxs[0], RouletteModel.inst.tryCount));
        // The bar lies there at once, and its picture follows.
        Assert.NotNull(Bar(bar.index).Motion);
        HeadlessHost.Run(0.3f);
        Assert.Null(Bar(bar.index).Motion);
    }

    [Fact]
    public void A_bar_that_glides_home_can_be_taken_where_it_is_seen()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.NORMAL, 3);
        var model = new EscapeModel(EscapeMap.Load(2, 3)!);
        // How many cells a bar can go forward. A standing bar whose last cell is 14 and whose
        // reach ends at 26 has (26 - 14) / 6 = 2.
        int Free(Escaper bar) => (model.GetRectIndxs(bar.index)[^1] - bar.curBlockIdxs[^1]) / Step(bar);
        int Step(Escaper bar) => bar.direction == MoveDirection.Horizontal ? 1 : 6;
        // The bar with the longest way glides furthest, so that its picture is still clear of its
        // home cells when it is grabbed.
        var bar = model.GetEscapers().Where(bar => !bar.escape).MaxBy(Free)!;
        var (forward, way) = bar.direction == MoveDirection.Horizontal ? (EscapeDirection.Right, new SKPoint(1, 0))
            : (EscapeDirection.Down, new(0, 1));
        Drag(bar.index, forward, Free(bar));
        HeadlessHost.Run(0.5f);
        var view = Bar(bar.index);
        // Taken before the reset, while picture and place agree. The shorter side of a bar is one
        // cell, here in screen units.
        var (seen, cell) = (view.ShownArea, Math.Min(view.ShownArea.Width, view.ShownArea.Height));

        Frame.frmButtons.btnReset.FireClick();
        var end = new SKPoint(seen.Right - 5, seen.Bottom - 5);
        // Makes sure that the point lies outside the bar's real place, so that the drag below can
        // only catch it by its picture.
        Assert.False(view.LocalToGlobal(view.Area).Contains(end));
        HeadlessHost.Drag(end, end + new SKPoint(way.X * cell, way.Y * cell));
        // The bar counts as home from the moment of the reset, so one cell of dragging ends one
        // cell from the start, not from where it was seen. The start comes from the separate
        // model, which has not moved.
        Assert.Equal(bar.curBlockIdxs[0] + Step(bar), view.escaper.curBlockIdxs[0]);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_game_asks_for_more_frames_while_bars_follow_the_finger()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 2);
        // No bar is dragged here: the higher rate holds as long as the window is open, and falls
        // back when it closes.
        Assert.Equal(60, App.FrameRate);
        WindowManager.CloseAllWindow();
        Assert.Equal(45, App.FrameRate);
    }

    [Fact]
    public void A_hint_leads_the_player_step_by_step()
    {
        // With nine free hints used, the hint is paid in gold and costs 50, which leaves 10 of the
        // 60.
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 60);
            store.Set("freeTipsUsedCnt", 9);
        });
        var (mode, stage) = (GameMode.ELITE2, 40);
        Enter(mode, stage);
        // The player finds the first two steps himself, so the hint has to go on from there and
        // the loop below skips them.
        Follow(Answer(mode, stage).Take(2));
        HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        Assert.Equal(10, CharModel.inst.gold);

        foreach (var step in Answer(mode, stage).Skip(2))
        {
            // While a hint runs, neither another hint nor a reset can be asked for, and only the
            // bar whose turn it is can be dragged.
            Assert.Equal((false, false, true), (Frame.frmButtons.comAdTips.Enabled, Frame.frmButtons.btnReset.Enabled,
                Frame.frmPlay.comArrow.Visible));
            Assert.Equal([step.escaperIndex], Frame.frmPlay.room.Children.OfType<UIEscaper>().Where(view => view.IsDraggable)
                .Select(view => view.escaper.index));
            var shadow = Frame.frmPlay.room.Children.OfType<UIEscaper>().Single(view => !view.Touchable);
            var (columns, rows) = EscapeTool.Way(step.direction);
            // The shadow lies where the step ends, 100 units to a cell: two cells down are (0, 1)
            // times 200. Bar and shadow are compared before the drag, which moves the bar.
            var (bar, way) = (Bar(step.escaperIndex), step.moveStepCnt * 100);
            Assert.Equal((bar.X + columns * way, bar.Y + rows * way), (shadow.X, shadow.Y));
            // Short of its place, the step is still due.
            if (step.moveStepCnt > 1)
                Drag(step.escaperIndex, step.direction, 1);
            // A step of 3 is made as 1 and then 2, a step of 1 at once.
            Drag(step.escaperIndex, step.direction, step.moveStepCnt > 1 ? step.moveStepCnt - 1 : 1);
        }
        Assert.Equal((true, ToExit(mode, stage)), (Frame.frmButtons.btnReset.Enabled, Shown));
        Drag(0, ToExit(mode, stage), 0.5f);
        Assert.True(HasPassed(mode, stage));
    }

    [Fact]
    public void The_first_hint_tells_the_whole_way_so_later_ones_cost_nothing()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 60);
            store.Set("freeTipsUsedCnt", 9);
        });
        var (mode, stage) = (GameMode.NORMAL, 3);
        Enter(mode, stage);
        for (var hint = 1; hint <= 3; hint++)
        {
            HeadlessHost.Click(Frame.frmButtons.comAdTips);
            HeadlessHost.Run(0.5f);
            // Gold stays at 10 after the first hint while the count of hints goes on rising. A
            // second payment could not be met from 10, and would show as the purchase window
            // checked at the end.
            Assert.Equal((10, hint, true), (CharModel.inst.gold, GamePlayMonitor.TipCount, Frame.frmPlay.comArrow.Visible));
            Follow(Answer(mode, stage));
            HeadlessHost.Click(Frame.frmButtons.btnReset);
            HeadlessHost.Run(0.5f);
        }
        Assert.False(WindowManager.Opened(WindowId.PURCHASE));
    }

    [Fact]
    public void A_hint_that_comes_too_late_or_has_nothing_to_say_costs_nothing()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 60);
            store.Set("freeTipsUsedCnt", 9);
        });
        var (mode, stage) = (GameMode.NORMAL, 3);
        Enter(mode, stage);
        // The search is still running when the window closes. Gold is taken with the answer and
        // not with the click, so all 60 remain.
        Frame.frmButtons.comAdTips.FireClick();
        Assert.True(Frame.frmSolving.Visible);
        WindowManager.CloseAllWindow();
        HeadlessHost.Run(0.5f);
        Assert.Equal(60, CharModel.inst.gold);

        // A won hint, while nothing lies in the way: the board must not stay blocked.
        Enter(mode, stage);
        Follow(Answer(mode, stage));
        Message.Send(MsgType.FREE_USE_TIP);
        Assert.Equal((false, true), (Frame.frmSolving.Visible, Frame.frmPlay.Touchable));
        Drag(0, ToExit(mode, stage), 0.5f);
        Assert.True(HasPassed(mode, stage));
    }

    [Fact]
    public void A_bar_stops_at_its_neighbour_and_one_that_went_too_far_is_shown_back()
    {
        using var game = TestGame.InLobby();
        // Bars are numbered as they first appear, after the red one: a is 1, b is 2 and c is 3.
        // The exit is cell 5, at the end of the top row, and b starts on cells 14 and 15.
        Open("rr.a..", "...a..", "..bb..", ".....c", ".....c", "......");
        Drag(2, EscapeDirection.Right, 7);
        Assert.Equal([16, 17], Bar(2).escaper.curBlockIdxs);
        Drag(2, EscapeDirection.Left, 7);
        // Moves c up to cell 17, so that b now stops one cell earlier than before, on 15 and 16.
        Drag(3, EscapeDirection.Up, 1);
        Drag(2, EscapeDirection.Right, 7);
        Assert.Equal([15, 16], Bar(2).escaper.curBlockIdxs);
        HeadlessHost.Click(Frame.frmButtons.btnReset);

        HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        Assert.Equal(EscapeDirection.Left, Shown);
        // The hint wants b one cell to the left, so that a can come down past it. Two cells are
        // one too many, and the arrow points back until b has returned by one.
        Drag(2, EscapeDirection.Left, 2);
        Assert.Equal(EscapeDirection.Right, Shown);
        Drag(2, EscapeDirection.Right, 1);
        Assert.Equal(EscapeDirection.Down, Shown);

        // Unless the way is free by that. The red bar slides out of the board and fades.
        Drag(1, EscapeDirection.Down, 3);
        Assert.Equal(EscapeDirection.Right, Shown);
        // Kept in a variable, because Bar finds only touchable views on the stage and the red bar
        // is on its way out. It ends at 700, beyond the board's width of 600.
        var red = Bar(0);
        Drag(0, EscapeDirection.Right, 0.5f);
        HeadlessHost.Run(0.7f);
        Assert.Equal(700, red.X);
        HeadlessHost.Run(0.3f);
        Assert.Equal(0, red.Alpha);
    }

    /// <summary>The hint is one that was paid for in this run of the program, or before it.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void With_the_way_free_whoever_has_had_a_hint_sees_the_last_pull_for_nothing(bool isNow, bool isBefore)
    {
        var (mode, stage) = (GameMode.NORMAL, 3);
        // The key ends in the level and the stage, 2 and 3 for NORMAL, stage 3.
        using var game = TestGame.InLobby(store => store.Set($"{PrefsDef.TOLD_HINTS}ESCAPE_2_3", isBefore ? 1 : 0));
        Enter(mode, stage);
        if (isNow)
            HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        // He comes back, and finds the way by himself.
        LobbyUtils.BackToStage();
        Enter(mode, stage);
        var last = Answer(mode, stage)[^1];
        Follow(Answer(mode, stage));
        // The second round shows that leaving and entering keeps the solved position and the
        // arrow, and that the click in between has cost nothing.
        for (var visit = 0; visit < 2; visit++)
        {
            Assert.Equal(isNow || isBefore ? ToExit(mode, stage) : EscapeDirection.None, Shown);
            HeadlessHost.Click(Frame.frmButtons.comAdTips);
            LobbyUtils.BackToStage();
            Enter(mode, stage);
        }
        Assert.Equal(isNow ? 1 : 0, CharModel.inst.FreeTipCnt);

        // Undoing the last step blocks the way again: the arrow goes, even for one who has had a
        // hint, and a hint can be asked for.
        Drag(last.escaperIndex, EscapeTool.GetMutexDirection(last.direction), last.moveStepCnt);
        Assert.Equal((EscapeDirection.None, true), (Shown, Frame.frmButtons.comAdTips.Enabled));
        Follow([last]);
        HeadlessHost.Click(Frame.frmButtons.btnReset);
        Assert.Equal(EscapeDirection.None, Shown);
    }

    [Fact]
    public void A_bar_that_cannot_move_stays_on_its_cells_while_the_board_springs_back()
    {
        using var game = TestGame.InLobby();
        // Here b is bar 1, a is 2 and c is 3, by order of appearance. The second row is full, so c
        // has no room on either side and must stay at column 3, row 1, which is (300, 100).
        Open("rr..b.", "aaaccc", "......", "......", "......", "......");
        HeadlessHost.Click(Frame.frmButtons.btnReset);
        Drag(3, EscapeDirection.Right, 0.2f);
        Assert.Equal((300, 100), (Bar(3).X, Bar(3).Y));
    }

    /// <summary>
    /// Opens a drawn board in place of a stored stage, with the exit at the end of its first row.
    /// The selection is set first because a win is booked under it: tests look for NORMAL, stage 2.
    /// </summary>
    static void Open(params string[] rows)
    {
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.ESCAPE, GameMode.NORMAL, 2);
        WindowManager.Open(WindowId.ESCAPE, null, new EscapeModel(EscapeRulesTests.Board(rows[0].Length - 1, rows)));
        HeadlessHost.Run(0.5f);
    }

    [Fact]
    public void With_its_way_free_the_red_bar_leaves_when_it_is_pulled_towards_the_exit_and_no_other_does()
    {
        using var game = TestGame.InLobby();
        Open(".rr...", "aa....", "......", "......", "......", "......");
        // The way is free from the start, so any drop might be taken for the winning pull. Neither
        // another bar moved towards the exit nor the red bar moved away from it may count.
        Drag(1, EscapeDirection.Right, 2);
        Drag(0, EscapeDirection.Left, 1);
        // Nor when it is pulled against the wall.
        Drag(0, EscapeDirection.Left, 0.3f);
        Assert.False(HasPassed(GameMode.NORMAL, 2));
        Drag(0, EscapeDirection.Right, 0.3f);
        Assert.True(HasPassed(GameMode.NORMAL, 2));
    }

    [Fact]
    public void A_position_without_a_way_out_says_so()
    {
        using var game = TestGame.InLobby();
        // Bar a lies in the red bar's own row and can only slide along it, so it can never clear
        // the exit.
        Open("rraa.", ".....", ".....");
        var coins = CharModel.inst.FreeTipCnt;
        HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        Assert.True(WindowManager.Opened(WindowId.CONFIRM));
        Assert.Equal((coins, true), (CharModel.inst.FreeTipCnt, Frame.frmButtons.comAdTips.Enabled));
    }

    [Fact]
    public void A_hint_goes_on_from_where_the_finger_holds_a_bar()
    {
        using var game = TestGame.InLobby();
        Open("rr.a..", "...a..", "....bb", "......");
        // Pulling b one cell left puts it on 15 and 16, under a. A hint worked out from the
        // resting board would send a down at once, into b; from the held position b must first go
        // right.
        var (from, to) = (Bar(2).LocalToGlobal(new SKPoint(50, 50)), Bar(2).LocalToGlobal(new SKPoint(-50, 50)));
        HeadlessHost.Hold(from, to);
        Frame.frmButtons.comAdTips.FireClick();
        HeadlessHost.Run(0.5f);
        App.Input.PostRelease(to);
        HeadlessHost.Run(0.5f);

        Drag(2, EscapeDirection.Right, 1);
        Drag(1, EscapeDirection.Down, 1);
        Drag(0, EscapeDirection.Right, 0.5f);
        Assert.True(HasPassed(GameMode.NORMAL, 2));
    }

    [Fact]
    public void A_hint_can_also_show_where_a_single_cell_goes()
    {
        using var game = TestGame.InLobby();
        // A bar of one cell has no length to tell its direction, and Board makes it a standing
        // one, so it can go down.
        Open("rra...", "......", "......");
        HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        Assert.True(Frame.frmPlay.comArrow.Visible);
        // The arrow may vanish between its rounds, but for no longer than 1.2 seconds in the 6
        // that are watched.
        Assert.InRange(TestGame.LongestAbsence(Frame.frmPlay.comArrow, 6), 0, 1.2f);
        Drag(1, EscapeDirection.Down, 1);
        Assert.Equal(EscapeDirection.Right, Shown);
    }

    [Fact]
    public void The_first_stage_is_shown_with_a_hand()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        // The hand appears without a click on the hint button, and the lesson is not counted as a
        // hint at the end.
        Assert.Equal((true, "finger"), (Frame.frmPlay.comArrow.Visible, Frame.frmPlay.comArrow.ctrlType.SelectedPage));
        Follow(Answer(GameMode.EASY, 1));
        Assert.True(Frame.frmPlay.comArrow.Visible);
        Drag(0, EscapeDirection.Right, 3);
        Assert.True(HasPassed(GameMode.EASY, 1));
        Assert.Equal(0, GamePlayMonitor.TipCount);
    }

    [Fact]
    public void In_the_first_stage_another_way_out_counts_too()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        // This move is not the one the lesson asks for, so the hand gives way and the player is
        // left free to find his own way.
        Drag(4, EscapeDirection.Down, 2);
        Assert.Equal((false, true), (Frame.frmPlay.comArrow.Visible, Frame.frmButtons.btnReset.Enabled));
        Drag(1, EscapeDirection.Left, 1);
        Drag(5, EscapeDirection.Down, 1);
        // Nor does the hand pull at a bar that no longer matters.
        Assert.Equal((false, true), (Frame.frmPlay.comArrow.Visible, Frame.frmButtons.btnReset.Enabled));
        Drag(0, EscapeDirection.Right, 3);
        Assert.True(HasPassed(GameMode.EASY, 1));
    }

    [Fact]
    public void In_the_first_stage_too_a_hint_stays_until_it_is_done()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        Drag(4, EscapeDirection.Down, 2);
        HeadlessHost.Click(Frame.frmButtons.comAdTips);
        HeadlessHost.Run(0.5f);
        // The reset button stays off as long as the hint runs, which makes it the sign of the end.
        // The limit on the steps keeps a hint that does not advance from looping for ever.
        for (var step = 0; !Frame.frmButtons.btnReset.Enabled; step++)
        {
            Assert.InRange(step, 0, 9);
            var bar = Frame.frmPlay.room.Children.OfType<UIEscaper>().Single(view => view.IsDraggable);
            // Pulls at the other bars in all four directions must leave the hint as it is. The
            // list is made before the drags, so that changes in the room do not disturb the loop.
            foreach (var other in Frame.frmPlay.room.Children.OfType<UIEscaper>().Where(view => view != bar && view.Touchable).ToList())
                foreach (var way in new[] { EscapeDirection.Left, EscapeDirection.Right, EscapeDirection.Up, EscapeDirection.Down })
                    Drag(other.escaper.index, way, 1);
            Assert.Equal((true, false), (Frame.frmPlay.comArrow.Visible, Frame.frmButtons.comAdTips.Enabled));

            var shadow = Frame.frmPlay.room.Children.OfType<UIEscaper>().Single(view => !view.Touchable);
            var from = bar.LocalToGlobal(new SKPoint(50, 50));
            // The way from the bar's corner to the shadow's is the whole step, whatever its
            // direction and length.
            HeadlessHost.Drag(from, from + shadow.LocalToGlobal(SKPoint.Empty) - bar.LocalToGlobal(SKPoint.Empty));
        }
        Drag(0, EscapeDirection.Right, 3);
        Assert.Equal((true, 1, 0), (HasPassed(GameMode.EASY, 1), GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt));
    }

    [Fact]
    public void The_lesson_comes_back_with_a_reset_and_goes_on_to_the_exit_once_it_is_free()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        Drag(4, EscapeDirection.Down, 2);
        HeadlessHost.Click(Frame.frmButtons.btnReset);
        HeadlessHost.Run(0.5f);
        Assert.True(Frame.frmPlay.comArrow.Visible);
        Follow(Answer(GameMode.EASY, 1));
        // The way is already free, so this move of another bar must not end the lesson. The shadow
        // then lies at the red bar's goal, three cells along the top row.
        Drag(4, EscapeDirection.Down, 1);
        var shadow = Frame.frmPlay.room.Children.OfType<UIEscaper>().Single(view => !view.Touchable);
        Assert.Equal((300, 0), (shadow.X, shadow.Y));
    }
}
