/*
 * Plays chess in a headless host through its menu, board and pop-ups and checks what is shown,
 * booked and stored. A test usually opens a TestGame, reaches a position by EnterGame,
 * EnterGameAfter or EnterDaily, or stays in the menu after EnterMenu, then moves with Play and
 * lets time pass with HeadlessHost.Run. Play returns without waiting for the engine, so
 * WaitForEngine belongs between two moves of the player. Data, Manager, Board, Pieces and Top are
 * looked up at each use and so follow a change of scene, board or pop-up. Tests of storage open a
 * second TestGame with the text that the first one saved.
 */
using Parlour.Chess;
using Parlour.Tests.Puzzles;
using Parlour.UI.Chess;
using static Parlour.Chess.ChessGameManager;

namespace Parlour.Tests;

/// <summary>Chess as it is played: in its scenes, with presses, against the engine.</summary>
public class ChessPlayTests
{
    /// <summary>
    /// White mates by d1-d8: the black king on g8 is shut in by his own pawns on f7, g7 and h7.
    /// </summary>
    const string MateInOne = "6k1/5ppp/8/8/8/8/5PPP/3R2K1";

    static GameData Data => GDManager.Instance.Data;
    static ChessGameManager Manager => App.Scenes.Objects.OfType<ChessGameManager>().Single();
    static cgChessBoardScript Board => Manager.ui.boardPlace.Children.OfType<cgChessBoardScript>().Single();
    static PopUp? Top => PopUp.Top;

    static void EnterMenu()
    {
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.3f);
    }

    /// <summary>Begins a classic game in a position of the test's own.</summary>
    static void EnterGame(string? rows = null, int difficulty = 1)
    {
        EnterMenu();
        Data.difficulty = difficulty;
        // A record with playing set is gone on with instead of a fresh game. It has a position but
        // no moves, so nothing before the test's own first move can be taken back.
        if (rows != null)
            Data.classicBoard = new(8, 8) { playing = true, piecePlacements = ChessBoards.Read(rows).squares };
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
    }

    /// <summary>Begins today's board with another position.</summary>
    static void EnterDaily(string rows)
    {
        EnterMenu();
        // Choose has to come first, since it provides otherBoard, whose pieces are then replaced.
        // The position must be in place before StartNewGame builds the board from it.
        Assert.True(DailyManager.Choose(GDManager.Today));
        GDManager.Instance.gameType = GameType.Daily;
        GDManager.Instance.otherBoard!.piecePlacements = ChessBoards.Read(rows).squares;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(1);
    }

    /// <summary>Goes on with a classic game after these moves.</summary>
    static CustomBoard EnterGameAfter(params string[] moves)
    {
        EnterMenu();
        // The record is both stored in Data and returned, so a test can watch the running game's
        // own record, such as its elapsedTime. The moves are played on a board made from it and
        // written back by Keep, which makes them known to undo.
        var record = Data.classicBoard = CustomBoard.CreateNewClassicBoard();
        var board = record.ToBoard();
        ChessBoards.Play(board, moves);
        record.Keep(board);
        record.playing = true;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
        return record;
    }

    static void Play(string move)
    {
        HeadlessHost.Click(move.Split('-')[0]);
        HeadlessHost.Click(move.Split('-')[1]);
    }

    static cgSquareScript Square(string name) => Board.GetChildAt(1).As<Component>().GetChild(name).As<cgSquareScript>();

    /// <summary>
    /// The board's children are read anew whenever this is enumerated. A taken piece is no longer
    /// among them, but in a tray of the user interface.
    /// </summary>
    static IEnumerable<cgChessPieceScript> Pieces => Board.GetChildAt(2).As<Component>().Children.Cast<cgChessPieceScript>();

    static SKPoint Middle(string name) => Square(name).LocalToGlobal(new SKPoint(Square(name).Width / 2, Square(name).Height / 2));

    static void WaitForEngine()
    {
        // The limit of 2000 steps keeps a missing answer from hanging the test; the asserts that
        // follow then have to notice it. If the player can already move, the loop is skipped and
        // just the last pause passes, in which the pieces come to rest.
        for (var i = 0; i < 2000 && !Board.playerCanMove; i++)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(0.3f);
    }

    /// <summary>What the engine answers to a move, by one chance after another. The move is taken back each time.</summary>
    static List<string> Answers(string move, int chances = 8)
    {
        var answers = new List<string>();
        for (var seed = 0; seed < chances; seed++)
        {
            // Each round gets its own seed, so the chances differ from round to round but are the
            // same whenever the test is run. The undo at the end takes back both the move and the
            // answer, so that the next round starts from the same position. Equal answers stay in
            // the list, because a caller may count them.
            Board.Chance = new(seed);
            Play(move);
            WaitForEngine();
            var (board, answer) = (Board.AbstractBoard, Board.AbstractBoard.moves[^1]);
            answers.Add($"{board.SquareName(answer.from)}-{board.SquareName(answer.to)}");
            HeadlessHost.Click(Manager.ui.undoButton);
        }
        return answers;
    }

    [Theory]
    [InlineData("chess")]
    [InlineData("chess2")]
    public void Taken_pieces_fly_over_the_board_also_after_one_of_them_came_back_and_went_on(string set)
    {
        using var game = TestGame.InLobby();
        EnterGameAfter("e2-e4", "d7-d5", "d1-g4", "c8-g4");
        HeadlessHost.Click(Manager.ui.btnDesign);
        HeadlessHost.Run(0.5f);
        var design = Top!.Content;
        // Another set brings a new board as soon as the pop-up has closed.
        Data.selectedTheme_Pieces = set;
        HeadlessHost.Press(Key.Escape);
        // The pop-up needs longer than this to close, so the undo comes while it is still on the
        // screen and the new board hasn't come yet.
        HeadlessHost.Run(0.1f);
        HeadlessHost.Click(Manager.ui.undoButton);
        // What comes back flies over the tray, but not over the pop-up that still closes.
        Assert.True(IsBoardOnTop());
        Assert.Same(design, Manager.ui.Children[^1].As<Component>().Children[^1]);
        Assert.Equal("d1", Assert.Single(Pieces, piece => piece.type == cgBoard.Queen).square!.Name);
        HeadlessHost.Run(0.5f);
        Assert.False(IsBoardOnTop());
        Assert.Contains(set + "-", Pieces.First().Address);

        static bool IsBoardOnTop() => Manager.ui.GetChildIndex(Manager.ui.boardPlace) > Manager.ui.GetChildIndex(Manager.ui.white);
    }

    /// <summary>
    /// The slip is how far the pointer moves between press and release. Even 13 units must still
    /// count as a click and not as carrying the piece away.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    [InlineData(13)]
    public void A_piece_shows_where_it_may_go_and_the_engine_answers(float slip)
    {
        using var game = TestGame.InLobby();
        EnterGame();
        // Neither can be taken up: e7 is the engine's pawn, and the rook on a1 is shut in by its
        // own side.
        HeadlessHost.Click("e7");
        HeadlessHost.Click("a1");
        Assert.DoesNotContain(Board.GetChildAt(1).As<Component>().Children.Cast<cgSquareScript>(), square => square.AvailableForMove);
        HeadlessHost.Click("e2");
        Assert.Equal((true, true, false), (Square("e3").AvailableForMove, Square("e4").AvailableForMove, Square("e5").AvailableForMove));
        Assert.False(Manager.ui.hintButton.Enabled);
        // Another piece takes over; the same one lets go.
        HeadlessHost.Drag(Middle("g1"), Middle("g1") + new SKPoint(slip, 0));
        Assert.Equal((false, true), (Square("e4").AvailableForMove, Square("f3").AvailableForMove));
        // Without this pause the second press on g1 would belong to a double click, which doesn't
        // let go of a piece that it has just taken up.
        HeadlessHost.Run(0.5f);
        HeadlessHost.Drag(Middle("g1"), Middle("g1") + new SKPoint(0, slip));
        Assert.False(Square("f3").AvailableForMove);

        // Without a thread of its own the search can't get ahead of the steps that the test runs.
        // So the state between the move and the answer can be looked at.
        Board.useMultiThreading = false;
        Play("e2-e4");
        Assert.Equal((cgSquareScript.Mark.Left, cgSquareScript.Mark.Reached), (Square("e2").Shown, Square("e4").Shown));
        WaitForEngine();
        // The board counts half-moves, the stored record the player's own moves: after e2-e4 and
        // the answer that is 2 and 1.
        Assert.Equal((2, 1, true), (Board.movesMade, Data.classicBoard!.movesMade, Data.classicBoard.playing));
        Assert.Equal("e4", Manager.ui.log.move0.white.Text);
        Assert.NotEmpty(Manager.ui.log.move0.black.Text);
        Assert.Equal("black", Manager.ui.log.move0.last.SelectedPage);
        Assert.True(Manager.ui.undoButton.Enabled);
        HeadlessHost.Click("d2");
        Assert.False(Manager.ui.undoButton.Enabled);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_plays_by_double_clicks_plays_and_can_take_back()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Board.useMultiThreading = false;
        HeadlessHost.Click("e2");
        HeadlessHost.Click("e2");
        Assert.True(Square("e4").AvailableForMove);
        HeadlessHost.Click("e4");
        HeadlessHost.Click("e4");
        WaitForEngine();
        Assert.Equal(2, Board.movesMade);
        Assert.Equal((true, true), (Manager.ui.undoButton.Enabled, Manager.ui.hintButton.Enabled));
        Assert.DoesNotContain(Square("e4").Parent!.Children.Cast<cgSquareScript>(), square => square.AvailableForMove);

        // A piece that was taken up, also with a slip, is let go of again.
        foreach (var slip in new[] { 0, 13 })
            foreach (var isUp in new[] { true, false })
            {
                // The drag and the click together are one double click, so each pair changes the
                // state once: up, down, and the same again with a slip of 13.
                HeadlessHost.Drag(Middle("d2"), Middle("d2") + new SKPoint(slip, 0));
                HeadlessHost.Click("d2");
                Assert.Equal((isUp, !isUp), (Square("d4").AvailableForMove, Manager.ui.undoButton.Enabled));
                HeadlessHost.Run(0.5f);
            }

        // A slow hand needn't be quicker, and who goes on pressing lets go as well.
        foreach (var isUp in new[] { true, true, false })
        {
            // At 0.4 seconds apart the second click still counts as part of a double click and
            // keeps the pawn up. The third doesn't, so it lets go: true, true, false.
            HeadlessHost.Click("d2");
            Assert.Equal(isUp, Square("d4").AvailableForMove);
            HeadlessHost.Run(0.4f);
        }
    }

    [Fact]
    public void What_was_taken_up_too_early_can_be_let_go_of_right_after_the_answer()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Board.useMultiThreading = false;
        Play("e2-e4");
        HeadlessHost.Click("d2");
        // WaitForEngine won't do here, because its last pause would hide what happens in the very
        // step in which the player may move again.
        while (!Board.playerCanMove)
            HeadlessHost.Run(Time.Step);
        Assert.True(Square("d4").AvailableForMove);
        HeadlessHost.Click("d2");
        Assert.Equal((false, true), (Square("d4").AvailableForMove, Manager.ui.undoButton.Enabled));
    }

    [Fact]
    public void A_game_left_while_the_engine_thinks_goes_on_exactly_there()
    {
        string stored;
        using (TestGame.InLobby())
        {
            EnterGame();
            Board.useMultiThreading = false;
            Play("d2-d4");
            MyMainAll.Instance.BackToMenuFromMyGame();
            // The text is taken before the engine has answered. A second later it must be the
            // same, so the abandoned search may not write its move into the game.
            stored = App.Store.Text(GDManager.SaveDataFileName);
            HeadlessHost.Run(1);
            Assert.Equal(stored, App.Store.Text(GDManager.SaveDataFileName));
        }

        using var game = TestGame.InLobby(store => store.Set(GDManager.SaveDataFileName, stored));
        EnterMenu();
        Assert.Equal(["d2-d4"], Data.classicBoard!.moves!);
        HeadlessHost.Click("Menu.classic.board");
        HeadlessHost.Run(0.5f);
        // One move of the player's is recorded and no answer, so the engine is to move in the
        // stored game and starts thinking when it is opened.
        Assert.Equal("Move 1, the engine's turn", ((UIClassicGamePopup)Top!.Content).state.Text);
        HeadlessHost.Click(Top!.Content.GetChild("btnContinue")!);
        HeadlessHost.Run(0.65f);
        Assert.Equal("Engine thinks", Manager.ui.message.bottomMessage.Text);
        WaitForEngine();
        Assert.Equal((2, true), (Board.movesMade, Board.whiteTurnToMove));
        Assert.Empty(game.Complaints);
    }

    /// <summary>Nobody sees the mate below the veil.</summary>
    [Fact]
    public void Whoever_leaves_while_the_engine_thinks_loses_nothing_on_the_way()
    {
        using var game = TestGame.InLobby();
        // EnterGameAfter takes no difficulty, so it is set beforehand. After f2-f3, e7-e5 and
        // g2-g4 the black queen mates on h4, so the engine's answer will end the game.
        Data.difficulty = 4;
        EnterGameAfter("f2-f3", "e7-e5");
        Board.useMultiThreading = false;
        Play("g2-g4");
        // From 90 on the bar is close to its end, so the search is nearly done when Escape is
        // pressed, and its mate may fall into the fading of the scene.
        while (Manager.ui.message.progressBar.Value < 90)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Menu, 0, true), (App.Scenes.Active, Data.statsDates_Lost.Count, Data.classicBoard!.playing));
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
        WaitForEngine();
        Assert.Equal("The engine wins", Manager.ui.result.title.Text);
    }

    [Fact]
    public void The_clock_counts_only_the_players_own_time()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        var before = Data.classicBoard!.elapsedTime;
        HeadlessHost.Run(2);
        Assert.Equal(before + 2, Data.classicBoard.elapsedTime, 0.05);
        ChessRoom.Game.SaveNow();
        Assert.Equal(Data.classicBoard.elapsedTime, GDManager.Read(App.Store.Text(GDManager.SaveDataFileName)).classicBoard!.elapsedTime);
        HeadlessHost.Click(Manager.ui.btnSettings);
        HeadlessHost.Run(0.5f);
        // Measured again half a second after the press, when the pop-up is open. From then on five
        // seconds must add nothing to the clock.
        before = Data.classicBoard.elapsedTime;
        HeadlessHost.Run(5);
        Assert.Equal(before, Data.classicBoard.elapsedTime, 0.001);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Board.useMultiThreading = false;
        Play("e2-e4");
        // Here the comparison is exact: while the engine thinks not a single step may be counted.
        // One half-move on the board shows that it was indeed still thinking.
        before = Data.classicBoard.elapsedTime;
        HeadlessHost.Run(0.2f);
        Assert.Equal((before, 1), (Data.classicBoard.elapsedTime, Board.movesMade));
        WaitForEngine();
        Assert.Equal(2, Board.movesMade);
    }

    [Fact]
    public void A_mate_is_booked_once_and_every_way_out_leads_on()
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        Play("d1-d8");
        Assert.Equal(("over", "You win!"), (Manager.ui.state.SelectedPage, Manager.ui.result.title.Text));
        Assert.Contains("Sound/Chess/win", game.Sounds);

        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(Manager.ui.undoButton);
        Assert.Equal(("playing", 0, false), (Manager.ui.state.SelectedPage, Board.movesMade, Data.classicBoard!.isClassicBoardGameOver));
        Assert.Equal(0, Manager.ui.message.progressBar.Alpha);
        // The arrow keys lead to no button while a game is played.
        HeadlessHost.Press(Key.Down);
        Assert.Null(App.Stage.Focus);
        Play("d1-d8");
        HeadlessHost.Run(0.4f);
        // A double click on continue, then a press on undo. The win must be booked once, with 2
        // crowns, and can't be taken back after that.
        HeadlessHost.Click(Manager.ui.result.continueButton);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        HeadlessHost.Click(Manager.ui.undoButton);
        HeadlessHost.Run(0.5f);
        Assert.Equal((2, 1, false), (Data.coins, Data.statsDates_Won.Count, Data.classicBoard!.playing));
        // The pictures are there for a moment: half a second after the press they are counted, and
        // a second later none may be left among the pop-up's children.
        Assert.Equal(13, Assert.IsType<UIGameOverPopup>(Top!.Content).Children.Count(child => child is Picture));
        HeadlessHost.Run(1);
        Assert.DoesNotContain(Top!.Content.Children, child => child is Picture);

        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Menu, 2), (App.Scenes.Active, Data.coins));
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.45f)]
    public void Who_presses_Enter_on_and_on_sees_what_he_has_won(float pause)
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        Play("d1-d8");
        Assert.InRange(HurriedHand.See(() => Top?.Content is UIGameOverPopup, null, pause), 1.5, 2.1);
    }

    /// <summary>
    /// One case for each end: a mate earns 2 crowns, a stalemate 1, and a loss none. In the third
    /// the pawn's move lets the rook mate on d1, since a2 and b2 shut in the king on a1.
    /// </summary>
    [Theory]
    [InlineData(MateInOne, "d1-d8", 2)]
    [InlineData("7k/5Q2/8/6K1/8/8/8/8", "g5-g6", 1)]
    [InlineData("2kr4/8/8/8/8/8/PP2P3/K7", "e2-e3", 0)]
    public void After_every_end_and_the_break_one_press_begins_the_next_game(string rows, string move, int crowns)
    {
        using var game = TestGame.InLobby();
        EnterGame(rows, difficulty: 4);
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.interstitialFrequency) = (0, 1);
        Play(move);
        // The first two games are over with the player's move. In the third the engine has to find
        // its mate first, hence the loop, which gives up after 500 steps.
        for (var i = 0; i < 500 && Manager.ui.state.SelectedPage == "playing"; i++)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        Assert.IsType<UI.Hub.UIHouseInterstitial>(App.Root.TopWindow?.ContentPane);
        HeadlessHost.Run(1);
        // The result's stars and crowns wait to be seen, but are the player's already.
        Assert.Equal((null, crowns), (Top, GDManager.Read(App.Store.Text(GDManager.SaveDataFileName)).coins));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);

        var again = ((UIGameOverPopup)Top!.Content).btnAgain;
        var place = again.LocalToGlobal(new SKPoint(again.Width / 2, again.Height / 2));
        HeadlessHost.Click(place);
        HeadlessHost.Click(place);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Board, null, "Classic", "Expert", crowns),
            (App.Scenes.Active, Top, Manager.ui.gameTypeLabel.Text, Manager.ui.difficultyLabel.Text, Data.coins));
        Play("e2-e4");
        Assert.Equal("rnbqkbnr/pppppppp/......../......../....P.../......../PPPP.PPP/RNBQKBNR", ChessBoards.Rows(Board.AbstractBoard));
        Assert.Equal(["e2-e4"], GDManager.Read(App.Store.Text(GDManager.SaveDataFileName)).classicBoard!.moves!);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_result_waits_until_the_question_for_stars_has_gone()
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        Play("d1-d8");
        HeadlessHost.Run(0.4f);
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.delayBetweenInterstitial, ads.interstitialFrequency, ads._RemoveAds) = (0, 0, 1, true);
        for (var i = 0; i < 3; i++)
            ads.ShowInterstitial();
        HeadlessHost.Click(Manager.ui.result.continueButton);
        var question = Assert.IsType<UI.Hub.UIRatePrompt>(App.Root.TopWindow?.ContentPane);
        HeadlessHost.Run(0.5f);
        // It stands for a moment longer, but takes no more presses.
        HeadlessHost.Click(question.btnOK);
        // The loop runs one step at a time until the question is disposed, so a result that came
        // even a single step too early would be noticed. After that it gets two more steps to
        // open.
        for (; !question.IsDisposed; HeadlessHost.Run(Time.Step))
            Assert.Null(Top);
        HeadlessHost.Run(Time.Step * 2);
        Assert.IsType<UIGameOverPopup>(Top?.Content);
    }

    [Fact]
    public void The_menus_die_chooses_the_strength_of_a_new_game()
    {
        using var game = TestGame.InLobby();
        EnterGameAfter("e2-e4", "e7-e5");
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        HeadlessHost.Click("Menu.classic.difficulty");
        HeadlessHost.Run(0.5f);
        // The toggles stand in the order of the difficulties, which count from 1: child 3 is
        // difficulty 4, Expert, and the die shows a four.
        HeadlessHost.Click(((UISettingsPopup)Top!.Content).groupedToggles.GetChildAt(3));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        var die = App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.classic.difficulty;
        Assert.Equal(("Expert", "4"), (die.Title, die.face.pips.SelectedPage));

        HeadlessHost.Click("Menu.classic.btnPlay");
        HeadlessHost.Run(0.5f);
        // The button is pressed twice: a game with moves is stored, so the first press turns it
        // into a question and the second confirms.
        var anew = ((UIClassicGamePopup)Top!.Content).btnNew;
        HeadlessHost.Click(anew);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(anew);
        HeadlessHost.Run(1);
        Assert.Equal((0, 4), (Board.movesMade, Board.Difficulty));
    }

    /// <param name="rows">An older record: it knows its position, but not how that came about.</param>
    /// <param name="isLoss">Without a move there is nothing to ask for.</param>
    /// <param name="moves">What was played.</param>
    [Theory]
    [InlineData(null, false)]
    [InlineData(null, true, "e2-e4", "e7-e5")]
    [InlineData(null, true, "g1-f3", "g8-f6", "f3-g1", "f6-g8")]
    [InlineData(MateInOne, true)]
    public void A_new_game_takes_the_stored_ones_place_only_after_a_question(string? rows, bool isLoss, params string[] moves)
    {
        using var game = TestGame.InLobby();
        // Moves and a bare position are two ways to a stored game. The case with no moves has
        // nothing to lose, so there the first press already begins the new game. In the one where
        // the knights return home the pieces stand as at the start, yet moves were made, and that
        // is enough for a question.
        if (rows == null)
            EnterGameAfter(moves);
        else
            EnterGame(rows);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        var stored = Data.classicBoard;
        Ask(0.1f);
        if (isLoss)
        {
            Assert.Equal(("Sure?", stored), (((UIClassicGamePopup)Top!.Content).btnNew.Title, Data.classicBoard));
            // Whoever closes it has said no.
            HeadlessHost.Press(Key.Escape);
            // Four seconds are long enough to show that closing the pop-up hasn't begun a new game
            // with a delay; the same record is still there.
            HeadlessHost.Run(4);
            Assert.Equal((ChessRoom.Menu, stored), (App.Scenes.Active, Data.classicBoard));
            Ask(0.5f);
            HeadlessHost.Click(((UIClassicGamePopup)Top!.Content).btnNew);
        }
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Board, false), (App.Scenes.Active, Data.classicBoard!.IsBegun()));
        Assert.Empty(game.Complaints);

        static void Ask(float wait)
        {
            HeadlessHost.Click("Menu.classic.btnPlay");
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(((UIClassicGamePopup)Top!.Content).btnNew);
            HeadlessHost.Run(wait);
        }
    }

    [Fact]
    public void Escape_leads_on_before_the_result_is_seen()
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        Play("d1-d8");
        // FireClick acts on the button directly, without the pause that other tests leave before
        // they click it. Escape follows in the same moment, before the result's pop-up can be
        // seen.
        Manager.ui.result.continueButton.FireClick();
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Menu, 2), (App.Scenes.Active, Data.coins));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void From_the_result_the_arrow_in_the_corner_leads_to_the_menu_too()
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        Play("d1-d8");
        Manager.ui.result.continueButton.FireClick();
        HeadlessHost.Run(1);
        HeadlessHost.Click(new SKPoint(320, 60));
        Assert.False(Top!.IsClosing);
        HeadlessHost.Click(Manager.ui.btnBack);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Menu, null, 2), (App.Scenes.Active, Top, Data.coins));
    }

    /// <summary>
    /// In the first the king on h8 has no square left once the queen on f7 is joined by the king on
    /// g6, and he isn't in check. In the second the last pawn is taken, which leaves two kings.
    /// </summary>
    [Theory]
    [InlineData("7k/5Q2/8/6K1/8/8/8/8", "g5-g6", "Stalemate: no move is left.")]
    [InlineData("7k/8/8/8/8/6p1/5K2/8", "f2-g3", "Too few pieces for a mate.")]
    public void Stalemate_and_bare_kings_are_draws(string rows, string move, string reason)
    {
        using var game = TestGame.InLobby();
        EnterGame(rows);
        Play(move);
        Assert.Equal(("A draw", reason), (Manager.ui.result.title.Text, Manager.ui.result.reason.Text));
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        Assert.Equal((1, 1), (Data.coins, Data.statsDates_Draw.Count));
        HeadlessHost.Run(0.4f);
        Assert.Equal(reason, ((UIGameOverPopup)Top!.Content).reason.Text);
    }

    [Theory]
    [InlineData("arrow")]
    [InlineData("Escape")]
    [InlineData("the hub")]
    [InlineData("window")]
    [InlineData("the program dies")]
    [InlineData("arrow", true)]
    [InlineData("the program dies", true)]
    [InlineData("undo", false, 0)]
    [InlineData("undo", true, 0)]
    public void A_won_game_counts_once_however_it_is_left(string way, bool isDaily = false, int crowns = 2)
    {
        // The stored text has to outlive the first game, because the next one starts from it as
        // the program would after a restart.
        string stored;
        using (var game = TestGame.InLobby())
        {
            if (isDaily)
                EnterDaily(MateInOne);
            else
                EnterGame(MateInOne);
            Play("d1-d8");

            // It may still be taken back, so a look at another window books nothing.
            App.Current.Pause(true);
            App.Current.Pause(false);
            Assert.Equal(0, Data.coins);

            // Nothing is done for "the program dies": what the store holds right after the mate
            // has to be enough for the next start.
            switch (way)
            {
                case "arrow": HeadlessHost.Click(Manager.ui.btnBack); break;
                case "Escape": HeadlessHost.Press(Key.Escape); break;
                case "the hub": MyMainAll.Instance.BackToMenuFromMyGame(); break;
                case "window": App.Current.Quit(); break;
                case "undo": HeadlessHost.Click(Manager.ui.undoButton); break;
            }

            // These two ways stay in chess and lead to its menu, where the crowns must already be
            // paid. The others don't end there, so they are judged by the next start.
            if (way is "arrow" or "Escape")
            {
                HeadlessHost.Run(1);
                Assert.Equal((ChessRoom.Menu, crowns), (App.Scenes.Active, Data.coins));
            }
            stored = App.Store.Text(GDManager.SaveDataFileName);
            Assert.Empty(game.Complaints);
        }

        using var next = TestGame.InLobby(store => store.Set(GDManager.SaveDataFileName, stored));
        EnterMenu();
        // A win is worth 2 crowns, so crowns / 2 is the number of wins expected: 1, or 0 after an
        // undo. A daily win isn't counted there but marked in the calendar.
        Assert.Equal((crowns, isDaily ? 0 : crowns / 2, isDaily && crowns > 0),
            (Data.coins, Data.statsDates_Won.Count, DailyManager.IsDailyGameWon(GDManager.Today)));
        Assert.Equal(!isDaily && crowns == 0, Data.classicBoard is { playing: true });
    }

    [Fact]
    public void A_hint_leaves_the_check_in_sight_and_waits_while_settings_cover_it()
    {
        using var game = TestGame.InLobby();
        // The rook on a1 gives check along the first row, so the king has to move and e1 is the
        // square that a hint marks.
        EnterGame("4k3/8/8/8/8/8/P7/r3K3");
        Assert.Equal("Check!", Manager.ui.message.bottomMessage.Text);
        HeadlessHost.Click(Manager.ui.hintButton);
        HeadlessHost.Run(0.5f);
        Assert.Equal(("Check!", cgSquareScript.Mark.Suggested), (Manager.ui.message.bottomMessage.Text, Square("e1").Shown));

        HeadlessHost.Click(Manager.ui.btnSettings);
        // Five seconds would be more than the mark's life, which ends within two seconds of play
        // below. It is still there, so the settings hold its time back.
        HeadlessHost.Run(5);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(cgSquareScript.Mark.Suggested, Square("e1").Shown);
        HeadlessHost.Run(2);
        Assert.Equal(cgSquareScript.Mark.None, Square("e1").Shown);
    }

    /// <summary>Of all woods amber is the one most like a hint's gold, and dark squares more than light ones.</summary>
    [Fact]
    public void A_hint_shows_on_golden_wood()
    {
        using var game = TestGame.InLobby();
        Data.selectedTheme_Boards = "amber";
        EnterGame(MateInOne);
        HeadlessHost.Click(Manager.ui.hintButton);
        for (var i = 0; i < 500 && Square("d8").Shown != cgSquareScript.Mark.Suggested; i++)
            HeadlessHost.Run(Time.Step);
        using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
        // Both squares are dark, empty and in the same row, so the mark is what sets them apart.
        // They lie two squares from each other, so a quarter of that distance is half a square.
        var (marked, plain) = (SKPointI.Round(Middle("d8")), SKPointI.Round(Middle("f8")));
        var half = (plain.X - marked.X) / 4;
        // The scan goes from the left edge of d8 to its middle and takes the strongest contrast
        // against f8, because the mark needn't fill the square. 21 is the highest contrast there
        // is, black on white.
        Assert.InRange(Enumerable.Range(marked.X - half, half).Max(x => ColorTests.Contrast(picture.GetPixel(x, marked.Y),
            picture.GetPixel(plain.X, plain.Y))), 2.2, 21);
    }

    [Fact]
    public void Undo_takes_back_the_engines_answer_too_and_brings_taken_pieces_home()
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/8/8/3p4/4P3/8/8/4K2R");
        Play("e4-d5");
        WaitForEngine();
        Assert.Equal(1, Manager.ui.white.taken.NumChildren);
        HeadlessHost.Click(Manager.ui.undoButton);
        // One press undoes the engine's answer and the capture together. The black pawn is back on
        // d5 and gone from White's tray.
        Assert.Equal(("....k.../......../......../...p..../....P.../......../......../....K..R", 0),
            (ChessBoards.Rows(Board.AbstractBoard), Manager.ui.white.taken.NumChildren));
        Assert.False(Manager.ui.undoButton.Enabled);
        Assert.Equal(Data.classicBoard!.piecePlacements, Board.AbstractBoard.squares);
    }

    /// <summary>
    /// Choosing g1 or the rook on h1 castles short, c1 castles long. The row is what must stand on
    /// White's first rank afterwards.
    /// </summary>
    [Theory]
    [InlineData("h1", "R....RK.")]
    [InlineData("h1", "R....RK.", 13)]
    [InlineData("g1", "R....RK.")]
    [InlineData("c1", "..KR...R")]
    public void A_king_castles_by_the_choice_of_his_square_or_of_his_rook(string square, string row, float slip = 0)
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/8/8/8/8/8/8/R3K2R");
        HeadlessHost.Click("e1");
        // Carried away, the rook is no choice, wherever it is dropped.
        HeadlessHost.Drag(Middle("h1"), Middle("g3"));
        Assert.EndsWith("R...K..R", ChessBoards.Rows(Board.AbstractBoard));
        HeadlessHost.Click("e1");
        Assert.Equal((cgSquareScript.Mark.MoveTo, cgSquareScript.Mark.CastleBy), (Square("g1").Shown, Square("h1").Shown));
        HeadlessHost.Drag(Middle(square), Middle(square) + new SKPoint(slip, 0));
        Assert.EndsWith(row, ChessBoards.Rows(Board.AbstractBoard));
        // The pieces on the screen are compared with the board's row: "R....RK." has letters at 0,
        // 5 and 6, which gives a1, f1 and g1. Ordering puts the pieces into the same sequence.
        Assert.Equal(row.Index().Where(at => at.Item != '.').Select(at => $"{(char)('a' + at.Index)}1"),
            Pieces.Where(piece => piece.white).Select(piece => piece.square!.Name).Order());
    }

    [Fact]
    public void A_pawn_taken_in_passing_leaves_the_board()
    {
        using var game = TestGame.InLobby();
        EnterGameAfter("e2-e4", "a7-a6", "e4-e5", "d7-d5");
        // The pawn on d7 has just gone two squares, so e5 may take it on d6, a square that was
        // empty. The piece removed stands on d5 and not where the capturing pawn arrives.
        Play("e5-d6");
        Assert.Equal((31, 1), (Pieces.Count(), Manager.ui.white.taken.NumChildren));
        Assert.Equal(["d6"], Pieces.Where(piece => piece.square!.Name is "d5" or "d6").Select(piece => piece.square!.Name));
    }

    [Fact]
    public void A_king_beside_his_rook_may_still_take_a_plain_step()
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/8/8/8/8/8/8/4K1R1");
        // f1 lies between the king and his rook on g1. The step must stay a step and not be taken
        // for castling.
        Play("e1-f1");
        Assert.EndsWith(".....KR.", ChessBoards.Rows(Board.AbstractBoard));
    }

    [Fact]
    public void A_piece_is_carried_to_its_square_or_home()
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/p7/8/8/8/8/PP6/R3K3");
        var pawn = Pieces.Single(piece => piece.square!.Name == "a2");
        // The hold ends over a4 with the button still down. The square below the hand is marked as
        // selected, while a3, the other target, keeps its mark for a possible move.
        HeadlessHost.Hold(Middle("a2"), Middle("a4"));
        Assert.Equal((cgSquareScript.Mark.Selected, cgSquareScript.Mark.MoveTo), (Square("a4").Shown, Square("a3").Shown));
        App.Input.PostMove(Middle("h5"));
        App.Input.PostRelease(Middle("h5"));
        HeadlessHost.Run(0.3f);
        Assert.Equal((0, "a2", cgSquareScript.Mark.None), (Board.movesMade, pawn.square!.Name, Square("a4").Shown));
        Assert.Equal(Middle("a2"), pawn.LocalToGlobal(new SKPoint(pawn.Width / 2, pawn.Height / 2)));

        // Whoever has dropped it takes it up again as soon as he likes.
        HeadlessHost.Drag(Middle("a2"), Middle("b4"));
        HeadlessHost.Click("a2");
        Assert.True(Square("a4").AvailableForMove);

        // Nobody carries the engine's pieces.
        HeadlessHost.Drag(Middle("a7"), Middle("a6"));
        Assert.Equal(0, Board.movesMade);

        // A quick hand leaves nothing between the press and the release but a single move.
        App.Input.PostPress(Middle("a1"));
        App.Input.PostMove(Middle("d1"));
        App.Input.PostRelease(Middle("d1"));
        // The three events are posted without a step between them, so the board gets no time to
        // follow the hand. Two steps must be enough for the whole move.
        HeadlessHost.Run(Time.Step * 2);
        Assert.Equal("d1", Pieces.Single(piece => piece.type == cgBoard.Rook).square!.Name);
        WaitForEngine();
        // The rook has left a1, so there is no castling to c1 and this drag changes nothing. The
        // next one is legal, which makes 3: rook, answer, king.
        HeadlessHost.Drag(Middle("e1"), Middle("c1"));
        HeadlessHost.Drag(Middle("e1"), Middle("e2"));
        Assert.Equal(3, Board.movesMade);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_piece_may_be_taken_up_while_the_engine_thinks()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Board.useMultiThreading = false;
        Play("e2-e4");
        HeadlessHost.Click("d2");
        Assert.Equal((cgSquareScript.Mark.Selected, 1), (Square("d2").Shown, Board.movesMade));
        HeadlessHost.Run(0.5f);
        // Letting go of it gives no button back: it is still the engine's turn.
        HeadlessHost.Click("d2");
        Assert.Equal((cgSquareScript.Mark.None, false, false),
            (Square("d2").Shown, Manager.ui.hintButton.Enabled, Manager.ui.undoButton.Enabled));
        HeadlessHost.Click("a2");
        // d2 was let go of and a2 taken up during the search. a2 is still up after the answer, so
        // one click on a3 plays, which makes 3 half-moves: e2-e4, the answer and a2-a3.
        WaitForEngine();
        HeadlessHost.Click("a3");
        Assert.Equal((3, cgBoard.Pawn), (Board.movesMade, Board.AbstractBoard.squares[Square("a3").Square]));

        // A hand that rests over the square until then need not move again.
        HeadlessHost.Hold(Middle("g1"), Middle("f3"));
        Assert.Equal(3, Board.movesMade);
        // Nothing is played while the hand rests over f3. Once the engine has answered, the square
        // gets its mark without a movement of the pointer, and the release then makes the fifth
        // half-move.
        WaitForEngine();
        Assert.Equal(cgSquareScript.Mark.Selected, Square("f3").Shown);
        App.Input.PostRelease(Middle("f3"));
        HeadlessHost.Run(Time.Step * 2);
        Assert.Equal((5, cgBoard.Knight), (Board.movesMade, Board.AbstractBoard.squares[Square("f3").Square]));

        // One that is let go too early still waits for its move.
        HeadlessHost.Drag(Middle("b1"), Middle("c3"));
        WaitForEngine();
        Assert.Equal((6, true), (Board.movesMade, Square("c3").AvailableForMove));

        HeadlessHost.Click("b1");
        HeadlessHost.Hold(Middle("b1"));
        // Undo takes the 6 half-moves back to 4 while the knight is in the hand, and the release
        // over c3 must then play nothing. The knight's move by clicks afterwards makes 5.
        Manager.ui.undoButton.FireClick();
        App.Input.PostRelease(Middle("c3"));
        HeadlessHost.Run(0.5f);
        Play("b1-c3");
        Assert.Equal(5, Board.movesMade);
        Assert.Empty(game.Complaints);
    }

    /// <summary>It takes the rook, and nobody can win any more: so the king may not go on either.</summary>
    [Theory]
    [InlineData("a7", "d7", "e6")]
    [InlineData("h1", "h2", "h2")]
    public void The_engine_takes_a_piece_out_of_the_players_hand(string from, string over, string to)
    {
        using var game = TestGame.InLobby();
        EnterGame("kn6/7R/8/8/8/8/8/7K");
        // The rook gives check right beside the king on a8, who takes it. In the first case the
        // hand holds just this rook; in the second it holds the white king while the game ends in
        // a draw.
        Play("h7-a7");
        HeadlessHost.Hold(Middle(from), Middle(over));
        WaitForEngine();
        App.Input.PostMove(Middle(to));
        App.Input.PostRelease(Middle(to));
        HeadlessHost.Run(0.5f);
        Assert.Equal((2, 1), (Board.movesMade, Pieces.Count(piece => piece.white)));
        var taken = Manager.ui.black.taken.Children.Cast<cgChessPieceScript>().Single();
        Assert.Equal((0f, false), (taken.X, taken.IsHeld));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Whoever_moves_waits_for_no_hint()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Board.useMultiThreading = false;
        // The search for the hint is still running when the player moves. It must make room for
        // the engine's answer and mark nothing later.
        HeadlessHost.Click(Manager.ui.hintButton);
        Assert.False(Manager.ui.hintButton.Enabled);
        Play("e2-e4");
        Assert.Equal(1, Board.movesMade);
        WaitForEngine();
        Assert.Equal((2, true), (Board.movesMade, Manager.ui.hintButton.Enabled));
        Assert.DoesNotContain(Board.GetChildAt(1).As<Component>().Children.Cast<cgSquareScript>(),
            square => square.Shown == cgSquareScript.Mark.Suggested);
    }

    [Fact]
    public void A_new_queen_counts_in_the_lead()
    {
        using var game = TestGame.InLobby();
        EnterGame("r3k3/1P6/8/8/8/8/8/7K", difficulty: 4);
        Board.useMultiThreading = false;
        Play("b7-b8");
        Assert.Equal(cgBoard.Queen, Pieces.Single(piece => piece.square!.Name == "b8").type);
        // A queen counts 9 and a pawn 1, so the new queen brings 8. Black's rook has been there
        // from the start and isn't counted against it. When she is taken, 9 are lost, and 8 - 9
        // leaves Black 1 ahead.
        Assert.Equal(("+8", ""), (Manager.ui.white.ahead.Text, Manager.ui.black.ahead.Text));
        // Her end costs no more than the pawn that she was.
        WaitForEngine();
        Assert.StartsWith(".r..k", ChessBoards.Rows(Board.AbstractBoard));
        Assert.Equal(("", "+1"), (Manager.ui.white.ahead.Text, Manager.ui.black.ahead.Text));
    }

    [Fact]
    public void A_program_that_ends_in_the_middle_loses_no_move()
    {
        var stored = new List<string>();
        using (TestGame.InLobby())
        {
            EnterGame();
            Play("e2-e4");
            // The store is read at three moments: after the player's move, after the answer and
            // after undo. The test asks for no saving itself, so each of these steps must have
            // stored the game on its own.
            stored.Add(App.Store.Text(GDManager.SaveDataFileName));
            WaitForEngine();
            stored.Add(App.Store.Text(GDManager.SaveDataFileName));
            HeadlessHost.Click(Manager.ui.undoButton);
            stored.Add(App.Store.Text(GDManager.SaveDataFileName));
        }
        foreach (var (text, moves) in stored.Zip([1, 2, 0]))
        {
            using var game = TestGame.InLobby(store => store.Set(GDManager.SaveDataFileName, text));
            Assert.Equal((true, moves), (Data.classicBoard!.playing, Data.classicBoard.ToBoard().moves.Count));
        }
    }

    [Theory]
    [InlineData(32)]
    [InlineData(52)]
    [InlineData(68)]
    public void On_a_puzzles_board_hints_lead_to_the_mate_against_any_engine(int id)
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        Data.difficulty = 1;
        Assert.True(MinigameManager.Choose(id));
        GDManager.Instance.gameType = GameType.Mini;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
        // One round is a hint, the move that it shows and the answer. The button becomes enabled
        // again when the hint has been found, which is what the inner loop waits for.
        while (Manager.ui.state.SelectedPage == "playing")
        {
            HeadlessHost.Click(Manager.ui.hintButton);
            for (var i = 0; i < 2000 && !Manager.ui.hintButton.Enabled; i++)
                HeadlessHost.Run(Time.Step);
            // A hint marks two squares. The one with a white piece on it, a positive value, is
            // where the move begins, the other where it ends; Single makes sure that there is one
            // of each.
            var shown = Board.GetChildAt(1).As<Component>().Children.Cast<cgSquareScript>()
                .Where(square => square.Shown == cgSquareScript.Mark.Suggested).ToLookup(IsFrom);
            Play($"{shown[true].Single().Name}-{shown[false].Single().Name}");
            WaitForEngine();
        }
        Assert.Equal("You win!", Manager.ui.result.title.Text);
        // The player makes the first and the last move, so of n half-moves (n + 1) / 2 are his: 5
        // half-moves are 3 moves. They may not exceed the aim, which itself must be at most 5.
        Assert.InRange(GDManager.Instance.otherBoard!.movesForMoveStar, (Board.movesMade + 1) / 2, 5);

        static bool IsFrom(cgSquareScript square) => Board.AbstractBoard.squares[square.Square] > 0;
    }

    [Fact]
    public void A_hint_sees_further_than_a_weak_engine()
    {
        using var game = TestGame.InLobby();
        EnterGame("Q7/2K5/4B2k/6R1/3Pr3/8/8/8");
        HeadlessHost.Click(Manager.ui.undoButton);
        Board.useMultiThreading = false;
        Manager.ui.hintButton.FireClick();
        HeadlessHost.Run(Time.Step);
        Assert.False(Manager.ui.undoButton.Enabled);
        HeadlessHost.Run(1.5f);
        Assert.Equal((cgSquareScript.Mark.Suggested, cgSquareScript.Mark.Suggested), (Square("a8").Shown, Square("g8").Shown));
        Assert.True(Manager.ui.hintButton.Enabled);
        HeadlessHost.Run(2);
        Assert.Equal(cgSquareScript.Mark.None, Square("g8").Shown);
    }

    [Fact]
    public void Off_the_way_to_mate_a_puzzles_hint_is_the_engines()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        Assert.True(MinigameManager.Choose(0));
        GDManager.Instance.gameType = GameType.Mini;
        // The position is replaced after Choose and before the start. A king and a pawn have no
        // mate here in the board's one move, so the hint comes from the engine's search, which
        // takes the rook on c3.
        GDManager.Instance.otherBoard!.piecePlacements = ChessBoards.Read("k..../...../..r../.P.../K....").squares;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click(Manager.ui.hintButton);
        for (var i = 0; i < 2000 && !Manager.ui.hintButton.Enabled; i++)
            HeadlessHost.Run(Time.Step);
        Assert.Equal((cgSquareScript.Mark.Suggested, cgSquareScript.Mark.Suggested), (Square("b2").Shown, Square("c3").Shown));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void After_a_quick_hint_the_bar_stays_full()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        var isFound = false;
        Board.OnSuggestMoveFinished += () => isFound = true;
        HeadlessHost.Click(Manager.ui.hintButton);
        while (!isFound)
            HeadlessHost.Run(Time.Step);
        // The first look comes before another step is run, then 29 more follow. The bar has to
        // stay at 100 and not fall back or be filled again.
        for (var i = 0; i < 30; i++, HeadlessHost.Run(Time.Step))
            Assert.Equal(100, Manager.ui.message.progressBar.Value);
    }

    [Fact]
    public void Only_who_is_to_move_gets_a_hint_and_only_one()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        var hints = 0;
        Board.OnSuggestMoveFinished += () => hints++;
        // The second call comes while the first search runs and brings no hint of its own, nor
        // does the one on the engine's turn. The count of hints therefore stays 1.
        Board.SuggestMove();
        Board.SuggestMove();
        HeadlessHost.Run(1);
        Assert.Equal(1, hints);
        Play("e2-e4");
        Board.SuggestMove();
        WaitForEngine();
        Assert.Equal((2, 1), (Board.movesMade, hints));
    }

    [Fact]
    public void Undo_after_the_players_own_mate_takes_back_that_move_only()
    {
        using var game = TestGame.InLobby();
        var record = EnterGameAfter("e2-e4", "e7-e5", "d1-h5", "b8-c6", "f1-c4", "g8-f6");
        // The queen mates on f7, so there is no answer to take back with her move. Undo leaves the
        // 6 half-moves of the record, and the clock runs on.
        Play("h5-f7");
        HeadlessHost.Click(Manager.ui.undoButton);
        Assert.Equal((6, "Your move"), (Board.movesMade, Manager.ui.message.bottomMessage.Text));
        var before = record.elapsedTime;
        HeadlessHost.Run(1);
        Assert.Equal(before + 1, record.elapsedTime, 0.05);
    }

    [Fact]
    public void Another_difficulty_counts_in_the_running_game()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        HeadlessHost.Click(Manager.ui.btnSettings);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(((UISettingsPopup)Top!.Content).groupedToggles.GetChildAt(3));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal((4, 4, "Expert"), (Board.Difficulty, Board.searchDepthWeak, Manager.ui.difficultyLabel.Text));
    }

    /// <summary>The bishop on e4 is attacked. It could take the covered pawn on h7.</summary>
    [Fact]
    public void A_hint_gives_no_piece_away_however_weak_the_engine_is()
    {
        using var game = TestGame.InLobby();
        EnterGameAfter("e2-e4", "d7-d5", "f1-d3", "d5-e4", "d3-e4", "b8-c6", "d1-f3", "c8-d7", "f3-b3", "d8-b8", "b3-a4", "g8-f6");
        // Strength 1 is set on the board after the game was begun. The hint has to lead the bishop
        // back to d3 all the same, because a capture on h7 would lose it for a pawn.
        Board.Difficulty = 1;
        var isFound = false;
        Board.OnSuggestMoveFinished += () => isFound = true;
        HeadlessHost.Click(Manager.ui.hintButton);
        while (!isFound)
            HeadlessHost.Run(Time.Step);
        Assert.Equal((cgSquareScript.Mark.Suggested, cgSquareScript.Mark.Suggested), (Square("e4").Shown, Square("d3").Shown));
    }

    [Fact]
    public void A_hint_never_makes_a_weak_players_mistakes()
    {
        using var game = TestGame.InLobby();
        EnterGame(MateInOne);
        // A weak engine errs by chance, so a single right hint would prove little. Twelve in a row
        // must show the mate on d8.
        for (var i = 0; i < 12; i++)
        {
            HeadlessHost.Click(Manager.ui.hintButton);
            HeadlessHost.Run(0.2f);
            Assert.Equal(cgSquareScript.Mark.Suggested, Square("d8").Shown);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_search_that_fails_the_game_goes_on(bool threaded)
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/8/8/8/8/8/4P3/4K2R");
        Board.useMultiThreading = threaded;
        // No search can cope with a move from nowhere.
        Board.AbstractBoard.moves.Add(new(0, -5, 0));
        HeadlessHost.Click(Manager.ui.hintButton);
        HeadlessHost.Run(1);
        Assert.Equal((true, cgSquareScript.Mark.None), (Manager.ui.hintButton.Enabled, Square("e1").Shown));
        Board.AbstractBoard.moves.Clear();

        // The rook's move gives check, and the handler adds the broken move right behind it. So it
        // is the engine's search that fails this time, after the player's move has been made.
        Board.OnMoveMade_Check += () => Board.AbstractBoard.moves.Add(new(0, -5, 0));
        Play("h1-h8");
        // Index 1 is the broken move, since index 0 is h1-h8. The engine has to answer even so,
        // and the turn goes back to White.
        Board.AbstractBoard.moves.RemoveAt(1);
        WaitForEngine();
        Assert.Equal((2, true), (Board.movesMade, Board.whiteTurnToMove));
    }

    [Theory]
    [InlineData(1, 1, 2)]
    [InlineData(4, 1, 1)]
    public void The_engine_begins_in_more_than_one_way(int difficulty, int weakDepth, int strongDepth)
    {
        using var game = TestGame.InLobby();
        EnterGame(difficulty: difficulty);
        (Board.searchDepthWeak, Board.searchDepthStrong) = (weakDepth, strongDepth);
        // Eight seeds have to give at least two different answers. With randomizeEarlyEngineMoves
        // off, four seeds must give one and the same.
        Assert.True(Answers("e2-e4").Distinct().Count() > 1);
        Board.randomizeEarlyEngineMoves = false;
        Assert.Single(Answers("e2-e4", 4).Distinct());
    }

    /// <summary>White's queen goes where a bishop can take her.</summary>
    [Theory]
    [InlineData(0, false, false)]
    [InlineData(0, true, true)]
    [InlineData(2, false, true)]
    public void Nobody_overlooks_a_move_early_in_a_game_but_on_a_puzzles_board(int rounds, bool isPuzzle, bool isOverlooked)
    {
        using var game = TestGame.InLobby();
        Data.difficulty = 1;
        // Both knights go out and back, so a round adds four half-moves and leaves the pieces as
        // they were. That makes a game late without changing what there is to find.
        string[] round = ["g1-f3", "g8-f6", "f3-g1", "f6-g8"];
        EnterGameAfter([.. Enumerable.Repeat(round, rounds).SelectMany(moves => moves), "e2-e4", "d7-d5"]);
        Board.IsPuzzle = isPuzzle;
        var answers = Answers("d1-g4");
        // Taking the queen must be among the answers. More than one distinct answer means that she
        // was overlooked at least once, which has to happen on a puzzle's board or after 8 + 2
        // half-moves, but not right at the start.
        Assert.Contains("c8-g4", answers);
        Assert.Equal(isOverlooked, answers.Distinct().Count() > 1);
    }

    /// <summary>In a game each of three answers comes as often, at both difficulties.</summary>
    [Theory]
    [InlineData(1, 12, 24)]
    [InlineData(2, 1, 4)]
    public void On_a_puzzles_board_Easy_has_a_favourite_answer_and_Normal_has_none(int difficulty, int least, int most)
    {
        using var game = TestGame.InLobby();
        EnterGame(difficulty: difficulty);
        Board.IsPuzzle = true;
        // Of 24 answers the most frequent one is counted. For Easy it must come in at least half
        // of them, for Normal in no more than 4.
        Assert.InRange(Answers("e2-e4", 24).CountBy(answer => answer).Max(answer => answer.Value), least, most);
    }

    [Fact]
    public void Later_in_the_game_the_engine_plays_only_the_best()
    {
        using var game = TestGame.InLobby();
        Data.difficulty = 4;
        string[] round = ["g1-f3", "g8-f6", "f3-g1", "f6-g8"];
        // Three rounds make 12 half-moves before the test's own move, and that is late enough for
        // chance to be out of it: eight seeds must give one answer, even at depth 1.
        EnterGameAfter([.. round, .. round, .. round]);

        (Board.searchDepthWeak, Board.searchDepthStrong) = (1, 1);
        Assert.Single(Answers("e2-e4").Distinct());
    }

    [Fact]
    public void The_lists_open_where_the_player_was()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        (GDManager.Instance.lastMiniGamePlayed, GDManager.Instance.lastDailyPageAccessed) = (25, 2);
        HeadlessHost.Click("Menu.mini");
        HeadlessHost.Run(0.6f);
        Assert.Equal(("off", "on"), (Dot(0), Dot(1)));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click("Menu.daily");
        HeadlessHost.Run(0.6f);
        Assert.Equal(DailyManager.MonthName(GDManager.Today.AddMonths(-4)), ((UIDailyManager)Top!.Content).monthLabel.Text);

        static string Dot(int page) =>
            ((UIMinigameManager)Top!.Content).pagination.GetChildAt(page).As<Parlour.UI.Board.UIDot>().state.SelectedPage;
    }

    [Fact]
    public void What_the_board_doesnt_show_cant_be_chosen()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Board.highlightLastMove = false;
        Play("e2-e4");
        WaitForEngine();
        Assert.Equal((2, cgSquareScript.Mark.None), (Board.movesMade, Square("e4").Shown));
        Board.highlightLegalMoves = false;
        // Without marks for legal moves d2 offers no target, so the same clicks that would play
        // d2-d4 do nothing. The board's count stays at the 2 half-moves from before.
        Play("d2-d4");
        HeadlessHost.Run(1);
        Assert.Equal(2, Board.movesMade);
    }

    [Fact]
    public void A_check_is_heard_and_told()
    {
        using var game = TestGame.InLobby();
        EnterGame("4k3/8/8/8/8/8/8/4K2R");
        // What was heard on the way in is dropped, so the list holds the sounds of this move
        // alone, the move first and then the check.
        game.Sounds.Clear();
        Play("h1-h8");
        Assert.Equal(["Sound/Chess/move", "Sound/Chess/check"], game.Sounds);
        Assert.Equal("Check!", Manager.ui.message.bottomMessage.Text);
    }

    [Theory]
    [InlineData("mainButton")]
    [InlineData("btnMenu")]
    public void After_the_last_mini_board_comes_the_menu(string button)
    {
        using var game = TestGame.InLobby();
        EnterGame();
        (GDManager.Instance.gameType, GDManager.Instance.lastMiniGamePlayed) = (GameType.Mini, GameConfig.miniGamesArray.Length - 1);
        // The result is made up and shown without a game being played. The last index of the array
        // has no board after it, so both buttons have to lead to the menu.
        var over = UIGameOverPopup.For(new(true, false, 1, 2, 1, 2, 0, default, default));
        PopUp.ShowPopup(over);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(over.GetChild(button)!);
        HeadlessHost.Run(1);
        Assert.Equal(ChessRoom.Menu, App.Scenes.Active);
    }

    [Theory]
    [InlineData("mini", "Mini board 1", false)]
    [InlineData("mini", "Mini board 1", true)]
    [InlineData("daily", "Daily board", false)]
    [InlineData("daily", "Daily board", true)]
    public void The_large_card_below_a_list_plays_its_board(string list, string title, bool byKeys)
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        HeadlessHost.Click("Menu." + list);
        HeadlessHost.Run(0.6f);
        if (byKeys)
        {
            HeadlessHost.Press(Key.Tab);
            HeadlessHost.Press(Key.Enter);
        }
        else
            HeadlessHost.Click(Top!.Content.GetChild("card")!);
        HeadlessHost.Run(1);
        Assert.Equal((ChessRoom.Board, title), (App.Scenes.Active, Manager.ui.gameTypeLabel.Text));
        // Back in the menu its page is open.
        HeadlessHost.Click(Manager.ui.btnBack);
        HeadlessHost.Run(1);
        Assert.True(Top!.Content is UIMinigameManager or UIDailyManager { btnNext.Enabled: false });
    }

    [Fact]
    public void The_card_follows_only_a_pointer_that_rests()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        // Boards count from 0 here, but from 1 in their titles: 12 is "Board 13", and the list's
        // child 2 is "Board 3".
        Data.lastMiniGameUnlocked = 12;
        HeadlessHost.Click("Menu.mini");
        HeadlessHost.Run(0.6f);
        var list = (UIMinigameManager)Top!.Content;
        Assert.Equal("Board 13", list.card.title.Text);
        // A tenth of a second over a button is too short, three tenths are enough to bring its
        // board onto the card.
        Assert.Equal("Board 13", PointAt(list.scroll.GetChildAt(2), 0.1f));
        Assert.Equal("Board 3", PointAt(list.scroll.GetChildAt(2), 0.3f));
        // On its way down it crosses another one, and the card below already plays the next board again.
        Assert.Equal("Board 13", PointAt(list.scroll.GetChildAt(7), 0.1f));
        Assert.Equal("Board 13", PointAt(list.card, 1));

        string PointAt(Element element, float seconds)
        {
            App.Input.PostMove(element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2)));
            HeadlessHost.Run(Time.Step + seconds);
            return list.card.title.Text;
        }
    }

    [Fact]
    public void A_won_day_stays_won_when_it_can_no_longer_be_played()
    {
        using var game = TestGame.InLobby(now: new(2026, 5, 20, 12, 0, 0, TimeSpan.Zero));
        EnterMenu();
        var day = UIDailyButton.CreateInstance();
        // The clock stands at 20 May 2026. One day in November is stored as won, the one after it
        // isn't, and both lie too far back to be played: the first shows "past", the second
        // "closed".
        DailyManager.SaveDailyGame(new(2025, 11, 3));
        day.Show(new(2025, 11, 3), new(2025, 11, 1), _ => { });
        Assert.Equal(("past", true), (day.state.SelectedPage, day.IsSpent));
        day.Show(new(2025, 11, 4), new(2025, 11, 1), _ => { });
        Assert.Equal("closed", day.state.SelectedPage);
    }

    [Fact]
    public void An_open_calendar_keeps_its_days_when_the_month_ends()
    {
        using var game = TestGame.InLobby(now: new(2026, 5, 31, 23, 59, 50, TimeSpan.Zero));
        EnterMenu();
        HeadlessHost.Click("Menu.daily");
        // The program started ten seconds before midnight on 31 May, so June begins while the
        // calendar is open.
        HeadlessHost.Run(10);
        Assert.Equal(6, GDManager.Today.Month);
        var calendar = (UIDailyManager)Top!.Content;
        HeadlessHost.Click(calendar.btnPrevious);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(calendar.btnNext);
        HeadlessHost.Run(0.5f);
        Assert.Equal("May", calendar.monthLabel.Text);
        HeadlessHost.Click(calendar.scroll.Children.Cast<UIDailyButton>().Last(day => day.Visible && day.title.Text == "20"));
        HeadlessHost.Run(1);
        Assert.Equal(new DateTime(2026, 5, 20).Ticks, GDManager.Instance.otherBoard!.dailyGameDate);
    }

    [Fact]
    public void What_isnt_open_yet_cant_be_played()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        HeadlessHost.Click("Menu.mini");
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click(((UIMinigameManager)Top!.Content).scroll.GetChildAt(1));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click("Menu.daily");
        HeadlessHost.Run(0.6f);
        var tomorrow = GDManager.Today.AddDays(1);
        HeadlessHost.Click(((UIDailyManager)Top!.Content).scroll.Children.Cast<UIDailyButton>()
            .Last(day => day.Visible && day.title.Text == $"{tomorrow.Day}"));
        HeadlessHost.Run(1);
        // otherBoard is set when a board is chosen, so null shows that neither press got through.
        Assert.Equal((ChessRoom.Menu, null), (App.Scenes.Active, GDManager.Instance.otherBoard));
    }

    [Fact]
    public void A_game_can_be_played_while_it_still_becomes_clear()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.25f);
        // At 0.25 seconds the scene is already there, but its label is at most half visible. A
        // click must count by then.
        Assert.InRange(Manager.ui.timeLabel.Alpha, 0, 0.5f);
        HeadlessHost.Click("e2");
        Assert.True(Square("e4").AvailableForMove);
        HeadlessHost.Run(0.5f);
        Assert.Equal(1, Manager.ui.timeLabel.Alpha);
    }

    [Fact]
    public void A_game_can_be_left_while_it_still_becomes_clear()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.25f);
        Assert.Equal(ChessRoom.Board, App.Scenes.Active);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.Equal(ChessRoom.Menu, App.Scenes.Active);
    }

    [Fact]
    public void A_second_tap_changes_no_scene()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Board);
        HeadlessHost.Run(0.1f);
        // The first fade is still running, so this request is dropped and the board comes as asked
        // for at first.
        SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Menu);
        HeadlessHost.Run(1);
        Assert.Equal(ChessRoom.Board, App.Scenes.Active);
        SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Menu);
        // The way back to the lobby isn't held up by a fade that has already begun; it wins over
        // the menu.
        MyMainAll.Instance.BackToMenuFromMyGame();
        HeadlessHost.Run(1);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
    }

    [Fact]
    public void Only_the_last_request_is_ever_answered()
    {
        using var game = TestGame.InLobby();
        EnterGame(difficulty: 4);
        for (var i = 0; i < 5; i++)
        {
            Play("e2-e4");
            // Back, before the engine has found anything.
            Board.RevertLastMove(1);
            // The search for e2-e4 may still be running on its own thread. Its answer would belong
            // to a position that is gone, so the one to d2-d4 is what must be played.
            Play("d2-d4");
            WaitForEngine();
            Assert.Equal((2, "d2-d4"), (Board.movesMade,
                new cgNotation(Board.AbstractBoard).writeFullNotation(cgNotation.NotationType.Coordinate)[..5]));
            HeadlessHost.Click(Manager.ui.undoButton);
        }
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_mini_board_earns_stars_opens_the_next_and_leads_there()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        HeadlessHost.Click("Menu.mini");
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click(Top!.Content.GetChild("scroll").As<ListView>().GetChildAt(0));
        HeadlessHost.Run(1);
        var board = Board.AbstractBoard;
        // The test looks for the solution itself: of the strict legal moves it takes the one that
        // mates at once. Each is tried on a duplicate, so the board on the screen isn't touched.
        var mate = board.findStrictLegalMoves(true).Single(move => new MateSearch(board.duplicate()).Mates(move, 1));
        Play($"{board.SquareName(mate.from)}-{board.SquareName(mate.to)}");
        HeadlessHost.Run(0.5f);
        Assert.Equal("Moves 1 / 1", Manager.ui.movesLabel.Text);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        HeadlessHost.Run(1);
        // A win in one move and in time earns 3 stars and opens the board with index 1. Mini
        // boards aren't part of the classic statistics, so no win is counted there.
        Assert.Equal((2, 3, 1, 0), (Data.coins, Data.miniGamesStars[0], Data.lastMiniGameUnlocked, Data.statsDates_Won.Count));

        HeadlessHost.Click(Top!.Content.GetChild("mainButton")!);
        HeadlessHost.Run(1.2f);
        Assert.Equal("Mini board 2", Manager.ui.gameTypeLabel.Text);
        HeadlessHost.Click(Manager.ui.btnBack);
        HeadlessHost.Run(0.4f);
        // In a hurry the same arrow leads on to the menu.
        HeadlessHost.Click(Assert.IsType<UIMinigameManager>(Top!.Content).btnClose);
        HeadlessHost.Run(1);
        Assert.Null(Top);
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// A half second is shown as the next full one: 753.5 seconds are 12 minutes and 33.5 seconds,
    /// hence 12:34. Minutes aren't turned into hours, so 7200 seconds are 120:00.
    /// </summary>
    [Theory]
    [InlineData(16, 0, "0:16 / 0:20", "Moves 0 / 1")]
    [InlineData(19.5f, 1, "0:20 / 0:20", "Moves 1 / 1")]
    // Over by a moment, it has cost the star.
    [InlineData(20.5f, 1, "0:21 / 0:20", "Moves 1 / 1")]
    [InlineData(753.5f, 12, "12:34 / 0:20", "Moves 12 / 1")]
    [InlineData(7200, 120, "120:00 / 0:20", "Moves 120 / 1")]
    public void A_mini_board_shows_what_its_stars_hang_on(float seconds, int moves, string time, string count)
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        Assert.True(MinigameManager.Choose(0));
        GDManager.Instance.gameType = GameType.Mini;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
        var ui = Manager.ui;
        Assert.Equal(("Moves 0 / 1", true), (ui.movesLabel.Text, ui.movesLabel.IsShown));
        ui.ShowAims(new() { elapsedTime = seconds, movesMade = moves, secondsForTimeStar = 20, movesForMoveStar = 1 });
        Assert.Equal((time, count), (ui.timeLabel.Text, ui.movesLabel.Text));
        AssertWide([ui.timeLabel, ui.movesLabel]);
    }

    [Fact]
    public void All_titles_of_the_menu_have_letters_of_one_width()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        var menu = App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui;
        AssertWide([menu.mini.title, menu.daily.title, menu.design.title]);
    }

    /// <summary>On one line they have room for their letters as they are, neither narrow nor small.</summary>
    static void AssertWide(TextField[] texts) =>
        Assert.All(texts, text => Assert.InRange(TextLayout.Measure(text.Text, text.Style), 1, text.Width));

    [Fact]
    public void A_lost_mini_board_can_be_played_again()
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        Data.difficulty = 4;
        Assert.True(MinigameManager.Choose(3));
        GDManager.Instance.gameType = GameType.Mini;
        // After e2-e3 the rook on d5 can go to d1, where the king on a1 is shut in by a2 and b2.
        // At strength 4 the engine finds it.
        GDManager.Instance.otherBoard!.piecePlacements = ChessBoards.Read("2kr1/5/5/PP2P/K4").squares;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(1);
        Play("e2-e3");
        WaitForEngine();
        HeadlessHost.Run(0.4f);
        Assert.Equal("The engine wins", Manager.ui.result.title.Text);
        Assert.Contains("Sound/Chess/lose", game.Sounds);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        HeadlessHost.Run(0.5f);
        var over = (UIGameOverPopup)Top!.Content;
        Assert.Equal((false, 0, 0), (over.mainButton.Enabled, Data.coins, over.Children.Count(child => child is Picture)));
        // The pop-up's time has a place for hours before that of the label: "0:03" there becomes
        // "0:00:03" here.
        Assert.Equal($"0:0{Manager.ui.timeLabel.Text.Split(' ')[0]}", over.time.value.Text);
        HeadlessHost.Click(over.btnAgain);
        HeadlessHost.Run(1);
        Assert.Equal(("Mini board 4", 0, "..kr./...../...../PP..P/K...."),
            (Manager.ui.gameTypeLabel.Text, Board.movesMade, ChessBoards.Rows(Board.AbstractBoard)));
    }

    /// <summary>
    /// One star each for the win, for at most the wanted seconds and for at most the aimed moves.
    /// So 20.5 seconds against 20 cost one, 2 moves against 1 another, and a lost game has none,
    /// however quick it was.
    /// </summary>
    [Theory]
    [InlineData(true, 10, 20, 1, 1, 3)]
    [InlineData(true, 20.5, 20, 1, 1, 2)]
    [InlineData(true, 20.5, 20, 2, 1, 1)]
    [InlineData(false, 1, 20, 1, 1, 0)]
    public void Stars_reward_the_win_its_time_and_its_moves(bool whiteWins, float seconds, float wanted, int moves, int aim, int stars) =>
        Assert.Equal(stars, new GameOverParameters(whiteWins, false, seconds, wanted, moves, aim, 0, default, default).Stars);

    /// <param name="seconds">How long the player has thought; the star for that hangs on 20.</param>
    /// <param name="moves">How many he has made; one would earn the star.</param>
    /// <param name="missed">What the card says beside the star that he has missed.</param>
    [Theory]
    [InlineData(30, 1, "Within 0:20")]
    [InlineData(10, 2, "In 1 move")]
    public void The_card_of_a_mini_board_and_its_result_have_their_stars_in_one_order(float seconds, int moves, string missed)
    {
        using var game = TestGame.InLobby();
        EnterMenu();
        HeadlessHost.Click("Menu.mini");
        HeadlessHost.Run(0.6f);
        var card = ((UIMinigameManager)Top!.Content).card;
        var over = UIGameOverPopup.For(new(true, false, seconds, 20, moves, 1, 0, MessageType.WhiteWins, default));
        PopUp.ShowPopup(over);
        HeadlessHost.Run(2);
        // The card's lines are put in the order in which they stand, from the top, and paired with
        // the stars from star0 to star2. The text beside the empty star must name what was missed.
        var aims = new[] { card.winAim, card.timeAim, card.movesAim }.OrderBy(aim => aim.Y).Select(aim => aim.Text);
        Assert.Equal([missed], new[] { over.star0, over.star1, over.star2 }.Zip(aims)
            .Where(pair => pair.First.state.SelectedPage == "empty").Select(pair => pair.Second));
    }

    [Fact]
    public void A_daily_board_won_is_marked_in_the_calendar()
    {
        using var game = TestGame.InLobby();
        EnterDaily(MateInOne);
        Play("d1-d8");
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(Manager.ui.result.continueButton);
        Assert.Equal((true, 2, 0), (DailyManager.IsDailyGameWon(GDManager.Today), Data.coins, Data.statsDates_Won.Count));
    }

    [Fact]
    public void Crowns_buy_a_theme_after_a_question_and_the_board_wears_it()
    {
        using var game = TestGame.InLobby();
        EnterGame();
        Play("e2-e4");
        WaitForEngine();
        var rows = ChessBoards.Rows(Board.AbstractBoard);
        Data.coins = 12;
        // A slow double click closes nothing that it has opened.
        HeadlessHost.Click(Manager.ui.btnDesign);
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(Manager.ui.btnDesign);
        HeadlessHost.Run(0.5f);
        var boards = (ListView)Top!.Content.GetChild("boardsContainer")!;
        // 12 crowns aren't enough for this theme, so the alert just explains; nothing is paid, and
        // "meadow" stays chosen.
        HeadlessHost.Click(boards.GetChildAt(2));
        HeadlessHost.Run(0.5f);
        Assert.Equal((12, "meadow"), (Data.coins, Data.selectedTheme_Boards));
        // Whoever has only won free games learns why.
        var poor = ((UIAlert)Top!.Content).message;
        Assert.Equal((true, false), (poor.Text.EndsWith("Free games earn none."), poor.IsCut));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        // Neither a double click nor Enter buys by habit. "Yes" would come to lie under the pointer, so the question opens higher.
        Data.coins = 1234;
        var at = boards.GetChildAt(4).LocalToGlobal(new SKPoint(130, 130));
        HeadlessHost.Click(at);
        HeadlessHost.Run(0.4f);
        HeadlessHost.Click(at);
        HeadlessHost.Run(0.5f);
        var question = (UIAlert)Top!.Content;
        var yesPlace = question.ButtonYes.LocalToGlobal(question.ButtonYes.Area);
        // The button lies two of its own heights above the point pressed, so a second click there
        // doesn't reach it.
        Assert.True(yesPlace.Contains(at - new SKPoint(0, 2 * yesPlace.Height)));
        Assert.Equal(("Buy Slate?", "It costs 45 of your 1,234 crowns."), (question.title.Text, question.message.Text));
        // Tab and Enter answer with the button that gets the focus first. It must be the one that
        // doesn't buy: the crowns stay and the question closes.
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(0.5f);
        Assert.Equal((1234, false), (Data.coins, Top!.Content is UIAlert));
        // What is bought is stored at once, and paid once.
        Data.coins = 100;
        foreach (var themes in new[] { boards, (ListView)Top!.Content.GetChild("piecesContainer")! })
        {
            HeadlessHost.Click(themes.GetChildAt(1));
            HeadlessHost.Run(0.5f);
            var (yes, crowns) = (((UIAlert)Top!.Content).ButtonYes, Data.coins);
            // This click only brings the window back.
            App.Current.Pause(true);
            App.Current.Pause(false);
            HeadlessHost.Click(yes);
            Assert.Equal(crowns, Data.coins);
            HeadlessHost.Run(0.5f);
            // Half a second later the same button does buy. The click on the theme afterwards must
            // bring no new question, since the loop goes on with the page below.
            HeadlessHost.Click(yes);
            HeadlessHost.Run(0.5f);
            HeadlessHost.Click(themes.GetChildAt(1));
        }
        var page = (UIDesignManager)Top!.Content;
        var title = page.Children.OfType<TextField>().First();
        Assert.Equal((page.Width / 2, Align.Center), (title.X + title.Width / 2, title.Align));
        // Only a number that would touch the cross leaves its place.
        foreach (var (coins, isMoved) in new[] { (1_234_567, true), (75, false) })
        {
            Data.coins = coins;
            HeadlessHost.Click(boards.GetChildAt(1));
            Assert.Equal((isMoved, true), (page.purse.X != 0, page.crowns.X + page.crowns.TextWidth < page.btnClose.X + 1));
        }
        var stored = GDManager.Read(App.Store.Text(GDManager.SaveDataFileName));
        Assert.Equal((75, "walnut", "chess2"), (stored.coins, stored.selectedTheme_Boards, stored.selectedTheme_Pieces));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal((rows, 2), (ChessBoards.Rows(Board.AbstractBoard), Board.movesMade));
        Assert.Contains("chess2-", Pieces.First().Address);
        Assert.Equal(("pictures/boards/chess2-white-king", "pictures/boards/chess2-black-king"),
            (Manager.ui.white.king.Address, Manager.ui.black.king.Address));
        Data.selectedTheme_Boards = "no such theme";
        Assert.Equal("meadow", DesignTheme.GetSelectedTheme(DesignTheme.Type.Board).name);
    }

    /// <summary>On a puzzle's board a move counts, also if it is taken back.</summary>
    [Theory]
    [InlineData("the click that brings the window back")]
    [InlineData("the piece hangs over a square")]
    public void Only_a_move_that_is_meant_is_played_while_the_window_goes_and_comes(string how)
    {
        using var game = TestGame.InLobby();
        EnterGame();
        var piece = Pieces.Single(piece => piece.square == Square("e2"));
        // The piece's area is taken in root units before it is touched, so that the check below
        // can tell whether it is back where it was.
        var (area, hangs) = (piece.LocalToGlobal(piece.Area), how.StartsWith("the piece"));
        if (hangs)
            HeadlessHost.Hold(Middle("e2"), Middle("e4"));
        else
            HeadlessHost.Click("e2");
        App.Current.Pause(true);
        App.Current.Pause(false);
        // This click brings the window back and must not play. The pawn stays taken up, so one
        // more click on e4 makes the move.
        if (!hangs)
            HeadlessHost.Click("e4");
        HeadlessHost.Run(1);
        Assert.Equal((0, area), (Board.movesMade, piece.LocalToGlobal(piece.Area)));
        // A piece that was carried is put back when the window goes, so it has to be taken up
        // again first.
        if (hangs)
            HeadlessHost.Click("e2");
        HeadlessHost.Click("e4");
        Assert.Equal(1, Board.movesMade);
    }
}
