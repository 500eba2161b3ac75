namespace Parlour.Chess;

/// <summary>
/// A position of chess on a board of any size, with the moves that led there. Squares are numbered row by row from black's side;
/// white's pieces have positive codes, black's negative ones, and white moves towards square 0.
/// </summary>
public sealed partial class cgBoard
{
    public const sbyte Pawn = 1, Rook = 2, Knight = 3, Bishop = 4, Queen = 5, King = 6;

    readonly cgMoveSet[][] _allHypotheticalMoves;
    readonly cgValueModifiers values;

    /// How often a piece has left or reached each square since set-up: a king or rook whose square has none never moved.
    readonly int[] touched;

    /// How often a rook has left each square since set-up, first by white's squares and then by black's. One that is taken where it
    /// stood at set-up never left.
    readonly int[] leftByRook;

    /// A side that had no rooks when the board was copied. Only its worth counts it as having castled: the copy may still go back to
    /// where it had some.
    readonly bool whiteHadNoRooks, blackHadNoRooks;

    cgCastling white = null!, black = null!;

    /// <param name="squares">The pieces. The board plays on this very list; without one it begins with the standard position.</param>
    /// <param name="width">How many columns it has.</param>
    /// <param name="height">How many rows.</param>
    /// <param name="castlingAllowed">Whether kings may castle at all.</param>
    public cgBoard(sbyte[]? squares = null, int width = 8, int height = 8, bool castlingAllowed = true)
    {
        this.squares = squares ?? cgCustomBoardSettings.GetPiecePlacements(width, height);
        if (this.squares.Length != width * height)
            throw new ArgumentException($"A board of {width} x {height} doesn't have {this.squares.Length} squares.");
        (boardWidth, boardHeight, this.castlingAllowed) = (width, height, castlingAllowed);
        _allHypotheticalMoves = cgMoveSet.For(width, height);
        values = cgValueModifiers.For(width, height);
        (touched, leftByRook) = (new int[this.squares.Length], new int[this.squares.Length * 2]);
        findAllMoves();
    }

    cgBoard(cgBoard other)
    {
        (squares, moves) = ([.. other.squares], [.. other.moves.Select(move => move.duplicate())]);
        (touched, leftByRook) = ([.. other.touched], [.. other.leftByRook]);
        (boardWidth, boardHeight, castlingAllowed) = (other.boardWidth, other.boardHeight, other.castlingAllowed);
        (_allHypotheticalMoves, values) = (other._allHypotheticalMoves, other.values);
        (white, black, whiteTurnToMove) = (other.white, other.black, other.whiteTurnToMove);
        (whiteHasCastled, blackHasCastled) = (other.whiteHasCastled, other.blackHasCastled);
        (whiteHadNoRooks, blackHadNoRooks) = (!squares.Contains(Rook), !squares.Contains((sbyte)-Rook));
    }

    public readonly sbyte[] squares;

    /// <summary>The moves played, the oldest first.</summary>
    public readonly List<cgSimpleMove> moves = [];

    public readonly int boardWidth, boardHeight;
    public readonly bool castlingAllowed;

    public bool whiteTurnToMove { get; private set; } = true;

    /// <summary>How many moves have ever been played here, also those taken back.</summary>
    public int moveCount { get; private set; }

    /// <summary>A side without rooks counts as having castled.</summary>
    public bool whiteHasCastled { get; private set; }
    public bool blackHasCastled { get; private set; }

    /// <summary>The square of a move that is none.</summary>
    public int illegalCellIndex => squares.Length + 1;

    /// <summary>"a8" for the first square of the classic board, "h1" for its last.</summary>
    public string SquareName(int square) => $"{(char)('a' + square % boardWidth)}{boardHeight - square / boardWidth}";

    /// <summary>The square of that name, or -1.</summary>
    public int IndexFromCellName(string name) =>
        name.Length > 1 && int.TryParse(name.AsSpan(1), System.Globalization.NumberStyles.None, null, out var rank)
            ? new Cells(boardWidth, boardHeight).At(name[0] - 'a', boardHeight - rank) : -1;

    /// <summary>Takes the position as the one in which kings and rooks have not moved yet.</summary>
    public void findAllMoves()
    {
        Array.Clear(touched);
        Array.Clear(leftByRook);
        (white, black) = (cgCastling.Find(this, white: true), cgCastling.Find(this, white: false));
        (whiteHasCastled, blackHasCastled) = (white.Rooks.Length == 0, black.Rooks.Length == 0);
    }

    /// <summary>Plays a move, whether it is legal or not. A pass is only written down.</summary>
    public void move(cgSimpleMove move)
    {
        moves.Add(move);
        moveCount++;
        if (IsPass(move))
            return;

        if (move is cgCastlingMove castling)
        {
            var (king, rook) = (squares[move.from], squares[castling.secondFrom]);
            squares[move.from] = squares[castling.secondFrom] = 0;
            (squares[move.to], squares[castling.secondTo]) = (king, rook);
            SetCastled(king > 0, true);
        }
        else
        {
            var taken = move is cgEnPassantMove passing ? passing.attackingSquare : move.to;
            move.capturedType = squares[taken];
            squares[taken] = 0;
            squares[move.to] = squares[move.from];
            squares[move.from] = 0;
            if (squares[move.to] == Pawn && move.to < boardWidth || squares[move.to] == -Pawn && move.to >= squares.Length - boardWidth)
            {
                move.queened = true;
                squares[move.to] *= Queen;
            }
        }

        Touch(move, squares[move.to], 1);
        whiteTurnToMove = !whiteTurnToMove;
    }

    /// <summary>Takes back the last move, if there is one.</summary>
    public void revert()
    {
        if (moves.Count == 0)
            return;
        var move = moves[^1];
        moves.RemoveAt(moves.Count - 1);
        if (IsPass(move))
            return;

        if (move is cgCastlingMove castling)
        {
            var (king, rook) = (squares[move.to], squares[castling.secondTo]);
            squares[move.to] = squares[castling.secondTo] = 0;
            (squares[move.from], squares[castling.secondFrom]) = (king, rook);
            SetCastled(king > 0, false);
        }
        else
        {
            var piece = squares[move.to];
            squares[move.to] = 0;
            squares[move is cgEnPassantMove passing ? passing.attackingSquare : move.to] = move.capturedType;
            squares[move.from] = move.queened ? (sbyte)(piece / Queen) : piece;
        }

        Touch(move, squares[move.from], -1);
        whiteTurnToMove = !whiteTurnToMove;
    }

    public cgBoard revertToStart()
    {
        while (moves.Count > 0)
            revert();
        return this;
    }

    /// <summary>A board of its own in the same position, with the same past.</summary>
    public cgBoard duplicate() => new(this);

    /// <summary>Plays recorded moves. They become what they are by the rules: a castling, or a pawn taken in passing.</summary>
    public void LoadGame(cgNotation notation)
    {
        foreach (var recorded in notation.moves)
            move(FindLegal(recorded) ?? recorded);
    }

    /// <summary>The legal move between the squares of a recorded one; null when the rules don't allow any.</summary>
    public cgSimpleMove? FindLegal(cgSimpleMove recorded) =>
        findStrictLegalMoves(whiteTurnToMove).Find(move => move.from == recorded.from && move.to == recorded.to);

    public bool longCastlingRights(bool white) => HasRights(white, 0);
    public bool shortCastlingRights(bool white) => HasRights(white, 1);

    bool IsPass(cgSimpleMove move) => move.to >= squares.Length;

    bool HasRights(bool white, int rook) => !(white ? whiteHasCastled : blackHasCastled) && Castling(white) is var side
        && rook < side.Rooks.Length && touched[side.King] == 0 && touched[side.Rooks[rook].From] == 0;

    cgCastling Castling(bool white) => white ? this.white : black;

    void SetCastled(bool white, bool hasCastled)
    {
        if (white)
            whiteHasCastled = hasCastled;
        else
            blackHasCastled = hasCastled;
    }

    void Touch(cgSimpleMove move, sbyte piece, int times)
    {
        touched[move.from] += times;
        touched[move.to] += times;
        if (Math.Abs(piece) == Rook)
            leftByRook[LeftAt(piece > 0, move.from)] += times;
    }

    int LeftAt(bool white, int square) => white ? square : squares.Length + square;
}
