using System.Runtime.InteropServices;

namespace Parlour;

/// <summary>
/// Counts the ways to join all pairs so that every cell is covered. It scans the board row by row and keeps only what the
/// rest can still notice: the state of the last row's nodes. So the count takes milliseconds where trying every path would take years.
/// </summary>
static class FlowSolutions
{
    // The state of a node in the scan's front: it wants two links, none any more, or one. In the last case the path behind it ends
    // at a colour's end point, or at another node of the front, whose number is taken modulo the width of a full state.
    const int Bits = 6, Mask = (1 << Bits) - 1, Partners = 21, Free = Partners, Done = Partners + 1, FirstColor = Partners + 2;

    /// <param name="colors">For each node the colour whose end point it is, or -1.</param>
    /// <returns>The number of solutions.</returns>
    public static long Count(FlowGraph graph, int[] colors)
    {
        var later = graph.Links.Select((links, node) => links.Where(next => next > node).Order().ToArray()).ToArray();
        var front = later.Select((links, node) => links.Length == 0 ? 0 : links[^1] - node).Max() + 1;
        if (front > Partners)
            throw new ArgumentException("The board is too wide for the scan.");

        var states = new Dictionary<UInt128, long>();
        var start = UInt128.Zero;
        for (var i = 0; i < front; i++)
            start |= (UInt128)Fresh(i) << i * Bits;
        states[start] = 1;
        var next = new Dictionary<UInt128, long>();
        for (var node = 0; node < graph.Count; node++)
        {
            next.Clear();
            foreach (var (state, ways) in states)
                Link(state, 0, ways);
            (states, next) = (next, states);

            // Gives the node its missing links to later ones, in every way.
            void Link(UInt128 state, int from, long ways)
            {
                var own = Get(state, 0);
                if (own == Done)
                {
                    state = state >> Bits | (UInt128)Fresh(node + front) << (front - 1) * Bits;
                    CollectionsMarshal.GetValueRefOrAddDefault(next, state, out _) += ways;
                    return;
                }
                for (var i = from; i < later[node].Length; i++)
                    if (Join(state, node, later[node][i]) is { } joined)
                        Link(joined, i + 1, ways);
            }
        }
        return states.Values.Sum();

        int Fresh(int node) => node >= graph.Count || colors[node] < 0 ? Free : FirstColor + colors[node];
    }

    /// <summary>The state with a link between the front's first node and another; null when that can't be.</summary>
    static UInt128? Join(UInt128 state, int node, int other)
    {
        var at = other - node;
        var (a, b) = (Get(state, 0), Get(state, at));
        if (b == Done)
            return null;
        if (a == Free && b == Free)
            return Set(Set(state, 0, other % Partners), at, node % Partners);

        if (a == Free || b == Free)
        {
            // The free node becomes the path's new end.
            var (end, past) = a == Free ? (node, other) : (other, node);
            var behind = a == Free ? b : a;
            state = Set(Set(state, end - node, behind), past - node, Done);
            return behind < Partners ? Set(state, Place(behind, node), end % Partners) : state;
        }

        // Two paths meet: they close a ring, or join two colours, or become one path.
        if (a == other % Partners || a >= FirstColor && b >= FirstColor && a != b)
            return null;

        state = Set(Set(state, 0, Done), at, Done);
        if (a < Partners)
            state = Set(state, Place(a, node), b);
        if (b < Partners)
            state = Set(state, Place(b, node), a);
        return state;
    }

    /// <summary>How far behind the front's first node the partner of that number stands.</summary>
    static int Place(int partner, int node) => (partner - node % Partners + Partners) % Partners;

    static int Get(UInt128 state, int at) => (int)(state >> at * Bits) & Mask;
    static UInt128 Set(UInt128 state, int at, int value) => state & ~((UInt128)Mask << at * Bits) | (UInt128)value << at * Bits;
}
