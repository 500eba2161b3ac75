namespace Parlour.Benchmarks;

/// <summary>
/// A player who presses every button within reach, those first that he knows least, and tells what the longest frame after each press
/// takes.
/// </summary>
static class Presses
{
    const int Count = 400, Rounds = 3, FramesWatched = 45, Familiar = 3;

    /// <param name="Where">For which screens it holds.</param>
    /// <param name="Size">The window there.</param>
    /// <param name="Most">No frame may take more milliseconds.</param>
    /// <param name="Many">A frame of more is felt.</param>
    /// <param name="Share">So many presses of a hundred may cause one.</param>
    sealed record Bar(string Where, SKSizeI Size, double Most, double Many, double Share);

    static readonly Bar[] Sizes = [new("", new(640, 1136), 16, 4, 20), new(", dense", new(1280, 2272), 33, 12, 10)];

    /// <summary>
    /// The first round only warms up: what is compiled or read once has bars of its own. Of the others the calmest counts for each press
    /// that several have met.
    /// </summary>
    public static void Print()
    {
        // As in the game itself, large blocks of memory go back at once.
        Parlour.Start.WarmUp();
        foreach (var bar in Sizes)
        {
            Play(bar.Size);
            var took = Enumerable.Range(0, Rounds).SelectMany(_ => Play(bar.Size)).GroupBy(press => (press.Button, press.Time))
                .Where(press => press.Count() > 1).Select(press => (Longest: press.Min(round => round.Longest), press.Key.Button))
                .OrderDescending().ToList();
            var many = took.TakeWhile(press => press.Longest > bar.Many).ToList();
            foreach (var (longest, button) in many)
                Console.WriteLine($"{longest,8:0.0} ms  {button}");
            Bars.Tell($"the longest frame after a press{bar.Where}", took[0].Longest, bar.Most, "ms");
            Bars.Tell($"presses with one above {bar.Many} ms{bar.Where}", many.Count * 100.0 / took.Count, bar.Share, "%");
        }
    }

    /// <summary>Plays one round in a fresh run. Each press is told by its button, by its number there, and by its longest frame.</summary>
    static List<(string Button, int Time, double Longest)> Play(SKSizeI size)
    {
        using var app = new App(new HeadlessHost(), Bars.KnownPlayer());
        using var screen = new Screen();
        screen.Resize(size);
        Parlour.Start.Begin();
        Watch(screen, 180);

        var (random, known, took) = (new Random(1), new Dictionary<string, int>(), new List<(string, int, double)>());
        var goesBack = false;
        while (took.Count < Count)
        {
            var (name, place) = Within(App.Root, App.Scenes.Active)
                .OrderBy(button => known.GetValueOrDefault(button.Name)).ThenBy(_ => random.Next()).FirstOrDefault();
            // Where everything is familiar, nothing new comes any more.
            goesBack = !goesBack && (name == null || known.GetValueOrDefault(name) >= Familiar);
            if (goesBack || name == null)
            {
                App.Input.PostKey(Key.Escape);
                Watch(screen, FramesWatched);
                continue;
            }
            App.Input.PostMove(place);
            App.Input.PostPress(place);
            App.Input.PostRelease(place);
            took.Add((name, known[name] = known.GetValueOrDefault(name) + 1, Watch(screen, FramesWatched)));
        }
        return took;
    }

    /// <summary>The buttons that a finger reaches now. Those of one kind in one place, such as a list's rows, share their name.</summary>
    static IEnumerable<(string Name, SKPoint Place)> Within(Component below, string path)
    {
        foreach (var part in below.Children.OfType<Component>().Where(part => part is { IsShown: true, Enabled: true, Touchable: true }))
        {
            var name = $"{path}/{(part.Name.Length > 0 ? part.Name : part.GetType().Name)}";
            var place = part.LocalToGlobal(new SKPoint(part.Width / 2, part.Height / 2));
            if (part is Button && App.Root.Area.Contains(place) && IsBelow(App.Root.Hit(place), part))
                yield return (name, place);
            foreach (var button in Within(part, name))
                yield return button;
        }
    }

    static bool IsBelow(Element? element, Element above)
    {
        while (element != null && element != above)
            element = element.Parent;
        return element != null;
    }

    /// <summary>The longest of so many frames in milliseconds.</summary>
    static double Watch(Screen screen, int frames) => Enumerable.Range(0, frames).Max(_ =>
    {
        var before = WorkClock.Now;
        App.Current.Step(() => screen.Draw());
        return WorkClock.Now - before;
    });
}
