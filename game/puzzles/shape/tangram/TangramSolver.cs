namespace Parlour;

/// <summary>
/// Fills the outline of a tangram by the rules that the player meets: pieces lie where they could be dropped, and don't overlap.
/// </summary>
public sealed class TangramSolver
{
    readonly TangramLevelData level;
    readonly Place[][] places;
    int mostSteps;
    bool largestFirst;

    public TangramSolver(TangramLevelData level)
    {
        this.level = level;
        places = [.. level.lstPolygon.Select((_, piece) => FindPlaces(piece).ToArray())];
    }

    /// <summary>How many pieces were laid the last time, right or wrong.</summary>
    public int Steps { get; private set; }

    /// <summary>Adds the pieces that are missing, always the one with the fewest places first.</summary>
    /// <param name="lying">The pieces that stay where they are.</param>
    /// <param name="mostSteps">After so many pieces laid it gives up.</param>
    /// <param name="prefersAnswer">It tries the level's own answer before anything else.</param>
    /// <returns>Where the added pieces lie; null when it can't be done, or when it has given up.</returns>
    public Dictionary<int, Vector2d>? Complete(IReadOnlyDictionary<int, Polygon> lying, int mostSteps, bool prefersAnswer = false)
    {
        (this.mostSteps, Steps) = (mostSteps, 0);
        var stay = lying.Select(piece => PlaceOf(piece.Key, piece.Value)).ToArray();
        var left = places.Where((_, piece) => !lying.ContainsKey(piece))
            .Select(all => all.Where(place => !Array.Exists(stay, place.Overlaps)))
            .Select(free => (prefersAnswer ? free.OrderBy(place => !place.IsAnswer) : free).ToArray()).ToArray();
        var found = new Dictionary<int, Vector2d>();
        return Array.TrueForAll(left, free => free.Length > 0) && Lay(left, found) ? found : null;
    }

    /// <summary>
    /// How many pieces are laid on average until the outline is full: what it asks of somebody who always takes the piece with the fewest
    /// places, tries these in any order, and takes back what leads nowhere. All ways are tried, so that no lucky first one counts.
    /// </summary>
    /// <param name="mostSteps">After so many pieces laid it gives up.</param>
    /// <param name="largestFirst">It takes the largest piece instead, as people do: that tells apart what leaves little choice.</param>
    /// <returns>Null when it has given up.</returns>
    public double? CountLaid(int mostSteps, bool largestFirst = false)
    {
        (this.mostSteps, this.largestFirst, Steps) = (mostSteps, largestFirst, 0);
        var (laid, isFull) = TryAll(places);
        return isFull && Steps < mostSteps ? laid : null;
    }

    /// <summary>
    /// Whether a careless player fills the outline: somebody who always lays the piece that lies snuggest, with the largest share of its
    /// sides on others or on the outline, chooses at random between equals, and takes nothing back.
    /// </summary>
    public bool IsFilledSnugly()
    {
        const int plays = 20;
        var random = new Random(0);
        var onOutline = places.SelectMany(all => all).ToDictionary(place => place, place => place.ShareOn(level.canPlaceContainer));
        return Enumerable.Range(0, plays).Any(_ => LaySnugly(new(onOutline), random));
    }

    bool LaySnugly(Dictionary<Place, double> snugness, Random random)
    {
        const int decimals = 6;
        var left = places;
        while (left is { Length: > 0 })
        {
            var free = left.SelectMany(all => all).ToArray();
            var best = free.Max(place => Math.Round(snugness[place], decimals));
            var equals = Array.FindAll(free, place => Math.Round(snugness[place], decimals) >= best);
            var next = equals[random.Next(equals.Length)];
            left = Without(Array.Find(left, all => all.Contains(next))!, next, left);
            foreach (var place in left?.SelectMany(all => all) ?? [])
                snugness[place] += place.ShareOn(next.Whole);
        }
        return left != null;
    }

    bool Lay(Place[][] left, Dictionary<int, Vector2d> found)
    {
        if (left.Length == 0)
            return true;
        var next = left.MinBy(free => free.Length)!;
        foreach (var place in next)
        {
            if (Steps >= mostSteps)
                return false;
            Steps++;
            if (Without(next, place, left) is not { } rest || !Lay(rest, found))
                continue;
            found[place.Piece] = place.At;
            return true;
        }
        return false;
    }

    (double Laid, bool IsFull) TryAll(Place[][] left)
    {
        if (left.Length == 0)
            return (0, true);
        var next = (largestFirst ? left.MaxBy(free => free[0].Area) : left.MinBy(free => free.Length))!;
        var (good, laidWell, laidInVain) = (0, 0.0, 0.0);
        foreach (var place in next)
        {
            if (Steps >= mostSteps)
                break;
            Steps++;
            var (laid, isFull) = Without(next, place, left) is { } rest ? TryAll(rest) : (0, false);
            if (isFull)
                (good, laidWell) = (good + 1, laidWell + laid + 1);
            else
                laidInVain += laid + 1;
        }
        // In a random order a place in vain comes before all of n good ones with a chance of 1 / (n + 1).
        return good == 0 ? (laidInVain, false) : (laidWell / good + laidInVain / (good + 1), true);
    }

    /// <summary>The places that are left to the other pieces when one lies. Null when there is none for one of them.</summary>
    static Place[][]? Without(Place[] next, Place lying, Place[][] left)
    {
        var rest = left.Where(free => free != next).Select(free => Array.FindAll(free, other => !lying.Overlaps(other))).ToArray();
        return Array.TrueForAll(rest, free => free.Length > 0) ? rest : null;
    }

    /// <summary>Wherever a piece can be dropped on the empty board: on whole units, or with a corner on a point of the level.</summary>
    IEnumerable<Place> FindPlaces(int piece)
    {
        var (whole, answer) = (level.lstPolygon[piece], level.lstStandardPos[piece]);
        var (inside, smaller, smallest) = (whole.Offset(-TangramModelProxy.Slack), TangramModelProxy.Smaller(whole),
            TangramModelProxy.Smallest(whole));
        var onUnits = from x in Enumerable.Range(0, level.columnCount)
                      from y in Enumerable.Range(0, level.lineCount)
                      select new Vector2d(x, y);
        var onPoints = from point in level.basePoint from corner in whole.vertices select point - corner;
        return onUnits.Concat(onPoints).DistinctBy(at => (Math.Round(at.x, 3), Math.Round(at.y, 3)))
            .Where(at => level.canPlaceContainer.Contains(inside.Translate(at)))
            .Select(at => new Place(piece, at, at.IsNear(answer, TangramModel.NearEnough),
                whole.Translate(at), smaller.Translate(at), smallest.Translate(at)));
    }

    Place PlaceOf(int piece, Polygon lying)
    {
        var at = lying.vertices[0] - level.lstPolygon[piece].vertices[0];
        return Array.Find(places[piece], place => place.At.IsNear(at, 1e-6))
            ?? new(piece, at, false, lying, TangramModelProxy.Smaller(lying), TangramModelProxy.Smallest(lying));
    }

    /// <summary>A piece where it could lie. Making its smaller selves takes long, so they are moved with it.</summary>
    sealed class Place(int piece, Vector2d at, bool isAnswer, Polygon whole, Polygon smaller, Polygon smallest)
    {
        readonly Dictionary<Place, bool> known = [];
        readonly SKRect bounds = whole.Bounds;

        public int Piece => piece;
        public Vector2d At => at;
        public bool IsAnswer => isAnswer;
        public Polygon Whole => whole;
        /// Rounded, since equal pieces are turned, and shouldn't differ by a trace.
        public double Area { get; } = Math.Round(whole.Area, 3);
        Polygon Smallest => smallest;

        /// <summary>The share of this piece's sides that lie on those of another polygon.</summary>
        public double ShareOn(Polygon other) => whole.Sides.Sum(side => other.Sides.Sum(edge => Shared(side, edge)))
            / whole.Sides.Sum(side => (side.To - side.From).Length);

        static double Shared((Vector2d From, Vector2d To) side, (Vector2d From, Vector2d To) edge)
        {
            const double trace = 0.01;
            var length = (side.To - side.From).Length;
            var (along, toFrom, toEnd) = ((side.To - side.From) * (1 / length), edge.From - side.From, edge.To - side.From);
            if (Math.Abs(Polygon.Cross(along, toFrom)) > trace || Math.Abs(Polygon.Cross(along, toEnd)) > trace)
                return 0;
            var (from, to) = (Vector2d.Dot(along, toFrom), Vector2d.Dot(along, toEnd));
            return Math.Max(0, Math.Min(length, Math.Max(from, to)) - Math.Max(0, Math.Min(from, to)));
        }

        public bool Overlaps(Place other)
        {
            if (!bounds.IntersectsWith(other.bounds))
                return false;
            if (!known.TryGetValue(other, out var overlaps))
                known[other] = overlaps = TangramModelProxy.IsShapeOverlap(whole, smaller, other.Whole, other.Smallest);
            return overlaps;
        }
    }
}
