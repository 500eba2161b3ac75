namespace Parlour.Tests.Puzzles;

public sealed class WaitingTrayTests
{
    [Fact]
    public void Up_to_nine_pieces_wait_in_a_row_and_more_in_two()
    {
        foreach (var (page, wells, rows) in Enumerable.Range(1, 18).Select(count => ($"{count}", count, count > 9 ? 2 : 1))
            .Append(("Shapes", 7, 1)))
        {
            var tray = new WaitingTray(page, 80);
            Assert.Equal((wells, rows), (tray.Wells.Length, tray.Wells.DistinctBy(well => well.Top).Count()));
            Assert.All(tray.Wells, well => Assert.True(well.Left >= 0 && well.Right <= WaitingTray.Width && well.Bottom < tray.Height));
            Assert.True(tray.HasRoomFor(tray.Wells.Select(well => well.Size)));
        }
    }

    [Fact]
    public void Two_wide_neighbours_have_no_room()
    {
        var tray = new WaitingTray("6", 80);
        Assert.True(tray.HasRoomFor([new(130, 20), new(40, 20), new(130, 20)]));
        Assert.False(tray.HasRoomFor([new(130, 20), new(90, 20)]));
    }
}
