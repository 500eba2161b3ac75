/*
 * Checks how TimeTool writes spans of seconds and how it turns UTC seconds into local time. The
 * spans need no app, while the clock test starts an App whose host has a fixed start and time
 * zone.
 */
namespace Parlour.Tests;

public class TimeTests
{
    /// <summary>
    /// The largest unit takes the whole rest and does not wrap: 6005 seconds are 100 minutes and 5
    /// seconds. Units below the smallest one are cut off, so 3725 seconds give 01:02 without the 5.
    /// </summary>
    [Theory]
    [InlineData("hms", 3725, "{0}:{1}:{2}", "01:02:05")]
    [InlineData("hms", 360_000, "{0}:{1}:{2}", "100:00:00")]
    [InlineData("hm", 3725, "{0}:{1}", "01:02")]
    [InlineData("ms", 6005, "{0}:{1}", "100:05")]
    [InlineData("dhm", 90061, "{0}d{1}h{2}m", "01d01h01m")]
    public void Times_are_written_with_two_digits_or_more(string form, uint seconds, string text, string written) =>
        Assert.Equal(written, form switch
        {
            "hms" => TimeTool.FormatSecondToHMS(seconds, text),
            "hm" => TimeTool.FormatSecondToHM(seconds, text),
            "ms" => TimeTool.FormatSecondToMMSS(seconds, text),
            _ => TimeTool.FormatSecondToDHM(seconds, text),
        });

    [Fact]
    public void Summer_time_moves_the_clock_but_not_the_seconds()
    {
        // The clock starts one second before Berlin goes from 01:59:59 to 03:00:00, which happens
        // at 01:00 UTC.
        using var app = new App(new HeadlessHost(new(2026, 3, 29, 0, 59, 59, TimeSpan.Zero), TestGame.Berlin), new Store());
        var before = TimeTool.UtcSecond();
        HeadlessHost.Run(1);
        Assert.Equal(1u, TimeTool.UtcSecond() - before);
        Assert.Equal(new DateTime(2026, 3, 29, 1, 59, 59), TimeTool.GetDatetimeFromUtcsecond(before));
        // One second later the offset is two hours instead of one, so 01:00:00 UTC reads 03:00:00.
        Assert.Equal("03:00:00", TimeTool.UtcsecondToMDYHMS(before + 1, "HH:mm:ss"));
    }
}
