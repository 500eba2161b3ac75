namespace Parlour;

/// <summary>Questions and notices for the player, from anywhere in the game. Their texts may hold markup.</summary>
public static class Game
{
    /// <summary>
    /// Asks a question and goes on at once; the answer comes by one of the actions, while the question still stands. A second
    /// question beside an open one is not asked.
    /// </summary>
    /// <param name="ubbContent">The question.</param>
    /// <param name="onConfirm">What "Yes" does.</param>
    /// <param name="onCancel">What "No" does.</param>
    /// <param name="costs">"Yes" takes coins or work from the player, so the keys come to "No" first.</param>
    /// <param name="onClose">What the cross and Escape do, where they aren't "No".</param>
    public static void ShowAskWindow(string ubbContent, Action? onConfirm, Action? onCancel, bool costs = false, Action? onClose = null) =>
        WindowManager.Open(WindowId.ASK, () =>
        {
            var window = (AskWindow)WindowManager.Get(WindowId.ASK)!;
            window.onConfirm.Add(() => onConfirm?.Invoke());
            window.onCancel.Add(() => onCancel?.Invoke());
            if (onClose != null)
                window.onClose.Add(onClose);
        }, ubbContent, costs);

    /// <summary>Tells something. The action runs when the player closes the notice, whichever way.</summary>
    /// <param name="ubbContent">What there is to tell.</param>
    /// <param name="confirmCallback">The action.</param>
    /// <param name="hasLamp">It is about a hint, and shows its lamp.</param>
    public static void ShowConfirmWindow(string ubbContent, Action? confirmCallback, bool hasLamp = false) =>
        WindowManager.Open(WindowId.CONFIRM, null, ubbContent, confirmCallback, hasLamp);

    /// <summary>Leads to where coins come from, and says how many are missing.</summary>
    /// <param name="price">What it costs.</param>
    /// <param name="freeWay">How it can be had without coins.</param>
    public static void ShowLackOfCoins(int price, string freeWay = "")
    {
        WindowManager.Open(WindowId.PURCHASE);
        var lack = string.Format(GameText._("Not enough coins: {0} more needed"), Amount.Text(price - CharModel.inst.gold));
        MyTipView.ShowTips($"{lack}\n{freeWay}".TrimEnd(), freeWay.Length > 0 ? 5 : 3);
    }

    /// <summary>Asks for stars. Being asked counts as having answered, so nobody is asked twice.</summary>
    public static void ShowScoreWindow(bool bDelayShow)
    {
        WindowManager.Open(WindowId.RATE_US, null, bDelayShow);
        App.Store.Set(PrefsDef.IS_SCORED, 1);
        Message.Send(MsgType.IS_SCORED, true);
    }
}
