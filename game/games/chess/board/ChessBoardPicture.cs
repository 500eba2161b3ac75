namespace Parlour.Chess;

/// <summary>A chessboard that nobody moves on: the ground of the one in play, or a small picture with its pieces.</summary>
/// <param name="board">The size, and the pieces for a small picture.</param>
/// <param name="cell">The side of a square.</param>
/// <param name="frame">The width of the frame round them.</param>
/// <param name="isFlipped">Black is below.</param>
/// <param name="hasPieces">Whether the pieces are drawn; a wide frame then has no letters.</param>
/// <param name="view">How the board lies before the player; null shows it from above.</param>
public sealed class ChessBoardPicture(cgBoard board, float cell, float frame, bool isFlipped = false, bool hasPieces = false,
    Perspective? view = null) : IDrawable
{
    /// Letters of frames from this width on.
    const float LetterFrame = 18;

    static readonly Lazy<IReadOnlyDictionary<string, Palette>> Looks = new(() => Palette.Parse(Resources.Text("cfg/chessThemes")!));
    static readonly string[] Names = ["", "pawn", "rook", "knight", "bishop", "queen", "king"];

    /// Who sits before the board sees how thick it is.
    readonly float lip = view == null ? 6 : 14;
    readonly Palette look = LookOf(DesignTheme.GetSelectedTheme(DesignTheme.Type.Board));
    readonly DesignTheme pieces = DesignTheme.GetSelectedTheme(DesignTheme.Type.Pieces);
    readonly TextLayout[] letters = !hasPieces && frame >= LetterFrame
        ? [.. Enumerable.Range(0, board.boardWidth).Select(i => $"{(char)('a' + i)}").Concat(Enumerable.Range(1, board.boardHeight)
            .Select(i => $"{i}")).Select(text => new TextLayout(new(text, TextStyle.Named["small"])))] : [];

    public SKRect Bounds
    {
        get
        {
            var area = new SKRect(-8, -8, board.boardWidth * cell + frame * 2 + 8, board.boardHeight * cell + frame * 2 + lip + 16);
            return view?.Matrix.MapRect(area) ?? area;
        }
    }

    public static Palette LookOf(DesignTheme theme) => Looks.Value[theme.name];

    /// <summary>The picture of a piece.</summary>
    public static string PictureOf(DesignTheme theme, int piece) =>
        $"pictures/boards/{theme.name}-{(piece > 0 ? "white" : "black")}-{Names[Math.Abs(piece)]}";

    /// <summary>The picture of a piece of the chosen set.</summary>
    public static string PictureOf(int piece) => PictureOf(DesignTheme.GetSelectedTheme(DesignTheme.Type.Pieces), piece);

    /// <summary>Where a square lies, measured from the outer corner and seen from above.</summary>
    public SKRect Place(int square)
    {
        var at = isFlipped ? board.squares.Length - 1 - square : square;
        return SKRect.Create(frame + at % board.boardWidth * cell, frame + at / board.boardWidth * cell, cell, cell);
    }

    public void Draw(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        if (view != null)
            canvas.Concat(view.Matrix);
        var outside = new SKRect(0, 0, board.boardWidth * cell + frame * 2, board.boardHeight * cell + frame * 2);
        var radius = Math.Max(6, frame);
        canvas.DrawRoundRect(outside with { Bottom = outside.Bottom + lip }, radius, radius, painter.Fill(look["frameLip"]));
        canvas.DrawRoundRect(outside, radius, radius, painter.Fill(look["frame"]));
        canvas.DrawRoundRect(SKRect.Inflate(outside, -1, -1), radius, radius,
            painter.Line(Color.Mix(look["frame"], SKColors.White, 0.25f), 1.5f));

        // Where squares meet inside a pixel, the frame's wood would show through.
        canvas.DrawRect(SKRect.Inflate(outside, -frame, -frame), painter.Fill(look["light"]));
        for (var square = 0; square < board.squares.Length; square++)
            DrawSquare(painter, Place(square), look[board.IsDark(square) ? "dark" : "light"], square);
        DrawLetters(painter, outside);
        if (hasPieces)
            DrawPieces(painter);
        canvas.Restore();
    }

    /// <summary>A square of wood: each has its own grain.</summary>
    void DrawSquare(Painter painter, SKRect area, SKColor wood, int square)
    {
        painter.Canvas.DrawRect(area, painter.Fill(wood));
        if (cell < 30)
            return;
        painter.Canvas.Save();
        painter.Canvas.ClipRect(area);
        for (var line = 0; line < 3; line++)
        {
            var (y, bend) = (area.Top + cell * (0.2f + 0.3f * line + square * 7 % 5 * 0.02f), cell * (0.05f + square * 3 % 4 * 0.015f));
            using var grain = new SKPathBuilder();
            grain.MoveTo(area.Left, y);
            grain.CubicTo(area.Left + cell * 0.35f, y - bend, area.Left + cell * 0.6f, y + bend, area.Right, y - bend / 2);
            using var path = grain.Detach();
            painter.Canvas.DrawPath(path, painter.Line(Color.Mix(wood, SKColors.Black, 0.06f), 1.2f));
        }
        painter.Canvas.Restore();
    }

    void DrawLetters(Painter painter, SKRect outside)
    {
        for (var i = 0; i < letters.Length; i++)
        {
            var (isFile, text) = (i < board.boardWidth, letters[i]);
            var place = Place(isFile ? i : (board.boardHeight - 1 - (i - board.boardWidth)) * board.boardWidth);
            var middle = isFile ? new SKPoint(place.MidX, outside.Bottom - frame / 2) : new(frame / 2, place.MidY);
            text.Draw(painter, middle.X - text.Width / 2, middle.Y - text.Height / 2, look["frameInk"]);
        }
    }

    void DrawPieces(Painter painter)
    {
        for (var square = 0; square < board.squares.Length; square++)
            if (board.squares[square] is not 0 and var piece && Pictures.Get(PictureOf(pieces, piece), painter.Palette) is { } picture)
                Pictures.Draw(painter, picture, SKRect.Inflate(Place(square), -cell * 0.015f, -cell * 0.015f), SKColors.White, false);
    }
}
