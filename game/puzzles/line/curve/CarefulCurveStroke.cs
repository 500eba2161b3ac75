namespace Parlour;

/// <summary>
/// A player who knows what everybody finds: he begins where an odd number of curves meet, and never cuts off what is left. Without arrows
/// that completes every figure, however he goes. After a dead end he begins at the other odd point.
/// </summary>
public sealed class CarefulCurveStroke : CurveStrokes
{
    public CarefulCurveStroke(OneLineCurveLevelData level) : base(level)
    {
        var luck = Starts.ConvertAll(LuckFrom);
        // Of a round any point may be the first, so after a dead end he has learned nothing about where to begin.
        Tries = luck is [var one, var other] ? (4 - one - other) / 2 / (one + other - one * other) : 1 / luck.Average();
    }

    /// <summary>How often he begins, on average, until the figure is complete.</summary>
    public double Tries { get; }

    protected override bool LeadsOn(int to, ulong left)
    {
        Span<int> reached = stackalloc int[Ways.Length];
        (reached[0], var (count, seen)) = (to, (1, 1UL << to));
        while (count > 0 && left != 0)
            foreach (var (curve, next) in Ways[reached[--count]])
            {
                if ((left & Passes(curve)) == 0)
                    continue;
                left &= ~Passes(curve);
                if ((seen & 1UL << next) != 0)
                    continue;
                seen |= 1UL << next;
                reached[count++] = next;
            }
        return left == 0;
    }
}
