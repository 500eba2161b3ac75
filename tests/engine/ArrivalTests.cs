/*
 * Checks how a screen arrives when the one above it goes, and that parts marked as shared stand
 * still meanwhile. OpenScreen builds full-size windows that look the same and lets each come to
 * rest. A test then hides the upper one and looks at the lower one after a single frame. A motion
 * is read from the Motion of an element, which is null at rest, or from pictures compared with
 * each other.
 */
namespace Parlour.Tests.Engine;

public class ArrivalTests
{
    static readonly SKPoint Place = new(100, 500);

    /// <summary>A table with one tile, which all screens have in the same place.</summary>
    static Window OpenScreen(WindowMotion motion = WindowMotion.Screen, float aside = 0)
    {
        // IsShared marks the tile as the same thing on both screens, so it may stay put while the
        // rest moves.
        var tile = new Button { Name = "tile", IsShared = true };
        var face = tile.AddChild(new Graph { Surface = Surface.Tile, Color = "@surface", Lip = 7 });
        // The tile covers Place, the point the press test clicks. The half unit puts its edges
        // between whole pixels, where a small shift would change the picture.
        tile.MoveTo(Place.X - 20 + aside, Place.Y - 20.5f);
        tile.Resize(200, 80);
        face.Resize(200, 80);
        var pane = new Component { Opaque = true };
        pane.Resize(Root.DesignWidth, Root.DesignHeight);
        pane.AddChild(new Graph { Surface = Surface.Table }).Resize(Root.DesignWidth, Root.DesignHeight);
        pane.AddChild(tile);
        var window = new Window { ContentPane = pane, Motions = motion };
        window.Show();
        // Lets the window's own arrival end, so that a motion seen later has another cause.
        HeadlessHost.Run(1);
        return window;
    }

    static bool IsArriving(Window window) => window.ContentPane!.Motion != null;

    [Theory]
    [InlineData("nothing", true)]
    [InlineData("a dialog stands on it", false)]
    [InlineData("the other fades away", false)]
    [InlineData("a new one takes its place", false)]
    public void An_uncovered_screen_arrives_like_a_new_one(string unless, bool arrives)
    {
        using var app = Toolkit.Start();
        var below = OpenScreen();
        // Opened before the upper screen, so it still covers the lower one when that screen goes.
        if (unless == "a dialog stands on it")
            new Window { ContentPane = new(), Modal = true }.Show();
        var above = OpenScreen(unless == "the other fades away" ? WindowMotion.Dialog : WindowMotion.Screen);
        Assert.False(IsArriving(below));

        above.Hide();
        if (unless == "a new one takes its place")
            OpenScreen();
        // One frame is enough to start an arrival, and 0.3 seconds further down are enough to end
        // it.
        HeadlessHost.Run(Time.Step);
        Assert.Equal(arrives, IsArriving(below));
        HeadlessHost.Run(0.3f);
        Assert.False(IsArriving(below));
    }

    [Fact]
    public void A_press_counts_while_a_screen_arrives()
    {
        using var app = Toolkit.Start();
        var below = OpenScreen();
        var clicks = 0;
        below.Click.Add(() => clicks++);
        OpenScreen().Hide();
        HeadlessHost.Run(Time.Step);
        // Makes sure that the click falls into the motion and not after it.
        Assert.True(IsArriving(below));
        HeadlessHost.Click(Place);
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// At the two broken scales the edges fall on fractions of a pixel, where rounding could make
    /// the picture tremble.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0.85f)]
    [InlineData(0.8803f)]
    public void What_all_screens_share_stands_still_while_they_change(float scale)
    {
        using var app = Toolkit.Start();
        OpenScreen();
        using var before = HeadlessHost.Picture(scale);
        var above = OpenScreen();
        // Hidden and shown again within one frame, so the change turns round before it has begun.
        above.Hide();
        above.Show();
        for (var frame = 0; frame < 30; frame++)
        {
            HeadlessHost.Run(Time.Step);
            // Halfway through, the upper screen goes for good, and the rest of the loop watches
            // the lower one come back.
            if (frame == 15)
                above.Hide();
            using var now = HeadlessHost.Picture(scale);
            // Both screens look alike, so each frame has to equal the first picture exactly.
            Assert.Equal(0, Toolkit.Difference(before, now));
        }
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(80, false)]
    public void What_the_last_screen_had_elsewhere_arrives_with_the_rest(float aside, bool stands)
    {
        using var app = Toolkit.Start();
        var below = OpenScreen();
        // With 80 aside, this tile stood at 160 while the one below stands at 80.
        OpenScreen(aside: aside).Hide();
        HeadlessHost.Run(Time.Step);
        Assert.True(IsArriving(below));
        // To stand still inside an arriving pane, the tile needs a motion of its own that makes up
        // for the pane's. Without one it moves along with the rest.
        Assert.Equal(stands, below.ContentPane!.GetChild("tile")!.Motion != null);
    }
}
