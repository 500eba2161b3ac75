using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>Turns while something takes its time, and keeps touches away from what lies below.</summary>
public partial class UIWaitingCircle
{
    sealed class Shown
    {
        public UIWaitingCircle? Newest;
        public float ShowDuration = 0.25f, CircleRotationDuration = 8;
    }

    static Shown Last => App.One<Shown>();

    /// <param name="showDuration">How long it takes to appear, now and from now on; 0 keeps what was.</param>
    /// <param name="rotationDuration">How long a turn takes, likewise.</param>
    /// <param name="blockTouches">Nothing below can be pressed.</param>
    public static void Show(float showDuration = 0, float rotationDuration = 0, bool blockTouches = true)
    {
        Last.ShowDuration = showDuration > 0 ? showDuration : Last.ShowDuration;
        Last.CircleRotationDuration = rotationDuration > 0 ? rotationDuration : Last.CircleRotationDuration;
        var made = Last.Newest = GDManager.Instance.RootCanvas!.AddChild(CreateInstance());
        (made.Touchable, made.Alpha, made.SortingOrder) = (blockTouches, 0, PopUp.Layer);
        Tween.Run(t => made.Alpha = t, Last.ShowDuration).Unscaled().For(made);
        Tween.Run(t => made.circle.Rotation = 360 * t, Last.CircleRotationDuration).By(Eases.Linear).Loop(-1).Unscaled().For(made);
    }

    /// <summary>Shows one that a pop-up waits behind. Should that close before its answer comes, nobody waits any more.</summary>
    public static void ShowFor(PopUp popup)
    {
        Show();
        var made = Last.Newest!;
        popup.OnPopupClosedCallback += _ => made.Dispose();
    }

    /// <summary>Takes away the newest one, if any is there.</summary>
    public static void Hide(float hideDuration = 0)
    {
        if (Last.Newest is not { IsDisposed: false } shown)
            return;
        Last.Newest = null;
        shown.Touchable = false;
        Tween.Run(t => shown.Alpha = 1 - t, hideDuration > 0 ? hideDuration : Last.ShowDuration)
            .Unscaled().For(shown).OnComplete(shown.Dispose);
    }
}
