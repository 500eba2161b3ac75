using System.Collections.Concurrent;

namespace Parlour.Chess;

/// <summary>How the pieces stand at the start on boards of any size.</summary>
public static class cgCustomBoardSettings
{
    static readonly sbyte[] BackRow = [2, 3, 4, 5, 6, 4, 3, 2];

    static readonly ConcurrentDictionary<(int Width, int Height), sbyte[]> PiecePlacements = [];

    /// <summary>The pieces for a new board, which may move them.</summary>
    public static sbyte[] GetPiecePlacements(int width, int height) =>
        [.. PiecePlacements.GetOrAdd((width, height), size => _GeneratePlacements(size.Width, size.Height))];

    /// <summary>Gives boards of a size a start of their own, unless they have one already.</summary>
    public static void AddPiecePlacement(int width, int height, sbyte[] placements) =>
        PiecePlacements.TryAdd((width, height), [.. placements]);

    /// <summary>Narrow boards take the first pieces of the row, wide ones have all eight near the middle.</summary>
    static sbyte[] _GeneratePlacements(int width, int height)
    {
        var skipped = Math.Max(0, (int)Math.Round((width - 8) / 2.0));
        var pieces = new sbyte[width * height];
        for (var column = skipped; column < Math.Min(width, skipped + BackRow.Length); column++)
        {
            // On a board of less than four rows black takes what both sides need.
            pieces[(height - 2) * width + column] = cgBoard.Pawn;
            pieces[(height - 1) * width + column] = BackRow[column - skipped];
            pieces[column] = (sbyte)-BackRow[column - skipped];
            pieces[width + column] = -cgBoard.Pawn;
        }
        return pieces;
    }
}
