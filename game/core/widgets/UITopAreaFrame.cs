namespace Parlour.UI.Common;

/// <summary>
/// The strip across the top of every play screen: which game and stage it is, the way back, the menu, the missions and the next stage.
/// It works by itself wherever a layout places it.
/// </summary>
public partial class UITopAreaFrame
{
    UICommonGuideFrame? _frmMissionGuide;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        txtGame.Text = Rooms.PuzzleOf(GameSltInfo.name)?.Title() ?? "";
        txtLevel.Text = LobbyUtils.GetStageName(GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num);
        btnMission.Visible = WindowManager.IsRegistered(WindowId.MISSION);
        if (!btnMission.Visible)
            btnMenu.X = btnMission.X;

        btnMenu.Click.Add(OnMenuClick);
        btnBack.Click.Add(LobbyUtils.BackToStage);
        btnNextLevel.Click.Add(OnNextLevelClick);
        btnMission.Click.Add(OnMissionBtnClick);
        btnNewGift.Click.Add(OnClickNewGiftPackageBtn);
        Message.AddListener(MsgType.MISSION_CHECK_COUNT_UPDATE, RefreshMissionBtn, this);
        Message.AddListener(MsgType.MISSION_STAGE_UPDATE, RefreshMissionBtn, this);
        AchieveModel.Inst.AddListener(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, RefreshMissionBtn);
        Message.AddListener(MsgType.LB_GAME_INFO_UPDATE, RefreshNextBtn, this);
        AddedToStage.Add(Refresh);
    }

    /// <summary>Also when the player comes back: he may have solved the next stage meanwhile, or taken the gift.</summary>
    void Refresh()
    {
        RefreshMissionBtn(null);
        RefreshNextBtn(null);
        ShowNewGift();
    }

    /// <summary>
    /// Hangs the way on above its screen. A solved stage takes no more touches, but this button lights up: what is lit must work.
    /// </summary>
    public void LiftNextBtn(Component above)
    {
        var at = above.GlobalToLocal(btnNextLevel.LocalToGlobal(default(SKPoint)));
        above.AddChild(btnNextLevel).MoveTo(at.X, at.Y);
    }

    protected override void OnDispose()
    {
        Message.RemoveOwner(this);
        AchieveModel.Inst.RemoveListener(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, RefreshMissionBtn);
        base.OnDispose();
    }

    static void OnMenuClick() => WindowManager.Open(WindowId.MENU);

    static void OnNextLevelClick()
    {
        WindowManager.CloseAllWindow();
        LobbyUtils.JoinNextStage(() => LobbyUtils.OpenGameMode(GameName.DEF, GameMode.DEF));
    }

    static void OnMissionBtnClick() => WindowManager.Open(WindowId.MISSION);

    static void OnClickNewGiftPackageBtn() => NewGiftPackageTimeDownTool.Open();

    /// <summary>Somebody learns here: in a game's first stages, or in a later one that leads by the hand.</summary>
    static bool IsForBeginners => GameSltInfo.mode == GameMode.EASY && GameSltInfo.num <= 3
        || GameManager.inst.TeachesByHand(GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num);

    void ShowNewGift()
    {
        if (IsForBeginners)
            return;
        ctrlNewGift.SelectedPage = "shown";
        btnNewGift.ShowTimeDowns(() => ctrlNewGift.SelectedPage = "hidden");
    }

    /// <summary>The way on wakes as soon as the stage is solved.</summary>
    void RefreshNextBtn(object? _) => btnNextLevel.Enabled = MayGoOn(GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num);

    static bool MayGoOn(GameName game, GameMode mode, int stage)
    {
        if (LobbyUtils.FetchLevelBrief(game, mode) is not { } info || LobbyUtils.EndsTrial(game, mode, stage))
            return false;
        return stage < info.stageNum
            ? LobbyUtils.IsStageAvailable(game, mode, stage + 1)
            : LobbyModel.inst.GetPassStageNum(game, mode) >= info.stageNum;
    }

    /// <summary>
    /// Tells that a reward is waiting. Whoever has never collected one is shown where, but not before the first stages are played.
    /// A stage that was left hears of achievements, too, and nobody sees its hand.
    /// </summary>
    void RefreshMissionBtn(object? _)
    {
        if (!IsOnStage || !btnMission.Visible)
            return;
        var hasReward = MissionManager.inst.HasAnyReward;
        btnMission.ctrlReward.SelectedIndex = hasReward ? 1 : 0;
        if (!hasReward)
            btnMission.tReward.Stop();
        else if (!btnMission.tReward.Playing)
            btnMission.tReward.Play(-1);
        ShowMissionGuide(MissionManager.inst.HasRewardMission() && !MissionModel.inst.anyMissionReward && !IsForBeginners);
    }

    void ShowMissionGuide(bool isShown)
    {
        if (!isShown)
        {
            _frmMissionGuide?.Dispose();
            _frmMissionGuide = null;
            return;
        }
        if (_frmMissionGuide != null)
            return;
        _frmMissionGuide = AddChild(UICommonGuideFrame.CreateInstance());
        _frmMissionGuide.SetScale(0.6f);
        _frmMissionGuide.Trace([new(btnMission.X + 25, btnMission.Y + 40)]);
    }
}
