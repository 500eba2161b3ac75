namespace Parlour;

/// <summary>
/// Somebody who swipes in any direction that changes something, and takes back when he is stuck. What that costs him says how much a
/// board asks for. All his plays are counted, not only some, so it is the same every time.
/// </summary>
public sealed class MazeDashWanderer
{
    /// <summary>The board at some point of a play.</summary>
    sealed class Point(Point[] next, bool isFilled)
    {
        Dictionary<double, double>? plays;

        /// <summary>How many ways lead on to a filled board.</summary>
        public double Ways { get; } = isFilled ? 1 : next.Sum(point => point.Ways);
        /// <summary>The swipes of whoever tries all that can follow.</summary>
        public double Swipes { get; } = next.Sum(point => 1 + point.Swipes);
        public double Luck { get; } = isFilled ? 1 : next.Select(point => point.Luck).DefaultIfEmpty().Average();
        /// <summary>The share of plays that fill the board from here, by the swipes that they take.</summary>
        public Dictionary<double, double> Plays => plays ??= isFilled ? new() { [0] = 1 } : Try(next);

        static Dictionary<double, double> Try(Point[] untried)
        {
            var plays = new Dictionary<double, double>();
            foreach (var (i, next) in untried.Index())
            {
                // Whoever has gone astray tries all that follows before he takes the wrong swipe itself back.
                var (swipes, rest) = next.Ways > 0 ? (1, next.Plays) : (1 + next.Swipes, Try([.. untried.Where((_, other) => other != i)]));
                foreach (var (more, share) in rest)
                    plays[swipes + more] = plays.GetValueOrDefault(swipes + more) + share / untried.Length;
            }
            return plays;
        }
    }

    readonly Point start;

    /// <param name="model">The stage, which stays as it is.</param>
    /// <param name="looks">He makes no swipe after which a free cell can't be reached. Else he plays with closed eyes.</param>
    public MazeDashWanderer(MazeDashModel model, bool looks)
    {
        var known = new Dictionary<string, Point>();
        start = From(model.State.lstPlayerModel, model.State.lstItem);

        Point From(List<MazeDashPlayerModel> players, List<int> items)
        {
            if (model.IsFilled(players))
                return new([], true);
            var key = model.Key(players, items);
            if (!known.TryGetValue(key, out var point))
                known[key] = point = new([.. MazeDashModelTool.Directions.Select(direction => model.After(direction, players, items))
                    .Where(next => next != null && (!looks || model.CanReachAll(next.Value.Players, next.Value.Items)))
                    .Select(next => From(next!.Value.Players, next.Value.Items))], false);
            return point;
        }
    }

    /// <summary>How many ways there are to fill the board.</summary>
    public double Ways => start.Ways;

    /// <summary>The share of his plays that fill the board without taking anything back.</summary>
    public double Luck => start.Luck;

    /// <summary>So many swipes are enough for this share of his plays.</summary>
    public double Swipes(double share)
    {
        // A sum that ought to be a half may miss it by a hair.
        const double hair = 1e-9;
        var sum = 0.0;
        return start.Plays.OrderBy(play => play.Key).First(play => (sum += play.Value) > share - hair).Key;
    }
}
