/*
 * Checks when closing the window or pressing Escape asks the player first, and where each answer
 * leads. Enter brings a headless game into a named room; Close, Click and Press then act as the
 * player and let game time pass, and HasQuit tells whether the program has ended. Escape asks
 * about leaving the game, the window's X about leaving the program. Time moves only through
 * HeadlessHost.Run, so tests that depend on the moment of a press call the host directly.
 */
using Parlour.Chess;
using Parlour.Ludo;
using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.Tests;

/// <summary>The player closes the window, wherever in the game.</summary>
public sealed class ClosingTests
{
    static bool HasQuit => ((HeadlessHost)App.Host).HasQuit;

    /// <summary>
    /// Looked up anew at each use, and fails unless exactly one such canvas is loaded.
    /// </summary>
    static OfflineMainMenuCanvas Ludo => App.Scenes.Objects.OfType<OfflineMainMenuCanvas>().Single();

    static void Close(float wait = 1)
    {
        App.Current.Close();
        HeadlessHost.Run(wait);
    }

    static void Click(string name)
    {
        HeadlessHost.Click(name);
        HeadlessHost.Run(1);
    }

    static void Press(Key key)
    {
        HeadlessHost.Press(key);
        HeadlessHost.Run(1);
    }

    /// <summary>Goes into a room as far as there is something to lose, if there ever is.</summary>
    static TestGame Enter(string room)
    {
        // This way goes past the lobby: the Ludo scene is loaded directly, and its question has
        // other buttons, btnNo and btnYes.
        if (room == "plain Ludo")
        {
            var developers = new TestGame();
            MenuHandler.Open();
            App.Scenes.Load(LudoUIManager.Scene);
            HeadlessHost.Run(1);
            return developers;
        }

        var game = TestGame.InLobby(store => store.Set("dice.json_save", "{}"));
        // A name without a case, such as "hub", stays in the lobby; so does a misspelt one,
        // without any complaint.
        switch (room)
        {
            case "stage": LobbyUtils.JoinGame(1, GameMode.EASY, GameName.BLOCK); break;
            case "Ludo's menu": MyMainAll.Instance.PlayLudo(); break;
            case "Ludo" or "Ludo, just begun":
                MyMainAll.Instance.PlayLudo();
                HeadlessHost.Run(0.5f);
                foreach (var button in new[] { "btnLocal", "btnNext", "localModePanel.btnPlay" })
                    Click(button);
                // The first throw is what makes a Ludo game worth asking about.
                if (room == "Ludo")
                    Click("seat0.DiceHandler");
                break;
            case "dice's menu": MyMainAll.Instance.PlayKestro(); break;
            case "dice, just begun" or "dice against the clock":
                MyMainAll.Instance.PlayKestro();
                HeadlessHost.Run(0.5f);
                Click(room == "dice, just begun" ? "game0" : "game1");
                break;
            case "chess, just begun" or "free chess" or "chess, mated" or "a chess board that counts":
                MyMainAll.Instance.PlayChess();
                HeadlessHost.Run(0.5f);
                GDManager.Instance.freeGame = room == "a chess board that counts" ? null : new(BoardMode.PlayerVsPlayer, 1, IsSmall: false);
                ChessMenuManager.StartNewGame();
                HeadlessHost.Run(1);
                // Each move is two clicks, from and to, for both sides, since two players share
                // the board. The moves of the mated game end with the queen's mate on h4, so
                // nothing is left to lose.
                var moves = room switch { "chess, just begun" => "", "chess, mated" => "f2 f3 e7 e5 g2 g4 d8 h4", _ => "e2 e4 e7 e5" };
                foreach (var square in moves.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                    HeadlessHost.Click(square);
                break;
            case "domino": MyMainAll.Instance.PlayDomino(); break;
            case "2048": MyMainAll.Instance.Play2048(); break;
            case "solitaire": MyMainAll.Instance.PlaySolite(); break;
        }
        HeadlessHost.Run(1);
        return game;
    }

    /// <summary>
    /// The first half asks twice in one game: staying after X, then leaving after Escape, which
    /// must end the game but not the program. The second half needs a fresh game, because the first
    /// one has been left.
    /// </summary>
    [Theory]
    [InlineData("Ludo")]
    [InlineData("dice against the clock")]
    [InlineData("free chess")]
    [InlineData("plain Ludo", "btnNo", "btnYes")]
    public void A_game_that_is_not_kept_is_asked_for_and_leave_leads_where_the_player_wanted_to_go(string room, string stay = "btnStay",
        string leave = "btnLeave")
    {
        using (var game = Enter(room))
        {
            var scene = App.Scenes.Active;
            Close();
            Click(stay);
            Assert.False(HasQuit);
            Press(Key.Escape);
            Click(leave);
            Assert.False(HasQuit);
            // Ludo's menu belongs to the same scene.
            Assert.True(App.Scenes.Active != scene || App.Scenes.Objects.OfType<IMatch>().Single().IsMatchOver);
            Assert.Empty(game.Complaints);
        }

        using (Enter(room))
        {
            // The question is there already, but now it is about the program.
            Press(Key.Escape);
            Close();
            Assert.False(HasQuit);
            // The same button that only left the game above now ends the program, because X came
            // after Escape.
            Click(leave);
            Assert.True(HasQuit);
        }
    }

    [Theory]
    [InlineData("hub")]
    [InlineData("stage")]
    [InlineData("Ludo's menu")]
    [InlineData("Ludo, just begun")]
    [InlineData("dice's menu")]
    [InlineData("dice, just begun")]
    [InlineData("chess, just begun")]
    [InlineData("chess, mated")]
    [InlineData("a chess board that counts")]
    [InlineData("domino")]
    [InlineData("2048")]
    [InlineData("solitaire")]
    public void Where_nothing_is_lost_the_window_closes_at_once(string room)
    {
        // No time runs between closing and the check, so even a question shown for a moment would
        // fail here.
        using var game = Enter(room);
        App.Current.Close();
        Assert.True(HasQuit);
        Assert.Empty(game.Complaints);
    }

    /// <summary>A held key waits for a while, and then goes on quickly.</summary>
    [Theory]
    [InlineData("a double click", false, 0.15f)]
    [InlineData("a held key", false, 0.66f, 0.04f, 0.04f, 0.04f, 0.04f, 0.04f, 0.04f, 0.04f, 0.04f)]
    [InlineData("a second press", true, 1f)]
    [InlineData("somebody in a hurry", true, 0.5f, 0.5f)]
    public void Another_press_closes_the_window_unless_it_belongs_to_the_first(string _, bool closes, params float[] waits)
    {
        using var game = Enter("Ludo");
        App.Current.Close();
        foreach (var wait in waits)
        {
            Assert.False(HasQuit);
            HeadlessHost.Run(wait);
            App.Current.Close();
        }
        Assert.Equal(closes, HasQuit);
    }

    /// <summary>Who stays and presses X again at once means it anew.</summary>
    [Theory]
    [InlineData("Ludo")]
    [InlineData("free chess")]
    public void An_answered_question_takes_no_press_from_the_next_one(string room)
    {
        // The second X comes 0.5 seconds after the first, early enough to be ignored if the first
        // question were still open. Were it swallowed, there would be no btnLeave to end the
        // program.
        using var game = Enter(room);
        Close(0.4f);
        HeadlessHost.Click("btnStay");
        HeadlessHost.Run(0.1f);
        Close(0.1f);
        Assert.False(HasQuit);
        Click("btnLeave");
        Assert.True(HasQuit);
    }

    [Fact]
    public void The_click_that_brings_the_window_back_gives_up_no_game()
    {
        using var game = Enter("Ludo");
        Press(Key.Escape);
        App.Current.Pause(true);
        App.Current.Pause(false);
        // The first click after the pause only brings the window back, so the question must still
        // be there; the second one counts.
        Click("btnLeave");
        Assert.True(Ludo.ui.quitPanel.Visible);
        Click("btnLeave");
        Assert.False(Ludo.ui.quitPanel.Visible);
    }

    [Fact]
    public void Nobody_is_asked_below_an_ad()
    {
        using var game = Enter("Ludo");
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(0.5f);
        // Makes sure that the ad is really on top, since without it this game would be asked for.
        Assert.NotNull(App.Root.TopWindow);
        App.Current.Close();
        Assert.True(HasQuit);
    }

    [Fact]
    public void What_lay_open_comes_back_to_who_stays_but_not_once_the_game_is_over()
    {
        using var game = Enter("Ludo");
        var ui = Ludo.ui;
        Click("btnRules");
        Close();
        Assert.True(ui.quitPanel.Visible);
        Click("btnStay");
        Assert.Equal((true, false), (ui.rulesPanel.Visible, ui.quitPanel.Visible));

        Close();
        // The game ends while the question is open and the rules wait behind it to come back.
        Ludo.OpenWinnerPanel(App.Scenes.Objects.OfType<OfflineGameView>().Single().Game.playerOnBoard);
        HeadlessHost.Run(2);
        HeadlessHost.Click(ui.winnerPanel.btnAgain);
        HeadlessHost.Run(1);
        // Something has to be at stake again, or Escape would have no reason to ask.
        Click("seat0.DiceHandler");
        // The board has the keys for itself.
        Press(Key.Escape);
        Assert.Equal((false, true), (ui.rulesPanel.Visible, ui.quitPanel.Visible));
        Assert.Empty(game.Complaints);
    }
}
