using Parlour.UI.G2048;

namespace Parlour.G2048;

/// <summary>Leads between the screens of 2048 and opens its pop-ups.</summary>
public sealed class MenuManager : SceneObject
{
    const float delay_popup = 0.4f;

    static readonly (Key Key, int Move)[] Arrows =
        [(Key.Left, Grid2048.Left), (Key.Right, Grid2048.Right), (Key.Down, Grid2048.Down), (Key.Up, Grid2048.Up)];

    GameManager2048? gm;
    Component? popUp;

    public UIGame ui { get; private set; } = null!;

    /// <summary>A pop-up opens or closes. Meanwhile no other does, and no board is loaded.</summary>
    public bool is_animating { get; private set; }

    static StaticData2048 Data => StaticData2048.inst;

    protected override void Created()
    {
        var isFirstVisit = !Data._localdataLoaded;
        var isFirstRun = isFirstVisit && SaveManager.Load();
        SaveManager.LoadSwitches();
        MusicManager2048.Instance.Enter();
        UITool.LoadUIPackage("Common", () => { });
        UITool.LoadUIPackage("G2048", () => { });
        ui = App.Root.AddChild(UIGame.CreateInstance());
        Bind();

        if (Data._launch)
        {
            OpenStartScreen("launch");
            if (isFirstVisit)
                ui.StartContainer.LaunchAnimation(isFirstRun ? OpenWelcomePopUp : () => { });
            return;
        }

        gm = App.Scenes.Add(new GameManager2048(this));
        Data._current_scene = "board";
        Start(DoTransition("board", begin: false, end: true, 0.2f));
    }

    protected override void Destroyed() => ui.Dispose();

    protected override void Frame()
    {
        // While a game has the stage, only what the hub lays over it is a window, and that has the keys.
        if (App.Root.TopWindow != null)
            return;

        if (ui.StartContainer.IsAnimated)
        {
            if (App.Input.Phase == TouchPhase.Begin || Enum.GetValues<Key>().Any(App.Input.WentDown))
                ui.StartContainer.EndAnimation();
        }
        else if (ui.MenuBG.Visible)
            return;
        else if (App.Input.WentDown(Key.Escape) || popUp == ui.MilestoneBody && App.Input.WentDown(Key.Enter))
            GoBack();
        else if (ui.screen.SelectedPage == "board" && popUp == null && !ui.LostContainer.Visible)
            foreach (var (key, move) in Arrows)
                if (App.Input.WentDown(key))
                    gm?.MoveCells(move);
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
        (Data._current_scene, Data.no_best_score_anim) = ("start", false);
        ui.StartContainer.UpdateDisplay();
        Start(DoTransition("start", begin: source != "launch", end: true, 0.2f));
    }

    public void OpenSettingsScreen()
    {
        SaveNow();
        PlaySound("pop", 1);
        ui.SettingsContainer.Prepare();
        Start(DoTransition("settings", begin: true, end: true, 0.2f));
    }

    public void CloseSettingsSreen() => Start(DoTransition(Data._current_scene, begin: true, end: true, 0.2f));

    /// <summary>Leaves for the board of the chosen size.</summary>
    /// <param name="load">Goes on with its saved game; otherwise that one is given up.</param>
    public void LoadBoard(bool load)
    {
        if (is_animating || ui.MenuBG.Visible)
            return;
        PlaySound("pop", 1);
        Data._loadSaved = load;
        if (!load)
            Data.savedgrid[Data._gridType] = "";
        Start(Load());

        IEnumerable<Wait> Load()
        {
            yield return Wait.Until(Start(DoTransition(ui.screen.SelectedPage, begin: true, end: false, 0.15f)));
            Data._launch = false;
            App.Scenes.Load(Board2048.Scene);
        }
    }

    public void OpenLostScreen(bool best) => ui.LostContainer.Open(best);

    public void OpenMilestoneScreen(int number)
    {
        Start(Open());

        IEnumerable<Wait> Open()
        {
            // A quick player reaches the next one while the last still closes.
            while (is_animating)
                yield return Wait.NextFrame;
            var shown = ui.MilestoneBody.NumberCell;
            shown.Value = number;
            shown.SetScale(0);
            Start(StaticMove.ChangeUIObjectScale(shown, 1, Curves2048.popIn, 0.6f));
            OpenPopUp(ui.MilestoneBody, 0.6f, delay_popup);
        }
    }

    public void OpenTutoPopUp(float bg_delay)
    {
        PlaySound("pop", 1);
        if (OpenPopUp(ui.TutoBody, 0.6f, bg_delay))
            ui.TutoBody.Activate();
    }

    public void OpenRatePopUp()
    {
        if (OpenPopUp(ui.RateBody, 0.3f, delay_popup))
            ui.RateBody.Activate();
    }

    public void CloseRatePopUp(bool rated)
    {
        if (ClosePopUp(play: true) && (rated || Data._number_of_losses == 60))
            SaveManager.SaveRated();
    }

    public void OpenPrivacy()
    {
        PlaySound("pop", 1);
        OpenPopUp(ui.PrivacyBody, 0.6f, delay_popup);
    }

    /// <param name="play">The player goes on from here, and doesn't just put it away.</param>
    public bool ClosePopUp(bool play = false)
    {
        if (is_animating || popUp is not { } body)
            return false;
        PlaySound(play ? "pop" : "close", play ? 1 : 0.5f);
        popUp = null;
        Start(StaticMove.ChangeUIAlphaOpacity(ui.PopUpBG, false, 0, delay_popup));
        Start(StaticMove.ChangeUIObjectScale(body, 0, Curves2048.popOut, delay_popup, deactivate: true));
        Start(Animate());
        return true;
    }

    public void GoHome()
    {
        PlaySound("pop", 1);
        MainAll.BackMM();
    }

    /// <summary>Lets a button end a saved game, which must not happen by a slip: the first press only asks.</summary>
    public void AskTwice(Button button, Action act)
    {
        var title = button.Title;
        Routine? asking = null;
        button.Click.Add(() =>
        {
            if (asking is not { IsRunning: true })
            {
                PlaySound("pop", 1);
                asking = Start(Ask());
                return;
            }
            asking.Stop();
            button.Title = title;
            act();
        });

        IEnumerable<Wait> Ask()
        {
            button.Title = "Sure?";
            yield return Wait.Seconds(3);
            button.Title = title;
        }
    }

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

        _ = new TouchBoardManager(board.touch, direction => gm?.MoveCells(direction));
        ui.StartContainer.Initialize(this);
        ui.LostContainer.Initialize(this);
        ui.SettingsContainer.Initialize(this);
        ui.TutoBody.Initialize(this);
        ui.RateBody.Initialize(this);
        ui.WelcomeBody.btnTuto.Click.Add(() => CloseWelcomePopUp(true));
        ui.WelcomeBody.btnClose.Click.Add(() => CloseWelcomePopUp(false));
        ui.MilestoneBody.btnClose.Click.Add(() => ClosePopUp(play: true));
        ui.PrivacyBody.btnClose.Click.Add(() => ClosePopUp());
    }

    void GoBack()
    {
        if (popUp == ui.RateBody)
            ui.RateBody.Close();
        else if (popUp != null)
            ClosePopUp();
        else if (ui.screen.SelectedPage == "settings")
            ui.SettingsContainer.Continue();
        else if (ui.screen.SelectedPage == "start")
            GoHome();
        else if (ui.LostContainer.Visible)
            ui.LostContainer.GoToStart();
        else
            OpenStartScreen("board");
    }

    /// <summary>Wipes the screen with an empty table while another page takes its place.</summary>
    IEnumerable<Wait> DoTransition(string page, bool begin, bool end, float delay)
    {
        if (begin)
        {
            Start(StaticMove.ChangeUIAlphaOpacity(ui.MenuBG, true, 1, delay));
            yield return Wait.Seconds(delay);
        }

        (ui.MenuBG.Visible, ui.MenuBG.Alpha) = (true, 1);
        ui.screen.SelectedPage = page;
        if (!end)
            yield break;
        Start(StaticMove.ChangeUIAlphaOpacity(ui.MenuBG, false, 0, delay));
        Component arriving = page switch { "board" => ui.board, "start" => ui.StartContainer, _ => ui.SettingsContainer };
        Tween.Run(t => arriving.Show(t == 1 ? null : new(Y: 16 * (1 - t))), 0.22f).By(Eases.CubicOut).For(arriving);
    }

    void OpenWelcomePopUp() => OpenPopUp(ui.WelcomeBody, 0.6f, delay_popup);

    void CloseWelcomePopUp(bool showTuto)
    {
        if (is_animating)
            return;
        if (!showTuto)
        {
            ClosePopUp(play: true);
            return;
        }
        Start(StaticMove.ChangeUIAlphaOpacity(ui.WelcomeBody, false, 0, 0.1f));
        OpenTutoPopUp(0);
    }

    bool OpenPopUp(Component body, float dim, float bg_delay)
    {
        if (is_animating)
            return false;
        popUp = body;
        body.SetScale(0);
        body.Visible = true;
        Start(StaticMove.ChangeUIAlphaOpacity(ui.PopUpBG, true, dim, bg_delay));
        Start(StaticMove.ChangeUIObjectScale(body, 1, Curves2048.popIn, delay_popup));
        Start(Animate());
        return true;
    }

    IEnumerable<Wait> Animate()
    {
        is_animating = true;
        yield return Wait.Seconds(delay_popup);
        yield return Wait.NextFrame;
        is_animating = false;
    }
}
