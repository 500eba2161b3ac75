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

    /// <summary>So many first moves only say where the player starts: alone they are no work.</summary>
    protected virtual int StartMoves => 0;

    protected abstract void Make(TMove move);
    protected abstract void TakeBack();

    /// <summary>
    /// A solution that begins with as many of the player's moves as can stay. Where these follow the known solution, or none can, it is
    /// that one: its hints have been paid for.
    /// </summary>
    public IReadOnlyList<TMove> Solve(IReadOnlyList<TMove> made, IReadOnlyList<TMove> known, CancellationToken cancel = default)
    {
        foreach (var move in made)
            Make(move);
        for (var kept = made.Count; kept > StartMoves; kept--)
        {
            if (made.Take(kept).SequenceEqual(known.Take(kept)))
                break;
            if (Try(cancel))
                return [.. made.Take(kept), .. way];
            TakeBack();
        }
        return known;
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
