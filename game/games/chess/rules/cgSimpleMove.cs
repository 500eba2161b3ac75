namespace Parlour.Chess;

/// <summary>
/// A move as the board plays it and takes it back. A side that can't move passes: then both squares lie outside the board.
/// </summary>
public class cgSimpleMove(int from, int to, int posVal)
{
    public readonly int from = from, to = to;

    /// <summary>How promising the move looks before anything is searched. The search takes the largest first.</summary>
    public readonly int positionalVal = posVal;

    /// <summary>The piece that the move has taken, known once it is played.</summary>
    public sbyte capturedType;

    /// <summary>What the search thinks of the move: the more, the better for white.</summary>
    public int val;

    /// <summary>The move has made a queen of a pawn.</summary>
    public bool queened;

    public cgSimpleMove duplicate() => (cgSimpleMove)MemberwiseClone();
}

/// <summary>The king's move, with that of the rook which goes along.</summary>
public sealed class cgCastlingMove(int from, int to, int posVal, int secondFrom, int secondTo) : cgSimpleMove(from, to, posVal)
{
    public readonly int secondFrom = secondFrom, secondTo = secondTo;

    /// <summary>Towards the first column: on the classic board the queen's side.</summary>
    public bool IsLong => secondFrom < from;
}

/// <summary>A pawn takes another one that has just passed it by.</summary>
public sealed class cgEnPassantMove(int from, int to, int posVal, int attackingSquare) : cgSimpleMove(from, to, posVal)
{
    /// <summary>Where the taken pawn stands.</summary>
    public readonly int attackingSquare = attackingSquare;
}
