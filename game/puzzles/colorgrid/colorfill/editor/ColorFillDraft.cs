using Parlour.ColorGrid;

namespace Parlour;

/// <summary>What a touch does to a cell of a level that is being made.</summary>
public enum BrushState
{
    DRAW, SET_UN_USE, SET_LOCK, SET_KEY, SET_ARROW_UP, SET_ARROW_DOWN, SET_ARROW_LEFT, SET_ARROW_RIGHT, SET_LIMIT_NUM,
    SET_DOWN_LEFT, SET_DOWN_RIGHT, SET_LEFT_DOWN, SET_LEFT_UP, SET_RIGHT_DOWN, SET_RIGHT_UP, SET_UP_LEFT, SET_UP_RIGHT,
}

/// <summary>A level of Color Fill that is being made. Each colour's cells are a snake in the order in which they were painted.</summary>
public sealed class ColorFillDraft
{
    readonly Dictionary<ColorType, List<PointStruct>> snakes = [];

    public LevelData Level { get; }
    public List<PointStruct> Cells { get; } = [];

    /// <summary>Goes on with a level.</summary>
    public ColorFillDraft(LevelData level)
    {
        Level = level;
        ColorFillLoadTool.CreatePointList(level, Cells, snakes);
        snakes.Remove(ColorType.NONE);
    }

    /// <summary>Begins an empty level.</summary>
    public ColorFillDraft(int classId, int levelId, int columns, int rows)
    {
        Level = new()
        {
            level = classId, stage = levelId, maxCol = columns, maxRow = rows, lstUnusePoint = [], lstKeys = [], lstLocks = [],
            lstArrowList = [], lstLimitNumList = []
        };
        Cells.AddRange(Enumerable.Range(0, columns * rows).Select(i => new PointStruct { idx = i, row = i / columns, col = i % columns }));
    }

    /// <summary>Uses a brush on a cell. True when it paints, so that the stroke goes on over further cells.</summary>
    public bool Touch(int idx, BrushState brush, ColorType color)
    {
        if (brush == BrushState.SET_UN_USE)
        {
            Erase(Cells[idx]);
            if (Level.lstUnusePoint?.Contains(idx) != true)
                (Level.lstUnusePoint ??= []).Add(idx);
            return false;
        }

        if (brush == BrushState.DRAW || Level.lstUnusePoint?.Contains(idx) == true)
        {
            Paint(idx, color);
            return true;
        }

        Mark(idx, brush);
        return false;
    }

    /// <summary>Adds the cell to the end of its new colour's snake. Without a colour it only becomes empty.</summary>
    public void Paint(int idx, ColorType color)
    {
        var cell = Cells[idx];
        Erase(cell);
        Level.lstUnusePoint?.Remove(idx);
        if (color == ColorType.NONE)
            return;
        if (!snakes.TryGetValue(color, out var snake))
            snakes[color] = snake = [];
        (cell.colorType, cell.lastPoint) = (color, snake.LastOrDefault());
        if (cell.lastPoint != null)
            cell.lastPoint.nextPoint = cell;
        snake.Add(cell);
    }

    /// <summary>Checks the level and enters the snakes in it. Answers what is wrong, or null.</summary>
    public string? Build()
    {
        Level.lstGridData = Cells.ConvertAll(cell => new Grid
        {
            idx = cell.idx, colorType = cell.colorType, pt = cell.colorType == ColorType.NONE ? 0 : snakes[cell.colorType].IndexOf(cell),
        });
        // On a board that isn't finished a broken snake matters more than what is still to be painted.
        return ColorFillLoadTool.SnakeFault(Level)
            ?? (Cells.Exists(cell => cell.colorType == ColorType.NONE && Level.lstUnusePoint?.Contains(cell.idx) != true)
                ? "a cell has no colour" : ColorFillLoadTool.Fault(Level));
    }

    /// <summary>Empties a cell and all that was painted after it in its colour.</summary>
    void Erase(PointStruct cell)
    {
        var color = cell.colorType;
        if (color == ColorType.NONE)
            return;
        var snake = snakes[color];
        var keep = snake.IndexOf(cell);

        if (cell.lastPoint != null)
            cell.lastPoint.nextPoint = null;
        foreach (var gone in snake[keep..])
            (gone.colorType, gone.lastPoint, gone.nextPoint) = (ColorType.NONE, null, null);
        snake.RemoveRange(keep, snake.Count - keep);
        if (keep == 0)
            snakes.Remove(color);
    }

    /// <summary>A cell carries one thing at a time; the same brush takes it away again.</summary>
    void Mark(int idx, BrushState brush)
    {
        var isSame = brush switch
        {
            BrushState.SET_KEY => Level.lstKeys?.Contains(idx),
            BrushState.SET_LOCK => Level.lstLocks?.Contains(idx),
            BrushState.SET_LIMIT_NUM => Level.lstLimitNumList?.Contains(idx),
            _ => Level.lstArrowList?.Exists(arrow => arrow.idx == idx && arrow.dir == Direction(brush)),
        } == true;

        Level.lstKeys?.Remove(idx);
        Level.lstLocks?.Remove(idx);
        Level.lstLimitNumList?.Remove(idx);
        Level.lstArrowList?.RemoveAll(arrow => arrow.idx == idx);
        if (isSame)
            return;

        switch (brush)
        {
            case BrushState.SET_KEY: (Level.lstKeys ??= []).Add(idx); break;
            case BrushState.SET_LOCK: (Level.lstLocks ??= []).Add(idx); break;
            case BrushState.SET_LIMIT_NUM: (Level.lstLimitNumList ??= []).Add(idx); break;
            default: (Level.lstArrowList ??= []).Add(new() { idx = idx, dir = Direction(brush) }); break;
        }
    }

    static ArrowType Direction(BrushState brush) => Enum.Parse<ArrowType>(brush.ToString().Replace("SET_", "").Replace("ARROW_", ""));
}
