using System.Globalization;

namespace Parlour;

/// <summary>One advertised game. Its list is a text in which '*' begins a record and ',' a field.</summary>
/// <param name="_dbName">The stored number that is 1 once the player has started the game.</param>
/// <param name="_Name">Its title.</param>
/// <param name="_link">Where a press leads; see <see cref="GameLink"/>.</param>
/// <param name="_PackName">The game of this collection that it is.</param>
/// <param name="Bonus">In the first two records also the least seconds between two interstitials.</param>
/// <param name="_LinkImage">The picture's address.</param>
/// <param name="_des">A sentence about it, which may hold commas.</param>
public sealed record ClassMyAds(string _dbName, string _Name, string _link, string _PackName, int Bonus, string _LinkImage, string _des)
{
    const int _DBNAME = 1, _NAME = 2, _LINK = 3, _PACK = 4, _BONUS = 5, _LINKIMAGE = 6, _DES = 7;

    /// A record gets 1 written to its key. This prefix keeps it away from everything else that is stored.
    const string KeyPrefix = "started.";

    public bool HasStarted
    {
        get => App.Store.Int(_dbName) == 1;
        set => App.Store.Set(_dbName, value ? 1 : 0);
    }

    /// <summary>The player doesn't know the game yet, and could enjoy it.</summary>
    public bool IsNews => !HasStarted && (!Enum.TryParse<GameName>(_PackName, out var game) || LobbyUtils.IsWithinReach(game));

    /// <summary>Reads all records that can be used. What is wrong with the others stands in the log.</summary>
    public static IEnumerable<ClassMyAds> ReadList(string text) => text.Split('*').Skip(1).Select(Read).OfType<ClassMyAds>();

    static ClassMyAds? Read(string record)
    {
        var fields = record.Split(',', _DES + 1);
        var bonus = -1;
        var fault = fields.Length <= _DES ? "it has too few fields"
            : !int.TryParse(fields[_BONUS], NumberStyles.Integer, CultureInfo.InvariantCulture, out bonus) || bonus < 0
            ? "its bonus is no number from 0 on"
            : !fields[_DBNAME].StartsWith(KeyPrefix) ? $"it may not write to \"{fields[_DBNAME]}\""
            : !GameLink.IsAllowed(fields[_LINK]) ? $"it may not lead to \"{fields[_LINK]}\""
            : null;
        if (fault == null)
            return new(fields[_DBNAME], fields[_NAME], fields[_LINK], fields[_PACK], bonus,
                fields[_LINKIMAGE].Trim().Replace("=s144", "=s256"), fields[_DES].Trim());
        // The mark that begins a record may also end the list.
        if (record.Trim().Length > 0)
            Log.Warning($"A house ad is left out: {fault}.");
        return null;
    }
}
