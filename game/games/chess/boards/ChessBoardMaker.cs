namespace Parlour.Chess;

/// <summary>
/// Makes the mini and daily boards: few pieces, and white mates in so many moves by a single first one. Nothing stands there that
/// the mate doesn't need.
/// </summary>
public static class ChessBoardMaker
{
    /// <summary>Boards of one length in a row.</summary>
    /// <param name="Count">How many there are.</param>
    /// <param name="Moves">In how many moves white mates.</param>
    /// <param name="Sizes">Columns and rows, which take turns.</param>
    public sealed record Group(int Count, int Moves, params (int Columns, int Rows)[] Sizes);

    public static readonly Group[] Mini =
    [
        new(12, 1, (5, 5)), new(20, 2, (5, 5), (5, 6)), new(20, 3, (5, 6), (6, 6)), new(16, 4, (6, 6), (6, 7)),
        new(12, 5, (6, 6), (6, 7)),
    ];

    /// <summary>A week's mates. The year has 366 boards.</summary>
    public static readonly int[] Week = [2, 2, 3, 2, 3, 3, 4];

    const int Days = 366;

    /// A board that takes longer to prove isn't worth it: others are as good.
    const int MostPositions = 40_000;

    static readonly int[] Seconds = [20, 40, 75, 120, 180];

    /// <summary>A board that keeps what the maker promises, with how often moves at random would solve it.</summary>
    sealed record Found(cgBoard Board, double Chance);

    /// <summary>Both files, one board a line.</summary>
    public static IEnumerable<(string Path, string Text)> Make() =>
        [(GameConfig.MiniBoards + ".txt", Write(MakeMini())), (GameConfig.DailyBoards + ".txt", Write(MakeDaily()))];

    /// <summary>What is wrong with the files.</summary>
    public static IEnumerable<string> Faults()
    {
        var mini = Mini.SelectMany(group => Enumerable.Repeat(group.Moves, group.Count)).ToList();
        var daily = Enumerable.Range(0, Days).Select(day => Week[day % Week.Length]).ToList();
        return Faults("mini", GameConfig.miniGamesArray, mini).Concat(Faults("daily", GameConfig.dailyGamesArray, daily));
    }

    static IEnumerable<string> Faults(string kind, string[] boards, List<int> moves)
    {
        if (boards.Length != moves.Count)
            yield return $"there are {boards.Length} {kind} boards instead of {moves.Count}";
        var records = boards.Select((_, i) => GameConfig.ReadBoard(boards, i)).ToList();
        foreach (var (i, fault) in records.Zip(moves).AsParallel().AsOrdered()
            .Select((board, i) => (i, board.First == null ? "can't be read" : Fault(board.First, board.Second)))
            .Where(found => found.Item2 != null))
            yield return $"{kind} board {i + 1} {fault}";
        var forms = records.OfType<CustomBoard>().Select(record =>
            Form(record.width, record.height, record.piecePlacements, record.movesForMoveStar));
        if (forms.Distinct().Count() != boards.Length)
            yield return $"two {kind} boards are alike";
    }

    /// <summary>What no two boards share. A mate in one is known again by its kings, whatever stands beside them.</summary>
    static string Form(int columns, int rows, sbyte[] squares, int moves) => new Cells(columns, rows).Form(square =>
        moves > 1 || Math.Abs(squares[square]) == cgBoard.King ? squares[square] : 0);

    static string Write(CustomBoard[] boards) => string.Join('\n', boards.Select(board => Json.WriteRecord(
        new { board.width, board.height, board.secondsForTimeStar, board.movesForMoveStar, board.piecePlacements })));

    static CustomBoard[] MakeMini()
    {
        var seen = new HashSet<string>();
        return [.. Mini.Index().SelectMany(group => Search(group.Item, group.Index * 100_000_000, seen)
            .OrderByDescending(found => found.Chance).Select(found => ToRecord(found.Board, group.Item.Moves)))];
    }

    static CustomBoard[] MakeDaily()
    {
        var seen = new HashSet<string>();
        var boards = Week.Distinct().Order().ToDictionary(moves => moves, moves => new Queue<Found>(Search(
            new(Enumerable.Range(0, Days).Count(day => Week[day % Week.Length] == moves), moves, (8, 8)),
            1_000_000_000 + moves * 100_000_000, seen)));
        return [.. Enumerable.Range(0, Days).Select(day => Week[day % Week.Length])
            .Select(moves => ToRecord(boards[moves].Dequeue().Board, moves))];
    }

    /// <summary>What is wrong with a board that white should solve in so many moves; null when it is sound.</summary>
    public static string? Fault(CustomBoard record, int moves)
    {
        if (record.piecePlacements.Length != record.width * record.height)
            return "has too many squares, or too few";
        var board = new cgBoard(record.piecePlacements, record.width, record.height);
        return !IsFair(board) ? "doesn't stand as a game could begin"
            : !IsSolved(board, moves) ? $"isn't mate in {moves} by a single first move"
            : WithLess(board, moves).Any() ? "keeps a piece that the mate doesn't need"
            : !IsLed(board, moves) ? "isn't solved by its hints"
            : (record.movesForMoveStar, record.secondsForTimeStar) != (moves, Seconds[moves - 1]) ? "has wrong aims for its stars" : null;
    }

    static IEnumerable<Found> Search(Group group, int seed, HashSet<string> seen) => group.Sizes.SelectMany((size, i) =>
        LevelSearch.Try(seed + i * 50_000_000, random => Try(random, size.Columns, size.Rows, group.Moves))
            .Where(found => seen.Add(Form(size.Columns, size.Rows, found.Board.squares, group.Moves)))
            .Take((group.Count + group.Sizes.Length - 1 - i) / group.Sizes.Length));

    static Found? Try(Random random, int columns, int rows, int moves)
    {
        var board = new cgBoard(Place(random, columns, rows), columns, rows);
        if (!IsFair(board) || !IsSolved(board, moves, MostPositions))
            return null;
        board = Strip(board, moves);
        return new(board, new MateSearch(board).Chance(moves));
    }

    static sbyte[] Place(Random random, int columns, int rows)
    {
        var pieces = new sbyte[columns * rows];
        Put(cgBoard.King, 1, 0);
        Put(-cgBoard.King, 1, 0);
        for (var left = random.Next(2, 5); left > 0; left--)
            Put(random.Next(cgBoard.Rook, cgBoard.King), 1, 0);
        for (var left = random.Next(1, 4); left > 0; left--)
            Put(-random.Next(cgBoard.Rook, cgBoard.King), 1, 0);
        Put(cgBoard.Pawn, random.Next(4), 1);
        Put(-cgBoard.Pawn, random.Next(4), 1);
        return pieces;

        void Put(int piece, int count, int margin)
        {
            for (; count > 0; count--)
            {
                int square;
                do
                    square = random.Next(margin * columns, pieces.Length - margin * columns);
                while (pieces[square] != 0);
                pieces[square] = (sbyte)piece;
            }
        }
    }

    /// <summary>Nobody is in check, no pawn stands on an end row, and no king beside a rook to change places with.</summary>
    static bool IsFair(cgBoard board)
    {
        var (columns, last) = (board.boardWidth, board.squares.Length - board.boardWidth);
        return !board.isChecked(true) && !board.isChecked(false)
            && !board.squares.Where((piece, at) => Math.Abs(piece) == cgBoard.Pawn && (at < columns || at >= last)).Any()
            && !IsBeside(last, cgBoard.King, cgBoard.Rook) && !IsBeside(0, -cgBoard.King, -cgBoard.Rook);

        bool IsBeside(int row, int king, int rook) => Enumerable.Range(row, columns - 1).Any(at =>
            (board.squares[at], board.squares[at + 1]) is var pair && (pair == (king, rook) || pair == (rook, king)));
    }

    /// <summary>
    /// White mates in exactly so many moves, and by one first move only. Unless that mates, it takes nothing and leaves black a choice.
    /// </summary>
    static bool IsSolved(cgBoard board, int moves, int most = int.MaxValue)
    {
        var search = new MateSearch(board, most);
        if (search.Mates(moves - 1) || !search.Mates(moves))
            return false;
        var first = board.findStrictLegalMoves(true).Where(move => search.Mates(move, moves)).Take(2).ToList();
        return !search.HasGivenUp && first.Count == 1
            && (moves == 1 || board.squares[first[0].to] == 0 && CountReplies(board, first[0]) > 1);
    }

    static int CountReplies(cgBoard board, cgSimpleMove move)
    {
        board.move(move);
        var replies = board.findStrictLegalMoves(false).Count;
        board.revert();
        return replies;
    }

    /// <summary>Takes away what the mate doesn't need, until nothing more can go.</summary>
    static cgBoard Strip(cgBoard board, int moves)
    {
        while (WithLess(board, moves).FirstOrDefault() is { } less)
            board = less;
        return board;
    }

    /// <summary>The boards with one piece less that promise the same. Black keeps something beside its king.</summary>
    static IEnumerable<cgBoard> WithLess(cgBoard board, int moves) =>
        from square in Enumerable.Range(0, board.squares.Length)
        let piece = board.squares[square]
        where piece != 0 && Math.Abs(piece) != cgBoard.King && (piece > 0 || board.squares.Count(other => other < 0) > 2)
        let others = board.squares.Select((other, at) => at == square ? (sbyte)0 : other)
        let less = new cgBoard([.. others], board.boardWidth, board.boardHeight)
        where IsFair(less) && IsSolved(less, moves, MostPositions)
        select less;

    /// <summary>Hints lead to mate in so many moves, whatever black answers.</summary>
    static bool IsLed(cgBoard board, int moves)
    {
        if (moves == 0 || MateSearch.FindHint(board) is not { } hint)
            return false;
        board.move(hint);
        var replies = board.findStrictLegalMoves(false);
        var isLed = replies.Count == 0 ? board.isChecked(false) : replies.TrueForAll(reply =>
        {
            board.move(reply);
            var isStillLed = IsLed(board, moves - 1);
            board.revert();
            return isStillLed;
        });
        board.revert();
        return isLed;
    }

    static CustomBoard ToRecord(cgBoard board, int moves) => new(board.boardWidth, board.boardHeight)
    {
        piecePlacements = board.squares, movesForMoveStar = moves, secondsForTimeStar = Seconds[moves - 1],
    };
}
