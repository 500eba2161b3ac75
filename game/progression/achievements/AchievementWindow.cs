namespace Parlour.UI.Lobby;

/// <summary>The list of achievements.</summary>
public sealed class AchievementWindow : WindowExtend
{
    public AchievementWindow() => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        ((UIAchievementFrame)ContentPane!).btnBack.Click.Add(OnCloseBtnClick);
    }
}

public partial class UIAchievementFrame
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        comboxSort.Values = Enum.GetNames<AchievementSort>();
        comboxSort.Items =
        [
            GameText._("All"), GameText._("General"), GameText.GAME_COLOR_FILL, GameText.GAME_ONE_LINE, GameText.GAME_SUDOKU,
        ];
        // Whoever follows the dot that calls here finds what it means.
        var manager = AchievementManager.Inst;
        manager.SortByAchievementType(manager.HasReward ? AchievementSort.All : manager.Group);
        comboxSort.SelectedIndex = (int)manager.Group;
        comboxSort.Changed.Add(OnSortItemChanged);

        lstAchievement.ScrollItemToViewOnClick = false;
        lstAchievement.ItemRenderer = (index, row) => ((UIAchievementRender)row).GetAchievementData(index);
        AchieveModel.Inst.AddListener(AchievementEvent.PROGRESS_UPDATE, UpdateInfo);
        AchieveModel.Inst.AddListener(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, UpdateInfo);
        UpdateInfo(null);
    }

    /// <summary>In a window that is taller than the stage, the list goes on to the window's end.</summary>
    protected override void Update()
    {
        var height = App.Stage.Screen.Bottom - lstAchievement.Y;
        if (height == lstAchievement.Height)
            return;
        lstAchievement.Height = height;
        // Whoever was at the end sees the last rows there still, not the emptiness behind them.
        lstAchievement.ScrollPane!.ScrollTo(0, lstAchievement.ScrollPane.PosY, animated: false);
    }

    protected override void OnDispose()
    {
        AchieveModel.Inst.RemoveListener(AchievementEvent.PROGRESS_UPDATE, UpdateInfo);
        AchieveModel.Inst.RemoveListener(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, UpdateInfo);
        base.OnDispose();
    }

    void UpdateInfo(object? _)
    {
        txtPoint.Text = Amount.Text(AchieveModel.Inst._achievementPoint);
        lstAchievement.ItemCount = AchievementManager.Inst.GetAchievementListCount();
    }

    void OnSortItemChanged()
    {
        AchievementManager.Inst.SortByAchievementType(Enum.Parse<AchievementSort>(comboxSort.Value));
        UpdateInfo(null);
    }
}

/// <summary>An achievement, with its reward or the way to the stages that it asks for.</summary>
public partial class UIAchievementRender
{
    const int Complete = 0, UnderWay = 1, Received = 2;

    AchievementTask _task = null!;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnReceive.Click.Add(OnClickAchievement);
    }

    public void GetAchievementData(int index)
    {
        _task = AchievementManager.Inst.GetAchievementTask(index, out var isReceived);
        Show(isReceived ? Received : _task.IsReached ? Complete : UnderWay);
        txtAchName.Text = _task._template.szName ?? "";
        txtAcheDesc.Text = _task._template.szDesc ?? "";
        txtCheck.Text = $"{Amount.Text(_task.Shown)}/{Amount.Text(_task._maxRequire)}";
        txtGold.Text = $"+{_task._template.nRewardGolden}";
        txtAchPoint.Text = $"+{_task._template.nRewardAchieve}";
    }

    void Show(int state)
    {
        ctrlState.SelectedIndex = btnReceive.ctrlState.SelectedIndex = state;
        btnReceive.Touchable = !(btnReceive.IsSpent = state == Received);
        btnReceive.IsLead = state == Complete;
        btnReceive.Visible = state != UnderWay || LeadsToStages;
    }

    bool LeadsToStages => _task._type._checkType is AchievementCheckType.PassStage or AchievementCheckType.ModeClear
        && GameManager.inst.IsPresent(Target);

    /// <summary>Where the achievement can be worked on: its own puzzle, or the one that the player is at.</summary>
    GameName Target => _task._type.Game is var game && game != GameName.DEF ? game : LobbyUtils.CurrentGame;

    /// <summary>Where the player has got on in that game. In a new one it is the selected mode, unless that must be bought.</summary>
    GameMode ModeToPlay => LobbyModel.inst.FetchPassCount(Target) == 0
        && LobbyUtils.FetchLevelBrief(Target, GameSltInfo.mode) is { } selected && LobbyUtils.HasStages(Target, selected)
            ? selected.mode : LobbyUtils.ModeToGoOnWith(Target)?.mode ?? GameMode.DEF;

    void OnClickAchievement()
    {
        if (_task.IsReached)
            GetRewardHandle();
        else if (_task._type._checkType == AchievementCheckType.ModeClear)
            GotoManager.Inst.GotoSelectStage((GameMode)(_task._template.nCheckId2 - 1), Target);
        else
            GotoManager.Inst.GotoSelectStage(ModeToPlay, Target);
    }

    void GetRewardHandle()
    {
        var template = _task._template;
        AchieveModel.Inst.AddReceivedAchievement(template.iAchieveID, _task._maxRequire);
        CharModel.inst.AddGold(template.nRewardGolden);
        AchieveModel.Inst.AddAchievementPoint(template.nRewardAchieve);
    }
}
