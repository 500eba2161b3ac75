namespace Parlour;

/// <summary>
/// Plays a stage of Weave as people do who have played others: they take the bend that <see cref="WeaveLineHaste"/> likes most, and take
/// it back when they are stuck, to try the next. Just before the end they see what can't become the goal any more. All bends are counted,
/// also those that are taken back.
/// </summary>
public sealed class WeaveLinePlayer
{
    /// <summary>A figure on the way, and the figures that one bend makes of it.</summary>
    sealed class Figure
    {
        public bool IsGoal, IsLost;
        /// Empty until somebody has been here.
        public (WeaveLineHaste.Bend Bend, Figure To)[]? Next;

        /// <summary>What can be won from here with one bend.</summary>
        public int Prospect => IsGoal ? 100 : IsLost || Next!.Length == 0 ? -100 : Next.Max(next => next.Bend.Gain);
    }

    /// With so many corners missing they see whether the rest can still be made.
    const int Foresight = 2;

    readonly WeaveLineModel model;
    readonly WeaveLineHaste haste;
    /// To bend lines takes longest, so each figure is looked at only once.
    readonly Dictionary<string, Figure> known = [];
    readonly Figure start;
    /// The moves that led to where the player is.
    readonly List<int[]> way = [];

    public WeaveLinePlayer(WeaveLineLevelData level)
    {
        model = level.Play();
        haste = new(model);
        start = Here();
    }

    /// <summary>How many bends each of several plays takes. Every other player looks one bend ahead.</summary>
    /// <param name="plays">How many there are.</param>
    /// <param name="most">After so many bends a player gives up.</param>
    public IEnumerable<int> Play(int plays, int most) => Enumerable.Range(0, plays).Select(play =>
    {
        var (random, bends) = (new Random(play), 0);
        way.Clear();
        return GoOn(start) ? bends : most;

        bool GoOn(Figure from)
        {
            if (from.IsGoal || from.IsLost)
                return from.IsGoal;
            var next = Look(from);
            // Between equals chance decides.
            foreach (var (bend, to) in next.OrderByDescending(n => n.Bend.Gain + (play % 2 == 0 ? 0 : Ahead(n)) + random.NextDouble() / 2))
            {
                if (bends == most)
                    return true;
                bends++;
                way.Add(bend.Move);
                if (GoOn(to))
                    return true;
                way.RemoveAt(way.Count - 1);
            }
            return false;
        }
    });

    int Ahead((WeaveLineHaste.Bend Bend, Figure To) next)
    {
        way.Add(next.Bend.Move);
        Look(next.To);
        way.RemoveAt(way.Count - 1);
        return next.To.Prospect;
    }

    (WeaveLineHaste.Bend Bend, Figure To)[] Look(Figure at)
    {
        if (at.Next != null)
            return at.Next;
        while (model.lstOperationModel.Count > 0)
            model.UndoOnce(false);
        way.ForEach(move => model.TryBend(move));
        return at.Next = [.. haste.SensibleBends().Select(bend =>
        {
            model.TryBend(bend.Move);
            var to = Here();
            model.UndoOnce(false);
            return (bend, to);
        })];
    }

    Figure Here()
    {
        if (!known.TryGetValue(model.Figure, out var figure))
        {
            var missing = haste.MissingCorners.Count;
            var isGoal = missing == 0 && model.CheckComplete();
            known[model.Figure] = figure = new()
            {
                IsGoal = isGoal, IsLost = !isGoal && missing <= Foresight && !haste.Solver.CanBecomeGoal(),
            };
        }
        return figure;
    }
}
