namespace Parlour;

/// <summary>
/// Every position that can be reached on a board, each with a number, and how far it is from a free way for the red bar. A pull takes a
/// bar any number of cells, a move takes it a single one: players count pulls, the hints' search counts moves.
/// </summary>
public sealed class EscapeSpace
{
    readonly EscapePositions positions;
    readonly int bars;
    readonly List<ulong> reached = [];
    /// <summary>Two for each bar of each position: where its move up or left leads, and the one down or right. -1 is nowhere.</summary>
    readonly List<int> links = [];

    EscapeSpace(EscapeModel model) => (positions, bars) = (model.Positions, model.GetEscapers().Count);

    /// <summary>The positions by their numbers. The board as it lay has number 0.</summary>
    public IReadOnlyList<ulong> Reached => reached;

    /// <summary>The fewest pulls that free the red bar's way, for each position.</summary>
    public int[] Pulls => field ??= Distances(inPulls: true);

    /// <summary>The fewest moves of one cell that do.</summary>
    public int[] Moves => field ??= Distances(inPulls: false);

    /// <summary>Looks through all positions. Null when there are too many, or none in which the way is free.</summary>
    public static EscapeSpace? Explore(EscapeModel model, int most)
    {
        var space = new EscapeSpace(model);
        var numbers = new Dictionary<ulong, int>();
        var nowhere = Enumerable.Repeat(-1, space.bars * 2).ToArray();
        Number(model.Position);
        for (var from = 0; from < space.reached.Count; from++)
        {
            if (from == most)
                return null;
            foreach (var (position, bar, direction) in space.positions.Moves(space.reached[from]))
            {
                var isOn = direction is EscapeDirection.Down or EscapeDirection.Right ? 1 : 0;
                if (space.links[(from * space.bars + bar) * 2 + isOn] >= 0)
                    continue;
                var to = Number(position);
                space.links[(from * space.bars + bar) * 2 + isOn] = to;
                space.links[(to * space.bars + bar) * 2 + 1 - isOn] = from;
            }
        }
        return space.reached.Exists(space.positions.CanEscape) ? space : null;

        int Number(ulong position)
        {
            if (!numbers.TryGetValue(position, out var number))
            {
                numbers[position] = number = space.reached.Count;
                space.reached.Add(position);
                space.links.AddRange(nowhere);
            }
            return number;
        }
    }

    /// <summary>
    /// How near a hasty player comes to freeing the red bar: 1 when he always does, 0 when he never gets any nearer. He pulls what stands
    /// in its way out of it, or anything at all when that can't be done, and gives up after three times the fewest pulls.
    /// </summary>
    public double Luck(int start, Random random)
    {
        const int plays = 40, patience = 3;
        var left = 0;
        for (var play = 0; play < plays; play++)
        {
            var (at, last, nearest) = (start, -1, Pulls[start]);
            for (var pull = 0; pull < Pulls[start] * patience && nearest > 0; pull++)
            {
                var ways = PullsFrom(at).Where(way => way.Bar != last).ToList();
                var clearing = ways.FindAll(way => positions.IsInTheWay(reached[at], way.Bar)
                    && !positions.IsInTheWay(reached[way.To], way.Bar));
                if (clearing.Count > 0)
                    ways = clearing;
                if (ways.Count == 0)
                    break;
                (at, last) = ways[random.Next(ways.Count)];
                nearest = Math.Min(nearest, Pulls[at]);
            }
            left += nearest;
        }
        return 1 - (double)left / (plays * Pulls[start]);
    }

    IEnumerable<(int To, int Bar)> PullsFrom(int from)
    {
        for (var way = 0; way < bars * 2; way++)
            for (var to = Link(from, way); to >= 0; to = Link(to, way))
                yield return (to, way / 2);
    }

    int Link(int from, int way) => links[from * bars * 2 + way];

    int[] Distances(bool inPulls)
    {
        // Every way can be gone back, so the ways to a position are those from it.
        var distances = reached.Select(position => positions.CanEscape(position) ? 0 : -1).ToArray();
        var waiting = new Queue<int>(Enumerable.Range(0, distances.Length).Where(i => distances[i] == 0));
        while (waiting.TryDequeue(out var from))
            for (var way = 0; way < bars * 2; way++)
                for (var to = Link(from, way); to >= 0; to = inPulls ? Link(to, way) : -1)
                    if (distances[to] < 0)
                    {
                        distances[to] = distances[from] + 1;
                        waiting.Enqueue(to);
                    }
        return distances;
    }
}
