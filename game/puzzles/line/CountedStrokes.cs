namespace Parlour;

/// <summary>
/// All strokes of a player who chooses at random among the ways that look good to him. They are counted, not drawn: what is left from a
/// point is the same however it was reached.
/// </summary>
public abstract class CountedStrokes
{
    /// Bits that hold how often a line is still to be drawn. The highest ones say which arrows are turned.
    const int Bits = 2;

    /// <param name="Line">The line's number.</param>
    /// <param name="To">The point where a stroke goes on behind it.</param>
    /// <param name="Turns">The bits of the arrows that turn when it gets there.</param>
    /// <param name="Arrow">The bit of an arrow that turns, else 0.</param>
    /// <param name="IsTurned">It leads there only while it is turned.</param>
    protected readonly record struct Way(int Line, int To, ulong Turns, ulong Arrow, bool IsTurned);

    /// The lines that meet at each point.
    readonly List<int>[] lines;
    readonly ulong all, passes;
    readonly Dictionary<(int At, ulong Left), double> known = [];

    protected CountedStrokes(LineFigure figure)
    {
        int[] landing = [.. Enumerable.Range(0, figure.Points)];
        if (figure.Jump is var (one, other))
            (landing[one], landing[other]) = (other, one);
        var arrows = new ulong[figure.Lines.Count];
        var turning = new ulong[figure.Points];
        foreach (var (i, line) in figure.Lines.Index().Where(line => line.Item.Turns))
            turning[line.From] |= arrows[i] = 1UL << 63 - arrows.Count(arrow => arrow != 0);

        Ways = [.. landing.Select(_ => new List<Way>())];
        lines = [.. landing.Select(_ => new List<int>())];
        foreach (var (i, (from, to, uses, isArrow, turns)) in figure.Lines.Index())
        {
            Ways[from].Add(Lead(i, to, false));
            if (!isArrow || turns)
                Ways[to].Add(Lead(i, from, turns));
            foreach (var point in new[] { from, to, landing[from], landing[to] }.Distinct())
                lines[point].Add(i);
            all |= (ulong)uses << i * Bits;
            passes |= Passes(i);
        }

        // What comes to a point leaves it again, but for the first and the last: from the others no stroke succeeds.
        var odd = Enumerable.Range(0, figure.Points).Where(point => Count(point, all) % 2 == 1).ToList();
        Starts = odd.Count > 0 ? odd : [.. Enumerable.Range(0, figure.Points)];

        Way Lead(int line, int to, bool isTurned) =>
            new(line, landing[to], turning[to] ^ (landing[to] == to ? 0 : turning[landing[to]]), arrows[line], isTurned);
    }

    /// <summary>The ways that lead on from each point while their lines are left.</summary>
    protected List<Way>[] Ways { get; }

    /// <summary>The points from which a stroke can succeed.</summary>
    protected List<int> Starts { get; }

    /// <summary>The bits of a line.</summary>
    protected static ulong Passes(int line) => 3UL << line * Bits;

    /// <summary>How many passes are left at a point.</summary>
    protected int Count(int point, ulong left) => lines[point].Sum(line => (int)(left >> line * Bits & 3));

    /// <summary>From this point it looks as if one could go on.</summary>
    /// <param name="to">The next point.</param>
    /// <param name="left">The lines that are left there, never none.</param>
    protected abstract bool LeadsOn(int to, ulong left);

    /// <summary>The lower, the better a next point looks.</summary>
    protected virtual int Grade(int to, ulong left) => 0;

    /// <summary>The share of strokes from a point that complete the figure.</summary>
    protected double LuckFrom(int start) => Luck(start, all);

    double Luck(int at, ulong left)
    {
        if ((left & passes) == 0)
            return 1;
        if (known.TryGetValue((at, left), out var luck))
            return luck;

        Span<(int To, ulong Left)> best = stackalloc (int, ulong)[Ways[at].Count];
        var (count, lowest) = (0, int.MaxValue);
        foreach (var way in Ways[at])
        {
            if ((left & Passes(way.Line)) == 0 || way.Arrow != 0 && (left & way.Arrow) != 0 != way.IsTurned)
                continue;
            var next = left - (1UL << way.Line * Bits) ^ way.Turns;
            var open = next & passes;
            if (open != 0 && !LeadsOn(way.To, open))
                continue;
            var grade = Grade(way.To, open);
            if (grade < lowest)
                (count, lowest) = (0, grade);
            if (grade == lowest)
                best[count++] = (way.To, next);
        }
        foreach (var (to, next) in best[..count])
            luck += Luck(to, next);
        return known[(at, left)] = luck / Math.Max(1, count);
    }
}
