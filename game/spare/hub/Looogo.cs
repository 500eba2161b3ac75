/*
 * Runs a six-second bar and then hands over to the preload scene, with ads around the change.
 * Created builds the panel, hides the house ads and shows the policy on a first launch; Frame does
 * the rest once the bar is full.
 */
using Parlour.UI.Hub;

namespace Parlour;

/// <summary>A launch screen with a filling bar. Now and then it lets the rating prompt come again.</summary>
public sealed class Looogo : SceneObject
{
    const float _maxTimeLoading = 6;
    /// <summary>
    /// Compared with the stored count plus 1: a stored 5 makes 6, which is listed, so _isRate goes
    /// back to 0.
    /// </summary>
    static readonly int[] RatingStarts = [2, 6, 12, 18];

    UILaunchPanel panel = null!;
    float _currentLoading;

    protected override void Created()
    {
        panel = App.Root.AddChild(Layers.Make("Hub", UILaunchPanel.CreateInstance));
        MyAds.GetInstance().HideAll();
        if (AdsAll.Instance.FirstimeToPlayGame)
            MainAll.ViewPolicy();
    }

    protected override void Frame()
    {
        _currentLoading += App.Time.Delta;
        panel._scroll.Value = _currentLoading / _maxTimeLoading * 100;
        if (_currentLoading < _maxTimeLoading)
            return;
        _currentLoading = 0;
        var (ads, house) = (AdsAll.Instance, MyAds.GetInstance());
        house.ShowFirstAds();

        if (!ads.FirstimeToPlayGame)
        {
            // This start is counted by the scene that follows.
            if (RatingStarts.Contains(InitPreload.CoutToPlayGame + 1))
                MyRate.GetInstance()._isRate = 0;
            ads.ShowInterstitialNow();
        }

        App.Scenes.Load(SceneDef.PRELOAD);
        ads.RequestVideo();
        house.ShowDelay(MyAds._SHOW_MIDLE_MAIN);
        // Cleared last, because the branch above still has to see a first launch and skip its
        // interstitial.
        ads.FirstimeToPlayGame = false;
    }

    protected override void Destroyed() => panel.Dispose();
}
