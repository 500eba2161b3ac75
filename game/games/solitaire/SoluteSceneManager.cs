using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>Leads between the screens of Solitaire: home, the maps of Arcade, the table and the settings.</summary>
public sealed class SoluteSceneManager : BoardScreen<UIGame>
{
    public static readonly TextTable Texts = new("solitaire");

    /// The tables from which the player chooses.
    static readonly string[] BGs = [Tables.Cherry, Tables.Baize, Tables.Slate, Tables.Leather];

    readonly SoluteProgress progress = new();

    /// Where the settings were opened.
    string pageBefore = "home";

    protected override string Package => "Solitaire";

    /// <summary>The chosen table. Pop-ups have the game's lacquer on each.</summary>
    protected override Palette Table
    {
        get
        {
            var name = BGs[Math.Clamp(App.Store.Int(SoluteProgress.BACK_GROUND), 0, BGs.Length - 1)];
            var table = Tables.Get(name);
            return table.On("solitaire " + name, table.Material, new Dictionary<string, SKColor> { ["dialogLip"] = table["solitaire"] });
        }
    }

    public PlayGameController PlayGame { get; private set; } = null!;

    static AudioController Audio => AudioController.Instance;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        Texts.Fill(ui);
        PlayGame = new(this, progress);
        BindHome();
        BindSettings();
        ui.map.Initialize(progress, PlayLevel);
        OnClick(ui.map.btnBack, GoBack);
        OnClick(ui.play.btnBack, GoBack);
        OnClick(ui.play.btnSettings, () => ShowSettings("play"));
        ShowHome();
    }

    protected override void Frame()
    {
        base.Frame();
        if (ui.screen.SelectedPage == "play" && App.Root.TopWindow == null && PopUps.Top == null)
            PlayGame.AddTime(App.Time.Delta);
    }

    public void SaveNow() => PlayGame.SaveNow();

    /// <summary>Lets a button do something, with its click.</summary>
    public static void OnClick(Button button, Action act) => button.Click.Add(() =>
    {
        Audio.PlayButton();
        act();
    });

    public void OpenPopUp(Component body, Action onBack, Button lead) => PopUps.Open(body, onBack: onBack, lead: lead);

    public void ClosePopUp() => PopUps.Close();

    public void ShowPage(string page)
    {
        ui.screen.SelectedPage = page;
        Component arriving = page switch { "home" => ui.home, "map" => ui.map, "play" => ui.play, _ => ui.settings };
        Tween.Run(t => arriving.Show(t == 1 ? null : new(Y: 16 * (1 - t))), 0.22f).By(Eases.CubicOut).For(arriving);
    }

    protected override void GoBack()
    {
        switch (ui.screen.SelectedPage)
        {
            case "home": MainAll.BackMM(); break;
            case "settings" when pageBefore == "play": ShowPage("play"); break;
            default:
                PlayGame.Leave();
                ShowHome();
                break;
        }
    }

    protected override void OnKeys()
    {
        if (ui.screen.SelectedPage != "map")
            return;
        if (App.Input.WentDown(Key.Right))
            ui.map.OnChangeMapClick(true);
        else if (App.Input.WentDown(Key.Left))
            ui.map.OnChangeMapClick(false);
    }

    void BindHome()
    {
        var home = ui.home;
        OnClick(home.btnBack, MainAll.BackMM);
        OnClick(home.btnSettings, () => ShowSettings("home"));
        OnClick(home.btnCards, () => ShowSettings("home"));
        home.btnSound.Click.Add(ToggleSound);
        OnClick(home.btnArcade, () =>
        {
            ui.map.ShowMap();
            ShowPage("map");
        });
        OnClick(home.btnClassic, () => PlayLevel(-1));
    }

    void ShowHome()
    {
        var home = ui.home;
        var all = 3 * progress.AllMapData.Length;
        home.stars.Text = $"{progress.Stars}/{all}";
        home.bar.Visible = progress.Stars > 0;
        home.bar.Width = Math.Max(16, 552f * progress.Stars / all);
        home.btnArcade.Title = string.Format(Texts["level"], progress.NextLevel + 1);
        home.btnClassic.Title = Texts[PlayGame.IsOnTable(-1) ? "continue" : "new_deal"];
        UIBestTime.Fill([home.time0, home.time1, home.time2]);
        ShowSound();
        ShowPage("home");
    }

    /// <summary>Goes on with the deal that lies on the table when it is of this level, and deals anew otherwise.</summary>
    /// <param name="level">From 0 on; -1 for a Classic deal.</param>
    void PlayLevel(int level)
    {
        if (level >= 0)
            Audio.PlayButton();
        if (level >= 0 && progress.AllMapData[level].IsLock)
            return;
        ShowPage("play");
        if (PlayGame.IsOnTable(level))
            return;
        progress.CurrentLevel = level;
        PlayGame.NewGame();
    }

    void BindSettings()
    {
        var settings = ui.settings;
        OnClick(settings.btnBack, GoBack);
        settings.sound.Click.Add(ToggleSound);
        OnClick(settings.drawThree, () =>
        {
            SoluteProgress.Choose(SoluteProgress.GAME_MODE, SoluteProgress.Mode == SoliteGameData.eModeDraw.OneCard ? 3 : 1);
            ShowMode();
        });

        UIChoice[] backs = [settings.back0, settings.back1, settings.back2, settings.back3];
        UIChoice[] grounds = [settings.ground0, settings.ground1, settings.ground2, settings.ground3];
        foreach (var (i, choice) in backs.Index())
            choice.card.Address = UICard.Back(i);
        foreach (var (i, choice) in grounds.Index())
            (choice.table.Visible, choice.Palette) = (true, Tables.Get(BGs[i]));
        settings.face0.card.Address = UICard.Face(48, 0);
        settings.face1.card.Address = UICard.Face(48, 1);
        Bind(SoluteProgress.CARD_FACE, [settings.face0, settings.face1], ui.play.table.Redraw);
        Bind(SoluteProgress.CARD_BACK, backs, ui.play.table.Redraw);
        Bind(SoluteProgress.BACK_GROUND, grounds, () => ui.Palette = Table);
    }

    /// <summary>Lets the player choose one of several pictures, which shows at once.</summary>
    static void Bind(string key, UIChoice[] choices, Action show)
    {
        foreach (var (i, choice) in choices.Index())
            OnClick(choice, () =>
            {
                SoluteProgress.Choose(key, i);
                Mark();
                show();
            });
        Mark();

        void Mark()
        {
            foreach (var (i, choice) in choices.Index())
                choice.state.SelectedPage = i == App.Store.Int(key) ? "on" : "off";
        }
    }

    void ShowSettings(string from)
    {
        pageBefore = from;
        PlayGame.Leave();
        ShowMode();
        ShowSound();
        ShowPage("settings");
    }

    void ShowMode() =>
        ui.settings.drawThree.toggle.state.SelectedPage = SoluteProgress.Mode == SoliteGameData.eModeDraw.ThreeCard ? "on" : "off";

    void ToggleSound()
    {
        AudioController.Switch.IsOn = !AudioController.Switch.IsOn;
        if (AudioController.Switch.IsOn)
            Audio.PlayButton();
        else
            Audio.Stop();
        ShowSound();
    }

    void ShowSound()
    {
        var isOn = AudioController.Switch.IsOn;
        ui.settings.sound.toggle.state.SelectedPage = isOn ? "on" : "off";
        ui.home.btnSound.Icon = isOn ? "icon:VolumeHigh" : "icon:VolumeOff";
    }
}
