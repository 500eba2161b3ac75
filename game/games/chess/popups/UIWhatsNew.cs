using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The news of the version, and a way to answer them.</summary>
public partial class UIWhatsNew : IPopUpContent
{
    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        text.Text = ChessText.Get("news_text");
        btnFeedback.Click.Add(SendFeedbackEmail);
    }

    static void SendFeedbackEmail() =>
        EmailTool.SendEmailCross(EmailTool.Support, ChessText.Get("feedback_subject", MyDef.appBuildVersion), "");
}
