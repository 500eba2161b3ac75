/*
 * Measures a cubic curve once, when it is built, and keeps points on it for later searches. Chords
 * summed into Length decide how many samples are taken, at even steps of t, not of length.
 * GetDistanceSquared compares only these samples, so its t is as coarse as they are.
 */
namespace Parlour;

/// <summary>A cubic Bezier curve. A finger's place on it is found among samples.</summary>
public sealed class BezierCurve2d : ParametricCurve
{
    /// <summary>Samples a unit of length.</summary>
    public const int Smoothness = 8;

    readonly Vector2d a, b, c, d;
    readonly Vector2d[] samples;

    public BezierCurve2d(Vector2d a, Vector2d b, Vector2d c, Vector2d d)
    {
        (this.a, this.b, this.c, this.d) = (a, b, c, d);
        const int steps = 128;
        var last = a;
        for (var i = 1; i <= steps; i++)
        {
            var next = GetPosition((double)i / steps);
            Length += (next - last).Length;
            last = next;
        }
        // Length 2.3 gives 18 steps and 19 samples, both ends included; below 0.125 there are
        // none.
        var count = (int)(Length * Smoothness);
        samples = count == 0 ? [] : [.. Enumerable.Range(0, count + 1).Select(i => GetPosition((double)i / count))];
    }

    public override double Length { get; }

    public override Vector2d GetPosition(double t)
    {
        var s = 1 - t;
        return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
    }

    /// <summary>The control points of the part between two places.</summary>
    public Vector2d[] Part(double from, double to) => new BezierOutline(a, b, c, d).Part(from, to);

    public override Vector2d GetTangent(double t)
    {
        var s = 1 - t;
        // The derivative's factor 3 is left out, since only the direction counts.
        var way = (b - a) * (s * s) + (c - b) * (2 * s * t) + (d - c) * (t * t);
        // Where b equals a, the derivative at t = 0 is zero and has no direction.
        return way.Length > 0 ? way * (1 / way.Length) : default;
    }

    public override double GetDistanceSquared(Vector2d point, out double t)
    {
        // Without samples both results stay double.MaxValue.
        var best = t = double.MaxValue;
        for (var i = 0; i < samples.Length; i++)
        {
            var distance = Vector2d.DistanceSquared(point, samples[i]);
            if (distance < best)
                (best, t) = (distance, (double)i / (samples.Length - 1));
        }
        return best;
    }
}
