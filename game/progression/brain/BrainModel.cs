namespace Parlour;

public enum BrainEvent { BRAIN_VALUE_UPDATE, SELECT_FRIEND_UPDATE }

/// <summary>One row of a rank list.</summary>
public sealed record PlayerBrainData(string? name, int brain);

/// <summary>What the puzzles have trained. Nothing of it is stored: the lobby counts it from the passed stages.</summary>
public sealed class BrainModel : ModelBase
{
    /// Every full ten stages of a mode count two points.
    public const int ADD_BRAIN_LEVEL = 10, ONCE_ADD_BRAIN = 2;

    const int RankedPlayers = 15;

    /// What the chart's edge can stand for; beyond the last one it grows in steps.
    static readonly int[] Scales = [5, 10, 20, 30, 50, 70, 100];
    const int ScaleStep = 20;

    public static BrainModel inst => App.One<BrainModel>();

    public BrainType[] arrBrainType { get; } = Enum.GetValues<BrainType>();

    public Dictionary<BrainType, int> dicBrainValue { get; } = Enum.GetValues<BrainType>().ToDictionary(type => type, _ => 0);

    public int totalBrainValue => dicBrainValue.Values.Sum();

    /// <summary>The value that reaches the chart's edge.</summary>
    public int currBrainValueUpperLimit { get; private set; }

    public int currSelectFriendIndex
    {
        get;
        set
        {
            field = value;
            SendEvent(BrainEvent.SELECT_FRIEND_UPDATE);
        }
    }

    public void InitBrainValue(LobbyModel lobbyModel)
    {
        foreach (var type in arrBrainType)
            dicBrainValue[type] = 0;
        foreach (var game in Games.All)
        {
            var brief = lobbyModel.GetGameBrief(game);
            dicBrainValue[brief.brainType] += brief.arrInfos.Sum(info =>
                lobbyModel.GetPassStageNum(game, info.mode) / ADD_BRAIN_LEVEL * ONCE_ADD_BRAIN);
        }
        UpdateCurrBrainValueUpperLimit();
    }

    public void AddBrainValue(BrainType brainType, int value)
    {
        dicBrainValue[brainType] += value;
        UpdateCurrBrainValueUpperLimit();
        SendEvent(BrainEvent.BRAIN_VALUE_UPDATE);
    }

    public int GetBrainValue(BrainType brainType) => dicBrainValue[brainType];

    public string GetBrainTypeDesc(BrainType brainType) => brainType switch
    {
        BrainType.LOGIC => GameText.BRAIN_2,
        BrainType.DIGITAL => GameText.BRAIN_3,
        BrainType.CREATIVE => GameText.BRAIN_4,
        BrainType.ANALYSIS => GameText.BRAIN_5,
        BrainType.IMAGINATION => GameText.BRAIN_6,
        _ => "",
    };

    /// <summary>The share of all players, in per cent, among whom this value stands.</summary>
    public int GetBrainTop(int brainValue) => brainValue switch
    {
        <= 50 => 100 - brainValue,
        <= 100 => 50 - (int)((brainValue - 50) * 0.5f),
        <= 160 => 25 - (int)((brainValue - 100) * 0.25f),
        <= 250 => 10 - (int)((brainValue - 160) * 0.1f),
        _ => 1,
    };

    public void UpdateCurrBrainValueUpperLimit()
    {
        var most = dicBrainValue.Values.Max();
        var scale = Array.Find(Scales, scale => scale >= most);
        currBrainValueUpperLimit = scale > 0 ? scale : Scales[^1] + (most - Scales[^1] + ScaleStep - 1) / ScaleStep * ScaleStep;
    }

    /// <summary>
    /// Makes up the rank list of a game: the regulars by their value, then the player, whose place among them
    /// <paramref name="selfRank"/> tells. The more modes are passed, the higher it is.
    /// </summary>
    public List<PlayerBrainData> SimulateBrainRank(LobbyModel lobbyModel, NpcModel npcModel, GameName gameName, out int selfRank)
    {
        var names = npcModel.arrNpcData.ToList();
        selfRank = 10 - lobbyModel.FetchPassModeCount(gameName) + (Draw(0, 2) == 0 ? 1 : -1);
        if (selfRank <= 0)
            selfRank = Draw(0, 2) == 0 ? 1 : 2;

        var own = GetBrainValue(lobbyModel.GetGameBrief(gameName).brainType);
        var above = selfRank - 1;
        var players = new List<PlayerBrainData>();
        for (var i = 0; i < RankedPlayers - 1; i++)
        {
            var name = TakeName(names);
            var brain = i < above ? Draw(own + 2, (int)(own * 1.5f + 2)) : Draw((int)(own * 0.5f), own - 2);
            players.Add(new(name, brain & ~1));
        }

        return [.. players.OrderByDescending(player => player.brain), new(GameText._("You"), own)];
    }

    static string? TakeName(List<NpcData> names)
    {
        if (names.Count == 0)
            return null;
        var index = Draw(0, names.Count);
        var name = names[index].name;
        names.RemoveAt(index);
        return name;
    }

    /// <summary>A number from the first bound up to, but not including, the second. Bounds that leave no room give the first.</summary>
    static int Draw(int from, int to) => to <= from ? from : Random.Shared.Next(from, to);
}
