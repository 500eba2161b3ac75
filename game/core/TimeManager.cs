namespace Parlour;

/// <summary>
/// The game's timers. They run on scaled time, which stands still while the game is held, and end by id, by callback or by
/// owner.
/// </summary>
public static class TimeManager
{
    sealed class TimerStruct(uint timerId, float timerDelay, Action callBack, int repeatCount, object? target)
    {
        public readonly uint timerId = timerId;
        public readonly float timerDelay = timerDelay;
        public readonly Action callBack = callBack;
        public readonly object? target = target;
        /// Firings left; 0 fires without end.
        public int repeatCount = repeatCount;
        public float curTime = timerDelay;
    }

    sealed class Sweep
    {
        public readonly SortedDictionary<uint, TimerStruct> Timers = [];
        public uint LastId;
        public float PlayingTime;
    }

    static Sweep Run => App.One<Sweep>();
    static SortedDictionary<uint, TimerStruct> _dicTimer => Run.Timers;

    /// <summary>
    /// Calls back every <paramref name="interval"/> seconds, <paramref name="repeatCount"/> times or, with 0, without end.
    /// </summary>
    public static uint Add(float interval, Action callBack, int repeatCount, object? target)
    {
        var id = ++Run.LastId;
        _dicTimer[id] = new(id, interval, callBack, repeatCount, target);
        return id;
    }

    public static uint Add(float delaySecond, Action callBack, bool isLoop, object? target) =>
        Add(delaySecond, callBack, isLoop ? 0 : 1, target);

    /// <summary>Calls back in the next sweep.</summary>
    public static uint CallLater(Action callback, object? target) => Add(0.001f, callback, 1, target);

    public static void Remove(uint timerId) => _dicTimer.Remove(timerId);

    /// <summary>Removes all timers with this callback, or only the last one, and answers how many there were.</summary>
    public static int Remove(Action callback, bool removeAll)
    {
        var found = _dicTimer.Values.Where(t => t.callBack == callback).Select(t => t.timerId).ToList();
        foreach (var id in removeAll ? found : found.TakeLast(1))
            _dicTimer.Remove(id);
        return found.Count;
    }

    public static void Remove(object? target)
    {
        if (target == null)
            return;
        foreach (var id in _dicTimer.Values.Where(t => ReferenceEquals(t.target, target)).Select(t => t.timerId).ToList())
            _dicTimer.Remove(id);
    }

    /// <summary>Takes out all timers of some owners, who are away for a while. The answer lets them go on.</summary>
    public static Action Hold(Predicate<object> isAway)
    {
        var held = _dicTimer.Values.Where(timer => timer.target is { } owner && isAway(owner)).ToList();
        held.ForEach(timer => _dicTimer.Remove(timer.timerId));
        return () => held.ForEach(timer => _dicTimer[timer.timerId] = timer);
    }

    public static void ClearInvoke() => _dicTimer.Clear();

    public static float GetPlayingTime() => Run.PlayingTime;

    /// <summary>
    /// Moves all timers on, then calls those that are due. A timer fires at most once a sweep; after a long frame it fires
    /// again in the next one. What is due already still runs when another callback removes it.
    /// </summary>
    public static void Update(float deltaTime)
    {
        if (deltaTime == 0)
            return;
        Run.PlayingTime += deltaTime;
        var due = new List<Action>();

        foreach (var timer in _dicTimer.Values.ToArray())
        {
            timer.curTime -= deltaTime;
            if (timer.curTime > 0)
                continue;
            due.Add(timer.callBack);
            if (timer.repeatCount > 0 && --timer.repeatCount == 0)
                _dicTimer.Remove(timer.timerId);
            else
                timer.curTime = Math.Max(0, timer.curTime + timer.timerDelay);
        }

        foreach (var callback in due)
            if (!App.Guard(callback))
                Remove(callback, true);
    }
}
