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
    readonly int[] plays;

    /// <param name="board">The whole board.</param>
    /// <param name="line">A line that fills it. He only knows where it begins.</param>
    public FillOneLineThinker(Cells board, IReadOnlyList<int> line)
    {
        cells = new(board, line);
        int[] steps = [-board.Columns, -1, 1, board.Columns];
        plays = [.. from a in steps
                    from b in steps
                    from c in steps
                    from d in steps
                    where new[] { a, b, c, d }.Distinct().Count() == steps.Length
                    select Play(line[0], [a, b, c, d])];
        Array.Sort(plays);
    }

    /// <summary>How many cells he draws in vain, as a mean of all plays.</summary>
    public double Vain => plays.Average();

    /// <summary>A lucky sixth of the plays costs much less than the others, or an unlucky one much more.</summary>
    public bool HangsOnLuck => plays[plays.Length / 6] <= Vain / 3 || plays[^(plays.Length / 6)] > Vain * 2;

    int Play(int start, int[] order)
    {
        var vain = 0;
        Try(start, cells.All & ~(1UL << start));
        return vain;

        // True when the line fills the board, or he has had enough.
        bool Try(int at, ulong free)
        {
            if (free == 0)
                return true;
            Span<(int Grade, int Cell)> best = stackalloc (int, int)[order.Length];
            var count = 0;
            for (var next = cells.Next(at, free); next != 0; next &= next - 1)
            {
                var cell = BitOperations.TrailingZeroCount(next);
                var left = free & ~(1UL << cell);
                var ways = cells.WaysOn(cell, left);
                if (left == 0 || ways > 0 && !cells.IsLost(cell, left))
                    best[count++] = (ways * order.Length + Array.IndexOf(order, cell - at), cell);
            }
            best = best[..count];
            best.Sort();
            foreach (var (_, cell) in best)
                if (Try(cell, free & ~(1UL << cell)) || ++vain == Most)
                    return true;
            return false;
        }
    }
}
