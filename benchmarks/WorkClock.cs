using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Parlour.Benchmarks;

/// <summary>Runs only while this thread works, so that other programs may be busy meanwhile.</summary>
static class WorkClock
{
    struct TimeSpec
    {
        public long Seconds, Nanoseconds;
    }

    /// <summary>In milliseconds. Where the system doesn't tell, all time counts.</summary>
    public static double Now
    {
        get
        {
            var clock = OperatingSystem.IsLinux() ? 3 : OperatingSystem.IsMacOS() ? 16 : -1;
            return clock >= 0 && GetTime(clock, out var time) == 0 ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
                : Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        }
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int GetTime(int clock, out TimeSpec time);
}
