using Parlour.ColorGrid;

namespace Parlour;

/// <summary>Looks for a line that goes on from what is drawn and fills the board. Its moves are the cells that it enters.</summary>
public sealed class FillOneLineSearch : WaySearch<int>
{
    readonly Cells cells;
    readonly int[][] around;
    readonly bool[] isFree;
    readonly List<int> line = [];
    int left;

    /// <param name="level">The board.</param>
    /// <param name="open">Its cells that aren't holes.</param>
    public FillOneLineSearch(LevelData level, IEnumerable<int> open)
    {
        cells = new(level.maxCol, level.maxRow);
        isFree = [.. Enumerable.Range(0, cells.Count).Select(open.Contains)];
        around = [.. Enumerable.Range(0, cells.Count).Select(cell => Array.FindAll(cells.Around(cell), next => isFree[next]))];
        left = isFree.Count(free => free);
    }

    protected override int StartMoves => 1;
    protected override bool IsSolved => left == 0;

    protected override string Key => new([(char)line[^1], .. isFree.Select(free => free ? '.' : '#')]);

    /// <summary>A cell with few ways out had better be filled soon.</summary>
    protected override List<int> Moves => [.. around[line[^1]].Where(cell => isFree[cell]).OrderBy(WaysOut)];

    /// <summary>
    /// A line enters light and dark cells in turn, as on a chessboard. It can't come to cells that are cut off, and of blind alleys
    /// only one can be its end.
    /// </summary>
    protected override bool IsHopeless
    {
        get
        {
            var free = Enumerable.Range(0, cells.Count).Where(cell => isFree[cell]).ToList();
            return free.Count(cell => IsDark(cell) == IsDark(line[^1])) != left / 2
                || free.Count(cell => WaysOut(cell) == 1 && !around[cell].Contains(line[^1])) > 1 || CountTogether(free[0]) != left;
        }
    }

    protected override void Make(int cell)
    {
        isFree[cell] = false;
        line.Add(cell);
        left--;
    }

    protected override void TakeBack()
    {
        isFree[line[^1]] = true;
        line.RemoveAt(line.Count - 1);
        left++;
    }

    int WaysOut(int cell) => around[cell].Count(next => isFree[next]);

    bool IsDark(int cell) => (cells.Column(cell) + cells.Row(cell)) % 2 == 0;

    /// <summary>How many free cells hang together with this one.</summary>
    int CountTogether(int first)
    {
        var seen = new HashSet<int> { first };
        for (var waiting = new Stack<int>([first]); waiting.TryPop(out var cell);)
            foreach (var next in around[cell])
                if (isFree[next] && seen.Add(next))
                    waiting.Push(next);
        return seen.Count;
    }
}
