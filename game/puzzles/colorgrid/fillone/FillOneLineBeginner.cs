using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who fills boards by a rule of thumb and never looks further than one cell ahead: "Go where the fewest ways lead on, but never
/// cut the free cells in two." Between equals one chooses at random, another rather turns, and a third rather goes straight on.
/// </summary>
/// <param name="cells">The board.</param>
public sealed class FillOneLineBeginner(FillOneLineCells cells)
{
    readonly Dictionary<(int At, int Step, ulong Free), double> known = [];

    /// <summary>The share of all plays that fill the board, by the habit that does best there.</summary>
    /// <param name="start">Where the line begins.</param>
    public double Luck(int start) => new[] { 0, 1, -1 }.Max(dislike =>
    {
        known.Clear();
        return Luck(start, 0, cells.All & ~(1UL << start), dislike);
    });

    /// <param name="at">Where the line ends now.</param>
    /// <param name="step">How it came there, as the difference of two cells.</param>
    /// <param name="free">The cells that are left.</param>
    /// <param name="dislike">What counts against going straight on.</param>
    double Luck(int at, int step, ulong free, int dislike)
    {
        if (free == 0)
            return 1;
        if (known.TryGetValue((at, step, free), out var luck))
            return luck;

        Span<int> best = stackalloc int[4];
        var (count, lowest) = (0, int.MaxValue);
        for (var next = cells.Next(at, free); next != 0; next &= next - 1)
        {
            var cell = BitOperations.TrailingZeroCount(next);
            var left = free & ~(1UL << cell);
            var ways = cells.WaysOn(cell, left);
            if (left != 0 && (ways == 0 || !cells.AreTogether(left)))
                continue;
            var grade = ways * 2 + (cell - at == step ? dislike : 0);
            if (grade < lowest)
                (count, lowest) = (0, grade);
            if (grade == lowest)
                best[count++] = cell;
        }
        foreach (var cell in best[..count])
            luck += Luck(cell, cell - at, free & ~(1UL << cell), dislike) / count;
        return known[(at, step, free)] = luck;
    }
}
