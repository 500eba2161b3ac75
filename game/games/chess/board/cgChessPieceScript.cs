namespace Parlour.Chess;

/// <summary>A piece of the board in play. The board knows where it stands at once; its picture glides there.</summary>
public sealed class cgChessPieceScript : Picture
{
    const float SlideTime = 0.18f, ShrinkTime = 0.22f;

    readonly DesignTheme theme;
    bool isHeld;

    public cgChessPieceScript(DesignTheme theme, int type)
    {
        this.theme = theme;
        SetType(type);
        // It stays in the hand when its size changes on its way over the board.
        (PivotX, PivotY) = (0.5f, 0.5f);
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
        Resize(on.Stand.Width, on.Stand.Height);
        MoveTo(on.Stand.Left, on.Stand.Top);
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
        (square, Touchable, SortingOrder) = (null, false, 0);
        tray.AddChild(this);
        Resize(place.Width, place.Height);
        MoveTo(place.Left, place.Top);
        if (isSeen && !before.IsEmpty)
            GlideFrom(before, ShrinkTime);
    }

    /// <summary>
    /// The point that says over which square it is held, in root units. When it stands upright some follow its foot there, others the
    /// finger: between the two both are right.
    /// </summary>
    public SKPoint Aim
    {
        get
        {
            if (View == null)
                return LocalToGlobal(new SKPoint(Width / 2, Height / 2));
            var (foot, finger) = (LocalToGlobal(Foot), App.Input.Pointer);
            return new((foot.X + finger.X) / 2, (foot.Y + finger.Y) / 2);
        }
    }

    /// <summary>How large it looks where it is held, measured by how it looks on its square.</summary>
    public float Growth => View == null ? 1
        : View.SizeAt(Parent!.GlobalToLocal(LocalToGlobal(Foot)).Y) / View.SizeAt(square!.Stand.Top + Foot.Y);

    Perspective? View => square?.View;

    SKPoint Foot => new(Width / 2, Height * Perspective.Foot);

    /// <summary>Nearer pieces cover those behind them, also on their way.</summary>
    public void Sort() => SortingOrder = isHeld ? int.MaxValue : (int)(Y + Height + (Motion?.Y ?? 0));

    /// <summary>Upright pieces cover each other, so each is met where it is seen.</summary>
    public override Element? Hit(SKPoint point) => base.Hit(point) is { } piece && (View == null || IsSolid(point)) ? piece : null;

    bool IsSolid(SKPoint point)
    {
        if (Pictures.Get(Address, Parent!.PaletteInForce) is not { Vector: { } vector, Size: var size })
            return false;
        using var pixel = new SKBitmap(1, 1);
        using var canvas = new SKCanvas(pixel);
        canvas.Translate(-point.X, -point.Y);
        canvas.Scale(Width / size.Width);
        canvas.DrawPicture(vector);
        return pixel.GetPixel(0, 0).Alpha > 127;
    }

    protected override void Paint(Painter painter)
    {
        if (View != null && !isHeld)
            painter.Canvas.DrawOval(Width / 2, Height * 0.87f, Width * 0.35f, Height * 0.1f,
                painter.Fill(painter.Palette["shadow"].WithAlpha(90)));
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
