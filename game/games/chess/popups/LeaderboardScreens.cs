using Parlour.UI.Chess;

namespace Parlour.Chess;

/// <summary>The way to the leaderboards: whoever isn't signed in does that first.</summary>
public static class LeaderboardScreens
{
    static GKManager GK => GKManager.Instance;

    public static void ShowAllLeaderboards()
    {
        if (!GK.Authenticated)
            AuthenticatePlayer();
        else if (GK.allLeaderboards is [var only])
            ShowLeaderboard(only);
        else
            PopUp.ShowPopup(UIAllLeaderboards.CreateInstance());
    }

    public static void ShowLeaderboard(Leaderboard board)
    {
        if (GK.Authenticated)
            PopUp.ShowPopup(UISingleLeaderboard.For(board));
        else
            AuthenticatePlayer();
    }

    public static void ShowLeaderboardWithId(int id)
    {
        if (GK.LeaderboardWithId(id) is { } board)
            ShowLeaderboard(board);
    }

    /// <summary>A won classic game counts on both boards: by its time, and as one win more.</summary>
    public static void SubmitWin(float seconds)
    {
        foreach (var board in GK.allLeaderboards)
            if (board.type == LeaderboardType.ElapsedTime)
                GK.SubmitTime(seconds, board);
            else
                GK.SubmitScore(GDManager.Instance.Data.statsDates_Won.Count, board);
    }

    static void AuthenticatePlayer() => PopUp.ShowPopup(UIPlayerName.CreateInstance());
}
