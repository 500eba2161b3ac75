using System.Text.Json.Serialization;

namespace Parlour;

public enum BlockLevelType { Rect, Hexes }

public enum BlockMapGridState { CANT_PLACE, CAN_PLACE }

/// <summary>One stage of Blocks as its file holds it. Cells are numbered line by line from the upper left.</summary>
public sealed class BlockLevelData
{
    /// The waiting area has so many places.
    const int MostShapes = 18;

    public BlockLevelType levelType;
    public int mapWidth, mapHeight;
    public List<BlockMapGridState> lstMapGrid = [];
    public List<BlockShapeData> lstShape = [];

    [JsonIgnore]
    public Cells Cells => new(mapWidth, mapHeight);

    /// <summary>What makes the level unplayable, or null. The rules rely on everything that this tests.</summary>
    public string? FindFault()
    {
        if (levelType != BlockLevelType.Rect)
            return "only boards of square cells can be played";
        if (lstMapGrid == null || lstShape == null || lstShape.Exists(shape => shape?.lstGrid == null))
            return "a list is missing";
        if (mapWidth < 1 || mapHeight < 1 || lstMapGrid.Count != (long)mapWidth * mapHeight)
            return $"{lstMapGrid.Count} cells don't fill a board of {mapWidth} by {mapHeight}";
        if (lstShape.Count is 0 or > MostShapes)
            return $"{lstShape.Count} shapes can't be shown";
        var wrong = lstShape.FindIndex(shape => !IsSound(shape));
        return wrong < 0 ? null : $"shape {wrong} doesn't fit where it is to go";
    }

    bool IsSound(BlockShapeData shape)
    {
        if (shape.width < 1 || shape.height < 1 || shape.lstGrid.Count != (long)shape.width * shape.height || !shape.lstGrid.Contains(1))
            return false;
        var (column, line) = (Cells.Column(shape.tipPos), Cells.Row(shape.tipPos));
        return shape.tipPos >= 0 && column + shape.width <= mapWidth && line + shape.height <= mapHeight
            && shape.CellsAt(Cells, shape.tipPos).All(cell => lstMapGrid[cell] == BlockMapGridState.CAN_PLACE);
    }
}

/// <summary>A shape in its box.</summary>
public sealed class BlockShapeData
{
    public int width, height;
    /// <summary>The cells of the box, line by line: 1 belongs to the shape, 0 doesn't.</summary>
    public List<int> lstGrid = [];
    /// <summary>The board's cell on which the upper left corner of the box lies in the solution.</summary>
    public int tipPos;

    /// <summary>The places of the shape's own cells within its box.</summary>
    [JsonIgnore]
    public IEnumerable<(int Column, int Line)> Grids =>
        Enumerable.Range(0, lstGrid.Count).Where(k => lstGrid[k] != 0).Select(k => (k % width, k / width));

    /// <summary>The cells that the shape covers when the upper left corner of its box lies on this one.</summary>
    public IEnumerable<int> CellsAt(Cells map, int position) => Grids.Select(at => position + at.Column + at.Line * map.Columns);
}
