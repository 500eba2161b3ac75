namespace Parlour.UI.Tangram;

/// <summary>A piece: held, on the board, or waiting.</summary>
public partial class UITangramShapeFrame
{
    PieceFace face = null!;

    /// <summary>Draws the piece, with the part of the picture that lies over it.</summary>
    /// <param name="corners">Its corners in stage units; its box begins at 0, 0.</param>
    /// <param name="picture">A picture for the whole board, or "".</param>
    /// <param name="place">Where the board begins, seen from the piece.</param>
    /// <param name="size">The side of the board.</param>
    public void Init(SKPoint[] corners, string picture, SKPoint place, float size)
    {
        Resize(corners.Max(c => c.X), corners.Max(c => c.Y));
        face = new(PieceOutline.Of(corners, 0.8f, 3), Color.White, Color.White, 0);
        if (picture.Length > 0)
            imgIcon.Content = new PiecePart(face.Outline, picture, SKRect.Create(place, new(size, size)));
    }

    /// <summary>Gives the piece its colours, wherever it lies.</summary>
    public void Paint(Color color, Color rim)
    {
        face = face with { Color = color, Rim = rim };
        body.Content = face;
    }

    /// <summary>A landing place of the piece's form and colour.</summary>
    public LandingFace Landing => new(face.Outline, face.Color, face.Rim);

    public void Hold() => Show(1, 8, true);
    public void Place() => Show(1, 4, false);

    public void Wait(float scale)
    {
        Show(scale, 3 / scale, false);
        imgTip.Visible = false;
    }

    /// <summary>Shows that a hint has placed the piece, and that it stays there.</summary>
    /// <param name="at">Where there is room for the pin.</param>
    public void Pin(SKPoint at)
    {
        imgTip.MoveTo(at.X - imgTip.Width / 2, at.Y - imgTip.Height / 2);
        imgTip.Visible = true;
    }

    /// <summary>Beside the piece, others can be touched.</summary>
    public override Element? Hit(SKPoint point) => face.Outline.Contains(point.X, point.Y) ? base.Hit(point) : null;

    void Show(float scale, float lip, bool isHeld)
    {
        SetScale(scale);
        body.Content = face = face with { Lip = lip, IsHeld = isHeld };
    }
}

/// <summary>What a piece shows of a picture that lies over all pieces.</summary>
sealed record PiecePart(SKPath Outline, string Address, SKRect Area) : IDrawable
{
    public SKRect Bounds => Outline.Bounds;

    public void Draw(Painter painter)
    {
        if (Pictures.Get(Address, painter.Palette) is not { } picture)
            return;
        painter.Canvas.Save();
        painter.Canvas.ClipPath(Outline, antialias: true);
        Pictures.Draw(painter, picture, Area, Color.White, false);
        painter.Canvas.Restore();
    }
}
