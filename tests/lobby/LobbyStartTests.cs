/*
 * Checks what the start of the game makes of the stored progress: for a new player, for one with
 * old records, and for counts, records or a configuration that don't agree. The tests fill the
 * store in a callback before the game starts, let the start run, and read the result from the
 * models, the store and the open windows. Where something has to change between construction and
 * start-up, they create TestGame directly and call HeadlessHost.Run themselves.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public sealed class LobbyStartTests
{
    [Fact]
    public void A_new_player_begins_with_the_open_games()
    {
        using var game = TestGame.InLobby();
        Assert.Empty(game.Complaints);
        Assert.Equal((1, 0), (CharModel.inst.level, CharModel.inst.exp));
        // Compared as a sequence, so the names must stand in the order of Games.All.
        Assert.Equal([GameName.MAZE_DASH, GameName.TANGRAM_SHAPES, GameName.FILL_ONE_LINE, GameName.ESCAPE, GameName.WEAVE_LINE,
            GameName.ONE_LINE_CURVE,
            GameName.MOONIE, GameName.FOLDING_BLOCKS], Games.All.Where(name => LobbyModel.inst.GetUnlockState(name) == UnlockState.LOCK));
        Assert.True(WindowManager.Opened(WindowId.LOBBY));
    }

    [Fact]
    public void A_player_of_300_stages_finds_them_all()
    {
        // 40 in each of five modes of Flow, and 100 in Sudoku. Their counts weren't kept then, nor could games be locked.
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.FIRST_AWAKE_TIME, "1700000000");
            // Five modes of 40 and, below, two of 50 make 200 + 100 = 300. No counts are stored,
            // so they have to come from the records.
            store.Set("FLOW", Records(5, 40));
            store.Set("sudoku", Records(2, 50));
        });

        // 300 stages bring 3000 points, 10 each. The first 500 lead to level 6; the other 2500 pay
        // for 15 levels of 160 with 100 left, hence level 21 and 100 below.
        Assert.Equal(300, LobbyModel.inst.FetchPassCount());
        Assert.Equal(5, LobbyModel.inst.FetchPassModeCount(GameName.FLOW));
        Assert.All(Games.All, name => Assert.Equal(UnlockState.UNLOCK, LobbyModel.inst.GetUnlockState(name)));

        // 3000 points of experience: 500 for the first five levels, then 160 each.
        Assert.Equal((21, 100), (CharModel.inst.level, CharModel.inst.exp));
        // The records fill the first five modes, so the search must pass over them and stop at
        // stage 1 of EXPERT.
        LobbyUtils.GetFirstNotPassLevel(GameName.FLOW, out var mode, out var stage);
        Assert.Equal((GameMode.EXPERT, 1), (mode, stage));
    }

    [Fact]
    public void The_level_that_opens_a_game_announces_it()
    {
        // Locked at first; the passes are worth level 3.
        using var game = new TestGame(store =>
        {
            foreach (var locked in new[] { "GameUnlock13", "GameUnlock16", "GameUnlock4" })
                store.Set(locked, (int)UnlockState.LOCK);
            // At 10 points a stage, 14 passes are worth 140 points.
            store.Set("PassFLOW_EASY", 14);
            store.Set("IsPassStageInit", 1);
        }, begin: true);

        // The predicate leaves FILL_ONE_LINE without a puzzle. The game is unlocked all the same,
        // but its announcement stays in the store while the other game's is shown.
        FakePuzzle.Add((name, _, _) => name != GameName.FILL_ONE_LINE);
        HeadlessHost.Run(3);
        Assert.Equal(3, CharModel.inst.level);
        Assert.Equal(UnlockState.UNLOCK, LobbyModel.inst.GetUnlockState(GameName.FILL_ONE_LINE));
        Assert.Equal(UnlockState.LOCK, LobbyModel.inst.GetUnlockState(GameName.MAZE_DASH));

        // The first of the two isn't there, so it waits.
        Assert.True(WindowManager.Opened(WindowId.GAME_OPEN));
        Assert.Equal("[13]", App.Store.Text(PrefsDef.NEED_SHOW_GAME_OPEN));
    }

    [Theory]
    [InlineData("lost", 12)]
    [InlineData(3, 12)]
    [InlineData(14, 14)]
    public void A_count_below_its_records_is_made_up_for(object count, int passed)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("IsPassStageInit", 1);
            store.Set("FLOW", Records(1, 12));
            // "lost" is no int, so in that case no count is stored at all.
            if (count is int number)
                store.Set("PassFLOW_EASY", number);
        });
        // The higher number wins. With 12 records a count of 3 rises to 12, while 14 stays and
        // isn't cut down to the records.
        Assert.Equal(passed, LobbyModel.inst.GetPassStageNum(GameName.FLOW, GameMode.EASY));
        Assert.True(LobbyUtils.IsStageAvailable(GameName.FLOW, GameMode.EASY, 13));
    }

    [Fact]
    public void Records_beyond_the_configuration_go()
    {
        using var game = TestGame.InLobby(store =>
        {
            // Keys are level_stage. Stage 20 is the last one configured in level 1, so 1_21 lies
            // one beyond it, and 4_2 is in a mode where nothing may remain.
            store.Set("TANGRAM_SHAPES",
                """{"keys":["1_20","1_21","4_2"],"values":[{"lv":1,"stg":20,"t":0},{"lv":1,"stg":21,"t":0},{"lv":4,"stg":2,"t":0}]}""");
            store.Set("PassTANGRAM_SHAPES_EASY", 21);
            store.Set("PassTANGRAM_SHAPES_ELITE", 2);
            store.Set("IsPassStageInit", 1);
        });
        Assert.Equal(["1_20"], StageModel.inst.GetAllRecord(GameName.TANGRAM_SHAPES)!.Keys);
        // The count shrinks with the records, from 21 to 20, and the new value must reach the
        // store as well.
        Assert.Equal(20, App.Store.Int("PassTANGRAM_SHAPES_EASY"));
        Assert.Equal(0, LobbyModel.inst.GetPassStageNum(GameName.TANGRAM_SHAPES, GameMode.ELITE));
    }

    [Fact]
    public void A_wrong_configuration_touches_nothing()
    {
        using var game = new TestGame(store =>
        {
            store.Set(PrefsDef.COUT_TO_PLAY, 1);
            // With a sound configuration, records beyond it are removed. Here they must survive
            // unchanged, since a damaged one can't tell which are surplus.
            store.Set("FLOW", Records(9, 99));
            store.Set("GameUnlock4", 2);
            // Together with the next two entries this describes an unfinished game, yet no offer
            // to continue it may appear.
            store.Set("LAST_PLAY_GAME", (int)GameName.FLOW);
            store.Set("LAST_PLAY_MODE", 0);
            store.Set("lastPlayComplete", 0);
        }, begin: true);

        // A level that asks for less than a stage gives is one of the things that make it wrong.
        CharModel.inst.dicLevelData["1"] = new(1, 1, 50);
        // The start runs within these three seconds, so the damage has to be done before.
        HeadlessHost.Run(3);
        Assert.Equal(Records(9, 99), App.Store.Text("FLOW"));
        Assert.Equal(2, App.Store.Int("GameUnlock4"));
        // Neither key may appear: the start must not mark the counts as made, nor lock a game.
        Assert.False(App.Store.Has("IsPassStageInit") || App.Store.Has("GameUnlock13"));
        Assert.Contains("damaged", ((UIConfirmWindow)WindowManager.Get(WindowId.CONFIRM)!.ContentPane!).txtContent.Text);
        Assert.True(WindowManager.Opened(WindowId.LOBBY));
        Assert.False(WindowManager.Opened(WindowId.LB_CONTINUE_GAME));
    }

    /// <summary>
    /// Builds the stored text for full modes, with levels and stages counted from 1 and a time of
    /// 0. Records(5, 40) gives 200 entries, from 1_1 to 5_40.
    /// </summary>
    static string Records(int modes, int stages) => Json.WriteRecord((
        from level in Enumerable.Range(1, modes)
        from stage in Enumerable.Range(1, stages)
        select new StageRecord(level, stage, 0)).ToDictionary(record => StageModel.GetRecordKey(record.lv, record.stg)));
}
