/*
 * Checks the lobby's tile for one game: the counts it shows, the window a click on it opens, and
 * its silence while it has no game. The tests start a LobbyWorld before they make a tile, since
 * its brief and its counts come from LobbyModel.inst, and dispose of that world at the end.
 */
using Parlour.UI.Lobby;

namespace Parlour.Tests.Lobby;

public class GameRenderTests
{
    [Fact]
    public void A_tile_counts_a_game_with_its_extension_and_follows_both()
    {
        // 40 passes of FLOW and 2 of FLOW_EXTEND make the 42 below. The last game played is the
        // extension, yet FLOW's tile has to carry the label.
        using var world = LobbyWorld.Start(("PassFLOW_EASY", 40), ("PassFLOW_EXTEND_EASY", 2),
            (PrefsDef.LAST_GAME, (int)GameName.FLOW_EXTEND));
        var tile = Tile(GameName.FLOW);
        Assert.Equal(("42", "/400", "1/10"), (tile.lblPassed.Text, tile.lblLevels.Text, tile.txtMedal.Text));
        Assert.True(tile.lastPlayLabel.Visible);

        // The 8 in NORMAL turn 42 into 50 without another UpdateInfo, so a tile on show must
        // follow the model.
        LobbyModel.inst.SavePassStageNum(GameName.FLOW, GameMode.NORMAL, 8, false);
        Assert.Equal("50", tile.lblPassed.Text);
    }

    [Theory]
    [InlineData(GameName.FLOW, false, FakePuzzle.Window)]
    [InlineData(GameName.FLOW, true, WindowId.LB_GAME_MODE)]
    [InlineData(GameName.ESCAPE, false, WindowId.GAME_UNLOCK)]
    public void A_tile_leads_into_its_game(GameName game, bool wasPlayed, WindowId leadsTo)
    {
        using var world = LobbyWorld.Start();
        FakePuzzle.Add();
        // One record is enough to send the click to the list of modes instead of straight into the
        // puzzle.
        if (wasPlayed)
            StageModel.inst.UpdateRecord(game, 1, 1, 20);
        Tile(game).FireClick();
        HeadlessHost.Run(0.3f);
        Assert.True(WindowManager.Opened(leadsTo));
        Assert.Empty(world.Complaints);
    }

    [Fact]
    public void A_tile_without_a_game_is_silent()
    {
        using var world = LobbyWorld.Start();
        var tile = App.Root.AddChild(UIGameRender.CreateInstance());
        tile.FireClick();
        Assert.Empty(world.Sounds);
        tile.UpdateInfo(LobbyModel.inst.GetGameBrief(GameName.FLOW));
        tile.FireClick();
        Assert.Single(world.Sounds);
    }

    static UIGameRender Tile(GameName game)
    {
        var tile = App.Root.AddChild(UIGameRender.CreateInstance());
        tile.UpdateInfo(LobbyModel.inst.GetGameBrief(game));
        return tile;
    }
}
