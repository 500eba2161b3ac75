using System.Globalization;
using System.Text.Json.Nodes;

namespace Parlour.Dice;

/// <summary>
/// The results of all finished games, kept as text: {"g":{"0":12,"1":5},...} with a column for games alone and one for all others.
/// Once this stood under keys that 2048 uses as well.
/// </summary>
public sealed class KesSaveManager
{
    public const string numberOfGames = "g", numberOfWins = "w", bestScore = "b", bestMinorScore = "mi", bestMajorScore = "ma",
        sumOfScores = "s", average = "a", winRow = "r", yatzyRecord = "y";

    const string JSON_SAVE = "dice.json_save", JSON_HISTORY = "dice.json_history", FIRST_VERSION = "dice.first_version",
        INSTALL_DATE = "install_date";
    const string OLD_SAVE = "json_save", OLD_HISTORY = "json_history";

    const string init_json_save = """{"c":0,"s":0,"dse":0}""";

    JsonObject history = ReadHistory();

    public static KesSaveManager Instance => App.One<KesSaveManager>();

    /// <summary>Notes when and in which version dice was played here first. True at the first visit.</summary>
    /// <param name="name">What a new player is called.</param>
    public static bool Load(string name)
    {
        if (!App.Store.Has(INSTALL_DATE))
            App.Store.Set(INSTALL_DATE, App.Host.Now.UtcDateTime.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        if (App.Store.Has(JSON_SAVE) || ReadOld(OLD_SAVE, record => record.ContainsKey("dse")) != null)
            return false;
        App.Store.Set(JSON_SAVE, init_json_save);
        App.Store.Set(FIRST_VERSION, typeof(KesSaveManager).Assembly.GetName().Version!.ToString(3));
        if (!App.Store.Has("name"))
            App.Store.Set("name", name);
        return true;
    }

    /// <summary>Forgets what hasn't been stored.</summary>
    public void Reload() => history = ReadHistory();

    /// <summary>A statistic; 0 for what was never written.</summary>
    /// <param name="column">0 for games alone, 1 for all others.</param>
    public int this[string entry, int column]
    {
        get => (history[entry] as JsonObject)?[column.ToString()] is JsonValue value && value.TryGetValue(out int number)
            ? Math.Max(0, number) : 0;
        set
        {
            if (history[entry] is not JsonObject columns)
                history[entry] = columns = [];
            columns[column.ToString()] = value;
        }
    }

    /// <summary>How many games have been finished in all.</summary>
    public int Games => this[numberOfGames, 0] + this[numberOfGames, 1];

    /// <summary>Adds a finished game of the player whose screen this is. A draw counts as won.</summary>
    public void SaveGame(KesPlayerManager player, bool hasWon, int column)
    {
        var games = ++this[numberOfGames, column];
        if (hasWon)
            this[numberOfWins, column]++;
        this[winRow, column] = hasWon ? this[winRow, column] + 1 : 0;

        Raise(bestMinorScore, player.minorScore + player.minorBonusScore + player.yatzyMinorBonus);
        Raise(bestMajorScore, player.majorScore + player.yatzyMajorBonus);
        Raise(bestScore, player.score);
        Raise(yatzyRecord, player.numberOfYatzy);
        // The sum follows every point, which the whole numbers of the average can't. Older results have none.
        var sum = this[sumOfScores, column] is > 0 and var known ? known : this[average, column] * (games - 1);
        this[sumOfScores, column] = sum += player.score;
        this[average, column] += (sum - this[average, column] * games) / games;
        App.Store.Set(JSON_HISTORY, Json.Write(history));

        void Raise(string entry, int value)
        {
            if (value > this[entry, column])
                this[entry, column] = value;
        }
    }

    static JsonObject ReadHistory() =>
        Saved.Read(JSON_HISTORY, Parse) ?? ReadOld(OLD_HISTORY, record => record[numberOfGames] is JsonObject) ?? [];

    static JsonObject Parse(string text) => Json.Tree(text) as JsonObject ?? throw new FormatException("The results are no record.");

    /// <summary>A record under one of the keys that 2048 uses as well; null unless it is one of dice.</summary>
    static JsonObject? ReadOld(string key, Predicate<JsonObject> isOfDice)
    {
        try
        {
            return App.Store.Has(key) && Parse(App.Store.Text(key)) is var record && isOfDice(record) ? record : null;
        }
        catch (Exception failure) when (failure is System.Text.Json.JsonException or FormatException)
        {
            return null;
        }
    }
}
