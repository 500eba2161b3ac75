using static Parlour.Chess.StatsManager;

namespace Parlour.Chess;

/// <summary>
/// How a game has ended. It counts only when that game is left, for until then the last move can be taken back. It is stored
/// meanwhile, so it is lost in no way out, not even when the program dies.
/// </summary>
public sealed class GameResult
{
    public GameOutcome outcome;
    public int coinsWon, stars;
    public float elapsedTime;

    /// <summary>The day on which it ended, in ticks.</summary>
    public long date;

    /// <summary>Which mini or daily board it was, as in <see cref="CustomBoard"/>.</summary>
    public int miniGameID;
    public long dailyGameDate;

    /// <summary>Counts the result that still waits, if there is one.</summary>
    public static void Book()
    {
        var data = GDManager.Instance.Data;
        if (data.lastResult is not { } result)
            return;
        data.lastResult = null;
        data.coins += result.coinsWon;
        var isWon = result.outcome == GameOutcome.Won;
        if (result is { miniGameID: < 0, dailyGameDate: < 0 })
        {
            SaveStatsDate(result.outcome, new(result.date));
            data.classicBoard = CustomBoard.CreateNewClassicBoard();
            if (isWon)
                LeaderboardScreens.SubmitWin(result.elapsedTime);
        }
        else if (isWon && result.miniGameID >= 0)
        {
            MinigameManager.UnlockMiniGame(result.miniGameID + 1);
            MinigameManager.SaveStarsForMiniGame(result.miniGameID, result.stars);
        }
        else if (isWon)
            DailyManager.SaveDailyGame(new(result.dailyGameDate));
        GDManager.Instance.SaveData();
    }
}
