/*
 * Renders moves and positions as strings by reading the piece codes straight from the board as it
 * stands.
 */
namespace Parlour.Chess;

/// <summary>Boards and moves as text, to look at while developing.</summary>
public sealed partial class cgBoard
{
    public string moveToString(cgSimpleMove move)
    {
        if (move.from >= squares.Length)
            return "invalid move";
        if (move is cgCastlingMove castling)
            return $"(castling) {move.from}({squares[move.from]}) -> {move.to} ({squares[move.to]})  "
                + $"{castling.secondFrom}({squares[castling.secondFrom]}) -> {castling.secondTo}({squares[castling.secondTo]})";
        // Has to be called before the move is played: afterwards the from square is empty. The
        // last part appears only when a piece stands on the target.
        return $"({squares[move.from]}) {move.from}->{move.to}" + (squares[move.to] == 0 ? "" : $"({squares[move.to]})");
    }

    public string boardToString() => string.Concat(squares) + State();

    /// <summary>
    /// Each row is one line, black's side first; padding to two characters lines up negative codes
    /// with positive ones.
    /// </summary>
    public string boardToNeatString() =>
        string.Concat(squares.Chunk(boardWidth).Select(row => string.Concat(row.Select(piece => $" [{piece,2}] ")) + "\n")) + State();

    /// <summary>What the position depends on beside the pieces.</summary>
    string State() => $"{_enPassantSquare}{shortCastlingRights(true)}{longCastlingRights(true)}{shortCastlingRights(false)}"
        + longCastlingRights(false);
}
