using System.Text;
using System.Text.RegularExpressions;

namespace Parlour.Chess;

/// <summary>A game as text, such as "1. e4 e5 2. Nf3", and back.</summary>
public sealed partial class cgNotation(cgBoard board)
{
    public enum NotationType { Algebraic, Coordinate }
    public enum FormatType { None, PGN }

    const string Letters = "  RNBQK";

    [GeneratedRegex(@"^(?<piece>[RNBQK]?)(?<file>[a-w]?)(?<rank>\d*)x?(?<to>[a-z]\d+)(=?[RNBQrnbq])?$")]
    private static partial Regex Move();

    [GeneratedRegex(@"^(\d+\.*|\.+|\*|1-0|0-1|1/2(-1/2)?|\$\d+)$")] private static partial Regex NoMove();
    [GeneratedRegex(@"^\d+\.+(?=\S)")] private static partial Regex NumberBefore();

    [GeneratedRegex(@"[\p{Pd}\u2212]")] private static partial Regex Dash();

    /// The dash in "e2-e4", and "e.p." behind a pawn that takes in passing.
    [GeneratedRegex(@"(?<=\d)-(?=[a-z])|e\.?p\.?[+#!?]*(?!\S)")] private static partial Regex Needless();

    public List<cgSimpleMove> moves { get; private set; } = [.. board.moves];

    public void AddMove(cgSimpleMove move) => moves.Add(move);

    /// <summary>Adds a move as two squares, such as "e2-e4". Answers whether it is one.</summary>
    public bool AddMove(string text)
    {
        if (text.Split('-') is not [var from, var to] || board.IndexFromCellName(from) < 0 || board.IndexFromCellName(to) < 0)
            return false;
        moves.Add(new(board.IndexFromCellName(from), board.IndexFromCellName(to), 0));
        return true;
    }

    /// <param name="type">How the moves are written.</param>
    /// <param name="format">PGN begins with what there is to say about the game. It knows no coordinates, so with them that is all.</param>
    /// <param name="date">When it was played, for PGN; now by default.</param>
    public string writeFullNotation(NotationType type, FormatType format = FormatType.None, DateTime? date = null)
    {
        var replay = board.duplicate().revertToStart();
        var text = new StringBuilder();
        foreach (var move in moves)
        {
            if (type == NotationType.Coordinate)
                text.Append($"{replay.SquareName(move.from)}-{replay.SquareName(move.to)} ");
            else
                text.Append(replay.moves.Count % 2 == 0 ? $"{replay.moves.Count / 2 + 1}. " : "").Append(Write(replay, move)).Append(' ');
            replay.move(move.duplicate());
        }
        return format == FormatType.None ? $"{text}"
            : Header(replay, date ?? App.Host.Now.DateTime) + (type == NotationType.Algebraic ? text : "");
    }

    /// <summary>Each number with its two moves on a line.</summary>
    public string getLogFriendlyNotation() => Regex.Replace(writeFullNotation(NotationType.Algebraic), @"(?<=\S)(?= \d+\.)", "\n");

    /// <summary>
    /// Reads a game from the board's first position on. Numbers, remarks and marks are passed over. A text with anything else that
    /// is no legal move there changes nothing.
    /// </summary>
    public bool Read(string text)
    {
        var replay = board.duplicate().revertToStart();
        foreach (var word in MovesIn(text))
        {
            if (FindMove(replay, word) is not { } move)
                return false;
            replay.move(move);
        }
        if (replay.moves.Count == 0)
            return false;
        moves = [.. replay.moves];
        return true;
    }

    /// <summary>The text tells a game, on whatever board that may have been played.</summary>
    public static bool IsGame(string text) => MovesIn(text).ToList() is { Count: > 0 } words
        && words.TrueForAll(word => IsCastling(word) || Move().IsMatch(word));

    /// <summary>A move as players write it, seen from the position before it.</summary>
    public static string Write(cgBoard before, cgSimpleMove move)
    {
        if (move is cgCastlingMove castling)
            return castling.IsLong ? "O-O-O" : "O-O";

        var type = Math.Abs(before.squares[move.from]);
        var takes = move is cgEnPassantMove || before.squares[move.to] != 0;
        var (name, to) = (before.SquareName(move.from), before.SquareName(move.to));
        if (type == cgBoard.Pawn)
            return (takes ? name[..1] + "x" : "") + to
                + (move.to < before.boardWidth || move.to >= before.squares.Length - before.boardWidth ? "=Q" : "");
        return Letters[type] + Origin(before, move, name) + (takes ? "x" : "") + to;
    }

    /// <summary>What tells the piece from others of its kind that could go there too: the column, else the row, else both.</summary>
    static string Origin(cgBoard before, cgSimpleMove move, string name)
    {
        var others = before.findStrictLegalMoves(before.whiteTurnToMove).Where(other => other is not cgCastlingMove && other.to == move.to
            && other.from != move.from && before.squares[other.from] == before.squares[move.from]).ToList();
        if (others.Count == 0)
            return "";
        if (!others.Exists(other => other.from % before.boardWidth == move.from % before.boardWidth))
            return name[..1];
        return others.Exists(other => other.from / before.boardWidth == move.from / before.boardWidth) ? name : name[1..];
    }

    /// <summary>The words that should be moves, without what stands before and behind them.</summary>
    static IEnumerable<string> MovesIn(string text) =>
        from word in Plain(MainLine(text)).Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
        where !NoMove().IsMatch(word)
        select NumberBefore().Replace(word, "").TrimEnd('+', '#', '!', '?');

    /// <summary>Other programs write the same moves with printers' signs, and with more than it takes to know them.</summary>
    static string Plain(string text) => Needless().Replace(Dash().Replace(text, "-").Replace("½", "1/2").Replace("…", "..."), "");

    /// <summary>
    /// Leaves out what is said about the game, in braces and square brackets, and how it could have gone: such a line, in round brackets,
    /// may hold others. It goes through the text once, since anything may be on the clipboard. A bracket without its other half stays,
    /// and is no move.
    /// </summary>
    static string MainLine(string text)
    {
        var (main, depth, remarkEnd) = (new StringBuilder(), 0, '\0');
        foreach (var sign in text)
        {
            if (remarkEnd != '\0')
            {
                if (sign == remarkEnd)
                    remarkEnd = '\0';
                continue;
            }

            if (sign is '{' or '[')
                remarkEnd = sign == '{' ? '}' : ']';
            else if (sign == '(')
                depth++;
            else if (depth == 0)
                main.Append(sign);
            else if (sign == ')')
                depth--;
            if (sign is '{' or '[' or '(')
                main.Append(' ');
        }
        return depth == 0 && remarkEnd == '\0' ? $"{main}" : text;
    }

    static bool IsCastling(string text) => text.Replace('0', 'O') is "O-O" or "O-O-O";

    static cgSimpleMove? FindMove(cgBoard board, string text)
    {
        var legal = board.findStrictLegalMoves(board.whiteTurnToMove);
        if (IsCastling(text))
            return legal.Find(move => move is cgCastlingMove castling && castling.IsLong == text.Length > 3);
        if (Move().Match(text) is not { Success: true } parts)
            return null;

        var type = parts.Groups["piece"].Value is [var letter] ? Letters.IndexOf(letter) : cgBoard.Pawn;
        var fitting = legal.Where(move => move is not cgCastlingMove && Math.Abs(board.squares[move.from]) == type
            && board.SquareName(move.to) == parts.Groups["to"].Value && board.SquareName(move.from) is var from
            && from.StartsWith(parts.Groups["file"].Value) && from.EndsWith(parts.Groups["rank"].Value)).ToList();
        return fitting.Count == 1 ? fitting[0] : null;
    }

    static string Header(cgBoard end, DateTime date)
    {
        var result = end.FindDraw() != Draw.None ? "1/2-1/2" : end.findStrictLegalMoves(end.whiteTurnToMove).Count > 0 ? "*"
            : end.whiteTurnToMove ? "0-1" : "1-0";
        return string.Concat(new[]
        {
            ("Event", "Parlour"), ("Site", "Undefined site"), ("Date", date.ToString()), ("White", "Chessplayer1"),
            ("Black", "Chessplayer2"), ("Result", result),
        }.Select(tag => $" [{tag.Item1} \"{tag.Item2}\"]\n"));
    }
}
