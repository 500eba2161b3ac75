using SkiaSharp;

namespace Parlour.Engine;

/// <summary>An element with children. Their order is the drawing order.</summary>
public partial class Component : Element
{
    readonly List<Element> children = [];
    readonly List<Controller> controllers = [];
    readonly List<Transition> transitions = [];
    Element? mask;
    bool clips;
    Palette? palette;

    public IReadOnlyList<Element> Children => children;
    public IReadOnlyList<Controller> Controllers => controllers;
    public IReadOnlyList<Transition> Transitions => transitions;
    public int NumChildren => children.Count;

    /// <summary>The whole area catches touches, not only the children.</summary>
    public bool Opaque { get; set; }

    /// <summary>It also catches touches at the window's sides, beyond its own area.</summary>
    public bool FillsWindow { get; set; }

    /// <summary>
    /// The arrow keys play here, also while a button in here has the focus. A button that says so itself is a place on the board: it keeps
    /// the focus until the game leads on from there.
    /// </summary>
    public bool ArrowsPlay { get; set; }

    /// <summary>A game is played here: as long as one of the component's own buttons can be pressed, no arrow key starts a focus.</summary>
    public bool IsPlayed { get; set; }

    /// <summary>Nothing is drawn or touched outside the own area.</summary>
    public bool Clips { get => clips; set => Change(ref clips, value, Invalidate); }

    /// <summary>Only what lies over the drawn parts of this child shows; with <see cref="MaskReversed"/> only what doesn't.</summary>
    public Element? Mask { get => mask; set => Change(ref mask, value, Invalidate); }
    public bool MaskReversed { get; set; }

    /// <summary>Moves the content behind the component's edges; null when it can't be scrolled.</summary>
    public ScrollPane? ScrollPane { get; private set; }

    public ScrollPane MakeScroll(ScrollAxis axis) => ScrollPane ??= new(this, axis);

    /// <summary>Gives this branch colours of its own; null takes those of what lies around it.</summary>
    public Palette? Palette
    {
        get => palette;
        set => Change(ref palette, value, () =>
        {
            Invalidate();
            PaletteChanged();
        });
    }

    /// <summary>The palette that this component is drawn with.</summary>
    public Palette PaletteInForce => palette ?? Parent?.PaletteInForce ?? App.Stage.Palette;

    /// <summary>Buttons in here don't click: whoever answers them chooses the sound.</summary>
    public bool HasQuietButtons { get; set; }

    internal bool IsQuiet => HasQuietButtons || Parent?.IsQuiet == true;

    public T AddChild<T>(T child) where T : Element => AddChildAt(child, children.Count);

    /// <summary>Adds a child at a place of the list. One that has a parent moves here.</summary>
    public T AddChildAt<T>(T child, int index) where T : Element
    {
        if (child.Parent == this)
        {
            SetChildIndex(child, index);
            return child;
        }

        child.RemoveFromParent();
        child.Parent = this;
        children.Insert(PlaceFor(child, index), child);
        child.Invalidate();
        ChildrenChanged();
        if (IsOnStage)
            child.EnterStage(true);
        return child;
    }

    public void RemoveChild(Element child, bool dispose = false)
    {
        if (child.Parent == this)
        {
            if (child.IsOnStage)
                App.Stage.Redraw(child.Covered);
            // Whoever ends takes its children along from the back, where they are found at once, and has no layout any more.
            children.RemoveAt(children.LastIndexOf(child));
            child.Parent = null;
            if (!IsDisposed)
            {
                Invalidate();
                ChildrenChanged();
            }
            child.EnterStage(false);
        }

        if (dispose)
            child.Dispose();
    }

    public void RemoveChildren(bool dispose = false)
    {
        foreach (var child in children.ToArray())
            RemoveChild(child, dispose);
    }

    /// <summary>The first child of a name, or null.</summary>
    public Element? GetChild(string name) => children.Find(c => c.Name == name);
    public Element GetChildAt(int index) => children[index];
    public int GetChildIndex(Element child) => children.IndexOf(child);

    public void SetChildIndex(Element child, int index)
    {
        var old = children.IndexOf(child);
        if (old < 0)
            return;
        children.RemoveAt(old);
        children.Insert(PlaceFor(child, Math.Min(index, children.Count)), child);
        child.Invalidate();
        ChildrenChanged();
    }

    public void MoveToFront(Element child) => SetChildIndex(child, children.Count);

    /// <summary>The first controller of a name, or null.</summary>
    public Controller? GetController(string name) => controllers.Find(c => c.Name == name);
    public Transition? GetTransition(string name) => transitions.Find(t => t.Name == name);

    public void AddController(Controller controller) => controllers.Add(controller);
    public void AddTransition(Transition transition) => transitions.Add(transition);

    /// <summary>Runs once a frame while the component is on the stage.</summary>
    protected internal virtual void Update() { }

    /// <summary>The list of children changed.</summary>
    protected virtual void ChildrenChanged() { }

    /// <summary>
    /// Finds the child that an address names: a name, or names joined by dots from the outside in. A child without a name
    /// answers to its class.
    /// </summary>
    public Element? Find(string path)
    {
        Element? found = this;
        foreach (var name in path.Split('.'))
            found = (found as Component)?.GetChild(name)
                ?? (found as Component)?.children.Find(c => c.Name.Length == 0 && c.GetType().Name == name);
        return found;
    }

    internal void Sort(Element child)
    {
        children.Remove(child);
        children.Insert(PlaceFor(child, children.Count), child);
        child.Invalidate();
    }

    /// <summary>The transitions here and below, once a frame.</summary>
    internal void StepTransitions()
    {
        for (var i = 0; i < transitions.Count; i++)
            transitions[i].Step(App.Time.RealDelta);
        for (var i = 0; i < children.Count; i++)
            (children[i] as Component)?.StepTransitions();
    }

    /// <summary>The update hooks here and below, once a frame.</summary>
    internal void UpdateBranch()
    {
        try
        {
            Update();
        }
        catch (Exception failure)
        {
            Log.Error($"{this}: its update failed", failure);
        }
        for (var i = 0; i < children.Count; i++)
            (children[i] as Component)?.UpdateBranch();
    }

    internal override void ForgetPictures()
    {
        base.ForgetPictures();
        children.ForEach(child => child.ForgetPictures());
    }

    internal void PaletteChanged()
    {
        foreach (var controller in controllers)
            controller.FollowPalette();
        foreach (var child in children.OfType<Component>().ToArray())
            if (child.palette == null)
                child.PaletteChanged();
    }

    protected override void OnAddedToStage()
    {
        foreach (var controller in controllers)
            controller.FollowPalette();
        foreach (var transition in transitions)
            transition.Enter();
    }

    protected override void OnDispose()
    {
        base.OnDispose();
        foreach (var transition in transitions)
            transition.Stop(false);
        for (var i = children.Count - 1; i >= 0; i = Math.Min(i, children.Count) - 1)
            children[i].Dispose();
    }

    public override Element? Hit(SKPoint point)
    {
        var inside = Area.Contains(point);
        if (clips && !inside || mask != null && IsMaskedOut(point))
            return null;
        var below = point - ContentOrigin;

        for (var i = children.Count - 1; i >= 0; i--)
        {
            var child = children[i];
            if (child == mask || !child.IsShown || !child.Touchable || !child.Enabled || child.ScaleX == 0 || child.ScaleY == 0)
                continue;
            if (child.Matrix.TryInvert(out var back) && child.Hit(back.MapPoint(below)) is { } hit)
                return hit;
        }

        return FillsWindow || inside && (Opaque || CatchesTouches) ? this : null;
    }

    bool IsMaskedOut(SKPoint point) =>
        (mask!.Matrix.TryInvert(out var back) && mask.Covers(back.MapPoint(point))) == MaskReversed;

    internal override SKRect CoverBelow(SKMatrix matrix, SKRect clip, SKRect own)
    {
        clip = ClipFor(matrix, clip);
        matrix = ForChildren(matrix);
        foreach (var child in children)
        {
            var area = child.Cover(matrix, clip);
            own = own.IsEmpty ? area : area.IsEmpty ? own : SKRect.Union(own, area);
        }
        return own;
    }

    internal override SKRect CoverChildren(SKMatrix matrix, SKRect clip, List<SKRect> damage, SKRect own)
    {
        clip = ClipFor(matrix, clip);
        matrix = ForChildren(matrix);
        foreach (var child in children)
        {
            child.Collect(matrix, clip, damage);
            if (!child.Covered.IsEmpty)
                own = own.IsEmpty ? child.Covered : SKRect.Union(own, child.Covered);
        }
        return own;
    }

    /// <summary>
    /// What the branch is cut to, if at all. A list that scrolls one way lets its rows' shadows fall over the other edges. Beyond
    /// a mask nothing shows, so its layers needn't be larger.
    /// </summary>
    SKRect? ClipArea => (clips, ScrollPane?.Axis) switch
    {
        (false, _) when mask is { } shown and not Component && !MaskReversed =>
            SKMatrix.CreateTranslation(ContentOrigin.X, ContentOrigin.Y + ContentShift).MapRect(shown.DrawnInParent),
        (false, _) => null,
        (_, ScrollAxis.Vertical) => SKRect.Inflate(Area, Surfaces.Reach, 0),
        (_, ScrollAxis.Horizontal) => SKRect.Inflate(Area, 0, Surfaces.Reach),
        _ => Area,
    };

    SKRect ClipFor(SKMatrix matrix, SKRect clip)
    {
        if (ClipArea is not { } area)
            return clip;
        var own = matrix.MapRect(area);
        return own.IntersectsWith(clip) ? SKRect.Intersect(own, clip) : SKRect.Empty;
    }

    internal override void DrawAll(Painter painter, SKRect damage)
    {
        if (palette != null)
            painter.Palette = palette;
        var canvas = painter.Canvas;
        var layers = canvas.Save();
        if (ClipArea is { } area)
            canvas.ClipRect(area);
        using var outline = (mask as Graph)?.SolidOutline(painter.Palette, ForChildren(SKMatrix.Identity));
        if (outline != null)
            canvas.ClipPath(outline, MaskReversed ? SKClipOperation.Difference : SKClipOperation.Intersect, antialias: true);
        else if (mask != null)
            canvas.SaveLayer();
        Paint(painter);
        canvas.Translate(ContentOrigin.X, ContentOrigin.Y + ContentShift);

        if (ScrollPane is { } pane)
            FadingEdges.Draw(painter, damage, SKRect.Create(-ContentOrigin.X, -ContentOrigin.Y, Width, Height), pane.PosY,
                pane.MaxY - pane.PosY, DrawChildren);
        else
            DrawChildren(painter, damage);

        if (mask != null && outline == null)
        {
            using var cut = new SKPaint { BlendMode = MaskReversed ? SKBlendMode.DstOut : SKBlendMode.DstIn };
            canvas.SaveLayer(cut);
            mask.Draw(painter, damage);
        }

        canvas.RestoreToCount(layers);
    }

    void DrawChildren(Painter painter, SKRect damage)
    {
        foreach (var child in children)
            if (child != mask)
                child.Draw(painter, damage);
    }

    /// <summary>How far the content is drawn below its place: a pressed button's label sinks with its face.</summary>
    internal virtual float ContentShift => 0;

    /// <summary>Where the children's coordinates begin. What scrolls does so by whole pixels, or its rows would jitter.</summary>
    internal SKPoint ContentOrigin =>
        ScrollPane is { Position: var at } ? new(-App.Stage.OnPixels(at.X), -App.Stage.OnPixels(at.Y)) : default;

    SKMatrix ForChildren(SKMatrix matrix) =>
        matrix.PreConcat(SKMatrix.CreateTranslation(ContentOrigin.X, ContentOrigin.Y + ContentShift));

    /// <summary>Keeps the list sorted: all with a sorting order behind the others, by that order.</summary>
    int PlaceFor(Element child, int index)
    {
        if (child.SortingOrder > 0)
        {
            var after = children.FindIndex(c => c.SortingOrder > child.SortingOrder);
            return after < 0 ? children.Count : after;
        }
        var firstLifted = children.FindIndex(c => c.SortingOrder > 0);
        return Math.Clamp(index, 0, firstLifted < 0 ? children.Count : firstLifted);
    }
}
