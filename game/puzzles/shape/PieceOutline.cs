using Clipper2Lib;

namespace Parlour;

/// <summary>
/// The outlines of pieces as they are drawn:
/// a little smaller than their place, so that neighbours stay apart, and rounded.
/// </summary>
public static class PieceOutline
{
    /// <summary>One outline round all cells.</summary>
    public static SKPath Around(IEnumerable<SKRect> cells, float inset, float radius)
    {
        var paths = new PathsD(cells.Select(cell =>
            Clipper.MakePath([cell.Left, cell.Top, cell.Right, cell.Top, cell.Right, cell.Bottom, cell.Left, cell.Bottom])));
        return Draw(Clipper.Union(paths, FillRule.NonZero), inset, radius);
    }

    public static SKPath Of(IEnumerable<SKPoint> corners, float inset, float radius) =>
        Draw([new PathD(corners.Select(corner => new PointD(corner.X, corner.Y)))], inset, radius);

    static SKPath Draw(PathsD paths, float inset, float radius)
    {
        const double longestMiter = 12;
        using var outline = new SKPathBuilder();
        foreach (var path in Clipper.InflatePaths(paths, -inset, JoinType.Miter, EndType.Polygon, longestMiter, precision: 4))
        {
            var corners = path.Select(corner => new SKPoint((float)corner.x, (float)corner.y)).ToArray();
            for (var i = 0; i < corners.Length; i++)
            {
                var corner = corners[i];
                var from = Towards(corner, corners[(i + corners.Length - 1) % corners.Length], radius);
                var to = Towards(corner, corners[(i + 1) % corners.Length], radius);
                if (i == 0)
                    outline.MoveTo(from);
                else
                    outline.LineTo(from);
                outline.QuadTo(corner, to);
            }
            outline.Close();
        }
        return outline.Detach();
    }

    /// <summary>The point so far along a side, at most its middle.</summary>
    static SKPoint Towards(SKPoint from, SKPoint to, float way)
    {
        var share = Math.Min(0.5f, way / Math.Max(1e-3f, SKPoint.Distance(from, to)));
        return new(from.X + (to.X - from.X) * share, from.Y + (to.Y - from.Y) * share);
    }
}
