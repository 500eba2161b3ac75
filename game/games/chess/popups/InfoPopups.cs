/*
 * Fills two dialogs as they open: the table of classic results, where Begin has three rows each
 * show one span of time, and the news text with its button for writing to support.
 */
using Parlour.Chess;
using static Parlour.Chess.StatsManager;

namespace Parlour.UI.Chess;

/// <summary>How the classic games have ended.</summary>
public partial class UIStatsPopup : IPopUpContent
{
    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        thisWeek.Show("this_week", StatsScope.ThisWeek);
        thisMonth.Show("this_month", StatsScope.ThisMonth);
        alltime.Show("all_time", StatsScope.AllTime);
    }
}

public partial class UIStatsRow
{
    /// <summary>
    /// Reads the figures from StatsManager at the moment of the call, so a row stays as it is until
    /// Show runs again. The name is a text key.
    /// </summary>
    public void Show(string name, StatsScope scope)
    {
        title.Text = ChessText.Get(name);
        Win.Text = $"{GetStats(GameOutcome.Won, scope)}";
        Draw.Text = $"{GetStats(GameOutcome.Draw, scope)}";
        Loss.Text = $"{GetStats(GameOutcome.Lost, scope)}";
        Pct.Text = $"{GetPercentage(scope)} %";
    }
}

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
