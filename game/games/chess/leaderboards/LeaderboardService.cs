namespace Parlour.Chess;

/// <summary>
/// Where the leaderboards are. Parlour brings none: they are there when the player puts a file "leaderboards.json" into the data
/// folder, which names the service's address and each board's codes.
/// </summary>
public sealed class LeaderboardService
{
    public const string File = "leaderboards.json";

    /// <summary>The file's contents.</summary>
    public sealed class Settings
    {
        public string address = "";
        public List<Codes> boards = [];
    }

    public sealed class Codes
    {
        public int id;
        public string publicCode = "", privateCode = "";
    }

    /// <summary>The base of all addresses; it ends with a slash.</summary>
    public string Address { get; private init; } = "";

    /// <summary>The boards whose codes are known. Without the first one nobody can sign up, so then there are none.</summary>
    public Leaderboard[] Boards { get; private init; } = [];

    public static LeaderboardService Read(string? folder)
    {
        var file = Path.Combine(folder ?? "", File);
        if (folder == null || !System.IO.File.Exists(file))
            return new();
        try
        {
            var settings = Json.Read<Settings>(System.IO.File.ReadAllText(file));
            if (Make(settings) is { Boards.Length: > 0 } service)
                return service;
        }
        catch (Exception failure) when (failure is System.Text.Json.JsonException or IOException or UnauthorizedAccessException)
        {
            // What the file holds is secret, and a failure's text may quote it.
        }
        Log.Warning($"{File} can't be used");
        App.Notices.Add(ChessText.Get("ldb_closed", File));
        return new();
    }

    static LeaderboardService Make(Settings settings)
    {
        Leaderboard[] boards =
        [
            .. Known(1, LeaderboardType.Integers, LeaderboardSorting.HighToLow),
            .. Known(2, LeaderboardType.ElapsedTime, LeaderboardSorting.LowToHigh),
        ];
        var isUsable = Web.IsAllowed(settings.address ?? "") && boards.Length > 0 && boards[0].type == LeaderboardType.Integers;
        return new() { Address = settings.address?.TrimEnd('/') + '/', Boards = isUsable ? boards : [] };

        IEnumerable<Leaderboard> Known(int id, LeaderboardType type, LeaderboardSorting sorting) =>
            from codes in settings.boards ?? []
            where codes?.id == id && codes is { publicCode.Length: > 0, privateCode.Length: > 0 }
            select new Leaderboard(id, ChessText.Get($"ldb_board_{id}"), type, sorting)
            { publicCode = codes.publicCode, privateCode = codes.privateCode };
    }
}
