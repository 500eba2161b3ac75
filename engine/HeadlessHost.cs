using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// A host without a window. Its clock is virtual, so a minute of play takes well under a second; a picture is drawn only
/// when somebody wants to see it.
/// </summary>
public sealed class HeadlessHost : Host
{
    readonly DateTimeOffset begun;
    string? pictures;

    public HeadlessHost(DateTimeOffset? begin = null, TimeZoneInfo? zone = null)
    {
        begun = begin ?? new(2026, 5, 4, 10, 0, 0, TimeSpan.Zero);
        Zone = zone ?? TimeZoneInfo.Utc;
    }

    /// <summary>
    /// So many virtual seconds a run may take. Tests set it: who waits for something that never comes shall fail, not hang.
    /// </summary>
    public static float LongestRun { get; set; } = float.PositiveInfinity;

    public override DateTimeOffset Now => TimeZoneInfo.ConvertTime(begun.AddSeconds(App.IsRunning ? App.Time.RealNow : 0), Zone);
    public override TimeZoneInfo Zone { get; }
    public override SilentSpeaker Speaker { get; } = new();
    public override string Clipboard { get; set; } = "";
    public override string Pictures => pictures ??= Directory.CreateTempSubdirectory("parlour").FullName;
    public bool WantsText { get; private set; }
    public bool HasQuit { get; private set; }

    /// <summary>The addresses that the game wanted to open.</summary>
    public List<Uri> Opened { get; } = [];

    public override bool OpenLink(Uri address)
    {
        Opened.Add(address);
        return true;
    }

    /// <summary>What the player was told in the system's own boxes.</summary>
    public List<string> Alerts { get; } = [];

    public override void Alert(string message) => Alerts.Add(message);

    public override void WantText(SKRect? field) => WantsText = field != null;
    public override void Quit() => HasQuit = true;

    public override void WaitFor(Task work)
    {
        const int milliseconds = 20_000;
        Task.WaitAny([work], milliseconds);
    }

    public override void Dispose()
    {
        Speaker.Dispose();
        if (Directory.Exists(pictures))
            Directory.Delete(pictures, true);
    }

    /// <summary>Lets virtual seconds pass.</summary>
    public static void Run(float seconds)
    {
        if (App.Time.RealNow > LongestRun)
            throw new TimeoutException($"After {LongestRun} s somebody still waits.");
        for (var left = (int)MathF.Round(seconds / Time.Step); left > 0; left--)
            App.Current.Step();
    }

    public static void Click(SKPoint at)
    {
        App.Input.PostMove(at);
        App.Input.PostPress(at);
        App.Input.PostRelease(at);
        Run(Time.Step * 3);
    }

    /// <summary>Presses the middle of an element, as a finger would: whatever lies over it gets the touch.</summary>
    public static void Click(Element element) => Click(element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2)));

    /// <summary>Clicks the topmost element that a name or path fits, such as "LobbyFrame.btnPlay".</summary>
    public static void Click(string path) =>
        Click(Seek(App.Root, path) ?? throw new ArgumentException($"There is no \"{path}\" on the stage:\n{Tree()}"));

    static Element? Seek(Component below, string path) =>
        below.Find(path) ?? below.Children.OfType<Component>().Reverse().Where(c => c.IsShown).Select(c => Seek(c, path))
            .FirstOrDefault(found => found != null);

    /// <summary>Drags through points, with a frame at each step of about twenty units.</summary>
    public static void Drag(params SKPoint[] way)
    {
        Hold(way);
        App.Input.PostRelease(way[^1]);
        Run(Time.Step * 2);
    }

    /// <summary>Drags in the same way, and leaves the finger down at the last point.</summary>
    public static void Hold(params SKPoint[] way)
    {
        App.Input.PostPress(way[0]);
        Run(Time.Step);
        for (var i = 1; i < way.Length; i++)
        {
            var steps = Math.Max(1, (int)(SKPoint.Distance(way[i - 1], way[i]) / 20));
            for (var s = 1; s <= steps; s++)
            {
                var t = (float)s / steps;
                App.Input.PostMove(new(way[i - 1].X + (way[i].X - way[i - 1].X) * t, way[i - 1].Y + (way[i].Y - way[i - 1].Y) * t));
                Run(Time.Step);
            }
        }
    }

    public static void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        App.Input.PostKey(key, modifiers);
        Run(2 * Time.Step);
    }

    /// <summary>The stage as it looks now.</summary>
    public static SKImage Picture(float scale = 1)
    {
        using var screen = new Screen();
        screen.Resize(new((int)(Root.DesignWidth * scale), (int)(Root.DesignHeight * scale)));
        screen.Draw();
        return screen.Copy();
    }

    public static void SavePicture(string file, float scale = 1)
    {
        using var picture = Picture(scale);
        Save(picture, file);
    }

    public static void Save(SKImage picture, string file)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            Directory.CreateDirectory(folder);
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    /// <summary>What can be seen, as text: names, texts and selected pages, one element a line.</summary>
    public static string Tree()
    {
        var lines = new System.Text.StringBuilder();
        Add(App.Root, 0);
        return lines.ToString();

        void Add(Element element, int depth)
        {
            if (!element.IsShown)
                return;
            lines.Append(' ', depth * 2).Append(element);
            if (element is TextField { Text.Length: > 0 } text)
                lines.Append(" \"").Append(text.Text).Append('"');
            if (element is Component component)
            {
                foreach (var controller in component.Controllers)
                    lines.Append($" [{controller.Name}: {controller.SelectedPage}]");
                lines.AppendLine();
                foreach (var child in component.Children)
                    Add(child, depth + 1);
            }
            else
                lines.AppendLine();
        }
    }
}
