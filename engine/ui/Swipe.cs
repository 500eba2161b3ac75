using SkiaSharp;

namespace Parlour.Engine;

public enum Direction { Left, Right, Down, Up }

/// <summary>Follows a finger over an element and tells which way it went.</summary>
public sealed class Swipe
{
    /// <summary>A shorter way is a touch that slipped.</summary>
    public const float Shortest = 30;

    readonly Element element;
    SKPoint start;
    bool hasTurned;

    public Swipe(Element element)
    {
        this.element = element;
        element.TouchBegin.Add(Press);
        element.TouchMove.Add(Drag);
        element.TouchEnd.Add(Release);
    }

    /// <summary>How far the finger is from where it came down, or came in.</summary>
    public SKPoint Offset { get; private set; }

    public Signal Begin { get; } = new();
    public Signal Move { get; } = new();
    public Signal End { get; } = new();
    /// <summary>The finger was lifted far enough away for a swipe.</summary>
    public Signal Action { get; } = new();

    /// <summary>The finger has gone far enough in one direction. Each touch tells it once, without waiting for its end.</summary>
    public event Action<Direction>? Turned;

    /// <summary>The way that a touch must go before <see cref="Turned"/>.</summary>
    public float TurnLength { get; set; } = 60;

    /// <summary>Only the way to the side counts for <see cref="Turned"/>, however far the finger goes up or down.</summary>
    public bool IsSideways { get; set; }

    void Press(EventContext touch)
    {
        (start, Offset, hasTurned) = (touch.Pointer, default, false);
        touch.CaptureTouch();
        Begin.Send(touch);
    }

    void Drag(EventContext touch)
    {
        Follow(touch);
        Move.Send(touch);
        var (x, y) = (Offset.X, IsSideways ? 0 : Offset.Y);
        if (hasTurned || Math.Max(Math.Abs(x), Math.Abs(y)) <= TurnLength)
            return;
        hasTurned = true;
        App.Stage.ForgetClick();
        Turned?.Invoke(Math.Abs(x) > Math.Abs(y) ? x < 0 ? Direction.Left : Direction.Right : y < 0 ? Direction.Up : Direction.Down);
    }

    void Release(EventContext touch)
    {
        Follow(touch);
        End.Send(touch);
        if (Math.Abs(Offset.X) > Shortest || Math.Abs(Offset.Y) > Shortest)
            Action.Send(touch);
    }

    void Follow(EventContext touch)
    {
        // A touch that began elsewhere counts from where it comes in.
        if (!App.Stage.IsCapturedBy(element))
            Press(touch);
        Offset = touch.Pointer - start;
    }
}
