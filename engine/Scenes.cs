namespace Parlour.Engine;

/// <summary>A part of the game that has the screen for itself. It only lists its objects; they do the work.</summary>
public abstract class Scene
{
    public abstract IEnumerable<SceneObject> Objects();
}

/// <summary>
/// Something that lives in a scene and takes a step in each frame. All objects of a scene are created before the
/// first of them is started.
/// </summary>
public abstract class SceneObject
{
    bool enabled = true;
    internal bool IsStarted;

    public bool IsDestroyed { get; private set; }

    /// <summary>Kept objects outlive their scene.</summary>
    public bool IsKept { get; private set; }

    /// <summary>A disabled object takes no steps.</summary>
    public bool IsEnabled
    {
        get => enabled;
        set
        {
            if (enabled == value || IsDestroyed)
                return;
            enabled = value;
            // Whoever switches it, such as a change of scenes, has more to do.
            App.Guard(value ? Enabled : Disabled);
        }
    }

    public void Keep() => IsKept = true;

    /// <summary>Ends the object at once, also while it is being created: it then takes no further step.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsEnabled = false;
        IsDestroyed = true;
        App.Routines.Stop(this);
        App.Guard(Destroyed);
    }

    /// <summary>Starts a routine that ends with this object.</summary>
    public Routine Start(IEnumerable<Wait> steps) => App.Routines.Start(steps, this);

    /// <summary>It couldn't be created or started. Without a word of its own it goes on with what it has.</summary>
    protected internal virtual void Failed() { }

    protected internal virtual void Created() { }
    protected internal virtual void Enabled() { }
    protected internal virtual void Started() { }
    protected internal virtual void Frame() { }
    protected internal virtual void Disabled() { }
    protected internal virtual void Destroyed() { }
    protected internal virtual void Paused(bool paused) { }
    protected internal virtual void Quitting() { }

    /// <summary>
    /// The player closes the window. Whoever would lose something by that answers true, which keeps it open, and asks first.
    /// </summary>
    protected internal virtual bool AsksBeforeClosing() => false;
}

/// <summary>The scenes by name, and the objects that live now.</summary>
public sealed class Scenes
{
    readonly Dictionary<string, Func<Scene>> known = [];
    readonly List<SceneObject> objects = [];
    Func<Scene>? next;
    string nextName = "";

    /// How many have been loaded so far.
    internal int Count { get; private set; }

    /// <summary>The name of the running scene; empty before the first.</summary>
    public string Active { get; private set; } = "";

    /// <summary>Another scene runs. Its argument is that scene's name.</summary>
    public event Action<string>? Changed;

    public IReadOnlyList<SceneObject> Objects => objects;

    public void Add(string name, Func<Scene> make) => known[name] = make;

    /// <summary>
    /// Loads a scene at the end of this frame, also the running one again. What calls this finishes first.
    /// </summary>
    public void Load(string name)
    {
        if (!known.TryGetValue(name, out var make))
        {
            Log.Error($"There is no scene \"{name}\".");
            return;
        }
        next = make;
        nextName = name;
    }

    /// <summary>Loads a scene behind what is on screen. It waits at nine tenths until it is allowed to take over.</summary>
    public SceneLoad LoadAsync(string name) => new(this, name);

    /// <summary>Adds an object to the running scene.</summary>
    public T Add<T>(T item) where T : SceneObject
    {
        objects.Add(item);
        Create(item);
        return item;
    }

    internal void Step()
    {
        // The first scene ends nothing that would have to finish, so the first picture shows it.
        if (Active.Length == 0)
            Switch();

        foreach (var item in objects.ToArray())
        {
            if (item.IsDestroyed || !item.IsEnabled)
                continue;
            if (!item.IsStarted)
            {
                item.IsStarted = true;
                if (!App.Guard(item.Started))
                    item.Failed();
            }
            if (item is { IsDestroyed: false, IsEnabled: true })
                App.Guard(item.Frame);
        }

        objects.RemoveAll(o => o.IsDestroyed);
    }

    internal void Switch()
    {
        if (next is not { } make)
            return;
        next = null;
        foreach (var item in objects.Where(o => !o.IsKept).ToArray())
            item.Destroy();
        objects.RemoveAll(o => o.IsDestroyed);

        Active = nextName;
        Count++;
        App.Guard(() =>
        {
            var made = make().Objects().ToList();
            objects.AddRange(made);
            made.ForEach(Create);
        });
        foreach (var listener in Changed?.GetInvocationList().Cast<Action<string>>() ?? [])
            App.Guard(() => listener(Active), listener);
    }

    internal void Tell(Action<SceneObject> message)
    {
        foreach (var item in objects.Where(o => !o.IsDestroyed).ToArray())
            App.Guard(() => message(item));
    }

    internal void Dispose()
    {
        foreach (var item in objects.ToArray())
            item.Destroy();
        objects.Clear();
    }

    static void Create(SceneObject item)
    {
        if (!App.Guard(item.Created))
            item.Failed();
        if (item is { IsDestroyed: false, IsEnabled: true })
            App.Guard(item.Enabled);
    }
}

/// <summary>A scene that is on its way.</summary>
public sealed class SceneLoad
{
    readonly Scenes scenes;
    readonly string name;
    readonly double begun = App.Time.RealNow;
    int? before;

    internal SceneLoad(Scenes scenes, string name) => (this.scenes, this.name) = (scenes, name);

    /// <summary>From 0 to 0.9 while loading; 1 once the scene runs.</summary>
    public float Progress => IsDone ? 1 : Math.Min(0.9f, (float)(App.Time.RealNow - begun) * 30);

    /// <summary>The scene runs. One that ran before has been loaded anew.</summary>
    public bool IsDone => scenes.Count > before && scenes.Active == name;

    public void Allow()
    {
        if (before != null)
            return;
        before = scenes.Count;
        scenes.Load(name);
    }
}
