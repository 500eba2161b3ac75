using Parlour.Chess;

namespace Parlour.Tests;

public class ChessEngineTests
{
    static CancellationToken Token => TestContext.Current.CancellationToken;

    static string Best(string rows, int depth, bool asWhite = true)
    {
        var board = ChessBoards.Read(rows);
        var move = new cgEngine(board, asWhite, depth, depth).makeMove(cancel: Token)[0];
        return $"{board.SquareName(move.from)}-{board.SquareName(move.to)}";
    }

    [Theory]
    [InlineData("6k1/5ppp/8/8/8/8/5PPP/3R2K1", 1, true, "d1-d8")]
    [InlineData("3r2k1/5ppp/8/8/8/8/5PPP/6K1", 1, false, "d8-d1")]
    [InlineData("7k/8/5K2/8/8/8/8/1Q6", 3, true, "b1-b7")]
    [InlineData("3q2k1/5ppp/8/8/8/2B5/8/3R2K1", 2, true, "d1-d8")]
    public void The_engine_sees_what_wins(string rows, int depth, bool asWhite, string move) =>
        Assert.Equal(move, Best(rows, depth, asWhite));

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

    [Fact]
    public void Moves_are_scored_by_plain_search_and_the_best_comes_first()
    {
        const string rows = "r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R";
        var board = ChessBoards.Read(rows);
        var progress = new List<float>();
        var moves = new cgEngine(ChessBoards.Read(rows), true, 1, 2).makeMove(progress.Add, Token);
        Assert.Equal(moves.Select(move => move.val).OrderDescending(), moves.Select(move => move.val));
        Assert.Equal((48, 1f / 48, 1), (progress.Count, progress[0], progress[^1]));

        // Captures and castlings are searched deeper than quiet moves.
        foreach (var move in moves)
        {
            board.move(move);
            Assert.Equal(Value(board, move.positionalVal > 20 ? 2 : 1), move.val);
            board.revert();
        }
    }

    static int Value(cgBoard board, int depth)
    {
        if (depth == 0)
            return board.Evaluate();
        var values = board.findStrictLegalMoves(board.whiteTurnToMove).Select(move =>
        {
            board.move(move);
            var value = Value(board, depth - 1);
            board.revert();
            return value;
        });
        return board.whiteTurnToMove ? values.Max() : values.Min();
    }

    [Theory]
    [InlineData("8/8/8/3k4/8/8/8/Q3K3")]
    [InlineData("8/8/8/3k4/8/8/8/4K2R")]
    [InlineData("4k2q/8/8/8/3K4/8/8/8")]
    public void Whoever_has_won_also_mates(string rows)
    {
        var board = ChessBoards.Read(rows);
        while (board.findStrictLegalMoves(board.whiteTurnToMove).Count > 0)
        {
            Assert.Equal(Draw.None, board.FindDraw());
            board.move(new cgEngine(board.duplicate(), board.whiteTurnToMove, 3, 3).makeMove(cancel: Token)[0]);
        }
        Assert.True(board.isChecked(board.whiteTurnToMove));
    }

    [Fact]
    public void Whoever_is_ahead_neither_goes_back_nor_stands_still_for_long()
    {
        var board = ChessBoards.Read("6k1/5ppp/8/8/8/8/P4PPP/R5K1");
        Assert.InRange(Think(board)["a1-b1"], 4000, 6000);
        ChessBoards.Play(board, "a1-b1", "g8-f8", "b1-a1", "f8-g8");
        var before = Think(board);
        Assert.Equal(0, before["a1-b1"]);
        Assert.InRange(before["a1-c1"], 4000, 6000);
        // Only an expert sees to that.
        Assert.InRange(Think(board, isExpert: false)["a1-b1"], 4000, 6000);

        for (var i = 0; i < 5; i++)
            ChessBoards.Play(board, "a1-b1", "g8-f8", "b1-a1", "f8-g8");
        var after = Think(board);
        Assert.InRange(after["a1-c1"], 1, before["a1-c1"] - 1);
        Assert.Equal(before["a2-a4"], after["a2-a4"]);

        static Dictionary<string, int> Think(cgBoard board, bool isExpert = true) =>
            new cgEngine(board.duplicate(), true, 1, 1, isExpert).makeMove(cancel: Token)
                .ToDictionary(move => $"{board.SquareName(move.from)}-{board.SquareName(move.to)}", move => move.val);
    }

    [Fact]
    public void A_single_move_needs_no_thinking_and_a_lost_side_has_none()
    {
        var only = new cgEngine(ChessBoards.Read("k7/8/8/8/8/8/1r6/K7"), true, 4, 4);
        Assert.Equal(0, Assert.Single(only.makeMove(_ => Assert.Fail("It has searched."), Token)).val);
        Assert.Empty(new cgEngine(ChessBoards.Read("k7/8/8/8/8/8/1r6/r6K"), true, 4, 4).makeMove(cancel: Token));
    }

    [Fact]
    public void A_cancelled_search_ends_in_the_middle()
    {
        using var cancel = new CancellationTokenSource();
        var engine = new cgEngine(new(), true, 4, 4);
        Assert.Throws<OperationCanceledException>(() => engine.makeMove(_ => cancel.Cancel(), cancel.Token));
        Assert.False(engine.finished);
    }

    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 5)]
    [InlineData(3, 10)]
    [InlineData(4, int.MaxValue)]
    public void A_weaker_player_overlooks_the_best_move_more_often(int difficulty, int onceIn)
    {
        var random = new Random(7);
        var shuffled = 0;
        for (var i = 0; i < 3000; i++)
        {
            var moves = Enumerable.Range(0, 30).Select(square => new cgSimpleMove(square, square, 0)).ToList();
            cgEngine.Tessaro_RandomizeMoves(moves, difficulty, random);
            if (!moves.Select(move => move.from).SequenceEqual(Enumerable.Range(0, 30)))
                shuffled++;
        }
        Assert.InRange(shuffled, 3000 / onceIn * 0.85, 3000 / onceIn * 1.15);
    }
}
