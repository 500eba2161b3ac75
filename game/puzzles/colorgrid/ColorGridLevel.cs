namespace Parlour.ColorGrid;

public enum ColorType { BLACK, BLUE, CYAN, GREEN1, GREEN, ORANGE, PINK, PURPLE, RED, YELLOW, NONE }

/// <summary>A straight arrow names the way out of its cell; X_Y names the side through which a snake enters and leaves.</summary>
public enum ArrowType { UP, DOWN, RIGHT, LEFT, DOWN_LEFT, DOWN_RIGHT, LEFT_DOWN, LEFT_UP, RIGHT_DOWN, RIGHT_UP, UP_LEFT, UP_RIGHT }

/// <summary>How a snake looks in a cell.</summary>
public enum ShapeType { INIT, START, CORNER, LINE, END }

/// <summary>
/// A board of Color Fill or Fill One Line: holes, and for each colour the cells of the snake that solves it. A list that the file
/// doesn't hold is null.
/// </summary>
public sealed class LevelData
{
    /// <summary>The mode's number, from 1.</summary>
    public int level;
    public int stage;
    public int maxCol, maxRow;
    /// <summary>Every cell, row by row from the top left.</summary>
    public List<Grid> lstGridData = [];
    public List<int>? lstUnusePoint, lstKeys, lstLocks;
    public List<Arrow>? lstArrowList;
    public List<int>? lstLimitNumList;
    public List<ColorFillGuideStruct>? lstGuide;
}

/// <summary>A cell of the file: its colour, and its place in that colour's snake.</summary>
public sealed class Grid
{
    public int idx;
    public ColorType colorType;
    public int pt;
}

public sealed class Arrow
{
    public int idx;
    public ArrowType dir;
}

/// <summary>A step that teaches one colour, with the play frame's transition that shows it.</summary>
public sealed class ColorFillGuideStruct
{
    public ColorType guideColor;
    public string guideTranslation = "";
}

/// <summary>A cell in play. Its links lead along the snake that it belongs to.</summary>
public sealed class PointStruct
{
    public int idx, row, col;
    public ColorType colorType = ColorType.NONE;
    public ShapeType shapeType;
    public PointStruct? lastPoint, nextPoint;
}
