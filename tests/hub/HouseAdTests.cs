/*
 * Checks the house ads, which tell the player of the program's own games: how their list is read,
 * whose turn it is, where a press leads and how they are ended. MyAds holds the list, and
 * HasStarted on its entries decides what is still news, so most tests set these marks first and
 * then ask AdsAll for an interstitial. The list is read while frames run, so a test that acts
 * right after InitAds meets the time before it is there. Presses on an interstitial wait until it
 * has stood for over a second.
 */
namespace Parlour.Tests.Hub;

public class HouseAdTests
{
    /// <summary>
    /// Records lie between asterisks, and what stands before the first one is dropped. After a
    /// leading field come name, title, link, package, bonus, picture and description; the last
    /// keeps its commas, as in "d, more". A record is left out if its bonus is negative or no
    /// number, a field is missing, the name lacks "started." or the link is neither https nor game.
    /// The fourth row shows that a bad record doesn't take the next one along.
    /// </summary>
    [Theory]
    [InlineData("x*\n0,started.a,A,https://a,p.a,90,I1=s144 , d1 *", "started.a A 90 I1=s256 d1")]
    [InlineData("*,started.a,A,game:a,a,90,i,d*,started.b,B,game:b,b,20,i,d, more", "started.a A 90 i d|started.b B 20 i d, more")]
    [InlineData("no mark at all", "")]
    [InlineData("*,started.a,A,game:a,a,many,i,d*,started.b,B,game:b,b,20,i,d", "started.b B 20 i d")]
    [InlineData("*,started.a,A,game:a,a,-1,i,d", "")]
    [InlineData("*,started.a,A,game:a,a,5,i", "")]
    [InlineData("*,gold,A,game:a,a,5,i,d", "")]
    [InlineData("*,started.a,A,file:///bin/sh,a,5,i,d", "")]
    [InlineData("*,started.a,A,http://a,a,5,i,d", "")]
    public void Only_sound_records_are_read(string list, string expected)
    {
        using var game = new TestGame();
        Assert.Equal(expected,
            string.Join("|", ClassMyAds.ReadList(list).Select(ad => $"{ad._dbName} {ad._Name} {ad.Bonus} {ad._LinkImage} {ad._des}")));
    }

    [Fact]
    public void The_turn_goes_to_games_that_were_never_started()
    {
        using var game = Hub.Start();
        var ads = MyAds.GetInstance();
        // The first three are second sets, which nobody is led to before the first.
        foreach (var known in ads.MyAdsClass.Skip(5))
            known.HasStarted = true;
        // Just the entries 3 and 4 are still unknown, so the interstitial and the banner share
        // them and change places every 10 s.
        Assert.Equal((3, 4), (ads._indexAds, ads.idadsbanner));

        HeadlessHost.Run(10);
        Assert.Equal((4, 3), (ads._indexAds, ads.idadsbanner));
        HeadlessHost.Run(10);
        Assert.Equal((3, 4), (ads._indexAds, ads.idadsbanner));
        GameSltInfo.name = Enum.Parse<GameName>(ads.MyAdsClass[4]._PackName);
        // Entering the game makes entry 4 known. Only entry 3 is left, so both places have to show
        // it.
        Message.Send(MsgType.ENTER_GAME);
        HeadlessHost.Run(10);
        Assert.Equal((3, 3), (ads._indexAds, ads.idadsbanner));
    }

    /// <summary>
    /// The hub's tile tells of games that stand nowhere else, an interstitial of any that is new.
    /// Known ones aren't news, nor are second sets before the first one is known.
    /// </summary>
    [Theory]
    [InlineData(0, null, "ONE_LINE")]
    [InlineData(9, null, "ONE_LINE")]
    [InlineData(10, "Flow Extended", "FLOW_EXTEND")]
    [InlineData(10, null, "ONE_LINE", "FLOW_EXTEND")]
    [InlineData(10, null, null, "all")]
    public void Only_what_the_player_does_not_know_is_news(int passed, string? tile, string? interstitial, params string[] known)
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            // The rows with 9 and 10 mark the border: ten passed stages of Flow are needed before
            // its second set is news.
            store.Set("PassFLOW_EASY", passed);
        });
        // The word "all" in a row marks the whole list, which leaves nothing to advertise.
        foreach (var ad in MyAds.GetInstance().MyAdsClass.Where(ad => known.Contains("all") || known.Contains(ad._PackName)))
            ad.HasStarted = true;
        // The marks were set after the hub had come up, so it is entered again before its tile is
        // looked at.
        LobbyUtils.BackToLobby();
        // Gives null if there is no tile and throws if there are two.
        Assert.Equal(tile, ((Component)App.Root.Find("HubMenu")!).Children.OfType<UI.Hub.UIAlsoTile>().SingleOrDefault()?.Title);

        AdsAll.Instance.ShowInterstitialNow();
        // With nothing new to tell, another pane may be on top; the cast then gives null, which is
        // what the last row expects.
        Assert.Equal(interstitial == null ? null : MyAds.GetInstance().MyAdsClass.First(ad => ad._PackName == interstitial)._Name,
            (App.Root.TopWindow!.ContentPane as UI.Hub.UIHouseInterstitial)?._name.Text);
    }

    /// <summary>An evening has time for a few, so every game gets its turn only if the next one goes on from there.</summary>
    [Fact]
    public void An_evening_goes_on_with_the_games_where_the_last_one_ended()
    {
        // Carries the stored data from one evening's game into the next, as a real restart would.
        Dictionary<string, object> record = [];
        Assert.Equal(["OneLine", "Flow"], Evening());
        // The order is OneLine, Flow, Chess and round again, so after Flow come Chess and OneLine.
        Assert.Equal(["Chess", "OneLine"], Evening());
        // Whoever has taken to a game meanwhile goes on from its place, and with a damaged record from the beginning.
        Assert.Equal(["Flow", "Chess"], Evening("ONE_LINE"));
        record["lastHouseAd"] = "nothing";
        Assert.Equal(["OneLine", "Flow"], Evening());

        string[] Evening(string known = "")
        {
            using var game = TestGame.InLobby(store => TestGame.Restore(store, record));
            // Three games are left as news, less the one that is named as known.
            foreach (var ad in MyAds.GetInstance().MyAdsClass)
                ad.HasStarted = ad._PackName == known || ad._PackName is not ("ONE_LINE" or "FLOW" or "chess");
            // The entries are evaluated from left to right, so the list holds the order of
            // showing.
            string[] told = [ShowNext(), ShowNext()];
            // Has to be read while the game still lives, before the using ends it.
            record = TestGame.Stored();
            return told;
        }

        static string ShowNext()
        {
            AdsAll.Instance.ShowInterstitialNow();
            var name = ((UI.Hub.UIHouseInterstitial)App.Root.TopWindow!.ContentPane!)._name.Text;
            InterMyAds.GetInstance().Hide();
            return name;
        }
    }

    /// <summary>Its picture is drawn for that: pale dice can't be seen on a pale tile.</summary>
    [Fact]
    public void A_board_game_is_advertised_on_its_own_lacquer()
    {
        using var game = Hub.Start();
        // Leaves dice as the one game that can be advertised.
        foreach (var ad in MyAds.GetInstance().MyAdsClass)
            ad.HasStarted = ad._PackName != "dice";
        AdsAll.Instance.ShowInterstitialNow();
        Assert.Equal<Color>("@dice", ((UI.Hub.UIHouseInterstitial)App.Root.TopWindow!.ContentPane!)._iConGame.face.Color);
    }

    [Fact]
    public void The_hubs_tile_leads_to_a_game_and_names_another_from_time_to_time_but_not_under_the_pointer()
    {
        using var game = TestGame.InLobby(store =>
        {
            store.Set(PrefsDef.IS_PASS_STAGE_INIT, 1);
            // Two puzzles have ten passed stages each, so the tile has another name to turn to.
            store.Set("PassFLOW_EASY", 10);
            store.Set("PassONE_LINE_EASY", 10);
            store.Set(PrefsDef.LAST_REWARD_TIME, new DateTime(2026, 5, 4).DayOfYear);
        });
        var tile = ((Component)App.Root.Find("HubMenu")!).Children.OfType<UI.Hub.UIAlsoTile>().Single();
        var first = tile.Title;
        // The pointer rests on the tile for 11 s and the name stays; once it has moved away, the
        // same time is enough for a change.
        App.Input.PostMove(tile.LocalToGlobal(new SKPoint(50, 50)));
        HeadlessHost.Run(11);
        Assert.Equal(first, tile.Title);
        App.Input.PostMove(default);
        HeadlessHost.Run(11);
        Assert.NotEqual(first, tile.Title);

        // Looked up before the press, since the press leaves the hub and its tile.
        var named = MyAds.GetInstance().MyAdsClass.Single(ad => ad._Name == tile.Title);
        HeadlessHost.Click(tile);
        Assert.Equal(named._PackName, GameSltInfo.name.ToString());
    }

    [Fact]
    public void A_game_that_is_started_before_the_list_is_read_is_known_too()
    {
        using var game = Hub.Start();
        List<string> log = [];
        Log.Written += entry => log.Add(entry.Message);
        // Starts the reading anew. The game is entered before a frame has run, so its start has to
        // be remembered until the list is there.
        MyAds.GetInstance().InitAds();
        MyMainAll.Instance.Play2048();
        HeadlessHost.Run(1);
        Assert.Equal("event Myads: CheckMyAds = OKstarted.2048", Assert.Single(log, line => line.Contains("Myads")));
        Assert.Equal(["2048"], MyAds.GetInstance().MyAdsClass.Where(ad => ad.HasStarted).Select(ad => ad._PackName));
    }

    [Fact]
    public void The_offer_to_end_them_keeps_touches_from_the_interstitial_below()
    {
        using var game = Hub.Start();
        AdsAll.Instance.ShowInterstitialNow();
        // Past the first second, in which the interstitial takes no presses.
        HeadlessHost.Run(1.5f);
        var interstitial = (UI.Hub.UIHouseInterstitial)App.Root.TopWindow!.ContentPane!;

        HeadlessHost.Click(interstitial._removeAds);
        HeadlessHost.Run(0.5f);
        // This button lies below the offer. The press must not reach it, so two windows are still
        // counted.
        HeadlessHost.Click(interstitial._BtClose);
        HeadlessHost.Run(0.5f);
        Assert.Equal(2, App.Root.Windows.Count(window => window.SortingOrder > 0));
        // Closes the offer alone; the interstitial below is the same object as before.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Same(interstitial, App.Root.TopWindow!.ContentPane);
        HeadlessHost.Click(interstitial._removeAds);
        HeadlessHost.Click("RemoveAds.btnClose");
        Assert.Same(interstitial, App.Root.TopWindow!.ContentPane);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Trying_the_easy_game_on_offer_ends_the_interstitials_of_this_run(bool saysSo)
    {
        using var game = Hub.Start();
        var offer = RemoveAdsByInstallGame.GetInstance();
        offer.Show();
        offer.CheckAppInstall();

        // The question was asked before the game had been played, so it changes nothing.
        Assert.False(AdsAll.Instance._removeFullScreenIn1Section);
        MyAds.GetInstance().HasPlayed("ONE_LINE");
        if (saysSo)
            offer.CheckAppInstall();
        // Playing alone doesn't set the flag yet; it takes the question afterwards.
        Assert.Equal(saysSo, AdsAll.Instance._removeFullScreenIn1Section);
        AdsAll.Instance.interstitialFrequency = 1;
        // Longer than the wait of about ten minutes before a first break, so one would be due now.
        // Even in the row where the flag was still false, none may come.
        HeadlessHost.Run(700);
        AdsAll.Instance.ShowInterstitial();
        Assert.DoesNotContain(App.Root.Windows, window => window.ContentPane is UI.Hub.UIHouseInterstitial);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_has_played_the_game_on_offer_ends_them_with_one_press(bool playsNow)
    {
        using var game = Hub.Start();
        if (playsNow)
        {
            RemoveAdsByInstallGame.GetInstance().Show();
            HeadlessHost.Click("RemoveAds.btnLink");
            HeadlessHost.Run(1);
        }
        else
            foreach (var ad in MyAds.GetInstance().MyAdsClass)
                ad.HasStarted = ad._PackName != "chess";
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(1.5f);
        HeadlessHost.Click("HouseInterstitial._removeAds");
        // The one press ends the interstitial as well, without an offer in between.
        Assert.DoesNotContain(App.Root.Windows, window => window.SortingOrder > 0);
        Assert.Equal((true, false), (AdsAll.Instance._removeFullScreenIn1Section, App.Time.IsHeld));
        Assert.Contains("You won't see these again", HeadlessHost.Tree());
    }

    [Fact]
    public void An_offer_that_comes_before_the_list_of_games_is_read_gets_its_picture_later()
    {
        using var game = Hub.Start();
        MyAds.GetInstance().InitAds();
        RemoveAdsByInstallGame.GetInstance().Show();
        var offer = (UI.Hub.UIRemoveAds)App.Root.TopWindow!.ContentPane!;
        // The list is being read again, so the offer stands without a picture until frames have
        // run.
        Assert.Equal("", offer._IconGame.Url);
        HeadlessHost.Run(1);
        Assert.Equal(("OneLine", "pictures/oneline"), (offer.lblName.Text, offer._IconGame.Url));
    }

    [Fact]
    public void A_game_whose_name_is_a_number_is_advertised_and_entered()
    {
        using var game = Hub.Start();
        Assert.Contains(MyAds.GetInstance().MyAdsClass, ad => ad._PackName == "2048");
        // Enum parsing in .NET takes a numeral for a value, so this name could pass for a
        // puzzle's; the index proves that the board game was entered.
        GameLink.Open("game:2048");
        HeadlessHost.Run(1);
        Assert.Equal(MyMainAll._Play2048, MyMainAll._indexGame);
    }

    [Fact]
    public void Whoever_follows_an_ad_has_neither_the_offer_below_it_nor_news_over_the_game()
    {
        using var game = TestGame.InLobby();
        App.Store.Set(PrefsDef.NEED_SHOW_GAME_OPEN, "[13]");
        // Lies below the interstitial and has to be gone once the ad has been followed.
        WindowManager.Open(WindowId.GAME_UNLOCK, null, GameName.MOONIE, null, null);
        AdsAll.Instance.ShowInterstitialNow();
        HeadlessHost.Run(1.5f);
        InterMyAds.GetInstance().ClickAds();
        HeadlessHost.Run(0.5f);
        Assert.NotNull(GamePlayMonitor.PlayWindow);
        // Compares the whole list, so a window left below or news put on top would both fail.
        Assert.Equal([GamePlayMonitor.PlayWindow], App.Root.Windows);
    }

    [Fact]
    public void A_page_of_the_web_opens_outside_and_a_game_like_its_own_button()
    {
        using var game = Hub.Start();
        GameLink.Open("https://example.org/");
        // The headless host notes the address instead of opening a browser, and Single makes sure
        // that it was asked once.
        Assert.Equal("https://example.org/", ((HeadlessHost)App.Host).Opened.Single().ToString());
        GameLink.Open("game:FLOW");
        HeadlessHost.Run(0.1f);
        Assert.Equal(GameName.FLOW, MyMainAll.curBrief.name);
    }
}
