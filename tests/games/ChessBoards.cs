using System.Globalization;
using Parlour.Chess;

namespace Parlour.Tests;

/// <summary>Chess positions as rows of letters from black's side: white in capitals, digits for empty squares, as in "4k/5/P3K".</summary>
static class ChessBoards
{
    const string Letters = ".PRNBQK";

    public static cgBoard Read(string rows)
    {
        var lines = rows.Split('/').Select(row =>
            string.Concat(row.Select(c => char.IsDigit(c) ? new string('.', CharUnicodeInfo.GetDecimalDigitValue(c)) : $"{c}"))).ToList();
        return new([.. string.Concat(lines).Select(Code)], lines[0].Length, lines.Count);
    }

    public static string Rows(cgBoard board) => string.Join('/', board.squares.Chunk(board.boardWidth).Select(row =>
        string.Concat(row.Select(piece => piece > 0 ? Letters[piece] : char.ToLowerInvariant(Letters[-piece])))));

    /// <summary>Plays a move that the rules allow, such as "e2-e4".</summary>
    public static void Play(cgBoard board, params string[] moves)
    {
        foreach (var text in moves)
        {
            var (from, to) = (board.IndexFromCellName(text.Split('-')[0]), board.IndexFromCellName(text.Split('-')[1]));
            board.move(board.findStrictLegalMoves(board.whiteTurnToMove).Single(move => move.from == from && move.to == to));
        }
    }

    /// <summary>The squares that a piece may go to, in the order of their names.</summary>
    public static string Targets(cgBoard board, string from)
    {
        var square = board.IndexFromCellName(from);
        return string.Join(' ', board.findStrictLegalMoves(board.squares[square] > 0).Where(move => move.from == square)
            .Select(move => (move is cgCastlingMove ? "O" : "") + board.SquareName(move.to)).Order(StringComparer.Ordinal));
    }

    public static T As<T>(this Element? element) where T : Element => Assert.IsAssignableFrom<T>(element);

    static sbyte Code(char letter) => (sbyte)(Letters.IndexOf(char.ToUpperInvariant(letter)) * (char.IsLower(letter) ? -1 : 1));
}
