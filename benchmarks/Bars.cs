using System.Diagnostics;

namespace Parlour.Benchmarks;

/// <summary>
/// Plays through the real game once, as a player meets it, and sets what it took beside what it may take. Other
/// programs that are busy meanwhile make the times longer.
/// </summary>
static class Bars
{
    /// Frames are judged by the calmest of so many.
    const int Openings = 3;

    static Screen screen = null!;

    public static void Print()
    {
        Parlour.Start.WarmUp();
        var store = new Store();
        // A player who has been here before: no welcome, no first lesson.
        store.Set("COUT_TIMETOPLAYZZZ", 1);
        using var app = new App(new HeadlessHost(), store);
        using (screen = new Screen())
        {
            Show(1);
            App.Root.AddChild(new Greeting());
            screen.Draw();
            Tell("start to the first picture", SinceStart, 180, "ms");
            Parlour.Start.Begin();
            while (!WindowManager.Opened(WindowId.LOBBY))
                Frame();
            Frame();
            Tell("start to the lobby behind it", SinceStart, 500, "ms");
            Dearest(120);

            MeasureHub();
            var games = Enum.GetValues<GameName>().Where(GameManager.inst.IsPresent).ToList();
            games.ForEach(MeasureOpening);
            MeasureList();
            MeasureSizes();
            MeasureMemory(games);
        }
    }

    static void MeasureHub()
    {
        foreach (var density in (int[])[1, 2])
        {
            Show(density);
            Dearest(60);
            var where = density == 1 ? "" : ", on a dense display";
            Tell($"the hub drawn whole{where}", Enumerable.Range(0, 20).Min(_ =>
            {
                App.Stage.RedrawAll();
                return Frame();
            }), density == 1 ? 2 : 8, "ms");
            var tile = ((Component)App.Root.GetChild("HubMenu")!).GetChild(nameof(GameName.FLOW))!;
            Tell($"one tile of it{where}", Enumerable.Range(0, 20).Min(_ =>
            {
                tile.Invalidate();
                return Frame();
            }), density == 1 ? 0.5 : 2, "ms");
        }
        Show(1);
        Dearest(60);
        Tell("a frame in which nothing changes", Enumerable.Range(0, 61).Select(_ => Frame()).Order().ElementAt(30), 0.1, "ms");
    }

    static void MeasureOpening(GameName game)
    {
        Tell($"into {game}, the first time", Enter(game), 100, "ms");
        foreach (var density in (int[])[1, 2])
        {
            Show(density);
            var dearest = Enumerable.Range(0, Openings).Min(_ =>
            {
                Enter(game);
                return Dearest(60);
            });
            Tell($"  dearest frame while it opens{(density == 1 ? "" : ", on a dense display")}", dearest, density == 1 ? 4 : 12, "ms");
        }
        Show(1);
    }

    static void MeasureList()
    {
        const int rows = 2000;
        var list = new ListView();
        for (var i = 0; i < rows; i++)
            list.AddChild(new Graph());
        App.Root.AddChild(list);
        Frame();
        var clock = Stopwatch.StartNew();
        list.Dispose();
        Tell($"the end of a list of {rows} rows", clock.Elapsed.TotalMilliseconds, 16, "ms");
    }

    /// <summary>An edge of the window that is dragged brings a new size in every frame.</summary>
    static void MeasureSizes()
    {
        void Drag()
        {
            for (var i = 0; i < 100; i++)
            {
                screen.Resize(new(640 + i * 3, 1136 + i * 5));
                Frame();
            }
            Show(1);
            Frame();
        }

        Drag();
        var before = Memory;
        Drag();
        Tell("memory that a hundred sizes of the window leave", Memory - before, 5, "MB");
    }

    static void MeasureMemory(List<GameName> games)
    {
        void Rounds()
        {
            for (var i = 0; i < 100; i++)
                games.ForEach(game => Enter(game));
        }

        Tell("memory after all puzzles", Memory, 250, "MB");
        Rounds();
        var before = Memory;
        Rounds();
        Tell("  more of it after another hundred rounds", Memory - before, 5, "MB");
    }

    static double SinceStart => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;

    static double Memory
    {
        get
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            GC.Collect();
            return Process.GetCurrentProcess().WorkingSet64 / 1e6;
        }
    }

    /// <summary>From the press on a stage to its first picture.</summary>
    static double Enter(GameName game)
    {
        var clock = Stopwatch.StartNew();
        LobbyUtils.JoinGame(1, GameMode.EASY, game);
        Frame();
        return clock.Elapsed.TotalMilliseconds;
    }

    static void Show(int density) => screen.Resize(new((int)Root.DesignWidth * density, (int)Root.DesignHeight * density));

    static double Dearest(int frames) => Enumerable.Range(0, frames).Max(_ => Frame());

    static double Frame()
    {
        var clock = Stopwatch.StartNew();
        App.Current.Step(() => screen.Draw());
        return clock.Elapsed.TotalMilliseconds;
    }

    static void Tell(string what, double took, double may, string unit) =>
        Console.WriteLine($"{what,-50}{took,8:0.00} {unit}   of {may} {unit}{(took > may ? "   TOO MUCH" : "")}");
}
