using Parlour.UI.Hub;

namespace Parlour;

/// <summary>
/// The hub: the menu over the lobby from which every game starts, and the buttons over those windows whose own content takes
/// no touches.
/// </summary>
public sealed partial class MyMainAll : SingletonDonDestroy<MyMainAll>
{
    readonly Dictionary<WindowId, Component> panels = [];

    /// <summary>A hub that comes with a scene takes over from one that was made because somebody asked too early.</summary>
    protected override void Created()
    {
        if (Registered is { } early && early != this)
            early.Destroy();
        base.Created();
        CharModel.inst.AddListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        if (WindowManager.Opened(WindowId.LOBBY))
            ShowMyMenu(true);
    }

    protected override void Destroyed()
    {
        CharModel.inst.RemoveListener(CharEvent.GOLDEN_UPDATE, OnGoldenUpdate);
        foreach (var panel in panels.Values)
            panel.Dispose();
        panels.Clear();
    }

    public void ShowMyMenu(bool _isShow)
    {
        ShowPanel(WindowId.LOBBY, _isShow, UIHubMenu.CreateInstance);
        UpdateCoint(CharModel.inst.gold);
    }

    /// <summary>Shows a number of coins, also those in between while a counter runs.</summary>
    public void UpdateCoint(int coin)
    {
        if (panels.GetValueOrDefault(WindowId.LOBBY) is UIHubMenu menu)
            menu._GOLD.Text = Amount.Text(coin);
    }

    public void ShowContinue(bool _isShow) => ShowPanel(WindowId.LB_CONTINUE_GAME, _isShow, UIContinuePanel.CreateInstance);
    public void ShowFinish(bool _isShow) => ShowPanel(WindowId.FINISH, _isShow, UIFinishPanel.CreateInstance);
    public void ShowAllPass(bool _isShow) => ShowPanel(WindowId.LB_GAME_MODE_ALL_PASS, _isShow, UIAllPassPanel.CreateInstance);

    public void ShowShopIAP(bool _isShow)
    {
        ShowPanel(WindowId.PURCHASE, _isShow, UIShopPanel.CreateInstance);
        Sound.Instance.PlaySoundFX(Sound.Click);
    }

    public void CloseShopIAPBtn() => PurchaseWindow._instance?.MyCloseShopIAP();

    public void BtnFinishVideoShopIAP() => AdsAll.Instance.ShowVideo();

    public static void BtnFinishNext()
    {
        FinishWindow._instance?.FinishNext();
        AdsAll.Instance.ShowInterstitial();
    }

    /// <summary>The next stage stands already while the film runs over it.</summary>
    public static void BtnFinishVideo()
    {
        AdsAll.Instance.ShowVideo();
        FinishWindow._instance?.FinishNext();
    }

    public static void bntOK_ContinueGame() => ContinueGameWindow._instance?.MyUIBntOnOKClick();
    public static void bntNO_ContinueGame() => ContinueGameWindow._instance?.MyUIBntClose();
    public static void CloseAllPassBtn() => GameModeAllPassWindow._instance?.Close();

    public void PLAY_MYADS() => MyAds.GetInstance().ClickMyads();

    public static void OpenpurchaseIAP() => WindowManager.Open(WindowId.PURCHASE);

    /// <summary>A counter on the stage tells the hub each number that it runs through; without one the hub has to look itself.</summary>
    void OnGoldenUpdate(object? param)
    {
        if (!HasCounter(App.Root))
            UpdateCoint(CharModel.inst.gold);
    }

    static bool HasCounter(Component around) =>
        around.Children.OfType<Component>().Any(child => child is UI.Common.UICoinCom || HasCounter(child));

    /// <summary>Each panel stands on its window and ends with it.</summary>
    void ShowPanel(WindowId id, bool isShown, Func<Component> create)
    {
        if (panels.Remove(id, out var old))
            old.Dispose();
        if (isShown && WindowManager.Get(id) is { } window)
            panels[id] = App.Root.Attach(HubLayers.Make(create), window);
    }
}
