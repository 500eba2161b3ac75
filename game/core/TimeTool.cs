namespace Parlour;

/// <summary>The clock and how times are written.</summary>
public static class TimeTool
{
    public const int DAY_HOUR = 24, DAY_MINUTE = 1440, DAY_SECOND = 86400, HOUR_MINUTE = 60, HOUR_SECOND = 3600, MINUTE_SECOND = 60;

    /// <summary>Whole seconds since 1970, counted by a clock that no change to summer time moves.</summary>
    public static uint UtcSecond() => (uint)App.Host.Now.ToUnixTimeSeconds();

    /// <summary>What the player's clock showed, or will show, at that second.</summary>
    public static DateTime GetDatetimeFromUtcsecond(double seconds) =>
        TimeZoneInfo.ConvertTime(DateTimeOffset.UnixEpoch.AddSeconds(seconds), App.Host.Zone).DateTime;

    public static string UtcsecondToMDYHMS(uint utcSecond, string format) => GetDatetimeFromUtcsecond(utcSecond).ToString(format);

    public static bool IsSameDay(DateTime dt1, DateTime dt2) => dt1.Date == dt2.Date;

    /// <summary>
    /// Whether what a day brings has come anew. A flight to the west or a clock put right takes back a day at most, and that one has had
    /// its turn. A last time further ahead was never right, and must not lock the player out until then.
    /// </summary>
    /// <param name="last">When the player had it last.</param>
    /// <param name="now">When it is.</param>
    public static bool IsNewDay(DateTime last, DateTime now) => (now.Date - last.Date).Days is > 0 or < -1;

    /// <summary>A day by its number in a year. Stored numbers may be damaged: then it is the nearest that there is.</summary>
    public static DateTime DayOfYear(int year, int day) =>
        new DateTime(Math.Clamp(year, 1, 9998), 1, 1).AddDays(Math.Clamp(day, 1, 366) - 1);

    /// <summary>Puts days, hours and minutes into a text with {0}, {1} and {2}, each with at least two digits.</summary>
    public static string FormatSecondToDHM(uint second, string timeText) =>
        Fill(timeText, second / DAY_SECOND, second % DAY_SECOND / HOUR_SECOND, second % HOUR_SECOND / MINUTE_SECOND);

    public static string FormatSecondToHM(uint second, string timeText) =>
        Fill(timeText, second / HOUR_SECOND, second % HOUR_SECOND / MINUTE_SECOND);

    public static string FormatSecondToHMS(uint second, string timeText) =>
        Fill(timeText, second / HOUR_SECOND, second % HOUR_SECOND / MINUTE_SECOND, second % MINUTE_SECOND);

    /// <summary>Minutes and seconds; an hour is 60 minutes more.</summary>
    public static string FormatSecondToMMSS(uint second, string timeText) => Fill(timeText, second / MINUTE_SECOND, second % MINUTE_SECOND);

    /// <summary>Real seconds since the run began.</summary>
    public static float realtimeSinceStartup => (float)App.Time.RealNow;

    static string Fill(string text, params IEnumerable<uint> parts) => string.Format(text, [.. parts.Select(part => part.ToString("D2"))]);
}
