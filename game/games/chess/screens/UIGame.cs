using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIGame
{
    /// <summary>The largest square, on the smallest boards.</summary>
    const float LargestCell = 100;

    /// <summary>Puts a board into its place, as large as it fits, and the kings of its set beside the names.</summary>
    public cgChessBoardScript Place(cgBoard position, cgChessBoardScript.BoardMode mode, bool displayAs3d = false)
    {
        const float frame = cgChessBoardScript.Frame * 2;
        var cell = Math.Min(LargestCell,
            Math.Min((boardPlace.Width - frame) / position.boardWidth, (boardPlace.Height - frame) / position.boardHeight));
        var board = boardPlace.AddChild(new cgChessBoardScript(position, MathF.Floor(cell), mode, black.taken, white.taken, displayAs3d));
        board.Center();
        white.king.Address = ChessBoardPicture.PictureOf(cgBoard.King);
        black.king.Address = ChessBoardPicture.PictureOf(-cgBoard.King);
        return board;
    }

    /// <summary>
    /// Shows what the stars for time and moves hang on. A second counts from its beginning: as long as the clock doesn't show more than
    /// the limit, the star can still be won.
    /// </summary>
    public void ShowAims(CustomBoard board)
    {
        timeLabel.Text = $"{Minutes(MathF.Ceiling(board.elapsedTime))} / {Minutes(board.secondsForTimeStar)}";
        movesLabel.Text = $"{ChessText.Get("moves")} {board.movesMade} / {board.movesForMoveStar}";

        static string Minutes(float seconds) => MyUtil.ConvertSecondsToString(seconds, MyUtil.TimeFormat.m_ss);
    }

    /// <summary>Shows the last moves, the very last one in the colour of its squares, and which side is ahead.</summary>
    public void ShowMoves(cgChessBoardScript board)
    {
        var columns = new[] { log.move0, log.move1, log.move2, log.move3 };
        var (replay, written) = (board.AbstractBoard.duplicate().revertToStart(), new List<string>());
        foreach (var move in board.AbstractBoard.moves)
        {
            written.Add(cgNotation.Write(replay, move));
            replay.move(move.duplicate());
        }

        // The move that is being thought about stands on the tile beside them.
        var number = written.Count / 2 + 1;
        var first = Math.Max(1, number - columns.Length + written.Count % 2);
        foreach (var (i, column) in columns.Index())
        {
            var at = (first + i - 1) * 2;
            column.number.Text = at < written.Count ? $"{first + i}" : "";
            column.white.Text = written.ElementAtOrDefault(at) ?? "";
            column.black.Text = written.ElementAtOrDefault(at + 1) ?? "";
            column.last.SelectedPage = at + 1 == written.Count ? "white" : at + 2 == written.Count ? "black" : "none";
        }
        message.number.Text = $"{number}";
        ShowAhead(board.AbstractBoard);
    }

    /// <summary>
    /// How many pawns a side has gained since the board began, as players count: by what it took, and by its new queens. A tray
    /// shows only while something lies in it.
    /// </summary>
    void ShowAhead(cgBoard board)
    {
        var lead = Worth(board) - Worth(board.duplicate().revertToStart());
        black.ahead.Text = lead < 0 ? $"+{-lead}" : "";
        white.ahead.Text = lead > 0 ? $"+{lead}" : "";
        foreach (var side in new[] { white, black })
            side.tray.Visible = side.taken.NumChildren > 0 || side.ahead.Text.Length > 0;

        static int Worth(cgBoard board)
        {
            int[] pawns = [0, 1, 5, 3, 3, 9, 0];
            return board.squares.Sum(piece => Math.Sign(piece) * pawns[Math.Abs(piece)]);
        }
    }
}
