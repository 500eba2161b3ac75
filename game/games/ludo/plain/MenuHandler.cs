/*
 * Takes the player from the first screen through pop-ups to a board, and passes the choices on
 * only through App.Store. Open registers the menu and the board and loads the menu; Created then
 * resets the selection and binds the buttons. Against computers the path runs from Choose over the
 * colour panel to StartGame, in a local game from Choose over the name rows to
 * LocalMultiplayerNext. Both store the names before they load the board, which reads the choices
 * as it is created. Settings, bonus and offers hang beside this path.
 */
using Parlour.UI.Ludo;

namespace Parlour.Ludo;

/// <summary>
/// The menu of the older front end. It stores what the players choose, and the board reads it. No road of the game leads here;
/// developers open it with --edit.
/// </summary>
public sealed class MenuHandler : BoardScreen<UIPlainMenu>
{
    public const string Scene = "MENU";

    public const string NoOfPlayers = "NoOfPlayers", GameType = "GameType", PlayerColor = "PlayerColor";

    /// <summary>The kinds of game as they are stored.</summary>
    public const int WithComputers = 1, LocalGame = 2;

    const float SettingsTime = 0.3f;

    /// <summary>
    /// The index in the colour choice picks the letter. The board looks it up in "RBGY" for its
    /// quarter turns, so Y, index 1 here, gives 3 turns.
    /// </summary>
    static readonly string[] Colors = ["R", "Y", "G", "B"];

    readonly TextTable texts = new("ludo");
    bool isSettingOpen;

    sealed class MenuScene : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [new MenuHandler()];
    }

    protected override string Package => "Ludo";
    protected override Palette Table => Tables.Get(Tables.Enamel);

    static LudoSoundsManager Sounds => LudoSoundsManager.Instance;

    /// <summary>
    /// In the order of seats: both methods that walk over the rows take a row's index as its seat.
    /// </summary>
    UINameRow[] NameRows =>
        [ui.panelPlayer3Selection.name0, ui.panelPlayer3Selection.name1, ui.panelPlayer3Selection.name2, ui.panelPlayer3Selection.name3];

    /// <summary>Where the name of a seat is stored.</summary>
    public static string NameKey(int seat) => $"player{seat + 1}name";

    public static void Open()
    {
        // The two scenes load each other by name, so both are registered before the first is
        // loaded.
        App.Scenes.Add(Scene, () => new MenuScene());
        App.Scenes.Add(LudoUIManager.Scene, () => new LudoUIManager.GameScene());
        App.Scenes.Load(Scene);
    }

    protected override UIPlainMenu Make() => UIPlainMenu.CreateInstance();

    protected override void Created()
    {
        base.Created();
        (PopUps.Opening, PopUps.Seconds) = (OfflineMainMenuCanvas.PopIn, OfflineMainMenuCanvas.PopInTime);
        texts.Fill(ui);
        ui.escapePanel.title.Text = texts["leave_ludo"];
        InitializeSelection();
        LudoSoundsManager.StoreSwitches();
        Sounds.gameBK.Follow();
        BindChoices();
        BindSettings();
        BindOffers();
    }

    protected override void GoBack()
    {
        Sounds.PlayUIButtonClickSound();
        // Open settings use up the first press; only the next one asks about leaving.
        if (isSettingOpen)
            CloseSettingPanel();
        else
            PopUps.Open(ui.escapePanel);
    }

    /// <summary>Every visit begins with two players and red.</summary>
    static void InitializeSelection()
    {
        App.Store.Set(PlayerColor, Colors[0]);
        App.Store.Set(NoOfPlayers, 2);
    }

    void BindChoices()
    {
        var (computer, local, color) = (ui.panelPlayer2Selection, ui.panelPlayer3Selection, ui.panelPlayerColorSelection);
        OnClick(ui.btnComputer, () => Choose(WithComputers, computer, computer.players));
        OnClick(ui.btnLocal, () => Choose(LocalGame, local, local.players));
        foreach (var players in new[] { computer.players, local.players })
            players.count.Changed.Add(() =>
            {
                Sounds.PlayToggleClickSound();
                // The choice begins at two players: index 0 stores 2, index 2 stores 4.
                App.Store.Set(NoOfPlayers, players.count.SelectedIndex + 2);
                ShowNames();
            });
        color.colors.color.Changed.Add(() =>
        {
            Sounds.PlayToggleClickSound();
            App.Store.Set(PlayerColor, Colors[color.colors.color.SelectedIndex]);
        });

        OnClick(computer.btnNext, () => PopUps.Open(color));
        OnClick(color.btnPlay, StartGame);
        local.btnNext.Click.Add(LocalMultiplayerNext);
    }

    void Choose(int type, Component panel, UICountChoice players)
    {
        App.Store.Set(GameType, type);
        // Set before ShowNames, which reads the count back from the store. Together with the index
        // below it brings the panel back to two players, whatever was chosen before.
        App.Store.Set(NoOfPlayers, 2);
        players.count.SelectedIndex = 0;
        ShowNames();
        PopUps.Open(panel);
    }

    void ShowNames()
    {
        var count = App.Store.Int(NoOfPlayers, 2);
        // CornersFor returns four corners for any count, so hidden rows find an index too. With
        // two players the second row takes corner 2, the colour opposite red.
        foreach (var (seat, row) in NameRows.Index())
            (row.Visible, row.color.SelectedIndex) = (seat < count, LudoUIManager.CornersFor(count)[seat]);
    }

    /// <summary>A local game is always red's board. Names of players who don't take part stay as they were.</summary>
    void LocalMultiplayerNext()
    {
        // The rows are coloured by corner alone, which agrees with the board only at zero turns. A
        // colour left from the other path would turn it.
        App.Store.Set(PlayerColor, Colors[0]);
        foreach (var (seat, row) in NameRows.Index())
            if (row.Visible)
                App.Store.Set(NameKey(seat), row.input.Text);
        App.Scenes.Load(LudoUIManager.Scene);
    }

    void StartGame()
    {
        // Names all four seats whatever the count, since the board reads just the first ones that
        // play.
        for (var seat = 0; seat < 4; seat++)
            App.Store.Set(NameKey(seat), seat == 0 ? texts["you"] : string.Format(texts["plain_computer"], seat));
        App.Scenes.Load(LudoUIManager.Scene);
    }

    void BindSettings()
    {
        OnClick(ui.btnSetting, () =>
        {
            if (isSettingOpen)
                CloseSettingPanel();
            else
                OpenSettingPanel();
        });
        OnClick(ui.musicButton, () => Toggle(LudoSoundsManager.Music));
        OnClick(ui.soundButton, () => Toggle(LudoSoundsManager.Sound));
        ShowSettings();
    }

    /// <summary>
    /// Flips the switch first, so that the icons, which ShowSettings reads from it, show the new
    /// state.
    /// </summary>
    void Toggle(SoundSwitch which)
    {
        which.IsOn = !which.IsOn;
        Sounds.gameBK.Follow();
        ShowSettings();
    }

    void ShowSettings()
    {
        ui.musicButton.Icon = LudoSoundsManager.Music.IsOn ? "icon:Music" : "icon:MusicOff";
        ui.soundButton.Icon = LudoSoundsManager.Sound.IsOn ? "icon:VolumeHigh" : "icon:VolumeOff";
    }

    /// <summary>Both switches come out from behind their button.</summary>
    void OpenSettingPanel()
    {
        isSettingOpen = ui.musicButton.Visible = ui.soundButton.Visible = true;
        Slide(ui.musicButton, ui.btnSetting.Y + 84);
        Slide(ui.soundButton, ui.btnSetting.Y + 168);
    }

    void CloseSettingPanel()
    {
        isSettingOpen = false;
        // Each button hides only when it has arrived; the flag is already down, so a press
        // meanwhile opens them again.
        foreach (var button in new[] { ui.musicButton, ui.soundButton })
            Slide(button, ui.btnSetting.Y).OnComplete(() => button.Visible = false);
    }

    static Tween Slide(Element button, float to)
    {
        // An older slide would pull at Y as well, and after a quick reopening its OnComplete would
        // hide the button again.
        App.Tweens.Kill(button);
        return Tween.To(() => button.Y, y => button.Y = y, to, SettingsTime).By(Eases.BackOut).For(button);
    }

    void BindOffers()
    {
        var bonus = new DailyBonus(this, ui.dailyBonusPanel, coins => ui.scoreText.Text = $"{coins}");
        ui.scoreText.Text = $"{LudoScoreManager.Instance.GetCurrentScore()}";
        OnClick(ui.btnBonus, () =>
        {
            // Brings score, chest and countdown up to date before the panel appears.
            bonus.InitializeDailyBonus();
            PopUps.Open(ui.dailyBonusPanel, onBack: CloseBonus);
        });
        OnClick(ui.dailyBonusPanel.close_Button, CloseBonus);

        OnClick(ui.btnRate, MainAll.Rating2);
        ui.btnLike.Click.Add(Sounds.PlayUIButtonClickSound);
        new GenericInstallAction(ui.btnLike).SetThisButtonsURL(LudoRemoteSettings.Instance.SocialPageUrl);
        OnClick(ui.btnOnline, () =>
        {
            ui.onlineAppPanel.app.SelectedPage = App.Store.Int("parvenoflag") == 1 ? "installed" : "new";
            PopUps.Open(ui.onlineAppPanel);
        });
        OnClick(ui.onlineAppPanel.btnClose, PopUps.Close);
        new GenericInstallAction(ui.onlineAppPanel.btnInstall).SetThisButtonsURL(LudoRemoteSettings.Instance.OnlineAppUrl);
        OnClick(ui.moreGamesButton, () => PopUps.Open(ui.crossPromoPanel));
        OnClick(ui.crossPromoPanel.backButton, PopUps.Close);
        new CrossPromotionUtility(this, ui.crossPromoPanel, () => ui.moreGamesButton.Visible = true).Load();
        OnClick(ui.escapePanel.btnNo, PopUps.Close);
        OnClick(ui.escapePanel.btnYes, App.Current.Quit);

        // Serves the back action and the close button alike, so that neither leaves the countdown
        // running.
        void CloseBonus()
        {
            bonus.CloseBonusPanel();
            PopUps.Close();
        }
    }

    /// <summary>Lets something beat like a heart until it is stopped.</summary>
    public static Tween UIRectScaleAnimations(Element what) =>
        Tween.Run(t => what.SetScale(1 + 0.2f * t), 0.3f).By(Eases.BackInOut).Loop(-1, backAndForth: true).For(what);

    /// <summary>
    /// The sound is added first, then the action.
    /// </summary>
    static void OnClick(Element button, Action act)
    {
        button.Click.Add(Sounds.PlayUIButtonClickSound);
        button.Click.Add(act);
    }
}
