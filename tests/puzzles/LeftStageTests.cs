/*
 * Plays puzzle stages on a headless host, leaves them by various ways and checks what the player
 * finds when he comes back. Each test opens its own game with TestGame.InLobby, enters a stage
 * through LobbyUtils.JoinGame, plays it mostly by way of HintTests, leaves, and joins the same
 * stage again. What is compared lies in the static models, in the messages that were sent, or in
 * the pixels and the identity of the window. Content, Bars and HintButton look at the window that
 * is open at that moment, so they have to be read while the intended stage is shown.
 */
using Parlour.UI.Common;

namespace Parlour.Tests.Puzzles;

/// <summary>Whoever leaves an unsolved stage finds it as he left it, and nothing happens there meanwhile.</summary>
public sealed class LeftStageTests
{
    /// <summary>
    /// The order counts: A_stage_waits_as_it_was_left uses one way per visit and treats index 2,
    /// JoinLastStage, as the one that leads to another stage of the same game.
    /// </summary>
    static readonly Action[] Ways =
        [() => HeadlessHost.Press(Key.Escape), LobbyUtils.BackToLobby, () => LobbyUtils.JoinLastStage(null),
            () => LobbyUtils.JoinGame(7, GameMode.EASY, GameName.FLOW)];

    public static TheoryData<GameName> Puzzles => HintTests.Puzzles;

    static Component Content => GamePlayMonitor.PlayWindow!.ContentPane!;
    /// <summary>
    /// Looks only at the direct children of the content and throws unless exactly one has that
    /// type.
    /// </summary>
    static T Part<T>() where T : Element => Content.Children.OfType<T>().Single();

    /// <summary>Enters the last stage, which takes long.</summary>
    static void Enter(GameName name)
    {
        var info = LobbyModel.inst.GetGameBrief(name).arrInfos[^1];
        LobbyUtils.JoinGame(info.stageNum, info.mode, name);
        HeadlessHost.Run(4);
    }

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void A_stage_waits_as_it_was_left(GameName name)
    {
        using var game = TestGame.InLobby();
        // The seed comes from the game, so each run makes the same moves and a failure can be
        // repeated.
        var random = new Random((int)name);
        Enter(name);
        // The board before any move. Without it the test could pass on a game where the moves
        // leave no visible trace.
        var bare = Board();
        for (var visit = 0; visit < Ways.Length; visit++)
        {
            for (var act = 0; act < 3; act++)
                HintTests.Play(random);
            // Who leaves is free of Escape's hint.
            if (name != GameName.ESCAPE)
                HintTests.HintAndFollow();
            // A solved stage isn't expected to wait, so the remaining ways are left out for this
            // game.
            if (HintTests.IsSolved)
                break;
            // Lets the movements of the last move end, as the picture taken now is compared with
            // one taken after Enter has run equally long.
            HeadlessHost.Run(4);
            var (before, work) = (Board(), HintTests.WorkOf(name).ToHashSet());
            var counts = (GamePlayMonitor.TipCount, RouletteModel.inst.tryCount);
            Assert.True(Difference(bare, before) > 200);

            Ways[visit]();
            HeadlessHost.Run(1);
            // In another stage of the same game, which may have the same models.
            if (visit == 2)
                HintTests.Play(random);
            Enter(name);
            // The picture may differ in fewer than 3000 pixels because of running effects. The
            // work must be the same exactly, but as a set, so its order doesn't matter.
            Assert.True(Difference(before, Board()) < 3000 && work.SetEquals(HintTests.WorkOf(name)), $"Changed after visit {visit}");
            Assert.Equal(counts, (GamePlayMonitor.TipCount, RouletteModel.inst.tryCount));
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>A hint that moves, or is still being looked for, waits with its stage.</summary>
    [Theory]
    [MemberData(nameof(Puzzles))]
    public void Nothing_happens_in_a_stage_that_is_away(GameName name)
    {
        using var game = TestGame.InLobby();
        Enter(name);
        // Taken before the click, because the hint may be charged at the click or only later.
        var full = Purse();
        HintButton.FireClick();
        // No time runs between the click and the leaving, so the hint is still under way when the
        // stage goes.
        LobbyUtils.BackToStage();
        HeadlessHost.Run(1);
        var (before, sounds, windows) = (Purse(), game.Sounds.Count, App.Root.Windows.ToList());
        // A hint button that still listened would answer this. Purse, sounds and windows therefore
        // have to stay as they were noted after leaving.
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(10);
        Assert.Equal((before, sounds), (Purse(), game.Sounds.Count));
        Assert.Equal(windows, App.Root.Windows);

        Enter(name);
        Assert.False(HintTests.IsSolved);
        HintTests.HintAndFollow();
        // Shows only that the hint was paid for at some time, before leaving or after the return.
        Assert.NotEqual(full, Purse());
        Assert.Empty(game.Complaints);

        static (int, int, int) Purse() =>
            (CharModel.inst.gold, CharModel.inst.FreeTipCnt, LobbyModel.inst.FetchPassCount(GameSltInfo.name));
    }

    [Fact]
    public void A_finger_that_is_down_is_lifted_before_its_stage_goes()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(3, GameMode.EASY, GameName.BLOCK);
        HeadlessHost.Run(1);
        var level = BlockTests.Level;
        // Set after joining, so that only play can bring the mode back to EASY. The check in the
        // loop stands before the next JoinGame for the same reason.
        LobbyModel.inst.SaveGotOn(GameName.BLOCK, GameMode.NORMAL);
        for (var index = 0; index < level.lstShape.Count; index++)
        {
            var well = ((UI.Block.UIBlockFrame)Content).frmPlay.frmNotPlacedPos.Wells[index];
            // Drags the piece from the middle of its well to its place in the solution and keeps
            // the finger down. Leaving is what drops it.
            HeadlessHost.Hold(well.LocalToGlobal(new SKPoint(well.Width / 2, well.Height / 2)),
                BlockTests.FingerFor(level, index, level.lstShape[index].tipPos));
            if (index == level.lstShape.Count - 1)
                break;
            // The piece lies on the board by that, so the game goes on here.
            HeadlessHost.Press(Key.Escape);
            Assert.Equal(GameMode.EASY, LobbyModel.inst.GetGotOnMode(GameName.BLOCK));
            LobbyUtils.JoinGame(3, GameMode.EASY, GameName.BLOCK);
            HeadlessHost.Run(1);
        }
        // The last piece is still held, so the stage is not yet passed. Escape lets it fall, which
        // solves the stage on the way out.
        Assert.False(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.EASY, 3));
        HeadlessHost.Press(Key.Escape);
        Assert.True(StageModel.inst.HasPassed(GameName.BLOCK, GameMode.EASY, 3));
        LobbyUtils.JoinGame(3, GameMode.EASY, GameName.BLOCK);
        // A stage solved in leaving starts afresh instead of showing its solved board.
        Assert.False(HintTests.IsSolved);
    }

    /// <summary>Its water would run at each turn of a pipe here.</summary>
    [Fact]
    public void A_stage_that_was_solved_meanwhile_hears_nothing_of_the_one_that_waited()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(30, GameMode.EASY, GameName.PLUMBER);
        LobbyUtils.JoinGame(8, GameMode.EASY, GameName.PLUMBER);
        HeadlessHost.Run(1);
        // One hint need not solve the stage, so they are followed until it is solved.
        while (!HintTests.IsSolved)
            HintTests.HintAndFollow();
        LobbyUtils.JoinGame(30, GameMode.EASY, GameName.PLUMBER);
        var found = 0;
        // Added only now, as solving stage 8 may send the same message and would be counted too.
        Message.AddListener(MsgType.FIND_ONE_ANSWER_PATH, _ => found++);
        PipeModel.RequestRefresh();
        Assert.Equal(0, found);
    }

    [Fact]
    public void What_listens_for_a_window_rests_and_ends_with_it()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(7, GameMode.EASY, GameName.FLOW);
        var (window, heard) = (GamePlayMonitor.PlayWindow!, "");
        // The last argument ties a listener to an owner: here the window, then a part inside it,
        // then none.
        Message.AddListener(MsgType.USE_TIP, _ => heard += "window ", window);
        Message.AddListener(MsgType.USE_TIP, _ => heard += "part ", Part<UITopAreaFrame>());
        Message.AddListener(MsgType.USE_TIP, _ => heard += "nobody's ");
        for (var visit = 0; visit < 2; visit++)
        {
            LobbyUtils.BackToStage();
            Message.Send(MsgType.USE_TIP);
            LobbyUtils.JoinGame(7, GameMode.EASY, GameName.FLOW);
            Message.Send(MsgType.USE_TIP);
        }
        // Each round gives "nobody's " while the stage is away and "nobody's window part " after
        // the return. The owned listeners come last then, although they were added first, so the
        // order among listeners changes with a visit.
        Assert.Equal("nobody's nobody's window part nobody's nobody's window part ", heard);

        heard = "";
        // Disposing the window also ends the listener of the part inside it.
        window.Dispose();
        Message.Send(MsgType.USE_TIP);
        Assert.Equal("nobody's ", heard);
    }

    [Fact]
    public void The_clock_of_a_Sudoku_stands_while_nobody_is_there()
    {
        using var game = TestGame.InLobby();
        Enter(GameName.SUDOKU);
        var clock = ((UI.Sudoku.UISudokuWindow)Content).lblTimer;
        var time = clock.Title;
        LobbyUtils.BackToStage();
        HeadlessHost.Run(60);
        Assert.Equal(time, clock.Title);
        Enter(GameName.SUDOKU);
        // Enter lets the game run for 4, enough for the clock to move on. The label is the one
        // fetched before leaving, so it also shows that the same window came back.
        Assert.NotEqual(time, clock.Title);
    }

    [Fact]
    public void Header_and_hint_button_know_what_has_changed_meanwhile()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(9, GameMode.EASY, GameName.FLOW);
        HeadlessHost.Run(1);
        // The time played so far, counted from Begun. The button is kept as an object, since the
        // same one must show the new state later.
        var (next, begun) = (Content.Children.OfType<UITopAreaFrame>().Single().btnNextLevel, App.Time.Now - StagePlay.Now.Begun);
        Assert.Equal((false, "free"), (next.Enabled, HintButton.ctrlState.SelectedPage));

        LobbyUtils.BackToStage();
        HeadlessHost.Run(60);
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.EASY, 9, false);
        // FreeTipCnt counts the free hints used up, not those left, so it climbs to the limit.
        while (CharModel.inst.FreeTipCnt < GlobalData.FREE_TIP_CNT)
            CharModel.inst.CostFreeTipOnce();
        LobbyUtils.JoinGame(9, GameMode.EASY, GameName.FLOW);
        Assert.Equal((true, "paid"), (next.Enabled, HintButton.ctrlState.SelectedPage));
        // The time away must not count: if 1 had been played before leaving, it is still about 1
        // on return and not 61.
        Assert.Equal(begun, App.Time.Now - StagePlay.Now.Begun, 0.1);
    }

    [Fact]
    public void Whoever_leaves_a_hint_of_Escape_is_free_of_it_and_has_it_again_for_nothing()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(12, GameMode.HARD, GameName.ESCAPE);
        // The first two moves of the answer give the stage some work that must outlast both
        // visits.
        EscapePlayTests.Follow(EscapePlayTests.Answer(GameMode.HARD, 12).Take(2));
        var work = HintTests.WorkOf(GameName.ESCAPE).ToHashSet();
        for (var visit = 0; visit < 2; visit++)
        {
            HeadlessHost.Run(1);
            HeadlessHost.Click(HintButton);
            HeadlessHost.Run(1);
            // While the hint is shown it locks at least one bar. After the return none may be
            // locked.
            Assert.Contains(Bars, bar => !bar.IsDraggable);
            LobbyUtils.BackToStage();
            LobbyUtils.JoinGame(12, GameMode.HARD, GameName.ESCAPE);
            Assert.All(Bars, bar => Assert.True(bar.IsDraggable));
            Assert.True(work.SetEquals(HintTests.WorkOf(GameName.ESCAPE)));
        }
        // The hint was asked for twice, once per visit, but only the first was charged.
        Assert.Equal(1, CharModel.inst.FreeTipCnt);
    }

    static IEnumerable<UI.Escape.UIEscaper> Bars => ((UI.Escape.UIEscapeFrame)Content).frmPlay.room.Children.OfType<UI.Escape.UIEscaper>();

    /// <summary>What happens, and how many hints he has paid for who is told the same before and after it.</summary>
    public static TheoryData<string, int, Action> Beginnings => new()
    {
        { "another record", 2, () => RemoteSaveManager.inst.UseRemoteCoverLocal(Json.Tree("{}")) },
        { "another language", 1, LobbyUtils.RestartGame },
        { "forty other stages", 1, () =>
            {
                // All forty differ in mode from the stage that waits, so each is one more to keep.
                // The test asks only that the first is given up by then, not at which number.
                for (var stage = 1; stage <= 40; stage++)
                    LobbyUtils.JoinGame(stage, GameMode.NORMAL, GameName.FLOW);
            }
        },
    };

    [Theory]
    [MemberData(nameof(Beginnings))]
    public void A_stage_doesnt_wait_for_ever_but_what_was_paid_for_holds(string after, int paid, Action happens)
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(7, GameMode.EASY, GameName.FLOW);
        HintTests.HintAndFollow();
        var window = GamePlayMonitor.PlayWindow!;
        LobbyUtils.BackToStage();
        // Proves that leaving alone doesn't dispose the window, so that its end below is due to
        // what happens.
        Assert.False(window.IsDisposed);
        happens();
        Assert.True(window.IsDisposed, after);
        HeadlessHost.Run(3);
        LobbyUtils.JoinGame(7, GameMode.EASY, GameName.FLOW);
        HintTests.HintAndFollow();
        // With another record the first hint and the same one afterwards cost one each, which
        // makes 2. In the other cases the second is free and it stays at 1.
        Assert.Equal(paid, CharModel.inst.FreeTipCnt);
    }

    /// <summary>Somebody has drawn it, or it is part of a film.</summary>
    [Fact]
    public void A_board_that_belongs_to_no_stage_doesnt_wait()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(7, GameMode.NORMAL, GameName.FLOW);
        var left = (FlowWindow)GamePlayMonitor.PlayWindow!;
        LobbyUtils.BackToStage();
        // Opens a second window with the same id and level but without joining a stage, while the
        // first one waits.
        WindowManager.Open(left.windowId, null, left.Level);
        var drawn = GamePlayMonitor.PlayWindow!;
        HintTests.HintAndFollow();
        WindowManager.Close(left.windowId);
        // Closing disposes the drawn board at once, and following a hint on it has not made NORMAL
        // the mode last played.
        Assert.Equal((true, GameMode.EASY), (drawn.IsDisposed, LobbyModel.inst.GetGotOnMode(GameName.FLOW)));
        LobbyUtils.JoinGame(7, GameMode.NORMAL, GameName.FLOW);
        Assert.Same(left, GamePlayMonitor.PlayWindow);
    }

    static UIAdGameTipsCom HintButton => HintTests.All<UIAdGameTipsCom>(Content).Single();

    /// <summary>The board as it looks, between the header and the tools.</summary>
    static SKColor[] Board()
    {
        using var picture = HeadlessHost.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        // Pixels lie row by row, so multiplying by the width cuts out rows 130 to 979. A picture
        // lower than 980 rows would throw here.
        return pixels.Pixels[(130 * picture.Width)..(980 * picture.Width)];
    }

    /// <summary>Some effects go on without end, and a clock runs.</summary>
    static int Difference(SKColor[] before, SKColor[] after) => before.Zip(after).Count(pixel => pixel.First != pixel.Second);
}
