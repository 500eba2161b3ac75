namespace Parlour.Chess;

/// <summary>A piece of the board in play. The board knows where it stands at once; its picture glides there.</summary>
public sealed class cgChessPieceScript : Picture
{
    const float SlideTime = 0.18f, ShrinkTime = 0.22f;

    /// <summary>What a piece fills of its square.</summary>
    const float Share = 0.97f;

    readonly DesignTheme theme;

    public cgChessPieceScript(DesignTheme theme, int type)
    {
        (this.theme, Touchable) = (theme, false);
        SetType(type);
    }

    /// <summary>The piece's code.</summary>
    public int type { get; private set; }

    public bool white => type > 0;

    /// <summary>Null once it is taken.</summary>
    public cgSquareScript? square { get; private set; }

    public bool dead => square == null;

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
        var before = LocalToGlobal(Area);
        Parent!.MoveToFront(this);
        StartAtSquare(to);
        GlideFrom(before, SlideTime);
    }

    /// <summary>Leaves the board for the tray of the taken ones.</summary>
    public void Lie(Component tray, SKRect place, bool isSeen)
    {
        var before = IsOnStage ? LocalToGlobal(Area) : SKRect.Empty;
        square = null;
        tray.AddChild(this);
        Resize(place.Width, place.Height);
        MoveTo(place.Left, place.Top);
        if (isSeen && !before.IsEmpty)
            GlideFrom(before, ShrinkTime);
    }
}
