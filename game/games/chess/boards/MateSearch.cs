namespace Parlour.Chess;

/// <summary>Proves mates by trying everything. White is always the one that mates, and the one to move.</summary>
/// <param name="board">The position.</param>
/// <param name="most">After so many positions it gives up. A mate that it finds is one all the same, but there may be more.</param>
/// <param name="cancel">Ends the search in the middle.</param>
public sealed class MateSearch(cgBoard board, int most = int.MaxValue, CancellationToken cancel = default)
{
    /// A hint looks no further. That proves every board that is made as it should be, and takes a second at the most.
    const int MostForHint = 40_000, LongestHint = 8;

    /// What is known of a position: white mates within the first number of moves, and doesn't within the second.
    readonly Dictionary<ulong, (sbyte Within, sbyte NotWithin)> known = [];

    public bool HasGivenUp => known.Count >= most;

    /// <summary>The next move on the quickest way to mate, wherever the player has got to; null when there is none within reach.</summary>
    public static cgSimpleMove? FindHint(cgBoard board, CancellationToken cancel = default) =>
        new MateSearch(board, MostForHint, cancel).FindQuickest(LongestHint);

    /// <summary>The move with which white mates soonest; null when no mate within so many moves was found.</summary>
    public cgSimpleMove? FindQuickest(int within)
    {
        var moves = board.findStrictLegalMoves(true);
        for (var soon = 1; soon <= within && !HasGivenUp; soon++)
            if (moves.Find(move => Mates(move, soon)) is { } found)
                return found;
        return null;
    }

    /// <summary>White can force mate within so many moves.</summary>
    public bool Mates(int within)
    {
        cancel.ThrowIfCancellationRequested();
        if (within == 0 || HasGivenUp)
            return false;
        var key = board.Key();
        var (yes, no) = known.GetValueOrDefault(key, (sbyte.MaxValue, (sbyte)0));
        if (within >= yes || within <= no)
            return within >= yes;

        var mates = within > 1 && Mates(within - 1) || board.findStrictLegalMoves(true).Exists(move => Mates(move, within));
        (yes, no) = known.GetValueOrDefault(key, (sbyte.MaxValue, (sbyte)0));
        known[key] = mates ? ((sbyte)Math.Min(yes, within), no) : (yes, (sbyte)within);
        return mates;
    }

    /// <summary>This move mates, or leads there within so many moves, itself included.</summary>
    public bool Mates(cgSimpleMove move, int within)
    {
        board.move(move);
        // Only a check can be mate, so at the end nothing else is looked at.
        var mates = within > 1 || board.isChecked(false);
        if (mates)
        {
            var replies = board.findStrictLegalMoves(false);
            mates = replies.Count == 0 ? within == 1 || board.isChecked(false)
                : within > 1 && replies.TrueForAll(reply => Answered(reply, within - 1));
        }
        board.revert();
        return mates;
    }

    /// <summary>How often white mates in time by moves at random, while black always answers what makes that least likely.</summary>
    public double Chance(int within)
    {
        if (!Mates(within))
            return 0;
        var moves = board.findStrictLegalMoves(true);
        return moves.Where(move => Mates(move, within)).Sum(move => Chance(move, within)) / moves.Count;
    }

    double Chance(cgSimpleMove move, int within)
    {
        board.move(move);
        var chance = 1.0;
        foreach (var reply in board.findStrictLegalMoves(false))
        {
            board.move(reply);
            chance = Math.Min(chance, Chance(within - 1));
            board.revert();
        }
        board.revert();
        return chance;
    }

    bool Answered(cgSimpleMove reply, int within)
    {
        board.move(reply);
        var mates = Mates(within);
        board.revert();
        return mates;
    }
}
