using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who fills boards by a rule of thumb, chooses at random between equals, and never looks further than one cell ahead. There are
/// two such rules: "Go where the fewest ways lead on" and "Never leave a second blind alley".
/// </summary>
/// <param name="cells">The board.</param>
/// <param name="start">Where its line begins.</param>
public sealed class FillOneLineBeginner(FillOneLineCells cells, int start)
{
    /// <summary>The share of plays that fill the board, by the rule that does better there.</summary>
    public double Luck(int plays)
    {
        var random = new Random(0);
        return Math.Max(Share(cells.WaysOn), Share((cell, free) => cells.HasTwoAlleys(cell, free) ? 1 : 0));

        double Share(Func<int, ulong, int> rule)
        {
            var filled = 0;
            for (var play = 0; play < plays; play++)
                if (Fills(rule, random))
                    filled++;
            return (double)filled / plays;
        }
    }

    /// <param name="rule">Judges a cell to go to, given those that are free after that. The lowest is the best.</param>
    /// <param name="random">Decides between equals.</param>
    bool Fills(Func<int, ulong, int> rule, Random random)
    {
        Span<int> best = stackalloc int[4];
        var (at, free) = (start, cells.All & ~(1UL << start));
        while (free != 0)
        {
            var (count, lowest) = (0, int.MaxValue);
            for (var next = cells.Next(at, free); next != 0; next &= next - 1)
            {
                var cell = BitOperations.TrailingZeroCount(next);
                var left = free & ~(1UL << cell);
                // Nobody walks into a dead end with open eyes.
                if (left != 0 && cells.Next(cell, left) == 0)
                    continue;
                var grade = rule(cell, left);
                if (grade < lowest)
                    (count, lowest) = (0, grade);
                if (grade == lowest)
                    best[count++] = cell;
            }
            if (count == 0)
                return false;
            at = best[random.Next(count)];
            free &= ~(1UL << at);
        }
        return true;
    }
}
