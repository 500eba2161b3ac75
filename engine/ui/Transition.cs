using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// A named timeline of a component. It runs on unscaled time while the component is on the stage, also when that is
/// invisible, and ends silently with it.
/// </summary>
public sealed class Transition
{
    /// <summary>One key: what happens from <see cref="Start"/> on. Actions without a length happen once.</summary>
    sealed record Key(float Start, float Length, Action<float>? Glide, Action? Act, int Repeat, bool Yoyo, Ease Ease)
    {
        public float End => Start + Length * Math.Max(1, Repeat);
    }

    readonly Component owner;
    readonly Lazy<List<Key>> keys;
    readonly Dictionary<string, Action> hooks = [];
    readonly Dictionary<string, string> values = [];
    readonly int autoTimes;
    float time, delay, shown;
    int times;
    bool reversed;
    Action? onComplete;

    /// <param name="owner">The component whose children the keys name.</param>
    /// <param name="source">The layout's element; every child of it is a key.</param>
    internal Transition(Component owner, XElement source)
    {
        this.owner = owner;
        Name = (string?)source.Attribute("name") ?? "";
        TiedTo = (string?)source.Attribute("on");
        autoTimes = (int?)source.Attribute("auto") ?? 0;
        // Most transitions of a screen never play, and a board has thousands.
        keys = new(() => [.. source.Elements().Select(Read)], false);
    }

    public string Name { get; }

    /// <summary>The page, as "controller:page", whose selection plays this.</summary>
    internal string? TiedTo { get; }

    public bool Playing { get; private set; }

    /// <summary>Seconds of one run.</summary>
    public float Duration => keys.Value.Count == 0 ? 0 : keys.Value.Max(k => k.End);

    /// <summary>Plays from the beginning, also when it is playing already; -1 times is without end.</summary>
    public void Play(int times = 1, float delay = 0, Action? onComplete = null) => Begin(times, delay, onComplete, false);
    public void Play(Action onComplete) => Play(1, 0, onComplete);
    public void PlayReverse(int times = 1, float delay = 0, Action? onComplete = null) => Begin(times, delay, onComplete, true);

    /// <summary>Gives everything its first state. It stays like that while the transition waits for its turn.</summary>
    public void ShowStart()
    {
        (reversed, shown) = (false, -1);
        Show(0);
    }

    /// <summary>Stops without completing. With <paramref name="jumpToEnd"/> everything takes its last state.</summary>
    public void Stop(bool jumpToEnd = true)
    {
        if (!Playing)
            return;
        Playing = false;
        onComplete = null;
        if (jumpToEnd)
            Show(Duration + 1);
    }

    /// <summary>Takes the rest of its way at once, and completes.</summary>
    public void Finish()
    {
        if (!Playing)
            return;
        (times, delay) = (1, 0);
        Advance(Duration);
    }

    /// <summary>Calls back where the layout has a hook of this name.</summary>
    public void SetHook(string label, Action callback) => hooks[label] = callback;

    /// <summary>Gives a place that the layout leaves open, as "{name}".</summary>
    public void SetValue(string name, SKPoint value) => values[name] = FormattableString.Invariant($"{value.X},{value.Y}");

    internal void Enter()
    {
        if (autoTimes != 0)
            Play(autoTimes);
    }

    /// <summary>A step further. A transition that fails, such as one whose child has gone, ends there.</summary>
    internal void Step(float seconds)
    {
        if (!Playing || !owner.IsOnStage)
            return;
        try
        {
            Advance(seconds);
        }
        catch (Exception failure)
        {
            Log.Error($"{owner}: the transition \"{Name}\" failed", failure);
            Playing = false;
            onComplete = null;
        }
    }

    void Advance(float seconds)
    {
        if (delay > 0 && (delay -= seconds) > Tween.Grace)
            return;
        time += seconds;
        var length = Duration;

        if (time < length - Tween.Grace)
        {
            Show(time);
            return;
        }

        Show(length + 1);
        if (!Playing)
            return;
        if (--times != 0)
        {
            time = length > 0 ? (time - length) % length : 0;
            shown = -1;
            return;
        }

        Playing = false;
        var complete = onComplete;
        onComplete = null;
        if (complete != null)
            App.Guard(complete);
    }

    void Begin(int count, float wait, Action? complete, bool backwards)
    {
        times = count;
        delay = wait;
        onComplete = complete;
        reversed = backwards;
        (time, shown) = (0, -1);
        Playing = true;
    }

    /// <summary>Brings everything to its state at a time. What was over when last shown isn't touched again.</summary>
    void Show(float now)
    {
        var before = shown;
        shown = now;
        var length = Duration;

        foreach (var key in keys.Value)
        {
            // Backwards, a key begins where it would end.
            var start = reversed ? length - key.End : key.Start;
            if (now < start - Tween.Grace)
                continue;
            if (key.Act != null)
            {
                if (start > before + Tween.Grace)
                    App.Guard(key.Act);
                continue;
            }
            if (before > start + key.End - key.Start + Tween.Grace)
                continue;
            var rounds = key.Repeat < 0 ? float.MaxValue : Math.Max(1, key.Repeat);
            var run = key.Length > 0 ? Math.Min((now - start) / key.Length, rounds) : rounds;
            var t = run >= rounds ? 1 : run % 1;
            var round = run >= rounds ? rounds - 1 : MathF.Floor(run);
            if (key.Yoyo && round % 2 == 1)
                t = 1 - t;
            key.Glide!(key.Ease(reversed ? 1 - t : t));
        }
    }

    Key Read(XElement source)
    {
        var (start, length) = (Number(source, "start", 0), Number(source, "time", 0));
        var target = (string?)source.Attribute("of") ?? "";
        var ease = Eases.Get((string?)source.Attribute("ease") ?? "cubicOut");
        Key Once(Action act) => new(start, 0, null, act, 1, false, ease);

        switch (source.Name.LocalName)
        {
            case "play":
                var dot = target.LastIndexOf('.');
                return Once(() => (owner.Find(target[..dot]) as Component)?.GetTransition(target[(dot + 1)..])?.Play());
            case "page":
                var page = (string?)source.Attribute("to") ?? "";
                return Once(() => owner.GetController(target)!.SelectedPage = page);
            case "hook":
                return Once(() => hooks.GetValueOrDefault((string?)source.Attribute("name") ?? "")?.Invoke());
            case "visible":
                var visible = (bool)source.Attribute("value")!;
                return Once(() => Target(target).Visible = visible);
        }

        var name = source.Name.LocalName == "rotate" ? "rotation" : source.Name.LocalName;
        var property = Property.Find(name) ?? throw new FormatException($"a transition can't change \"{name}\"");
        var (from, to) = ((string?)source.Attribute("from"), (string?)source.Attribute("to") ?? (string?)source.Attribute("value"));
        if (to == null)
            throw new FormatException($"the key \"{name}\" leads nowhere");

        return new(start, length, t =>
        {
            var element = Target(target);
            var end = Property.Read(element, Given(to));
            property.Set(element, from == null ? end : Property.Mix(Property.Read(element, Given(from)), end, t));
        }, null, (int?)source.Attribute("repeat") ?? 1, (bool?)source.Attribute("yoyo") ?? false, ease);
    }

    string Given(string text) => text[0] == '{' ? values[text[1..^1]] : text;

    Element Target(string path) => path.Length == 0 ? owner
        : owner.Find(path)
            ?? throw new InvalidOperationException($"{owner}: the transition \"{Name}\" moves \"{path}\", which isn't there");

    static float Number(XElement source, string name, float fallback) =>
        (string?)source.Attribute(name) is { } text ? float.Parse(text, CultureInfo.InvariantCulture) : fallback;
}
