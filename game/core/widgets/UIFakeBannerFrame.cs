namespace Parlour.UI.Common;

/// <summary>
/// The strip along the stage's lower edge, over all windows, where a banner would stand. It comes with the lobby, once the
/// splash has gone. Parlour has no banners, so its layout draws nothing and lets every touch through.
/// </summary>
public partial class UIFakeBannerFrame
{
    const int OverWindows = 2000;

    public static UIFakeBannerFrame Place()
    {
        var strip = App.Root.AddChild(CreateInstance());
        strip.SortingOrder = OverWindows;
        strip.MoveTo(0, App.Root.Height - strip.Height);
        strip.Visible = !WindowManager.Opened(WindowId.PRELOAD);
        Message.AddListener(MsgType.PRELOAD_FINISH, strip.OnPreloadFinish);
        return strip;
    }

    protected override void OnDispose()
    {
        Message.RemoveListener(MsgType.PRELOAD_FINISH, OnPreloadFinish);
        base.OnDispose();
    }

    void OnPreloadFinish(object? _) => Visible = true;
}
