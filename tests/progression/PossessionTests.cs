/*
 * Gains or changes a bit of everything in one game and checks that a second game, begun over the
 * same folder, finds it again. Possessions turns the state into named texts and is taken three
 * times: before the play, after it, and after the next start. The first comparison demands that
 * each entry has changed, the second that none has been lost. The helpers in between play, solve,
 * collect and buy, and their order matters, as some things must be earned or opened before others.
 */
using Parlour.Chess;
using Parlour.Dice;
using Parlour.Domino;
using Parlour.G2048;
using Parlour.Solitaire;
using Parlour.Tests.Puzzles;
using Parlour.UI.Chess;
using Parlour.UI.Lobby;

namespace Parlour.Tests;

/// <summary>Everything that a player can own, gained in one night and looked for at the next start.</summary>
public sealed class PossessionTests : IDisposable
{
    /// <summary>
    /// Both starts read and write this one folder, which is how the second game gets to know what
    /// the first has done.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("parlour").FullName;

    /// <summary>
    /// Runs after the test, when both games have been disposed, and removes the folder with its
    /// contents.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Whatever_a_day_has_brought_is_there_again_at_the_next_start()
    {
        Dictionary<string, string> before, after;
        using (Begin("2026-05-04T23:59Z"))
        {
            // Whatever greets the player at the start is dismissed before the first state is
            // taken.
            HeadlessHost.Press(Key.Escape);
            before = Possessions();
            PlayBoardGames();
            // The board games fall on the 4th, the rest on the 5th, so the change of day happens
            // within a running game.
            while (App.Host.Now.Day == 4)
                HeadlessHost.Run(1);
            SolveStages();
            Collect();
            BuyMode();
            VisitShop();
            SolveSudoku();
            // Joined but not solved, so the last stage played is an unfinished one that the next
            // start can offer again. It has to come before the second state is taken.
            LobbyUtils.JoinGame(2, GameMode.NORMAL, GameName.ONE_LINE);
            after = Possessions();
        }
        // An entry that stayed the same would prove nothing at the next start, since a loss
        // couldn't be told from its beginning.
        AssertNone(after.Where(thing => thing.Value == before[thing.Key]).Select(thing => $"{thing.Key}: still {thing.Value}"));

        // Still the 5th, so that what counts by the day, such as the gift and the videos, isn't
        // renewed before it is compared.
        using var next = Begin("2026-05-05T09:00Z");
        var now = Possessions();
        AssertNone(after.Where(thing => thing.Value != now[thing.Key])
            .Select(thing => $"{thing.Key}: {thing.Value}, but after the next start {now[thing.Key]}"));
        // Enter takes the player on to the stage that was left open.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((GameName.ONE_LINE, GameMode.NORMAL), (GameSltInfo.name, GameSltInfo.mode));
    }

    /// <summary>
    /// Gathers the differences into one message, so a failed run names them together and not just
    /// the first.
    /// </summary>
    static void AssertNone(IEnumerable<string> losses) => Assert.True(!losses.Any(), string.Join('\n', losses));

    /// <summary>
    /// The caller disposes the app. Three seconds pass so that the start is through before anything
    /// is read or pressed.
    /// </summary>
    App Begin(string now)
    {
        var app = new App(new HeadlessHost(DateTimeOffset.Parse(now)), new Store(folder));
        Start.Begin();
        HeadlessHost.Run(3);
        return app;
    }

    /// <summary>What there is, by a name that a player would give it. A day of play changes all of it.</summary>
    static Dictionary<string, string> Possessions()
    {
        var (player, lobby, day, chess) = (CharModel.inst, LobbyModel.inst, DailyDataModel.inst, GDManager.Instance.Data);
        // Comes before the 2048 entries are read, so that they show what was stored and not what
        // the play has left in memory.
        SaveManager.Load();
        var things = new Dictionary<string, object>
        {
            ["coins"] = player.gold,
            ["free hints used"] = player.FreeTipCnt,
            ["level"] = player.level,
            ["experience"] = player.exp,
            ["theme"] = player.gameTheme,
            ["days, and in a row"] = (day.TotalLoginDay, day.ConsecutiveDay),
            ["videos left today"] = day.dailyVideoCount,
            ["gifts of this round"] = player.rewardDayCount,
            ["today's gift is taken"] = player.HasTakenReward(App.Host.Now.Date),
            ["today's wheel can turn"] = RouletteModel.inst.CanTurn,
            ["a mission was collected"] = MissionModel.inst.anyMissionReward,
            ["achievement points"] = AchieveModel.Inst._achievementPoint,
            ["open games"] = string.Join(' ', Games.All.Where(game => lobby.GetUnlockState(game) == UnlockState.UNLOCK)),
            ["bought modes"] = string.Join(' ', from game in Games.All
                                                from info in lobby.GetGameBrief(game).arrInfos
                                                where info.unlockCoin > 0 && lobby.GetUnlockCount(game, info.mode) > 0
                                                select $"{game} {info.mode}"),
            ["the last stage"] = (lobby.GetLastPlayGame(), lobby.GetLastPlayMode(), lobby.GetLastPlayStage(), lobby.IsLastPlayComplete()),
            ["the last game"] = (lobby.GetLastGame(), lobby.GetLastMode(lobby.GetLastGame())),
            ["chess: crowns"] = chess.coins,
            ["chess: boards"] = string.Join(' ', chess.unlockedThemes_Boards),
            ["chess: the chosen board"] = chess.selectedTheme_Boards,
            ["2048: look"] = StaticData2048.inst.themeChosen,
            ["2048: best score"] = StaticData2048.inst._bestScore[0],
            ["2048: the running game"] = StaticData2048.inst.savedgrid[0],
            ["domino: stars"] = DominoShop.inst.stars,
            ["domino: tables"] = string.Join(' ', DominoShop.inst.Backgrounds.Bought),
            ["domino: the chosen table"] = DominoShop.inst.Backgrounds.Chosen,
            ["Solitaire: stars"] = new SoluteProgress().Stars,
            ["Solitaire: best times"] = string.Join(' ', SoluteProgress.GetTopScore()),
            ["Solitaire: backs"] = Look.Backs.Chosen,
        };

        foreach (var type in BrainModel.inst.arrBrainType)
            things[$"brain: {type}"] = BrainModel.inst.GetBrainValue(type);
        foreach (var (id, mission) in MissionModel.inst.dicMissionInfo)
            things[$"mission: {id}"] = (mission.stageIndex, mission.checkCount);
        // Achievements with the same check share one entry, so a single change among them is
        // enough for the first comparison, while the loss of any one still shows in the second.
        foreach (var kind in Enumerable.Range(1, AchievementTemplateData.GetAchievementCount()).GroupBy(Kind))
            things[$"achievements: {kind.Key}"] = string.Join(' ', kind.Select(id =>
                $"{AchieveModel.Inst.GetProgress(id)}{(AchieveModel.Inst.IsAchievementCompleted(id) ? " (collected)" : "")}"));
        foreach (var game in Games.All)
        {
            // The modes of a game stand side by side in one text: solving EASY alone changes the
            // entry, yet a count lost in another mode would be noticed.
            things[$"{game}: solved stages"] = string.Join(' ', lobby.GetGameBrief(game).arrInfos.Select(info =>
                lobby.GetPassStageNum(game, info.mode)));
            var records = StageModel.inst.GetAllRecord(game)!.Values;
            things[$"{game}: best times"] = $"{records.Count}, {records.Sum(stage => stage.t)} s in all";
        }
        // The 0 stands in for an entry that hasn't been stored yet, so the first state can be read
        // from an empty folder.
        foreach (var entry in new[] { "g", "w", "b", "mi", "ma", "s", "a", "r", "y" })
            things[$"dice: {entry}"] = KesSaveManager.Instance[entry, 0];
        // Tuples and numbers become texts here, so values of different types are compared in the
        // same way and can be printed in the message.
        return things.ToDictionary(thing => thing.Key, thing => thing.Value.ToString()!);

        // An id without a row falls into a group with an empty name.
        static string Kind(int id) => AchievementTemplateData.GetData(id) is { } row
            ? $"{(AchievementCheckType)row.nCheckType} {(AchievementCheckID1)row.nCheckId}" : "";
    }

    /// <summary>Opens a window alone: a game that has just opened would announce itself over it.</summary>
    static T Open<T>(WindowId id) where T : Component
    {
        WindowManager.CloseAllWindow();
        WindowManager.Open(id);
        HeadlessHost.Run(1);
        return (T)WindowManager.Get(id)!.ContentPane!;
    }

    /// <summary>
    /// Adds the second that a click needs to show its effect, so that the next step can look for
    /// the window it opened.
    /// </summary>
    static void Click(Element element)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(1);
    }

    /// <summary>With its last digit the unfinished game is deleted and the solved one stored, both in one frame.</summary>
    static void SolveSudoku()
    {
        LobbyUtils.JoinGame(1, GameMode.NORMAL, GameName.SUDOKU);
        // Minutes of play count when they are full.
        HeadlessHost.Run(60);
        // The wheel may give one back.
        for (var hint = 0; hint < 2; hint++)
        {
            // Two hints are taken, so that one is still used up if the wheel has given one back.
            // Escape closes what the hint has opened before the next click.
            HeadlessHost.Click("comAdTips");
            HeadlessHost.Run(0.5f);
            HeadlessHost.Press(Key.Escape);
        }
        SudokuPlayTests.FillRight(SudokuPlayTests.Open);
    }

    static void PlayBoardGames()
    {
        // Set before chess is opened, so that the board chosen below can be paid for.
        GDManager.Instance.Data.coins = 25;
        MyMainAll.Instance.PlayChess();
        HeadlessHost.Run(0.5f);
        Click(App.Scenes.Objects.OfType<ChessMenuManager>().Single().ui.design);
        // The second board, because the first would hardly count as a change; the purchase has to
        // be confirmed in the alert on top.
        Click(((UIDesignManager)PopUp.Top!.Content).boardsContainer.GetChildAt(1));
        Click(((UIAlert)PopUp.Top!.Content).ButtonYes);
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);

        var sheet = new KesPlayerManager(new(Random.Shared));
        sheet.Write(Figures.Yatzy, Figures.YatzyPoints);
        sheet.Write(0, 5);
        // The sheet is filled before it is saved, because the stored dice entries are taken from
        // this call.
        KesSaveManager.Instance.SaveGame(sheet, true, 0);

        SaveManager.SaveTheme(2);
        (StaticData2048.inst._bestScore[0], StaticData2048.inst.savedgrid[0]) = (900, "2-4-0-0-0-0-0-0-0-0-0-0-0-0-0-0-4");
        // The score and the grid are put into the shared data first; this call is what brings them
        // into the store.
        SaveManager.SaveGame(false);

        // Stars are won before the table is bought with them.
        DominoShop.inst.WinStar();
        DominoShop.inst.WinStar();
        DominoShop.inst.Buy(DominoShop.inst.Backgrounds, 1);

        new SoluteProgress { CurrentLevel = 0 }.SavePoint(90);
        SoluteProgress.SaveTopScore(120);
        Look.Backs.Choose(2);
    }

    /// <summary>The first mode of every game, and one game as a whole.</summary>
    static void SolveStages()
    {
        // The mode condition stands in the innermost loop: for modes other than EASY it fails at
        // the first stage, unless the game is ONE_LINE, which is solved to its end.
        foreach (var game in Games.All)
            foreach (var info in LobbyModel.inst.GetGameBrief(game).arrInfos)
                for (var stage = 1; stage <= info.stageNum && (info.mode == GameMode.EASY || game == GameName.ONE_LINE); stage++)
                {
                    (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (game, info.mode, stage);
                    // No window is opened. The selection set just before tells which game and mode
                    // the stage belongs to, so it must be complete before this call.
                    GamePlayMonitor.CompleteGame(stage);
                }
    }

    /// <summary>
    /// Must follow the solved stages, which fill the missions and achievements collected here.
    /// </summary>
    static void Collect()
    {
        Click(Open<UISevenDayReward>(WindowId.LB_SEVENT_REWARD).btnObtain);
        // Turns until no turn is left, even if a turn wins another; afterwards the entry about
        // today's wheel has changed.
        while (RouletteModel.inst.CanTurn)
            Click(Open<UIRoulette2Frame>(WindowId.ROULETTE2).btnStartRoulette);
        Click(Open<UI.Mission.UIMissionFrame>(WindowId.MISSION).btnAllReward);
        Click(((UIAchievementRender)Open<UIAchievementFrame>(WindowId.LB_ACHIEVEMENT).lstAchievement.GetChildAt(0)).btnReceive);
    }

    /// <summary>Watches a film for coins, and takes another theme.</summary>
    static void VisitShop()
    {
        Open<Component>(WindowId.PURCHASE);
        HeadlessHost.Click("ShopPanel.btnVideo");
        // Long enough for the film to end, as the coins and the count of videos depend on that.
        HeadlessHost.Run(16);
        // The list shows the themes in the order of their numbers, so the enum value serves as the
        // index.
        Click(((UI.Hub.UIShopPanel)App.Root.GetChild("ShopPanel")!).frmGameTheme.lstTheme.GetChildAt((int)GameTheme.NIGHT));
    }

    /// <summary>
    /// FLOW has been solved in EASY alone at this point, so HARD is still closed and has to be
    /// bought; the coins come from what was solved and collected before.
    /// </summary>
    static void BuyMode()
    {
        WindowManager.Open(WindowId.LB_GAME_MODE_UNLOCK, null, GameName.FLOW, GameMode.HARD, null, null);
        HeadlessHost.Run(1);
        HeadlessHost.Click("AskWindow.btnConfirm");
    }
}
