/*
 * Checks the timers of TimeManager: when they fire, how they end and what happens when a callback
 * changes the timers or throws. TimeManager is static, so each test starts a TestGame before it
 * adds timers. Most tests call Update with the length of a frame themselves, and the last one lets
 * HeadlessHost run the frames.
 */
namespace Parlour.Tests;

public class TimerTests
{
    /// <summary>Sweeps with these frames over a timer of one second and tells when it fired.</summary>
    [Theory]
    [InlineData(1, "0.4 0.4 0.4 1 1", "00100")]
    [InlineData(3, "1 1 1 1 1", "11100")]
    [InlineData(0, "1 1 1 1 1", "11111")]
    [InlineData(0, "3.5 0 0.1 0.1 0.9", "10101")]
    [InlineData(0, "0.7 0.7 0.7 0.7 0.7", "01101")]
    public void A_timer_fires_once_a_frame_at_most(int repeats, string frames, string fired)
    {
        using var game = new TestGame();
        var count = 0;
        // Zero repeats means no end; another number is the count of firings after which the timer
        // is gone.
        TimeManager.Add(1, () => count++, repeats, null);
        var seen = "";
        foreach (var frame in frames.Split(' ').Select(f => float.Parse(f, System.Globalization.CultureInfo.InvariantCulture)))
        {
            var before = count;
            TimeManager.Update(frame);
            // Each frame adds one digit. With frames of 0.7 the time left over carries on: 1.4
            // fires and leaves 0.4, 1.1 fires and leaves 0.1, 0.8 does not fire. A frame of 3.5 is
            // made up for by one more firing in the next frame that has a length, not by three.
            seen += count - before;
        }
        Assert.Equal(fired, seen);
    }

    [Fact]
    public void Timers_end_by_number_by_callback_and_by_owner()
    {
        using var game = new TestGame();
        var count = 0;
        // Kept in a variable because timers are found by their callback, so adding and removing
        // need the same delegate.
        Action tick = () => count++;
        var owner = new object();
        TimeManager.Add(0.1f, tick, 0, null);
        var second = TimeManager.Add(0.1f, tick, 0, null);
        // With false, Remove counts the timers of this callback and leaves them running.
        Assert.Equal(2, TimeManager.Remove(tick, false));
        TimeManager.Remove(second);
        // Both timers were added without an owner, yet removing the owner null must not end them.
        TimeManager.Remove((object?)null);
        // Ten intervals pass in one frame, but the one timer left fires once.
        TimeManager.Update(1);
        Assert.Equal(1, count);
        Assert.Equal(1, TimeManager.Remove(tick, true));

        TimeManager.Add(0.1f, tick, 0, owner);
        TimeManager.Remove(owner);
        TimeManager.Update(1);
        Assert.Equal(1, count);
    }

    [Fact]
    public void A_callback_may_change_the_timers_but_not_this_frame()
    {
        using var game = new TestGame();
        var heard = "";
        Action second = () => heard += "2";

        TimeManager.Add(1, () =>
        {
            heard += "1";
            // The second timer is due in this same sweep. It is still heard, and its removal shows
            // in the next Update.
            TimeManager.Remove(second, true);
            // Even with no delay, a timer added during a sweep waits for the next one.
            TimeManager.Add(0, () => heard += "new", false, null);
        }, false, null);

        TimeManager.Add(1, second, true, null);
        TimeManager.Update(1);
        Assert.Equal("12", heard);
        TimeManager.Update(1);
        Assert.Equal("12new", heard);
    }

    [Fact]
    public void A_failing_callback_is_logged_and_never_called_again()
    {
        using var game = new TestGame();
        var (failures, others) = (0, 0);
        TimeManager.Add(0.1f, () =>
        {
            failures++;
            throw new InvalidOperationException("oh");
        }, 0, null);

        // Added after the failing timer, so it also shows that the exception does not cut the
        // sweep short.
        TimeManager.Add(0.1f, () => others++, 0, null);
        HeadlessHost.Run(0.5f);
        Assert.Equal(1, failures);
        // Half a second holds about five intervals; the lower bound leaves room for how the frames
        // fall.
        Assert.True(others > 2);
        Assert.Single(game.Complaints);
    }
}
