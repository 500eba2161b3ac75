/*
 * Checks the window that offers another game: where its two buttons lead and when it comes at all.
 * GameSltInfo holds the stage that is being played; tests set it to say what was played before the
 * offer, and read it after a press to see what was chosen. FakePuzzle takes the place of the
 * puzzles, so its window shows that a stage was entered.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

public class ExtendGameActiveWindowTests
{
    /// <summary>Going on from a stage leads to the next one, also over a mode's end: who has come through one pays for no other.</summary>
    [Theory]
    [InlineData(GameMode.EASY, 12, GameMode.EASY, 13, FakePuzzle.Window)]
    [InlineData(GameMode.EASY, 40, GameMode.NORMAL, 1, FakePuzzle.Window)]
    [InlineData(GameMode.NORMAL, 40, GameMode.HARD, 1, FakePuzzle.Window)]
    [InlineData(GameMode.EXPERT, 40, GameMode.EXPERT, 40, WindowId.LB_GAME_MODE)]
    public void Later_goes_on_with_the_game_that_was_played(GameMode mode, int stage, GameMode nextMode, int nextStage, WindowId leadsTo)
    {
        using var world = LobbyWorld.Start(($"PassFLOW_{mode}", stage));
        FakePuzzle.Add();
        (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num) = (GameName.FLOW, mode, stage);
        WindowManager.Open(WindowId.LB_EXTEND_GAME_ACTIVE, null, GameName.FLOW_EXTEND, true);
        HeadlessHost.Click(LobbyWorld.Pane<UIExtendGameActiveFrame>(WindowId.LB_EXTEND_GAME_ACTIVE).btnPlayNextTime);

        // Easy 40 goes on to Normal 1. From Expert 40 the button leads to the list of modes
        // instead, and GameSltInfo keeps its 40.
        Assert.True(WindowManager.Opened(leadsTo));
        Assert.Equal((nextMode, nextStage), (GameSltInfo.mode, GameSltInfo.num));
    }

    [Fact]
    public void Now_starts_the_offered_game_where_the_player_stands()
    {
        // Easy is done and Normal passed up to 3, so the player stands at Normal 4.
        using var world = LobbyWorld.Start(("PassFLOW_EXTEND_EASY", 40), ("PassFLOW_EXTEND_NORMAL", 3));
        FakePuzzle.Add();
        WindowManager.Open(WindowId.LB_EXTEND_GAME_ACTIVE, null, GameName.FLOW_EXTEND, true);
        HeadlessHost.Click(LobbyWorld.Pane<UIExtendGameActiveFrame>(WindowId.LB_EXTEND_GAME_ACTIVE).btnPlayRightNow);
        Assert.Equal((GameName.FLOW_EXTEND, GameMode.NORMAL, 4), (GameSltInfo.name, GameSltInfo.mode, GameSltInfo.num));
    }

    [Theory]
    [InlineData(GameName.FLOW, 39, null, null)]
    [InlineData(GameName.FLOW, 40, null, "Extended play is open")]
    [InlineData(GameName.FLOW, 40, GameName.FLOW_EXTEND, "OneLine is open")]
    [InlineData(GameName.ONE_LINE, 40, GameName.ONE_LINE_EXTEND, null)]
    public void The_end_of_Hard_brings_a_game_that_was_never_played(GameName game, int stage, GameName? played, string? offer)
    {
        using var world = LobbyWorld.Start();
        FakePuzzle.Add();
        LobbyModel.inst.UpdateGameShowOrder();
        if (played is { } known)
            StageModel.inst.UpdateRecord(known, 1, 1, 20);
        (GameSltInfo.name, GameSltInfo.mode) = (game, GameMode.HARD);

        // Just the stage number is passed; game and mode come from GameSltInfo. At 39 of 40
        // nothing is offered, and a game with a record is skipped: with FLOW_EXTEND known, OneLine
        // comes instead.
        Assert.Equal(offer != null, ExtendGameActiveWindow.TryOpenExtendGameActive(stage));
        if (offer != null)
            Assert.Equal(offer, LobbyWorld.Pane<UIExtendGameActiveFrame>(WindowId.LB_EXTEND_GAME_ACTIVE).txtGameName.Text);
    }
}
