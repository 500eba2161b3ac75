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
        var button = Button();
        var given = 0;
        button.calleeInvokeTip = () => ++given > 0;

        for (var press = 1; press <= 5; press++)
        {
            Assert.Equal(press <= 3 ? "free" : "paid", button.ctrlState.SelectedPage);
            HeadlessHost.Click(button);
        }

        // The fifth can't be paid: the shop opens and says why, and the game isn't even asked.
        Assert.Equal((4, 49, 4), (given, CharModel.inst.gold, GamePlayMonitor.TipCount));
        Assert.True(WindowManager.Opened(WindowId.PURCHASE));
        Assert.Equal("Not enough coins: 1 more needed", ((UI.Preload.UIToast)App.Root.GetChild("Toast")!).lblText.Text);

        // The wheel is there, too, and may win one.
        CharModel.inst.AddFreeTipCnt();
        Assert.Equal("free", button.ctrlState.SelectedPage);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_refused_hint_costs_and_counts_nothing(int used)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("gold", 50);
            store.Set("freeTipsUsedCnt", used);
        });
        var button = Button();
        HeadlessHost.Click(button);
        button.calleeInvokeTip = () => false;
        HeadlessHost.Click(button);
        Assert.Equal((50, used, 0), (CharModel.inst.gold, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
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
        Action? given = null;
        button.calleeDelayInvoke = done => given = done;
        HeadlessHost.Click(button);
        Assert.Equal((50, 0), (CharModel.inst.gold, GamePlayMonitor.TipCount));
        given!();
        Assert.Equal((0, 1), (CharModel.inst.gold, GamePlayMonitor.TipCount));
    }

    [Fact]
    public void A_stage_that_its_first_hint_solves_was_solved_with_help()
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
        button.calleeInvokeTip = () =>
        {
            GamePlayMonitor.CompleteGame();
            return true;
        };

        HeadlessHost.Click(button);
        Assert.Equal((0, 1), (missions.dicMissionInfo["alone"].checkCount, missions.dicMissionInfo["helped"].checkCount));
    }

    [Fact]
    public void Whoever_follows_the_invitation_to_a_free_hint_gets_one_for_nothing()
    {
        using var game = TestGame.InLobby();
        NotificationCenter.inst.showTips = true;
        var (button, given) = (Button(), 0);
        button.calleeInvokeTip = () => ++given > 0;
        HeadlessHost.Click("ConfirmWindow.ConfirmWindow.btnConfirm");
        Assert.Equal((1, 0, 0), (given, CharModel.inst.FreeTipCnt, GamePlayMonitor.TipCount));
        Button();
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }
}
