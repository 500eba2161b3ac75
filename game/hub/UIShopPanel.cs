namespace Parlour.UI.Hub;

/// <summary>The shop takes nothing: coins are earned by watching, and the themes are free.</summary>
public partial class UIShopPanel
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        // Whoever was told here how many coins are missing would find that over the button for them.
        foreach (var way in new Button[] { btnVideo, btnGift, btnWheel, btnNewGiftPackage })
            way.Click.Add(MyTipView.EndTips);
        btnClose.Click.Add(MyMainAll.Instance.CloseShopIAPBtn);
        btnVideo.Click.Add(MyMainAll.Instance.BtnFinishVideoShopIAP);
        btnGift.Click.Add(() => WindowManager.Open(WindowId.LB_SEVENT_REWARD));
        btnWheel.Click.Add(() => WindowManager.Open(WindowId.ROULETTE2));
        frmGameTheme.Init();
        btnNewGiftPackage.Click.Add(() => PurchaseWindow._instance?.OnNewGiftPackageClick());
        ctrlNewGift.SelectedPage = "shown";
        btnNewGiftPackage.InitTimeDowns(() => ctrlNewGift.SelectedPage = "hidden");
        Sound.Instance.PlaySoundFX(Sound.Click);
    }

    protected override void OnDispose()
    {
        Sound.Instance.PlaySoundFX(Sound.Click);
        base.OnDispose();
    }

    /// <summary>What can be had changes with what the player does here, and at midnight.</summary>
    protected override void Update()
    {
        var (day, isUntaken) = (SevenRewardWindow.Day, SevenRewardTool.inst.IsUntaken);
        btnGift.Enabled = isUntaken;
        lblGift.Text = isUntaken ? $"{GlobalData.DAY_REWARD[day]} coins · day {day + 1} of 7"
            : CharModel.inst.HasTakenReward(App.Host.Now.Date) ? "The next one comes tomorrow" : "Solve any stage to open it";

        btnWheel.Enabled = RouletteModel.inst.CanTurn;
        lblWheel.Text = btnWheel.Enabled ? "Up to 100 coins" : "Again tomorrow";
        lblLeft.Text = DailyDataModel.inst.dailyVideoCount switch
        {
            0 => "Again tomorrow",
            _ when !AdsNetwork.Instance.CheckVideoAvailable => "Ready in a minute",
            1 => "100 coins, once more",
            var left => $"100 coins, {left} times",
        };
        // What comes again tomorrow isn't worth waiting for.
        (btnGift.IsSpent, btnWheel.IsSpent) = (!btnGift.Enabled, !btnWheel.Enabled);
    }
}

/// <summary>Can be pressed while there is something to watch, and it pays today.</summary>
public partial class UIBtnVideo
{
    public static bool IsReady => AdsNetwork.Instance.CheckVideoAvailable && DailyDataModel.inst.dailyVideoCount > 0;

    protected override void Update() => Enabled = IsReady;
}
