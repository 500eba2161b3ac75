/*
 * Checks how missions count and pay. The first test compares the count of open modes with the
 * modes opened by solving or buying; the second drives the mission window, collecting rewards
 * singly and together, and reads the rows as they are shown. Both seed stored missions through
 * Info before the lobby starts, because the models take their state from the store.
 */
using Parlour.UI.Mission;

namespace Parlour.Tests;

public class MissionTests
{
    const int Gold = 1000;

    /// <summary>
    /// With two dollar signs, doubled braces are the holes and single ones belong to the JSON.
    /// </summary>
    static string Info(int collected, int count) =>
        $$"""{"stageIndex":{{collected}},"checkCount":{{count}},"checkCountLastUpdateTime":"05/04/2026 09:00:00"}""";

    /// <summary>Old records hold only those that were bought.</summary>
    [Fact]
    public void Each_open_mode_counts_once_however_it_opened()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("MissionInfomodes", Info(0, 1));
            store.Set("unlockFLOW_HARD", 40);
            store.Set("PassONE_LINE_NORMAL", 40);
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
        });
        FakePuzzle.Add();
        // The old record says 1, for the bought mode of FLOW. ONE_LINE's NORMAL is solved up to
        // its last stage and so has opened the next mode, which makes 2.
        Assert.Equal(2, Count());
        // Flow's Hard has been bought already, its Elite has not.
        foreach (var (mode, open) in new[] { (GameMode.NORMAL, 2), (GameMode.HARD, 3), (GameMode.HARD, 3) })
        {
            // NORMAL would open HARD, which is bought and already counted, so 2 stays. HARD opens
            // ELITE and gives 3; solving HARD again opens nothing new.
            LobbyUtils.JoinGame(40, mode, GameName.FLOW);
            GamePlayMonitor.CompleteGame();
            Assert.Equal(open, Count());
        }
        WindowManager.CloseAllWindow();
        CharModel.inst.AddGold(1000);
        WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameName.COLOR_FILL, GameMode.HARD, null, null);
        HeadlessHost.Run(1);
        HeadlessHost.Click("AskWindow.btnConfirm");
        Assert.Equal(4, Count());
        // Stages are solved by now, but no game as a whole.
        Assert.Equal([("Harder modes unlocked: {0}", 4), ("Whole games solved: {0}", 0)], new[] { "modes", "games" }
            .Select(id => (MissionModel.inst.dicMissionData[id].desc, MissionModel.inst.dicMissionInfo[id].checkCount)));

        static int Count() => MissionModel.inst.dicMissionInfo["modes"].checkCount;
    }

    [Fact]
    public void Missions_are_collected_one_by_one_or_all_at_once()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.GOLD, Gold);
            store.Set("MissionInfotoday_stages", Info(0, 12));
            store.Set("MissionInfotoday_minutes", Info(0, 19));
            store.Set("MissionInfostages", Info(0, 25));
        });
        WindowManager.Open(WindowId.MISSION);
        HeadlessHost.Run(0.5f);
        var pane = (UIMissionFrame)WindowManager.Get(WindowId.MISSION)!.ContentPane!;
        // Three rewards come from two missions: the 12 stages of today reach both the step of 3
        // and the step of 10, and the 25 stages reach theirs.
        Assert.Equal(("3 rewards ready", "New daily missions in 13 h 59 min"), (pane.txtReady.Text, pane.txtNew.Text));
        // What is ready stands above, whatever the list's own order.
        Assert.Equal(("3/3 ready 5", "25/25 ready 20", "0/5 open 10", "19/20 open 10"), (Row(0), Row(1), Row(2), Row(3)));

        HeadlessHost.Click(At(0).btnReward);
        // Collected stands first because tuples are evaluated from left to right: the row and the
        // text are read after the reward has been taken.
        Assert.Equal((Gold + 5, "10/10 ready 15", "2 rewards ready"), (Collected(), Row(0), pane.txtReady.Text));
        HeadlessHost.Click(pane.btnAllReward);
        // 5 + 15 + 20 makes the 40 coins of the three rewards; with nothing left to collect, the
        // button is disabled.
        Assert.Equal((Gold + 40, false), (Collected(), pane.btnAllReward.Enabled));
        Assert.Equal(("25/100 open 40", 25, 100), (Row(2), At(2).pgbMission.Value, At(2).pgbMission.Max));
        // What is done makes room for what isn't.
        Assert.Equal("10/10 done ", Row(pane.lstMission.NumChildren - 1));

        // What is reached now shows itself at once.
        MissionManager.inst.AddCheckCount(MissionCheckType.GAME_MINUTE, 1);
        // The one minute fills 19 up to 20, and the row moves to the top without the window being
        // opened again.
        HeadlessHost.Run(0.1f);
        Assert.Equal(("20/20 ready 10", true), (Row(0), pane.btnAllReward.Enabled));
        // The longest names have room beside their buttons.
        MissionManager.inst.AddCheckCount(MissionCheckType.COMPLETE_LEVEL_UNUSE_TIP, 25);
        HeadlessHost.Run(0.1f);
        Assert.Empty(Letters.NarrowBesideWide(pane.lstMission));
        Assert.True(At(0).txtMissionDesc.X + At(0).txtMissionDesc.Width <= At(0).btnReward.X);
        HeadlessHost.Click(pane.btnAchievement);
        Assert.True(WindowManager.Opened(WindowId.LB_ACHIEVEMENT));

        // Looked up at each call, since collecting and counting change the order of the rows.
        UIMissionRender At(int index) => (UIMissionRender)pane.lstMission.GetChildAt(index);

        // As the player sees it: how far it is, and the coins beside that or on the button.
        string Row(int index)
        {
            // The state is read from what is visible: a button means ready, a coin text without a
            // button means open, and neither means done.
            var row = At(index);
            var (state, coins) = row.btnReward.IsShown ? ("ready", row.btnReward.txtCoin.Text)
                : row.txtRewardCoin.IsShown ? ("open", row.txtRewardCoin.Text.TrimStart('+')) : ("done", "");
            return $"{row.txtCount.Text} {state} {coins}";
        }

        static int Collected()
        {
            HeadlessHost.Run(0.5f);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(1);
            return CharModel.inst.gold;
        }
    }
}
