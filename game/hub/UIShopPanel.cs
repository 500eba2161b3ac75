namespace Parlour.UI.Hub;

/// <summary>The shop takes nothing: coins are earned by watching, and the themes are free.</summary>
public partial class UIShopPanel
{
    /// From the purse's usual place to where it stands here.
    const float PurseShift = 80;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        btnClose.Click.Add(MyMainAll.Instance.CloseShopIAPBtn);
        btnVideo.Click.Add(MyMainAll.Instance.BtnFinishVideoShopIAP);
        themeNormal.Offer(GameTheme.NORMAL);
        themeChristmas.Offer(GameTheme.CHRISTMAS);
        themeNight.Offer(GameTheme.NIGHT);
        _GOLDSHOP.btnAddCoin.Visible = false;
        DailyDataModel.inst.AddListener(DailyEvent.DAILY_VIDEO_UPDATE, OnPaid);
        Sound.Instance.PlaySoundFX(Sound.Click);
    }

    protected override void OnDispose()
    {
        DailyDataModel.inst.RemoveListener(DailyEvent.DAILY_VIDEO_UPDATE, OnPaid);
        Sound.Instance.PlaySoundFX(Sound.Click);
        base.OnDispose();
    }

    protected override void Update() => lblLeft.Text = DailyDataModel.inst.dailyVideoCount switch
    {
        0 => "That was all for today. Come back tomorrow!",
        _ when !AdsNetwork.Instance.CheckVideoAvailable => "The next one is ready in a minute",
        1 => "100 coins, once more today",
        var left => $"100 coins, {left} times today",
    };

    void OnPaid(object? param)
    {
        var coins = AddChild(Common.UICoinMoveFrame.CreateInstance());
        coins.X = PurseShift;
        coins.coin_anim.Play(coins.Dispose);
    }
}

/// <summary>A theme with its own colours, whichever is in force.</summary>
public partial class UIThemeCard
{
    GameTheme theme;

    public void Offer(GameTheme offered)
    {
        theme = offered;
        view.Palette = Palette.All[theme.ToString()];
        btnUse.Click.Add(() => CharModel.inst.gameTheme = theme);
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, Refresh);
        Refresh(null);
    }

    protected override void OnDispose()
    {
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, Refresh);
        base.OnDispose();
    }

    void Refresh(object? param) => state.SelectedPage = CharModel.inst.gameTheme == theme ? "used" : "other";
}

/// <summary>A foretaste of what there is to watch: one level after another, without end.</summary>
public partial class UIFilmLoop : IDrawable
{
    /// The shop arrives as one picture, which has to stand still for that.
    const float LandsAfter = 0.25f;

    Film? film;
    float time = Film.Length - LandsAfter;

    SKRect IDrawable.Bounds => board.Area;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        board.Content = this;
    }

    protected override void Update()
    {
        time += App.Time.RealDelta;
        if (time >= Film.Length)
        {
            var games = Films.Games.ToArray();
            film = games.Length == 0 ? null : Films.Make(Random.Shared.GetItems(games, 1)[0], 1).FirstOrDefault();
            time = 0;
        }
        if (film != null)
            board.Invalidate();
    }

    void IDrawable.Draw(Painter painter) => film?.Play(painter, SKRect.Inflate(board.Area, -14, -14), time);
}

/// <summary>Can be pressed while there is something to watch.</summary>
public partial class UIBtnVideo
{
    protected override void Update() => Enabled = AdsNetwork.Instance.CheckVideoAvailable;
}
