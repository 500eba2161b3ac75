/*
 * Fills three rows, for this week, this month and all time; each row fetches its own numbers for
 * the scope it is given.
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
