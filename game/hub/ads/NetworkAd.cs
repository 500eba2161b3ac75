namespace Parlour;

/// <summary>
/// An ad of some network. A desktop has none, so banners, interstitials and native ads are asked for and never come: games rely
/// on the same answers as if there were a network, and one could be connected here.
/// </summary>
public class NetworkAd
{
    public virtual bool IsLoaded => false;

    public event Action? Loaded, Closed;
    public event Action<string>? FailedToLoad;

    public virtual void Load() => FailedToLoad?.Invoke("There is no ad network.");
    public virtual void Show() { }
    public virtual void Hide() { }

    protected void HasLoaded() => Loaded?.Invoke();
    protected void HasClosed() => Closed?.Invoke();
}

/// <summary>A video that pays when it is watched to its end.</summary>
public abstract class RewardBasedVideo : NetworkAd
{
    public event Action? Rewarded;

    protected void HasRewarded() => Rewarded?.Invoke();
}
