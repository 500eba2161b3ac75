using System.Text.Json.Serialization;

namespace Parlour;

/// <summary>Which of the player's brain values a game trains.</summary>
public enum BrainType { LOGIC = 1, DIGITAL, CREATIVE, ANALYSIS, IMAGINATION }

/// <summary>Everything that the lobby knows about the puzzles: "cfg/GameCfg" as it is read.</summary>
public sealed partial class GameCfg
{
    /// <summary>Sorted by number, so that a game's value is its index; numbers that name no game have a brief without modes.</summary>
    public List<GameBrief> arrGameBrief = [.. Enumerable.Range(0, (int)GameName.DEF)
        .Select(number => new GameBrief { name = (GameName)number })];

    /// <summary>The order in which the lobby lists the games, by language code or under "default".</summary>
    public Dictionary<string, List<int>> dicGameOrder = [];

    [JsonIgnore] public List<int>? Order => dicGameOrder.GetValueOrDefault("en_US") ?? dicGameOrder.GetValueOrDefault("default");
}

/// <summary>A puzzle in the configuration.</summary>
public sealed class GameBrief
{
    /// <summary>Tells a reader of the file which game this is.</summary>
    public string strName = "";
    public GameName name;

    /// <summary>A second set of levels that is listed under this game; the game itself when there is none.</summary>
    public GameName extendGame;

    /// <summary>The mode of the same value stands at each index.</summary>
    public List<LevelInfo> arrInfos = [];

    /// <summary>Experience for the first pass of a stage.</summary>
    public int expPerLevel;

    /// <summary>The player level at which the game opens by itself.</summary>
    public int unlockLevel;

    /// <summary>What opening it earlier costs; 0 is a game that is never locked.</summary>
    public int unlockCoin;
    public BrainType brainType;

    /// <summary>Links of advertisements that brought a player here for this game.</summary>
    public List<string> arrAdLinks = [];

    /// <summary>The stages of all modes together.</summary>
    [JsonIgnore] public int totalNum => arrInfos.Sum(info => info.stageNum);
}

/// <summary>A mode of a puzzle in the configuration.</summary>
public sealed class LevelInfo
{
    public GameMode mode;
    public int stageNum;
    public string name = "";

    /// <summary>What all its stages cost together; 0 is a free mode.</summary>
    public int unlockCoin;

    /// <summary>So many open stages of a paid mode are still a trial; more mean that it is bought.</summary>
    public int freeUnlock;
}
