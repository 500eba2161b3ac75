/*
 * Follows one click from a component of the Sample package through a button's handler to the
 * store, a text, a page and a sound. The list and handlers are set up before the window shows, and
 * a second passes before the click so that the opening is over.
 */
using Parlour.UI.Sample;

namespace Parlour.Tests.Engine;

public class SampleTests
{
    [Fact]
    public void A_touch_goes_all_the_way_from_the_package_to_the_picture()
    {
        using var app = Toolkit.Start();
        var pane = UICounter.CreateInstance();
        pane.rows.ItemRenderer = (i, row) => ((Label)row).Title = $"Row {i + 1}";
        pane.rows.ItemCount = 8;
        pane.btnAdd.Sound = Resources.Sound("Sound/tick");
        pane.btnAdd.Click.Add(() =>
        {
            App.Store.Set("count", App.Store.Int("count") + 1);
            pane.count.Text = App.Store.Int("count").ToString();
            pane.mood.SelectedPage = "proud";
            pane.cheer.Play();
        });
        var window = new Window { ContentPane = pane };
        window.Show();
        HeadlessHost.Run(1);
        HeadlessHost.Click(pane.btnAdd);
        HeadlessHost.Run(1);

        Assert.Equal("1", pane.count.Text);
        Assert.True(pane.star.Visible);
        // The collection has to match exactly, so the one click may play its sound just once.
        Assert.Equal(["Sound/tick"], ((SilentSpeaker)App.Host.Speaker).Played);
    }
}
