namespace Parlour;

/// <summary>The way from the command line into the first scene.</summary>
public static class Start
{
    const string Usage = """
        Parlour, a collection of puzzles and board games.

          --data DIR   keeps all progress in this folder
          --verbose    writes more to the log
          --debug      a developer's run: shows the console and what else helps
          --edit NAME  opens a developer's screen in place of the game
        """;

    sealed class PreloadScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new InitPreload(), new HubStart()];
    }

    sealed class LobbyScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new InitLobby(), new MyMainAll(), new GameThemeEffectManager()];
    }

    sealed class EditorScene(Editor editor) : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new Opener(editor)];

        sealed class Opener(Editor editor) : SceneObject
        {
            protected override void Started() => editor.Open();
        }
    }

    /// <summary>Everything that has to stand before the first scene: what lives for the whole run, and the texts.</summary>
    public static void Prepare()
    {
        App.Scenes.Add(SceneDef.PRELOAD, () => new PreloadScene());
        App.Scenes.Add(SceneDef.LOBBY, () => new LobbyScene());
        App.Scenes.Add(new Core());
        App.Scenes.Add(new GameInit());
        App.Scenes.Add(new UIInit());
        LangueModel.inst.Init();
    }

    /// <summary>Starts the game in the run that exists.</summary>
    public static void Begin()
    {
        Prepare();
        // Breaks are paced from the start on.
        _ = AdsAll.Instance;
        App.Scenes.Load(SceneDef.PRELOAD);
    }

    /// <summary>Starts a developer's screen in place of the game.</summary>
    public static void Edit(Editor editor)
    {
        const string scene = "Editor";
        Prepare();
        LobbyModel.inst.Init4Dev();
        App.Scenes.Add(scene, () => new EditorScene(editor));
        App.Scenes.Load(scene);
    }

    /// <summary>Reads in the background, while window and store open, what the first screens need.</summary>
    public static void WarmUp()
    {
        FreeMemory.GiveBackLargeBlocks();
        Task.Run(Greeting.WarmUp);
        Pictures.WarmUp("pictures/logo#emblem", "pictures/logo#wordmark", "icon:Plus", "pictures/coin");
        Json.WarmUp();
    }

    public static int Run(string[] args)
    {
        // Only asked for: the store makes it, and tells what is wrong with it.
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var folder = Path.Combine(home, "Parlour");
        var isDeveloper = false;
        Editor? editor = null;

        for (var i = 0; i < args.Length; i++)
            switch (args[i])
            {
                case "--data" when args.ElementAtOrDefault(i + 1)?.Trim() is [_, ..] and not ['-', '-', ..]: folder = args[++i]; break;
                case "--data":
                    Log.Say("--data needs a folder, in which all progress is kept.");
                    return 2;
                // Older Macs name the process so when its icon is clicked.
                case var arg when arg.StartsWith("-psn_", StringComparison.Ordinal): break;
                case "--verbose": Log.Verbose = true; break;
                case "--debug": isDeveloper = true; break;
                case "--edit" when FindEditor(args.ElementAtOrDefault(i + 1)) is { } found: (editor, i) = (found, i + 1); break;
                default:
                    Console.WriteLine($"{Usage}\nThe developer's screens: {string.Join(", ", Rooms.Editors.Select(e => e.Name))}");
                    return args[i] is "--help" or "-h" ? 0 : 2;
            }

        var hasBegun = false;
        try
        {
            WarmUp();
            // The file and the window take the same time, and neither needs the other.
            var store = Task.Run(() => new Store(folder));
            using var host = new WindowHost("Parlour");
            using var app = new App(host, store.GetAwaiter().GetResult());
            App.Root.AddChild(new Greeting());
            host.Show();

            Core.IsDeveloperRun = isDeveloper || editor != null;
            if (editor != null)
                Edit(editor);
            else
                Begin();
            if (isDeveloper)
                App.Scenes.Add(new Debugger());
            hasBegun = true;
            host.Run(app, ShowIcon);
            return 0;
        }
        catch (NoDisplayException reason)
        {
            Log.Say(reason.Message);
            return 1;
        }
        catch (AlreadyOpenException reason)
        {
            WindowHost.Tell(reason.Message);
            return 1;
        }
        catch (Exception reason) when (!hasBegun || reason is IOException or FormatException)
        {
            Log.Error("Parlour can't start", reason);
            WindowHost.Tell(Trouble.AtStart);
            return 1;
        }
    }

    static Editor? FindEditor(string? name) => Array.Find(Rooms.Editors, editor => editor.Name == name);

    /// <summary>The first picture doesn't wait for the one in the task bar.</summary>
    static void ShowIcon()
    {
        const float sharpness = 2.56f;
        if (Pictures.Get("pictures/logo#emblem", App.Stage.Palette) is not { Vector: not null } icon)
            return;
        using var picture = SKBitmap.FromImage(Pictures.Render(icon, icon.Size, sharpness));
        App.Host.SetIcon(picture);
    }
}
