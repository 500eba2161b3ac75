namespace Parlour.Tests;

/// <summary>
/// The real game without a window, in a fresh world. Every test makes its own and disposes it; several run side by side.
/// </summary>
sealed class TestGame : IDisposable
{
    readonly App app;

    /// <param name="prepare">Presets stored values, before anything reads them.</param>
    /// <param name="begin">Starts with the first scene, as a player would; otherwise only the rooms stand.</param>
    /// <param name="now">When it is; the host's own day by default.</param>
    /// <param name="zone">Where it is; universal time by default.</param>
    public TestGame(Action<Store>? prepare = null, bool begin = false, DateTimeOffset? now = null, TimeZoneInfo? zone = null)
    {
        var store = new Store();
        prepare?.Invoke(store);
        app = new(new HeadlessHost(now, zone), store);

        Log.Written += entry =>
        {
            if (entry.Level != LogLevel.Info)
                Complaints.Add(entry.Message);
        };

        if (begin)
            Start.Begin();
        else
            Start.Prepare();
    }

    /// <summary>A player who has been here before, in the lobby.</summary>
    public static TestGame InLobby(Action<Store>? prepare = null, DateTimeOffset? now = null)
    {
        var game = new TestGame(store =>
        {
            store.Set(PrefsDef.COUT_TO_PLAY, 1);
            prepare?.Invoke(store);
        }, begin: true, now);
        HeadlessHost.Run(3);
        return game;
    }

    /// <summary>In how many of the next frames something is drawn, and how much in all.</summary>
    public static (int Frames, long Pixels) Draw(Screen screen, int frames)
    {
        var (drawn, pixels) = (0, 0L);
        for (var frame = 0; frame < frames; frame++)
            App.Current.Step(() =>
            {
                var damage = screen.Draw();
                drawn += damage.Count > 0 ? 1 : 0;
                pixels += damage.Sum(rect => (long)rect.Width * rect.Height);
            });
        return (drawn, pixels);
    }

    /// <summary>A zone with summer time. Windows has names of its own for them all.</summary>
    public static TimeZoneInfo Berlin { get; } =
        TimeZoneInfo.FindSystemTimeZoneById(OperatingSystem.IsWindows() ? "W. Europe Standard Time" : "Europe/Berlin");

    /// <summary>All that is stored at this moment, for another run to go on from.</summary>
    public static Dictionary<string, object> Stored() => Stored(App.Store);

    public static Dictionary<string, object> Stored(Store store) =>
        store.Keys.ToDictionary(key => key, key => store.Text(key, null!) ?? (object)store.Int(key));

    public static void Restore(Store store, Dictionary<string, object> values)
    {
        foreach (var (key, value) in values)
            if (value is int number)
                store.Set(key, number);
            else
                store.Set(key, (string)value);
    }

    /// <summary>The warnings and errors that the game has logged.</summary>
    public List<string> Complaints { get; } = [];

    /// <summary>What the line says that shows over everything for a moment.</summary>
    public static string Notice => NoticeLine.Text;
    public static TextField NoticeLine => ((UI.Preload.UIToast)App.Root.GetChild("Toast")!).lblText;

    public List<string> Sounds => ((SilentSpeaker)App.Host.Speaker).Played;

    /// <summary>How many of the next seconds an element stays away at most before it can be seen again.</summary>
    public static float LongestAbsence(Element element, float seconds)
    {
        var longest = 0f;
        for (var (gone, time) = (0f, 0f); time < seconds; time += Time.Step)
        {
            HeadlessHost.Run(Time.Step);
            gone = element.Alpha > 0.1f ? 0 : gone + Time.Step;
            longest = Math.Max(longest, gone);
        }
        return longest;
    }

    public void Dispose() => TestRun.End(app);
}
