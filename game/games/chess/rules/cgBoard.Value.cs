namespace Parlour.Chess;

/// <summary>What a position is worth at a glance.</summary>
public sealed partial class cgBoard
{
    /// <summary>Material, standing, pairs and castling: the more, the better for white.</summary>
    public int Evaluate()
    {
        var value = 0;
        Span<int> bishops = [0, 0], rooks = [0, 0];
        for (var square = 0; square < squares.Length; square++)
        {
            if (squares[square] is not 0 and var piece)
            {
                var (type, isWhite) = (Math.Abs(piece), piece > 0);
                value += isWhite ? values.Worth(type, square) : -values.Worth(type, square);
                if (type == Bishop)
                    bishops[isWhite ? 1 : 0]++;
                else if (type == Rook)
                    rooks[isWhite ? 1 : 0]++;
            }
        }

        return value + Bonus(true, bishops[1], rooks[1]) - Bonus(false, bishops[0], rooks[0]);
    }

    /// <summary>One side has nothing left but its king.</summary>
    public bool HasBareKing => IsBare(true) != IsBare(false);

    /// <summary>
    /// What the kings' places are worth once one of them is bare. He is mated at the edge, with the other one before him. So these two
    /// things lead there, where the mate itself is still too far away to be seen.
    /// </summary>
    public int Drive()
    {
        var (white, black) = (Array.IndexOf(squares, King), Array.IndexOf(squares, (sbyte)-King));
        var (cells, isWhiteBare) = (new Cells(boardWidth, boardHeight), IsBare(true));
        var bare = isWhiteBare ? white : black;
        var value = cgValueModifiers.Value_BareKingOffCentre * cells.Distance(bare, squares.Length - 1 - bare)
            - cgValueModifiers.Value_KingsApart * cells.Distance(white, black);
        return isWhiteBare ? -value : value;
    }

    bool IsBare(bool white) => !Array.Exists(squares, piece => piece != 0 && piece > 0 == white && Math.Abs(piece) != King);

    int Bonus(bool white, int bishops, int rooks) =>
        (bishops > 1 ? cgValueModifiers.Value_BishopPairBonus : 0)
        + (rooks > 1 ? cgValueModifiers.Value_RookPairBonus : 0)
        + ((white ? whiteHasCastled || whiteHadNoRooks : blackHasCastled || blackHadNoRooks) ? cgValueModifiers.Value_Castle
            : (IsUnmoved(white, 0) ? cgValueModifiers.Value_CastlingLongRights : 0)
            + (IsUnmoved(white, 1) ? cgValueModifiers.Value_CastlingShortRights : 0));

    /// <summary>
    /// Neither the king nor that rook has moved by itself. Taking the rook doesn't change that, so it wins the rook's own worth and
    /// nothing more.
    /// </summary>
    bool IsUnmoved(bool white, int rook) => Castling(white) is var side && rook < side.Rooks.Length && touched[side.King] == 0
        && leftByRook[LeftAt(white, side.Rooks[rook].From)] == 0;
}
