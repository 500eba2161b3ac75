namespace Parlour.Chess;

/// <summary>The daily boards: which days can be played, which board they have, and which were won.</summary>
public static class DailyManager
{
    public const int NUMBER_OF_MONTHS_IN_THE_PAST = 6;

    static GameData Data => GDManager.Instance.Data;

    /// <summary>The first day that can still be played.</summary>
    public static DateTime StartDate => GDManager.Today.AddMonths(-NUMBER_OF_MONTHS_IN_THE_PAST);

    /// <summary>The month of a page; the last one is the current month.</summary>
    public static DateTime MonthOf(int page) => StartDate.FirstDayOfMonth().AddMonths(page);

    /// <summary>The page on which a day stands.</summary>
    public static int PageOf(DateTime date) => (date.Year - StartDate.Year) * 12 + date.Month - StartDate.Month;

    public static string MonthName(DateTime date) => ChessText.Get($"month_{date.Month - 1}");
    public static string DayName(DateTime date) => $"{MonthName(date)} {date.Day}";

    /// <summary>Each day of the year has its board; 29 February takes the last one.</summary>
    public static int BoardOf(DateTime date) =>
        date is { Month: 2, Day: 29 } ? GameConfig.dailyGamesArray.Length - 1 : date.DayOfYear - 1;

    public static bool IsOpen(DateTime date) => date >= StartDate && date <= GDManager.Today;

    public static bool IsDailyGameWon(DateTime date) => Data.dailyGamesDates.Contains(date.Ticks);

    public static void SaveDailyGame(DateTime date) => Data.dailyGamesDates.AddUnique(date.Ticks);

    /// <summary>How many days of that date's month were won.</summary>
    public static int CountWon(DateTime date) =>
        Data.dailyGamesDates.Count(day => day >= date.FirstDayOfMonth().Ticks && day <= date.LastDayOfMonth().Ticks);

    /// <summary>Makes a day's board the one that is played next. False when there is no such board.</summary>
    public static bool Choose(DateTime date)
    {
        if (GameConfig.ReadBoard(GameConfig.dailyGamesArray, BoardOf(date)) is not { } board)
            return false;
        board.dailyGameDate = date.Ticks;
        (GDManager.Instance.otherBoard, GDManager.Instance.lastDailyPageAccessed) = (board, PageOf(date));
        return true;
    }

    /// <summary>Forgets all won days, for those who try the game out.</summary>
    public static void Test_ResetDailyGamesProgress()
    {
        GDManager.Instance.lastDailyPageAccessed = -1;
        Data.dailyGamesDates.Clear();
    }
}
