/*
 * Checks Carry, which lets the player drag a piece that either lands in a place found for it or
 * goes home. Piece sets up an element at half size that grows to full size while held, and notes
 * each ending in told. The position of the piece is final as soon as it is let go, while what is
 * drawn glides there; so tests read X and Y for the outcome and ShownArea for the motion.
 */
namespace Parlour.Tests.Engine;

public sealed class CarryTests
{
    /// <summary>
    /// The test framework makes a new instance for each case, so the list starts empty.
    /// </summary>
    readonly List<string> told = [];

    /// <summary>
    /// The place is asked for when the piece is let go, and null means there is none. The piece
    /// shows as 50 by 50 units from (100, 900), so (125, 925) is its middle.
    /// </summary>
    Element Piece(Func<SKPoint?> place, bool takesMiddle = false, float glideTime = 0.16f)
    {
        var piece = App.Root.AddChild(new Graph());
        piece.Resize(100, 100);
        piece.MoveTo(100, 900);
        piece.SetScale(0.5f);
        var carry = new Carry(piece) { HeldScale = 1, TakesMiddle = () => takesMiddle, FindPlace = place, GlideTime = glideTime };
        carry.Landed.Add(() => told.Add("landed"));
        carry.WentHome.Add(() => told.Add("home"));
        return piece;
    }

    [Fact]
    public void A_carried_piece_lands_at_once_or_is_home_at_once()
    {
        using var game = new TestGame();
        // Declared first because the function that finds the place reads the piece itself.
        Element piece = null!;
        piece = Piece(() => piece.Y < 500 ? new(200, 300) : null);
        // Held by its middle at full size, the piece is at y 650 here, which is not below 500, so
        // it goes home. The second drag brings it to 350, and it lands.
        HeadlessHost.Drag(new(125, 925), new(400, 700));
        Assert.Equal((100, 900, 0.5f), (piece.X, piece.Y, piece.ScaleX));
        HeadlessHost.Drag(new(125, 925), new(400, 400));
        Assert.Equal((200, 300, 1), (piece.X, piece.Y, piece.ScaleX));
        Assert.Equal(["home", "landed"], told);
        // The glide ends in this time and must not move the piece any more.
        HeadlessHost.Run(1);
        Assert.Equal((200, 300), (piece.X, piece.Y));
    }

    [Fact]
    public void A_piece_that_is_taken_or_let_go_on_its_way_does_not_leap()
    {
        using var game = new TestGame();
        // A long glide keeps the piece on its way through all three acts below.
        var piece = Piece(() => null, glideTime: 1);
        HeadlessHost.Drag(new(125, 925), new(400, 400));
        foreach (var act in new Action<SKPoint>[] { App.Input.PostPress, App.Input.PostRelease, App.Input.PostPress })
        {
            var before = piece.ShownArea;
            act(new(125, 925));
            HeadlessHost.Run(Time.Step);
            // The way home is about 590 units, so a leap to either end would go far beyond 60 in
            // one frame.
            Assert.InRange(SKPoint.Distance(new(before.MidX, before.MidY), new(piece.ShownArea.MidX, piece.ShownArea.MidY)), 0, 60);
        }
    }

    [Theory]
    // Held by the same part as before, only larger; or by its middle.
    [InlineData(false, 280, 280)]
    [InlineData(true, 250, 250)]
    public void A_lost_focus_lets_the_piece_go(bool takesMiddle, float x, float y)
    {
        using var game = new TestGame();
        var piece = Piece(() => null, takesMiddle);
        // The press is 10 units from the corner, which at half size is 20 of the piece's own. At
        // full size the corner then lies 20 before the pointer, at 280, or 50 before it when held
        // by the middle.
        App.Input.PostPress(new(110, 910));
        HeadlessHost.Run(0.1f);
        App.Input.PostMove(new(300, 300));
        HeadlessHost.Run(0.1f);
        Assert.Equal((x, y), (piece.X, piece.Y));
        // The loss of focus ends the drag like a release, though the pointer is still down.
        App.Current.Pause(true);
        Assert.Equal((100, 900), (piece.X, piece.Y));
        Assert.Equal(["home"], told);
    }

    [Theory]
    [InlineData(false, 200, 300, 1, "landed")]
    [InlineData(true, 100, 900, 0.5f, "home")]
    public void A_lost_focus_lays_no_piece_that_nobody_could_take_back(bool isFinal, float x, float y, float scale, string end)
    {
        using var game = new TestGame();
        var piece = Piece(() => new(200, 300));
        // A final piece could not be taken up again, so it goes home although a place is found for
        // it.
        piece.IsFinal = isFinal;
        HeadlessHost.Hold(new(110, 910), new(300, 300));
        App.Current.Pause(true);
        Assert.Equal((x, y, scale, end), (piece.X, piece.Y, piece.ScaleX, Assert.Single(told)));
    }
}
