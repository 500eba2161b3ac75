namespace Parlour;

/// <summary>The order of what lies over all windows, whatever scene there is.</summary>
public static class Layers
{
    public const int Dialog = 2500, Ads = 3000, AdOffer = 3050, Rating = 3100, Toast = 4000, Privacy = 5000;

    /// <summary>While a board game has the stage, windows are hidden: a question asked there must lie over it to be seen at once.</summary>
    public static int OfDialog => App.Root.ShowsWindows ? 0 : Dialog;

    /// <summary>Makes a part whose package stays loaded when the puzzle side starts anew.</summary>
    public static T Make<T>(string package, Func<T> create) where T : Component
    {
        UITool.LoadUIPackage(package, () => { }, isChangeSceneAutoDispose: false);
        return create();
    }
}

/// <summary>
/// A window over all others, which outlives changes of scene and also shows over board games. While it stands, Escape is its
/// own.
/// </summary>
public sealed class Overlay<T> : Window where T : Component
{
    readonly Action onBack;

    /// <param name="package">The package of its content, which stays loaded.</param>
    /// <param name="create">Makes its content.</param>
    /// <param name="layer">Its place among the <see cref="Layers"/>.</param>
    /// <param name="onBack">What Escape does; it closes the overlay by default.</param>
    public Overlay(string package, Func<T> create, int layer, Action? onBack = null)
    {
        this.onBack = onBack ?? Dispose;
        Pane = Layers.Make(package, create);
        (ContentPane, SortingOrder, Modal) = (Pane, layer, true);
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBackMenuClick, this);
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
        Message.RemoveOwner(this);
        base.OnDispose();
    }

    /// <summary>Goes in the next frame: what lies behind would take the same key for itself if it were on top already.</summary>
    void OnBackMenuClick(object? param)
    {
        if (IsTop)
            App.Timers.CallLater(onBack);
    }
}
