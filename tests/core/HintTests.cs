/*
 * Checks the hint button: what a hint costs, when it is free and how hurried presses are held
 * back. Button() selects a stage and adds the button to the root; a test then sets
 * calleeDelayInvoke, which plays the part of the puzzle asked for a hint. It receives a function,
 * named pay here, and calls it with true for a new hint or false for one told again. pay settles
 * the price and returns whether the hint may be given, and the tests read the outcome from
 * CharModel and GamePlayMonitor.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public class HintTests
{
    static UIAdGameTipsCom Button()
    {
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.FLOW, GameMode.EASY, 7);
        return App.Root.AddChild(UIAdGameTipsCom.CreateInstance());
    }

    [Fact]
    public void Three_hints_are_free_and_then_each_costs_its_price()
    {
        // 99 coins are one short of two hints at 50: three free presses, a fourth that leaves 49,
        // and a fifth that is refused.
        using var game = TestGame.InLobby(store => store.Set("gold", 99));
        var (button, given) = (Button(), 0);
        button.calleeDelayInvoke = pay => given += pay(true) ? 1 : 0;

        for (var press = 1; press <= 5; press++)
        {
            Assert.Equal(press <= 3 ? "free" : "paid", button.ctrlState.SelectedPage);
            HeadlessHost.Click(button);
            // The number jumps when coins go.
            Assert.Equal((press < 4 ? "You have 99" : "You have 49", press == 4), (button.lblCoins.Text, button.tSpent.Playing));
            HeadlessHost.Run(0.5f);
        }

        // The fifth can't be paid: the shop opens and says why.
        Assert.Equal((4, 49, 4), (given, CharModel.inst.gold, GamePlayMonitor.TipCount));
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        Assert.Equal("Not enough coins: 1 more needed", TestGame.Notice);

        // There coins can be had, and the wheel is there, too, and may win one.
        CharModel.inst.AddGold(999_999);
        // 49 + 999,999 = 1,000,048, shown in short.
        Assert.Equal("You have 1M", button.lblCoins.Text);
        CharModel.inst.AddFreeTipCnt();
        Assert.Equal("free", button.ctrlState.SelectedPage);
    }

    /// <summary>It jumps twice when he pays.</summary>
    [Theory]
    [InlineData(99_999)]
    [InlineData(999_999)]
    public void However_much_the_player_has_it_never_touches_the_word_beside_it(int gold)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", gold);
            store.Set("freeTipsUsedCnt", 3);
        });
        var button = Button();
        var word = button.Children.OfType<TextField>().Single(text => text.Text == "Hint");
        button.calleeDelayInvoke = pay => pay(true);
        HeadlessHost.Click(button);
        var sizes = new List<float>();
        // Checks the distance at each step of the animation, since the number grows for a moment
        // and a check at rest would miss it.
        for (; button.tSpent.Playing; HeadlessHost.Run(Time.Step))
        {
            Assert.True(Edge(word, 1) + 5 < Edge(button.lblCoins, -1), $"{sizes.Count}");
            sizes.Add(button.lblCoins.ScaleX);
        }
        // Counts the changes from below 1.1 to 1.1 or more, thus the jumps: sizes of 1, 1.2, 1,
        // 1.2 hold two such pairs.
        Assert.Equal(2, sizes.Zip(sizes.Skip(1)).Count(pair => pair.First < 1.1f && pair.Second >= 1.1f));
        CharModel.inst.AddGold(900_000);
        Assert.False(button.lblCoins.IsCut);

        // The text is taken to stand in the middle of its field. In a field 100 wide, a text of 60
        // ends at (100 + 60) / 2 = 80 and begins at (100 - 60) / 2 = 20.
        static float Edge(TextField text, int side) => text.LocalToGlobal(new SKPoint((text.Width + side * text.TextWidth) / 2, 0)).X;
    }

    /// <summary>Also for who has no coins. Yet whoever is told again has had help.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0)]
    [InlineData(3, 50)]
    public void What_is_told_again_costs_nothing(int used, int gold)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", gold);
            store.Set("freeTipsUsedCnt", used);
        });
        var (button, given) = (Button(), false);
        button.calleeDelayInvoke = pay => given = pay(false);
        HeadlessHost.Click(button);
        Assert.Equal((true, gold, used, 1), (given, CharModel.inst.gold, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
    }

    /// <summary>
    /// A double click buys one hint, however slow it is. Yet whoever presses on and on gets the next one, and waits for none in vain.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 2, 1)]
    [InlineData(0.3f, 2, 1)]
    [InlineData(0.45f, 2, 1)]
    [InlineData(0.5f, 3, 3)]
    [InlineData(0.35f, 6, 1)]
    [InlineData(0.35f, 7, 2)]
    [InlineData(0.35f, 13, 3)]
    [InlineData(0.2f, 8, 8, false)]
    public void Hurried_presses_hold_up_the_next_hint_for_two_seconds_at_most(float every, int presses, int hints, bool isGiven = true)
    {
        using var game = TestGame.InLobby();
        var (button, asked) = (Button(), 0);
        // Holding back depends on pay being called: in the last row it isn't, and all eight
        // presses ask. Otherwise a press 0.45 seconds after the one before is dropped, one 0.5
        // after it isn't, and steady pressing gets through after two seconds. At 0.35 the seventh
        // press comes at 6 * 0.35 = 2.1 and gets the second hint, the thirteenth at 4.2 the third.
        button.calleeDelayInvoke = pay =>
        {
            asked++;
            if (isGiven)
                pay(false);
        };
        for (var press = 0; press < presses; press++)
        {
            HeadlessHost.Click(button);
            HeadlessHost.Run(every - 3 * Time.Step);
        }
        Assert.Equal(hints, asked);
    }

    [Fact]
    public void Who_comes_back_by_a_press_and_then_asks_by_the_keyboard_buys()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 50);
            store.Set("freeTipsUsedCnt", 3);
        });
        var button = Button();
        button.calleeDelayInvoke = pay => pay(true);
        App.Current.Pause(true);
        App.Current.Pause(false);
        // The press that brings the player back falls beside the button. It uses up the caution
        // that follows a pause, so Enter counts as meant and pays the 50.
        HeadlessHost.Click(new SKPoint(5, 1130));
        App.Stage.Focus = button;
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(0, CharModel.inst.gold);
    }

    [Fact]
    public void A_hint_that_comes_later_is_paid_when_it_comes()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 50);
            store.Set("freeTipsUsedCnt", 3);
        });

        var button = Button();
        Func<bool, bool>? given = null;
        // Keeps pay for later, as a puzzle would that has to work out its hint first. Nothing may
        // be charged or counted before it is called.
        button.calleeDelayInvoke = pay => given = pay;
        HeadlessHost.Click(button);
        Assert.Equal((50, 0), (CharModel.inst.gold, GamePlayMonitor.TipCount));
        Assert.True(given!(true));
        Assert.Equal((0, 1), (CharModel.inst.gold, GamePlayMonitor.TipCount));
    }

    /// <summary>Yet who has won a hint hasn't asked for one.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_stage_that_its_first_hint_solves_was_solved_with_help(bool isWon, int asked)
    {
        using var game = TestGame.InLobby();
        var missions = MissionModel.inst;
        missions.dicMissionData["alone"] = new() { checkType = MissionCheckType.COMPLETE_LEVEL_UNUSE_TIP, stageList = "1-10" };
        // 7 is the stage that Button() selects, so the two must change together.
        missions.dicMissionData["helped"] = new() { checkType = MissionCheckType.USE_TIP, specifiedLevel = "1_7", stageList = "1-10" };

        foreach (var (id, data) in missions.dicMissionData)
        {
            data.ParseData();
            missions.dicMissionInfo[id] = new();
        }

        var button = Button();
        button.calleeDelayInvoke = pay =>
        {
            // The stage is completed right behind pay, still within the press. The hint must have
            // been counted by then, or "alone" would count a stage solved without help.
            if (pay(true))
                GamePlayMonitor.CompleteGame();
        };

        if (isWon)
            button.GiveGift();
        else
            HeadlessHost.Click(button);
        Assert.Equal((0, asked), (missions.dicMissionInfo["alone"].checkCount, missions.dicMissionInfo["helped"].checkCount));
    }

    /// <summary>Where there is nothing new to tell, the next one is free instead.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, -1)]
    public void Whoever_follows_the_invitation_to_a_free_hint_gets_one_for_nothing(bool isNew, int used)
    {
        using var game = TestGame.InLobby();
        // Must be set before Button(), for the invitation comes with the button.
        NotificationCenter.inst.showTips = true;
        var (button, given) = (Button(), 0);
        button.calleeDelayInvoke = pay => given += pay(isNew) ? 1 : 0;
        HeadlessHost.Click("ConfirmWindow.ConfirmWindow.btnConfirm");
        // -1 means one free hint more than usual: nothing new was told, so nothing was used up and
        // one is given on top. With a new hint the gift and its use cancel out at 0.
        Assert.Equal((1, used, 1), (given, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
        Button();
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }
}
