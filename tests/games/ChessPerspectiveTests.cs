/*
 * Plays free games for two on a board seen in perspective and checks that presses, drags and
 * drawing order agree with what the player sees. Enter leads from the menu through the switches of
 * a panel to the board; Play then clicks moves by the names of their squares. Middle and On turn a
 * square or a part of a piece into a point on the screen, so the tests act as a hand would.
 * Manager, Board, Squares and Pieces are looked up at each use and fail unless exactly one game is
 * open.
 */
using Parlour.Chess;
using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.Tests;

/// <summary>A free game on a board that lies before the player.</summary>
public class ChessPerspectiveTests
{
    static FreeGameManager Manager => App.Scenes.Objects.OfType<FreeGameManager>().Single();
    static cgChessBoardScript Board => Manager.ui.boardPlace.Children.OfType<cgChessBoardScript>().Single();
    static Component Squares => Board.GetChildAt(1).As<Component>();
    /// <summary>
    /// The list is a copy in the order of the children. CheckOrder below relies on that order,
    /// since later children are drawn over earlier ones.
    /// </summary>
    static List<cgChessPieceScript> Pieces => [.. Board.GetChildAt(2).As<Component>().Children.Cast<cgChessPieceScript>()];

    /// <summary>Sets up a game for two people with presses on the panel's switches.</summary>
    static void Enter(params string[] switches)
    {
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.3f);
        HeadlessHost.Click(App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.tools.GetChildAt(0));
        HeadlessHost.Run(0.5f);
        // The order counts: the switches of the test come first, then a human for Black, and
        // btnPlay last, because it leaves the panel.
        foreach (var choice in switches.Append("HumanAsBlack").Append("btnPlay"))
            HeadlessHost.Click($"cgMenuScript.{choice}");
        HeadlessHost.Run(0.6f);
    }

    static void Play(params string[] moves)
    {
        foreach (var square in moves.SelectMany(move => move.Split('-')))
            HeadlessHost.Click(Middle(square));
        HeadlessHost.Run(0.3f);
    }

    /// <summary>Where a piece would stand on a square, in root units.</summary>
    static SKPoint Middle(string name)
    {
        var stand = Squares.GetChild(name).As<cgSquareScript>().Stand;
        // The point is the centre across and Perspective.Foot of the height down, so it is the
        // place on which the piece stands and not its head.
        return Board.LocalToGlobal(new SKPoint(stand.MidX, stand.Top + stand.Height * Perspective.Foot));
    }

    /// <summary>A point of a piece's picture, measured from its upper left corner.</summary>
    static SKPoint On(string square, float x, float y)
    {
        var piece = Pieces.Single(piece => piece.square!.Name == square);
        return piece.LocalToGlobal(new SKPoint(piece.Width * x, piece.Height * y));
    }

    [Theory]
    [InlineData(8, false)]
    [InlineData(8, true)]
    [InlineData(6, false)]
    [InlineData(6, true)]
    public void Every_part_of_a_square_is_met_where_it_is_seen_from_both_sides(int side, bool isFlipped)
    {
        using var game = TestGame.InLobby();
        Enter(side == 8 ? ["DisplayAs3D"] : ["DisplayAs3D", "boardSmall"]);
        if (isFlipped)
            HeadlessHost.Click(Manager.ui.btnFlip);
        var (view, cell) = (new Perspective(Board.Width, Board.Height).Matrix, (Board.Width - Frame * 2) / side);
        // Both rectangles have no height: they are the board's far and near edge, and their mapped
        // widths show how much the view narrows. The far edge must come out at 5/6 of the near
        // one.
        var (far, near) = (view.MapRect(new(0, 0, Board.Width, 0)), view.MapRect(new(0, Board.Height, Board.Width, Board.Height)));
        Assert.Equal((5 / 6f, Board.Width), (far.Width / near.Width, near.Width), (a, b) => Math.Abs(a.Item1 - b.Item1) < 0.001f);

        for (var (row, column) = (0, 0); row < side; (row, column) = column < side - 1 ? (row, column + 1) : (row + 1, 0))
        {
            // Row and column count from the upper left as seen. With 8 squares a side, row 0 and
            // column 0 is a8, and h1 once the board is flipped; with 6 it is a6 or f1.
            var name = isFlipped ? $"{(char)('a' + side - 1 - column)}{row + 1}" : $"{(char)('a' + column)}{side - row}";
            foreach (var (x, y) in new[] { (0.02f, 0.02f), (0.98f, 0.02f), (0.5f, 0.5f), (0.02f, 0.98f), (0.98f, 0.98f) })
                Assert.Equal(name, Squares.Hit(view.MapPoint(Frame + (column + x) * cell, Frame + (row + y) * cell))?.Name);
            // No head reaches the middle of the square behind, where its mark shows.
            var met = App.Root.Hit(Middle(name));
            Assert.Equal(name, (met as cgChessPieceScript)?.square!.Name ?? met?.Name);
        }
    }

    [Fact]
    public void A_piece_is_met_at_its_head_and_the_square_behind_beside_it()
    {
        using var game = TestGame.InLobby();
        Enter("DisplayAs3D");
        Play("e2-e4", "e7-e5");
        // Both points lie at the same height beside or on e1's king, over the emptied e2. The
        // first is on the picture of his head; the second falls through to the square behind.
        var (head, beside) = (On("e1", 0.5f, 0.14f), On("e1", 0.1f, 0.14f));
        Assert.All([head, beside], at => Assert.Equal("e2", Squares.Hit(Squares.GlobalToLocal(at))?.Name));

        HeadlessHost.Click(beside);
        Assert.DoesNotContain(Squares.Children.Cast<cgSquareScript>(), square => square.AvailableForMove);
        HeadlessHost.Click(head);
        Assert.Equal("e2", Squares.Children.Cast<cgSquareScript>().Single(square => square.AvailableForMove).Name);
        HeadlessHost.Click(beside);
        Assert.Equal((3, "e2"), (Board.movesMade, Pieces.Single(piece => piece.type == cgBoard.King).square!.Name));
    }

    [Theory]
    [InlineData(0.5f, 0.3f, true)]
    [InlineData(0.5f, 0.3f, false)]
    [InlineData(0.5f, 0.85f, true)]
    // Beside its foot, on its own square.
    [InlineData(0.08f, 0.85f, true)]
    public void A_piece_lands_where_its_foot_or_the_finger_is(float x, float y, bool followsFoot)
    {
        using var game = TestGame.InLobby();
        Enter("DisplayAs3D");
        var from = On("e2", x, y);
        // Moving by the distance between the two feet brings the foot to e4 wherever the piece was
        // grasped. In the other case the finger itself ends on e4, while the foot may hang
        // elsewhere.
        HeadlessHost.Drag(from, followsFoot ? from + Middle("e4") - Middle("e2") : Middle("e4"));
        Assert.Equal((1, 1), (Board.movesMade, (int)Board.AbstractBoard.squares[Squares.GetChild("e4").As<cgSquareScript>().Square]));
    }

    /// <summary>The keyboard presses the button while the mouse holds a piece.</summary>
    [Theory]
    [InlineData]
    [InlineData("DisplayAs3D")]
    public void A_piece_in_the_hand_is_back_on_its_square_when_the_board_turns(params string[] switches)
    {
        using var game = TestGame.InLobby();
        Enter(switches);
        HeadlessHost.Hold(Middle("e2"), Middle("d4"));
        // Farther away it looks smaller.
        Assert.Equal(switches.Length > 0, Pieces.Single(piece => piece.IsHeld).ScaleX < 1.1f);
        Board.FlipBoard();
        App.Input.PostRelease(Middle("d4"));
        HeadlessHost.Run(0.5f);
        Assert.Equal(0, Board.movesMade);
        Assert.All(Pieces, piece => Assert.Equal(piece.square!.Stand.Location, new(piece.X, piece.Y)));
    }

    [Fact]
    public void Nearer_pieces_cover_those_behind_them_whatever_has_happened()
    {
        using var game = TestGame.InLobby();
        Enter("DisplayAs3D");
        Play("e2-e4", "d7-d5", "e4-d5", "d8-d5", "b1-c3");
        CheckOrder();
        HeadlessHost.Click(Middle("d5"));
        HeadlessHost.Click(Middle("d2"));
        // On its way it is still behind the knight.
        HeadlessHost.Run(0.05f);
        CheckOrder();
        Play("c1-d2", "c7-c6", "f1-b5", "a7-a6", "b5-c6");
        HeadlessHost.Click(Manager.ui.btnFlip);
        CheckOrder();
        // Eleven half-moves were played. One press takes back one of them in a game for two, so
        // the loop ends with two left, before the first capture, and 32 pieces must be there
        // again.
        for (var moves = 11; moves > 2; moves--)
        {
            Assert.Equal(moves, Board.movesMade);
            HeadlessHost.Click(Manager.ui.btnTakeBack);
            HeadlessHost.Run(0.5f);
            CheckOrder();
            Assert.All(Pieces, piece => Assert.Equal(Board.AbstractBoard.squares[piece.square!.Square], piece.type));
        }
        Assert.Equal(32, Pieces.Count);
        Assert.Empty(game.Complaints);

        // A list equals its sorted self only if it was in order, so the bottoms may not shrink
        // from child to child. Whole numbers keep fractions of a unit from counting.
        static void CheckOrder() =>
            Assert.Equal(Pieces.Select(piece => (int)piece.ShownArea.Bottom).Order(), Pieces.Select(piece => (int)piece.ShownArea.Bottom));
    }

    [Fact]
    public void A_tray_shows_only_while_something_lies_in_it()
    {
        using var game = TestGame.InLobby();
        Enter();
        Assert.Equal((false, false), Trays());
        Play("e2-e4", "d7-d5", "e4-d5");
        Assert.Equal((true, false), Trays());
        HeadlessHost.Click(Manager.ui.btnTakeBack);
        Assert.Equal((false, false), Trays());

        static (bool, bool) Trays() => (Manager.ui.white.tray.Visible, Manager.ui.black.tray.Visible);
    }
}
