namespace Parlour.Chess;

/// <summary>
/// One search of the computer player: it scores every legal move of a side by looking some moves ahead. All that it needs is its
/// own, so it can run on another thread while the game goes on or begins another search.
/// </summary>
/// <param name="board">The position; nobody else may use this board meanwhile.</param>
/// <param name="moveAsWhite">The side that is to move.</param>
/// <param name="searchDepthWeak">How many moves are looked at after a quiet one.</param>
/// <param name="searchDepthStrong">The same after one that looks promising.</param>
/// <param name="skill">How much the player understands; by default as much as an expert.</param>
public sealed class cgEngine(cgBoard board, bool moveAsWhite, int searchDepthWeak, int searchDepthStrong, cgSkill? skill = null)
{
    /// Lost by mate, whatever the material; less by a clear step for each move that it takes to get there.
    const int Mate = 10_000_000, MateStep = 100;

    /// Values that are further from the best one needn't be exact.
    const int ExactWithin = 24;

    /// What it is worth to be on the move.
    const int Tempo = 25;

    /// What a lead loses with each move that brings no progress, once a game has stood still for longer than that.
    const int Impatience = 10, PatientMoves = 20;

    readonly cgSkill skill = skill ?? cgSkill.Expert;
    readonly int begun = board.moves.Count;
    readonly bool hasBareKing = board.HasBareKing;

    /// At an odd depth the other side has the last move. Promising moves would look worse for that than quiet ones, which are searched
    /// less deep, unless being on the move counts.
    readonly int tempo = searchDepthStrong % 2 * Tempo;

    CancellationToken token;

    /// <summary>The side's legal moves; once the search is done, the best first.</summary>
    public List<cgSimpleMove> moves { get; private set; } = [];

    public bool finished { get; private set; }

    /// <summary>What the position is worth as it stands.</summary>
    public int currentBoardValue { get; private set; }

    public int boardStatesExamined => board.moveCount;

    /// <summary>Searches to the end.</summary>
    /// <param name="progress">Hears after each move how much is done, up to 1.</param>
    /// <param name="cancel">Ends the search in the middle.</param>
    public List<cgSimpleMove> makeMove(Action<float>? progress = null, CancellationToken cancel = default)
    {
        foreach (var done in Analyse(cancel))
            progress?.Invoke(done);
        return moves;
    }

    /// <summary>Searches one of the side's moves at each step, and tells how much is done.</summary>
    public IEnumerable<float> Analyse(CancellationToken cancel = default)
    {
        token = cancel;
        moves = board.findStrictLegalMoves(moveAsWhite);
        var past = board.FindRecentPositions();
        var (alpha, beta) = (int.MinValue, int.MaxValue);
        // There is nothing to think about with a single move.
        for (var i = 0; i < moves.Count && moves.Count > 1; i++)
        {
            var depth = moves[i].positionalVal > cgValueModifiers.AlphaBeta_Strong_Delineation ? searchDepthStrong : searchDepthWeak;
            moves[i].val = _alfaBeta(moves[i], depth, alpha, beta, !moveAsWhite);
            if (skill.BringsHome && moves[i].val > 0 == moveAsWhite && Math.Abs(moves[i].val) < Mate / 2 && !board.IsProgress(moves[i]))
                moves[i].val = Doubt(moves[i], past);
            // Of a move that is far behind the best only that is known.
            if (skill.SeesExchanges && moveAsWhite)
                alpha = Math.Max(alpha, moves[i].val - ExactWithin);
            else if (skill.SeesExchanges)
                beta = Math.Min(beta, moves[i].val + ExactWithin);
            yield return (i + 1f) / moves.Count;
        }

        moves = [.. moveAsWhite ? moves.OrderByDescending(move => move.val) : moves.OrderBy(move => move.val)];
        currentBoardValue = board.Evaluate();
        finished = true;
    }

    /// <summary>A weak player now and then overlooks what is best: the order of its moves is then left to chance.</summary>
    public static void Tessaro_RandomizeMoves(List<cgSimpleMove> moves, cgSkill skill, Random random)
    {
        if (skill.OverlooksOnceIn > 0 && random.Next(skill.OverlooksOnceIn) == 0)
            random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(moves));
    }

    /// <summary>
    /// What a lead is worth after a move without progress. Whoever is ahead would go round for ever otherwise: so a position that was
    /// there before counts as a draw, and the longer nothing happens, the less the lead counts.
    /// </summary>
    int Doubt(cgSimpleMove move, List<ulong> past)
    {
        board.move(move);
        var isKnown = past.Contains(board.Key());
        board.revert();
        var loss = Math.Max(0, past.Count - PatientMoves) * Impatience;
        return isKnown ? 0 : Math.Sign(move.val) * Math.Max(0, Math.Abs(move.val) - loss);
    }

    int _alfaBeta(cgSimpleMove move, int depth, int alpha, int beta, bool maximizing)
    {
        token.ThrowIfCancellationRequested();
        board.move(move);
        var value = depth > 0 ? Reply(depth, alpha, beta, maximizing) : skill.SeesExchanges ? Exchange(alpha, beta, maximizing) : Value();
        board.revert();
        return value;
    }

    int Reply(int depth, int alpha, int beta, bool maximizing)
    {
        var replies = board.findStrictLegalMoves(maximizing);
        return replies.Count > 0 ? Best(replies, depth - 1, maximizing ? int.MinValue : int.MaxValue, alpha, beta, maximizing)
            : !board.isChecked(maximizing) ? 0 : (maximizing ? -1 : 1) * (Mate - MateStep * (board.moves.Count - begun));
    }

    /// <summary>What is left when both sides go on with nothing but exchanges. Nobody has to take.</summary>
    int Exchange(int alpha, int beta, bool maximizing)
    {
        var value = Value() + (maximizing ? tempo : -tempo);
        return (maximizing ? value >= beta : value <= alpha) ? value
            : Best(board.findStrictLegalMoves(maximizing, onlyGains: true), 0, value, alpha, beta, maximizing);
    }

    int Value() => board.Evaluate() + (hasBareKing && skill.BringsHome ? board.Drive() : 0);

    /// <summary>What the best of some moves leads to.</summary>
    /// <param name="best">What the side has without them.</param>
    int Best(List<cgSimpleMove> replies, int depth, int best, int alpha, int beta, bool maximizing)
    {
        foreach (var reply in replies)
        {
            if (maximizing)
                alpha = Math.Max(alpha, best);
            else
                beta = Math.Min(beta, best);
            if (alpha >= beta)
                break;
            var value = _alfaBeta(reply, depth, alpha, beta, !maximizing);
            best = maximizing ? Math.Max(best, value) : Math.Min(best, value);
        }
        return best;
    }
}
