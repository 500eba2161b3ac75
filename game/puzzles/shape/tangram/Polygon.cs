using System.Text.Json.Serialization;
using Clipper2Lib;

namespace Parlour;

/// <summary>A polygon in the units of a tangram's board: x goes right, y down.</summary>
public sealed class Polygon
{
    public List<Vector2d> vertices = [];

    public Polygon() { }
    public Polygon(IEnumerable<Vector2d> vertices) => this.vertices = [.. vertices];

    /// <summary>The box round it; turned inside out when there are no corners.</summary>
    [JsonIgnore]
    public SKRect Bounds => vertices.Aggregate(new SKRect(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue), (box, v) =>
        new(Math.Min(box.Left, (float)v.x), Math.Min(box.Top, (float)v.y),
            Math.Max(box.Right, (float)v.x), Math.Max(box.Bottom, (float)v.y)));

    [JsonIgnore]
    public double Area => Math.Abs(Sides.Sum(side => Cross(side.From, side.To))) / 2;

    /// <summary>The point that lies farthest from all sides, or nearly so.</summary>
    [JsonIgnore]
    public Vector2d Inmost
    {
        get
        {
            const int steps = 8;
            var (core, near, far) = (this, 0.0, Math.Min(Bounds.Width, Bounds.Height) / 2.0);
            for (var i = 0; i < steps; i++)
            {
                var distance = (near + far) / 2;
                if (Offset(-distance) is { vertices.Count: > 0 } smaller)
                    (core, near) = (smaller, distance);
                else
                    far = distance;
            }
            return core.vertices.Aggregate((a, b) => a + b) * (1.0 / core.vertices.Count);
        }
    }

    [JsonIgnore]
    public IEnumerable<(Vector2d From, Vector2d To)> Sides => vertices.Select((v, i) => (v, At(i + 1)));

    /// <summary>A corner, counted on beyond the last and before the first.</summary>
    public Vector2d At(int corner) => vertices[(corner + vertices.Count) % vertices.Count];

    public Polygon Translate(Vector2d by) => new(vertices.Select(v => v + by));

    /// <summary>Moves every side outwards, or with a negative distance inwards. Nothing may be left of a thin polygon.</summary>
    public Polygon Offset(double distance)
    {
        const double longestMiter = 20;
        const int decimals = 6;
        var grown = Clipper.InflatePaths([new PathD(vertices.Select(v => new PointD(v.x, v.y)))], distance, JoinType.Miter, EndType.Polygon,
            longestMiter, decimals);
        return new(grown.MaxBy(path => Math.Abs(Clipper.Area(path)))?.Select(point => new Vector2d(point.x, point.y)) ?? []);
    }

    /// <summary>All of the other lies inside.</summary>
    public bool Contains(Polygon other) => other.vertices.Count > 0 && other.vertices.TrueForAll(Contains) && !Intersects(other);

    /// <summary>The other has the same corners, whichever comes first.</summary>
    public bool IsSame(Polygon other, double tolerance) => vertices.Count == other.vertices.Count
        && vertices.TrueForAll(corner => other.vertices.Exists(its => its.IsNear(corner, tolerance)));

    /// <summary>Some side of one crosses a side of the other. Lying inside isn't enough.</summary>
    public bool Intersects(Polygon other)
    {
        if (vertices.Count == 0 || other.vertices.Count == 0 || !Bounds.IntersectsWith(other.Bounds))
            return false;
        var others = other.Sides.ToArray();
        return Sides.Any(a => Array.Exists(others, b =>
            Cross(a.To - a.From, b.From - a.From) * Cross(a.To - a.From, b.To - a.From) < 0
            && Cross(b.To - b.From, a.From - b.From) * Cross(b.To - b.From, a.To - b.From) < 0));
    }

    public bool Contains(Vector2d point)
    {
        var (isInside, from) = (false, vertices[^1]);
        foreach (var to in vertices)
        {
            if (from.y > point.y != to.y > point.y && point.x < (to.x - from.x) * (point.y - from.y) / (to.y - from.y) + from.x)
                isInside = !isInside;
            from = to;
        }
        return isInside;
    }

    /// <summary>Positive when the second direction turns clockwise from the first, as seen on the screen.</summary>
    public static double Cross(Vector2d a, Vector2d b) => a.x * b.y - a.y * b.x;
}
