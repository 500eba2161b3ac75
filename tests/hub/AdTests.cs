/*
 * Plays the hub's breaks and films in a headless game and checks when they come, what they pay and
 * how they hold the game's time. A test starts its own game, sets up AdsAll or the source of
 * AdsNetwork, lets time pass with HeadlessHost.Run and asks for an ad. Ask and the two counters
 * read the outcome from the windows of App.Root, so whatever came up has to be hidden again before
 * the next count means anything.
 */
namespace Parlour.Tests.Hub;

public class AdTests
{
    /// <summary>A network whose ads do come.</summary>
    sealed class Ad : NetworkAd
    {
        /// <summary>
        /// Raised by Show and read by IsLoaded, so one ad can be shown once and then counts as used
        /// up.
        /// </summary>
        public int Shown;
        public override bool IsLoaded => Shown == 0;
        /// <summary>
        /// Reports success within the call itself, so a test can look for the ad right after its
        /// request, without a frame between.
        /// </summary>
        public override void Load() => HasLoaded();
        public override void Show() => Shown++;
    }

    static int Interstitials => Count<UI.Hub.UIHouseInterstitial>();
    /// <summary>
    /// Goes by the type of the content, so a window without content, or with another pane, isn't
    /// counted.
    /// </summary>
    static int Count<T>() => App.Root.Windows.Count(window => window.ContentPane is T);

    /// <summary>Asks for a break every so many seconds, closes what shows, and answers at which seconds something did.</summary>
    static List<int> Ask(int seconds, int every)
    {
        var shown = new List<int>();
        // The first question comes after one whole interval, so Ask(240, 240) asks exactly once.
        for (var now = every; now <= seconds; now += every)
        {
            HeadlessHost.Run(every);
            AdsAll.Instance.ShowInterstitial();
            // A rating prompt takes the place of an interstitial, so either of them counts as a
            // break.
            if (Interstitials + Count<UI.Hub.UIRatePrompt>() == 0)
                continue;
            shown.Add(now);
            // Both are closed whichever came, or the next round would count the same window again.
            InterMyAds.GetInstance().Hide();
            MyRate.GetInstance().CloseRate();
        }

        return shown;
    }

    [Fact]
    public void In_an_hour_of_play_breaks_are_rare_and_the_first_comes_late()
    {
        using var game = Hub.Start();
        // That makes 120 chances, 30 s apart.
        var shown = Ask(3600, 30);
        Assert.True(shown[0] >= 590, $"The first came after {shown[0]} s.");
        // The times are multiples of 30, so the range admits just 300 and 330: the pause itself,
        // or one chance later.
        Assert.All(shown.Zip(shown.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 300, 330));
        Assert.Equal(1, App.Store.Int("_isRate"));
        Assert.Equal(0, App.Store.Int("AdsManager_FirstInterstitial8"));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void An_interstitial_that_is_given_up_takes_the_one_on_its_way_along()
    {
        using var game = Hub.Start();
        var network = AdsNetwork.Instance;
        // Whatever unit is asked for gets an ad that loads at once.
        network.Source = _ => new Ad();
        network.RequestInterstitial_1();
        network.DestroyInterstitial();
        Assert.False(network.CheckInsterstitialAvailable);
        // This ad is there at once, yet it goes within 5.1 s because of the giving up before it.
        // The clock then reads 5.1 + 14.5 = 19.6 s without an ad and 20.2 s with one, so the
        // replacement comes at about 20 s.
        network.RequestInterstitial_1();
        Assert.True(network.CheckInsterstitialAvailable);
        HeadlessHost.Run(5.1f);
        Assert.False(network.CheckInsterstitialAvailable);
        // The next one is asked for in its time.
        HeadlessHost.Run(14.5f);
        Assert.False(network.CheckInsterstitialAvailable);
        HeadlessHost.Run(0.6f);
        Assert.True(network.CheckInsterstitialAvailable);
    }

    /// <summary>
    /// The pause is 35 s in each row. With a chance every 20 s and a frequency of 3, the third
    /// chance at 60 s is the first to meet both rules. With a frequency of 1, the chance at 20 s is
    /// too early and the one at 40 s is taken.
    /// </summary>
    [Theory]
    [InlineData(3, 20, 3 * 20)]
    [InlineData(1, 20, 2 * 20)]
    [InlineData(1, 40, 40)]
    public void Both_the_time_and_the_number_of_chances_must_be_reached(int frequency, int every, int first)
    {
        using var game = Hub.Start();
        var ads = AdsAll.Instance;
        App.Store.Set("AdsManager_FirstInterstitial8", 0);
        (ads.delayBetweenInterstitial, ads.interstitialFrequency) = (35, frequency);
        // Uses up one chance after a long wait and ignores the result. The next two calls then
        // start the time and the counter from this moment, so the seconds that Ask returns are
        // measured from here.
        Ask(240, 240);
        ads.SaveLastInterstitialTime();
        ads.ClearInterstitialCounter();
        // The second break at twice the time shows that both the time and the counter begin anew
        // after the first.
        Assert.Equal([first, 2 * first], Ask(2 * first, every));
    }

    [Fact]
    public void The_fourth_break_of_a_run_asks_for_a_rating_instead()
    {
        using var game = Hub.Start();
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.delayBetweenInterstitial, ads.interstitialFrequency) = (0, 0, 1);
        // The six asks are made inside the filter, and the numbers of those that brought the
        // rating prompt are left over.
        Assert.Equal([4], Enumerable.Range(1, 6).Where(_ =>
        {
            // Even armed anew it comes once a run only.
            MyRate.GetInstance()._isRate = 0;
            ads.ShowInterstitial();
            var asks = Count<UI.Hub.UIRatePrompt>() == 1;
            // What the game shows next would pass unseen below either.
            Assert.Equal((asks ? 0 : 1, true), (Interstitials, App.Time.IsHeld));
            InterMyAds.GetInstance().Hide();
            MyRate.GetInstance().CloseRate();
            // Time has to run again after either window, or the next round's check that it is held
            // would prove nothing.
            Assert.False(App.Time.IsHeld);
            return asks;
        }));
    }

    [Fact]
    public void A_house_interstitial_holds_time_and_can_be_closed_after_a_second()
    {
        using var game = Hub.Start();
        // Differs from the usual scale and from the 0.25 set below, so the last check can tell
        // which of them counts.
        App.Time.Scale = 0.5f;
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(0.5f);
        Assert.Equal((1, 0f), (Interstitials, App.Time.Delta));
        // Half a second is too early, so this does nothing; the count of 1 further down covers
        // this call and the press on the play button.
        InterMyAds.GetInstance().CloseAds();
        // A press that was meant for the screen before leads into no other game.
        var pane = (UI.Hub.UIHouseInterstitial)App.Root.TopWindow!.ContentPane!;
        HeadlessHost.Click(pane._btPlay);
        Assert.Equal(1, Interstitials);

        // What the game sets meanwhile counts afterwards.
        App.Time.Scale = 0.25f;
        App.Scenes.Load(SceneDef.LOBBY);
        // With the 0.5 s before, this makes 1.2 s, past the second in which closing is refused.
        HeadlessHost.Run(0.7f);
        HeadlessHost.Click(pane._BtClose);
        Assert.Equal((0, Time.Step * 0.25f), (Interstitials, App.Time.Delta));
    }

    [Fact]
    public void A_network_that_answers_comes_first()
    {
        using var game = new TestGame();
        var made = new List<string>();
        var ad = new Ad();

        // The source has to stand before AdsAll is touched below, since that sets off the requests
        // which are noted here.
        AdsNetwork.Instance.Source = unit =>
        {
            made.Add(unit);
            // Only the last interstitial unit of the round gets an ad that loads, so the units
            // before it have to be gone through first.
            return unit == DataGame.AdReWardD ? new PreviewVideo() : unit == DataGame.AdInerstitialAndorid_1 ? ad : new NetworkAd();
        };

        _ = AdsAll.Instance;
        HeadlessHost.Run(90);
        Assert.Equal([DataGame.AdBannerAndorid, DataGame.AdReWardD, DataGame.AdInerstitialAndoridLogo,
            DataGame.AdInerstitialAndorid_3, DataGame.AdInerstitialAndorid_2, DataGame.AdInerstitialAndorid_1], made);
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(25);
        // Once shown, the ad is no longer loaded, and within 25 s a new round begins with the
        // first of the three numbered units again.
        Assert.Equal((1, DataGame.AdInerstitialAndorid_3), (ad.Shown, made[^1]));
    }

    [Fact]
    public void Every_game_that_is_advertised_by_film_has_enough_to_show()
    {
        using var game = new TestGame(begin: true);
        HeadlessHost.Run(3);
        // The number of short films times the length of one is the playing time of the whole,
        // which explains why 16 s are enough elsewhere to see it end.
        Assert.All(Films.Games, name => Assert.InRange(Films.Make(name, 4).Count * Film.Length, 10, 15));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_film_tells_of_the_game_that_the_player_does_not_know()
    {
        using var game = TestGame.InLobby();
        // A record makes a game known, so Moonie is left as the one possible choice.
        foreach (var known in Games.All.Where(name => name != GameName.MOONIE))
            StageModel.inst.UpdateRecord(known, 1, 1, 0);
        AdsAll.Instance.ShowVideo();
        Assert.Equal("Moonie", ((UI.Hub.UIPreviewPanel)App.Root.TopWindow!.ContentPane!).lblName.Text);
    }

    [Theory]
    [InlineData(GameName.MOONIE)]
    [InlineData(GameName.FLOW)]
    [InlineData(GameName.FLOW_EXTEND)]
    public void A_film_that_is_called_from_a_puzzle_shows_another_one(GameName played)
    {
        using var game = TestGame.InLobby();
        // Everything outside the played game's family becomes known. What is left as news is just
        // what is being played, and the film still has to turn to something else.
        foreach (var known in Games.All.Where(name => LobbyUtils.FirstSet(name) != LobbyUtils.FirstSet(played)))
            StageModel.inst.UpdateRecord(known, 1, 1, 0);
        LobbyUtils.JoinGame(1, GameMode.EASY, played);
        AdsAll.Instance.ShowVideo();
        var advertised = ((UI.Hub.UIPreviewPanel)App.Root.TopWindow!.ContentPane!).lblName.Text;
        // Looks for a part of the name, so a second set named after its first one is caught too.
        Assert.DoesNotContain(LobbyUtils.GetGameName(LobbyUtils.FirstSet(played)), advertised);
    }

    [Fact]
    public void Five_films_a_day_pay_and_the_sixth_never_comes()
    {
        using var game = Hub.Start();
        var coins = CharModel.inst.gold;
        for (var i = 1; i <= 6; i++)
        {
            AdsAll.Instance.ShowVideo();
            HeadlessHost.Run(16);
            // The fifth film brings the sum to 500 coins; the sixth leaves it there and gives the
            // other notice.
            Assert.Equal((coins + 100 * Math.Min(i, 5), i < 6 ? "You got 100 coins" : "No Video available! Check Wifi"),
                (CharModel.inst.gold, TestGame.Notice));
            Assert.False(AdsNetwork.Instance.CheckVideoAvailable);
            // A film isn't available right after another. These 50 s let the wait pass, so the
            // sixth is refused for the day's limit and not for the pause.
            HeadlessHost.Run(50);
        }
        Assert.Equal(5, game.Sounds.Count(sound => sound.Contains("coin")));
        Assert.False(AdsNetwork.Instance.CheckVideoAvailable);
        // A new start brings none back.
        Assert.Contains("\"dailyVideo\":0", App.Store.Text(PrefsDef.DAILY_DATA));
    }

    [Fact]
    public void A_film_that_is_closed_early_pays_nothing_and_neither_does_one_beside_a_board_game()
    {
        using var game = Hub.Start();
        var coins = CharModel.inst.gold;
        AdsAll.Instance.ShowVideo();
        HeadlessHost.Run(5);

        // The next stage stands below already, and its clock has to wait.
        Assert.True(App.Time.IsHeld);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.1f);
        Assert.Equal((false, "Watch to the end to get the 100 coins"), (App.Time.IsHeld, TestGame.Notice));
        HeadlessHost.Run(61);
        Assert.True(AdsNetwork.Instance.CheckVideoAvailable);
        // Beside a board game the film isn't shown for pay: after 16 s the coins are unchanged and
        // the day's count still stands at 5.
        MyMainAll.Instance.PlayLudo();
        AdsAll.Instance.ShowVideo();
        HeadlessHost.Run(16);
        Assert.Equal((coins, 5), (CharModel.inst.gold, DailyDataModel.inst.dailyVideoCount));
    }

    [Fact]
    public void A_failing_listener_never_breaks_who_asks_for_a_break()
    {
        using var game = Hub.Start();
        // Both the network and the listener throw. The calls below stand without a guard, so an
        // exception that got through any of them would fail the test; the complaints show that the
        // failures were reported instead.
        AdsNetwork.Instance.Source = _ => throw new InvalidOperationException("no network");
        MyAds.GetInstance().Changed += () => throw new InvalidOperationException("no slot");
        var ads = AdsAll.Instance;
        ads.ShowInterstitialNow();
        InterMyAds.GetInstance().ClickAds();
        ads.ShowInterstitial();
        ads.ShowVideo();
        HeadlessHost.Run(30);
        Assert.NotEmpty(game.Complaints);
    }
}
