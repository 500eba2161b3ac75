using System.Numerics;

namespace Parlour.OneLine;

/// <summary>
/// Somebody who knows the rule that everybody finds: he begins at an odd point, never cuts off what is left, and after a dead end begins
/// at the other odd point. Between all else he draws at random. The more tries he needs, the more there is to find out.
/// </summary>
/// <remarks>All his strokes are counted, none is drawn: what is left from a point is the same however it was reached.</remarks>
public sealed class KnowingStroke
{
    /// Bits that hold how often an edge is still to be drawn. The highest ones say which dynamic arrows are turned.
    const int Bits = 2;
    /// Nobody tries more often.
    const double Never = 1e6;

    /// <param name="Edge">The edge's number.</param>
    /// <param name="To">The point that it leads to.</param>
    /// <param name="Turn">The bit of a dynamic arrow, else 0.</param>
    /// <param name="IsTurned">It leads there only while it is turned.</param>
    readonly record struct Way(int Edge, int To, ulong Turn, bool IsTurned);

    readonly List<Way>[] ways;
    /// <summary>Where the stroke is once it has reached a point.</summary>
    readonly int[] landing;
    /// <summary>The dynamic arrows that turn when the stroke reaches a point.</summary>
    readonly ulong[] turning;
    readonly ulong edges;
    readonly Dictionary<(int At, ulong Left), double> known = [];

    public KnowingStroke(PathData figure)
    {
        var points = figure.dicPointPos.Keys.ToList();
        var count = new int[points.Count];
        (ways, turning) = ([.. points.Select(_ => new List<Way>())], new ulong[points.Count]);
        landing = [.. Enumerable.Range(0, points.Count)];
        if (figure.lstTransferPoint.ConvertAll(points.IndexOf) is [var one, var two])
            (landing[one], landing[two]) = (two, one);

        var (all, turn) = (0UL, 1UL << 63);
        foreach (var (i, edge) in new OneLineModel(figure).Edges.Index())
        {
            var (begin, end) = (points.IndexOf(edge.Begin), points.IndexOf(edge.End));
            var isDynamic = edge.Kind == EdgeKind.DynamicArrow;
            ways[begin].Add(new(i, end, isDynamic ? turn : 0, false));
            if (isDynamic || edge.CanPassFrom(edge.End))
                ways[end].Add(new(i, begin, isDynamic ? turn : 0, isDynamic));
            if (isDynamic)
                (turning[begin], turn) = (turning[begin] | turn, turn >> 1);
            all |= (ulong)edge.Uses << i * Bits;
            edges |= 3UL << i * Bits;
            foreach (var point in new[] { begin, end, landing[begin], landing[end] }.Distinct())
                count[point] += edge.Uses;
        }

        // What comes to a point leaves it again, but for the first and the last.
        var odd = Enumerable.Range(0, points.Count).Where(point => count[point] % 2 == 1).ToList();
        Luck = [.. (odd.Count > 0 ? odd : Enumerable.Range(0, points.Count)).Select(point => LuckFrom(point, all))];
    }

    /// <summary>How often a stroke succeeds from each point where one would begin.</summary>
    public IReadOnlyList<double> Luck { get; }

    /// <summary>How many strokes he begins until one succeeds, on average.</summary>
    public double Tries
    {
        get
        {
            if (Luck is not [var one, var two])
                return Math.Min(Never, 1 / Luck.Average());
            // He begins at either end, and fails there before he comes to the other.
            var (first, second) = (1 - one, 1 - two);
            return Math.Min(Never, (1 + (first + second) / 2) / (1 - first * second));
        }
    }

    double LuckFrom(int at, ulong left)
    {
        if ((left & edges) == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;
        var count = 0;
        foreach (var way in ways[at])
        {
            if (!IsLeft(way.Edge, left) || way.Turn != 0 && (left & way.Turn) != 0 != way.IsTurned)
                continue;
            var to = landing[way.To];
            var next = left - (1UL << way.Edge * Bits) ^ turning[way.To] ^ (to == way.To ? 0 : turning[to]);
            if (!IsAllInReach(to, next))
                continue;
            count++;
            luck += LuckFrom(to, next);
        }
        return known[(at, left)] = luck / Math.Max(1, count);
    }

    /// <summary>A way leads to each edge that is left. A dynamic arrow may have turned by then.</summary>
    bool IsAllInReach(int from, ulong left)
    {
        var (rest, reached) = (left & edges, 1UL << from);
        for (var next = reached; next != 0 && rest != 0;)
        {
            var at = BitOperations.TrailingZeroCount(next);
            next &= next - 1;
            foreach (var way in ways[at])
                if (IsLeft(way.Edge, left))
                {
                    rest &= ~(3UL << way.Edge * Bits);
                    var to = 1UL << landing[way.To];
                    next |= to & ~reached;
                    reached |= to;
                }
        }
        return rest == 0;
    }

    static bool IsLeft(int edge, ulong left) => (left >> edge * Bits & 3) != 0;
}
