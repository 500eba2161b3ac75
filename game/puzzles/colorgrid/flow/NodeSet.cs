namespace Parlour;

/// <summary>Sets of a board's nodes as bits, since level making asks millions of times what lies beside what.</summary>
static class NodeSet
{
    public static UInt128 Of(params IEnumerable<int> nodes) => nodes.Aggregate(UInt128.Zero, (set, node) => set | One(node));
    public static UInt128 One(int node) => UInt128.One << node;
    public static int First(this UInt128 nodes) => (int)UInt128.TrailingZeroCount(nodes);
    public static bool Has(this UInt128 nodes, int node) => (nodes >> node & 1) != 0;

    /// <summary>All that belongs to any of the nodes.</summary>
    public static UInt128 Union(this UInt128[] sets, UInt128 nodes)
    {
        var all = UInt128.Zero;
        for (; nodes != 0; nodes &= nodes - 1)
            all |= sets[nodes.First()];
        return all;
    }
}
