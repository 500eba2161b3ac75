/*
 * Checks screens that depend on time or on ads: the launch screen, the pause on the way home and
 * the view of a native ad. Hub.Start brings the game to its hub, then a test adds the scene or
 * view and moves time on in small steps around the moment that matters. Ad sources are set before
 * the view is added, as it may ask for its ad at once.
 */
namespace Parlour.Tests.Hub;

public class ScreenTests
{
    /// <summary>
    /// The stored _isRate starts at 1. Launch counts 1 and 11 put it back to 0, count 2 leaves it,
    /// and a first start keeps it even at count 1.
    /// </summary>
    [Theory]
    [InlineData(1, true, 1)]
    [InlineData(1, false, 0)]
    [InlineData(2, false, 1)]
    [InlineData(11, false, 0)]
    public void The_launch_screen_may_let_the_rating_prompt_come_again_and_counts_no_start(int launches, bool isFirst, int rate)
    {
        using var game = Hub.Start();
        App.Store.Set(PrefsDef.COUT_TO_PLAY, launches);
        App.Store.Set("FIRSTTIMETOPLAYZZZ", isFirst ? 1 : 0);
        App.Store.Set("_isRate", 1);

        App.Scenes.Add(new Looogo());
        // The two checks enclose the change of scene, which must fall between 5.9 and 6.03
        // seconds.
        HeadlessHost.Run(5.9f);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
        HeadlessHost.Run(0.13f);
        Assert.Equal(SceneDef.PRELOAD, App.Scenes.Active);
        HeadlessHost.Run(0.05f);
        // One more than was stored, not two: the launch screen must not add a start of its own.
        Assert.Equal((launches + 1, rate), (InitPreload.CoutToPlayGame, App.Store.Int("_isRate")));
        Assert.Equal(!isFirst, App.Root.Windows.Any(window => window.ContentPane is UI.Hub.UIHouseInterstitial));
        Assert.False(AdsAll.Instance.FirstimeToPlayGame);
    }

    [Fact]
    public void The_pause_on_the_way_home_ends_at_a_touch_but_not_before_its_time()
    {
        using var game = Hub.Start();
        var pause = App.Scenes.Add(new LoadingBackMM());
        HeadlessHost.Run(2.9f);
        // This touch comes at 2.9 seconds and must be dropped, not remembered: the pause is still
        // there at 3.1, and only a new touch ends it.
        HeadlessHost.Click("LoadingBackPanel.btnClose");
        HeadlessHost.Run(0.2f);
        Assert.False(pause.IsDestroyed);
        HeadlessHost.Click("LoadingBackPanel.btnClose");
        HeadlessHost.Run(0.1f);
        Assert.True(pause.IsDestroyed);
        Assert.Null(App.Root.GetChild("LoadingBackPanel"));
        Assert.Empty(game.Complaints);
    }

    sealed class Native : NativeAd
    {
        /// <summary>
        /// Answers within the request itself, so the ad is there without waiting.
        /// </summary>
        public override void Load() => HasLoaded();
    }

    [Theory]
    [InlineData(1.2, 0)]
    [InlineData(2.0, 1)]
    [InlineData(4.5, 3)]
    [InlineData(5.0, 4)]
    [InlineData(-1, -1)]
    public void A_native_ad_shows_its_stars_or_else_its_text(double rating, int band)
    {
        using var game = Hub.Start();
        AdsNetwork.Instance.Source = _ => new Native { StarRating = rating, Headline = "Tea", Body = "Hot" };
        var view = App.Root.AddChild(UI.Hub.UINativeAdsMethod.CreateInstance());
        var stars = view.body.starRating;
        HeadlessHost.Run(0.05f);
        Assert.False(MyAds.GetInstance().IsShown(MyAds._SHOW_MIDLE_RIGHT));
        Assert.Equal((0, "Tea"), (view.body.X, view.body.headlines.Text));
        // The band is the place of the first visible star picture: 4.5 gives 3 and 5.0 gives 4. A
        // rating of -1 hides the stars and shows the text instead.
        Assert.Equal(band, stars.Visible ? stars.Children.ToList().FindIndex(star => star.Visible) : -1);
        Assert.Equal(band < 0, view.body.bodyText.Visible);
    }

    sealed class LateNative : NativeAd
    {
        /// <summary>
        /// Leaves the request open until the test calls Come.
        /// </summary>
        public override void Load() { }
        public void Come() => HasLoaded();
    }

    [Fact]
    public void A_native_ad_that_comes_after_its_view_has_gone_shows_when_it_is_back()
    {
        using var game = Hub.Start();
        var ad = new LateNative { Headline = "Tea" };
        AdsNetwork.Instance.Source = _ => ad;
        var view = App.Root.AddChild(UI.Hub.UINativeAdsMethod.CreateInstance());
        // The ad arrives while the view is off the tree, so the view has to fill itself when it is
        // added again.
        view.RemoveFromParent();
        ad.Come();
        App.Root.AddChild(view);
        HeadlessHost.Run(0.05f);
        Assert.Equal((0, "Tea"), (view.body.X, view.body.headlines.Text));
    }

    [Fact]
    public void A_house_ad_stands_in_for_a_native_one_that_never_comes()
    {
        using var game = Hub.Start();
        var view = App.Root.AddChild(UI.Hub.UINativeAdsMethod.CreateInstance());
        // This test sets no source. The empty view waits far outside the screen, at -10000, while
        // the house ad is shown; disposing the view must take the house ad away too.
        Assert.Equal((-10000, true), (view.body.X, MyAds.GetInstance().IsShown(MyAds._SHOW_MIDLE_RIGHT)));
        view.Dispose();
        Assert.False(MyAds.GetInstance().IsShown(MyAds._SHOW_MIDLE_RIGHT));
    }
}
