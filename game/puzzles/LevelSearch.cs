namespace Parlour;

/// <summary>How level makers find good levels: many tries on all cores, none twice, and an even choice along a measured grade.</summary>
public static class LevelSearch
{
    /// <summary>
    /// What random tries bring, in the order of their seeds, so that it is the same on any number of cores. It goes on until the
    /// caller has enough.
    /// </summary>
    /// <param name="seed">The first seed. Modes and sizes need seeds far apart.</param>
    /// <param name="attempt">Makes a level, or null when it isn't a good one.</param>
    /// <param name="most">How many tries there are at the most.</param>
    /// <param name="portion">How many run at first before the caller gets to see any: few, where each takes long.</param>
    public static IEnumerable<T> Try<T>(int seed, Func<Random, T?> attempt, int most = int.MaxValue, int portion = 64) where T : class
    {
        // Short portions at first: a level that is found at once shouldn't cost a thousand tries.
        for (var from = 0L; from < most; from += portion, portion = Math.Min(portion * 2, 4096))
        {
            var first = from;
            var found = ParallelEnumerable.Range(0, (int)Math.Min(portion, most - from)).AsOrdered()
                .Select(i => attempt(new Random(unchecked((int)(seed + first + i))))).ToArray();
            foreach (var level in found)
                if (level != null)
                    yield return level;
        }
    }

    /// <summary>
    /// Chooses levels whose grades rise evenly from the lowest to the highest that there is, or along the given ones. No two of
    /// them are alike.
    /// </summary>
    /// <param name="levels">All that there are to choose from.</param>
    /// <param name="count">How many are wanted.</param>
    /// <param name="grade">How hard a level is.</param>
    /// <param name="isAlike">Whether a player would take two levels for the same.</param>
    /// <param name="wanted">The grade of the first and of the last.</param>
    public static List<T> Spread<T>(IEnumerable<T> levels, int count, Func<T, double> grade, Func<T, T, bool>? isAlike = null,
        (double First, double Last)? wanted = null) where T : class
    {
        var all = levels.Select(level => (Level: level, Grade: grade(level))).OrderBy(l => l.Grade).ToList();
        if (all.Count < count)
            throw new ArgumentException($"There are only {all.Count} levels to choose {count} from.");
        var (first, last) = wanted ?? (all[0].Grade, all[^1].Grade);

        var chosen = new List<(T Level, double Grade)>();
        for (var i = 0; i < count; i++)
        {
            var aim = Between((first, last), i, count);
            // Whether two are alike takes long to see, so the nearest comes first, and no other is looked at once one fits.
            var next = all.OrderBy(l => Math.Abs(l.Grade - aim)).SkipWhile(l =>
                chosen.Exists(c => c.Level == l.Level || isAlike?.Invoke(c.Level, l.Level) == true)).FirstOrDefault();
            chosen.Add(next.Level == null ? throw new ArgumentException($"All but {chosen.Count} levels are alike.") : next);
        }
        return [.. chosen.OrderBy(c => c.Grade).Select(c => c.Level)];
    }

    /// <summary>What a stage should be like when the first and the last of so many are known.</summary>
    public static double Between((double First, double Last) range, int at, int count) =>
        range.First + (range.Last - range.First) * at / Math.Max(1, count - 1);
}
