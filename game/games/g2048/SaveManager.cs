using System.Text.Json;
using System.Text.Json.Nodes;

namespace Parlour.G2048;

/// <summary>Reads and writes what 2048 keeps in the settings store.</summary>
public static class SaveManager
{
    // The dice game keeps records of its own under the bare names, and older versions kept theirs there too.
    const string JSON_SAVE = "2048.json_save", JSON_HISTORY = "2048.json_history", FIRST_VERSION = "2048.first_version";
    const string BARE_HISTORY = "json_history";

    // Each with the grid type behind it.
    const string SCORE_TO_BEAT = "2048.score_to_beat", CELEBRATED = "2048.celebrated";

    const string RATED = "rated", LOSSES = "losses", THEME = "theme";

    const string init_json_save = "{\"s\":0}", init_json_history = "{\"v\":0,\"g\":0,\"b\":{},\"l\":{}}";

    /// <summary>The stored games: the last played grid type, and best scores and boards by grid type.</summary>
    sealed record History(int v, int g, Dictionary<string, double> b, Dictionary<string, string> l);

    static StaticData2048 Data => StaticData2048.inst;

    /// <summary>Loads everything. True on the game's first run.</summary>
    public static bool Load()
    {
        var isFirst = !App.Store.Has(JSON_SAVE) && !TakeBareHistory();
        if (!App.Store.Has(JSON_SAVE))
        {
            App.Store.Set(JSON_SAVE, init_json_save);
            App.Store.Set(FIRST_VERSION, typeof(SaveManager).Assembly.GetName().Version!.ToString(3));
        }

        if (isFirst)
            SaveTheme(ThemeManager.Own);
        var history = ReadHistory();
        Write(history);
        Data._gridType = Math.Clamp(history.g, 0, GridManager2048.Types.Length - 1);

        for (var k = 0; k < GridManager2048.Types.Length; k++)
        {
            Data.savedgrid[k] = history.l.GetValueOrDefault(k.ToString()) ?? "";
            Data._bestScore[k] = (int)history.b.GetValueOrDefault(k.ToString());
            // Older versions didn't keep it.
            Data.scoreToBeat[k] = App.Store.Int(SCORE_TO_BEAT + k, Data._bestScore[k]);
        }

        Data._rated = App.Store.Has(RATED);
        Data._number_of_losses = Data._rated ? 0 : App.Store.Int(LOSSES);
        Data.themeChosen = App.Store.Int(THEME);
        Data._localdataLoaded = true;
        return isFirst;
    }

    /// <summary>Stores the game of the current size as it stands, and its best score.</summary>
    /// <param name="lost">The game has just been lost; it counts until the player has rated.</param>
    public static void SaveGame(bool lost)
    {
        var (history, type) = (ReadHistory(), Data._gridType);
        var key = type.ToString();
        history.l[key] = Data.savedgrid[type];
        history.b[key] = Math.Max(Data._bestScore[type], history.b.GetValueOrDefault(key));
        Write(history with { g = type });
        App.Store.Set(SCORE_TO_BEAT + key, Data.scoreToBeat[type]);
        if (lost && !Data._rated)
            App.Store.Set(LOSSES, ++Data._number_of_losses);
    }

    /// <summary>
    /// Notes that the player has seen the best score as a record. True when that is to be celebrated: once for each, since one may go a
    /// move back and end there again, and never in a first game, which had nothing to beat.
    /// </summary>
    public static bool NoteRecord()
    {
        var (key, record) = (CELEBRATED + Data._gridType, Data._bestScore[Data._gridType]);
        if (Data.scoreToBeat[Data._gridType] == 0 || App.Store.Int(key) == record)
            return false;
        App.Store.Set(key, record);
        return true;
    }

    public static void SaveRated()
    {
        Data._rated = true;
        App.Store.Set(RATED, 0);
    }

    public static void SaveTheme(int theme) => App.Store.Set(THEME, Data.themeChosen = theme);

    static void Write(History history) => App.Store.Set(JSON_HISTORY, Json.Write(history));

    static History ReadHistory() => Saved.Read(JSON_HISTORY, Parse) ?? Parse(init_json_history);

    /// <summary>Moves a 2048 record from the bare key to its own. One of the dice game stays where it is.</summary>
    static bool TakeBareHistory()
    {
        var text = App.Store.Text(BARE_HISTORY);
        try
        {
            if (Json.Tree(text) is not JsonObject record || !(record.ContainsKey("v") || IsOld(record)))
                return false;
        }
        catch (JsonException)
        {
            return false;
        }

        App.Store.Set(JSON_HISTORY, text);
        App.Store.Delete(BARE_HISTORY);
        return true;
    }

    static History Parse(string text)
    {
        var record = Json.Tree(text) as JsonObject ?? throw new FormatException("it is no record");
        if (IsOld(record))
            return new(0, 0, new() { ["0"] = (double)record["b"]! }, new() { ["0"] = (string)record["l"]! });
        var history = Json.Read<History>(text);
        return history with { b = history.b ?? [], l = history.l ?? [] };
    }

    /// <summary>The first versions knew one size only.</summary>
    static bool IsOld(JsonObject record) => !record.ContainsKey("v")
        && record["b"]?.GetValueKind() == JsonValueKind.Number
        && record["l"]?.GetValueKind() == JsonValueKind.String;
}
