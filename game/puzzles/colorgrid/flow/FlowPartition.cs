namespace Parlour;

/// <summary>
/// Covers a board with paths: random neighbours pair up, then ends join as long as no path touches itself, since the
/// player could cut such a path short.
/// </summary>
static class FlowPartition
{
    /// <param name="graph">The board.</param>
    /// <param name="random">What chance there is.</param>
    /// <param name="kept">Paths that are there already. They may grow, too.</param>
    public static List<List<int>> Make(FlowGraph graph, Random random, IEnumerable<List<int>>? kept = null)
    {
        var path = new List<int>[graph.Count];
        foreach (var whole in kept ?? [])
            whole.ForEach(node => path[node] = whole);
        var loose = Enumerable.Range(0, path.Length).Where(node => path[node] == null).ToList();
        loose.ForEach(node => path[node] = [node]);

        // What crosses a bridge is settled: a line runs straight on.
        foreach (var node in loose)
            if (graph.IsBridge[node])
                foreach (var next in graph.Links[node])
                    if (!TryJoin(node, next))
                        return [];
        var isLoose = NodeSet.Of(loose);
        var links = graph.Links.SelectMany((all, node) => all.Where(next => next > node && (isLoose.Has(node) || isLoose.Has(next)))
            .Select(next => (node, next))).ToArray();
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
            if (one == other || !IsEnd(one, a) || !IsEnd(other, b)
                || one.Sum(node => graph.Links[node].Count(next => path[next] == other)) != 1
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
