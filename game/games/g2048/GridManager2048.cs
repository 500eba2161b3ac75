namespace Parlour.G2048;

/// <summary>The four boards by their grid type: 4, 5, 6 or 8 cells a side. Lengths are for a board 512 wide.</summary>
/// <param name="typeText">Its name.</param>
/// <param name="gridSprite">The game that never was on its preview: rows from the top.</param>
/// <param name="length">Cells a side.</param>
/// <param name="distanceBetweenCells">From the middle of a cell to that of its neighbour.</param>
/// <param name="cellSize">The side of a cell.</param>
/// <param name="gridRandLevel">Thousands of points after which larger cells may appear.</param>
/// <param name="gridFontSize">The digits' sizes, from numbers below 100 on, each for one digit more.</param>
public sealed record GridManager2048(string typeText, string gridSprite, int length, float distanceBetweenCells, float cellSize,
    int[] gridRandLevel, int[] gridFontSize)
{
    /// Of the entries in rand_numb that may appear, before the first threshold and after each.
    static readonly int[] Widths = [5, 7, 10, 15, 20];

    /// <summary>
    /// Saved games and best scores are stored by their place here, so a new board comes last. It also needs a card and a dot on
    /// <see cref="UI.G2048.UIStartManager"/>.
    /// </summary>
    public static readonly GridManager2048[] Types =
    [
        new("Board - 4x4", "2 4 8 16 | 256 128 64 32 | 512 0 4 2 | 0 2 0 0",
            4, 126, 118, [5, 10, 20, 30], [60, 52, 44, 36, 31, 31, 31, 31]),
        new("Board - 5x5", "2 0 0 4 0 | 16 4 2 0 0 | 8 64 16 4 2 | 128 32 64 8 16 | 1024 512 256 128 32",
            5, 101.066666f, 94.4f, [15, 30, 60, 90], [50, 44, 36, 30, 25, 25, 25, 25]),
        new("Board - 6x6", "0 2 0 0 0 0 | 4 0 0 2 0 4 | 2 8 4 16 2 0 | 32 16 64 8 4 2 | 64 128 32 256 16 8 | 2048 1024 512 128 64 32",
            6, 84.38095f, 78.666664f, [25, 50, 100, 150], [42, 37, 30, 24, 21, 19, 19, 19]),
        new("Board - 8x8", "0 0 0 2 0 0 0 0 | 0 4 0 0 0 2 0 0 | 2 0 8 4 0 0 4 0 | 8 4 2 16 4 8 0 2 | 16 32 8 64 2 4 16 0"
            + " | 64 16 128 32 16 64 8 4 | 256 512 64 128 256 32 64 16 | 4096 2048 1024 512 128 256 32 8",
            8, 63.444443f, 59, [50, 100, 200, 300], [32, 28, 23, 19, 16, 13, 12, 11]),
    ];

    /// <summary>How far the outer cells' middles are from the board's.</summary>
    public float firstCellPosition => (length - 1) / 2f * distanceBetweenCells;

    public int FontSize(int number) => gridFontSize[Math.Clamp(number.ToString().Length - 2, 0, gridFontSize.Length - 1)];

    /// <summary>How many entries of rand_numb a score draws from.</summary>
    public int DrawWidth(int score) => Widths[gridRandLevel.Count(thousands => score > thousands * 1000)];
}
