namespace Parlour;

/// <summary>
/// The cells of a board as level making sees them: nodes in the order of the scan, with the links between them. A bridge
/// is two nodes, one for each line that crosses it.
/// </summary>
sealed class FlowGraph
{
    readonly List<int> cells = [];

    /// <summary>The neighbours of each node.</summary>
    public readonly int[][] Links;

    public FlowGraph(FlowGrid grid)
    {
        // From a cell to its node: for a line that runs level, and for one that runs upright.
        var (level, upright) = (new int[grid.Width * grid.Height], new int[grid.Width * grid.Height]);
        for (var cell = 0; cell < level.Length; cell++)
        {
            level[cell] = upright[cell] = cells.Count;
            cells.Add(cell);
            if (!grid.IsBridge(cell))
                continue;
            upright[cell] = cells.Count;
            cells.Add(cell);
        }

        IsBridge = [.. cells.Select(grid.IsBridge)];
        Links = new int[cells.Count][];
        for (var node = 0; node < cells.Count; node++)
        {
            var cell = cells[node];
            Links[node] = [.. grid.GetAroundGridList(cell)
                .Where(next => !IsBridge[node] || grid.IsSameLine(cell, next) == (node == level[cell]))
                .Select(next => grid.IsSameLine(cell, next) ? level[next] : upright[next])];
        }
    }

    public int Count => cells.Count;
    public bool[] IsBridge { get; }
    public int CellOf(int node) => cells[node];

    /// <summary>The nodes of a line, which begins beside any bridge.</summary>
    public int[] NodesOf(List<int> line)
    {
        var nodes = new int[line.Count];
        nodes[0] = cells.IndexOf(line[0]);
        for (var i = 1; i < nodes.Length; i++)
            nodes[i] = Array.Find(Links[nodes[i - 1]], node => cells[node] == line[i]);
        return nodes;
    }
}
