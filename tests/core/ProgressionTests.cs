/*
 * Checks how missions count, pay and survive a restart, and how passed stages add to the brain
 * values. Start runs the real beginning of the game, then swaps its missions for the small table
 * here, so that the counts are known. Progress comes in through MissionManager.AddCheckCount,
 * through passing time or from stored records, and is read back from MissionModel. The expected
 * strings of numbers follow the order of the table, so a mission added or moved there changes
 * them.
 */
namespace Parlour.Tests;

public class ProgressionTests
{
    /// <summary>
    /// Each entry of stageList is a count and its reward: "1-10|2-20" pays 10 at a count of 1 and
    /// 20 at 2. In specifiedGame a bar parts several games, -1 leaves out the extension games and
    /// -2 takes nothing else. The mission "extension" alone has a missionType, which makes it begin
    /// anew each day.
    /// </summary>
    const string Missions = """
        {
            "minutes": { "id": "minutes", "checkType": 1, "stageList": "1-10|2-20", "specifiedGame": "0" },
            "days": { "id": "days", "checkType": 2, "stageList": "2-30", "specifiedGame": "0" },
            "two games": { "id": "two games", "checkType": 6, "stageList": "1-5|3-20|9-50", "specifiedGame": "3|9" },
            "no extension": { "id": "no extension", "checkType": 6, "stageList": "1-5", "specifiedGame": "-1" },
            "extension": { "id": "extension", "missionType": 1, "checkType": 6, "stageList": "1-5", "specifiedGame": "-2" },
            "stage": { "id": "stage", "checkType": 9, "stageList": "1-7", "specifiedGame": "1", "specifiedLevel": "1_3" }
        }
        """;

    static string Counts => string.Join(' ', MissionModel.inst.dicMissionInfo.Values.Select(info => info.checkCount));

    static TestGame Start(Action<Store>? prepare = null)
    {
        var game = new TestGame(prepare, begin: true);
        // The game's own start has to be over before its missions are cleared, or it could still
        // fill the dictionaries after that.
        HeadlessHost.Run(3);
        // In place of the game's own.
        MissionModel.inst.dicMissionData.Clear();
        MissionModel.inst.dicMissionInfo.Clear();
        MissionManager.inst.Begin(Missions);
        // This time already belongs to the first minute of play: the tests begin with about 1.1
        // seconds on that clock.
        HeadlessHost.Run(1.1f);
        return game;
    }

    [Fact]
    public void Missions_count_what_they_ask_for()
    {
        using var game = Start();
        var manager = MissionManager.inst;
        // The day itself counts at once, so "days" stands at 1 before anything is played.
        Assert.Equal("0 1 0 0 0 0", Counts);
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 1, (int)GameName.FLOW, "1_1");
        // An extension game adds to "extension" alone; "two games" and "no extension" keep the 1
        // they got from FLOW.
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 1, (int)GameName.FLOW_EXTEND, "1_1");
        // Stage 1_4 isn't the one asked for and adds nothing; 1_3 does.
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL, 1, (int)GameName.ONE_LINE, "1_4");
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL, 1, (int)GameName.ONE_LINE, "1_3");
        // With the 1.1 seconds from Start this makes 55.1, short of a minute; the 6 that follow
        // make 61.1.
        HeadlessHost.Run(54);
        Assert.Equal("0 1 1 1 1 1", Counts);
        HeadlessHost.Run(6);
        Assert.Equal("1 1 1 1 1 1", Counts);
    }

    /// <summary>Whoever glances at another window twice a minute still plays.</summary>
    [Fact]
    public void Minutes_of_play_stand_still_in_a_pause_and_then_go_on()
    {
        // Played seconds add up across pauses: 1.1 + 20 + 30 = 51.1 gives no minute yet, and 20
        // more make 71.1, which gives one and leaves 11.1. After the second pause 40 lead to 51.1
        // and 20 to 71.1 again. The 150 and 59 seconds paused count for nothing.
        using var game = Start();
        Assert.Equal(0, After(20));
        App.Current.Pause(true);
        Assert.Equal(0, After(150));
        App.Current.Pause(false);
        Assert.Equal(0, After(30));
        Assert.Equal(1, After(20));
        App.Current.Pause(true);
        Assert.Equal(1, After(59));
        App.Current.Pause(false);
        Assert.Equal(1, After(40));
        Assert.Equal(2, After(20));

        static int After(float seconds)
        {
            HeadlessHost.Run(seconds);
            return MissionModel.inst.dicMissionInfo["minutes"].checkCount;
        }
    }

    [Fact]
    public void Rewards_are_given_once_stage_by_stage()
    {
        using var game = Start();
        var manager = MissionManager.inst;
        Assert.False(manager.HasRewardMission());
        // Three finished levels reach the first two stages of "two games" and the one stage of "no
        // extension".
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_ANY_LEVEL, 3, (int)GameName.PLUMBER);
        Assert.True(manager.TryGetMissionReward("two games", out var coins));
        Assert.Equal(5, coins);
        Assert.Equal(1, App.Store.Int("AnyMissionReward"));
        // The second stage of "two games" pays 20 and "no extension" pays 5. The first stage was
        // paid above and isn't paid again.
        Assert.True(manager.TryGetAllMissionReward(out coins));
        Assert.Equal(25, coins);
        manager.AddCheckCount(MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL, 1, (int)GameName.ONE_LINE, "1_3");
        Assert.True(manager.TryGetMissionReward("stage", out _));
        // A mission whose last stage is paid drops out of the list, while "two games" still has
        // its stage at 9.
        Assert.DoesNotContain("stage", manager.GetAllValidMissionData().Select(data => data.id));
        Assert.Contains("two games", manager.GetAllValidMissionData().Select(data => data.id));
        Assert.False(manager.TryGetAllMissionReward(out _));
        // The stageIndex is the number of stages already paid. The text is compared up to the tens
        // of the seconds, as the last digit depends on how long the test has run.
        Assert.StartsWith("""{"stageIndex":2,"checkCount":3,"checkCountLastUpdateTime":"05/04/2026 10:00:0""",
            App.Store.Text("MissionInfotwo games"));
    }

    [Fact]
    public void Progress_stays_but_daily_missions_begin_anew()
    {
        const string yesterday = """{"stageIndex":1,"checkCount":4,"checkCountLastUpdateTime":"05/03/2026 23:59:59"}""";
        // "days" goes on from 4 to 5 because a new day has come, "two games" keeps its 4, and the
        // daily "extension" falls back to 0.
        using var game = Start(store =>
        {
            foreach (var id in new[] { "days", "two games", "extension" })
                store.Set("MissionInfo" + id, yesterday);
            // Neither of these two damaged records is taken over: one has a date that can't be
            // read, the other a stageIndex of -1. Both missions start from 0, and one complaint
            // comes in all.
            store.Set("MissionInfominutes", "{\"checkCountLastUpdateTime\":\"soon\"}");
            store.Set("MissionInfostage", yesterday.Replace("1,", "-1,"));
        });
        Assert.Equal("0 5 4 0 0 0", Counts);
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void A_new_mission_counts_what_was_done_before_it()
    {
        using var game = Start();
        var flow = LobbyModel.inst.GetGameBrief(GameName.FLOW).arrInfos;
        // Each mode of FLOW is marked as passed up to its last stage, which makes it a whole game.
        foreach (var info in flow)
            LobbyModel.inst.SavePassStageNum(GameName.FLOW, info.mode, info.stageNum, true);
        foreach (var info in flow.Where(info => info.unlockCoin > 0).Take(2))
            LobbyModel.inst.SaveUnlockCount(GameName.FLOW, info.mode, info.stageNum, false);
        // This is the stage that the table below calls "1_3".
        StageModel.inst.UpdateRecord(GameName.ONE_LINE, 1, 3, 0);
        // Without the old progress, Begin has to work out the counts from the records saved above.
        // "9|1" stays at 0, since it needs both games whole and ONE_LINE has a single passed
        // stage.
        MissionModel.inst.dicMissionInfo.Clear();
        MissionManager.inst.Begin("""
            {
                "open modes": { "checkType": 4, "stageList": "1-20", "specifiedGame": "0" },
                "a whole game": { "checkType": 7, "stageList": "1-20", "specifiedGame": "9" },
                "not both games": { "checkType": 7, "stageList": "1-20", "specifiedGame": "9|1" },
                "passed": { "checkType": 9, "stageList": "1-20", "specifiedGame": "0", "specifiedLevel": "1_3" },
                "not passed": { "checkType": 9, "stageList": "1-20", "specifiedGame": "0", "specifiedLevel": "1_4" }
            }
            """);
        MissionManager.inst.CountUnlockedModes();
        Assert.Equal("4 1 0 1 0", Counts);
    }

    [Fact]
    public void A_mission_that_cannot_begin_does_not_stop_the_others()
    {
        using var game = Start();
        // This type needs a specifiedLevel. Begin complains about the row and leaves it out, and
        // the six missions that were there before stay and go on counting.
        MissionManager.inst.Begin("""{ "no stage named": { "checkType": 9, "stageList": "1-7" } }""");
        Assert.Single(game.Complaints);
        MissionManager.inst.AddCheckCount(MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL, 1, (int)GameName.ONE_LINE, "1_3");
        Assert.Equal("0 1 0 0 0 1", Counts);
    }

    [Fact]
    public void Ten_passed_stages_of_a_mode_train_the_brain()
    {
        // Tens are counted within each mode: 25 hold two, 9 none and 10 one. Added up first, the
        // 34 stages of FLOW would hold three. The total of 6 fits two points for each whole ten.
        using var game = new TestGame(store =>
        {
            store.Set("IsPassStageInit", 1);
            store.Set("PassFLOW_EASY", 25);
            store.Set("PassFLOW_NORMAL", 9);
            store.Set("PassSUDOKU_EASY", 10);
        }, begin: true);
        HeadlessHost.Run(1);
        Assert.Equal((4, 2, 6),
            (BrainModel.inst.dicBrainValue[BrainType.LOGIC], BrainModel.inst.dicBrainValue[BrainType.DIGITAL],
                BrainModel.inst.totalBrainValue));
    }
}
