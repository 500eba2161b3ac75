using System.Text.Json.Serialization;

namespace Parlour;

/// <summary>A point or a direction, as level files hold it: y points up, and a unit is 100 stage units.</summary>
public readonly record struct Vector2d(double x, double y)
{
    const float Unit = 100;

    [JsonIgnore] public double LengthSquared => x * x + y * y;
    [JsonIgnore] public double Length => Math.Sqrt(LengthSquared);

    /// <summary>The same place as a child of the board sees it, whose origin is the level's.</summary>
    public SKPoint ToStage() => new((float)x * Unit, (float)-y * Unit);
    public static Vector2d FromStage(SKPoint at) => new(at.X / Unit, -at.Y / Unit);

    public bool IsNear(Vector2d other, double tolerance) => Math.Abs(x - other.x) <= tolerance && Math.Abs(y - other.y) <= tolerance;

    public static Vector2d operator +(Vector2d a, Vector2d b) => new(a.x + b.x, a.y + b.y);
    public static Vector2d operator -(Vector2d a, Vector2d b) => new(a.x - b.x, a.y - b.y);
    public static Vector2d operator *(Vector2d a, double by) => new(a.x * by, a.y * by);
    public static double Dot(Vector2d a, Vector2d b) => a.x * b.x + a.y * b.y;
    public static double DistanceSquared(Vector2d a, Vector2d b) => (a - b).LengthSquared;
}
