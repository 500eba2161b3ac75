namespace Parlour;

/// <summary>The rules of Blocks.</summary>
public sealed class BlockModelProxy(BlockModel model)
{
    BlockLevelData Level => model.levelData;

    /// <summary>The stage in which a hand shows every move.</summary>
    public bool IsGuideLevel => $"{model.mode}_{model.level}" == BlockDefine.GUIDE_LEVEL;

    /// <summary>All shapes are on the board.</summary>
    public bool IsGameFinish => model.dicPlacedShape.Count >= Level.lstShape.Count;

    public int GetMapIndex(int column, int line) => column + line * Level.mapWidth;

    public (int Column, int Line) GetColumnAndLine(int mapIndex) => (Level.Cells.Column(mapIndex), Level.Cells.Row(mapIndex));

    /// <summary>Whether a box of this size lies within the board.</summary>
    public bool IsShapeInRange(int shapeX, int shapeY, int shapeWidth, int shapeHeight) =>
        shapeX >= 0 && shapeY >= 0 && shapeX + shapeWidth <= Level.mapWidth && shapeY + shapeHeight <= Level.mapHeight;

    /// <summary>The shape lies where a hint has placed it.</summary>
    public bool IsTip(int shapeIndex) => model.lstTipPlacedShape.Contains(shapeIndex) && IsInPlace(shapeIndex);

    /// <summary>The shapes that hints have placed, and that the player has carried elsewhere since.</summary>
    public List<int> TipsAway => model.lstTipPlacedShape.FindAll(shapeIndex => !IsInPlace(shapeIndex));

    /// <summary>
    /// The player's shapes that bar the goal: since a board has a single solution, all that lie elsewhere. Those that hints have placed
    /// aren't among them.
    /// </summary>
    public int[] FindWrong() =>
        [.. model.dicPlacedShape.Keys.Except(model.lstTipPlacedShape).Where(shapeIndex => !IsInPlace(shapeIndex))];

    public bool IsInPlace(int shapeIndex) =>
        model.dicPlacedShape.TryGetValue(shapeIndex, out var at) && at == Level.lstShape[shapeIndex].tipPos;

    /// <summary>
    /// Whether the board has room for a shape here: open cells on which no other shape lies. In the guided stage each shape has only its
    /// own place, so that nobody goes astray there.
    /// </summary>
    public bool CanPlaceShape(int placeColumn, int placeLine, int shapeIndex)
    {
        var shape = Level.lstShape[shapeIndex];
        if (!IsShapeInRange(placeColumn, placeLine, shape.width, shape.height))
            return false;
        var position = GetMapIndex(placeColumn, placeLine);
        if (IsGuideLevel)
            return position == shape.tipPos;
        return shape.CellsAt(Level.Cells, position).All(cell => Level.lstMapGrid[cell] == BlockMapGridState.CAN_PLACE)
            && !model.dicPlacedShape.Any(placed =>
                placed.Key != shapeIndex && IsShapeOverlap(shapeIndex, position, placed.Key, placed.Value));
    }

    /// <summary>Whether two shapes share a cell when they lie at these places.</summary>
    public bool IsShapeOverlap(int shapeIndex1, int mapGridIndex1, int shapeIndex2, int mapGridIndex2) =>
        Level.lstShape[shapeIndex1].CellsAt(Level.Cells, mapGridIndex1)
            .Intersect(Level.lstShape[shapeIndex2].CellsAt(Level.Cells, mapGridIndex2)).Any();

    /// <summary>
    /// The free place for a shape that is nearest to a place, at most two cells away along each side. Of two equally near ones it is
    /// the one further left, then further up.
    /// </summary>
    public (int Column, int Line)? GetNearestCanPlacePos(int column, int line, int shapeIndex)
    {
        const int reach = 2;
        (int Column, int Line)? nearest = null;
        var best = int.MaxValue;

        for (var c = Math.Max(0, column - reach); c <= Math.Min(Level.mapWidth - 1, column + reach); c++)
            for (var l = Math.Max(0, line - reach); l <= Math.Min(Level.mapHeight - 1, line + reach); l++)
            {
                var distance = (column - c) * (column - c) + (line - l) * (line - l);
                if (distance < best && CanPlaceShape(c, l, shapeIndex))
                    (nearest, best) = ((c, l), distance);
            }
        return nearest;
    }
}
