namespace Parlour;

/// <summary>Today's gift: one a calendar day for everybody who has solved a stage.</summary>
public sealed class SevenRewardTool
{
    public static SevenRewardTool inst => App.One<SevenRewardTool>();

    /// <summary>Today's gift has not been taken yet.</summary>
    public bool IsUntaken => !CharModel.inst.HasTakenReward(App.Host.Now.Date)
        && Games.All.Any(game => LobbyModel.inst.FetchPassCount(game) > 0);

    /// <summary>The gift may show itself: it is there, and would cover nothing but the hub.</summary>
    public bool IsGetReward() => WindowManager.Get(WindowId.LOBBY) is { isTopWindow: true } && App.Root.ShowsWindows && IsUntaken;

    public void Offer()
    {
        if (IsGetReward())
            WindowManager.Open(WindowId.LB_SEVENT_REWARD);
    }
}
