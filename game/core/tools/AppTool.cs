namespace Parlour;

/// <summary>The way of every rating dialog to where the game is rated.</summary>
public static class AppTool
{
    /// <summary>There is no store to send the player to, so a rating is answered with thanks where it is given.</summary>
    public static void OpenScorePage()
    {
        Analytics.LogEvent("Rate", "rate", "GoStore");
        MyTipView.ShowTips("Thank you!", 1);
    }
}
