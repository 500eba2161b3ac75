using Parlour.UI.Domino;

namespace Parlour.Domino;

/// <summary>The menu: the three games, each with its rules and the ways into it.</summary>
public sealed class DominoMenuManager : DominoScreen<UIMenu>
{
    /// How long the logo takes to fan out, and the buttons to come.
    const float LogoTime = 5, ButtonTime = 0.22f;

    /// The stored game of each type; null where there is none that can be read.
    readonly SavedGame?[] saved = [.. DominoRules.All.Select((_, mode) => ReadSavedGame(mode))];

    static StaticData Data => StaticData.inst;

    protected override Button WayBack => ui.btnHome;

    protected override UIMenu Make() => UIMenu.CreateInstance();

    protected override void Created()
    {
        base.Created();
        ui.settingsBtn.Click.Add(ShowSettings);
        ui.designBtn.Click.Add(ShowDesignContainer);
        (ui.designBtn.Title, ui.settingsBtn.Title) = (Language.Get(21), Language.Get(42));

        UIBtnMode[] modes = [ui.gameModeBtn0, ui.gameModeBtn1, ui.gameModeBtn2];
        App.Stage.LeadBackTo(modes[Data.gameType]);
        foreach (var (mode, button) in modes.Index())
        {
            button.Title = Language.Get(24 + mode);
            if (saved[mode] is { } game)
                button.score.Text = UINewGame.Stats(game);
            button.Click.Add(() => OpenNewGameContainer(mode));
        }

        var ways = ui.newGameContainer.ways;
        ui.newGameContainer.btnClose.Click.Add(HideNewGameContainer);
        ways.newGameLoadSaveGameBtn.Click.Add(LoadSavedGame);
        ways.newGameStartNewGameBtn.Click.Add(StartNewGame);
        AskTwice(ways.newGameStartAnewBtn, StartNewGame, () => PlaySound("click"), when: () => saved[Data.gameType]?.IsBegun == true);

        ChangeDesign();
        FanOutLogo();
        RaiseButtons();
    }

    protected override void ChangeDesign()
    {
        base.ChangeDesign();
        ui.stars.title.Text = Amount.Text(DominoShop.inst.stars);
    }

    protected override void GoBack()
    {
        if (!IsLeaving)
            GoHome();
    }

    void OpenNewGameContainer(int mode)
    {
        PlaySound("click");
        Data.gameType = mode;
        if (saved[mode] is { } game)
            Data.savedGame = game;

        ui.newGameContainer.Prepare(mode, saved[mode]);
        ui.newGameContainer.Center();
        PopUps.Open(ui.newGameContainer, Dim, HideNewGameContainer);
        // Whoever knows the menu presses on where a button comes up under his finger. The only one that could end a game asks first.
        App.Stage.QuestionAsked(ui.newGameContainer.ways);
    }

    /// <summary>The stored game of a type; null when there is none that can be read. Its text stays until a new game begins.</summary>
    static SavedGame? ReadSavedGame(int mode)
    {
        var key = StaticData.SavedGameKey(mode);
        if (!App.Store.Has(key))
            return null;
        try
        {
            return SavedGame.Parse(App.Store.Text(key));
        }
        catch (FormatException failure)
        {
            Log.Warning($"The stored \"{key}\" can't be read: {failure.Message}");
            return null;
        }
    }

    void HideNewGameContainer()
    {
        PlaySound("click");
        PopUps.Close();
    }

    void StartNewGame()
    {
        Data.RefreshDataForNewGame();
        Enter(load: false);
    }

    void LoadSavedGame() => Enter(load: true);

    void Enter(bool load)
    {
        if (IsLeaving)
            return;
        PlaySound("click");
        Data.pleaseLoadMe = load;
        GoTo(DominoGame.Board);
    }

    void GoHome()
    {
        PlaySound("click");
        MainAll.BackMM();
    }

    /// <summary>The four tiles of the logo begin in one row, a little lower than they end.</summary>
    void FanOutLogo()
    {
        UITile[] dominoesLogo = [ui.logoHolder.tile0, ui.logoHolder.tile1, ui.logoHolder.tile2, ui.logoHolder.tile3];
        var row = dominoesLogo.Average(tile => tile.Y);
        Tween.Run(t => ui.logoHolder.Show(t == 1 ? null : new(Y: 20 * (1 - t))), LogoTime).By(Curves.logoAC).For(ui);
        foreach (var tile in dominoesLogo)
            Tween.Run(t => tile.Show(t == 1 ? null : new(Y: (row - tile.Y) * (1 - t))), LogoTime).By(Curves.logoAC).For(tile);
    }

    /// <summary>The buttons come into view and rise to their places. They can be pressed at once.</summary>
    void RaiseButtons()
    {
        foreach (var (button, way) in new (Element, float)[]
            { (ui.gameModeBtn0, -5), (ui.gameModeBtn1, 10), (ui.gameModeBtn2, 15), (ui.designBtn, 30), (ui.settingsBtn, 30) })
            Tween.Run(t => button.Show(t == 1 ? null : new(Y: way * (1 - Curves.logoAC(t)), Alpha: 0.5f + t / 2)), ButtonTime)
                .By(Eases.Linear).For(button);
    }
}
