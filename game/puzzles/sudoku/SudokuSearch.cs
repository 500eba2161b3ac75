using System.Numerics;
using Parlour.SudokuLib;

namespace Parlour;

/// <summary>Fills boards by trying, which is quick and explains nothing: for making puzzles and proving that one answer fits.</summary>
sealed class SudokuSearch
{
    const int All = 0b111_111_111;

    /// Digits as bits: of each cell, and all that stand in a row, column or block.
    readonly int[] cells = new int[Sudoku.COUNT], rows = new int[Sudoku.PLACE], cols = new int[Sudoku.PLACE];
    readonly int[] blocks = new int[Sudoku.PLACE];
    readonly Random? random;
    readonly int most;
    int found;

    SudokuSearch(IEnumerable<int> digits, int most, Random? random)
    {
        (this.most, this.random) = (most, random);
        foreach (var (index, digit) in digits.Index().Where(cell => cell.Item > 0))
            Turn(index, 1 << (digit - 1));
    }

    /// <summary>A full board, as chance has it.</summary>
    public static int[] Fill(Random random)
    {
        var search = new SudokuSearch([], 1, random);
        search.Go();
        return [.. search.cells.Select(bit => BitOperations.Log2((uint)bit) + 1)];
    }

    /// <summary>Whether the digits, 0 for an empty cell, leave exactly one answer.</summary>
    public static bool HasOneAnswer(IEnumerable<int> digits)
    {
        var search = new SudokuSearch(digits, 2, null);
        search.Go();
        return search.found == 1;
    }

    /// <summary>Goes on from the cell with the fewest choices. True as soon as there are enough answers.</summary>
    bool Go()
    {
        var (next, choices, fewest) = (-1, 0, 10);
        for (var index = 0; index < cells.Length && fewest > 1; index++)
        {
            if (cells[index] != 0)
                continue;
            var free = All & ~(rows[index / 9] | cols[index % 9] | blocks[index / 27 * 3 + index % 9 / 3]);
            if (BitOperations.PopCount((uint)free) is var count && count < fewest)
                (next, choices, fewest) = (index, free, count);
        }
        if (next < 0)
            return ++found == most;

        while (choices != 0)
        {
            var bit = Choose(choices);
            choices ^= bit;
            Turn(next, bit);
            if (Go())
                return true;
            Turn(next, bit);
        }
        return false;
    }

    int Choose(int choices)
    {
        for (var skip = random?.Next(BitOperations.PopCount((uint)choices)) ?? 0; skip > 0; skip--)
            choices &= choices - 1;
        return choices & -choices;
    }

    /// <summary>Puts a digit in or takes it out.</summary>
    void Turn(int index, int bit)
    {
        cells[index] ^= bit;
        rows[index / 9] ^= bit;
        cols[index % 9] ^= bit;
        blocks[index / 27 * 3 + index % 9 / 3] ^= bit;
    }
}
