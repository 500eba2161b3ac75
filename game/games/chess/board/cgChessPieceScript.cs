namespace Parlour.Chess;

/// <summary>A piece of the board in play. The board knows where it stands at once; its picture glides there.</summary>
public sealed class cgChessPieceScript : Picture
{
    const float SlideTime = 0.18f, ShrinkTime = 0.22f;

    /// <summary>What a piece fills of its square.</summary>
    const float Share = 0.97f;

    readonly DesignTheme theme;
    bool isHeld;

    public cgChessPieceScript(DesignTheme theme, int type)
    {
        this.theme = theme;
        SetType(type);
    }

    /// <summary>The piece's code.</summary>
    public int type { get; private set; }

    public bool white => type > 0;

    /// <summary>Null once it is taken.</summary>
    public cgSquareScript? square { get; private set; }

    public bool dead => square == null;

    /// <summary>The player carries it. It floats over the board and casts its shadow far below.</summary>
    public bool IsHeld { get => isHeld; set => Change(ref isHeld, value, Invalidate); }

    protected override SKRect DrawnArea => isHeld ? SKRect.Inflate(Area, 0, Height / 2) : base.DrawnArea;

    public void SetType(int piece)
    {
        type = piece;
        Address = ChessBoardPicture.PictureOf(theme, piece);
    }

    /// <summary>Stands on a square at once.</summary>
    public void StartAtSquare(cgSquareScript on)
    {
        square = on;
        var side = on.Width * Share;
        Resize(side, side);
        MoveTo(on.X + (on.Width - side) / 2, on.Y + (on.Height - side) / 2);
    }

    /// <summary>Goes to another square.</summary>
    public void moveToSquare(cgSquareScript to)
    {
        var before = ShownArea;
        Parent!.MoveToFront(this);
        StartAtSquare(to);
        GlideFrom(before, SlideTime);
    }

    /// <summary>Comes back to the board from the tray of the taken ones.</summary>
    public void Return(Component board, cgSquareScript to)
    {
        var before = ShownArea;
        board.AddChild(this);
        Touchable = true;
        StartAtSquare(to);
        GlideFrom(before, ShrinkTime);
    }

    /// <summary>Leaves the board for the tray of the taken ones.</summary>
    public void Lie(Component tray, SKRect place, bool isSeen)
    {
        var before = IsOnStage ? ShownArea : SKRect.Empty;
        (square, Touchable) = (null, false);
        tray.AddChild(this);
        Resize(place.Width, place.Height);
        MoveTo(place.Left, place.Top);
        if (isSeen && !before.IsEmpty)
            GlideFrom(before, ShrinkTime);
    }

    protected override void Paint(Painter painter)
    {
        if (isHeld && App.Stage.Quality == Quality.Full)
        {
            var paint = painter.Fill(painter.Palette["shadow"].WithAlpha(128));
            using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Width * 0.07f);
            paint.MaskFilter = soft;
            painter.Canvas.DrawOval(Width / 2, Height * 1.15f, Width * 0.3f, Height * 0.13f, paint);
        }
        base.Paint(painter);
    }
}
