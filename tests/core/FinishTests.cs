/*
 * Follows what happens once a stage is solved: the finish card, its way on, the bar of experience,
 * the coins and the tossed pieces. Solve joins a stage, completes it and runs on until the card
 * stands. LevelFrame and Panel then read the card through the static FinishWindow._instance, which
 * is null once the card has been left. Times count from the solving, so the 1.2 seconds in Solve
 * are part of later checks.
 */
using System.Runtime.CompilerServices;
using Parlour.UI.Common;

namespace Parlour.Tests;

public class FinishTests
{
    /// <summary>
    /// Looked up anew at each use, so it fails once the window is gone. A test that reads the frame
    /// after closing must keep it in a variable first.
    /// </summary>
    static UIFinishLevelFrame LevelFrame => ((UIFinishFrame)FinishWindow._instance!.ContentPane!).frmContent.frmLevel;

    static UI.Hub.UIFinishPanel Panel => App.Root.PanelsOf(FinishWindow._instance!).OfType<UI.Hub.UIFinishPanel>().Single();

    static void Solve(GameName game, GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, game);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.2f);
    }

    /// <summary>
    /// Stage 40 is the last EASY one of FLOW, so the way on goes over to stage 1 of NORMAL.
    /// </summary>
    [Theory]
    [InlineData(GameName.FLOW, GameMode.EASY, 3, GameMode.EASY, 4)]
    [InlineData(GameName.FLOW, GameMode.EASY, 40, GameMode.NORMAL, 1)]
    [InlineData(GameName.MOONIE, GameMode.EASY, 4, GameMode.EASY, 5)]
    public void The_way_on_leads_to_the_next_stage(GameName game, GameMode mode, int stage, GameMode nextMode, int next)
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(game, mode, stage);
        FinishWindow._instance!.FinishNext();

        Assert.Null(FinishWindow._instance);
        Assert.Equal((game, nextMode, next), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
        Assert.True(WindowManager.Opened(FakePuzzle.Window));
    }

    /// <summary>What its last move does to a puzzle, whichever that is.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "Complete")]
    static extern void Complete(PuzzleWindow window);

    public static TheoryData<GameName, bool> Puzzles =>
        [.. Rooms.Puzzles.SelectMany(puzzle => new[] { true, false }.Select(isKey => (puzzle.Game, isKey)))];

    /// <summary>By Enter, which leads into each stage as well, and the arrow keys that play there; or by the mouse.</summary>
    [Theory]
    [MemberData(nameof(Puzzles))]
    public void One_press_leads_on_as_soon_as_the_card_can_be_seen_but_many_only_once_it_was_read(GameName name, bool isKey)
    {
        const int stages = 20;
        using var run = TestGame.InLobby();
        using var panel = UI.Hub.UIFinishPanel.CreateInstance();
        // The last stage of a mode leads to the next one, and nobody only tries a game there.
        LobbyUtils.JoinGame(LobbyModel.inst.GetLevelInfo(GameMode.NORMAL, name).stageNum, GameMode.NORMAL, name);
        for (var stage = 1; stage <= stages; stage++)
        {
            HeadlessHost.Press(Key.Left);
            MoveLast();
            // Goes on step by step, so the press below falls on the first step at which the card
            // is found, and must lead on even then.
            while (FinishWindow._instance == null)
                HeadlessHost.Run(Time.Step);
            if (isKey)
                HeadlessHost.Press(Key.Enter);
            else
                HeadlessHost.Click(panel.btnNext);
            Assert.Equal((GameMode.HARD, stage, null), (GameSltInfo.mode, GameSltInfo.num, FinishWindow._instance));
        }

        // In one game that ends the mode, and is celebrated.
        MoveLast();
        // The loop has solved the last NORMAL stage and HARD 1 to 19, so this is HARD 20. Presses
        // that come on and on must now be held up for a while, though not for ever: the result has
        // to lie between 1.5 and 3.5.
        Assert.InRange(HurriedHand.See(() => FinishWindow._instance != null, isKey ? null : panel.btnNext, 0.45f), 1.5, 3.5);

        static void MoveLast() => Complete((PuzzleWindow)GamePlayMonitor.PlayWindow!);
    }

    [Fact]
    public void The_way_on_lies_in_the_same_place_whether_there_is_a_film_or_not()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(GameName.FLOW, GameMode.EASY, 1);
        var panel = Panel;
        var (next, home) = (panel.btnNext.Y, panel.btnHome.Y);
        // Its picture and its words stand in the middle together.
        var words = panel.btnVideo.GetChild("title").As<TextField>();
        // The margin left of the picture must equal the one right of the words. In a button 300
        // wide, with the picture at 60 and words 130 wide from 110 on, that is 300 - 110 - 130 =
        // 60.
        Assert.Equal(panel.btnVideo.GetChildAt(1).X, panel.btnVideo.Width - words.X - words.TextWidth, 1f);
        HeadlessHost.Click(panel.btnVideo);
        HeadlessHost.Run(16);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.2f);
        panel = Panel;
        Assert.Equal((false, next, home), (panel.btnVideo.Visible, panel.btnNext.Y, panel.btnHome.Y));
        Assert.Equal("no", ((UIFinishFrame)FinishWindow._instance!.ContentPane!).frmContent.ctrlOffer.SelectedPage);
    }

    [Fact]
    public void What_was_tossed_for_the_solved_stage_sinks_out_of_sight_and_the_screen_rests()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(GameName.FLOW, GameMode.EASY, 1);
        var tiles = ((UIFinishFrame)FinishWindow._instance!.ContentPane!).frmContent.frmTossed.Children;
        // With the time in Solve this is 2.5 seconds after the solving, when the pieces can still
        // be seen; at 4 seconds each must be fully transparent.
        HeadlessHost.Run(1.3f);
        Assert.All(tiles, tile => Assert.NotEqual(0, tile.Alpha));
        HeadlessHost.Run(1.5f);
        Assert.All(tiles, tile => Assert.Equal(0, tile.Alpha));

        using var screen = new Screen();
        screen.Resize(new(64, 114));
        screen.Draw();
        // The first drawing takes up what is new; if a second later there is still something to
        // redraw, the screen isn't at rest.
        HeadlessHost.Run(1);
        Assert.Empty(screen.Draw());
    }

    [Fact]
    public void Behind_the_last_stage_of_a_game_stand_its_stages()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(GameName.FLOW, (GameMode)5, 40);
        // No stage follows this one, so the list of stages must open in place of a puzzle.
        FinishWindow._instance!.FinishNext();
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
        Assert.False(WindowManager.Opened(FakePuzzle.Window));
    }

    [Fact]
    public void Escape_leads_back_to_the_stages()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(GameName.FLOW, GameMode.EASY, 1);
        HeadlessHost.Press(Key.Escape);
        Assert.Null(FinishWindow._instance);
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
    }

    [Theory]
    [InlineData(GameMode.EASY, 4, false)]
    [InlineData(GameMode.EASY, 5, true)]
    // Whoever has got so far tries no more.
    [InlineData(GameMode.EASY, 40, false)]
    [InlineData(GameMode.NORMAL, 7, false)]
    // Here the stage itself lifts the player to the level at which the game is free.
    [InlineData(GameMode.EASY, 5, false, 6)]
    public void A_trial_ends_at_the_games_price_and_says_that_it_leads_to_no_stage(GameMode mode, int stage, bool isEnd, int level = 1)
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        (CharModel.inst.level, CharModel.inst.exp) = (level, CharModel.inst.dicLevelData[$"{level}"].exp - 10);
        // Experience stands 10 short of what the level takes, so a stage worth 10 lifts the
        // player. In the last row that is from 6 to 7, and stage 5, which ends the trial for who
        // starts at level 1, leads on like the others.
        Solve(GameName.MOONIE, mode, stage);
        Assert.Equal(isEnd ? "More" : "Next", Panel.btnNext.Title);
        FinishWindow._instance!.FinishNext();
        Assert.Equal((isEnd, isEnd, !isEnd), (WindowManager.Opened(WindowId.LOBBY), WindowManager.Opened(WindowId.GAME_UNLOCK),
            WindowManager.Opened(FakePuzzle.Window)));
    }

    [Fact]
    public void The_bar_runs_through_a_level_up()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        // Five stages of another game make 50 of the 60 that the first level takes.
        for (var stage = 1; stage <= 5; stage++)
            CharModel.inst.AddExp(10);
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.FLOW);
        // 50 and these 5 make 55, and the solved stage adds 10. Of the 65 the first level takes
        // 60, which leaves 5 of the 80 for the second.
        CharModel.inst.AddExp(5);
        GamePlayMonitor.CompleteGame();
        HeadlessHost.Run(1.05f);
        Assert.Equal(("1", 60.0), (LevelFrame.txtLevel.Text, LevelFrame.pgbLevel.Max));
        Assert.DoesNotContain("Sound/Common/coin_move", run.Sounds);

        HeadlessHost.Run(0.8f);
        Assert.Equal(("2", 80.0, 5.0, "+50"),
            (LevelFrame.txtLevel.Text, LevelFrame.pgbLevel.Max, LevelFrame.pgbLevel.Value, LevelFrame.txtRewardCoin.Text));
        Assert.Contains("Sound/Common/coin_move", run.Sounds);
    }

    [Fact]
    public void A_bar_that_is_cut_short_still_arrives()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        CharModel.inst.AddExp(55);
        Solve(GameName.FLOW, GameMode.EASY, 1);
        // Kept because the window is closed next, while its bar still runs. Closing must put in
        // the final values at once: 55 + 10 - 60 = 5 in level 2, without the sound of coins.
        var frame = LevelFrame;
        WindowManager.CloseAllWindow();
        Assert.Equal(("2", 5.0, "+50"), (frame.txtLevel.Text, frame.pgbLevel.Value, frame.txtRewardCoin.Text));
        Assert.DoesNotContain("Sound/Common/coin_move", run.Sounds);
    }

    [Fact]
    public void A_stage_solved_again_earns_nothing()
    {
        using var run = TestGame.InLobby();
        FakePuzzle.Add();
        Solve(GameName.FLOW, GameMode.EASY, 1);
        WindowManager.CloseAllWindow();
        Solve(GameName.FLOW, GameMode.EASY, 1);
        // Gives a bar time to move, so that 10, earned by the first solving, is the value it rests
        // at.
        HeadlessHost.Run(1);
        Assert.Equal(("1", 10.0, ""), (LevelFrame.txtLevel.Text, LevelFrame.pgbLevel.Value, LevelFrame.txtRewardCoin.Text));
    }
}
