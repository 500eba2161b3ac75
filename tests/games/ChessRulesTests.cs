/*
 * Checks how cgBoard and cgMoveGenerator find, play and take back moves, recognise draws and value
 * a position, on the classic board and on other sizes. Positions are text rows from the top row
 * down, turned into boards by ChessBoards.Read; the results are compared as target squares, rows
 * or numbers. Squares are numbered row by row from the top left, so on the classic board a8 is 0,
 * a1 is 56 and h1 is 63. A board changes in place, so several tests also check that revert or
 * revertToStart restores what a move changed.
 */
using Parlour.Chess;

namespace Parlour.Tests;

public class ChessRulesTests
{
    const string Start = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR";

    /// <summary>
    /// The numbers after the rows are the lines of play one, two, three and more half-moves long.
    /// From the start white has 20 moves and black 20 answers to each, hence 20 and 400. A wrong
    /// rule for pins, castling or taking in passing shows up as a different total.
    /// </summary>
    [Theory]
    [InlineData(Start, 20, 400, 8902, 197281)]
    [InlineData("r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R", 48, 2039, 97862)]
    [InlineData("8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8", 14, 191, 2812, 43238)]
    public void Moves_are_as_many_as_everybody_counts(string rows, params int[] counts)
    {
        var board = ChessBoards.Read(rows);
        var before = board.boardToString();
        Assert.Equal(counts.Select(count => (long)count), Enumerable.Range(1, counts.Length).Select(depth => Count(board, depth)));
        // Counting plays and takes back every move on this one board, so a revert that forgets
        // something leaves a different text here.
        Assert.Equal(before, board.boardToString());
    }

    /// <summary>
    /// Walks the whole tree of moves by calling itself, one half-move less each time. The side
    /// comes from the board's own turn, which move and revert switch.
    /// </summary>
    static long Count(cgBoard board, int depth)
    {
        var moves = board.findStrictLegalMoves(board.whiteTurnToMove);
        // The last level needs only the length of the list; playing those moves would add nothing
        // to the total.
        if (depth == 1)
            return moves.Count;
        return moves.Sum(move =>
        {
            // The list was made for the position before this move, so each move needs its revert
            // before the next one is played.
            board.move(move);
            var count = Count(board, depth - 1);
            board.revert();
            return count;
        });
    }

    /// <summary>
    /// The generator lists squares by geometry alone, without looking at pieces. In a rook's list
    /// -1 ends each direction, even an empty one; in a pawn's list -2 stands between the steps
    /// forward and the squares where it takes.
    /// </summary>
    [Fact]
    public void Patterns_know_the_edges_of_every_size()
    {
        var classic = new cgMoveGenerator(8, 8);
        // From a1 the rook goes up through 48 to 0 and right through 57 to 63. The two directions
        // that leave the board at once give only their -1, which makes three in a row after 0.
        Assert.Equal([48, 40, 32, 24, 16, 8, 0, -1, -1, -1, 57, 58, 59, 60, 61, 62, 63, -1], classic.EmulateRookAt(56));
        Assert.Equal([17, 10], classic.EmulateKnightAt(0).OrderDescending());
        Assert.Equal([62, 55, 54], classic.EmulateKingAt(63));
        Assert.Equal([44, 36, -1, -2, 43, 45], classic.EmulatePawnAt(52, white: true));
        // A white pawn on a3 has left its first row, so there is no double step, and at the edge
        // it can take on one side only.
        Assert.Equal([32, -2, 33], classic.EmulatePawnAt(40, white: true));
        Assert.Equal([19, 27, -1, -2, 18, 20], classic.EmulatePawnAt(11, white: false));
        // On six columns a row is 6 numbers long: from 25, which is b2, the steps lead to 19 and
        // 13.
        Assert.Equal([19, 13, -1, -2, 18, 20], new cgMoveGenerator(6, 6).EmulatePawnAt(25, white: true));
    }

    /// <summary>
    /// Targets marks castling with an O before the king's square. A knight on b1 stops the long
    /// side, but an attack on b1 doesn't, as only the rook crosses it. An attacked d1 or g1 rules
    /// out its own side, a check on e1 both.
    /// </summary>
    [Theory]
    [InlineData("4k3/8/8/8/8/8/8/R3K2R", "Oc1 Og1 d1 d2 e2 f1 f2")]
    [InlineData("4k3/8/8/8/8/8/8/RN2K2R", "Og1 d1 d2 e2 f1 f2")]
    [InlineData("1r2k3/8/8/8/8/8/8/R3K2R", "Oc1 Og1 d1 d2 e2 f1 f2")]
    [InlineData("3rk3/8/8/8/8/8/8/R3K2R", "Og1 e2 f1 f2")]
    [InlineData("4k1r1/8/8/8/8/8/8/R3K2R", "Oc1 d1 d2 e2 f1 f2")]
    [InlineData("4kr2/8/8/8/8/8/4p3/R3K2R", "d2 e2")]
    [InlineData("4k3/8/8/8/8/3n4/8/R3K2R", "d1 d2 e2 f1")]
    [InlineData("4k3/8/8/8/8/8/R3K2R/8", "d1 d2 d3 e1 e3 f1 f2 f3")]
    public void A_king_castles_when_nothing_stands_between_and_he_meets_no_attack(string rows, string targets)
    {
        var board = ChessBoards.Read(rows);
        // Only the last position has an empty bottom row; there the king stands on e2 and has no
        // castling although both rooks are beside him.
        Assert.Equal(targets, ChessBoards.Targets(board, rows.EndsWith("/8") ? "e2" : "e1"));
    }

    /// <summary>
    /// In the first two cases every piece is back in its place, so the squares alone can't tell
    /// that the right is lost. In the third, the rook on h1 has been taken. An even number of
    /// half-moves leaves white to move when the targets are read.
    /// </summary>
    [Theory]
    [InlineData("h1-h2", "a8-b8", "h2-h1", "b8-a8")]
    [InlineData("e1-e2", "a8-b8", "e2-e1", "b8-a8")]
    [InlineData("a1-a2", "h8-h1")]
    public void What_has_moved_or_was_taken_never_castles_until_the_move_is_taken_back(params string[] moves)
    {
        var board = ChessBoards.Read("r3k2r/8/8/8/8/8/8/R3K2R");
        ChessBoards.Play(board, moves);
        Assert.False(board.shortCastlingRights(true));
        Assert.DoesNotContain("Og1", ChessBoards.Targets(board, "e1"));
        Assert.Equal("Oc1 Og1 d1 d2 e2 f1 f2", ChessBoards.Targets(board.revertToStart(), "e1"));
    }

    [Fact]
    public void Castling_moves_both_pieces_halfway_and_back()
    {
        var board = ChessBoards.Read("r3k2r/8/8/8/8/8/8/R3K2R");
        ChessBoards.Play(board, "e1-c1", "e8-g8");
        Assert.Equal("r....rk./......../......../......../......../......../......../..KR...R", ChessBoards.Rows(board));
        Assert.Equal((true, true), (board.whiteHasCastled, board.blackHasCastled));
        board.revertToStart();
        Assert.Equal("r...k..r/......../......../......../......../......../......../R...K..R", ChessBoards.Rows(board));
        Assert.Equal((false, false), (board.whiteHasCastled, board.blackHasCastled));

        // With six columns there is no g1 for the king, but the long side works as usual: king
        // from e1 to c1, rook from a1 to d1.
        var small = ChessBoards.Read("4k1/6/6/6/6/R3K1");
        ChessBoards.Play(small, "e1-c1");
        Assert.EndsWith("..KR..", ChessBoards.Rows(small));
    }

    /// <summary>
    /// White's rook on b1 shields the first row from the black rook on a1. Castling would take it
    /// to d1 and leave the king on c1 in the open line, so the squares have to be judged after the
    /// move.
    /// </summary>
    [Fact]
    public void A_king_never_castles_into_an_attack_that_his_rook_hid()
    {
        Assert.Equal("d1 d2 e2 f1 f2", ChessBoards.Targets(ChessBoards.Read("4k3/8/8/8/8/8/8/rR2K3"), "e1"));
    }

    /// <summary>
    /// A pinned piece may move only along the line of the pin: the queen on c3 can take on b4 or
    /// step to d2. Against one check she may step between, but against the rook and the knight
    /// together only the king can move.
    /// </summary>
    [Theory]
    [InlineData("4k3/8/8/8/1b6/8/3N4/4K3", "d2", "")]
    [InlineData("4k3/8/8/8/1b6/8/3R4/4K3", "d2", "")]
    [InlineData("4k3/8/8/8/1b6/2Q5/8/4K3", "c3", "b4 d2")]
    [InlineData("4r1k1/8/8/8/8/8/3Q4/4K3", "d2", "e2 e3")]
    [InlineData("4r1k1/8/8/8/8/5n2/3Q4/4K3", "d2", "")]
    [InlineData("4r1k1/8/8/8/8/5n2/3Q4/4K3", "e1", "d1 f1 f2")]
    [InlineData("4k3/8/8/8/8/8/1r6/r3K3", "e1", "")]
    public void A_move_must_leave_its_own_king_safe(string rows, string from, string targets) =>
        Assert.Equal(targets, ChessBoards.Targets(ChessBoards.Read(rows), from));

    [Fact]
    public void A_pawn_is_taken_in_passing_at_once_or_never()
    {
        var board = ChessBoards.Read("4k3/3p4/8/4P3/8/8/8/4K3");
        ChessBoards.Play(board, "e1-e2", "d7-d5");
        // 19 is d6, the square that the pawn jumped over and where the taker lands; 27 is d5,
        // where the taken pawn really stands.
        Assert.Equal((19, 27), (board._enPassantSquare, board._enPassantCapturesOn));
        Assert.Equal("d6 e6", ChessBoards.Targets(board, "e5"));
        ChessBoards.Play(board, "e5-d6");
        Assert.Equal("....k.../......../...P..../......../......../......../....K.../........", ChessBoards.Rows(board));
        board.revert();
        Assert.Equal("....k.../......../......../...pP.../......../......../....K.../........", ChessBoards.Rows(board));
        // One move of each side later the chance is gone, and only the plain step to e6 is left.
        ChessBoards.Play(board, "e2-e1", "e8-e7");
        Assert.Equal("e6", ChessBoards.Targets(board, "e5"));
    }

    /// <summary>
    /// Taking in passing empties two squares of one row. In the first case that opens the fifth row
    /// between the rook on h5 and the king on a5; in the second it removes the very pawn that gives
    /// check to c4.
    /// </summary>
    [Theory]
    [InlineData("4k3/3p4/8/4P2r/K7/8/8/8", "a4-a5", "e6")]
    [InlineData("4k3/3p4/8/4P3/8/2K5/8/8", "c3-c4", "d6")]
    public void Taking_in_passing_may_lay_the_king_bare_or_end_a_check(string rows, string first, string targets)
    {
        var board = ChessBoards.Read(rows);
        ChessBoards.Play(board, first, "d7-d5");
        Assert.Equal(targets, ChessBoards.Targets(board, "e5"));
    }

    [Theory]
    [InlineData("8/4P3/k6K/8/8/8/p7/8", "e7-e8", "a2-a1", "....Q.../......../k......K/......../......../......../......../q.......")]
    [InlineData("6/P4k/6/6/5p/K5", "a5-a6", "f2-f1", "Q...../.....k/....../....../....../K....q")]
    public void A_pawn_becomes_a_queen_on_every_square_of_the_last_row(string rows, string white, string black, string after)
    {
        var board = ChessBoards.Read(rows);
        var before = ChessBoards.Rows(board);
        // Single also demands that a pawn reaching the last row has one move and not one for each
        // piece it could become.
        board.move(board.findStrictLegalMoves(true).Single(move => Name(board, move) == white));
        board.move(board.findStrictLegalMoves(false).Single(move => Name(board, move) == black));
        Assert.Equal(after, ChessBoards.Rows(board));
        Assert.Equal(before, ChessBoards.Rows(board.revertToStart()));
    }

    static string Name(cgBoard board, cgSimpleMove move) => $"{board.SquareName(move.from)}-{board.SquareName(move.to)}";

    /// <summary>
    /// White's king isn't attacked but has no square. The strict list is then empty, while
    /// findLegalMoves offers one pass from 65 to 65, numbers outside the board's 0 to 63, which
    /// verifyLegality refuses.
    /// </summary>
    [Fact]
    public void A_side_without_moves_passes_and_keeps_the_turn()
    {
        var board = ChessBoards.Read("7k/8/8/8/8/1q6/8/K7");
        Assert.Empty(board.findStrictLegalMoves(true));
        var pass = Assert.Single(board.findLegalMoves(true));
        Assert.Equal((65, 65, false), (pass.from, pass.to, board.verifyLegality(pass)));
        board.move(pass);
        Assert.True(board.whiteTurnToMove);
        board.revert();
        // This call finds no move left to take back and must change neither the turn nor the
        // count.
        board.revert();
        Assert.Equal((true, 0), (board.whiteTurnToMove, board.moves.Count));
    }

    [Fact]
    public void The_most_promising_moves_come_first()
    {
        var values = ChessBoards.Read("r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R").findLegalMoves(true)
            .Select(move => move.positionalVal).ToList();
        Assert.Equal(values.OrderDescending(), values);
        Assert.Equal((127, 2), (values[0], values.Count(value => value == 30)));
    }

    /// <summary>
    /// Two bishops are a dead draw only on squares of the same shade: f8 and c1 are both dark, f1
    /// is light. A knight on each side isn't one, nor is a single pawn or rook.
    /// </summary>
    [Theory]
    [InlineData("4k3/8/8/8/8/8/8/4K3", true)]
    [InlineData("4k3/8/8/8/8/8/8/4KN2", true)]
    [InlineData("4kb2/8/8/8/8/8/8/4K3", true)]
    [InlineData("4kb2/8/8/8/8/8/8/2B1K3", true)]
    [InlineData("4kb2/8/8/8/8/8/8/4KB2", false)]
    [InlineData("4kn2/8/8/8/8/8/8/4KN2", false)]
    [InlineData("4k3/8/8/8/8/8/8/4KP2", false)]
    [InlineData("4k3/8/8/8/8/8/8/4KR2", false)]
    public void Nobody_can_be_mated_with_so_little(string rows, bool isDraw) => Assert.Equal(isDraw, ChessBoards.Read(rows).IsDeadDraw);

    [Fact]
    public void A_game_that_gets_nowhere_is_a_draw()
    {
        var board = ChessBoards.Read("4k3/p7/8/8/8/8/P7/R3K3");
        for (var i = 0; i < 3; i++)
            ChessBoards.Play(board, "a1-b1", "e8-d8", "b1-a1", "d8-e8");
        // Until the rook moved, white could castle: that was another position.
        ChessBoards.Play(board, "a1-b1", "e8-d8", "b1-a1");
        // Each position of this round has now occurred four times, which isn't enough. The next
        // a1-b1 brings the rook on b1, with black to move, for the fifth time.
        Assert.Equal(Draw.None, board.FindDraw());
        ChessBoards.Play(board, "d8-e8", "a1-b1");
        Assert.Equal(Draw.Repetition, board.FindDraw());
        board.revert();
        ChessBoards.Play(board, "a2-a3");
        // The pawn's step makes a position that has never been on the board.
        Assert.Equal(Draw.None, board.FindDraw());

        // A pawn's double step makes another position only if somebody can take that pawn in passing.
        foreach (var (rows, draw) in new[] { ("4k3/8/8/8/7p/8/P7/4K3", Draw.Repetition), ("4k3/8/8/8/1p6/8/P7/4K3", Draw.None) })
        {
            board = ChessBoards.Read(rows);
            ChessBoards.Play(board, "a2-a4");
            // With the position after a2-a4 itself, four rounds make five occurrences. If black's
            // pawn stands on b4, the first of them allowed taking in passing and the later ones
            // don't, so only four are alike.
            for (var i = 0; i < 4; i++)
                ChessBoards.Play(board, "e8-d8", "e1-d1", "d8-e8", "d1-e1");
            Assert.Equal(draw, board.FindDraw());
        }

        // 75 moves of each side, here and there, after a capture.
        (board, var random) = (ChessBoards.Read("4k3/8/8/p6p/P6P/8/3n4/4K3"), new Random(1));
        ChessBoards.Play(board, "e1-d2");
        for (var i = 0; i < 150; i++)
        {
            Assert.Equal(Draw.None, board.FindDraw());
            // The pawns block each other, and moves that the board calls progress are left out, so
            // nothing starts the count anew. The fixed seed keeps the walk the same on each run;
            // another walk might repeat a position five times and end too early.
            var moves = board.findStrictLegalMoves(board.whiteTurnToMove).FindAll(move => !board.IsProgress(move));
            board.move(moves[random.Next(moves.Count)]);
        }
        Assert.Equal(Draw.Standstill, board.FindDraw());
    }

    /// <summary>
    /// On an even width a1 and the right corner differ in shade, on an odd width they are alike. So
    /// a1 is light on five columns, though it is dark on eight.
    /// </summary>
    [Theory]
    [InlineData(8, "h1 f1 a8")]
    [InlineData(5, "e1 c1 a1")]
    public void A_light_corner_lies_at_whites_right_hand(int side, string light)
    {
        var board = new cgBoard(null, side, side);
        foreach (var name in light.Split(' '))
            Assert.False(board.IsDark(board.IndexFromCellName(name)));
        Assert.True(board.IsDark(board.IndexFromCellName("b1")) == (side == 5) || board.IsDark(board.IndexFromCellName("a1")));
    }

    [Fact]
    public void Boards_of_other_sizes_begin_with_the_same_pieces()
    {
        Assert.Equal("rnbqkb/pppppp/....../....../PPPPPP/RNBQKB", ChessBoards.Rows(new(null, 6, 6)));
        // Ten columns leave the eight pieces in the middle, with an empty column on each side.
        Assert.Equal(".rnbqkbnr./.pppppppp./........../.PPPPPPPP./.RNBQKBNR.", ChessBoards.Rows(new(null, 10, 5)));
        cgCustomBoardSettings.AddPiecePlacement(4, 3, ChessBoards.Read("3k/4/K3").squares);
        // A second placement for the same size must not replace the first.
        cgCustomBoardSettings.AddPiecePlacement(4, 3, ChessBoards.Read("k3/4/K3").squares);
        // Writing into one board's squares must not reach the stored placement, from which the
        // next board of that size is made.
        new cgBoard(null, 4, 3).squares[0] = 5;
        Assert.Equal("...k/..../K...", ChessBoards.Rows(new(null, 4, 3)));
        Assert.Equal("j10", new cgBoard(null, 10, 10).SquareName(9));
        // The row may have two digits. A column or row outside the board gives -1 instead of some
        // other square's number.
        Assert.Equal((9, -1, -1), (new cgBoard(null, 10, 10).IndexFromCellName("j10"), new cgBoard().IndexFromCellName("i1"),
            new cgBoard().IndexFromCellName("e-1")));
    }

    /// <summary>
    /// The copy takes back its own five moves and also the two it was given, while the original
    /// keeps its two moves and its squares.
    /// </summary>
    [Fact]
    public void A_copy_lives_its_own_life()
    {
        var board = new cgBoard();
        ChessBoards.Play(board, "e2-e4", "e7-e5");
        var copy = board.duplicate();
        ChessBoards.Play(copy, "g1-f3", "b8-c6", "f1-c4", "f8-c5", "e1-g1");
        copy.revertToStart();
        Assert.Equal((2, true), (board.moves.Count,
            board.squares.SequenceEqual(ChessBoards.Read("rnbqkbnr/pppp1ppp/8/4p3/4P3/8/PPPP1PPP/RNBQKBNR").squares)));
    }

    /// <summary>
    /// Positive numbers favour white. In the second position neither side has a rook, so the 85 for
    /// having castled cancels out; black's two bishops earn 200 as a pair, and the sum is -350.
    /// </summary>
    [Theory]
    [InlineData(Start, -10)]
    [InlineData("2b1kb2/8/8/8/8/8/8/2B1KN2", 85 - 85 - 200 + 3150 + 3000 - 2 * 3150)]
    [InlineData("r3k3/8/8/8/8/8/8/R3K2R", 5000 + 200 + 22)]
    [InlineData("4k1/6/6/6/6/R3KB", 5000 + 3150 + 15 - 85)]
    public void A_position_has_its_worth(string rows, int value) => Assert.Equal(value, ChessBoards.Read(rows).Evaluate());

    [Fact]
    public void Castling_is_worth_more_than_the_right_to_it()
    {
        var board = ChessBoards.Read("r3k2r/8/8/8/8/8/8/R3K2R");
        ChessBoards.Play(board, "e1-g1");
        // The rook's new square is worth 7 more than its corner.
        Assert.Equal(85 - 15 - 22 + 7, board.Evaluate());
    }

    [Fact]
    public void A_rook_taken_where_it_stood_is_worth_itself_alone()
    {
        var board = ChessBoards.Read("r3k1nr/p7/8/8/8/8/8/4K2R");
        var before = board.Evaluate();
        ChessBoards.Play(board, "h1-h8");
        // Both rooks were worth a pair, and white's was free to castle.
        Assert.Equal(before + 5000 + 200 - 15, board.Evaluate());
        ChessBoards.Play(board, "a7-a6", "h8-h7");
        Assert.Equal(5000 - 5000 - 2995 - 1003 - 15 - 22, board.Evaluate());
        ChessBoards.Play(board, "a8-b8");
        // Leaving a8 costs black the 15 but makes the rook worth 5005 instead of 5000, so white's
        // side of the balance rises by 10.
        Assert.Equal(5000 - 5005 - 2995 - 1003 - 22, board.Evaluate());
        Assert.Equal(before, board.revertToStart().Evaluate());
    }

    /// <summary>
    /// The copy is valued from its squares, where white has no rook left, and counts as castled: 85
    /// instead of 15. The real rights must not follow that, or Og1 would be missing after going
    /// back.
    /// </summary>
    [Fact]
    public void A_copy_without_rooks_has_castled_for_its_worth_only()
    {
        var board = ChessBoards.Read("4k2r/8/8/8/8/8/P7/4K2R");
        ChessBoards.Play(board, "a2-a3", "h8-h1");
        Assert.Equal(1005 - 5000 + 15, board.Evaluate());
        var copy = board.duplicate();
        Assert.Equal(1005 - 5000 + 85, copy.Evaluate());
        Assert.Contains("Og1", ChessBoards.Targets(copy.revertToStart(), "e1"));
    }

    [Fact]
    public void Moves_know_what_they_gain_in_standing()
    {
        var board = new cgBoard();
        Assert.Equal(30, board.findLegalMoves(true).Single(move => Name(board, move) == "b1-c3").positionalVal);
        // The argument chooses the side, so black's moves can be asked for while white has the
        // turn.
        Assert.Equal(30, board.findLegalMoves(false).Single(move => Name(board, move) == "b8-c6").positionalVal);
        Assert.All(new cgBoard(null, 6, 6).findLegalMoves(true), move => Assert.Equal(0, move.positionalVal));
        // A small board leaves the classic one as it was.
        Assert.Equal(30, new cgBoard().findLegalMoves(true).Max(move => move.positionalVal));
    }

    [Fact]
    public void Boards_and_moves_can_be_read_while_developing()
    {
        var board = ChessBoards.Read("3k/4/P3/3K");
        // White pieces are positive and black ones negative: 1 is the pawn, 6 and -6 are the
        // kings. The 17 is one more than the 16 squares, just as 65 is for the classic board.
        Assert.Equal("000-6000010000006" + "17FalseFalseFalseFalse", board.boardToString());
        Assert.Equal(" [ 0]  [ 0]  [ 0]  [-6] \n", board.boardToNeatString()[..25]);
        Assert.Equal("(1) 8->4", board.moveToString(new(8, 4, 0)));
        Assert.Equal("invalid move", board.moveToString(new(17, 17, 0)));
    }
}
