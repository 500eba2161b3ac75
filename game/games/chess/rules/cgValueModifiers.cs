namespace Parlour.Chess;

/// <summary>
/// What pieces are worth, and what they gain by standing well. Both sides read the same entry for a square, seen from white's
/// side with the last row on top.
/// </summary>
public sealed class cgValueModifiers
{
    public const int Value_Pawn = 1000, Value_Knight = 3000, Value_Bishop = 3150, Value_Rook = 5000, Value_Queen = 9000,
        Value_King = 50000, Value_BishopPairBonus = 200, Value_RookPairBonus = 200, Value_CastlingShortRights = 22,
        Value_CastlingLongRights = 15, Value_Castle = 85, Value_BareKingOffCentre = 20, Value_KingsApart = 30;

    /// <summary>How early the search looks at a move of that kind.</summary>
    public const int AlphaBeta_Weight_Capture = 127, AlphaBeta_Weight_Castle = 30;

    /// <summary>Moves that look better than this are searched to the strong depth.</summary>
    public const int AlphaBeta_Strong_Delineation = 20;

    /// <summary>From pawns to queens. Kings stand equally well everywhere.</summary>
    static readonly cgValueModifiers Classic = new([.. Resources.Text("cfg/chessPositions")!.Split('\n')
        .Where(line => !line.StartsWith("//")).SelectMany(line => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        .Select(int.Parse).Chunk(64)]);

    /// What squares are worth, by the piece's code.
    readonly int[][] tables;

    /// Material with what the square adds, by the piece's code and the square. Of a queen's square only moves take notice.
    readonly int[][] worth;

    cgValueModifiers(params int[][] positions)
    {
        var none = new int[positions[0].Length];
        tables = [none, .. positions, none];
        int[] material = [0, Value_Pawn, Value_Rook, Value_Knight, Value_Bishop, Value_Queen, Value_King];
        worth = [.. material.Select((value, type) => (type == cgBoard.Queen ? none : tables[type]).Select(at => value + at).ToArray())];
    }

    /// <summary>The tables are made for the classic board; on others only material counts.</summary>
    public static cgValueModifiers For(int width, int height)
    {
        if ((width, height) == (8, 8))
            return Classic;
        var none = new int[width * height];
        return new(none, none, none, none, none);
    }

    /// <summary>How well a piece stands on a square.</summary>
    public int Of(int type, int square) => tables[Math.Abs(type)][square];

    /// <summary>What a piece is worth there: material and standing.</summary>
    public int Worth(int type, int square) => worth[type][square];
}
