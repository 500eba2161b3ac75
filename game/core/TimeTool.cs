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
