/*
 * Plays stages through FakePuzzle, which stands in for real games, and checks what completing,
 * leaving and going on do to records, points, coins and windows. LobbyUtils.JoinGame starts a
 * stage, GamePlayMonitor.CompleteGame ends it at once, and the finish window follows about a
 * second later, so the tests choose with HeadlessHost.Run whether they act before or after it. The
 * last tests turn to stages, scenes and games that aren't there.
 */
namespace Parlour.Tests;

/// <summary>The road from the lobby through stages and back.</summary>
public sealed class PlayTests
{
    const GameName Game = GameName.TANGRAM_SHAPES;

    static LobbyModel Model => LobbyModel.inst;

    [Fact]
    public void A_solved_stage_earns_once_and_leads_to_the_finish()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        LobbyUtils.JoinGame(3, GameMode.EASY, Game);
        Assert.False(LobbyUtils.IsInLobby());
        // Joining alone marks the last play as unfinished; completing it turns that round.
        Assert.False(Model.IsLastPlayComplete());
        HeadlessHost.Run(61.7f);

        // The second round completes the same stage again. Finish and sound come once more, but
        // the count stays at 1 and the points at 10. The count is of passed stages, not the
        // highest number: stage 3 is the only one passed.
        for (var time = 0; time < 2; time++)
        {
            GamePlayMonitor.CompleteGame();
            Assert.True(Model.IsLastPlayComplete());
            Assert.Equal((1, 10), (Model.GetPassStageNum(Game, GameMode.EASY), CharModel.inst.exp));
            // The finish isn't there at once, only after the 1.1 seconds that follow.
            Assert.False(WindowManager.Opened(WindowId.FINISH));
            HeadlessHost.Run(1.1f);
            Assert.True(WindowManager.Opened(WindowId.FINISH));
            WindowManager.Close(WindowId.FINISH);
        }
        Assert.Equal(2, game.Sounds.Count(sound => sound == "Sound/finish"));
    }

    [Fact]
    public void Whoever_has_left_sees_no_finish()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        LobbyUtils.JoinGame(1, GameMode.EASY, Game);
        GamePlayMonitor.CompleteGame();
        // Half a second is too early for the finish, so it's still due when the player leaves and
        // joins stage 2. The second that follows goes well past the time when it would have come.
        HeadlessHost.Run(0.5f);
        WindowManager.CloseAllWindow();
        LobbyUtils.JoinGame(2, GameMode.EASY, Game);
        HeadlessHost.Run(1);
        Assert.False(WindowManager.Opened(WindowId.FINISH));
        // The record is made on completion and doesn't wait for the finish.
        Assert.True(StageModel.inst.HasPassed(Game, GameMode.EASY, 1));
        Assert.False(StageModel.inst.HasPassed(Game, GameMode.EASY, 2));
    }

    [Fact]
    public void A_new_level_pays_its_coins_once()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        var gold = CharModel.inst.gold;
        // Fifteen stages at 10 points make 150. Two levels use up 140 of them, which leaves 10 at
        // level 3. The second completion of each stage must add nothing, or points and coins would
        // be too high.
        for (var stage = 1; stage <= 15; stage++)
        {
            LobbyUtils.JoinGame(stage, GameMode.EASY, Game);
            GamePlayMonitor.CompleteGame();
            GamePlayMonitor.CompleteGame();
        }
        // 60 points lead to level 2, 80 more to level 3.
        Assert.Equal((3, 10, gold + 50 + 60), (CharModel.inst.level, CharModel.inst.exp, CharModel.inst.gold));
    }

    /// <summary>All of a mode's stages are to be passed, not only its last one. Nobody is too quick for it who presses "Next".</summary>
    [Theory]
    [InlineData(39, true, true)]
    [InlineData(38, true, false)]
    // Whoever has left by then isn't called back.
    [InlineData(39, false, false)]
    public void A_whole_mode_is_celebrated(int passed, bool goesOn, bool isWhole)
    {
        using var game = TestGame.InLobby(store =>
        {
            // With stage 40 completed, 39 becomes a whole mode of 40, while 38 leaves one stage
            // missing.
            store.Set("PassCOLOR_FILL_EASY", passed);
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
        });

        FakePuzzle.Add();
        LobbyUtils.JoinGame(40, GameMode.EASY, GameName.COLOR_FILL);
        var counted = 0;
        AchievementManager.Inst.AddListener(new(AchievementCheckType.ModeClear, AchievementCheckID1.ColorFill), count => counted += count);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.02f);
        var next = App.Root.PanelsOf(FinishWindow._instance!).OfType<UI.Hub.UIFinishPanel>().Single().btnNext;
        // The point is kept rather than the button, as the presses below go to the same place
        // whatever lies there by then.
        var at = next.LocalToGlobal(new SKPoint(next.Width / 2, next.Height / 2));
        if (!goesOn)
            HeadlessHost.Press(Key.Escape);
        // Twelve presses with no time run in between. They may neither skip the celebration nor
        // close it.
        for (var press = 0; goesOn && press < 12; press++)
            HeadlessHost.Click(at);
        HeadlessHost.Run(0.5f);
        Assert.Equal(isWhole, WindowManager.Opened(WindowId.LB_GAME_MODE_ALL_PASS));
        // Only an unfinished mode goes straight on to NORMAL. A whole one waits at its
        // celebration, and whoever left stays with EASY.
        Assert.Equal(goesOn && !isWhole ? GameMode.NORMAL : GameMode.EASY, GameSltInfo.mode);

        if (!isWhole)
            return;
        Assert.Equal(1, counted);
        HeadlessHost.Click("AllPassPanel.btnClose");
        Assert.True(FinishWindow._instance!.isTopWindow);
        // With the celebration closed, the finish is on top again, and the same point now leads to
        // the next mode.
        HeadlessHost.Click(at);
        Assert.Equal((GameMode.NORMAL, 1), (GameSltInfo.mode, GameSltInfo.num));
    }

    /// <summary>There is nothing new on the card below, so only a slow double press is kept from that.</summary>
    [Theory]
    [InlineData(true, 0.1f)]
    [InlineData(true, 0.45f)]
    [InlineData(false, 0.45f)]
    public void Who_presses_on_and_on_sees_the_celebration_of_a_mode(bool isKey, float pause)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set("PassCOLOR_FILL_EASY", 39);
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
        });
        FakePuzzle.Add();
        // This panel only lends its button to the hurried hand; the game makes its own for the
        // finish. With the key no button is passed at all.
        using var panel = UI.Hub.UIFinishPanel.CreateInstance();
        LobbyUtils.JoinGame(40, GameMode.EASY, GameName.COLOR_FILL);
        GamePlayMonitor.CompleteGame();
        // The order matters: the celebration is looked for first and the finish after it, and by
        // then the presses must have led on to NORMAL.
        Assert.InRange(See(() => WindowManager.Opened(WindowId.LB_GAME_MODE_ALL_PASS)), 1.5, 2);
        Assert.InRange(See(() => FinishWindow._instance != null), 0.5, 1);
        Assert.Equal(GameMode.NORMAL, GameSltInfo.mode);

        double See(Func<bool> isThere) => HurriedHand.See(isThere, isKey ? null : panel.btnNext, pause);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_stage_that_cannot_be_played_changes_nothing(bool isSound)
    {
        using var game = TestGame.InLobby();
        // Two ways to fail: either stage 2 of NORMAL doesn't exist, or all stages exist and the
        // puzzle just doesn't open. Stage 1 has to be joined before Opens is turned off.
        var puzzle = FakePuzzle.Add((_, mode, stage) => isSound || (mode, stage) != (GameMode.NORMAL, 2));
        LobbyUtils.JoinGame(1, GameMode.NORMAL, Game);
        puzzle.Opens = false;
        WindowManager.CloseAllWindow();

        LobbyUtils.JoinNextStage(null);
        // The failed attempt must not be noted as the last play, or a later return would lead to a
        // stage that can't be played.
        Assert.Equal(1, Model.GetLastPlayStage());
        Assert.Null(GamePlayMonitor.PlayWindow);
        // The player ends at the list of stages with a message, not on an empty screen.
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
        Assert.True(WindowManager.Opened(WindowId.CONFIRM));
        Assert.Equal(GameMode.NORMAL, GameSltInfo.mode);
    }

    [Fact]
    public void Modes_open_over_the_lobby_from_another_scene()
    {
        using var game = TestGame.InLobby();
        WindowManager.CloseAllWindow();
        App.Scenes.Add("Elsewhere", () => new Elsewhere());
        App.Scenes.Load("Elsewhere");
        HeadlessHost.Run(0.1f);
        // The call comes from a scene without a lobby, so it has to load that scene first and open
        // the list after it.
        LobbyUtils.OpenGameMode(GameName.FLOW, GameMode.HARD);
        HeadlessHost.Run(0.5f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
        Assert.True(WindowManager.Get(WindowId.LB_GAME_MODE)!.isTopWindow);
        // Opening the list is enough for game and mode to be remembered; nothing was played.
        Assert.Equal((GameName.FLOW, GameMode.HARD), (Model.GetLastGame(), Model.GetLastMode(GameName.FLOW)));
        // A number that no game has.
        App.Store.Set(PrefsDef.LAST_GAME, 99);
        Assert.Equal(GameName.DEF, Model.GetLastGame());
    }

    sealed class Elsewhere : Scene
    {
        public override IEnumerable<SceneObject> Objects() => [];
    }

    [Fact]
    public void What_is_not_there_is_not_offered()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add((name, _, _) => name is GameName.FLOW or GameName.ONE_LINE or GameName.ONE_LINE_EXTEND);
        // The order is worked out again because the puzzles were set only after the lobby had
        // started.
        Model.UpdateGameShowOrder();
        // ONE_LINE_EXTEND can be played too but isn't in the order of games.
        Assert.Equal([GameName.ONE_LINE, GameName.FLOW], Model.arrGameShowOrder);
        // An unknown game leaves everything as it was: the lobby stays open and no play window
        // appears.
        LobbyUtils.JoinGame(1, GameMode.EASY, (GameName)99);
        Assert.True(WindowManager.Opened(WindowId.LOBBY));
        Assert.Null(GamePlayMonitor.PlayWindow);
    }
}
