/*
 * Plays free chess games through the headless host, by clicks, keys and the clipboard, and checks
 * the board, the messages and the pop-ups that follow. A test opens the lobby, starts a game with
 * Enter, moves with Play and lets time pass with HeadlessHost.Run before it looks. Manager and
 * Board search the live scene anew at each use, so they find nothing until Enter has run. The
 * games are between two people, a person and the engine, or two engines.
 */
using Parlour.Chess;
using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.Tests;

public class ChessFreeGameTests
{
    /// <summary>
    /// Single throws when there is no free game or more than one, so each use also checks that
    /// exactly one is on.
    /// </summary>
    static FreeGameManager Manager => App.Scenes.Objects.OfType<FreeGameManager>().Single();
    static cgChessBoardScript Board => Manager.ui.boardPlace.Children.OfType<cgChessBoardScript>().Single();

    /// <summary>
    /// The setting has to be in GDManager before StartNewGame, which takes no argument. The two
    /// waits let first the menu and then the board come up.
    /// </summary>
    static void Enter(FreeGame setting)
    {
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.3f);
        GDManager.Instance.freeGame = setting;
        ChessMenuManager.StartNewGame();
        HeadlessHost.Run(0.6f);
    }

    /// <summary>
    /// A move is two clicks, the square it leaves and the square it goes to: "f2-f3", "e7-e5"
    /// clicks f2, f3, e7, e5. Whoever needs a glide or a result to end must run the host
    /// afterwards.
    /// </summary>
    static void Play(params string[] moves)
    {
        foreach (var square in moves.SelectMany(move => move.Split('-')))
            HeadlessHost.Click(square);
    }

    [Fact]
    public void Two_people_play_both_sides_and_nothing_is_stored()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        Play("f2-f3", "e7-e5", "g2-g4", "d8-h4");
        // The mate is seen before its result covers it, and may be taken back meanwhile.
        HeadlessHost.Run(0.8f);
        Assert.Null(PopUp.Top);
        // Taken back 0.8 seconds after the mate; the further second would bring the result if
        // taking back had not called it off.
        HeadlessHost.Click(Manager.ui.btnTakeBack);
        HeadlessHost.Run(1);
        Assert.Null(PopUp.Top);
        Play("d8-h4");
        HeadlessHost.Run(1.5f);
        var over = App.Scenes.Objects.OfType<PopUp>().Single().Content;
        Assert.Equal(("Black wins", "Black wins", ""), (over.GetChild("displayText").As<TextField>().Text,
            Manager.ui.message.bottomMessage.Text, Manager.ui.message.number.Text));
        HeadlessHost.Click(over.GetChild("ResetButton")!);
        HeadlessHost.Run(0.5f);
        // All 32 pieces are back, and the untouched coins and classicBoard show that a free game
        // neither pays nor saves.
        Assert.Equal((0, 32, 0), (Board.movesMade, Board.AbstractBoard.squares.Count(piece => piece != 0), GDManager.Instance.Data.coins));
        Assert.Null(GDManager.Instance.Data.classicBoard);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(true, 0.1f)]
    [InlineData(true, 0.45f)]
    [InlineData(false, 0.45f)]
    public void Who_presses_on_and_on_sees_who_has_won(bool isKey, float pause)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        // By the measure of HurriedHand.See the result has to come between 1.5 and 2 seconds,
        // whichever input is hurried and at either pause.
        Play("f2-f3", "e7-e5", "g2-g4", "d8-h4");
        // Beside the result a click closes it.
        Assert.InRange(HurriedHand.See(() => PopUp.Top != null, isKey ? null : Manager.ui.message, pause), 1.5, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_leaves_the_mate_sees_no_result_on_the_way(bool byKey)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        Play("f2-f3", "e7-e5", "g2-g4", "d8-h4");
        HeadlessHost.Run(0.85f);
        if (byKey)
            HeadlessHost.Press(Key.Escape);
        else
            HeadlessHost.Click(Manager.ui.btnBack);
        // Looking after every step catches even a pop-up that would show only briefly on the way
        // to the menu.
        for (; App.Scenes.Active != ChessRoom.Menu; HeadlessHost.Run(Time.Step))
            Assert.Null(PopUp.Top);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_running_game_is_not_given_up_by_a_slip(bool byKey)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        Play("e2-e4", "e7-e5");
        // The clipboard holds a game that can be pasted, so a click that went through would show:
        // pasting would leave one move and resetting none, instead of 2.
        App.Host.Clipboard = "1. e4";
        foreach (var button in new[] { Manager.ui.btnReset, Manager.ui.btnPaste })
        {
            HeadlessHost.Click(button);
            Assert.Equal((2, "Sure?"), (Board.movesMade, button.Title));
        }

        GoBack();
        HeadlessHost.Click(PopUp.Top!.Content.GetChild("btnStay")!);
        HeadlessHost.Run(1);
        Assert.Equal((2, ChessRoom.Board), (Board.movesMade, App.Scenes.Active));
        GoBack();
        HeadlessHost.Click(PopUp.Top!.Content.GetChild("btnLeave")!);
        // While the board grows dark there is nothing more to ask.
        HeadlessHost.Press(Key.Escape);
        Assert.Null(PopUp.Top);
        HeadlessHost.Run(1);
        Assert.Equal(ChessRoom.Menu, App.Scenes.Active);
        Assert.Empty(game.Complaints);

        void GoBack()
        {
            if (byKey)
                HeadlessHost.Press(Key.Escape);
            else
            {
                // The second half of a slow double click falls beside the question, and doesn't close it.
                HeadlessHost.Click(Manager.ui.btnBack);
                HeadlessHost.Run(0.4f);
                HeadlessHost.Click(Manager.ui.btnBack);
            }
            HeadlessHost.Run(0.5f);
        }
    }

    [Fact]
    public void No_piece_moves_below_the_question_whether_to_leave()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        Play("e2-e4", "e7-e5");
        // Child 1 of the board holds the squares by name. Their middles become stage coordinates
        // because the release is posted straight to the input.
        SKPoint[] way = [.. new[] { "d2", "d4" }.Select(name => Board.GetChildAt(1).As<Component>().GetChild(name)!).Select(square =>
            square.LocalToGlobal(new SKPoint(square.Width / 2, square.Height / 2)))];
        HeadlessHost.Hold(way);
        // The question comes up while the piece from d2 is still held, and the release over d4
        // follows. A count of 3 would mean that the move was played beneath the question.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        App.Input.PostRelease(way[1]);
        HeadlessHost.Run(0.5f);
        Assert.Equal((2, true), (Board.movesMade, PopUp.Top != null));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Play("d2-d4");
        Assert.Equal(3, Board.movesMade);
    }

    [Fact]
    public void With_a_person_on_black_the_engine_begins_on_a_turned_board()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.EngineVsPlayer, 1, IsSmall: true));
        HeadlessHost.Run(1);
        // How many steps the engine thinks isn't fixed, so the loop waits for its move, but after
        // 500 steps it leaves the verdict to the assertion.
        for (var i = 0; i < 500 && Board.movesMade == 0; i++)
            HeadlessHost.Run(Time.Step);
        Assert.Equal((1, 36, true), (Board.movesMade, Board.AbstractBoard.squares.Length, Board.playerCanMove));
        Assert.True(Board.GetChildAt(1).As<Component>().GetChild("a1")!.Y < Board.GetChildAt(1).As<Component>().GetChild("a6")!.Y);
        Assert.Equal(("You", true), (Manager.ui.black.playerName.Text, Manager.ui.black.Y > Manager.ui.white.Y));

        // It begins again whatever leads back to its own move.
        App.Host.Clipboard = "1. a3 a4";
        // Each button makes it white's turn, which is the engine's. Taking back or resetting
        // leaves no move, and the engine makes the 1st; the pasted game brings two half-moves, and
        // the engine adds the 3rd. With only the engine's move on the board, Reset and Paste act
        // on the first click.
        foreach (var (button, moves) in new[] { (Manager.ui.btnTakeBack, 1), (Manager.ui.btnReset, 1), (Manager.ui.btnPaste, 3) })
        {
            HeadlessHost.Click(button);
            Assert.False(Board.playerCanMove);
            for (var i = 0; i < 500 && !Board.playerCanMove; i++)
                HeadlessHost.Run(Time.Step);
            Assert.Equal(moves, Board.movesMade);
        }
    }

    [Fact]
    public void A_game_goes_through_the_clipboard_whole_or_not_at_all()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        Play("e2-e4", "e7-e5", "g1-f3");
        HeadlessHost.Click(Manager.ui.btnCopy);
        Assert.Equal("1. e4 e5 2. Nf3 ", App.Host.Clipboard);
        HeadlessHost.Click(Manager.ui.btnReset);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(Manager.ui.btnReset);
        Assert.Equal((0, "", "White to move"), (Board.movesMade, Manager.ui.log.move0.white.Text, Manager.ui.message.bottomMessage.Text));
        // The first two half-moves could be played, but no king gets from e1 to e3 at once. The
        // count must stay 0 and not stop at 2.
        App.Host.Clipboard = "1. e4 e5 2. Ke3";
        HeadlessHost.Click(Manager.ui.btnPaste);
        Assert.Equal(0, Board.movesMade);
        HeadlessHost.Run(0.5f);
        App.Host.Clipboard = "1.e4 e5 2.Nf3 Nc6";
        HeadlessHost.Click(Manager.ui.btnPaste);
        // Four half-moves make it white's turn again. Between two people one click on take back
        // removes a single half-move, so 3 are left.
        Assert.Equal((4, true), (Board.movesMade, Board.whiteTurnToMove));
        HeadlessHost.Click(Manager.ui.btnTakeBack);
        Assert.Equal(3, Board.movesMade);
    }

    /// <summary>The tile beside the moves has the number of the one that comes next.</summary>
    [Theory]
    [InlineData("1. f3 e5 2. g4 Qh4", "Black wins", "2")]
    [InlineData("1. e4 e5 2. Qh5 Nc6 3. Bc4 Nf6 4. Qxf7", "White wins", "4")]
    [InlineData("1. e3 a5 2. Qh5 Ra6 3. Qxa5 h5 4. h4 Rah6 5. Qxc7 f6 6. Qxd7 Kf7 7. Qxb7 Qd3 8. Qxb8 Qh7 9. Qxc8 Kg6 10. Qe6", "A draw", "10")]
    public void After_the_last_move_comes_none(string moves, string result, string last)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        App.Host.Clipboard = moves;
        HeadlessHost.Click(Manager.ui.btnPaste);
        // The expected number is half-moves / 2 + 1, rounded down, and empty once the game is
        // over. The first game has 4 half-moves; without the last there are 3, which gives 2. The
        // second goes from 7 to 6 and gives 4, the third from 19 to 18 and gives 10. The third
        // ends in stalemate.
        var tile = Manager.ui.message;
        Assert.Equal((result, ""), (tile.bottomMessage.Text, tile.number.Text));
        HeadlessHost.Click(Manager.ui.btnTakeBack);
        Assert.Equal(last, tile.number.Text);
    }

    [Fact]
    public void A_pasted_check_is_told()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsEngine, 1, IsSmall: false));
        // The e-file is open after exd5, so the queen on e5 gives check to the king on e1.
        App.Host.Clipboard = "1. e4 d5 2. exd5 Qxd5 3. a3 Qe5";
        HeadlessHost.Click(Manager.ui.btnPaste);
        Assert.Equal("Check!", Manager.ui.message.bottomMessage.Text);
    }

    [Theory]
    [InlineData("1. e4 e5 2. Nf3 O-O-O", "This game doesn't fit this board")]
    [InlineData("1. e4 is my favourite", "There is no chess game on the clipboard")]
    [InlineData("", "There is no chess game on the clipboard")]
    public void A_text_that_cant_be_pasted_is_told_why(string text, string told)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: true));
        // The first text reads as a game but can't be played on the small board, while the others
        // hold no game; the two cases have different messages.
        App.Host.Clipboard = text;
        HeadlessHost.Click(Manager.ui.btnPaste);
        HeadlessHost.Run(0.1f);
        Assert.Contains(told, HeadlessHost.Tree());
    }

    [Theory]
    [InlineData(1, 3, 3)]
    [InlineData(4, 4, 5)]
    public void The_engine_looks_as_far_as_the_difficulty_says(int difficulty, int weak, int strong)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsEngine, difficulty, IsSmall: true));
        Assert.Equal((weak, strong, difficulty), (Board.searchDepthWeak, Board.searchDepthStrong, Board.Difficulty));
    }

    [Fact]
    public void Two_engines_play_on_by_themselves()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.EngineVsEngine, 1, IsSmall: true));
        for (var i = 0; i < 2000 && Board.movesMade < 3; i++)
            HeadlessHost.Run(Time.Step);
        Assert.Equal((3, false), (Board.movesMade, Manager.ui.btnTakeBack.Enabled));
    }

    [Fact]
    public void Undo_against_the_engine_leads_back_to_the_persons_own_move()
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsEngine, 1, IsSmall: true));
        Play("a2-a3");
        // The second move is the engine's answer. One click has to take back both, from 2 to 0,
        // since with only one gone it would be the engine's turn again.
        for (var i = 0; i < 500 && Board.movesMade < 2; i++)
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Click(Manager.ui.btnTakeBack);
        HeadlessHost.Run(1);
        Assert.Equal((0, true), (Board.movesMade, Board.playerCanMove));
    }

    /// <summary>Each move is taken back while its pieces still glide, and played again while those are on their way home.</summary>
    [Theory]
    [InlineData("1. e4 d5", "e4-d5", "e4", "d5")]
    [InlineData("1. e4 a6 2. e5 d5", "e5-d6", "e5", "d5")]
    [InlineData("1. e4 e5 2. Nf3 Nc6 3. Bc4 Bc5", "e1-g1", "e1", "h1")]
    [InlineData("1. a4 b5 2. axb5 a6 3. bxa6 h6 4. a7 h5", "a7-b8", "a7", "b8")]
    public void All_pieces_of_a_move_that_is_taken_back_glide_home(string before, string move, params string[] moved)
    {
        using var game = TestGame.InLobby();
        Enter(new(BoardMode.PlayerVsPlayer, 1, IsSmall: false));
        App.Host.Clipboard = before;
        HeadlessHost.Click(Manager.ui.btnPaste);
        var (rows, count, taken) = (ChessBoards.Rows(Board.AbstractBoard), Board.movesMade, Manager.ui.white.taken.NumChildren);

        // Nothing waits between the rounds, so the second move begins while the pieces of the
        // first still glide home.
        for (var round = 0; round < 2; round++)
        {
            Play(move);
            Assert.Equal(count + 1, Board.movesMade);
            HeadlessHost.Click(Manager.ui.btnTakeBack);
            Assert.Equal((rows, taken), (ChessBoards.Rows(Board.AbstractBoard), Manager.ui.white.taken.NumChildren));
            // Only the pieces the move touched may glide, and each already belongs to its home
            // square. For e5-d6 that is the pawn taken on d5, not on d6, and for castling the rook
            // of h1 as well.
            Assert.Equal(moved.Order(), Pieces().Where(piece => piece.Motion != null).Select(piece => piece.square!.Name).Order());
        }

        HeadlessHost.Run(0.5f);
        Assert.DoesNotContain(Pieces(), piece => piece.Motion != null);
        // What is drawn must match what the board holds. Index yields the squares in ascending
        // order, so the pieces are sorted by square too; one left over or missing makes the
        // sequences differ.
        Assert.Equal(Board.AbstractBoard.squares.Index().Where(at => at.Item != 0),
            Pieces().Select(piece => (piece.square!.Square, (sbyte)piece.type)).OrderBy(at => at.Square));
        Assert.Empty(game.Complaints);

        static IEnumerable<cgChessPieceScript> Pieces() => Board.GetChildAt(2).As<Component>().Children.Cast<cgChessPieceScript>();
    }

    [Fact]
    public void After_a_free_game_no_list_of_boards_stands_open_and_the_next_one_counts()
    {
        using var game = TestGame.InLobby();
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.3f);
        var menu = App.Scenes.Objects.OfType<ChessMenuManager>().Single();
        HeadlessHost.Click(menu.ui.mini);
        HeadlessHost.Run(0.5f);
        App.Scenes.Objects.OfType<PopUp>().Single().ClosePopup();
        HeadlessHost.Run(0.5f);

        HeadlessHost.Click(menu.ui.tools.GetChildAt(0));
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click(App.Scenes.Objects.OfType<PopUp>().Single().Content.GetChild("btnPlay")!);
        HeadlessHost.Run(0.6f);
        HeadlessHost.Click(Manager.ui.btnBack);
        HeadlessHost.Run(0.6f);
        Assert.Single(App.Scenes.Objects.OfType<ChessMenuManager>());
        Assert.Empty(App.Scenes.Objects.OfType<PopUp>());

        // The classic game must come up under ChessGameManager; a free setting still in force
        // would bring a FreeGameManager instead.
        HeadlessHost.Click("Menu.classic.btnPlay");
        HeadlessHost.Run(0.6f);
        Assert.Single(App.Scenes.Objects.OfType<ChessGameManager>());
    }
}
