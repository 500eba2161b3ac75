namespace Parlour.UI.Common;

/// <summary>
/// The player's purse. Coins that are won fly to the one in sight, and it counts them as they land; coins that are spent are gone at
/// once.
/// </summary>
public partial class UICoinCom
{
    int _curGold;
    Tween? _tweenGold;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        IsShared = true;
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        btnAddCoin.Click.Add(OnAddClick);
        btnAddCoin.Visible = WindowManager.IsRegistered(WindowId.PURCHASE);
        UpdateCoin(CharModel.inst.gold, false);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        base.OnDispose();
    }

    public void UpdateCoin(int gold, bool useAni)
    {
        _tweenGold?.Kill();
        if (useAni)
            _tweenGold = Tween.To(() => _curGold, Show, gold, CoinEffectWindow.LastLands - CoinEffectWindow.FirstLands)
                .After(CoinEffectWindow.FirstLands).By(Eases.Linear).Unscaled().For(this);
        else
            Show(gold);
    }

    /// <summary>Shows another amount than the player's own.</summary>
    public void InitFromData(int gold) => UpdateCoin(gold, true);

    void Show(int gold)
    {
        _curGold = gold;
        lblCoin.Text = lblCoin2.Text = Amount.Text(gold);
    }

    void OnGoldenUpdate(object? _)
    {
        // Coins still on their way land at once, so that each gain has its own flight and its own count.
        _tweenGold?.Kill(toEnd: true);
        var hasGained = _curGold < CharModel.inst.gold;
        UpdateCoin(CharModel.inst.gold, hasGained);
        if (!hasGained || InSight(App.Root) != this)
            return;
        WindowManager.Close(WindowId.COIN_MOVE);
        WindowManager.Open(WindowId.COIN_MOVE, null, imgCoin);
    }

    /// <summary>The purse that lies in front of all others.</summary>
    static UICoinCom? InSight(Component around) => around.Children.OfType<Component>().Reverse().Where(child => child.IsShown)
        .Select(child => child as UICoinCom ?? InSight(child)).FirstOrDefault(purse => purse != null);

    static void OnAddClick() => WindowManager.Open(WindowId.PURCHASE);
}
