using Parlour.UI.Common;

namespace Parlour.Tests.Puzzles;

public class GuideHandTests
{
    /// <summary>A leap from the end of a way to its beginning would look like a part of it.</summary>
    [Theory]
    [InlineData(GameName.ONE_LINE)]
    [InlineData(GameName.ONE_LINE_CURVE)]
    [InlineData(GameName.COLOR_FILL)]
    [InlineData(GameName.FILL_ONE_LINE)]
    [InlineData(GameName.FLOW)]
    [InlineData(GameName.WEAVE_LINE)]
    [InlineData(GameName.BLOCK)]
    [InlineData(GameName.TANGRAM)]
    [InlineData(GameName.FOLDING_BLOCKS)]
    [InlineData(GameName.MAZE_DASH)]
    [InlineData(GameName.ESCAPE)]
    [InlineData(GameName.MOONIE)]
    public void The_hand_shows_its_way_again_and_again_and_is_out_of_sight_when_it_goes_back(GameName name)
    {
        const float farthest = 40, faintest = 0.2f;
        using var game = TestGame.InLobby();
        LobbyUtils.JoinGame(1, GameMode.EASY, name);
        HeadlessHost.Run(1);
        var hand = Hands(GamePlayMonitor.PlayWindow!.ContentPane!).Single();
        var (before, returns) = (See(), 0);

        for (var frame = 0; frame < 1000; frame++)
        {
            HeadlessHost.Run(Time.Step);
            var now = See();
            if (SKPoint.Distance(before.At, now.At) > farthest)
            {
                returns++;
                Assert.InRange(Math.Min(before.Alpha, now.Alpha), 0, faintest);
            }
            before = now;
        }
        Assert.InRange(returns, 2, 10);

        (SKPoint At, float Alpha) See()
        {
            var alpha = 1f;
            for (Element? part = hand; part != null; part = part.Parent)
                alpha *= part.IsShown ? part.Alpha : 0;
            return (hand.LocalToGlobal(SKPoint.Empty), alpha);
        }
    }

    static IEnumerable<UICommonGuideFrame> Hands(Component below) => below.Children.OfType<UICommonGuideFrame>()
        .Concat(below.Children.OfType<Component>().SelectMany(Hands));
}
