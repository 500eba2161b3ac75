namespace Parlour.Tests;

public class TableTests
{
    /// <summary>The grain repeats several times across a wide window, and ends each time as it begins.</summary>
    [Fact]
    public void The_grain_of_a_table_shows_no_seam()
    {
        using var game = new TestGame();
        var pane = new Component { Palette = Tables.Get(Tables.Leather) };
        pane.AddChild(new Graph { Surface = Surface.Table });
        App.Root.AddChild(pane);
        using var screen = new Screen();
        screen.Resize(new(1800, 568));
        screen.Draw();
        using var picture = SKBitmap.FromImage(screen.Copy());

        // How much each column differs from the next, away from what is sewn round the edge.
        const int edge = 40;
        var steps = Enumerable.Range(edge, picture.Width - 2 * edge).Select(x => Enumerable.Range(edge, picture.Height - 2 * edge)
            .Average(y => Math.Abs(picture.GetPixel(x, y).Red - picture.GetPixel(x + 1, y).Red))).ToList();
        var usual = steps.Average();
        Assert.True(usual > 0.3);
        Assert.InRange(steps.Max(), usual, usual * 1.5);
    }
}
