namespace Parlour;

public static class FillOneLineDefine
{
    /// <summary>The edge of a cell.</summary>
    public const float ColorFillSize = 106;
    /// <summary>Cells that a hint shows beyond what is there already.</summary>
    public const int ONCE_TIP_GRID_COUNT = 5;
    /// <summary>Stages in which a hand traces the line.</summary>
    public static readonly string[] GUIDE_LEVEL_LIST = ["13_1_1"];
}

/// <summary>A board of Fill One Line in play, with all its rules.</summary>
public sealed class FillOneLineModel
{
    public static FillOneLineModel inst => App.One<FillOneLineModel>();

    public LevelData levelData { get; private set; } = new();
    /// <summary>The cells by index; one without a colour is empty.</summary>
    public List<PointStruct> lstGridPoint { get; private set; } = [];
    /// <summary>The player's snake of each colour, from its start cell on.</summary>
    public Dictionary<ColorType, List<PointStruct>> lstColorPoint { get; private set; } = [];
    public List<PointStruct> lstGridPointTip { get; private set; } = [];
    public Dictionary<ColorType, List<PointStruct>> lstColorPointTip { get; private set; } = [];
    /// <summary>The colours in the order of the hints.</summary>
    public List<ColorType> lstTipOrder { get; private set; } = [];
    /// <summary>How far hints have shown the solution; a reset doesn't forget it.</summary>
    public int tipGridCount { get; private set; }
    /// <summary>Every key cell is filled.</summary>
    public bool isOpenLock { get; private set; }

    public void SetLevelData(LevelData data)
    {
        levelData = data;
        (lstGridPointTip, lstColorPointTip, lstColorPoint, tipGridCount, isOpenLock) = ([], [], [], 0, false);
        ColorFillLoadTool.CreatePointList(data, lstGridPointTip, lstColorPointTip);
        lstGridPoint = lstGridPointTip.ConvertAll(p => new PointStruct { idx = p.idx, row = p.row, col = p.col });
        lstTipOrder = [.. lstColorPointTip.Keys.Where(c => c != ColorType.NONE)];
        SetStartPoint();
    }

    /// <summary>Puts every snake back to its start cell.</summary>
    public void SetStartPoint()
    {
        foreach (var cell in lstGridPoint)
            (cell.colorType, cell.lastPoint, cell.nextPoint, cell.shapeType) = (ColorType.NONE, null, null, ShapeType.INIT);
        foreach (var (color, way) in lstColorPointTip)
        {
            var start = lstGridPoint[way[0].idx];
            start.colorType = color;
            lstColorPoint[color] = [start];
        }
    }

    public bool IsHole(int idx) => lstGridPointTip[idx].colorType == ColorType.NONE;
    public int GetColorInitLength(ColorType color) => lstColorPointTip[color].Count;
    public int GetColorRemainLength(ColorType color) => GetColorInitLength(color) - lstColorPoint[color].Count;
    public bool IsColorComplete(ColorType color) => GetColorRemainLength(color) == 0;
    public bool IsCompleteLevel() => lstColorPointTip.Keys.All(IsColorComplete);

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
    public bool CanFill(PointStruct end, int idx)
    {
        if (idx < 0 || idx >= lstGridPoint.Count || IsHole(idx) || lstGridPoint[idx].colorType != ColorType.NONE || GetColorRemainLength(end.colorType) <= 0)
            return false;
        isOpenLock = levelData.lstKeys?.TrueForAll(key => lstGridPoint[key].colorType != ColorType.NONE) ?? true;
        return true;
    }

    /// <summary>
    /// Lets the snake grow by one cell towards a target next to its end. A diagonal one is reached through the cell between that
    /// the finger is nearer to.
    /// </summary>
    /// <returns>The new end, or null when there is no way.</returns>
    public PointStruct? Extend(PointStruct end, PointStruct target, float pointerX, float pointerY)
    {
        var (dx, dy) = (target.col - end.col, target.row - end.row);
        if (dx != 0 && dy != 0)
        {
            var (across, down) = (end.idx + dx, end.idx + dy * levelData.maxCol);
            var order = Math.Abs(pointerX) >= Math.Abs(pointerY) ? (across, down) : (down, across);
            return CanFill(end, order.Item1) ? Append(end, order.Item1) : CanFill(end, order.Item2) ? Append(end, order.Item2) : null;
        }
        return Append(end, target.idx);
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
        var snake = lstColorPoint[cell.colorType];
        var keep = snake.IndexOf(cell) + 1;
        var cut = snake.Count > keep;
        for (var i = snake.Count - 1; i >= keep; i--)
        {
            var gone = snake[i];
            snake.RemoveAt(i);
            (gone.colorType, gone.lastPoint, gone.nextPoint, gone.shapeType) = (ColorType.NONE, null, null, ShapeType.INIT);
        }
        cell.nextPoint = null;
        if (cut && isOpenLock && levelData.lstKeys?.Exists(key => lstGridPoint[key].colorType == ColorType.NONE) == true)
            CloseLocks();
        return cut;
    }

    /// <summary>
    /// Works out a hint: it keeps what is right already or was shown before, and goes on by a few cells.
    /// </summary>
    /// <param name="at">The position up to which the solution returns at once.</param>
    /// <param name="end">The position up to which it then grows.</param>
    /// <returns>The hinted colour's solution, or null when it stands complete already.</returns>
    public List<PointStruct>? StartTip(out int at, out int end)
    {
        (at, end) = (0, 0);
        var color = lstTipOrder[0];
        var (solution, drawn) = (lstColorPointTip[color], lstColorPoint[color]);
        var right = 0;
        while (right + 1 < solution.Count && right + 1 < drawn.Count && drawn[right + 1].idx == solution[right + 1].idx)
            right++;
        if (right == solution.Count - 1)
            return null;
        at = Math.Max(right, tipGridCount);
        end = tipGridCount = Math.Min(at + FillOneLineDefine.ONCE_TIP_GRID_COUNT, solution.Count - 1);
        SetStartPoint();
        return solution;
    }

    /// <summary>An emptied key closes the locks: every snake that lies on one loses it and all that follows.</summary>
    void CloseLocks()
    {
        isOpenLock = false;
        foreach (var idx in levelData.lstLocks ?? [])
            if (lstGridPoint[idx] is { colorType: not ColorType.NONE } locked)
                CutTo(locked.lastPoint ?? locked);
    }
}
