namespace Parlour;

/// <summary>What many rooms share of the hub, without needing its menu.</summary>
public static class MainAll
{
    public static void Rating2() => AppTool.OpenScorePage();

    /// <summary>Enters a puzzle as the hub's button does, but without a sound and a line in the log.</summary>
    public static void Play(GameName game)
    {
        MyMainAll.curBrief.name = game;
        MyMainAll.Enter();
    }

    /// <summary>Says what the game keeps, and that it sends nothing.</summary>
    public static void ViewPolicy() => PrivacyPanel.Show(isQuestion: true);

    /// <summary>The way home for a board game's own back button.</summary>
    public static void BackMM() => Core.Inst.Start(BackMMDelay());

    static IEnumerable<Wait> BackMMDelay()
    {
        yield return Wait.EndOfFrame;
        MyMainAll.Instance.BackToMenuFromMyGame();
    }
}
