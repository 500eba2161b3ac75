using System.Numerics;

namespace Parlour;

/// <summary>
/// Makes the levels of Tangram: outlines that were drawn by hand are cut into small parts, which grow together to pieces that are good to
/// hold. A mode's stages rise by the pieces that are laid on average until the outline is full, see <see cref="TangramSolver.CountLaid"/>.
/// </summary>
public sealed class TangramLevelMaker : LevelMaker
{
    const int Side = 10;
    /// Where so many pieces are laid on average, the snuggest place must not be the right one every time.
    const int Many = 30;
    /// The share of the board by which outlines that follow each other differ at least.
    const double LeastDifference = 1 / 3.0;
    /// A player would hardly tell outlines apart that differ in less.
    const double Alike = 0.05;

    /// <param name="name">What it shows.</param>
    /// <param name="mode">The mode in which it comes, from 1 on.</param>
    /// <param name="corners">Its corners on the board: clockwise, and on whole units.</param>
    /// <param name="pieces">How it is cut where the search finds only slivers. It keeps the place of the board that was found.</param>
    sealed record Figure(string name, int mode, double[][] corners, double[][][]? pieces);

    /// <param name="Level">The level.</param>
    /// <param name="Outline">The number of its outline.</param>
    /// <param name="Laid">The pieces laid on average.</param>
    sealed record Board(TangramLevelData Level, int Outline, double Laid);

    /// <param name="Fewest">How many pieces there are at least.</param>
    /// <param name="Most">How many at the most.</param>
    /// <param name="First">The pieces laid on average in the first stage.</param>
    /// <param name="Last">The same for the last.</param>
    /// <param name="AllDiffer">No two pieces are equal: whoever swaps those tries nothing new, though it would count.</param>
    /// <param name="End">The figure of the last stage; any when there is no name.</param>
    sealed record Batch(int Fewest, int Most, int First, int Last, bool AllDiffer = false, string? End = null);

    static readonly Batch[] Modes =
        [new(4, 5, 4, 30), new(6, 6, 12, 90), new(7, 8, 30, 300), new(10, 11, 150, 1200, AllDiffer: true, End: "Fairy castle")];

    public override int[] Stages => [40, 40, 40, 40];
    public override string Ending => ".json";
    public override string Path(GameMode mode, int stage) => TangramIOManager.GetPath(GameName.TANGRAM, (int)mode + 1, stage);

    public override string[] Make(GameMode mode)
    {
        const int tries = 40_000;
        var (batch, count, seed) = (Modes[(int)mode], Stages[(int)mode], (int)mode * 100_000_000);
        var figures = Array.FindAll(TangramFigureMaker.Read<Figure>(GameName.TANGRAM), figure => figure.mode == (int)mode + 1);
        var outlines = Array.ConvertAll(figures, figure => TangramFigureMaker.ToPolygon(figure.corners));
        var end = Array.FindIndex(figures, figure => figure.name == batch.End);
        var boards = LevelSearch.Try(seed, random => Try(outlines, batch, random), tries);
        // Hard boards are rare, and the outline at the end needs one.
        if (end >= 0)
            boards = boards.Concat(LevelSearch.Try(seed + tries, random => Try([outlines[end]], batch, random), tries / 8)
                .Select(board => board with { Outline = end }));
        var aims = Enumerable.Range(0, count).Select(i => batch.First * Math.Pow((double)batch.Last / batch.First, i / (count - 1.0)));
        var levels = Choose([.. boards.ToLookup(board => board.Outline)], [.. aims], end)
            .Select(board => figures[board.Outline].pieces is { } own ? ToLevel(own, []) : board.Level);
        return [.. (mode == GameMode.EASY ? levels.Skip(1).Prepend(First()) : levels).Select(Json.Write)];
    }

    /// <summary>The player's first board, in which a hand shows the way of each piece: a sailing boat.</summary>
    static TangramLevelData First()
    {
        double[][] deckWithMast = [[4.75, 0], [5.25, 0], [5.25, 7.75], [10, 7.75], [9.4, 8.5], [0.3, 8.5], [0, 7.75], [4.75, 7.75]];
        double[][] keel = [[0.3, 8.5], [9.4, 8.5], [8.2, 10], [0.9, 10]];
        double[][] mainsail = [[4.75, 0.5], [4.75, 7], [0.5, 7]];
        double[][] jib = [[5.25, 1.75], [8.75, 7], [5.25, 7]];
        double[][][] pieces = [deckWithMast, keel, mainsail, jib];
        return ToLevel(pieces, ["tGuide0", "tGuide1", "tGuide2", "tGuide3"]);
    }

    static TangramLevelData ToLevel(double[][][] pieces, List<string> guides) =>
        TangramFigureMaker.ToLevel(pieces.Select(TangramFigureMaker.ToPolygon), guides);

    /// <summary>
    /// Chooses one board of each outline, so that each stage asks about what it should, and no less than the one before, which looks
    /// different. Two outlines change places as long as that makes it better.
    /// </summary>
    /// <param name="boards">The boards of each outline.</param>
    /// <param name="aims">The pieces to be laid on average in each stage.</param>
    /// <param name="end">The outline of the last stage; any when it is negative.</param>
    static IEnumerable<Board> Choose(IEnumerable<Board>[] boards, double[] aims, int end)
    {
        const int tries = 200_000;
        static double Miss(Board board, double aim) => Math.Pow(Math.Log(board.Laid / aim), 2);
        var random = new Random(0);
        var covers = Array.ConvertAll(boards, all => Cover(all.First().Level.canPlaceContainer));
        // The best board of each outline for each stage.
        var best = Array.ConvertAll(boards, all => Array.ConvertAll(aims, aim => all.MinBy(board => Miss(board, aim))!));
        int[] order = [.. Enumerable.Range(0, boards.Length)];
        Board At(int stage) => best[order[stage]][stage];
        bool Follows(int stage) => At(stage).Laid >= At(stage - 1).Laid
            && Difference(covers[order[stage]], covers[order[stage - 1]]) >= LeastDifference;
        // A grand end is worth more than all else: the others find their places round it.
        double Cost() => aims.Select((aim, stage) => Miss(At(stage), aim) + (stage == 0 || Follows(stage) ? 0 : 1)).Sum()
            + (end < 0 || At(aims.Length - 1).Outline == end ? 0 : aims.Length);

        var lowest = Cost();
        for (var i = 0; i < tries; i++)
        {
            var (a, b) = (random.Next(aims.Length), random.Next(order.Length));
            (order[a], order[b]) = (order[b], order[a]);
            if (Cost() is var cost && cost <= lowest)
                lowest = cost;
            else
                (order[a], order[b]) = (order[b], order[a]);
        }
        return aims.Select((_, stage) => At(stage));
    }

    /// <summary>The units of the board that an outline covers, by a point near their middles: slanted sides run through those.</summary>
    static UInt128 Cover(Polygon outline) => Enumerable.Range(0, Side * Side)
        .Where(unit => outline.Contains(new Vector2d(unit % Side + 0.5, unit / Side + 0.45)))
        .Aggregate(UInt128.Zero, (mask, unit) => mask | UInt128.One << unit);

    /// <summary>The share of the board that only one of two outlines covers.</summary>
    static double Difference(UInt128 a, UInt128 b) => (double)UInt128.PopCount(a ^ b) / (Side * Side);

    public override string? Fault(string text, GameMode mode, int stage)
    {
        var level = TangramIOManager.Read(text);
        if (TangramFigureMaker.FindFault(GameName.TANGRAM, level) is { } fault)
            return fault;
        if (Modes[(int)mode].AllDiffer && HasEqualPieces(level))
            return "two of its pieces are equal";
        var solver = new TangramSolver(level);
        if (!(solver.CountLaid(TangramFigureMaker.MostSteps) < Many) && TangramFigureMaker.FindHaste(solver) is { } haste)
            return haste;
        if (TangramFigureMaker.FindFall(GameName.TANGRAM, level, mode, stage) is { } fall)
            return fall;

        var cover = Cover(level.canPlaceContainer);
        var others = Stages.Take((int)mode).SelectMany((count, i) => Load((GameMode)i, count)).Concat(Load(mode, stage - 1))
            .Select(other => Difference(cover, Cover(other.canPlaceContainer))).ToList();
        return others.Exists(difference => difference < Alike) ? "its outline was shown before"
            : stage > 1 && others[^1] < LeastDifference ? "its outline is too much like the one before" : null;
    }

    static IEnumerable<TangramLevelData> Load(GameMode mode, int count) => Enumerable.Range(1, count)
        .Select(stage => TangramIOManager.LoadLevelData(GameName.TANGRAM, (int)mode + 1, stage)).OfType<TangramLevelData>();

    /// <summary>Cuts an outline along straight lines, and joins the parts to pieces.</summary>
    static Board? Try(Polygon[] outlines, Batch batch, Random random)
    {
        var outline = random.Next(outlines.Length);
        var pieces = Cut(outlines[outline], random).ConvertAll(part => (Parts: new List<Polygon> { WithUnits(part) }, Whole: part));
        for (var count = random.Next(batch.Fewest, batch.Most + 1); pieces.Count > count;)
        {
            var smallest = pieces.MinBy(piece => piece.Whole.Area);
            pieces.Remove(smallest);
            var joined = pieces.Select(piece => (piece, Whole: GraphLogicProxy.Join(piece.Parts.Concat(smallest.Parts))))
                .Where(pair => pair.Whole is { vertices.Count: <= 9 }).ToList();
            if (joined.Count == 0)
                return null;
            var (other, whole) = joined[random.Next(joined.Count)];
            pieces.Remove(other);
            pieces.Add(([.. other.Parts, .. smallest.Parts], whole!));
        }

        if (pieces.Count < batch.Fewest || !pieces.TrueForAll(piece => IsGood(piece.Whole, mostCorners: 8)))
            return null;
        var level = TangramFigureMaker.ToLevel(Arrange(pieces.ConvertAll(piece => piece.Whole), random), []);
        if (batch.AllDiffer && HasEqualPieces(level) || TangramFigureMaker.FindFault(GameName.TANGRAM, level) != null)
            return null;
        var solver = new TangramSolver(level);
        return solver.CountLaid(TangramFigureMaker.MostSteps) is { } laid && laid >= batch.First * 0.9 && laid <= batch.Last * 1.1
            && (laid < Many || !solver.IsFilledSnugly()) ? new(level, outline, laid) : null;
    }

    static bool HasEqualPieces(TangramLevelData level) => level.lstPolygon.Select(piece => piece.vertices.ToHashSet())
        .Distinct(HashSet<Vector2d>.CreateSetComparer()).Count() < level.lstPolygon.Count;

    /// <summary>Halves the largest part until all are small.</summary>
    static List<Polygon> Cut(Polygon outline, Random random)
    {
        const int tries = 200;
        const double largest = 5;
        var parts = new List<Polygon> { outline };
        while (parts.MaxBy(part => part.Area) is { Area: > largest } whole)
        {
            var border = WithUnits(whole);
            if (Enumerable.Range(0, tries).Select(_ => Halve(border, random)).FirstOrDefault(halves => halves != null) is not { } halves)
                break;
            parts.Remove(whole);
            parts.AddRange(halves);
        }
        return parts;
    }

    /// <summary>
    /// Cuts a part from one whole unit on its border to another, mostly level or upright: such pieces fit in many places. Null when that
    /// is no good cut.
    /// </summary>
    static Polygon[]? Halve(Polygon border, Random random)
    {
        const double smallest = 1, trace = 1e-6;
        const int slanted = 6;
        var n = border.vertices.Count;
        var (from, to) = (random.Next(n), random.Next(n));
        var (a, b) = (border.vertices[from], border.vertices[to]);
        var way = b - a;
        // Along the border nothing is cut off.
        if ((to - from + n) % n < 2 || (from - to + n) % n < 2)
            return null;
        var isStraight = way.x == 0 || way.y == 0 || (random.Next(slanted) == 0
            && (Math.Abs(way.x) == Math.Abs(way.y) || border.Sides.Any(side => Polygon.Cross(side.To - side.From, way) == 0)));
        if (!isStraight || border.vertices.Exists(v => v != a && v != b && Distance(v, a, b) < trace)
            || !border.Contains((a + b) * 0.5) || border.Intersects(new([a, b])))
            return null;
        var halves = new[] { (from, to), (to, from) }.Select(ends => GraphLogicProxy.Join(
            [new(Enumerable.Range(ends.Item1, (ends.Item2 - ends.Item1 + n) % n + 1).Select(border.At))])!).ToArray();
        return Array.TrueForAll(halves, half => half.Area >= smallest && IsGood(half, int.MaxValue)) ? halves : null;
    }

    /// <summary>The same polygon with a corner on each whole unit that its sides pass.</summary>
    static Polygon WithUnits(Polygon polygon) => new(polygon.Sides.SelectMany(side =>
    {
        var way = side.To - side.From;
        var steps = (int)BigInteger.GreatestCommonDivisor((int)way.x, (int)way.y);
        return Enumerable.Range(0, steps).Select(i => side.From + new Vector2d(way.x / steps, way.y / steps) * i);
    }));

    /// <summary>Mixes the pieces, so that their order tells nothing, and those that touch get tints that can be told apart.</summary>
    static Polygon[] Arrange(List<Polygon> pieces, Random random)
    {
        const int tries = 40;
        var touching = pieces.SelectMany((a, i) => pieces.Take(i).Where(b => GraphLogicProxy.HasSameEdge(a, b)).Select(b => (a, b)))
            .ToList();
        return Enumerable.Range(0, tries).Select(_ =>
        {
            Polygon[] mixed = [.. pieces];
            random.Shuffle(mixed);
            return mixed;
        }).MaxBy(mixed => touching.Min(pair => Math.Abs(Tint(mixed, pair.a) - Tint(mixed, pair.b))))!;
    }

    static float Tint(Polygon[] pieces, Polygon piece) => TangramDefine.Tint(Array.IndexOf(pieces, piece));

    /// <summary>Few corners, none of them a needle, and neither a thin neck nor a narrow gap.</summary>
    static bool IsGood(Polygon polygon, int mostCorners)
    {
        const double sharpest = 25, thinnest = 0.7;
        var (v, n) = (polygon.vertices, polygon.vertices.Count);
        if (n > mostCorners)
            return false;
        for (var i = 0; i < n; i++)
        {
            var (a, b) = (v[(i + n - 1) % n] - v[i], v[(i + 1) % n] - v[i]);
            if (Math.Acos(Math.Clamp(Vector2d.Dot(a, b) / a.Length / b.Length, -1, 1)) * 180 / Math.PI < sharpest)
                return false;
            for (var j = 0; j < n; j++)
                if (j != i && (j + 1) % n != i && Distance(v[i], v[j], v[(j + 1) % n]) < thinnest)
                    return false;
        }
        return true;
    }

    static double Distance(Vector2d point, Vector2d from, Vector2d to)
    {
        var side = to - from;
        var share = Math.Clamp(Vector2d.Dot(point - from, side) / side.LengthSquared, 0, 1);
        return (point - (from + side * share)).Length;
    }
}
