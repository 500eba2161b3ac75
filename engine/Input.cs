using SkiaSharp;

namespace Parlour.Engine;

public enum Key
{
    None, Escape, Tab, Enter, Space, Left, Right, Up, Down, Backspace, Delete, Home, End, PageUp, PageDown,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Other,
}

[Flags]
public enum KeyModifiers { None = 0, Shift = 1, Control = 2 }

public enum TouchPhase { None, Begin, Move, End }

/// <summary>
/// What the player's hands do. The host posts events as they arrive; each step hands them on in that order.
/// Positions are stage units from the top left.
/// </summary>
public sealed class Input
{
    enum Kind { Press, Move, Release, Wheel, Text, Key }

    readonly record struct Event(Kind Kind, SKPoint At = default, float Steps = 0, string Text = "", Key Key = Key.None,
        KeyModifiers Modifiers = KeyModifiers.None, bool Repeat = false);

    /// So close together come the focus and the press that fetches it, also where a slow picture holds the press up. One that is meant
    /// takes longer, even if the focus follows the mouse.
    const double ReturnTime = 0.11;

    readonly Queue<Event> posted = [];
    readonly List<Key> keys = [];
    /// Until then a press still brings the window back.
    double awayUntil = double.NegativeInfinity;
    (double Time, SKPoint At) lastReturn = (double.NegativeInfinity, default);

    public SKPoint Pointer { get; private set; }
    public bool IsPressed { get; private set; }

    /// <summary>The touch's phase in this step, for code that polls: a held pointer moves in every step, also at rest.</summary>
    public TouchPhase Phase { get; private set; }

    /// <summary>
    /// The keys that went down in this step, in their order and each as often as it was pressed: fast fingers press several within a
    /// step. Whoever moves something by keys goes through them one by one.
    /// </summary>
    public IReadOnlyList<Key> Keys => keys;

    /// <summary>What was held together with the last key.</summary>
    public KeyModifiers Modifiers { get; private set; }

    public bool WentDown(Key key) => keys.Contains(key);

    /// <summary>The key went down together with Ctrl, as shortcuts do.</summary>
    public bool WentDownWithControl(Key key) => WentDown(key) && Modifiers.HasFlag(KeyModifiers.Control);

    public void PostPress(SKPoint at) => posted.Enqueue(new(Kind.Press, at));
    public void PostMove(SKPoint at) => posted.Enqueue(new(Kind.Move, at));
    public void PostRelease(SKPoint at) => posted.Enqueue(new(Kind.Release, at));
    public void PostWheel(SKPoint at, float steps) => posted.Enqueue(new(Kind.Wheel, at, steps));
    public void PostText(string text) => posted.Enqueue(new(Kind.Text, Text: text));

    /// <summary>A key went down. Nobody asks how long it is held.</summary>
    public void PostKey(Key key, KeyModifiers modifiers = KeyModifiers.None, bool repeat = false) =>
        posted.Enqueue(new(Kind.Key, Key: key, Modifiers: modifiers, Repeat: repeat));

    internal void Step()
    {
        keys.Clear();
        Phase = IsPressed ? TouchPhase.Move : TouchPhase.None;
        while (posted.TryPeek(out var next))
        {
            // A press and its release stay in different steps, so that polling code sees both.
            if (next.Kind == Kind.Release && Phase == TouchPhase.Begin || next.Kind == Kind.Press && Phase == TouchPhase.End)
                break;
            posted.Dequeue();
            App.Guard(() => Handle(next));
        }
    }

    /// <summary>Ends a touch whose release the window will not report any more, since it lost the focus.</summary>
    internal void Release()
    {
        posted.Clear();
        EndTouch();
        // Some systems tell of the press that fetches the focus before they tell of the focus.
        awayUntil = double.PositiveInfinity;
    }

    /// <summary>The window has the focus again.</summary>
    internal void ComeBack() => awayUntil = App.Time.RealNow + ReturnTime;

    /// <summary>
    /// Counts the finger as lifted, though it may still be down: the player has gone, a dialog has come, or the screen goes. That presses
    /// nothing.
    /// </summary>
    public void EndTouch()
    {
        if (!IsPressed)
            return;
        App.Stage.ForgetClick();
        App.Guard(() => Handle(new(Kind.Release, Pointer)));
    }

    void Handle(Event e)
    {
        switch (e.Kind)
        {
            case Kind.Press when !IsPressed:
                Pointer = e.At;
                IsPressed = true;
                Phase = TouchPhase.Begin;
                App.Stage.Press(e.At, IsReturn(e.At));
                break;

            case Kind.Move:
                Pointer = e.At;
                App.Stage.Move(e.At);
                break;

            case Kind.Release when IsPressed:
                // Some come without a move before them.
                if (e.At != Pointer)
                    Handle(e with { Kind = Kind.Move });
                IsPressed = false;
                Phase = TouchPhase.End;
                App.Stage.Release(e.At);
                break;

            case Kind.Wheel:
                App.Stage.Wheel(e.At, e.Steps);
                break;
            case Kind.Text:
                App.Stage.Type(e.Text);
                break;

            case Kind.Key:
                Modifiers = e.Modifiers;
                // A text field or a focused button may take the key for itself.
                if (!App.Stage.Press(e.Key, e.Modifiers, e.Repeat) && !e.Repeat)
                    keys.Add(e.Key);
                break;
        }
    }

    /// <summary>
    /// The press only brings the window back to the front, or it is the other half of that double click. What nobody could bring back
    /// afterwards waits for a press that is meant.
    /// </summary>
    bool IsReturn(SKPoint at)
    {
        var now = App.Time.RealNow;
        if (now < awayUntil)
            (lastReturn, awayUntil) = ((now, at), now);
        return now - lastReturn.Time < Stage.SlowDoubleClick && SKPoint.Distance(at, lastReturn.At) < Stage.DoubleClickReach;
    }
}
