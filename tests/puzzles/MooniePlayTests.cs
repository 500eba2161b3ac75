/*
 * Plays stages through the play window with posted keys, drags and button clicks, and checks
 * slides, hints, resets, dead ends and what is drawn. Most tests open a lobby game, call Enter to
 * join a stage and get its stored answer, and then let the headless host run for a given time.
 * What is on the board is read from the text of the cells left, which After works out on a model
 * of its own for comparison. Times are part of the checks: a shorter or longer run can catch the
 * figure in another place.
 */
using Parlour.UI.Moonie;

namespace Parlour.Tests.Puzzles;

public sealed class MooniePlayTests
{
    /// <summary>
    /// Looked up at each use, since tests close the window and open another one in its place.
    /// </summary>
    static UIMooniePlayFrame Frame => (UIMooniePlayFrame)GamePlayMonitor.PlayWindow!.ContentPane!;
    static string Left => Frame.txtLeft.Text;

    /// <summary>
    /// Joins the stage and waits until the window is there. The level files count modes from 1 and
    /// the enum from 0, hence the added one.
    /// </summary>
    static List<Direction> Enter(GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, GameName.MOONIE);
        HeadlessHost.Run(0.5f);
        return MoonieLevelData.Load((int)mode + 1, stage)!.FindAnswer()!;
    }

    static bool HasPassed(GameMode mode, int stage) => StageModel.inst.HasPassed(GameName.MOONIE, mode, stage);

    /// <summary>
    /// Works because the keys bear the same names as the directions. The press itself already lets
    /// some steps run, unlike PostKey, which only puts the key in the queue.
    /// </summary>
    static void Press(Direction direction) => HeadlessHost.Press(Enum.Parse<Key>(direction.ToString()));

    [Theory]
    [InlineData(GameMode.NORMAL, 14, 0)]
    [InlineData(GameMode.ELITE2, 40, 0)]
    [InlineData(GameMode.ELITE2, 3, 0.3f)]
    public void A_stage_is_solved_by_keys_however_quick(GameMode mode, int stage, float wait)
    {
        using var game = TestGame.InLobby();
        foreach (var slide in Enter(mode, stage))
        {
            // Checked before each slide, so an answer with a useless last slide would fail here.
            Assert.False(HasPassed(mode, stage));
            Press(slide);
            HeadlessHost.Run(wait);
        }
        HeadlessHost.Run(0.3f);
        Assert.True(HasPassed(mode, stage));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Keys_that_fall_into_one_frame_count_in_their_order()
    {
        using var game = TestGame.InLobby();
        foreach (var slide in Enter(GameMode.NORMAL, 14))
            App.Input.PostKey(Enum.Parse<Key>(slide.ToString()));
        // The host hasn't run since the first key was posted, so the whole answer waits in the
        // queue when the first step begins.
        HeadlessHost.Run(1);
        Assert.True(HasPassed(GameMode.NORMAL, 14));
    }

    [Fact]
    public void Who_leaves_while_the_solving_slide_still_runs_has_solved_the_stage()
    {
        using var game = TestGame.InLobby();
        var answer = Enter(GameMode.EASY, 1);
        answer.SkipLast(1).ToList().ForEach(Press);
        // Posted instead of pressed, so that exactly one step passes and the slide is still under
        // way when Escape comes.
        App.Input.PostKey(Key.Down);
        HeadlessHost.Run(Time.Step);
        Assert.False(HasPassed(GameMode.EASY, 1));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(2);
        // The stage counts as solved, but the finish window must not open over the lobby that the
        // player has gone back to.
        Assert.Equal((true, false), (HasPassed(GameMode.EASY, 1), WindowManager.Opened(WindowId.FINISH)));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_slide_takes_a_fiftieth_of_a_second_a_cell()
    {
        using var game = TestGame.InLobby();
        // Four cells to the right, and the key itself takes two of sixty steps.
        Enter(GameMode.EASY, 1);
        Press(Direction.Right);
        // Four cells need 0.08 seconds. Two steps for the key and this wait make about 0.06, so
        // the sound of the stop is still to come; the next wait takes it past 0.1.
        HeadlessHost.Run(0.03f);
        Assert.DoesNotContain("Sound/Moonie/move", game.Sounds);
        HeadlessHost.Run(0.04f);
        Assert.Contains("Sound/Moonie/move", game.Sounds);

        // A finger that goes on the same way doesn't hurry it.
        game.Sounds.Clear();
        HeadlessHost.Hold(new(320, 660), new(320, 580));
        Assert.DoesNotContain("Sound/Moonie/move", game.Sounds);
        HeadlessHost.Run(0.04f);
        Assert.Contains("Sound/Moonie/move", game.Sounds);
    }

    [Fact]
    public void A_finger_that_rests_through_a_reset_doesnt_slide_again()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        var left = Left;
        HeadlessHost.Hold(new(200, 660), new(232, 660), new(260, 660));
        HeadlessHost.Run(0.3f);
        Assert.NotEqual(left, Left);
        // Fired directly, because a click by the pointer would disturb the finger that is still
        // held down.
        Frame.frmBottomArea.btnReset.FireClick();
        HeadlessHost.Run(0.5f);
        // Four more units the same way belong to the old drag, so they must not start a slide on
        // the fresh board.
        App.Input.PostMove(new(264, 660));
        HeadlessHost.Run(0.3f);
        Assert.Equal(left, Left);
    }

    [Fact]
    public void One_drag_can_mean_several_slides_and_the_lesson_takes_the_other_way_round_too()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 1);
        var left = Left;
        // 28 units are too short for a slide.
        HeadlessHost.Drag(new(200, 660), new(200, 632));
        Assert.Equal(left, Left);

        // Against a wall it isn't another way yet.
        Press(Direction.Left);
        Assert.True(HasHand());
        Press(Direction.Up);
        HeadlessHost.Run(0.3f);
        Assert.Equal((true, false), (left != Left, HasHand()));

        // A reset begins the lesson anew.
        HeadlessHost.Click(Frame.frmBottomArea.btnReset);
        Assert.True(HasHand());
        HeadlessHost.Run(0.3f);
        Assert.Equal(left, Left);
        // The new figure doesn't cover it.
        Assert.IsType<UI.Common.UICommonGuideFrame>(Frame.frmPlayArea.Children[^1]);

        // The drag may begin beside the board.
        HeadlessHost.Drag(new(200, 990), new(200, 890), new(320, 890), new(320, 990), new(200, 990));
        HeadlessHost.Run(0.3f);
        Assert.True(HasPassed(GameMode.EASY, 1));

        static bool HasHand() => Frame.frmPlayArea.Children.OfType<UI.Common.UICommonGuideFrame>().Any();
    }

    [Fact]
    public void Hints_show_five_slides_each_and_lead_to_the_end()
    {
        // The coins are put in the store before the game starts: 200 of them and no free hint
        // left, so each hint that is charged shows in the gold.
        using var game = TestGame.InLobby(NeedCoins);
        var answer = Enter(GameMode.HARD, 40);
        Assert.Equal(12, answer.Count);
        Press(answer[0]);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        Assert.False(Frame.tReset.Playing);
        // While the figure slides a press pays for nothing, and a swipe would spoil it.
        for (var press = 0; press < 3; press++)
        {
            HeadlessHost.Run(0.6f);
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            Assert.True(Frame.frmBottomArea.comAdTips.Enabled);
        }
        // The swipe goes all ways round, so that at least one of its parts could move the figure
        // if input weren't held off during the hint.
        HeadlessHost.Drag(new(200, 890), new(320, 890), new(320, 990), new(200, 990), new(200, 890));
        HeadlessHost.Run(3);
        // One slide of the player's and five of the hint make six. Only one hint was charged, 50
        // coins, in spite of the presses in between.
        Assert.Equal((150, After(GameMode.HARD, 40, answer.Take(6))), (CharModel.inst.gold, Left));

        // Nobody needs to pay for the last slide alone.
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        // Six of the twelve slides were left. Five would leave one over, so this hint shows all
        // six for the price of one.
        Assert.Equal((100, true), (CharModel.inst.gold, HasPassed(GameMode.HARD, 40)));
    }

    /// <summary>
    /// Handed to the game as the way to fill its store before it starts.
    /// </summary>
    static void NeedCoins(Store store)
    {
        store.Set(PrefsDef.GOLD, 200);
        store.Set(PrefsDef.FREE_TIPS_USED_CNT, GlobalData.FREE_TIP_CNT);
    }

    /// <summary>
    /// Replays the slides on a fresh model and words the result as the window does. It compares
    /// only the number of unpainted cells, so two different places of the figure with the same
    /// number look alike.
    /// </summary>
    static string After(GameMode mode, int stage, IEnumerable<Direction> slides)
    {
        var model = new MoonieModel(MoonieLevelData.Load((int)mode + 1, stage)!);
        foreach (var slide in slides)
            model.FindPath(slide).ForEach(model.Enter);
        return $"{model.Left} left";
    }

    /// <summary>Also of a hint that the reset breaks off, and for who has no coins.</summary>
    [Fact]
    public void After_a_reset_one_press_brings_back_all_that_was_paid_for()
    {
        using var game = TestGame.InLobby(NeedCoins);
        var answer = Enter(GameMode.HARD, 40);
        for (var hint = 1; hint <= 2; hint++)
        {
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            // The first hint is watched to its end, the second is cut short by the reset below;
            // both are paid for, and both must come back.
            HeadlessHost.Run(hint == 1 ? 4 : 0.3f);
        }
        // Leaves 20 coins, less than a hint costs, so the replay can only work if it is free.
        CharModel.inst.UseGold(CharModel.inst.gold - 20);
        HeadlessHost.Click(Frame.frmBottomArea.btnReset);
        HeadlessHost.Run(1);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        // Two hints of five slides come back as ten in one go. The free replay raises TipCount to
        // 3 all the same.
        Assert.Equal((After(GameMode.HARD, 40, answer.Take(10)), 20, 3), (Left, CharModel.inst.gold, GamePlayMonitor.TipCount));

        // Only the next one tells something new.
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void After_a_reset_the_players_own_slides_come_back_with_the_hint_behind_them()
    {
        using var game = TestGame.InLobby(NeedCoins);
        var answer = Enter(GameMode.HARD, 40);
        answer.Take(4).ToList().ForEach(Press);
        for (var hint = 0; hint < 2; hint++)
        {
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            HeadlessHost.Run(4);
            // In the first round four slides are the player's and five the hint's. In the second
            // round all nine come from the hint, starting at an untouched board, and the gold
            // stays at 150.
            Assert.Equal((After(GameMode.HARD, 40, answer.Take(9)), 150), (Left, CharModel.inst.gold));
            HeadlessHost.Click(Frame.frmBottomArea.btnReset);
            HeadlessHost.Run(1);
        }
    }

    /// <summary>However long the figure has slid to and fro, that is no part of the way that was bought.</summary>
    [Theory]
    [InlineData(GameMode.ELITE, 3, Direction.Down, Direction.Up)]
    [InlineData(GameMode.HARD, 12, Direction.Left, Direction.Right)]
    public void After_a_reset_the_way_comes_back_without_useless_slides(GameMode mode, int stage, Direction there, Direction back)
    {
        using var game = TestGame.InLobby(NeedCoins);
        var answer = Enter(mode, stage);
        // Sixteen slides are made, eight each way, and none of them may turn up in what is
        // replayed.
        for (var slide = 0; slide < 16; slide++)
            Press(slide % 2 == 0 ? there : back);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        HeadlessHost.Click(Frame.frmBottomArea.btnReset);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        // Exactly the first five slides of the answer are shown, and the second press is free.
        Assert.Equal((After(mode, stage, answer.Take(5)), 200 - GlobalData.GAME_TIPS_COST), (Left, CharModel.inst.gold));
        Assert.Empty(game.Complaints);
    }

    /// <param name="told">So many slides of the answer are made after each hint.</param>
    /// <param name="beginnings">What the player does before he asks for a hint. Then he begins anew.</param>
    [Theory]
    [InlineData(6, "Down Up", "Down")]
    [InlineData(5, "", "Down")]
    public void What_was_told_behind_other_slides_comes_back_without_them(int told, params string[] beginnings)
    {
        using var game = TestGame.InLobby(NeedCoins);
        var answer = Enter(GameMode.HARD, 1);
        // The rounds share one purse: the gold is the same after each of them, so only the first
        // hint is charged.
        foreach (var own in beginnings)
        {
            Slide(own);
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            HeadlessHost.Run(4);
            Assert.Equal((After(GameMode.HARD, 1, answer.Take(told)), 200 - GlobalData.GAME_TIPS_COST), (Left, CharModel.inst.gold));
            HeadlessHost.Click(Frame.frmBottomArea.btnReset);
            HeadlessHost.Run(1);
        }

        // His own slides were a detour, and nobody else is led along it.
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        // Long enough for the first slide of the hint and too short for the second, so the count
        // shows which slide the replay begins with.
        HeadlessHost.Run(0.8f);
        Assert.Equal((After(GameMode.HARD, 1, answer.Take(1)), 200 - GlobalData.GAME_TIPS_COST), (Left, CharModel.inst.gold));
    }

    /// <summary>The best way on after other slides may have a part of the first one, too.</summary>
    [Fact]
    public void Nobody_pays_twice_for_the_same_row_of_slides_on_two_ways()
    {
        using var game = TestGame.InLobby(NeedCoins);
        Enter(GameMode.ELITE2, 34);
        // The three calls run from left to right and build on each other. The first two are
        // charged, 200 to 150 to 100. The third goes on from where the second ended, and what it
        // shows has been bought already.
        Assert.Equal((150, 100, 100), (Hint("Up"), Hint("Down Right"), Hint("Left", anew: false)));

        static int Hint(string own, bool anew = true)
        {
            if (anew)
                HeadlessHost.Click(Frame.frmBottomArea.btnReset);
            HeadlessHost.Run(1);
            Slide(own);
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            HeadlessHost.Run(6);
            return CharModel.inst.gold;
        }
    }

    static void Slide(string way)
    {
        // An empty text gives no slide at all, which stands for asking at once.
        foreach (var slide in way.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Press(Enum.Parse<Direction>(slide));
    }

    [Fact]
    public void Three_hints_that_paint_nothing_new_count_as_a_hard_stage()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 1000));
        // The solution runs to and fro before it turns off.
        var level = new MoonieLevelData { levelData = [1, 1, 1, 1, 1, 9, 2, 1, 1, 1, 2, 1, 1, 1, 1, 1, 4] };
        // 21 slides between the two upper cells and then one down, 22 in all. The first slide
        // paints 2,1 and the last one 2,2; the others paint nothing.
        level.pathInfo = [new(1, 1), .. Enumerable.Range(0, 21).Select(i => new HintPathInfo(i % 2 == 0 ? 2 : 1, 1)), new(2, 2)];
        Assert.Null(level.FindFault());
        WindowManager.Open(WindowId.MOONIE, null, new MoonieStage(level, new SKColor[MoonieManager.Figures * 2]));
        HeadlessHost.Run(0.5f);
        for (var hint = 1; hint <= 4; hint++)
        {
            // Hint 1 paints a cell, hints 2 to 4 cover slides 6 to 20 and paint none. So the count
            // is still 0 before the fourth hint and jumps to 3 after it.
            Assert.Equal(0, RouletteModel.inst.tryCount);
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            HeadlessHost.Run(4);
        }
        Assert.Equal(3, RouletteModel.inst.tryCount);
    }

    /// <summary>Right and back comes first: whoever has gone down, left and up can't do it any more.</summary>
    static void OpenTrap()
    {
        // Seven cells to a row. The start is at 4,1 with a blind cell to its right at 5,1. Down
        // leads to 4,3, left to 1,3, and from there up to 1,2 or down to 1,4. Once the figure has
        // gone up or down it can't stop at 1,3 again, so 5,1 is out of reach.
        int[] cells = [.. "111111111119211211211122221112111111111111".Select(cell => cell - '0')];
        var level = new MoonieLevelData { levelData = [.. cells, 7] };
        level.SetAnswer([Direction.Right, Direction.Left, Direction.Down, Direction.Left, Direction.Up, Direction.Down]);
        Assert.Null(level.FindFault());
        // An ordinary stage is joined first, which sets the mode and number of the game and shows
        // the usual guide text. Then its window is replaced by one with the trap.
        Enter(GameMode.EASY, 5);
        Assert.Equal("Slide over every cell", Frame.txtGuideTip.Text);
        WindowManager.Close(WindowId.MOONIE);
        WindowManager.Open(WindowId.MOONIE, null, new MoonieStage(level, new SKColor[MoonieManager.Figures * 2]));
        HeadlessHost.Run(0.5f);
        Assert.Equal(("Not every way leads back", false, "8 left"), (Frame.txtGuideTip.Text, Frame.frmGuide2.Visible, Left));
    }

    [Fact]
    public void A_dead_end_is_told_at_once_however_quick_one_is()
    {
        using var game = TestGame.InLobby();
        OpenTrap();
        Press(Direction.Down);
        Press(Direction.Left);
        HeadlessHost.Run(0.3f);
        // Down and left alone are no dead end: right and up still lead back to the start.
        Assert.False(Frame.frmGuide2.Visible);
        for (var time = 1; time <= DeadEndGuide.TIP_GUIDE_COUNT + 1; time++)
        {
            // The next slide ends the one that goes astray.
            App.Input.PostKey(Key.Up);
            // Both keys fall into one step, so the sign has to be found for the state after Up
            // although Down follows without a pause.
            App.Input.PostKey(Key.Down);
            HeadlessHost.Run(Time.Step);
            var isNew = time <= DeadEndGuide.TIP_GUIDE_COUNT;
            // The sign comes up each time, the hand on it only for the first TIP_GUIDE_COUNT
            // times.
            Assert.Equal((true, isNew), (Frame.frmGuide2.Visible, Frame.frmGuide2.GetChild("hand")!.Visible));

            // Only this reset teaches something; the next one comes from no dead end.
            for (var reset = 0; reset < 2; reset++)
                Frame.frmBottomArea.btnReset.FireClick();
            // The stored number grows by one for the two resets together and stops at
            // TIP_GUIDE_COUNT.
            Assert.Equal((false, Math.Min(time, DeadEndGuide.TIP_GUIDE_COUNT)),
                (Frame.frmGuide2.Visible, App.Store.Int(PrefsDef.SHOW_MOONIE_ERROR_GUIDE)));
            // Back to the last place from which the stage can be solved, ready for the next round.
            Press(Direction.Down);
            Press(Direction.Left);
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>After the easy stages it is a riddle whether there still is a way, until four slides have painted nothing.</summary>
    [Theory]
    [InlineData(GameMode.EASY, 3)]
    [InlineData(GameMode.NORMAL, 8)]
    [InlineData(GameMode.ELITE2, 8)]
    public void Who_can_not_reach_every_cell_any_more_hears_of_it(GameMode mode, int after)
    {
        using var game = TestGame.InLobby();
        OpenTrap();
        // Set after the window is open, so the same board is judged by the rules of another mode.
        GameSltInfo.mode = mode;
        for (var slide = 0; slide < after; slide++)
        {
            Assert.False(Frame.frmGuide2.Visible);
            // Gives Down, Left, Up, Down and then Up and Down in turn. The third slide loses the
            // way, which an easy stage tells at once. The fourth still paints 1,4; slides five to
            // eight paint nothing, which makes the four after which the other modes tell it.
            Press(slide == 1 ? Direction.Left : slide % 2 == 0 && slide > 0 ? Direction.Up : Direction.Down);
            HeadlessHost.Run(0.3f);
        }
        Assert.True(Frame.frmGuide2.Visible);
    }

    [Fact]
    public void A_hint_leads_out_of_a_dead_end_and_takes_back_no_more_than_it_must()
    {
        using var game = TestGame.InLobby(store => store.Set("gold", 200));
        OpenTrap();
        foreach (var slide in new[] { Direction.Down, Direction.Left, Direction.Up, Direction.Down })
            Press(slide);
        // The figure can still go on, so the sign says what is wrong.
        Assert.Equal((true, "You can't reach every cell any more"), (Frame.frmGuide2.Visible, Frame.frmGuide2.Title));
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        Assert.False(Frame.frmGuide2.Visible);
        for (var frame = 0; frame < 240; frame++)
        {
            // One cell is left in the dead end and three after Down and Left, the last good state.
            // More than three would mean that the hint had taken back too much.
            Assert.InRange(int.Parse(Left.Split(' ')[0]), 1, 3);
            HeadlessHost.Run(Time.Step);
        }
        // From there right, up and right paint 5,1; left and down complete the five slides and
        // paint nothing, so two cells are left.
        Assert.Equal("2 left", Left);

        // It stays paid for: after a reset it comes back, and the next one shows the rest.
        HeadlessHost.Click(Frame.frmBottomArea.btnReset);
        foreach (var paid in new[] { 1, 2 })
        {
            HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
            HeadlessHost.Run(4);
            // FreeTipCnt goes up with each hint that is charged. The replay after the reset leaves
            // it at 1; the second press is new, raises it to 2 and ends the stage.
            Assert.Equal((paid, paid == 2), (CharModel.inst.FreeTipCnt, HasPassed(GameMode.EASY, 5)));
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_hint_out_of_a_dead_end_stays_paid_for_when_a_reset_follows_at_once()
    {
        using var game = TestGame.InLobby();
        OpenTrap();
        foreach (var slide in new[] { Direction.Down, Direction.Left, Direction.Up })
            Press(slide);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        // Fired in the same moment, before the figure has shown anything of the hint.
        Frame.frmBottomArea.btnReset.FireClick();
        HeadlessHost.Run(0.5f);
        Assert.Equal("8 left", Left);

        // It had taken back the last slide.
        Press(Direction.Down);
        Press(Direction.Left);
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(4);
        // Two hints were shown and one was charged. TipCount counts both, FreeTipCnt only the
        // latter.
        Assert.Equal((2, 1, "2 left"), (GamePlayMonitor.TipCount, CharModel.inst.FreeTipCnt, Left));
    }

    [Fact]
    public void A_reset_sends_another_figure_and_takes_no_time_from_a_quick_player()
    {
        using var game = TestGame.InLobby();
        var answer = Enter(GameMode.NORMAL, 5);
        var left = Left;
        for (var reset = 1; reset <= 3; reset++)
        {
            var figure = Figure();
            Press(answer[0]);
            // The reset falls into the first slide, and the next two keys follow without a wait;
            // they must reach the new figure.
            Frame.frmBottomArea.btnReset.FireClick();
            foreach (var slide in answer.Take(2))
                Press(slide);
            HeadlessHost.Run(0.5f);
            Assert.NotEqual(figure, Figure());
            Assert.NotEqual(left, Left);
            Frame.frmBottomArea.btnReset.FireClick();
            HeadlessHost.Run(0.5f);
            Assert.Equal(left, Left);
            // There are two resets in each round. After two of them the count is 0, after four it
            // is 3, and six don't raise it further.
            Assert.Equal(reset < 2 ? 0 : 3, RouletteModel.inst.tryCount);
        }

        // Also out of the middle of a hint.
        HeadlessHost.Click(Frame.frmBottomArea.comAdTips);
        HeadlessHost.Run(1);
        HeadlessHost.Click(Frame.frmBottomArea.btnReset);
        HeadlessHost.Run(3);
        Assert.Equal(left, Left);

        // Single also makes sure that the old figure is gone and doesn't stand beside the new one.
        static string Figure() => Frame.frmPlayArea.Children.OfType<UIimaPlayer>().Single().imageType.SelectedPage;
    }

    [Fact]
    public void After_slides_to_and_fro_the_picture_comes_to_rest()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 5);
        for (var slide = 0; slide < 4; slide++)
            Press(slide % 2 == 0 ? Direction.Right : Direction.Left);
        // Gives the effects of the slides time to fade before the drawing is watched.
        HeadlessHost.Run(2);

        using var screen = new Screen();
        screen.Resize(new(320, 568));
        screen.Draw();
        // What the first draw gave doesn't matter. From then on ten frames must each leave nothing
        // to be drawn anew.
        for (var frame = 0; frame < 10; frame++)
            App.Current.Step(() => Assert.Empty(screen.Draw()));
    }

    [Fact]
    public void The_light_behind_the_quickest_figure_keeps_to_its_way()
    {
        using var game = TestGame.InLobby();
        Enter(GameMode.EASY, 8);
        var before = Rock();
        foreach (var key in new[] { Key.Right, Key.Down, Key.Left })
            App.Input.PostKey(key);
        // Two steps for three slides: the figure turns corners between two pictures, and light
        // drawn straight from its old place to the new one would cross the rock.
        HeadlessHost.Run(Time.Step * 2);
        Assert.Equal(before, Rock());

        // Between the way down and the figure's start.
        static SKColor Rock()
        {
            var (floor, cell) = (Frame.frmPlayArea.floor, Frame.frmPlayArea.floor.Width / 7);
            // The middle of the cell in column 4 and row 3, both counted from 0, on a floor seven
            // cells wide.
            var at = floor.LocalToGlobal(new SKPoint(cell * 4.5f, cell * 3.5f));
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
            return picture.GetPixel((int)at.X, (int)at.Y);
        }
    }

    [Fact]
    public void Colours_are_read_by_their_numbers()
    {
        var lines = string.Join("\n\n", Enumerable.Range(0, 10).Select(i => $"any,{i}, 128,0,255"));
        // The first field is ignored, the next four are red, green, blue and alpha. Blank lines
        // don't count, so index 3 is the fourth colour.
        Assert.Equal(new SKColor(3, 128, 0, 255), MoonieManager.ReadColors(lines)[3]);
        // Whatever else stands there takes no stage away.
        Assert.Equal(new SKColor(3, 128, 0, 255), MoonieManager.ReadColors(lines.Replace("255", "255,, 999,night"))[3]);
        Assert.Throws<FormatException>(() => MoonieManager.ReadColors("1,2,3,4,5"));
        // A missing number, an empty one and one above 255. Each stands after ten good lines, so
        // lines beyond those needed are checked too, and the message quotes the broken one.
        foreach (var broken in (string[])["any,3,128,0", "any,3,128,0,", "any,3,128,0,256"])
            Assert.Contains($"\"{broken}\" isn't",
                Assert.Throws<FormatException>(() => MoonieManager.ReadColors(lines + '\n' + broken)).Message);
    }
}
