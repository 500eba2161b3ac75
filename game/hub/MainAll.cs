namespace Parlour;

/// <summary>What many rooms share of the hub, without needing its menu.</summary>
public static class MainAll
{
    /// <summary>There is no store to send the player to, so a rating is answered with thanks where it is given.</summary>
    public static void Rating2()
    {
        Analytics.LogEvent("Rate", "rate", "GoStore");
        MyTipView.ShowTips("Thank you!", 1);
    }

    /// <summary>Enters a puzzle as the hub's button does, but without a sound and a line in the log.</summary>
    public static void Play(GameName game)
    {
        MyMainAll.curBrief.name = game;
        MyMainAll.Enter();
    }

    /// <summary>Says what the game keeps, and that it sends nothing.</summary>
    public static void ViewPolicy() => new PrivacyPanel().Show();

    /// <summary>The way home for a board game's own back button.</summary>
    public static void BackMM() => Core.Inst.Start(BackMMDelay());

    static IEnumerable<Wait> BackMMDelay()
    {
        yield return Wait.EndOfFrame;
        MyMainAll.Instance.BackToMenuFromMyGame();
    }
}
