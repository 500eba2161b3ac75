namespace Parlour;

public enum FitScreen
{
    /// <summary>The window keeps its content's size and place.</summary>
    None,
    Center,
    FullScreen,
}

/// <summary>
/// A window of the puzzle side. It lives from one opening to the matching close. A subclass sets <see cref="Window.Modal"/>
/// and <see cref="fitType"/> in its constructor, fills its pane in <see cref="OnInit"/> after calling the base. What it
/// hears on the message bus and its timers end with it; what it hears from a model it takes back itself.
/// </summary>
public class WindowExtend : Window
{
    sealed class ModalClosers
    {
        public readonly List<WindowId> Ids = [];
    }

    static List<WindowId> _lstCloseInModalWindowId => App.One<ModalClosers>().Ids;

    bool _isCloseHandle;

    public WindowId windowId { get; internal set; }
    public FitScreen fitType { get; protected set; } = FitScreen.Center;

    /// <summary>How dark the modal layer is; -1 takes the palette's scrim.</summary>
    public float modalAlpha { get; protected set; } = -1;

    /// <summary>A click beside the window does what its close button does.</summary>
    public bool closeInModal { get; protected set; }

    public bool isTopWindow => IsTop;

    internal Func<Component>? skin, panel;

    /// <summary>The way in which a window closes itself.</summary>
    public virtual void Close()
    {
        _isCloseHandle = true;
        Hide();
    }

    protected virtual void OnCloseBtnClick() => Close();

    /// <summary>
    /// The window is about to be closed. Who answers true keeps it, for <see cref="WindowManager.BringBack"/>; otherwise this is its end.
    /// </summary>
    protected internal virtual bool StaysAway() => false;

    /// <summary>From now on Escape does what the close button does, while the window is on top.</summary>
    protected void CloseOnBack() => Message.AddListener(MsgType.BACK_MENU_CLICK, OnBack, this);

    /// <summary>The buttons over the window take nothing for so many seconds: not a press that was meant for the screen before.</summary>
    protected void RestPanels(float seconds)
    {
        foreach (var panel in App.Root.PanelsOf(this).ToArray())
        {
            panel.Touchable = false;
            TimeManager.Add(seconds, () => panel.Touchable = true, false, this);
        }
    }

    void OnBack(object? param)
    {
        if (isTopWindow)
            OnCloseBtnClick();
    }

    protected override void OnInit()
    {
        ContentPane = skin?.Invoke();
        if (Modal)
        {
            App.Root.ModalGround.Color = modalAlpha < 0 ? "@scrim" : ((Color)SKColors.Black).Fade(modalAlpha);
            if (closeInModal)
            {
                _lstCloseInModalWindowId.Add(windowId);
                App.Root.ModalLayer.Click.Add(OnModalLayerClick);
            }
        }

        if (fitType == FitScreen.Center)
            Center();
        else if (fitType == FitScreen.FullScreen)
            FitRoot();

        Frame?.GetChild("btnClose")?.Click.Add(OnCloseBtnClick);
        if (panel != null)
            App.Root.Attach(panel(), this);
        // No screen of a desktop has a notch, so the strip that keeps clear of one has no height.
        if (fitType == FitScreen.FullScreen && Frame?.GetChild("imgBangs") is { } strip)
            strip.Height = 0;
    }

    protected override void OnHide()
    {
        base.OnHide();
        if (_isCloseHandle)
            WindowManager.Close(windowId);
    }

    protected override void OnDispose()
    {
        Message.RemoveOwner(this);
        TimeManager.Remove(this);
        if (closeInModal)
        {
            _lstCloseInModalWindowId.Remove(windowId);
            App.Root.ModalLayer.Click.Remove(OnModalLayerClick);
        }
        base.OnDispose();
    }

    /// <summary>Only the window that came last answers to the click.</summary>
    void OnModalLayerClick()
    {
        if (_lstCloseInModalWindowId.Count > 0 && _lstCloseInModalWindowId[^1] == windowId)
            OnCloseBtnClick();
    }
}
