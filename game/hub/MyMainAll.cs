namespace Parlour;

/// <summary>The hub: it starts every game and leads home again, and it answers the buttons that stand over other rooms' windows.</summary>
public sealed partial class MyMainAll : SingletonDonDestroy<MyMainAll>
{
    /// <summary>A hub that comes with a scene takes over from one that was made because somebody asked too early.</summary>
    protected override void Created()
    {
        if (Registered is { } early && early != this)
            early.Destroy();
        base.Created();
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
}
