/*
 * Follows the player between stages, modes, the lobby and notifications, and checks which counters
 * restart and which stage comes next. The tests seed the store or the models, register levels with
 * FakePuzzle where a stage is to be joined, and act through LobbyUtils, GamePlayMonitor or
 * NotificationCenter. Results are read from GameSltInfo, from the models or from the stored text.
 */
namespace Parlour.Tests.Lobby;

/// <summary>What counts anew, and for how much, on the way from stage to stage.</summary>
public sealed class StageFlowTests
{
    const GameName Game = GameName.TANGRAM_SHAPES;

    /// <summary>
    /// The two roulette counters restart at different points: tryCount falls from 5 to 0 with the
    /// new stage, while notWatchAdCount keeps its 3 until the lobby is entered.
    /// </summary>
    [Fact]
    public void A_stage_and_the_lobby_begin_their_counts_anew()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        (RouletteModel.inst.tryCount, RouletteModel.inst.notWatchAdCount, GamePlayMonitor.TipCount) = (5, 3, 1);
        LobbyUtils.JoinGame(1, GameMode.EASY, Game);
        Assert.Equal((0, 3, 0), (RouletteModel.inst.tryCount, RouletteModel.inst.notWatchAdCount, GamePlayMonitor.TipCount));
        LobbyUtils.GoToLobby();
        Assert.Equal(0, RouletteModel.inst.notWatchAdCount);
    }

    [Theory]
    [InlineData(GameMode.NORMAL, 19, GameMode.NORMAL, 20)]
    [InlineData(GameMode.NORMAL, 20, GameMode.HARD, 1)]
    [InlineData(GameMode.HARD, 20, GameMode.HARD, 20)]
    public void Stages_follow_each_other_to_the_end_of_the_last_mode(GameMode mode, int stage, GameMode nextMode, int next)
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        LobbyUtils.JoinGame(stage, mode, Game);
        var (isOver, last) = (false, GamePlayMonitor.PlayWindow);
        LobbyUtils.JoinNextStage(() => isOver = true);
        // The callback is expected just where the stage can't advance: HARD 20 stays HARD 20,
        // whereas NORMAL 20 goes on to HARD 1.
        Assert.Equal((nextMode, next, (mode, stage) == (nextMode, next)), (GameSltInfo.mode, GameSltInfo.num, isOver));
        // At the end the old window stays; otherwise a new stage must have brought a window of its
        // own.
        Assert.Equal(isOver, GamePlayMonitor.PlayWindow == last);
    }

    [Theory]
    [InlineData(18, 0)]
    [InlineData(19, 1)]
    public void A_game_counts_as_solved_with_its_very_last_stage(int passed, int solved)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            foreach (var (mode, count) in new[] { ("EASY", 20), ("NORMAL", 20), ("HARD", passed) })
                store.Set($"PassTANGRAM_SHAPES_{mode}", count);
        });
        FakePuzzle.Add();
        LobbyUtils.JoinGame(20, GameMode.HARD, Game);
        GamePlayMonitor.CompleteGame();
        // The comma after the number makes the whole count match, so an expected 1 wouldn't be
        // found in a 10.
        Assert.Contains($"\"checkCount\":{solved},", App.Store.Text("MissionInfogames"));
    }

    /// <summary>
    /// The limit lies a little below the 86400 seconds of a full day: 23 h 20 min is too soon, 23 h
    /// 36 min 40 s is enough.
    /// </summary>
    [Theory]
    [InlineData(84000, false)]
    [InlineData(85000, true)]
    public void A_new_game_is_recalled_once_a_day(int secondsAgo, bool isDue)
    {
        var now = new DateTimeOffset(2026, 5, 4, 10, 0, 0, TimeSpan.Zero);
        var last = (now.ToUnixTimeSeconds() - secondsAgo).ToString();
        using var game = TestGame.InLobby(store => store.Set(PrefsDef.LAST_NOTI_NEW_GAME_UTC, last), now);
        // A recall shows itself by the new time stored in place of the old one.
        Assert.Equal(isDue, App.Store.Text(PrefsDef.LAST_NOTI_NEW_GAME_UTC) != last);
    }

    [Fact]
    public void Who_follows_a_recall_enters_the_game_played_least()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            store.Set("PassFLOW_EASY", 4);
        });
        // Levels exist for two games alone. FLOW has 4 stages passed and the other none, so the
        // other is entered at its first stage.
        FakePuzzle.Add((name, _, _) => name is GameName.FLOW or Game);
        NotificationCenter.inst.OnNotificationClick(new((int)NotificationId.NewGame, []));
        Assert.Equal((Game, GameMode.EASY, 1), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
    }

    /// <summary>
    /// 30 and 23 are dropped, while the order of the rest and the repeated 2 are kept.
    /// </summary>
    [Fact]
    public void Numbers_that_name_no_game_are_left_out_of_an_order() =>
        Assert.Equal([GameName.FLOW, GameName.COLOR_FILL, GameName.COLOR_FILL], LobbyUtils.FormateRmtGameOrder([9, 30, 2, 23, 2]));
}
