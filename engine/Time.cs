namespace Parlour.Engine;

/// <summary>
/// The time that has passed in this run. Scaled time stops and slows with <see cref="Scale"/>; real time never does.
/// </summary>
public sealed class Time
{
    /// <summary>The length of one step. The loop makes sixty a second, whatever the screen does.</summary>
    public const float Step = 1 / 60f;

    int holds;

    /// <summary>Scaled seconds of this step: 0 while time is held.</summary>
    public float Delta { get; private set; }
    public float RealDelta { get; private set; }
    /// <summary>Scaled seconds since the start.</summary>
    public double Now { get; private set; }
    public double RealNow { get; private set; }
    /// <summary>Scaled seconds in which the player could play: they don't count while the program is paused.</summary>
    public double Played { get; private set; }
    public long Frame { get; private set; }

    /// <summary>The scale that the game has set. It counts only while nobody holds time.</summary>
    public float Scale { get; set; } = 1;

    public bool IsHeld => holds > 0;

    /// <summary>
    /// Stops scaled time until the returned hold is disposed. Afterwards the scale counts that the game has set by
    /// then, so an overlay can't bring back an old one.
    /// </summary>
    public IDisposable Hold()
    {
        holds++;
        return new Once(() => holds--);
    }

    internal void Advance(float seconds, bool isPaused)
    {
        Frame++;
        RealDelta = seconds;
        Delta = IsHeld ? 0 : seconds * Scale;
        RealNow += RealDelta;
        Now += Delta;
        Played += isPaused ? 0 : Delta;
    }
}

/// <summary>Runs an action at the first disposal.</summary>
public sealed class Once(Action action) : IDisposable
{
    Action? action = action;

    public void Dispose()
    {
        var run = action;
        action = null;
        run?.Invoke();
    }
}
