namespace Parlour.Chess;

/// <summary>
/// The player's dealings with the web leaderboards: lists, values that beat the stored ones, and the own rows' end. Requests keep a
/// distance from each other, as the service wishes.
/// </summary>
public sealed class GKManager
{
    readonly LeaderboardService service = LeaderboardService.Read(App.Store.Folder);
    double _lastWebRequestTime = App.Time.RealNow;

    public static GKManager Instance => App.One<GKManager>();

    public Leaderboard[] allLeaderboards => service.Boards;
    public Leaderboard leaderboard_Scores => service.Boards[0];

    /// <summary>The player has set up a service. Without one nothing of this is shown.</summary>
    public bool IsOn => service.Boards.Length > 0;

    /// <summary>Somebody is signed in.</summary>
    public bool Authenticated => Data.ldb_playerName.Length > 0;

    static GameData Data => GDManager.Instance.Data;

    public Leaderboard? LeaderboardWithId(int id) => Array.Find(allLeaderboards, board => board.id == id);

    public void UnAuthenticatePlayer()
    {
        (Data.ldb_playerName, Data.ldb_secretCode) = ("", "");
        GDManager.Instance.SaveData();
    }

    /// <summary>Signs a player in, and makes sure that the service knows the name.</summary>
    public void SetNewPlayer(string name, string secretCode)
    {
        (Data.ldb_playerName, Data.ldb_secretCode) = (name, secretCode);
        GDManager.Instance.SaveData();
        SubmitScore(0, leaderboard_Scores);
    }

    /// <summary>Asks for a whole list. The last one that has arrived stands in for a failure.</summary>
    public void GetScores(Leaderboard board, Action<WebResponse> callback)
    {
        var order = board.sorting == LeaderboardSorting.HighToLow ? "-seconds" : "-seconds-asc";
        Ask($"{board.publicCode}/pipe{order}", (reply, answer) =>
        {
            board.cashedScores = reply ?? board.cashedScores;
            callback(board.cashedScores.Length > 0 || reply != null ? new(PlayerScore.ReadAll(board.cashedScores))
                : new([], answer.Status != null ? "" : MyDef.ldb_connectionErrorMessage));
        });
    }

    /// <summary>Asks for one player's row.</summary>
    public void GetSingleScore(string name, Leaderboard board, Action<WebResponse> callback) =>
        Ask($"{board.publicCode}/pipe-get/{MyUtil.MyEscapeUrl(name)}/", (reply, answer) => callback(
            reply != null ? new(PlayerScore.ReadAll(reply)) : new([],
                answer.Error == null ? ChessText.Get("ldb_unknown") : MyDef.ldb_connectionErrorMessage)));

    /// <summary>Sends a score, unless the player has a better one there.</summary>
    public void SubmitScore(int score, Leaderboard board, string? differentPlayer = null) =>
        Submit(score, board, LeaderboardType.Integers, differentPlayer);

    /// <summary>The same for a time in seconds.</summary>
    public void SubmitTime(float seconds, Leaderboard board, string? differentPlayer = null) =>
        Submit((int)Math.Round(seconds * 100), board, LeaderboardType.ElapsedTime, differentPlayer);

    /// <summary>Removes a player's row from one board.</summary>
    public void DeletePlayer(Leaderboard board, string? differentPlayer, Action<bool> callback)
    {
        var name = differentPlayer ?? Data.ldb_playerName;
        Ask($"{board.privateCode}/delete/{MyUtil.MyEscapeUrl(name)}", (reply, _) =>
        {
            if (reply == null)
                Log.Error($"Can't delete player <{name}> from <{board}> leaderboard");
            callback(reply != null);
        });
    }

    /// <summary>Removes the player from all boards. The callback hears once how that ended.</summary>
    public void DeletePlayerFromAllLeaderboards(Action<bool> callback)
    {
        if (!Authenticated)
        {
            callback(false);
            return;
        }
        var (left, hasFailed) = (allLeaderboards.Length, false);
        foreach (var board in allLeaderboards)
            DeletePlayer(board, null, isDone =>
            {
                left--;
                if (!hasFailed && (!isDone || left == 0))
                    callback(isDone);
                hasFailed |= !isDone;
            });
    }

    /// <summary>The service says "error" in a text that is no row of a list.</summary>
    public static bool WebResponseHasErrors(string reply) =>
        reply.Split('\n')[0] is var first && !first.Contains('|') && first.Contains("error ");

    void Submit(int value, Leaderboard board, LeaderboardType type, string? differentPlayer)
    {
        if (!Authenticated)
            return;
        if (board.type != type)
        {
            Log.Error($"Leaderboard {board} must be of type {type}");
            return;
        }

        GetSingleScore(Data.ldb_playerName, board, response =>
        {
            if (response.error)
                Log.Error($"Can't ask <{board}> leaderboard for the player, so nothing is submitted");
            else if (response.scoresArray is [var old, ..] && old.score > 0 && !IsBetter(value, old.score, board))
                Log.Info($"Didn't submit {board.Text(new("", value, "", ""))}, as it's worse than {board.Text(old)} on the web");
            else
                SubmitToWeb(value, board, differentPlayer ?? Data.ldb_playerName);
        });
    }

    static bool IsBetter(int value, int old, Leaderboard board) =>
        board.sorting == LeaderboardSorting.LowToHigh ? value > 0 && value < old : value > old;

    void SubmitToWeb(int value, Leaderboard board, string name) =>
        Ask($"{board.privateCode}/add/{MyUtil.MyEscapeUrl(name)}/0/{value}/{Data.ldb_secretCode}", (reply, _) =>
        {
            if (reply == null)
                Log.Error($"Can't submit to <{board}> leaderboard");
            else
                Log.Info($"{value} submitted to <{board}> leaderboard");
        });

    /// <summary>Sends a request when its turn has come.</summary>
    /// <param name="path">What follows the service's address. It holds codes, so it is never logged.</param>
    /// <param name="done">Gets the reply, or null after any failure; and the answer as it came.</param>
    void Ask(string path, Action<string?, WebAnswer> done)
    {
        App.Routines.Start(Steps(), this);

        IEnumerable<Wait> Steps()
        {
            do
                yield return Wait.NextFrame;
            while (App.Time.RealNow - _lastWebRequestTime < MyDef.ldb_requestDelay);
            _lastWebRequestTime = App.Time.RealNow;

            Web.Ask(this, service.Address + path, answer =>
                done(answer.Error == null && !WebResponseHasErrors(answer.Text) ? answer.Text : null, answer));
        }
    }
}
