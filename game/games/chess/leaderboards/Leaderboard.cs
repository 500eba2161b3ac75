namespace Parlour.Chess;

public enum LeaderboardType { Integers, ElapsedTime }

public enum LeaderboardSorting { HighToLow, LowToHigh }

/// <summary>One list of players on the web service.</summary>
/// <param name="id">Its number in the player's settings file.</param>
/// <param name="name">What players know it by.</param>
/// <param name="type">What its values are.</param>
/// <param name="sorting">Which of them are the better ones.</param>
public sealed class Leaderboard(int id, string name, LeaderboardType type, LeaderboardSorting sorting)
{
    public int id { get; } = id;
    public string name { get; } = name;
    public LeaderboardType type { get; } = type;
    public LeaderboardSorting sorting { get; } = sorting;
    public MyUtil.TimeFormat timeFormat => MyUtil.TimeFormat.mm_ss;

    /// <summary>What allows to write and to read. Neither is ever shown or logged.</summary>
    public string privateCode { get; init; } = "";
    public string publicCode { get; init; } = "";

    /// <summary>The last list that has arrived; it stands in while the service can't be reached.</summary>
    public string cashedScores { get; set; } = "";

    public bool HasValue(PlayerScore score) => type == LeaderboardType.Integers ? score.score > 0 : score.Seconds > 0;

    /// <summary>A value as players read it.</summary>
    public string Text(PlayerScore score) => type == LeaderboardType.Integers
        ? MyUtil.ConvertIntToStringWithCommas(score.score) : MyUtil.ConvertSecondsToString(score.Seconds, timeFormat);

    public override string ToString() => name;
}

/// <summary>One row: a player with a value, and what the service keeps beside it.</summary>
public sealed record PlayerScore(string playerName, int score, string shortText, string dateString)
{
    /// <summary>Times are kept in hundredths of a second.</summary>
    public float Seconds => score / 100f;

    /// <summary>Reads a reply: a row for each player, its fields parted by "|".</summary>
    public static PlayerScore[] ReadAll(string reply) => [.. reply.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(row =>
    {
        var fields = row.Split('|');
        return new PlayerScore(fields[0], MyUtil.CheckInt(fields.ElementAtOrDefault(2)),
            fields.ElementAtOrDefault(3) ?? "", fields.ElementAtOrDefault(4) ?? "");
    })];
}

/// <summary>What came of a question: rows, or a text that says what went wrong.</summary>
public sealed record WebResponse(PlayerScore[] scoresArray, string? errorText = null)
{
    public bool error => errorText != null;
}
