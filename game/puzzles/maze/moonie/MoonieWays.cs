namespace Parlour;

/// <summary>A slide from one resting place to another.</summary>
/// <param name="Paints">The cells that the figure enters.</param>
/// <param name="Leaves">No way leads back from there.</param>
public readonly record struct MoonieSlide(int To, ulong Paints, Direction Direction, bool Leaves = false);

/// <summary>Where the figure rests, and what is painted: one bit for each cell that it can enter.</summary>
public readonly record struct MoonieState(int Place, ulong Painted)
{
    public MoonieState After(MoonieSlide slide) => new(slide.To, Painted | slide.Paints);
}

/// <summary>
/// The slides between the resting places of a board. Among some places the figure can go to and fro as it likes, and paint all that lies
/// there. So only a slide that leaves them for good can go wrong.
/// </summary>
public sealed class MoonieWays
{
    /// One bit for each.
    const int MostCells = 64;

    readonly ulong all;
    readonly MoonieSlide[][] slides;
    /// By place: what can still be painted from there, what of it before leaving anything for good, and the slides that do leave.
    readonly ulong[] reach, stay;
    readonly MoonieSlide[][] exits;

    MoonieWays(MoonieModel model, int[] open)
    {
        (all, slides) = (ulong.MaxValue >> (MostCells - open.Length), new MoonieSlide[open.Length][]);
        (reach, stay, exits) = (new ulong[open.Length], new ulong[open.Length], new MoonieSlide[open.Length][]);
        Array.Fill(slides, []);
        var start = Array.IndexOf(open, model.Player);
        Start = new(start, 1ul << start);
        var waiting = new Stack<int>([start]);
        while (waiting.TryPop(out var place))
            if (slides[place].Length == 0)
                foreach (var slide in slides[place] = [.. FindSlides(model, open, place)])
                    waiting.Push(slide.To);

        // Where the figure can get from each place.
        var places = Array.ConvertAll(slides, from => from.Aggregate(0ul, (cells, slide) => cells | 1ul << slide.To));
        for (var via = 0; via < places.Length; via++)
            for (var place = 0; place < places.Length; place++)
                if (Has(places[place], via))
                    places[place] |= places[via];

        for (var place = 0; place < places.Length; place++)
            for (var i = 0; i < slides[place].Length; i++)
                slides[place][i] = slides[place][i] with { Leaves = !CanGo(slides[place][i].To, place) };
        for (var place = 0; place < places.Length; place++)
        {
            var leaving = new List<MoonieSlide>();
            for (var from = 0; from < places.Length; from++)
                if (CanGo(place, from))
                    foreach (var slide in slides[from])
                    {
                        reach[place] |= slide.Paints;
                        // From where no way leads back, the place has been left for good already.
                        if (!CanGo(from, place))
                            continue;
                        if (slide.Leaves)
                            leaving.Add(slide);
                        else
                            stay[place] |= slide.Paints;
                    }
            exits[place] = [.. leaving];
        }

        bool CanGo(int from, int to) => from == to || Has(places[from], to);
    }

    public MoonieState Start { get; }

    /// <summary>The figure can leave something unpainted for good.</summary>
    public bool CanGetLost => Enumerable.Range(0, slides.Length).Any(cell => cell != Start.Place && CanMiss(cell));

    /// <summary>The ways of a board; null when it has too many cells to paint.</summary>
    public static MoonieWays? For(MoonieLevelData level)
    {
        var model = new MoonieModel(level);
        int[] open = [.. Enumerable.Range(0, model.Cells.Count).Where(model.CanWalk)];
        return open.Length > MostCells ? null : new(model, open);
    }

    public MoonieSlide[] From(int place) => slides[place];

    public MoonieState After(MoonieState state, Direction direction) =>
        state.After(Array.Find(slides[state.Place], slide => slide.Direction == direction));

    /// <summary>Where slides lead the figure, one after the other, when these have been made.</summary>
    public IEnumerable<int> Places(IEnumerable<Direction> made, IEnumerable<Direction> next)
    {
        var now = made.Aggregate(Start, After);
        foreach (var direction in next)
            yield return (now = After(now, direction)).Place;
    }

    public bool IsSolved(MoonieState state) => state.Painted == all;

    /// <summary>Everything can still be painted.</summary>
    public bool HasWay(MoonieState state)
    {
        var painted = state.Painted | stay[state.Place];
        if (painted == all)
            return true;
        if ((painted | reach[state.Place]) == all)
            foreach (var exit in exits[state.Place])
                if (HasWay(new(exit.To, painted | exit.Paints)))
                    return true;
        return false;
    }

    /// <summary>
    /// How many slides of a solution are done when these have been made; -1 when it doesn't lead on from there. However the figure has slid
    /// about: what counts is that the rest, from where it is now, paints all that is left.
    /// </summary>
    public int FindPlace(IReadOnlyList<Direction> solution, IReadOnlyList<Direction> made)
    {
        var (now, place) = (made.Aggregate(Start, After), solution.Count);
        while (place >= 0 && !IsSolvedBy(solution.Skip(place), now))
            place--;
        return place;
    }

    bool IsSolvedBy(IEnumerable<Direction> way, MoonieState state)
    {
        foreach (var direction in way)
        {
            var slide = Array.Find(slides[state.Place], slide => slide.Direction == direction);
            // Against a wall.
            if (slide.Paints == 0)
                return false;
            state = state.After(slide);
        }
        return IsSolved(state);
    }

    static IEnumerable<MoonieSlide> FindSlides(MoonieModel model, int[] open, int place)
    {
        foreach (var direction in Enum.GetValues<Direction>())
        {
            model.Enter(open[place]);
            var path = model.FindPath(direction).ConvertAll(cell => Array.IndexOf(open, cell));
            if (path.Count > 0)
                yield return new(path[^1], path.Aggregate(0ul, (cells, cell) => cells | 1ul << cell), direction);
        }
    }

    /// <summary>A way that doesn't paint a cell leads to where the cell can't be painted any more.</summary>
    bool CanMiss(int cell)
    {
        var (seen, waiting) = (1ul << Start.Place, new Stack<int>([Start.Place]));
        while (waiting.TryPop(out var place))
        {
            if (!Has(reach[place], cell))
                return true;
            foreach (var slide in slides[place])
                if (!Has(slide.Paints, cell) && !Has(seen, slide.To))
                {
                    seen |= 1ul << slide.To;
                    waiting.Push(slide.To);
                }
        }
        return false;
    }

    static bool Has(ulong cells, int cell) => (cells >> cell & 1) != 0;
}
