/*
 * Shows the top rows of one leaderboard. For sets the board before Begin asks the service for its
 * scores; ShowScores fills the list when the answer comes, or reports an error and closes the
 * pop-up after it.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>One board's rows.</summary>
public partial class UISingleLeaderboard : IPopUpContent
{
    Leaderboard leaderboard = null!;
    PopUp _popup = null!;

    public static UISingleLeaderboard For(Leaderboard board)
    {
        var made = CreateInstance();
        made.leaderboard = board;
        return made;
    }

    public void Begin(PopUp popup)
    {
        _popup = popup;
        btnClose.Click.Add(popup.ClosePopup);
        title.Text = leaderboard.name;
        UIWaitingCircle.ShowFor(popup);
        GKManager.Instance.GetScores(leaderboard, ShowScores);
    }

    void ShowScores(WebResponse response)
    {
        if (IsDisposed)
            return;
        UIWaitingCircle.Hide();
        if (response.error)
        {
            UIAlert.ShowAlert(ChessText.Get("ldb_error"), MyDef.ldb_connectionErrorMessage, completion: _ => _popup.ClosePopup());
            return;
        }

        // Filtering comes before Take, so rows without a value use up no places. The order is the
        // answer's own, and a position is just the index plus 1.
        var rows = response.scoresArray.Where(row => MyDef.ldb_showZeroScores || leaderboard.HasValue(row))
            .Take(MyDef.ldb_limitToTopScores).ToList();
        empty.Visible = rows.Count == 0;
        content.ItemRenderer = (i, item) =>
        {
            var cell = (UISingleLeaderboard_Cell)item;
            (cell.position.Text, cell.player.Text, cell.score.Text) = ($"{i + 1}.", rows[i].playerName, leaderboard.Text(rows[i]));
            cell.whose.SelectedPage = rows[i].playerName == GDManager.Instance.Data.ldb_playerName ? "own" : "other";
        };
        // Set last, since the renderer needs the rows and must be in place when cells are made.
        content.ItemCount = rows.Count;
    }
}
