namespace Parlour;

/// <summary>Stopwatches by number. They run on the game's time, can be paused, and rest while the whole program does.</summary>
public sealed class ActiveTimeCounter
{
    sealed class TimeCounter
    {
        public double startTime, pauseTime;

        /// When it was paused; null while it runs.
        public double? endTime;
    }

    readonly Dictionary<uint, TimeCounter> _dicTimeCounter = [];
    uint _timeId;

    public static ActiveTimeCounter inst => App.One<ActiveTimeCounter>();

    public uint CreateTimeCounter()
    {
        _dicTimeCounter[++_timeId] = new();
        return _timeId;
    }

    public void RemoveTimeCounter(uint timeId) => _dicTimeCounter.Remove(timeId);

    /// <summary>Starts, or starts again from 0.</summary>
    public void TimeStart(uint timeId)
    {
        if (_dicTimeCounter.ContainsKey(timeId))
            _dicTimeCounter[timeId] = new() { startTime = App.Time.Played };
    }

    public void TimePause(uint timeId)
    {
        if (_dicTimeCounter.TryGetValue(timeId, out var counter))
            counter.endTime ??= App.Time.Played;
    }

    public void TimeContinue(uint timeId)
    {
        if (!_dicTimeCounter.TryGetValue(timeId, out var counter) || counter.endTime is not { } paused)
            return;
        counter.pauseTime += App.Time.Played - paused;
        counter.endTime = null;
    }

    /// <summary>The seconds that have been counted; 0 for one that doesn't exist.</summary>
    public float GetTime(uint timeId) => _dicTimeCounter.TryGetValue(timeId, out var counter)
        ? (float)((counter.endTime ?? App.Time.Played) - counter.startTime - counter.pauseTime) : 0;
}
