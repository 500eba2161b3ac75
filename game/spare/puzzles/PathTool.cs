/*
 * Finds the way along a figure's links between two points. The overload that takes positions snaps
 * each to its nearest point and hands the indices on to the search, which compares routes by their
 * summed straight lengths, not by their number of points. GetMovePath can then turn a route into
 * positions. Nothing is kept between calls.
 */
namespace Parlour.OneLine;

/// <summary>Short routes through a figure along its single edges, each from the point that lists it.</summary>
public static class PathTool
{
    public static List<int>? FindPath(PathData pathData, Vector2d startPos, Vector2d endPos) =>
        FindPath(pathData, GetTheClosestIndex(pathData, startPos), GetTheClosestIndex(pathData, endPos));

    /// <summary>The shortest route with both its ends, or null when there is none.</summary>
    public static List<int>? FindPath(PathData pathData, int startIndex, int endIndex)
    {
        // Two positions nearest to the same point end here too, as does a figure without points,
        // where both indices are -1.
        var fault = startIndex == endIndex ? $"No way leads from point {startIndex} to itself."
            : !pathData.dicPointPos.ContainsKey(startIndex) ? $"There is no point {startIndex} to begin at."
            : !pathData.dicPointPos.ContainsKey(endIndex) ? $"There is no point {endIndex} to end at." : null;

        var routes = new Dictionary<int, List<int>> { [startIndex] = [startIndex] };
        var open = new Queue<int>([startIndex]);
        while (fault == null && open.TryDequeue(out var at))
            foreach (var next in pathData.dicPointLink[at])
            {
                List<int> route = [.. routes[at], next];
                // A point is queued again whenever a shorter route to it turns up, so 0, 1, 3 of
                // length 9 gives way to 0, 2, 4, 3 of length 6. Equal lengths keep the first
                // route, and going in a circle gains nothing, so the search ends.
                if (routes.TryGetValue(next, out var known) && CalPathDistance(pathData, known) <= CalPathDistance(pathData, route))
                    continue;
                routes[next] = route;
                open.Enqueue(next);
            }

        if (fault == null && routes.TryGetValue(endIndex, out var found))
            return found;
        Log.Warning(fault ?? $"No way leads from point {startIndex} to point {endIndex}.");
        return null;
    }

    /// <summary>
    /// Adds up neighbouring pairs, so a route of one point has length 0 and the start's own route
    /// can't be beaten.
    /// </summary>
    public static double CalPathDistance(PathData pathData, IReadOnlyList<int> path) =>
        path.Zip(path.Skip(1), (a, b) => (pathData.dicPointPos[a] - pathData.dicPointPos[b]).Length).Sum();

    /// <summary>The nearest point, or -1 in a figure without any.</summary>
    public static int GetTheClosestIndex(PathData pathData, Vector2d pos) =>
        pathData.dicPointPos.Count == 0 ? -1 : pathData.dicPointPos.MinBy(p => Vector2d.DistanceSquared(p.Value, pos)).Key;

    public static List<Vector2d> GetMovePath(PathData pathData, IEnumerable<int> path) => [.. path.Select(p => pathData.dicPointPos[p])];
}
