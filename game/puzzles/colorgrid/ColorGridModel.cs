using Parlour.ColorGrid;

namespace Parlour;

/// <summary>
/// A board in play: each colour has a snake that grows from its start cell to its full length. Here are the rules that Color Fill
/// and Fill One Line share.
/// </summary>
public abstract class ColorGridModel
{
    public LevelData levelData { get; private set; } = new();
    /// <summary>The cells by index; one without a colour is empty.</summary>
    public List<PointStruct> lstGridPoint { get; private set; } = [];
    /// <summary>The player's snake of each colour, from its start cell on.</summary>
    public Dictionary<ColorType, List<PointStruct>> lstColorPoint { get; private set; } = [];
    public List<PointStruct> lstGridPointTip { get; private set; } = [];
    public Dictionary<ColorType, List<PointStruct>> lstColorPointTip { get; private set; } = [];
    /// <summary>The colours in the order of the hints.</summary>
    public List<ColorType> lstTipOrder { get; protected set; } = [];

    public virtual void SetLevelData(LevelData data)
    {
        levelData = data;
        (lstGridPointTip, lstColorPointTip, lstColorPoint) = ([], [], []);
        ColorFillLoadTool.CreatePointList(data, lstGridPointTip, lstColorPointTip);
        lstGridPoint = lstGridPointTip.ConvertAll(p => new PointStruct { idx = p.idx, row = p.row, col = p.col });
        lstTipOrder = [.. lstColorPointTip.Keys.Where(c => c != ColorType.NONE)];
        SetStartPoint();
    }

    /// <summary>Puts every snake back to its start cell.</summary>
    public void SetStartPoint()
    {
        foreach (var cell in lstGridPoint)
            Empty(cell);
        foreach (var (color, way) in lstColorPointTip)
        {
            var start = lstGridPoint[way[0].idx];
            start.colorType = color;
            lstColorPoint[color] = [start];
        }
    }

    /// <summary>The cells of every snake, from its start cell on.</summary>
    public IEnumerable<(ColorType Color, int Cell)> Filled =>
        lstColorPoint.SelectMany(snake => snake.Value.Select(cell => (snake.Key, cell.idx)));

    /// <summary>Draws all snakes anew.</summary>
    /// <param name="cells">Those of each snake in their order.</param>
    public void Fill(IEnumerable<(ColorType Color, int Cell)> cells)
    {
        SetStartPoint();
        foreach (var (color, cell) in cells)
            if (lstColorPoint[color] is var snake && cell != snake[0].idx)
                Append(snake[^1], cell);
    }

    public bool IsHole(int idx) => lstGridPointTip[idx].colorType == ColorType.NONE;
    public int GetColorInitLength(ColorType color) => lstColorPointTip[color].Count;
    public int GetColorRemainLength(ColorType color) => GetColorInitLength(color) - lstColorPoint[color].Count;
    public bool IsColorComplete(ColorType color) => GetColorRemainLength(color) == 0;

    /// <summary>Every snake lies as in the solution, as far as it goes.</summary>
    public bool FollowsSolution => lstColorPoint.All(snake =>
        snake.Value.Select(cell => cell.idx).SequenceEqual(lstColorPointTip[snake.Key].Take(snake.Value.Count).Select(cell => cell.idx)));

    public bool IsCompleteLevel() => lstColorPointTip.Keys.All(IsColorComplete);

    /// <summary>Every key cell is filled, by whatever snake.</summary>
    public bool IsOpenLock() => levelData.lstKeys?.TrueForAll(key => lstGridPoint[key].colorType != ColorType.NONE) ?? true;

    public static ShapeType GetShapeType(PointStruct cell, List<PointStruct>? snake)
    {
        if (snake is not { Count: > 1 })
            return ShapeType.INIT;
        if (cell == snake[0])
            return ShapeType.START;
        if (cell.nextPoint == null)
            return ShapeType.END;
        if (cell.lastPoint == null)
            return ShapeType.INIT;
        return cell.lastPoint.row == cell.nextPoint.row || cell.lastPoint.col == cell.nextPoint.col ? ShapeType.LINE : ShapeType.CORNER;
    }

    /// <summary>A snake that ends at this cell may go on into that one, wherever it lies.</summary>
    public virtual bool CanFill(PointStruct end, int idx) =>
        idx >= 0 && idx < lstGridPoint.Count && !IsHole(idx) && lstGridPoint[idx].colorType == ColorType.NONE
            && GetColorRemainLength(end.colorType) > 0;

    /// <summary>
    /// Lets the snake grow by one cell towards a target next to its end. A diagonal one is reached through the cell between that
    /// the finger is nearer to.
    /// </summary>
    /// <returns>The new end, or null when there is no way.</returns>
    public PointStruct? Extend(PointStruct end, PointStruct target, float pointerX, float pointerY)
    {
        var (dx, dy) = (target.col - end.col, target.row - end.row);
        if (dx == 0 || dy == 0)
            return Append(end, target.idx);
        var (across, down) = (end.idx + dx, end.idx + dy * levelData.maxCol);
        var (first, second) = Math.Abs(pointerX) >= Math.Abs(pointerY) ? (across, down) : (down, across);
        return CanFill(end, first) ? Append(end, first) : CanFill(end, second) ? Append(end, second) : null;
    }

    public PointStruct Append(PointStruct end, int idx)
    {
        var cell = lstGridPoint[idx];
        (cell.colorType, cell.lastPoint, end.nextPoint) = (end.colorType, end, cell);
        lstColorPoint[end.colorType].Add(cell);
        return cell;
    }

    /// <summary>Cuts a snake back to one of its cells, which becomes its end. Answers whether anything went.</summary>
    public bool CutTo(PointStruct cell)
    {
        var wasOpen = IsOpenLock();
        if (!Shorten(cell))
            return false;
        if (wasOpen && !IsOpenLock())
            ClearAllLockGird();
        return true;
    }

    /// <summary>Cuts a snake back, and leaves what lies on locks even if that empties a key.</summary>
    protected bool Shorten(PointStruct cell)
    {
        var snake = lstColorPoint[cell.colorType];
        var keep = snake.IndexOf(cell) + 1;
        if (snake.Count == keep)
            return false;
        snake[keep..].ForEach(Empty);
        snake.RemoveRange(keep, snake.Count - keep);
        cell.nextPoint = null;
        return true;
    }

    /// <summary>
    /// An emptied key closes the locks: every snake that lies on one loses it and all that follows. Only a start cell stays.
    /// </summary>
    void ClearAllLockGird()
    {
        foreach (var cell in (levelData.lstLocks ?? []).Select(idx => lstGridPoint[idx]))
            if (cell.colorType != ColorType.NONE)
                CutTo(cell.lastPoint ?? cell);
    }

    static void Empty(PointStruct cell)
    {
        cell.colorType = ColorType.NONE;
        cell.lastPoint = null;
        cell.nextPoint = null;
        cell.shapeType = ShapeType.INIT;
    }
}
