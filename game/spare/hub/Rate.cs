using Parlour.UI.Hub;

namespace Parlour;

/// <summary>An older way to ask for a rating. Whatever the player answers, it leaves half a second later.</summary>
public sealed class Rate : SceneObject
{
    Overlay<UIRatePopup>? panel;

    public static Rate GetInstance() => Kept.One<Rate>();

    public void Show()
    {
        if (panel != null)
            return;
        panel = new("Hub", UIRatePopup.CreateInstance, Layers.Rating, Close);
        panel.Pane.NoRate.Click.Add(Close);
        panel.Pane.Contact.Click.Add(Thank);
        panel.Pane.Rate.Click.Add(Thank);
    }

    public void Close()
    {
        panel?.Touchable = false;
        Start(CloseDelay());
    }

    /// <summary>Opens a mail to the makers in the player's mail program.</summary>
    public static void EmailUs() => EmailTool.SendEmailCross(EmailTool.Support, "FEEDBACK/SUGGESTION", $"""
        Please Enter your message here



        ________

        Please Do Not Modify This

        Model: {EmailTool.Model}

        OS: {EmailTool.System}

        ________
        """.ReplaceLineEndings("\n"));

    void Thank()
    {
        MyTipView.ShowTips("Thank you!", 1);
        Close();
    }

    IEnumerable<Wait> CloseDelay()
    {
        yield return Wait.RealSeconds(0.5f);
        panel?.Dispose();
        panel = null;
    }
}
