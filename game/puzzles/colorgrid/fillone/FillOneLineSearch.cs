using System.Numerics;
using Parlour.ColorGrid;

namespace Parlour;

/// <summary>Looks for a line that goes on from what is drawn and fills the board. Its moves are the cells that it enters.</summary>
public sealed class FillOneLineSearch : WaySearch<int>
{
    readonly FillOneLineCells cells;
    readonly ulong dark;
    readonly List<int> line = [];
    ulong free;

    /// <param name="level">The board.</param>
    /// <param name="open">Its cells that aren't holes.</param>
    public FillOneLineSearch(LevelData level, IEnumerable<int> open)
    {
        var board = new Cells(level.maxCol, level.maxRow);
        cells = new(board, open);
        dark = FillOneLineCells.Bits(Enumerable.Range(0, board.Count).Where(cell => (board.Column(cell) + board.Row(cell)) % 2 == 0));
        free = cells.All;
    }

    protected override int StartMoves => 1;
    protected override bool IsSolved => free == 0;

    protected override string Key => new([(char)line[^1], (char)free, (char)(free >> 16), (char)(free >> 32), (char)(free >> 48)]);

    /// <summary>A cell with few ways out had better be filled soon.</summary>
    protected override List<int> Moves
    {
        get
        {
            var next = new List<int>(4);
            for (var left = cells.Next(line[^1], free); left != 0; left &= left - 1)
                next.Add(BitOperations.TrailingZeroCount(left));
            return [.. next.OrderBy(cell => cells.WaysOn(cell, free))];
        }
    }

    /// <summary>
    /// A line enters light and dark cells in turn, as on a chessboard. It can't come to cells that are cut off, and of blind alleys
    /// only one can be its end.
    /// </summary>
    protected override bool IsHopeless
    {
        get
        {
            var alike = (dark >> line[^1] & 1) == 1 ? dark : ~dark;
            return BitOperations.PopCount(free & alike) != BitOperations.PopCount(free) / 2 || cells.IsLost(line[^1], free);
        }
    }

    protected override void Make(int cell)
    {
        free &= ~(1UL << cell);
        line.Add(cell);
    }

    protected override void TakeBack()
    {
        free |= 1UL << line[^1];
        line.RemoveAt(line.Count - 1);
    }
}
