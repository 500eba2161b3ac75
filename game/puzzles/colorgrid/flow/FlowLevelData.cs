namespace Parlour;

public enum FlowLevelType { Rect, Hexes, Briedges, Warps }

/// <summary>A hole, or a cell that lines run over.</summary>
public enum FlowGridState { None, Normal }

/// <summary>One stage as its file holds it. Cells are numbered line by line from the upper left.</summary>
public sealed class FlowLevelData
{
    /// Every colour has a page of its own in the cells' layout.
    public const int MostColors = 12;

    public int mode, level;
    public FlowLevelType levelType;
    public int width, height;
    public List<FlowGridState> lstGridData = [];
    /// <summary>Cells that one line crosses from side to side and another from top to bottom.</summary>
    public List<int> lstBridgeIndex = [];
    public List<int> lstWarpColumn = [], lstWarpLine = [];
    /// <summary>The solution, one path a colour.</summary>
    public List<FlowAnswerData> lstAnswer = [];

    /// <summary>What makes the level unplayable, or null. The play rules rely on everything that this tests.</summary>
    public string? FindFault()
    {
        if (lstGridData == null || lstBridgeIndex == null || lstAnswer == null || lstAnswer.Exists(a => a?.lstGridIndex == null))
            return "a list is missing";
        if (width < 1 || height < 1 || lstGridData.Count != (long)width * height)
            return $"{lstGridData.Count} cells don't fill a board of {width} by {height}";
        if (levelType == FlowLevelType.Hexes && (width is < 5 or > 9 || lstBridgeIndex.Count > 0))
            return "a board of hexagons has 5 to 9 columns and no bridges";

        if (lstAnswer.Count is 0 or > MostColors)
            return $"{lstAnswer.Count} colours can't be shown";
        var used = lstBridgeIndex.Concat(lstAnswer.SelectMany(answer => answer.lstGridIndex));
        if (used.Any(cell => lstGridData.ElementAtOrDefault(cell) != FlowGridState.Normal))
            return "a line or bridge lies outside the board";

        if (lstBridgeIndex.Distinct().Count() < lstBridgeIndex.Count)
            return "a bridge is listed twice";

        var grid = FlowGrid.For(this);
        var passes = new int[lstGridData.Count];
        for (var color = 0; color < lstAnswer.Count; color++)
        {
            var path = lstAnswer[color].lstGridIndex;
            if (path.Count < 2 || path.Distinct().Count() < path.Count || grid.IsBridge(path[0]) || grid.IsBridge(path[^1]))
                return $"the line of colour {color} can't be drawn";
            for (var i = 0; i < path.Count; i++)
            {
                if (i > 0 && !grid.GetAroundGridList(path[i]).Contains(path[i - 1]))
                    return $"the line of colour {color} has a gap";
                if (!grid.IsBridge(path[i]))
                    passes[path[i]] += 3;
                else if (!grid.IsSameDir(path[i - 1], path[i], path[i], path[i + 1]))
                    return $"the line of colour {color} turns on a bridge";
                else
                    passes[path[i]] += grid.IsSameLine(path[i - 1], path[i]) ? 1 : 2;
            }
        }

        // 3 is one line over an ordinary cell, or one each way over a bridge.
        return Enumerable.Range(0, passes.Length).Any(c => passes[c] != (lstGridData[c] == FlowGridState.Normal ? 3 : 0))
            ? "the lines don't cover every cell once" : null;
    }
}

/// <summary>The path of one colour, from one of its end points to the other.</summary>
public sealed class FlowAnswerData
{
    public List<int> lstGridIndex = [];
}
