using System.Text.Json.Nodes;

namespace Parlour.Dice;

/// <summary>
/// The results of all finished games, kept as text: {"g":{"0":12,"1":5},...} with a column for games alone and one for all others.
/// Once this stood under keys that 2048 uses as well.
/// </summary>
public sealed class KesSaveManager
{
    public const string numberOfGames = "g", numberOfWins = "w", bestScore = "b", bestMinorScore = "mi", bestMajorScore = "ma",
        average = "a", winRow = "r", yatzyRecord = "y";

    const string JSON_HISTORY = "dice.json_history", OLD_HISTORY = "json_history";

    readonly JsonObject history;

    public KesSaveManager() =>
        history = Saved.Read(JSON_HISTORY, Parse) ?? (IsOldRecord() ? Parse(App.Store.Text(OLD_HISTORY)) : []);

    public static KesSaveManager Instance => App.One<KesSaveManager>();

    /// <summary>A statistic; 0 for what was never written.</summary>
    /// <param name="column">0 for games alone, 1 for all others.</param>
    public int this[string entry, int column]
    {
        get => (history[entry] as JsonObject)?[column.ToString()] is JsonValue value && value.TryGetValue(out int number) ? number : 0;
        private set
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
        this[average, column] += (player.score - this[average, column]) / games;
        App.Store.Set(JSON_HISTORY, Json.Write(history));

        void Raise(string entry, int value) => this[entry, column] = Math.Max(this[entry, column], value);
    }

    static JsonObject Parse(string text) => Json.Tree(text) as JsonObject ?? throw new FormatException("The results are no record.");

    /// <summary>The record under the shared key is one of dice: that of 2048 has a number where this has columns.</summary>
    static bool IsOldRecord()
    {
        try
        {
            return App.Store.Has(OLD_HISTORY) && Parse(App.Store.Text(OLD_HISTORY))[numberOfGames] is JsonObject;
        }
        catch (Exception failure) when (failure is System.Text.Json.JsonException or FormatException)
        {
            return false;
        }
    }
}
