/*
 * Plays the dice game through its screens: elements are clicked or keys pressed, HeadlessHost.Run
 * lets time go by, and then both the display and the state behind it are checked. Open enters the
 * menu, Play goes on to the board of one of four modes, and PlayTurn and AwaitTurn carry a game
 * forward. The game's state lives in singletons and in the store, so each test begins with its own
 * TestGame and disposes it at the end. What has to differ from a usual start, such as stored
 * values, goes in before the game is opened; the Random is exchanged before the board that uses
 * it.
 */
using Parlour.Dice;
using Parlour.UI.Dice;

namespace Parlour.Tests;

/// <summary>Dice on its board, played with the finger.</summary>
public sealed class DiceTests
{
    /// <summary>
    /// The three are looked up at each use, because loading a scene creates new objects. Single
    /// throws if the scene isn't there, so Menu can be used only in the menu, Game and Board only
    /// on the board.
    /// </summary>
    static UIMenu Menu => App.Scenes.Objects.OfType<KesMenuManager>().Single().ui;
    static KesGameManager Game => App.Scenes.Objects.OfType<KesGameManager>().Single();
    static UIBoard Board => Game.ui;

    /// <summary>
    /// Leads into the menu of a player who has been here before. The caller's prepare runs last and
    /// can overwrite what is stored by default.
    /// </summary>
    static TestGame Open(Action<Store>? prepare = null, string language = "en")
    {
        var game = TestGame.InLobby(store =>
        {
            // Any saved state makes this a later visit. Without it the menu would welcome a
            // newcomer and lead into the lesson.
            store.Set("dice.json_save", "{}");
            prepare?.Invoke(store);
        });
        // The language has to be known before the game is entered, as its texts are chosen then.
        App.Host.Language = language;
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.3f);
        // Seed 4 makes rolls and draws repeatable. A test that needs other ones replaces this
        // before it starts its game.
        KesStaticData.Instance.Random = new Random(4);
        return game;
    }

    /// <summary>
    /// The wait is part of the press: 0.1 seconds are enough for most buttons, but after a roll the
    /// callers give about 0.6 so that the dice lie still.
    /// </summary>
    static void Click(Element element, float wait = 0.1f)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    /// <summary>
    /// Mode 0 is played alone, 1 against an online rival and the clock, 2 between friends at one
    /// screen, 3 against a computer.
    /// </summary>
    static TestGame Play(int mode, Action<Store>? prepare = null)
    {
        var game = Open(prepare);
        Click(new[] { Menu.game0, Menu.game1, Menu.game2, Menu.game3 }[mode], 0.6f);
        return game;
    }

    /// <summary>
    /// Returns at once if the player at this screen is on turn already. It looks every half second,
    /// so a little of the turn may have passed when it returns.
    /// </summary>
    static void AwaitTurn()
    {
        while (!Game.Current.isDevicePlayer)
            HeadlessHost.Run(0.5f);
    }

    /// <summary>Rolls once and fills the first open box.</summary>
    static void PlayTurn()
    {
        // The player is held from the start of the turn and decides the column. It needs an open
        // box: with none, IndexOf gives -1 and there is no such cell, so the callers look at
        // figuresLeft first.
        var player = Game.Current;
        Click(Board.btnRoll, 0.6f);
        Click(Game.CellOf(player == Game.Players[0] ? 0 : 1, Array.IndexOf(player.figureIsDone, false)));
        Click(Board.btnPlay);
    }

    /// <summary>
    /// All four modes, and those with a rival once more with its moves shown, are played from the
    /// first box to the stored result and into the next game.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(3, true)]
    public void Every_mode_is_played_to_its_end(int mode, bool showsMoves)
    {
        using var game = Play(mode, store => store.Set(showsMoves ? "movesAI" : "nomoves", 1));
        // The limit on the steps turns a game that hangs into a failure. The count of open boxes
        // is asked too, because the player stays on turn for a while after the last box.
        for (var i = 0; i < 4000 && !Board.end.Visible; i++)
            if (Game.Current.isDevicePlayer && Game.Current.figuresLeft > 0)
                PlayTurn();
            else
                HeadlessHost.Run(0.5f);

        // The totals count up on the end screen; six seconds let them arrive.
        HeadlessHost.Run(6);
        Assert.All(Game.Players, player => Assert.Equal(0, player.figuresLeft));
        Assert.Equal(Game.Players[0].score.ToString(), Board.end.column0.total.Text);
        var results = KesSaveManager.Instance;
        // Games played alone are stored in column 0, all others in column 1. After a single game
        // the average is its score.
        Assert.Equal((1, Game.Players[0].score), (results.Games, results[KesSaveManager.average, mode == 0 ? 0 : 1]));
        // The 26 boxes are numbered through: the quotient by 13 is the column, the remainder the
        // box. At most one of them may still be marked as the last that was filled.
        Assert.InRange(Enumerable.Range(0, 26).Count(box => Game.CellOf(box / 13, box % 13).last.SelectedPage == "yes"), 0, 1);
        if (mode is 1 or 3)
            Assert.Equal(Game.Players[0].score > Game.Players[1].score ? "Congratulations! You won!" : "Too bad! You lost this time.",
                Board.end.sentence.Text);
        // With the game over, none of the three pips on the roll button may look used up.
        Assert.All([Board.btnRoll.roll0, Board.btnRoll.roll1, Board.btnRoll.roll2], pip => Assert.Equal("@cell", pip.Color));

        Click(Board.end.btnReplay, 6);
        Assert.Equal(13, Game.Players[0].figuresLeft);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// After three rolls there is none left, and without a chosen box there is nothing to play, so
    /// both buttons are dim.
    /// </summary>
    [Fact]
    public void A_dimmed_button_stays_dim_under_the_pointer()
    {
        using var game = Play(0);
        for (var roll = 0; roll < 3; roll++)
            Click(Board.btnRoll, 0.6f);
        foreach (var button in new Button[] { Board.btnPlay, Board.btnRoll })
        {
            var before = Shade();
            // The pointer goes onto the button, and after the comparison to a place away from
            // both, so that the next button is measured first without it.
            App.Input.PostMove(button.LocalToGlobal(new SKPoint(60, 40)));
            HeadlessHost.Run(0.5f);
            // The red of one pixel may differ by 3 of 255, which is less than an eye would notice.
            Assert.Equal(before, Shade(), 3f);
            App.Input.PostMove(new(320, 60));
            HeadlessHost.Run(0.5f);

            // Beside the words.
            float Shade()
            {
                using var picture = HeadlessHost.Picture();
                using var pixels = SKBitmap.FromImage(picture);
                return pixels.GetPixel((int)button.X + 20, (int)button.Y + 40).Red;
            }
        }
    }

    /// <summary>
    /// Pausing and resuming stand for a window that loses the focus and gets it back. The click
    /// that follows is spent on the window itself.
    /// </summary>
    [Fact]
    public void The_click_that_brings_the_window_back_neither_rolls_nor_fills_a_box()
    {
        using var game = Play(0);
        Click(Board.btnRoll, 0.6f);
        // A box is chosen, so the play button would have something to fill if the click got
        // through.
        Click(Game.CellOf(0, 3));
        foreach (var button in new Button[] { Board.btnPlay, Board.btnRoll })
        {
            App.Current.Pause(true);
            App.Current.Pause(false);
            Click(button, 0.6f);
            Assert.Equal((2, 13), (Game.Current.rollsLeft, Game.Current.figuresLeft));
        }
        // The click after that counts again: two rolls left become one.
        Click(Board.btnRoll);
        Assert.Equal(1, Game.Current.rollsLeft);
    }

    /// <summary>
    /// Goes through four turns in one game; the counts of boxes and rolls build on each other, so
    /// the order of the steps matters.
    /// </summary>
    [Fact]
    public void Dice_are_kept_and_a_choice_can_be_given_up()
    {
        using var game = Play(0);
        // Before the first roll there are no dice to keep and no points to choose, so both clicks
        // leave their mark at "free" and "empty".
        Click(Board.die0);
        Click(Game.CellOf(0, 3));
        Assert.Equal(("free", "empty"), (Board.die0.state.SelectedPage, Game.CellOf(0, 3).state.SelectedPage));

        // A double click doesn't take back what its first half has done, however slow it is. Whoever goes on in its rhythm does.
        Click(Board.btnRoll, 0.6f);
        Assert.Equal($"{Game.Current.Roll.scoreFigurePotential[Figures.Chance]}", Game.CellOf(0, Figures.Chance).Title);
        var face = Board.die0.Face;
        // The clicks come in pairs. The first of a pair changes the die, the second is taken for
        // the other half of a double click and changes nothing.
        foreach (var state in new[] { "kept", "kept", "free", "free", "kept", "kept" })
        {
            Click(Board.die0, 0.4f);
            Assert.Equal(state, Board.die0.state.SelectedPage);
        }
        // Two quick clicks leave the box chosen. The third comes after half a second and takes the
        // choice back, so the play button fills nothing and 13 boxes stay open.
        Click(Game.CellOf(0, 3));
        Click(Game.CellOf(0, 3), 0.5f);
        Assert.Equal(("kept", "chosen"), (Board.die0.state.SelectedPage, Game.CellOf(0, 3).state.SelectedPage));
        Click(Game.CellOf(0, 3));
        Click(Board.btnPlay);
        Assert.Equal(13, Game.Current.figuresLeft);

        // New dice need a new choice.
        Click(Game.CellOf(0, 3));
        // The roll drops the choice that was made for the old dice, and the play button is pressed
        // in vain.
        Click(Board.btnRoll, 0.6f);
        Click(Board.btnPlay);
        Assert.Equal(13, Game.Current.figuresLeft);
        Click(Board.btnRoll, 0.6f);
        Click(Board.btnRoll, 0.6f);
        // The fourth press finds no roll left. Die 0 was kept since the first roll and still shows
        // the face it had then.
        Assert.Equal((0, face), (Game.Current.rollsLeft, Board.die0.Face));

        // Presses wait for dice that still roll, but a double click is one roll.
        Click(Game.CellOf(0, 4));
        Click(Board.btnPlay, 2);
        Click(Board.btnRoll);
        Click(Board.btnRoll);
        Assert.Equal(2, Game.Current.rollsLeft);
        // The dice are still rolling when die 2 and the next roll are pressed. Both presses wait,
        // and they are carried out in their order: first the die is kept, then the others roll.
        Click(Board.die2);
        Click(Board.btnRoll, 1);
        Assert.Equal((1, "kept"), (Game.Current.rollsLeft, Board.die2.state.SelectedPage));

        // So does a whole turn, with the first roll of the next.
        Click(Board.btnRoll);
        Click(Game.CellOf(0, 0));
        Click(Board.btnPlay);
        Click(Board.btnRoll, 4);
        // Of the presses that waited, one was the third roll, two filled box 0, and the last was
        // the first roll of the new turn.
        Assert.Equal((11, 2), (Game.Current.figuresLeft, Game.Current.rollsLeft));

        // Whoever can't wait for the points rolls at once, with all dice: the one that was kept comes down.
        Click(Board.die1);
        Click(Game.CellOf(0, 3));
        Click(Board.btnPlay);
        Click(Board.btnRoll, 0.7f);
        Assert.Equal((10, 2), (Game.Current.figuresLeft, Game.Current.rollsLeft));
        // A kept die lies at another height. Equal heights show that die 1 came down before it was
        // rolled again.
        Assert.Equal(Board.die0.face.Y, Board.die1.face.Y);
        Assert.All([Board.die0, Board.die1, Board.die2, Board.die3, Board.die4], die => Assert.Equal("free", die.state.SelectedPage));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Ten presses at 0.19 seconds would be five double clicks. Here the rhythm goes on, and within
    /// two seconds all three rolls are taken.
    /// </summary>
    [Fact]
    public void Who_keeps_pressing_roll_gets_one_roll_after_the_other()
    {
        using var game = Play(0);
        for (var i = 0; i < 10; i++)
            Click(Board.btnRoll, 0.19f);
        Assert.Equal(0, Game.Current.rollsLeft);
    }

    /// <summary>Somebody presses whatever there is, at any moment; nothing locks the game, and it can still be played to its end.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(2, 3)]
    [InlineData(3, 4)]
    public void Restless_hands_dont_stop_the_game(int mode, int seed)
    {
        using var game = Play(mode, store =>
        {
            // The rival's moves are shown, which gives more moments to disturb it, and without the
            // timer no game can be lost while the hands play about.
            store.Set("movesAI", 1);
            store.Set("notimer", 1);
        });
        // Before the first round is over, the way home is open at once.
        while (Game.Players.Any(player => player.figuresLeft == 13))
            if (Game.Current.isDevicePlayer)
                PlayTurn();
            else
                HeadlessHost.Run(0.5f);
        HeadlessHost.Run(2);

        var random = new Random(seed);
        // The roll button stands here twice and is drawn twice as often. The buttons that leave
        // the game or start a new one are missing, as they would end the game that has to be
        // finished.
        Element[] buttons =
        [
            Board.btnRoll, Board.btnRoll, Board.btnPlay, Board.btnHome, Board.btnOptions, Board.die0, Board.die2, Board.options.btnStat,
            Board.options.btnSettings, Board.options.btnRules, Board.stat.btnClose, Board.settings.btnClose, Board.rules.btnClose,
            Board.settings.moves, Board.settings.movesAI, Board.rules.btnRight, Board.leaving.btnStay, Board.options.btnClose,
        ];
        for (var i = 0; i < 400; i++)
        {
            // One press in four goes to a random box of the first column, the others to one of the
            // buttons.
            var pressed = random.Next(4) == 0 ? Game.CellOf(0, random.Next(13)) : buttons[random.Next(buttons.Length)];
            // A finger reaches only what isn't hidden or covered, so other draws are skipped, but
            // time still goes by.
            if (IsInReach(pressed))
                HeadlessHost.Click(pressed);
            HeadlessHost.Run(0.5f * random.NextSingle());
        }

        for (var i = 0; i < 9000 && Game.Players.Any(player => player.figuresLeft > 0); i++)
        {
            // Closing a panel may bring back the options below it. So the panel gets the first
            // Escape, and the options, if they are there now, the second.
            if (!Board.options.Visible && (Board.stat.Visible || Board.settings.Visible || Board.rules.Visible || Board.leaving.Visible))
                HeadlessHost.Press(Key.Escape);
            if (Board.options.Visible)
                HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.5f);
            if (Game.Current.isDevicePlayer && Game.Current.figuresLeft > 0)
                PlayTurn();
        }
        HeadlessHost.Run(6);
        Assert.True(Board.end.Visible);
        // However often the screens were opened and closed, the game is stored exactly once.
        Assert.Equal(1, KesSaveManager.Instance.Games);
        Assert.Empty(game.Complaints);
    }

    /// <summary>Whoever has won after more than twenty games is asked for stars before the next; that waits for the answer.</summary>
    [Theory]
    [InlineData(20, 0, 4, 4)]
    [InlineData(20, 0, 2, 1)]
    [InlineData(20, 0, 0, 1)]
    [InlineData(19, 0, -1, 0)]
    [InlineData(60, 1, 0, 2)]
    [InlineData(999, 4, -1, 4)]
    public void Winners_are_asked_for_stars_now_and_then(int games, int asked, int stars, int rates)
    {
        // "rate" holds how often the player was asked. The three dollar signs make three braces
        // the mark of a value, so the single ones stay part of the JSON: 20 games become
        // {"g":{"0":20}}.
        using var game = Play(0, store =>
        {
            store.Set("rate", asked);
            store.Set("dice.json_history", $$$"""{"g":{"0":{{{games}}}}}""");
        });
        while (Game.Current.figuresLeft > 0)
            PlayTurn();
        HeadlessHost.Run(5);
        Click(Board.end.btnReplay, 4);
        // A row with -1 stars expects no question: the twentieth game is too early, and after a
        // count of 4 nobody is asked, not even after a thousand games.
        Assert.Equal(stars >= 0, Board.rate.Visible);
        if (stars > 0)
        {
            Click(new[] { Board.rate.star0, Board.rate.star1, Board.rate.star2, Board.rate.star3 }[stars - 1], 0.5f);
            Click(Board.rate.btnRate, 2.5f);
            // Thanks from the heart can be read at leisure.
            Assert.Equal(stars == 4, Board.rate.Visible);
        }
        // A question without an answer and the thanks for four stars both stay until they are
        // closed.
        if (stars is 0 or 4)
            Click(Board.rate.btnClose, 1);
        PlayTurn();
        // Twelve open boxes show that the new game took the turn. Four stars set the count to 4 at
        // once; any other outcome adds one.
        Assert.Equal((rates, 12), (App.Store.Int("rate"), Game.Current.figuresLeft));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Asks what a finger would touch at the middle of the button. The hit may be a picture or a
    /// text inside it, hence the way up through the parents; no match means that something else
    /// lies above.
    /// </summary>
    static bool IsInReach(Element button)
    {
        var hit = App.Root.Hit(button.LocalToGlobal(new SKPoint(button.Width / 2, button.Height / 2)));
        while (hit != null && hit != button)
            hit = hit.Parent;
        return hit != null;
    }

    /// <summary>
    /// The first player's box is filled, but the turn passes only with the press on roll. That
    /// press also rolls for the second player, who has two rolls left afterwards.
    /// </summary>
    [Fact]
    public void Between_friends_ROLL_is_bright_while_it_takes_the_next_players_press_and_pale_after_the_last_box()
    {
        using var game = Play(2);
        PlayTurn();
        Assert.Equal((Game.Players[0], 1), (Game.Current, Board.btnRoll.Alpha));
        Click(Board.btnRoll);
        Assert.Equal((Game.Players[1], 2), (Game.Current, Game.Current.rollsLeft));

        // Fills boxes 1 to 12 without points. The first player has filled box 0 already and is
        // done; the second has just that one left, so the next turn ends the game.
        foreach (var player in Game.Players)
            Array.Fill(player.figureIsDone, true, 1, 12);
        PlayTurn();
        Assert.Equal((0, 0.5f), (Game.Current.figuresLeft, Board.btnRoll.Alpha));
    }

    /// <summary>
    /// The result is stored with the last box, not by the end screen. That's why the game needs no
    /// question once it is complete, and can be left before the totals appear.
    /// </summary>
    [Fact]
    public void A_game_is_stored_with_its_last_box_and_can_be_left_at_once()
    {
        using var game = Play(0);
        while (Game.Current.figuresLeft > 1)
            PlayTurn();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // With one box open the game isn't complete: Escape asks first, and nothing is stored yet.
        Assert.True(Board.leaving.Visible);
        Assert.Equal(0, KesSaveManager.Instance.Games);
        Click(Board.leaving.btnStay, 0.5f);

        PlayTurn();
        Assert.Equal(0.5f, Board.btnRoll.Alpha);
        Click(Board.btnHome, 0.8f);
        Assert.Equal((DiceGame.Menu, 1), (App.Scenes.Active, KesSaveManager.Instance.Games));
        Assert.Empty(game.Complaints);
    }

    /// <summary>A draw counts as won by the player whose screen this is.</summary>
    [Theory]
    [InlineData(1, "Player 1 won!", "winner", "loser", 1)]
    [InlineData(0, "It is a draw!", "draw", "draw", 1)]
    [InlineData(-1, "Player 2 won!", "loser", "winner", 0)]
    public void Who_has_more_points_wins_a_friends_game(int lead, string sentence, string first, string second, int wins)
    {
        using var game = Play(2);
        // The first player begins, so when his sheet is full the second has one box left. PlayTurn
        // fills from the top, and that last box is chance.
        while (Game.Players[0].figuresLeft > 0)
            PlayTurn();
        Click(Board.btnRoll, 2);
        // Whoever would be behind gets what is missing.
        var missing = lead - (Game.Players[0].score - Game.Players[1].score - Game.Current.Roll.scoreFigurePotential[Figures.Chance]);
        // With 200 points against 180 and 25 more to come from chance, the first player is 5
        // behind. A lead of 1 then lacks 6, which he gets; a negative number goes to the other
        // one. Write adds to a box that is already full.
        Game.Players[missing > 0 ? 0 : 1].Write(Figures.ThreeOfAKind, Math.Abs(missing));
        Click(Game.CellOf(1, Figures.Chance));
        Click(Board.btnPlay, 8);
        Assert.Equal((sentence, wins), (Board.end.sentence.Text, KesSaveManager.Instance[KesSaveManager.numberOfWins, 1]));
        Assert.Equal((first, second), (Board.end.column0.place.SelectedPage, Board.end.column1.place.SelectedPage));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The same seed and the same way of playing give both games the same score. The second one
    /// equals the record without beating it, and gets the plain sentence.
    /// </summary>
    [Fact]
    public void Only_more_points_than_ever_are_a_new_best_score()
    {
        using var game = Play(0);
        foreach (var sentence in new[] { "Amazing! New best score!", "You have scored " })
        {
            // The seed is set before the new game starts, so that both games draw from the first
            // number on.
            KesStaticData.Instance.Random = new Random(11);
            Click(Board.btnOptions, 0.5f);
            Click(Board.options.btnNew, 0.8f);
            while (Game.Current.figuresLeft > 0)
                PlayTurn();
            HeadlessHost.Run(8);
            Assert.StartsWith(sentence, Board.end.sentence.Text);
            Click(Board.end.btnClose, 0.5f);
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_lost_game_ends_the_row_of_won_ones()
    {
        using var game = Open();
        // Select is lazy: each game is stored and its row read only when the comparison asks for
        // it, so the values follow one another as in play.
        var rows = new[] { true, true, false, true }.Select(hasWon =>
        {
            Finish(1, hasWon);
            return KesSaveManager.Instance[KesSaveManager.winRow, 1];
        });
        Assert.Equal([1, 2, 0, 1], rows);
    }

    /// <summary>
    /// A game with a single box of 25 points stores ones for what is counted and 25 for points, all
    /// in column 0. Values that are still zero, such as those of bonuses or of five of a kind,
    /// leave no entry.
    /// </summary>
    [Fact]
    public void Only_points_are_stored_as_the_best()
    {
        using var game = Open();
        Finish(0, true, (Figures.FullHouse, 25, false));
        Assert.Equal("""{"g":{"0":1},"w":{"0":1},"r":{"0":1},"ma":{"0":25},"b":{"0":25},"s":{"0":25},"a":{"0":25}}""",
            App.Store.Text("dice.json_history"));
    }

    [Fact]
    public void The_statistics_show_every_record_in_its_column()
    {
        using var game = Open();
        // The bonus is earned, and five of a kind come three times.
        Finish(0, true, (5, 63, false), (Figures.Yatzy, 50, false), (2, 9, true), (Figures.FullHouse, 0, true));
        // The game played alone has 63 + 9 points, the bonus of 35 and one extra fifty above,
        // which is 157, and 50 + 50 below: 257 in all. The three others have 10, 30 and 20, so
        // their best is 30 and their average 20.
        Finish(1, false, (Figures.Chance, 10, false));
        Finish(1, true, (Figures.Chance, 30, false));
        Finish(1, true, (Figures.Chance, 20, false));

        // The menu reads the results when it is loaded, so it is loaded again after the games were
        // stored.
        App.Scenes.Load(DiceGame.Menu);
        HeadlessHost.Run(0.5f);
        Assert.Equal("Best score: 257", Menu.game0.about.Text);
        Click(Menu.btnStat, 0.5f);
        var stat = Menu.stat;
        // Each text joins the two columns of a row. Wins, losses and rows of wins mean nothing for
        // somebody who plays alone, and show a dash there.
        Assert.Equal(["1 3", "– 2", "– 1", "257 30", "157 0", "100 30", "257 20", "– 2", "3 0"],
            new[] { stat.row0, stat.row1, stat.row2, stat.row3, stat.row4, stat.row5, stat.row6, stat.row7, stat.row8 }
                .Select(row => $"{row.training.Text} {row.multi.Text}"));
    }

    /// <summary>Stores the result of a game in which these boxes were filled.</summary>
    static void Finish(int column, bool hasWon, params (int Figure, int Points, bool IsExtra)[] boxes)
    {
        // No dice are rolled here, so any Random will do. Write fills the boxes directly, and the
        // sheet doesn't have to be full to be stored.
        var player = new KesPlayerManager(new(Random.Shared));
        foreach (var (figure, points, isExtra) in boxes)
            player.Write(figure, points, isExtra);
        KesSaveManager.Instance.SaveGame(player, hasWon, column);
    }

    /// <summary>
    /// Each switch is pressed once and must show the opposite of its default: the rival's moves in
    /// a computer game are hidden at first, everything else is on.
    /// </summary>
    [Fact]
    public void Every_switch_of_the_settings_holds()
    {
        using var game = Open();
        Click(Menu.btnSettings, 0.5f);
        var panel = Menu.settings;
        foreach (var pressed in new Button[] { panel.btnMusic, panel.btnSound, panel.moves, panel.movesAI, panel.timer })
            Click(pressed);
        Assert.Equal(("icon:MusicOff", "icon:VolumeOff"), (panel.btnMusic.Icon, panel.btnSound.Icon));
        Assert.Equal(["off", "on", "off"], new[] { panel.moves, panel.movesAI, panel.timer }.Select(row => row.toggle.state.SelectedPage));

        Click(panel.btnClose, 0.5f);
        Click(Menu.game1);
        AwaitTurn();
        HeadlessHost.Run(2);
        // It is the player's turn in an online game, where the clock would be seen by now if it
        // hadn't been switched off.
        Assert.False(Board.seat0.timer.Visible);
    }

    [Fact]
    public void The_average_follows_also_after_hundreds_of_games()
    {
        // The first results were stored without the sum of all scores.
        using var game = Open(store => store.Set("dice.json_history", """{"g":{"1":100},"a":{"1":150}}"""));
        // These games go into column 0, which was empty: after 180 and 150 points the average is
        // 165. Select runs them one after the other, each upon the result of the last.
        Assert.Equal([180, 165, 176, 158], new[] { 180, 150, 200, 101 }.Select(score => After(score, 0)));
        // Column 1 starts with 100 games of 150 points. 500 games of 250 lead to (15000 + 125000)
        // / 600, which is 233. An average that stopped moving once each game weighs little would
        // stay below that.
        Assert.Equal(233, Enumerable.Repeat(250, 500).Select(score => After(score, 1)).Max());

        static int After(int score, int column)
        {
            Finish(column, true, (Figures.Chance, score, false));
            return KesSaveManager.Instance[KesSaveManager.average, column];
        }
    }

    [Fact]
    public void Each_total_counts_up_from_its_own_start_and_then_the_winner_is_crowned()
    {
        using var game = Play(2);
        KesPlayerManager[] players = [.. Game.Players];
        // The first player gets 63 points and an extra fifty above, 113, the bonus of 35, and 0 +
        // 50 + 52 below, 102; together 250. The second has 50.
        players[0].Write(5, 63, isExtra: true);
        players[0].Write(Figures.FullHouse, 0, isExtra: true);
        players[0].Write(Figures.Chance, 52);
        players[1].Write(Figures.Chance, 50);
        var (end, first, second) = (Board.end, Board.end.column0, Board.end.column1);
        end.Prepare(players, ["", ""], "");
        Assert.Equal(("113", "35", "102"), (first.minor.Text, first.bonus.Text, first.major.Text));
        // At step 10 the first total shows 110 and the second 10: the one with two extra fifties
        // begins at 100, the other at zero. Nobody is marked as the winner while they count.
        end.ShowTotals(players, 10);
        Assert.Equal(("110", "10", "draw", "draw"),
            (first.total.Text, second.total.Text, first.place.SelectedPage, second.place.SelectedPage));
        end.ShowResult(players);
        Assert.Equal(("250", "50", "winner", "loser"),
            (first.total.Text, second.total.Text, first.place.SelectedPage, second.place.SelectedPage));
    }

    /// <summary>
    /// The same panel is closed twice. Opened from the end screen it gives that back; opened from
    /// the options, after the end was closed, it must not.
    /// </summary>
    [Fact]
    public void The_statistics_lead_back_to_the_end_only_from_there()
    {
        using var game = Play(0);
        while (Game.Current.figuresLeft > 0)
            PlayTurn();
        HeadlessHost.Run(6);
        Click(Board.end.btnStat, 0.5f);
        Click(Board.stat.btnClose, 0.5f);
        Assert.True(Board.end.Visible);
        Click(Board.end.btnClose, 0.5f);
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnStat, 0.5f);
        Click(Board.stat.btnClose, 0.5f);
        Assert.False(Board.end.Visible);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The first sound after a press has to be its own, so the list is emptied before each one.
    /// </summary>
    [Fact]
    public void Every_press_is_heard_and_each_visit_begins_with_the_first_music()
    {
        using var game = Play(0);
        Hear("option", Board.btnOptions);
        Hear("option", Board.options.btnClose);
        Hear("option", Board.btnOptions);
        Hear("open", Board.options.btnSettings);
        Hear("toggle", Board.settings.btnPrivacy);

        MyMainAll.Instance.BackToMenuFromMyGame();
        HeadlessHost.Run(1);
        // The music of the first visit is dropped from the list, so a first track found below was
        // started by the second visit.
        game.Sounds.Clear();
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.5f);
        Assert.Contains("Sound/Dice/music1", game.Sounds);

        // Looks at the first sound only, as half a second also catches what the opened panel
        // plays.
        void Hear(string sound, Element pressed)
        {
            game.Sounds.Clear();
            Click(pressed, 0.5f);
            Assert.Equal("Sound/Dice/" + sound, game.Sounds[0]);
        }
    }

    /// <summary>Gives the numbers that it was told.</summary>
    sealed class Told(params int[] numbers) : Random
    {
        /// <summary>
        /// The numbers are handed out in the order in which the game draws them, so a test has to
        /// know that order. Once they are used up, real chance takes over.
        /// </summary>
        readonly Queue<int> left = new(numbers);

        /// <summary>
        /// This is the one method that is replaced, and it doesn't compare the number with
        /// maxValue; the tests give numbers that fit.
        /// </summary>
        public override int Next(int maxValue) => left.TryDequeue(out var number) ? number : base.Next(maxValue);
    }

    /// <summary>One computer in three plays the odds coolly, and chance decides who begins. Between friends the first does.</summary>
    [Theory]
    [InlineData(3, 0, 0, false)]
    [InlineData(3, 1, 1, true)]
    [InlineData(1, 2, 1, true)]
    [InlineData(1, 0, 1, false)]
    public void Chance_draws_the_rival_and_who_begins(int mode, int rival, int beginner, bool isProtective)
    {
        using var game = Open(store => store.Set("name", "Ada Lovelace"));
        // The first number draws the rival, the second the one who begins. The board is loaded
        // directly, without the menu, so that nothing else takes a number before them.
        KesStaticData.Instance.Random = new Told(rival, beginner);
        KesStaticData.Instance.gameMode = KesStaticData.Modes[mode];
        App.Scenes.Load(DiceGame.Board);
        HeadlessHost.Run(0.1f);
        Assert.Equal((isProtective, Game.Players[beginner]), (Game.Players[1] is PlayerManager_ProtectiveAI, Game.Current));
        // The protective player is a kind of wise one, so this holds for both; the line above
        // tells them apart.
        Assert.IsAssignableFrom<PlayerManager_WiseAI>(Game.Players[1]);

        // The board says so from its first moment. A long name has its place on the seat, not above a column.
        Assert.Equal(("1 / 13", "yes"), (Board.round.Text, new[] { Board.seat0, Board.seat1 }[beginner].turn.SelectedPage));
        Assert.Equal(("Ada Lovelace", "You", "Bot"), (Board.seat0.playerName.Text, Board.title0.Text, Board.title1.Text));
    }

    /// <summary>Nothing has been filled yet, but the clock of an online game runs from its start.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(3, false)]
    public void An_online_game_asks_before_it_is_left(int mode, bool asks)
    {
        using var game = Play(mode);
        Click(Board.btnHome, 0.5f);
        // In an online game the question appears and the board stays. A game against the computer
        // with no box filled is left at once.
        Assert.Equal(asks ? DiceGame.Board : DiceGame.Menu, App.Scenes.Active);
        if (!asks)
            return;
        Assert.Equal(("Leave this game?", "Stay"), (Board.leaving.question.Text, Board.leaving.btnStay.Title));
        // Enter presses the answer that does no harm: it stays.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.False(Board.leaving.Visible);

        // No name is typed on below the question that the window's X brings up.
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnSettings, 0.5f);
        Click(Board.settings.inputField, 0.5f);
        // The name field has the focus when the window is to be closed. The question has to take
        // the keys away from it, or the "x" would end up in the name.
        App.Current.Close();
        App.Input.PostText("x");
        HeadlessHost.Run(0.5f);
        Assert.Equal((true, ""), (Board.leaving.Visible, Board.settings.inputField.Text));
        Click(Board.leaving.btnStay, 0.5f);
        Click(Board.settings.btnClose, 0.5f);

        // Whoever wants a new game is asked the same. Who stays plays on without the options, who leaves gets it.
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnNew, 0.5f);
        Click(Board.leaving.btnStay, 0.5f);
        Assert.False(Board.options.Visible);
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnNew, 0.5f);
        // The game object is held to compare it: after the player leaves for a new game, the board
        // has been loaded again and holds another one.
        var given = Game;
        Click(Board.leaving.btnLeave, 0.5f);
        Assert.NotSame(given, Game);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Click(Board.leaving.btnLeave, 0.1f);
        Assert.Equal(DiceGame.Menu, App.Scenes.Active);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Eight presses in 0.8 seconds must bring a rival through its whole turn, whether they come
    /// from a finger beside the buttons or from a key.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Any_press_hurries_a_rival(bool isKey)
    {
        using var game = Play(1);
        while (Game.Current.isDevicePlayer)
            PlayTurn();
        var left = Game.Players[1].figuresLeft;
        // Nothing comes of the press itself: the box is full.
        App.Stage.Focus = isKey ? Game.CellOf(0, 0) : null;
        for (var presses = 0; presses < 8; presses++)
        {
            if (isKey)
                HeadlessHost.Press(Key.Enter);
            else
                HeadlessHost.Click(Board.round);
            HeadlessHost.Run(0.1f);
        }
        Assert.Equal((left - 1, true), (Game.Players[1].figuresLeft, Game.Current.isDevicePlayer));
        // The presses that were left over when the rival had finished must not roll for the
        // player.
        Assert.Equal(KesPlayerManager.RollsInATurn, Game.Current.rollsLeft);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// A press ends what is being shown, and several steps may then fall into one frame. A sound
    /// that two of them ask for may be heard once.
    /// </summary>
    [Fact]
    public void A_press_that_hurries_a_rival_plays_no_sound_twice_at_once()
    {
        using var game = Play(3, store => store.Set("movesAI", 1));
        for (var turn = 0; turn < 5; turn++)
        {
            AwaitTurn();
            PlayTurn();
            // Single steps lead to the very first frame of the rival's turn, so that its sounds
            // are checked from the start.
            while (Game.Current.isDevicePlayer)
                HeadlessHost.Run(Time.Step);
            while (!Game.Current.isDevicePlayer)
            {
                App.Input.PostKey(Key.Enter);
                var heard = game.Sounds.Count;
                HeadlessHost.Run(Time.Step);
                // Only the sounds of this one frame are compared; the same sound may well come
                // again later.
                Assert.Distinct(game.Sounds.Skip(heard));
                HeadlessHost.Run(0.1f);
            }
        }
    }

    [Fact]
    public void One_press_on_roll_hurries_what_a_rival_is_doing_not_the_whole_turn()
    {
        using var game = Play(1);
        AwaitTurn();
        PlayTurn();
        // The box is filled but the player is still on turn, and the button is pale because it has
        // nothing to do for him now.
        Assert.Equal((true, 0.5f), (Game.Current.isDevicePlayer, Board.btnRoll.Alpha));
        while (Game.Current.isDevicePlayer)
            HeadlessHost.Run(0.02f);
        Click(Board.btnRoll, 0.3f);
        // The press ended the rival's first roll and nothing else: two rolls are left and the turn
        // goes on.
        Assert.Equal((2, false), (Game.Players[1].rollsLeft, Game.Current.isDevicePlayer));
    }

    /// <summary>
    /// The press on roll comes while the player's points are still being written. Between friends
    /// it would roll for the next player, but here the rival comes next and the press is dropped.
    /// </summary>
    [Fact]
    public void A_roll_that_was_pressed_before_the_rivals_turn_isnt_one_of_the_next()
    {
        using var game = Play(3);
        AwaitTurn();
        Click(Board.btnRoll);
        Click(Game.CellOf(0, 0));
        Click(Board.btnPlay);
        Click(Board.btnRoll, 1);
        Assert.Equal(12, Game.Players[0].figuresLeft);
        // Ten seconds are enough for the rival's turn. The player then has all three rolls, so the
        // early press wasn't saved up for him.
        HeadlessHost.Run(10);
        Assert.Equal((true, KesPlayerManager.RollsInATurn), (Game.Current.isDevicePlayer, Game.Current.rollsLeft));
    }

    /// <summary>The options open during the rival's turn, or before it.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(0.1f)]
    public void A_rival_who_is_held_up_waits_and_doesnt_lose_time(float pause)
    {
        using var game = Play(1);
        AwaitTurn();
        PlayTurn();
        HeadlessHost.Run(pause);
        var left = Game.Players[1].figuresLeft;
        // The options stay open for 90 seconds, longer than a player's own turn may last. The
        // rival neither plays on nor makes anybody lose by the clock.
        Click(Board.btnOptions, 90);
        Assert.Equal((false, true, left), (Board.lostTime.Visible, Board.options.Visible, Game.Players[1].figuresLeft));
        HeadlessHost.Press(Key.Escape);
        // Once the options are closed the rival goes on and fills its one box.
        HeadlessHost.Run(20);
        Assert.Equal((true, left - 1), (Game.Current.isDevicePlayer, Game.Players[1].figuresLeft));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// 20 seconds of play, 100 in a paused window and 20 more don't end the game, since the pause
    /// isn't counted. Another 25 do, although the options are open: during the player's own turn
    /// they don't stop the clock.
    /// </summary>
    [Fact]
    public void Time_runs_out_in_a_game_against_the_clock()
    {
        using var game = Play(1);
        AwaitTurn();
        HeadlessHost.Run(20);
        App.Current.Pause(true);
        HeadlessHost.Run(100);
        App.Current.Pause(false);
        HeadlessHost.Run(20);
        Assert.False(Board.lostTime.Visible);
        Click(Board.btnOptions, 25);
        Assert.True(Board.lostTime.Visible);
        // The last seconds are heard, too.
        Assert.Contains("Dice/bip", string.Join(' ', game.Sounds));
        game.Sounds.Clear();
        Click(Board.lostTime.btnHome, 0.5f);
        Assert.Equal((DiceGame.Menu, "Sound/Dice/close"), (App.Scenes.Active, game.Sounds[0]));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The setting is changed after the game has begun. It holds for the next one, so the clock
    /// must appear in both of these turns.
    /// </summary>
    [Fact]
    public void A_game_keeps_the_clock_it_began_with()
    {
        using var game = Play(1);
        KesStaticData.Instance.enableOnlineTimer = false;
        for (var turn = 0; turn < 2; turn++)
        {
            AwaitTurn();
            // Takes the size of the clock every 0.02 seconds for 2.4 seconds. A hidden one counts
            // as 0, which keeps it out of the search for small sizes below.
            var sizes = Enumerable.Range(0, 120).Select(_ =>
            {
                HeadlessHost.Run(0.02f);
                return Board.seat0.timer.Visible ? Board.seat0.timer.ScaleX : 0;
            }).ToArray();
            // The clock was seen smaller than half its size and is full at the end, so it grew in
            // instead of appearing at once, in the second turn as in the first.
            Assert.Contains(sizes, size => size is > 0 and < 0.5f);
            Assert.Equal(1, sizes[^1]);
            PlayTurn();
            HeadlessHost.Run(2);
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>The rival plays a record in which each roll is five sixes.</summary>
    static TestGame PlayAgainstSixes(bool showsMoves)
    {
        var game = Open(store => store.Set(showsMoves ? "movesAI" : "nomoves", 1));
        // A turn is a time of 00, "Z", five faces 5, again 00, and the letter of a box. L comes
        // first, so that the first sixes fill the box for five of a kind and all later ones bring
        // the extra fifty. The record has to be set before the game is chosen in the menu.
        KesStaticData.Instance.timeline = string.Concat("LFABCDEGHIJKM".Select(box => $"00Z5555500{box}"));
        Click(Menu.game1, 0.6f);
        return game;
    }

    /// <summary>A computer player that is known for one needs no pretence.</summary>
    [Theory]
    [InlineData(1, 0.7, 1.6)]
    [InlineData(3, 0, 0.1)]
    public void An_online_rival_whose_moves_are_hidden_takes_its_time(int mode, double least, double most)
    {
        using var game = Play(mode, store => store.Set("nomoves", 1));
        for (var turn = 0; turn < 3; turn++)
        {
            AwaitTurn();
            PlayTurn();
            // Runs in single steps, so that the time is measured from the frame in which the
            // rival's turn begins.
            while (Game.Current.isDevicePlayer)
                HeadlessHost.Run(Time.Step);

            var (begun, left) = (App.Time.Now, Game.Current.figuresLeft);
            while (Game.Current.figuresLeft == left)
                HeadlessHost.Run(Time.Step);
            Assert.InRange(App.Time.Now - begun, least, most);
            // Only the online rival gets the sign that one has to wait for it, and half a second
            // later that is gone.
            Assert.Equal(mode == 1, Board.waitingBG.Visible);
            HeadlessHost.Run(0.5f);
            Assert.False(Board.waitingBG.Visible);
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_press_hurries_only_what_it_was_meant_for()
    {
        // The rival begins, but not because of the press that has opened the board.
        using var game = PlayAgainstSixes(showsMoves: true);
        Assert.Equal((false, KesPlayerManager.RollsInATurn), (Game.Current.isDevicePlayer, Game.Current.rollsLeft));
        // Waits for the rival's first roll, at most ten seconds. If it never came, the checks
        // below would fail instead of the loop running forever.
        for (var i = 0; i < 500 && Game.Players[1].rollsLeft == KesPlayerManager.RollsInATurn; i++)
            HeadlessHost.Run(0.02f);

        // Whoever ends the roll sees what came of it, and the next press sends the banner away.
        Click(Board.btnRoll, 0.5f);
        // The press ended the roll that was under way, and the banner for five sixes, which
        // follows from it, wasn't skipped along with it.
        Assert.True(Board.yatzy.Visible);
        Click(Board.btnRoll);
        Assert.False(Board.yatzy.Visible);
    }

    [Fact]
    public void A_key_sends_name_and_banner_away_as_a_finger_does()
    {
        using var game = Open();
        // Fifteen fives are three rolls of five dice, each of them five sixes. Between friends
        // nobody draws who begins, so no number is lost before the first roll.
        KesStaticData.Instance.Random = new Told([.. Enumerable.Repeat(5, 15)]);
        Click(Menu.game2, 1);
        Assert.True(Board.info.Visible);
        // This Enter removes the name and rolls at once, which is why the banner is there in the
        // first pass of the loop.
        HeadlessHost.Press(Key.Enter);
        Assert.False(Board.info.Visible);
        // The last time there is nothing left to roll.
        foreach (var left in new[] { 1, 0, 0 })
        {
            HeadlessHost.Run(0.7f);
            Assert.True(Board.yatzy.Visible);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.1f);
            // The same press that removes the banner takes the next roll. In the last pass the
            // rolls stay at 0, and it only removes the banner.
            Assert.Equal((false, left), (Board.yatzy.Visible, Game.Current.rollsLeft));
        }
    }

    [Fact]
    public void Tab_leads_to_what_comes_next_and_passes_over_what_does_nothing()
    {
        using var game = Play(0);
        HeadlessHost.Press(Key.Tab);
        // The button keeps the focus after a roll, so Enter can be pressed again without Tab as
        // long as rolls are left.
        for (var roll = 0; roll < KesPlayerManager.RollsInATurn; roll++)
        {
            Assert.Equal(Board.btnRoll, App.Stage.Focus);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.7f);
        }
        // With no roll left, Tab offers what can be done: first the open boxes, then, with one
        // chosen, the play button, and after the box is filled the roll of the next turn.
        foreach (var next in new Button[] { Game.CellOf(0, 0), Board.btnPlay, Board.btnRoll })
        {
            HeadlessHost.Press(Key.Tab);
            Assert.Equal(next, App.Stage.Focus);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(3);
        }
        Assert.Equal((12, 2), (Game.Current.figuresLeft, Game.Current.rollsLeft));

        // One step more than there are places to stop, so the focus comes round to where it was
        // and each place is seen.
        var stops = Enumerable.Range(0, 21).Select(_ =>
        {
            HeadlessHost.Press(Key.Tab);
            return App.Stage.Focus;
        }).ToList();
        // After a roll the dice come first, and then the roll button again, as that is the order
        // in which they are used.
        Assert.Equal([Board.die0, Board.die1, Board.die2, Board.die3, Board.die4, Board.btnRoll], stops[..6]);
        // The way home, the options, and all that can be done with the dice: roll, keep five, or write into twelve boxes.
        Assert.Equal((2 + 1 + 5 + 12, false), (stops.Distinct().Count(), stops.Contains(Game.CellOf(0, 0))));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void After_a_roll_by_keys_Tab_leads_to_the_dice_even_before_they_lie(float pause)
    {
        using var game = Play(0);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        // With no pause the dice are still rolling when Tab and Enter come. The focus goes to die
        // 0 all the same, and the press waits until it can be kept.
        HeadlessHost.Run(pause);
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal((Board.die0, "kept"), (App.Stage.Focus, Board.die0.state.SelectedPage));
    }

    /// <summary>Also while the points are still being written, and when the next player sits at the same screen.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 3)]
    [InlineData(2, 3)]
    public void Once_a_box_is_filled_by_keys_Enter_rolls(int mode, float pause)
    {
        using var game = Play(mode);
        Click(Board.btnRoll, 0.7f);
        Click(Game.CellOf(0, 0));
        // The box was chosen by a click, and Tab leads from there to the play button. The first
        // Enter fills the box; the second, with no Tab in between, has to roll.
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(pause);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(3);
        // The last player is the only one in a game played alone and the second one between
        // friends. Either way it is the one who has to be on turn and has rolled once.
        Assert.Equal((12, Game.Players[^1], 2), (Game.Players[0].figuresLeft, Game.Current, Game.Current.rollsLeft));
    }

    [Fact]
    public void Enter_in_the_options_starts_a_game_only_when_none_is_in_play()
    {
        using var game = Play(0);
        Click(Board.btnRoll, 0.7f);
        Click(Board.btnOptions, 0.5f);
        // A game is in play, so Enter neither gives it up for a new one nor reaches the roll
        // button below the panel.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal(2, Game.Current.rollsLeft);
        HeadlessHost.Press(Key.Tab);
        Assert.Equal(Board.options.btnStat, App.Stage.Focus);

        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        for (var turn = 0; turn < 13; turn++)
        {
            PlayTurn();
            HeadlessHost.Run(2);
        }
        HeadlessHost.Run(4);
        Click(Board.end.btnClose, 1);
        Click(Board.btnOptions, 0.5f);
        // The game is over and its end screen closed. Now the same key has something to start, and
        // all 13 boxes are open again.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal(13, Game.Current.figuresLeft);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_hurries_a_rival_by_Enter_throws_no_dice_away(bool showsMoves)
    {
        using var game = Play(3, store => store.Set(showsMoves ? "movesAI" : "nomoves", 1));
        for (var round = 0; round < 3; round++)
        {
            AwaitTurn();
            PlayTurn();
            while (Game.Current.isDevicePlayer)
                HeadlessHost.Run(Time.Step);
            // The hand needs a while to stop.
            for (var late = 0; late < 4; late += Game.Current.isDevicePlayer ? 1 : 0)
            {
                // The presses at the end of the rival's turn belong to it. Only those that fall
                // into the player's own turn are counted, and four of them still must not roll.
                HeadlessHost.Press(Key.Enter);
                HeadlessHost.Run(0.15f);
            }
            Assert.Equal(KesPlayerManager.RollsInATurn, Game.Current.rollsLeft);
            // After a rest of half a second a press is meant for the player's own dice again and
            // rolls once.
            HeadlessHost.Run(0.5f);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.7f);
            Assert.Equal(KesPlayerManager.RollsInATurn - 1, Game.Current.rollsLeft);
        }
    }

    /// <summary>The totals count up first, unless a click brings them there, and a break may come before them.</summary>
    [Theory]
    [InlineData(true, 0.1f)]
    [InlineData(true, 0.45f)]
    [InlineData(true, 0.3f, true)]
    [InlineData(false, 0.1f)]
    [InlineData(false, 0.45f)]
    public void Who_presses_on_and_on_sees_how_many_points_he_has(bool isKey, float pause, bool hasBreak = false)
    {
        using var game = Play(0);
        var (end, player, hadBreak) = (Board.end, Game.Players[0], false);
        // With no delay before the first one and a frequency of 1, a break comes at the end of
        // this very game.
        if (hasBreak)
            (AdsAll.Instance.firstDelayBetweenInterstitial, AdsAll.Instance.interstitialFrequency) = (0, 1);
        while (player.figuresLeft > 0)
            PlayTurn();
        // Whoever keeps pressing, by key or on the replay button, still has the finished total
        // before him for 1.5 to 2.1 seconds until the next game replaces it.
        Assert.InRange(HurriedHand.See(IsCounted, isKey ? null : end.btnReplay, pause), 1.5, 2.1);
        Assert.Equal(hasBreak, hadBreak);

        bool IsCounted()
        {
            // The break is gone again when the result is checked, so each look at the screen notes
            // whether its window is open.
            hadBreak |= App.Root.TopWindow != null;
            // Further presses start the next game and dispose the end screen, so that is asked
            // first. The result counts as seen when the sentence is there and the total has
            // reached the score.
            return end is { IsDisposed: false, sentence.Visible: true } && end.column0.total.Text == player.score.ToString();
        }
    }

    /// <summary>The next game begins by Enter, and here the rival plays last.</summary>
    [Fact]
    public void Whoever_hurries_a_rival_by_Enter_to_the_end_sees_who_has_won()
    {
        using var game = Open(store => store.Set("movesAI", 1));
        // With this seed the player begins, so the rival fills the last box and the presses that
        // hurry it run on into the end of the game.
        KesStaticData.Instance.Random = new Random(1);
        Click(Menu.game3, 0.6f);
        while (!Board.end.Visible)
            if (Game.Current is { isDevicePlayer: true, figuresLeft: > 0 })
                PlayTurn();
            else
                Hurry();
        // Four more presses follow the last one without a rest. They were meant for the rival and
        // must not start the next game.
        for (var late = 0; late < 4; late++)
            Hurry();
        Assert.True(Board.end.Visible);

        static void Hurry()
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.15f);
        }
    }

    [Fact]
    public void Whoever_presses_Enter_after_the_last_roll_chooses_no_box()
    {
        using var game = Play(0);
        HeadlessHost.Press(Key.Tab);
        // One press more than there are rolls: the fourth finds none left and must not go on to a
        // box by itself.
        for (var press = 0; press <= KesPlayerManager.RollsInATurn; press++)
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(1);
        }
        // The play button takes Enter only when a box is chosen, so this shows that none is.
        Assert.Equal((0, false), (Game.Current.rollsLeft, Board.btnPlay.IsLead));
    }

    [Fact]
    public void Whoever_goes_on_pressing_Enter_for_a_second_rolls()
    {
        using var game = Play(3);
        // The time is counted only while the player is on turn. Four presses are still taken for
        // the rival's, but whoever goes on for 1.1 seconds means his own dice.
        for (var time = 0f; time < 1.1f; time += Game.Current.isDevicePlayer ? 0.15f : 0)
        {
            HeadlessHost.Press(Key.Enter);
            // The press takes some frames itself; without the two that are subtracted the rhythm
            // would be slower than 0.15 seconds.
            HeadlessHost.Run(0.15f - 2 * Time.Step);
        }
        Assert.Equal(KesPlayerManager.RollsInATurn - 1, Game.Current.rollsLeft);
    }

    [Fact]
    public void Whoever_lets_a_rival_play_in_peace_rolls_by_Enter_at_once()
    {
        using var game = Play(3);
        AwaitTurn();
        Click(Board.btnRoll, 0.6f);
        Click(Game.CellOf(0, 0));
        // The box was chosen by a click, and Enter fills it without Tab.
        HeadlessHost.Press(Key.Enter);
        // First the rest of the player's turn goes by, then all of the rival's. Enter comes in the
        // first frame afterwards, and since nobody hurried the rival there is no press to be
        // mistaken for.
        foreach (var isMine in new[] { true, false })
            while (Game.Current.isDevicePlayer == isMine)
                HeadlessHost.Run(Time.Step);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.1f);
        Assert.Equal(KesPlayerManager.RollsInATurn - 1, Game.Current.rollsLeft);
    }

    [Fact]
    public void Whoever_hurries_a_rival_by_Enter_can_click_at_once()
    {
        using var game = Play(3);
        AwaitTurn();
        PlayTurn();
        // The pointer waits on the button while the keys are used, as a hand on the mouse would.
        App.Input.PostMove(Board.btnRoll.LocalToGlobal(new SKPoint(Board.btnRoll.Width / 2, Board.btnRoll.Height / 2)));
        do
            HeadlessHost.Press(Key.Enter);
        while (!Game.Current.isDevicePlayer);
        // Only Enter is held back after a rival was hurried by it. A click on the roll button
        // can't be meant for the rival and counts in the same moment.
        Click(Board.btnRoll);
        Assert.Equal(KesPlayerManager.RollsInATurn - 1, Game.Current.rollsLeft);
    }

    [Fact]
    public void The_banner_fades_before_it_goes()
    {
        using var game = Open();
        KesStaticData.Instance.Random = new Told(5, 5, 5, 5, 5);
        Click(Menu.game0, 0.6f);
        Click(Board.btnRoll, 0.7f);
        var seen = new List<float>();
        // Notes how opaque the banner is in each frame until it goes.
        for (; Board.yatzy.Visible; HeadlessHost.Run(Time.Step))
            seen.Add(Board.yatzy.Alpha);
        // Thirty frames before the end it is still fully there, and in the last one nearly gone,
        // so the fading is short and complete.
        Assert.Equal(1, seen[^30]);
        Assert.InRange(seen[^1], 0, 0.1f);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Points_for_five_of_a_kind_come_after_their_banner(bool showsMoves, bool isInHurry)
    {
        using var game = PlayAgainstSixes(showsMoves);
        // The rival's first five sixes fill their own box, and nothing is shown before it is
        // counted. The next go into the sixes: 50 from before and the extra 50 are there at once,
        // and only the 30 of the box count up.
        foreach (var (figure, shown) in new[] { (Figures.Yatzy, 0), (5, 100) })
        {
            while (Game.CellOf(1, figure).state.SelectedPage != "done")
                if (Game.Current.isDevicePlayer)
                    PlayTurn();
                else if (isInHurry)
                    Click(Board.btnRoll, 0);
                else
                    HeadlessHost.Run(0.02f);
            // The box is marked as done only after the banner has gone, and only the second one
            // carries the mark for extra points.
            Assert.Equal((false, shown > 0), (Board.yatzy.Visible, Game.CellOf(1, figure).extra.SelectedPage == "yes"));
            if (isInHurry)
                continue;

            // Fifty points for the second five of a kind are there at once; the box is counted up.
            HeadlessHost.Run(0.05f);
            Assert.InRange(int.Parse(Board.seat1.score.Text), shown, shown + 10);
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_box_filled_at_the_last_moment_counts()
    {
        using var game = Play(1);
        AwaitTurn();
        Click(Board.btnRoll, 0.6f);
        Click(Game.CellOf(0, 0));
        // Goes in steps of 0.01 seconds to catch the clock while it shows 0 but the game isn't
        // lost yet.
        while (Board.seat0.timer.seconds.Text != "0")
            HeadlessHost.Run(0.01f);
        // The button's method is called directly, as a click would take time that there isn't.
        Game.PlayButtonPressed();
        HeadlessHost.Run(2);
        Assert.Equal((false, 12), (Board.lostTime.Visible, Game.Players[0].figuresLeft));
        Assert.Empty(game.Complaints);
    }

    /// <summary>The dice of the last round still roll, and the presses that wait for them would fill the last box.</summary>
    [Fact]
    public void A_game_that_is_lost_takes_nothing_more()
    {
        using var game = Play(1, store => store.Set("nomoves", 1));
        // Plays on until the last box is the only one open and the player is on turn, so that one
        // more box would complete the game.
        while (Game.Players[0].figuresLeft > 1 || !Game.Current.isDevicePlayer)
            if (Game.Current.isDevicePlayer)
                PlayTurn();
            else
                HeadlessHost.Run(0.5f);
        while (Board.seat0.timer.seconds.Text != "1")
            HeadlessHost.Run(0.1f);
        // Part of the last second is gone, and what remains is shorter than a roll.
        HeadlessHost.Run(0.6f);
        Click(Board.btnRoll, 0);
        Click(Game.CellOf(0, Figures.Chance), 0);
        // The three presses come without a wait. The roll starts, the box and the play button wait
        // for it, and the time runs out before the dice lie.
        Click(Board.btnPlay, 3);
        // The box stayed open and no game was stored, so the waiting presses were dropped with the
        // game.
        Assert.Equal((true, 1, 0), (Board.lostTime.Visible, Game.Players[0].figuresLeft, KesSaveManager.Instance.Games));
        Click(Board.lostTime.btnYes, 0.8f);
        Assert.Equal(13, Game.Players[0].figuresLeft);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The same privacy panel also greets newcomers. Opened from the settings its first text must
    /// be the plain title, and Enter leads back to the settings that lie below it.
    /// </summary>
    [Fact]
    public void Whoever_asks_about_privacy_during_a_game_isnt_welcomed_to_it()
    {
        using var game = Play(0);
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnSettings, 0.5f);
        Click(Board.settings.btnPrivacy, 0.5f);
        var said = ((Overlay<UI.Preload.UIPrivacyPanel>)App.Root.TopWindow!).Pane.Children.OfType<TextField>().First().Text;
        Assert.Equal("Privacy", said);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.True(Board.settings.IsShown);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_name_counts_however_its_panel_is_closed()
    {
        // The stored name holds a control character and is too long. The first is left out, and 16
        // characters remain.
        using var game = Play(0, store => store.Set("name", "Ada\u0007 Lovelace, Countess"));
        Assert.Equal("Ada Lovelace, Co", Board.seat0.playerName.Text);
        Click(Board.btnOptions, 0.5f);
        Click(Board.options.btnSettings, 0.5f);
        // The name that counts is no empty field's hint, until the player types another one.
        var ink = Engine.Toolkit.Ink(Board.settings.inputField);
        // A click into the field clears it for typing and shows the old name as a hint, which is
        // at least 20 shades lighter.
        HeadlessHost.Click(Board.settings.inputField);
        Assert.InRange(Engine.Toolkit.Ink(Board.settings.inputField), ink + 20, 255);
        App.Input.PostText("Grace");
        HeadlessHost.Press(Key.Enter);
        // Enter gives the keys back, and the new name is as dark as the old one.
        Assert.Null(App.Stage.Focus);
        Assert.InRange(Engine.Toolkit.Ink(Board.settings.inputField), 0, ink);
        // The next stop after the field is the music button, so the focus hasn't been lost to the
        // start of the panel or to the board.
        HeadlessHost.Press(Key.Tab);
        Assert.Same(Board.settings.btnMusic, App.Stage.Focus);
        HeadlessHost.Click(Board.settings.inputField);
        App.Input.PostText("Hedy");
        HeadlessHost.Run(0.1f);
        // Escape closes the panel in the middle of typing. The name isn't given up: it goes to the
        // seat and into the store as if Enter had been pressed.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal(("Hedy", "Hedy"), (Board.seat0.playerName.Text, App.Store.Text("name")));
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData("dice.json_save", "{}", false)]
    [InlineData("json_save", """{"c":3,"s":5,"dse":0}""", false)]
    [InlineData("json_save", """{"s":0}""", true)]
    [InlineData("json_save", "[", true)]
    [InlineData("name", "Ada", true)]
    public void Only_the_first_visit_is_one(string key, string value, bool isFirst)
    {
        // The store holds just the one entry of the row, so Open can't be used, which adds a saved
        // state. A state without the "dice." prefix is taken as one of this game only if its
        // content fits; broken JSON or a lone score isn't enough, nor is a name.
        using var game = new TestGame(store => store.Set(key, value));
        Assert.Equal(isFirst, KesStaticData.Instance.showTutorial);
        Assert.Equal(key == "name" ? "Ada" : "You", KesStaticData.Instance.myName);
        Assert.False(KesSaveManager.Load(""));
    }

    [Fact]
    public void Results_of_2048_arent_taken_for_those_of_dice()
    {
        // Results that fit are taken over from the entry without a prefix. The games of both
        // columns are added up, 3 + 2.
        using (new TestGame(store => store.Set("json_history", """{"g":{"0":3,"1":2},"b":{"0":230}}""")))
            Assert.Equal((5, 230), (KesSaveManager.Instance.Games, KesSaveManager.Instance[KesSaveManager.bestScore, 0]));
        // A number instead of a table, a negative count, a key that comes twice, broken JSON and a
        // bare number: each makes the whole entry useless, and the results start empty.
        foreach (var other in new[] { """{"g":7}""", """{"g":{"0":-1}}""", """{"g":{"0":1},"g":{}}""", "[", "3" })
            using (new TestGame(store => store.Set("json_history", other)))
                Assert.Equal(0, KesSaveManager.Instance.Games);
    }

    [Fact]
    public void Whoever_presses_on_in_a_hurry_gets_through_the_example()
    {
        // Nothing is stored, so the menu welcomes a newcomer and its button leads into the lesson.
        using var game = TestGame.InLobby();
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.3f);
        Click(Menu.btnWelcome, 1.2f);
        // Presses every 0.2 seconds, faster than the example is shown. The limit of 20 ends the
        // loop if the button never goes.
        for (var press = 0; press < 20 && Board.tutorial.btnNext.Visible; press++)
            Click(Board.tutorial.btnNext, 0.2f);
        Assert.Equal((KesStaticData.Training, true), (KesStaticData.Instance.gameMode, Board.btnRoll.Visible));
    }

    /// <summary>Quick hands press as soon as they can; others wait for every arrow.</summary>
    [Theory]
    [InlineData(0.4f, false)]
    [InlineData(6, true)]
    public void A_newcomer_is_led_into_a_whole_game(float patience, bool wantsRules)
    {
        using var game = TestGame.InLobby();
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.3f);
        Assert.Equal("2026-05-04", App.Store.Text("install_date"));
        // A newcomer who turns back in the menu hasn't seen the lesson and is still a newcomer the
        // next time.
        Click(Menu.btnBack, 1);
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.3f);
        Assert.Equal("first", Menu.visit.SelectedPage);
        Click(Menu.btnWelcome, 1.2f);
        Assert.False(Board.btnOptions.Enabled);

        for (var i = 0; i < 3; i++)
        {
            Click(Board.tutorial.btnNext, patience);
            // It would lie over the dice.
            Assert.False(Board.tutorial.arrow0.Visible);
        }
        HeadlessHost.Run(4);
        // The example shows a finished game, and its numbers have to agree between the end screen
        // and the two seats.
        Assert.Equal(("266", "215"), (Board.end.column0.total.Text, Board.end.column1.total.Text));
        Assert.Equal(("266", "215"), (Board.seat0.score.Text, Board.seat1.score.Text));
        Assert.DoesNotContain(Enumerable.Range(0, 26), box => Game.CellOf(box / 13, box % 13).last.SelectedPage == "yes");
        Click(Board.tutorial.btnNext, 1);

        // Only what the tutorial asks for can be pressed. What it says covers no way out.
        HeadlessHost.Click(Board.tutorial.speech.LocalToGlobal(new SKPoint(40, 20)));
        // The options are locked during the lesson, as in every step but the one that asks for
        // them.
        Click(Board.btnOptions);
        Assert.False(Board.options.Visible);
        Click(Board.btnRoll, patience);
        // After the first roll the lesson waits for dice, so this press is ignored. If it weren't,
        // the rolls would run out too early for the steps below.
        Click(Board.btnRoll, patience);
        Assert.Equal((wantsRules, wantsRules), (Board.tutorial.arrow0.Visible, Board.tutorial.arrow1.Visible));
        // The lesson asks for dice 1 and 3. The press on die 0 comes too early, and the second one
        // on die 1 must not let it go.
        Click(Board.die0);
        Click(Board.die1);
        Click(Board.die1);
        Click(Board.die3, patience);
        Click(Board.btnRoll, patience);
        Click(Board.die0, patience);
        Click(Board.btnRoll, 0.6f);
        // Of four presses on the button three counted: the first, the one after dice 1 and 3, and
        // the one after die 0.
        Assert.Equal(0, Game.Current.rollsLeft);
        // Box 4 isn't the one that is asked for. Box 5 is, and a second press on it doesn't take
        // the choice back.
        Click(Game.CellOf(0, 4), patience);
        Click(Game.CellOf(0, 5), patience);
        Click(Game.CellOf(0, 5), patience);
        Click(Board.btnPlay, patience + 1.5f);
        // Four sixes are 24 points. The rolls are still at 0, because the next turn begins only
        // after the talk that follows.
        Assert.Equal((12, 24, 0), (Game.Current.figuresLeft, Game.Current.score, Game.Current.rollsLeft));

        Click(Board.tutorial.btnNext, patience);
        Click(Board.tutorial.btnNext, 0.2f);
        // The answers grow in once the question can be read, and take a press while they do.
        Assert.False(Board.tutorial.btnYes.Visible || Board.tutorial.btnNo.Visible);
        HeadlessHost.Run(patience);
        Click(wantsRules ? Board.tutorial.btnYes : Board.tutorial.btnNo, 0.5f);
        Assert.Equal(wantsRules, Board.rules.Visible);
        if (wantsRules)
            Click(Board.rules.btnClose, 0.5f);
        // The panel for the name has the keys by itself, so the text needs no click. Too long a
        // name is cut, and the control character is dropped.
        App.Input.PostText("Ada\u0007 Lovelace, Countess");
        HeadlessHost.Run(0.1f);
        if (wantsRules)
            HeadlessHost.Click(Board.addName.btnOk);
        else
            HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        // The turn of the lesson counts: the player goes on with the second of 13 rounds.
        Assert.Equal(("Ada Lovelace, C", "2 / 13"), (Board.seat0.playerName.Text, Board.round.Text));
        Click(Board.btnOptions, 0.5f);
        Assert.True(Board.options.Visible);
        Click(Board.options.btnClose, 0.5f);

        while (Game.Current.figuresLeft > 0)
            PlayTurn();
        HeadlessHost.Run(6);
        // The game that began as a lesson is stored like any other that is played alone.
        Assert.Equal(1, KesSaveManager.Instance[KesSaveManager.numberOfGames, 0]);
        Click(Board.end.btnHome, 0.5f);
        Assert.Equal("later", Menu.visit.SelectedPage);
        Assert.Empty(game.Complaints);
    }

    /// <summary>Each button that Tab leads to is the one that the lesson waits for, up to the question for the player's name.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Tab_and_Enter_lead_through_the_lesson(bool alwaysTab)
    {
        // The limit of 30 presses ends a lesson that goes round in circles, and the list below
        // would then show where.
        using var game = TestGame.InLobby();
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1.2f);
        var pressed = new List<string>();
        while (!Board.addName.Visible && pressed.Count < 30)
        {
            // Without alwaysTab, Tab is pressed only if the focus isn't on a button that can still
            // be used. Both ways must lead to the same presses.
            if (alwaysTab || App.Stage.Focus is not Button { IsSpent: false })
                HeadlessHost.Press(Key.Tab);
            // The name is noted before Enter, since the press may move the focus or close what
            // held it.
            pressed.Add(App.Stage.Focus!.Name);
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(3);
        }
        Assert.Equal("btnNext btnNext btnNext btnNext btnRoll die1 die3 btnRoll die0 btnRoll cell0 btnPlay btnNext btnNext btnYes btnClose",
            string.Join(' ', pressed));
    }

    [Fact]
    public void In_a_wide_window_the_lesson_lights_only_what_is_to_be_pressed()
    {
        using var game = TestGame.InLobby();
        MyMainAll.Instance.Play(DiceGame.Game);
        using var screen = new Screen();
        // The window is much wider than the board, so there are strips at its sides that the
        // lesson has to darken as well.
        screen.Resize(new(1600, 1136));
        HeadlessHost.Run(0.3f);
        Click(Menu.btnWelcome, 1.2f);
        screen.Draw();
        using var picture = SKBitmap.FromImage(screen.Copy());
        // Beside the board, below it in the middle, and at its height beside that.
        var (above, light, beside) = (Red(200, 700), Red(510, 1000), Red(200, 1000));
        // The strip beside the lit part is hardly brighter than the one further up, while the lit
        // part is more than half as bright again. Each value is the mean of 100 pixels, so that a
        // single one decides nothing.
        Assert.InRange(beside, 0, above * 1.2f);
        Assert.True(light > 1.5 * beside, $"{light} isn't lighter than {beside}");

        // The leather has a grain.
        float Red(int x, int y) => (float)Enumerable.Range(0, 100).Average(i => picture.GetPixel(x + i / 10, y + i % 10).Red);
    }

    /// <summary>
    /// Enter leads through it, and the back key or the arrow in the corner out of it, at once, to all that there is to play.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(3, true)]
    [InlineData(4, true)]
    [InlineData(1, false)]
    // The end of a game lies over the arrow.
    [InlineData(3, false)]
    [InlineData(4, false)]
    public void Nobody_is_kept_in_the_lesson(int presses, bool isByKey)
    {
        using var game = TestGame.InLobby();
        MyMainAll.Instance.Play(DiceGame.Game);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        // One press stops at the talk, three at the example's end screen, four after it; leaving
        // has to work from each.
        for (var i = 0; i < presses; i++)
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(3);
        }

        if (isByKey)
            HeadlessHost.Press(Key.Escape);
        else
            HeadlessHost.Click(Board.btnHome);
        HeadlessHost.Run(0.5f);
        // Whoever leaves the lesson counts as a later visitor, unlike one who never began it, and
        // the menu offers all modes.
        Assert.Equal((DiceGame.Menu, "later"), (App.Scenes.Active, Menu.visit.SelectedPage));
        Assert.Empty(game.Complaints);
    }

    /// <summary>Those of the minor section stand on the sheet alone.</summary>
    [Fact]
    public void The_rules_call_each_box_by_its_name_on_the_sheet()
    {
        // Each language names the boxes in two tables. From the first major box on they must
        // agree, apart from capital letters; the boxes before it are left out of the comparison.
        foreach (var language in StaticLanguage.ListOfLanguages)
        {
            var texts = new TextTable("dice", language);
            Assert.Equal(texts.All("figureName")[Figures.numberOfMinorFigures..],
                texts.All("figureNameWithMAJ")[Figures.numberOfMinorFigures..], StringComparer.OrdinalIgnoreCase);
        }
    }

    /// <summary>
    /// A text that is too long for its place has to be shortened by its translator.
    /// Without fonts for a language it can't be seen.
    /// </summary>
    [Fact]
    public void Every_text_fits_its_place_in_every_language()
    {
        using var game = Open();
        var faults = new List<string>();
        foreach (var language in StaticLanguage.ListOfLanguages)
        {
            // The screens take their texts when they are loaded, so the language is set first and
            // both scenes are loaded anew for each one.
            KesStaticData.Instance.SetLanguage(language);
            App.Scenes.Load(DiceGame.Menu);
            HeadlessHost.Run(0.1f);
            // These two panels are filled when they are opened. Here they stay closed, so they are
            // filled by hand before their texts are measured.
            Menu.rules.SetTexts();
            Menu.stat.PrepareStatisticScreen();
            Look(Menu);
            LookBeside(Menu);
            Assert.Equal(Menu.btnStat.title.FontSize, Menu.game0.about.FontSize);
            var (tile, rule) = (Menu.rules.page3.Children.OfType<UIModeTile>().First(), Menu.rules.page3.Children.OfType<UIRule>().Last());
            Assert.InRange(rule.X - tile.Width * tile.ScaleX, 20, 30);
            App.Scenes.Load(DiceGame.Board);
            HeadlessHost.Run(0.1f);
            // The sentences of the lesson share one bubble. Each is put into it and measured in
            // turn.
            foreach (var sentence in KesStaticData.Instance.Texts.All("tutoSentence"))
            {
                Board.tutorial.speech.sentence.Text = sentence;
                Look(Board.tutorial.speech);
            }
            Look(Board);
            LookBeside(Board);
            var (roll, word) = (Board.btnRoll, Board.btnRoll.title);
            // The word's right edge has to be as far from one side of the button as the last pip
            // is from the other, so that the whole looks centred however long the word is.
            Assert.Equal(word.X + word.Width - word.TextWidth, roll.Width - roll.roll2.X - roll.roll2.Width, 0.5f);

            // Panels wait unseen.
            void LookBeside(Component screen) => faults.AddRange(screen.Children.OfType<Component>().Append(screen)
                .SelectMany(Letters.NarrowBesideWide).Select(text => $"{language}: \"{text}\" beside wider letters"));

            // Goes down through all components and measures each text. One that grows in both
            // directions can't be too wide; any other may stand out by up to 3 before it is a
            // fault.
            void Look(Component screen)
            {
                foreach (var child in screen.Children)
                    if (child is Component inner)
                        Look(inner);
                    else if (child is TextField text && (text.IsCut || text.AutoSize != AutoSize.Both && text.TextWidth > text.Width + 3))
                        faults.Add($"{language}: \"{text.Text}\"");
            }
        }

        // The faults of all languages are collected and shown together, so one run tells every
        // text that has to be shortened.
        Assert.Empty(faults);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Developers_read_dice_in_every_language()
    {
        using var game = Open();
        Click(Menu.classic, 0.5f);
        Core.IsDeveloperRun = true;
        // The menu is loaded again so that it begins in a developer's run.
        App.Scenes.Load(DiceGame.Menu);
        HeadlessHost.Run(1.5f);
        for (var i = 0; i < 9; i++)
            Click(Menu.classic);
        Assert.False(Menu.debug.Visible);
        // The tenth press in a row opens the panel; nine weren't enough.
        Click(Menu.classic, 0.5f);
        Assert.True(Menu.debug.Visible);

        // Six presses from zero end at 1, so the count of questions goes round.
        for (var i = 0; i < 6; i++)
            Click(Menu.debug.btnRates);
        Click(Menu.debug.btnGames);
        Assert.Equal(("Asked 1 times", "1 games", "English"),
            (Menu.debug.btnRates.Title, Menu.debug.btnGames.Title, Menu.debug.btnLanguage.Title));
        Assert.False(App.Store.Has("rate"));
        Click(Menu.debug.btnLanguage);
        Click(Menu.debug.btnClose, 1.5f);
        Assert.Equal(("VS UN AMI", "French"), (Menu.game2.Title, App.Store.Text("language")));
        // The language chosen in the panel is kept, while the tried counts of questions and games
        // are back at zero.
        Assert.Equal((0, 0), (KesStaticData.Instance.numberOfRates, KesSaveManager.Instance.Games));
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// Escape closes other panels but not this one, which waits for its button. The panel about the
    /// network can simply be closed.
    /// </summary>
    [Fact]
    public void Consent_has_to_be_given()
    {
        using var game = Open();
        var menu = App.Scenes.Objects.OfType<KesMenuManager>().Single();
        menu.ShowGDPRConsent();
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.True(Menu.consent.Visible);
        Click(Menu.consent.btnAccept, 0.5f);
        Assert.False(Menu.consent.Visible);
        menu.OpenNoNetworkScreen();
        HeadlessHost.Run(0.5f);
        Click(Menu.network.btnClose, 0.5f);
        Assert.False(Menu.network.Visible);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The two texts are looked up separately. Dutch and Serbian have no dice texts here and show
    /// the mode in English, yet the word for consent in their own language; Swedish falls back to
    /// English for both.
    /// </summary>
    [Theory]
    [InlineData("de", "GEGEN FREUND", "Akzeptieren")]
    [InlineData("nl", "VS A FRIEND", "Accepteren")]
    [InlineData("sr", "VS A FRIEND", "Prihvati")]
    [InlineData("sv", "VS A FRIEND", "Accept")]
    public void Dice_speaks_the_players_language_or_English(string language, string mode, string accept)
    {
        using var game = Open(language: language);
        Assert.Equal((mode, accept), (Menu.game2.Title, Menu.consent.btnAccept.Title));
    }

    /// <summary>
    /// The short code alone means the simplified script, and the traditional one has to be named.
    /// </summary>
    [Fact]
    public void Both_kinds_of_Chinese_are_known() =>
        Assert.Equal(["ChineseSimplified", "ChineseTraditional"], new[] { "zh", "zh-Hant" }.Select(StaticLanguage.Of));

    [Fact]
    public void All_translations_are_whole()
    {
        using var game = new TestGame();
        Assert.Empty(StaticLanguage.Faults());
        // 22 languages have 22 different rules texts. One that was left in English or copied from
        // another would lower the count.
        Assert.Equal(22, StaticLanguage.ListOfLanguages
            .Select(language => new TextTable("dice", language)["rulesP1Text_0"]).Distinct().Count());

        // A language is known by its exact name. "english" in small letters is none, so the
        // Turkish that was set before stays, as the sentence below shows.
        KesStaticData.Instance.SetLanguage("Turkish");
        KesStaticData.Instance.SetLanguage("english");
        Assert.Equal(" puan aldınız!", string.Concat(KesStaticData.Instance.Texts.All("endGameSentence").Take(2)));
    }
}
