/*
 * Plays the game through its window: keys, swipes and clicks go in through HeadlessHost, and
 * texts, sounds, body cells, pixels and the stored progress are checked. A test first makes a
 * TestGame; then Enter joins a stage and returns its stored answer, or Open shows a board drawn as
 * text. Frame is fetched anew at each use and needs an open play window. The seconds that the host
 * is run between two inputs decide whether a slide, a guide or a hint is still under way, so they
 * are part of what is tested.
 */
using Parlour.UI.MazeDash;

namespace Parlour.Tests.Puzzles;

public sealed class MazeDashPlayTests
{
    /// <summary>
    /// Indexed by the value of a direction: RIGHT 0, DOWN 1, LEFT 2, UP 3. The order must match the
    /// enum. Adding 2 modulo 4 gives the opposite direction.
    /// </summary>
    static readonly Key[] Keys = [Key.Right, Key.Down, Key.Left, Key.Up];

    static UIMazeDashFrame Frame => (UIMazeDashFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    /// <summary>
    /// Tells how many cells are still to be filled, as in "11 left", and is empty once the stage is
    /// solved.
    /// </summary>
    static string Left => Frame.txtLeft.Text;

    /// <summary>
    /// Returns the moves that solve the stage, the first one first. Level files count modes from 1
    /// and the enum from 0, so HARD, which is 2, is read as mode 3.
    /// </summary>
    static MazeDashDirection[] Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.MAZE_DASH);
        HeadlessHost.Run(0.5f);
        return [.. MazeDashIOTool.LoadLevelData((int)mode + 1, stage)!.staAnswer];
    }

    static bool HasPassed(GameMode mode, int stage) => StageModel.inst.HasPassed(GameName.MAZE_DASH, mode, stage);

    static void Swipe(float dx, float dy) => HeadlessHost.Drag(new(320, 560), new(320 + dx, 560 + dy));

    [Theory]
    [InlineData(GameMode.NORMAL, 21, 0)]
    [InlineData(GameMode.ELITE2, 40, 0)]
    [InlineData(GameMode.ELITE2, 9, 0.3f)]
    public void A_stage_is_solved_by_keys_however_quick(GameMode mode, int stage, float wait)
    {
        using var game = TestGame.InLobby();
        var answer = Enter(mode, stage);
        foreach (var move in answer)
        {
            // Checked before each press: the stage mustn't count as solved too early, and who is
            // on the right way mustn't be told that he is stuck.
            Assert.Equal((false, false), (HasPassed(mode, stage), Frame.frmGuide2.Visible));
            HeadlessHost.Press(Keys[(int)move]);
            // A bump widens the head, and a wider cell behind it would stand out of the body.
            Assert.All(Frame.frmContent.frmPlay.Children.OfType<UIMazeDashPlayerBody>()
                .Where(cell => cell.ctrlType.SelectedPage is not ("Head" or "Init")), cell => Assert.Equal(1, cell.imgBody1.ScaleX));
            // With a wait of 0 the next key comes while the slide still runs. 0.3 seconds let it
            // end, as a slide takes 0.1.
            HeadlessHost.Run(wait);
        }
        HeadlessHost.Run(0.2f);
        Assert.True(HasPassed(mode, stage));
        Assert.Equal("Sound/MazeDash/finish", game.Sounds.Last(sound => sound.Contains("Dash")));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Keys_that_fall_into_one_frame_count_in_their_order()
    {
        using var game = TestGame.InLobby();
        foreach (var move in Enter(GameMode.NORMAL, 21))
            App.Input.PostKey(Keys[(int)move]);
        // No time has passed between the posts, so the whole answer is waiting when the host runs.
        // A key lost or swapped would lead the snake astray.
        HeadlessHost.Run(1);
        Assert.True(HasPassed(GameMode.NORMAL, 21));
    }

    [Fact]
    public void Who_leaves_while_the_solving_slide_still_runs_has_solved_the_stage()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        App.Input.PostKey(Key.Right);
        // One step begins the slide but doesn't end it, so the stage isn't solved yet when Escape
        // is pressed.
        HeadlessHost.Run(Time.Step);
        Assert.False(HasPassed(GameMode.EASY, 1));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(2);
        Assert.Equal((true, false), (HasPassed(GameMode.EASY, 1), WindowManager.Opened(WindowId.FINISH)));
        Assert.Empty(game.Complaints);
    }

    /// <summary>Left of "Next" is the way home. But who hasn't seen yet that the stage is solved goes on with Enter.</summary>
    [Theory]
    [InlineData(2.5f, 1, false)]
    [InlineData(0.25f, 10, true)]
    [InlineData(0.85f, 2, true)]
    public void Left_and_Enter_lead_home_from_a_solved_stage_unless_one_still_slides(float pause, int slides, bool goesOn)
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        HeadlessHost.Press(Key.Right);
        // The pause between two presses decides, not the time since the stage was solved: ten
        // presses 0.25 seconds apart take 2.5 seconds, just like the single one, but they still
        // pass for swipes, and Enter goes on to stage 2.
        for (; slides > 0; slides--)
        {
            HeadlessHost.Run(pause);
            HeadlessHost.Press(Key.Left);
        }
        Assert.True(WindowManager.Opened(WindowId.FINISH));
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((goesOn, goesOn ? 2 : 1), (GamePlayMonitor.PlayWindow != null, GameSltInfo.num));
    }

    [Fact]
    public void A_reset_that_comes_while_the_solving_slide_still_runs_takes_nothing_away()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        App.Input.PostKey(Key.Right);
        HeadlessHost.Run(Time.Step);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((true, ""), (HasPassed(GameMode.EASY, 1), Left));
    }

    [Fact]
    public void The_guide_shows_each_swipe_of_the_first_stages()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(2, GameMode.EASY, GameName.MAZE_DASH);
        HeadlessHost.Run(Time.Step);
        // Whoever begins to read while the screen arrives isn't interrupted.
        Assert.Equal(2, Frame.ctrlGuide.SelectedIndex);
        HeadlessHost.Run(0.5f);
        // The number of the guide that plays is the value of the direction it asks for: 0 for
        // RIGHT, then 3 for UP, then 2 for LEFT.
        Assert.Equal((true, true, 2), (Frame.imgHand.Visible, Frame.tGuide0.Playing, Frame.ctrlGuide.SelectedIndex));

        // A bump into a wall doesn't end the lesson.
        Swipe(0, -80);
        HeadlessHost.Run(0.2f);
        // A swipe may begin beside the board.
        HeadlessHost.Drag(new(320, 980), new(400, 980));
        HeadlessHost.Run(0.2f);
        Assert.Equal((false, true), (Frame.tGuide0.Playing, Frame.tGuide3.Playing));
        // The reset takes the lessons back to the first one along with the board.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((true, false), (Frame.tGuide0.Playing, Frame.tGuide3.Playing));
        Swipe(80, 0);
        HeadlessHost.Run(0.2f);
        // 79 to the right and 80 up: the longer part decides, so this is a swipe up.
        Swipe(79, -80);
        HeadlessHost.Run(0.2f);
        Assert.True(Frame.tGuide2.Playing);
        // Half the length of the other swipes is still enough.
        Swipe(-40, 0);
        HeadlessHost.Run(0.2f);
        Assert.False(Frame.imgHand.Visible);
        Assert.True(HasPassed(GameMode.EASY, 2));
    }

    [Fact]
    public void The_first_stage_with_something_new_explains_it()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 3);
        // The text of the third stage is in the set from the start, so a new thing that is met
        // with that same text fails too.
        var (seen, told) = (new HashSet<string>(), new HashSet<string> { Frame.txtGuide1.Text });
        for (var mode = GameMode.EASY; mode <= GameMode.ELITE2; mode++)
            for (var stage = 1; MazeDashIOTool.LoadLevelData((int)mode + 1, stage) is { } level; stage++)
            {
                // A stage becomes a set such as "item 3" and "2 snakes". It is entered if one of
                // them wasn't met before; a new mixture of known things is skipped. The inner loop
                // ends at the first number that has no level.
                var things = level.dicItemData.Values.Select(item => $"item {item.itemId}")
                    .Append($"{level.lstPlayerData.Count} snakes").ToHashSet();
                if (things.IsSubsetOf(seen))
                    continue;
                seen.UnionWith(things);
                Enter(mode, stage);
                // Add returns false for a text that was already there, so two stages with
                // something new can't share one.
                Assert.True(told.Add(Frame.txtGuide1.Text), $"{mode} {stage} brings something new without a word.");
            }
    }

    /// <summary>Whoever buys a late mode hasn't seen the others.</summary>
    [Theory]
    [InlineData(GameMode.HARD, "locks", "Cracked")]
    [InlineData(GameMode.ELITE, "whirl", "locks", "Arrows")]
    [InlineData(GameMode.ELITE2, "whirl", "locks", "Arrows")]
    public void A_late_mode_explains_one_thing_after_the_other(GameMode mode, params string[] words)
    {
        using var game = TestGame.InLobby();
        var told = new List<string>();
        for (var stage = 1; stage <= 4; stage++)
        {
            Enter(mode, stage);
            told.Add(Frame.txtGuide1.Text);
        }
        // A word must occur in exactly one of the four texts, so a thing is neither left out nor
        // explained twice.
        Assert.All(words, word => Assert.Single(told, text => text.Contains(word)));
    }

    [Fact]
    public void A_hint_leads_back_to_the_answer_and_plays_two_moves_that_nothing_disturbs()
    {
        // With nine free hints used, hints are paid in gold at 50 apiece: 170 becomes 120 and then
        // 70.
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 170);
            store.Set("freeTipsUsedCnt", 9);
        });
        var answer = Enter(GameMode.HARD, 30);
        // A second model, played without the window, tells how many cells must be left after three
        // moves: the player's right one and two from the hint.
        var model = MazeDashAfter(answer.Take(3));
        HeadlessHost.Press(Keys[(int)answer[0]]);
        HeadlessHost.Run(0.2f);
        // Astray: the first move that isn't the answer's.
        HeadlessHost.Press(Keys[((int)answer[1] + 2) % 4]);

        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.Equal(120, CharModel.inst.gold);
        // Eight presses while the hint plays. They may hurry it, but they must not move a snake
        // themselves.
        foreach (var key in Keys.Concat(Keys))
            HeadlessHost.Press(key);
        HeadlessHost.Run(0.3f);
        Assert.Equal(($"{model.State.needFillCount} left", true), (Left, Frame.frmBottom.comAdTips.Enabled));

        // The next one goes on from there.
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(1);
        Assert.Equal($"{MazeDashAfter(answer.Take(5)).State.needFillCount} left", Left);
        Assert.Equal(70, CharModel.inst.gold);

        // After a reset one press brings both back, also for who has no coins.
        CharModel.inst.UseGold(50);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        HeadlessHost.Press(Keys[(int)answer[0]]);
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(1);
        // 20 gold are too few for a new hint, yet the board stands at five moves again, since both
        // hints were paid for before the reset. The free replay still counts as the third hint.
        Assert.Equal(($"{MazeDashAfter(answer.Take(5)).State.needFillCount} left", 20, 3), (Left, CharModel.inst.gold,
            GamePlayMonitor.TipCount));
        // Moves beyond the fifth would have to be paid for, so the purchase window opens.
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
    }

    /// <summary>Otherwise it would be over before one sees what has changed. Who is in a hurry needn't wait.</summary>
    [Theory]
    [InlineData(false, 0.35f, 1)]
    [InlineData(false, 0.95f, 3)]
    [InlineData(true, 0.45f, 3)]
    public void A_hint_that_takes_a_wrong_way_back_goes_on_when_that_was_seen(bool isHurried, float seconds, int moves)
    {
        using var game = TestGame.InLobby();
        var answer = Enter(GameMode.HARD, 30);
        HeadlessHost.Press(Keys[(int)answer[0]]);
        HeadlessHost.Press(Keys[((int)answer[1] + 2) % 4]);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        if (isHurried)
            HeadlessHost.Press(Key.Up);
        // The wrong move is taken back first. After 0.35 seconds the board still stands at one
        // move; after 0.95 both moves of the hint are made. A key press cuts the wait short, so
        // 0.45 is enough.
        HeadlessHost.Run(seconds);
        Assert.Equal($"{MazeDashAfter(answer.Take(moves)).State.needFillCount} left", Left);
    }

    /// <summary>The stage "Hard 30" after some moves.</summary>
    static MazeDashModel MazeDashAfter(IEnumerable<MazeDashDirection> moves)
    {
        var model = new MazeDashModel(MazeDashConfigData.BuiltIn(), MazeDashIOTool.LoadLevelData(3, 30)!);
        foreach (var move in moves)
            model.Move(move);
        return model;
    }

    /// <summary>After a reset the player's own moves before a hint come back with it.</summary>
    [Fact]
    public void Each_payment_tells_two_new_moves_and_only_the_last_one_comes_along()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.GOLD, 1000));
        var answer = Enter(GameMode.ELITE, 5);
        Assert.Equal(15, answer.Length);
        foreach (var move in answer.Take(4))
            HeadlessHost.Press(Keys[(int)move]);
        Hint();
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        var moves = new List<int>();
        while (!HasPassed(GameMode.ELITE, 5))
            moves.Add(Hint());
        // The hint before the reset led from 4 moves to 6, so these 6 come back at once. Two at a
        // time then lead to 8, 10 and 12, and the last hint brings the remaining 3 rather than
        // leave a single one: 15 in all.
        Assert.Equal([6, 2, 2, 2, 3], moves);
        // Six hints, counting the one before the reset. The replay of the 6 moves costs nothing;
        // of the other five, two are paid in gold and three are free.
        Assert.Equal((6, 3, 1000 - 2 * GlobalData.GAME_TIPS_COST),
            (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt, CharModel.inst.gold));

        int Hint()
        {
            // The sounds are cleared so that the count belongs to this hint alone. The half second
            // lets an earlier slide end, and the two seconds after the click give the hint time to
            // play out.
            game.Sounds.Clear();
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(Frame.frmBottom.comAdTips);
            HeadlessHost.Run(2);
            return game.Sounds.Count(sound => sound == "Sound/MazeDash/move");
        }
    }

    [Fact]
    public void A_board_without_an_answer_has_hints_nevertheless()
    {
        using var game = TestGame.InLobby();
        Open("1...", "....", "....");
        Assert.Equal("11 left", Left);
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Run(1);
        // A board made from text carries no stored answer, so the way has to be searched for. Two
        // moves fill 5 of the 11 cells, for example 3 to the right and 2 down.
        Assert.Equal(("6 left", 1), (Left, GamePlayMonitor.TipCount));
    }

    [Fact]
    public void A_reset_in_the_middle_of_a_hint_gives_everything_back()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.HARD, 30);
        var left = Left;
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        HeadlessHost.Run(1);
        Assert.Equal((left, true), (Left, Frame.frmBottom.comAdTips.Enabled));
        Assert.Contains("Sound/MazeDash/reset", game.Sounds);
    }

    [Fact]
    public void Who_is_stuck_is_shown_to_the_reset_button_and_later_to_the_hints()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.SHOW_MAZE_DASH_FAIL_GUIDE, 2));
        GetStuck();
        Assert.Equal((true, true, false), (Frame.frmGuide2.Visible, Frame.tResetGuide.Playing, Frame.tTipGuide.Playing));
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        // The stored value goes from 2 to 3 when the advice to reset is followed, and below to 4
        // when the hint is taken. tryCount goes up with further resets too.
        Assert.Equal((3, 1, false), (App.Store.Int(PrefsDef.SHOW_MAZE_DASH_FAIL_GUIDE), RouletteModel.inst.tryCount,
            Frame.frmGuide2.Visible));

        // Further resets teach nothing more.
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((3, 2), (App.Store.Int(PrefsDef.SHOW_MAZE_DASH_FAIL_GUIDE), RouletteModel.inst.tryCount));

        GetStuck();
        Assert.Equal((false, true), (Frame.tResetGuide.Playing, Frame.tTipGuide.Playing));
        HeadlessHost.Click(Frame.frmBottom.comAdTips);
        Assert.Equal((4, false), (App.Store.Int(PrefsDef.SHOW_MAZE_DASH_FAIL_GUIDE), Frame.frmGuide2.Visible));

        static void GetStuck()
        {
            // Some random play on the hardest boards ends without a way on, and soon.
            for (var random = new Random(3); GamePlayMonitor.PlayWindow == null || !Frame.frmGuide2.Visible;)
            {
                // Joins the stage at the start, and again should the window be gone. The loop head
                // asks for the window first, because Frame can't be read without one.
                if (GamePlayMonitor.PlayWindow == null)
                    Enter(GameMode.ELITE, 40);
                // The seed is fixed, so the same moves are drawn in each run of the test.
                HeadlessHost.Press(Keys[random.Next(4)]);
                HeadlessHost.Run(0.15f);
            }
        }
    }

    [Fact]
    public void Snakes_go_side_by_side_and_an_item_vanishes_when_a_head_gets_there()
    {
        using var game = TestGame.InLobby();
        var board = Open("1....K", "2.....", "......");
        var key = board.Children.OfType<UIMazeDashItemRender>().Single();
        HeadlessHost.Press(Key.Right);
        HeadlessHost.Run(0.03f);
        var heads = board.Children.OfType<UIMazeDashPlayerBody>().Where(body => body.ctrlType.SelectedPage == "Head").ToArray();
        // 0.03 seconds is within the slide of 0.1: the heads are level, and the key at the end of
        // the row still waits. 0.13 seconds is past it.
        Assert.Equal((2, heads[0].X, false), (heads.Length, heads[1].X, key.IsVanishing));
        HeadlessHost.Run(0.1f);
        Assert.True(key.IsVanishing);
        Assert.Contains("Sound/MazeDash/key_disappear", game.Sounds);
    }

    [Fact]
    public void A_body_bends_the_way_that_it_went()
    {
        using var game = TestGame.InLobby();
        var board = Open("1..", "...", "...");
        foreach (var key in new[] { Key.Right, Key.Down, Key.Left, Key.Up, Key.Right })
            HeadlessHost.Press(key);
        HeadlessHost.Run(0.2f);
        // The snake winds from the corner to the middle and bends on cells 2, 8, 6 and 3, each
        // time a quarter further. Its head on 4 is no bend.
        Assert.Equal([0, 90, 180, 270], board.Children.OfType<UIMazeDashPlayerBody>()
            .Where(body => body.ctrlType.SelectedPage == "Body2").Select(body => body.Rotation));
    }

    [Fact]
    public void What_has_vanished_or_been_used_comes_back_with_an_earlier_point()
    {
        using var game = TestGame.InLobby();
        var board = Open("1KT....", "....T..");
        // Seven columns are shrunk to the width of five.
        Assert.Equal(5 / 7f, board.ScaleX);
        var items = board.Children.OfType<UIMazeDashItemRender>().ToArray();
        HeadlessHost.Press(Key.Right);
        HeadlessHost.Run(0.2f);
        // The snake takes the key on 1, enters the teleporter on 2 and goes on from 11 to 13. All
        // three items are gone, and each of the two teleporters has left a trail.
        Assert.Equal((2, 0), (Trails(), items.Count(item => item is { Visible: true, IsVanishing: false })));

        HeadlessHost.Click(Frame.frmBottom.btnReset);
        HeadlessHost.Run(1);
        Assert.Equal((0, 3), (Trails(), items.Count(item => item is { Visible: true, imgItemIcon.Alpha: 1 })));

        int Trails() => board.Children.Count(child => child is { Visible: true } && child.GetType().Name == "TransferTrail");
    }

    [Fact]
    public void A_used_teleporter_keeps_its_colour()
    {
        using var game = TestGame.InLobby();
        var answer = Enter(GameMode.ELITE, 4);
        // The whirls turn when they come.
        HeadlessHost.Run(1);
        using var before = Look();
        // The last move is left out, so the stage isn't solved and the board is still there for
        // the second picture.
        foreach (var move in answer[..^1])
            HeadlessHost.Press(Keys[(int)move]);
        HeadlessHost.Run(0.3f);
        using var after = Look();
        // The ring round a whirl has the colour of the mouth, which lies across the border of the cell.
        var used = Frame.frmContent.frmPlay.Children.Where(child => child.Visible && child.GetType().Name == "TransferTrail")
            .Select(mouth => (Ring: At(before, mouth, new(81.5f, 81.5f)), Mouth: At(after, mouth, new(106, 55)))).ToList();
        // Two pairs were used, which makes four mouths, and the pairs must differ in colour.
        // Otherwise the next check would pass with one colour for all.
        Assert.Equal((4, 2), (used.Count, used.DistinctBy(colors => colors.Ring).Count()));
        Assert.All(used, colors => Assert.Equal(colors.Ring, colors.Mouth));

        static SKBitmap Look()
        {
            using var picture = HeadlessHost.Picture();
            return SKBitmap.FromImage(picture);
        }

        // The point is given within the mouth. In the picture from before, this is the place where
        // the mouth will lie later.
        static SKColor At(SKBitmap picture, Element mouth, SKPoint at)
        {
            var pixel = mouth.LocalToGlobal(at);
            return picture.GetPixel((int)pixel.X, (int)pixel.Y);
        }
    }

    /// <summary>
    /// Shows a board drawn as text without joining a stage, and returns the frame that it is played
    /// on. A TestGame must have been made before.
    /// </summary>
    static UIMazeDashPlayFrame Open(params string[] rows)
    {
        WindowManager.Open(WindowId.MAZE_DASH, null, MazeDashRulesTests.Board(rows));
        HeadlessHost.Run(0.5f);
        return Frame.frmContent.frmPlay;
    }

    [Fact]
    public void A_missing_level_opens_no_window()
    {
        using var game = TestGame.InLobby();
        Assert.False(GameManager.inst.CanEnter(GameName.MAZE_DASH, GameMode.EASY, 41));
        Assert.True(GameManager.inst.CanEnter(GameName.MAZE_DASH, GameMode.EASY, 40));
    }
}
