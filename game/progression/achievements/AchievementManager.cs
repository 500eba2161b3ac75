namespace Parlour;

/// <summary>Turns what happens in the game into progress of the achievements, and keeps their list in order.</summary>
public sealed class AchievementManager
{
    readonly Dictionary<AchievementTaskType, Action<int>> _eventList = [];
    readonly SortedDictionary<int, AchievementTask> _taskList = [];
    List<AchievementTask> _sortedTaskList = [];
    AchievementSort group;

    /// What the player had at last. A fall of the purse doesn't lower it: coins won back are no gain.
    int _tipCntTemp, _goldTemp;

    public static AchievementManager Inst => App.One<AchievementManager>();

    /// <summary>Begins to count, once a run, before anything happens that counts.</summary>
    public void Init()
    {
        _goldTemp = CharModel.inst.gold;
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, GoldenChange);
        CharModel.inst.AddListener(CharEvent.TIPS_CNT_UPDATE, TipUsed);
        AchieveModel.Inst.AddListener(AchievementEvent.ACHIEVEMENT_POINT_UPDATE, GetAchievementPoint);
        DailyDataModel.inst.AddListener(DailyEvent.DAILY_LOGIN, GameLogin);
        Message.AddListener(MsgType.STAGE_PASS, StagePass);
        Message.AddListener(MsgType.MODE_CLEAR, ModeClear);

        for (var id = 1; id <= AchievementTemplateData.GetAchievementCount(); id++)
            if (AchievementTemplateData.GetData(id) is { } template)
                _taskList[id] = new(template, AchieveModel.Inst.GetProgress(id));
        SortList();
    }

    public int GetAchievementListCount() => _sortedTaskList.Count;

    /// <param name="index">The place in the list.</param>
    /// <param name="isReceive">Its reward has been received.</param>
    public AchievementTask GetAchievementTask(int index, out bool isReceive)
    {
        var task = _sortedTaskList[index];
        isReceive = IsReceived(task);
        return task;
    }

    /// <summary>So many are reached whose rewards wait for the player.</summary>
    public int RewardCount => _taskList.Values.Count(task => task.IsReached && !IsReceived(task));

    public bool HasReward => RewardCount > 0;

    /// <summary>Lists what can be received first, then what is under way, then the rest.</summary>
    public void SortList() => _sortedTaskList = [.. _taskList.Values
        .Where(task => group == AchievementSort.All || task._template.nAchieveType == (int)group)
        .OrderBy(task => IsReceived(task) ? 2 : task.IsReached ? 0 : 1)];

    /// <summary>Narrows the list, also for the next time that it is opened.</summary>
    public void SortByAchievementType(AchievementSort type)
    {
        group = type;
        SortList();
    }

    public AchievementSort Group => group;

    public void AddListener(AchievementTaskType type, Action<int> listener) =>
        _eventList[type] = _eventList.GetValueOrDefault(type) + listener;

    public void RemoveListener(AchievementTaskType type, Action<int> listener)
    {
        if (_eventList.GetValueOrDefault(type) - listener is { } rest)
            _eventList[type] = rest;
        else
            _eventList.Remove(type);
    }

    public void Send(AchievementTaskType type, int count) => _eventList.GetValueOrDefault(type)?.Invoke(count);

    static bool IsReceived(AchievementTask task) => AchieveModel.Inst.IsAchievementCompleted(task._template.iAchieveID);

    /// <summary>A stage counts the more, the deeper its mode is.</summary>
    void StagePass(object? _)
    {
        var place = AchievementTaskType.PlaceOf(GameSltInfo.name);
        if (place != AchievementCheckID1.Def)
            Send(new(AchievementCheckType.PassStage, place), (int)GameSltInfo.mode + 1);
        Send(new(AchievementCheckType.PassStage, AchievementCheckID1.Common), (int)GameSltInfo.mode + 1);
    }

    void ModeClear(object? _)
    {
        var place = AchievementTaskType.PlaceOf(GameSltInfo.name);
        if (place != AchievementCheckID1.Def)
            Send(new(AchievementCheckType.ModeClear, place), (int)GameSltInfo.mode + 1);
    }

    /// <param name="record">The days in a row, when there never were so many.</param>
    void GameLogin(object? record)
    {
        Send(new(AchievementCheckType.Login, AchievementCheckID1.TotalLogin), 1);
        // A row that isn't the longest yet is shown, too.
        Send(new(AchievementCheckType.Login, AchievementCheckID1.ConsecutiveLogin), record != null ? 1 : 0);
    }

    void TipUsed(object? left)
    {
        var used = _tipCntTemp - (int)left!;
        if (used <= 0)
            return;
        Send(new(AchievementCheckType.TipUsed, AchievementCheckID1.Common), used);
        _tipCntTemp = (int)left;
    }

    void GoldenChange(object? gold)
    {
        var gained = (int)gold! - _goldTemp;
        if (gained <= 0)
            return;
        Send(new(AchievementCheckType.CoinTotal, AchievementCheckID1.Common), gained);
        _goldTemp = (int)gold;
    }

    void GetAchievementPoint(object? points) =>
        Send(new(AchievementCheckType.AchievementPointTotal, AchievementCheckID1.Common), (int)points!);
}
