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
        using var game = TestGame.InLobby(store => store.Set("gold", 99));
        var (button, given) = (Button(), 0);
        button.calleeDelayInvoke = pay => given += pay(true) ? 1 : 0;

        for (var press = 1; press <= 5; press++)
        {
            Assert.Equal(press <= 3 ? "free" : "paid", button.ctrlState.SelectedPage);
            HeadlessHost.Click(button);
            HeadlessHost.Run(0.5f);
        }

        // The fifth can't be paid: the shop opens and says why.
        Assert.Equal((4, 49, 4), (given, CharModel.inst.gold, GamePlayMonitor.TipCount));
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        Assert.Equal("Not enough coins: 1 more needed", TestGame.Notice);

        // The wheel is there, too, and may win one.
        CharModel.inst.AddFreeTipCnt();
        Assert.Equal("free", button.ctrlState.SelectedPage);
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

    [Fact]
    public void A_row_of_hurried_presses_asks_once_and_each_half_second_can_be_meant()
    {
        using var game = TestGame.InLobby();
        var (button, asked) = (Button(), 0);
        button.calleeDelayInvoke = _ => asked++;
        Press(times: 8, every: 0.2f);
        Assert.Equal(1, asked);
        HeadlessHost.Run(0.5f);
        Press(times: 4, every: 0.5f);
        Assert.Equal(5, asked);

        void Press(int times, float every)
        {
            for (var press = 0; press < times; press++)
            {
                HeadlessHost.Click(button);
                HeadlessHost.Run(every);
            }
        }
    }

    /// <summary>Nor does it lead to the shop.</summary>
    [Theory]
    [InlineData(2, 0, true, false)]
    [InlineData(3, 50, true, false)]
    [InlineData(3, 0, true, false)]
    [InlineData(3, 50, false, true)]
    public void A_press_that_only_brings_the_window_back_is_given_what_costs_nothing(int used, int gold, bool isNew, bool isGiven)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", gold);
            store.Set("freeTipsUsedCnt", used);
        });
        var button = Button();
        Func<bool, bool>? asked = null;
        button.calleeDelayInvoke = pay => asked = pay;
        App.Current.Pause(true);
        App.Current.Pause(false);
        HeadlessHost.Click(button);
        // It may have to be looked for.
        HeadlessHost.Run(0.5f);
        var given = asked!(isNew);
        Assert.Equal((isGiven, used, gold, false),
            (given, CharModel.inst.FreeTipCnt, CharModel.inst.gold, WindowManager.Opened(WindowId.PURCHASE)));

        button.GiveGift();
        Assert.True(asked(true));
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
        missions.dicMissionData["helped"] = new() { checkType = MissionCheckType.USE_TIP, specifiedLevel = "1_7", stageList = "1-10" };

        foreach (var (id, data) in missions.dicMissionData)
        {
            data.ParseData();
            missions.dicMissionInfo[id] = new();
        }

        var button = Button();
        button.calleeDelayInvoke = pay =>
        {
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
        NotificationCenter.inst.showTips = true;
        var (button, given) = (Button(), 0);
        button.calleeDelayInvoke = pay => given += pay(isNew) ? 1 : 0;
        HeadlessHost.Click("ConfirmWindow.ConfirmWindow.btnConfirm");
        Assert.Equal((1, used, 1), (given, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
        Button();
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }
}
