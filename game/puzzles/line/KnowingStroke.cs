using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who knows the rule that everybody finds: he begins at an odd point, never cuts off what is left, and after a dead end begins
/// at the other odd point. Between all else he draws at random. Without arrows that completes every figure. The more tries he needs, the
/// more there is to find out.
/// </summary>
public sealed class KnowingStroke : CountedStrokes
{
    /// Nobody tries more often.
    const double Never = 1e6;

    public KnowingStroke(LineFigure figure) : base(figure) => Luck = Starts.ConvertAll(LuckFrom);

    /// <summary>How often a stroke succeeds from each point where one would begin.</summary>
    public IReadOnlyList<double> Luck { get; }

    /// <summary>How many strokes he begins until one succeeds, on average.</summary>
    public double Tries
    {
        get
        {
            // Of a round any point may be the first, so after a dead end he has learned nothing about where to begin.
            if (Luck is not [var one, var other])
                return Math.Min(Never, 1 / Luck.Average());
            // He begins at either end, and fails there before he comes to the other.
            var (first, second) = (1 - one, 1 - other);
            return Math.Min(Never, (1 + (first + second) / 2) / (1 - first * second));
        }
    }

    /// <summary>A way leads to each line that is left. An arrow may have turned by then.</summary>
    protected override bool LeadsOn(int to, ulong left)
    {
        var (rest, reached) = (left, 1UL << to);
        for (var next = reached; next != 0 && rest != 0;)
        {
            var at = BitOperations.TrailingZeroCount(next);
            next &= next - 1;
            foreach (var way in Ways[at])
                if ((left & Passes(way.Line)) != 0)
                {
                    rest &= ~Passes(way.Line);
                    next |= 1UL << way.To & ~reached;
                    reached |= 1UL << way.To;
                }
        }
        return rest == 0;
    }
}
