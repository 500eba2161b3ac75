/*
 * Checks the way from the hub into a board game and back: MyMainAll takes the stage for the game,
 * and MainAll.BackMM gives it back. Some tests use a small game built by Game, whose scene is
 * Table and whose actions write into told; others enter the real games. The outcome is read from
 * the active scene, the index of the game and whether windows are shown. Scenes change while
 * frames run, so a test lets the host run before it looks, or leaves that out on purpose to make
 * two changes meet.
 */
namespace Parlour.Tests.Hub;

public class BoardGameTests
{
    sealed class Table : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new Match()];
    }

    sealed class Match : SceneObject, IMatch
    {
        /// <summary>
        /// Stays false, so the game is left in the middle of a match.
        /// </summary>
        public bool IsMatchOver => false;
    }

    /// <summary>Its layout is missing or damaged.</summary>
    sealed class BrokenScreen : BoardScreen<Component>
    {
        protected override string Package => "Board";
        protected override Palette Table => Tables.Get(Tables.Baize);
        /// <summary>
        /// Fails while the screen is made, not in the game's Start as with Game(fails: true), so
        /// the way home is tested from a second place.
        /// </summary>
        protected override Component Make() => throw new FormatException("no such part");
        protected override void GoBack() { }
    }

    sealed class BrokenTable : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new BrokenScreen()];
    }

    /// <summary>
    /// The test runner makes a new instance for each test, so the list begins empty and holds the
    /// order of the calls.
    /// </summary>
    readonly List<string> told = [];

    /// <summary>
    /// Start, save and leave are handed over in this order. With fails, start throws after its
    /// scene has been asked for, and leave throws after it has noted its call; save doesn't fail.
    /// </summary>
    BoardGame Game(bool fails = false) => new("ludo", "Ludo", MyMainAll._PlayLudo, () =>
    {
        App.Scenes.Add("Table", () => new Table());
        App.Scenes.Load("Table");
        if (fails)
            throw new InvalidOperationException("no pieces");
    }, () => told.Add("save"), () =>
    {
        told.Add("leave");
        if (fails)
            throw new InvalidOperationException("no end");
    });

    [Fact]
    public void A_board_game_has_the_stage_for_itself_and_is_saved_before_it_is_left()
    {
        using var game = new TestGame();
        App.Scenes.Add(SceneDef.LOBBY, () => new Table());
        // An unusual rate, so the check at the end can tell a restored value from a default.
        App.FrameRate = 45;
        var lobby = new Window { ContentPane = new() };
        lobby.Show();
        MyMainAll.Instance.Play(Game());
        HeadlessHost.Run(0.1f);
        Assert.Equal(("Table", MyMainAll._PlayLudo, false), (App.Scenes.Active, MyMainAll._indexGame, lobby.IsShown));

        (App.Time.Scale, App.FrameRate) = (0, 60);
        App.Current.Pause(true);
        App.Current.Pause(false);
        // Going into the background saves, and coming back doesn't save a second time.
        Assert.Equal(["save"], told);
        MainAll.BackMM();
        HeadlessHost.Run(0.1f);
        // Leaving saves once more, and before the end: the other way round, the game could be gone
        // when it is to be saved.
        Assert.Equal(["save", "save", "leave"], told);
        Assert.Equal((SceneDef.LOBBY, MyMainAll._Playbrain, true), (App.Scenes.Active, MyMainAll._indexGame, lobby.IsShown));
        // The game left a scale of 0 and a rate of 60 behind; neither may reach the hub.
        Assert.Equal((1, 45), (App.Time.Scale, App.FrameRate));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_board_game_that_fails_still_lets_the_player_home()
    {
        using var game = new TestGame();
        App.Scenes.Add(SceneDef.LOBBY, () => new Table());
        MyMainAll.Instance.Play(Game(fails: true));
        HeadlessHost.Run(0.1f);
        Assert.Equal((SceneDef.LOBBY, MyMainAll._Playbrain, true), (App.Scenes.Active, MyMainAll._indexGame, App.Root.ShowsWindows));
        // One complaint is for the start and one for the leaving, so the second failure doesn't
        // stop the return either.
        Assert.Equal(2, game.Complaints.Count);
    }

    [Fact]
    public void A_screen_that_cant_be_made_leads_home_with_a_word()
    {
        using var game = Hub.Start();
        // Marks a stage as left unfinished; the check below shows that the failed start hasn't
        // cleared the mark.
        LobbyModel.inst.SetLastPlayComplete(false);
        // Replaces the start alone; save and leave stay those of Game.
        MyMainAll.Instance.Play(Game() with
        {
            Start = () =>
            {
                App.Scenes.Add("Table", () => new BrokenTable());
                App.Scenes.Load("Table");
            },
        });
        HeadlessHost.Run(1);
        Assert.Equal((SceneDef.LOBBY, MyMainAll._Playbrain, true), (App.Scenes.Active, MyMainAll._indexGame, App.Root.ShowsWindows));
        Assert.Contains("missing or damaged", HeadlessHost.Tree());
        // Nothing was begun, so the next start still asks for the stage that was left.
        Assert.False(LobbyModel.inst.IsLastPlayComplete());
        Assert.Single(game.Complaints);
        // The message is a window of its own, and Escape has to be enough to put it away.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.DoesNotContain("missing or damaged", HeadlessHost.Tree());
    }

    [Fact]
    public void A_second_way_leads_to_the_domino_table_and_home_again()
    {
        using var game = Hub.Start();
        MyMainAll.Instance.PlayLine();
        HeadlessHost.Run(1);
        // The index is that of PlayLine, though the table shown is the domino, so the way in is
        // told apart by index and not by scene.
        Assert.Equal((MyMainAll._PlayLine98, false), (MyMainAll._indexGame, App.Root.ShowsWindows));
        Assert.Contains("Domino", HeadlessHost.Tree());
        MainAll.BackMM();
        HeadlessHost.Run(1);
        Assert.Equal((SceneDef.LOBBY, MyMainAll._Playbrain), (App.Scenes.Active, MyMainAll._indexGame));
        Assert.Empty(game.Complaints);
    }

    /// <summary>The windows stayed hidden, and nothing could be pressed any more.</summary>
    [Fact]
    public void A_board_game_whose_scene_is_overtaken_by_the_hubs_leaves_the_way_free()
    {
        using var game = Hub.Start();
        MyMainAll.Instance.Play2048();
        // No frame runs between the two calls, so the hub's scene is asked for while the game's is
        // still on its way.
        App.Scenes.Load(SceneDef.LOBBY);
        HeadlessHost.Run(1);
        Assert.Equal((SceneDef.LOBBY, MyMainAll._Playbrain, true), (App.Scenes.Active, MyMainAll._indexGame, App.Root.ShowsWindows));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_stage_begun_while_the_hub_comes_back_lies_on_top()
    {
        using var game = Hub.Start();
        MyMainAll.Instance.Play2048();
        HeadlessHost.Run(1);
        MainAll.BackMM();
        // Comes before any frame after BackMM, while the hub is still returning. The windows that
        // come back must not cover the stage.
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.BLOCK);
        HeadlessHost.Run(1);
        Assert.NotNull(GamePlayMonitor.PlayWindow);
        Assert.Equal(GamePlayMonitor.PlayWindow, App.Root.TopWindow);
        LobbyUtils.BackToLobby();
        HeadlessHost.Run(1);
        Assert.IsType<LobbyWindow>(App.Root.TopWindow);
    }

    [Fact]
    public void What_lies_over_a_board_game_has_the_keys_for_itself()
    {
        using var game = Hub.Start();
        HeadlessHost.Click("HubMenu.2048");
        HeadlessHost.Run(5);

        // The first one closes the game's welcome.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        MyRate.GetInstance().ShowNow();
        HeadlessHost.Run(0.5f);
        Assert.IsType<UI.Hub.UIRatePrompt>(App.Root.TopWindow?.ContentPane);
        // Closes the prompt alone, which the unchanged index shows; the same key a moment later
        // leaves the game.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal((null, MyMainAll._Play2048), (App.Root.TopWindow, MyMainAll._indexGame));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal(MyMainAll._Playbrain, MyMainAll._indexGame);
    }

    /// <summary>Enter still means what everybody sees: the puzzle to go on with.</summary>
    [Theory]
    [InlineData(true, Key.Right, "chess")]
    [InlineData(false, Key.Right, "ONE_LINE_CURVE")]
    [InlineData(true, Key.Enter, null)]
    public void Whoever_comes_home_by_keys_goes_on_from_the_game_that_he_has_left(bool byKeys, Key key, string? expected)
    {
        using var game = TestGame.InLobby();
        var tile = ((UI.Hub.UIHubMenu)App.Root.Find("HubMenu")!).GetChild("chess")!;
        // Both ways enter the same game; the difference is whether the hub has reason to go on by
        // keys afterwards.
        if (byKeys)
        {
            App.Stage.Focus = tile;
            HeadlessHost.Press(Key.Enter);
        }
        else
            HeadlessHost.Click(tile);
        HeadlessHost.Run(2);
        Assert.Equal(MyMainAll._PlayChess, MyMainAll._indexGame);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(2);
        HeadlessHost.Press(key);
        // After keys, the first arrow lands on the game just left; after a pointer, it starts at
        // the puzzle. Enter sets no focus but opens the puzzle, which the last check sees.
        Assert.Equal(expected, App.Stage.Focus?.Name);
        HeadlessHost.Run(1);
        Assert.Equal(key == Key.Enter, GamePlayMonitor.PlayWindow != null);
    }

    [Fact]
    public void Ten_rounds_through_lobby_and_board_games_leave_one_hub_the_right_coins_and_silence()
    {
        using var game = Hub.Start();
        // Taken before the first round and compared at the end, so a part that one of the visits
        // leaves behind shows up.
        var elements = Count(App.Root);
        for (var round = 0; round < 10; round++)
        {
            foreach (var board in Rooms.BoardGames)
            {
                HeadlessHost.Click($"HubMenu.{board.Id}");
                HeadlessHost.Run(2);
                Assert.Equal((board.Index, false), (MyMainAll._indexGame, App.Root.ShowsWindows));
                MainAll.BackMM();
                HeadlessHost.Run(2);
                // A sound that goes on after its game was left would be counted here.
                Assert.Equal(0, ((SilentSpeaker)App.Host.Speaker).Playing);
            }
            // Ten rounds of 5 make the 50 that the hub's label has to show at the end.
            CharModel.inst.AddGold(5);
        }

        HeadlessHost.Run(1);
        // The hub's scene comes back after each game and must not bring a second MyMainAll with
        // it.
        Assert.Single(App.Scenes.Objects.OfType<MyMainAll>());
        Assert.Equal("50", ((UI.Hub.UIHubMenu)App.Root.GetChild("HubMenu")!).frmCoin.lblCoin.Text);
        Assert.Equal((1, SceneDef.LOBBY), (App.Time.Scale, App.Scenes.Active));
        Assert.Equal(elements, Count(App.Root));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Counts each child and what lies within it: two children, one of them with a child of its
    /// own, make 3.
    /// </summary>
    static int Count(Component around) => around.Children.Sum(child => 1 + (child is Component inner ? Count(inner) : 0));
}
