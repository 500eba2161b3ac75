namespace Parlour.Engine;

/// <summary>
/// A component that is shown on the root. It takes the size of its content. Position, touches and events are final
/// inside each call; only the drawing takes its time.
/// </summary>
public class Window : Component
{
    Component? contentPane;
    bool isInitialised;

    public Window() => Opaque = false;

    /// <summary>The window's direct child that holds everything else.</summary>
    public Component? ContentPane
    {
        get => contentPane;
        set
        {
            if (contentPane == value)
                return;
            contentPane?.SizeChanged.Remove(FollowPane);
            contentPane?.RemoveFromParent();
            contentPane = value;
            if (value == null)
                return;
            FollowPane();
            value.SizeChanged.Add(FollowPane);
            value.MoveTo(0, 0);
            AddChild(value);
            Frame = value.GetChild("frame") as Component;
        }
    }

    /// <summary>The pane's child "frame", with the title and the close button.</summary>
    public Component? Frame { get; private set; }

    /// <summary>A modal window has the root's modal layer below it, which swallows all other touches.</summary>
    public bool Modal { get; set; }
    public bool BringToFrontOnClick { get; set; }
    public bool IsShowing => Parent == App.Root;
    public bool IsTop => App.Root.TopWindow == this;

    /// <summary>How the window comes and goes on screen.</summary>
    public WindowMotion Motions { get; set; } = WindowMotion.Dialog;

    public void Show() => App.Root.ShowWindow(this);

    public void Hide()
    {
        if (IsShowing)
            DoHideAnimation();
    }

    public void HideImmediately() => App.Root.HideWindowImmediately(this, false);

    /// <summary>Fills the root and follows its size.</summary>
    public void FitRoot()
    {
        MoveTo(0, 0);
        Resize(App.Root.Width, App.Root.Height);
        Follow(App.Root, Side.Width, Side.Width);
        Follow(App.Root, Side.Height, Side.Height);
        Motions = WindowMotion.Screen;
    }

    internal void Shown()
    {
        if (!isInitialised)
        {
            isInitialised = true;
            OnInit();
            // A window that finds nothing to show may close itself there.
            if (!IsShowing)
                return;
        }
        App.Root.Arrive(this);
        DoShowAnimation();
    }

    /// <summary>Runs once, at the first show.</summary>
    protected virtual void OnInit() { }
    protected virtual void DoShowAnimation() => OnShown();
    protected virtual void DoHideAnimation() => HideImmediately();
    protected virtual void OnShown() { }
    protected internal virtual void OnHide() { }

    void FollowPane() => Resize(contentPane!.Width, contentPane.Height);

    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        contentPane?.Resize(Width, Height);
    }

    protected override void OnDispose()
    {
        if (IsShowing)
            HideImmediately();
        App.Root.EndPanels(this);
        base.OnDispose();
    }
}

/// <summary>How a window is drawn while it comes and goes.</summary>
public enum WindowMotion
{
    /// <summary>At once.</summary>
    None,
    /// <summary>Rises a little and fades in.</summary>
    Screen,
    /// <summary>Drops in from above and overshoots by a hair.</summary>
    Dialog,
}
