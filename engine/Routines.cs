namespace Parlour.Engine;

/// <summary>What a routine waits for.</summary>
public readonly record struct Wait
{
    internal enum Kind { Seconds, RealSeconds, NextFrame, EndOfFrame, Routine }

    internal Kind For { get; private init; }
    internal float Time { get; private init; }
    internal Routine? Other { get; private init; }

    public static Wait NextFrame => new() { For = Kind.NextFrame };
    public static Wait EndOfFrame => new() { For = Kind.EndOfFrame };
    public static Wait Seconds(float seconds) => new() { For = Kind.Seconds, Time = seconds };
    public static Wait RealSeconds(float seconds) => new() { For = Kind.RealSeconds, Time = seconds };
    public static Wait Until(Routine other) => new() { For = Kind.Routine, Other = other };
}

/// <summary>A piece of code that runs over several frames: an iterator that yields what it waits for.</summary>
public sealed class Routine
{
    readonly IEnumerator<Wait> steps;
    internal readonly object? Owner;
    Wait wait;
    double due;
    long frame;
    bool stepping;

    internal Routine(IEnumerable<Wait> steps, object? owner) => (this.steps, Owner) = (steps.GetEnumerator(), owner);

    public bool IsRunning { get; private set; } = true;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        // A routine that stops itself is still inside its own step and can't be disposed there.
        if (!stepping)
            steps.Dispose();
    }

    /// <summary>
    /// Does at once all that is left, without its waits: a move on its way is done before the next one counts or the game is saved.
    /// What never ends, or waits for something else to change, can't be finished.
    /// </summary>
    public void Finish()
    {
        while (IsRunning && !stepping)
        {
            if (wait is { For: Wait.Kind.Routine, Other: { } other })
                other.Finish();
            Resume();
        }
    }

    internal bool IsDue(bool endOfFrame) => IsRunning && wait.For switch
    {
        Wait.Kind.EndOfFrame => endOfFrame,
        _ when endOfFrame => false,
        Wait.Kind.NextFrame => App.Time.Frame > frame,
        Wait.Kind.Seconds => App.Time.Now >= due && App.Time.Frame > frame,
        Wait.Kind.RealSeconds => App.Time.RealNow >= due && App.Time.Frame > frame,
        _ => !wait.Other!.IsRunning,
    };

    internal void Resume()
    {
        stepping = true;
        var alive = false;
        var sound = App.Guard(() => alive = steps.MoveNext());
        stepping = false;

        if (!sound || !alive || !IsRunning)
        {
            IsRunning = false;
            steps.Dispose();
            return;
        }

        wait = steps.Current;
        frame = App.Time.Frame;

        // Half a millisecond of grace, or rounding would make a wait of one step last two.
        due = (wait.For == Wait.Kind.Seconds ? App.Time.Now : App.Time.RealNow) + wait.Time - 0.0005;
    }
}

/// <summary>The running routines. They resume in the order in which they were started.</summary>
public sealed class Routines
{
    readonly List<Routine> running = [];

    /// <summary>Runs the steps up to their first wait inside this call. The owner's end ends them.</summary>
    public Routine Start(IEnumerable<Wait> steps, object? owner = null)
    {
        var routine = new Routine(steps, owner);
        running.Add(routine);
        routine.Resume();
        return routine;
    }

    public void Stop(object owner)
    {
        // By index: what a routine does at its end may start another.
        for (var i = 0; i < running.Count; i++)
            if (ReferenceEquals(running[i].Owner, owner))
                running[i].Stop();
    }

    internal void Step() => Resume(false);
    internal void EndFrame() => Resume(true);

    void Resume(bool endOfFrame)
    {
        foreach (var routine in running.ToArray())
            if (routine.IsDue(endOfFrame))
                routine.Resume();
        running.RemoveAll(r => !r.IsRunning);
    }
}
