namespace Parlour;

/// <summary>Finds somebody on a way to the goal.</summary>
/// <param name="way">All steps of the way.</param>
/// <param name="made">The steps that somebody has made.</param>
/// <param name="last">No later place counts.</param>
/// <returns>The last place from which the rest of the way leads to the goal for him, as the number of steps before it; -1 when none does.</returns>
public delegate int PlaceOnWay<TStep>(IReadOnlyList<TStep> way, IReadOnlyList<TStep> made, int last);

/// <summary>
/// The ways to a stage's goal that are known: the level's own, and those that were found for a player who had gone another. Hints take the
/// one on which least is left to tell.
/// </summary>
/// <param name="answer">The level's own.</param>
/// <param name="countTold">How many steps of a way have been told.</param>
/// <param name="find">Where other steps can come to the same; else only somebody who has made its steps is on a way.</param>
public sealed class KnownWays<TStep>(IReadOnlyList<TStep> answer, Func<IReadOnlyList<TStep>, int> countTold, PlaceOnWay<TStep>? find = null)
{
    readonly PlaceOnWay<TStep> find = find ?? CountSame;
    readonly List<IReadOnlyList<TStep>> ways = [answer];

    /// <summary>The way on for a player who has only made the steps of a known one; otherwise null.</summary>
    public WayOn<TStep>? After(IReadOnlyList<TStep> made) => Best(made, CountSame);

    /// <summary>The way on from where the player is. The one that was found is known from now on.</summary>
    /// <param name="found">Leads to the goal, and begins with the player's steps, but for those that led astray.</param>
    /// <param name="made">The player's steps.</param>
    public WayOn<TStep> Choose(IReadOnlyList<TStep> found, IEnumerable<TStep> made)
    {
        TStep[] kept = [.. made.Zip(found).TakeWhile(pair => Equals(pair.First, pair.Second)).Select(pair => pair.First)];
        // The player may have run in circles: they are no part of the way.
        var way = new List<TStep>();
        while (find(found, way, kept.Length) is var place && place < kept.Length)
            way.Add(found[place]);
        ways.Add([.. way, .. found.Skip(kept.Length)]);
        return Best(kept, find)!;
    }

    WayOn<TStep>? Best(IReadOnlyList<TStep> made, PlaceOnWay<TStep> find) =>
        ways.Select(way => new WayOn<TStep>(way, find(way, made, way.Count), made.Count)).Where(way => way.Done >= 0)
            .MinBy(way => way.Steps.Count - Math.Max(way.Done, countTold(way.Steps)));

    static int CountSame(IReadOnlyList<TStep> way, IReadOnlyList<TStep> made, int last) =>
        way.Take(made.Count).SequenceEqual(made) ? made.Count : -1;
}

/// <summary>How a player gets to the goal.</summary>
/// <param name="Steps">All steps of a way there.</param>
/// <param name="Done">So many of them are made, or others that have come to the same.</param>
/// <param name="Kept">So many of the player's own steps stay: only what led astray is to be taken back.</param>
public sealed record WayOn<TStep>(IReadOnlyList<TStep> Steps, int Done, int Kept);
