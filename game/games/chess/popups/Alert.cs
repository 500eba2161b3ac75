using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>Tells the player something, or asks for a yes or a no.</summary>
public partial class UIAlert : IPopUpContent
{
    float _autoCloseAfter;
    bool noCloseButton;
    Action<PopUp.PressedButtonID>? _completionCallbackWithButtonId;

    /// <param name="heading">The first line.</param>
    /// <param name="text">What there is to say.</param>
    /// <param name="noCloseButton">It closes by itself or by the back key.</param>
    /// <param name="autoCloseAfter">In seconds; 0 waits for the player.</param>
    /// <param name="pauseEverything">The player's clock rests meanwhile.</param>
    /// <param name="completion">Hears what was pressed, once it has closed.</param>
    public static UIAlert ShowAlert(string heading, string text, bool noCloseButton = false, float autoCloseAfter = 0,
        bool pauseEverything = false, Action<PopUp.PressedButtonID>? completion = null)
    {
        var alert = CreateInstance();
        alert.Say(heading, text);
        (alert.noCloseButton, alert._autoCloseAfter, alert._completionCallbackWithButtonId) = (noCloseButton, autoCloseAfter, completion);
        PopUp.ShowPopup(alert).pauseEverything = pauseEverything;
        return alert;
    }

    public static UIAlert ShowAlertWithYesNoButtons(string heading, string text, bool pauseEverything = false,
        Action<PopUp.PressedButtonID>? completion = null)
    {
        var alert = ShowAlert(heading, text, noCloseButton: true, 0, pauseEverything, completion);
        alert.buttons.SelectedPage = "yesNo";
        return alert;
    }

    public void Begin(PopUp popup)
    {
        btnClose.Visible = !noCloseButton;
        btnClose.Click.Add(popup.ClosePopup);
        ButtonYes.Click.Add(() => ButtonPressed(popup, PopUp.PressedButtonID.Yes));
        ButtonNo.Click.Add(() => ButtonPressed(popup, PopUp.PressedButtonID.No));
        popup.OnPopupClosedCallback += _ => _completionCallbackWithButtonId?.Invoke(popup.PressedButtonWithID);
        if (_autoCloseAfter > 0)
            popup.Start(CloseLater(popup));
    }

    /// <summary>A long text gets a taller dialog; a short one stands in the middle.</summary>
    void Say(string heading, string text)
    {
        var room = message.Height;
        (title.Text, message.Text, message.AutoSize) = (heading, text, AutoSize.Height);
        Height += Math.Max(0, message.Height - room);
        message.Y += Math.Max(0, room - message.Height) / 2;
    }

    static void ButtonPressed(PopUp popup, PopUp.PressedButtonID id)
    {
        popup.PressedButtonWithID = id;
        popup.ClosePopup();
    }

    IEnumerable<Wait> CloseLater(PopUp popup)
    {
        yield return Wait.RealSeconds(_autoCloseAfter);
        popup.ClosePopup();
    }
}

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
        made.Touchable = blockTouches;
        made.Alpha = 0;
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
