/*
 * Plays the pair-joining puzzle through its windows without a screen and checks what the player
 * sees, hears and pays. Enter selects and opens a stage, Level reads the data of the window now
 * open, and Draw and GoAstray turn cell numbers into finger movements by way of Drag. A TestGame
 * has to exist before a window opens, since it holds the gold, the sounds and the complaints that
 * are looked at afterwards. Some cases close or press in the middle of an entry or a motion, so
 * their short waits are part of what they check.
 */
using Parlour.UI.Flow;

namespace Parlour.Tests.Puzzles;

public sealed class FlowPlayTests
{
    /// <summary>
    /// Read anew from the open window at each use, so it follows every Enter and fails when no Flow
    /// window is open.
    /// </summary>
    static FlowLevelData Level => ((FlowWindow)GamePlayMonitor.PlayWindow!).Level;

    /// <summary>
    /// The manager takes no arguments: it finds the stage in GameSltInfo, which therefore has to be
    /// set first. A short wait returns a frame whose board is still being built.
    /// </summary>
    static UIFlowFrame Enter(GameMode mode, int stage, float wait = 1, GameName game = GameName.FLOW)
    {
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (game, mode, stage);
        new FlowManager().Enter();
        HeadlessHost.Run(wait);
        return (UIFlowFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    }

    /// <summary>Draws a colour's solution with the finger, or only its first cells.</summary>
    internal static void Draw(UIFlowFrame frame, int color, int cells = int.MaxValue) =>
        Drag(frame, Level.lstAnswer[color].lstGridIndex.Take(cells));

    /// <summary>Leads the first line that can be led there into a cell beside its way, but not into the last one.</summary>
    internal static void GoAstray(UIFlowFrame frame)
    {
        // The cell must lie beside the second cell of the way, off that way, on no end point and
        // off the last colour's line, so that the last colour can still be drawn afterwards. On a
        // board of 5 by 5 with a colour in each row this gives 0, 1, 6. First throws if a level
        // has no such cell.
        var (level, grid) = (Level, FlowGrid.For(Level));
        var ends = level.lstAnswer.SelectMany(answer => new[] { answer.lstGridIndex[0], answer.lstGridIndex[^1] }).ToList();
        Drag(frame, (from answer in level.lstAnswer
                     let way = answer.lstGridIndex
                     from cell in grid.GetAroundGridList(way[1])
                     where !way.Contains(cell) && !ends.Contains(cell) && !level.lstAnswer[^1].lstGridIndex.Contains(cell)
                     select new[] { way[0], way[1], cell }).First());
    }

    /// <summary>
    /// Cells are given by their number in the level, while the frame holds its children in drawing
    /// order, so each number is translated before the finger goes to the middle of that child.
    /// </summary>
    static void Drag(UIFlowFrame frame, IEnumerable<int> cells)
    {
        var level = Level;
        var drawn = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        // Hexagons lie in the order of their height, and those of even columns stand lower.
        int Height(int cell) => cell / level.width * 2 + (level.levelType == FlowLevelType.Hexes && cell % level.width % 2 == 0 ? 1 : 0);
        // order[i] is the level number of child i, and IndexOf reads it backwards. With hexagons
        // in three columns the heights of cells 0 to 5 are 1, 0, 1, 3, 2, 3, so the children are
        // 1, 0, 2, 4, 3, 5 and cell 0 is the second child. The sort is stable, so equal heights
        // keep their numbers' order, and on other boards nothing moves.
        var order = Enumerable.Range(0, drawn.Count).OrderBy(Height).ToList();
        HeadlessHost.Drag([.. cells.Select(cell => drawn[order.IndexOf(cell)])
            .Select(cell => cell.LocalToGlobal(new SKPoint(cell.Width / 2, cell.Height / 2)))]);
    }

    [Theory]
    [InlineData(GameMode.EASY, 7)]
    [InlineData(GameMode.ELITE2, 40)]
    [InlineData(GameMode.EXPERT, 14)]
    public void A_stage_is_solved_by_dragging(GameMode mode, int stage)
    {
        using var game = new TestGame();
        var frame = Enter(mode, stage);
        var colors = Level.lstAnswer.Count;

        for (var color = 0; color < colors; color++)
        {
            // Asked before each line, so the stage may not count as passed until the last one is
            // drawn.
            Assert.False(StageModel.inst.HasPassed(GameName.FLOW, mode, stage));
            Draw(frame, color);
        }

        Assert.True(StageModel.inst.HasPassed(GameName.FLOW, mode, stage));
        // The last line has its sound of joining too, and the sound of the finish must come after
        // it.
        Assert.Equal(colors, game.Sounds.Count(sound => sound == "Sound/Flow/link_complete"));
        Assert.Equal("Sound/Tangram/finish", game.Sounds[^1]);
        // A solved board takes no more touches.
        Assert.False(frame.Touchable);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Each_hint_draws_a_line_for_its_price()
    {
        using var game = new TestGame(store =>
        {
            store.Set("gold", 120);
            store.Set("freeTipsUsedCnt", 2);
        });
        var frame = Enter(GameMode.EASY, 7);
        // One free hint is left, so the first click costs nothing. The next two cost 50 each, and
        // the fourth finds only 20 and changes nothing.
        foreach (var coins in new[] { 120, 70, 20, 20 })
        {
            HeadlessHost.Click(frame.frmBottom.comAdTips);
            Assert.Equal(coins, CharModel.inst.gold);
            HeadlessHost.Run(0.5f);
        }
        Assert.Equal(3, GamePlayMonitor.TipCount);
        // Three hints mark both ends of their lines, which makes 6 cells.
        Assert.Equal(6, frame.frmPlay.Children.OfType<UIFlowGridFrame>().Count(cell => cell.imgTip.Visible));

        // A way round was asked for, but the pair is joined by the short one: the hint draws that line anew.
        WindowManager.CloseAllWindow();
        // Brings the 20 left over to 120, enough for one more hint at 50.
        CharModel.inst.AddGold(100);
        var level = new FlowLevelData
        {
            width = 2,
            height = 2,
            lstGridData = [.. Enumerable.Repeat(FlowGridState.Normal, 4)],
            lstAnswer = [new() { lstGridIndex = [0, 2, 3, 1] }],
        };
        WindowManager.Open(WindowId.FLOW_RECT, null, level);
        HeadlessHost.Run(1);
        frame = (UIFlowFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        var cells = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        // The pair 0 and 1 is joined directly. Cells 2 and 3 stay empty, so the stage is not
        // passed yet.
        HeadlessHost.Drag(cells[0].LocalToGlobal(new SKPoint(50, 50)), cells[1].LocalToGlobal(new SKPoint(50, 50)));
        Assert.Equal((120, false), (CharModel.inst.gold, StageModel.inst.HasPassed(GameName.FLOW, GameMode.EASY, 7)));
        HeadlessHost.Click(frame.frmBottom.comAdTips);
        // The level was handed straight to the window, so the pass is booked on the stage still
        // selected, which is easy 7.
        Assert.Equal((70, true), (CharModel.inst.gold, StageModel.inst.HasPassed(GameName.FLOW, GameMode.EASY, 7)));
    }

    [Fact]
    public void After_a_reset_the_hint_says_that_the_players_own_right_line_comes_back_for_nothing()
    {
        using var game = TestGame.InLobby(store => store.Set("freeTipsUsedCnt", 2));
        var frame = Enter(GameMode.EASY, 7);
        // The player draws one right line, and the click then uses up the last free hint, which
        // turns the button to paid. After the reset it says free although no free hint is left,
        // because right lines that were there before return without payment.
        Draw(frame, Level.lstAnswer.Count - 1);
        HeadlessHost.Click(frame.frmBottom.comAdTips);
        HeadlessHost.Run(0.5f);
        Assert.Equal("paid", frame.frmBottom.comAdTips.ctrlState.SelectedPage);
        HeadlessHost.Click(frame.frmBottom.btnReset);
        HeadlessHost.Run(0.1f);
        Assert.Equal("free", frame.frmBottom.comAdTips.ctrlState.SelectedPage);
    }

    /// <summary>There is no undo: a line that a stray press cuts is lost.</summary>
    [Theory]
    [InlineData(GameName.FLOW, GameMode.EASY)]
    [InlineData(GameName.FLOW, GameMode.ELITE2)]
    [InlineData(GameName.FLOW, GameMode.EXPERT)]
    [InlineData(GameName.FLOW_EXTEND, GameMode.EASY)]
    public void A_press_beside_the_board_touches_no_line(GameName name, GameMode mode)
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(7, mode, name);
        HeadlessHost.Run(1);
        var frame = (UIFlowFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        // The last colour is left out, because a solved board would ignore touches and the clicks
        // below would prove nothing.
        for (var color = 0; color < Level.lstAnswer.Count - 1; color++)
            Draw(frame, color);
        var (joined, bar) = (frame.frmPlay.frmAim.txtJoined.Text, frame.frmPlay.frmAim.barFilled);

        // Clicks every 10 units along the upper and the lower edge of the bar, beginning 300 units
        // to its left. Any cut line would change the number of joined pairs.
        for (var x = -300f; x <= bar.Width; x += 10)
            foreach (var y in new[] { 0, bar.Height })
                HeadlessHost.Click(bar.LocalToGlobal(new SKPoint(x, y)));
        Assert.Equal(joined, frame.frmPlay.frmAim.txtJoined.Text);
    }

    [Fact]
    public void A_hint_while_the_finger_still_draws_the_last_line_is_no_help()
    {
        using var game = new TestGame();
        var frame = Enter(GameMode.EASY, 7);
        var last = Level.lstAnswer.Count - 1;
        for (var color = 0; color < last; color++)
            Draw(frame, color);
        var cells = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        // Child and cell numbers agree on this board, so no translation as in Drag is needed.
        var way = Level.lstAnswer[last].lstGridIndex.ConvertAll(cell => cells[cell].LocalToGlobal(new SKPoint(50, 50)));
        // The finger goes down and is not lifted. A step of time after each move lets the board
        // take them one by one, so the line is complete while the touch still lasts.
        App.Input.PostPress(way[0]);
        HeadlessHost.Run(Time.Step);
        foreach (var at in way)
        {
            App.Input.PostMove(at);
            HeadlessHost.Run(Time.Step);
        }
        var hints = new List<int>();
        // The listener is added when the line is already complete. That it hears exactly one pass
        // shows that the stage was not passed while the finger was drawing, and the tip count of 0
        // shows that the hint was not counted as help.
        Message.AddListener(MsgType.STAGE_PASS, _ => hints.Add(GamePlayMonitor.TipCount));
        // As the keyboard presses it.
        frame.frmBottom.comAdTips.FireClick();
        Assert.Equal([0], hints);
        Assert.Equal(0, CharModel.inst.FreeTipCnt);
    }

    [Fact]
    public void A_line_counts_that_is_drawn_before_all_cells_are_there()
    {
        using var game = new TestGame();
        // The first entry runs to its end just to learn where the cells finally lie. The second is
        // drawn on after 0.1, when cells may be missing or still on their way, and the line must
        // be joined all the same.
        var frame = Enter(GameMode.EASY, 7);
        var cells = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        var way = Level.lstAnswer[0].lstGridIndex.ConvertAll(cell => cells[cell].LocalToGlobal(new SKPoint(50, 50)));
        WindowManager.CloseAllWindow();
        Enter(GameMode.EASY, 7, wait: 0.1f);
        HeadlessHost.Drag([.. way]);
        Assert.Contains("Sound/Flow/link_complete", game.Sounds);
    }

    [Fact]
    public void A_press_ends_the_motion_in_which_a_hint_takes_a_line_back()
    {
        using var game = new TestGame();
        // Five rows of five, each a colour of its own, so a row is one line and the numbers of
        // covered cells below are easy to follow.
        WindowManager.Open(WindowId.FLOW_RECT, null, new FlowLevelData
        {
            width = 5, height = 5, lstGridData = [.. Enumerable.Repeat(FlowGridState.Normal, 25)],
            lstAnswer = [.. Enumerable.Range(0, 25).Chunk(5).Select(line => new FlowAnswerData { lstGridIndex = [.. line] })],
        });
        HeadlessHost.Run(1);
        var frame = (UIFlowFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        int Covered() => frame.frmPlay.Children.OfType<UIFlowGridFrame>().Count(cell => cell.frmLineBg.Visible);

        // The line goes 0, 1, 6. The hint then draws the whole first row, while cell 6 is still
        // covered by the part that is being taken back: 5 + 1.
        GoAstray(frame);
        Message.Send(MsgType.FREE_USE_TIP);
        Assert.Equal(5 + 1, Covered());
        // The middle is cell 12, which is on no line and no end, so the press does nothing but end
        // the motion, and cell 6 becomes bare.
        HeadlessHost.Click(frame.frmPlay.LocalToGlobal(new SKPoint(frame.frmPlay.Width / 2, frame.frmPlay.Height / 2)));
        Assert.Equal(5, Covered());
        Draw(frame, 4);
        // The last row adds its five cells, which shows that the board still takes lines after the
        // broken-off motion.
        Assert.Equal(5 + 5, Covered());
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_window_may_close_while_its_board_is_built()
    {
        using var game = new TestGame();
        // After 0.12 only part of the board is there. Closing has to give back the ten cells made
        // so far, and the wait that follows would bring a complaint if building went on without
        // its window.
        Enter(GameMode.EASY, 1, wait: 0.12f);
        WindowManager.CloseAllWindow();
        HeadlessHost.Run(1);
        Assert.Equal(10, FlowFrameObjectPool.inst.Count);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Cells_serve_one_board_after_another()
    {
        using var game = new TestGame();
        var frame = Enter(GameMode.ELITE2, 3);
        Draw(frame, 0);
        Message.Send(MsgType.FREE_USE_TIP);
        // In the middle of the wave or of their entry, cells stand out of place and are pale.
        WindowManager.CloseAllWindow();
        // The board had 49 cells, and closing puts them all into the pool, in whatever state the
        // wave left them.
        Assert.Equal(49, FlowFrameObjectPool.inst.Count);

        frame = Enter(GameMode.EASY, 1);
        // The easy board takes 25 of the 49, so 24 remain and each of its cells is a used one.
        Assert.Equal(24, FlowFrameObjectPool.inst.Count);
        foreach (var cell in frame.frmPlay.Children.OfType<UIFlowGridFrame>())
        {
            // A cell from the pool must look like a new one: opaque, in its place, and without the
            // line, bridge or hint of the board before.
            Assert.Equal((1, 0), (cell.Alpha, cell.frmLine.Y));
            Assert.All([cell.frmLineBg, cell.frmLineBg2, cell.frmLine2, cell.imgBridge, cell.imgTip],
                (Element part) => Assert.False(part.Visible));
        }
        var endPoints = Level.lstAnswer.Count * 2;
        // On a fresh board a line piece shows only at the end points, two for each colour.
        Assert.Equal(endPoints, frame.frmPlay.Children.OfType<UIFlowGridFrame>().Count(cell => cell.frmLine.Visible));

        // After a change of language the puzzle side starts anew, and nothing old is left.
        Message.Send(MsgType.PRELOAD_FINISH);
        Assert.Equal(0, FlowFrameObjectPool.inst.Count);
    }

    [Fact]
    public void Of_many_left_boards_only_some_cells_are_kept()
    {
        using var game = TestGame.InLobby();
        for (var stage = 1; stage <= 5; stage++)
        {
            // Joining the next stage leaves the one before, which LeftStages may hold on to with
            // its cells. That is why Forget has to come before the pool is counted.
            LobbyUtils.JoinGame(stage, GameMode.ELITE, GameName.FLOW);
            HeadlessHost.Run(1);
        }
        LobbyUtils.BackToStage();
        LeftStages.inst.Forget();
        // The five boards have more cells than the pool keeps, so it stops at 200.
        Assert.Equal(200, FlowFrameObjectPool.inst.Count);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(GameName.FLOW)]
    [InlineData(GameName.FLOW_EXTEND)]
    public void The_first_stage_and_the_first_with_bridges_say_what_to_do(GameName name)
    {
        using var game = new TestGame();
        var hasBridges = false;
        // Goes through the modes until there is no level file for the next one. Files count modes
        // from 1, hence the cast plus one.
        for (var mode = GameMode.EASY; FlowIOManager.LoadLevelData(name, (int)mode + 1, 1) is { } level; mode++)
        {
            // True once at most: the flag set in the next line keeps later modes with bridges
            // silent. The assertion after the loop makes sure that a mode with bridges was met at
            // all.
            var isFirstBridge = !hasBridges && level.lstBridgeIndex.Count > 0;
            hasBridges |= isFirstBridge;
            Assert.Equal(mode == GameMode.EASY ? "Join the pairs and fill every cell"
                : isFirstBridge ? "Two lines cross each bridge, and both run straight" : "", Said(mode, 1));
            Assert.Equal("", Said(mode, 2));
        }
        Assert.True(hasBridges);

        // Reads the text before closing the window, so that the next stage starts without an open
        // one.
        string Said(GameMode mode, int stage)
        {
            var text = Enter(mode, stage, game: name).frmPlay.txtGuideTip.Text;
            WindowManager.CloseAllWindow();
            return text;
        }
    }

    [Fact]
    public void The_aim_counts_pairs_and_cells_and_a_hand_shows_the_next_line()
    {
        using var game = new TestGame();
        var frame = Enter(GameMode.EASY, 1);
        var aim = frame.frmPlay.frmAim;
        var hand = frame.frmPlay.Children.OfType<UI.Common.UICommonGuideFrame>().Single();
        Assert.Equal("0%", aim.txtFilled.Text);

        // Its way is no help to whoever goes another.
        var cells = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        // Two cells that leave the hand's way hide it; the reset brings it back for the loop
        // below.
        HeadlessHost.Drag([.. new[] { 3, 2 }.Select(cell => cells[cell].LocalToGlobal(new SKPoint(50, 50)))]);
        Assert.False(hand.Visible);
        HeadlessHost.Click(frame.frmBottom.btnReset);

        for (var color = 0; color < Level.lstAnswer.Count; color++)
        {
            // The hand has to be there before each line, as it moves on to the next pair, and it
            // goes once all are joined.
            Assert.True(hand.Visible);
            Draw(frame, color);
        }
        Assert.False(hand.Visible);
        Assert.Equal("100%", aim.txtFilled.Text);
        // The number of joined pairs stands inside markup, so the closing tags are part of the
        // text looked for.
        Assert.Contains($"{Level.lstAnswer.Count}[/b][/size] of {Level.lstAnswer.Count}", aim.txtJoined.Text);
    }

    /// <summary>The finger is seen at both ends only: a line that knew nothing between would go along the board's edge.</summary>
    [Fact]
    public void A_line_keeps_below_a_fast_finger()
    {
        using var game = new TestGame();
        // The level's own line runs along the upper and the right edge, so a line that followed
        // the solution would miss the cells 5 and 10 asked for below.
        var level = new FlowLevelData
        {
            width = 4, height = 4, lstGridData = [.. Enumerable.Repeat(FlowGridState.Normal, 16)],
            lstAnswer = [new() { lstGridIndex = [0, 1, 2, 3, 7, 11, 15] }],
        };
        WindowManager.Open(WindowId.FLOW_RECT, null, level);
        HeadlessHost.Run(1);
        var frame = (UIFlowFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
        var cells = frame.frmPlay.Children.OfType<UIFlowGridFrame>().ToList();
        SKPoint At(int cell) => cells[cell].LocalToGlobal(new SKPoint(50, 50));

        // The step after the press lets the board see the finger at cell 0. Move and release then
        // come together, and the cells between have to be found from those two places.
        App.Input.PostPress(At(0));
        HeadlessHost.Run(Time.Step);
        App.Input.PostMove(At(15));
        App.Input.PostRelease(At(15));
        HeadlessHost.Run(Time.Step * 2);
        // Cells 0, 5, 10 and 15 are the diagonal. The line moves from side to side, so it covers
        // others too, and those are left open.
        Assert.All([0, 5, 10, 15], cell => Assert.True(cells[cell].frmLineBg.Visible));
    }
}
