/*
 * Checks how the lobby settles which modes and games are open, how far a player has got and where
 * he goes on. A test seeds the store or plays stages through LobbyUtils and GamePlayMonitor, then
 * checks the answers of LobbyModel, the entries in App.Store, or the stage that GameSltInfo names
 * after a press in the hub. Each test makes a TestGame and disposes it at its end. Those with a
 * bare TestGame call Init4Dev before they question the model; those that begin with InLobby do
 * not.
 */
namespace Parlour.Tests;

public sealed class ProgressTests
{
    /// <summary>
    /// Asked anew at each use, so a test can't hold on to the model of a game that has ended.
    /// </summary>
    static LobbyModel Model => LobbyModel.inst;

    /// <summary>
    /// A price of 0 opens the whole mode whatever is stored, so a stored 3 becomes 40. With a price
    /// the trial matters: 6 of 10 trial stages stay 6, but 12 is more than the trial gives, counts
    /// as bought and becomes 40.
    /// </summary>
    [Theory]
    // Flow's third mode costs 100 coins and has 40 stages.
    [InlineData(null, 100, 0, 0)]
    [InlineData(0, 100, 0, 0)]
    [InlineData(40, 100, 0, 40)]
    [InlineData(6, 100, 10, 6)]
    [InlineData(12, 100, 10, 40)]
    [InlineData(null, 0, 0, 40)]
    [InlineData(3, 0, 0, 40)]
    public void A_mode_is_free_bought_or_on_trial(int? stored, int price, int trial, int open)
    {
        using var game = new TestGame();
        Model.Init4Dev();
        var info = Model.GetLevelInfo(GameMode.HARD, GameName.FLOW);
        (info.unlockCoin, info.freeUnlock) = (price, trial);
        // Null leaves the store without a count, which is another case than a stored 0, though
        // both must give 0 while the mode costs coins.
        if (stored is { } count)
            Model.SaveUnlockCount(GameName.FLOW, GameMode.HARD, count, false);
        Assert.Equal(open, Model.GetUnlockCount(GameName.FLOW, GameMode.HARD));
        // The fallback of -1 tells a missing entry from a stored 0: the answer must have been
        // written down, even where nothing was saved before.
        Assert.Equal(open, App.Store.Int("unlockFLOW_HARD", -1));
    }

    [Theory]
    [InlineData(4, UnlockState.LOCK)]
    [InlineData(5, UnlockState.UNLOCK)]
    public void The_first_question_settles_whether_a_game_is_open(int level, UnlockState state)
    {
        using var game = new TestGame();
        Model.Init4Dev();
        CharModel.inst.level = level;
        Assert.Equal(state, Model.GetUnlockState(GameName.ESCAPE));
        // Turns 4 into 5 and 5 into 4, so the level now speaks for the opposite state and an
        // unchanged answer must come from the first question.
        CharModel.inst.level = 9 - level;
        Assert.Equal(state, Model.GetUnlockState(GameName.ESCAPE));
        Assert.Equal((int)state, App.Store.Int("GameUnlock14", -1));
    }

    /// <summary>
    /// Solved stages are "game mode stage" in their order; "look" only enters one, and "begin" leaves it with a move on its board. Some
    /// levels are lost afterwards.
    /// </summary>
    [Theory]
    [InlineData("FLOW EASY 1,FLOW NORMAL 1", "FLOW NORMAL 2")]
    // Nobody has to begin with the lesson.
    [InlineData("look FLOW EASY 1,FLOW NORMAL 1", "FLOW NORMAL 2")]
    [InlineData("FLOW_EXTEND EASY 1", "FLOW_EXTEND EASY 2")]
    [InlineData("FLOW NORMAL 1,FLOW EASY 1", "FLOW EASY 2")]
    [InlineData("FLOW EASY 1,FLOW NORMAL 1,FLOW EASY 1,look FLOW HARD 1", "FLOW NORMAL 2")]
    [InlineData("FLOW EASY 1,FLOW_EXTEND EASY 1,look FLOW EASY 2", "FLOW_EXTEND EASY 2")]
    [InlineData("FLOW EASY 1-3,begin FLOW NORMAL 1,look FLOW HARD 1", "FLOW NORMAL 1")]
    [InlineData("FLOW EASY 1,begin FLOW_EXTEND EASY 1", "FLOW_EXTEND EASY 1")]
    [InlineData("begin FLOW NORMAL 1", "FLOW NORMAL 1")]
    [InlineData("begin FLOW_EXTEND EASY 1", "FLOW_EXTEND EASY 1")]
    // Who has begun with a harder mode isn't taught any more, even if he has turned to the easiest since.
    [InlineData("FLOW NORMAL 1,begin FLOW EASY 1", "FLOW EASY 1")]
    // Who plays a solved stage again gets no further there.
    [InlineData("FLOW EASY 1,FLOW NORMAL 1,begin FLOW EASY 1", "FLOW NORMAL 2")]
    [InlineData("FLOW_EXTEND EASY 1,FLOW EASY 1,FLOW_EXTEND EASY 1", "FLOW EASY 2")]
    [InlineData("FLOW EASY 1,FLOW_EXTEND EASY 1-40,FLOW_EXTEND NORMAL 1-40,FLOW_EXTEND HARD 1-40,FLOW_EXTEND ELITE 1-40", "FLOW EASY 2")]
    [InlineData("FLOW_EXTEND EASY 1,FLOW EASY 1-40,FLOW NORMAL 1-40,FLOW HARD 1-40,FLOW ELITE 1-40,FLOW ELITE2 1-40,FLOW EXPERT 1-40",
        "FLOW_EXTEND EASY 2")]
    [InlineData("FLOW EASY 1,FLOW_EXTEND EASY 1", "FLOW EASY 2", GameName.FLOW_EXTEND)]
    [InlineData("FLOW_EXTEND EASY 1", "FLOW EASY 1", GameName.FLOW_EXTEND)]
    // A whole mode opens the next one; behind the last come those that were left out.
    [InlineData("SUDOKU EASY 1,SUDOKU NORMAL 1-60", "SUDOKU HARD 1")]
    [InlineData("SUDOKU EASY 1,SUDOKU ELITE 1-60", "SUDOKU EASY 2")]
    public void A_game_goes_on_where_the_player_has_last_got_on(string played, string next, GameName lost = GameName.DEF)
    {
        using var game = TestGame.InLobby();
        // The predicate below captures this variable and not its value, so levels can be lost
        // later without registering the puzzle again. DEF stands for no loss.
        var missing = GameName.DEF;
        FakePuzzle.Add((name, _, _) => name != missing);
        foreach (var words in played.Split(',').Select(play => play.Split(' ')))
        {
            // Counted from the end because the first word is optional: "look FLOW EASY 2" and
            // "FLOW EASY 2" both yield FLOW, EASY and 2.
            var (name, mode) = (Enum.Parse<GameName>(words[^3]), Enum.Parse<GameMode>(words[^2]));
            var stages = Array.ConvertAll(words[^1].Split('-'), int.Parse);
            for (var stage = stages[0]; stage <= stages[^1]; stage++)
            {
                LobbyUtils.JoinGame(stage, mode, name);
                if (words[0] == "begin")
                {
                    // The mark has to be set before the stage is left, otherwise this would be no
                    // more than a look.
                    Model.SetLastPlayBegun(true);
                    Model.LeaveLastPlay();
                }
                else if (words[0] != "look")
                    GamePlayMonitor.CompleteGame();
            }
        }

        missing = lost;
        var first = LobbyUtils.FirstSet(Enum.Parse<GameName>(next.Split(' ')[0]));
        WindowManager.CloseAllWindow();
        LobbyUtils.GoToLobby(hasNews: false);
        HeadlessHost.Run(1);
        HeadlessHost.Click(((UI.Hub.UIPuzzleTile)App.Root.Find($"HubMenu.{first}")!).lead);
        Assert.Equal(next, $"{GameSltInfo.name} {GameSltInfo.mode} {GameSltInfo.num}");

        // The list of modes must point to the same place as the hub did, with exactly one row
        // marked as next.
        LobbyUtils.BackToLobby();
        MyMainAll.Instance.Play(first);
        var modes = Lobby.LobbyWorld.Pane<UI.Lobby.UIGameModeFrame>(WindowId.LB_GAME_MODE);
        var lead = Assert.Single(modes.lstGameMode.Children.OfType<UI.Lobby.UIGameModeRender>(), row => row.ctrlNext.SelectedPage == "yes");
        // A row's place in the list is read as the number of its mode. The stage is cut off the
        // expectation, so "FLOW NORMAL 2" is compared as "FLOW NORMAL".
        Assert.Equal(next[..next.LastIndexOf(' ')], $"{GameSltInfo.name} {(GameMode)modes.lstGameMode.GetChildIndex(lead)}");
    }

    /// <summary>An old record tells only which stage was played last. Later starts must not take a mere look for it.</summary>
    [Theory]
    // Whoever had a look at a harder mode long ago goes on in the one that was played last.
    [InlineData(30, 2, GameName.FLOW, GameName.FLOW_EXTEND, "FLOW EASY")]
    // In the game that was played last nothing was solved.
    [InlineData(3, 8, GameName.SUDOKU, GameName.FLOW, "FLOW NORMAL")]
    [InlineData(0, 0, GameName.SUDOKU, GameName.FLOW, "FLOW_EXTEND EASY")]
    public void An_old_record_goes_on_with_the_stage_that_was_played_last(int easy, int normal, GameName last, GameName look, string next)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            store.Set("PassFLOW_EASY", easy);
            store.Set("PassFLOW_NORMAL", normal);
            store.Set("PassFLOW_EXTEND_EASY", 1);
            store.Set(PrefsDef.LAST_PLAY_GAME, (int)last);
            store.Set(PrefsDef.LAST_PLAY_MODE, (int)GameMode.EASY);
        });
        FakePuzzle.Add();
        // Entered but neither solved nor begun. In the row with 3 and 8 this look at FLOW EASY
        // must not outweigh the 8 stages solved in NORMAL.
        LobbyUtils.JoinGame(2, GameMode.EASY, look);
        App.Scenes.Load(SceneDef.LOBBY);
        HeadlessHost.Run(1);
        var set = LobbyModel.inst.GetGotOnSet(GameName.FLOW);
        Assert.Equal(next, $"{set} {LobbyUtils.ModeToGoOnWith(set)!.mode}");
    }

    /// <summary>
    /// A lower count is ignored unless forced: after 5, a plain 3 leaves 5 in the store, and the
    /// same 3 with force replaces it.
    /// </summary>
    [Fact]
    public void Pass_counts_fall_only_by_force()
    {
        using var game = new TestGame();
        Model.Init4Dev();
        foreach (var (count, force, kept) in new[] { (5, false, 5), (3, false, 5), (3, true, 3) })
        {
            Model.SavePassStageNum(GameName.TANGRAM_SHAPES, GameMode.NORMAL, count, force);
            Assert.Equal(kept, App.Store.Int("PassTANGRAM_SHAPES_NORMAL"));
        }
        // The three stages left by the forced save count as passed, but they don't fill the mode,
        // so no mode counts as passed.
        Assert.Equal((3, 0), (Model.FetchPassCount(), Model.FetchPassModeCount(GameName.TANGRAM_SHAPES)));
    }

    /// <summary>
    /// The stored link need only be the end of an advertised one. "of-weaving" fits the link added
    /// for WEAVE_LINE, so 15 moves to the front while 9 and 2 keep their order; a link that fits no
    /// game changes nothing. The stored text stays in either case.
    /// </summary>
    [Theory]
    [InlineData("", "9,2,15", "")]
    [InlineData("of-weaving", "15,9,2", "of-weaving")]
    [InlineData("of-elsewhere", "9,2,15", "of-elsewhere")]
    public void An_advertised_game_comes_first(string link, string order, string kept)
    {
        using var game = new TestGame(store => store.Set(PrefsDef.AD_IMPORT_LINK, link));
        Model.Init4Dev();
        CharModel.inst.level = 9;
        Model.GetGameBrief(GameName.WEAVE_LINE).arrAdLinks.Add("https://example.org/of-weaving");
        Assert.Equal(order, string.Join(',', Model.FormateGameOrderFromImportAd([9, 2, 15])));
        Assert.Equal(kept, App.Store.Text(PrefsDef.AD_IMPORT_LINK));
    }
}
