using System.Globalization;
using System.Text.Json.Serialization;

namespace Parlour;

public enum MissionType { ONCE, DAILY }

/// <summary>What a mission counts.</summary>
public enum MissionCheckType
{
    GAME_MINUTE = 1, LOGIN_DAY, COMPLETE_LEVEL_UNUSE_TIP, UNLOCK_MODE, USE_TIP, COMPLETE_GAME_ANY_LEVEL, COMPLETE_GAME_ALL_LEVEL,
    WATCH_VIDEO_AD, COMPLETE_GAME_SPECIFIED_LEVEL,
}

/// <summary>A step of a mission: the count that it asks in all, and the coins for it.</summary>
public readonly record struct MissionStageData(int checkCount, int rewardCoin);

/// <summary>A mission as "bundle/missionData" has it.</summary>
public sealed class MissionData
{
    public string id = "", name_t = "", desc_t = "";
    public MissionType missionType;
    public MissionCheckType checkType;

    /// <summary>"3-20|10-50": 20 coins at a count of 3, 50 more at 10.</summary>
    public string stageList = "";

    /// <summary>"3|9": only these games. "0" is any, "-1" any that stands for itself, "-2" any that extends another.</summary>
    public string specifiedGame = "0";

    /// <summary>"1_3": only stage 3 of the first mode. Empty is any stage.</summary>
    public string specifiedLevel = "";
    public int sort;

    [JsonIgnore] public IReadOnlyList<MissionStageData> lstStage { get; private set; } = [];
    [JsonIgnore] public IReadOnlyList<int> lstSpecifiedGame { get; private set; } = [];
    [JsonIgnore] public string name => GameText._(name_t);
    [JsonIgnore] public string desc => GameText._(desc_t);

    public void ParseData()
    {
        lstStage = [.. stageList.Split('|').Select(stage => stage.Split('-'))
            .Select(parts => new MissionStageData(int.Parse(parts[0]), int.Parse(parts[1])))];
        lstSpecifiedGame = [.. specifiedGame.Split('|').Select(int.Parse)];
    }
}

/// <summary>How far the player is in a mission.</summary>
public sealed class MissionInfo
{
    const string TimeFormat = "MM/dd/yyyy HH:mm:ss";

    /// <summary>The next stage to collect.</summary>
    public int stageIndex;
    public int checkCount;

    [JsonInclude, JsonPropertyName("checkCountLastUpdateTime"), JsonPropertyOrder(1)]
    string Stamp
    {
        get => checkCountLastUpdateTime.ToString(TimeFormat, CultureInfo.InvariantCulture);
        set => checkCountLastUpdateTime = DateTime.ParseExact(value, TimeFormat, CultureInfo.InvariantCulture);
    }

    [JsonIgnore] public DateTime checkCountLastUpdateTime;
}

public sealed class MissionModel
{
    public static MissionModel inst => App.One<MissionModel>();

    /// <summary>In the order of the file.</summary>
    public OrderedDictionary<string, MissionData> dicMissionData { get; } = [];
    public Dictionary<string, MissionInfo> dicMissionInfo { get; } = [];

    /// <summary>The player has collected a mission's reward at least once.</summary>
    public bool anyMissionReward = App.Store.Int(PrefsDef.ANY_MISSION_REWARD) != 0;
}
