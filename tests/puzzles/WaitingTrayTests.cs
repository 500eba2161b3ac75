/*
 * Checks how the tray lays out pieces that wait: up to nine wells a row, one scale for all, and no
 * well outside the tray or over another. One test tries random sizes, the other pins down when
 * pieces shrink.
 */
namespace Parlour.Tests.Puzzles;

public sealed class WaitingTrayTests
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(9, 1)]
    [InlineData(10, 2)]
    [InlineData(18, 2)]
    public void Pieces_wait_in_one_scale_each_in_a_well_of_its_own(int pieces, int rows)
    {
        // Seeding with the count gives the same sizes in each run, so a failure can be repeated.
        var random = new Random(pieces);
        for (var i = 0; i < 100; i++)
        {
            SKSize[] sizes = [.. Enumerable.Range(0, pieces).Select(_ => new SKSize(random.Next(20, 400), random.Next(20, 400)))];
            var tray = new WaitingTray(sizes, 0.4f, 110);
            Assert.Equal((pieces, rows), (tray.Wells.Length, tray.Wells.DistinctBy(well => well.Top).Count()));
            Assert.InRange(tray.Scale, 0.01f, 0.4f);
            Assert.All(tray.Wells.Zip(sizes), (pair, index) =>
            {
                var (well, size) = pair;
                Assert.True(well.Left >= 0 && well.Right <= WaitingTray.Width && well.Top > 0 && well.Bottom < tray.Height);
                Assert.True(well.Width > size.Width * tray.Scale && well.Height > size.Height * tray.Scale);
                // Comparing with the wells before it covers each pair once.
                Assert.DoesNotContain(tray.Wells.Take(index), other => other.IntersectsWith(well));
            });
        }
    }

    [Fact]
    public void Pieces_shrink_only_where_there_is_no_room()
    {
        // At 0.4 eight pieces need 8 * 48 = 384 in width, which fits, so the scale stays.
        Assert.Equal(0.4f, new WaitingTray([.. Enumerable.Repeat(new SKSize(120, 120), 8)], 0.4f, 110).Scale);
        Assert.InRange(new WaitingTray([.. Enumerable.Repeat(new SKSize(240, 120), 8)], 0.4f, 110).Scale, 0.2f, 0.3f);
    }
}
