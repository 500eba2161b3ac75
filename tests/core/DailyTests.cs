/*
 * Checks how days of play are counted, in a row and in all, across restarts, year ends and clocks
 * that were changed. The theories call Start once for each day; it runs a whole App on that day
 * and hands the stored values on through a dictionary, as a restart would. The result comes back
 * in the same dictionary under "counted".
 */
namespace Parlour.Tests;

public class DailyTests
{
    /// <summary>Starts on these days, one after the other, and tells the days in a row and in all.</summary>
    [Theory]
    [InlineData("2026-05-04", "1/1")]
    [InlineData("2026-05-04 2026-05-04", "1/1")]
    [InlineData("2026-05-04 2026-05-05", "2/2")]
    [InlineData("2026-05-01 2026-05-02 2026-05-08 2026-05-09 2026-05-10", "3/5")]
    [InlineData("2026-12-31 2027-01-01", "2/2")]
    [InlineData("2024-12-31 2025-01-01", "2/2")]
    [InlineData("2026-12-31 2027-01-02", "1/2")]
    [InlineData("2026-05-04 2027-05-04", "1/2")]
    [InlineData("2026-05-05 2026-05-04 2026-05-05", "1/1")]
    [InlineData("2036-05-05 2026-05-04 2026-05-05", "2/3")]
    public void Days_in_a_row_are_counted_by_the_calendar(string days, string counted)
    {
        var store = new Dictionary<string, object>();
        foreach (var day in days.Split(' '))
            Start(day, store);
        // In "3/5" the gap after 2 May starts the row anew, and 8, 9 and 10 May make 3 of 5 days.
        // A clock one day back counts nothing, but after a start in 2036 the days of 2026 count
        // afresh: 1/1, 1/2, 2/3.
        Assert.Equal(counted, store["counted"]);
    }

    /// <summary>A record of an older version knows the day of the year alone.</summary>
    [Theory]
    [InlineData("2026-05-04", 124, "3/17")]
    [InlineData("2026-05-04", 123, "4/18")]
    [InlineData("2026-01-01", 365, "4/18")]
    [InlineData("2025-01-01", 366, "4/18")]
    [InlineData("2026-01-01", 366, "1/18")]
    public void A_record_without_its_year_is_of_the_latest_such_day(string today, int day, string counted)
    {
        // 4 May 2026 is day 124, so 124 is today and changes nothing, while 123 is yesterday and
        // makes 4/18. Day 366 last occurred in 2024: yesterday on 1 January 2025, but a year too
        // old in 2026, where the row restarts at 1.
        var store = new Dictionary<string, object>
        {
            ["dailyData"] = $$"""
                {"dayOfYear":{{day}},"dailyVideo":5,"consecutiveDay":3,"totalDay":17,"isShowedScoreAuto":false,"inGameWatchVideoCnt":0}
                """,
        };
        Start(today, store);
        Assert.Equal(counted, store["counted"]);
    }

    [Fact]
    public void A_new_highest_run_of_days_is_announced_with_its_length()
    {
        using var app = new App(new HeadlessHost(), new Store());
        var told = new List<object?>();
        DailyDataModel.inst.AddListener(DailyEvent.DAILY_LOGIN, told.Add);
        DailyDataModel.inst.Init();
        DailyDataModel.inst.Init();
        // The second Init on the same day announces nothing.
        Assert.Equal([1], told);
        DailyDataModel.inst.WatchOneVideoInGame();
        Assert.Contains("\"inGameWatchVideoCnt\":1", App.Store.Text("dailyData"));
    }

    static void Start(string day, Dictionary<string, object> values)
    {
        var store = new Store();
        foreach (var (key, value) in values)
            if (value is int number)
                store.Set(key, number);
            else
                store.Set(key, (string)value);
        using var app = new App(new HeadlessHost(DateTimeOffset.Parse(day + "T10:00Z")), store);
        DailyDataModel.inst.Init();
        // Int gives its default for a text, so int.MinValue marks the values to be read as text.
        foreach (var key in store.Keys)
            values[key] = store.Int(key, int.MinValue) is var number and not int.MinValue ? number : store.Text(key);
        // Comes after the loop, which would otherwise put back the count of the start before.
        values["counted"] = $"{DailyDataModel.inst.ConsecutiveDay}/{DailyDataModel.inst.TotalLoginDay}";
    }
}
