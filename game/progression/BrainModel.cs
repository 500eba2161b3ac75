namespace Parlour;

public enum BrainEvent { BRAIN_VALUE_UPDATE, SELECT_FRIEND_UPDATE }

/// <summary>What the puzzles have trained. Nothing of it is stored: the lobby counts it from the passed stages.</summary>
public sealed class BrainModel : ModelBase
{
    /// Every full ten stages of a mode count two points.
    const int ADD_BRAIN_LEVEL = 10, ONCE_ADD_BRAIN = 2;

    public static BrainModel inst => App.One<BrainModel>();

    public Dictionary<BrainType, int> dicBrainValue { get; } = Enum.GetValues<BrainType>().ToDictionary(type => type, _ => 0);

    public int totalBrainValue => dicBrainValue.Values.Sum();

    public void InitBrainValue(LobbyModel lobbyModel)
    {
        foreach (var type in dicBrainValue.Keys)
            dicBrainValue[type] = 0;
        foreach (var game in Games.All)
        {
            var brief = lobbyModel.GetGameBrief(game);
            dicBrainValue[brief.brainType] += brief.arrInfos.Sum(info =>
                lobbyModel.GetPassStageNum(game, info.mode) / ADD_BRAIN_LEVEL * ONCE_ADD_BRAIN);
        }
    }
}
