/*
 * Checks how chess games are turned into text and back. After reads a position, lets cgNotation
 * read a text on it and plays the moves with LoadGame; a new cgNotation on the resulting board
 * then writes the game again. Comparing that text, or the rows of the board, shows whether reading
 * and writing agree. Other tests cover texts that must be refused, the header and single recorded
 * squares.
 */
using Parlour.Chess;

namespace Parlour.Tests;

public class ChessNotationTests
{
    /// <summary>
    /// The writer puts a space after each move, hence the one at the end. The game has castling to
    /// both sides and captures by pawns and pieces.
    /// </summary>
    const string Game = "1. e4 e5 2. Nf3 Nc6 3. Bb5 a6 4. Bxc6 dxc6 5. O-O Nf6 6. d4 exd4 7. Qxd4 Qxd4 8. Nxd4 Bd7 9. Nc3 O-O-O ";

    /// <summary>
    /// A text that can't be read fails right here, so this is only for games that fit the given
    /// rows. Read just collects the moves, and the board changes with LoadGame.
    /// </summary>
    static cgBoard After(string text, string rows = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR")
    {
        var board = ChessBoards.Read(rows);
        var notation = new cgNotation(board);
        Assert.True(notation.Read(text));
        board.LoadGame(notation);
        return board;
    }

    [Fact]
    public void A_game_is_written_and_read_alike()
    {
        var board = After(Game);
        // Rows run from 8 down to 1, with a dot for each empty square. White's king on g1 and
        // black's on c8 show that both castlings moved the rooks too.
        Assert.Equal("..kr.b.r/.ppb.ppp/p.p..n../......../...NP.../..N...../PPP..PPP/R.B..RK.", ChessBoards.Rows(board));
        Assert.Equal(Game, new cgNotation(board).writeFullNotation(cgNotation.NotationType.Algebraic));
        Assert.StartsWith("e2-e4 e7-e5 g1-f3 b8-c6 ", new cgNotation(board).writeFullNotation(cgNotation.NotationType.Coordinate));
        Assert.Equal("1. e4 e5\n 2. Nf3 Nc6\n 3. Bb5 a6", new cgNotation(board).getLogFriendlyNotation()[..31]);
    }

    [Theory]
    [InlineData("1.e4 e5 2.Nf3")]
    [InlineData("1. e4\ne5\r\n2. Nf3!?")]
    [InlineData("[Event \"A\"]\n[Result \"1-0\"]\n\n1. e4 {the best. 1. d4?} e5 $2 2. Nf3 1-0")]
    [InlineData("1.e4{a [b}e5[c {d]2.Nf3")]
    [InlineData("1. e4 e5 (1... c5 {sharp :)} 2. Nf3 (2. c3 d5) 2... d6) 2. Nf3 (2. f4) *")]
    [InlineData("e4 e5 Nf3+ 1/2-1/2")]
    [InlineData("1. e2e4 1... e7e5 2. Ng1f3 *")]
    [InlineData("1. e2-e4 e7-e5 2. Ng1-f3 1–0")]
    [InlineData("1.e2–e4 e7–e5 2.Ng1–f3! ½–½")]
    [InlineData("1. e4 1… e5 (1… c5 – e.p. 2. Ng1–f3) 2. Nf3 0−1")]
    public void Texts_of_other_programs_are_read_too(string text) =>
        Assert.Equal("1. e4 e5 2. Nf3 ", new cgNotation(After(text)).writeFullNotation(cgNotation.NotationType.Algebraic));

    [Theory]
    [InlineData("1. e4 a6 2. e5 d5", "exd6", "exd6 e.p.", "exd6e.p.+", "e5-d6 ep!")]
    [InlineData("1. e4 e5 2. Nf3 Nc6 3. Bc4 Bc5", "O-O", "O–O", "0‑0!")]
    [InlineData("1. a4 b5 2. axb5 a6 3. bxa6 h6 4. a7 h5", "axb8=Q", "a7xb8=Q+", "a7-b8Q", "a7b8q")]
    public void One_move_is_written_in_many_ways(string before, string move, params string[] ways) =>
        Assert.All(ways, way => Assert.EndsWith($". {move} g5 ",
            new cgNotation(After($"{before} {way} g5")).writeFullNotation(cgNotation.NotationType.Algebraic)));

    /// <summary>Anything may be on the clipboard, and the game stands still while that is read.</summary>
    [Theory]
    [InlineData('(', ')')]
    [InlineData('{', ' ')]
    [InlineData('[', ' ')]
    public void A_heap_of_brackets_is_soon_read(char bracket, char end)
    {
        // The time must grow about in step with the length: a search through the rest of the text
        // at each of a million brackets would take some 10^12 steps.
        var clock = System.Diagnostics.Stopwatch.StartNew();
        Assert.False(cgNotation.IsGame(new string(bracket, 1_000_000) + new string(end, 1_000_000)));
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 8);
    }

    [Theory]
    [InlineData("")]
    [InlineData("Hello, world")]
    [InlineData("1. e4 e5 2. Ke3")]
    [InlineData("1. e4 e5 2. Nf3 2. Nc6 3. Nh9")]
    [InlineData("1. e4 (e5 2. Nf3")]
    [InlineData("1. e4 e5 {2. Nf3")]
    [InlineData("1. e4 e5 [2. Nf3}")]
    [InlineData("1. e4) e5 2. Nf3")]
    [InlineData("1. e2-e4 e7-e5 2. Ng1-f4")]
    [InlineData("1. e4 – e5")]
    public void A_text_that_is_no_game_changes_nothing(string text)
    {
        // The board already has two half-moves, and a failed Read must leave exactly these. That
        // holds even for "1. e4 e5 2. Ke3", whose beginning could be played.
        var board = After("1. d4 d5");
        var notation = new cgNotation(board);
        Assert.False(notation.Read(text));
        Assert.Equal(2, notation.moves.Count);
    }

    [Theory]
    [InlineData("4k3/8/8/8/8/5N2/8/1N2K3", "b1-d2", "Nbd2")]
    [InlineData("4k3/8/8/R7/8/8/8/R3K3", "a1-a3", "R1a3")]
    [InlineData("1k6/8/8/8/4Q2Q/8/8/K6Q", "h4-e1", "Qh4e1")]
    [InlineData("4k3/8/8/8/8/3r4/8/R3K2R", "e1-g1", "O-O")]
    [InlineData("4k3/8/8/4p3/3P4/8/8/4K3", "d4-e5", "dxe5")]
    [InlineData("1r2k3/P7/8/8/8/8/8/4K3", "a7-b8", "axb8=Q")]
    public void Moves_are_written_so_that_only_one_piece_can_be_meant(string rows, string move, string text)
    {
        var board = ChessBoards.Read(rows);
        // Two knights that reach d2 are told apart by column, two rooks on column a by row. The
        // queen on h4 shares its row with one and its column with another, so it needs both:
        // "Qh4e1". Read back on the same rows, each text must lead to the same board.
        ChessBoards.Play(board, move);
        Assert.Equal($"1. {text} ", new cgNotation(board).writeFullNotation(cgNotation.NotationType.Algebraic));
        Assert.Equal(ChessBoards.Rows(board), ChessBoards.Rows(After(text, rows)));
    }

    [Fact]
    public void A_pawn_taken_in_passing_is_written_with_its_column()
    {
        Assert.EndsWith("exd6 ", new cgNotation(After("1. e4 a6 2. e5 d5 3. exd6")).writeFullNotation(cgNotation.NotationType.Algebraic));
    }

    [Theory]
    [InlineData("1. f3 e5 2. g4 Qh4", "0-1")]
    [InlineData("1. e4 e5 2. Qh5 Nc6 3. Bc4 Nf6 4. Qxf7", "1-0")]
    [InlineData("1. e4", "*")]
    public void The_header_tells_how_the_game_ended(string text, string result)
    {
        var date = new DateTime(2026, 5, 4);
        var written = new cgNotation(After(text)).writeFullNotation(cgNotation.NotationType.Algebraic, cgNotation.FormatType.PGN, date);
        Assert.StartsWith($" [Event \"Parlour\"]\n [Site \"Undefined site\"]\n [Date \"{date}\"]\n", written);
        Assert.Contains($" [Result \"{result}\"]\n1. ", written);
        Assert.EndsWith($"{result}\"]\n",
            new cgNotation(After(text)).writeFullNotation(cgNotation.NotationType.Coordinate, cgNotation.FormatType.PGN, date));
        // Letters are counted because numbers and spaces may differ: "1. f3 e5 2. g4 Qh4" has 5.
        // Any letter from the header taken for a move would raise the count.
        Assert.Equal(text.Count(char.IsLetter),
            new cgNotation(After(written)).writeFullNotation(cgNotation.NotationType.Algebraic).Count(char.IsLetter));
    }

    [Fact]
    public void A_record_without_a_date_bears_the_present_one()
    {
        // The expected date is the one given to TestGame, so the writer must take the time from
        // the app's clock and not the computer's.
        using var game = new TestGame(now: new(2026, 5, 4, 18, 30, 0, TimeSpan.Zero));
        Assert.Contains($"[Date \"{new DateTime(2026, 5, 4, 18, 30, 0)}\"]",
            new cgNotation(new()).writeFullNotation(cgNotation.NotationType.Algebraic, cgNotation.FormatType.PGN));
    }

    [Fact]
    public void Recorded_squares_become_moves()
    {
        var board = ChessBoards.Read("4k3/8/8/8/8/8/8/R3K2R");
        var notation = new cgNotation(board);
        // "e1" lacks a target and "z1" is no square, so both are refused, while the move added
        // before them stays.
        Assert.Equal((true, false, false), (notation.AddMove("e1-g1"), notation.AddMove("e1"), notation.AddMove("z1-e4")));
        board.LoadGame(notation);
        // The king's two steps were recorded as plain squares, yet the rook of h1 must end on f1.
        Assert.EndsWith("/R....RK.", ChessBoards.Rows(board));
    }
}
