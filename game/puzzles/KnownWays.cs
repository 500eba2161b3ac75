namespace Parlour;

/// <summary>
/// The ways to a stage's goal that are known: the level's own, and those that were found for a player who had gone another. Hints take the
/// one on which least is left to tell.
/// </summary>
/// <param name="answer">The level's own. A board that somebody has drawn may have none yet.</param>
/// <param name="found">Those that were found. One along which hints lead comes to them.</param>
/// <param name="countTold">How many steps of a way have been told.</param>
/// <param name="findPlace">
/// How many steps of a way are done for somebody who has made others; -1 when the rest doesn't lead him to the goal. Without it nothing but
/// the way's own steps leads along it.
/// </param>
public sealed class KnownWays<TStep>(IReadOnlyList<TStep> answer, List<object> found, Func<IReadOnlyList<TStep>, int> countTold,
    Func<IReadOnlyList<TStep>, IReadOnlyList<TStep>, int>? findPlace = null)
{
    IEnumerable<IReadOnlyList<TStep>> Ways => found.OfType<IReadOnlyList<TStep>>().Prepend(answer).Where(way => way.Count > 0);

    /// <summary>The way on for a player who has made nothing but steps of a known one; otherwise null.</summary>
    public WayOn<TStep>? After(IReadOnlyList<TStep> made) => Best(Ways, made, CountSame);

    /// <summary>The way on from where the player is.</summary>
    /// <param name="other">Leads to the goal, and begins with the player's steps, but for those that led astray.</param>
    /// <param name="made">The player's steps.</param>
    public WayOn<TStep> Choose(IReadOnlyList<TStep> other, IEnumerable<TStep> made)
    {
        TStep[] kept = [.. made.Zip(other).TakeWhile(pair => Equals(pair.First, pair.Second)).Select(pair => pair.First)];
        var best = Best(Ways.Append(other), kept, findPlace ?? CountSame)!;
        // Where all comes back, it was told of another way, which has none of the player's detours.
        if (best.Steps == other && countTold(other) <= best.Done)
            found.Add(other);
        return best;
    }

    WayOn<TStep>? Best(IEnumerable<IReadOnlyList<TStep>> ways, IReadOnlyList<TStep> kept,
        Func<IReadOnlyList<TStep>, IReadOnlyList<TStep>, int> find) =>
        ways.Select(way => new WayOn<TStep>(way, find(way, kept), kept.Count)).Where(way => way.Done >= 0).MinBy(way =>
        {
            var told = countTold(way.Steps);
            // Of equals that of which most comes back for nothing.
            return (way.Steps.Count - Math.Max(way.Done, told), -told);
        });

    static int CountSame(IReadOnlyList<TStep> way, IReadOnlyList<TStep> made) => way.Take(made.Count).SequenceEqual(made) ? made.Count : -1;
}

/// <summary>How a player gets to the goal.</summary>
/// <param name="Steps">All steps of a way there.</param>
/// <param name="Done">So many of them are made, or others that have come to the same.</param>
/// <param name="Kept">So many of the player's own steps stay: only what led astray is to be taken back.</param>
public sealed record WayOn<TStep>(IReadOnlyList<TStep> Steps, int Done, int Kept);
