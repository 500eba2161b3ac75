/*
 * Plays the chess game without a window to test its popups, menu, music and sounds. A test begins
 * in the lobby, goes on to the chess menu, mostly through InMenu, and then opens popups directly
 * or by clicking cards. HeadlessHost supplies keys, clicks and passing time, and results are read
 * from App.Scenes, the popups' elements and the sounds that the TestGame notes. App,
 * GDManager.Instance and GSManager.Instance are shared state, so each test holds its game in a
 * using. Where a check comes right after an input, with no Run between, the effect has to be
 * immediate.
 */
using Parlour.Chess;
using Parlour.Tests.Engine;
using Parlour.Tests.Puzzles;
using Parlour.UI.Chess;

namespace Parlour.Tests;

public class ChessPopUpTests
{
    /// <summary>
    /// Hands prepare to the lobby game, so stored settings are in place before chess starts. The
    /// half second lets the menu scene come up. The caller owns the returned game and has to
    /// dispose it.
    /// </summary>
    static TestGame InMenu(Action<Store>? prepare = null)
    {
        var game = TestGame.InLobby(prepare);
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        return game;
    }

    /// <summary>
    /// Evaluated afresh at each use, so it follows the scene as popups come and go. One that is
    /// still closing counts until it is destroyed, which is why tests let time run before they
    /// expect it gone.
    /// </summary>
    static IEnumerable<PopUp> Open => App.Scenes.Objects.OfType<PopUp>().Where(popup => !popup.IsDestroyed);

    [Fact]
    public void The_back_key_closes_only_the_topmost_and_each_ends_once()
    {
        using var game = InMenu();
        var closed = new List<PopUp>();
        // The cast to Component gives the array an element type, since the two popup classes are
        // different types. ToList shows both just once, the sound popup last and so on top.
        var popups = new[] { UIStatsPopup.CreateInstance(), (Component)UISoundPopup.CreateInstance() }
            .Select(content => PopUp.ShowPopup(content)).ToList();
        popups.ForEach(popup => popup.OnPopupClosedCallback += closed.Add);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        // Escape has already begun to close this one. The second request must not raise its
        // callback again, so the list below holds it once.
        popups[1].ClosePopup();
        HeadlessHost.Run(0.5f);
        Assert.Equal([popups[1]], closed);
        var third = PopUp.ShowPopup(UISettingsPopup.CreateInstance());
        HeadlessHost.Run(0.5f);
        // No time passes between the two presses. The first closes the third popup, and the second
        // has to skip it while it is closing and reach popups[0]. The third has no callback here,
        // so the count ends at 2: popups[1] and popups[0].
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Escape);
        Assert.True(third.IsClosing);
        HeadlessHost.Run(0.5f);
        Assert.Equal((2, 0, ChessRoom.Menu), (closed.Count, Open.Count(), App.Scenes.Active));
        // With no popup left, the same key leaves the chess menu for the lobby.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Enter_does_what_the_topmost_is_there_for()
    {
        using var game = InMenu();
        PopUp.ShowPopup(UIcgMenuScript.CreateInstance());
        HeadlessHost.Run(0.5f);
        var answers = new List<PopUp.PressedButtonID>();
        UIAlert.ShowAlertWithYesNoButtons("Sure?", "Really", completion: answers.Add);
        HeadlessHost.Run(0.5f);
        // The alert lies over the menu for a free game. Enter must answer Yes and go no further;
        // had it reached the popup below, the board would be active instead of the menu.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.Equal((PopUp.PressedButtonID.Yes, ChessRoom.Menu), (answers.Single(), App.Scenes.Active));
        // The alert is gone, so Enter now belongs to the popup beneath it and starts the game.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.Equal(ChessRoom.Board, App.Scenes.Active);
        // On the board no popup waits for Enter. Here it only has to pass without a complaint.
        HeadlessHost.Press(Key.Enter);
        Assert.Empty(game.Complaints);
    }

    /// <param name="x">Where the press goes; a wide window reaches beyond the stage.</param>
    [Theory]
    [InlineData(320)]
    [InlineData(-200)]
    public void A_press_beside_the_panel_closes_it(float x)
    {
        using var game = InMenu();
        // An address with no component behind it gives null instead of an exception.
        Assert.Null(PopUp.ShowPopup("ui://Chess/Nothing"));
        Assert.IsType<UIStatsPopup>(PopUp.ShowPopup("ui://Chess/StatsPopup")!.Content);
        HeadlessHost.Run(0.1f);
        // The popup has been opening for only 0.1 seconds, so this press beside the panel must be
        // ignored. The check further down covers both this press and the next one, which lands on
        // the panel itself.
        HeadlessHost.Click(new SKPoint(320, 40));
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(new SKPoint(320, 500));
        Assert.False(Open.Single().IsClosing);
        // By now the popup stands still, and the same kind of press closes it. An x of -200 lies
        // left of the stage, so the area that catches presses has to be wider than the stage.
        HeadlessHost.Click(new SKPoint(x, 40));
        HeadlessHost.Run(0.5f);
        Assert.Empty(Open);
        Assert.Contains("Sound/Chess/panel_out", game.Sounds);
    }

    [Fact]
    public void The_figures_over_the_menu_rise_to_their_places()
    {
        using var game = InMenu();
        var figures = App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.logo.Children;
        // Motion holds the offset from the final place. Half a second after the start each figure
        // is still 5 to 10 units away from it vertically, and a null Motion later means that it
        // has arrived.
        Assert.All(figures, figure => Assert.InRange(figure.Motion!.Y, 5, 10));
        HeadlessHost.Run(3.5f);
        Assert.All(figures, figure => Assert.Null(figure.Motion));
    }

    [Fact]
    public void A_list_of_boards_slides_over_the_menu_from_beyond_the_window()
    {
        using var game = InMenu();
        using var screen = new Screen();
        // A window this wide shows more than the stage, so a list that started just at the stage's
        // edge would already be visible.
        screen.Resize(new(1600, 900));
        // The figures over the menu have taken their places.
        HeadlessHost.Run(3.5f);
        screen.Draw();
        using var menu = screen.Copy();
        HeadlessHost.Click("mini");
        var list = Open.Single().Content;
        // Read right after the click, before any time runs. The offset is measured against the
        // whole screen's width, not the stage's, so the list starts outside the window or nearly
        // so.
        Assert.InRange(list.Motion!.X, App.Stage.Screen.Width * 0.8f, App.Stage.Screen.Width);
        screen.Draw();
        using var sliding = screen.Copy();
        // Both pictures are cut to the same area, 1000 wide and 380 high from the top left. If the
        // list already covered part of it, the difference would be far more than a beginning shade
        // makes.
        SKImage[] left = [.. new[] { menu, sliding }.Select(picture => picture.Subset(new(0, 0, 1000, 380))!)];
        // Above the pressed button only the shade begins to fall on it.
        Assert.InRange(Toolkit.Difference(left[0], left[1]), 0, 60);

        HeadlessHost.Run(0.5f);
        // Left of the stage, where a press at another height closes a small panel. The list of
        // boards must stay open.
        HeadlessHost.Click(new SKPoint(-200, 500));
        Assert.False(Open.Single().IsClosing);
    }

    [Fact]
    public void Each_press_turns_a_page_of_boards_also_while_the_last_one_still_slides()
    {
        using var game = InMenu();
        HeadlessHost.Click("mini");
        HeadlessHost.Run(0.5f);
        var list = (UIMinigameManager)Open.Single().Content;
        // Three pages forward and two back, with no time between the clicks, come to 3 - 2 = 1
        // page. The pane therefore has to rest at one page width, which works only if each press
        // counts from the page last aimed at and not from where the slide happens to be.
        foreach (var pressed in new Button[] { list.btnNext, list.btnNext, list.btnNext, list.btnPrevious, list.btnPrevious })
            HeadlessHost.Click(pressed);
        HeadlessHost.Run(0.4f);
        Assert.Equal(list.scroll.Width, list.scroll.ScrollPane!.PosX);
    }

    [Theory]
    [InlineData("mini")]
    [InlineData("daily")]
    public void Each_page_of_boards_clicks_once_when_it_turns(string card)
    {
        using var game = InMenu();
        // Has to be set before the card is clicked, because the calendar opens at this page. From
        // page 0 the four turns go: back, nowhere; next, to page 1; Left, to page 0; Left,
        // nowhere. That gives 0, 1, 1 and 0 clicks.
        GDManager.Instance.lastDailyPageAccessed = 0;
        HeadlessHost.Click(card);
        HeadlessHost.Run(0.5f);
        var list = Open.Single().Content;
        // Before the first page there is none.
        foreach (var (turn, clicks) in new (Action, int)[]
        {
            (() => HeadlessHost.Click(list.GetChild("btnPrevious")!), 0), (() => HeadlessHost.Click(list.GetChild("btnNext")!), 1),
            (() => HeadlessHost.Press(Key.Left), 1), (() => HeadlessHost.Press(Key.Left), 0),
        })
        {
            // Drops the sounds of opening the list and of the turn before, so that only this turn
            // is counted.
            game.Sounds.Clear();
            turn();
            HeadlessHost.Run(0.5f);
            // Compares the whole list of sounds, so a second click or any other sound fails as
            // well.
            Assert.Equal(Enumerable.Repeat("Sound/Chess/" + GameConfig.menuClickSfx, clicks), game.Sounds);
        }
    }

    /// <summary>Won small boards and free games are nowhere in it.</summary>
    [Fact]
    public void Statistics_say_which_games_they_count()
    {
        using var game = InMenu();
        HeadlessHost.Click(App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.tools.GetChildAt(1));
        HeadlessHost.Run(0.5f);
        var head = Open.Single().Content.Children.OfType<UIStatsRow>().First();
        // Text and visibility are compared together, since a heading with the right words could
        // still be hidden.
        Assert.Equal([("Classic", true), ("Won", true)], new[] { head.title, head.Win }.Select(text => (text.Text, text.IsShown)));
    }

    /// <summary>It lies between the table's green and the bone of all boards that are open.</summary>
    [Theory]
    [InlineData("mini")]
    [InlineData("daily")]
    public void The_frame_round_the_next_board_shows_at_Christmas_too(string card)
    {
        using var game = InMenu(store => store.Set("GameTheme", (int)GameTheme.CHRISTMAS));
        HeadlessHost.Click(card);
        HeadlessHost.Run(1);
        // The two lists mark the board to play next in their own ways: small boards with the state
        // page "next", days with "today". Single fails if there is none or more than one.
        var next = Open.Single().Content.GetChild("scroll").As<ListView>().Children.Single(board =>
            board is UIMinigameButton { state.SelectedPage: "next" } or UIDailyButton { Visible: true, state.SelectedPage: "today" });
        // The middle of the cell's left edge. From there the samples lie 4 pixels outside on the
        // table, 2 inside on the frame and 10 inside on the board's face.
        var left = SKPointI.Round(next.LocalToGlobal(new SKPoint(0, next.Height / 2)));
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        var (table, frame, face) = (Seen(-4), Seen(2), Seen(10));
        // The frame must stand out from both neighbours. A ratio of 1 means equal colours, and 21
        // is that of black on white.
        Assert.All([table, face], beside => Assert.InRange(ColorTests.Contrast(frame, beside), 3, 21));

        SKColor Seen(int x) => picture.GetPixel(left.X + x, left.Y);
    }

    [Fact]
    public void A_locked_board_says_what_opens_it_and_never_comes_onto_the_card()
    {
        using var game = InMenu();
        HeadlessHost.Click("mini");
        HeadlessHost.Run(0.5f);
        var list = (UIMinigameManager)Open.Single().Content;
        // Indexes start at 0, so this is the fifth board, which board 4 opens. In a new game only
        // the notice may change, while the card keeps Board 1 and the list stays open.
        HeadlessHost.Click(list.scroll.GetChildAt(4));
        HeadlessHost.Run(1);
        Assert.Equal(("It opens after board 4", "Board 1"), (TestGame.Notice, list.card.title.Text));
        Assert.Equal(list, Open.Single().Content);
    }

    /// <summary>
    /// Page 6 shows May, with a day still to come, and page 0 lies six months before it, with a day
    /// already too old.
    /// </summary>
    [Theory]
    [InlineData(6, 5, "It opens on May 5")]
    [InlineData(0, 3, "Boards close after six months")]
    public void A_day_that_cant_be_played_says_why(int page, int day, string line)
    {
        using var game = InMenu();
        GDManager.Instance.lastDailyPageAccessed = page;
        HeadlessHost.Click("daily");
        HeadlessHost.Run(0.5f);
        var calendar = (UIDailyManager)Open.Single().Content;
        var days = calendar.scroll;
        // Each page has 42 cells, six weeks of seven days, so the index divided by 42 gives the
        // page: 252 to 293 belong to page 6. The same day number appears on other pages, hence the
        // check of the page as well as of the title.
        HeadlessHost.Click(days.Children.OfType<UIDailyButton>()
            .Single(cell => cell.Visible && days.ItemIndex(cell) / 42 == page && cell.title.Text == $"{day}"));
        HeadlessHost.Run(1);
        Assert.Equal((line, "Today"), (TestGame.Notice, calendar.card.title.Text));
        Assert.Equal(calendar, Open.Single().Content);
    }

    [Fact]
    public void A_press_on_a_month_that_slides_in_doesnt_send_it_back()
    {
        using var game = InMenu();
        HeadlessHost.Click("daily");
        HeadlessHost.Run(0.5f);
        var calendar = (UIDailyManager)Open.Single().Content;
        var (days, pane) = (calendar.scroll, calendar.scroll.ScrollPane!);
        HeadlessHost.Click(calendar.btnPrevious);
        // Where the pane will come to rest, taken while it is still sliding from page 6 to page 5.
        var month = pane.Rest;
        // The seventh cell in the first row of page 5, index 216. Pressing it during the slide
        // must leave the pane's goal at five page widths.
        const int firstSunday = 5 * 42 + 6;
        HeadlessHost.Click(days.Children.Single(day => days.ItemIndex(day) == firstSunday));
        Assert.Equal((month, 5 * days.Width), (pane.Rest, month.X));
    }

    [Fact]
    public void One_that_closes_on_its_way_goes_back_from_where_it_is()
    {
        using var game = InMenu();
        var popup = PopUp.ShowPopup(UIStatsPopup.CreateInstance());
        // Three steps in, the popup is still growing. Two steps after it is told to close, its
        // scale may differ by no more than 0.1; a closing motion that began at full size would
        // make it jump.
        HeadlessHost.Run(3 * Time.Step);
        var scale = popup.Content.Motion!.Scale;
        popup.ClosePopup();
        HeadlessHost.Run(2 * Time.Step);
        Assert.Equal(scale, popup.Content.Motion.Scale, 0.1f);
    }

    [Fact]
    public void Over_one_that_stands_alone_no_other_ever_shows()
    {
        using var game = InMenu();
        var alone = PopUp.ShowPopup(UIStatsPopup.CreateInstance());
        alone.allowOtherPopupsOnTop = false;
        HeadlessHost.Run(0.5f);
        var answered = false;
        // The popup beneath allows none on top, so the alert does not appear. Its completion isn't
        // called either, so a caller can't count on an answer.
        UIAlert.ShowAlert("Hello", "there", completion: _ => answered = true);
        HeadlessHost.Run(0.5f);
        Assert.Equal([alone], Open);
        Assert.False(answered);
    }

    [Fact]
    public void Only_the_first_of_several_stops_time()
    {
        using var game = InMenu();
        // Half speed instead of 1, so that giving back the former scale can be told from simply
        // setting it to 1.
        App.Time.Scale = 0.5f;
        // ToList runs the body for one popup after the other, so the first has already stopped
        // time when the second asks for it.
        var popups = new[] { UIStatsPopup.CreateInstance(), (Component)UISoundPopup.CreateInstance() }.Select(content =>
        {
            var popup = PopUp.ShowPopup(content);
            popup.pauseEverything = true;
            HeadlessHost.Run(0.5f);
            return popup;
        }).ToList();
        Assert.Equal(0, App.Time.Scale);
        // The second popup found time stopped and must not start it again. Only closing the first
        // brings back 0.5, and it does so at once.
        popups[1].ClosePopup();
        HeadlessHost.Run(0.5f);
        Assert.Equal(0, App.Time.Scale);
        popups[0].ClosePopup();
        Assert.Equal(0.5f, App.Time.Scale);
        // The same rule without popups. If the second pause remembered the scale it found, 0 would
        // replace 0.5 and time would stay stopped; the second release must change nothing.
        MyUtil.PauseGame(true);
        MyUtil.PauseGame(true);
        MyUtil.PauseGame(false);
        MyUtil.PauseGame(false);
        Assert.Equal(0.5f, App.Time.Scale);
    }

    [Fact]
    public void A_long_alert_shows_all_it_has_to_say()
    {
        using var game = InMenu();
        // Eighty words make 399 characters, far more than one line. The one-letter alert gives the
        // height to compare with.
        var (brief, wordy) = (UIAlert.ShowAlert("A", "B"), UIAlert.ShowAlert("A", string.Join(' ', Enumerable.Repeat("word", 80))));
        HeadlessHost.Run(0.5f);
        Assert.False(wordy.message.IsCut);
        // The alert has to grow with its message, and the close button has to move below the text
        // instead of lying over it.
        Assert.True(wordy.Height > brief.Height && wordy.btnClose.Y > wordy.message.Y + wordy.message.Height);
    }

    [Fact]
    public void An_alert_hears_its_answer_or_closes_by_itself()
    {
        using var game = InMenu();
        var answers = new List<PopUp.PressedButtonID>();
        var alert = UIAlert.ShowAlertWithYesNoButtons("Sure?", "Really", completion: answers.Add);
        HeadlessHost.Run(0.5f);
        // A question can't be dismissed by the plain close button, so it is answered with Yes or
        // No.
        Assert.False(alert.btnClose.IsShown);
        HeadlessHost.Click(alert.ButtonYes);
        HeadlessHost.Run(0.5f);
        UIAlert.ShowAlert("News", "Gone soon", autoCloseAfter: 2, completion: answers.Add);
        // Just short of the two seconds, so the alert is still there. The next half second takes
        // it past them, and its completion then gets Undefined because no button was pressed.
        HeadlessHost.Run(1.9f);
        Assert.Single(Open);
        HeadlessHost.Run(0.5f);
        Assert.Equal([PopUp.PressedButtonID.Yes, PopUp.PressedButtonID.Undefined], answers);
    }

    [Fact]
    public void A_waiting_circle_keeps_touches_away_until_it_goes()
    {
        using var game = InMenu();
        // Hiding a circle that isn't shown must do no harm.
        UIWaitingCircle.Hide();
        UIWaitingCircle.Show();
        HeadlessHost.Run(0.5f);
        // This point lies on something that opens a popup, as the same click shows further down.
        // The circle must catch it first.
        HeadlessHost.Click(new SKPoint(549, 1060));
        Assert.Empty(Open);
        UIWaitingCircle.Hide();
        // No time runs after Hide, so touches have to get through at once, even though the circle
        // itself is looked for only half a second later.
        HeadlessHost.Click(new SKPoint(549, 1060));
        Assert.Single(Open);
        HeadlessHost.Run(0.5f);
        Assert.DoesNotContain(GDManager.Instance.RootCanvas!.Children, child => child is UIWaitingCircle);
    }

    [Fact]
    public void Volumes_are_the_games_own_and_turning_up_is_heard()
    {
        // The mute setting is stored before the lobby starts, so chess comes up with both of its
        // volumes off and makes no sound.
        using var game = TestGame.InLobby(store => store.Set("mute", 1));
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        Assert.DoesNotContain(game.Sounds, sound => sound.StartsWith("Sound/Chess"));
        PopUp.ShowPopup(UISoundPopup.CreateInstance());
        HeadlessHost.Run(0.5f);
        var rows = (UISoundPopup)Open.Single().Content;
        Assert.Equal(("SOUND VOLUME: OFF", "MUSIC VOLUME: OFF"), (rows.sound.label.Text, rows.music.label.Text));

        var track = rows.music.slider;
        // A press halfway along the track sets the volume to 0.5. Turning the music up also has to
        // lift the mute and start the menu's track.
        HeadlessHost.Click(track.LocalToGlobal(new SKPoint(track.Width / 2, 30)));
        Assert.Equal(("MUSIC VOLUME: 50%", false), (rows.music.label.Text, SoundTool.inst.IsMute()));
        Assert.Contains("Sound/Chess/music_menu", game.Sounds);
        Assert.Equal(0.5f, GDManager.Instance.Data.musicVolume, 0.01f);
        HeadlessHost.Click(rows.music.toggle);
        Assert.Equal("MUSIC VOLUME: OFF", rows.music.label.Text);
    }

    [Fact]
    public void Choices_click_and_so_does_sound_that_is_turned_on()
    {
        using var game = InMenu();
        var free = UIcgMenuScript.CreateInstance();
        Assert.All(new[] { free.HumanAsWhite, free.HumanAsBlack, free.boardSmall, (Button)free.boardNormal },
            choice =>
            {
                AssertClick(free, choice);
                AssertReadable(choice.GetChild("title")!);
            });
        var (sound, settings) = (UISoundPopup.CreateInstance(), UISettingsPopup.CreateInstance());
        // The volume is set to 0 before each toggle is pressed. The click is expected at volume 1,
        // so the sound must be turned on before the click is played.
        foreach (var (content, toggle) in new[] { (sound, sound.sound.toggle), ((Component)settings, (Button)settings.sfxButton) })
        {
            GSManager.Instance.SfxVolume = 0;
            AssertClick(content, toggle);
        }

        // Shows the content only if no open popup holds it, so several buttons of one popup can be
        // tried in turn. SingleOrDefault gives null for silence and throws when there is more than
        // one sound.
        void AssertClick(Component content, Button button)
        {
            if (Open.All(popup => popup.Content != content))
                PopUp.ShowPopup(content);
            HeadlessHost.Run(0.5f);
            game.Sounds.Clear();
            HeadlessHost.Click(button);
            Assert.Equal(("Sound/Chess/" + GameConfig.menuClickSfx, 1),
                (game.Sounds.SingleOrDefault(), ((SilentSpeaker)App.Host.Speaker).LastStart.Volume));
        }

        // Reads one row of pixels through the middle of the text, which crosses both letters and
        // background. The lightest and the darkest, judged by green, stand for the two. If the row
        // missed the letters, the contrast would be near 1 and the check would fail.
        static void AssertReadable(Element text)
        {
            var area = SKRectI.Round(text.LocalToGlobal(text.Area));
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
            var seen = Enumerable.Range(area.Left, area.Width).Select(x => picture.GetPixel(x, area.MidY)).ToList();
            Assert.InRange(ColorTests.Contrast(seen.MinBy(color => color.Green), seen.MaxBy(color => color.Green)), 4.5, 21);
        }
    }

    [Fact]
    public void Music_changes_with_the_scene_and_ends_with_the_game()
    {
        using var game = InMenu();
        Assert.Equal(["Sound/Chess/music_menu"], game.Sounds.Where(sound => sound.Contains("music")));
        HeadlessHost.Run(1);
        // The tracks are as loud as the effects, and should lie under them.
        var track = ((SilentSpeaker)App.Host.Speaker).Voices.Single(voice => voice.Clip.Name.Contains("music"));
        Assert.Equal((0.5f, false), (track.Volume, track.IsPaused));
        GSManager.Instance.PauseMusicToggle();
        Assert.True(track.IsPaused);
        GSManager.Instance.UnPauseMusic();
        Assert.False(track.IsPaused);
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(1);
        // Another game under the same track doesn't disturb it.
        var begun = game.Sounds.Count(sound => sound.Contains("music"));
        // Loads the board's scene again. The number of music starts must stay the same, so the
        // running track goes on.
        SceneFader.ChangeSceneWithoutTransition(ChessRoom.Board);
        HeadlessHost.Run(1);
        Assert.Equal(begun, game.Sounds.Count(sound => sound.Contains("music")));
        // Long enough for the board's music to change at least twice.
        HeadlessHost.Run(220);
        // Several tracks take turns, and none comes twice.
        var tracks = game.Sounds.Where(sound => sound.Contains("music")).Skip(1).ToList();
        Assert.InRange(tracks.Count, 3, 4);
        // Pairs each track with the one after it, so this rules out the same track twice in a row,
        // not its return later on.
        Assert.All(tracks.Zip(tracks.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        MyMainAll.Instance.BackToMenuFromMyGame();
        var count = game.Sounds.Count(sound => sound.Contains("music"));
        // Tracks changed at least twice within about 222 seconds, so in 120 seconds another would
        // be due if they still took turns.
        HeadlessHost.Run(120);
        Assert.Equal(count, game.Sounds.Count(sound => sound.Contains("music")));
    }

    [Fact]
    public void Music_fades_in_from_its_first_sample_on()
    {
        using var game = TestGame.InLobby();
        var speaker = (SilentSpeaker)App.Host.Speaker;
        // Long pieces are rendered first.
        speaker.Delay = 2;
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(1.9f);
        var track = speaker.Voices.Single(voice => voice.Clip.Name.Contains("music"));
        Assert.Equal(0, track.Volume);
        // Now 2.5 seconds after the start, so half a second into the sound, and about half of the
        // full 0.5 is reached. A fade counted from the request would be over by now, as the whole
        // of it takes at most 1.2 seconds.
        HeadlessHost.Run(0.6f);
        Assert.InRange(track.Volume, 0.15f, 0.35f);
        HeadlessHost.Run(0.7f);
        Assert.Equal(0.5f, track.Volume);
    }

    [Fact]
    public void Effects_are_soft_from_their_first_sample_on()
    {
        using var game = InMenu();
        var speaker = (SilentSpeaker)App.Host.Speaker;
        GSManager.Instance.SfxVolume = 0.04f;
        // The effect's own volume is multiplied by the player's: 0.5 * 0.04 = 0.02. It must hold
        // at the start of the sound, not be lowered afterwards. At volume 0 no sound is started at
        // all.
        GSManager.Instance.PlaySFX("move", 0.5f, 0.3f);
        Assert.Equal((0.02f, 0.3f), speaker.LastStart);
        game.Sounds.Clear();
        GSManager.Instance.SfxVolume = 0;
        GSManager.Instance.PlaySFX("move");
        Assert.Empty(game.Sounds);
    }

    [Fact]
    public void Resets_and_news_are_for_developers()
    {
        using var game = InMenu();
        Assert.False(App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.btnNews.IsShown);
        Core.IsDeveloperRun = true;
        // Entering the menu as a developer brings up the news and saves the build version. With
        // that version saved, the next entry shows nothing.
        SceneFader.ChangeSceneWithoutTransition(ChessRoom.Menu);
        HeadlessHost.Run(0.5f);
        Assert.IsType<UIWhatsNew>(Open.Single().Content);
        Assert.Equal(MyDef.appBuildVersion, GDManager.Instance.Data.appBuildVersion);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        SceneFader.ChangeSceneWithoutTransition(ChessRoom.Menu);
        HeadlessHost.Run(0.5f);
        Assert.Empty(Open);

        // Gives each of the three popups something to reset: a small board, a day, coins and a
        // board theme.
        var data = GDManager.Instance.Data;
        (data.coins, data.lastMiniGameUnlocked) = (99, 5);
        data.unlockedThemes_Boards.Add("rose");
        DailyManager.SaveDailyGame(GDManager.Today);
        foreach (var name in new[] { "MinigameManager", "DailyManager", "DesignManager" })
        {
            var popup = PopUp.ShowPopup("ui://Chess/" + name)!;
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(popup.Content.GetChild("btnReset")!);
            popup.ClosePopup();
            HeadlessHost.Run(0.5f);
        }
        // One board theme is left, because the reset takes away the added "rose" but not the one a
        // player starts with.
        Assert.Equal((0, 0, 0, 1), (data.coins, data.lastMiniGameUnlocked, data.dailyGamesDates.Count, data.unlockedThemes_Boards.Count));

        HeadlessHost.Press(Key.S);
        Assert.True(File.Exists(Path.Combine(ScreenshotManager.Folder, "Screenshot - Screen 1.png")));
        Core.IsDeveloperRun = false;
        HeadlessHost.Press(Key.S);
        // Still the one file from before, so the key did nothing once the developer flag was off.
        Assert.Single(Directory.GetFiles(ScreenshotManager.Folder));
    }

    [Fact]
    public void Parts_are_found_by_their_tag_and_buttons_enabled_together()
    {
        using var game = InMenu();
        var menu = App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui;
        // Data is what the search compares with the tag. The button lies inside menu.classic, so
        // both the search and the enabling below have to reach nested children.
        menu.classic.btnPlay.Data = "lead";
        Assert.Equal([menu.classic.btnPlay], menu.GetChildrenWithTag("lead"));
        menu.EnableAllButtons(false);
        Assert.Equal((false, false), (menu.btnBack.Enabled, menu.classic.btnPlay.Enabled));
        // The tolerance holds for each axis and includes its limit: offsets of 0.5 and 0.5 pass
        // although the points are about 0.71 apart, while an offset of 1 in y fails.
        Assert.Equal((true, false),
            (new SKPoint(1, 2).EpsilonEquals(new(1.5f, 1.5f), 0.5f), new SKPoint(1, 2).EpsilonEquals(new(1, 3), 0.5f)));
    }
}
