namespace Parlour.Chess;

/// <summary>A square of the board in play. It shows what it means at the moment, and hears when it is pressed.</summary>
public sealed class cgSquareScript : Element
{
    /// <summary>What a square is marked as: colour and shape both tell it.</summary>
    public enum Mark { None, Left, Reached, MoveTo, CastleBy, Take, Selected, Suggested }

    /// What a piece leaves free of its square on each side, seen from above.
    const float Inset = 0.015f;

    static readonly SKColor recentMoveColor = new(0xDE, 0x6B, 0x4A), legalMoveToColor = new(0xBF, 0x38, 0x20),
        suggestMoveToColor = new(0xF2, 0xB2, 0x33), bone = new(0xFF, 0xF8, 0xE9);

    Mark mark, startColor;
    Tween? flash;
    float side;

    /// From the square seen from above to how it lies before the player.
    SKMatrix slant = SKMatrix.Identity;

    /// <param name="square">Its number on the board.</param>
    /// <param name="uniqueName">Its name there, such as "e4".</param>
    public cgSquareScript(int square, string uniqueName) => (Square, Name) = (square, uniqueName);

    public int Square { get; }

    /// <summary>How the player sees the board; null means from above.</summary>
    public Perspective? View { get; private set; }

    /// <summary>Where a piece's picture stands on it, in the board's coordinates.</summary>
    public SKRect Stand { get; private set; }

    /// <summary>What it shows at the moment.</summary>
    public Mark Shown { get => mark; private set => Change(ref mark, value, Invalidate); }

    /// <summary>What it shows at rest.</summary>
    public Mark StartColor
    {
        get => startColor;
        set
        {
            startColor = value;
            changeColor(value);
        }
    }

    /// <summary>The selected piece may go here.</summary>
    public bool AvailableForMove => Move != null;

    /// <summary>The move that brings it here.</summary>
    public cgSimpleMove? Move { get; set; }

    /// <summary>Takes its place on the board.</summary>
    /// <param name="place">Where it would lie seen from above.</param>
    /// <param name="view">How the player sees it.</param>
    public void Lie(SKRect place, Perspective? view)
    {
        var shown = view?.Matrix.MapRect(place) ?? place;
        (View, side) = (view, place.Width);
        Stand = view?.Stand(place) ?? SKRect.Inflate(place, -place.Width * Inset, -place.Height * Inset);
        if (view != null)
            slant = SKMatrix.CreateTranslation(-shown.Left, -shown.Top).PreConcat(view.Matrix)
                .PreConcat(SKMatrix.CreateTranslation(place.Left, place.Top));
        Resize(shown.Width, shown.Height);
        MoveTo(shown.Left, shown.Top);
    }

    public override Element? Hit(SKPoint point) =>
        slant.TryInvert(out var back) && SKRect.Create(side, side).Contains(back.MapPoint(point)) ? base.Hit(point) : null;

    /// <summary>Shows another mark from now on.</summary>
    public void changeColor(Mark to)
    {
        flash?.Kill();
        Shown = to;
    }

    /// <summary>Shows a mark for some seconds of the game's time, then again what it shows at rest.</summary>
    public void highlightTemporarily(Mark to, float duration)
    {
        changeColor(to);
        flash = Tween.Run(_ => { }, duration).For(this).OnComplete(() => Shown = startColor);
    }

    protected override void Paint(Painter painter)
    {
        var (canvas, cell, area) = (painter.Canvas, side, SKRect.Create(side, side));
        canvas.Concat(slant);
        switch (mark)
        {
            case Mark.Left or Mark.Reached:
                canvas.DrawRect(area, painter.Fill(recentMoveColor.WithAlpha((byte)(255 * (mark == Mark.Left ? 0.42f : 0.66f)))));
                // Red and golden woods swallow that colour. Between two strips of it a line shows on light squares and dark ones.
                canvas.DrawRect(SKRect.Inflate(area, -cell * 0.08f, -cell * 0.08f), painter.Line(bone, cell * 0.06f));
                break;
            case Mark.MoveTo:
                DrawDot(painter, cell / 2);
                break;
            case Mark.CastleBy:
                // Beside the rook, which would hide it.
                DrawDot(painter, cell * 0.13f, 0.68f);
                break;
            case Mark.Take:
                canvas.DrawCircle(cell / 2, cell / 2, cell * 0.43f, painter.Line(bone, cell * 0.11f));
                canvas.DrawCircle(cell / 2, cell / 2, cell * 0.43f, painter.Line(legalMoveToColor, cell * 0.07f));
                break;
            case Mark.Selected:
                DrawRing(painter, bone, legalMoveToColor);
                break;
            case Mark.Suggested:
                DrawRing(painter, suggestMoveToColor.WithAlpha(140), suggestMoveToColor);
                // Golden wood swallows this one, too.
                canvas.DrawRoundRect(SKRect.Inflate(area, -cell * 0.1f, -cell * 0.1f), cell * 0.08f, cell * 0.08f,
                    painter.Line(bone, cell * 0.06f));
                break;
        }
    }

    void DrawDot(Painter painter, float at, float size = 1)
    {
        painter.Canvas.DrawCircle(at, at, side * 0.16f * size, painter.Fill(bone));
        painter.Canvas.DrawCircle(at, at, side * 0.12f * size, painter.Fill(legalMoveToColor));
    }

    void DrawRing(Painter painter, SKColor face, SKColor ring)
    {
        var (width, radius) = (side * 0.07f, side * 0.14f);
        var area = SKRect.Inflate(SKRect.Create(side, side), -width / 2, -width / 2);
        painter.Canvas.DrawRoundRect(area, radius, radius, painter.Fill(face));
        painter.Canvas.DrawRoundRect(area, radius, radius, painter.Line(ring, width));
    }
}
