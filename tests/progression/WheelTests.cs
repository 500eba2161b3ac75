/*
 * Plays the prize wheels in a headless game and checks where they land, what they pay, when they
 * grant another turn and how they take impatient presses. Open puts up a wheel or its prize
 * window; a test then clicks the start button or sets RouletteModel's rewardIndex to force a slot,
 * Run lets the turn pass, and Collect closes the coin window and reads the purse. Slots count from
 * 0. Models and windows are reached through static members, so each test first sets up its own
 * TestGame, whose purse starts at 0.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests;

/// <summary>What the three prize wheels do with each kind of prize.</summary>
public class WheelTests
{
    /// Long enough for a wheel to turn and to show what it has won.
    const float Turn = 8;

    /// <summary>
    /// The values go to the window as its arguments, such as the slot for a prize window. The cast
    /// throws if the window holds another kind of frame than the test asked for.
    /// </summary>
    static T Open<T>(WindowId id, params object?[] values) where T : Component
    {
        WindowManager.Open(id, null, values);
        return (T)WindowManager.Get(id)!.ContentPane!;
    }

    /// <summary>Closes the coins that are shown with their button, and answers what the purse holds then.</summary>
    static int Collect()
    {
        // The key closes whatever is on top, so checks on other open windows have to come before
        // this call. The seconds after it let the coins reach the purse.
        HeadlessHost.Press(Key.Escape);
        Assert.False(WindowManager.Opened(WindowId.COIN_ACHIEVE));
        HeadlessHost.Run(2);
        return CharModel.inst.gold;
    }

    [Fact]
    public void The_first_wheel_begins_with_a_hint_for_a_video_and_comes_back_to_it_after_two_coin_prizes()
    {
        using var game = TestGame.InLobby();
        Assert.Equal(4, Land());
        Assert.True(App.Store.Has(PrefsDef.IS_FIRST_ROULETTE_REWARD));
        // Set once, before five more turns: each has to land on slot 4, so a single lucky landing
        // cannot pass for the rule.
        DailyDataModel.inst.rouletteCoinNotWatchAd = 2;
        for (var i = 0; i < 5; i++)
            Assert.Equal(4, Land());

        static int Land()
        {
            HeadlessHost.Click(Open<UIRouletteFrame>(WindowId.ROULETTE).btnStartRoulette);
            HeadlessHost.Run(Turn);
            var slot = ((UIRouletteRewardFrame)WindowManager.Get(WindowId.ROULETTE_REWARD)!.ContentPane!).ctrlRewardType.SelectedIndex;
            // One key on the prize window has to close the wheel as well, or the next Open would
            // not begin with a fresh one.
            HeadlessHost.Press(Key.Escape);
            Assert.False(WindowManager.Opened(WindowId.ROULETTE));
            return slot;
        }
    }

    [Fact]
    public void The_first_wheel_owes_its_prize_from_the_start_and_pays_it_once()
    {
        // With the key present, even as 0, this no longer counts as the first turn, so the landing
        // isn't bound to the hint.
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.IS_FIRST_ROULETTE_REWARD, 0));
        var coins = 0;
        for (var i = 0; i < 6; i++)
        {
            // Put back each round, because two coin prizes without a video would force the hint
            // and leave no coins to owe.
            DailyDataModel.inst.rouletteCoinNotWatchAd = 0;
            HeadlessHost.Click(Open<UIRouletteFrame>(WindowId.ROULETTE).btnStartRoulette);
            // Read right after the click, while the wheel has hardly moved: the debt must be
            // stored before the player can see or lose the prize.
            var owed = App.Store.Int(PrefsDef.OWED_COINS);
            HeadlessHost.Run(Turn);
            Assert.Equal((coins, owed), (CharModel.inst.gold, App.Store.Int(PrefsDef.OWED_COINS)));
            HeadlessHost.Press(Key.Escape);
            WindowManager.CloseAllWindow();
            // In a first round that owes 10, the pair of purse and debt goes from (0, 10) before
            // closing to (10, 0) here. A prize without coins owes 0 and changes nothing.
            Assert.Equal((coins += owed, 0), (CharModel.inst.gold, App.Store.Int(PrefsDef.OWED_COINS)));
        }
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(2, 100)]
    [InlineData(3, 0)]
    [InlineData(4, 0)]
    [InlineData(5, 0)]
    public void A_prize_without_a_video_ends_the_first_wheel(int slot, int coins)
    {
        using var game = TestGame.InLobby();
        Open<UIRouletteFrame>(WindowId.ROULETTE);
        // Opens the prize directly with its slot, so no turn is needed and chance plays no part.
        Open<UIRouletteRewardFrame>(WindowId.ROULETTE_REWARD, slot);
        HeadlessHost.Press(Key.Escape);
        Assert.False(WindowManager.Opened(WindowId.ROULETTE));
        Assert.False(WindowManager.Opened(WindowId.ROULETTE_REWARD));
        Assert.Equal(coins > 0, WindowManager.Opened(WindowId.COIN_ACHIEVE));
        Assert.Equal(slot == 3, WindowManager.Opened(WindowId.CONFIRM));
        // Refusing the video counts for each prize in notWatchAdCount, but only coin prizes count
        // in rouletteCoinNotWatchAd, which later brings back the hint.
        Assert.Equal((coins > 0 ? 1 : 0, 1), (DailyDataModel.inst.rouletteCoinNotWatchAd, RouletteModel.inst.notWatchAdCount));
        Assert.Equal(coins, Collect());
    }

    [Fact]
    public void A_video_makes_the_prize_bigger_and_wins_one_more_turn()
    {
        using var game = TestGame.InLobby();
        var wheel = Open<UIRouletteFrame>(WindowId.ROULETTE);
        // Switched off as after a used turn, so that finding it enabled below shows that the video
        // gave the turn back.
        wheel.btnStartRoulette.Enabled = false;
        var coins = 0;
        foreach (var isLast in new[] { false, true })
        {
            Open<UIRouletteRewardFrame>(WindowId.ROULETTE_REWARD, 0);
            ((RouletteRewardWindow)WindowManager.Get(WindowId.ROULETTE_REWARD)!).OnVideoClose(true);
            // Slot 0 pays 40 with the video instead of 10, which makes 40 and then 80 in the
            // purse. Only the first video wins another turn; after the second the wheel is gone.
            Assert.Equal(coins += 40, Collect());
            Assert.Equal(!isLast, WindowManager.Opened(WindowId.ROULETTE));
            Assert.Equal((1, true), (wheel.ctrlRewardRouletteCount.SelectedIndex, wheel.btnStartRoulette.Enabled));
        }
        Assert.Equal((0, 0), (DailyDataModel.inst.rouletteCoinNotWatchAd, RouletteModel.inst.notWatchAdCount));
    }

    [Fact]
    public void The_daily_wheel_turns_again_after_coins_and_goes_after_the_second_prize()
    {
        using var game = TestGame.InLobby();
        var wheel = Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        Land(0);
        Assert.Equal(20, Collect());
        Assert.Equal((1, true), (wheel.ctrlRewardRouletteCount.SelectedIndex, wheel.btnStartRoulette.Enabled));

        // The second turn waits for who leaves, and stays the second.
        WindowManager.Close(WindowId.ROULETTE2);
        wheel = Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        Assert.Equal((1, true), (wheel.ctrlRewardRouletteCount.SelectedIndex, wheel.btnStartRoulette.Enabled));
        Land(4);
        Assert.Equal(120, Collect());
        Assert.Equal((false, false), (WindowManager.Opened(WindowId.ROULETTE2), RouletteModel.inst.CanTurn));

        static void Land(int slot)
        {
            RouletteModel.inst.UseTurn(true);
            // Set after UseTurn, so that the slot wanted here is the one that counts, whatever
            // that call has chosen.
            RouletteModel.inst.rewardIndex = slot;
            HeadlessHost.Run(Turn);
        }
    }

    [Fact]
    public void A_hint_ends_the_daily_wheel_and_is_free_however_many_were_used()
    {
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.FREE_TIPS_USED_CNT, 12));
        Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        RouletteModel.inst.rewardIndex = 2;
        HeadlessHost.Run(Turn);
        Assert.False(WindowManager.Opened(WindowId.ROULETTE2));
        // Also for the one from which the player may have come.
        Assert.Equal("You won a free hint for any puzzle.",
            (WindowManager.Get(WindowId.CONFIRM)?.ContentPane as UI.Common.UIConfirmWindow)?.txtContent.Text);
        // The expected count comes from FREE_TIP_CNT alone; the 12 stored beforehand must leave no
        // trace in it.
        Assert.Equal(GlobalData.FREE_TIP_CNT - 1, CharModel.inst.FreeTipCnt);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void Whoever_presses_once_too_often_after_the_last_turn_hits_nothing_below(int slot)
    {
        using var game = TestGame.InLobby();
        var shop = Open<Component>(WindowId.PURCHASE);
        var theme = ((UI.Hub.UIShopPanel)App.Root.PanelsOf((Window)shop.Parent!).Single()).frmGameTheme.lstTheme.GetChildAt(1);
        Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        // Marks the extra turn as already given, so this one is the last and the wheel goes with
        // its prize.
        RouletteModel.inst.rewardedRouletteCount = true;
        RouletteModel.inst.rewardIndex = slot;
        HeadlessHost.Run(1);

        // One ends the turn, one closes what it has won, and then there is the one too many.
        HeadlessHost.Click(theme);
        HeadlessHost.Run(0.35f);
        // Slot 2 shows a confirm window with a button to press; slot 3 shows coins, which a press
        // on the same spot closes.
        HeadlessHost.Click((WindowManager.Get(WindowId.CONFIRM)?.ContentPane as UI.Common.UIConfirmWindow)?.btnConfirm ?? theme);
        HeadlessHost.Run(0.35f);
        HeadlessHost.Click(App.Input.Pointer);
        Assert.False(WindowManager.Opened(WindowId.COIN_ACHIEVE) || WindowManager.Opened(WindowId.CONFIRM));
        // The third press, 0.35 seconds after the second, must be swallowed. With 0.4 seconds
        // more, the same theme can be chosen, so the shop isn't blocked for good.
        Assert.Equal(GameTheme.NORMAL, CharModel.inst.gameTheme);
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(theme);
        Assert.Equal(GameTheme.CHRISTMAS, CharModel.inst.gameTheme);
    }

    [Theory]
    [InlineData(WindowId.ROULETTE, false)]
    [InlineData(WindowId.ROULETTE2, false)]
    [InlineData(WindowId.ROULETTE2, true)]
    public void Whoever_presses_twice_sees_the_wheel_turn(WindowId id, bool isKey)
    {
        using var game = TestGame.InLobby();
        var wheel = Open<Component>(id);
        HeadlessHost.Run(1);
        for (var press = 0; press < 2; press++)
        {
            if (isKey)
                HeadlessHost.Press(Key.Enter);
            else
                HeadlessHost.Click(wheel.GetChild("btnStartRoulette")!);
            HeadlessHost.Run(0.4f);
        }
        // The second press came 0.4 seconds after the first and must not skip the turn: the wheel
        // is neither at rest near 0 nor replaced by its prize. At 1.2 seconds a press does end it.
        Assert.InRange(((Component)wheel.GetChild("frmItems")!).Rotation, 30, 1080);
        Assert.Equal(id, ((WindowExtend)App.Root.TopWindow!).windowId);
        // Who has seen it needn't wait.
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(wheel.GetChild("btnStartRoulette")!);
        Assert.NotEqual(id, ((WindowExtend)App.Root.TopWindow!).windowId);
    }

    /// <summary>One press ends the whole turn, wherever it lands.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(Key.Enter)]
    [InlineData(Key.Space)]
    public void Whoever_cannot_wait_sees_the_prize_at_once(Key? key)
    {
        using var game = TestGame.InLobby();
        var wheel = Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        for (var turn = 1; turn <= 2; turn++)
        {
            RouletteModel.inst.UseTurn(true);
            RouletteModel.inst.rewardIndex = 3;
            // No press started this turn, so one after only 0.3 seconds already ends it, unlike
            // the second half of a double press.
            HeadlessHost.Run(0.3f);
            Assert.False(WindowManager.Opened(WindowId.COIN_ACHIEVE));
            if (key is { } pressed)
                HeadlessHost.Press(pressed);
            else
                HeadlessHost.Click(new SKPoint(40, 1000 - 100 * turn));
            Assert.True(WindowManager.Opened(WindowId.COIN_ACHIEVE));
            // Six slots lie 60 degrees apart, so slot 3 rests at 3 × 60 = 180. After the second
            // turn the wheel may be disposed, and then the angle is not checked.
            Assert.Equal(180, wheel.IsDisposed ? 180 : wheel.frmItems.Rotation % 360, 0.1f);
            Assert.Equal(30 * turn, Collect());
        }
    }

    [Fact]
    public void Under_the_pointer_stands_what_is_paid()
    {
        using var game = TestGame.InLobby();
        var wheel = Open<UIRoulette2Frame>(WindowId.ROULETTE2);
        // The transitions count from 1 and rewardIndex from 0: rotate_over5 must show the 100 that
        // slot 4 pays. Finish jumps to the end of the turn, where the topmost item is the one
        // under the pointer.
        Assert.Equal(["20", "40", "1 hint", "30", "100", "1 hint"], Enumerable.Range(1, 6).Select(slot =>
        {
            var turn = wheel.GetTransition($"rotate_over{slot}")!;
            turn.Play();
            turn.Finish();
            return ((TextField)wheel.frmItems.Children.OfType<Component>().MinBy(Height)!.GetChild("txtReward")!).Text;
        }));

        // Measured at the item's middle and on the whole screen, since its own position within the
        // wheel stays the same while the wheel rotates. Y grows downwards, so the smallest is on
        // top.
        static float Height(Component item) => item.LocalToGlobal(new SKPoint(item.Width / 2, item.Height / 2)).Y;
    }

    [Fact]
    public void The_third_wheel_turns_by_itself_pays_and_goes()
    {
        using var game = TestGame.InLobby();
        Open<UIRoulette3Frame>(WindowId.ROULETTE3);
        HeadlessHost.Run(Turn);
        Assert.False(WindowManager.Opened(WindowId.ROULETTE3));
        // The slot is left to the wheel, so the expected sum is looked up from wherever it landed.
        Assert.Equal(RouletteDefine.REWARD_LIST3[RouletteModel.inst.rewardIndex].rewardCount, Collect());
    }
}
