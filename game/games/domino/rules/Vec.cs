namespace Parlour.Domino;

/// <summary>A point or a way on the table's grid. x goes right and y up.</summary>
public readonly record struct Vec(int x, int y)
{
    public static Vec operator +(Vec a, Vec b) => new(a.x + b.x, a.y + b.y);
    public static Vec operator -(Vec a, Vec b) => new(a.x - b.x, a.y - b.y);
    public static Vec operator -(Vec a) => new(-a.x, -a.y);
    public static Vec operator *(int times, Vec a) => new(times * a.x, times * a.y);
    public static Vec operator /(Vec a, int by) => new(a.x / by, a.y / by);

    /// <summary>The length by itself.</summary>
    public int Square => x * x + y * y;

    /// <summary>One step along the axis on which this way is longer.</summary>
    public Vec Axis => Math.Abs(x) > Math.Abs(y) ? new(Math.Sign(x), 0) : new(0, Math.Sign(y));

    /// <summary>This way, turned as far as leads from one direction to another. Both are as long as each other.</summary>
    public Vec Turn(Vec from, Vec to)
    {
        var length = from.Square;
        var (cos, sin) = ((from.x * to.x + from.y * to.y) / length, (from.x * to.y - from.y * to.x) / length);
        return new(x * cos - y * sin, x * sin + y * cos);
    }

    /// <summary>Its own one would print <see cref="Axis"/>, with that one's axis, and so on without end.</summary>
    public override string ToString() => $"({x}, {y})";
}
