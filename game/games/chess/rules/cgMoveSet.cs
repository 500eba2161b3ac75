using System.Collections.Concurrent;

namespace Parlour.Chess;

/// <summary>Where one kind of piece could go from one square, and what each step is worth for the piece's standing.</summary>
public sealed class cgMoveSet
{
    static readonly ConcurrentDictionary<(int, int), cgMoveSet[][]> Sizes = [];

    /// <summary>The targets with their marks, see <see cref="cgMoveGenerator"/>.</summary>
    public readonly int[] moves;
    public readonly int[] positionalValues;

    public cgMoveSet(List<int> targets, int from, int type, cgValueModifiers values)
    {
        moves = [.. targets];
        positionalValues = [.. targets.Select(to => to < 0 ? 0 : values.Of(type, to) - values.Of(type, from))];
    }

    /// <summary>
    /// The sets of a board's size, by the piece's code plus 1 (so black pawns come first) and the square. They never change, so
    /// all boards of a size share them, on whatever thread.
    /// </summary>
    public static cgMoveSet[][] For(int width, int height) => Sizes.GetOrAdd((width, height), static size =>
    {
        var (generator, values) = (new cgMoveGenerator(size.Item1, size.Item2), cgValueModifiers.For(size.Item1, size.Item2));
        return [.. Enumerable.Range(-1, 8).Select(type => Enumerable.Range(0, size.Item1 * size.Item2)
            .Select(square => new cgMoveSet(Targets(generator, type, square), square, type, values)).ToArray())];
    });

    static List<int> Targets(cgMoveGenerator generator, int type, int square) => type switch
    {
        -cgBoard.Pawn => generator.EmulatePawnAt(square, white: false),
        cgBoard.Pawn => generator.EmulatePawnAt(square, white: true),
        cgBoard.Rook => generator.EmulateRookAt(square),
        cgBoard.Knight => generator.EmulateKnightAt(square),
        cgBoard.Bishop => generator.EmulateBishopAt(square),
        cgBoard.Queen => generator.EmulateQueenAt(square),
        cgBoard.King => generator.EmulateKingAt(square),
        _ => [],
    };
}
