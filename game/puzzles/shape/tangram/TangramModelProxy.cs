namespace Parlour;

/// <summary>The rules of tangrams. Pieces are tested a little smaller than they are, so that they may touch.</summary>
public sealed class TangramModelProxy(TangramModel model)
{
    public bool IsGameFinish => model.dicPlacedPolygon.Count >= model.levelData.lstPolygon.Count;

    /// <summary>Whether the selected piece may lie here.</summary>
    public bool CanPlaceShape(Polygon polygon) => model.levelData.canPlaceContainer.Contains(polygon.Offset(-0.05))
        && !model.dicPlacedPolygon.Any(placed => placed.Key != model.selectIndex && IsShapeOverlap(polygon, placed.Value));

    /// <summary>Two distances, so that sides which lie on each other don't meet.</summary>
    public static bool IsShapeOverlap(Polygon polygon1, Polygon polygon2)
    {
        if (!polygon1.Bounds.IntersectsWith(polygon2.Bounds))
            return false;
        var (a, b) = (polygon1.Offset(-0.049), polygon2.Offset(-0.051));
        return a.Intersects(b) || polygon1.Contains(b) || polygon2.Contains(a);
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
