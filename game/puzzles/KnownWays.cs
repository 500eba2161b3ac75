namespace Parlour;

/// <summary>
/// The ways to a stage's goal that are known: the level's own, and those that were found for a player who had gone another. From each point
/// hints take the same one every time, so what they have told there comes back.
/// </summary>
/// <param name="answer">The level's own.</param>
public sealed class KnownWays<TStep>(IReadOnlyList<TStep> answer)
{
    /// What was found begins with steps of the player's own, which may run in circles: it is worth following only behind them.
    /// A stage that somebody has drawn may come without a way.
    readonly List<(IReadOnlyList<TStep> Steps, int Start)> ways = answer.Count > 0 ? [(answer, 0)] : [];

    /// <summary>The way that goes on after these steps; null when none is known.</summary>
    public IReadOnlyList<TStep>? After(IReadOnlyList<TStep> done) =>
        ways.Find(way => way.Start <= done.Count && way.Steps.Take(done.Count).SequenceEqual(done)).Steps;

    /// <summary>The known way that goes on from where the player is; where there is none, the one that was found becomes it.</summary>
    /// <param name="found">Leads to the goal.</param>
    /// <param name="made">The player's steps.</param>
    /// <returns>The way, and with how many of its steps the player has begun: only what led astray is to be taken back.</returns>
    public (IReadOnlyList<TStep> Way, int Kept) Choose(IReadOnlyList<TStep> found, IEnumerable<TStep> made)
    {
        var kept = made.Zip(found).TakeWhile(pair => Equals(pair.First, pair.Second)).Count();
        if (After([.. found.Take(kept)]) is { } known)
            return (known, kept);
        ways.Add((found, kept));
        return (found, kept);
    }
}
