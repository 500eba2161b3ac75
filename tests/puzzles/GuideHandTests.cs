/*
 * Plays lessons in a headless game to check the hand that shows a player what to do. One test
 * follows the hand frame by frame and lets it leap only while it can hardly be seen; the other
 * counts frames and pixels drawn before and after resizing, playing time and entering again. Both
 * find the stage through the window that is open at that moment.
 */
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
                // The fainter side of the leap counts: the hand may vanish just before it or
                // appear just after it.
                Assert.InRange(Math.Min(before.Alpha, now.Alpha), 0, faintest);
            }
            before = now;
        }
        // Two returns prove that the hand repeats its way; the upper limit catches one that leaps
        // about.
        Assert.InRange(returns, 2, 10);

        (SKPoint At, float Alpha) See()
        {
            var alpha = 1f;
            // Opacity multiplies down the tree, so one hidden ancestor makes the hand invisible.
            for (Element? part = hand; part != null; part = part.Parent)
                alpha *= part.IsShown ? part.Alpha : 0;
            return (hand.LocalToGlobal(SKPoint.Empty), alpha);
        }
    }

    /// <summary>What a player only looks at costs as little as at first, whatever happened to the window and to the player since.</summary>
    [Theory]
    [InlineData(GameName.TANGRAM)]
    [InlineData(GameName.ESCAPE)]
    public void A_stage_that_is_entered_again_makes_no_more_work(GameName name)
    {
        // Whole rounds of every hand.
        const int seconds = 24;
        using var game = TestGame.InLobby();
        using var screen = new Screen();
        screen.Resize(new(320, 568));
        Enter();
        var (frames, pixels) = Draw(seconds);

        screen.Resize(new(800, 600));
        Draw(1);
        Enter();
        screen.Resize(new(320, 568));
        MissionManager.inst.AddCheckCount(MissionCheckType.GAME_MINUTE, 20);
        Enter();
        var later = Draw(seconds);
        // The lower limit is the first count itself, so a hand that stopped moving would fail as
        // well.
        Assert.InRange(later.Frames, frames, frames * 1.25);
        Assert.InRange(later.Pixels, pixels, pixels * 1.1);

        void Enter()
        {
            // Three seconds are drawn here, outside the counts, so that the work of entering isn't
            // measured.
            LobbyUtils.JoinGame(1, GameMode.EASY, name);
            Draw(3);
        }

        (int Frames, long Pixels) Draw(int time) => TestGame.Draw(screen, time * 60);
    }

    /// <summary>
    /// Searches every level below the component, since the hand's parent differs between puzzles.
    /// </summary>
    static IEnumerable<UICommonGuideFrame> Hands(Component below) => below.Children.OfType<UICommonGuideFrame>()
        .Concat(below.Children.OfType<Component>().SelectMany(Hands));
}
