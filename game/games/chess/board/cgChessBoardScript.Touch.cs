namespace Parlour.Chess;

/// <summary>
/// The player's hand. A piece is carried to its new square, or goes there by two presses: one on the piece, one on the square.
/// It may be taken up while the engine still thinks, and can go on once that has moved.
/// </summary>
public sealed partial class cgChessBoardScript
{
    const float HeldScale = 1.12f;

    /// Now a press may play it. On a puzzle's board that counts, also if it is taken back.
    cgChessPieceScript? _selectedPiece { get; set => (field, IsFinal) = (value, value != null); }

    Carry? _hand;

    /// The square over which a piece is held, where it would land.
    cgSquareScript? _landing;

    /// Where the hand has taken up, played or let go of a piece last.
    (cgSquareScript? Square, double Time) used;

    bool CanPlay => !IsGameOver && highlightLegalMoves;

    cgChessPieceScript MakeMovable(cgChessPieceScript piece)
    {
        piece.Click.Add(() => Press(piece.square!));
        var carry = new Carry(piece) { CanLift = () => CanPlay && IsOwn(piece), HeldScale = HeldScale };
        cgSquareScript? below = null;
        // A press would let go of the piece, or castle. As long as the hand is still over its square, it may only have slipped.
        var isPress = false;

        carry.FindPlace = () =>
        {
            piece.SetScale(HeldScale * piece.Growth);
            var aim = piece.Aim;
            below = Array.Find(_squares, square => square.Hit(square.GlobalToLocal(aim)) != null);
            isPress &= below == piece.square;
            _landing = below != null && FindTargets(piece).ContainsKey(below.Square) ? below : null;
            return _landing == null ? null : new(piece.X, piece.Y);
        };

        carry.Lifted.Add(() =>
        {
            _hand = carry;
            piece.IsHeld = piece.IsFinal = true;
            isPress = _selectedPiece == piece || piece.square!.Move != null;
            chessPieceHolder.MoveToFront(piece);
            RaiseBoard();
        });

        carry.Moved.Add(() =>
        {
            // As long as the finger rests, it may be the first of two presses.
            if (!carry.HasMoved || isPress)
                return;
            if (_selectedPiece != piece)
            {
                Select(piece);
                used = (piece.square, App.Time.RealNow);
            }
            ShowTargets();
        });

        carry.Landed.Add(() =>
        {
            PutDown();
            Play(FindTargets(piece)[_landing!.Square]);
        });

        carry.WentHome.Add(() =>
        {
            PutDown();
            if (carry.HasMoved && isPress)
                Press(piece.square!);
            // Let go too early, it stays selected for the player's own turn. Over its own square the hand has only slipped.
            else if (carry.HasMoved && playerCanMove && below != piece.square)
            {
                Release();
                // The next press takes it up again, however soon.
                used = default;
            }
        });
        return piece;

        void PutDown()
        {
            _hand = null;
            piece.IsHeld = piece.IsFinal = false;
            piece.SetScale(1);
        }
    }

    /// <summary>
    /// Where the player looks past an upright piece at its own square, that piece is meant. So it needn't be met exactly.
    /// </summary>
    public override Element? Hit(SKPoint point) =>
        base.Hit(point) is var hit && view != null && hit is cgSquareScript square ? _getPieceOn(square.Square) ?? hit : hit;

    /// <summary>Sends a piece home that is being carried.</summary>
    public void DropPiece() => _hand?.Drop();

    bool IsOwn(cgChessPieceScript piece) => playerCanMove ? piece.white == whiteTurnToMove : IsHuman(piece.white);

    void Press(cgSquareScript square)
    {
        // The second half of a double click doesn't undo the first, nor take up again what that has played.
        if (!CanPlay || square == used.Square && App.Time.RealNow - used.Time < Stage.SlowDoubleClick)
            return;
        if (square.Move is { } move)
            Play(move);
        else if (_getPieceOn(square.Square) is { } piece && IsOwn(piece) && piece != _selectedPiece)
            Select(piece);
        else if (_selectedPiece?.square == square)
            Release();
        used = (square, App.Time.RealNow);
    }

    /// <summary>
    /// Shows where a piece may go. One that can't go anywhere isn't selected, but while the engine thinks nobody knows that yet.
    /// </summary>
    void Select(cgChessPieceScript piece)
    {
        Release();
        var targets = FindTargets(piece);
        if (targets.Count == 0 && playerCanMove)
            return;
        if (playerCanMove && isThinking)
        {
            // Whoever goes on alone waits for no hint.
            StopThinking();
            _suggestMove([]);
        }

        foreach (var (square, move) in targets)
            _squares[square].Move = move;
        _selectedPiece = piece;
        piece.square!.changeColor(cgSquareScript.Mark.Selected);
        ShowTargets();
        OnPieceSelectionChanged?.Invoke(true);
    }

    void ShowTargets()
    {
        foreach (var square in _squares)
            if (square.Move is { } move)
                square.changeColor(square == _landing ? cgSquareScript.Mark.Selected : MarkOf(square, move));
    }

    cgSquareScript.Mark MarkOf(cgSquareScript target, cgSimpleMove move)
    {
        if (AbstractBoard.squares[target.Square] == 0)
            return move is cgEnPassantMove ? cgSquareScript.Mark.Take : cgSquareScript.Mark.MoveTo;
        return move is cgCastlingMove ? cgSquareScript.Mark.CastleBy : cgSquareScript.Mark.Take;
    }

    /// <summary>
    /// The squares to which a piece may go, with the moves. A king castles by the choice of his new square or of the rook that he goes
    /// to. On a small board the new square may be one that he could simply step on; then only the rook's is left.
    /// </summary>
    Dictionary<int, cgSimpleMove> FindTargets(cgChessPieceScript piece)
    {
        var moves = AbstractBoard.findStrictLegalMoves(whiteTurnToMove).FindAll(move => move.from == piece.square!.Square);
        var targets = moves.Where(move => move is not cgCastlingMove).ToDictionary(move => move.to);
        foreach (var castling in moves.OfType<cgCastlingMove>())
        {
            targets[castling.secondFrom] = castling;
            targets.TryAdd(castling.to, castling);
        }
        return targets;
    }

    void Play(cgSimpleMove move)
    {
        _landing = null;
        Release();
        _makeMove(move);
        if (!IsGameOver && !playerCanMove)
            AskEngine();
    }

    /// <summary>Ends the selection, if there is one.</summary>
    void Release()
    {
        foreach (var square in _squares)
        {
            square.Move = null;
            square.changeColor(square.StartColor);
        }
        if (_selectedPiece == null)
            return;
        _selectedPiece = null;
        OnPieceSelectionChanged?.Invoke(false);
    }
}
