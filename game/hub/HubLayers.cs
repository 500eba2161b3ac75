namespace Parlour;

/// <summary>Where the hub's own parts come from, and their order over all windows.</summary>
static class HubLayers
{
    public const int Ads = 3000, AdOffer = 3050, Rating = 3100, Toast = 4000;

    /// <summary>Makes a part of the package "Hub", which stays loaded when the puzzle side starts anew.</summary>
    public static T Make<T>(Func<T> create) where T : Component
    {
        UITool.LoadUIPackage("Hub", () => { }, isChangeSceneAutoDispose: false);
        return create();
    }
}

/// <summary>
/// A window over all others, which outlives changes of scene and also shows over board games. While it stands, Escape is its
/// own.
/// </summary>
sealed class Overlay<T> : Window where T : Component
{
    readonly Action onBack;

    /// <param name="create">Makes its content.</param>
    /// <param name="layer">Its place among the overlays.</param>
    /// <param name="onBack">What Escape does.</param>
    public Overlay(Func<T> create, int layer, Action onBack)
    {
        this.onBack = onBack;
        Pane = HubLayers.Make(create);
        (ContentPane, SortingOrder, Modal) = (Pane, layer, true);
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick);
        Show();
    }

    public T Pane { get; }

    protected override void OnInit()
    {
        if (Height < Root.DesignHeight)
            Center();
        else
            FitRoot();
    }

    protected override void OnDispose()
    {
        Message.RemoveListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick);
        base.OnDispose();
    }

    /// <summary>Goes in the next frame: what lies behind would take the same key for itself if it were on top already.</summary>
    void OnBackMenuClick(object? param)
    {
        if (IsTop)
            App.Timers.CallLater(onBack);
    }
}
