using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>Leads between the screens of Solitaire: home, the maps of Arcade, the table and the settings.</summary>
public sealed class SoluteSceneManager : BoardScreen<UIGame>
{
    public static readonly TextTable Texts = new("solitaire");

    readonly SoluteProgress progress = new();

    /// The settings were opened from the table, and lead back there.
    bool isPlayGame;
    double played;

    protected override string Package => "Solitaire";
    protected override Palette Table => Look.Table;

    public PlayGameController PlayGame { get; private set; } = null!;

    static AudioController Audio => AudioController.Instance;

    public override bool IsMatchOver => PlayGame.IsWon;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        Audio.Prepare();
        Texts.Fill(ui);

        PlayGame = new(this, progress);
        BindHome();
        ui.map.Initialize(progress, BindLevel);
        ui.settings.Initialize(look => ShowChooser(look, isPlayGame));
        ui.chooser.Initialize(ShowLook);
        OnClick(ui.play.btnSettings, () => ShowMainSetting(true));
        foreach (var back in new Button[] { ui.map.btnBack, ui.play.btnBack, ui.settings.btnBack, ui.chooser.btnBack })
            OnClick(back, GoBack);

        ShowFaces();
        ShowHome();
        ui.home.fan.Open();
    }

    protected override void Frame()
    {
        base.Frame();
        // While the program is paused its frames go on, but no time counts.
        var passed = App.Time.Played - played;
        played = App.Time.Played;
        if (ui.screen.SelectedPage == "play" && App.Root.TopWindow == null)
            PlayGame.AddTime((float)passed);
    }

    public void SaveNow() => PlayGame.SaveNow();

    /// <summary>Lets a button do something, with its click. That comes last, for what is done may silence other sounds.</summary>
    public static void OnClick(Button button, Action act) => button.Click.Add(WithClick(act));

    /// <summary>Does something with the click of a button.</summary>
    public static Action WithClick(Action act) => () =>
    {
        act();
        Audio.PlayButton();
    };

    public void OpenPopUp(Component body, Action onBack, bool over = false, bool endsGame = false) =>
        PopUps.Open(body, onBack: onBack, over: over, endsGame: endsGame);

    public void ClosePopUp() => PopUps.Close();

    public void ShowHome()
    {
        var home = ui.home;
        var all = 3 * progress.AllMapData.Length;
        home.arcade.stars.Text = $"{progress.Stars}/{all}";
        home.arcade.bar.Visible = progress.Stars > 0;
        home.arcade.bar.Width = Math.Max(home.arcade.bar.Height, home.arcade.bar.InitialWidth * progress.Stars / all);

        // A Classic deal in play comes first: the next level would end it.
        var hasClassic = PlayGame.IsOnTable(-1);
        (home.btnClassic.rank.SelectedPage, home.arcade.btnPlay.rank.SelectedPage) = hasClassic ? ("first", "plain") : ("plain", "first");
        home.btnClassic.Title = Texts[hasClassic ? "continue" : "new_deal"];
        home.arcade.btnPlay.Say(string.Format(Texts["level"], PlayGame.NextLevel + 1));
        UIBestTime.Fill([home.time0, home.time1, home.time2]);
        ShowPage("home");
    }

    public void ShowPage(string page)
    {
        ui.screen.SelectedPage = page;
        var arriving = ui.Find(page)!;
        Tween.Run(t => arriving.Show(t == 1 ? null : new(Y: 16 * (1 - t))), 0.22f).By(Eases.CubicOut).For(arriving);
    }

    /// <param name="look">What is to be chosen.</param>
    /// <param name="isPlayGame">The way back leads to the table, through the settings.</param>
    public void ShowChooser(Look look, bool isPlayGame)
    {
        this.isPlayGame = isPlayGame;
        ui.chooser.Prepare(look);
        ShowPage("chooser");
        App.Stage.QuestionAsked();
    }

    /// <summary>Leads back from the table. Home leads straight to a level, so its map is on the way.</summary>
    /// <param name="level">The level that was played; -1 for a Classic deal.</param>
    public void LeaveTable(int level)
    {
        if (level >= 0)
            ShowMap(level);
        else
            ShowHome();
    }

    protected override void GoBack()
    {
        switch (ui.screen.SelectedPage)
        {
            case "home": MainAll.BackMM(); break;
            case "chooser": ShowMainSetting(isPlayGame); break;
            case "settings" when isPlayGame: ShowPage("play"); break;
            case "play":
                PlayGame.Leave();
                LeaveTable(progress.CurrentLevel);
                break;
            default: ShowHome(); break;
        }
    }

    void BindHome()
    {
        OnClick(ui.home.btnBack, GoBack);
        OnClick(ui.home.btnSettings, () => ShowMainSetting(false));
        BindLevel(ui.home.btnClassic, () => -1);
        BindLevel(ui.home.arcade.btnPlay, () => PlayGame.NextLevel);
        // The button lies on the tile, whose other parts lead to the maps.
        ui.home.arcade.btnPlay.Click.Add(touch => touch.StopPropagation());
        OnClick(ui.home.arcade, () => ShowMap());
    }

    /// <summary>Lets a button play a level. It asks first when another deal would be lost.</summary>
    /// <param name="button">The button.</param>
    /// <param name="level">From 0 on; -1 for a Classic deal.</param>
    void BindLevel(Button button, Func<int> level)
    {
        AskTwice(button, WithClick(() => PlayLevel(level())), Asked, when: IsLoss);

        bool IsLoss() => PlayGame.IsBegun && !PlayGame.IsOnTable(level()) && !progress.IsLocked(level());

        void Asked()
        {
            Audio.PlayButton();
            MyTipView.ShowTips(Texts["ends_deal"], 3);
        }
    }

    void ShowMap(int? level = null)
    {
        ui.map.ShowMap(level);
        ShowPage("map");
    }

    /// <summary>Goes on with the deal that lies on the table when it is of this level, and deals anew otherwise.</summary>
    /// <param name="level">From 0 on; -1 for a Classic deal.</param>
    void PlayLevel(int level)
    {
        if (progress.IsLocked(level))
        {
            MyTipView.ShowTips(string.Format(Texts["level_locked"], level), 2);
            return;
        }
        MyTipView.EndTip(Texts["ends_deal"]);
        ShowPage("play");
        if (PlayGame.IsOnTable(level))
            return;
        progress.CurrentLevel = level;
        // Whoever comes from elsewhere hasn't seen the last deal, so it isn't swept away before their eyes.
        ui.play.table.Gather(0);
        PlayGame.NewGame();
    }

    void ShowMainSetting(bool isPlayGame)
    {
        this.isPlayGame = isPlayGame;
        PlayGame.Leave();
        ui.settings.Prepare();
        ShowPage("settings");
    }

    /// <summary>The player has chosen other cards or another table.</summary>
    void ShowLook()
    {
        ui.Palette = Table;
        ui.play.table.Redraw();
        ShowFaces();
    }

    /// <summary>Cards that only adorn a screen have the chosen faces, too.</summary>
    void ShowFaces()
    {
        foreach (var screen in new Component[] { ui.home.fan, ui.settings.OneDrawKlon, ui.settings.ThreeDrawKlon, ui.win })
            foreach (var card in screen.Children.OfType<UILargeCard>())
                card.Icon = UICard.Faces(Look.Faces.Shown) + card.Icon[(card.Icon.IndexOf('-') + 1)..];
    }
}
