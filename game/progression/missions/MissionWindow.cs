/*
 * Lists the missions and collects all that are reached at one press. Mission messages only raise a
 * flag; the next Update then sorts the missions again, sets the row count and notes how many
 * rewards are ready. The count of achievements is asked for in every Update, so the header and the
 * buttons follow both. A single row is paid out in UIMissionRender.
 */
using Parlour.UI.Mission;

namespace Parlour;

/// <summary>All missions with how far they are. What is reached can be collected one by one or together.</summary>
public sealed class MissionWindow : CoinBackWindow
{
    UIMissionFrame _frmMission = null!;
    List<MissionData> _lstShowMissionData = [];
    bool _needRefreshMissionInfo = true;
    int ready;

    public MissionWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        _frmMission = (UIMissionFrame)ContentPane!;
        _modalBG.txtTitle.Text = GameText.COMMON_16;
        HideBack();
        _frmMission.lstMission.ItemRenderer = RenderMissionList;
        _frmMission.btnAllReward.Click.Add(OnAllRewardBtnClick);
        _frmMission.btnAchievement.Click.Add(() => WindowManager.Open(WindowId.LB_ACHIEVEMENT));
        Message.AddListener(MsgType.MISSION_CHECK_COUNT_UPDATE, NeedRefresh, this);
        Message.AddListener(MsgType.MISSION_STAGE_UPDATE, NeedRefresh, this);
        // Needs the renderer set above. It also lowers the flag, which starts out raised, so the
        // first Update needn't build the same rows again.
        RefreshMissionInfo();
    }

    /// <summary>However much changes within a frame, the rows are made once.</summary>
    protected override void Update()
    {
        base.Update();
        // Counts to the host's midnight: at 21:45:30 the rest is 2:14:30, which shows as 2 h 14
        // min.
        var left = App.Host.Now.Date.AddDays(1) - App.Host.Now.DateTime;
        _frmMission.txtNew.Text = string.Format(GameText._("New daily missions in {0} h {1} min"), left.Hours, left.Minutes);
        if (_needRefreshMissionInfo)
            RefreshMissionInfo();
        ShowReady();
    }

    void NeedRefresh(object? _) => _needRefreshMissionInfo = true;

    void RefreshMissionInfo()
    {
        _needRefreshMissionInfo = false;
        // What can be collected comes first, what is done last.
        var (manager, valid) = (MissionManager.inst, MissionManager.inst.GetAllValidMissionData());
        // The sort value decides only within a group, and equal values keep the order of the file
        // because OrderBy is stable.
        _lstShowMissionData = [.. MissionModel.inst.dicMissionData.Values
            .OrderBy(data => manager.HasMissionReward(data.id) ? 0 : valid.Contains(data) ? 1 : 2).ThenBy(data => data.sort)];
        // Rows find their mission by index in the list, so the new list has to be in place before
        // the count is set.
        _frmMission.lstMission.ItemCount = _lstShowMissionData.Count;
        ready = MissionManager.inst.RewardCount;
    }

    /// <summary>Achievements are collected on a page of their own, but nobody should have to look there in vain.</summary>
    void ShowReady()
    {
        var achievements = AchievementManager.Inst.RewardCount;
        _frmMission.btnAchievement.imgReward.Visible = achievements > 0;
        // Missions go first: 2 rewards and 5 achievements give "missions", 0 and 5 "achievements",
        // 0 and 1 "achievement", 0 and 0 "missions" again.
        _frmMission.ctrlReady.SelectedPage = ready > 0 || achievements == 0 ? "missions"
            : achievements == 1 ? "achievement" : "achievements";
        _frmMission.btnAllReward.IsSpent = !(_frmMission.btnAllReward.Enabled = ready > 0 || achievements > 0);
        _frmMission.txtReady.Text = ready switch
        {
            0 when achievements > 1 => string.Format(GameText._("{0} achievements ready"), achievements),
            0 when achievements == 1 => GameText._("An achievement is ready"),
            0 => GameText._("Nothing to collect yet"),
            1 => GameText._("1 reward ready"),
            _ => string.Format(GameText._("{0} rewards ready"), ready),
        };
    }

    void RenderMissionList(int index, Component item) => ((UIMissionRender)item).missionData = _lstShowMissionData[index];

    static void OnAllRewardBtnClick()
    {
        // The achievements open only if no mission paid, so with both ready it takes a second
        // press.
        if (MissionManager.inst.TryGetAllMissionReward(out var coins))
            Rewards.Pay(coins, ObtainType.OT_MISSION_REWARD);
        else if (AchievementManager.Inst.HasReward)
            WindowManager.Open(WindowId.LB_ACHIEVEMENT);
    }
}
