/*
 * Drives the plain front end of Ludo without a window: menu choices reach the board scene through
 * App.Store, and the tests check both ends of that path. Open starts the menu, OpenBoard goes on
 * to the board with chosen settings, and Click presses an element and lets time run. Menu and
 * Board are looked up at each use, because tests change the scene midway, and they throw unless
 * exactly one such object is there. The last test opens the list of more games in the other front
 * end.
 */
using Parlour.Ludo;
using Parlour.UI.Ludo;

namespace Parlour.Tests;

/// <summary>The front end of Ludo that only developers see, and what both have in common.</summary>
public sealed class LudoPlainTests
{
    static UIPlainMenu Menu => App.Scenes.Objects.OfType<MenuHandler>().Single().ui;
    static LudoUIManager Board => App.Scenes.Objects.OfType<LudoUIManager>().Single();

    /// <summary>
    /// The action goes to the TestGame constructor, ahead of Start.Edit, so the menu starts from
    /// the values it stores. The caller has to dispose of the game that is returned.
    /// </summary>
    static TestGame Open(Action<Store>? prepare = null)
    {
        var game = new TestGame(prepare);
        Start.Edit(Array.Find(Rooms.Editors, editor => editor.Name == "ludo")!);
        HeadlessHost.Run(0.5f);
        return game;
    }

    /// <summary>
    /// The keys are written after the menu has opened, since the menu sets colour and number back
    /// to "R" and 2 and would undo earlier values. Seat 0 gets its name "A" through player1name, as
    /// the keys count from one.
    /// </summary>
    static TestGame OpenBoard(string color, int count, int type)
    {
        var game = Open();
        App.Store.Set("PlayerColor", color);
        App.Store.Set("NoOfPlayers", count);
        App.Store.Set("GameType", type);
        for (var seat = 0; seat < 4; seat++)
            App.Store.Set($"player{seat + 1}name", "ABCD"[seat].ToString());
        App.Scenes.Load(LudoUIManager.Scene);
        HeadlessHost.Run(0.2f);
        return game;
    }

    static void Click(Element element, float wait = 0.6f)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    [Fact]
    public void The_menu_stores_what_the_board_reads()
    {
        // Colour and number differ from what the menu starts with, so the next assertion proves
        // that it resets them, while the name and the music switch are kept.
        using var game = Open(store =>
        {
            store.Set("PlayerColor", "B");
            store.Set("NoOfPlayers", 4);
            store.Set("player4name", "Dora");
            store.Set("music", 0);
        });
        Assert.Equal(("R", 2, "icon:MusicOff"), (App.Store.Text("PlayerColor"), App.Store.Int("NoOfPlayers"), Menu.musicButton.Icon));
        Assert.Equal((0, 1), (App.Store.Int("music"), App.Store.Int("sound")));

        Click(Menu.btnLocal);
        Click(Menu.panelPlayer3Selection.players.button3P);
        Menu.panelPlayer3Selection.name1.input.Text = "Bob";
        // Taken before btnNext loads the board, to be compared there with the colour of the same
        // seat.
        var color = Menu.panelPlayer3Selection.name1.color.SelectedPage;
        Click(Menu.panelPlayer3Selection.btnNext);
        Assert.Equal(Board.SeatOf(1).color.SelectedPage, color);
        Assert.Equal((2, 3), (App.Store.Int("GameType"), App.Store.Int("NoOfPlayers")));
        // Three play, so the fourth name is not asked for and must stay in the store untouched.
        Assert.Equal(("Bob", "Dora"), (Board.PlayerNames[1], App.Store.Text("player4name")));

        HeadlessHost.Press(Key.Escape);
        // The question stops the clock; leaving has to start it again, or the menu would stand
        // still.
        Assert.Equal(0, App.Time.Scale);
        Click(Board.ui.escapePanel.btnYes);
        Assert.Equal(("MENU", 1), (App.Scenes.Active, App.Time.Scale));

        Click(Menu.btnComputer);
        Click(Menu.panelPlayer2Selection.players.button4P);
        Click(Menu.panelPlayer2Selection.btnNext);
        Menu.panelPlayerColorSelection.colors.color.SelectedPage = "green";
        Click(Menu.panelPlayerColorSelection.btnPlay);
        Assert.Equal(["You", "Computer1", "Computer2", "Computer3"], Board.PlayerNames);
        // Green turns the board half round, so seat 0 rolls the die that is two places on from
        // dice0.
        Assert.Equal((180, "green"), (Board.ui.gameBoardTransform.Rotation, Board.SeatOf(0).color.SelectedPage));
        Assert.Same(Board.ui.gameBoardTransform.dice2, Board.DiceOf(0));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_music_follows_its_switch_and_plays_on_at_the_board()
    {
        using (Open(store => store.Set("music", 1)))
            Assert.Single(Music());
        using var game = Open(store => store.Set("music", 0));
        Assert.Empty(Music());
        Click(Menu.btnSetting);
        Click(Menu.musicButton);
        var playing = Assert.Single(Music());
        App.Scenes.Load(LudoUIManager.Scene);
        HeadlessHost.Run(0.5f);
        // Comparing the voice itself also catches music that was stopped and begun again, which a
        // count of one would miss.
        Assert.Same(playing, Assert.Single(Music()));
        App.Scenes.Load(MenuHandler.Scene);
        HeadlessHost.Run(0.5f);
        Click(Menu.btnSetting);
        Click(Menu.musicButton);
        Assert.Empty(Music());

        static IEnumerable<Voice> Music() => App.Host.Speaker.Voices.Where(voice => voice.Clip.Name.EndsWith("music"));
    }

    /// <summary>
    /// The array holds, seat by seat, the number of the die used. Two players sit opposite: "B"
    /// begins at die 3, and the second gets (3 + 2) % 4 = 1. An unknown colour counts from die 0
    /// like "R".
    /// </summary>
    [Theory]
    [InlineData("R", 2, new[] { 0, 2 })]
    [InlineData("B", 2, new[] { 3, 1 })]
    [InlineData("G", 4, new[] { 2, 3, 0, 1 })]
    [InlineData("?", 3, new[] { 0, 1, 2 })]
    public void The_board_turns_towards_the_first_player(string color, int count, int[] dice)
    {
        using var game = OpenBoard(color, count, 2);
        var board = Board.ui.gameBoardTransform;
        var all = new[] { board.dice0, board.dice1, board.dice2, board.dice3 };
        Assert.Equal(dice, Enumerable.Range(0, count).Select(seat => Array.IndexOf(all, Board.DiceOf(seat))));
        Board.PlayDiceAnimation(1, 5);
        HeadlessHost.Run(0.5f);
        Assert.Equal("pictures/boards/die-bone-5", all[dice[1]].Address);
        Assert.True(Board.SeatOf(1).highlighter.Visible);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Each digit of finished is a seat: "20" with three players puts C and A first, and B, still
    /// playing, comes last. With "2" and four players three still play, so no panel appears until
    /// the player gives up.
    /// </summary>
    [Theory]
    // Count and type of the game, who finishes, whether the player then gives up, the places, and the coins.
    [InlineData(2, 1, "1", false, "BA", 500)]
    [InlineData(3, 2, "20", false, "CAB", 500)]
    [InlineData(3, 2, "2", true, "CAB", 500)]
    [InlineData(4, 1, "103", false, "BADC", 600)]
    [InlineData(4, 1, "012", false, "ABCD", 500)]
    [InlineData(4, 1, "123", false, "BCDA", 500)]
    [InlineData(4, 1, "20", true, "CABD", 500)]
    [InlineData(4, 1, "2", false, "", 500)]
    [InlineData(4, 1, "", true, "", 500)]
    public void The_winners_stand_before_those_who_still_play(int count, int type, string finished, bool leaves, string places, int coins)
    {
        using var game = OpenBoard("R", count, type);
        foreach (var seat in finished)
            Board.Win(seat - '0');
        if (leaves)
            Click(Board.ui.btnLeave);
        HeadlessHost.Run(1.6f);
        var panel = Board.ui.winPanel;
        // Joining all four rows also proves that the unused ones are empty.
        Assert.Equal((places.Length > 0, places), (panel.Visible, panel.row0.Text + panel.row1.Text + panel.row2.Text + panel.row3.Text));
        Assert.Equal(coins, LudoScoreManager.Instance.GetCurrentScore());
        Assert.Equal(finished.Length > 0, Board.ui.homeButton.Visible);
    }

    /// <summary>
    /// The count starts at 86,399, one second short of a day, and -1 in a row stands for null.
    /// After exactly 24 hours the result is still zero and not null; one second later it is null.
    /// </summary>
    [Theory]
    [InlineData("2026-03-01 12:00:00", 86_399)]
    [InlineData("2026-03-01 12:00:01", 86_398)]
    [InlineData("2026-03-02 12:00:00", 0)]
    [InlineData("2026-03-02 12:00:01", -1)]
    public void A_bonus_comes_after_more_than_a_day(string now, int seconds)
    {
        var left = DailyBonus.Remaining(new(2026, 3, 1, 12, 0, 0), DateTime.Parse(now));
        Assert.Equal(seconds < 0 ? null : TimeSpan.FromSeconds(seconds), left);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData(2020, true)]
    // The clock was set back since.
    [InlineData(2120, false)]
    public void The_chest_pays_once(int? year, bool isOpen)
    {
        using var game = Open(store =>
        {
            // Without a stored year the key reads as 0, which counts as long ago.
            foreach (var key in new[] { "month", "day", "hour", "minit", "second" })
                store.Set(key, 1);
            if (year is { } value)
                store.Set("year", value);
        });
        var panel = Menu.dailyBonusPanel;
        Click(Menu.btnBonus);
        Assert.Equal(isOpen ? "open" : "closed", panel.chest.SelectedPage);
        // An open chest keeps its old date until it is claimed. A date in the future is replaced
        // by today's, so the wait begins anew instead of lasting for a century.
        Assert.Equal(isOpen ? year ?? 0 : App.Host.Now.Year, App.Store.Int("year"));
        if (isOpen)
            Click(panel.button_bonusClaim, 1.5f);
        Assert.Equal(("closed", isOpen ? 700 : 500), (panel.chest.SelectedPage, App.Store.Int("ludomainscore")));
        // The prefix allows for the seconds that pass between the claim and this line.
        Assert.StartsWith("23:59:5", panel.text_timeRemaining.Text);

        HeadlessHost.Press(Key.Escape);
        Assert.False(panel.Touchable);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_smaller_reward_is_paid_coin_by_coin()
    {
        using var game = Open();
        var menu = App.Scenes.Objects.OfType<MenuHandler>().Single();
        Click(Menu.btnBonus);
        // A second bonus on the same panel starts the payment directly, without a press on the
        // claim button.
        var paying = new DailyBonus(menu, Menu.dailyBonusPanel, _ => { }).ScoreIncreaseEffect();
        HeadlessHost.Run(0.5f);
        Assert.True(paying.IsRunning);
        // Each coin leaves the reward as it joins the score, so the sum stays at 500 + 100
        // throughout.
        Assert.Equal(600, int.Parse(Menu.dailyBonusPanel.scoreText.Text) + int.Parse(Menu.dailyBonusPanel.rewardCoinText.Text));
        HeadlessHost.Run(2);
        Assert.Equal((600, "600"), (App.Store.Int("ludomainscore"), Menu.dailyBonusPanel.scoreText.Text));
    }

    [Fact]
    public void More_games_come_with_a_list_and_lead_only_to_safe_pages()
    {
        using var game = TestGame.InLobby();
        LudoRemoteSettings.Instance.MoreGamesList = """
            {"gameList":[
                {"gameName":"One","gameInstallUrl":"https://one.test/"},
                {"gameName":"Two","gameInstallUrl":"file:///etc/passwd"},
                {},
                null
            ]}
            """;
        MyMainAll.Instance.Play(LudoGame.Game);
        HeadlessHost.Run(1);
        var ui = App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().Single().ui;
        Assert.False(ui.mainMenuPanel.moreGamesButton.Visible);
        HeadlessHost.Run(2);
        Click(ui.mainMenuPanel.moreGamesButton);

        var items = ui.crossPromoPanel.itemParent.Children.OfType<UIMoreGamesItem>().ToArray();
        // The empty object becomes an item without a title, and null becomes no item: four entries
        // give three items.
        Assert.Equal(["One", "Two", ""], items.Select(item => item.Title));
        foreach (var item in items)
            Click(item);
        Assert.Equal(["https://one.test/"], ((HeadlessHost)App.Host).Opened.Select(page => page.ToString()));
        Click(ui.crossPromoPanel.backButton);
        Assert.False(ui.crossPromoPanel.Visible);
        Assert.Empty(game.Complaints);
    }
}
