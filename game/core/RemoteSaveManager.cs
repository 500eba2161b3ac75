namespace Parlour;

/// <summary>
/// Gathers what has changed in the player's progress, under the paths that it would have in a save in the cloud. There is no
/// cloud: a batch is dropped a moment after its first change.
/// </summary>
public sealed partial class RemoteSaveManager
{
    public const string PATH_GOLD = "/gold", DIC_GOLD = "gold", DIC_TIPS_CNT = "tipsCnt", DIC_AD_TO_TIPS_CNT = "adToTipsCnt",
        DIC_LAST_AD_TO_TIPS_TIME = "lastAdToTipsTime", LAST_REWARD_DAY = "lastRewardDay", REWARD_DAY_COUNT = "RewardDayCount",
        ONLINE_REWARD_TIME = "onlineRewardTime", LOGIN_RWD = "loginRwd", LAST_SPEC_GOODS_BUY_TIME = "lastSpecGoodsBuyTime",
        LAST_SPEC_GOODS_TRIGGER_TIME = "lastSpecGoodsTriggerTime", LAST_SPEC_GOODS_TRIGGER_ID = "lastSpecGoodsTriggerType",
        FREE_UNLOCK_FOR_OLD_PLAYER = "freeUnlockForOldPlayer", UNLOCK_INFO = "unlockedInfo";

    /// <summary>How many stages of a mode are open.</summary>
    public sealed record LockInfoStruct(GameName gameName, GameMode gameMode, int unlockCount);

    Dictionary<string, object>? _dicForSave;
    uint _timeIdSave;

    public static RemoteSaveManager inst => App.One<RemoteSaveManager>();

    /// <summary>The batch; its keys are paths, with or without a leading slash.</summary>
    public Dictionary<string, object> GetDicForSave() => _dicForSave ??= [];

    public void SaveGold(int gold) => Save(PATH_GOLD, gold);
    public void SaveTipsCnt(int tipsCnt) => Save(DIC_TIPS_CNT, tipsCnt);
    public void SaveAdToTipsCnt(int tipsCnt) => Save(DIC_AD_TO_TIPS_CNT, tipsCnt);
    public void SaveLastAdToTipsTime(uint lastAdToTipsTime) => Save(DIC_LAST_AD_TO_TIPS_TIME, lastAdToTipsTime.ToString());
    public void SaveLastRewardDay(int lastDay) => Save(LAST_REWARD_DAY, lastDay);
    public void SaveRewardDayCount(int dayCount) => Save(REWARD_DAY_COUNT, dayCount);
    public void SaveOnlineRewardTime(uint lastTime) => Save(ONLINE_REWARD_TIME, lastTime);
    public void SaveLoginRwd(bool rwd) => Save(LOGIN_RWD, rwd ? 1 : 0);
    public void SaveLastSpecGoodsBuyTime(uint value) => Save(LAST_SPEC_GOODS_BUY_TIME, value);
    public void SaveLastSpecGoodsTriggerTime(uint value) => Save(LAST_SPEC_GOODS_TRIGGER_TIME, value);
    public void SaveLastSpecGoodsTriggerId(string id) => Save(LAST_SPEC_GOODS_TRIGGER_ID, id);
    public void SaveFreeUnlockForOldPlayer() => Save(FREE_UNLOCK_FOR_OLD_PLAYER, true);

    public void SaveOneStageRecord(GameName gameName, StageRecord stageRecord) =>
        Save(RecordPath(gameName, stageRecord.lv, stageRecord.stg), Json.WriteRecord(stageRecord));

    public void DeleteOneStageRecord(GameName gameName, int level, int stage)
    {
        _dicForSave?.Remove(RecordPath(gameName, level, stage));
        SetSaveDicDirty();
    }

    public void SaveGameModeUnlockCount(GameName gameName, GameMode gameMode, int unlockCount) =>
        Save($"/{UNLOCK_INFO}/{gameName}_{gameMode}", Json.WriteRecord(new LockInfoStruct(gameName, gameMode, unlockCount)));

    static string RecordPath(GameName gameName, int level, int stage) =>
        $"/{StageModel.GetGameRecordKey(gameName)}/{StageModel.GetRecordKey(level, stage)}";

    void Save(string key, object value)
    {
        GetDicForSave()[key] = value;
        SetSaveDicDirty();
    }

    /// <summary>Ends the batch a moment from now, unless that is settled already.</summary>
    void SetSaveDicDirty()
    {
        if (_timeIdSave == 0)
            _timeIdSave = TimeManager.Add(0.1f, OnSaveTimer, 1, this);
    }

    void OnSaveTimer()
    {
        _dicForSave = null;
        _timeIdSave = 0;
    }
}
