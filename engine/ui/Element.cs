using SkiaSharp;

namespace Parlour.Engine;

/// <summary>
/// Anything on the stage. Lengths are stage units, x goes right, y down, rotation clockwise in degrees.
/// </summary>
public partial class Element : IDisposable
{
    float x, y, width, height, scaleX = 1, scaleY = 1, rotation, alpha = 1, pivotX, pivotY;
    bool visible = true, enabled = true, pivotIsAnchor;
    bool? shownByPages;
    int sortingOrder;
    Dictionary<string, Signal>? signals;

    public string Name { get; set; } = "";
    public Component? Parent { get; internal set; }
    /// <summary>The group that this element moves and disappears with.</summary>
    public Group? Group { get; internal set; }
    public object? Data { get; set; }
    public bool IsDisposed { get; private set; }
    public bool IsOnStage { get; private set; }

    public float X { get => x; set => MoveTo(value, y); }
    public float Y { get => y; set => MoveTo(x, value); }
    public float Width { get => width; set => Resize(value, height); }
    public float Height { get => height; set => Resize(width, value); }
    /// <summary>The size that the layout gave.</summary>
    public float InitialWidth { get; internal set; }
    public float InitialHeight { get; internal set; }
    public float ScaleX { get => scaleX; set => Change(ref scaleX, value, Placed); }
    public float ScaleY { get => scaleY; set => Change(ref scaleY, value, Placed); }
    public float Rotation { get => rotation; set => Change(ref rotation, value, Placed); }
    /// <summary>Multiplies down to everything below.</summary>
    public float Alpha { get => alpha; set => Change(ref alpha, value, Placed); }
    /// <summary>From 0 to 1 of the size: the centre of scale and rotation.</summary>
    public float PivotX { get => pivotX; set => Change(ref pivotX, value, Placed); }
    public float PivotY { get => pivotY; set => Change(ref pivotY, value, Placed); }
    /// <summary>The position then means the pivot, not the top left corner.</summary>
    public bool PivotIsAnchor { get => pivotIsAnchor; set => Change(ref pivotIsAnchor, value, Placed); }

    /// <summary>What code or layout has set. Whether the element is drawn also depends on pages and its group.</summary>
    public bool Visible { get => visible; set => Change(ref visible, value, Placed); }

    /// <summary>False takes this element and all below it out of the way of touches.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>False greys the element and takes it out of the way of touches.</summary>
    public bool Enabled
    {
        get => enabled;
        set => Change(ref enabled, value, () =>
        {
            Invalidate();
            EnabledChanged();
        });
    }

    /// <summary>Out of use, by itself or with the button around it.</summary>
    protected bool IsGreyed => !enabled || Parent is Button { Enabled: false };

    /// <summary>Above 0 it lifts the element over all siblings with a lower one; 0 keeps the order of the list.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            if (sortingOrder == value)
                return;
            sortingOrder = value;
            Parent?.Sort(this);
        }
    }

    internal bool ShownByPages { get => shownByPages ?? true; set => Change(ref shownByPages, value, Placed); }

    /// <summary>Code, pages and group agree that the element is there.</summary>
    public bool IsShown => visible && ShownByPages && Group?.IsShown != false;

    public Signal TouchBegin => On("touchBegin");
    public Signal TouchMove => On("touchMove");
    public Signal TouchEnd => On("touchEnd");
    public Signal Click => On("click");
    public Signal RollOver => On("rollOver");
    public Signal RollOut => On("rollOut");
    public Signal AddedToStage => On("addedToStage");
    public Signal RemovedFromStage => On("removedFromStage");
    public Signal SizeChanged => On("sizeChanged");
    public Signal PositionChanged => On("positionChanged");

    /// <summary>
    /// Nobody can take back what a press does here, so one that has only brought the window back is none. Only a finger that goes on far,
    /// as with a piece that it carries, has begun where it came down.
    /// </summary>
    public bool IsFinal { get; set; }

    /// <summary>
    /// The place under a finger, or null beside them all, on a board that is final in each of them. There a finger goes on once it is in
    /// another one.
    /// </summary>
    public Func<SKPoint, int?>? PlaceAt { get; set; }

    /// <summary>The listeners of a named event. Classes may have events of their own, such as "onHide".</summary>
    public Signal On(string name)
    {
        signals ??= [];
        return signals.TryGetValue(name, out var signal) ? signal : signals[name] = new();
    }

    public bool Hears(string name) => signals != null && signals.TryGetValue(name, out var signal) && !signal.IsEmpty;

    /// <summary>Calls the listeners of this element alone.</summary>
    public void Send(string name, object? data = null)
    {
        if (Hears(name))
            On(name).Send(new() { Sender = this, Initiator = this, Data = data, Pointer = App.Input.Pointer });
    }

    /// <summary>Calls the listeners of this element, then those of everything around it.</summary>
    internal void Bubble(string name, SKPoint pointer)
    {
        var context = new EventContext { Sender = this, Initiator = this, Pointer = pointer };
        // The way up is taken down first: a listener may close the window that it stands in.
        var way = new List<Element>();
        for (var at = this; at != null; at = at.Parent)
            way.Add(at);

        foreach (var element in way)
        {
            if (context.IsStopped)
                return;
            if (!element.Hears(name))
                continue;
            context.Sender = element;
            element.On(name).Send(context);
        }
    }

    public void MoveTo(float newX, float newY)
    {
        if (x == newX && y == newY)
            return;
        var (dx, dy) = (newX - x, newY - y);
        (x, y) = (newX, newY);
        Placed();
        Moved(dx, dy);
        Send("positionChanged");
    }

    public void Resize(float newWidth, float newHeight)
    {
        if (width == newWidth && height == newHeight)
            return;
        var (dw, dh) = (newWidth - width, newHeight - height);
        (width, height) = (newWidth, newHeight);
        Invalidate();
        Resized(dw, dh);
        Send("sizeChanged");
    }

    public void SetScale(float value) => (ScaleX, ScaleY) = (value, value);

    public void Center()
    {
        if (Parent != null)
            MoveTo(MathF.Floor((Parent.Width - width) / 2), MathF.Floor((Parent.Height - height) / 2));
    }

    /// <summary>It is this element, or stands somewhere in it.</summary>
    public bool IsWithin(Element other)
    {
        var at = this;
        while (at != null && at != other)
            at = at.Parent;
        return at != null;
    }

    public void RemoveFromParent() => Parent?.RemoveChild(this);

    /// <summary>
    /// Ends the element with its tweens, listeners and everything below it. May be called from its own listeners, and
    /// more than once.
    /// </summary>
    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        OnDispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A class cleans up after itself here first, and calls the base last.</summary>
    protected virtual void OnDispose()
    {
        RemoveFromParent();
        App.Tweens.Kill(this);
        App.Routines.Stop(this);
        signals?.Clear();
        Unrelate();
        ForgetKept();
    }

    /// <summary>Turns a point of this element into one of the root.</summary>
    public SKPoint LocalToGlobal(SKPoint point) => ToRoot().MapPoint(point);
    public SKRect LocalToGlobal(SKRect rect) => ToRoot().MapRect(rect);
    public SKPoint GlobalToLocal(SKPoint point) => ToRoot().TryInvert(out var back) ? back.MapPoint(point) : point;
    public SKRect GlobalToLocal(SKRect rect) => ToRoot().TryInvert(out var back) ? back.MapRect(rect) : rect;

    public SKRect Area => new(0, 0, width, height);

    /// <summary>From this element's coordinates to its parent's.</summary>
    internal SKMatrix Matrix
    {
        get
        {
            var (px, py) = (pivotX * width, pivotY * height);
            var at = pivotIsAnchor ? new SKPoint(x, y) : new(x + px, y + py);
            if (scaleX == 1 && scaleY == 1 && rotation == 0)
                return SKMatrix.CreateTranslation(at.X - px, at.Y - py);
            return SKMatrix.CreateTranslation(at.X, at.Y)
                .PreConcat(SKMatrix.CreateRotationDegrees(rotation))
                .PreConcat(SKMatrix.CreateScale(scaleX, scaleY))
                .PreConcat(SKMatrix.CreateTranslation(-px, -py));
        }
    }

    SKMatrix ToRoot()
    {
        if (Parent == null)
            return SKMatrix.Identity;
        var origin = Parent.ContentOrigin;
        return Parent.ToRoot().PreConcat(SKMatrix.CreateTranslation(origin.X, origin.Y)).PreConcat(Matrix);
    }

    internal void EnterStage(bool entered)
    {
        if (IsOnStage == entered)
            return;
        IsOnStage = entered;
        if (entered)
            OnAddedToStage();
        Send(entered ? "addedToStage" : "removedFromStage");

        if (this is Component component)
            foreach (var child in component.Children.ToArray())
                if (child.Parent == component && IsOnStage == entered)
                    child.EnterStage(entered);

        if (entered)
            return;
        Covered = SKRect.Empty;
        OnRemovedFromStage();
    }

    protected virtual void OnAddedToStage() { }
    protected virtual void OnRemovedFromStage() { }
    protected virtual void EnabledChanged() { }

    /// <summary>The element under a point of its own coordinates, or null when touches go through.</summary>
    public virtual Element? Hit(SKPoint point) => CatchesTouches && Area.Contains(point) ? this : null;

    /// <summary>As a mask it leaves this point of its own free.</summary>
    internal virtual bool Covers(SKPoint point) => Area.Contains(point);

    /// <summary>Texts and pictures let touches through unless something listens to them.</summary>
    protected virtual bool CatchesTouches =>
        signals != null && (Hears("click") || Hears("touchBegin") || Hears("touchEnd") || Hears("rollOver")) || IsDraggable;

    protected void Change<T>(ref T field, T value, Action then)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        then();
    }

    public override string ToString() => Name.Length > 0 ? $"{GetType().Name} {Name}" : GetType().Name;
}
