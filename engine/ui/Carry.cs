using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// Lets the player carry a piece to its place: it is lifted, follows the finger, shows where it would land, and then glides there
/// or home again. The piece belongs to its new place at once; only its picture takes the way, so the next press is never too early.
/// When the window loses the focus, the finger counts as lifted; but a piece that nobody could take back goes home.
/// </summary>
public sealed class Carry
{
    readonly Element piece;
    SKPoint grip, home, pressed;
    float homeScale;

    /// <param name="piece">What moves.</param>
    /// <param name="handle">What the finger takes hold of, when that is more than the piece: the well in which it waits.</param>
    public Carry(Element piece, Element? handle = null)
    {
        this.piece = piece;
        handle ??= piece;
        handle.TouchBegin.Add(Press);
        handle.TouchMove.Add(Drag);
        handle.TouchEnd.Add(Release);
    }

    /// <summary>The piece may be lifted now.</summary>
    public Func<bool> CanLift { get; set; } = () => true;

    /// <summary>
    /// Where the piece would land if it were let go now, as a position in its parent; null when it would go home. It is asked after
    /// every move.
    /// </summary>
    public Func<SKPoint?> FindPlace { get; set; } = () => null;

    /// <summary>The scale of the piece while it is held. It grows round the finger.</summary>
    public float HeldScale { get; set; } = 1;

    /// <summary>
    /// The finger takes the piece by its middle, as from a well where it lies small. Otherwise it stays under the finger as it was
    /// touched.
    /// </summary>
    public Func<bool> TakesMiddle { get; set; } = () => false;

    /// <summary>The seconds in which the piece settles or goes home. It is lifted in half of them.</summary>
    public float GlideTime { get; set; } = 0.16f;

    public bool IsHeld { get; private set; }

    /// <summary>The finger has moved since it took the piece. Without that it was a tap, which should leave a piece where it is.</summary>
    public bool HasMoved { get; private set; }

    /// <summary>The last answer of <see cref="FindPlace"/>.</summary>
    public SKPoint? Place { get; private set; }

    /// <summary>The piece has left its place. A listener may hand it to another parent, to lie over everything.</summary>
    public Signal Lifted { get; } = new();
    public Signal Moved { get; } = new();

    /// <summary>The finger was lifted over a place, where the piece lies now. A listener may still put it elsewhere.</summary>
    public Signal Landed { get; } = new();

    /// <summary>The finger was lifted over no place: the piece is back where it came from.</summary>
    public Signal WentHome { get; } = new();

    /// <summary>Asks again where the piece would land, after a change of what lies below it.</summary>
    public void Refresh() => Place = FindPlace();

    /// <summary>Lets go of the piece, which goes to a place of its own, or else home.</summary>
    public void Drop(SKPoint? place = null)
    {
        Place = place;
        Release();
    }

    void Press(EventContext touch)
    {
        if (IsHeld || !CanLift())
            return;
        touch.CaptureTouch();
        var before = piece.ShownArea;
        var at = TakesMiddle() ? new(piece.Width / 2, piece.Height / 2) : piece.GlobalToLocal(touch.Pointer);
        IsHeld = true;
        home = new(piece.X, piece.Y);
        homeScale = piece.ScaleX;
        Place = null;
        (pressed, HasMoved) = (touch.Pointer, false);

        piece.SetScale(HeldScale);
        Lifted.Send(touch);
        // Whatever part was under the finger stays there, only larger.
        grip = ToParent(piece.LocalToGlobal(at)) - new SKPoint(piece.X, piece.Y);
        Follow(touch.Pointer);
        piece.GlideFrom(before, GlideTime / 2);
    }

    void Drag(EventContext touch)
    {
        if (!IsHeld)
            return;
        HasMoved |= SKPoint.Distance(pressed, touch.Pointer) >= Stage.ClickSlack;
        Follow(touch.Pointer);
        Moved.Send(touch);
    }

    void Release()
    {
        if (!IsHeld)
            return;
        IsHeld = false;
        var before = piece.ShownArea;
        var context = new EventContext { Sender = piece, Initiator = piece, Pointer = App.Input.Pointer };
        if (Place is { } place && !(piece.IsFinal && App.Current.IsPaused))
        {
            piece.MoveTo(place.X, place.Y);
            Landed.Send(context);
        }
        else
        {
            piece.SetScale(homeScale);
            piece.MoveTo(home.X, home.Y);
            WentHome.Send(context);
        }
        if (piece is { IsDisposed: false, Parent: not null })
            piece.GlideFrom(before, GlideTime);
    }

    void Follow(SKPoint pointer)
    {
        var at = ToParent(pointer) - grip;
        piece.MoveTo(at.X, at.Y);
        Place = FindPlace();
    }

    SKPoint ToParent(SKPoint pointer) => piece.Parent!.GlobalToLocal(pointer) - piece.Parent.ContentOrigin;
}
