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

    int Bonus(bool white, int bishops, int rooks) =>
        (bishops > 1 ? cgValueModifiers.Value_BishopPairBonus : 0)
        + (rooks > 1 ? cgValueModifiers.Value_RookPairBonus : 0)
        + (longCastlingRights(white) ? cgValueModifiers.Value_CastlingLongRights : 0)
        + (shortCastlingRights(white) ? cgValueModifiers.Value_CastlingShortRights : 0)
        + ((white ? whiteHasCastled : blackHasCastled) ? cgValueModifiers.Value_Castle : 0);
}
