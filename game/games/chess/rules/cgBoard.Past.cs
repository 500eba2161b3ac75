namespace Parlour.Chess;

/// <summary>Why nobody wins a game.</summary>
public enum Draw { None, Stalemate, BareKings, Repetition, Standstill }

/// <summary>Whether a game still gets anywhere.</summary>
public sealed partial class cgBoard
{
    /// Chess ends by itself after so many moves of both sides without progress, or once a position has come up so often.
    const int MostIdleMoves = 150, MostTimesSeen = 5;

    /// <summary>What makes the position a draw: neither side can win any more, or neither seems to.</summary>
    public Draw FindDraw()
    {
        if (findStrictLegalMoves(whiteTurnToMove).Count == 0)
            return isChecked(whiteTurnToMove) ? Draw.None : Draw.Stalemate;
        if (IsDeadDraw)
            return Draw.BareKings;
        var past = FindRecentPositions();
        return past.Count(key => key == past[0]) >= MostTimesSeen ? Draw.Repetition
            : past.Count > MostIdleMoves ? Draw.Standstill : Draw.None;
    }

    /// <summary>The move changes the game for good: it takes a piece, or moves a pawn.</summary>
    public bool IsProgress(cgSimpleMove move) => Math.Abs(squares[move.from]) == Pawn || squares[move.to] != 0;

    /// <summary>
    /// The keys of the positions since the last progress, the present one first. None from before that can ever come back.
    /// </summary>
    public List<ulong> FindRecentPositions()
    {
        var (replay, keys) = (duplicate(), new List<ulong> { Key() });
        while (replay.moves is [.., var last])
        {
            replay.revert();
            if (IsPass(last) || replay.IsProgress(last))
                break;
            keys.Add(replay.Key());
        }
        return keys;
    }

    /// <summary>A number for all that the rest of the game depends on.</summary>
    public ulong Key()
    {
        const ulong prime = 0x9E3779B97F4A7C15;
        var canTakeInPassing = LastDoubleStep != null && findStrictLegalMoves(whiteTurnToMove).Exists(move => move is cgEnPassantMove);
        var key = (canTakeInPassing ? (ulong)_enPassantSquare : 0) * 32
            + (longCastlingRights(true) ? 1u : 0) + (shortCastlingRights(true) ? 2u : 0)
            + (longCastlingRights(false) ? 4u : 0) + (shortCastlingRights(false) ? 8u : 0) + (whiteTurnToMove ? 16u : 0);
        foreach (var piece in squares)
            key = ulong.RotateLeft((key ^ (ulong)(piece + 7)) * prime, 29);
        return key;
    }
}
