using System.Security.Cryptography;
using System.Text;

namespace Parlour.Chess;

/// <summary>How chess writes times, numbers and addresses.</summary>
public static class MyUtil
{
    /// The scale that a pause will bring back.
    sealed class Paused
    {
        public float _timeScale = 1;
    }

    public enum TimeFormat { h_mm, h_mm_ss, h_mm_ss_t, h_mm_ss_tt, m_ss, mm_ss, mm_ss_t, mm_ss_tt }

    /// <summary>Stops the game's time, or lets it go on as it went before. A second pause changes nothing.</summary>
    public static void PauseGame(bool pause)
    {
        var (time, paused) = (App.Time, App.One<Paused>());
        if (pause && time.Scale != 0)
            (paused._timeScale, time.Scale) = (time.Scale, 0);
        else if (!pause && time.Scale == 0)
            time.Scale = paused._timeScale;
    }

    public static string ConvertSecondsToString(float seconds, TimeFormat format)
    {
        var time = TimeSpan.FromMilliseconds(Math.Round(seconds * 1000.0));
        var (hours, minutes) = ((int)time.TotalHours, (int)time.TotalMinutes);
        return format switch
        {
            TimeFormat.h_mm => $"{hours}:{time.Minutes:D2}",
            TimeFormat.h_mm_ss => $"{hours}:{time.Minutes:D2}:{time.Seconds:D2}",
            TimeFormat.h_mm_ss_t => $"{hours}:{time.Minutes:D2}:{time.Seconds:D2}.{time.Milliseconds / 100}",
            TimeFormat.h_mm_ss_tt => $"{hours}:{time.Minutes:D2}:{time.Seconds:D2}.{time.Milliseconds / 10:D2}",
            TimeFormat.m_ss => $"{minutes}:{time.Seconds:D2}",
            TimeFormat.mm_ss => $"{minutes:D2}:{time.Seconds:D2}",
            TimeFormat.mm_ss_t => $"{minutes:D2}:{time.Seconds:D2}.{time.Milliseconds / 100}",
            TimeFormat.mm_ss_tt => $"{minutes:D2}:{time.Seconds:D2}.{time.Milliseconds / 10:D2}",
            _ => "",
        };
    }

    public static string ConvertIntToStringWithCommas(int number) => number.ToString("N0");

    public static string ConvertToSHA1(string text) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>The number that a text holds, or 0.</summary>
    public static int CheckInt(string? text) => int.TryParse(text, out var number) ? number : 0;

    /// <summary>A text as a part of an address.</summary>
    public static string MyEscapeUrl(string text) => Uri.EscapeDataString(text);

    public static void AddUnique<T>(this List<T> list, T item)
    {
        if (!list.Contains(item))
            list.Add(item);
    }

    /// <summary>Weeks begin on Monday.</summary>
    public static DateTime FirstDayOfWeek(this DateTime date) => date.Date.AddDays(-(((int)date.DayOfWeek + 6) % 7));
    public static DateTime LastDayOfWeek(this DateTime date) => date.FirstDayOfWeek().AddDays(6);
    public static DateTime FirstDayOfMonth(this DateTime date) => new(date.Year, date.Month, 1);
    public static DateTime LastDayOfMonth(this DateTime date) => date.FirstDayOfMonth().AddMonths(1).AddDays(-1);
}

/// <summary>Versions such as "1.0.10".</summary>
public static class Version
{
    /// <summary>-1, 0 or 1. A piece that is missing or no number counts as 0.</summary>
    public static int Compare(string a, string b)
    {
        var (first, second) = (VersionStringToInts(a), VersionStringToInts(b));
        for (var i = 0; i < Math.Max(first.Length, second.Length); i++)
            if (VersionPiece(first, i).CompareTo(VersionPiece(second, i)) is not 0 and var order)
                return order;
        return 0;
    }

    static int[] VersionStringToInts(string version) => [.. version.Split('.').Select(MyUtil.CheckInt)];

    static int VersionPiece(int[] pieces, int at) => at < pieces.Length ? pieces[at] : 0;
}
