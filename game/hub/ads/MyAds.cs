namespace Parlour;

/// <summary>
/// Tells of games of the collection that the player hasn't tried yet, in slots that some panels have.
/// Every ten seconds it is the next one's turn.
/// </summary>
public sealed class MyAds : SceneObject
{
    public const int _SHOW_TOP_RIGHT = 0, _SHOW_MIDLE_RIGHT = 1, _SHOW_MIDLE_MAIN = 2, _SHOW_Banner = 3;

    const float TurnTime = 10, RetryTime = 60;

    readonly List<ClassMyAds> ads = [];
    readonly bool[] isShown = [true, true, true, true];
    float _timeRefesh;

    /// <summary>Another game is advertised, or a slot came or went.</summary>
    public event Action? Changed;

    public static MyAds GetInstance() => Kept.One<MyAds>();

    public IReadOnlyList<ClassMyAds> MyAdsClass => ads;
    public int _numberAds => ads.Count;

    /// <summary>The record in the ordinary slots, and the one in the banner's.</summary>
    public int _indexAds { get; private set; }
    public int idadsbanner { get; private set; }

    protected override void Created()
    {
        Message.AddListener(MsgType.LOBBY_SHOW, OnLobbyShow);
        Message.AddListener(MsgType.ENTER_GAME, OnEnterGame);
    }

    protected override void Frame()
    {
        _timeRefesh += App.Time.Delta;
        if (_timeRefesh < (_numberAds == 0 ? RetryTime : TurnTime))
            return;
        _timeRefesh = 0;
        if (_numberAds == 0)
            InitAds();
        else
            Advertise(_indexAds + 1);
    }

    /// <summary>Reads the list anew, one record a frame: each may have a picture to read.</summary>
    public void InitAds()
    {
        App.Routines.Stop(this);
        Start(ReadList());
    }

    /// <summary>Shows one slot, and the banner's if it is there.</summary>
    public void Show(int slot)
    {
        for (var i = 0; i < _SHOW_Banner; i++)
            isShown[i] = i == slot;
        Changed?.Invoke();
    }

    /// <summary>As <see cref="Show"/>, but the slot itself comes a frame later.</summary>
    public void ShowDelay(int slot)
    {
        HideAll();
        Start(Later());

        IEnumerable<Wait> Later()
        {
            yield return Wait.NextFrame;
            Show(slot);
        }
    }

    /// <summary>Hides every slot but the banner's.</summary>
    public void HideAll() => Show(-1);
    public void Hide(int slot) => Switch(slot, false);
    public void ShowBanner() => Switch(_SHOW_Banner, true);
    public void HideBanner() => Switch(_SHOW_Banner, false);

    public bool IsShown(int slot) => isShown[slot] && _numberAds > 0;
    public ClassMyAds? InSlot(int slot) => ads.ElementAtOrDefault(slot == _SHOW_Banner ? idadsbanner : _indexAds);

    public void ClickMyads() => Follow(_indexAds);
    public void ClickMyadsBanner() => Follow(idadsbanner);

    /// <summary>Follows a record's link.</summary>
    public void Follow(int index)
    {
        if (ads.ElementAtOrDefault(index) is { } ad)
            GameLink.Open(ad._link);
        else
            MyTipView.ShowTips("Please connect network!", 2);
    }

    /// <summary>The next record from here on whose game is news to the player; the first of all when there is none.</summary>
    public int IndexShowAdsAfterCheckInstall(int start)
    {
        var next = ads.FindIndex(Math.Min(start, _numberAds), ad => ad.IsNews);
        return next >= 0 ? next : Math.Max(0, ads.FindIndex(ad => ad.IsNews));
    }

    /// <summary>The first record of a game that begins gently: best one that is news to the player.</summary>
    public int IndexOfEasyGame()
    {
        var easy = Enumerable.Range(0, _numberAds)
            .Where(i => Enum.TryParse<GameName>(ads[i]._PackName, out var game) && !LobbyUtils.IsExtendGame(game)).ToList();
        return easy.Where(i => ads[i].IsNews).Concat(easy).FirstOrDefault();
    }

    /// <summary>Begins with the first game that the player doesn't know.</summary>
    public void ShowFirstAds()
    {
        if (_numberAds > 0)
            Advertise(0);
    }

    /// <summary>The player has started a game, so it needs no more advertising. It may be quicker than the list is read.</summary>
    public void HasPlayed(string game)
    {
        if (ReadAll().FirstOrDefault(ad => ad._PackName == game) is { } known)
            known.HasStarted = true;
    }

    /// <summary>Every record, whether its game can be played or not.</summary>
    public static IEnumerable<ClassMyAds> ReadAll() => ClassMyAds.ReadList(Resources.Text(DataGame.url) ?? "");

    IEnumerable<Wait> ReadList()
    {
        ads.Clear();
        _timeRefesh = 0;
        var list = ReadAll().ToList();
        if (list.Count > 0)
            AdsAll.Instance.firstDelayBetweenInterstitial = list[0].Bonus;
        if (list.Count > 1)
            AdsAll.Instance.delayBetweenInterstitial = list[1].Bonus;

        var usable = new List<ClassMyAds>();
        foreach (var ad in list)
        {
            yield return Wait.NextFrame;
            if (ad.HasStarted)
                Analytics.LogEvent("Myads", "CheckMyAds", "OK" + ad._dbName);
            if ((ad._PackName.Length == 0 || GameLink.IsPlayable(ad._PackName)) && Pictures.Get(ad._LinkImage, App.Stage.Palette) != null)
                usable.Add(ad);
        }

        // All at once: whoever chooses from the list must not meet half of it.
        ads.AddRange(usable);
        ShowFirstAds();
    }

    void Advertise(int from)
    {
        _indexAds = IndexShowAdsAfterCheckInstall(from);
        idadsbanner = IndexShowAdsAfterCheckInstall(_indexAds + 1);
        Changed?.Invoke();
    }

    void Switch(int slot, bool shown)
    {
        isShown[slot] = shown;
        Changed?.Invoke();
    }

    /// <summary>Which games can be played is known once the lobby stands.</summary>
    void OnLobbyShow(object? param)
    {
        if (_numberAds == 0)
            InitAds();
    }

    void OnEnterGame(object? param) => HasPlayed(GameSltInfo.name.ToString());
}
