using SkiaSharp;

namespace Parlour.Engine;

public enum ScrollAxis { Horizontal, Vertical }

/// <summary>
/// Moves a component's content behind its edges: by drag with inertia and bounce, by wheel, or by code. The owner clips
/// and shifts what it draws.
/// </summary>
public sealed class ScrollPane
{
    /// Further than this a touch is a drag, no longer a click.
    const float Slack = 16;

    /// What moves less in a step turns no page.
    const float Flick = 4;

    readonly Component owner;
    readonly ScrollAxis axis;
    readonly WheelSwipe swipe = new();
    SKPoint position, goal, speed, pressedAt, startedAt;
    Tween? glide;
    SKSize? size;

    internal ScrollPane(Component owner, ScrollAxis axis)
    {
        (this.owner, this.axis) = (owner, axis);
        owner.Opaque = owner.Clips = true;
        owner.TouchBegin.Add(Press);
        owner.TouchMove.Add(Drag);
        owner.TouchEnd.Add(Release);
    }

    public ScrollAxis Axis => axis;
    public float PosX { get => position.X; set => MoveTo(value, position.Y); }
    public float PosY { get => position.Y; set => MoveTo(position.X, value); }
    public float MaxX => axis == ScrollAxis.Horizontal ? Math.Max(0, ContentSize.Width - owner.Width) : 0;
    public float MaxY => axis == ScrollAxis.Vertical ? Math.Max(0, ContentSize.Height - owner.Height) : 0;

    /// <summary>Touches may move the content.</summary>
    public bool TouchEffect { get; set; } = true;
    /// <summary>Rests only at whole multiples of the owner's size.</summary>
    public bool SnapsToPages { get; set; }
    public bool IsDragging { get; private set; }
    public Signal Scroll { get; } = new();
    public Signal ScrollEnd { get; } = new();

    /// <summary>The size of everything that can be scrolled to: by default as far as the children reach.</summary>
    public SKSize ContentSize
    {
        get => size ?? new(owner.Children.Select(c => c.X + c.Width).DefaultIfEmpty().Max(), owner.Children.Select(c => c.Y + c.Height)
            .DefaultIfEmpty().Max());
        set
        {
            if (size == value)
                return;
            size = value;
            owner.Invalidate();
            // Of a shorter content the end is shown, not the emptiness behind it.
            if (!IsDragging && IsBeyond(position))
                ScrollTo(position.X, position.Y, animated: false);
            else if (!IsDragging && IsBeyond(Rest))
                ScrollTo(Rest.X, Rest.Y);
        }
    }

    internal SKPoint Position => position;

    /// <summary>Where the content is, or is on its way to.</summary>
    public SKPoint Rest => glide is { IsRunning: true } ? goal : position;

    public void ScrollTo(float x, float y, bool animated = true)
    {
        if (SnapsToPages)
            (x, y) = (Page(x, 0, owner.Width), Page(y, 0, owner.Height));
        goal = new(Math.Clamp(x, 0, MaxX), Math.Clamp(y, 0, MaxY));
        if (animated && owner.IsOnStage)
        {
            glide = Tween.To(() => position, p => MoveTo(p.X, p.Y), goal, 0.3f).By(Eases.CubicOut).Unscaled().For(owner)
                .OnComplete(() => Send(ScrollEnd)).InsteadOf(glide);
            return;
        }
        glide?.Kill();
        MoveTo(goal.X, goal.Y);
    }

    /// <summary>Moves no further than a part of the content needs to be seen. A page is seen whole.</summary>
    /// <param name="part">Where it lies.</param>
    /// <param name="around">What of its surroundings comes along.</param>
    /// <param name="from">Where the content was.</param>
    /// <param name="animated">Glides there.</param>
    internal void ScrollToView(SKRect part, float around, SKPoint from, bool animated = false)
    {
        if (SnapsToPages)
            from = new(part.MidX - owner.Width / 2, part.MidY - owner.Height / 2);
        ScrollTo(Near(from.X, part.Left, part.Right, owner.Width), Near(from.Y, part.Top, part.Bottom, owner.Height), animated);

        float Near(float at, float start, float end, float size) =>
            start < at ? start - around : end > at + size ? end + around - size : at;
    }

    /// <summary>Quick steps add up, however small they are. Of pages a swipe turns one, however long it runs on by itself.</summary>
    internal bool Wheel(float steps)
    {
        var way = steps * -90;
        var isUpright = axis == ScrollAxis.Vertical;
        if ((isUpright ? MaxY : MaxX) <= 0)
            return false;
        // What a finger holds is its own.
        if (App.Stage.IsCapturedBy(owner))
            return true;
        if (!SnapsToPages)
            ScrollTo(Rest.X + (isUpright ? 0 : way), Rest.Y + (isUpright ? way : 0));
        // Faster than it glides, a page is left for the next one, or called back.
        else if (Math.Abs(way) > Flick && swipe.Begins(steps, glide is { IsRunning: true }))
            ScrollTo(Page(Rest.X + Math.Sign(way), way, owner.Width), position.Y);
        return true;
    }

    bool IsBeyond(SKPoint at) => at.X > MaxX || at.Y > MaxY;

    void MoveTo(float x, float y)
    {
        if (position == new SKPoint(x, y))
            return;
        position = new(x, y);
        owner.Invalidate();
        Send(Scroll);
    }

    void Press(EventContext touch)
    {
        if (!TouchEffect || MaxX <= 0 && MaxY <= 0)
            return;
        goal = Rest;
        glide?.Kill();
        pressedAt = touch.Pointer;
        startedAt = position;
        speed = default;
        IsDragging = false;
        touch.CaptureTouch();
    }

    void Drag(EventContext touch)
    {
        if (!App.Stage.IsCapturedBy(owner))
            return;
        var moved = owner.GlobalToLocal(touch.Pointer) - owner.GlobalToLocal(pressedAt);
        if (!IsDragging)
        {
            var (across, down) = (Math.Abs(moved.X), Math.Abs(moved.Y));
            // A nested pane takes the drag only along its own axis and leaves the other to the pane around it.
            // A turned page takes away all that the player saw, so there a touch may slip further.
            var slack = SnapsToPages ? Swipe.Shortest : Slack;
            var mine = axis == ScrollAxis.Vertical ? down > slack && down >= across : across > slack && across > down;
            if (!mine || App.Stage.IsDragTaken(owner))
                return;
            IsDragging = true;
            App.Stage.TakeDrag(owner);
        }

        var before = position;
        MoveTo(Pull(startedAt.X - moved.X, MaxX), Pull(startedAt.Y - moved.Y, MaxY));
        speed = new(Blend(speed.X, position.X - before.X), Blend(speed.Y, position.Y - before.Y));
    }

    void Release()
    {
        if (!IsDragging)
        {
            // A press stops what glides, but never between two pages.
            if (SnapsToPages)
                ScrollTo(goal.X, goal.Y);
            return;
        }
        IsDragging = false;
        // The content runs on by what its last speed would carry it, and comes back if that is over the edge.
        var end = new SKPoint(position.X + speed.X * 14, position.Y + speed.Y * 14);
        if (SnapsToPages)
        {
            end.X = Page(position.X, speed.X, owner.Width);
            end.Y = Page(position.Y, speed.Y, owner.Height);
        }
        ScrollTo(end.X, end.Y);
    }

    static float Page(float at, float speed, float size) =>
        size <= 0 ? 0 : size * (Math.Abs(speed) > Flick ? speed > 0 ? MathF.Ceiling(at / size) : MathF.Floor(at / size)
            : MathF.Round(at / size));

    internal static float Blend(float old, float now) => old * 0.6f + now * 0.4f;

    /// <summary>Beyond the edge the content follows at a third of the way.</summary>
    static float Pull(float at, float max) => max <= 0 ? 0 : at < 0 ? at / 3 : at > max ? max + (at - max) / 3 : at;

    void Send(Signal signal) => signal.Send(new() { Sender = owner, Initiator = owner });
}
