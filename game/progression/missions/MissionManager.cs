using System.Text.Json;

namespace Parlour;

/// <summary>Counts what the player does towards the missions, and gives out their stages' rewards.</summary>
public sealed class MissionManager
{
    const string DataPath = "bundle/missionData";
    const int AnyBaseGame = -1, AnyExtendGame = -2;

    readonly MissionModel model = MissionModel.inst;
    bool isInit;
    DateTime today;

    public static MissionManager inst => App.One<MissionManager>();

    /// <summary>Reads the missions, once a run. Without a file there are none.</summary>
    public void Init()
    {
        if (isInit)
            return;
        isInit = true;
        if (Resources.Text(DataPath) is { } text)
            Begin(text);
        else
        {
            Log.Error("The missions are missing");
            Trouble.Note();
        }
        Core.Inst.Start(SecondUpdate());
        Core.Inst.Start(MinuteUpdate());
    }

    /// <summary>Takes these missions on.</summary>
    public void Begin(string text)
    {
        try
        {
            foreach (var (id, data) in Json.Read<OrderedDictionary<string, MissionData>>(text))
            {
                data.ParseData();
                if (!Enum.IsDefined(data.checkType) || !Enum.IsDefined(data.missionType))
                {
                    Log.Warning($"The mission \"{id}\" counts what this game doesn't know, and is left out.");
                    continue;
                }

                // Nobody can solve what isn't there.
                if (!Games.All.Any(game => GameManager.inst.IsPresent(game) && Accepts(data, (int)game)))
                    continue;

                // The progress first: a mission that can't begin must not be counted.
                model.dicMissionInfo[id] = InitMissionInfo(id, data);
                model.dicMissionData[id] = data;
            }
        }
        catch (Exception failure) when (failure is JsonException or FormatException or OverflowException or IndexOutOfRangeException)
        {
            Log.Error("The missions can't be read", failure);
            Trouble.Note();
        }
    }

    /// <summary>Adds to every mission that counts this.</summary>
    /// <param name="specifiedGame">The game it happened in; 0 counts for the missions of every game.</param>
    /// <param name="specifiedLevel">The stage, as "1_3": level and number.</param>
    public void AddCheckCount(MissionCheckType checkType, int checkCount, int specifiedGame = 0, string? specifiedLevel = null)
    {
        // What happens right after midnight is the new day's, which would else begin with the last one's counts.
        CheckDate();
        foreach (var (id, data) in model.dicMissionData)
            if (data.checkType == checkType && Accepts(data, specifiedGame)
                && (data.specifiedLevel.Length == 0 || data.specifiedLevel == specifiedLevel))
                Add(id, checkCount);
    }

    /// <summary>Modes open by coins as well as by play, so they are counted where they stand: each once, however it opened.</summary>
    public void CountUnlockedModes()
    {
        foreach (var (id, data) in model.dicMissionData)
            if (data.checkType == MissionCheckType.UNLOCK_MODE && Open(data) - model.dicMissionInfo[id].checkCount is > 0 and var more)
                Add(id, more);

        static int Open(MissionData data) => Games.All.Where(game => Accepts(data, (int)game)).Sum(game =>
            LobbyModel.inst.GetGameBrief(game).arrInfos.Count(info => info.unlockCoin > 0 && LobbyUtils.HasStages(game, info)));
    }

    void Add(string id, int count)
    {
        var (info, now) = (model.dicMissionInfo[id], App.Host.Now.DateTime);
        info.checkCount += count;
        // A clock that goes back a little must not make the same day come twice.
        if (info.checkCountLastUpdateTime < now || TimeTool.IsNewDay(info.checkCountLastUpdateTime, now))
            info.checkCountLastUpdateTime = now;
        Save(id, info);
        Message.Send(MsgType.MISSION_CHECK_COUNT_UPDATE);
    }

    /// <summary>The mission has a stage whose reward can be collected.</summary>
    public bool HasMissionReward(string missionId) =>
        model.dicMissionData.TryGetValue(missionId, out var data) && Reached(data, model.dicMissionInfo[missionId]).Any();

    /// <summary>How many rewards can be collected. A mission may have several.</summary>
    public int RewardCount => model.dicMissionData.Sum(mission => Reached(mission.Value, model.dicMissionInfo[mission.Key]).Count());

    static IEnumerable<MissionStageData> Reached(MissionData data, MissionInfo info) =>
        data.lstStage.Skip(info.stageIndex).TakeWhile(stage => info.checkCount >= stage.checkCount);

    public bool HasRewardMission() => model.dicMissionData.Keys.Any(HasMissionReward);

    /// <summary>Something can be collected on the missions' screen or on the page for achievements, to which it leads.</summary>
    public bool HasAnyReward => HasRewardMission() || AchievementManager.Inst.HasReward;

    /// <summary>The missions that still have something to collect, now or later.</summary>
    public List<MissionData> GetAllValidMissionData() =>
        [.. model.dicMissionData.Values.Where(data => model.dicMissionInfo[data.id].stageIndex < data.lstStage.Count)];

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

    /// <summary>Takes every mission as far as it goes, and adds up the coins.</summary>
    public bool TryGetAllMissionReward(out int allRewardCoin)
    {
        allRewardCoin = 0;
        var any = false;
        foreach (var id in model.dicMissionData.Keys)
            while (TryGetMissionReward(id, out var coins))
                (any, allRewardCoin) = (true, allRewardCoin + coins);
        return any;
    }

    static bool Accepts(MissionData data, int game) => game <= 0 || data.lstSpecifiedGame[0] switch
    {
        > 0 => data.lstSpecifiedGame.Contains(game),
        AnyBaseGame => !LobbyUtils.IsExtendGame((GameName)game),
        AnyExtendGame => LobbyUtils.IsExtendGame((GameName)game),
        _ => true,
    };

    /// <summary>The stored progress; a new one for a new mission, and for a daily one on another day.</summary>
    static MissionInfo InitMissionInfo(string id, MissionData data)
    {
        var now = App.Host.Now.DateTime;
        if (Saved.Read<MissionInfo>(string.Format(PrefsDef.MISSION_INFO, id)) is { stageIndex: >= 0 } stored)
        {
            if (data.missionType != MissionType.DAILY || !TimeTool.IsNewDay(stored.checkCountLastUpdateTime, now))
                return stored;
            // What was reached but not collected is paid when the day is over.
            CharModel.inst.AddGold(Reached(data, stored).Sum(stage => stage.rewardCoin));
        }
        var info = new MissionInfo { checkCount = CountBefore(data), checkCountLastUpdateTime = now };
        Save(id, info);
        return info;
    }

    /// <summary>What the player has done towards a mission before it began.</summary>
    static int CountBefore(MissionData data)
    {
        var games = Games.All.Where(game => Accepts(data, (int)game)).ToList();
        switch (data.checkType)
        {
            case MissionCheckType.LOGIN_DAY:
                return 1;
            case MissionCheckType.COMPLETE_GAME_ALL_LEVEL:
                return games.TrueForAll(LobbyUtils.IsCompleteAllLevel) ? 1 : 0;
            case MissionCheckType.COMPLETE_GAME_SPECIFIED_LEVEL:
                var key = data.specifiedLevel.Split('_').Select(int.Parse).ToArray();
                return games.Exists(game => StageModel.inst.HasPassed(game, (GameMode)(key[0] - 1), key[1])) ? 1 : 0;
            default:
                return 0;
        }
    }

    static void Save(string id, MissionInfo info) => Saved.Write(string.Format(PrefsDef.MISSION_INFO, id), info);

    IEnumerable<Wait> SecondUpdate()
    {
        while (true)
        {
            CheckDate();
            CheckDayAddMission();
            yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>Begins a new day as soon as there is one, also while the game runs.</summary>
    void CheckDate()
    {
        if (!TimeTool.IsNewDay(today, App.Host.Now.Date))
            return;
        today = App.Host.Now.Date;
        DailyDataModel.inst.Init();
        foreach (var (id, data) in model.dicMissionData.Where(mission => mission.Value.missionType == MissionType.DAILY))
            model.dicMissionInfo[id] = InitMissionInfo(id, data);
        Message.Send(MsgType.MISSION_STAGE_UPDATE);
    }

    /// <summary>Counts today for the missions that ask for days.</summary>
    public void CheckDayAddMission()
    {
        var now = App.Host.Now.DateTime;
        if (model.dicMissionData.Any(m => m.Value.checkType == MissionCheckType.LOGIN_DAY
            && TimeTool.IsNewDay(model.dicMissionInfo[m.Key].checkCountLastUpdateTime, now)))
            AddCheckCount(MissionCheckType.LOGIN_DAY, 1);
    }

    /// <summary>Counts minutes of play. They stand still while the program is paused, and go on from there.</summary>
    IEnumerable<Wait> MinuteUpdate()
    {
        while (true)
        {
            for (var left = 60.0; left > 0; left -= App.Current.IsPaused ? 0 : App.Time.RealDelta)
                yield return Wait.NextFrame;
            AddCheckCount(MissionCheckType.GAME_MINUTE, 1);
        }
    }
}
