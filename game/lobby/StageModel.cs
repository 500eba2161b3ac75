namespace Parlour;

/// <summary>
/// The stages that the player has passed, with the best time of each. A record and a passed stage are the same thing. Each
/// game's table is kept as one text in the settings store.
/// </summary>
public sealed class StageModel : ModelBase
{
    readonly Dictionary<GameName, Dictionary<string, StageRecord>> tables = [];
    readonly Dictionary<(GameName, GameMode, int), StageHints> hints = [];

    public StageModel() => InitRecord();

    public static StageModel inst => App.One<StageModel>();

    /// <summary>The key under which a game's table is stored.</summary>
    public static string GetGameRecordKey(GameName gameName) => PrefsDef.Records(gameName);

    /// <summary>The key of a stage in its game's table, such as 1_3 for the third of EASY.</summary>
    public static string GetRecordKey(int level, int stage) => $"{level}_{stage}";

    /// <summary>A game's records by key; null for what isn't a game.</summary>
    public Dictionary<string, StageRecord>? GetAllRecord(GameName gameName) => tables.GetValueOrDefault(gameName);

    /// <summary>The record of a stage that has been passed. A level is a mode's value plus 1.</summary>
    public StageRecord? GetRecord(GameName gameName, int level, int stage) =>
        GetAllRecord(gameName)?.GetValueOrDefault(GetRecordKey(level, stage));

    public bool HasPassed(GameName name, GameMode mode, int stage) => GetRecord(name, (int)mode + 1, stage) != null;

    /// <summary>What hints have told about a stage since it was last solved.</summary>
    public StageHints HintsOf((GameName Name, GameMode Mode, int Number) stage)
    {
        if (!hints.TryGetValue(stage, out var told))
            hints[stage] = told = new(HintsKey(stage.Name, (int)stage.Mode + 1, stage.Number));
        return told;
    }

    static string HintsKey(GameName gameName, int level, int stage) => $"{PrefsDef.TOLD_HINTS}{gameName}_{GetRecordKey(level, stage)}";

    public static bool IsBetterRecord(StageRecord newRecord, StageRecord oldRecord) => newRecord.t < oldRecord.t;

    /// <summary>
    /// Keeps a pass if it is the stage's first or its fastest. Whoever plays the stage again begins anew, also with its hints.
    /// </summary>
    public void UpdateRecord(GameName gameName, int level, int stage, int passSecond)
    {
        hints.Remove((gameName, (GameMode)(level - 1), stage));
        App.Store.Delete(HintsKey(gameName, level, stage));
        var record = new StageRecord(level, stage, passSecond);
        if (GetRecord(gameName, level, stage) is not { } old || IsBetterRecord(record, old))
            ForceUpdateRecord(gameName, record, true);
    }

    public void ForceUpdateRecord(GameName gameName, StageRecord newRecord, bool saveToRemote)
    {
        if (GetAllRecord(gameName) is not { } table)
            return;
        table[GetRecordKey(newRecord.lv, newRecord.stg)] = newRecord;
        Save(gameName);
        if (saveToRemote)
            RemoteSaveManager.inst.SaveOneStageRecord(gameName, newRecord);
    }

    public void DeleteRecord(GameName gameName, int level, int stage, bool saveToRemote)
    {
        if (GetAllRecord(gameName) is not { } table)
            return;
        table.Remove(GetRecordKey(level, stage));
        Save(gameName);
        if (saveToRemote)
            RemoteSaveManager.inst.DeleteOneStageRecord(gameName, level, stage);
    }

    /// <summary>Forgets all records. What is stored stays until the next record of its game is saved.</summary>
    public void ClearAllData()
    {
        LeftStages.inst.Forget();
        hints.Clear();
        foreach (var table in tables.Values)
            table.Clear();
    }

    void InitRecord()
    {
        foreach (var game in Games.All)
        {
            var key = GetGameRecordKey(game);
            var isStored = App.Store.Has(key);
            var table = Saved.Read<Dictionary<string, StageRecord>>(key);
            tables[game] = table ?? [];
            if (table == null && isStored)
                Rebuild(game);
            foreach (var (stage, record) in tables[game].ToArray())
                if (record is not { lv: > 0, stg: > 0 })
                    tables[game].Remove(stage);
        }
    }

    /// <summary>
    /// Makes up for a table that can't be read. An empty one would pay the player for the same stages again; the pass counts
    /// say how many there were.
    /// </summary>
    void Rebuild(GameName game)
    {
        for (var mode = GameMode.EASY; mode < GameMode.DEF; mode++)
            for (var stage = 1; stage <= LobbyModel.inst.GetPassStageNum(game, mode); stage++)
                tables[game][GetRecordKey((int)mode + 1, stage)] = new((int)mode + 1, stage, 0);
        Save(game);
    }

    void Save(GameName game) => Saved.Write(GetGameRecordKey(game), tables[game]);
}
