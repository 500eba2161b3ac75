using System.Text.Json.Serialization;

namespace Parlour;

/// <summary>The line along which a bar slides.</summary>
public enum MoveDirection { Vertical = 3, Horizontal = 12 }

public enum EscapeDirection { None, Up, Left, Right, Down }

public enum EscapeColor { Red, Green, Yellow }

public static class EscapeDef
{
    /// <summary>The side of a cell, in the board's own units.</summary>
    public const int BLOCK_EDGE = 100;

    /// <summary>Seconds a cell: for a bar that was dropped, the arrow of a hint, and the red bar on its way out.</summary>
    public const float BLOCK_MOVE_PER_DURATION = 0.5f, GUIDE_MOVE_PER_DURATION = 0.5f, FINISH_MOVE_PER_DURATION = 0.1f;
}

/// <summary>One stage as its file holds it. Cells are numbered row by row from the upper left.</summary>
public sealed class EscapeMap
{
    public int width, height;
    /// <summary>The exit: a cell on the edge, in the line of the bar that has to get out.</summary>
    public int mapOut;
    public EscapeCell[] cellData = [];

    [JsonIgnore]
    public Cells Cells => new(width, height);

    /// <summary>The way in which the red bar leaves.</summary>
    [JsonIgnore]
    public EscapeDirection Exit => Array.Find(cellData, cell => cell.escape)!.direction == MoveDirection.Horizontal
        ? Cells.Column(mapOut) == 0 ? EscapeDirection.Left : EscapeDirection.Right
        : Cells.Row(mapOut) == 0 ? EscapeDirection.Up : EscapeDirection.Down;

    public static string Path(int mode, int stage) => $"bundle/Escape/{mode}_{stage}";

    /// <summary>The level of a stage, or null when there is none or it can't be played.</summary>
    public static EscapeMap? Load(int mode, int stage) => Resources.Read(Path(mode, stage), text =>
    {
        var map = Json.Read<EscapeMap>(text);
        return map.FindFault() is { } fault ? throw new FormatException(fault) : map;
    });

    /// <summary>What makes the level unplayable, or null. The rules rely on everything that this tests.</summary>
    public string? FindFault()
    {
        if (width is < 1 or > EscapePositions.MostEdge || height is < 1 or > EscapePositions.MostEdge)
            return $"a board of {width} by {height} can't be shown";
        if (cellData == null || cellData.Any(cell => cell?.data is not { Length: > 0 }))
            return "a bar has no cells";
        if (cellData.Length > EscapePositions.MostBars)
            return $"{cellData.Length} bars are too many";
        if (cellData.Any(cell => cell.idx == EscapeCell.NONE) || cellData.DistinctBy(cell => cell.idx).Count() < cellData.Length)
            return "two bars have the same number, or one has none";
        if (cellData.Any(cell => !IsBar(cell)))
            return "a bar isn't straight, or leaves the board";
        var covered = cellData.SelectMany(cell => cell.data).ToList();
        if (covered.Distinct().Count() < covered.Count)
            return "two bars lie on each other";
        if (cellData.Count(cell => cell.escape) != 1)
            return "exactly one bar has to get out";
        return IsExit(Array.Find(cellData, cell => cell.escape)!) ? null : "the exit isn't at the end of the red bar's line";
    }

    bool IsBar(EscapeCell bar)
    {
        var (columns, rows) = bar.direction == MoveDirection.Horizontal ? (1, 0) : (0, 1);
        return Enum.IsDefined(bar.direction) && bar.data[0] >= 0 && bar.data[0] < width * height
            && Enumerable.Range(0, bar.data.Length).All(i => bar.data[i] >= 0
                && bar.data[i] == Cells.From(bar.data[0], columns * i, rows * i));
    }

    bool IsExit(EscapeCell red)
    {
        var (at, bar) = ((Column: Cells.Column(mapOut), Row: Cells.Row(mapOut)), red.data[0]);
        return mapOut >= 0 && (red.direction == MoveDirection.Horizontal
            ? at.Row == Cells.Row(bar) && (at.Column == 0 || at.Column == width - 1)
            : at.Column == Cells.Column(bar) && (at.Row == 0 || at.Row == height - 1));
    }
}

/// <summary>A bar of a level.</summary>
public sealed class EscapeCell
{
    /// <summary>The number of no bar.</summary>
    public const int NONE = -1;

    public int idx;
    public MoveDirection direction;
    /// <summary>Its cells, from left to right or from top to bottom.</summary>
    public int[] data = [];
    /// <summary>The bar that has to get out.</summary>
    public bool escape;
}
