namespace Parlour;

/// <summary>The shop. What the player sees and presses is the hub's panel above it.</summary>
public sealed class PurchaseWindow : WindowExtend
{
    public PurchaseWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    /// <summary>The window that is open now.</summary>
    public static PurchaseWindow? _instance => WindowManager.Get(WindowId.PURCHASE) as PurchaseWindow;

    public void MyCloseShopIAP() => Close();

    public void OnNewGiftPackageClick() => NewGiftPackageTimeDownTool.Open();

    protected override void OnInit()
    {
        base.OnInit();
        if (!App.Store.Has(PrefsDef.FIRST_OPEN_SHOP))
            App.Store.Set(PrefsDef.FIRST_OPEN_SHOP, 1);
        // The panel covers all of it.
        ContentPane!.Visible = false;
        CloseOnBack();
    }
}
