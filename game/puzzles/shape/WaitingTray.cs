namespace Parlour;

/// <summary>How waiting pieces lie in their tray, each in a well of its own: up to nine in a row, more in two.</summary>
public sealed class WaitingTray
{
    /// <summary>The layout of boards whose tray always has the same wells, however many pieces there are.</summary>
    public const string ShapesPage = "Shapes";

    public const float Width = 600;
    const int WellsForShapes = 7, MostInRow = 9;
    const float Edge = 10, Gap = 6, WidestWell = 112;

    /// <param name="page">A number of pieces, or <see cref="ShapesPage"/>.</param>
    /// <param name="wellHeight">How high each well is.</param>
    public WaitingTray(string page, float wellHeight)
    {
        var count = page == ShapesPage ? WellsForShapes : int.Parse(page);
        var (rows, inRow) = count > MostInRow ? (2, (count + 1) / 2) : (1, count);
        var width = Math.Min(WidestWell, (Width - Edge * 2 - Gap * (inRow - 1)) / inRow);
        var left = (Width - width * inRow - Gap * (inRow - 1)) / 2;
        Height = Edge * 2 + wellHeight * rows + Gap * (rows - 1);
        Wells = [.. Enumerable.Range(0, count).Select(i =>
            SKRect.Create(left + i % inRow * (width + Gap), Edge + i / inRow * (wellHeight + Gap), width, wellHeight))];
    }

    public float Height { get; }
    public SKRect[] Wells { get; }

    /// <summary>Whether pieces of these sizes keep clear of each other.</summary>
    public bool HasRoomFor(IEnumerable<SKSize> pieces)
    {
        var places = pieces.Zip(Wells, (size, well) =>
            SKRect.Create(well.MidX - size.Width / 2, well.MidY - size.Height / 2, size.Width, size.Height)).ToList();
        return !places.Index().Any(a => places.Take(a.Index).Any(b => b.IntersectsWith(a.Item)));
    }
}
