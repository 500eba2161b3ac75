using System.Numerics;

namespace Parlour;

/// <summary>
/// Finds boards of one size, with up to 64 cells. Random ones hardly ever ask for thought. So a random board changes one colour at a time,
/// as long as that brings it nearer to what is wanted.
/// </summary>
public sealed class FoldingBlocksSearch
{
    /// <param name="Colors">How many colours there are.</param>
    /// <param name="Largest">The most cells that one of them covers.</param>
    /// <param name="Wrong">How many thoughts of a <see cref="FoldingBlocksThinker"/> go wrong.</param>
    /// <param name="Luck">The share of plays in which a <see cref="FoldingBlocksBeginner"/> succeeds.</param>
    public readonly record struct Wish(int Colors, int Largest, int Wrong, double Luck);

    /// <summary>Where a colour starts and what it covers in the end.</summary>
    readonly record struct Place(FoldingBlocksStart Start, ulong End);

    /// <param name="Picture">The board as <see cref="FoldingBlocksLevelData.Of"/> reads it.</param>
    /// <param name="Outline">The same text for all boards whose cells lie alike, however they are turned.</param>
    /// <param name="Miss">How far it is from the best that one could wish for.</param>
    public sealed record Board(string Picture, string Outline, double Miss);

    /// Colours start as one, two or three cells: side by side, aslant, with a gap, or round a corner.
    static readonly string[] Forms = ["#", "##", "#/#", "# / #", " #/# ", "# #", "#/ /#", "##/# ", "##/ #", "# /##", " #/##"];

    /// The least share of a board that isn't holes.
    public const double Covered = 0.7;
    /// Changes in vain after which a search gives up.
    const int Patience = 5000;
    /// What a thought too many or too few weighs, as does luck where there should be none, and a hole. A corner of the outline weighs 1.
    const double Thought = 400, Hole = 2;

    readonly Cells cells;
    readonly ulong left, right;
    readonly int[][] turns;
    readonly Place[] places;

    public FoldingBlocksSearch(int width, int height)
    {
        cells = new(width, height);
        left = Enumerable.Range(0, height).Aggregate(0ul, (column, row) => column | 1ul << row * width);
        right = left << width - 1;
        var all = Enumerable.Range(0, cells.Count);
        turns = [.. cells.Turns.Skip(1).Select(turn => all.Select(cell => cells.Turned(cell, turn)).ToArray())];
        places = [.. from form in Forms
                     from cell in all
                     let blocks = form.Split('/').Index().SelectMany(row => row.Item.Index().Where(block => block.Item == '#')
                         .Select(block => new Position2(cells.Column(cell) + block.Index, cells.Row(cell) + row.Index))).ToArray()
                     where Array.TrueForAll(blocks, at => cells.Has(at.x, at.y))
                     let start = FoldingBlocksStart.Of(width, height, blocks)
                     from end in start.Places
                     where end != start.Cells
                     select new Place(start, end)];
    }

    /// <summary>A board that asks for as much thought as is wanted; null when the search gets stuck before.</summary>
    public Board? Find(Random random, Wish wish)
    {
        var fitting = Array.FindAll(places, place => BitOperations.PopCount(place.End) <= wish.Largest);
        var (board, miss) = (random.GetItems(fitting, wish.Colors), double.MaxValue);
        for (var vain = 0; vain < Patience; vain++)
        {
            var color = random.Next(board.Length);
            var before = board[color];
            board[color] = fitting[random.Next(fitting.Length)];
            var next = Miss(board, wish, miss);
            if (next > miss)
                board[color] = before;
            else if (next < miss)
                (miss, vain) = (next, 0);
        }
        return miss < Thought ? new(Draw(board), cells.Form(cell => Array.Exists(board, place => Has(place.End, cell))), miss) : null;
    }

    /// <summary>How far a board is from what is wanted. What takes longer is only asked while it is still within the limit.</summary>
    double Miss(Place[] board, Wish wish, double limit)
    {
        var (all, covered) = (0ul, 0);
        foreach (var place in board)
            (all, covered) = (all | place.End, covered + BitOperations.PopCount(place.End));
        var size = BitOperations.PopCount(all);
        // Colours that lie on each other have to come apart first.
        if (covered > size)
            return Thought * Thought * (covered - size);

        var miss = Hole * (cells.Count - size) + CountCorners(all) + CountLonely(all) + (IsWhole(all) ? 0 : Thought);
        if (miss > limit)
            return miss;
        var ends = FoldingBlocksStart.FindPlaces(Array.ConvertAll(board, place => place.Start), all);
        miss += Thought * (FoldingBlocksThinker.CountCoverings(ends, all) - 1);
        if (miss > limit)
            return miss;
        miss += Thought * Math.Abs(FoldingBlocksThinker.CountWrong(ends, all) - wish.Wrong);
        return miss > limit ? miss : miss + Thought * Math.Abs(FoldingBlocksBeginner.Luck(ends, all) - wish.Luck);
    }

    /// <summary>The corners of an outline, those of its holes included.</summary>
    int CountCorners(ulong board)
    {
        var corners = 0;
        foreach (var beside in new[] { board << 1 & ~left, board >> 1 & ~right })
            corners += Count(beside, board << cells.Columns, beside << cells.Columns)
                + Count(beside, board >> cells.Columns, beside >> cells.Columns);
        return corners;

        int Count(ulong beside, ulong near, ulong aslant) =>
            BitOperations.PopCount(board & (~beside & ~near | beside & near & ~aslant));
    }

    /// <summary>The cells without a mirror image, by the mirror or turn that leaves the fewest.</summary>
    int CountLonely(ulong board)
    {
        var fewest = cells.Count;
        foreach (var turn in turns)
        {
            var lonely = 0;
            for (var rest = board; rest != 0; rest &= rest - 1)
                lonely += Has(board, turn[BitOperations.TrailingZeroCount(rest)]) ? 0 : 1;
            fewest = Math.Min(fewest, lonely);
        }
        return fewest;
    }

    /// <summary>There are cells enough, which hang together and reach all sides.</summary>
    bool IsWhole(ulong board)
    {
        if (BitOperations.PopCount(board) < Covered * cells.Count)
            return false;
        if ((board & left) == 0 || (board & right) == 0 || board << 64 - cells.Columns == 0 || board >> cells.Count - cells.Columns == 0)
            return false;
        var (reached, before) = (board & ~(board - 1), 0ul);
        while (reached != before)
        {
            before = reached;
            reached |= board & (reached << 1 & ~left | reached >> 1 & ~right | reached << cells.Columns | reached >> cells.Columns);
        }
        return reached == board;
    }

    string Draw(Place[] board) => string.Join('/', Enumerable.Range(0, cells.Rows).Reverse().Select(row =>
        string.Concat(Enumerable.Range(0, cells.Columns).Select(column =>
        {
            var cell = cells.At(column, row);
            var color = Array.FindIndex(board, place => Has(place.End, cell));
            return color < 0 ? ' ' : (char)((Has(board[color].Start.Cells, cell) ? 'A' : 'a') + color);
        }))));

    static bool Has(ulong board, int cell) => (board >> cell & 1) != 0;
}
