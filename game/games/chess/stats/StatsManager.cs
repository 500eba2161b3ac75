namespace Parlour.Chess;

/// <summary>Counts how classic games have ended.</summary>
public static class StatsManager
{
    public enum GameOutcome { Won, Lost, Draw }
    public enum StatsScope { ThisWeek, ThisMonth, AllTime }

    /// <summary>Days from the first to the last, both included.</summary>
    public readonly record struct DatePeriod(DateTime startDate, DateTime endDate);

    /// <param name="outcome">How the game has ended.</param>
    /// <param name="date">The day on which it did; today by default.</param>
    public static void SaveStatsDate(GameOutcome outcome, DateTime? date = null)
    {
        var day = date ?? GDManager.Today;
        GetList(outcome).Add(day.Ticks);
        Log.Info($"Saving stats ({outcome}): {day:d}");
    }

    public static int GetStats(GameOutcome outcome, StatsScope scope)
    {
        var (first, last) = GetPeriod(scope);
        return GetList(outcome).Count(day => day >= first.Ticks && day <= last.Ticks);
    }

    /// <summary>The share of games won, in whole percent.</summary>
    public static int GetPercentage(StatsScope scope)
    {
        var games = Enum.GetValues<GameOutcome>().Sum(outcome => GetStats(outcome, scope));
        return games == 0 ? 0 : (int)Math.Round(GetStats(GameOutcome.Won, scope) * 100f / games);
    }

    public static List<long> GetList(GameOutcome outcome) => outcome switch
    {
        GameOutcome.Won => GDManager.Instance.Data.statsDates_Won,
        GameOutcome.Lost => GDManager.Instance.Data.statsDates_Lost,
        _ => GDManager.Instance.Data.statsDates_Draw,
    };

    public static DatePeriod GetPeriod(StatsScope scope) => scope switch
    {
        StatsScope.ThisWeek => new(GDManager.Today.FirstDayOfWeek(), GDManager.Today.LastDayOfWeek()),
        StatsScope.ThisMonth => new(GDManager.Today.FirstDayOfMonth(), GDManager.Today.LastDayOfMonth()),
        _ => new(DateTime.MinValue, DateTime.MaxValue),
    };
}
