namespace Parlour;

/// <summary>
/// How waiting pieces lie in their tray: each in a well as wide as it needs, up to nine in a row, more in two. All have one scale, so
/// that the larger piece looks larger.
/// </summary>
public sealed class WaitingTray
{
    public const float Width = 600;
    const int MostInRow = 9;
    const float Edge = 10, Gap = 6, Rim = 6, WidestRim = 18, LowWell = 80;

    /// <param name="pieces">The sizes of the pieces as they lie on the board.</param>
    /// <param name="mostScale">The scale in which they wait, unless there are too many or too large ones.</param>
    /// <param name="wellHeight">How high the wells of a single row are.</param>
    public WaitingTray(SKSize[] pieces, float mostScale, float wellHeight)
    {
        var inRow = pieces.Length > MostInRow ? (pieces.Length + 1) / 2 : pieces.Length;
        var rows = pieces.Chunk(inRow).ToArray();
        var height = rows.Length > 1 ? LowWell : wellHeight;
        Height = Edge * 2 + height * rows.Length + Gap * (rows.Length - 1);
        Scale = Math.Min(mostScale, Math.Min((height - Rim * 2) / pieces.Max(piece => piece.Height),
            rows.Min(row => Room(row.Length) / row.Sum(piece => piece.Width))));
        Wells = [.. rows.SelectMany((row, i) => Lay(row, Edge + i * (height + Gap), height))];
    }

    public float Height { get; }
    public float Scale { get; }

    /// <summary>The wells, in the order of the pieces.</summary>
    public SKRect[] Wells { get; }

    /// <summary>The width that so many wells leave for the pieces themselves.</summary>
    static float Room(int pieces) => Width - Edge * 2 - Gap * (pieces - 1) - Rim * 2 * pieces;

    IEnumerable<SKRect> Lay(SKSize[] row, float top, float height)
    {
        var pieces = row.Sum(piece => piece.Width) * Scale;
        var rim = Math.Min(WidestRim, Rim + (Room(row.Length) - pieces) / row.Length / 2);
        var left = (Width - pieces - rim * 2 * row.Length - Gap * (row.Length - 1)) / 2;
        foreach (var piece in row)
        {
            var well = SKRect.Create(left, top, piece.Width * Scale + rim * 2, height);
            yield return well;
            left = well.Right + Gap;
        }
    }
}
