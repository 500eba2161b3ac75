using System.Text.Json;

namespace Parlour;

/// <summary>Counts what the player does towards the missions, and gives out their stages' rewards.</summary>
public sealed class MissionManager
{
    const string DataPath = "bundle/missionData";

    readonly MissionModel model = MissionModel.inst;
    bool isInit;

    public static MissionManager inst => App.One<MissionManager>();

    /// <summary>Reads the missions, once a run. Without a file there are none.</summary>
    public void Init()
    {
        if (isInit)
            return;
        isInit = true;
        if (Resources.Text(DataPath) is not { } text)
            return;
        try
        {
            foreach (var (id, data) in Json.Read<OrderedDictionary<string, MissionData>>(text))
            {
                data.ParseData();
                model.dicMissionData[id] = data;
                model.dicMissionInfo[id] = InitMissionInfo(id, data);
            }
        }
        catch (Exception failure) when (failure is JsonException or FormatException or IndexOutOfRangeException)
        {
            Log.Error("load mission data error!!!", failure);
        }
        Core.Inst.Start(SecondUpdate());
        Core.Inst.Start(MinuteUpdate());
    }

    /// <summary>Adds to every mission that counts this.</summary>
    /// <param name="specifiedGame">The game it happened in; 0 counts for the missions of every game.</param>
    /// <param name="specifiedLevel">The stage, as "1_3": level and number.</param>
    public void AddCheckCount(MissionCheckType checkType, int checkCount, int specifiedGame = 0, string? specifiedLevel = null)
    {
        foreach (var (id, data) in model.dicMissionData)
        {
            if (data.checkType != checkType || !Accepts(data, specifiedGame) || data.specifiedLevel.Length > 0 && data.specifiedLevel != specifiedLevel)
                continue;
            var info = model.dicMissionInfo[id];
            info.checkCount += checkCount;
            info.checkCountLastUpdateTime = App.Host.Now.DateTime;
            Save(id, info);
            Message.Send(MsgType.MISSION_CHECK_COUNT_UPDATE);
        }
    }

    /// <summary>The mission has a stage whose reward can be collected.</summary>
    public bool HasMissionReward(string missionId) =>
        model.dicMissionData.TryGetValue(missionId, out var data) && model.dicMissionInfo[missionId] is var info
        && info.stageIndex < data.lstStage.Count && info.checkCount >= data.lstStage[info.stageIndex].checkCount;

    public bool HasRewardMission() => model.dicMissionData.Keys.Any(HasMissionReward);

    /// <summary>Takes the mission on to its next stage. The coins are for the caller to pay.</summary>
    public bool TryGetMissionReward(string missionId, out int rewardCoin)
    {
        rewardCoin = 0;
        if (!HasMissionReward(missionId))
            return false;
        var info = model.dicMissionInfo[missionId];
        rewardCoin = model.dicMissionData[missionId].lstStage[info.stageIndex].rewardCoin;
        model.anyMissionReward = true;
        App.Store.Set(PrefsDef.ANY_MISSION_REWARD, 1);
        info.stageIndex++;
        Save(missionId, info);
        Message.Send(MsgType.MISSION_STAGE_UPDATE);
        return true;
    }

    static bool Accepts(MissionData data, int game) => game <= 0 || data.lstSpecifiedGame[0] <= 0 || data.lstSpecifiedGame.Contains(game);

    /// <summary>The stored progress; a new one for a new mission, and for a daily one on another day.</summary>
    static MissionInfo InitMissionInfo(string id, MissionData data)
    {
        var now = App.Host.Now.DateTime;
        if (Saved.Read<MissionInfo>(string.Format(PrefsDef.MISSION_INFO, id)) is { } stored
            && (data.missionType != MissionType.DAILY || TimeTool.IsSameDay(stored.checkCountLastUpdateTime, now)))
            return stored;
        var info = new MissionInfo { checkCount = data.checkType == MissionCheckType.LOGIN_DAY ? 1 : 0, checkCountLastUpdateTime = now };
        Save(id, info);
        return info;
    }

    static void Save(string id, MissionInfo info) => Saved.Write(string.Format(PrefsDef.MISSION_INFO, id), info);

    /// <summary>Counts a login day as soon as the date changes, also while the game runs.</summary>
    IEnumerable<Wait> SecondUpdate()
    {
        while (true)
        {
            var now = App.Host.Now.DateTime;
            if (model.dicMissionData.Any(m => m.Value.checkType == MissionCheckType.LOGIN_DAY
                && !TimeTool.IsSameDay(model.dicMissionInfo[m.Key].checkCountLastUpdateTime, now)))
                AddCheckCount(MissionCheckType.LOGIN_DAY, 1);
            yield return Wait.RealSeconds(1);
        }
    }

    IEnumerable<Wait> MinuteUpdate()
    {
        while (true)
        {
            yield return Wait.RealSeconds(60);
            AddCheckCount(MissionCheckType.GAME_MINUTE, 1);
        }
    }
}
