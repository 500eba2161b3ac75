namespace Parlour;

/// <summary>
/// The one place where games ask for a break or a reward. It paces both by itself and never fails towards who asks: there is
/// one for the whole run, whatever scene shows.
/// </summary>
public sealed class AdsAll : SceneObject
{
    const string keyRemoveAds = "RemoveAds1", __FIRSTTIMETOPLAY = "FIRSTTIMETOPLAYZZZ",
        firstInterstitial_keySave = "AdsManager_FirstInterstitial8";
    const float _maxTimeRequestIntern = 20, _MaxTimeRequestVideo = 5;
    const int VideoCoins = 100;

    /// From this pass of the gate on, the rating prompt may take an ad's place.
    const int PassesBeforeRating = 4;

    DateTimeOffset lastInterstitialTime;
    int interstitialOpportunityCount, _countToShowMyAds;
    float _timeRequestIntern, _timeRequestVideo = 100;

    public static AdsAll Instance => Kept.One<AdsAll>();

    /// <summary>The least seconds between two interstitials, before and after the very first. The house ads' list sets both.</summary>
    public float firstDelayBetweenInterstitial { get; set; } = 60;
    public float delayBetweenInterstitial { get; set; } = 35;

    /// <summary>How often games must ask between two interstitials.</summary>
    public int interstitialFrequency { get; set; } = 4;

    /// <summary>No interstitials for the rest of this run.</summary>
    public bool _removeFullScreenIn1Section { get; set; }

    /// <summary>Where the request rotation stands; a shown interstitial sets it back.</summary>
    public int _indexrequest { get; set; }

    public bool _RemoveAds { get => App.Store.Int(keyRemoveAds) == 1; set => App.Store.Set(keyRemoveAds, value ? 1 : 0); }

    /// <summary>The launch screen has not been passed yet.</summary>
    public bool FirstimeToPlayGame
    {
        get => App.Store.Int(__FIRSTTIMETOPLAY, 1) == 1;
        set => App.Store.Set(__FIRSTTIMETOPLAY, value ? 1 : 0);
    }

    /// <summary>No interstitial has ever been due.</summary>
    bool FirstInterstitial
    {
        get => App.Store.Int(firstInterstitial_keySave, 1) == 1;
        set => App.Store.Set(firstInterstitial_keySave, value ? 1 : 0);
    }

    float DelayBetweenInterstitial => FirstInterstitial ? firstDelayBetweenInterstitial : delayBetweenInterstitial;

    /// <summary>No break comes while a match goes on or begins. Puzzles ask only after a finished stage.</summary>
    static bool IsInMatch => MyMainAll._indexGame != MyMainAll._Playbrain && !App.Scenes.Objects.OfType<IMatch>().Any(m => m.IsMatchOver);

    bool HasNoInterstitials => _RemoveAds || _removeFullScreenIn1Section || RemoveAdsByInstallGame.GetInstance().HasPlayed;

    protected override void Created()
    {
        SaveLastInterstitialTime();
        _ = AdsNetwork.Instance;
    }

    /// <summary>Keeps an interstitial on its way: the dearest unit first, the next ones while nothing comes.</summary>
    protected override void Frame()
    {
        _timeRequestVideo += App.Time.Delta;
        if (HasNoInterstitials || (_timeRequestIntern += App.Time.Delta) < _maxTimeRequestIntern)
            return;
        _timeRequestIntern = 0;
        var network = AdsNetwork.Instance;
        if (network.CheckInsterstitialAvailable)
            return;

        Action request = (_indexrequest++ % 3) switch
        {
            0 => network.RequestInterstitial_3,
            1 => network.RequestInterstitial_2,
            _ => network.RequestInterstitial_1,
        };

        request();
    }

    /// <summary>A good moment for an interstitial. Most of them pass by; sometimes the rating prompt takes its place.</summary>
    public void ShowInterstitial() => App.Guard(() =>
    {
        interstitialOpportunityCount++;
        if (IsInMatch)
            return;
        if (GetElapsedTimeSinceLastInterstitial() < DelayBetweenInterstitial || interstitialOpportunityCount < interstitialFrequency)
            return;
        FirstInterstitial = false;
        SaveLastInterstitialTime();
        ClearInterstitialCounter();
        _countToShowMyAds++;
        if (_countToShowMyAds >= PassesBeforeRating && MyRate.GetInstance()._isCanShowRate)
            MyRate.GetInstance().Show();
        else if (!HasNoInterstitials && !ShowAny())
            LogInterstitial("NoAds_HasWify");
    });

    /// <summary>Shows an interstitial without asking whether one is due.</summary>
    public void ShowInterstitialNow() => App.Guard(() => ShowAny());

    /// <summary>Plays a video that pays coins, if there is one.</summary>
    public void ShowVideo() => App.Guard(() =>
    {
        if (CheckVideoAvailable())
            AdsNetwork.Instance.ShowVideo();
        else
            MyTipView.ShowTips("No Video available! Check Wifi", 2);
    });

    public bool CheckVideoAvailable()
    {
        if (AdsNetwork.Instance.CheckVideoAvailable)
            return true;
        RequestVideo();
        return false;
    }

    public void RequestVideo()
    {
        if (_timeRequestVideo < _MaxTimeRequestVideo)
            return;
        _timeRequestVideo = 0;
        AdsNetwork.Instance.RequestVideo();
    }

    /// <summary>A video was watched to its end.</summary>
    public void ReWardVideo() => Start(PayVideo());

    /// <summary>A video was closed before its end.</summary>
    public void ReWardVideoFail() => Start(TellWhenItPays());

    public void SaveLastInterstitialTime() => lastInterstitialTime = App.Host.Now;
    public float GetElapsedTimeSinceLastInterstitial() => (float)(App.Host.Now - lastInterstitialTime).TotalSeconds;
    public void ClearInterstitialCounter() => interstitialOpportunityCount = 0;

    /// <summary>The next interstitial is asked for after the whole time between two requests.</summary>
    public void PutOffRequest() => _timeRequestIntern = 0;

    /// <summary>Coins belong to the puzzles: while a board game runs, watching pays nothing.</summary>
    static IEnumerable<Wait> PayVideo()
    {
        yield return Wait.EndOfFrame;
        if (MyMainAll._indexGame != MyMainAll._Playbrain)
            yield break;
        MyTipView.ShowTips($"You got {VideoCoins} coins", 1.5f);
        CharModel.inst.AddGold(VideoCoins);
        DailyDataModel.inst.WatchedDailyVideo();
        // Coins that fly to a purse are heard already.
        if (!WindowManager.Opened(WindowId.COIN_MOVE))
            Sound.Instance.PlaySoundFX(Sound.Reward);
    }

    static IEnumerable<Wait> TellWhenItPays()
    {
        yield return Wait.EndOfFrame;
        if (MyMainAll._indexGame == MyMainAll._Playbrain)
            MyTipView.ShowTips($"Watch to the end to get the {VideoCoins} coins", 3);
    }

    /// <summary>The network's interstitial, or else the house's own.</summary>
    static bool ShowAny()
    {
        if (AdsNetwork.Instance.CheckInsterstitialAvailable)
        {
            LogInterstitial("AdsNetwork");
            AdsNetwork.Instance.ShowInterstitial();
            return true;
        }
        if (!InterMyAds.GetInstance().CheckInsterstitialAvailable)
            return false;
        InterMyAds.GetInstance().ShowInterstitial();
        LogInterstitial("InterMyAds");
        return true;
    }

    static void LogInterstitial(string from) => Analytics.LogEvent("Internstital", "ShowInterstitial", from);
}
