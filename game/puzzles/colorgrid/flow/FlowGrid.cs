namespace Parlour;

/// <summary>How the cells of a board lie: which ones touch, and in which direction one is seen from another.</summary>
public abstract class FlowGrid
{
    readonly int[][] around;
    readonly bool[] bridges;

    protected FlowGrid(FlowLevelData level)
    {
        Cells = new(level.width, level.height);
        bridges = new bool[Cells.Count];
        level.lstBridgeIndex.ForEach(cell => bridges[cell] = true);
        around = [.. Enumerable.Range(0, Cells.Count).Select(cell => FindAround(cell).Where(c => c >= 0).ToArray())];
    }

    public static FlowGrid For(FlowLevelData level) =>
        level.levelType == FlowLevelType.Hexes ? new FlowHexesGrid(level) : new FlowRectGrid(level);

    protected Cells Cells { get; }
    public int Width => Cells.Columns;
    public int Height => Cells.Rows;

    public (int Column, int Line) GetColumnAndLine(int cell) => (Cells.Column(cell), Cells.Row(cell));

    /// <summary>The cell's number, or -1 outside the board.</summary>
    public int GetGridIndex(int column, int line) => Cells.At(column, line);

    public bool IsBridge(int cell) => bridges[cell];
    public bool IsSameLine(int a, int b) => a / Width == b / Width;

    /// <summary>The distance in columns and lines: an estimate only, on hexagons too.</summary>
    public int Distance(int a, int b) => Cells.Distance(a, b);

    /// <summary>The cells that touch this one, holes too. Their order decides between ways of the same length.</summary>
    public int[] GetAroundGridList(int cell) => around[cell];

    protected abstract int[] FindAround(int cell);

    /// <summary>Two steps, each from a cell to the next, run along the same axis.</summary>
    public abstract bool IsSameDir(int line1Grid1, int line1Grid2, int line2Grid1, int line2Grid2);

    /// <summary>Where a neighbour lies: degrees clockwise from straight up.</summary>
    public abstract int GetAngle(int from, int to);
}

public sealed class FlowRectGrid(FlowLevelData level) : FlowGrid(level)
{
    protected override int[] FindAround(int cell) => Cells.Around(cell);

    public override bool IsSameDir(int line1Grid1, int line1Grid2, int line2Grid1, int line2Grid2) =>
        IsSameLine(line1Grid1, line1Grid2) && IsSameLine(line2Grid1, line2Grid2)
        || line1Grid1 % Width == line1Grid2 % Width && line2Grid1 % Width == line2Grid2 % Width;

    public override int GetAngle(int from, int to) => IsSameLine(from, to) ? to > from ? 90 : 270 : to > from ? 180 : 0;
}

/// <summary>The numbers are the clockwise angle from straight up, in sixths of a turn.</summary>
public enum FlowHexesDirection { UP, RIGHT_UP, RIGHT_DOWN, DOWN, LEFT_DOWN, LEFT_UP }

/// <summary>Hexagons in columns; those of even number, from 0, stand half a cell lower.</summary>
public sealed class FlowHexesGrid(FlowLevelData level) : FlowGrid(level)
{
    protected override int[] FindAround(int cell)
    {
        var (c, l) = GetColumnAndLine(cell);
        var slanted = c % 2 == 0 ? l + 1 : l - 1;
        return
        [
            GetGridIndex(c - 1, l), GetGridIndex(c + 1, l), GetGridIndex(c - 1, slanted), GetGridIndex(c + 1, slanted),
            GetGridIndex(c, l + 1), GetGridIndex(c, l - 1),
        ];
    }

    /// <summary>Only bridges ask, and there are none here.</summary>
    public override bool IsSameDir(int line1Grid1, int line1Grid2, int line2Grid1, int line2Grid2) => false;

    public override int GetAngle(int from, int to)
    {
        var ((startColumn, startLine), (endColumn, endLine)) = (GetColumnAndLine(from), GetColumnAndLine(to));
        return (int)GetDirection(startColumn, startLine, endColumn, endLine) * 60;
    }

    public static FlowHexesDirection GetDirection(int startColumn, int startLine, int endColumn, int endLine)
    {
        // A neighbour in the next column lies half a cell higher or lower, never level.
        var isUpper = startColumn % 2 == 0 ? endLine == startLine : endLine == startLine - 1;
        var isLower = startColumn % 2 == 0 ? endLine == startLine + 1 : endLine == startLine;
        return (endColumn - startColumn) switch
        {
            0 when endLine == startLine + 1 => FlowHexesDirection.DOWN,
            -1 when isUpper => FlowHexesDirection.LEFT_UP,
            -1 when isLower => FlowHexesDirection.LEFT_DOWN,
            1 when isUpper => FlowHexesDirection.RIGHT_UP,
            1 when isLower => FlowHexesDirection.RIGHT_DOWN,
            _ => FlowHexesDirection.UP,
        };
    }
}
