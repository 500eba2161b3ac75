/*
 * Lists the leaderboards and lets a signed-in player sign out or be removed from them. Rows follow
 * GK.allLeaderboards by index, both when drawn and when pressed. Signing out takes effect at once,
 * while a removal goes on in the callback given to GKManager, behind a waiting circle.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The boards that there are, and the way out of them.</summary>
public partial class UIAllLeaderboards : IPopUpContent
{
    static GKManager GK => GKManager.Instance;

    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        content.ItemRenderer = (i, cell) => ((UIAllLeaderboards_Cell)cell).Title = GK.allLeaderboards[i].name;
        content.ItemCount = GK.allLeaderboards.Length;
        content.ItemClick.Add(click => LeaderboardScreens.ShowLeaderboard(GK.allLeaderboards[content.ItemIndex((Element)click.Data!)]));
        signoutButton.Click.Add(OnButtonSignOut);
        removeAccountButton.Click.Add(() => OnButtonRemoveAccount(popup));
        RefreshButtonsInteractivity();
    }

    /// <summary>
    /// Has to run after each change of Authenticated, because name and buttons don't follow it by
    /// themselves.
    /// </summary>
    void RefreshButtonsInteractivity()
    {
        player.Text = GK.Authenticated ? $"• {GDManager.Instance.Data.ldb_playerName} •" : "";
        signoutButton.Enabled = removeAccountButton.Enabled = GK.Authenticated;
    }

    void OnButtonSignOut()
    {
        GK.UnAuthenticatePlayer();
        RefreshButtonsInteractivity();
        UIAlert.ShowAlert(ChessText.Get("ldb_success"), ChessText.Get("ldb_signed_out"));
    }

    void OnButtonRemoveAccount(PopUp popup)
    {
        UIWaitingCircle.ShowFor(popup);
        GK.DeletePlayerFromAllLeaderboards(isDone =>
        {
            // Whoever has left the list meanwhile is signed out all the same.
            if (isDone)
                GK.UnAuthenticatePlayer();
            // The answer may come after the pop-up has been disposed of; then there are no
            // controls left to refresh and nobody waiting for a message.
            if (IsDisposed)
                return;
            UIWaitingCircle.Hide();
            UIAlert.ShowAlert(ChessText.Get(isDone ? "ldb_success" : "ldb_error"),
                ChessText.Get(isDone ? "ldb_removed" : "ldb_not_removed"));
            RefreshButtonsInteractivity();
        });
    }
}
