namespace Parlour;

/// <summary>
/// Covers a board with paths: random neighbours pair up, then ends join as long as no path touches itself, since the
/// player could cut such a path short.
/// </summary>
static class FlowPartition
{
    public static List<List<int>> Make(FlowGraph graph, Random random)
    {
        var path = new List<int>[graph.Count];
        for (var node = 0; node < path.Length; node++)
            path[node] = [node];

        // What crosses a bridge is settled: a line runs straight on.
        for (var node = 0; node < path.Length; node++)
            if (graph.IsBridge[node])
                foreach (var next in graph.Links[node])
                    if (!TryJoin(node, next))
                        return [];
        var links = graph.Links.SelectMany((all, node) => all.Where(next => next > node).Select(next => (node, next))).ToArray();
        random.Shuffle(links);
        foreach (var (a, b) in links)
            if (path[a].Count == 1 && path[b].Count == 1)
                TryJoin(a, b);
        // A join can only bar others, so one round finds all.
        foreach (var (a, b) in links)
            TryJoin(a, b);
        return [.. path.Distinct()];

        bool TryJoin(int a, int b)
        {
            var (one, other) = (path[a], path[b]);
            if (one == other || !IsEnd(one, a) || !IsEnd(other, b) || one.Sum(node => graph.Links[node].Count(other.Contains)) != 1
                || one.Exists(node => graph.IsBridge[node] && other.Exists(o => graph.CellOf(o) == graph.CellOf(node))))
                return false;
            if (one[^1] != a)
                one.Reverse();
            if (other[0] != b)
                other.Reverse();
            one.AddRange(other);
            other.ForEach(node => path[node] = one);
            return true;
        }

        static bool IsEnd(List<int> nodes, int node) => nodes[0] == node || nodes[^1] == node;
    }
}
