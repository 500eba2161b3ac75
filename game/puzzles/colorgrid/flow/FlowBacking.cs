/*
 * Paints all its cells in one colour, as a single drawable that spans them.
 */
namespace Parlour;

/// <summary>The empty cells of a board.</summary>
sealed class FlowBacking(SKRect[] cells, bool isHexes) : IDrawable
{
    /// <summary>
    /// Needs at least one cell, since Aggregate without a seed throws on none.
    /// </summary>
    public SKRect Bounds { get; } = cells.Aggregate(SKRect.Union);

    public void Draw(Painter painter)
    {
        foreach (var cell in cells)
            FlowCell.Draw(painter, cell, isHexes, "@cell");
    }
}
