namespace Parlour.Chess;

/// <summary>Which moves the rules allow.</summary>
public sealed partial class cgBoard
{
    /// <summary>The square that a pawn has just passed over, where another one may take it.</summary>
    public int _enPassantSquare => LastDoubleStep is { } step ? (step.from + step.to) / 2 : illegalCellIndex;

    /// <summary>Where that pawn stands.</summary>
    public int _enPassantCapturesOn => LastDoubleStep?.to ?? illegalCellIndex;

    cgSimpleMove? LastDoubleStep => moves.Count > 0 && moves[^1] is var last && !IsPass(last) && Math.Abs(squares[last.to]) == Pawn
        && Math.Abs(last.from - last.to) == 2 * boardWidth ? last : null;

    /// <summary>The legal moves of a side, the most promising first. One that has none gets a pass.</summary>
    public List<cgSimpleMove> findLegalMoves(bool asWhite) =>
        findStrictLegalMoves(asWhite) is { Count: > 0 } found ? found : [new(illegalCellIndex, illegalCellIndex, 0)];

    /// <summary>The legal moves of a side, the most promising first; none when it is mated or stalemated.</summary>
    /// <param name="onlyGains">Leaves out all that neither takes nor queens, or gives something dearer for what is covered.</param>
    public List<cgSimpleMove> findStrictLegalMoves(bool asWhite, bool onlyGains = false)
    {
        var found = new List<cgSimpleMove>(48);
        for (var square = 0; square < squares.Length; square++)
            if (squares[square] is not 0 and var piece && piece > 0 == asWhite)
                AddMoves(found, square, piece, onlyGains);
        if (!onlyGains)
            AddCastlings(found, asWhite);
        if (found.Count == 0)
            return found;

        Span<bool> shields = stackalloc bool[squares.Length];
        var isChecked = FindShields(asWhite, shields);
        var kept = 0;
        for (var i = 0; i < found.Count; i++)
            if (!(isChecked || shields[found[i].from] || found[i] is cgEnPassantMove) || verifyLegality(found[i]))
                found[kept++] = found[i];
        found.RemoveRange(kept, found.Count - kept);

        SortByPromise(found);
        return found;
    }

    /// <summary>
    /// The move leaves its own king unattacked. That is what makes a move legal, whoever asks; a pass never is.
    /// </summary>
    public bool verifyLegality(cgSimpleMove move)
    {
        if (IsPass(move))
            return false;
        var asWhite = squares[move.from] > 0;
        this.move(move);
        var isSafe = !isChecked(asWhite);
        revert();
        return isSafe;
    }

    public bool isChecked(bool asWhite) => IsAttacked(Array.IndexOf(squares, asWhite ? King : (sbyte)-King), byWhite: !asWhite);

    /// <summary>
    /// Nobody can be mated any more: beside the kings there is one knight, or nothing but bishops that all go on squares of one colour.
    /// </summary>
    public bool IsDeadDraw
    {
        get
        {
            var others = Enumerable.Range(0, squares.Length).Where(at => squares[at] != 0 && Math.Abs(squares[at]) != King).ToList();
            return others.Count == 0 || others.Count == 1 && Math.Abs(squares[others[0]]) == Knight
                || others.TrueForAll(at => Math.Abs(squares[at]) == Bishop && IsDark(at) == IsDark(others[0]));
        }
    }

    /// <summary>The corner at white's right hand is light, as on every chessboard.</summary>
    public bool IsDark(int square) => new Cells(boardWidth, boardHeight).Distance(square, squares.Length - 1) % 2 == 1;

    /// <summary>What a piece could do from one square to all others.</summary>
    cgMoveSet _findMoveSetFor(int piece, int square) => _allHypotheticalMoves[(piece < -1 ? -piece : piece) + 1][square];

    void AddMoves(List<cgSimpleMove> found, int from, sbyte piece, bool onlyGains)
    {
        var set = _findMoveSetFor(piece, from);
        var (targets, isPawn, isSingle) = (set.moves, Math.Abs(piece) == Pawn, Math.Abs(piece) is Knight or King);
        var (isOpen, takes) = (true, !isPawn);

        for (var i = 0; i < targets.Length; i++)
        {
            var to = targets[i];
            if (to < 0)
            {
                (isOpen, takes) = (true, takes || to == cgMoveGenerator.PawnTakes);
                continue;
            }
            if (!isOpen && !isSingle)
                continue;

            if (squares[to] == 0)
            {
                var isStep = !isPawn || !takes;
                if (isStep && (!onlyGains || isPawn && (to < boardWidth || to >= squares.Length - boardWidth)))
                    found.Add(new(from, to, set.positionalValues[i]));
                else if (!isStep && to == _enPassantSquare && squares[_enPassantCapturesOn] == -piece)
                    found.Add(new cgEnPassantMove(from, to, cgValueModifiers.AlphaBeta_Weight_Capture, _enPassantCapturesOn));
                continue;
            }

            if (takes && squares[to] > 0 != piece > 0 && (!onlyGains || IsGain(piece, to)))
                found.Add(new(from, to, cgValueModifiers.AlphaBeta_Weight_Capture));
            // Each of the squares on which a pawn takes stands for itself.
            isOpen = isPawn && takes;
        }
    }

    /// <summary>The piece that is taken is as dear as the one that takes it, or nobody takes back.</summary>
    bool IsGain(sbyte piece, int to) =>
        values.Worth(Math.Abs(squares[to]), to) >= values.Worth(Math.Abs(piece), to) || !IsAttacked(to, byWhite: piece < 0);

    /// <summary>
    /// King and rook have not moved and stand on their own last row with nothing between them, and the king neither leaves nor
    /// crosses an attacked square. The one that he reaches is tested as for every move.
    /// </summary>
    void AddCastlings(List<cgSimpleMove> found, bool asWhite)
    {
        var (side, lastRow) = (Castling(asWhite), asWhite ? boardHeight - 1 : 0);
        for (var rook = 0; rook < side.Rooks.Length; rook++)
        {
            if (!castlingAllowed || !HasRights(asWhite, rook))
                continue;
            var (king, way) = (side.King, side.Rooks[rook]);
            if (king / boardWidth != lastRow || way.From / boardWidth != lastRow)
                continue;

            var isFree = true;
            for (var at = king + way.Step; at != way.From; at += way.Step)
                isFree &= squares[at] == 0;
            for (var at = king; isFree && at != way.KingTo; at += way.Step)
                isFree = !IsAttacked(at, byWhite: !asWhite);
            if (isFree)
                found.Add(new cgCastlingMove(king, way.KingTo, cgValueModifiers.AlphaBeta_Weight_Castle, way.From, way.RookTo));
        }
    }

    /// <summary>
    /// Marks the pieces whose moves must be tested, since one may lay the king bare: himself, and the next own piece in each direction.
    /// </summary>
    /// <returns>The king is in check, so that every move needs the test.</returns>
    bool FindShields(bool asWhite, Span<bool> shields)
    {
        var king = Array.IndexOf(squares, asWhite ? King : (sbyte)-King);
        if (king < 0)
            return false;
        shields[king] = true;
        var isOpen = true;
        foreach (var at in _findMoveSetFor(Queen, king).moves)
        {
            if (at < 0)
                isOpen = true;
            else if (isOpen && squares[at] != 0)
            {
                isOpen = false;
                shields[at] = true;
            }
        }
        return IsAttacked(king, byWhite: !asWhite);
    }

    /// <summary>A piece of that side could take on the square. Whatever could go from there like it finds it.</summary>
    bool IsAttacked(int square, bool byWhite)
    {
        if (square < 0)
            return false;
        var side = byWhite ? 1 : -1;
        return Finds(Knight, Knight) || FindsOnRay(Rook) || FindsOnRay(Bishop) || Finds(King, King) || FindsPawn();

        bool Finds(sbyte way, sbyte piece)
        {
            foreach (var at in _findMoveSetFor(way, square).moves)
                if (squares[at] == piece * side)
                    return true;
            return false;
        }

        bool FindsOnRay(sbyte way)
        {
            var isOpen = true;
            foreach (var at in _findMoveSetFor(way, square).moves)
            {
                if (at < 0)
                    isOpen = true;
                else if (isOpen && squares[at] is not 0 and var piece)
                {
                    if (piece == way * side || piece == Queen * side)
                        return true;
                    isOpen = false;
                }
            }
            return false;
        }

        bool FindsPawn()
        {
            var targets = _findMoveSetFor(-side, square).moves;
            for (var i = targets.Length - 1; targets[i] != cgMoveGenerator.PawnTakes; i--)
                if (squares[targets[i]] == side)
                    return true;
            return false;
        }
    }

    /// <summary>By positional value; of two captures the one that wins more comes first, which saves the search most of its work.</summary>
    void SortByPromise(List<cgSimpleMove> found)
    {
        Span<int> keys = stackalloc int[found.Count];
        for (var i = 0; i < keys.Length; i++)
        {
            var move = found[i];
            keys[i] = -((move.positionalVal << 8) + Math.Abs(squares[move.to]) * 8 - Math.Abs(squares[move.from]));
        }
        keys.Sort(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(found));
    }
}
