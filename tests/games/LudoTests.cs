/*
 * Plays Ludo through its menu, its board and the keys, in a host without a window whose time moves
 * as the tests run it. Play and Begin lead through the menu into a game with a die that the test
 * controls, Put sets tokens, and clicks and keys then act as the player. Game holds the state of
 * the rules and View what is seen; the rules change at the start of a motion while the picture
 * follows, so tests compare the two at chosen moments. Menu, View and Game are looked up at each
 * use, because a new game replaces the old one, and without exactly one match they throw.
 */
using Parlour.Ludo;
using Parlour.UI.Ludo;
using static Parlour.Ludo.OfflineGamePlayManager;

namespace Parlour.Tests;

/// <summary>Ludo on its board, played with the finger.</summary>
public sealed class LudoTests
{
    /// <summary>Always rolls the same until it is told otherwise.</summary>
    sealed class Rolls : Random
    {
        /// <summary>
        /// Can be changed in the middle of a game and counts from the next draw on. The bounds that
        /// Next is asked for are ignored.
        /// </summary>
        public int Value = 6;

        public override int Next(int minValue, int maxValue) => Value;
    }

    static OfflineMainMenuCanvas Menu => App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().Single();
    static UIGame Ui => Menu.ui;
    static OfflineGameView View => App.Scenes.Objects.OfType<OfflineGameView>().Single();
    static OfflineGamePlayManager Game => View.Game;
    static int Playing => ((SilentSpeaker)App.Host.Speaker).Playing;

    /// <summary>
    /// Takes the id of a player, not the position in playerOnBoard: in a game of two the seats 0
    /// and 2 are taken.
    /// </summary>
    static UISeat Seat(int player)
    {
        var board = Ui.gamePlayParentPanel;
        return new[] { board.seat0, board.seat1, board.seat2, board.seat3 }[player];
    }

    /// <summary>
    /// Ends in Ludo's own menu, before any game has begun, so View and Game can't be used yet. The
    /// caller disposes of the result.
    /// </summary>
    static TestGame Open(Action<Store>? prepare = null)
    {
        var game = TestGame.InLobby(prepare);
        MyMainAll.Instance.Play(LudoGame.Game);
        HeadlessHost.Run(0.3f);
        return game;
    }

    static void Click(Element element, float wait = 0.1f)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    /// <summary>Goes through the menu as fast as one can.</summary>
    static (TestGame Game, Rolls Rolls) Play(bool withComputer, int players = 2, bool quick = false, Random? dice = null)
    {
        var game = Open();
        return (game, Begin(withComputer, players, quick, dice));
    }

    /// <summary>
    /// Takes the same way as a player: kind of rival, mode, number, colour, start. If dice is
    /// given, that is what the game rolls with, and the Rolls returned has no influence.
    /// </summary>
    static Rolls Begin(bool withComputer, int players = 2, bool quick = false, Random? dice = null, string color = "red")
    {
        var rolls = new Rolls();
        // The die has to be in place before btnPlay, which begins the game.
        Menu.Random = dice ?? rolls;
        Click(withComputer ? Ui.mainMenuPanel.btnComputer : Ui.mainMenuPanel.btnLocal);
        if (quick)
            Click(Ui.selectModePanel.quickModeButton);
        Click(Ui.selectModePanel.btnNext);
        var (colors, count) = withComputer ? (Ui.computerModePanel.colors, Ui.computerModePanel.players)
            : (Ui.localModePanel.colors, Ui.localModePanel.players);
        Click(players == 2 ? count.button2P : players == 3 ? count.button3P : count.button4P);
        colors.color.SelectedPage = color;
        Click(withComputer ? Ui.computerModePanel.btnPlay : Ui.localModePanel.btnPlay);
        return rolls;
    }

    /// <summary>Anywhere but on a token or a button.</summary>
    static void PressBoard() => HeadlessHost.Click(new SKPoint(320, 560));

    /// <summary>
    /// Changes rules and picture together, without a motion or an event. Nothing is caught and
    /// tokens on one square aren't stacked; a test that needs that calls CheckTokenOnSameSquare.
    /// Tokens for which no place is given stay where they are.
    /// </summary>
    static void Put(int player, params int[] places)
    {
        foreach (var (i, place) in places.Index())
        {
            var token = Game.GetToken(player, i)!;
            token.currentPositionIndex = place;
            View.TokenOf(token).Put(place);
        }
    }

    [Fact]
    public void The_back_key_closes_one_thing_after_the_other()
    {
        using var game = Open();
        Click(Ui.mainMenuPanel.btnLocal);
        Click(Ui.selectModePanel.btnQuickInfo, 0.6f);
        Assert.Equal("Quick", Ui.rulesPanel.title.Text);
        // The rules lie over the page of modes, so the first press closes them and leaves that
        // page open.
        HeadlessHost.Press(Key.Escape);
        Assert.Equal("mode", Ui.screen.SelectedPage);
        Click(Ui.selectModePanel.btnNext);
        Click(Ui.localModePanel.players.button3P);
        // Names count from 0, so with three players name2 is the last one shown.
        Assert.Equal((true, false), (Ui.localModePanel.name2.Visible, Ui.localModePanel.name3.Visible));

        foreach (var page in new[] { "mode", "menu" })
        {
            HeadlessHost.Press(Key.Escape);
            Assert.Equal(page, Ui.screen.SelectedPage);
        }
        // A menu has nothing to lose, so it asks nothing.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Every_page_and_question_goes_by_its_own_buttons()
    {
        using var game = Open();
        // Forgets the sounds of the opening, so the list below shows that one press makes exactly
        // one sound.
        game.Sounds.Clear();
        Click(Ui.mainMenuPanel.btnLocal);
        Assert.Equal(["Sound/Ludo/buttonClickSound"], game.Sounds);
        OpenAndClose(Ui.selectModePanel.btnClassicInfo, Ui.rulesPanel, Ui.rulesPanel.btnClose);
        Click(Ui.btnBack);
        Assert.Equal("menu", Ui.screen.SelectedPage);

        Begin(withComputer: false, players: 3);
        OpenAndClose(Ui.gamePlayParentPanel.btnRules, Ui.rulesPanel, Ui.rulesPanel.btnOk);
        Click(Seat(0).DiceHandler, 1);
        OpenAndClose(Ui.btnBack, Ui.quitPanel, Ui.quitPanel.btnStay);
        OpenAndClose(Seat(1).Button_RemovePlayerFromBoard, Ui.removePlayerConfirmationPanel, Ui.removePlayerConfirmationPanel.Button_No);
        // Whoever was to be kept isn't meant by the next question.
        OpenAndClose(Seat(2).Button_RemovePlayerFromBoard, Ui.removePlayerConfirmationPanel, Ui.removePlayerConfirmationPanel.Button_Yes);
        // The question about seat 1 was answered with no. Had it been remembered, the yes to the
        // next question would have removed the wrong player.
        Assert.Equal([0, 1], Game.playerOnBoard.Select(player => player.playerId));
        Assert.False(View.TokenOf(Game.GetToken(2, 0)!).Visible);
        OpenAndClose(Ui.btnBack, Ui.quitPanel, Ui.quitPanel.btnLeave);
        Assert.Equal("menu", Ui.screen.SelectedPage);

        // Waits 0.6 seconds after each press, so the panel has finished opening before its button
        // is used, and finished closing before it must be invisible.
        static void OpenAndClose(Button opener, Component panel, Button closer)
        {
            Click(opener, 0.6f);
            Assert.True(panel.Visible);
            Click(closer, 0.6f);
            Assert.False(panel.Visible);
        }
    }

    /// <summary>
    /// All rows begin with a rival on 31, the common square 5. With a one, 4 reaches it and sends
    /// it back, and 55 gets home on 56. Without any tokens placed all stand in the base, where a
    /// two is of no use.
    /// </summary>
    [Theory]
    [InlineData(2, "No token can move", null)]
    [InlineData(2, "Choose a token", null, 5, 20)]
    [InlineData(6, "A six! Choose a token, then roll again", null, 5, 20)]
    [InlineData(1, "Sent back! Red rolls again", "tokenKill", 4)]
    [InlineData(1, "Roll the die", "tokenReachFinalPosition", 55)]
    public void What_happens_can_be_read_and_heard(int roll, string told, string? sound, params int[] tokens)
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = roll;
        Put(0, tokens);
        Put(2, 31);
        Click(Seat(0).DiceHandler, 0);
        var seen = new HashSet<string>();
        // The line of text may be replaced within moments, so it is collected at every step for
        // 1.2 seconds instead of being read once.
        for (var start = App.Time.Now; App.Time.Now < start + 1.2; HeadlessHost.Run(Time.Step))
            seen.Add(Ui.gamePlayParentPanel.status.Text);
        Assert.Contains(told, seen);
        if (sound != null)
            Assert.Contains($"Sound/Ludo/{sound}", game.Sounds);
        // The first circle is filled just in the row where a token gets home, and the second one
        // in none.
        Assert.Equal((tokens is [55], false), (Seat(0).home0.Color != Color.Clear, Seat(0).home1.Color != Color.Clear));
    }

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 1)]
    public void Each_token_that_has_to_come_home_has_a_circle(bool quick, int circles)
    {
        using var game = Play(withComputer: true, quick: quick).Game;
        // In a game of two the players sit on seats 0 and 2.
        foreach (var seat in new[] { Seat(0), Seat(2) })
            Assert.Equal(circles, new[] { seat.home0, seat.home1, seat.home2, seat.home3 }.Count(home => home.Visible));
    }

    [Fact]
    public void The_menu_begins_anew_for_every_game()
    {
        using var game = Open();
        var (mode, panel) = (Ui.selectModePanel, Ui.computerModePanel);
        Click(Ui.mainMenuPanel.btnComputer);
        Click(mode.quickModeButton);
        Click(mode.btnNext);
        Click(panel.players.button4P);
        panel.colors.color.SelectedPage = "blue";
        Assert.Equal("blue", panel.preview.color.SelectedPage);

        HeadlessHost.Press(Key.Escape);
        // One step back keeps the mode that was chosen.
        Assert.Equal("quick", mode.mode.SelectedPage);
        Click(mode.btnNext);
        // Entering the page of players again resets colour and number, although blue and four were
        // chosen before.
        Assert.Equal(("red", "2"), (panel.colors.color.SelectedPage, panel.players.count.SelectedPage));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Escape);
        Click(Ui.mainMenuPanel.btnLocal);
        // From the main menu everything starts over, the mode included.
        Assert.Equal("classic", mode.mode.SelectedPage);
    }

    [Fact]
    public void The_beginning_and_the_end_of_a_game_are_chances_for_an_ad()
    {
        var (game, _) = Play(withComputer: true);
        using var world = game;
        var ads = AdsAll.Instance;
        // Nothing is shown, but the time of the last chance that was taken is kept.
        (ads._RemoveAds, ads.firstDelayBetweenInterstitial, ads.interstitialFrequency) = (true, 0, 2);
        // The roll takes a second, so a time kept since the beginning of the game would be too old
        // for the half second allowed below.
        Click(Seat(0).DiceHandler, 1);
        HeadlessHost.Press(Key.Escape);
        Click(Ui.quitPanel.btnLeave, 0);
        Assert.InRange(ads.GetElapsedTimeSinceLastInterstitial(), 0, 0.5f);
    }

    [Fact]
    public void Presses_during_the_own_motions_count()
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        Put(0, 10, 20);
        var (dice, tokens) = (Seat(0).DiceHandler, Game.currentPlayerTurn.myTokens);

        // The token is chosen before the die lies still, and the next roll is asked for before the token has arrived.
        Click(dice);
        // The press comes 0.1 seconds after the die was thrown, and the die falls for 0.4, so the
        // choice has to be remembered until then.
        Click(View.TokenOf(tokens[1]), 0.5f);
        // The rules already have the token on 20 + 6 = 26 while its picture still walks.
        Assert.Equal((26, Step.Motion, 6), (tokens[1].currentPositionIndex, Game.WaitsFor, Game.diceValue));
        rolls.Value = 2;
        // This press also comes during the walk. The six gives the same player another turn, and
        // the roll must then happen without a further press, with the new value 2.
        Click(dice, 2);
        Assert.Equal(2, Game.diceValue);
        HeadlessHost.Run(0.5f);
        Assert.Equal(Step.Token, Game.WaitsFor);
        Click(View.TokenOf(tokens[0]), 2);
        // 10 + 2 = 12, and as a two gives no further turn, player 2 is next.
        Assert.Equal((12, 2), (tokens[0].currentPositionIndex, Game.currentPlayerTurn.playerId));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_click_that_brings_the_window_back_moves_no_token()
    {
        var (game, _) = Play(withComputer: false);
        using var running = game;
        Put(0, 10, 20);
        var token = Game.currentPlayerTurn.myTokens[1];
        Click(Seat(0).DiceHandler, 2);
        Assert.Equal(Step.Token, Game.WaitsFor);
        App.Current.Pause(true);
        App.Current.Pause(false);
        Click(View.TokenOf(token), 2);
        // The first click after the pause is swallowed; the second, the same in every way, moves
        // the token by six.
        Assert.Equal(20, token.currentPositionIndex);
        Click(View.TokenOf(token), 2);
        Assert.Equal(26, token.currentPositionIndex);
    }

    [Fact]
    public void The_die_shows_who_may_roll()
    {
        var (game, _) = Play(withComputer: false);
        using var world = game;
        Assert.Equal((true, 1), Die());
        Click(Seat(0).DiceHandler, 0.4f);
        // While the own roll is under way the arrow is gone and the die is half transparent; both
        // come back with the next roll, which the six grants.
        Assert.Equal((false, 0.5f), Die());

        // A token that jumps out of its base leaves no mark there.
        HeadlessHost.Run(0.4f);
        Assert.Empty(Ui.gamePlayParentPanel.OfflineLudoBoard.signs.Children.OfType<UISplash>());
        HeadlessHost.Run(0.2f);
        Assert.Equal((true, 1), Die());

        (bool, float) Die() => (Seat(0).Image_ArrowTurnIndicator.Visible, Seat(0).DiceHandler.DiceSprite.Alpha);
    }

    [Fact]
    public void Tokens_that_share_a_square_are_large_while_they_can_be_chosen()
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 3;
        // The token on 20 makes a real choice. With just the two on one square the game would move
        // by itself and nothing would be offered.
        Put(0, 10, 10, 20);
        Game.CheckTokenOnSameSquare(10);
        HeadlessHost.Run(0.2f);
        var tokens = Game.currentPlayerTurn.myTokens;
        Assert.Equal(0.846f, View.TokenOf(tokens[0]).ScaleX, 3);
        // The colour of the goal before anything is offered, as a measure for the two comparisons
        // below.
        var bare = Target();
        Click(Seat(0).DiceHandler, 0.6f);
        Assert.Equal(1, View.TokenOf(tokens[0]).ScaleX);
        // Meanwhile its way is marked.
        Assert.NotEqual(bare, Target());
        Click(View.TokenOf(tokens[2]));
        // The choice is over, so the two that stayed share their square in the small size again
        // and the mark on the goal is gone.
        Assert.Equal(0.846f, View.TokenOf(tokens[0]).ScaleX, 3);
        Assert.Equal(bare, Target());

        // Reads the pixel on place 13, where the first token would get with 10 + 3. The point on
        // the board is turned into one on the screen first.
        SKColor Target()
        {
            var at = Ui.gamePlayParentPanel.OfflineLudoBoard.LocalToGlobal(UIToken.OnBoard(tokens[0].PointOf(13)));
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
            return picture.GetPixel((int)at.X, (int)at.Y);
        }
    }

    [Theory]
    [InlineData(0)]
    // More than eight on one square keep their places.
    [InlineData(4)]
    public void Tokens_that_can_be_chosen_stand_before_their_rivals_and_the_space_bar_moves_the_foremost(int others)
    {
        var (game, rolls) = Play(withComputer: false, players: 4);
        using var _ = game;
        rolls.Value = 1;
        // All but the last token stand on one start square.
        Put(0, 8, 8, 8, 20);
        // 47 of player 1 and 34 of player 2 are both the common square 8. With three own tokens
        // and two or six rivals, five or nine stand there, which covers both sides of the limit of
        // eight.
        Put(1, 47, 47);
        Put(2, [.. Enumerable.Repeat(34, others)]);
        Game.CheckTokenOnSameSquare(8);
        HeadlessHost.Run(0.2f);
        var own = Game.GetPlayer(0)!.myTokens;
        var rivals = Game.GetPlayer(1)!.myTokens[..2].Concat(Game.GetPlayer(2)!.myTokens[..others]).Select(View.TokenOf).ToArray();
        Click(Seat(0).DiceHandler, 0.8f);
        Assert.All(own[..3], token => Assert.All(rivals, rival => Assert.True(IsBefore(View.TokenOf(token), rival))));

        // One press shows the token, the next one chooses it.
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Run(0.2f);
        // The child with the highest index is drawn last and so lies on top.
        var foremost = own.MaxBy(token => View.TokenOf(token).Parent!.GetChildIndex(View.TokenOf(token)))!;
        Assert.Equal(View.TokenOf(foremost), App.Stage.Focus);
        var from = foremost.currentPositionIndex;
        HeadlessHost.Press(Key.Space);
        // No time has run since the press: the place in the rules changes at once.
        Assert.Equal(from + 1, foremost.currentPositionIndex);
    }

    /// <summary>Tab comes while the token still moves, or in the next turn.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void After_a_token_was_moved_by_keys_tab_and_the_space_bar_roll_again(float pause)
    {
        // Both pauses add up to two seconds in all, so the second player has the turn in either
        // case; what differs is whether Tab comes before or after the change of turn.
        using var game = MoveByKeys(withComputer: false);
        HeadlessHost.Run(pause);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Run(2 - pause);
        Assert.Equal((2, Step.Dice), (Game.currentPlayerTurn.playerId, Game.WaitsFor));
        HeadlessHost.Press(Key.Space);
        Assert.Equal(Step.Motion, Game.WaitsFor);
    }

    [Fact]
    public void After_a_token_was_moved_by_keys_tab_and_the_space_bar_end_a_computers_turn()
    {
        using var game = MoveByKeys(withComputer: true);
        // Goes on step by step, to act in the first moment of the computer's turn.
        while (!Game.currentPlayerTurn.IsComputer)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Space);
        // The space bar works like a press on the board here and finishes the computer's whole
        // turn at once, so player 0 can roll without any more time passing.
        Assert.Equal((0, Step.Dice), (Game.currentPlayerTurn.playerId, Game.WaitsFor));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void While_a_token_is_to_be_chosen_tab_leads_to_the_next_one_and_never_to_the_spent_die(bool byKeys)
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 1;
        // Two tokens on different squares, so a one leads to a choice.
        Put(0, 8, 20);
        if (byKeys)
            HeadlessHost.Press(Key.Space);
        else
            HeadlessHost.Click(Seat(0).DiceHandler);
        HeadlessHost.Run(0.8f);
        var first = App.Stage.Focus;
        HeadlessHost.Press(Key.Tab);
        var token = Assert.IsType<UIToken>(App.Stage.Focus);
        Assert.NotEqual(first, token);
        // Goes once round with Tab, back to the token where it began, and must not meet a die on
        // the way.
        do
        {
            HeadlessHost.Press(Key.Tab);
            Assert.IsNotType<UIDice>(App.Stage.Focus);
        }
        while (App.Stage.Focus != token);
        // Enter chooses a token just as the space bar does.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(Step.Motion, Game.WaitsFor);
    }

    /// <summary>The second half of a double press on the die isn't meant for the token to which the ring has jumped.</summary>
    [Theory]
    [InlineData(0.1f, Step.Token)]
    [InlineData(0.2f, Step.Motion)]
    public void A_token_takes_the_space_bar_once_its_ring_can_be_seen_and_a_click_at_once(float pause, Step next)
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 8, 20);
        HeadlessHost.Press(Key.Space);
        // Stops at the first step in which a token can be chosen, so that the pause is measured
        // from there.
        while (Game.WaitsFor != Step.Token)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(pause);
        var token = Assert.IsType<UIToken>(App.Stage.Focus);
        HeadlessHost.Press(Key.Space);
        // After 0.1 seconds the key is still ignored, after 0.2 it counts. The limit lies between
        // the two.
        Assert.Equal(next, Game.WaitsFor);
        // In the first case this click makes the choice that the key was refused; in the second
        // the token is already on its way.
        HeadlessHost.Click(token);
        Assert.NotEqual(Step.Token, Game.WaitsFor);
    }

    [Fact]
    public void Whoever_stays_is_led_back_to_what_can_be_pressed()
    {
        var (game, rolls) = Play(withComputer: false, players: 3);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 8, 20);
        Put(1, 8, 20);
        Click(Seat(0).DiceHandler, 0.8f);
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Run(2);
        // Player 1 has to roll now, so after the question has gone Tab leads to that player's die.
        Assert.Equal(Seat(1).DiceHandler, StayAndGoOn());
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Run(0.8f);
        // The same again in the middle of a choice: now Tab has to lead to one of the tokens that
        // can be chosen.
        Assert.Contains(StayAndGoOn(), Game.GetPlayer(1)!.myTokens[..2].Select(View.TokenOf));

        // By Tab to the way back, and Enter.
        static Element? StayAndGoOn()
        {
            // Relies on Tab reaching the way back from anywhere; otherwise the loop wouldn't end.
            while (App.Stage.Focus != Ui.btnBack)
                HeadlessHost.Press(Key.Tab);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.6f);
            // The second Enter goes to the button that has the focus as the question opens, and
            // that one stays in the game.
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.6f);
            Assert.False(Ui.quitPanel.Visible);
            HeadlessHost.Press(Key.Tab);
            return App.Stage.Focus;
        }
    }

    /// <summary>
    /// The die is clicked, then the first press of the space bar shows which token is meant and the
    /// second moves it. It returns while that token still walks, so the caller decides how much
    /// time passes.
    /// </summary>
    static TestGame MoveByKeys(bool withComputer)
    {
        var (game, rolls) = Play(withComputer);
        rolls.Value = 1;
        Put(0, 8, 20);
        Click(Seat(0).DiceHandler, 0.8f);
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Press(Key.Space);
        return game;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_rolls_for_another(bool withComputer)
    {
        var (game, rolls) = Play(withComputer);
        using var _ = game;
        rolls.Value = 1;
        // The single token that can move goes by itself, so no choice comes between.
        Put(0, 4);
        Click(Seat(0).DiceHandler, 0.5f);
        // A second press during the own motion is kept for a following roll. This one gives no
        // further turn, so the press must be dropped and not roll for player 2.
        Click(Seat(0).DiceHandler, 0);
        while (Game.currentPlayerTurn.playerId == 0)
            HeadlessHost.Run(Time.Step);
        Assert.Equal(Step.Dice, Game.WaitsFor);

        Click(Seat(2).DiceHandler, 0);
        // On a computer's die a press has no effect; among people at one table it belongs to
        // whoever has the turn.
        Assert.Equal(withComputer ? Step.Dice : Step.Motion, Game.WaitsFor);
    }

    /// <summary>
    /// Rolling a one, 4 reaches the common square 5, where the rival's 31 is. In the second row 24
    /// reaches 25, which is the rival's Wrap, (51 + 26) % 52; from there the way back is almost the
    /// whole round and takes longer.
    /// </summary>
    [Theory]
    // The rival stands on the way, or on the square before its start.
    [InlineData(4, 31, 2.2)]
    [InlineData(24, OfflineTokenHandler.CIRCULAR_ROUND_LAST_POSITION, 3.1)]
    public void Everything_takes_its_time(int from, int rival, double wayBack)
    {
        var (game, rolls) = Play(withComputer: true, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, from);
        Put(2, rival);
        var (last, times) = (0.0, new List<(Type, double)>());
        Game.Happened += what =>
        {
            if (what is not (DiceRolled or TokenMoved or TokensKilled or Paused or TurnBegan))
                return;
            // Each entry holds the time since the event before it, rounded to tenths. The first
            // one has nothing to be measured from, which is why both comparisons skip it.
            times.Add((what.GetType(), Math.Round(App.Time.Now - last, 1)));
            last = App.Time.Now;
        };

        Click(Seat(0).DiceHandler, 5);
        // 0.4 seconds are for the die and 0.5 for a walk of one square.
        Assert.Equal([(typeof(TokenMoved), 0.4), (typeof(TokensKilled), 0.5), (typeof(TurnBegan), wayBack)], times[1..]);

        // Now the computer has a turn, and can do nothing with it.
        times.Clear();
        // The catch gave player 0 another turn, so the die is free to be pressed again.
        Click(Seat(0).DiceHandler, 5);
        Assert.Equal(
        [
            (typeof(TokenMoved), 0.4), (typeof(Paused), 0.5), (typeof(TurnBegan), 0.5),
            (typeof(DiceRolled), 0.3), (typeof(Paused), 0.4), (typeof(TurnBegan), 0.5),
        ], times[1..]);
    }

    /// <summary>Somebody looks at every frame: whatever changes its place, its size or its row goes there.</summary>
    [Theory]
    // A token comes to another, leaves it by itself or by choice, and comes home, followed by those on a square and in the base.
    [InlineData(4, 5, 8)]
    [InlineData(5, 5, 8)]
    [InlineData(5, 5, 8, 20)]
    [InlineData(55, 20, 25)]
    public void No_token_jumps(int from, int other, float farthest, int third = OfflineTokenHandler.START_POSITION)
    {
        var (game, rolls) = Play(withComputer: false, players: 3, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, from, other, third);
        // A quick game starts with closed columns; it is opened so that the token on 55 counts as
        // having got there rightfully and can finish.
        Game.GetPlayer(0)!.isAllowToEnterTokenIntoHomePath = true;
        Game.CheckTokenOnSameSquare(other);
        HeadlessHost.Run(0.2f);
        HeadlessHost.Click(Seat(0).DiceHandler);

        var others = Game.GetPlayer(0)!.myTokens.Skip(1).Select(View.TokenOf).ToArray();
        var last = others.Select(Seen).ToArray();
        for (var end = App.Time.Now + 2; App.Time.Now < end; HeadlessHost.Run(Time.Step))
        {
            // Tapped at every step, which chooses the first token as soon as there is a choice and
            // changes nothing at other times.
            Game.TokenTapped(Game.GetToken(0, 0)!);
            foreach (var (i, now) in others.Select(Seen).Index())
            {
                // Measured at the middle of the lower edge, where a token stands, so that a change
                // of size doesn't count as a move. The last row allows more, since the win sends
                // the others home from far away.
                Assert.InRange(SKPoint.Distance(new(now.MidX, now.Bottom), new(last[i].MidX, last[i].Bottom)), 0, farthest);
                Assert.InRange(now.Width / last[i].Width, 0.92f, 1.08f);
                last[i] = now;
            }
        }

        // The outline on the screen, with place and scale of everything around the token included.
        static SKRect Seen(UIToken token) => token.LocalToGlobal(token.Area);
    }

    /// <summary>
    /// In the first row both meet on the common square 24, as (50 + 26) % 52 = 24. In the second
    /// they meet on 13, a start square, where nobody is caught.
    /// </summary>
    [Theory]
    // The rival is caught, and stands on a start square, where both stay.
    [InlineData(23, 50)]
    [InlineData(12, 39)]
    public void Whoever_comes_to_a_square_is_not_hidden_by_who_was_there(int from, int rival)
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 1;
        // The rival's second token on 42 stands on the common square 16, which the caught one
        // passes as it runs back from 24.
        Put(0, from);
        // On the way back.
        Put(2, rival, 42);
        var (comes, stands, passed) =
            (View.TokenOf(Game.GetToken(0, 0)!), View.TokenOf(Game.GetToken(2, 0)!), View.TokenOf(Game.GetToken(2, 1)!));
        HeadlessHost.Click(Seat(0).DiceHandler);
        // Runs until the newcomer is level with the one who was there; from then on they overlap.
        while (Game.WaitsFor != Step.Motion || comes.X != stands.X)
            HeadlessHost.Run(Time.Step);
        for (var end = App.Time.Now + 0.3; App.Time.Now < end; HeadlessHost.Run(Time.Step))
            Assert.True(IsBefore(comes, stands));
        // Whoever runs back passes behind the token on its way. The order matters just while both
        // are at about the same height, hence the other half of the condition.
        for (var end = App.Time.Now + 0.7; App.Time.Now < end; HeadlessHost.Run(Time.Step))
            Assert.True(Math.Abs(passed.Y - stands.Y) > 1 || IsBefore(passed, stands));
    }

    [Fact]
    public void Tokens_of_one_colour_part_without_changing_their_order()
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 1;
        // A one brings the first token from 24 to the second on 25, and because both could move,
        // it has to be chosen.
        Put(0, 24, 25);
        var (comes, stands) = (View.TokenOf(Game.GetToken(0, 0)!), View.TokenOf(Game.GetToken(0, 1)!));
        Click(Seat(0).DiceHandler, 0.6f);
        HeadlessHost.Click(comes);
        HeadlessHost.Run(0.4f);
        Assert.Equal(stands.X, comes.X, 1);
        // They stand on the same point for a moment and then move apart to share the square; the
        // test waits for that.
        while (Math.Abs(comes.X - stands.X) < 1)
            HeadlessHost.Run(Time.Step);
        // The second token was on top before. Were the order changed now, one would visibly jump
        // through the other.
        for (var end = App.Time.Now + 0.3; App.Time.Now < end; HeadlessHost.Run(Time.Step))
            Assert.False(IsBefore(comes, stands));
    }

    [Fact]
    public void Whoever_leaves_a_shared_square_comes_forward_first()
    {
        var (game, rolls) = Play(withComputer: false);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 8);
        // 34 is the same start square as 8 for player 0, so the two share it, and the rival is on
        // top at first.
        Put(2, 34);
        Game.CheckTokenOnSameSquare(8);
        HeadlessHost.Run(0.2f);
        var (goes, stays) = (View.TokenOf(Game.GetToken(0, 0)!), View.TokenOf(Game.GetToken(2, 0)!));
        Assert.False(IsBefore(goes, stays));
        HeadlessHost.Click(Seat(0).DiceHandler);
        var seen = 0;
        // Counts the steps in which the token is already in front but still less than 12 pixels
        // away. Too few would mean that it came forward too late, too many that it hung about
        // before leaving.
        for (var start = goes.X; Math.Abs(goes.X - start) < 12; HeadlessHost.Run(Time.Step))
            seen += IsBefore(goes, stays) ? 1 : 0;
        Assert.InRange(seen, 10, 20);
    }

    /// <summary>
    /// Children are drawn in their order, so the higher index covers the lower. Both tokens need
    /// the same parent, as an index means nothing across two.
    /// </summary>
    static bool IsBefore(UIToken one, UIToken other) => one.Parent!.GetChildIndex(one) > other.Parent!.GetChildIndex(other);

    [Fact]
    public void A_token_that_still_runs_back_can_set_out_again()
    {
        var (game, rolls) = Play(withComputer: false, players: 3);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 4);
        // 44 is the common square 5, (44 + 13) % 52, where the one leads player 0's token.
        Put(1, 44);
        Click(Seat(0).DiceHandler, 1.2f);
        // After 1.2 seconds die and walk are over and the caught token runs back. The removal
        // hands the turn to player 1, whose six sends out that very token.
        Game.RemovePlayerFromTheGamePlay(Game.currentPlayerTurn);
        rolls.Value = 6;
        Click(Seat(1).DiceHandler, 3);
        var token = Game.GetToken(1, 0)!;
        var (at, shown) = (UIToken.OnBoard(token.PointOf(0)), View.TokenOf(token));
        // The end of the old run must not pull the picture back into the base after the new way
        // has begun.
        Assert.Equal((0, at.X, at.Y), (token.currentPositionIndex, shown.X, shown.Y));
    }

    [Fact]
    public void A_token_that_still_runs_back_is_home_with_the_winner()
    {
        var (game, rolls) = Play(withComputer: true, quick: true);
        using var _ = game;
        // With a three 55 can't move, so the other token goes by itself to 23. There the rival's
        // 48 + 1 catches it, as (49 + 26) % 52 = 23.
        Put(0, 55, 20);
        Put(2, 48);
        Game.GetPlayer(0)!.isAllowToEnterTokenIntoHomePath = true;
        rolls.Value = 3;
        Click(Seat(0).DiceHandler);
        while (Game.currentPlayerTurn.playerId == 0)
            PressBoard();

        // The computer catches the token, and the player is too quick to see it come back.
        rolls.Value = 1;
        while (Game.currentPlayerTurn.playerId == 2)
            PressBoard();
        var caught = Game.GetToken(0, 1)!;
        Assert.Equal(OfflineTokenHandler.START_POSITION, caught.currentPositionIndex);
        // The one brings 55 home and wins the quick game while the caught token is still on its
        // way back.
        Click(Seat(0).DiceHandler);
        while (Game.WaitsFor != Step.Nothing)
            PressBoard();
        HeadlessHost.Run(3);
        // A winner's tokens all count as home, so the picture has to end there and not in the
        // base, whatever run was still going on.
        var (home, shown) = (UIToken.OnBoard(caught.PointOf(OfflineTokenHandler.FINAL_POSITION)), View.TokenOf(caught));
        Assert.Equal((home.X, home.Y), (shown.X, shown.Y));
    }

    /// <summary>
    /// The last column is the place of player 2's token at the end: 31 if the catch never came
    /// about, -1, which is the base, if it had happened before player 0 left.
    /// </summary>
    [Theory]
    // While the die falls, while the token walks, while the one it has caught runs back.
    [InlineData(0.2f, 31)]
    [InlineData(0.5f, 31)]
    [InlineData(1.5f, -1)]
    public void Who_leaves_in_the_middle_of_something_stops_nobody_else(float after, int rival)
    {
        var (game, rolls) = Play(withComputer: false, players: 3);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 4);
        Put(2, 31);
        // Fills a circle by hand, to show that leaving empties it again.
        Seat(0).ShowTokensHome(1);
        Click(Seat(0).DiceHandler, after);
        Game.RemovePlayerFromTheGamePlay(Game.currentPlayerTurn);
        Assert.Equal(("left", "turn"), (Seat(0).state.SelectedPage, Seat(1).state.SelectedPage));
        Assert.Equal(Seat(1).home0.Color, Seat(0).home0.Color);
        // Two are left, and no one else may be removed.
        Assert.False(Seat(1).Button_RemovePlayerFromBoard.Visible);

        // From here on nothing may come from the broken turn: four seconds later neither the turn
        // nor the number of sounds has changed.
        var (turn, sounds) = (Game.Turn, game.Sounds.Count);
        HeadlessHost.Run(4);
        Assert.Equal(sounds, game.Sounds.Count);
        Assert.Equal((turn, 1, Step.Dice), (Game.Turn, Game.currentPlayerTurn.playerId, Game.WaitsFor));
        // With player 0 gone, index 1 is player 2.
        var token = Game.playerOnBoard[1].myTokens[0];
        Assert.Equal(rival, token.currentPositionIndex);
        var at = UIToken.OnBoard(token.PointOf(rival));
        Assert.Equal((at.X, at.Y), (View.TokenOf(token).X, View.TokenOf(token).Y));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_question_names_who_shall_leave_and_goes_when_it_is_pointless()
    {
        var (game, _) = Play(withComputer: false, players: 4);
        using var world = game;
        // Whoever knows the question answers before it has grown.
        Click(Seat(2).Button_RemovePlayerFromBoard, 0);
        Assert.Equal((2, "Are you sure you want to remove Green?"),
            (Ui.removePlayerConfirmationPanel.color.SelectedIndex, Ui.removePlayerConfirmationPanel.Text_Message.Text));
        // Pressed by its place on the screen, because the panel is still growing; the removal
        // below shows that the answer was taken.
        HeadlessHost.Click(new SKPoint(320, 710));
        HeadlessHost.Run(0.6f);
        Assert.Equal([0, 1, 3], Game.playerOnBoard.Select(player => player.playerId));
        Assert.Equal(["turn", "waits", "left", "waits"], Enumerable.Range(0, 4).Select(player => Seat(player).state.SelectedPage));

        Click(Seat(1).Button_RemovePlayerFromBoard, 0.6f);
        Assert.True(Ui.removePlayerConfirmationPanel.Touchable);
        // The list is 0, 1, 3 by now, so index 2 is player 3. That leaves two players, and the
        // open question about player 1 can't be carried out any more.
        Game.RemovePlayerFromTheGamePlay(Game.playerOnBoard[2]);
        Assert.False(Ui.removePlayerConfirmationPanel.Touchable);
        Assert.DoesNotContain(Enumerable.Range(0, 4), player => Seat(player).Button_RemovePlayerFromBoard.Visible);
    }

    /// <summary>
    /// Four play, so one more may go after either removal. The question closes just when the player
    /// it asks about is the one who left.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void The_question_stays_while_whoever_it_is_about_still_plays(int leaves, bool isAsked)
    {
        var (game, _) = Play(withComputer: false, players: 4);
        using var world = game;
        Click(Seat(2).Button_RemovePlayerFromBoard, 0.6f);
        Game.RemovePlayerFromTheGamePlay(Game.GetPlayer(leaves)!);
        Assert.Equal(isAsked, Ui.removePlayerConfirmationPanel.Touchable);
    }

    [Fact]
    public void Nobody_can_be_removed_once_only_two_still_play()
    {
        var (game, rolls) = Play(withComputer: false, players: 3, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 55);
        Game.currentPlayerTurn.isAllowToEnterTokenIntoHomePath = true;
        Click(Seat(0).DiceHandler);
        // Asked while the winning token is still on its last step. By the time it is home two are
        // left, and the question has to go without an answer.
        Click(Seat(1).Button_RemovePlayerFromBoard, 1.5f);
        Assert.Equal(("won", 1), (Seat(0).state.SelectedPage, Game.currentPlayerTurn.playerId));
        Assert.False(Ui.removePlayerConfirmationPanel.Touchable);
        Assert.DoesNotContain(Enumerable.Range(0, 3), player => Seat(player).Button_RemovePlayerFromBoard.Visible);
    }

    [Theory]
    [InlineData(1, 1, 0, 0)]
    [InlineData(2, 0.846f, -0.05f, 0)]
    [InlineData(5, 0.615f, -0.08f, 0.07f)]
    [InlineData(8, 0.385f, -0.11f, 0.05f)]
    // More than eight keep their places and become still smaller.
    [InlineData(9, 0.308f, 0, 0)]
    public void Tokens_on_one_square_make_room(int count, float scale, float x, float y)
    {
        var (game, _) = Play(withComputer: false, players: 4);
        using var world = game;
        // All players' ways cross on the first one's start.
        for (var i = 0; i < count; i++)
        {
            // Hands out four tokens per player: the fifth is the first one of player 1, the ninth
            // the first one of player 2.
            var token = Game.GetToken(i / 4, i % 4)!;
            // The same square in each player's own count: 39 + 13 and 26 + 26 both make 52, which
            // is square 0.
            token.currentPositionIndex = new[] { 0, 39, 26 }[i / 4];
            View.TokenOf(token).Put(token.currentPositionIndex);
        }
        Game.CheckTokenOnSameSquare(0);
        HeadlessHost.Run(0.2f);
        var first = View.TokenOf(Game.GetToken(0, 0)!);
        // x and y are the offset of the first token from the middle of the square, in the units of
        // the board and not in pixels.
        var at = UIToken.OnBoard(GlobalStorage.globalPositions[0] + new System.Numerics.Vector2(x, y));
        Assert.Equal((scale, at.X, at.Y), (MathF.Round(first.ScaleX, 3), first.X, first.Y));
    }

    [Fact]
    public void A_closed_column_has_a_turning_sign_and_steps_leave_their_mark()
    {
        var (game, rolls) = Play(withComputer: false, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 4);
        Put(2, 31);
        var signs = Ui.gamePlayParentPanel.OfflineLudoBoard.signs;
        var closed = signs.Children.OfType<Picture>().ToList();
        // Both columns are closed at first, as nobody has caught anyone yet in this quick game.
        Assert.Equal(["ludo-closed-red", "ludo-closed-green"], closed.Select(sign => Path.GetFileName(sign.Address)));
        var turn = closed[0].Rotation;
        Click(Seat(0).DiceHandler, 0.8f);
        Assert.NotEqual(turn, closed[0].Rotation);
        var mark = signs.Children.OfType<UISplash>().Single();
        // The mark lies on 4, the square the token has left, and not on the one it goes to.
        var left = UIToken.OnBoard(GlobalStorage.playersPathPositions[0][4]);
        Assert.Equal((left.X, left.Y), (mark.X, mark.Y));

        // The first one caught opens the way.
        HeadlessHost.Run(0.5f);
        // 4 + 1 has caught the rival on its 31, so the red sign goes while the green one stays.
        Assert.Equal([closed[1]], signs.Children.OfType<Picture>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_computer_plays_on_behind_the_question_and_the_winners_go_back_to_the_menu(bool byKey)
    {
        var (game, rolls) = Play(withComputer: true, quick: true);
        using var _ = game;
        rolls.Value = 3;
        // The computer is three steps from home. Player 0 can't leave the base with a three, so
        // the computer's own roll ends the game.
        Put(2, 53);
        Game.playerOnBoard[1].isAllowToEnterTokenIntoHomePath = true;
        Click(Seat(0).DiceHandler);
        HeadlessHost.Press(Key.Escape);
        // The question is open all the while and stops neither the computer nor the winners'
        // panel.
        HeadlessHost.Run(5);
        Assert.Equal((Step.Nothing, true), (Game.WaitsFor, Ui.winnerPanel.Visible));
        Assert.Equal("Computer 1 has won!", Ui.winnerPanel.title.Text);
        Assert.Equal([("Computer 1", "green"), ("You", "red")],
            new[] { Ui.winnerPanel.row0, Ui.winnerPanel.row1 }.Select(row => (row.Title, row.color.SelectedPage)));
        Assert.False(Ui.winnerPanel.row2.Visible);

        if (byKey)
            HeadlessHost.Press(Key.Escape);
        else
            HeadlessHost.Click(Ui.winnerPanel.btnHome);
        HeadlessHost.Run(1);
        // Either way out also takes the finished game off the scene.
        Assert.Equal(("menu", 0), (Ui.screen.SelectedPage, App.Scenes.Objects.OfType<OfflineGameView>().Count()));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_break_comes_after_the_winners_and_never_as_a_game_begins()
    {
        using var game = Open();
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.delayBetweenInterstitial, ads.interstitialFrequency) = (0, 0, 1);
        var rolls = Begin(withComputer: false, quick: true);
        // The settings let a break come at the first chance and without delay, and still the start
        // of a game shows none.
        Assert.Null(App.Root.TopWindow);

        rolls.Value = 1;
        Put(0, 55);
        Game.currentPlayerTurn.isAllowToEnterTokenIntoHomePath = true;
        Click(Seat(0).DiceHandler, 3);
        Click(Ui.winnerPanel.btnAgain);
        Assert.IsType<UI.Hub.UIHouseInterstitial>(App.Root.TopWindow?.ContentPane);
        // The new game already waits behind the break for its first roll.
        Assert.Equal(Step.Dice, Game.WaitsFor);
    }

    [Theory]
    [InlineData(true, 4)]
    [InlineData(false, 3)]
    public void A_new_game_is_the_same_once_more(bool withComputer, int players)
    {
        using var game = Open();
        Ui.localModePanel.name1.input.Text = "Bo";
        Begin(withComputer, players, quick: true, color: "green");
        var table = Table();
        // Colour 2 is green, the first player's choice. Players can be sent away just where people
        // share the table, not with computers.
        Assert.Equal((2, !withComputer), (Game.playerOnBoard[0].myTokensColor, Seat(1).Button_RemovePlayerFromBoard.Visible));

        // Whoever was sent away plays again.
        Game.RemovePlayerFromTheGamePlay(Game.playerOnBoard[1]);
        // Opens the panel directly instead of playing to the end, and with one player missing from
        // the list.
        Menu.OpenWinnerPanel(Game.playerOnBoard);
        HeadlessHost.Run(0.6f);
        Click(Ui.winnerPanel.btnAgain);
        HeadlessHost.Run(0.5f);
        Assert.Equal(table, Table());
        Assert.Equal((false, Step.Dice), (Ui.winnerPanel.Visible, Game.WaitsFor));

        // Describes the table in one text, so a single comparison covers names, seats, colours and
        // buttons. The numbers of tokens and signs would show pieces left over from the game
        // before.
        string Table()
        {
            var board = Ui.gamePlayParentPanel.OfflineLudoBoard;
            return $"{Ui.about.Text}, {board.tokens.NumChildren} tokens, {board.signs.NumChildren} signs: "
                + string.Join(", ", Game.playerOnBoard.Select(player => (Seat(player.playerId).playerName.Text, player.playerId,
                    player.myTokensColor, player.IsComputer, Seat(player.playerId).Button_RemovePlayerFromBoard.Visible)));
        }
    }

    [Fact]
    public void Once_nobody_else_plays_the_computers_settle_their_places_in_no_time()
    {
        var (game, rolls) = Play(withComputer: true, players: 4, quick: true);
        using var _ = game;
        rolls.Value = 1;
        foreach (var player in Game.playerOnBoard)
        {
            // Player 0 gets home with the first one. The computers need ten steps each, so there
            // are enough turns for a fair average.
            Put(player.playerId, player.playerId == 0 ? 55 : 46);
            player.isAllowToEnterTokenIntoHomePath = true;
        }
        Click(Seat(0).DiceHandler, 1.2f);
        game.Sounds.Clear();
        var (start, turn) = (App.Time.Now, Game.Turn);
        while (!Game.IsOver)
            HeadlessHost.Run(Time.Step);

        // Each one's turn is a single glance, and no die rattles for it.
        Assert.InRange((App.Time.Now - start) / (Game.Turn - turn), 0.25, 0.35);
        Assert.DoesNotContain("Sound/Ludo/rollDice", game.Sounds);
        Assert.Contains("Sound/Ludo/tokenMove", game.Sounds);
        // Nobody can lose anything any more.
        App.Current.Close();
        // Closing quits at once, without the question that a running game would bring up.
        Assert.True(((HeadlessHost)App.Host).HasQuit);
    }

    [Fact]
    public void The_last_presses_of_a_game_do_not_send_the_winners_away()
    {
        var (game, rolls) = Play(withComputer: false, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 55);
        Game.currentPlayerTurn.isAllowToEnterTokenIntoHomePath = true;
        Click(Seat(0).DiceHandler, 1);
        // The rules are through before the winners are shown.
        Assert.Equal(Step.Nothing, Game.WaitsFor);

        // The last token bursts into the light before the places cover it, and nothing disturbs that.
        PressBoard();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.6f);
        // Neither the press on the board nor the back key has brought the panel forward or opened
        // the question.
        Assert.Equal((false, false), (Ui.winnerPanel.Visible, Ui.quitPanel.Visible));
        HeadlessHost.Run(0.5f);
        Assert.Equal("Red has won!", Ui.winnerPanel.title.Text);
        Click(Ui.winnerPanel.btnAgain, 0);
        HeadlessHost.Press(Key.Enter);
        // Click and Enter come at the moment the panel appears and are ignored; 0.4 seconds later
        // the same button works.
        Assert.Equal(Step.Nothing, Game.WaitsFor);
        HeadlessHost.Run(0.4f);
        Click(Ui.winnerPanel.btnAgain);
        Assert.Equal(Step.Dice, Game.WaitsFor);
    }

    [Theory]
    [InlineData(true, 0.1f)]
    [InlineData(true, 0.45f)]
    [InlineData(false, 0.45f)]
    public void Who_presses_on_and_on_sees_who_has_won(bool isKey, float pause)
    {
        var (game, rolls) = Play(withComputer: false, quick: true);
        using var _ = game;
        rolls.Value = 1;
        Put(0, 55);
        Game.currentPlayerTurn.isAllowToEnterTokenIntoHomePath = true;
        Click(Seat(0).DiceHandler);
        // Holds on to the finished game, so that the condition below ends when a new one takes its
        // place, even if a panel were visible again.
        var won = Game;
        // For the keyboard null is passed in place of a button. However fast the presses follow,
        // the panel has to last between 1.5 and 2.1.
        Assert.InRange(HurriedHand.See(() => Ui.winnerPanel.Visible && Game == won, isKey ? null : Ui.winnerPanel.btnAgain, pause), 1.5, 2.1);
        Assert.Equal(Step.Dice, Game.WaitsFor);
    }

    [Theory]
    [InlineData(true, "You are first! The others play on", "You are first! The others play on")]
    // Whoever sits at the table reads it until the next one rolls.
    [InlineData(false, "Red is first! The others play on", "Choose a token")]
    public void Who_is_through_before_the_others_is_told_so(bool withComputer, string told, string later)
    {
        var (game, rolls) = Play(withComputer, players: 4);
        using var _ = game;
        rolls.Value = 1;
        // The last token needs one step, so player 0 is first and three others play on. Player 1
        // gets two tokens in the open, to have a choice with the next roll.
        Put(0, 55, 56, 56, 56);
        Put(1, 10, 20);
        Click(Seat(0).DiceHandler, 1.5f);
        Assert.Equal(1, Game.currentPlayerTurn.playerId);
        Assert.Equal(told, Ui.gamePlayParentPanel.status.Text);
        // On a computer's die this press does nothing, so the text stays. A person at the table
        // really rolls, and the text gives way to the choice.
        Click(Seat(1).DiceHandler, 0.5f);
        Assert.Equal(later, Ui.gamePlayParentPanel.status.Text);
    }

    /// <summary>
    /// There is one badge fewer than players, since the game ends with a single one left. With two
    /// players the winner gets a crown instead of a number.
    /// </summary>
    [Theory]
    [InlineData(2, "crown")]
    [InlineData(3, "rank-1", "rank-2")]
    [InlineData(4, "rank-1", "rank-2", "rank-3")]
    public void A_seat_shows_the_place_that_the_result_tells(int players, params string[] badges)
    {
        var (game, rolls) = Play(withComputer: false, players);
        using var _ = game;
        rolls.Value = 1;
        // Everyone is one step from home, so each roll of a one finishes whoever has the turn, and
        // the places follow the order of the seats.
        foreach (var player in Game.playerOnBoard.ToArray())
            Put(player.playerId, 55, 56, 56, 56);
        foreach (var badge in badges)
        {
            var winner = Seat(Game.currentPlayerTurn.playerId);
            Click(winner.DiceHandler, 1.5f);
            Assert.Equal($"pictures/boards/ludo-{badge}", BadgeOf(winner));
        }
        HeadlessHost.Run(1);
        if (players > 2)
            Assert.Equal(badges, new[] { Ui.winnerPanel.row0, Ui.winnerPanel.row1, Ui.winnerPanel.row2 }.Take(players - 1)
                .Select(row => BadgeOf(row).Split("ludo-")[1]));

        // Takes the last picture that is shown, which is the one lying on top, and compares it by
        // its address.
        static string BadgeOf(Component on) => on.Children.OfType<Picture>().Last(picture => picture.IsShown).Address;
    }

    [Fact]
    public void One_press_on_the_board_is_enough_for_each_computer_player()
    {
        var (game, rolls) = Play(withComputer: true, players: 4);
        using var _ = game;
        rolls.Value = 3;
        for (var player = 0; player < 4; player++)
            Put(player, 10);
        Click(Seat(0).DiceHandler);
        while (Game.currentPlayerTurn.playerId == 0)
            PressBoard();
        // Each press ends one computer's whole turn: from player 1 to 2, to 3, and to 0. The
        // fourth press finds the player's own turn and changes nothing.
        foreach (var next in new[] { 2, 3, 0, 0 })
        {
            PressBoard();
            Assert.Equal(next, Game.currentPlayerTurn.playerId);
        }
        // Nobody rolls for the player, and the tokens stand where they belong.
        Assert.Equal(Step.Dice, Game.WaitsFor);
        HeadlessHost.Run(0.2f);
        foreach (var token in Enumerable.Range(0, 4).Select(player => Game.GetToken(player, 0)!))
        {
            // 10 + 3 = 13 for each player. The pictures were hurried through their motions and
            // still have to end exactly on their squares.
            var at = UIToken.OnBoard(token.PointOf(13));
            Assert.Equal((13, at.X, at.Y), (token.currentPositionIndex, View.TokenOf(token).X, View.TokenOf(token).Y));
        }
    }

    [Fact]
    public void A_computer_with_the_die_keeps_the_letters_of_its_name()
    {
        var (game, rolls) = Play(withComputer: true, players: 4);
        using var _ = game;
        rolls.Value = 3;
        Click(Seat(0).DiceHandler);
        for (var player = 1; player < 4; player++)
        {
            // Nobody can leave the base with a three, so the turn just goes round and each seat is
            // looked at while it has the die.
            while (Game.currentPlayerTurn.playerId != player)
                PressBoard();
            Assert.Equal("turn", Seat(player).state.SelectedPage);
            Assert.Empty(Letters.NarrowBesideWide(App.Root));
        }
    }

    [Fact]
    public void Whoever_only_watches_the_computers_reads_that_a_press_helps()
    {
        var (game, rolls) = Play(withComputer: true, players: 4);
        using var _ = game;
        rolls.Value = 3;
        for (var player = 0; player < 4; player++)
            Put(player, 10);
        // A press during the own motions teaches nothing about the others'.
        Click(Seat(0).DiceHandler);
        PressBoard();
        Assert.Equal("", Ui.gamePlayParentPanel.status.Text);
        // Lets the first computer play without a press, after which the hint appears in the turn
        // of the second.
        while (Game.currentPlayerTurn.playerId < 2)
            HeadlessHost.Run(Time.Step);
        Assert.Equal("Click the board to go on faster", Ui.gamePlayParentPanel.status.Text);
        PressBoard();
        // The press has ended player 2's turn, and whoever has used it once doesn't need the hint
        // any longer.
        Assert.Equal((3, ""), (Game.currentPlayerTurn.playerId, Ui.gamePlayParentPanel.status.Text));
    }

    [Fact]
    public void Names_are_typed_one_after_another_and_who_has_none_is_called_by_colour()
    {
        using var game = Open();
        Click(Ui.mainMenuPanel.btnLocal);
        Click(Ui.selectModePanel.btnNext);
        Click(Ui.localModePanel.players.button3P);
        Click(Ui.localModePanel.name0.input);
        // 21 letters with the space; the first 16 are kept.
        App.Input.PostText("Maximiliane Rosenthal");
        HeadlessHost.Press(Key.Enter);
        // The field of the second player is left empty, which gives the name of the colour,
        // Yellow. The third Enter, in the last field, starts the game.
        HeadlessHost.Press(Key.Enter);
        App.Input.PostText("Bo ");
        HeadlessHost.Press(Key.Enter);
        Assert.Equal(["Maximiliane Rose", "Yellow", "Bo"], Enumerable.Range(0, 3).Select(player => Seat(player).playerName.Text));

        // The keys belong to the game from now on.
        Assert.Equal(Step.Dice, Game.WaitsFor);
        HeadlessHost.Press(Key.Space);
        Assert.Equal(Step.Motion, Game.WaitsFor);
    }

    [Fact]
    public void Whoever_goes_back_from_the_names_types_no_more()
    {
        using var game = Open();
        Click(Ui.mainMenuPanel.btnLocal);
        Click(Ui.selectModePanel.btnNext);
        Click(Ui.localModePanel.name1.input);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Press(Key.Enter);
        // If the field had still taken the Enter, it would have led on towards the board.
        Assert.Equal("local", Ui.screen.SelectedPage);
    }

    [Fact]
    public void A_name_that_nobody_can_see_is_none()
    {
        using var game = Open();
        Click(Ui.mainMenuPanel.btnLocal);
        Click(Ui.selectModePanel.btnNext);
        Click(Ui.localModePanel.name0.input);
        // A zero-width space, a Hangul filler and an empty Braille pattern: all look like nothing,
        // but .NET doesn't count them as white space, so trimming alone would leave a name.
        App.Input.PostText("\u200B\u3164\u2800");
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal("Red", Seat(0).playerName.Text);
    }

    [Fact]
    public void Keys_alone_lead_into_a_game_and_through_it()
    {
        using var game = Open();
        // Set directly, as this test goes through the menu by keys and not by Begin.
        Menu.Random = new Rolls { Value = 2 };
        App.Stage.Focus = Ui.mainMenuPanel.btnComputer;
        // One press each for the kind of game, the mode and the start: the focus moves to the
        // button that leads on with every page.
        for (var press = 0; press < 3; press++)
            HeadlessHost.Press(Key.Enter);
        Assert.Equal("board", Ui.screen.SelectedPage);
        Put(0, 10, 20);

        // The keys go from the die to the tokens that can be chosen, and one of them takes the last press.
        HeadlessHost.Press(Key.Space);
        HeadlessHost.Run(0.7f);
        Assert.Equal(Step.Token, Game.WaitsFor);
        HeadlessHost.Press(Key.Space);
        // 10 + 2 or 20 + 2: either token may have the focus, but exactly one of them has moved.
        Assert.Single(Game.GetPlayer(0)!.myTokens, token => token.currentPositionIndex is 12 or 22);
    }

    /// <summary>The same game twice: one hand waits for its turn, the other presses every third of a second.</summary>
    [Fact]
    public void An_impatient_hand_is_through_in_less_than_half_of_the_time()
    {
        Assert.InRange(PlayThrough(isImpatient: true) / PlayThrough(isImpatient: false), 0, 0.5);

        static double PlayThrough(bool isImpatient)
        {
            // The same seed gives both hands the same series of draws, so the time differs by the
            // presses alone.
            var (game, _) = Play(withComputer: true, players: 4, quick: true, dice: new Random(5));
            using var world = game;
            var start = App.Time.Now;
            while (Game.WaitsFor != Step.Nothing)
            {
                HeadlessHost.Run(0.3f);
                // The patient hand lets motions and computers run. In its own turn each hand uses
                // the space bar, at the same pace of 0.3 seconds.
                if (Game.currentPlayerTurn.IsComputer || Game.WaitsFor == Step.Motion)
                {
                    if (isImpatient)
                        PressBoard();
                }
                else
                    HeadlessHost.Press(Key.Space);
            }
            Assert.Empty(game.Complaints);
            return App.Time.Now - start;
        }
    }

    /// <summary>
    /// The three moments fall into different stages of the first turns, so different sounds and
    /// motions are cut off.
    /// </summary>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.9f)]
    [InlineData(1.6f)]
    public void Leaving_at_any_moment_leaves_silence(float after)
    {
        var (game, _) = Play(withComputer: true, players: 4);
        using var world = game;
        Click(Seat(0).DiceHandler, after);
        MainAll.BackMM();
        HeadlessHost.Run(0.1f);
        // Counted after the lobby has opened; a sound that a leftover motion makes in the next
        // five seconds would raise the number.
        var sounds = game.Sounds.Count;
        Assert.Equal((SceneDef.LOBBY, 0), (App.Scenes.Active, Playing));
        HeadlessHost.Run(5);
        Assert.Equal(sounds, game.Sounds.Count);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void The_first_run_can_be_heard(int? stored, bool isOn)
    {
        using var game = Open(store =>
        {
            // With null the key is missing altogether, as on a first run, and sound has to be on.
            if (stored is { } value)
                store.Set("sound_status", value);
        });
        Assert.Equal(isOn, LudoSoundManager.Switch.IsOn);
        game.Sounds.Clear();
        Click(Ui.btnSound);
        // The button stores the opposite: 0 if sound was on, 1 if it was off.
        Assert.Equal(isOn ? 0 : 1, App.Store.Int("sound_status"));
        // The switch is heard only when there is sound from now on.
        Assert.Equal(isOn ? [] : ["Sound/Ludo/buttonClickSound"], game.Sounds);
    }
}
