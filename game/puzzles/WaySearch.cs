namespace Parlour;

/// <summary>
/// Looks for the way on through a stage by trying moves and taking them back. What has led nowhere once does so again, whatever the
/// way there.
/// </summary>
public abstract class WaySearch<TMove>
{
    readonly HashSet<string> lost = [];
    readonly List<TMove> way = [];

    protected abstract bool IsSolved { get; }

    /// <summary>A text for all that decides how the stage goes on.</summary>
    protected abstract string Key { get; }

    /// <summary>What is allowed now, the best first.</summary>
    protected abstract List<TMove> Moves { get; }

    /// <summary>One sees already that no way leads on.</summary>
    protected virtual bool IsHopeless => false;

    protected abstract void Make(TMove move);
    protected abstract void TakeBack();

    /// <summary>The way on after some moves, of which as many stay as can. Null when none of them can.</summary>
    public WayOn<TMove>? Find(IReadOnlyList<TMove> made, CancellationToken cancel = default)
    {
        foreach (var move in made)
            Make(move);
        for (var kept = made.Count; kept > 0; kept--)
        {
            if (Try(cancel))
                return new(kept, way);
            TakeBack();
        }
        return null;
    }

    bool Try(CancellationToken cancel)
    {
        cancel.ThrowIfCancellationRequested();
        if (IsSolved)
            return true;
        if (!lost.Add(Key) || IsHopeless)
            return false;
        foreach (var move in Moves)
        {
            Make(move);
            way.Add(move);
            if (Try(cancel))
                return true;
            way.RemoveAt(way.Count - 1);
            TakeBack();
        }
        return false;
    }
}
