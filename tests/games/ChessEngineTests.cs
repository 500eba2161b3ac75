/*
 * Tries cgEngine on positions that ChessBoards reads from rows of letters. makeMove gives back the
 * moves with the best one first and a score in val, which is seen from white's side: white wants
 * it high and black low. The tests compare the first move with a known one, the scores with those
 * of the plain search in Value, or the order with what a cgSkill allows. Where a game goes on, the
 * engine gets a duplicate of the board and the test plays the moves on its own.
 */
using Parlour.Chess;

namespace Parlour.Tests;

public class ChessEngineTests
{
    /// <summary>
    /// Read afresh for the running test, so that a search ends when the test run is called off.
    /// </summary>
    static CancellationToken Token => TestContext.Current.CancellationToken;

    /// <summary>
    /// Gives both depths the same value, so quiet moves and captures are searched alike, and names
    /// the first move of the list.
    /// </summary>
    static string Best(string rows, int depth, bool asWhite = true)
    {
        var board = ChessBoards.Read(rows);
        var move = new cgEngine(board, asWhite, depth, depth).makeMove(cancel: Token)[0];
        return $"{board.SquareName(move.from)}-{board.SquareName(move.to)}";
    }

    /// <summary>
    /// The depth counts the half-moves after the one that is tried. From b1-b7 the king must go to
    /// g8 and the queen mates on g7; noticing that no reply is left takes the third step.
    /// </summary>
    [Theory]
    [InlineData("6k1/5ppp/8/8/8/8/5PPP/3R2K1", 1, true, "d1-d8")]
    [InlineData("3r2k1/5ppp/8/8/8/8/5PPP/6K1", 1, false, "d8-d1")]
    [InlineData("7k/8/5K2/8/8/8/8/1Q6", 3, true, "b1-b7")]
    [InlineData("3q2k1/5ppp/8/8/8/2B5/8/3R2K1", 2, true, "d1-d8")]
    // The knight is covered, and the pawn isn't.
    [InlineData("4k3/8/2p5/p2n4/8/8/8/R2RK3", 0, true, "a1-a5")]
    public void The_engine_sees_what_wins(string rows, int depth, bool asWhite, string move) =>
        Assert.Equal(move, Best(rows, depth, asWhite));

    /// <summary>
    /// The queen mates on g7 at once, and the strict comparison keeps later mates below that. With
    /// the king on f7 black isn't in check but has no move, so the score is exactly 0.
    /// </summary>
    [Fact]
    public void The_sooner_mate_is_the_better_one_and_stalemate_wins_nothing()
    {
        var moves = new cgEngine(ChessBoards.Read("7k/8/5KQ1/8/8/8/8/8"), true, 4, 4).makeMove(cancel: Token);
        var board = ChessBoards.Read("7k/8/5KQ1/8/8/8/8/8");
        Assert.Equal("g6-g7", $"{board.SquareName(moves[0].from)}-{board.SquareName(moves[0].to)}");
        Assert.True(moves[0].val > moves[1].val);
        var stalemate = moves.Single(move => board.SquareName(move.from) == "f6" && board.SquareName(move.to) == "f7");
        Assert.Equal(0, stalemate.val);
    }

    [Theory]
    [InlineData("r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R", 1, 1, 2)]
    [InlineData("r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R", 2, 1, 2, true)]
    [InlineData("r1b1kb1r/pp3ppp/2n1pn2/3p4/3P1B2/2N1PN2/PP3PPP/R3KB1R", 3, 1, 1, true)]
    [InlineData("8/8/8/3k4/8/8/8/4K2R", 3, 1, 1, true)]
    [InlineData("r1b1kb1r/pp3ppp/2n1pn2/3p4/3P1B2/2N1PN2/PP3PPP/R3KB1R", 2, 1, 1)]
    [InlineData("r1b1kb1r/pp3ppp/2n1pn2/3p4/3P1B2/2N1PN2/PP3PPP/R3KB1R", 4, 1, 1)]
    [InlineData("rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR", 4, 2, 2)]
    public void Moves_are_scored_by_plain_search_and_the_best_comes_first(string rows, int difficulty, int weakDepth, int strongDepth,
        bool isPuzzle = false)
    {
        var board = ChessBoards.Read(rows);
        var progress = new List<float>();
        var moves = new cgEngine(ChessBoards.Read(rows), true, weakDepth, strongDepth, cgSkill.Of(difficulty, isPuzzle))
            .makeMove(progress.Add, Token);
        Assert.Equal(moves.Select(move => move.val).OrderDescending(), moves.Select(move => move.val));
        // There is one report for each move, rising from one share to the whole.
        Assert.Equal((moves.Count, 1f / moves.Count, 1), (progress.Count, progress[0], progress[^1]));

        var isStrong = difficulty > (isPuzzle ? 2 : 1);
        // Strong players weigh exchanges at the end of the search, and there the move counts 25
        // after an odd depth and 0 after an even one. Null makes Value stop at the bare
        // evaluation.
        int? tempo = isStrong ? strongDepth % 2 * 25 : null;
        // Captures and castlings are searched deeper than quiet moves.
        foreach (var move in moves)
        {
            board.move(move);
            var value = Value(board, move.positionalVal > 20 ? strongDepth : weakDepth, tempo);
            board.revert();
            // Strong players only know of a bad move that it isn't better than this.
            if (!isStrong || moves[0].val - move.val < 24)
                Assert.Equal(value, move.val);
            else
                Assert.InRange(value, int.MinValue, move.val);
        }
    }

    /// <summary>What a position is worth if nothing is left out.</summary>
    /// <param name="tempo">What being on the move counts for one who sees exchanges, which nobody has to begin.</param>
    static int Value(cgBoard board, int depth, int? tempo)
    {
        var isWhite = board.whiteTurnToMove;
        if (depth == 0 && tempo == null)
            return board.Evaluate();
        // Nothing is searched until Max or Min goes through the values, once. Each move is taken
        // back before the next is played, so the board ends as it began. Above depth 0 there must
        // be a legal move, or Max and Min throw.
        var values = board.findStrictLegalMoves(isWhite, onlyGains: depth == 0).Select(move =>
        {
            board.move(move);
            var value = Value(board, Math.Max(0, depth - 1), tempo);
            board.revert();
            return value;
        });
        // Standing still is one of the choices here, so a capture that loses isn't forced on
        // anyone. It also gives a value when there is nothing to take. From here on the depth
        // stays 0, and the search ends when the gains run out.
        if (depth == 0)
            values = values.Append(board.Evaluate() + (isWhite ? 1 : -1) * (tempo ?? 0));
        return isWhite ? values.Max() : values.Min();
    }

    /// <summary>
    /// In the first position c6 covers d5, so the pawn may take there but the rook may not. Without
    /// that cover both may. A rook may take a covered rook, as it is worth the same, and a
    /// promotion counts as a gain even without a capture.
    /// </summary>
    [Theory]
    [InlineData("4k3/8/2p5/3p4/4P3/8/8/3RK3", "e4-d5")]
    [InlineData("4k3/8/8/3p4/4P3/8/8/3RK3", "d1-d5 e4-d5")]
    [InlineData("4k3/8/2p5/3r4/8/8/8/3RK3", "d1-d5")]
    [InlineData("1r2k3/P7/8/8/8/8/8/4K3", "a7-a8 a7-b8")]
    public void An_exchange_gives_nothing_dearer_for_what_is_covered(string rows, string moves)
    {
        var board = ChessBoards.Read(rows);
        Assert.Equal(moves, string.Join(' ', board.findStrictLegalMoves(true, onlyGains: true)
            .Select(move => $"{board.SquareName(move.from)}-{board.SquareName(move.to)}").Order(StringComparer.Ordinal)));
    }

    /// <summary>What strong players don't even consider: to give a piece for a pawn, and to begin at the edge.</summary>
    [Theory]
    [InlineData(4, 4, 4, "b4-a2", "e2-e4 c7-c6 d2-d4 d7-d5 b1-c3 e7-e5 e4-d5 f8-b4 d4-e5 d8-h4 g1-f3 h4-e4 f1-e2 b4-c3 b2-c3 c8-g4 " +
        "e1-g1 g8-e7 f1-e1 e4-d5 d1-d5 e7-d5 c3-c4 d5-b4 e2-d1")]
    [InlineData(3, 3, 4, "e4-f2", "e2-e4 g8-f6 e4-e5 f6-e4 d2-d3")]
    [InlineData(4, 4, 4, "g8-h6", "e2-e4")]
    [InlineData(3, 3, 4, "b8-a6", "d2-d4")]
    [InlineData(4, 4, 5, "h7-h6", "e2-e4")]
    [InlineData(2, 2, 3, "g8-h6", "e2-e4")]
    [InlineData(2, 2, 3, "b8-a6", "d2-d4")]
    public void Strong_players_keep_their_pieces_and_bring_them_out(int difficulty, int weakDepth, int strongDepth, string bad, string line)
    {
        var board = new cgBoard();
        ChessBoards.Play(board, line.Split(' '));
        var skill = cgSkill.Of(difficulty);
        var moves = new cgEngine(board.duplicate(), false, weakDepth, strongDepth, skill).makeMove(cancel: Token);
        // Black's best score is the lowest, so the difference is 0 or more. With a best of -30 and
        // a spill of 20, a move of -11 would still be considered and one of -10 wouldn't.
        Assert.DoesNotContain(bad, moves.Where(move => move.val - moves[0].val < skill.EarlySpill)
            .Select(move => $"{board.SquareName(move.from)}-{board.SquareName(move.to)}"));
    }

    /// <summary>
    /// The engine plays both sides to the end. A win that drifts into a draw fails inside the loop,
    /// and the check at the end tells mate from stalemate.
    /// </summary>
    [Theory]
    [InlineData("8/8/8/3k4/8/8/8/Q3K3")]
    [InlineData("8/8/8/3k4/8/8/8/4K2R")]
    [InlineData("4k2q/8/8/8/3K4/8/8/8")]
    [InlineData("8/8/8/3k4/8/8/8/4K2R", 2, 2)]
    [InlineData("4k2q/8/8/8/3K4/8/8/8", 2, 2)]
    public void Whoever_has_won_also_mates(string rows, int difficulty = 4, int weakDepth = 3)
    {
        var (board, skill) = (ChessBoards.Read(rows), cgSkill.Of(difficulty));
        while (board.findStrictLegalMoves(board.whiteTurnToMove).Count > 0)
        {
            Assert.Equal(Draw.None, board.FindDraw());
            board.move(new cgEngine(board.duplicate(), board.whiteTurnToMove, weakDepth, 3, skill).makeMove(cancel: Token)[0]);
        }
        Assert.True(board.isChecked(board.whiteTurnToMove));
    }

    /// <summary>
    /// The rook's walk to b1 and back brings the first position again, so a1-b1 would repeat and
    /// falls to 0, while a1-c1 leads to something new and keeps its worth.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Whoever_is_ahead_neither_goes_back_nor_stands_still_for_long(int difficulty)
    {
        var board = ChessBoards.Read("6k1/5ppp/8/8/8/8/P4PPP/R5K1");
        Assert.InRange(Think(board, difficulty)["a1-b1"], 4000, 6000);
        ChessBoards.Play(board, "a1-b1", "g8-f8", "b1-a1", "f8-g8");
        var before = Think(board, difficulty);
        Assert.Equal(0, before["a1-b1"]);
        Assert.InRange(before["a1-c1"], 4000, 6000);
        // Only the weakest player doesn't see to that, but on a puzzle's board nobody does below an expert.
        foreach (var (weak, isPuzzle) in new[] { (1, false), (1, true), (2, true), (3, true) })
            Assert.InRange(Think(board, weak, isPuzzle)["a1-b1"], 4000, 6000);

        // Twenty more half-moves pass without a capture or a pawn move. Now a quiet move such as
        // a1-c1 is worth less than before, though still more than nothing, while the pawn's a2-a4
        // loses nothing.
        for (var i = 0; i < 5; i++)
            ChessBoards.Play(board, "a1-b1", "g8-f8", "b1-a1", "f8-g8");
        var after = Think(board, difficulty);
        Assert.InRange(after["a1-c1"], 1, before["a1-c1"] - 1);
        Assert.Equal(before["a2-a4"], after["a2-a4"]);

        // The duplicate has to bring the moves played so far with it, or a repetition couldn't be
        // seen.
        static Dictionary<string, int> Think(cgBoard board, int difficulty, bool isPuzzle = false) =>
            new cgEngine(board.duplicate(), true, 1, 1, cgSkill.Of(difficulty, isPuzzle)).makeMove(cancel: Token)
                .ToDictionary(move => $"{board.SquareName(move.from)}-{board.SquareName(move.to)}", move => move.val);
    }

    /// <summary>
    /// The king on a1 can only take the rook on b2, so the move comes back with 0 and without a
    /// report. In the second position white is mated and the list is empty, so there is no first
    /// move to take.
    /// </summary>
    [Fact]
    public void A_single_move_needs_no_thinking_and_a_lost_side_has_none()
    {
        var only = new cgEngine(ChessBoards.Read("k7/8/8/8/8/8/1r6/K7"), true, 4, 4);
        Assert.Equal(0, Assert.Single(only.makeMove(_ => Assert.Fail("It has searched."), Token)).val);
        Assert.Empty(new cgEngine(ChessBoards.Read("k7/8/8/8/8/8/1r6/r6K"), true, 4, 4).makeMove(cancel: Token));
    }

    /// <summary>
    /// The first report cancels, while other moves are still to be searched.
    /// </summary>
    [Fact]
    public void A_cancelled_search_ends_in_the_middle()
    {
        using var cancel = new CancellationTokenSource();
        var engine = new cgEngine(new(), true, 4, 4);
        Assert.Throws<OperationCanceledException>(() => engine.makeMove(_ => cancel.Cancel(), cancel.Token));
        Assert.False(engine.finished);
    }

    /// <summary>To the first move it gives one of so many answers.</summary>
    [Theory]
    [InlineData(1, 2, 14)]
    [InlineData(2, 3, 3)]
    [InlineData(3, 4, 3)]
    [InlineData(4, int.MaxValue, 3)]
    [InlineData(1, 3, 5, true)]
    [InlineData(2, 5, 5, true)]
    [InlineData(3, 10, 3, true)]
    [InlineData(4, int.MaxValue, 3, true)]
    public void A_weaker_player_overlooks_the_best_move_more_often_and_varies_more(int difficulty, int onceIn, int answers,
        bool isPuzzle = false)
    {
        var skill = cgSkill.Of(difficulty, isPuzzle);
        var board = new cgBoard();
        ChessBoards.Play(board, "e2-e4");
        var found = new cgEngine(board, false, 1, 1, skill).makeMove(cancel: Token);
        // Black is on the move, so this counts the scores that lie less than the spill above the
        // lowest.
        Assert.Equal(answers, found.Count(move => move.val - found[0].val < skill.EarlySpill));

        // The fixed seed makes each run alike. The moves carry their place as their square, so any
        // change of order shows.
        var random = new Random(7);
        var shuffled = 0;
        for (var i = 0; i < 3000; i++)
        {
            var moves = Enumerable.Range(0, 30).Select(square => new cgSimpleMove(square, square, 0)).ToList();
            cgEngine.Tessaro_RandomizeMoves(moves, skill, random);
            if (!moves.Select(move => move.from).SequenceEqual(Enumerable.Range(0, 30)))
                shuffled++;
        }
        // For one in 2 this asks for 1275 to 1725 changed lists out of 3000. With int.MaxValue the
        // whole-number division gives 0, so not a single list may change.
        Assert.InRange(shuffled, 3000 / onceIn * 0.85, 3000 / onceIn * 1.15);
    }
}
