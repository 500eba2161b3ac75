namespace Parlour.Engine;

/// <summary>
/// One run of the game. Everything that lives as long as the run hangs here, so a test starts a fresh world by
/// starting a new run, and nothing is left over from the last one. A run belongs to the thread that made it.
/// </summary>
public sealed class App : IDisposable
{
    [ThreadStatic] static App? current;

    readonly Singles singles = new();
    readonly Host host;
    readonly Store store;
    readonly Time time = new();
    readonly Input input = new();
    readonly Scenes scenes = new();
    readonly Routines routines = new();
    readonly Timers timers = new();
    readonly Tweens tweens = new();
    readonly Stage stage;
    int frameRate = 60;

    public App(Host host, Store store)
    {
        if (current != null)
            throw new InvalidOperationException("This thread already runs a game.");
        this.host = host;
        this.store = store;
        stage = new Stage();
        current = this;
    }

    public static App Current => current ?? throw new InvalidOperationException("No game runs on this thread.");
    public static bool IsRunning => current != null;

    public static Host Host => Current.host;
    public static Store Store => Current.store;
    public static Time Time => Current.time;
    public static Input Input => Current.input;
    public static Scenes Scenes => Current.scenes;
    public static Routines Routines => Current.routines;
    public static Timers Timers => Current.timers;
    public static Tweens Tweens => Current.tweens;
    public static Stage Stage => Current.stage;
    public static Root Root => Current.stage.Root;

    /// <summary>What the player should be told as soon as a screen can tell it, such as a damaged settings file.</summary>
    public static List<string> Notices => Current.store.Notices;

    /// <summary>The frame rate that the game asked for. It can be read back and slows nothing.</summary>
    public static int FrameRate { get => Current.frameRate; set => Current.frameRate = value; }

    public bool IsPaused { get; private set; }

    /// <summary>The run's single <typeparamref name="T"/>, made at its first use.</summary>
    public static T One<T>() where T : class, new() => Current.singles.One<T>();

    /// <summary>
    /// One step of the loop. The order is a contract: what an input handler starts is seen by timers, tweens and
    /// layout of the same step, and a scene changes only when all of them are done.
    /// </summary>
    /// <param name="draw">Draws the stage, between layout and the routines that wait for the frame's end.</param>
    public void Step(Action? draw = null)
    {
        time.Advance(Time.Step, IsPaused);
        input.Step();
        scenes.Step();
        routines.Step();

        timers.Step();
        tweens.Step();
        stage.Step();
        tweens.ShowStarts();
        draw?.Invoke();
        routines.EndFrame();
        scenes.Switch();
        host.Speaker.Step();
        store.Flush();
    }

    /// <summary>The window lost the focus or is back. Pausing is the last sure moment to save.</summary>
    public void Pause(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        if (paused)
            input.Release();
        else
            input.ComeBack();
        scenes.Tell(o => o.Paused(paused));
        store.Flush();
        if (paused)
            store.Copy();
    }

    /// <summary>The player closes the window. That ends the run, unless somebody has to ask first.</summary>
    public void Close()
    {
        var isAsked = false;
        scenes.Tell(o => isAsked |= o.AsksBeforeClosing());
        if (!isAsked)
            host.Quit();
    }

    public void Quit()
    {
        Pause(true);
        scenes.Tell(o => o.Quitting());
        store.Flush();
        store.Copy();
    }

    /// <summary>Runs a callback of the loop. A failure is logged with its owner's name, and the frame goes on.</summary>
    /// <param name="callback">What is run.</param>
    /// <param name="of">What it calls in turn, when the callback is only the way there.</param>
    public static bool Guard(Action callback, Delegate? of = null)
    {
        try
        {
            callback();
            return true;
        }
        catch (Exception failure)
        {
            of ??= callback;
            Log.Error($"{of.Target ?? of.Method.DeclaringType?.Name}: {of.Method.Name} failed", failure);
            return false;
        }
    }

    public void Dispose()
    {
        if (current != this)
            return;
        scenes.Dispose();
        Guard(stage.Dispose);
        foreach (var single in singles.All.OfType<IDisposable>().ToList())
            Guard(single.Dispose);
        // Sound and window go first: what the store couldn't write until now may take it a while.
        host.Dispose();
        store.Dispose();
        Log.Forget();
        current = null;
    }
}
