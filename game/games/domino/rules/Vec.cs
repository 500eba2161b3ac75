namespace Parlour.Domino;

/// <summary>A point or a way on the table's grid. x goes right and y up.</summary>
public readonly record struct Vec(int x, int y)
{
    public static Vec operator +(Vec a, Vec b) => new(a.x + b.x, a.y + b.y);
    public static Vec operator -(Vec a, Vec b) => new(a.x - b.x, a.y - b.y);
    public static Vec operator -(Vec a) => new(-a.x, -a.y);
    public static Vec operator *(int times, Vec a) => new(times * a.x, times * a.y);
    public static Vec operator /(Vec a, int by) => new(a.x / by, a.y / by);

    /// <summary>This way, turned as far as leads from one direction to another. Both are as long as each other.</summary>
    public Vec Turn(Vec from, Vec to)
    {
        var length = from.x * from.x + from.y * from.y;
        var (cos, sin) = ((from.x * to.x + from.y * to.y) / length, (from.x * to.y - from.y * to.x) / length);
        return new(x * cos - y * sin, x * sin + y * cos);
    }
}
