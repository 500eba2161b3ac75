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

    /// <param name="heading">The first line.</param>
    /// <param name="text">What there is to say.</param>
    /// <param name="pauseEverything">The player's clock rests meanwhile.</param>
    /// <param name="completion">Hears what was pressed, once it has closed.</param>
    /// <param name="noLeads">Enter, pressed by habit, says no, because a yes can't be taken back.</param>
    public static UIAlert ShowAlertWithYesNoButtons(string heading, string text, bool pauseEverything = false,
        Action<PopUp.PressedButtonID>? completion = null, bool noLeads = false)
    {
        var alert = ShowAlert(heading, text, noCloseButton: true, 0, pauseEverything, completion);
        alert.buttons.SelectedPage = "yesNo";
        (alert.ButtonNo.rank.SelectedPage, alert.ButtonYes.rank.SelectedPage) = noLeads ? ("first", "plain") : ("plain", "first");
        alert.ButtonYes.IsFinal = noLeads;
        if (noLeads)
            alert.KeepFromHaste(alert.ButtonYes);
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
