/*
 * Wires the one button of a modal window: a click hands the support address, a subject and a body
 * to EmailTool, then closes without checking a result.
 */
using Parlour.UI.Common;

namespace Parlour;

/// <summary>Starts a mail to the people behind the game.</summary>
public sealed class ContactUsWindow : WindowExtend
{
    public ContactUsWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        ((UIContactUsFrame)ContentPane!).btnContactUs.Click.Add(OnContactUsClick);
    }

    void OnContactUsClick()
    {
        EmailTool.SendEmailCross(EmailTool.Support, EmailTool.EmailSubject(), EmailTool.EmailBody(GameText.COMMON_15));
        Close();
    }
}
