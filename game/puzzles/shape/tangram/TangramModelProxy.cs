namespace Parlour;

/// <summary>The rules of tangrams. Pieces are tested a little smaller than they are, so that they may touch.</summary>
public sealed class TangramModelProxy(TangramModel model)
{
    TangramSolver? solver;

    /// <summary>A piece has to fit into the outline when it is smaller by so much.</summary>
    public const double Slack = 0.05;

    public bool IsGameFinish => model.dicPlacedPolygon.Count >= model.levelData.lstPolygon.Count;

    /// <summary>
    /// Whether the selected piece may lie here. In a guided stage each has only its own place, so that nobody goes astray there.
    /// </summary>
    public bool CanPlaceShape(Polygon polygon) => (model.levelData.lstGuideTransition.Count == 0 || IsInPlace(polygon))
        && model.levelData.canPlaceContainer.Contains(polygon.Offset(-Slack))
        && !model.dicPlacedPolygon.Any(placed => placed.Key != model.selectIndex && IsShapeOverlap(polygon, placed.Value));

    bool IsInPlace(Polygon polygon) =>
        OffsetOf(model.selectIndex, polygon).IsNear(model.levelData.lstStandardPos[model.selectIndex], TangramModel.NearEnough);

    /// <summary>Whether two pieces lie on each other, and not only side by side.</summary>
    public static bool IsShapeOverlap(Polygon polygon1, Polygon polygon2) => polygon1.Bounds.IntersectsWith(polygon2.Bounds)
        && IsShapeOverlap(polygon1, Smaller(polygon1), polygon2, Smallest(polygon2));

    /// <summary>The same for pieces whose smaller selves are known: making them takes longest.</summary>
    public static bool IsShapeOverlap(Polygon polygon1, Polygon smaller1, Polygon polygon2, Polygon smallest2) =>
        smaller1.Intersects(smallest2) || polygon1.Contains(smallest2) || polygon2.Contains(smaller1);

    /// <summary>The first of two pieces as it is tested.</summary>
    public static Polygon Smaller(Polygon polygon) => polygon.Offset(-0.049);

    /// <summary>The second one. It is smaller by a trace more, so that sides which lie on each other don't meet.</summary>
    public static Polygon Smallest(Polygon polygon) => polygon.Offset(-0.051);

    /// <summary>
    /// A solution in which as many pieces as possible stay where they lie: the known one, unless that would take back more. What hints
    /// have placed lies right in either.
    /// </summary>
    /// <param name="placed">The pieces on the board.</param>
    /// <param name="pinned">Those that hints have placed.</param>
    /// <param name="known">Where each piece lies in the known solution.</param>
    /// <param name="cancel">Nobody waits for it any more.</param>
    public TangramTip FindTip(IReadOnlyDictionary<int, Polygon> placed, IEnumerable<int> pinned, IReadOnlyList<Vector2d> known,
        CancellationToken cancel = default)
    {
        // Far more than any of our boards needs. One that was drawn by hand may be too much to search.
        const int mostSteps = 20_000;
        const double trace = 0.01;
        known = Exchange(known, placed);
        var loose = placed.Keys.Except(pinned).ToArray();
        var elsewhere = Array.FindAll(loose, index => !OffsetOf(index, placed[index]).IsNear(known[index], trace));
        var steps = 0;
        foreach (var choice in Enumerable.Range(0, 1 << loose.Length).Where(choice => int.PopCount(choice) < elsewhere.Length)
            .OrderBy(int.PopCount))
        {
            cancel.ThrowIfCancellationRequested();
            if (steps >= mostSteps)
                break;
            var wrong = loose.Where((_, i) => (choice >> i & 1) != 0).ToArray();
            var right = placed.Where(piece => !wrong.Contains(piece.Key)).ToDictionary();
            solver ??= new(model.levelData);
            if (solver.Complete(right, mostSteps - steps, prefersAnswer: true) is { } added)
                return new([.. model.levelData.lstPolygon.Select((_, index) =>
                    added.TryGetValue(index, out var at) ? at : OffsetOf(index, right[index]))], wrong);
            steps += solver.Steps + 1;
        }
        return new(known, elsewhere);
    }

    /// <summary>
    /// The same solution, but a piece that lies where its equal belongs changes places with it. Nobody can tell them apart.
    /// </summary>
    Vector2d[] Exchange(IReadOnlyList<Vector2d> solution, IReadOnlyDictionary<int, Polygon> placed)
    {
        var (pieces, places) = (model.levelData.lstPolygon, solution.ToArray());
        foreach (var (index, lying) in placed)
        {
            var there = Enumerable.Range(0, places.Length).FirstOrDefault(
                piece => pieces[piece].Translate(places[piece]).IsSame(lying, TangramModel.NearEnough), index);
            (places[index], places[there]) = (places[there], places[index]);
        }
        return places;
    }

    /// <summary>How far a piece lies from the board's upper left corner.</summary>
    public Vector2d OffsetOf(int index, Polygon lying) => lying.vertices[0] - model.levelData.lstPolygon[index].vertices[0];

    /// <summary>
    /// Places for the selected piece near a point, the best first: with a corner on one of the level's points, then on whole units,
    /// those towards the middle of the board before the others.
    /// </summary>
    /// <param name="corner">The upper left corner of the piece, in units of the board.</param>
    public IEnumerable<Vector2d> GetAroundPos(Vector2d corner)
    {
        const double reach = 1.05;
        var (level, piece) = (model.levelData, model.levelData.lstPolygon[model.selectIndex]);
        var onPoints = from point in level.basePoint
                       let offsets = piece.vertices.Select(v => point - v).Where(at => (at - corner).IsNear(default, reach)).ToList()
                       where offsets.Count > 0
                       select offsets.MinBy(at => Vector2d.DistanceSquared(at, corner));
        foreach (var at in onPoints.OrderBy(at => Vector2d.DistanceSquared(at, corner)))
            yield return at;

        var (x, y) = (Math.Round(corner.x), Math.Round(corner.y));
        var sx = x + piece.Bounds.Width * 0.5 >= level.columnCount / 2 ? -1 : 1;
        var sy = y + piece.Bounds.Height * 0.5 >= level.lineCount / 2 ? -1 : 1;
        foreach (var (dx, dy) in new[] { (0, 0), (sx, sy), (0, sy), (sx, 0), (-sx, sy), (sx, -sy), (-sx, 0), (0, -sy), (-sx, -sy) })
            yield return new(x + dx, y + dy);
    }
}

/// <summary>What a hint knows.</summary>
/// <param name="Solution">Where each piece belongs.</param>
/// <param name="Wrong">The pieces that bar that.</param>
public sealed record TangramTip(IReadOnlyList<Vector2d> Solution, int[] Wrong);
