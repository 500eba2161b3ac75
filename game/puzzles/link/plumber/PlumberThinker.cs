namespace Parlour;

/// <summary>
/// Somebody who thinks. He turns each pipe that can lie in only one way beside its neighbours. Then he looks at all cells that are still
/// in doubt, asks of each where its water would run, and strikes out what can't be. He never guesses: a board that he solves has one
/// answer.
/// </summary>
public sealed class PlumberThinker : PlumberPlayer
{
    /// The ways that he hasn't struck out.
    readonly int[][][] left;

    public PlumberThinker(PipeBoard board) : base(board)
    {
        left = [.. ways];
        TurnForced();
        Doubts = InDoubt().Length;
        while (InDoubt() is { Length: > 0 } doubts && Look(doubts))
        {
            Rounds++;
            TurnForced();
        }
    }

    /// <summary>The cells at which he has to look, since their neighbours don't tell how they lie.</summary>
    public int Doubts { get; }

    /// <summary>How often he looks at those that are left: some can be told only when others lie.</summary>
    public int Rounds { get; }

    public bool HasSolved => InDoubt().Length == 0;

    int[] InDoubt() => [.. Enumerable.Range(0, left.Length).Where(cell => left[cell].Length > 1)];

    void TurnForced()
    {
        bool again;
        do
        {
            again = false;
            foreach (var cell in InDoubt())
                if (Array.FindAll(left[cell], way => Fits(cell, way)) is [var only])
                    (left[cell], again) = ([only], true);
        }
        while (again);
    }

    /// <summary>Open sides meet open ones, as far as pipes lie already or are open whichever way they lie.</summary>
    bool Fits(int cell, int[] way)
    {
        for (var side = 0; side < Sides; side++)
            if (IsEdge(cell, side) ? way[side] > 0
                : !Array.Exists(left[next[cell][side]], other => other[Opposite(side)] > 0 == way[side] > 0))
                return false;
        return true;
    }

    /// <summary>Strikes out ways of these cells. False when there is nothing more to be found out.</summary>
    bool Look(int[] doubts)
    {
        var possible = Array.ConvertAll(doubts, cell => Array.FindAll(left[cell], way => Runs(cell, way)));
        var found = false;
        foreach (var (cell, now) in doubts.Zip(possible))
        {
            found |= now.Length < left[cell].Length;
            left[cell] = now;
        }
        return found;
    }

    /// <summary>Nothing tells against a way: the water of each pipe can come to a basin of its colour.</summary>
    bool Runs(int cell, int[] way)
    {
        for (var side = 0; side < Sides; side++)
            if (way[side] > 0 && !Runs(cell, way, side))
                return false;
        return true;
    }

    bool Runs(int cell, int[] way, int from)
    {
        var (water, reached, isOpen) = (0, new List<int>(), false);
        var passed = new HashSet<(int Cell, int Pipe)>();
        Follow(cell, from);
        // What is closed, such as a ring, gets no more water and no other basin.
        return Array.Exists(basins, color => reached.TrueForAll(basin => basin == color)
            && (isOpen ? (water & color) == water : reached.Count > 0 && water == color));

        // Along all pipes that lie, up to the next cells in doubt.
        void Follow(int at, int entry)
        {
            if (at != cell && left[at].Length > 1)
            {
                isOpen = true;
                return;
            }
            var pipe = (at == cell ? way : left[at][0])[entry];
            if (!passed.Add((at, pipe)))
                return;
            water |= valves[at];
            if (basins[at] > 0)
                reached.Add(basins[at]);
            for (var side = 0; side < Sides; side++)
                if ((pipe >> side & 1) > 0)
                    Follow(next[at][side], Opposite(side));
        }
    }
}
