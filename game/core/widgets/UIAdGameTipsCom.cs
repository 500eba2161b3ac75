namespace Parlour.UI.Common;

/// <summary>
/// The hint button of every puzzle, and the one place where hints are paid for. It asks the game for a hint; when the game has one it asks
/// back whether it may show it.
/// </summary>
public partial class UIAdGameTipsCom
{
    /// However hurried somebody presses, after so many seconds he means the next hint.
    const double LongestRest = 2;

    double restsUntil, restsNoLonger;

    /// <summary>
    /// Asks the game for a hint. It calls back with whether the hint tells anything new, just before showing it. It may only do so when
    /// the answer is true.
    /// </summary>
    public Action<Func<bool, bool>>? calleeDelayInvoke { get; set; }

    /// <summary>The next hint costs nothing, whatever it tells: neither coins nor one of those that are free for everybody.</summary>
    public bool CostsNothing
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            UpdateState();
        }
    }

    static bool IsFree => CharModel.inst.FreeTipCnt < GlobalData.FREE_TIP_CNT;

    /// <summary>For a moment no press counts: nobody means a double click to pay twice, however slow it is.</summary>
    public void Rest() =>
        (restsUntil, restsNoLonger) = (App.Time.RealNow + Stage.SlowDoubleClick, App.Time.RealNow + LongestRest);

    /// <summary>Whether a new hint can be paid for. Where only coins are missing, the shop opens and says so.</summary>
    public bool CanPay()
    {
        if (IsFree || CharModel.inst.gold >= GlobalData.GAME_TIPS_COST)
            return true;
        Game.ShowLackOfCoins(GlobalData.GAME_TIPS_COST);
        return false;
    }

    /// <summary>A hint that was won or promised. Where there is nothing new to tell now, the next one is free instead.</summary>
    public void GiveGift()
    {
        CharModel.inst.AddFreeTipCnt();
        calleeDelayInvoke?.Invoke(isNew => Give(isNew, isGift: true));
    }

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        IsFinal = true;
        AddedToStage.Add(OnAddedToStage);
        Click.Add(OnTipClick);
        CharModel.inst.AddListener(CharEvent.AD_TO_TIPS_CNT_UPDATE, OnPossessionUpdate);
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, OnPossessionUpdate);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.AD_TO_TIPS_CNT_UPDATE, OnPossessionUpdate);
        CharModel.inst.RemoveListener(CharEvent.GOLDEN_UPDATE, OnPossessionUpdate);
        base.OnDispose();
    }

    /// <summary>A hint or coins were won meanwhile.</summary>
    void OnPossessionUpdate(object? _) => UpdateState();

    /// <summary>Also when the player comes back: what he has may have changed.</summary>
    new void OnAddedToStage()
    {
        UpdateState();
        if (!NotificationCenter.inst.showTips)
            return;
        NotificationCenter.inst.showTips = false;
        Game.ShowConfirmWindow(GameText.NOTIFICATION_5, GiveGift);
    }

    void UpdateState()
    {
        ctrlState.SelectedPage = IsFree || CostsNothing ? "free" : "paid";
        lblCoins.Text = GameText.Possession(CharModel.inst.gold);
    }

    void OnTipClick()
    {
        // Then the board is looked at, and maybe played by the arrow keys.
        if (App.Stage.Focus == this)
            App.Stage.LoosenFocus();
        if (App.Time.RealNow < restsUntil)
            restsUntil = Math.Min(App.Time.RealNow + Stage.SlowDoubleClick, restsNoLonger);
        else
            calleeDelayInvoke?.Invoke(isNew => Give(isNew, isGift: false));
    }

    /// <summary>Books a hint, which may solve the stage: that then counts as solved with help, whatever the hint has cost.</summary>
    bool Give(bool isNew, bool isGift)
    {
        var hasPrice = isNew && !CostsNothing;
        if (hasPrice && !CanPay())
            return false;
        Rest();
        GamePlayMonitor.UseTipOnce();
        if (!hasPrice)
            return true;

        if (IsFree)
            CharModel.inst.CostFreeTipOnce();
        else
        {
            CharModel.inst.UseGold(GlobalData.GAME_TIPS_COST);
            tSpent.Play();
        }
        if (!isGift)
            MissionManager.inst.AddCheckCount(MissionCheckType.USE_TIP, 1, (int)GameSltInfo.name,
                StageModel.GetRecordKey((int)GameSltInfo.mode + 1, GameSltInfo.num));
        UpdateState();
        return true;
    }
}
