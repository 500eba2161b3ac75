using Parlour.UI.Ludo;
using static Parlour.Ludo.OfflineBoardManager;
using static Parlour.Ludo.OfflineGamePlayManager;

namespace Parlour.Ludo;

/// <summary>The menu of Ludo: who plays, which mode, which colours. It opens the board and leads back from it.</summary>
public sealed class OfflineMainMenuCanvas : BoardScreen<UIGame>
{
    /// <summary>How every panel opens.</summary>
    public static readonly Ease PopIn = new Curve((0, 0), (0.6f, 1.1f), (0.8f, 0.9f), (1, 1)) { RestsAtKeys = true };

    public const float PopInTime = 0.5f;

    readonly OfflineBoardManager boardManager = new();
    OfflineGameView? game;

    public TextTable Texts { get; } = new("ludo");

    /// <summary>Where the dice of the next game come from.</summary>
    public Random Random { get; set; } = Random.Shared;

    protected override string Package => "Ludo";
    protected override Palette Table => Tables.Get(Tables.Enamel);

    static LudoSoundManager Sounds => LudoSoundManager.Instance;

    /// <summary>Whoever leaves a game ends it: nothing of it is stored.</summary>
    public override bool IsMatchOver => game == null;

    protected override UIGame Make() => UIGame.CreateInstance();

    protected override void Created()
    {
        base.Created();
        (PopUps.Opening, PopUps.Seconds) = (PopIn, PopInTime);
        Texts.Fill(ui);
        LetButtonsClick(ui);
        BindMenu();
        BindPanels();
        BindPromotion();
        ShowSound();
        Open("menu", "choose_game");
    }

    /// <summary>Ends the running game with all its motions.</summary>
    public void EndGame()
    {
        game?.Destroy();
        game = null;
    }

    /// <summary>Asks before somebody leaves the table.</summary>
    public void AskToRemove(OfflinePlayerManager player, Action remove)
    {
        var panel = ui.removePlayerConfirmationPanel;
        panel.color.SelectedIndex = player.myTokensColor;
        panel.Text_Message.Text = string.Format(Texts["remove_player"], NameOf(player));
        panel.Button_Yes.Click.Clear();
        panel.Button_Yes.Click.Add(() =>
        {
            Sounds.PlayButtonClickSound();
            PopUps.Close();
            remove();
        });
        PopUps.Open(panel);
    }

    /// <summary>A sentence about a player. Whoever plays against the computer is spoken to.</summary>
    public string Say(OfflinePlayerManager player, string text) =>
        boardManager.IsWithComputer && !player.IsComputer ? Texts[text + "_you"] : string.Format(Texts[text], NameOf(player));

    /// <summary>Players at one table may leave their names out: then they are called after their colours.</summary>
    public string NameOf(OfflinePlayerManager player) =>
        player.playerName.Length > 0 ? player.playerName : Texts[GlobalStorage.playersColors[player.myTokensColor]];

    public void CloseRemovePlayerConfirmationPanel()
    {
        if (PopUps.Top == ui.removePlayerConfirmationPanel)
            PopUps.Close();
    }

    /// <summary>Shows all players in the order in which they have finished.</summary>
    public void OpenWinnerPanel(IReadOnlyList<OfflinePlayerManager> places)
    {
        var panel = ui.winnerPanel;
        foreach (var (place, row) in new[] { panel.row0, panel.row1, panel.row2, panel.row3 }.Index())
        {
            row.Visible = place < places.Count;
            if (!row.Visible)
                continue;
            row.color.SelectedIndex = places[place].myTokensColor;
            row.Title = NameOf(places[place]);
        }
        (panel.title.Text, panel.length.SelectedPage) = (Say(places[0], "won"), UISeat.LengthOf(NameOf(places[0])));
        // It is as high as its rows, and its middle stays where it is.
        var height = 274 + 90 * places.Count;
        (panel.Y, panel.Height) = (panel.Y + (panel.Height - height) / 2, height);
        PopUps.Open(panel, onBack: QuitGame, endsGame: true);
    }

    protected override void GoBack()
    {
        switch (ui.screen.SelectedPage)
        {
            case "mode": Open("menu", "choose_game"); break;
            case "computer" or "local": OpenMode(); break;
            case "board" when game!.Game.IsOver: break;
            case "board": AskToLeave(QuitGame); break;
            default: MainAll.BackMM(); break;
        }
    }

    protected override Component? OpenLeavingScreen()
    {
        if (game is not { Game.IsUnderWay: true })
            return null;
        PopUps.Open(ui.quitPanel, over: true);
        return ui.quitPanel;
    }

    protected override void OnKeys()
    {
        foreach (var key in App.Input.Keys)
            if (key is Key.Enter or Key.Space)
                game?.PressKey();
    }

    void LetButtonsClick(Component screen)
    {
        foreach (var child in screen.Children.OfType<Component>())
        {
            // The die has a sound of its own, and whether the switch can be heard is its own business.
            if (child is Button and not UIDice && child != ui.btnSound)
                child.Click.Add(Sounds.PlayButtonClickSound);
            LetButtonsClick(child);
        }
    }

    void BindMenu()
    {
        ui.btnBack.Click.Add(GoBack);
        ui.btnSound.Click.Add(HandleSound);
        ui.mainMenuPanel.btnComputer.Click.Add(() => OpenSelectModePanel(OfflineGamePlayWithLocalOrComputer.WITH_COMPUTER_PLAYER));
        ui.mainMenuPanel.btnLocal.Click.Add(() => OpenSelectModePanel(OfflineGamePlayWithLocalOrComputer.WITH_LOCAL_PLAYER));
        (ui.mainMenuPanel.btnComputer.about.Text, ui.mainMenuPanel.btnLocal.about.Text) = (Texts["computer_about"], Texts["local_about"]);

        var mode = ui.selectModePanel;
        mode.btnClassicInfo.Click.Add(() => OpenRules(OfflineGamePlayMode.CLASSIC_MODE));
        mode.btnQuickInfo.Click.Add(() => OpenRules(OfflineGamePlayMode.QUICK_MODE));
        mode.btnNext.Click.Add(NextFromModeSelectPanel);
        (mode.classicModeButton.about.Text, mode.quickModeButton.about.Text) = (Texts["classic_about"], Texts["quick_about"]);

        ui.computerModePanel.btnPlay.Click.Add(PlayGame);
        ui.computerModePanel.colors.color.Changed.Add(ShowChoice);
        ui.computerModePanel.players.count.Changed.Add(ShowChoice);
        ui.localModePanel.btnPlay.Click.Add(PlayGame);
        ui.localModePanel.colors.color.Changed.Add(ShowChoice);
        ui.localModePanel.players.count.Changed.Add(ShowChoice);
        foreach (var (seat, row) in NameRows.Index())
        {
            row.input.Prompt = Texts["type_name"];
            row.input.Submit.Add(() => LeadOn(seat + 1));
        }
    }

    void BindPanels()
    {
        var board = ui.gamePlayParentPanel;
        ui.TouchBegin.Add(touch =>
        {
            if (touch.Initiator is not Button && PopUps.Top == null)
                game?.Hurry();
        });
        board.btnRules.Click.Add(() => OpenRules(boardManager.offlineGamePlayMode));
        foreach (var (playerId, seat) in new[] { board.seat0, board.seat1, board.seat2, board.seat3 }.Index())
        {
            seat.DiceHandler.Click.Add(() => game?.PressDice());
            seat.Button_RemovePlayerFromBoard.Click.Add(() => game?.OpenRemovePlayerConfirmationPanel(playerId));
        }

        ui.rulesPanel.btnClose.Click.Add(PopUps.Close);
        ui.rulesPanel.btnOk.Click.Add(PopUps.Close);
        ui.quitPanel.Say(Texts["leave_game"], Texts["not_saved"], Texts["play_on"], Texts["leave"]);
        ui.quitPanel.btnStay.Click.Add(PopUps.Close);
        ui.quitPanel.btnLeave.Click.Add(LeaveAsAsked);
        ui.removePlayerConfirmationPanel.Button_No.Click.Add(PopUps.Close);
        ui.winnerPanel.btnAgain.Click.Add(PlayAgain);
        ui.winnerPanel.btnHome.Click.Add(QuitGame);
    }

    /// <summary>What leads to other apps is there only when a list of them has come.</summary>
    void BindPromotion()
    {
        var (menu, settings) = (ui.mainMenuPanel, LudoRemoteSettings.Instance);
        menu.moreGamesButton.Click.Add(() => PopUps.Open(ui.crossPromoPanel));
        menu.btnRate.Click.Add(MainAll.Rating2);
        menu.btnOnlineApp.Click.Add(() => PopUps.Open(ui.onlineAppPanel));
        ui.crossPromoPanel.backButton.Click.Add(PopUps.Close);
        ui.onlineAppPanel.btnClose.Click.Add(PopUps.Close);
        new GenericInstallAction(ui.onlineAppPanel.btnInstall).SetThisButtonsURL(settings.OnlineAppUrl);

        new CrossPromotionUtility(this, ui.crossPromoPanel, () =>
        {
            menu.moreGamesButton.Visible = menu.btnRate.Visible = true;
            menu.btnOnlineApp.Visible = settings.OnlineAppUrl.Length > 0;
        }).Load();
    }

    /// <summary>
    /// Opens a page of the menu. The finger meets it in its place at once; only the picture grows. It doesn't begin at nothing: between two
    /// pages the table must not lie bare.
    /// </summary>
    void Open(string page, string about)
    {
        ui.screen.SelectedPage = page;
        ui.about.Text = Texts[about];
        Component? panel = page switch
        {
            "menu" => ui.mainMenuPanel,
            "mode" => ui.selectModePanel,
            "computer" => ui.computerModePanel,
            _ => ui.localModePanel,
        };
        App.Tweens.Kill(panel);
        Tween.Run(t => panel.Show(t == 1 ? null : new(Scale: 0.75f + PopIn(t) / 4)), PopInTime).By(Eases.Linear).For(panel);
    }

    void OpenSelectModePanel(OfflineGamePlayWithLocalOrComputer way)
    {
        boardManager.currentGamePlayWithLocalOrComputer = way;
        ui.selectModePanel.mode.SelectedPage = "classic";
        OpenMode();
    }

    void OpenMode() => Open("mode", boardManager.IsWithComputer ? "computer" : "local");

    /// <summary>Every game begins with two players and red.</summary>
    void NextFromModeSelectPanel()
    {
        boardManager.offlineGamePlayMode = (OfflineGamePlayMode)ui.selectModePanel.mode.SelectedIndex;
        var (colors, players) = Choices;
        (colors.color.SelectedIndex, players.count.SelectedIndex) = (0, 0);
        ShowChoice();
        Open(boardManager.IsWithComputer ? "computer" : "local", ModeName);
    }

    /// <summary>The chosen mode as pages and texts call it.</summary>
    string ModeName => ui.selectModePanel.mode.SelectedPage;

    (UIColorChoice Colors, UICountChoice Players) Choices => boardManager.IsWithComputer
        ? (ui.computerModePanel.colors, ui.computerModePanel.players) : (ui.localModePanel.colors, ui.localModePanel.players);

    /// <summary>Takes over what is chosen, and shows who sits where in which colour.</summary>
    void ShowChoice()
    {
        var (colors, players) = Choices;
        (boardManager.boardSpriteIndex, boardManager.playerSize) = (colors.color.SelectedIndex, players.count.SelectedIndex + 2);
        var seated = boardManager.InitializePlayerOnBoard(Random.Shared).playerOnBoard;

        var preview = ui.computerModePanel.preview;
        preview.color.SelectedIndex = boardManager.boardSpriteIndex;
        foreach (var (playerId, token) in new[] { preview.token0, preview.token1, preview.token2, preview.token3 }.Index())
        {
            token.Visible = seated.Find(player => player.playerId == playerId) is { } player;
            if (token.Visible)
                token.color.SelectedIndex = (boardManager.boardSpriteIndex + playerId) % 4;
        }

        foreach (var (seat, row) in NameRows.Index())
        {
            row.Visible = seat < seated.Count;
            if (row.Visible)
                row.color.SelectedIndex = seated[seat].myTokensColor;
        }
    }

    UINameRow[] NameRows => [ui.localModePanel.name0, ui.localModePanel.name1, ui.localModePanel.name2, ui.localModePanel.name3];

    /// <summary>Enter leads from a name to the next one, and from the last into the game.</summary>
    void LeadOn(int seat)
    {
        var hasNext = seat < boardManager.playerSize;
        App.Stage.Focus = hasNext ? NameRows[seat].input : null;
        if (!hasNext)
            ui.localModePanel.btnPlay.FireClick();
    }

    void PlayGame()
    {
        boardManager.playerNames = [.. NameRows.Select((row, seat) => !boardManager.IsWithComputer ? PlayerName.Read(row.input.Text)
            : seat == 0 ? Texts["you"] : string.Format(Texts["computer_name"], seat))];
        ui.screen.SelectedPage = "board";
        ui.about.Text = $"{Texts[ModeName]} · {boardManager.playerSize} {Texts["many_players"]}";
        game = App.Scenes.Add(new OfflineGameView(this, boardManager));
        AdsAll.Instance.ShowInterstitial();
    }

    void OpenRules(OfflineGamePlayMode mode)
    {
        var panel = ui.rulesPanel;
        panel.mode.SelectedIndex = (int)mode;
        var name = panel.mode.SelectedPage;
        panel.title.Text = Texts[name];
        foreach (var (i, rule) in new[] { panel.rule0, panel.rule1, panel.rule2, panel.rule3, panel.rule4 }.Index())
            rule.Title = Texts[$"{name}_rule_{i}"];
        PopUps.Open(panel);
    }

    /// <summary>Begins the same game anew. It waits below the break that may come between the two.</summary>
    void PlayAgain()
    {
        PopUps.Close();
        EndGame();
        AdsAll.Instance.ShowInterstitial();
        PlayGame();
    }

    /// <summary>Leads from a game to the menu.</summary>
    void QuitGame()
    {
        PopUps.Close();
        EndGame();
        boardManager.Reset();
        Open("menu", "choose_game");
        AdsAll.Instance.ShowInterstitial();
    }

    void HandleSound()
    {
        LudoSoundManager.Switch.IsOn = !LudoSoundManager.Switch.IsOn;
        if (LudoSoundManager.Switch.IsOn)
            Sounds.PlayButtonClickSound();
        else
            Sounds.Stop();
        ShowSound();
    }

    void ShowSound() => ui.btnSound.Icon = LudoSoundManager.Switch.IsOn ? "icon:VolumeHigh" : "icon:VolumeOff";
}
