/*
 * Builds the chess menu and keeps what it shows in step with the saved data. Created wires the
 * buttons, fills the row of tools and draws the state once; Started then reads which game was left
 * and, for a mini or daily one, reopens its list. Every pop-up that goes through Open refreshes
 * the menu when it closes, so the pop-ups need not report what they changed. GD carries the shared
 * state: gameType and freeGame tell where the player comes from, and Data holds progress,
 * difficulty and the stored classic game.
 */
using Parlour.UI.Board;
using Parlour.UI.Chess;
using static Parlour.Chess.ChessGameManager;

namespace Parlour.Chess;

/// <summary>The menu of chess: the classic game, the lists of small boards, and what else there is to see.</summary>
public sealed class ChessMenuManager : ChessScreen<UIMenu>
{
    /// <summary>
    /// Matches the four swatches filled in Refresh.
    /// </summary>
    const int BoardsShown = 4;

    static GDManager GD => GDManager.Instance;

    protected override UIMenu Make() => UIMenu.CreateInstance();

    protected override void Created()
    {
        base.Created();
        ui.btnBack.Click.Add(Pressed(Leave));
        ui.classic.btnPlay.Click.Add(Pressed(() => OnGameButtonPressed((int)GameType.Classic)));
        ui.classic.difficulty.Click.Add(Pressed(OpenSettings));
        // Goes through the play button's own click, which already makes the sound, so this one
        // isn't wrapped in Pressed.
        ui.classic.board.Click.Add(ui.classic.btnPlay.FireClick);
        ui.mini.Click.Add(Pressed(() => OnGameButtonPressed((int)GameType.Mini)));
        ui.daily.Click.Add(Pressed(() => OnGameButtonPressed((int)GameType.Daily)));
        ui.design.Click.Add(Pressed(() => Open(UIDesignManager.CreateInstance())));
        ShowTools();
        UpdateWhatsNewButton();
        Refresh();
    }

    /// <summary>Back from a mini or daily board, its list stands open.</summary>
    protected override void Started()
    {
        // A free game leaves gameType at Classic or whatever it was, so freeGame decides only in
        // the last case. Child 0 of the tools is the free game because ShowTools lists it first;
        // moving that entry means changing this index.
        App.Stage.LeadBackTo(GD.gameType switch
        {
            GameType.Mini => ui.mini,
            GameType.Daily => ui.daily,
            _ => GD.freeGame == null ? ui.classic.btnPlay : ui.tools.GetChildAt(0),
        });
        // Cleared only after the switch above has read it; otherwise a return from a free game
        // would lead to the play button.
        GD.freeGame = null;
        if (GD.gameType != GameType.Classic)
            ShowGamePopup(GD.gameType, isAutomatic: true);
    }

    public void OnGameButtonPressed(int gameNumber)
    {
        // Stored before the list opens, since Started reads it to find the way back from the
        // board.
        GD.gameType = (GameType)gameNumber;
        ShowGamePopup(GD.gameType, isAutomatic: false);
    }

    /// <param name="gameType">The kind of game.</param>
    /// <param name="isAutomatic">It only stands there again: without a motion and a sound.</param>
    public void ShowGamePopup(GameType gameType, bool isAutomatic)
    {
        if (gameType == GameType.Classic)
        {
            // Only a game that is being played and not over leads to the question; a null board
            // fails the pattern too and starts a new game.
            if (GD.Data.classicBoard is { playing: true, isClassicBoardGameOver: false } stored)
                AskWhetherToContinue(stored);
            else
                StartNewGame();
            return;
        }

        var list = Open(gameType == GameType.Mini ? UIMinigameManager.CreateInstance() : UIDailyManager.CreateInstance());
        (list._showingStyle, list._closingStyle) = (isAutomatic ? PopUp.AppearanceStyle.Instant : PopUp.AppearanceStyle.Slide_Right,
            PopUp.AppearanceStyle.Slide_Right);
        (list._showingEase, list._closingEase) = (Eases.CubicOut, Eases.CubicOut);
        // It covers the whole window, so nothing lies beside it.
        list._touchOutsideToRemove = false;
        if (isAutomatic)
        {
            list._showingSound = null;
            // Its arrow lies where the board's was.
            App.Stage.QuestionAsked(list.Content.GetChild("btnClose"));
        }
    }

    void AskWhetherToContinue(CustomBoard stored)
    {
        var choice = UIClassicGamePopup.CreateInstance();
        var popup = PopUp.ShowPopup(choice);
        // The second question depends on IsBegun, so a stored game without a beginning to lose is
        // replaced at the first press.
        AskTwice(choice.btnNew, () => UIClassicGamePopup.BeginAnew(popup), Click, when: () => stored.IsBegun());
        popup.OnPopupClosedCallback += _ =>
        {
            // The decision is read when the pop-up closes: only Yes starts a new game here, and
            // any other way of closing leaves the stored one alone.
            if (popup.PressedButtonWithID == PopUp.PressedButtonID.Yes)
                StartNewGame();
        };
    }

    protected override void Leave() => MainAll.BackMM();

    public static void StartNewGame() => SceneFader.Instance.ChangeSceneWithFade(ChessRoom.Board);

    /// <summary>Opens a pop-up that may change what the menu shows.</summary>
    PopUp Open(Component content)
    {
        var popup = PopUp.ShowPopup(content);
        popup.OnPopupClosedCallback += _ => Refresh();
        return popup;
    }

    void OpenSettings() => Open(UISettingsPopup.CreateInstance());

    /// <summary>
    /// Wraps an action so that the click sounds before it runs, even if the action opens a pop-up
    /// or changes the scene.
    /// </summary>
    static Action Pressed(Action act) => () =>
    {
        Click();
        act();
    };

    void ShowTools()
    {
        (string Text, string Icon, Action Act)[] tools =
        [
            ("free_game", "ChessPawn", () => Open(UIcgMenuScript.CreateInstance())),
            ("stats", "ChartBar", () => Open(UIStatsPopup.CreateInstance())),
            ("sound", "VolumeHigh", () => Open(UISoundPopup.CreateInstance())),
            ("settings", "Cog", OpenSettings),
            .. GKManager.Instance.IsOn ? [("leaderboards", "Trophy", LeaderboardScreens.ShowAllLeaderboards)]
                : Array.Empty<(string, string, Action)>(),
        ];
        // Shares the row evenly after taking off the gaps: a row of 500 with gaps of 10 and five
        // tools gives (500 - 40) / 5 = 92 each. Without leaderboards there are four tools, and
        // each grows wider.
        var width = (ui.tools.Width - (tools.Length - 1) * ui.tools.ColumnGap) / tools.Length;
        ui.tools.ItemRenderer = (i, item) =>
        {
            var tool = (UIBtnTool)item;
            (tool.Title, tool.Icon) = (ChessText.Get(tools[i].Text), "icon:" + tools[i].Icon);
            tool.Width = width;
            // Each rendering adds a handler, so the list is filled just once, from Created.
            tool.Click.Add(Pressed(tools[i].Act));
        };
        ui.tools.ItemCount = tools.Length;
    }

    /// <summary>News for those who try a new version: they open by themselves once.</summary>
    void UpdateWhatsNewButton()
    {
        if (!MyDef.ENABLE_developmentMode)
            return;
        ui.btnNews.Visible = true;
        ui.btnNews.Title = ChessText.Get("news_button", MyDef.appBuildVersion);
        ui.btnNews.Click.Add(Pressed(() => Open(UIWhatsNew.CreateInstance())));
        // The saved version is the mark that the news has been shown; once it equals the running
        // one, only the button opens them.
        if (GD.Data.appBuildVersion == MyDef.appBuildVersion)
            return;
        // Saved before the pop-up opens, so the news counts as seen even if the program ends while
        // it is showing.
        GD.Data.appBuildVersion = MyDef.appBuildVersion;
        GD.SaveData();
        Open(UIWhatsNew.CreateInstance());
    }

    /// <summary>
    /// Reads everything anew from the saved data, so it can run after any change and in any number.
    /// </summary>
    void Refresh()
    {
        var data = GD.Data;
        ui.purse.Refresh();
        // Null stands for no game to continue: the picture then shows a default cgBoard, and
        // StateOf gets the null.
        var board = data.classicBoard is { playing: true, isClassicBoardGameOver: false } running ? running : null;
        var position = board == null ? new() : new cgBoard([.. board.piecePlacements], board.width, board.height);
        ui.classic.board.Content = new ChessBoardPicture(position, 40, 14, hasPieces: true);
        ui.classic.board.IsKept = true;
        ui.classic.state.Text = UIClassicGamePopup.StateOf(board);
        ui.classic.difficulty.face.pips.SelectedPage = $"{data.difficulty}";
        // The difficulty is saved counting from 1 but its texts count from 0: a saved 1 selects
        // page "1" and the text "difficulty_0".
        ui.classic.difficulty.Title = ChessText.Get($"difficulty_{data.difficulty - 1}");

        var (won, all) = (data.miniGamesStars.Count(stars => stars > 0), GameConfig.miniGamesArray.Length);
        ui.mini.won.Text = ChessText.Get("mini_won", won, all);
        (ui.mini.bar.Max, ui.mini.bar.Value) = (all, won);
        // The limit keeps the index inside the array once all is unlocked: with 30 boards and a
        // value of 30 it reads number 29. If no board can be read, the picture stays as it was.
        if (GameConfig.ReadBoard(GameConfig.miniGamesArray, Math.Min(data.lastMiniGameUnlocked, all - 1)) is { } next)
            ui.mini.board.ShowBoard(next, 8);

        // The bar spans the whole month, not just the days so far: 12 wins in a month of 30 days
        // give 12 of 30.
        var (today, days) = (GDManager.Today, DailyManager.CountWon(GDManager.Today));
        ui.daily.day.Text = $"{today.Day}";
        ui.daily.won.Text = ChessText.Get("daily_won", days, DailyManager.MonthName(today));
        (ui.daily.bar.Max, ui.daily.bar.Value) = (today.LastDayOfMonth().Day, days);

        ui.design.count.Text = ChessText.Get("design_count", GameConfig.boardThemes.Length, GameConfig.pieceThemes.Length);
        var chosen = DesignTheme.GetSelectedTheme(DesignTheme.Type.Board);
        Graph[] swatches = [ui.design.swatch0, ui.design.swatch1, ui.design.swatch2, ui.design.swatch3];
        // False sorts before true and the sort is stable, so the chosen theme comes first and the
        // others keep their order: with A to E and D chosen, the swatches show D, A, B, C. Zip
        // stops at the shorter side, so fewer themes leave the last swatches untouched.
        foreach (var (swatch, theme) in swatches.Zip(GameConfig.boardThemes.OrderBy(theme => theme != chosen).Take(BoardsShown)))
            swatch.Content = new ThemeSwatch(theme,
                theme == chosen ? DesignTheme.GetSelectedTheme(DesignTheme.Type.Pieces) : null, swatch.Width);
    }
}
