namespace Parlour;

/// <summary>A line to draw figures with. It can be cut anywhere, and the parts keep its shape.</summary>
abstract record CurveOutline
{
    const int Steps = 120, Block = 12;

    readonly Lazy<(Vector2d[] Points, double Step)> samples;

    protected CurveOutline() => samples = new(() =>
    {
        var points = Enumerable.Range(0, Steps + 1).Select(i => At((double)i / Steps)).ToArray();
        return (points, Enumerable.Range(0, Steps).Max(i => (points[i + 1] - points[i]).Length));
    });

    /// <summary>It has no ends: whatever crosses it makes its first points.</summary>
    public virtual bool IsClosed => false;

    public virtual bool IsStraight => false;

    public abstract Vector2d At(double t);

    /// <summary>A Bezier curve along the part between two places.</summary>
    public abstract Vector2d[] Part(double from, double to);

    /// <summary>How many Bezier curves it takes to follow this share of it.</summary>
    public virtual int Pieces(double share) => 1;

    /// <summary>Where another outline crosses this one, or touches it with an end.</summary>
    public IEnumerable<double> Cuts(CurveOutline other)
    {
        var ((own, step), (foreign, otherStep)) = (samples.Value, other.samples.Value);
        for (var i = 0; i < Steps; i += Block)
            for (var j = 0; j < Steps; j += Block)
                // Whole blocks are too far from each other nearly everywhere.
                if ((own[i + Block / 2] - foreign[j + Block / 2]).Length <= (step + otherStep) * Block / 2)
                    for (var cell = 0; cell < Block * Block; cell++)
                        if (i + cell / Block is var a && j + cell % Block is var b
                            && Cross(own[a], own[a + 1], foreign[b], foreign[b + 1]) is { } along)
                            yield return (a + along) / Steps;
        if (!other.IsClosed)
            foreach (var end in new[] { foreign[0], foreign[Steps] })
                for (var i = 0; i < Steps; i++)
                    if ((own[i] - end).Length < step * 2 && new Segment2d(own[i], own[i + 1]).GetDistanceSquared(end, out var along) < 1e-4)
                        yield return (i + along) / Steps;
    }

    /// <summary>How far along the first line the second one crosses it.</summary>
    static double? Cross(Vector2d a, Vector2d b, Vector2d c, Vector2d d)
    {
        var (u, v, w) = (b - a, d - c, c - a);
        var area = u.x * v.y - u.y * v.x;
        var (s, t) = ((w.x * v.y - w.y * v.x) / area, (w.x * u.y - w.y * u.x) / area);
        return s is >= 0 and <= 1 && t is >= 0 and <= 1 ? s : null;
    }
}

/// <summary>A part of a circle or an ellipse, which its two half axes span. Angles are in radians.</summary>
sealed record ArcOutline(Vector2d Middle, Vector2d Right, Vector2d Up, double Start, double Turn) : CurveOutline
{
    /// <summary>One Bezier curve can't follow a wider turn.</summary>
    const double Widest = 2.7;

    public override bool IsClosed => Turn > 6.28;
    public override int Pieces(double share) => (int)Math.Ceiling(share * Math.Abs(Turn) / Widest);
    public override Vector2d At(double t) => Point(Start + Turn * t);

    public override Vector2d[] Part(double from, double to)
    {
        var (a, b) = (Start + Turn * from, Start + Turn * to);
        var reach = 4.0 / 3 * Math.Tan((b - a) / 4);
        return [Point(a), Point(a) + Way(a) * reach, Point(b) - Way(b) * reach, Point(b)];
    }

    Vector2d Point(double angle) => Middle + Right * Math.Cos(angle) + Up * Math.Sin(angle);
    Vector2d Way(double angle) => Up * Math.Cos(angle) - Right * Math.Sin(angle);
}

sealed record BezierOutline(Vector2d A, Vector2d B, Vector2d C, Vector2d D) : CurveOutline
{
    public override bool IsStraight => B == A && C == D;
    public override Vector2d At(double t) => Blend(t, t, t);
    public override Vector2d[] Part(double from, double to) =>
        [Blend(from, from, from), Blend(from, from, to), Blend(from, to, to), Blend(to, to, to)];

    Vector2d Blend(double r, double s, double t)
    {
        static Vector2d Mix(Vector2d a, Vector2d b, double t) => a * (1 - t) + b * t;
        var (ab, bc, cd) = (Mix(A, B, r), Mix(B, C, r), Mix(C, D, r));
        return Mix(Mix(ab, bc, s), Mix(bc, cd, s), t);
    }
}
