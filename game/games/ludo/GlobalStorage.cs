using System.Numerics;

namespace Parlour.Ludo;

/// <summary>
/// The board as it is printed: 15 by 15 squares round its middle, y up, and the way of each player over it. Players are numbered
/// clockwise from the bottom left, and the board is the same for each of them after a quarter turn.
/// </summary>
public static class GlobalStorage
{
    /// <summary>The side of a square.</summary>
    public const float Pitch = 0.35f;

    /// Squares of the shared loop, and from one player's start to the next.
    const int Loop = 52, Quarter = 13;

    /// The last index on the loop; the home column begins behind it.
    const int LastOnLoop = 50;

    const int PathLength = 57;

    /// <summary>The colours as the pictures' names have them.</summary>
    public static readonly string[] playersColors = ["red", "yellow", "green", "blue"];

    /// <summary>The shared loop in the direction of play.</summary>
    public static readonly Vector2[] globalPositions = [.. Enumerable.Range(0, Loop).Select(PointOfSquare)];

    /// <summary>The way of each player, from its start to its home.</summary>
    public static readonly Vector2[][] playersPathPositions = Tables((player, index) => index <= LastOnLoop
        ? globalPositions[SquareOf(player, index)]
        : Turn(new Vector2(0, index - LastOnLoop - 7) * Pitch, player));

    /// <summary>The square under each step of a player's way. Two tokens stand together exactly when these numbers are equal.</summary>
    public static readonly int[][] tokensGlobalPosition = Tables((player, index) => index <= LastOnLoop
        ? SquareOf(player, index)
        : 100 * (player + 1) + index - LastOnLoop);

    /// <summary>Here nobody is sent home: the starts, and the squares eight steps behind them.</summary>
    public static readonly int[] safePositionList = [0, 8, 13, 21, 26, 34, 39, 47];

    /// <summary>Where each player's tokens wait for a six.</summary>
    public static readonly Vector2[][] playerInitialPositions =
    [
        [new(-1.896f, -1.255f), new(-1.252f, -1.255f), new(-1.252f, -1.891f), new(-1.896f, -1.891f)],
        [new(-1.896f, 1.891f), new(-1.252f, 1.891f), new(-1.252f, 1.258f), new(-1.896f, 1.258f)],
        [new(1.252f, 1.891f), new(1.896f, 1.891f), new(1.896f, 1.258f), new(1.252f, 1.258f)],
        [new(1.252f, -1.255f), new(1.896f, -1.255f), new(1.896f, -1.891f), new(1.252f, -1.891f)],
    ];

    /// <summary>How two to eight tokens stand on one square. More than that keep their places.</summary>
    public static readonly Vector2[][] TogetherAdjustmentPosition =
    [
        [new(-0.05f, 0), new(0.05f, 0)],
        [new(-0.06f, 0), new(0, 0), new(0.06f, 0)],
        [new(-0.07f, 0.08f), new(0.07f, 0.08f), new(-0.07f, -0.08f), new(0.07f, -0.08f)],
        [new(-0.08f, 0.07f), new(0.08f, 0.07f), new(0, 0), new(-0.08f, -0.1f), new(0.08f, -0.1f)],
        [new(-0.09f, 0.08f), new(0, 0.08f), new(0.09f, 0.08f), new(-0.09f, -0.1f), new(0, -0.1f), new(0.09f, -0.1f)],
        [
            new(-0.05f, 0.115f), new(0.05f, 0.115f), new(-0.1f, 0), new(0, 0), new(0.1f, 0), new(-0.05f, -0.115f),
            new(0.05f, -0.115f),
        ],
        [
            new(-0.11f, 0.05f), new(-0.038f, 0.05f), new(0.038f, 0.05f), new(0.11f, 0.05f), new(-0.11f, -0.11f),
            new(-0.038f, -0.11f), new(0.038f, -0.11f), new(0.11f, -0.11f),
        ],
    ];

    /// <summary>The loop's square just before a player's own start. Its way leaves the loop there, unless its column is closed.</summary>
    public static int WrapSquare(int player) => SquareOf(player, Loop - 1);

    static int SquareOf(int player, int index) => (Quarter * player + index) % Loop;

    static T[][] Tables<T>(Func<int, int, T> make) =>
        [.. Enumerable.Range(0, 4).Select(player => Enumerable.Range(0, PathLength).Select(index => make(player, index)).ToArray())];

    /// <summary>Up the left column of the bottom arm, out along the bottom row of the left arm, and across its end.</summary>
    static Vector2 PointOfSquare(int square)
    {
        var step = square % Quarter;
        var cell = step < 5 ? new Vector2(-1, step - 6) : step < 11 ? new Vector2(3 - step, -1) : new Vector2(-7, step - 11);
        return Turn(cell * Pitch, square / Quarter);
    }

    /// <summary>Quarter turns clockwise.</summary>
    static Vector2 Turn(Vector2 point, int quarters)
    {
        for (; quarters > 0; quarters--)
            point = new(point.Y, -point.X);
        return point;
    }
}
