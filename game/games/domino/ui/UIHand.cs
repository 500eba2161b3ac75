namespace Parlour.UI.Domino;

/// <summary>Tiles beside each other. The row shrinks when it is too long.</summary>
public partial class UIHand
{
    const float LiftTime = 0.16f;

    /// <summary>Gives each tile its place, to which those that were here already glide.</summary>
    /// <param name="tiles">From left to right.</param>
    /// <param name="gap">The space between two.</param>
    /// <param name="isLifted">Tells which of them stand higher.</param>
    public void Arrange(IReadOnlyList<UITile> tiles, float gap, Func<UITile, bool>? isLifted = null)
    {
        const float lift = 24;
        var (width, height) = (Height / 2, Height);
        var length = tiles.Count * (width + gap) - gap;
        // Before the row changes its size.
        var seen = tiles.Select(tile => tile.Parent == null ? (SKRect?)null : tile.ShownArea).ToArray();
        (PivotX, PivotY) = (0.5f, 0.5f);
        SetScale(Math.Min(1, Width / length));

        foreach (var (i, tile) in tiles.Index())
        {
            if (tile.Parent != this)
                AddChild(tile);
            tile.Resize(width, height);
            var (x, y) = ((Width - length) / 2 + i * (width + gap), isLifted?.Invoke(tile) == true ? -lift : 0);
            if (tile.X == x && tile.Y == y)
                continue;
            tile.MoveTo(x, y);
            if (seen[i] is { } area)
                tile.GlideFrom(area, LiftTime);
        }
    }
}
