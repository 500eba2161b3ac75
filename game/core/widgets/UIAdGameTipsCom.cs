namespace Parlour.UI.Common;

/// <summary>
/// The hint button of every puzzle. It decides whether a hint is free or costs coins, asks the game for it, and books it. A
/// game hands in one of two operations: one that shows a hint at once and answers whether it did, or one that shows it first
/// and then calls back.
/// </summary>
public partial class UIAdGameTipsCom
{
    /// Longer than a slow double click takes, and less than the half second after which another hint can be meant.
    const double RestSeconds = 0.45;

    double restsUntil;

    public Func<bool>? calleeInvokeTip { get; set; }
    public Action<Action>? calleeDelayInvoke { get; set; }

    /// <summary>Shows once more what was paid for already, and answers whether there was anything to show.</summary>
    public Func<bool>? calleeShowAgain { get; set; }

    static bool IsFree => CharModel.inst.FreeTipCnt < GlobalData.FREE_TIP_CNT;

    /// <summary>For a moment no press counts: nobody means a double click to pay twice.</summary>
    public void Rest() => restsUntil = App.Time.RealNow + RestSeconds;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        AddedToStage.Add(OnAddedToStage);
        Click.Add(OnTipClick);
        CharModel.inst.AddListener(CharEvent.AD_TO_TIPS_CNT_UPDATE, OnFreeTip);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.AD_TO_TIPS_CNT_UPDATE, OnFreeTip);
        base.OnDispose();
    }

    /// <summary>A hint was won meanwhile.</summary>
    void OnFreeTip(object? _) => UpdateState();

    new void OnAddedToStage()
    {
        AddedToStage.Remove(OnAddedToStage);
        UpdateState();
        if (!NotificationCenter.inst.showTips)
            return;
        NotificationCenter.inst.showTips = false;
        Game.ShowConfirmWindow(GameText.NOTIFICATION_5, GiveGift);
    }

    void UpdateState() => ctrlState.SelectedPage = IsFree ? "free" : "paid";

    /// <summary>The hint that a notification promised: nothing is booked for it.</summary>
    void GiveGift()
    {
        if (calleeDelayInvoke != null)
            calleeDelayInvoke(() => { });
        else
            calleeInvokeTip?.Invoke();
    }

    void OnTipClick()
    {
        // Then the board is looked at, and maybe played by the arrow keys.
        if (App.Stage.Focus == this)
            App.Stage.LoosenFocus();
        if (App.Time.RealNow < restsUntil)
            return;
        var isFree = IsFree;
        if (!isFree && CharModel.inst.gold < GlobalData.GAME_TIPS_COST)
        {
            if (calleeShowAgain?.Invoke() == true)
                Rest();
            else
                Game.ShowLackOfCoins(GlobalData.GAME_TIPS_COST);
            return;
        }

        if (calleeDelayInvoke != null)
        {
            calleeDelayInvoke(() =>
            {
                GamePlayMonitor.UseTipOnce();
                Pay(isFree);
            });
            return;
        }

        // Booked first: the hint may solve the stage, which then counts as solved with help.
        GamePlayMonitor.UseTipOnce();
        if (calleeInvokeTip?.Invoke() == true)
            Pay(isFree);
        else
            GamePlayMonitor.TakeBackTip();
    }

    void Pay(bool isFree)
    {
        if (isFree)
            CharModel.inst.CostFreeTipOnce();
        else
            CharModel.inst.UseGold(GlobalData.GAME_TIPS_COST);
        MissionManager.inst.AddCheckCount(MissionCheckType.USE_TIP, 1, (int)GameSltInfo.name,
            StageModel.GetRecordKey((int)GameSltInfo.mode + 1, GameSltInfo.num));
        if (!IsDisposed)
            UpdateState();
    }
}
