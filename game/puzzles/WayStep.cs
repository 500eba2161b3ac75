namespace Parlour;

/// <summary>A step of a way. It is known by all that leads there: after others it leads elsewhere.</summary>
public sealed record WayStep<TStep>(WayStep<TStep>? Before, TStep Step)
{
    /// Else it would have to ask all steps before it each time.
    readonly int hash = HashCode.Combine(Before, Step);

    public override int GetHashCode() => hash;
}

public static class WayStep
{
    /// <summary>The steps of a way.</summary>
    /// <param name="way">What is done at each.</param>
    /// <param name="known">
    /// Steps that are kept. Where the way begins like others it shares theirs: so long ones need little room, and are soon compared.
    /// </param>
    public static IEnumerable<WayStep<TStep>> Along<TStep>(IEnumerable<TStep> way, HashSet<object>? known = null)
    {
        WayStep<TStep>? last = null;
        foreach (var step in way)
        {
            last = new(last, step);
            if (known?.TryGetValue(last, out var same) == true)
                last = (WayStep<TStep>)same;
            yield return last;
        }
    }
}
