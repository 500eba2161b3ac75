namespace Parlour.Engine;

/// <summary>What a routine waits for.</summary>
public readonly record struct Wait
{
    internal enum Kind { Seconds, RealSeconds, NextFrame, EndOfFrame, Routine, Steps }

    internal Kind For { get; private init; }
    internal float Time { get; private init; }
    internal Routine? Other { get; private init; }
    internal IEnumerable<Wait>? Steps { get; private init; }

    public static Wait NextFrame => new() { For = Kind.NextFrame };
    public static Wait EndOfFrame => new() { For = Kind.EndOfFrame };
    public static Wait Seconds(float seconds) => new() { For = Kind.Seconds, Time = seconds };
    public static Wait RealSeconds(float seconds) => new() { For = Kind.RealSeconds, Time = seconds };
    public static Wait Until(Routine other) => new() { For = Kind.Routine, Other = other };

    /// <summary>Takes these steps as if they stood here: they begin at once, and what follows goes on as soon as they end.</summary>
    public static Wait Through(IEnumerable<Wait> steps) => new() { For = Kind.Steps, Steps = steps };
}

/// <summary>A piece of code that runs over several frames: an iterator that yields what it waits for.</summary>
public sealed class Routine
{
    /// <summary>The innermost steps lie on top, above those that wait for them.</summary>
    readonly Stack<IEnumerator<Wait>> steps = new();
    internal readonly object? Owner;
    Wait wait;
    double due;
    long frame;
    bool stepping;

    internal Routine(IEnumerable<Wait> steps, object? owner)
    {
        this.steps.Push(steps.GetEnumerator());
        Owner = owner;
    }

    public bool IsRunning { get; private set; } = true;

    public void Stop()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        // A routine that stops itself is still inside its own step and can't be disposed there.
        if (!stepping)
            Leave();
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
        var sound = App.Guard(() => alive = FindWait());
        stepping = false;

        if (!sound || !alive || !IsRunning)
        {
            IsRunning = false;
            Leave();
            return;
        }

        frame = App.Time.Frame;

        // Half a millisecond of grace, or rounding would make a wait of one step last two.
        due = (wait.For == Wait.Kind.Seconds ? App.Time.Now : App.Time.RealNow) + wait.Time - 0.0005;
    }

    internal void Postpone(double seconds, double realSeconds) => due += wait.For == Wait.Kind.Seconds ? seconds : realSeconds;

    /// <summary>Runs up to the next real wait, into steps within steps and back out of those that have ended.</summary>
    bool FindWait()
    {
        while (steps.TryPeek(out var innermost))
        {
            if (!innermost.MoveNext())
                steps.Pop().Dispose();
            else if (innermost.Current.Steps is { } within)
                steps.Push(within.GetEnumerator());
            else
            {
                wait = innermost.Current;
                return true;
            }
        }

        return false;
    }

    /// <summary>Lets all steps clean up, the innermost first.</summary>
    void Leave()
    {
        while (steps.TryPop(out var innermost))
            innermost.Dispose();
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

    /// <summary>Takes out all routines of some owners, who are away for a while. The answer lets them wait on for what was left.</summary>
    public Action Hold(Predicate<object> isAway)
    {
        var held = running.FindAll(routine => routine.Owner is { } owner && isAway(owner));
        var (now, realNow) = (App.Time.Now, App.Time.RealNow);
        running.RemoveAll(held.Contains);
        return () =>
        {
            held.ForEach(routine => routine.Postpone(App.Time.Now - now, App.Time.RealNow - realNow));
            running.AddRange(held);
        };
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
