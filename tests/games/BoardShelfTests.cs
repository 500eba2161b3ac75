/*
 * Plays a tiny board game in a headless host and checks what surrounds it: pop-ups, focus, second
 * presses, page keys, breaks, saving and sound. Most tests build a TestGame, which must exist
 * before Enter starts the game and hands back its screen. Input goes through HeadlessHost,
 * HeadlessHost.Run lets time pass, and the screen writes what has reached it into Told, which the
 * asserts read. Some theories put the real board games through the same host, and the last tests
 * need little more than the app or the sound classes.
 */
using Parlour.UI.Board;

namespace Parlour.Tests;

/// <summary>What every board game stands on, tried with the smallest one that there can be: a table with a button.</summary>
public sealed class BoardShelfTests
{
    const string Scene = "ButtonGame";

    /// <summary>
    /// Counts the calls of the save action below. It is static like the game that holds that
    /// action, so it outlives a test and Enter has to set it back to 0.
    /// </summary>
    static int saves;

    /// <summary>
    /// It goes by ludo's id and index. Starting it adds the scene anew, because scenes belong to
    /// the running app and the tests don't share one.
    /// </summary>
    static readonly BoardGame Game = new("ludo", "Button", MyMainAll._PlayLudo, () =>
    {
        App.Scenes.Add(Scene, () => new ButtonScene());
        App.Scenes.Load(Scene);
    }, () => saves++, () => { });

    sealed class ButtonScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new ButtonScreen()];
    }

    sealed class ButtonScreen : BoardScreen<UICover>
    {
        public UIBtnPlain Button = null!;
        public UIDialog Question = null!;
        public readonly List<string> Told = [];
        public bool IsOver;

        public override bool IsMatchOver => IsOver;
        protected override string Package => "Board";
        protected override Palette Table => Tables.Get(Tables.Slate);

        /// <summary>
        /// The controller's two pages give the double click test something to turn without a
        /// pop-up.
        /// </summary>
        protected override UICover Make()
        {
            var cover = UICover.CreateInstance();
            cover.AddController(new(cover, "screen", ["first", "second"]));
            return cover;
        }

        protected override void Created()
        {
            base.Created();
            Button = ui.AddChild(UIBtnPlain.CreateInstance());
            Button.MoveTo(100, 300);
            Button.Title = "New game";
            Question = ui.AddChild(UIDialog.CreateInstance());
            Question.Visible = false;
            // The act comes first and the asking second: one press writes "sure?", and a second
            // one that counts as an answer writes "new".
            AskTwice(Button, () => Told.Add("new"), () => Told.Add("sure?"));
        }

        public PopUps Questions => PopUps;

        public void Ask() => PopUps.Open(Question);
        public void Answer() => PopUps.Close();

        /// <summary>
        /// Shows whether a key has come through to the table. While a pop-up is open, Left must
        /// leave no entry in Told.
        /// </summary>
        protected override void OnKeys()
        {
            if (App.Input.WentDown(Key.Left))
                Told.Add("left");
        }

        /// <summary>
        /// Notes the wish to leave instead of leaving, so the screen is still there to be read
        /// after Escape.
        /// </summary>
        protected override void GoBack() => Told.Add("back");
    }

    /// <summary>
    /// Needs a TestGame in being. It lets 0.3 seconds pass for the scene to come up, and Single
    /// fails if there is no screen or more than one.
    /// </summary>
    static ButtonScreen Enter()
    {
        saves = 0;
        MyMainAll.Instance.Play(Game);
        HeadlessHost.Run(0.3f);
        return App.Scenes.Objects.OfType<ButtonScreen>().Single();
    }

    /// <summary>
    /// Told tells the layers apart. Under the open question Left and the click leave no trace, and
    /// Escape closes the question without reaching GoBack, so one "left" is all there is. With the
    /// question gone, the same inputs reach the table again, and the last Escape writes "back".
    /// </summary>
    [Fact]
    public void Keys_and_touches_belong_to_what_lies_on_top()
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        HeadlessHost.Press(Key.Left);
        screen.Ask();
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Click(screen.Button.LocalToGlobal(new SKPoint(20, 20)));
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(["left"], screen.Told);

        // The pop-up still shrinks, but it is out of the way.
        HeadlessHost.Press(Key.Left);
        HeadlessHost.Click(screen.Button);
        // A double click doesn't answer the question that it has brought up.
        HeadlessHost.Click(screen.Button);
        Assert.Equal("sure?", screen.Told[^1]);
        // Half a second parts this click from the double click, so it counts as the answer and
        // writes "new".
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(screen.Button);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(["left", "left", "sure?", "new", "back"], screen.Told);
        Assert.Equal("New game", screen.Button.Title);
        Assert.DoesNotContain("Sound/button_click", game.Sounds);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Many systems let a double click take half a second. Whoever means it isn't held up for longer, and elsewhere not at all.
    /// </summary>
    [Theory]
    [InlineData(0.45f, 0, "sure?")]
    [InlineData(0.45f, 20, "sure?")]
    [InlineData(0.55f, 0, "new")]
    [InlineData(0.35f, 60, "new")]
    public void A_slow_double_click_does_not_answer_the_question_that_it_has_brought_up(float later, float aside, string told)
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        var at = screen.Button.LocalToGlobal(new SKPoint(20, 20));
        var begun = App.Time.RealNow;
        HeadlessHost.Click(at);
        // The time is counted from before the first click, so whatever that click itself took
        // comes off the wait. If it took 0.05 seconds, a case of 0.45 would run 0.4 more.
        HeadlessHost.Run(later - (float)(App.Time.RealNow - begun));
        // A small shift still belongs to the double click: 20 aside after 0.45 seconds answers
        // nothing. At 60 aside it is a press of its own, and even 0.35 seconds are enough.
        HeadlessHost.Click(at + new SKPoint(aside, 0));
        Assert.Equal(told, screen.Told[^1]);
    }

    /// <summary>
    /// Rounds one, two and four pause and resume the app before the click. In round two the
    /// question has already been asked, yet the click after the return must not answer it. Round
    /// three comes without a pause and does answer. Round four shows that asking then begins again.
    /// </summary>
    [Fact]
    public void The_click_that_brings_the_window_back_asks_but_does_not_answer()
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        foreach (var told in new[] { "sure?", "sure?", "new", "sure?" })
        {
            if (told != "new")
            {
                App.Current.Pause(true);
                App.Current.Pause(false);
            }
            HeadlessHost.Click(screen.Button);
            // This is longer than a double click may take, so what round two holds back is due to
            // the pause and not to the click before.
            HeadlessHost.Run(0.6f);
            Assert.Equal(told, screen.Told[^1]);
        }
    }

    /// <summary>
    /// The second Enter follows at once and is dropped. After 0.3 seconds the third one answers,
    /// which is sooner than a click at the same place may.
    /// </summary>
    [Fact]
    public void Enter_pressed_twice_at_once_does_not_answer_it_either()
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        // Enter presses what has the focus, so the button must have it first.
        App.Stage.Focus = screen.Button;
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.3f);
        Assert.Equal(["sure?"], screen.Told);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(["sure?", "new"], screen.Told);
    }

    /// <summary>
    /// Both new buttons lie under the point (200, 30), one on the table and one in the question.
    /// Each round is a double click there: the first turns the page, the second opens the question,
    /// the third answers it. The second half of each lands on something that has just appeared and
    /// must add nothing, so three rounds leave three entries.
    /// </summary>
    [Fact]
    public void A_double_click_presses_nothing_on_what_it_has_brought_to_light()
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        var (next, yes) = (screen.ui.AddChild(UIBtnPlain.CreateInstance()), screen.Question.AddChild(UIBtnPlain.CreateInstance()));
        var page = screen.ui.GetController("screen")!;
        next.Click.Add(() =>
        {
            screen.Told.Add(page.SelectedPage);
            if (page.SelectedIndex == 0)
                page.SelectedIndex = 1;
            else
                screen.Ask();
        });
        yes.Click.Add(() =>
        {
            screen.Told.Add("yes");
            screen.Answer();
        });

        for (var i = 0; i < 3; i++)
        {
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(new SKPoint(200, 30));
            HeadlessHost.Click(new SKPoint(200, 30));
        }
        Assert.Equal(["first", "second", "yes"], screen.Told);
        // What is there after the answer asks nothing, so the next press counts sooner.
        HeadlessHost.Run(0.25f);
        HeadlessHost.Click(new SKPoint(200, 30));
        Assert.Equal("second", screen.Told[^1]);
    }

    /// <summary>
    /// Taken from the list of rooms, so a board game that is added there is tried without a change
    /// here. The id is passed on and the test looks the game up again.
    /// </summary>
    public static TheoryData<string> Games => [.. Rooms.BoardGames.Select(board => board.Id)];

    [Theory]
    [MemberData(nameof(Games))]
    public void Tab_and_Enter_lead_on_from_a_menu_and_not_back_to_the_hub(string id)
    {
        using var game = TestGame.InLobby();
        var board = Array.Find(Rooms.BoardGames, board => board.Id == id)!;
        MyMainAll.Instance.Play(board);
        HeadlessHost.Run(1);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        // The index would be another one if Tab and Enter had led out of the game.
        Assert.Equal(board.Index, MyMainAll._indexGame);
    }

    /// <summary>Escape leads back step by step, and Tab each time to what was pressed there.</summary>
    [Theory]
    [InlineData("chess", "mini/3", "3/mini")]
    [InlineData("chess", "daily/2", "2/daily")]
    [InlineData("chess", "Free game/btnPlay", "Free game")]
    [InlineData("dice", "game2", "game2")]
    [InlineData("domino", "gameModeBtn2/newGameStartNewGameBtn", "gameModeBtn2")]
    [InlineData("ludo", "btnLocal/btnNext", "btnNext/btnLocal")]
    [InlineData("solitaire", "btnSettings/backs", "backs/btnSettings")]
    public void Whoever_comes_back_by_keys_goes_on_from_where_he_was(string id, string there, string back)
    {
        using var game = TestGame.InLobby(store => store.Set("dice.json_save", "{}"));
        MyMainAll.Instance.Play(Array.Find(Rooms.BoardGames, board => board.Id == id)!);
        Chess.GDManager.Instance.Data.lastMiniGameUnlocked = 12;
        HeadlessHost.Run(1);
        foreach (var step in there.Split('/'))
        {
            // The focus is put on the button and Enter presses it, so the way there goes by keys
            // too. That is what the way back has to remember.
            App.Stage.Focus = RandomPlayTests.Buttons(App.Root).First(button => IsCalled(button, step));
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(1);
        }
        // With "mini/3" the first Escape leaves the game, and Tab must find "3" in the list. The
        // second leaves the list, and Tab must find "mini" in the menu.
        foreach (var step in back.Split('/'))
        {
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(1);
            HeadlessHost.Press(Key.Tab);
            Assert.True(IsCalled(App.Stage.Focus, step), $"{App.Stage.Focus}");
        }

        // A step may give either the name of a button, as "btnNext", or its title, as "Free game".
        static bool IsCalled(Element? button, string name) => button?.Name == name || (button as Button)?.Title == name;
    }

    /// <summary>Also while Tab is on one of its buttons, if there is nothing but pages.</summary>
    [Theory]
    [InlineData("2048", "", Key.Right, Key.Left, false)]
    [InlineData("2048", "StartContainer.btnTuto", Key.Right, Key.Left, true)]
    [InlineData("dice", "btnRules", Key.Right, Key.Left, true)]
    [InlineData("chess", "mini", Key.Right, Key.Left, false)]
    [InlineData("chess", "daily", Key.Left, Key.Right, false)]
    public void Where_two_buttons_turn_pages_the_arrow_keys_do_too(string id, string opener, Key on, Key back, bool afterTab)
    {
        using var game = TestGame.InLobby(store => store.Set("dice.json_save", "{}"));
        MyMainAll.Instance.Play(Array.Find(Rooms.BoardGames, board => board.Id == id)!);
        HeadlessHost.Run(1);
        // Newcomers are welcomed.
        if (id == "2048")
            HeadlessHost.Press(Key.Escape);
        if (opener != "")
            HeadlessHost.Click(opener);
        HeadlessHost.Run(1);

        // A page is known by its words. Turning on must change them and turning back must bring
        // the same ones again, which also shows that both keys work.
        var first = Read();
        Assert.NotEqual(first, Turn(on));
        Assert.Equal(first, Turn(back));

        string Turn(Key key)
        {
            if (afterTab)
                HeadlessHost.Press(Key.Tab);
            HeadlessHost.Press(key);
            HeadlessHost.Run(1);
            return Read();
        }

        // Lists put their items in another order.
        static string Read() => string.Join('|', Words(App.Root).Order());

        // Goes down through shown parts and skips a hidden one with all that it contains, so words
        // of pages that are out of sight don't count.
        static IEnumerable<string> Words(Component page) => page.Children.Where(part => part.IsShown)
            .SelectMany(part => part is TextField text ? [text.Text] : part is Component inner ? Words(inner) : []);
    }

    /// <summary>
    /// The brightness is read off one pixel near the edge. Just after opening it has lost a tenth
    /// at most, because the dark comes gradually. Once it is there, opening the second pop-up must
    /// not let it flicker: for 15 frames, beginning before the first has run, the value may stray
    /// by 2.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Below_a_pop_up_that_opens_another_one_the_table_stays_dark(bool over)
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        var other = screen.ui.AddChild(UIDialog.CreateInstance());
        var light = Corner();
        screen.Ask();
        Assert.InRange(Corner(), light * 0.9f, light);
        HeadlessHost.Run(1);
        var dark = Corner();
        screen.Questions.Open(other, over: over);
        for (var i = 0; i < 15; i++)
        {
            Assert.InRange(Corner(), dark - 2, dark + 2);
            HeadlessHost.Run(Time.Step);
        }

        static int Corner()
        {
            using var picture = HeadlessHost.Picture();
            using var pixels = SKBitmap.FromImage(picture);
            return pixels.GetPixel(2, 1130).Green;
        }
    }

    /// <summary>
    /// After 0.15 seconds the pop-up is still on its way when it is sent back, and then sent forth
    /// again. No frame runs between the two readings, so a motion that began from its usual start
    /// would show as a jump in place or size.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pop_up_that_turns_round_on_its_way_goes_on_from_where_it_is(bool slides)
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        screen.Questions.Slide = slides;
        screen.Ask();
        Turn(screen.Answer);
        Turn(screen.Ask);

        void Turn(Action act)
        {
            HeadlessHost.Run(0.15f);
            var before = screen.Question.Motion!;
            act();
            Assert.Equal(before.Y, screen.Question.Motion!.Y, 1f);
            Assert.Equal(before.Scale, screen.Question.Motion.Scale, 0.01f);
        }
    }

    [Fact]
    public void A_question_shows_over_the_game_that_asks_it()
    {
        using var game = TestGame.InLobby();
        var screen = Enter();
        var answer = "";
        // Written in full, because Game alone means the field of this class.
        Parlour.Game.ShowAskWindow("Really?", () => answer = "yes", () => answer = "no");
        HeadlessHost.Run(0.5f);
        Assert.IsType<AskWindow>(App.Root.TopWindow);
        HeadlessHost.Press(Key.Escape);
        // Escape counts as "no", and the empty Told shows that it hasn't gone on to the screen
        // below as well.
        Assert.Equal(("no", 0), (answer, screen.Told.Count));
    }

    /// <summary>
    /// Without delays, time can't hold the break back. Five chances are more than the frequency of
    /// 3 asks for, so it is the running match that keeps the window away.
    /// </summary>
    [Fact]
    public void A_break_waits_for_the_end_of_the_match()
    {
        using var game = TestGame.InLobby();
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.delayBetweenInterstitial, ads.interstitialFrequency) = (0, 0, 3);
        var screen = Enter();
        for (var i = 0; i < 5; i++)
            ads.ShowInterstitial();
        Assert.Null(App.Root.TopWindow);

        // The chances that passed by meanwhile have counted.
        screen.IsOver = true;
        ads.ShowInterstitial();
        Assert.IsType<UI.Hub.UIHouseInterstitial>(App.Root.TopWindow!.ContentPane);
    }

    /// <summary>
    /// Halfway the straight curve gives 10 + 100 * 0.5 = 60 and the squared one 20 + 200 * 0.25 =
    /// 70. Rounding to steps of 5 allows for a frame more or less. After 1.1 seconds the place must
    /// be exact, without running past the end.
    /// </summary>
    [Fact]
    public void A_thing_moves_each_way_by_its_own_curve()
    {
        using var app = new App(new HeadlessHost(), new Store());
        var thing = App.Root.AddChild(new Graph());
        thing.MoveTo(10, 20);
        App.Routines.Start(StaticMove.MoveUIObjectFromAToB(thing, new(110, 220), t => t, t => t * t, 1));
        HeadlessHost.Run(0.5f);
        Assert.Equal((60, 70), ((int)MathF.Round(thing.X / 5) * 5, (int)MathF.Round(thing.Y / 5) * 5));
        HeadlessHost.Run(0.6f);
        Assert.Equal((110, 220), (thing.X, thing.Y));
    }

    /// <summary>
    /// Pausing saves once, and quitting must save again even though the app hasn't been resumed.
    /// </summary>
    [Fact]
    public void A_game_is_saved_at_the_end_also_when_the_program_was_paused_before()
    {
        using var game = TestGame.InLobby();
        Enter();
        App.Current.Pause(true);
        Assert.Equal(1, saves);
        App.Current.Quit();
        Assert.Equal(2, saves);
    }

    /// <summary>
    /// Silence covers both switches at first. Switching the effects on lifts it, but music stays
    /// off, since the stored "nomusic" counts although its value is 0. Switching the effects off
    /// afterwards leaves its own mark, "nosound", and doesn't bring the silence back.
    /// </summary>
    [Fact]
    public void A_switch_that_says_on_is_never_silent()
    {
        using var game = new TestGame(store =>
        {
            store.Set("mute", 1);
            store.Set("nomusic", 0);
        });
        var effects = new SoundEffects("Sound/G2048/", SoundSwitch.Sounds);
        effects.Play("move");
        Assert.Equal((false, false, 0), (SoundSwitch.Sounds.IsOn, SoundSwitch.Music.IsOn, game.Sounds.Count));

        SoundSwitch.Sounds.IsOn = true;
        effects.Play("move");
        Assert.Equal((true, false, 1), (SoundSwitch.Sounds.IsOn, SoundSwitch.Music.IsOn, game.Sounds.Count));
        Assert.False(SoundTool.inst.IsMute());
        SoundSwitch.Sounds.IsOn = false;
        Assert.False(SoundTool.inst.IsMute());
        Assert.True(App.Store.Has("nosound"));
    }

    /// <summary>
    /// The second "dice" falls into the same frame and is dropped, while "click" is another sound
    /// and plays. One step later "dice" may begin again.
    /// </summary>
    [Fact]
    public void A_sound_that_has_begun_in_this_frame_doesnt_begin_again()
    {
        using var game = new TestGame();
        var effects = new SoundEffects("Sound/Dice/", SoundSwitch.Sounds);
        foreach (var sound in new[] { "dice", "dice", "click" })
            effects.Play(sound);
        HeadlessHost.Run(Time.Step);
        effects.Play("dice");
        Assert.Equal(["dice", "click", "dice"], game.Sounds.Select(Path.GetFileName));
    }

    /// <summary>
    /// Nothing is stored under "nomusic" here, so the music is free to play once the silence ends.
    /// Follow is called after each change of a switch. The single entry in Sounds shows that the
    /// second call hasn't started the song afresh.
    /// </summary>
    [Fact]
    public void Music_begins_when_the_switch_of_the_effects_ends_the_silence()
    {
        using var game = new TestGame(store => store.Set("mute", 1));
        var music = new Playlist(SoundSwitch.Music, "Sound/G2048/music1", "Sound/G2048/music2");
        music.Enter();
        Assert.Empty(game.Sounds);

        SoundSwitch.Sounds.IsOn = true;
        music.Follow();
        // It doesn't mind what concerns the effects alone.
        SoundSwitch.Sounds.IsOn = false;
        music.Follow();
        Assert.Equal(["Sound/G2048/music1"], game.Sounds);
        Assert.Equal(1, ((SilentSpeaker)App.Host.Speaker).Playing);

        SoundSwitch.Music.IsOn = false;
        music.Follow();
        Assert.Equal(0, ((SilentSpeaker)App.Host.Speaker).Playing);
    }
}
