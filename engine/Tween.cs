using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// A value on its way. Its start is read when the delay is over, not when the tween is made, so two tweens that
/// follow each other join.
/// </summary>
public sealed class Tween
{
    /// Rounding must not make a movement one step longer.
    internal const float Grace = 0.0005f;

    readonly Action begin;
    readonly Action<float> apply;
    readonly float duration;
    float delay, elapsed;
    int loops = 1;
    bool yoyo, begun, unscaled;
    Ease ease = Eases.QuadOut;
    Action? onStep, onComplete;
    long born = App.Time.Frame;

    internal object? Owner;

    Tween(float duration, Action begin, Action<float> apply)
    {
        (this.duration, this.begin, this.apply) = (duration, begin, apply);
        App.Tweens.Add(this);
    }

    public bool IsRunning { get; private set; } = true;
    public bool IsPaused { get; set; }

    internal float Length => loops < 0 ? float.PositiveInfinity : delay + duration * loops;

    public static Tween To(Func<float> get, Action<float> set, float end, float duration)
    {
        var start = 0f;
        return new(duration, () => start = get(), t => set(t == 1 ? end : start + (end - start) * t));
    }

    /// <summary>Whole numbers are rounded at every step and exact at the end.</summary>
    public static Tween To(Func<int> get, Action<int> set, int end, float duration)
    {
        var start = 0;
        return new(duration, () => start = get(), t => set(t == 1 ? end : (int)MathF.Round(start + (end - start) * t)));
    }

    public static Tween To(Func<SKPoint> get, Action<SKPoint> set, SKPoint end, float duration)
    {
        var start = SKPoint.Empty;
        return new(duration, () => start = get(),
            t => set(t == 1 ? end : new(start.X + (end.X - start.X) * t, start.Y + (end.Y - start.Y) * t)));
    }

    public static Tween To(Func<SKColor> get, Action<SKColor> set, SKColor end, float duration)
    {
        var start = SKColor.Empty;
        return new(duration, () => start = get(), t => set(Color.Mix(start, end, t)));
    }

    /// <summary>Runs from 0 to 1 and hands over every step.</summary>
    public static Tween Run(Action<float> set, float duration) => new(duration, () => { }, set);

    public static Sequence Sequence() => new();

    public Tween After(float seconds) => With(() => delay = seconds);
    public Tween By(Ease how) => With(() => ease = how);
    /// <summary>Repeats; -1 without end. With <paramref name="backAndForth"/> every second run goes backwards.</summary>
    public Tween Loop(int times, bool backAndForth = false) => With(() => (loops, yoyo) = (times, backAndForth));
    /// <summary>Runs on while scaled time stands still.</summary>
    public Tween Unscaled() => With(() => unscaled = true);
    public Tween OnStep(Action action) => With(() => onStep += action);
    public Tween OnComplete(Action action) => With(() => onComplete += action);
    /// <summary>Ends with its owner.</summary>
    public Tween For(object owner) => With(() => Owner = owner);

    /// <summary>
    /// Stops another one that is on its way and takes its place, in this very step: a movement that gets a new end in each of them would
    /// stand still otherwise.
    /// </summary>
    public Tween InsteadOf(Tween? last) => With(() =>
    {
        if (last is not { IsRunning: true })
            return;
        last.Kill();
        born = last.born;
    });

    /// <summary>Stops. With <paramref name="toEnd"/> the value jumps to its end and the completion runs.</summary>
    public void Kill(bool toEnd = false)
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        if (!toEnd)
            return;
        Begin();
        apply(ease(yoyo && loops % 2 == 0 ? 0 : 1));
        onStep?.Invoke();
        onComplete?.Invoke();
    }

    internal void Step()
    {
        // A tween that was started by this very frame has not lived any time yet.
        if (IsRunning && !IsPaused && born != App.Time.Frame)
            Advance(unscaled ? App.Time.RealDelta : App.Time.Delta);
    }

    /// <summary>Brings what it moves to its start, where the frame that has started it already shows it.</summary>
    internal void ShowStart()
    {
        if (!IsRunning || IsPaused || born != App.Time.Frame || delay > 0)
            return;
        Begin();
        apply(ease(0));
    }

    internal void Advance(float seconds)
    {
        elapsed += seconds;
        var time = elapsed - delay;
        if (time < -Grace)
            return;
        Begin();

        if (loops >= 0 && time > duration * loops - Grace)
        {
            Kill(toEnd: true);
            return;
        }

        var run = duration > 0 ? Math.Max(0, time) / duration : 0;
        var t = run % 1;
        apply(ease(yoyo && (int)run % 2 == 1 ? 1 - t : t));
        onStep?.Invoke();
    }

    /// <summary>Makes ready for another run from the same start.</summary>
    internal void Rewind()
    {
        elapsed = 0;
        IsRunning = true;
    }

    void Begin()
    {
        if (begun)
            return;
        begun = true;
        begin();
    }

    Tween With(Action change)
    {
        change();
        return this;
    }
}

/// <summary>Tweens, pauses and calls one after another, or beside each other.</summary>
public sealed class Sequence
{
    readonly List<(float Start, Tween Tween)> parts = [];
    readonly Tween clock;
    float length, lastStart, time;
    int loops = 1;
    Action? onComplete;

    // The clock has no end of its own, since parts are added after this.
    internal Sequence() => clock = Tween.Run(_ => Step(App.Time.Delta), 1).Loop(-1).Unscaled();

    public bool IsRunning => clock.IsRunning;
    public bool IsPaused { get => clock.IsPaused; set => clock.IsPaused = value; }

    /// <summary>Adds a tween after all that is there.</summary>
    public Sequence Append(Tween tween) => With(() =>
    {
        lastStart = length;
        Insert(length, tween);
    });

    /// <summary>Adds a tween that starts together with the last one.</summary>
    public Sequence Join(Tween tween) => With(() => Insert(lastStart, tween));

    public Sequence Pause(float seconds) => With(() => lastStart = length += seconds);

    /// <summary>Calls back between what stands before and after it, however long a frame takes.</summary>
    public Sequence Call(Action action) => With(() => Insert(length, Tween.Run(_ => { }, 0).OnComplete(() => App.Guard(action))));

    /// <summary>Repeats the whole; -1 without end.</summary>
    public Sequence Loop(int times) => With(() => loops = times);
    public Sequence OnComplete(Action action) => With(() => onComplete += action);

    public Sequence For(object owner) => With(() =>
    {
        clock.For(owner);
        parts.ForEach(p => p.Tween.Owner ??= owner);
    });

    public void Kill()
    {
        clock.Kill();
        parts.ForEach(p => p.Tween.Kill());
    }

    /// <summary>Does at once all that is left of this run, in its order.</summary>
    public void Complete()
    {
        if (!IsRunning)
            return;
        loops = 1;
        Step(length - time);
    }

    void Insert(float start, Tween tween)
    {
        tween.IsPaused = true;
        tween.Owner ??= clock.Owner;
        parts.Add((start, tween));
        length = Math.Max(length, start + tween.Length);
    }

    void Step(float seconds)
    {
        var before = time;
        time += seconds;
        foreach (var (start, tween) in parts)
            if (tween.IsRunning && time > start - Tween.Grace)
                tween.Advance(time - Math.Max(before, start));

        if (time < length - Tween.Grace || !IsRunning)
            return;
        if (--loops != 0)
        {
            time -= length;
            parts.ForEach(p => p.Tween.Rewind());
            return;
        }

        clock.Kill();
        onComplete?.Invoke();
    }

    Sequence With(Action change)
    {
        change();
        return this;
    }
}

/// <summary>The running tweens, in the order in which they were started.</summary>
public sealed class Tweens
{
    readonly List<Tween> running = [];

    public int Count => running.Count;

    internal void Add(Tween tween) => running.Add(tween);

    /// <summary>Stops every tween of an owner where it stands.</summary>
    public void Kill(object owner)
    {
        foreach (var tween in running)
            if (ReferenceEquals(tween.Owner, owner))
                tween.Kill();
    }

    /// <summary>Takes out all tweens of some owners, who are away for a while. The answer lets them go on.</summary>
    public Action Hold(Predicate<object> isAway)
    {
        var held = running.FindAll(tween => tween.Owner is { } owner && isAway(owner));
        running.RemoveAll(held.Contains);
        return () => running.AddRange(held);
    }

    internal void Step()
    {
        Tell(tween => tween.Step);
        running.RemoveAll(t => !t.IsRunning);
    }

    internal void ShowStarts() => Tell(tween => tween.ShowStart);

    void Tell(Func<Tween, Action> what)
    {
        foreach (var tween in running.ToArray())
            if (!App.Guard(what(tween)))
                tween.Kill();
    }
}
