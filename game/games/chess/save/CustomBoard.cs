namespace Parlour.Chess;

/// <summary>A board to play: as it lies in the files, as the menu has chosen it, or as the stored classic game.</summary>
public sealed class CustomBoard
{
    /// <summary>For stored texts, which bring their own values.</summary>
    public CustomBoard() { }

    public CustomBoard(int width, int height) =>
        (this.width, this.height, piecePlacements) = ((byte)width, (byte)height, cgCustomBoardSettings.GetPiecePlacements(width, height));

    /// <summary>A classic game goes on here.</summary>
    public bool playing;
    public byte width, height;

    /// <summary>The player's own seconds.</summary>
    public float elapsedTime;

    /// <summary>What earns a mini board's second and third star.</summary>
    public float secondsForTimeStar;
    public int movesForMoveStar;

    public int movesMade;

    /// <summary>Which mini board this is, from 0; or -1.</summary>
    public int miniGameID = -1;

    /// <summary>The day of a daily board in ticks, or -1.</summary>
    public long dailyGameDate = -1;

    /// <summary>A piece's code for every square. The board in play moves them on this very list.</summary>
    public sbyte[] piecePlacements = [];

    public bool isClassicBoardGameOver;

    /// <summary>A classic game's moves from its start, such as "e2-e4". They tell what the position alone doesn't.</summary>
    public string[]? moves;

    public static CustomBoard CreateNewClassicBoard() => new(8, 8);

    /// <summary>A piece has been moved. Older records have no list of moves, but a position.</summary>
    public bool IsBegun() => moves is { Length: > 0 }
        || !piecePlacements.SequenceEqual(cgCustomBoardSettings.GetPiecePlacements(width, height));

    /// <summary>The same board, to be played from its start.</summary>
    public CustomBoard Duplicate() => new()
    {
        width = width, height = height, piecePlacements = [.. piecePlacements], secondsForTimeStar = secondsForTimeStar,
        movesForMoveStar = movesForMoveStar, miniGameID = miniGameID, dailyGameDate = dailyGameDate,
    };

    /// <summary>
    /// The board in play. Moves that lead to the stored position bring back the turn, castling and undo; without them the position
    /// counts, with white to move.
    /// </summary>
    public cgBoard ToBoard()
    {
        var replayed = Replay();
        if (replayed == null)
            return new(piecePlacements, width, height);
        piecePlacements = replayed.squares;
        return replayed;
    }

    /// <summary>Writes down the moves that have led to the position.</summary>
    public void Keep(cgBoard board) => moves = new cgNotation(board).writeFullNotation(cgNotation.NotationType.Coordinate)
        .Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public override string ToString() => $"{width}x{height}";

    cgBoard? Replay()
    {
        if (moves is not { Length: > 0 })
            return null;
        var board = new cgBoard(null, width, height);
        foreach (var text in moves)
        {
            var recorded = new cgNotation(board);
            if (!recorded.AddMove(text) || board.FindLegal(recorded.moves[^1]) is not { } move)
                return null;
            board.move(move);
        }
        return board.squares.SequenceEqual(piecePlacements) ? board : null;
    }
}
