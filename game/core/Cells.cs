namespace Parlour;

/// <summary>
/// A board of square cells. They are numbered row by row from the top left, as most level files have it, and know their
/// neighbours and where they come to lie when the board is turned.
/// </summary>
public readonly record struct Cells(int Columns, int Rows)
{
    public int Count => Columns * Rows;

    public int Column(int cell) => cell % Columns;
    public int Row(int cell) => cell / Columns;
    public bool Has(int column, int row) => column >= 0 && row >= 0 && column < Columns && row < Rows;

    /// <summary>The cell's number, or -1 outside the board.</summary>
    public int At(int column, int row) => Has(column, row) ? column + row * Columns : -1;

    /// <summary>The cell so many columns and rows away, or -1.</summary>
    public int From(int cell, int columns, int rows) => At(Column(cell) + columns, Row(cell) + rows);

    /// <summary>The cells that share a side with this one: left, right, below, above.</summary>
    public int[] Around(int cell) =>
        [.. new[] { From(cell, -1, 0), From(cell, 1, 0), From(cell, 0, 1), From(cell, 0, -1) }.Where(c => c >= 0)];

    /// <summary>The steps from one cell to another along columns and rows.</summary>
    public int Distance(int a, int b) => Math.Abs(Column(a) - Column(b)) + Math.Abs(Row(a) - Row(b));

    /// <summary>The cell under a point, or -1. The point is seen from the board's upper left corner.</summary>
    public int At(SKPoint point, float size) => At((int)MathF.Floor(point.X / size), (int)MathF.Floor(point.Y / size));

    /// <summary>The middle of a cell, seen from the board's upper left corner.</summary>
    public SKPoint Middle(int cell, float size) => new((Column(cell) + 0.5f) * size, (Row(cell) + 0.5f) * size);

    /// <summary>The ways in which the board can be turned and mirrored, itself included. Only a square can lie on its side.</summary>
    public IEnumerable<int> Turns => Enumerable.Range(0, Columns == Rows ? 8 : 4);

    /// <summary>Where a cell comes to lie in one of the <see cref="Turns"/>.</summary>
    public int Turned(int cell, int turn)
    {
        var (x, y) = (Column(cell), Row(cell));
        (x, y) = ((turn & 1) == 0 ? x : Columns - 1 - x, (turn & 2) == 0 ? y : Rows - 1 - y);
        return (turn & 4) == 0 ? At(x, y) : At(y, x);
    }

    /// <summary>
    /// A text for what lies on the cells, the same however the board is turned or mirrored: two boards with the same text are one
    /// puzzle.
    /// </summary>
    public string Form<T>(Func<int, T> on) => Smallest(on, turned => turned);

    /// <summary>As <see cref="Form"/>, but it only counts which cells belong together, not what their owners are called.</summary>
    public string Division<T>(Func<int, T> owner) => Smallest(owner, turned =>
    {
        var order = turned.Distinct().ToList();
        return turned.Select(one => order.IndexOf(one));
    });

    string Smallest<T, TName>(Func<int, T> on, Func<T[], IEnumerable<TName>> name)
    {
        var cells = this;
        var whole = Enumerable.Range(0, Count).Select(on).ToArray();
        return $"{Columns}x{Rows} " + Turns.Select(turn =>
        {
            var turned = new T[whole.Length];
            for (var cell = 0; cell < whole.Length; cell++)
                turned[cells.Turned(cell, turn)] = whole[cell];
            return string.Join(' ', name(turned));
        }).Min(StringComparer.Ordinal);
    }
}
