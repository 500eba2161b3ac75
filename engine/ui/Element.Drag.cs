using SkiaSharp;

namespace Parlour.Engine;

public partial class Element
{
    SKPoint grip;

    /// <summary>The player can take the element along.</summary>
    public bool IsDraggable { get; set; }

    /// <summary>The part of the root that a dragged element can't leave. Without width or height it moves on a line.</summary>
    public SKRect? DragBounds { get; set; }

    public bool IsDragged => App.Stage.Dragged == this;

    public Signal DragStart => On("dragStart");
    public Signal DragMove => On("dragMove");
    /// <summary>The player let go. A drag that code has ended says nothing.</summary>
    public Signal DragEnd => On("dragEnd");

    /// <summary>Lets the element follow the finger that touches now.</summary>
    /// <param name="hold">The point by which it is held; by default where the finger is.</param>
    public void StartDrag(SKPoint? hold = null)
    {
        App.Stage.Dragged = this;
        App.Stage.ForgetClick();
        grip = ToParent(hold ?? App.Input.Pointer) - new SKPoint(x, y);
        Send("dragStart");
    }

    public void StopDrag()
    {
        if (IsDragged)
            App.Stage.Dragged = null;
    }

    internal void DragTo(SKPoint pointer)
    {
        var to = ToParent(pointer) - grip;
        MoveTo(to.X, to.Y);
        if (DragBounds is { } bounds)
        {
            var now = LocalToGlobal(Area);
            var x = Math.Clamp(now.Left, bounds.Left, Math.Max(bounds.Left, bounds.Right - now.Width)) - now.Left;
            var y = Math.Clamp(now.Top, bounds.Top, Math.Max(bounds.Top, bounds.Bottom - now.Height)) - now.Top;
            var inside = ToParent(LocalToGlobal(SKPoint.Empty) + new SKPoint(x, y)) - ToParent(LocalToGlobal(SKPoint.Empty));
            MoveTo(X + inside.X, Y + inside.Y);
        }
        Send("dragMove");
    }

    SKPoint ToParent(SKPoint pointer) => Parent == null ? pointer : Parent.GlobalToLocal(pointer) - Parent.ContentOrigin;
}
