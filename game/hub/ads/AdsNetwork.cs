/*
 * Loads banners, interstitials, native ads and reward videos, and passes a video's outcome on to
 * AdsAll, which paces interstitials and pays coins. Started sends the first requests; later AdsAll
 * polls the Check properties and asks again when nothing is loaded. Source makes the ads, so
 * replacing it changes what Make returns for requests from then on. ShowVideo opens a round in
 * which the reward event pays, and the close event loads the next video and reports a round
 * without reward.
 */
namespace Parlour;

/// <summary>Asks the network for ads and holds the one of each kind that came last.</summary>
public sealed class AdsNetwork : SceneObject
{
    NetworkAd? bannerView, interstitial;
    RewardBasedVideo? rewardBasedVideo;
    /// <summary>
    /// True from a showing's first reward until the next ShowVideo, so it outlasts the close.
    /// </summary>
    bool _isReceiveReward;

    public static AdsNetwork Instance => Kept.One<AdsNetwork>();

    /// <summary>Makes the ad of a unit.</summary>
    public Func<string, NetworkAd> Source { get; set; } = unit => unit switch
    {
        DataGame.AdReWardD => new PreviewVideo(),
        DataGame.AdNative => new NativeAd(),
        _ => new NetworkAd(),
    };

    protected override void Started()
    {
        RequestBanner();
        Start(ShowBannerLater());
        RequestVideo();
        RequestInterstitialLogo();
    }

    public void RequestBanner()
    {
        bannerView?.Hide();
        bannerView = Make(DataGame.AdBannerAndorid);
        // A loaded banner takes the place of the one MyAds shows.
        bannerView.Loaded += MyAds.GetInstance().HideBanner;
        bannerView.Load();
    }

    public void ShowBaner() => bannerView?.Show();
    public void HideBaner() => bannerView?.Hide();

    public void DestroyBanner()
    {
        HideBaner();
        bannerView = null;
    }

    public void RequestInterstitialLogo() => RequestInterstitial(DataGame.AdInerstitialAndoridLogo);
    public void RequestInterstitial_1() => RequestInterstitial(DataGame.AdInerstitialAndorid_1);
    public void RequestInterstitial_2() => RequestInterstitial(DataGame.AdInerstitialAndorid_2);
    public void RequestInterstitial_3() => RequestInterstitial(DataGame.AdInerstitialAndorid_3);

    public bool CheckInsterstitialAvailable => interstitial is { IsLoaded: true };

    public void ShowInterstitial()
    {
        if (!CheckInsterstitialAvailable)
            return;
        // AdsAll's rotation starts over, so its next request is for unit 3 again.
        AdsAll.Instance._indexrequest = 0;
        interstitial!.Show();
    }

    /// <summary>Forgets the interstitial that came, and one that is on its way. The next request brings another.</summary>
    public void DestroyInterstitial()
    {
        const float onItsWay = 5;
        interstitial = null;
        AdsAll.Instance.PutOffRequest();
        // Clears the field a second time for a request made meanwhile. AdsAll's own next one is 20
        // seconds off after PutOffRequest, so 5 seconds don't reach it.
        TimeManager.Add(onItsWay, () => interstitial = null, false, this);
    }

    public void RequestVideo()
    {
        if (rewardBasedVideo == null)
        {
            // One video object serves the whole run, so its handlers are attached only once.
            // Source must return a RewardBasedVideo for this unit, or the cast throws.
            rewardBasedVideo = (RewardBasedVideo)Make(DataGame.AdReWardD);
            rewardBasedVideo.Rewarded += HandleRewardBasedVideoRewarded;
            rewardBasedVideo.Closed += HandleRewardBasedVideoClosed;
        }
        rewardBasedVideo.Load();
    }

    public bool CheckVideoAvailable => rewardBasedVideo is { IsLoaded: true };

    public void ShowVideo()
    {
        if (!CheckVideoAvailable)
            return;
        _isReceiveReward = false;
        rewardBasedVideo!.Show();
    }

    /// <summary>A video pays once, however often the network says so.</summary>
    void HandleRewardBasedVideoRewarded()
    {
        if (_isReceiveReward)
            return;
        _isReceiveReward = true;
        AdsAll.Instance.ReWardVideo();
    }

    void HandleRewardBasedVideoClosed()
    {
        RequestVideo();
        // Relies on the reward event coming before the close; the other way round the player would
        // be told of no reward and then paid.
        if (!_isReceiveReward)
            AdsAll.Instance.ReWardVideoFail();
    }

    /// <summary>Asks for an ad that a view lays out itself, and hands it over if it comes.</summary>
    public void RequestNative(Action<NativeAd> received)
    {
        var ad = (NativeAd)Make(DataGame.AdNative);
        // Subscribed before Load, so an ad that is there at once isn't missed. After a failure the
        // callback never runs.
        ad.Loaded += () => received(ad);
        ad.Load();
    }

    void RequestInterstitial(string unit)
    {
        // Replaces the held ad before the new one has loaded, even if the old one was ready.
        interstitial = Make(unit);
        interstitial.Load();
    }

    NetworkAd Make(string unit)
    {
        var ad = Source(unit);
        ad.FailedToLoad += reason => Log.Info($"No {unit}: {reason}");
        return ad;
    }

    IEnumerable<Wait> ShowBannerLater()
    {
        yield return Wait.EndOfFrame;
        ShowBaner();
    }
}
