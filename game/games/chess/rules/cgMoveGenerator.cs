/*
 * Lists the target squares from which cgMoveSet builds its tables, one list for a piece on a
 * square. Cells answers a step off the board with a negative number, which ends a ray or drops a
 * single step. Other pieces play no part here, so the lists hold for any position.
 */
namespace Parlour.Chess;

/// <summary>
/// Where each kind of piece could go on an empty board of one size. A list holds squares and marks: -1 ends a ray, and -2 comes
/// before the squares on which a pawn only takes.
/// </summary>
public sealed class cgMoveGenerator(int width, int height)
{
    public const int RayEnd = -1, PawnTakes = -2;

    static readonly (int X, int Y) Left = (-1, 0), Right = (1, 0), Up = (0, -1), Down = (0, 1), LeftUp = (-1, -1), RightUp = (1, -1),
        LeftDown = (-1, 1), RightDown = (1, 1);

    static readonly (int, int)[] Straight = [Up, Left, Down, Right], Slanting = [LeftUp, RightUp, LeftDown, RightDown],
        Everywhere = [Left, LeftDown, Down, RightDown, Right, RightUp, Up, LeftUp],
        Jumps = [(-1, -2), (1, -2), (-2, -1), (-2, 1), (-1, 2), (1, 2), (2, -1), (2, 1)];

    readonly Cells cells = new(width, height);

    public List<int> EmulateQueenAt(int square) => FindRayMoves(Everywhere, square);
    public List<int> EmulateRookAt(int square) => FindRayMoves(Straight, square);
    public List<int> EmulateBishopAt(int square) => FindRayMoves(Slanting, square);
    public List<int> EmulateKingAt(int square) => Steps(Everywhere, square);
    public List<int> EmulateKnightAt(int square) => Steps(Jumps, square);

    public List<int> EmulatePawnAt(int square, bool white)
    {
        var forward = white ? -1 : 1;
        var moves = Steps([(0, forward)], square);
        var twoSteps = cells.From(square, 0, 2 * forward);
        // The double step follows the single one like a second square of a ray. A white pawn on 52
        // of an 8 x 8 board gets 44, 36, -1, -2, 43, 45. On boards of two or three rows the double
        // step would leave the board.
        if (cells.Row(square) == (white ? height - 2 : 1) && twoSteps >= 0)
            moves.AddRange([twoSteps, RayEnd]);

        moves.Add(PawnTakes);
        moves.AddRange(Steps([(-1, forward), (1, forward)], square));
        return moves;
    }

    List<int> FindRayMoves((int X, int Y)[] directions, int square)
    {
        var moves = new List<int>();
        foreach (var (x, y) in directions)
        {
            for (var at = cells.From(square, x, y); at >= 0; at = cells.From(at, x, y))
                moves.Add(at);
            // The mark is added even for a direction without squares: a rook on 0 starts with -1,
            // -1.
            moves.Add(RayEnd);
        }
        return moves;
    }

    /// <summary>
    /// Keeps the order of the steps and adds no marks; a knight on 0 of an 8 x 8 board gets 17, 10.
    /// </summary>
    List<int> Steps((int X, int Y)[] steps, int square) =>
        [.. steps.Select(step => cells.From(square, step.X, step.Y)).Where(at => at >= 0)];
}
