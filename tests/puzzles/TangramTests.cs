using Parlour.UI.Tangram;

namespace Parlour.Tests.Puzzles;

public sealed class TangramTests
{
    static UITangramFrame Frame => (UITangramFrame)GamePlayMonitor.PlayWindow!.ContentPane!;

    static TangramLevelData Enter(GameName game, GameMode mode, int stage)
    {
        LobbyUtils.JoinGame(stage, mode, game);
        HeadlessHost.Run(0.5f);
        return TangramIOManager.LoadLevelData(game, (int)mode + 1, stage)!;
    }

    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));

    /// <summary>Drags a piece from its well until it hangs a little beside its place.</summary>
    static void Carry(TangramLevelData level, int index, SKPoint off)
    {
        var (board, piece, place) = (Frame.frmPlay.frmCanPlaceBg, level.lstPolygon[index].Bounds, level.lstStandardPos[index]);
        var grid = board.Width / level.columnCount;
        var to = board.LocalToGlobal(new SKPoint(((float)place.x + piece.Width / 2) * grid, ((float)place.y + piece.Height) * grid + 60));
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[index]), to + off);
    }

    [Theory]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.EASY, 1)]
    [InlineData(GameName.TANGRAM_SHAPES, GameMode.HARD, 12)]
    [InlineData(GameName.TANGRAM_CLASSIC, GameMode.NORMAL, 7)]
    public void Pieces_dropped_near_their_places_click_in_and_solve_the_stage(GameName game, GameMode mode, int stage)
    {
        using var run = TestGame.InLobby();
        var level = Enter(game, mode, stage);
        for (var index = 0; index < level.lstPolygon.Count; index++)
        {
            Assert.False(StageModel.inst.HasPassed(game, mode, stage));
            Carry(level, index, new(9, -8));
        }
        Assert.True(StageModel.inst.HasPassed(game, mode, stage));
        Assert.Equal(0, RouletteModel.inst.tryCount);
        Assert.Empty(run.Complaints);
    }

    [Fact]
    public void A_hinted_piece_is_locked_and_survives_a_reset_and_a_wrong_drop_goes_home()
    {
        using var run = TestGame.InLobby();
        var level = Enter(GameName.TANGRAM_CLASSIC, GameMode.EASY, 1);
        var views = Frame.frmPlay.graphShapes.Children.OfType<UITangramShapeFrame>().ToArray();
        Message.Send(MsgType.FREE_USE_TIP);
        HeadlessHost.Run(0.3f);
        var place = Middle(views[0]);
        HeadlessHost.Drag(place, new(320, 950));
        Assert.Equal(place, Middle(views[0]));

        Carry(level, 1, new(5, 5));
        Assert.Equal(1, views[1].ScaleX);
        HeadlessHost.Click(Frame.frmBottom.btnReset);
        Assert.Equal((1, true, 1), (views[0].ScaleX, views[1].ScaleX < 1, RouletteModel.inst.tryCount));
        HeadlessHost.Drag(Middle(Frame.frmPlay.frmNotPlacedPos.Wells[1]), new(320, 1000));
        Assert.Equal((true, 2), (views[1].ScaleX < 1, RouletteModel.inst.tryCount));
        Assert.Empty(run.Complaints);
    }

    [Fact]
    public void Pieces_may_touch_but_not_overlap()
    {
        static Polygon Square(double x, double y, double side) => new([new(x, y), new(x + side, y), new(x + side, y + side), new(x, y + side)]);
        Assert.Equal([false, true, true, true], new[] { Square(2, 0, 2), Square(1.8, 0, 2), Square(0, 0, 2), Square(0.5, 0.5, 1) }
            .Select(other => TangramModelProxy.IsShapeOverlap(Square(0, 0, 2), other)));
    }
}
