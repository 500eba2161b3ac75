using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who draws on where the fewest ways lead on, sees blind alleys and cells that are cut off, and takes back what has led
/// nowhere. The cells that he draws in vain say what a board asks for.
/// </summary>
/// <remarks>
/// Between equals he prefers some directions to others. He plays once with each order of them, since with a single one chance would
/// decide: half of the orders may fill a board at once which costs the others hundreds of cells.
/// </remarks>
public sealed class FillOneLineThinker
{
    /// After so many cells in vain he gives up.
    const int Most = 4000;

    readonly FillOneLineCells cells;
    readonly int start;
    /// The steps to the four cells around one, clockwise.
    readonly int[] steps;
    readonly int[] plays;

    /// <param name="board">The whole board.</param>
    /// <param name="line">A line that fills it. He only knows where it begins.</param>
    public FillOneLineThinker(Cells board, IReadOnlyList<int> line)
    {
        (cells, start, steps) = (new(board, line), line[0], [-board.Columns, 1, board.Columns, -1]);
        plays = [.. from a in steps
                    from b in steps
                    from c in steps
                    from d in steps
                    where new[] { a, b, c, d }.Distinct().Count() == steps.Length
                    select Play(a, (_, step, ways) => ways * steps.Length + Array.IndexOf([a, b, c, d], step))];
        Array.Sort(plays);
    }

    /// <summary>How many cells he draws in vain, as a mean of all plays.</summary>
    public double Vain => plays.Average();

    /// <summary>A lucky sixth of the plays costs much less than the others, or an unlucky one much more.</summary>
    public bool HangsOnLuck => plays[plays.Length / 6] <= Vain / 3 || plays[^(plays.Length / 6)] > Vain * 2;

    /// <summary>
    /// A zigzag or a spiral fills the board, or nearly so: many go straight on, or along a wall, without a thought for how many ways are
    /// left.
    /// </summary>
    public bool FallsToHabit
    {
        get
        {
            // Back is only there for the first step.
            const int straight = 0, right = 1, back = 2, left = 3;
            int[][] habits = [[straight, right, left, back], [straight, left, right, back], [right, straight, left, back],
                [left, straight, right, back], [right, left, straight, back], [left, right, straight, back]];
            int[] vain = [.. from first in steps
                             from habit in habits
                             select Play(first, (last, step, _) => Array.IndexOf(habit, Turn(last, step)))];
            Array.Sort(vain);
            return vain[vain.Length / 6] <= Vain / 6;

            int Turn(int last, int step) => (Array.IndexOf(steps, step) - Array.IndexOf(steps, last) + steps.Length) % steps.Length;
        }
    }

    /// <param name="first">The direction in which he would go at first.</param>
    /// <param name="grade">
    /// What he prefers least has the highest one: by the last step, the next one, and how many ways lead on from there.
    /// </param>
    int Play(int first, Func<int, int, int, int> grade)
    {
        var vain = 0;
        Try(start, first, cells.All & ~(1UL << start));
        return vain;

        // True when the line fills the board, or he has had enough.
        bool Try(int at, int last, ulong free)
        {
            if (free == 0)
                return true;
            Span<(int Grade, int Cell)> best = stackalloc (int, int)[steps.Length];
            var count = 0;
            for (var next = cells.Next(at, free); next != 0; next &= next - 1)
            {
                var cell = BitOperations.TrailingZeroCount(next);
                var left = free & ~(1UL << cell);
                var ways = cells.WaysOn(cell, left);
                if (left == 0 || ways > 0 && !cells.IsLost(cell, left))
                    best[count++] = (grade(last, cell - at, ways), cell);
            }
            best = best[..count];
            best.Sort();
            foreach (var (_, cell) in best)
                if (Try(cell, cell - at, free & ~(1UL << cell)) || ++vain == Most)
                    return true;
            return false;
        }
    }
}
