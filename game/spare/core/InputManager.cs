namespace Parlour;

/// <summary>
/// Tells where the finger is, for games that follow it themselves: once when it comes, in every step while it is down, and
/// once when it leaves. Positions are stage units from the lower left.
/// </summary>
public sealed class InputManager : SingletonDonDestroy<InputManager>
{
    public static InputManager inst => Instance;

    public event Action<SKPoint>? onTouchBegin, onTouchMove, onTouchEnd;

    protected override void Frame() => (App.Input.Phase switch
    {
        TouchPhase.Begin => onTouchBegin,
        TouchPhase.Move => onTouchMove,
        TouchPhase.End => onTouchEnd,
        _ => null,
    })?.Invoke(new(App.Input.Pointer.X, App.Root.Height - App.Input.Pointer.Y));
}
