/*
 * Checks the bar above a running stage: its labels, the way to the next stage, the way back, and
 * the mark and the hand that point to a reward waiting among the missions. The bar takes its game,
 * mode and stage from the static GameSltInfo, which either Bar or LobbyUtils.JoinGame fills before
 * the bar is made. Tests that need a bare bar use the first way, those that need a real play
 * window the second. Rewards are set up in the models, and messages tell the bar to look again.
 */
using Parlour.UI.Common;

namespace Parlour.Tests;

public class TopBarTests
{
    /// <summary>
    /// The selection has to be set before the frame is created, or the bar would show the stage of
    /// an earlier selection.
    /// </summary>
    static UITopAreaFrame Bar(GameName game, GameMode mode, int stage)
    {
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (game, mode, stage);
        return App.Root.AddChild(UITopAreaFrame.CreateInstance());
    }

    [Fact]
    public void The_way_on_opens_as_soon_as_the_stage_is_solved()
    {
        using var game = TestGame.InLobby();
        FakePuzzle.Add();
        LobbyUtils.JoinGame(1, GameMode.NORMAL, GameName.FLOW);
        var bar = Bar(GameName.FLOW, GameMode.NORMAL, 1);
        Assert.Equal(("Flow", "Normal 1"), (bar.txtGame.Text, bar.txtLevel.Text));
        // The name depends on the arguments and not on the current selection, which is Flow here.
        Assert.Equal("Elite 2 · 1", LobbyUtils.GetStageName(GameName.COLOR_FILL, GameMode.ELITE2, 1));
        Assert.False(bar.btnNextLevel.Enabled);
        GamePlayMonitor.CompleteGame();
        // No frame has run since the stage was completed, so the button has to react to the event
        // itself.
        Assert.True(bar.btnNextLevel.Enabled);

        bar.btnNextLevel.FireClick();
        Assert.Equal(2, GameSltInfo.num);
        Assert.True(WindowManager.Opened(FakePuzzle.Window));
    }

    [Theory]
    // The last stage leads on when the whole mode is passed, not before.
    [InlineData(GameName.FLOW, 40, 39, false)]
    [InlineData(GameName.FLOW, 40, 40, true)]
    // A game on trial ends with its fifth stage.
    [InlineData(GameName.MOONIE, 4, 4, true)]
    [InlineData(GameName.MOONIE, 5, 5, false)]
    public void It_never_leads_where_the_player_may_not_go(GameName name, int stage, int passed, bool leads)
    {
        using var game = TestGame.InLobby();
        // Saved before the bar is made, because its button gets its state while the bar is built.
        LobbyModel.inst.SavePassStageNum(name, GameMode.EASY, passed, true);
        Assert.Equal(leads, Bar(name, GameMode.EASY, stage).btnNextLevel.Enabled);
    }

    [Fact]
    public void Back_leads_to_the_stages_and_takes_every_window_along()
    {
        using var game = TestGame.InLobby();
        var bar = Bar(GameName.FLOW, GameMode.EASY, 1);
        // Left open so that the way back has a window to take along.
        Game.ShowAskWindow("Again?", null, null);
        bar.btnBack.FireClick();
        Assert.True(WindowManager.Opened(WindowId.LB_GAME_STAGE));
        Assert.False(WindowManager.Opened(WindowId.ASK));
    }

    [Fact]
    public void A_solved_board_keeps_the_menu_shut()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, GameName.COLOR_FILL);
        HeadlessHost.Run(1);
        // First shows that both buttons work on an unsolved board; otherwise the shut menu at the
        // end would prove nothing.
        foreach (var (button, window) in new[] { ("btnMission", WindowId.MISSION), ("btnMenu", WindowId.MENU) })
        {
            HeadlessHost.Click(button);
            Assert.True(WindowManager.Opened(window));
            // Each window has to be gone before the next click, or it would lie over the button.
            HeadlessHost.Press(Key.Escape);
            HeadlessHost.Run(0.5f);
        }

        // Three free hints solve this board without a move being played, which the check of
        // HasPassed below confirms.
        for (var hint = 0; hint < 3; hint++)
        {
            HeadlessHost.Run(1);
            Message.Send(MsgType.FREE_USE_TIP);
        }
        Assert.True(StageModel.inst.HasPassed(GameName.COLOR_FILL, GameMode.EASY, 1));
        HeadlessHost.Click("btnMenu");
        Assert.False(WindowManager.Opened(WindowId.MENU));
    }

    [Theory]
    [InlineData(GameName.FLOW, GameMode.EASY, 3, false, false)]
    [InlineData(GameName.FLOW, GameMode.EASY, 4, false, true)]
    [InlineData(GameName.FLOW, GameMode.NORMAL, 1, false, true)]
    [InlineData(GameName.FLOW, GameMode.NORMAL, 1, true, false)]
    // Another hand shows there what is new.
    [InlineData(GameName.WEAVE_LINE, GameMode.ELITE2, 1, false, false)]
    public void A_hand_points_to_the_first_reward(GameName name, GameMode mode, int stage, bool hasCollected, bool points)
    {
        using var game = TestGame.InLobby();
        // The mission button is there only if its window is registered, so an empty one will do.
        WindowManager.Add(WindowId.MISSION, "Common", typeof(WindowExtend), () => new Component());
        var (data, info) = (new MissionData { stageList = "1-20" }, new MissionInfo());
        // The range in stageList has to be parsed before the bar asks for rewards.
        data.ParseData();
        (MissionModel.inst.dicMissionData["any"], MissionModel.inst.dicMissionInfo["any"]) = (data, info);
        // A player who has collected a reward once knows the way and gets no hand.
        MissionModel.inst.anyMissionReward = hasCollected;
        var bar = Bar(name, mode, stage);
        Assert.Equal((0, false), (bar.btnMission.ctrlReward.SelectedIndex, Hand()));

        info.checkCount = 1;
        // Changing the model by hand tells nobody; the bar looks again when the message comes.
        Message.Send(MsgType.MISSION_CHECK_COUNT_UPDATE);
        // The mark shows in each row. The hand depends on the stage: easy 3 is too early, easy 4
        // and normal 1 are not.
        Assert.Equal((1, points), (bar.btnMission.ctrlReward.SelectedIndex, Hand()));
        // Moving on to the next mission stage stands for collecting, and both mark and hand have
        // to go.
        info.stageIndex = 1;
        Message.Send(MsgType.MISSION_STAGE_UPDATE);
        Assert.Equal((0, false), (bar.btnMission.ctrlReward.SelectedIndex, Hand()));

        bool Hand() => bar.Children.OfType<UICommonGuideFrame>().Any();
    }

    [Fact]
    public void No_hand_points_to_a_reward_in_a_stage_that_waits()
    {
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(4, GameMode.EASY, GameName.FLOW);
        // Kept across the way back and the return, so both checks below look at the same bar.
        var header = GamePlayMonitor.PlayWindow!.ContentPane!.Children.OfType<UITopAreaFrame>().Single();
        LobbyUtils.BackToStage();
        HeadlessHost.Run(1);
        // Both kinds of reward, from missions and from achievements, arrive while the stage is out
        // of sight.
        MissionManager.inst.AddCheckCount(MissionCheckType.GAME_MINUTE, 20);
        AchieveModel.Inst.AddAchievementPoint(5);
        Assert.False(HasHand());
        // Joining the same stage again shows the waiting play window, and now the hand may come.
        LobbyUtils.JoinGame(4, GameMode.EASY, GameName.FLOW);
        Assert.True(HasHand());

        bool HasHand() => header.Children.OfType<UICommonGuideFrame>().Any();
    }

    /// <summary>A reward may wait for hours, and each frame that is drawn meanwhile keeps the machine awake.</summary>
    [Theory]
    [InlineData(GameMode.EASY)]
    [InlineData(GameMode.NORMAL)]
    public void What_points_to_a_reward_rests_most_of_the_time(GameMode mode)
    {
        const int frames = 1440;
        using var game = TestGame.InLobby();
        MissionManager.inst.AddCheckCount(MissionCheckType.GAME_MINUTE, 20);
        LobbyUtils.JoinGame(1, mode, GameName.TANGRAM_CLASSIC);
        // Lets the opening motions end, so that they don't count among the frames drawn.
        HeadlessHost.Run(3);

        using var screen = new Screen();
        screen.Resize(new(320, 568));
        // Of 1440 frames, 144 to 480 may be drawn. The lower bound proves that something still
        // moves, the upper one that it rests for at least two thirds of the time.
        Assert.InRange(TestGame.Draw(screen, frames).Frames, frames / 10, frames / 3);
    }

    [Fact]
    public void The_missions_are_marked_until_an_achievement_is_collected_too()
    {
        using var game = TestGame.InLobby();
        var bar = Bar(GameName.FLOW, GameMode.EASY, 4);
        for (var i = 0; i < 25; i++)
            Message.Send(MsgType.STAGE_PASS);
        Message.Send(MsgType.MISSION_STAGE_UPDATE);
        // No mission has a reward, so the mark can come from the achievement alone.
        Assert.Equal((false, 1), (MissionManager.inst.HasRewardMission(), bar.btnMission.ctrlReward.SelectedIndex));
        WindowManager.Open(WindowId.LB_ACHIEVEMENT);
        HeadlessHost.Run(1);
        var list = ((UI.Lobby.UIAchievementFrame)WindowManager.Get(WindowId.LB_ACHIEVEMENT)!.ContentPane!).lstAchievement;
        HeadlessHost.Click(((UI.Lobby.UIAchievementRender)list.GetChildAt(0)).btnReceive);
        // The test sends no message here; collecting has to clear the mark by itself.
        Assert.Equal(0, bar.btnMission.ctrlReward.SelectedIndex);
    }

    [Fact]
    public void A_button_to_a_window_that_is_missing_is_not_there()
    {
        using var game = TestGame.InLobby();
        // The bar is built after this, so it finds no window for its button.
        WindowManager.Remove(WindowId.MISSION);
        Assert.False(Bar(GameName.FLOW, GameMode.EASY, 1).btnMission.Visible);
    }
}
