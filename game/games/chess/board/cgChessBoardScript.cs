namespace Parlour.Chess;

/// <summary>
/// The board in play. It turns presses into moves, shows them, tells when a side is in check, mated or stalemated, and keeps the
/// taken pieces beside it.
/// </summary>
public sealed partial class cgChessBoardScript : Component
{
    public enum BoardMode { Undefined, PlayerVsPlayer, PlayerVsEngine, EngineVsPlayer, EngineVsEngine }

    /// <summary>The frame round the squares, wide enough for its letters.</summary>
    public const float Frame = 20;

    /// The side of a taken piece.
    const float DeadSide = 40;

    readonly float cell;
    readonly DesignTheme pieceTheme = DesignTheme.GetSelectedTheme(DesignTheme.Type.Pieces);
    readonly Graph ground = new() { Color = Color.Clear, IsKept = true };
    readonly Component chessSquareHolder = new(), chessPieceHolder = new();
    readonly Component whiteDeadPieces, blackDeadPieces;
    readonly Perspective? view;

    cgSquareScript[] _squares = [];
    bool isFlipped;

    /// Where the board's place lies among what is around it, while pieces pass over that.
    int? layer;

    /// <param name="board">What is played.</param>
    /// <param name="cell">The side of a square.</param>
    /// <param name="mode">Who plays which side.</param>
    /// <param name="whiteDeadPieces">Takes the white pieces that black has won.</param>
    /// <param name="blackDeadPieces">Takes the black ones.</param>
    /// <param name="displayAs3d">The board lies before the player, and the pieces stand on it. Otherwise it is seen from above.</param>
    public cgChessBoardScript(cgBoard board, float cell, BoardMode mode, Component whiteDeadPieces, Component blackDeadPieces,
        bool displayAs3d = false)
    {
        (AbstractBoard, this.cell, Mode) = (board, cell, mode);
        (this.whiteDeadPieces, this.blackDeadPieces) = (whiteDeadPieces, blackDeadPieces);
        Name = $"ChessBoard {board.boardWidth}x{board.boardHeight}";
        Resize(board.boardWidth * cell + Frame * 2, board.boardHeight * cell + Frame * 2);
        view = displayAs3d ? new(Width, Height) : null;
        foreach (var layer in new Element[] { ground, chessSquareHolder, chessPieceHolder })
        {
            AddChild(layer);
            layer.Resize(Width, Height);
        }
        setBoardTo(board);
    }

    public cgBoard AbstractBoard { get; private set; }
    public BoardMode Mode { get; }

    /// <summary>Shows where a selected piece may go. Without that none can be selected.</summary>
    public bool highlightLegalMoves { get; set; } = true;

    /// <summary>Marks the squares that the last move has led from and to.</summary>
    public bool highlightLastMove { get; set; } = true;

    /// <summary>How many moves have led to what is shown.</summary>
    public int movesMade => AbstractBoard.moves.Count;

    public bool whiteTurnToMove => AbstractBoard.whiteTurnToMove;

    /// <summary>It is a person's turn.</summary>
    public bool playerCanMove => IsHuman(whiteTurnToMove);

    public bool IsGameOver { get; private set; }

    /// <summary>A move is shown.</summary>
    public event Action? OnMoveMade;

    /// <summary>The side to move is in check, but not mated.</summary>
    public event Action? OnMoveMade_Check;

    /// <summary>White has won, or black; or neither.</summary>
    public event Action<bool, bool>? OnGameOver;

    public event Action<bool>? OnPieceSelectionChanged;

    IEnumerable<cgChessPieceScript> _livePieces => chessPieceHolder.Children.Cast<cgChessPieceScript>();

    /// <summary>Begins to play: an engine that has the first move thinks about it.</summary>
    public void start()
    {
        if (!_checkGameOver() && !playerCanMove)
            AskEngine();
    }

    /// <summary>Shows a board as it stands.</summary>
    public void setBoardTo(cgBoard board)
    {
        StopThinking();
        (AbstractBoard, IsGameOver, _selectedPiece) = (board, false, null);

        chessSquareHolder.RemoveChildren(dispose: true);
        _squares = [.. Enumerable.Range(0, board.squares.Length).Select(square =>
        {
            var script = new cgSquareScript(square, board.SquareName(square));
            script.Click.Add(() => Press(script));
            return chessSquareHolder.AddChild(script);
        })];
        LayBoard();
        placePieces();
        ShowLastMove();
    }

    /// <summary>Begins the same game again.</summary>
    public void ResetBoard()
    {
        setBoardTo(AbstractBoard.revertToStart());
        start();
    }

    /// <summary>Takes back moves. All pieces go home the way that they came, those that were taken out of their tray.</summary>
    public void RevertLastMove(int count)
    {
        StopThinking();
        DropPiece();
        Release();
        IsGameOver = false;
        for (; count > 0 && AbstractBoard.moves is [.., var move]; count--)
        {
            AbstractBoard.revert();
            if (move.to < _squares.Length)
                TakeBack(move);
        }
        ShowLastMove();
    }

    /// <summary>Turns the board round. The pieces stay upright.</summary>
    public void FlipBoard()
    {
        // In the hand it would go home to where its square was.
        DropPiece();
        isFlipped = !isFlipped;
        LayBoard();
        foreach (var piece in _livePieces)
            piece.StartAtSquare(piece.square!);
    }

    /// <summary>The game as text, for the clipboard.</summary>
    public void _copyGameToClipboard() =>
        App.Host.Clipboard = new cgNotation(AbstractBoard).writeFullNotation(cgNotation.NotationType.Algebraic);

    /// <summary>
    /// Takes over a game from the clipboard, which <see cref="start"/> then goes on with. A text that isn't one as a whole changes nothing.
    /// </summary>
    public bool _pasteGameFromClipboard()
    {
        var notation = new cgNotation(AbstractBoard);
        if (!notation.Read(App.Host.Clipboard))
            return false;
        var board = AbstractBoard.duplicate().revertToStart();
        board.LoadGame(notation);
        setBoardTo(board);
        return true;
    }

    void LayBoard()
    {
        var picture = new ChessBoardPicture(AbstractBoard, cell, Frame, isFlipped, view: view);
        ground.Content = picture;
        foreach (var square in _squares)
            square.Lie(picture.Place(square.Square), view);
    }

    bool IsHuman(bool white) => Mode == BoardMode.PlayerVsPlayer || Mode == (white ? BoardMode.PlayerVsEngine : BoardMode.EngineVsPlayer);

    cgChessPieceScript? _getPieceOn(int square) => _livePieces.FirstOrDefault(piece => piece.square!.Square == square);

    void placePieces()
    {
        foreach (var holder in new[] { chessPieceHolder, whiteDeadPieces, blackDeadPieces })
            holder.RemoveChildren(dispose: true);
        foreach (var square in _squares)
            if (AbstractBoard.squares[square.Square] is not 0 and var piece)
                MakeMovable(chessPieceHolder.AddChild(new cgChessPieceScript(pieceTheme, piece))).StartAtSquare(square);
        foreach (var move in AbstractBoard.moves)
            if (move.capturedType != 0)
                _setDeadPiece(MakeMovable(new(pieceTheme, move.capturedType)), isSeen: false);
    }

    /// <summary>Plays a move of whichever side.</summary>
    void _makeMove(cgSimpleMove move)
    {
        var (piece, taken) = (_getPieceOn(move.from), _getPieceOn(move is cgEnPassantMove passing ? passing.attackingSquare : move.to));
        var rook = move is cgCastlingMove castling ? _getPieceOn(castling.secondFrom) : null;
        GSManager.Instance.PlaySFX("move");
        AbstractBoard.move(move);

        if (taken != null && rook == null)
            _setDeadPiece(taken, isSeen: true);
        if (move.queened)
            piece?.SetType(AbstractBoard.squares[move.to]);
        if (rook != null)
            rook.moveToSquare(_squares[((cgCastlingMove)move).secondTo]);
        piece?.moveToSquare(_squares[move.to]);

        ShowLastMove();
        OnMoveMade?.Invoke();
        _checkGameOver();
    }

    /// <summary>Shows a move backwards that the position has lost already.</summary>
    void TakeBack(cgSimpleMove move)
    {
        var (piece, castling) = (_getPieceOn(move.to), move as cgCastlingMove);
        var rook = castling == null ? null : _getPieceOn(castling.secondTo);
        piece?.SetType(AbstractBoard.squares[move.from]);
        piece?.moveToSquare(_squares[move.from]);
        rook?.moveToSquare(_squares[castling!.secondFrom]);
        if (move.capturedType == 0)
            return;

        var tray = TrayOf(move.capturedType > 0);
        var taken = (cgChessPieceScript)tray.GetChildAt(tray.NumChildren - 1);
        RaiseBoard();
        taken.Return(chessPieceHolder, _squares[move is cgEnPassantMove passing ? passing.attackingSquare : move.to]);
        Squeeze(tray, tray.NumChildren);
    }

    /// <summary>Lets pieces pass over all that lies beside the board, until they rest or one of them leaves it.</summary>
    void RaiseBoard()
    {
        layer ??= Parent!.Parent!.GetChildIndex(Parent);
        Parent!.Parent!.MoveToFront(Parent);
    }

    void LowerBoard()
    {
        if (layer is { } place)
            Parent!.Parent?.SetChildIndex(Parent, place);
        layer = null;
    }

    /// <summary>Another board may come to its place.</summary>
    protected override void OnDispose()
    {
        LowerBoard();
        base.OnDispose();
    }

    void ShowLastMove()
    {
        foreach (var square in _squares)
            square.StartColor = cgSquareScript.Mark.None;
        if (!highlightLastMove || AbstractBoard.moves is not [.., var last])
            return;
        _squares[last.from].StartColor = cgSquareScript.Mark.Left;
        _squares[last.to].StartColor = cgSquareScript.Mark.Reached;
    }

    /// <summary>Tells of check, mate and draws. Answers whether the game has ended.</summary>
    bool _checkGameOver()
    {
        if (AbstractBoard.FindDraw() != Draw.None)
            _gameOver(false, false);
        else if (AbstractBoard.findStrictLegalMoves(whiteTurnToMove).Count == 0)
            _gameOver(!whiteTurnToMove, whiteTurnToMove);
        else if (AbstractBoard.isChecked(whiteTurnToMove))
        {
            GSManager.Instance.PlaySFX("check");
            OnMoveMade_Check?.Invoke();
        }
        return IsGameOver;
    }

    void _gameOver(bool whiteWins, bool blackWins)
    {
        IsGameOver = true;
        GSManager.Instance.PlaySFX(whiteWins && IsHuman(true) || blackWins && IsHuman(false) ? "win" : "lose");
        OnGameOver?.Invoke(whiteWins, blackWins);
    }

    Component TrayOf(bool white) => white ? whiteDeadPieces : blackDeadPieces;

    /// <summary>Lays a taken piece beside the others of its colour.</summary>
    void _setDeadPiece(cgChessPieceScript piece, bool isSeen)
    {
        if (piece.IsHeld)
            _hand!.Drop();
        if (_hand == null)
            LowerBoard();
        var tray = TrayOf(piece.white);
        var step = Squeeze(tray, tray.NumChildren + 1);
        piece.Lie(tray, SKRect.Create(tray.NumChildren * step, (tray.Height - DeadSide) / 2, DeadSide, DeadSide), isSeen);
    }

    /// <summary>Makes room for so many taken pieces: they move together when there are many.</summary>
    /// <returns>How far each lies from the last one.</returns>
    static float Squeeze(Component tray, int count)
    {
        const float widest = 27;
        var step = Math.Min(widest, (tray.Width - DeadSide) / Math.Max(1, count - 1));
        foreach (var (i, piece) in tray.Children.Index())
            piece.X = i * step;
        return step;
    }
}
