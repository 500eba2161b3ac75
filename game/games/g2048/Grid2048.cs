namespace Parlour.G2048;

/// <summary>A position of the board, with what the running move does to it. Row 0 is the lowest.</summary>
public sealed class Cell2048(int x, int y)
{
    public int X => x;
    public int Y => y;
    public bool IsThere;
    public int number = 2;

    /// <summary>Where the cell comes from that stands here after this move; null for one that hasn't moved.</summary>
    public Cell2048? originCell;

    /// <summary>Of two cells that both come here, the one that is here first.</summary>
    public Cell2048? firstOrigin;

    /// <summary>Two cells become one here.</summary>
    public bool doubleUp;

    /// <summary>The cell that was hit had moved itself, so nothing stands here yet for the other to slide under.</summary>
    public bool doAnim => firstOrigin != null;
}

/// <summary>
/// The rules of 2048. A move is made in steps, since the player sees each of them: cells shift, those that had moved before
/// they met double, a new cell comes, and the other pairs double last. The score at that moment decides what may come.
/// </summary>
public sealed class Grid2048
{
    public const int Left = 0, Right = 1, Down = 2, Up = 3;

    /// The first merge to this number, and to each larger one, is a milestone.
    const int FirstMilestone = 256;

    /// Numbers that may appear. Higher scores draw from more of them.
    static readonly int[] rand_numb = [2, 4, 2, 2, 2, 4, 2, 4, 8, 2, 4, 2, 8, 4, 2, 8, 4, 16, 2, 8];

    readonly Cell2048[,] cells;
    readonly Random random;

    public Grid2048(GridManager2048 type, Random random)
    {
        (Type, this.random) = (type, random);
        cells = new Cell2048[type.length, type.length];
        for (var y = 0; y < type.length; y++)
            for (var x = 0; x < type.length; x++)
                cells[x, y] = new(x, y);
        Cells = [.. from y in Enumerable.Range(0, type.length) from x in Enumerable.Range(0, type.length) select cells[x, y]];
    }

    public GridManager2048 Type { get; }

    /// <summary>All positions, row by row from the lowest.</summary>
    public IReadOnlyList<Cell2048> Cells { get; }

    public int score { get; private set; }

    /// <summary>The largest number that was made or loaded on this board, also before the last new game.</summary>
    public int biggest_cell_numb { get; private set; }

    /// <summary>The last move merged cells.</summary>
    public bool merge { get; private set; }

    /// <summary>The last move reached a milestone.</summary>
    public bool special_merge { get; private set; }

    /// <summary>Clears the board for a new game with two cells, and answers them.</summary>
    public Cell2048[] NewGame()
    {
        foreach (var cell in Cells)
            (cell.IsThere, cell.number) = (false, 2);
        ResetData();
        score = 0;
        return [DisplayNewCell(DefineNewCellToAdd()), DisplayNewCell(DefineNewCellToAdd())];
    }

    /// <summary>Shifts and merges every line towards one side. False when nothing could move.</summary>
    public bool ManageMoveCells(int move)
    {
        var moved = merge = special_merge = false;
        for (var i = 0; i < Type.length; i++)
        {
            var line = Line(move, i);
            var (space, prev) = (0, 0);

            for (var b = 0; b < line.Length; b++)
            {
                var cell = line[b];
                if (!cell.IsThere)
                {
                    space++;
                    continue;
                }

                if (cell.number == prev)
                {
                    MergeCells(cell, line[b - ++space]);
                    prev = 0;
                }
                else
                {
                    prev = cell.number;
                    if (space == 0)
                        continue;
                    ShiftCell(cell, line[b - space]);
                }

                moved = true;
            }
        }

        return moved;
    }

    /// <summary>Doubles the merged cells and counts their new numbers: first those that bounce, later the others.</summary>
    public void DoubleUpNumber(bool doAnim)
    {
        foreach (var cell in Cells)
            if (cell.doubleUp && cell.doAnim == doAnim)
            {
                cell.number *= 2;
                score += cell.number;
                cell.doubleUp = false;
            }
    }

    /// <summary>Chooses where the next cell comes, and with which number. There must be an empty position.</summary>
    public (Cell2048 Cell, int Number) DefineNewCellToAdd()
    {
        var free = Cells.Where(cell => !cell.IsThere).ToArray();
        return (free[random.Next(free.Length)], rand_numb[random.Next(Type.DrawWidth(score))]);
    }

    public Cell2048 DisplayNewCell((Cell2048 Cell, int Number) added)
    {
        (added.Cell.IsThere, added.Cell.number) = (true, added.Number);
        return added.Cell;
    }

    /// <summary>The board is full and no two neighbours are equal.</summary>
    public bool CheckIfLost() => Cells.All(cell => cell.IsThere && !IsLikeNext(cell, 1, 0) && !IsLikeNext(cell, 0, 1));

    /// <summary>The move is over.</summary>
    public void ResetData()
    {
        foreach (var cell in Cells)
            (cell.originCell, cell.firstOrigin, cell.doubleUp) = (null, null, false);
    }

    /// <summary>
    /// The board as text: each number, or 0, with a "-" behind it, row by row from the lowest; then the score.
    /// </summary>
    public string RegisterGrid() => string.Concat(Cells.Select(cell => $"{(cell.IsThere ? cell.number : 0)}-")) + score;

    /// <summary>Takes a board from its text. False, and the board stays as it is, when the text is too short.</summary>
    public bool LoadGrid(string text)
    {
        var tokens = text.Split('-', Cells.Count + 1);
        if (tokens.Length <= Cells.Count)
            return false;
        foreach (var (cell, token) in Cells.Zip(tokens))
        {
            cell.IsThere = token != "0";
            cell.number = int.TryParse(token, out var number) && number > 1 ? number : 2;
            if (cell.IsThere)
                biggest_cell_numb = Math.Max(biggest_cell_numb, cell.number);
        }

        score = int.TryParse(tokens[^1], out var points) ? Math.Max(0, points) : 0;
        return true;
    }

    /// <summary>A row or column, from the side towards which everything moves.</summary>
    Cell2048[] Line(int move, int i)
    {
        var line = Enumerable.Range(0, Type.length).Select(b => move is Left or Right ? cells[b, i] : cells[i, b]);
        return [.. move is Left or Down ? line : line.Reverse()];
    }

    static void ShiftCell(Cell2048 from, Cell2048 to)
    {
        from.IsThere = false;
        (to.IsThere, to.number, to.originCell) = (true, from.number, from);
    }

    void MergeCells(Cell2048 from, Cell2048 to)
    {
        merge = true;
        if (from.number * 2 > biggest_cell_numb)
        {
            biggest_cell_numb = from.number * 2;
            special_merge |= biggest_cell_numb >= FirstMilestone;
        }
        from.IsThere = false;
        (to.firstOrigin, to.originCell, to.doubleUp) = (to.originCell, from, true);
    }

    bool IsLikeNext(Cell2048 cell, int right, int up) =>
        cell.X + right < Type.length && cell.Y + up < Type.length && cells[cell.X + right, cell.Y + up].number == cell.number;
}
