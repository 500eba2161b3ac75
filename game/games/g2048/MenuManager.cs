using Parlour.UI.G2048;

namespace Parlour.G2048;

/// <summary>Leads between the screens of 2048 and opens its pop-ups.</summary>
public sealed class MenuManager : BoardScreen<UIGame>
{
    static readonly Dictionary<Key, int> Arrows = new()
    {
        [Key.Left] = Grid2048.Left, [Key.Right] = Grid2048.Right, [Key.Down] = Grid2048.Down, [Key.Up] = Grid2048.Up,
    };

    /// How long the number of a milestone grows.
    const float MilestoneTime = 0.6f;

    GameManager2048? gm;

    protected override string Package => "G2048";

    /// <summary>The theme's own table. Only what belongs to the game has its colour.</summary>
    protected override Palette Table => App.Stage.Palette.On("2048", TableMaterial.Plain,
        new Dictionary<string, SKColor> { ["dialogLip"] = App.Stage.Palette["2048"] });

    /// <summary>Something lies over the board.</summary>
    public bool HasPopUp => PopUps.Top != null;

    public override bool IsMatchOver => ui.LostContainer.Visible && ui.screen.SelectedPage == "board";

    static StaticData2048 Data => StaticData2048.inst;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        var isFirstRun = !Data._localdataLoaded && SaveManager.Load();
        SoundManager2048.Instance.Music.Enter();
        Bind();

        if (Data._launch)
        {
            OpenStartScreen("launch");
            if (isFirstRun)
                PopUps.Open(ui.WelcomeBody);
            return;
        }

        gm = App.Scenes.Add(new GameManager2048(this));
        Data._current_scene = "board";
        Show("board");
    }

    public void PlaySound(string sound, float volume) => SoundManager2048.Instance.PlaySound(sound, volume);

    /// <summary>Stores the board, if one is in play.</summary>
    public void SaveNow()
    {
        if (Data._current_scene == "board")
            gm?.SaveNow();
    }

    /// <param name="source">Where the player comes from: "launch", "board" or "lost".</param>
    public void OpenStartScreen(string source)
    {
        SaveNow();
        if (source != "launch")
            PlaySound("pop", 1);
        Data._current_scene = "start";
        ui.StartContainer.UpdateDisplay();
        Show("start");
    }

    public void OpenSettingsScreen()
    {
        SaveNow();
        PlaySound("pop", 1);
        ui.SettingsContainer.Prepare();
        Show("settings");
    }

    public void CloseSettingsSreen() => Show(Data._current_scene);

    /// <summary>Leaves for the board of the chosen size.</summary>
    /// <param name="load">Goes on with its saved game; otherwise that one is given up.</param>
    public void LoadBoard(bool load)
    {
        if (PopUps.Top != null)
            return;
        PlaySound("pop", 1);
        Data._loadSaved = load;
        if (!load)
            Data.savedgrid[Data._gridType] = "";
        Data._launch = false;
        App.Scenes.Load(Board2048.Scene);
    }

    public void OpenLostScreen(bool best) => ui.LostContainer.Open(best);

    public void OpenMilestoneScreen(int number)
    {
        var cell = ui.MilestoneBody.NumberCell;
        cell.Value = number;
        cell.PopIn(MilestoneTime, Curves2048.popIn);
        PopUps.Open(ui.MilestoneBody);
    }

    public void OpenTutoPopUp()
    {
        PlaySound("pop", 1);
        ui.TutoBody.Activate();
        PopUps.Open(ui.TutoBody);
    }

    public void OpenRatePopUp()
    {
        ui.RateBody.Activate();
        PopUps.Open(ui.RateBody, 0.3f, ui.RateBody.Close);
    }

    public void CloseRatePopUp(bool rated)
    {
        ClosePopUp(play: true);
        // The question comes at every seventh loss, so never at the sixtieth itself.
        if (rated || Data._number_of_losses >= 60)
            SaveManager.SaveRated();
    }

    public void OpenPrivacy()
    {
        PlaySound("pop", 1);
        PopUps.Open(ui.PrivacyBody);
    }

    /// <param name="play">The player goes on from here, and doesn't just put it away.</param>
    public void ClosePopUp(bool play = false)
    {
        PlaySound(play ? "pop" : "close", play ? 1 : 0.5f);
        PopUps.Close();
    }

    public void GoHome()
    {
        PlaySound("pop", 1);
        MainAll.BackMM();
    }

    /// <summary>The first press on a button that ends a saved game only asks.</summary>
    public void AskTwice(Button button, Action act) => AskTwice(button, act, () => PlaySound("pop", 1));

    void Bind()
    {
        var board = ui.board;
        board.btnMenu.Click.Add(() => OpenStartScreen("board"));
        board.btnSettings.Click.Add(OpenSettingsScreen);
        board.btnHome.Click.Add(GoHome);
        AskTwice(board.btnNewGame, () =>
        {
            PlaySound("pop", 1);
            gm?.NewGame();
        });
        new Swipe(board.touch).Turned += direction => gm?.MoveCells((int)direction);

        ui.StartContainer.Initialize(this);
        ui.LostContainer.Initialize(this);
        ui.SettingsContainer.Initialize(this);
        ui.TutoBody.Initialize(this);
        ui.RateBody.Initialize(this);
        ui.WelcomeBody.btnTuto.Click.Add(OpenTutoPopUp);
        ui.WelcomeBody.btnClose.Click.Add(() => ClosePopUp(play: true));
        ui.MilestoneBody.btnClose.Click.Add(() => ClosePopUp(play: true));
        ui.PrivacyBody.btnClose.Click.Add(() => ClosePopUp());
    }

    protected override void OnKeys()
    {
        if (ui.screen.SelectedPage != "board")
            return;
        foreach (var key in App.Input.Keys)
            if (Arrows.TryGetValue(key, out var move))
                gm?.MoveCells(move);
    }

    protected override void GoBack()
    {
        if (ui.screen.SelectedPage == "settings")
            ui.SettingsContainer.Continue();
        else if (ui.screen.SelectedPage == "start")
            GoHome();
        else if (ui.LostContainer.Visible)
            ui.LostContainer.GoToStart();
        else
            OpenStartScreen("board");
    }

    /// <summary>The new page rises out of the table. It takes presses from the first moment on.</summary>
    void Show(string page)
    {
        ui.screen.SelectedPage = page;
        Component arriving = page switch { "board" => ui.board, "start" => ui.StartContainer, _ => ui.SettingsContainer };
        Uncover(ui.MenuBG).By(Eases.CubicOut);
        Tween.Run(t => arriving.Show(t == 1 ? null : new(Y: 16 * (1 - t))), 0.22f).By(Eases.CubicOut).For(ui.MenuBG);
    }
}
