namespace Parlour;

/// <summary>A step of a hint: a bar and how far it moves.</summary>
public readonly record struct SolveStep(int escaperIndex, int moveStepCnt, EscapeDirection direction);

/// <summary>
/// Finds the shortest way to free the red bar, counted in moves of one cell. It searches one move further at a time, on several
/// cores, and comes to the same answer on any number of them.
/// </summary>
public static class EscapeSolver
{
    /// <summary>It gives up on positions that need this many moves.</summary>
    public const int MAX_TRY_CNT = 50;
    const int MAX_CORE = 4;

    /// <summary>A position, and the move that led there.</summary>
    /// <param name="Steps">What <see cref="GetShortStep"/> makes of all moves until there.</param>
    sealed record Found(ulong Position, Found? Before, int Bar, EscapeDirection Direction, int Steps)
    {
        public Found Then((ulong Position, int Bar, EscapeDirection Direction) move) => new(move.Position, this, move.Bar, move.Direction,
            (move.Bar, move.Direction) == (Bar, Direction) ? Steps : Steps + 1);
    }

    /// <summary>
    /// The steps after which the red bar can leave; none when it can already, and null when there is no way. Of ways with equally
    /// many moves it takes the one with the fewest steps.
    /// </summary>
    public static List<SolveStep>? TrySolve(EscapeMap map, ulong start, CancellationToken cancel = default)
    {
        var positions = new EscapePositions(map);
        if (positions.CanEscape(start))
            return [];

        var seen = new HashSet<ulong> { start };
        List<Found> frontier = [new(start, null, 0, EscapeDirection.None, 0)];
        for (var moves = 1; moves < MAX_TRY_CNT && frontier.Count > 0; moves++)
        {
            var chunks = frontier.Chunk((frontier.Count + MAX_CORE - 1) / MAX_CORE).ToArray();
            var reports = new List<Found>[chunks.Length];
            Parallel.For(0, chunks.Length, new() { MaxDegreeOfParallelism = MAX_CORE, CancellationToken = cancel }, i =>
                reports[i] = [.. chunks[i].SelectMany(from => positions.Moves(from.Position).Select(from.Then))]);

            var ends = reports.SelectMany(report => report).Where(end => positions.CanEscape(end.Position)).ToList();
            if (ends.Count > 0)
                return GetShortStep(map, ends.MinBy(end => end.Steps)!);

            // Ways that end with another move stay apart: the next move may go on with any of them.
            var ways = reports.SelectMany(report => report).Where(way => !seen.Contains(way.Position)).ToList();
            var fewest = ways.AggregateBy(way => way.Position, int.MaxValue, (least, way) => Math.Min(least, way.Steps)).ToDictionary();
            frontier = [.. ways.Where(way => way.Steps == fewest[way.Position]).DistinctBy(way => (way.Position, way.Bar, way.Direction))];
            seen.UnionWith(fewest.Keys);
        }
        return null;
    }

    /// <summary>The way to a position. Moves of one bar in one direction that follow each other are one step.</summary>
    static List<SolveStep> GetShortStep(EscapeMap map, Found end)
    {
        var steps = new List<SolveStep>();
        for (var at = end; at.Before != null; at = at.Before)
        {
            var step = new SolveStep(map.cellData[at.Bar].idx, 1, at.Direction);
            if (steps is [.., var last] && (last.escaperIndex, last.direction) == (step.escaperIndex, step.direction))
                steps[^1] = last with { moveStepCnt = last.moveStepCnt + 1 };
            else
                steps.Add(step);
        }
        steps.Reverse();
        return steps;
    }
}
