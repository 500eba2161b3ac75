namespace Parlour.Chess;

/// <summary>Where a side's king and rooks stood at set-up, and where castling leads them.</summary>
sealed record cgCastling(int King, cgCastling.Way[] Rooks)
{
    /// <param name="From">The rook's square at set-up.</param>
    /// <param name="KingTo">Half the way to the rook, rounded up.</param>
    /// <param name="RookTo">The square next to the king's new one, on the side that he comes from.</param>
    public sealed record Way(int From, int KingTo, int RookTo)
    {
        /// <summary>+1 when the rook stands on a later square than the king, else -1.</summary>
        public int Step => KingTo - RookTo;
    }

    /// <summary>Of more than two rooks the first two count: the left one and the right one.</summary>
    public static cgCastling Find(cgBoard board, bool white)
    {
        var side = white ? 1 : -1;
        var king = Array.IndexOf(board.squares, (sbyte)(cgBoard.King * side));
        var rooks = Enumerable.Range(0, board.squares.Length).Where(at => board.squares[at] == cgBoard.Rook * side).Take(2);
        return new(king, king < 0 ? [] : [.. rooks.Select(Towards)]);

        Way Towards(int rook)
        {
            var between = Math.Abs(rook - king) - 1;
            var (step, steps) = (Math.Sign(rook - king), (between + 2) / 2);
            return new(rook, king + step * steps, king + step * (steps - 1));
        }
    }
}
