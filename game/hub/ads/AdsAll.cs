namespace Parlour;

/// <summary>
/// The one place where games ask for a break or a reward. It decides by itself whether anything shows, and never fails
/// towards who asks.
/// </summary>
public sealed class AdsAll : SceneObject
{
    public static AdsAll Instance => Overlay.One<AdsAll>();

    public void ShowInterstitial() { }

    public void ShowVideo() => MyTipView.ShowTips("No Video available! Check Wifi", 2);
}
