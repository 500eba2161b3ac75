using System.Diagnostics;
using System.Runtime;

namespace Parlour.Benchmarks;

/// <summary>
/// Plays through the real game once, as a player meets it, and sets what it took beside what it may take. Other
/// programs that are busy meanwhile make starts and openings longer, but not single frames.
/// </summary>
static class Bars
{
    /// Each frame of an opening is judged by the calmest of so many.
    const int Openings = 5;

    /// <summary>The screens that are measured, with what a single frame may take there.</summary>
    static readonly (string Where, SKSizeI Size, double Frame)[] Sizes =
    [
        ("", new(640, 1136), 4),
        (", on a dense display", new(1280, 2272), 12),
        (", on a 4K screen", new(3840, 2160), 40),
    ];

    /// <summary>What is pressed on the way from a board game's first screen to its board.</summary>
    static readonly Dictionary<string, string[]> WaysToTheBoard = new()
    {
        ["2048"] = ["StartContainer.PlayButton"],
        ["ludo"] = ["mainMenuPanel.btnComputer", "selectModePanel.btnNext", "computerModePanel.btnPlay"],
        ["chess"] = ["btnPlay"],
        ["domino"] = ["gameModeBtn0", "newGameStartNewGameBtn"],
        ["dice"] = ["game3"],
        ["solitaire"] = ["btnClassic"],
    };

    static Screen screen = null!;

    public static void Print()
    {
        Parlour.Start.WarmUp();
        using var app = new App(new HeadlessHost(), KnownPlayer());
        using (screen = new Screen())
        {
            Show(Sizes[0].Size);
            App.Root.AddChild(new Greeting());
            screen.Draw();
            Tell("start to the first picture", SinceStart, 180, "ms");
            Parlour.Start.Begin();
            while (!WindowManager.Opened(WindowId.LOBBY))
                Frame();
            Frame();
            Tell("start to the lobby behind it", SinceStart, 500, "ms");
            Tell("  methods compiled until then", JitInfo.GetCompiledMethodCount(), 1250, "");
            Longest(120);

            MeasureHub();
            var games = Enum.GetValues<GameName>().Where(GameManager.inst.IsPresent).ToList();
            games.ForEach(MeasurePuzzle);
            foreach (var game in Rooms.BoardGames)
                MeasureBoardGame(game);
            MeasureList();
            MeasureSizes();
            MeasureMemory(games);
        }
    }

    /// <summary>One who has been here before: no welcome, no first lesson.</summary>
    public static Store KnownPlayer()
    {
        var store = new Store();
        store.Set(PrefsDef.COUT_TO_PLAY, 1);
        store.Set("2048.json_save", "{\"s\":0}");
        store.Set("dice.json_save", "{}");
        return store;
    }

    static void MeasureHub()
    {
        foreach (var (where, size, _) in Sizes[..2])
        {
            Show(size);
            Longest(60);
            var isDense = where.Length > 0;
            Tell($"the hub drawn whole{where}", Enumerable.Range(0, 20).Min(_ =>
            {
                App.Stage.RedrawAll();
                return Frame();
            }), isDense ? 8 : 1.2, "ms");
            var tile = ((Component)App.Root.GetChild("HubMenu")!).GetChild(nameof(GameName.FLOW))!;
            Tell($"one tile of it{where}", Enumerable.Range(0, 20).Min(_ =>
            {
                tile.Invalidate();
                return Frame();
            }), isDense ? 2 : 0.2, "ms");
        }
        Show(Sizes[0].Size);
        Longest(60);
        Tell("a frame in which nothing changes", Enumerable.Range(0, 61).Select(_ => Frame()).Order().ElementAt(30), 0.1, "ms");
    }

    static void MeasurePuzzle(GameName game)
    {
        Tell($"into {game}, the first time", Enter(game), 100, "ms");
        MeasureFrames(() =>
        {
            // A stage that waits for its player would only come back.
            WindowManager.CloseAllWindow();
            LeftStages.inst.Forget();
            Enter(game);
        });
        MeasureStillness();
    }

    static void MeasureBoardGame(BoardGame game)
    {
        Tell($"into {game.Title}, the first time", Enter(game), 100, "ms");
        MeasureFrames(() => Enter(game));
        GoToTheBoard(game);
        MeasureStillness();
    }

    /// <summary>The frames in which a game's first screen comes in, once it is there.</summary>
    static void MeasureFrames(Action enter)
    {
        const int frames = 60;
        foreach (var (where, size, may) in Sizes)
        {
            Show(size);
            var calmest = Enumerable.Repeat(double.MaxValue, frames).ToArray();
            for (var i = 0; i < Openings; i++)
            {
                enter();
                for (var frame = 0; frame < frames; frame++)
                    calmest[frame] = Math.Min(calmest[frame], Frame());
            }
            Tell($"  longest frame while it opens{where}", calmest.Max(), may, "ms");
        }
        Show(Sizes[0].Size);
    }

    /// <summary>What the whole program takes of one core while the player only looks at a screen.</summary>
    static void MeasureStillness()
    {
        // Whole rounds of the hands that show the way: they rest until 4, 6 or 8 seconds are over.
        const int seconds = 24, rate = 60;
        Longest(seconds * rate);
        var before = Worked();
        Longest(seconds * rate);
        Tell("  a core's share while nobody moves", (Worked() - before).TotalSeconds / seconds * 100, 1, "%");

        // Some time in the first minutes the compiler makes anew what runs often, all at once. That takes as much as 20 seconds of rest,
        // but never again.
        static TimeSpan Worked() => Environment.CpuUsage.TotalTime - JitInfo.GetCompilationTime();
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
            Show(Sizes[0].Size);
            Frame();
        }

        Drag();
        var before = Memory;
        Drag();
        Tell("memory that a hundred sizes of the window leave", Memory - before, 5, "MB");
    }

    /// <summary>
    /// Plays every game in turn, with a press somewhere in each second: what a player uses a hundredth time must take no more memory than
    /// at the first.
    /// </summary>
    static void MeasureMemory(List<GameName> games)
    {
        const int visit = 30, rate = 60, hour = 3600;
        var (random, errors) = (new Random(1), 0);
        Log.Written += entry => errors += entry.Level == LogLevel.Error ? 1 : 0;

        void Play()
        {
            for (var second = 0; second < visit; second++)
            {
                HeadlessHost.Click(new SKPoint(random.Next((int)Root.DesignWidth), random.Next((int)Root.DesignHeight)));
                Longest(rate);
            }
        }

        void Round()
        {
            foreach (var game in games)
            {
                Enter(game);
                Play();
            }
            foreach (var game in Rooms.BoardGames)
            {
                Enter(game);
                GoToTheBoard(game);
                Play();
            }
        }

        Round();
        var before = Memory;
        Tell("memory after every game", before, 250, "MB");
        for (var end = App.Time.RealNow + hour; App.Time.RealNow < end;)
            Round();
        Tell("  more of it after an hour of play", Memory - before, 10, "MB");
        Tell("  errors meanwhile", errors, 0, "");
    }

    static double SinceStart => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;

    static double Memory
    {
        get
        {
            // The clock is virtual, but music takes its time to render.
            const double calm = 0.1;
            for (var before = TimeSpan.Zero; (Environment.CpuUsage.TotalTime - before).TotalSeconds > calm;)
            {
                before = Environment.CpuUsage.TotalTime;
                Thread.Sleep(1000);
            }

            // As the window does whenever a board game is left.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            FreeMemory.GiveBack();
            return Process.GetCurrentProcess().WorkingSet64 / 1e6;
        }
    }

    /// <summary>From the press on a stage to its first picture.</summary>
    static double Enter(GameName game)
    {
        Leave();
        var clock = Stopwatch.StartNew();
        LobbyUtils.JoinGame(1, GameMode.EASY, game);
        Frame();
        return clock.Elapsed.TotalMilliseconds;
    }

    /// <summary>From the press on a board game's tile to the first picture of its own.</summary>
    static double Enter(BoardGame game)
    {
        Leave();
        var clock = Stopwatch.StartNew();
        MyMainAll.Instance.Play(game);
        // The scene changes at the end of the first.
        Frame();
        Frame();
        return clock.Elapsed.TotalMilliseconds;
    }

    static void Leave()
    {
        if (MyMainAll._indexGame == MyMainAll._Playbrain)
            return;
        MainAll.BackMM();
        Longest(10);
    }

    static void GoToTheBoard(BoardGame game)
    {
        Longest(90);
        foreach (var button in WaysToTheBoard[game.Id])
        {
            HeadlessHost.Click(button);
            Longest(60);
        }
    }

    static void Show(SKSizeI size) => screen.Resize(size);

    static double Longest(int frames) => Enumerable.Range(0, frames).Max(_ => Frame());

    static double Frame()
    {
        var before = WorkClock.Now;
        App.Current.Step(() => screen.Draw());
        return WorkClock.Now - before;
    }

    public static void Tell(string what, double took, double may, string unit) =>
        Console.WriteLine($"{what,-50}{took,8:0.00} {unit}   of {may} {unit}{(took > may ? "   TOO MUCH" : "")}");
}
