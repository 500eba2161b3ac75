namespace Parlour.G2048;

/// <summary>A board's places, and the cells of a picture that nobody moves.</summary>
/// <param name="size">The side of the square that it fills.</param>
/// <param name="numbers">By place, row by row from the lowest; 0 leaves one empty.</param>
public sealed class BoardPicture(GridManager2048 type, float size, int[]? numbers = null) : IDrawable
{
    /// <summary>From a board's own lengths to the stage, where it is 600 wide.</summary>
    const float Scale = 1.144f;

    public SKRect Bounds => new(0, 0, size, size);

    /// <summary>Where a cell lies on the board.</summary>
    public static SKRect Place(GridManager2048 type, int x, int y, float size = 600)
    {
        var scale = size / 600 * Scale;
        var (middle, side) = (size / 2, type.cellSize * scale);
        return SKRect.Create(middle + (x * type.distanceBetweenCells - type.firstCellPosition) * scale - side / 2,
            middle - (y * type.distanceBetweenCells - type.firstCellPosition) * scale - side / 2, side, side);
    }

    public void Draw(Painter painter)
    {
        var (board, theme) = (painter.Palette["2048"], ThemeManager.Get(StaticData2048.inst.themeChosen));
        for (var i = 0; i < type.length * type.length; i++)
        {
            var place = Place(type, i % type.length, i / type.length, size);
            if (numbers?[i] is > 0 and var number)
                CellLook.Draw(painter, place, number, type, theme);
            else
                CellLook.DrawSlot(painter, place, board);
        }
    }
}
