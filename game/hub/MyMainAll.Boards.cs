namespace Parlour;

/// <summary>The way into the board and card games, and home again.</summary>
public sealed partial class MyMainAll
{
    public const int _Playbrain = 1, _Play2048 = 2, _PlayLine98 = 3, _PlaySolute = 8, _PlayDomino = 16, _PlayChess = 18, _PlayLudo = 19,
        _PlayKestro = 20;

    sealed class Running
    {
        public BoardGame? Game;
        public int FrameRate;
        public string Language = "";
    }

    /// <summary>The number of the running game; <see cref="_Playbrain"/> while the puzzle side runs.</summary>
    public static int _indexGame => App.One<Running>().Game?.Index ?? _Playbrain;

    public void PlayChess() => Play(_PlayChess);
    public void PlayKestro() => Play(_PlayKestro);
    public void PlayLudo() => Play(_PlayLudo);
    public void PlayDomino() => Play(_PlayDomino);
    public void PlaySolite() => Play(_PlaySolute);
    public void Play2048() => Play(_Play2048);

    /// <summary>Leads to the domino table as well, under a number of its own.</summary>
    public void PlayLine() => Play(_PlayDomino, _PlayLine98);

    /// <summary>Starts a board game. It has the stage for itself until <see cref="BackToMenuFromMyGame"/>.</summary>
    public void Play(BoardGame game)
    {
        Sound.Instance.PlaySoundFX(Sound.Click);
        MyAds.GetInstance().HideAll();
        MyAds.GetInstance().HasPlayed(game.Id);
        LogStart(game.Index);
        var running = App.One<Running>();
        (running.Game, running.FrameRate, running.Language) = (game, App.FrameRate, App.Stage.Language);
        Start(HandOver());
        if (!App.Guard(game.Start))
            GiveUp();
    }

    /// <summary>Leads home from a board game. Whatever it does wrong at its end, the player gets to the hub.</summary>
    public void BackToMenuFromMyGame()
    {
        var running = App.One<Running>();
        if (running.Game is { } game)
        {
            App.Guard(game.SaveNow);
            App.Guard(game.Leave);
            App.Host.GiveBackMemory();
            App.Time.Scale = 1;
            (App.FrameRate, App.Stage.Language) = (running.FrameRate, running.Language);
        }

        running.Game = null;
        Instance = null;
        App.Root.ShowsWindows = true;
        App.Scenes.Load(SceneDef.LOBBY);
        Sound.Instance.PlaySoundFX(Sound.Click);
        Destroy();
    }

    protected override void Started() => Start(PrepareTables());

    /// <summary>So that no board game stops the picture as it opens. The window may have got another size meanwhile.</summary>
    static IEnumerable<Wait> PrepareTables()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            Surfaces.PrepareTables();
        }
    }

    /// <summary>
    /// A game whose screen couldn't be made has left an empty stage, without a way out. So has one whose scene was overtaken by the hub's,
    /// as by two presses in one frame.
    /// </summary>
    protected override void Frame()
    {
        if (_indexGame == _Playbrain)
            return;
        if (App.Scenes.Active != SceneDef.LOBBY)
        {
            if (!App.Scenes.Objects.Any(o => o is IMatch && !o.IsDestroyed))
                GiveUp();
        }
        else if (!App.Root.ShowsWindows)
            BackToMenuFromMyGame();
    }

    void GiveUp()
    {
        Trouble.Note();
        BackToMenuFromMyGame();
    }

    protected override void Paused(bool paused)
    {
        if (paused)
            App.One<Running>().Game?.SaveNow();
    }

    /// <summary>A program without focus was paused long ago, but a computer player or a clock has gone on since.</summary>
    protected override void Quitting() => App.One<Running>().Game?.SaveNow();

    void Play(int index, int? number = null)
    {
        if (Array.Find(Rooms.BoardGames, g => g.Index == index) is { } game)
            Play(game with { Index = number ?? index });
        else
            Log.Warning($"There is no board game {index}.");
    }

    /// <summary>Leaves the stage to the game that has been started.</summary>
    static IEnumerable<Wait> HandOver()
    {
        // Its scene comes at the frame's end; hidden sooner, the windows would leave an empty picture.
        yield return Wait.EndOfFrame;
        App.Root.ShowsWindows = _indexGame == _Playbrain;
        // The hub, and this with it, ends first where there is no screen. Whoever plays has left the last puzzle for something else.
        yield return Wait.NextFrame;
        LobbyModel.inst.SetLastPlayComplete(true);
    }

    static void LogStart(int game)
    {
        switch (game)
        {
            case _PlayChess: Analytics.LogEvent("Game", "PlayChess", "Click"); break;
            case _PlayKestro: Analytics.LogEvent("Game", "Kestro", "Click"); break;
            case _PlaySolute: Analytics.LogEvent("Game", "PlaySolite", "Click"); break;
            case _Play2048: Analytics.LogEvent("EnterGame", "Game", "Play2048"); break;
            case _PlayLine98: Analytics.LogEvent("EnterGame", "Game", "PlayLine98"); break;
        }
    }
}
