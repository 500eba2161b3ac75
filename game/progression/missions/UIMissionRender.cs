/*
 * Fills one row of the mission list. Setting missionData draws it: the setter looks up the
 * player's progress by the mission's id, and Show sets texts, bar and pictures from the two. The
 * row doesn't watch the progress, so it has to be given its mission again to show a change.
 */
namespace Parlour.UI.Mission;

/// <summary>A mission: what it asks for, how far it is, and what its next step pays.</summary>
public partial class UIMissionRender
{
    /// <summary>
    /// The id must have an entry in dicMissionInfo, or the lookup throws. The initial empty mission
    /// goes straight to the backing field and so needs none.
    /// </summary>
    public MissionData missionData
    {
        get;
        set
        {
            field = value;
            Show(MissionModel.inst.dicMissionInfo[value.id]);
        }
    } = new();

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnReward.Click.Add(OnRewardBtnClick);
    }

    void Show(MissionInfo info)
    {
        // ParseData must have run, as both lists are empty before it. Only the first game counts
        // here: "3|9" shows game 3.
        var (stages, game) = (missionData.lstStage, missionData.lstSpecifiedGame[0]);
        // After the last stage the index equals the count, so the row stays on that stage: of two
        // stages, index 2 shows the second, marked complete.
        var stage = stages[Math.Min(info.stageIndex, stages.Count - 1)];
        var hasReward = MissionManager.inst.HasMissionReward(missionData.id);
        ctrlComplete.SelectedIndex = info.stageIndex >= stages.Count ? 1 : 0;
        ctrlReward.SelectedIndex = hasReward ? 1 : 0;

        txtMissionDesc.Text = string.Format(missionData.desc, Amount.Text(stage.checkCount),
            game > 0 ? LobbyUtils.GetGameName((GameName)game) : "", missionData.specifiedLevel);
        pgbMission.Max = stage.checkCount;
        // The count may pass what the stage asks: 12 of 10 shows as 10/10.
        pgbMission.Value = Math.Min(stage.checkCount, info.checkCount);
        pgbMission.GetChild("bar")!.Visible = info.checkCount > 0;
        txtCount.Text = $"{Amount.Text(Math.Min(stage.checkCount, info.checkCount))}/{Amount.Text(stage.checkCount)}";
        txtRewardCoin.Text = $"+{stage.rewardCoin}";
        btnReward.txtCoin.Text = $"{stage.rewardCoin}";

        // A mission of one game shows that game.
        icon.Visible = game <= 0;
        icon.Address = "icon:" + Sign(missionData.checkType);
        imgGame.Visible = game > 0;
        imgGame.Address = game > 0 ? "pictures/" + Games.Look((GameName)game) : "";
    }

    /// <summary>
    /// Types without a sign of their own, such as USE_TIP or WATCH_VIDEO_AD, get the puzzle.
    /// </summary>
    static string Sign(MissionCheckType type) => type switch
    {
        MissionCheckType.GAME_MINUTE => "ClockOutline",
        MissionCheckType.LOGIN_DAY => "CalendarCheck",
        MissionCheckType.COMPLETE_LEVEL_UNUSE_TIP => "LightbulbOutline",
        MissionCheckType.UNLOCK_MODE => "LockOpenVariant",
        MissionCheckType.COMPLETE_GAME_ALL_LEVEL => "Trophy",
        _ => "Puzzle",
    };

    void OnRewardBtnClick()
    {
        if (MissionManager.inst.TryGetMissionReward(missionData.id, out var coins))
            Rewards.Pay(coins, ObtainType.OT_MISSION_REWARD);
    }
}
