namespace Parlour.UI.Common;

/// <summary>
/// The player's purse. Coins that are won wait until they have flown here and then count up; coins that are spent are gone at
/// once. The hub's own numbers follow every step.
/// </summary>
public partial class UICoinCom
{
    const float FlightSeconds = 1, CountSeconds = 0.5f;

    int _curGold;
    Tween? _tweenGold;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        btnAddCoin.Click.Add(OnAddClick);
        UpdateCoin(CharModel.inst.gold, false);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        base.OnDispose();
        // It may have gone in the middle of counting.
        CharModel.inst.ShowGold(CharModel.inst.gold);
    }

    public void UpdateCoin(int gold, bool useAni)
    {
        _tweenGold?.Kill();
        if (useAni)
            _tweenGold = Tween.To(() => _curGold, Show, gold, CountSeconds).After(FlightSeconds).Unscaled().For(this);
        else
            Show(gold);
    }

    /// <summary>Shows another amount than the player's own.</summary>
    public void InitFromData(int gold) => UpdateCoin(gold, true);

    void Show(int gold)
    {
        _curGold = gold;
        lblCoin.Text = lblCoin2.Text = Amount.Text(gold);
        CharModel.inst.ShowGold(gold);
    }

    void OnGoldenUpdate(object? _) => UpdateCoin(CharModel.inst.gold, _curGold < CharModel.inst.gold);

    static void OnAddClick() => WindowManager.Open(WindowId.PURCHASE);
}
