namespace Parlour.Solitaire;

/// <summary>
/// What Solitaire keeps in the settings store: choices, the levels of Arcade, the best times of Classic and the running deal.
/// </summary>
public sealed class SoluteProgress
{
    public const string CARD_BACK = "CARD_BACKKLONDIKE", CARD_FACE = "CARD_FACE", BACK_GROUND = "BACK_GROUND", GAME_MODE = "GAME_MODE";
    public const string USER_DATA = "USER_DATAKLONDIKE", TOP_SCORE = "TOP_SCOREKLONDIKE", DATA_GAME = "DATA_GAME_KLONDIKE";

    /// <summary>How many cards the running deal draws at once, whatever is chosen for the next.</summary>
    public const string DEAL_MODE = "DEAL_MODE_KLONDIKE";

    public const int MapNumber = 5, LevelPerMap = 10, NumberTopScore = 3;

    /// <summary>A best time that hasn't been set yet.</summary>
    public const int NoTime = 10000;

    const string LevelMax = "LevelMax";

    public SoluteProgress()
    {
        foreach (var (key, value) in new[] { (CARD_BACK, 0), (CARD_FACE, 0), (BACK_GROUND, 0), (GAME_MODE, 1) })
            if (!App.Store.Has(key))
                App.Store.Set(key, value);
        SaveTopScore(NoTime);
        LoadUserData();
    }

    /// <summary>The level of Arcade on the table, from 0 on; -1 in Classic.</summary>
    public int CurrentLevel { get; set; } = -1;

    /// <summary>All levels by their numbers from 0 on.</summary>
    public MapData[] AllMapData { get; private set; } = [];

    /// <summary>How many cards the next deal draws at once.</summary>
    public static SoliteGameData.eModeDraw Mode => ModeOf(App.Store.Int(GAME_MODE, 1));

    /// <summary>How many cards the stored deal draws at once. Deals of earlier versions don't say it.</summary>
    public static SoliteGameData.eModeDraw DealMode => App.Store.Has(DEAL_MODE) ? ModeOf(App.Store.Int(DEAL_MODE)) : Mode;

    public int Stars => AllMapData.Sum(level => level.Star);

    /// <summary>The first level not yet won. When all of the maps are, the numbers go on behind them.</summary>
    public int NextLevel => FirstUnwon is >= 0 and var next ? next : Math.Max(AllMapData.Length, App.Store.Int(LevelMax));

    /// <summary>The map to open, from 1 on: the first with a level to win. When there is none, the one before the last.</summary>
    public int CheckCurrentMap() => FirstUnwon is >= 0 and var next ? next / LevelPerMap + 1 : MapNumber - 1;

    /// <summary>The level can't be played yet. Classic always can, and so can what comes after the last level.</summary>
    public bool IsLocked(int level) => level >= 0 && level < AllMapData.Length && AllMapData[level].IsLock;

    int FirstUnwon => Array.FindIndex(AllMapData, level => level.Score == 0);

    /// <summary>Forgets the levels. The next start begins with the first.</summary>
    public static void ClearData() => App.Store.Delete(USER_DATA);

    /// <summary>Stores the running deal.</summary>
    public static void SaveDeal(string deal, SoliteGameData.eModeDraw mode)
    {
        App.Store.Set(DATA_GAME, deal);
        App.Store.Set(DEAL_MODE, mode == SoliteGameData.eModeDraw.OneCard ? 1 : 3);
    }

    /// <summary>Forgets the running deal.</summary>
    public static void ClearDataGame()
    {
        App.Store.Delete(DATA_GAME);
        App.Store.Delete(DEAL_MODE);
    }

    /// <summary>Stores a choice if it is a new one.</summary>
    public static void Choose(string key, int value)
    {
        if (App.Store.Int(key) != value)
            App.Store.Set(key, value);
    }

    /// <summary>
    /// Records the current level as won, unlocks the next and goes on to it.
    /// Of deals beyond the last level only the number is kept.
    /// </summary>
    public void SavePoint(int time)
    {
        var won = CurrentLevel++;
        if (won < AllMapData.Length)
        {
            AllMapData[won] = AllMapData[won].Won(time);
            if (CurrentLevel < AllMapData.Length)
                AllMapData[CurrentLevel] = AllMapData[CurrentLevel] with { IsLock = false };
            SaveData();
        }
        if (App.Store.Int(LevelMax) < CurrentLevel)
            App.Store.Set(LevelMax, CurrentLevel);
    }

    /// <summary>Enters a time among the best three. Of equal times the older one is the better.</summary>
    public static void SaveTopScore(int time)
    {
        if (!App.Store.Has(TOP_SCORE + 1))
            Write(Enumerable.Repeat(NoTime, NumberTopScore));
        else if (time < NoTime)
            Write(GetTopScore().Append(time).Order().Take(NumberTopScore));

        static void Write(IEnumerable<int> times)
        {
            foreach (var (place, best) in times.Index())
                App.Store.Set(TOP_SCORE + (place + 1), best);
        }
    }

    public static int[] GetTopScore() => [.. Enumerable.Range(1, NumberTopScore).Select(place => App.Store.Int(TOP_SCORE + place, NoTime))];

    static SoliteGameData.eModeDraw ModeOf(int cards) =>
        cards == 1 ? SoliteGameData.eModeDraw.OneCard : SoliteGameData.eModeDraw.ThreeCard;

    void LoadUserData()
    {
        AllMapData = Saved.Read(USER_DATA, Parse) ?? [.. Enumerable.Range(0, MapNumber * LevelPerMap)
            .Select(level => new MapData(level % LevelPerMap + 1, IsLock: level > 0, 0, 0))];
        SaveData();
    }

    void SaveData() => App.Store.Set(USER_DATA, string.Concat(AllMapData.Select(level =>
        $"{(level.Level == 1 ? "*" : "")}+{(level.IsLock ? 0 : 1)}-{level.Star}-{level.Score}")));

    static MapData[] Parse(string text)
    {
        MapData[] levels = [.. text.Split('*').Skip(1).SelectMany(map => map.Split('+').Skip(1)).Select((level, i) =>
        {
            var fields = level.Split('-');
            return fields.Length < 3 ? throw new FormatException("a level has three fields")
                : new MapData(i % LevelPerMap + 1, int.Parse(fields[0]) == 0, Math.Clamp(int.Parse(fields[1]), 0, 3), int.Parse(fields[2]));
        })];
        return levels.Length == MapNumber * LevelPerMap ? levels : throw new FormatException($"there are {levels.Length} levels");
    }
}
