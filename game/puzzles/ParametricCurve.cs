namespace Parlour;

/// <summary>A line from one end (parameter 0) to the other (parameter 1).</summary>
public abstract class ParametricCurve
{
    public abstract double Length { get; }
    public abstract Vector2d GetPosition(double t);
    /// <summary>The direction of travel, of length 1.</summary>
    public abstract Vector2d GetTangent(double t);
    /// <summary>The squared distance to a point, and the parameter of the nearest place.</summary>
    public abstract double GetDistanceSquared(Vector2d point, out double t);
}

public sealed class Segment2d(Vector2d from, Vector2d to) : ParametricCurve
{
    public override double Length { get; } = (to - from).Length;
    public override Vector2d GetPosition(double t) => from + (to - from) * t;
    public override Vector2d GetTangent(double t) => (to - from) * (1 / Length);

    public override double GetDistanceSquared(Vector2d point, out double t)
    {
        t = Math.Clamp(Vector2d.Dot(point - from, to - from) / (to - from).LengthSquared, 0, 1);
        return Vector2d.DistanceSquared(point, GetPosition(t));
    }
}
