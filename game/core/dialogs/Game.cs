namespace Parlour;

/// <summary>Questions and notices for the player, from anywhere in the game. Their texts may hold markup.</summary>
public static class Game
{
    /// <summary>
    /// Asks a question and goes on at once; the answer comes by one of the actions, while the question still stands. A second
    /// question beside an open one is not asked.
    /// </summary>
    public static void ShowAskWindow(string ubbContent, Action? onConfirm, Action? onCancel) => WindowManager.Open(WindowId.ASK, () =>
    {
        var window = (AskWindow)WindowManager.Get(WindowId.ASK)!;
        window.onConfirm.Add(() => onConfirm?.Invoke());
        window.onCancel.Add(() => onCancel?.Invoke());
    }, ubbContent);

    /// <summary>Tells something. The action runs when the player closes the notice, whichever way.</summary>
    public static void ShowConfirmWindow(string ubbContent, Action? confirmCallback) =>
        WindowManager.Open(WindowId.CONFIRM, null, ubbContent, confirmCallback);

    /// <summary>Leads to where coins come from, and says why.</summary>
    public static void ShowLackOfCoins()
    {
        WindowManager.Open(WindowId.PURCHASE);
        MyTipView.ShowTips(GameText.COMMON_14, 2);
    }

    /// <summary>Asks for stars. Being asked counts as having answered, so nobody is asked twice.</summary>
    public static void ShowScoreWindow(bool bDelayShow)
    {
        WindowManager.Open(WindowId.RATE_US, null, bDelayShow);
        App.Store.Set(PrefsDef.IS_SCORED, 1);
        Message.Send(MsgType.IS_SCORED, true);
    }
}
