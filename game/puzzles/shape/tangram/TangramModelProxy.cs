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

    bool IsInPlace(Polygon polygon) => (polygon.vertices[0] - model.levelData.lstPolygon[model.selectIndex].vertices[0])
        .IsNear(model.levelData.lstStandardPos[model.selectIndex], TangramModel.NearEnough);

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
    /// Where a hint lays the first piece that waits. If the board can be completed as it lies, nothing has to make room; otherwise as
    /// few of the player's pieces as possible are taken for wrong. What hints have placed is always right.
    /// </summary>
    public Vector2d FindTipPlace()
    {
        // Enough for the largest of our boards. One that was drawn by hand may be too much to search.
        const int mostSteps = 20_000, mostChoices = 256;
        solver ??= new(model.levelData);
        var (index, steps) = (model.FirstWaiting, 0);
        var loose = model.dicPlacedPolygon.Keys.Except(model.lstTipPlacedShape).ToArray();
        foreach (var choice in Enumerable.Range(0, 1 << loose.Length).OrderBy(int.PopCount).Take(mostChoices))
        {
            var wrong = loose.Where((_, i) => (choice >> i & 1) != 0).ToHashSet();
            var right = model.dicPlacedPolygon.Where(placed => !wrong.Contains(placed.Key)).ToDictionary();
            if (solver.Complete(right, mostSteps - steps, prefersAnswer: true) is { } found)
                return found[index];
            steps += solver.Steps;
        }
        return model.levelData.lstStandardPos[index];
    }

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
