namespace Parlour.UI.Lobby;

/// <summary>
/// The bar at the lobby's lower edge. It changes between the screens that lie over the lobby; the screen around says with
/// <see cref="ctrlLobbyState"/> which of them it is.
/// </summary>
public partial class UILobbyStateBtnFrame
{
    static readonly WindowId[] Screens = [WindowId.BRAIN, WindowId.MISSION, WindowId.PURCHASE, WindowId.SETTING];

    /// The main tab, which leads back, and one for each screen.
    Button[] _lstLobbyStateBtn = [];

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        IsShared = true;
        _lstLobbyStateBtn = [btnMain, btnBrain, btnMission, btnPurchase, btnSetting];
        foreach (var tab in _lstLobbyStateBtn)
            tab.Click.Add(OnTabClick);
        ShowTabs();
        ctrlLobbyState.Changed.Add(ShowOwnTab);
        ShowOwnTab();
        RefreshPurchaseBtn();
        TimeManager.Add(1, RefreshPurchaseBtn, true, this);
    }

    /// <summary>Several screens, each with a bar, can lie over one another: what happens in one of them holds for all.</summary>
    protected override void Update()
    {
        RefreshMissionBtn();
        RefreshBrainTip();
    }

    protected override void OnDispose()
    {
        TimeManager.Remove(this);
        base.OnDispose();
    }

    /// <summary>A mouse that is thrown down comes to rest below the tabs. There the one above counts.</summary>
    public override Element? Hit(SKPoint point) =>
        base.Hit(point.Y < imgBg.Height ? new(point.X, Math.Min(point.Y, btnMain.Y + btnMain.Height - 1)) : point);

    public void RefreshMissionBtn() => btnMission.imgReward.Visible = MissionManager.inst.HasAnyReward;

    /// <summary>Today's gift, that for beginners or a free turn of the wheel waits in the shop.</summary>
    void RefreshPurchaseBtn() => btnPurchase.imgReward.Visible =
        SevenRewardTool.inst.IsUntaken || RouletteModel.inst.CanTurn || NewGiftPackageTimeDownTool.IsWaiting;

    /// <summary>The dot points to the brain screen until the player has been there once.</summary>
    public void RefreshBrainTip() =>
        btnBrain.imgTip.Visible = BrainModel.inst.totalBrainValue > 0 && !App.Store.Has(PrefsDef.SHOW_BRAIN_TIP);

    /// <summary>A tab whose screen the game lacks isn't there, and the others share its room.</summary>
    void ShowTabs()
    {
        for (var i = 0; i < Screens.Length; i++)
            _lstLobbyStateBtn[i + 1].Visible = WindowManager.IsRegistered(Screens[i]);
        var shown = _lstLobbyStateBtn.Where(tab => tab.Visible).ToArray();
        var step = (btnSetting.X - btnMain.X) / Math.Max(1, shown.Length - 1);
        for (var i = 1; i < shown.Length; i++)
            shown[i].X = btnMain.X + i * step;
    }

    void ShowOwnTab()
    {
        for (var i = 0; i < _lstLobbyStateBtn.Length; i++)
            Select(_lstLobbyStateBtn[i]).SelectedIndex = i == ctrlLobbyState.SelectedIndex ? 1 : 0;
    }

    void OnTabClick(EventContext click)
    {
        if (Select(click.Sender).SelectedIndex == 1)
        {
            // The lists of modes and stages have the main tab lit as well, and whoever presses it there wants to go home.
            if (click.Sender == btnMain && WindowManager.Get(WindowId.LOBBY) is not { isTopWindow: true })
                LobbyUtils.BackToLobby();
            return;
        }
        foreach (var screen in Screens)
            WindowManager.Close(screen);
        if (click.Sender == btnMain)
            return;
        if (click.Sender == btnBrain)
            App.Store.Set(PrefsDef.SHOW_BRAIN_TIP, 0);
        WindowManager.Open(Screens[Array.IndexOf(_lstLobbyStateBtn, click.Sender) - 1]);
    }

    static Controller Select(Element tab) => ((Component)tab).GetController("ctrlSelect")!;
}
