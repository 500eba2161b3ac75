namespace Parlour.Engine;

/// <summary>
/// The toolkit's timers, each known by its callback. They run on unscaled time, and a failing one is removed.
/// </summary>
public sealed class Timers
{
    sealed class Timer(Action callback)
    {
        public readonly Action Callback = callback;
        public readonly long Born = App.Time.Frame;
        public float Interval, Left;
        public int Repeat;
        public bool Removed;
    }

    readonly List<Timer> timers = [];

    /// <summary>Calls back every <paramref name="interval"/> seconds; 0 repeats without end. Adding again starts anew.</summary>
    public void Add(float interval, int repeat, Action callback)
    {
        Remove(callback);
        timers.Add(new(callback) { Interval = interval, Left = interval, Repeat = repeat });
    }

    /// <summary>Calls back in every frame.</summary>
    public void AddUpdate(Action callback) => Add(0, 0, callback);

    /// <summary>Calls back once, in the next frame.</summary>
    public void CallLater(Action callback) => Add(0, 1, callback);

    public bool Exists(Action callback) => timers.Exists(t => !t.Removed && t.Callback == callback);

    public void Remove(Action callback)
    {
        foreach (var timer in timers)
            timer.Removed |= timer.Callback == callback;
    }

    internal void Step()
    {
        foreach (var timer in timers.ToArray())
        {
            if (timer.Removed || timer.Born == App.Time.Frame || (timer.Left -= App.Time.RealDelta) > 0.0005f)
                continue;
            timer.Left = Math.Max(0, timer.Left + timer.Interval);
            timer.Removed = timer.Repeat > 0 && --timer.Repeat == 0;
            timer.Removed |= !App.Guard(timer.Callback);
        }
        timers.RemoveAll(t => t.Removed);
    }
}
