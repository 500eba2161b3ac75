/*
 * Checks the way from the program's start to a lobby ready for play, and what may come in between:
 * the splash, the privacy panel, notices about trouble and the question for a rating. A TestGame
 * with begin: true runs the real start, while TestGame.InLobby begins after it. The order of
 * dialogs hangs on time and input, so the tests move the clock by small steps and look after each.
 * What must outlast a start is kept in the store, and two tests carry it over or start again to
 * show that.
 */
namespace Parlour.Tests;

public class StartTests
{
    [Fact]
    public void A_first_start_leads_through_the_splash_into_the_lobby()
    {
        using var game = new TestGame(begin: true);
        var finished = 0;
        HeadlessHost.Run(0.05f);
        Message.AddListener(MsgType.PRELOAD_FINISH, _ => finished++);
        Assert.True(WindowManager.Opened(WindowId.PRELOAD));

        HeadlessHost.Run(0.15f);
        // After 0.2 seconds the lobby is already open while the splash still covers it; the splash
        // is gone by 0.5.
        Assert.Equal("Lobby", App.Scenes.Active);
        Assert.True(WindowManager.Opened(WindowId.LOBBY));
        Assert.True(WindowManager.Opened(WindowId.PRELOAD));

        // It waits for nothing but the lobby.
        HeadlessHost.Run(0.3f);
        Assert.False(WindowManager.Opened(WindowId.PRELOAD));
        HeadlessHost.Run(2);
        // The long run before this would show a second PRELOAD_FINISH if one were sent.
        Assert.Equal(1, finished);

        Assert.Equal(45, App.FrameRate);
        Assert.True(CharModel.inst.isFirstAwake);
        // Players' records have it under this name.
        Assert.Equal(1, App.Store.Int("COUT_TIMETOPLAYZZZ"));
        // The clock of the test has run for 2.5 seconds in all, which makes 2 whole seconds since
        // the first start was noted.
        Assert.Equal(TimeTool.UtcSecond(), uint.Parse(App.Store.Text("FirstAwakeTime")) + 2u);
        Assert.Empty(game.Complaints);
    }

    /// <summary>An icon clicked on an older Mac adds a word of its own.</summary>
    [Theory]
    [InlineData(0, "--help")]
    [InlineData(0, "-psn_0_733381", "--help")]
    [InlineData(2, "--nonsense")]
    [InlineData(2, "--data")]
    [InlineData(2, "--data", "--verbose")]
    public void Only_unknown_words_and_missing_ones_are_an_error(int result, params string[] args) => Assert.Equal(result, Start.Run(args));

    [Theory]
    [InlineData((int)GameTheme.NIGHT, "NIGHT")]
    [InlineData(7, "NORMAL")]
    public void The_very_first_picture_has_the_players_colours(int stored, string colours)
    {
        var store = new Store();
        // The theme has to be in the store before the App is built, since the colours are needed
        // for the first picture, before any start has run. The 7 belongs to no theme and falls
        // back to NORMAL.
        store.Set(PrefsDef.GAME_THEME, stored);
        using var app = new App(new HeadlessHost(), store);
        App.Root.AddChild(new Greeting());
        using var first = SKBitmap.FromImage(HeadlessHost.Picture());
        // The same scene is drawn again with the expected palette and one pixel is compared, so
        // the test holds no colour values that would have to follow a change of the palette.
        App.Stage.Palette = Palette.All[colours];
        using var right = SKBitmap.FromImage(HeadlessHost.Picture());
        Assert.Equal(right.GetPixel(20, 900), first.GetPixel(20, 900));
    }

    [Fact]
    public void The_privacy_panel_stays_until_it_is_closed_and_comes_once()
    {
        using var game = new TestGame(begin: true);
        // Ten seconds are far more than the start takes, which shows that the panel doesn't leave
        // by itself.
        HeadlessHost.Run(10);
        var panel = Assert.IsType<Overlay<UI.Preload.UIPrivacyPanel>>(App.Root.TopWindow);
        HeadlessHost.Click(panel.Pane.btnClose);
        Assert.True(panel.IsDisposed);
        Assert.IsType<LobbyWindow>(App.Root.TopWindow);

        // A restart within the program counts as another start, so COUT_TO_PLAY becomes 2, but the
        // panel doesn't come back.
        LobbyUtils.RestartGame();
        HeadlessHost.Run(3);
        Assert.IsType<LobbyWindow>(App.Root.TopWindow);
        Assert.Equal(2, App.Store.Int(PrefsDef.COUT_TO_PLAY));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Hammering_on_the_button_of_the_privacy_panel_starts_no_game()
    {
        using var game = new TestGame(begin: true);
        HeadlessHost.Run(3);
        var button = Assert.IsType<Overlay<UI.Preload.UIPrivacyPanel>>(App.Root.TopWindow).Pane.btnClose;
        // The place is worked out before the first click, because the button is gone after it
        // while the later clicks still go to the same spot.
        var at = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
        for (var i = 0; i < 3; i++)
        {
            HeadlessHost.Click(at);
            // Clicks 0.13 seconds apart reach the lobby below once the panel has closed, and must
            // not open the game that lies there.
            HeadlessHost.Run(0.13f);
        }
        Assert.IsType<LobbyWindow>(App.Root.TopWindow);

        // A press elsewhere is meant for what lies there.
        HeadlessHost.Click("HubMenu.FLOW");
        Assert.IsNotType<LobbyWindow>(App.Root.TopWindow);
    }

    [Fact]
    public void The_privacy_panel_waits_for_the_next_start_when_the_first_one_ends_early()
    {
        // These two values are taken out of the first game before it is disposed, and are all that
        // the second one gets to know of it.
        int starts, due;
        using (new TestGame(begin: true))
        {
            // The first start ends here, before the panel has been shown, so its mark
            // IS_WELCOME_DUE is still in the store.
            HeadlessHost.Run(0.1f);
            (starts, due) = (App.Store.Int(PrefsDef.COUT_TO_PLAY), App.Store.Int(PrefsDef.IS_WELCOME_DUE));
        }

        using var game = new TestGame(store =>
        {
            store.Set(PrefsDef.COUT_TO_PLAY, starts);
            store.Set(PrefsDef.IS_WELCOME_DUE, due);
        }, begin: true);
        HeadlessHost.Run(1);
        Assert.True(PrivacyPanel.IsOpen);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.1f);
        // The mark is removed once the panel has been seen; if it stayed, the panel would come at
        // each start.
        Assert.Equal((1, false, false), (starts, PrivacyPanel.IsOpen, App.Store.Has(PrefsDef.IS_WELCOME_DUE)));
    }

    /// <summary>Both have something to say, and do so one after the other.</summary>
    [Fact]
    public void A_notice_does_not_keep_the_privacy_panel_away()
    {
        var folder = Directory.CreateTempSubdirectory("parlour").FullName;
        var store = new Store(folder);
        // The notice is there before the App is built, as if reading the settings had gone wrong.
        store.Notices.Add("The settings were damaged.");
        using (new App(new HeadlessHost(), store))
        {
            Start.Begin();
            HeadlessHost.Run(2);
            // The panel goes first and the notice is held back, not dropped: it opens within 0.1
            // seconds of the panel's closing.
            Assert.Equal((true, false), (PrivacyPanel.IsOpen, WindowManager.Opened(WindowId.CONFIRM)));
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.1f);
            Assert.Equal((false, true), (PrivacyPanel.IsOpen, WindowManager.Opened(WindowId.CONFIRM)));
        }
        Directory.Delete(folder, true);
    }

    /// <summary>A dialog ends the touch below it, which would make the move that the player still thinks about.</summary>
    [Fact]
    public void A_notice_waits_until_the_finger_is_free()
    {
        using var game = TestGame.InLobby();
        App.Input.PostPress(new(320, 500));
        App.Notices.Add("The settings were damaged.");
        // A second would be ample for the dialog, so what holds it back is the press that hasn't
        // been released.
        HeadlessHost.Run(1);
        Assert.Equal((true, false), (App.Input.IsPressed, WindowManager.Opened(WindowId.CONFIRM)));
        App.Input.PostRelease(new(320, 500));
        HeadlessHost.Run(0.1f);
        Assert.True(WindowManager.Opened(WindowId.CONFIRM));
    }

    [Fact]
    public void A_notice_is_not_closed_by_a_player_who_taps_on()
    {
        using var game = TestGame.InLobby();
        // With two notices waiting, the next may appear right under a finger that is still tapping
        // on the first.
        App.Notices.AddRange(["first", "second"]);
        HeadlessHost.Run(1);
        var button = ((UI.Common.UIConfirmWindow)WindowManager.Get(WindowId.CONFIRM)!.ContentPane!).btnConfirm;
        var place = button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2));
        // A press held for 0.4 seconds and a click 0.1 seconds after its release still leave a
        // notice open. After a rest of 0.5 seconds the same click leaves none.
        App.Input.PostPress(place);
        HeadlessHost.Run(0.4f);
        App.Input.PostRelease(place);
        HeadlessHost.Run(0.1f);
        HeadlessHost.Click(place);
        Assert.True(WindowManager.Opened(WindowId.CONFIRM));
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(place);
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }

    [Fact]
    public void The_back_key_closes_the_privacy_panel_and_nothing_behind_it()
    {
        using var game = new TestGame(begin: true);
        HeadlessHost.Run(3);
        var wereOnTop = new List<bool>();
        // The back key sends its message even while the panel closes. A listener therefore has to
        // look at isTopWindow to know whether the key was meant for it: false at the first press,
        // true at the second.
        Message.AddListener(MsgType.BACK_MENU_CLICK, _ => wereOnTop.Add(WindowManager.Get(WindowId.LOBBY)!.isTopWindow));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal([false, true], wereOnTop);
    }

    /// <summary>
    /// The start itself adds one to the stored number. So the 5th and the 30th start set _isRate
    /// back to 0, while the 25th and the 31st leave it at 1.
    /// </summary>
    [Theory]
    [InlineData(4, 0)]
    [InlineData(24, 1)]
    [InlineData(29, 0)]
    [InlineData(30, 1)]
    public void Some_starts_let_the_question_for_a_rating_come_again(int starts, int isRated)
    {
        using var game = new TestGame(store =>
        {
            store.Set(PrefsDef.COUT_TO_PLAY, starts);
            store.Set("_isRate", 1);
        }, begin: true);
        HeadlessHost.Run(0.1f);
        Assert.Equal(isRated, App.Store.Int("_isRate"));
    }

    [Fact]
    public void Without_the_lobbys_files_the_player_is_told_and_the_program_ends()
    {
        using var game = TestGame.InLobby();
        var host = (HeadlessHost)App.Host;
        // With the window no longer registered, GoToLobby can't open it. There is nowhere else to
        // go, so one alert is shown and the host quits.
        WindowManager.Remove(WindowId.LOBBY);
        LobbyUtils.GoToLobby();
        Assert.Equal((Trouble.Text, true), (host.Alerts.Single(), host.HasQuit));
    }

    /// <summary>The game goes on without them, but not as it should.</summary>
    [Theory]
    [InlineData("language")]
    [InlineData("levels")]
    [InlineData("missions")]
    public void A_damaged_table_is_told_to_the_player_once(string table)
    {
        using var game = TestGame.InLobby();
        // The same damage is met twice, yet one notice may stand in the list. No time passes here,
        // so no dialog takes the notice out before it is checked.
        for (var i = 0; i < 2; i++)
            switch (table)
            {
                case "language":
                    // There are no texts for this language, while the other two cases pass JSON
                    // that ends after its first brace.
                    LangueModel.inst.langueCode = "xx";
                    LangueModel.inst.Init();
                    break;
                case "levels": CharModel.inst.InitLevelData("{"); break;
                default: MissionManager.inst.Begin("{"); break;
            }
        Assert.Contains("install Parlour again", Assert.Single(App.Notices));
    }

    /// <summary>These are asked for in every frame, or whenever a game opens.</summary>
    [Theory]
    [InlineData("texts")]
    [InlineData("picture")]
    [InlineData("layout")]
    public void What_the_game_does_without_is_missed_in_one_notice(string what)
    {
        using var game = TestGame.InLobby();
        var folder = Directory.CreateTempSubdirectory("parlour").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "Ui", "Torn"));
        // The file breaks off in the middle of a tag, so it is found but can't be read as XML.
        File.WriteAllText(Path.Combine(folder, "Ui", "Torn", "all.xml"), "<all><component name=\"Whole\"/><compon");
        Resources.MoreFolders.Add(folder);

        for (var i = 0; i < 2; i++)
        {
            switch (what)
            {
                case "texts": _ = new TextTable("nothing"); break;
                case "picture": Pictures.Get("pictures/nothing", App.Stage.Palette); break;
                // The package is removed first, so that the second round really loads the layout
                // again.
                default: Package.Remove("Torn"); Package.Add("Ui/Torn"); break;
            }
            Assert.Equal(i == 0 ? 1 : 0, App.Notices.Count);
            // The list is emptied between the rounds. The second round still adds nothing, so what
            // was told has to be remembered elsewhere than in the list.
            App.Notices.Clear();
        }
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Two_notices_come_one_after_the_other()
    {
        using var game = TestGame.InLobby();
        App.Notices.AddRange(["first", "second"]);
        foreach (var notice in new[] { "first", "second" })
        {
            // A notice opens after the one before it has been closed, within 0.1 seconds; the run
            // after the loop shows that no third one follows.
            HeadlessHost.Run(0.1f);
            Assert.Equal(notice, ((UI.Common.UIConfirmWindow)WindowManager.Get(WindowId.CONFIRM)!.ContentPane!).txtContent.Text);
            WindowManager.Close(WindowId.CONFIRM);
        }
        HeadlessHost.Run(0.1f);
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));
    }

    [Fact]
    public void What_went_wrong_is_said_as_soon_as_the_lobby_stands_and_from_then_on_at_once()
    {
        using var game = new TestGame(store => store.Notices.Add("The settings were damaged."), begin: true);
        HeadlessHost.Run(0.1f);
        // The notice from the store has to wait here, as the lobby isn't ready yet.
        Assert.False(WindowManager.Opened(WindowId.CONFIRM));

        HeadlessHost.Run(2);
        Assert.Equal("The settings were damaged.",
            ((UI.Common.UIConfirmWindow)WindowManager.Get(WindowId.CONFIRM)!.ContentPane!).txtContent.Text);
        WindowManager.Close(WindowId.CONFIRM);
        App.Notices.Add("The disk is full.");
        HeadlessHost.Run(0.1f);
        Assert.True(WindowManager.Opened(WindowId.CONFIRM));
        // A notice leaves the list when its dialog opens, not when the player closes it.
        Assert.Empty(App.Notices);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Pausing_and_going_on_are_told()
    {
        using var game = new TestGame();
        var told = new List<object?>();
        Message.AddListener(MsgType.APPLICATION_PAUSE, told.Add);
        App.Current.Pause(true);
        App.Current.Pause(false);
        Assert.Equal([true, false], told);
    }

    [Fact]
    public void Markup_breaks_lines_and_pictures_come_from_sheets()
    {
        using var game = new TestGame();
        // Square brackets become angle brackets, and the closing [/br] vanishes, for a line break
        // has no end.
        Assert.Equal("Flow<br>is now open!", App.Stage.Markup.Parse("Flow[br]is now open![/br]"));

        // The part before the # names the sheet and the part after it the picture in it.
        var loader = new Loader { Url = "pictures/logo#emblem" };
        Assert.False(loader.HasFailed);
        Assert.Empty(game.Complaints);
        loader.Url = "pictures/logo#nothing";
        Assert.True(loader.HasFailed);
        game.Complaints.Clear();
        loader.Url = "a#b#c";
        // An address with two # signs brings a complaint but doesn't set HasFailed, unlike a
        // picture that the sheet doesn't have.
        Assert.False(loader.HasFailed);
        Assert.Single(game.Complaints);
    }
}
