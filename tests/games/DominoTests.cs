/*
 * Plays domino through its screens without a window: menu, board, pop-ups, banners, shop and saved
 * games. A test opens the game with a prepared store, enters the board from the menu, posts
 * presses and lets time run, then compares what the screens show with what the store holds. Time
 * passes only while HeadlessHost.Run is working, so the waits are part of what is tested. App, its
 * store and its scenes are shared static state, which is why each test keeps its TestGame in a
 * using. Positions come from the helpers of DominoRulesTests.
 */
using Parlour.Domino;
using Parlour.UI.Domino;

namespace Parlour.Tests;

/// <summary>
/// Two limits recur in these tests: a press of 0.1 seconds counts as a click and one of 0.4 as
/// holding, and a tile is taken at (30, 60) in its own coordinates.
/// </summary>
public class DominoTests
{
    /// The middle of the free table.
    static readonly SKPoint Table = new(320, 500);

    /// <summary>
    /// Looked up anew at each use, because changing the scene replaces the object. Single fails
    /// where the menu isn't open, so a test that is on the wrong screen stops here.
    /// </summary>
    static DominoMenuManager Menu => App.Scenes.Objects.OfType<DominoMenuManager>().Single();
    static DominoGameManager Board => App.Scenes.Objects.OfType<DominoGameManager>().Single();
    static UIHand Hand => Board.ui.mainPlayerHand;
    /// <summary>
    /// The row is read again on each enumeration, so Tiles.Count() after a move gives the new
    /// number.
    /// </summary>
    static IEnumerable<UITile> Tiles => Hand.Children.Cast<UITile>();

    /// <summary>
    /// prepare fills the store before the game starts and reads it. The half second lets the menu
    /// appear; without it Menu would find nothing.
    /// </summary>
    static TestGame Open(Action<Store>? prepare = null, TimeZoneInfo? zone = null)
    {
        var game = new TestGame(prepare, zone: zone);
        MyMainAll.Instance.Play(DominoGame.Game);
        HeadlessHost.Run(0.5f);
        return game;
    }

    /// <summary>
    /// The wait gives pop-ups and scene changes time to finish. Tests about hurried presses pass a
    /// shorter one or click through HeadlessHost directly.
    /// </summary>
    static void Click(Element element, float wait = 1)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    /// <summary>Enters the board: with the saved game of the type, or with a new one.</summary>
    static void Enter(int type, bool load = false)
    {
        // The buttons follow the numbers of the types, 0 for Draw, 1 for Block and 2 for All
        // Fives, which also end the names of the saved games.
        Click(type switch { 0 => Menu.ui.gameModeBtn0, 1 => Menu.ui.gameModeBtn1, _ => Menu.ui.gameModeBtn2 });
        var ways = Menu.ui.newGameContainer.ways;
        Click(load ? ways.newGameLoadSaveGameBtn : ways.newGameStartNewGameBtn);
    }

    /// <summary>Does what a player can do now: plays a tile that fits, or draws one.</summary>
    static void Act()
    {
        // A tile that doesn't fit now is dim, so the first one that isn't can be laid. If there is
        // none and the boneyard is closed, the call just lets time pass, for instance for the
        // rival's move.
        if (Tiles.FirstOrDefault(tile => !tile.IsDim) is { } tile)
            HeadlessHost.Drag(tile.LocalToGlobal(new SKPoint(30, 60)), Table);
        else if (Board.ui.boneYardContainer is { Visible: true } panel
            && panel.row0.Children.Concat(panel.row1.Children).FirstOrDefault() is { } drawn)
            HeadlessHost.Click(drawn);
        HeadlessHost.Run(0.2f);
    }

    /// <summary>A saved game whose line is 3-3, 3-1, with the turn at seat 0.</summary>
    static Action<Store> Saved(int type, string yours, string others, int you = 0, int opponent = 0, bool handEnded = false) =>
        store => store.Set(StaticData.SavedGameKey(type), SavedGame.Of(
            DominoRulesTests.Hand(type, DominoRulesTests.Line((3, 3, 0, 0), (1, 3, 3, 3)), yours, others),
            new(2026, 5, 4, 9, 30, 0), 3, you, opponent, handEnded).ToString());

    /// <summary>The saved game as it is stored now.</summary>
    static SavedGame? Stored(int type)
    {
        // No entry reads as an empty text and gives null, which the tests take as "no game
        // stored". A damaged text throws in Parse.
        var text = App.Store.Text(StaticData.SavedGameKey(type));
        return text.Length > 0 ? SavedGame.Parse(text) : null;
    }

    /// <summary>
    /// Fails unless the player holds exactly this tile, so it also checks that the tile is still in
    /// the hand.
    /// </summary>
    static UITile Tile(int a, int b) => Tiles.Single(tile => tile.domino_id == DominoRulesTests.Id(a, b));

    /// <summary>
    /// The totals on the screen. They can lag behind the stored ones while points are still flying
    /// or being counted.
    /// </summary>
    static string Points => $"{Board.ui.yourPointsCount.Text}:{Board.ui.yourOpponentCount.Text}";

    /// <summary>
    /// The place is worked out before the press, so the release goes to the same spot even if the
    /// tile moves or leaves the hand meanwhile.
    /// </summary>
    static void Tap(UITile tile, float seconds = 0.1f)
    {
        var at = tile.LocalToGlobal(new SKPoint(30, 60));
        App.Input.PostPress(at);
        HeadlessHost.Run(seconds);
        App.Input.PostRelease(at);
        HeadlessHost.Run(0.1f);
    }

    /// <summary>Whoever turns back at once sees the board vanish, not flash up.</summary>
    [Fact]
    public void A_board_that_is_left_while_it_still_appears_only_gets_darker()
    {
        using var game = Open();
        Click(Menu.ui.gameModeBtn0);
        HeadlessHost.Click(Menu.ui.newGameContainer.ways.newGameStartNewGameBtn);
        // Goes step by step to stop in the first moment of the board, while its cover is still
        // fading. A longer wait would miss that.
        while (!App.Scenes.Objects.OfType<DominoGameManager>().Any())
            HeadlessHost.Run(Time.Step);
        HeadlessHost.Run(2 * Time.Step);

        var cover = Board.ui.Children.OfType<UILoading>().Single();
        App.Input.PostKey(Key.Escape);
        // Runs until the board is gone. At each step the cover has to be at least as dark as one
        // step before; fading in further first would show the board for a moment.
        for (var before = cover.Alpha; App.Scenes.Objects.OfType<DominoGameManager>().Any(); before = cover.Alpha)
        {
            HeadlessHost.Run(Time.Step);
            Assert.True(cover.Visible);
            Assert.True(cover.Alpha >= before);
        }
    }

    [Theory]
    [InlineData("55 66", "00 22 44")]
    // So long a row shrinks.
    [InlineData("55 66 00 22 44 02 04 05 06 24", "25 26")]
    public void No_tile_of_the_hand_jumps_when_others_are_drawn_quickly(string yours, string others)
    {
        using var game = Open(Saved(DominoRules.Draw, yours, others));
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(2);
        var first = Tile(5, 5);
        // The ends are 3 and 1, so none of these tiles fits and the boneyard stays open for all
        // three.
        foreach (var (a, b) in new[] { (4, 5), (5, 6), (4, 6) })
        {
            var (yard, id) = (Board.ui.boneYardContainer, DominoRulesTests.Id(a, b));
            var drawn = yard.row0.Children.Concat(yard.row1.Children).Cast<UITile>().Single(tile => tile.domino_id == id);
            // Both values are taken before the press, because a press on a drawn tile may already
            // make the row move up.
            var (at, seen) = (drawn.LocalToGlobal(new SKPoint(30, 60)), first.ShownArea.Left);
            App.Input.PostPress(at);
            HeadlessHost.Run(Time.Step);
            Assert.Equal(seen, first.ShownArea.Left, 0.1f);
            App.Input.PostRelease(at);
            // Two steps are too short for the row to settle, so the next tile is drawn while the
            // hand is still moving.
            HeadlessHost.Run(2 * Time.Step);
        }
        Assert.Equal(yours.Split(' ').Length + 3, Tiles.Count());
    }

    [Theory]
    [InlineData(DominoRules.Draw)]
    [InlineData(DominoRules.Block)]
    [InlineData(DominoRules.AllFives)]
    public void Each_game_is_played_to_its_end_and_survives_being_left(int type)
    {
        // Neither a house ad nor the question for a rating takes a press.
        using var game = Open(store =>
        {
            store.Set("RemoveAds1", 1);
            store.Set("_isRate", 1);
        });
        Enter(type);
        var hands = 1;
        for (var i = 1; !Board.ui.endOfGameContainer.Visible; i++)
        {
            Act();
            // A guard against a game that hangs: 4000 rounds of 0.2 seconds have to be enough.
            Assert.True(i < 4000, "The game doesn't end.");
            if (Board.ui.endOfHandContainer.Visible)
            {
                // The stored count is already that of the next hand as soon as the panel shows,
                // and no tiles are stored between hands.
                Assert.Equal((++hands, null), (Stored(type)!.HandCount, Stored(type)!.Hands));
                Click(Board.ui.endOfHandContainer.continueBtn, 1.5f);
                Assert.Equal(hands.ToString(), Board.ui.handCount.Text);
            }
            if (i % 50 != 0 || Board.ui.endOfGameContainer.Visible)
                continue;

            // Home at any moment, and back again.
            MainAll.BackMM();
            HeadlessHost.Run(0.5f);
            // Nothing stored means that the game ended just as it was left. There is nothing to
            // load, and the loop is done.
            if (Stored(type) is not { } left)
                break;
            // After loading, the rival may have laid more tiles, so only the beginning of the line
            // has to be the same as before.
            MyMainAll.Instance.Play(DominoGame.Game);
            HeadlessHost.Run(0.5f);
            Enter(type, load: true);
            Assert.Equal(left.HandCount.ToString(), Board.ui.handCount.Text);
            // A hand that was about to end may be over by now.
            if (left.Hands != null && Stored(type) is { Hands: not null } now)
                Assert.Equal(left.Laid, now.Laid[..left.Laid.Length]);
            // The hand may have ended on the way home. Then the stored count is one ahead, and the
            // local one has to follow.
            hands = left.HandCount!.Value;
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// 1-4 fits the 1 and nothing else. A click of 0.1 seconds lays it, holding it for 0.4 doesn't,
    /// and in All Fives not even a click does.
    /// </summary>
    [Theory]
    [InlineData(DominoRules.Draw, "14", 0.1f, true)]
    [InlineData(DominoRules.Draw, "14", 0.4f, false)]
    [InlineData(DominoRules.AllFives, "14", 0.1f, false)]
    public void A_quick_tap_plays_a_tile_that_has_one_place(int type, string tile, float seconds, bool isPlayed)
    {
        using var game = Open(Saved(type, tile + " 66", "55 00"));
        Enter(type, load: true);
        Tap(Tile(tile[0] - '0', tile[1] - '0'), seconds);
        Assert.Equal(isPlayed ? 1 : 2, Tiles.Count());
        Assert.Empty(game.Complaints);
    }

    /// <summary>
    /// The line is 3-5, 5-4. In All Fives a tile is held to see its points, and by whoever knows how to click it, to see where it fits.
    /// </summary>
    /// <param name="before">What he did until then: he "held" this tile, and laid another by "click" or by "drag".</param>
    [Theory]
    [InlineData(DominoRules.Draw, 6, 0, "Click it quickly, or drag it to the table")]
    [InlineData(DominoRules.Draw, 4, 0, "It fits both ends. Drag it to the one you want.")]
    [InlineData(DominoRules.Draw, 6, 30, "")]
    [InlineData(DominoRules.AllFives, 6, 0, "")]
    [InlineData(DominoRules.Draw, 6, 0, "", "click")]
    [InlineData(DominoRules.Draw, 6, 0, "Click it quickly, or drag it to the table", "drag")]
    [InlineData(DominoRules.Draw, 6, 0, "Click it quickly, or drag it to the table", "held")]
    [InlineData(DominoRules.Draw, 6, 0, "", "held, drag")]
    // The advice was still waiting for another banner.
    [InlineData(DominoRules.Draw, 6, 0, "Click it quickly, or drag it to the table", "held in a hurry, drag")]
    public void Whoever_holds_a_tile_and_lets_it_go_is_told_how_to_play_it(int type, int half, float way, string told, string before = "")
    {
        // Where a tile was laid before, the hand starts with 3-3 in addition. So 3 tiles are left
        // at the end in all cases, provided that the hold being tested plays none.
        var hasLaid = before.Contains("click") || before.Contains("drag");
        var hand = DominoRulesTests.Hand(type, DominoRulesTests.Line((3, 5, 0, 0), (4, 5, 3, 5)), hasLaid ? "33 34 36 66" : "34 36 66",
            "44 00");
        var saved = SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, false).ToString();
        using var game = Open(store => store.Set(StaticData.SavedGameKey(type), saved));
        Enter(type, load: true);
        // Another banner is shown first, so the advice for the held tile has to queue and hasn't
        // been read when the drag comes.
        if (before.Contains("hurry"))
            Board.ui.help.DisplayMsg("another");
        if (before.Contains("held"))
            Tap(Tile(3, half), 0.4f);
        if (before.Contains("click"))
            Tap(Tile(3, 3));
        if (before.Contains("drag"))
            HeadlessHost.Drag(Tile(3, 3).LocalToGlobal(new SKPoint(30, 60)), Table);
        // Gives the earlier banners time to leave and the rival time to lay 4-4. 3-6 still fits
        // the 3 afterwards.
        if (before != "")
            HeadlessHost.Run(4);
        var at = Tile(3, half).LocalToGlobal(new SKPoint(30, 60));
        App.Input.PostPress(at);
        // With 30 the tile has clearly been moved, so the player knows how to carry it and needs
        // no advice. The release goes back to the starting point, so the tile isn't laid.
        App.Input.PostMove(at + new SKPoint(way, 0));
        HeadlessHost.Run(0.4f);
        App.Input.PostRelease(at);
        HeadlessHost.Run(1);
        // A banner that has gone keeps its last text, so its visibility is checked first.
        Assert.Equal((3, told), (Tiles.Count(), Board.ui.help.Visible ? Board.ui.help.textRect.mainText.Text : ""));
    }

    [Fact]
    public void A_new_game_tells_once_more_how_a_tile_is_played()
    {
        using var game = Open();
        // Set as if the player had learned it in an earlier game. The new game has to forget this,
        // or the advice below would not come.
        StaticData.inst.knowsClick = true;
        Enter(DominoRules.Draw);
        // Until then he may only draw.
        while (!Tiles.Any(tile => !tile.IsDim))
            Act();
        // Holding the tile brings the advice. Its wording depends on whether the tile fits one end
        // or both, and "rag it to the" is found in either text, whatever the case of the first
        // letter.
        Tap(Tiles.First(tile => !tile.IsDim), 0.4f);
        // That may wait for what is still being said of who begins.
        while (!Board.ui.help.textRect.mainText.Text.Contains("rag it to the"))
            HeadlessHost.Run(0.1f);
    }

    /// <summary>It may be carried at once.</summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(30, 2)]
    [InlineData(500, 1)]
    public void The_click_that_brings_the_window_back_plays_no_tile(float way, int left)
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        // Stands for the window losing the focus and getting it back, which is what the next press
        // would have done.
        App.Current.Pause(true);
        App.Current.Pause(false);
        var at = Tile(1, 4).LocalToGlobal(new SKPoint(30, 60));
        // The drag goes straight up. With 0 and 30 it ends at the hand and lays nothing; with 500
        // it reaches the table, and the tile is played.
        HeadlessHost.Drag(at, at - new SKPoint(0, way));
        Assert.Equal(left, Tiles.Count());
    }

    /// <summary>Also where it was as quick as a tap.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.5f)]
    public void A_tile_that_hangs_over_the_table_goes_back_to_the_hand_with_the_window(float seconds)
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        var tile = Tile(1, 4);
        // Remembered before the press, since a held tile changes its place and may change its
        // size.
        var (place, scale, at) = (tile.LocalToGlobal(tile.Area), tile.ScaleX, tile.LocalToGlobal(new SKPoint(30, 60)));
        App.Input.PostPress(at);
        // There is no release: the window goes away while the tile is in the air. Coming back must
        // not lay it, even after 0.02 seconds, when the press is as short as a tap.
        App.Input.PostMove(Table);
        HeadlessHost.Run(seconds);
        App.Current.Pause(true);
        App.Current.Pause(false);
        HeadlessHost.Run(1);
        Assert.Equal((2, place, scale, false), (Tiles.Count(), tile.LocalToGlobal(tile.Area), tile.ScaleX, tile.IsHeld));
    }

    [Fact]
    public void A_tile_with_two_places_has_to_be_dragged_to_one()
    {
        // 3-4 fits the 3 of 3-5 and the 4 of 4-5, so a tap can't know which is meant.
        var hand = DominoRulesTests.Hand(DominoRules.Draw, DominoRulesTests.Line((3, 5, 0, 0), (4, 5, 3, 5)), "34 66", "55 00");
        using var game = Open(store => store.Set("savedgame_0", SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, false).ToString()));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(3, 4));
        Assert.Equal((2, "It fits both ends. Drag it to the one you want."), (Tiles.Count(), Board.ui.help.textRect.mainText.Text));
        // Dropping it on the middle of 4-5 chooses that end, though the 3 is free, too. The last
        // entry stored names the tile and its neighbour.
        HeadlessHost.Drag(Tile(3, 4).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(4, 5)));
        Assert.Equal((DominoRulesTests.Id(3, 4), DominoRulesTests.Id(4, 5)), Stored(DominoRules.Draw)!.Laid[^1]);
    }

    [Fact]
    public void Advice_that_is_asked_for_again_and_again_is_given_once()
    {
        // The rival's 1-3 and 2-3 fit the ends that the last move leaves, both 3. He needn't draw,
        // and no banner about that gets in the way of the last check.
        var hand = DominoRulesTests.Hand(DominoRules.Draw, DominoRulesTests.Line((3, 5, 0, 0), (4, 5, 3, 5)), "34 36 66", "13 23 00");
        using var game = Open(store => store.Set("savedgame_0", SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, false).ToString()));
        Enter(DominoRules.Draw, load: true);
        var help = Board.ui.help;

        // Whoever asks again once it leaves sees it again.
        Tap(Tile(3, 4));
        // After 3.1 seconds the banner is about to leave. The second tap has to bring it back for
        // a full stay, so it is still there 1.5 seconds later.
        HeadlessHost.Run(3.1f);
        Tap(Tile(3, 4));
        HeadlessHost.Run(1.5f);
        Assert.True(help.Visible);
        HeadlessHost.Run(3);
        Assert.False(help.Visible);

        // Other advice takes its place.
        Tap(Tile(3, 6), 0.4f);
        HeadlessHost.Run(1);
        Tap(Tile(3, 4));
        HeadlessHost.Run(1);
        Assert.Equal("It fits both ends. Drag it to the one you want.", help.textRect.mainText.Text);
        HeadlessHost.Run(3);
        Assert.False(help.Visible);

        // Whoever has followed it needs it no more.
        for (var i = 0; i < 3; i++)
            Tap(Tile(3, 4));
        Assert.True(help.Visible);
        // Three taps have asked for the advice, and then the player follows it. No request that is
        // still waiting may show it again.
        HeadlessHost.Drag(Tile(3, 4).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(4, 5)));
        HeadlessHost.Run(2);
        Assert.False(help.Visible);
    }

    [Fact]
    public void Each_pass_is_announced_anew()
    {
        // With 5-5 and 6-6 the player can't join any end, as the rival's tiles bring just 0, 1, 2
        // and 4. So he has to pass each time.
        using var game = Open(Saved(DominoRules.Block, "55 66", "14 24 02 01"));
        Enter(DominoRules.Block, load: true);
        // The rival lays a tile between them.
        var banners = 0;
        // Counts the moments when the banner becomes fully visible. Three in five seconds mean
        // that it left and came back, though its text stayed the same.
        for (var (t, wasThere) = (0f, false); t < 5; t += 0.1f)
        {
            HeadlessHost.Run(0.1f);
            var isThere = Board.ui.help.Alpha == 1;
            if (isThere && !wasThere)
                banners++;
            wasThere = isThere;
        }
        Assert.Equal((3, "No more moves.\nYou have to pass"), (banners, Board.ui.help.textRect.mainText.Text));
    }

    /// The line is 3-5, 5-4, 4-3.
    [Theory]
    [InlineData(DominoRules.Draw, 3, 6, 1)]
    [InlineData(DominoRules.Block, 3, 3, 1)]
    [InlineData(DominoRules.AllFives, 3, 6, 2)]
    public void Where_both_ends_are_the_same_a_tap_will_do(int type, int a, int b, int left)
    {
        // 3 is free at both ends, so it makes no difference where a 3 is laid and a tap needs no
        // choice. All Fives still asks for a drag, which leaves both tiles in the hand.
        var line = DominoRulesTests.Line((3, 5, 0, 0), (4, 5, 3, 5), (3, 4, 4, 5));
        var hand = DominoRulesTests.Hand(type, line, $"{a}{b} 66", "55 00");
        var saved = SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, false).ToString();
        using var game = Open(store => store.Set(StaticData.SavedGameKey(type), saved));
        Enter(type, load: true);
        Tap(Tile(a, b));
        Assert.Equal(left, Tiles.Count());
    }

    [Fact]
    public void The_reminder_of_the_players_turn_waits_below_the_settings()
    {
        // 2-4 lets the rival move at once, and 2-3 fits afterwards. So it is the player's turn,
        // and no advice about drawing comes instead of the reminder.
        using var game = Open(Saved(DominoRules.Draw, "14 23 66", "24 00"));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(1, 4));
        // The rival plays while the settings are open.
        Click(Board.ui.menuBtn, 8);
        var help = Board.ui.help;
        Assert.False(help.Visible);
        HeadlessHost.Press(Key.Escape);
        // The time before the reminder starts again when the settings close: nothing after 3
        // seconds, the banner after 4.5.
        HeadlessHost.Run(3);
        Assert.False(help.Visible);
        HeadlessHost.Run(1.5f);
        Assert.Equal((true, "It's your turn"), (help.Visible, help.textRect.mainText.Text));
    }

    [Fact]
    public void No_tile_is_accepted_until_the_points_have_arrived()
    {
        // 3-3 and 1 are the ends. 1-4 makes 10, and 3-4 would fit then.
        using var game = Open(Saved(DominoRules.AllFives, "14 34 66", "00 55 22", you: 20, opponent: 30));
        Enter(DominoRules.AllFives, load: true);
        // Dropped on 1-3, so 4 takes the place of 1. The double counts 6, and 6 + 4 = 10 raises
        // the player's 20 to 30.
        HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(1, 3)));
        HeadlessHost.Run(0.3f);
        // The stored turn has already passed on, so this tile must be refused. The screen still
        // shows the old 20.
        HeadlessHost.Drag(Tile(3, 4).LocalToGlobal(new SKPoint(30, 60)), Table);
        Assert.Equal((2, "20:30"), (Tiles.Count(), Points));

        // They are stored before they fly, with the rival's turn: a killed program loses nothing.
        void CheckStored()
        {
            var stored = Stored(DominoRules.AllFives)!;
            // Three tiles are laid: the two of the saved line and 1-4.
            Assert.Equal((30, 30, 1, 3), (stored.You, stored.Opponent, stored.Turn, stored.Laid.Length));
        }
        CheckStored();

        // Left on their way, they have arrived.
        HeadlessHost.Run(0.8f);
        Assert.True(Board.ui.points.Visible);
        // The pause has to end the flight without adding the 10 a second time, which the check
        // that follows would show.
        App.Current.Pause(true);
        App.Current.Pause(false);
        Assert.False(Board.ui.points.Visible);
        CheckStored();
        HeadlessHost.Run(2);
        Assert.Equal("30:30", Points);
        Assert.False(Board.ui.points.Visible);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_game_won_by_points_during_a_hand_ends_at_once_and_brings_a_star()
    {
        // 145 and the 10 points of the ends are 155, more than the 150 that win. The hand stops
        // there although both sides still hold tiles.
        using var game = Open(Saved(DominoRules.AllFives, "14 34 66", "00 55 22", you: 145, opponent: 30));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(1, 3)));
        HeadlessHost.Run(0.2f);
        // The saved game goes and the star comes within 0.2 seconds, long before the panel shows.
        // Leaving now can't lose the win.
        Assert.Equal((null, 1), (Stored(DominoRules.AllFives), App.Store.Int("stars")));
        // A pause in between must not count the win again, so the star stays a single one.
        App.Current.Pause(true);
        App.Current.Pause(false);
        Assert.Equal((null, 1), (Stored(DominoRules.AllFives), App.Store.Int("stars")));
        HeadlessHost.Run(4);
        var panel = Board.ui.endOfGameContainer;
        // The total is shown as 150, not 155: it stops at the goal.
        Assert.Equal(("150", true), (panel.scores.youTotalCount.Text, panel.starFullEndOfGame.Visible));
        Assert.Contains("Sound/Domino/win", game.Sounds);

        // Enter presses the button for a new game, which starts from zero and with the first hand.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal(("0:0", "1"), (Points, Board.ui.handCount.Text));
        Assert.Equal((0, 1), (Stored(DominoRules.AllFives)!.You, Stored(DominoRules.AllFives)!.HandCount));
    }

    [Fact]
    public void A_hand_that_ends_with_points_can_be_left_while_they_fly()
    {
        string text;
        using (Open(Saved(DominoRules.AllFives, "14", "00 55 22", you: 20, opponent: 30)))
        {
            Enter(DominoRules.AllFives, load: true);
            HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(30, 60)), Table);
            // Read right after the last tile has landed, while its points are still on their way.
            // This is the text a closed program would leave behind.
            text = App.Store.Text("savedgame_2");
        }

        // 10 points for the ends, and 15 for what the rival holds.
        using var game = Open(store => store.Set("savedgame_2", text));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Run(2);
        var panel = Board.ui.endOfHandContainer;
        // 20 + 10 + 15 = 45. The rival's tiles 0-0, 5-5 and 2-2 have 14 pips, which round to 15.
        // Neither part may be lost or counted twice by leaving.
        Assert.Equal((true, "For dots", "15", 45),
            (panel.Visible, panel.scores.handText.Text, panel.scores.youHandCount.Text, Stored(DominoRules.AllFives)!.You));
        Assert.Equal("First player to 150 points wins", panel.endOfHandRule.Text);

        // In All Fives the highest double begins every hand.
        Click(panel.continueBtn, 1.5f);
        // Texts 0 and 8 are for a player who begins with the highest double or the most dots, the
        // other two for the rival. The deal is random, so any of them will do.
        Assert.Contains(Board.ui.help.textRect.mainText.Text,
            new[] { Language.Get(0), Language.Get(8), Language.Get("rival_double"), Language.Get("rival_dots") });
    }

    [Fact]
    public void A_click_in_All_Fives_tells_to_drag()
    {
        using var game = Open(Saved(DominoRules.AllFives, "46 36 66 22", "14 55"));
        Enter(DominoRules.AllFives, load: true);
        // 3-6 would fit the double, but in All Fives a tap lays nothing.
        Tap(Tile(3, 6));
        // What the table shows is told first.
        HeadlessHost.Run(2.5f);
        Assert.Equal("In All Fives you drag each tile to its place", Board.ui.help.textRect.mainText.Text);
        Assert.Contains(Tile(3, 6), Tiles);
    }

    [Fact]
    public void Whoever_takes_a_tile_does_not_wait_for_the_rivals_points()
    {
        // The rival's 4 makes 10 with the 6.
        using var game = Open(Saved(DominoRules.AllFives, "46 36 66 22", "14 55"));
        Enter(DominoRules.AllFives, load: true);
        // 3-6 on the double leaves 6 and 1, which make 7 and score nothing. The rival's 1-4 then
        // turns the 1 into a 4, and 6 + 4 is 10.
        HeadlessHost.Drag(Tile(3, 6).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(3, 3)));
        HeadlessHost.Run(1.3f);
        Assert.Equal((10, 1), (Stored(DominoRules.AllFives)!.Opponent, Board.ui.topOpponentHand.Children.Count));
        // Unlike the player's own points, the rival's don't hold up the next move: the tile is
        // accepted while they are still flying.
        HeadlessHost.Drag(Tile(4, 6).LocalToGlobal(new SKPoint(30, 60)), Table);
        Assert.Equal(2, Tiles.Count());
    }

    /// <param name="others">The rival thinks about a tile, or has to draw one first.</param>
    /// <param name="table">Where the press goes to the table, which fills a wide window; 0 when it goes to the next tile.</param>
    [Theory]
    [InlineData("24 00", 0)]
    [InlineData("00 55", 320)]
    [InlineData("00 55", -200)]
    public void A_press_hurries_the_rival_but_the_second_half_of_a_double_click_does_not(string others, float table)
    {
        using var game = Open(Saved(DominoRules.Draw, "14 23 25 35 36 66", others));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(1, 4));
        // Comes right after the first tap, like the second half of a double click. It neither
        // hurries the rival nor lays 3-5.
        Tap(Tile(3, 5));
        HeadlessHost.Run(0.2f);
        // Opening and closing the settings is no impatience with the rival either: the line still
        // has its three tiles.
        HeadlessHost.Click(Board.ui.menuBtn);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal((5, 3), (Tiles.Count(), Stored(DominoRules.Draw)!.Laid.Length));

        HeadlessHost.Drag(table != 0 ? new(table, Table.Y) : Tile(3, 5).LocalToGlobal(new SKPoint(30, 60)), Table);
        // A press on the table makes the rival lay his tile, the fourth, after drawing if he has
        // to. A press on 3-5 does that as well and then carries the tile, so five are laid.
        Assert.Equal(table != 0 ? (5, 4) : (4, 5), (Tiles.Count(), Stored(DominoRules.Draw)!.Laid.Length));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_click_plays_a_tile_that_already_fitted_while_the_rival_thought()
    {
        using var game = Open(Saved(DominoRules.Draw, "14 35 66", "24 00"));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(1, 4));
        // After 0.4 seconds the next tap is one of its own, not part of a double click, while the
        // rival is still thinking.
        HeadlessHost.Run(0.4f);
        Tap(Tile(3, 5));
        // The one tap brings two tiles to the table: the rival's 2-4, and 3-5 at the 3 that was
        // free before.
        Assert.Equal((1, 5), (Tiles.Count(), Stored(DominoRules.Draw)!.Laid.Length));
    }

    /// <summary>The rival's 2-4 makes the place for 2-5, which the player hasn't seen yet.</summary>
    [Fact]
    public void A_click_that_hurries_the_rival_plays_no_tile_at_a_place_that_came_only_then()
    {
        using var game = Open(Saved(DominoRules.Draw, "14 25 66", "24 00"));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(1, 4));
        HeadlessHost.Run(0.4f);
        Assert.Equal(3, Stored(DominoRules.Draw)!.Laid.Length);
        // The first tap makes the rival lay 2-4. The second follows too quickly to be an answer to
        // that. After both, 2-5 is still in the hand, and the line has four tiles.
        Tap(Tile(2, 5), 0.05f);
        Tap(Tile(2, 5), 0.05f);
        Assert.Equal((2, 4), (Tiles.Count(), Stored(DominoRules.Draw)!.Laid.Length));
        // The short wait is enough for the next tap to count as a new decision, now that the 2
        // lies there to be seen.
        HeadlessHost.Run(0.1f);
        Tap(Tile(2, 5));
        Assert.Single(Tiles);
    }

    [Fact]
    public void The_banners_keep_up_with_whoever_hurries_the_rival()
    {
        // The rival passes all the time.
        using var game = Open(Saved(DominoRules.Block, "14 45 25 02 06 56", "11 22"));
        Enter(DominoRules.Block, load: true);
        // Each tile joins the number left by the one before it: 4, 5, 2, 0, 6 and 5. The click on
        // the table after each hurries the rival, so banners come faster than they can be read.
        foreach (var (a, b) in new[] { (1, 4), (4, 5), (2, 5), (0, 2), (0, 6), (5, 6) })
        {
            Tap(Tile(a, b));
            HeadlessHost.Run(0.3f);
            HeadlessHost.Click(Table);
        }
        HeadlessHost.Run(2);
        // Text 6 belongs to the end of the hand, when all six tiles are laid. Two seconds later it
        // must show, and not one still queued from an earlier turn.
        Assert.Equal(Language.Get(6), Board.ui.help.textRect.mainText.Text);
    }

    [Fact]
    public void A_tile_that_is_flung_out_of_the_window_goes_home()
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        // The release is 30 below the screen, so the drag has passed over no place that could take
        // the tile at its end.
        HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(30, 60)), new(320, App.Stage.Screen.Bottom + 30));
        Assert.Equal(2, Tiles.Count());
    }

    [Fact]
    public void A_tile_that_is_carried_out_of_the_window_goes_home()
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        var hand = Tile(1, 4).LocalToGlobal(new SKPoint(30, 60));
        // Unlike the drag above, the tile stops over the table on its way and stays outside for
        // half a second. The place seen last inside the window must not count.
        HeadlessHost.Hold(hand, Table, new(App.Stage.Screen.Right + 30, Table.Y));
        HeadlessHost.Run(0.5f);
        App.Input.PostRelease(new(App.Stage.Screen.Right + 30, Table.Y));
        HeadlessHost.Run(0.5f);
        // Compares the position as well: the tile has to be back in its old place in the row, not
        // just in the hand.
        Assert.Equal((2, hand), (Tiles.Count(), Tile(1, 4).LocalToGlobal(new SKPoint(30, 60))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_game_begins_with_nothing_of_the_old_one(bool fromMenu)
    {
        // The rival is about to play out.
        using var game = Open(Saved(DominoRules.Draw, "14 66 55 44", "24", you: 20, opponent: 30));
        Enter(DominoRules.Draw, load: true);
        // Makes the 4 that the rival's last tile fits. His move, the end of the hand and its
        // points are all pending when the new game starts.
        Tap(Tile(1, 4));
        HeadlessHost.Run(0.2f);
        Click(Board.ui.menuBtn, 0.2f);
        var settings = Board.ui.Children.OfType<UISettings>().Single();
        if (fromMenu)
        {
            Click(settings.btnMenu);
            Click(Menu.ui.gameModeBtn0);
            // The first click only changes the button into a question, since the player has
            // already moved; the second one starts the game. The restart button in the settings is
            // pressed twice as well.
            Click(Menu.ui.newGameContainer.ways.newGameStartAnewBtn);
            Click(Menu.ui.newGameContainer.ways.newGameStartAnewBtn);
        }
        else
        {
            Click(settings.btnRestart, 0.5f);
            Click(settings.btnRestart, 1.5f);
        }
        // Full hand, first round and no points: none of what was pending may reach the new game.
        Assert.Equal(("0:0", "1", 7), (Points, Board.ui.handCount.Text, Tiles.Count()));
    }

    [Fact]
    public void Four_seats_play_on_from_a_saved_game_only()
    {
        // Ids 9 and 27 are 1-3 and 6-6 for the player; his partner at seat 1 holds 0-1, and seats
        // 2 and 3 are the rivals. Only a stored text can ask for four seats here.
        using var game = Open(store => store.Set("savedgame_1", """
            {"laid":[["18","0"]],"players":[{"ids":["9","27"]},{"ids":["1"]},{"ids":["2","8"]},{"ids":["0"]}],"playercount":"4","turn":"0"}
            """));
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 3));
        // The partner joins the 1, and has played out.
        HeadlessHost.Run(3);
        // The partner wins for the side: the player's 6-6 counts 12, 0-2 and 1-2 count 5, and 0-0
        // nothing, which makes 17.
        Assert.Equal((true, "17"), (Board.ui.endOfHandContainer.Visible, Board.ui.endOfHandContainer.scores.youHandCount.Text));
        Click(Board.ui.endOfHandContainer.continueBtn, 1.5f);
        // With four seats five tiles are dealt to the player, against seven in the game between
        // two that follows.
        Assert.Equal((5, 4), (Tiles.Count(), Stored(DominoRules.Block)!.Hands!.Length));

        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Enter(DominoRules.Draw);
        // A new game has two seats again, whatever the number in the game played before.
        Assert.Equal((7, 2), (Tiles.Count(), Stored(DominoRules.Draw)!.Hands!.Length));
    }

    [Fact]
    public void A_carried_tile_shows_where_it_would_land()
    {
        using var game = Open(Saved(DominoRules.AllFives, "34 66", "00 55 22"));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Run(2);
        // The table is read again at each use, so it includes tiles laid later. The ghost is a
        // tile among them and has to be told apart by IsGhost.
        var (line, table) = (Board.ui.line, Board.ui.line.Children.Cast<UITile>());
        var ghost = table.Single(tile => tile.IsGhost);
        Assert.False(ghost.Visible);
        HeadlessHost.Hold(Tile(3, 4).LocalToGlobal(new SKPoint(30, 60)), Table);
        HeadlessHost.Run(2);
        Assert.Equal((true, 1), (ghost.Visible, line[DominoRulesTests.Id(3, 3)].Halo));
        // 1 at one end, and 4 at the other.
        Assert.Equal("5", Board.ui.ends.Children.Cast<UIEnd>().Single().title.Text);
        // Taken before the release, as the ghost hides once the tile is laid.
        var before = ghost.LocalToGlobal(ghost.Area);
        App.Input.PostRelease(Table);
        HeadlessHost.Run(0.5f);
        var after = line[DominoRulesTests.Id(3, 4)];
        Assert.Equal((false, ghost.Angle), (ghost.Visible, after.Angle));
        // The laid tile has to end where the ghost lay, within 3 units, so the preview tells the
        // truth.
        Assert.InRange(SKPoint.Distance(before.Location, after.LocalToGlobal(after.Area).Location), 0, 3);
    }

    /// <summary>The line is 3-3, 3-1: 3-6 would make 7 of it, and 1-4 makes 10, of which neither end is a multiple of five.</summary>
    [Fact]
    public void Only_ends_that_bring_points_shine()
    {
        using var game = Open(Saved(DominoRules.AllFives, "14 36 66", "00 55 22"));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Run(2);
        // A lifted tile shows the total it would make: 6 and 1 for the double and the 1, where 3-6
        // on the double changes nothing. That is 7, while 1-4 gives 6 + 4.
        Assert.Equal(["7 False"], Lift(3, 6));
        Assert.Equal(["10 True"], Lift(1, 4));
        HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(30, 60)), Table);
        HeadlessHost.Run(0.7f);
        // After the move each end has its own sign, 6 for the double and 4. Both shine because it
        // is their sum, 10, that scores.
        Assert.Equal(["6 True", "4 True"], Signs());

        static string[] Lift(int a, int b)
        {
            var hand = Tile(a, b).LocalToGlobal(new SKPoint(30, 60));
            // Press and target are the same, so the tile is lifted but not carried anywhere. The
            // signs have to be read before the release takes them away.
            HeadlessHost.Hold(hand, hand);
            var signs = Signs();
            App.Input.PostRelease(hand);
            HeadlessHost.Run(0.5f);
            return signs;
        }

        static string[] Signs()
        {
            HeadlessHost.Run(0.1f);
            using var picture = SKBitmap.FromImage(HeadlessHost.Picture());
            return [.. Board.ui.ends.Children.Cast<UIEnd>().Select(sign =>
            {
                // A point on the face of the sign beside its number. Its colour tells whether the
                // sign shines, which is compared with the accent colour of the table.
                var face = sign.LocalToGlobal(new SKPoint(22, 6));
                return $"{sign.title.Text} {picture.GetPixel((int)face.X, (int)face.Y) == Board.ui.Palette!["accent"]}";
            })];
        }
    }

    [Fact]
    public void Where_the_line_has_to_make_room_first_no_ghost_lies_on_it()
    {
        // 6-6 is a spinner with tiles on all four sides, and one arm goes on with 2-3 and 3-3. The
        // player's 0-3 fits that last double.
        using var game = Open(store => store.Set("savedgame_2", """
            {"laid":[["27","0"],["24","27"],["26","27"],["17","27"],["12","27"],["14","17"],["18","14"]],
            "players":[{"ids":["3","15"]},{"ids":["5","25"]}],"turn":"0"}
            """));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Run(2);
        HeadlessHost.Hold(Tile(0, 3).LocalToGlobal(new SKPoint(30, 60)), Board.ui.line.MiddleOf(DominoRulesTests.Id(3, 3)));
        Assert.False(Board.ui.line.Children.Cast<UITile>().Single(tile => tile.IsGhost).Visible);
        // The end still lights up, so the player knows that the tile will be taken there although
        // no ghost shows where it will lie.
        Assert.Equal(1, Board.ui.line[DominoRulesTests.Id(3, 3)].Halo);
    }

    /// The double 5-5 ends a short line, or a long one.
    [Theory]
    [InlineData("""[["18","0"],["9","18"],["20","18"],["25","20"]]""", "11")]
    [InlineData("""
        [["27","0"],["12","27"],["7","12"],["8","7"],["13","8"],["15","13"],["22","15"],["24","22"],["17","27"],["14","17"],["20","14"],
        ["25","20"]]
        """, "21")]
    public void Signs_stand_beside_the_ends_and_hide_no_pips(string laid, string tile)
    {
        using var game = Open(store =>
            store.Set("savedgame_2", $$"""{"laid":{{laid}},"players":[{"ids":["{{tile}}","0","1"]},{"ids":["19","26"]}],"turn":"0"}"""));
        Enter(DominoRules.AllFives, load: true);
        HeadlessHost.Run(3);
        // The first tile that fits, whichever that is: its signs are checked while it is lifted in
        // the hand and again while it hangs over the table.
        var hand = Tiles.First(tile => !tile.IsDim).LocalToGlobal(new SKPoint(30, 60));
        HeadlessHost.Hold(hand, hand);
        Check();
        HeadlessHost.Hold(hand, Table);
        HeadlessHost.Run(2);
        Check();

        static void Check()
        {
            HeadlessHost.Run(0.1f);
            // Hidden tiles don't count, so the ghost matters only while it shows.
            var tiles = Board.ui.line.Children.Cast<UITile>().Where(tile => tile.Visible).Select(tile => tile.LocalToGlobal(tile.Area));
            // Each sign is shrunk by 8 on all sides, so it may touch a tile with its rim but not
            // with its middle.
            var signs = Board.ui.ends.Children.Select(sign => SKRect.Inflate(sign.LocalToGlobal(sign.Area), -8, -8)).ToList();
            Assert.NotEmpty(signs);
            Assert.All(signs, sign => Assert.DoesNotContain(tiles, tile => tile.IntersectsWith(sign)));
        }
    }

    [Theory]
    [InlineData("""[["25","0"]]""", 113.6f)]
    [InlineData("""
        [["25","0"],["11","25"],["16","25"],["10","11"],["13","16"],["4","10"],["17","13"],["12","17"],["3","4"],["7","12"],["20","3"],
        ["8","7"],["26","20"],["14","8"],["27","26"]]
        """, 0)]
    public void The_first_tile_lies_large_and_a_long_line_between_the_hands(string laid, float width)
    {
        // Ids 25 and up belong to heavy tiles: the short line is a lone 5-5, the long one has
        // fifteen tiles and winds across the whole table.
        using var game = Open(store =>
            store.Set("savedgame_0", $$"""{"laid":{{laid}},"players":[{"ids":["21","23"]},{"ids":["18","19"]}],"turn":"0"}"""));
        Enter(DominoRules.Draw, load: true);
        // Long enough for the line to finish moving to its final size before it is measured.
        HeadlessHost.Run(4);
        var areas = Board.ui.line.Children.Cast<UITile>().Where(tile => !tile.IsGhost)
            .Select(tile => tile.LocalToGlobal(tile.Area)).ToList();
        // The line has to stay in this area between the two hands at any length. The width is
        // checked for the lone tile only; 0 skips it.
        Assert.All(areas, area => Assert.True(new SKRect(0, 214, 640, 742).Contains(area)));
        if (width > 0)
            Assert.Equal(width, areas.Single().Width, 1f);
    }

    [Fact]
    public void The_light_of_an_end_falls_on_no_other_tile_and_a_tapped_one_flies_over_its_tray()
    {
        using var game = Open(Saved(DominoRules.Draw, "01 66", "00 55 22"));
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(2);
        var (line, hand) = (Board.ui.line, Tile(0, 1).LocalToGlobal(new SKPoint(30, 60)));
        HeadlessHost.Hold(hand, hand);
        var (end, other) = (line[DominoRulesTests.Id(1, 3)], line[DominoRulesTests.Id(3, 3)]);
        // Both lie in the same parent, where a lower index is drawn first. The lit 1-3 is
        // therefore below 3-3, and its light doesn't cover it.
        Assert.True(end.Halo == 1 && line.GetChildIndex(end) < line.GetChildIndex(other));

        App.Input.PostRelease(hand);
        // Two steps after the release the tile belongs to the line but has hardly left the hand.
        HeadlessHost.Run(2 * Time.Step);
        var tile = line[DominoRulesTests.Id(0, 1)];
        // No pip is there, whichever way it lies.
        var at = tile.LocalToGlobal(new SKPoint(tile.Width * 0.3f, tile.Height * 0.2f));
        // Makes sure that the point is still down at the tray, or the colour below would prove
        // nothing about what is on top.
        Assert.True(at.Y > 892);
        using var picture = HeadlessHost.Picture();
        using var pixels = SKBitmap.FromImage(picture);
        // A light pixel is the face of the tile. If the tray were drawn over it, the pixel would
        // be darker.
        Assert.InRange(pixels.GetPixel((int)at.X, (int)at.Y).Red, 200, 255);
    }

    [Fact]
    public void The_nearest_place_stays_lit_while_the_others_dim()
    {
        var laid = DominoRulesTests.Line((3, 5, 0, 0), (4, 5, 3, 5));
        using var game = Open(store => store.Set("savedgame_0",
            SavedGame.Of(DominoRulesTests.Hand(DominoRules.Draw, laid, "34 66", "55 00"), new(2026, 5, 4), 1, 0, 0, false).ToString()));
        Enter(DominoRules.Draw, load: true);
        var (near, far) = (Board.ui.line[DominoRulesTests.Id(4, 5)], Board.ui.line[DominoRulesTests.Id(3, 5)]);
        var hand = Tile(3, 4).LocalToGlobal(new SKPoint(30, 60));
        HeadlessHost.Hold(hand, hand);
        // As long as the tile is just lifted, both ends it fits are fully lit.
        Assert.Equal((1, 1), (near.Halo, far.Halo));
        HeadlessHost.Hold(hand, Board.ui.line.MiddleOf(DominoRulesTests.Id(4, 5)));
        Assert.True(near.Halo == 1 && far.Halo is > 0 and < 1);
        // Carries the tile back and releases it over the hand. It isn't laid, and no light stays
        // on.
        HeadlessHost.Drag(Board.ui.line.MiddleOf(DominoRulesTests.Id(4, 5)), hand);
        Assert.Equal((0, 0, 2), (near.Halo, far.Halo, Tiles.Count()));
    }

    [Fact]
    public void The_rival_draws_one_tile_after_another()
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        // Leaves 3 and 4 free, and the rival's 5-5 and 0-0 fit neither, so he has to draw.
        Tap(Tile(1, 4));
        var counts = new List<int>();
        // Notes each new number of tiles and stops when the number falls, which is when the rival
        // lays one. The limit of 200 ends the loop if he doesn't.
        for (var i = 0; i < 200 && Board.ui.topOpponentHand.Children.Count >= counts.LastOrDefault(); i++)
        {
            if (Board.ui.topOpponentHand.Children.Count != counts.LastOrDefault())
                counts.Add(Board.ui.topOpponentHand.Children.Count);
            HeadlessHost.Run(0.1f);
        }
        // The list must read 2, 3, 4 and so on. A gap would mean that two tiles came at once.
        Assert.Equal(Enumerable.Range(2, counts.Count), counts);
        Assert.True(counts.Count > 1);
        Assert.All(Board.ui.topOpponentHand.Children.Cast<UITile>(), tile => Assert.False(tile.IsOpen));
    }

    [Fact]
    public void A_tile_set_chosen_in_the_middle_of_a_hand_repaints_every_tile()
    {
        using var game = Open(store =>
        {
            // The board is prepared as elsewhere, and tile set 1 counts as bought already, so
            // choosing it needs no stars.
            Saved(DominoRules.Draw, "14 66", "55 00")(store);
            store.Set("purchases", """{"dominoes":["1"]}""");
        });
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(2);
        // A point close to the upper edge of a tile, away from the pips, once in the hand and once
        // on the table. It shows the plain colour of the set.
        SKPoint[] places = [.. new[] { Tile(1, 4), Board.ui.line[DominoRulesTests.Id(3, 3)] }
            .Select(tile => tile.LocalToGlobal(new SKPoint(tile.Width * 0.5f, tile.Height * 0.06f)))];
        using var screen = new Screen();
        // The picture is as large as the stage, so stage coordinates can be used as pixels.
        screen.Resize(new(640, 1136));
        Assert.All(Colors(), color => Assert.True(color.Red > 200));

        var (settings, design) = (Board.ui.Children.OfType<UISettings>().Single(), Board.ui.Children.OfType<UIDesign>().Single());
        Click(Board.ui.menuBtn);
        Click(settings.btnDesign, 0.5f);
        // The same arrow leads back twice.
        Click(design.btnBack, 0.35f);
        Click(Board.ui.btnBack, 0.5f);
        Assert.False(settings.Visible);

        Click(Board.ui.menuBtn);
        Click(settings.btnDesign);
        Click(design.dominoesBtns.GetChildAt(1));
        // The first Escape closes the page of designs, the second one the settings behind it. Then
        // the board is free to be looked at.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        // The default set is light and set 1 dark, so both tiles must have changed, not just those
        // drawn later.
        Assert.All(Colors(), color => Assert.True(color.Red < 100));

        IEnumerable<SKColor> Colors()
        {
            // Draws the current state before copying. Without it the copy would show the old
            // tiles.
            screen.Draw();
            using var picture = SKBitmap.FromImage(screen.Copy());
            return [.. places.Select(place => picture.GetPixel((int)place.X, (int)place.Y))];
        }
    }

    [Theory]
    [InlineData(DominoRules.Draw)]
    [InlineData(DominoRules.Block)]
    public void A_game_lost_at_100_points_cannot_be_lost_again(int type)
    {
        // The player's 1-4 makes room for the rival's 4-4, his last tile. 6-6 is left and gives
        // him 12, so 95 grows past 100, where the shown total stops.
        using var game = Open(Saved(type, "14 66", "44", you: 20, opponent: 95));
        Enter(type, load: true);
        Tap(Tile(1, 4));
        HeadlessHost.Run(5);
        Assert.Equal(("You lost the game", "100"),
            (Board.ui.endOfGameContainer.endOfGameTitle.Text, Board.ui.endOfGameContainer.scores.opponentTotalCount.Text));
        // The saved game is gone, so there is nothing left to load and lose once more. A lost game
        // brings no star.
        Assert.Equal((null, 0), (Stored(type), App.Store.Int("stars")));
    }

    [Fact]
    public void The_last_tile_lands_and_the_rest_is_counted_before_the_games_result()
    {
        // The rival's 5-5 and 0-0 count 10, and 92 + 10 is enough for the 100 that end the game.
        using var game = Open(Saved(DominoRules.Block, "14", "55 00", you: 92));
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 4));
        var (panel, rest) = (Board.ui.endOfGameContainer, Board.ui.topOpponentHand.Children.Cast<UITile>());
        HeadlessHost.Run(0.3f);
        // First the last tile lands, with the rival's tiles still face down. Less than a second
        // later they lie open, and the panel still waits for the count.
        Assert.Equal((false, true), (panel.Visible, rest.All(tile => !tile.IsOpen)));
        HeadlessHost.Run(0.9f);
        Assert.Equal((false, true), (panel.Visible, rest.All(tile => tile.IsOpen)));

        // Whoever has seen enough doesn't wait for the count, and the banner makes way.
        HeadlessHost.Click(Table);
        HeadlessHost.Run(0.4f);
        Assert.Equal(("100:0", true, false), (Points, panel.Visible, Board.ui.help.Visible));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_way_back_is_open_while_the_last_points_are_counted()
    {
        using var game = Open(Saved(DominoRules.Block, "14", "55 00", you: 92));
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 4));
        HeadlessHost.Run(1.2f);
        var back = Board.ui.btnBack.LocalToGlobal(new SKPoint(30, 30));
        // Press and release are posted apart. The press alone may already cut the count short, but
        // the release must still reach the arrow and lead to the menu.
        HeadlessHost.Hold(back, back);
        App.Input.PostRelease(back);
        HeadlessHost.Run(0.5f);
        Assert.Equal(DominoGame.Menu, App.Scenes.Active);
    }

    [Fact]
    public void A_break_comes_after_the_game_and_not_between_two_hands()
    {
        // 60 points and the 22 of the rival's 6-6 and 5-5 make 82, so this hand ends but the game
        // goes on.
        using var game = TestGame.InLobby(Saved(DominoRules.Block, "14", "66 55", you: 60));
        MyMainAll.Instance.Play(DominoGame.Game);
        HeadlessHost.Run(0.5f);
        var ads = AdsAll.Instance;
        (ads.firstDelayBetweenInterstitial, ads.delayBetweenInterstitial, ads.interstitialFrequency) = (0, 0, 1);
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 4));
        HeadlessHost.Run(3);
        Click(Board.ui.endOfHandContainer.continueBtn);
        Assert.Equal(("4", null), (Board.ui.handCount.Text, App.Root.TopWindow));

        for (var i = 0; !Board.ui.endOfGameContainer.Visible; i++)
        {
            Assert.True(i < 4000, "The game doesn't end.");
            Act();
            if (Board.ui.endOfHandContainer.Visible)
                Click(Board.ui.endOfHandContainer.continueBtn);
            // Checked after each step, including the moments right after a hand has ended.
            Assert.Null(App.Root.TopWindow);
        }
        HeadlessHost.Run(1);
        Click(Board.ui.endOfGameContainer.btnMenu);
        // The break covers the way to the menu. Closing it has to lead on to the place the button
        // promised, which the next lines check.
        Assert.IsType<UI.Hub.UIHouseInterstitial>(App.Root.TopWindow?.ContentPane);

        // The way to the menu waits below it.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Assert.Equal((null, DominoGame.Menu), (App.Root.TopWindow, App.Scenes.Active));
        Click(Menu.ui.btnHome);
        Assert.Equal(SceneDef.LOBBY, App.Scenes.Active);
    }

    [Fact]
    public void What_is_left_in_the_hands_lies_open_beside_the_score()
    {
        // None of these tiles fits 3 or 1. Both sides pass and the hand is blocked, so tiles
        // remain in both hands.
        using var game = Open(Saved(DominoRules.Block, "66 55", "00 22"));
        Enter(DominoRules.Block, load: true);
        HeadlessHost.Run(7);
        Assert.True(Board.ui.endOfHandContainer.Visible);
        // The player's tiles were dim because they didn't fit; for the count they have to be
        // bright again.
        Assert.All(Tiles.Concat(Board.ui.topOpponentHand.Children.Cast<UITile>()),
            tile => Assert.True(tile is { IsOpen: true, IsDim: false }));

        // Both hands have moved towards the line; the player's is as small as the rival's there.
        using var screen = new Screen();
        screen.Resize(new(640, 1136));
        screen.Draw();
        using var picture = SKBitmap.FromImage(screen.Copy());
        // Fixed points of the 640 by 1136 picture where the tiles should lie by then. A bright
        // pixel shows a tile, not the table.
        Assert.All(new SKPointI[] { new(296, 645), new(344, 645), new(296, 730), new(344, 730), new(288, 255), new(345, 255) },
            place => Assert.True(picture.GetPixel(place.X, place.Y).Red > 150));
    }

    [Theory]
    [InlineData(10, true, 0.1f)]
    [InlineData(10, true, 0.45f)]
    [InlineData(10, false, 0.45f)]
    [InlineData(92, true, 0.45f)]
    [InlineData(92, false, 0.1f)]
    public void Who_presses_on_and_on_sees_the_score_of_a_round_and_of_a_game(int before, bool isKey, float pause)
    {
        using var game = Open(Saved(DominoRules.Block, "14", "55 00", you: before));
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 4));
        // The rival's tiles bring 10. From 92 that ends the game, from 10 just the round, and each
        // has its own panel and button.
        var (ui, isOver) = (Board.ui, before > 90);
        Component panel = isOver ? ui.endOfGameContainer : ui.endOfHandContainer;
        var next = isOver ? ui.endOfGameContainer.btnNewGame : ui.endOfHandContainer.continueBtn;
        // The tap above has made sounds of its own. Cleared, the list shows a click only once a
        // press has taken effect on the panel.
        game.Sounds.Clear();
        // The condition holds from the moment the panel appears until a press goes through. That
        // has to take 1.5 to 2 seconds, however fast the presses come, by key or by button.
        Assert.InRange(HurriedHand.See(() => panel.Visible && !game.Sounds.Contains("Sound/Domino/click"), isKey ? null : next, pause), 1.5, 2);
    }

    [Fact]
    public void Continue_counts_a_hand_once()
    {
        using var game = Open(Saved(DominoRules.Draw, "14", "66 55"));
        Enter(DominoRules.Draw, load: true);
        Tap(Tile(1, 4));
        // The settings are closed to a hand that is over.
        Click(Board.ui.menuBtn, 3);
        Assert.False(Board.ui.Children.OfType<UISettings>().Single().Visible);
        // The round counter is one ahead, and the 22 points of 6-6 and 5-5 are stored, though
        // Continue hasn't been pressed yet.
        Assert.Equal((4, 22, null), (Stored(DominoRules.Draw)!.HandCount, Stored(DominoRules.Draw)!.You, Stored(DominoRules.Draw)!.Hands));
        Assert.All(Board.ui.topOpponentHand.Children.Cast<UITile>(), tile => Assert.True(tile.IsOpen));

        var next = Board.ui.endOfHandContainer.continueBtn;
        // Two clicks without any time between them, and a pause after that. Any of these could
        // deal or count another hand if the first click didn't close the panel.
        next.FireClick();
        next.FireClick();
        App.Current.Pause(true);
        App.Current.Pause(false);
        Assert.Equal(4, Stored(DominoRules.Draw)!.HandCount);
        HeadlessHost.Run(0.5f);
        // Seat 0 has ended the hand, so seat 1 begins, whoever holds the highest double.
        Assert.Equal(("4", 1, false), (Board.ui.handCount.Text, Stored(DominoRules.Draw)!.Turn, Board.ui.help.Visible));
    }

    /// The line is 3-3, 3-1. Whoever can join the 1 plays out.
    [Theory]
    [InlineData("14", "66 55", 0)]
    [InlineData("14 66", "24", 1)]
    public void A_game_left_between_two_hands_goes_on_with_the_seat_that_ended_the_last(string yours, string others, int seat)
    {
        // Carries the stored text from the first game to the second, since the first one is closed
        // by then.
        string text;
        using (Open(Saved(DominoRules.Draw, yours, others, you: 12, opponent: 34)))
        {
            Enter(DominoRules.Draw, load: true);
            // In the first case this is the player's last tile. In the second it makes the 4 that
            // the rival's 2-4 needs to play out.
            Tap(Tile(1, 4));
            HeadlessHost.Run(4);
            Assert.True(Board.ui.endOfHandContainer.Visible);
            // Taken before Continue is pressed, so the second game starts from the state between
            // two hands.
            text = App.Store.Text("savedgame_0");
            // Whoever goes on at once meets the other one.
            Click(Board.ui.endOfHandContainer.continueBtn, 0.5f);
            Assert.Equal(1 - seat, Stored(DominoRules.Draw)!.Turn);
        }

        using var game = Open(store => store.Set("savedgame_0", text));
        Enter(DominoRules.Draw, load: true);
        // The hint below the hand shows just when the player has the turn, that is for seat 0.
        Assert.Equal((7, seat, seat == 0), (Tiles.Count(), Stored(DominoRules.Draw)!.Turn, Board.ui.hint.Visible));
        // A seat that begins may play any of its tiles.
        HeadlessHost.Run(1);
        // Seat 1 has laid one tile by itself after a second, while seat 0 waits for the player. So
        // the length of the line equals the number of the seat.
        Assert.Equal(seat, Stored(DominoRules.Draw)!.Laid.Length);
    }

    [Theory]
    [InlineData(false, "14 66", "Drag a raised tile to an open end")]
    [InlineData(false, "66 55", "Take a tile from the boneyard")]
    [InlineData(true, "14 66", "Drag any tile to the table")]
    public void The_line_below_the_hand_says_what_to_do_now(bool isEmpty, string yours, string told)
    {
        // Three states: a tile that fits one of the ends, no tile that fits, and an empty table
        // where any tile does.
        var hand = DominoRulesTests.Hand(DominoRules.Draw, isEmpty ? [] : DominoRulesTests.Line((3, 3, 0, 0), (1, 3, 3, 3)), yours,
            "44 00");
        using var game = Open(store => store.Set(StaticData.SavedGameKey(DominoRules.Draw),
            SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, false).ToString()));
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(1.5f);
        Assert.Equal((true, told), (Board.ui.hint.Visible, Board.ui.hint.Text));
        Act();
        // Whoever has played has nothing to do; whoever has drawn a tile goes on.
        Assert.Equal(yours == "66 55", Board.ui.hint.Visible);
    }

    [Fact]
    public void Who_is_stuck_draws_the_very_tiles_that_are_tapped()
    {
        using var game = Open(Saved(DominoRules.Draw, "66 55", "44 00"));
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(1);
        var panel = Board.ui.boneYardContainer;
        Assert.True(panel.Visible);
        // 28 tiles without the two laid ones and two in each hand leave 22.
        Assert.Equal("22", Board.ui.pile.title.Text);
        while (panel.Visible)
        {
            var tile = panel.row1.Children.Concat(panel.row0.Children).Cast<UITile>().First();
            Assert.False(tile.IsOpen);
            Click(tile, 0.5f);
            // The very object that was tapped moves to the hand. It isn't replaced by another tile
            // with the drawn number.
            Assert.Same(Hand, tile.Parent);
            Assert.True(tile.IsOpen);
            // A drawn tile that fits is bright and closes the boneyard; a dim one keeps it open.
            // This also ends the loop.
            Assert.Equal(tile.IsDim, panel.Visible);
        }
        // The order in the store is the order on the screen, so the hand looks the same after
        // loading.
        Assert.Equal(Stored(DominoRules.Draw)!.Hands![0], Tiles.Select(tile => tile.domino_id));
    }

    /// The line is 3-3, 3-1, and only 6-6 is left to draw.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_draws_the_last_tile_in_vain_passes(bool isRival)
    {
        // All tiles but the two laid ones, 5-5 and 6-6: 24 in one hand, with 5-5 in the other.
        // That leaves 6-6 as the whole boneyard.
        var others = string.Join(' ', Enumerable.Range(0, DominoManager.Count).Select(id => string.Concat(new DominoManager(id).values))
            .Except(["33", "13", "55", "66"]));
        using var game = Open(isRival ? Saved(DominoRules.Draw, others, "55") : Saved(DominoRules.Draw, "55", others));
        Enter(DominoRules.Draw, load: true);
        HeadlessHost.Run(0.5f);
        if (isRival)
            HeadlessHost.Drag(Tile(1, 4).LocalToGlobal(new SKPoint(5, 10)), Table);
        else
            HeadlessHost.Click(Board.ui.boneYardContainer.row0.Children.Concat(Board.ui.boneYardContainer.row1.Children).Single());
        HeadlessHost.Run(isRival ? 3 : 1.5f);
        var stored = Stored(DominoRules.Draw)!;
        // Both cases end alike. Either the player lays 1-4 and the rival draws and passes, or the
        // player draws and passes and the rival lays one. The turn is back at seat 0, with three
        // tiles laid and two in the hand that drew.
        Assert.Equal((0, 2, 3), (stored.Turn, stored.Hands![isRival ? 1 : 0].Length, stored.Laid.Length));
    }

    [Fact]
    public void Stars_buy_tables_and_tiles()
    {
        using var game = Open(store => store.Set("stars", 5));
        Click(Menu.ui.designBtn);
        var page = Menu.ui.Children.OfType<UIDesign>().Single();
        Click(page.bgBtns.GetChildAt(5));
        // The offer opens even where the stars don't suffice, but shows another page and plays
        // another sound than for a table that can be paid.
        Assert.Equal(("few", "Sound/Domino/cash"), (page.unlockContainer.stars.SelectedPage, game.Sounds[^1]));
        Assert.Equal("Each domino game you win earns a star", page.unlockContainer.howToEarn.Text);
        HeadlessHost.Press(Key.Escape);
        Click(page.bgBtns.GetChildAt(4));
        Assert.Equal(("enough", "Sound/Domino/locked"), (page.unlockContainer.stars.SelectedPage, game.Sounds[^1]));
        // Pressed by habit, Enter buys nothing.
        HeadlessHost.Press(Key.Enter);
        Assert.Equal((false, 5), (page.unlockContainer.Visible, App.Store.Int("stars")));
        Click(page.bgBtns.GetChildAt(4));
        // A purchase needs the click on this very button. The table and the tiles together cost
        // all five stars.
        Click(page.unlockContainer.btnUnlock);
        Click(page.dominoesBtns.GetChildAt(1));
        Click(page.unlockContainer.btnUnlock);

        Assert.Equal(("0", "You have", "0"), (Menu.ui.stars.title.Text, page.designYouCollectedTxt.Text, page.stars.title.Text));
        // What is bought is used at once: both choices are stored along with the remaining stars.
        Assert.Equal((0, 4, 1), (App.Store.Int("stars"), App.Store.Int("bgIdx"), App.Store.Int("dominoIdx")));
        Assert.Equal("""{"backgrounds":["4"],"dominoes":["1"]}""", App.Store.Text("purchases"));
        // The menu behind the page has to take on the new table as well, without being opened
        // again.
        Assert.Equal(TableMaterial.Enamel, Menu.ui.Palette!.Material);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        Assert.False(page.Visible);
    }

    /// <summary>The price would come to lie under the finger, so the offer opens higher.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    public void Presses_in_a_row_buy_no_tile_set(float pause)
    {
        using var game = Open(store => store.Set("stars", 5));
        Click(Menu.ui.designBtn, pause);
        // The second click falls where the page is just opening. It must not reach a design and
        // open its offer.
        Click(Menu.ui.designBtn);
        var page = Menu.ui.Children.OfType<UIDesign>().Single();
        Assert.Equal((true, false), (page.Visible, page.unlockContainer.Visible));
        var set = page.dominoesBtns.GetChildAt(1);
        var at = set.LocalToGlobal(new SKPoint(set.Width / 2, 20));
        // Makes sure that the case exists: at its normal height the price would lie under the
        // point that is about to be pressed.
        Assert.True(page.unlockContainer.btnUnlock.LocalToGlobal(page.unlockContainer.btnUnlock.Area).Contains(at));
        for (var i = 0; i < 4; i++)
        {
            HeadlessHost.Click(at);
            HeadlessHost.Run(pause);
        }
        // Four presses at one spot open the offer, and none of them pays.
        Assert.Equal((true, 5), (page.unlockContainer.Visible, App.Store.Int("stars")));
        // Where the price lies clear of the finger, the next offer is in its place again.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        HeadlessHost.Click(page.bgBtns.GetChildAt(4));
        Assert.Equal((true, 0), (page.unlockContainer.Visible, page.unlockContainer.Y));
        // Nor does a click that only brings the window back.
        HeadlessHost.Run(1);
        // A click that brings the window back is only meant for the window, even if it hits the
        // price.
        App.Current.Pause(true);
        App.Current.Pause(false);
        HeadlessHost.Click(page.unlockContainer.btnUnlock);
        Assert.Equal((true, 5), (page.unlockContainer.Visible, App.Store.Int("stars")));
        // A double click doesn't close the page with the offer, either. Whoever goes back twice in a hurry means both.
        HeadlessHost.Run(1);
        HeadlessHost.Click(page.btnBack);
        HeadlessHost.Run(pause);
        HeadlessHost.Click(page.btnBack);
        HeadlessHost.Run(1);
        // Without a pause the two clicks count as one and close just the offer. With 0.4 seconds
        // between them the second one closes the page, too.
        Assert.Equal((false, pause == 0), (page.unlockContainer.Visible, page.Visible));
    }

    /// <summary>
    /// A design in use has to be among those bought, or 0 takes its place. Of the first list just
    /// "2" remains: "9", "x", "0" and the repeated "2" are dropped. A text of another shape counts
    /// as nothing bought.
    /// </summary>
    [Theory]
    [InlineData("""{"backgrounds":["2","9","x","0","2"],"dominoes":["5"]}""", 2, 4, 2, 0, "2")]
    [InlineData("""{"dominoes":["5"]}""", 2, 5, 0, 5, "")]
    [InlineData("""["2"]""", 2, 5, 0, 0, "")]
    public void Only_what_was_bought_can_be_in_use(string purchases, int table, int tiles, int tableInUse, int tilesInUse, string bought)
    {
        using var game = new TestGame(store =>
        {
            store.Set("purchases", purchases);
            store.Set("bgIdx", table);
            store.Set("dominoIdx", tiles);
        });
        Assert.Equal((tableInUse, tilesInUse, bought), (DominoShop.inst.Backgrounds.Chosen, DominoShop.inst.Dominoes.Chosen,
            string.Join(' ', DominoShop.inst.Backgrounds.Bought)));
    }

    /// <summary>
    /// Ages are rounded, not cut: 58.5 minutes become 59, 59.5 become an hour, 100 minutes two
    /// hours. 23.5 hours are a day and 70.5 hours three. The unit follows the rounded number, so
    /// "60 minutes" doesn't appear.
    /// </summary>
    [Theory]
    [InlineData(58.5, "Saved 59 minutes ago")]
    [InlineData(59.5, "Saved 1 hour ago")]
    [InlineData(61, "Saved 1 hour ago")]
    [InlineData(100, "Saved 2 hours ago")]
    [InlineData(23.5 * 60, "Saved 1 day ago")]
    [InlineData(29 * 60, "Saved 1 day ago")]
    [InlineData(70.5 * 60, "Saved 3 days ago")]
    public void The_menu_tells_how_old_a_game_is(double minutes, string text)
    {
        using var game = new TestGame();
        var now = new DateTime(2026, 5, 4, 10, 0, 0);
        // Only the time matters here, so the record carries no hands and no points.
        Assert.Equal(text, UINewGame.Age(new(now.AddMinutes(-minutes), [], null, null, null, null, null, null, []), now));
    }

    [Fact]
    public void The_menu_shows_how_each_stored_game_stands()
    {
        using var game = Open(store =>
        {
            // Two types are stored and Block is left out, so the menu has to name its goal instead
            // of a score.
            Saved(DominoRules.Draw, "14 66", "55", you: 45, opponent: 60)(store);
            Saved(DominoRules.AllFives, "14 66", "55", you: 145, opponent: 140)(store);
        });
        Assert.Equal(["Round 3 - You 45 / 60 Opponent", "First to 100", "Round 3 - You 145 / 140 Opponent"],
            new[] { Menu.ui.gameModeBtn0, Menu.ui.gameModeBtn1, Menu.ui.gameModeBtn2 }.Select(button => button.score.Text));
    }

    /// <param name="hand">The number of the hand.</param>
    /// <param name="laid">How many tiles lie on the table.</param>
    /// <param name="yours">How many the player holds, who was dealt seven; the rival holds six.</param>
    /// <param name="isLoss">The player has done something.</param>
    [Theory]
    [InlineData(1, 0, 7, false)]
    // The rival has begun.
    [InlineData(1, 1, 7, false)]
    [InlineData(1, 1, 6, true)]
    [InlineData(1, 1, 8, true)]
    [InlineData(1, 2, 7, true)]
    [InlineData(2, 0, 7, true)]
    public void A_stored_game_ends_only_after_a_question_once_the_player_has_moved(int hand, int laid, int yours, bool isLoss)
    {
        // Built by hand to get the numbers of each case: the first tiles of the line, as many ids
        // from 14 upwards for the player as wanted, and six for the rival.
        var saved = new SavedGame(new(2026, 5, 4), [.. DominoRulesTests.Line((3, 3, 0, 0), (1, 3, 3, 3)).Take(laid)],
            [[.. Enumerable.Range(14, yours)], [0, 2, 3, 4, 5, 6]], hand, 0, 0, 2, 0, []).ToString();
        using var game = Open(store => store.Set(StaticData.SavedGameKey(DominoRules.Block), saved));
        Click(Menu.ui.gameModeBtn1);
        var anew = Menu.ui.newGameContainer.ways.newGameStartAnewBtn;
        Click(anew);
        if (isLoss)
        {
            // The first click has only changed the title. The stored game is untouched until the
            // second one.
            Assert.Equal(("Sure?", saved), (anew.Title, App.Store.Text(StaticData.SavedGameKey(DominoRules.Block))));
            // Another game has another question.
            HeadlessHost.Press(Key.Escape);
            Click(Menu.ui.gameModeBtn1);
            Assert.Equal("Start a new game", anew.Title);
            Click(anew);
            Click(anew);
        }
        Assert.Equal(DominoGame.Board, App.Scenes.Active);
        // In the first two cases, where nothing the player did is lost, a single click has led
        // here.
        Assert.Equal((7, 1), (Tiles.Count(), Stored(DominoRules.Block)!.HandCount));
    }

    /// <summary>Pop-ups leave the arrow in the corner in sight. It leads one step back, as Escape does.</summary>
    [Theory]
    [InlineData("rules", DominoGame.Menu)]
    [InlineData("settings", DominoGame.Menu)]
    [InlineData("settings on the board", DominoGame.Board)]
    [InlineData("end of a round", DominoGame.Menu)]
    [InlineData("end of a game", DominoGame.Menu)]
    public void The_way_back_works_below_every_pop_up(string over, string scene)
    {
        // The rival's 6-6 and 5-5 bring 22 points. Added to 90 they end the game, added to 0 only
        // the round.
        using var game = Open(Saved(DominoRules.Draw, "14", "66 55", you: over == "end of a game" ? 90 : 0));
        if (over == "rules")
            Click(Menu.ui.gameModeBtn0);
        else if (over == "settings")
            Click(Menu.ui.settingsBtn);
        else
        {
            Enter(DominoRules.Draw, load: true);
            if (over == "settings on the board")
                Click(Board.ui.menuBtn);
            else
            {
                Tap(Tile(1, 4));
                // Long enough for the last tile, the count and the panel that follows.
                HeadlessHost.Run(6);
            }
        }

        var opened = App.Root.Children.OfType<Component>().SelectMany(screen => screen.Children).Single(IsPopUp);
        // That it can be pressed doesn't mean that anybody plays there.
        HeadlessHost.Press(Key.Down);
        Assert.NotNull(App.Stage.Focus);
        // The rest of the screen stays closed.
        HeadlessHost.Click(new SKPoint(320, 52));
        Assert.True(opened.Touchable);
        var way = new SKPoint(52, 52);
        // Two quick clicks lead back one step, not two. The settings on the board therefore end on
        // the board and not in the menu.
        HeadlessHost.Click(way);
        HeadlessHost.Click(way);
        HeadlessHost.Run(1);
        Assert.Equal((scene, false), (App.Scenes.Active, opened is { IsOnStage: true, Visible: true }));

        // The pattern ends before the "&&", so all four kinds have to be visible to count.
        static bool IsPopUp(Element part) => part is UINewGame or UISettings or UIEndOfHand or UIEndOfGame && part.Visible;
    }

    [Fact]
    public void A_game_that_cannot_be_read_is_not_offered_but_stays()
    {
        // The time can't be parsed. The menu treats that as no saved game but leaves the text
        // alone.
        using var game = Open(store => store.Set("savedgame_0", "{\"started\":\"today\"}"));
        Click(Menu.ui.gameModeBtn0);
        Assert.Equal("none", Menu.ui.newGameContainer.ways.saved.SelectedPage);
        Assert.True(App.Store.Has("savedgame_0"));
        HeadlessHost.Press(Key.Escape);
        // Here the button comes up under the finger, and whoever knows the menu presses on.
        Click(Menu.ui.gameModeBtn1, 0.3f);
        Assert.Equal("none", Menu.ui.newGameContainer.ways.saved.SelectedPage);
        Click(Menu.ui.gameModeBtn1);
        // A new game of another type has started, and the text that couldn't be read is still
        // there, as each type has its own entry.
        Assert.Equal((DominoGame.Board, true), (App.Scenes.Active, App.Store.Has("savedgame_0")));
    }

    /// The line is 3-3, 3-1.
    [Theory]
    [InlineData(DominoRules.Block, "66 55", "14", 0.5f, "No more moves.\nYou have to pass")]
    [InlineData(DominoRules.Draw, "66 55", "14", 0.5f, "No more moves.\nDraw a domino from the boneyard")]
    [InlineData(DominoRules.Block, "14 66", "55 00", 0.5f, "Your opponent has to pass")]
    [InlineData(DominoRules.Draw, "14 66", "55 00", 1, "Your opponent has to draw")]
    [InlineData(DominoRules.Block, "14", "55 00", 0.5f, "Domino!\nYou won this round!")]
    [InlineData(DominoRules.Block, "14 66", "24", 1.5f, "Domino!\nYou lost this round")]
    [InlineData(DominoRules.Block, "66 55", "00", 4, "Blocked!\nThe player with the fewest dots wins.")]
    [InlineData(DominoRules.Block, "14", "55 00", 4, "The winner scores the number of dots left\nfrom the opponent")]
    [InlineData(DominoRules.AllFives, "14 66", "00 55", 0.7f, "The Spinner has been laid.\nThe Spinner can be…")]
    [InlineData(DominoRules.AllFives, "14 66", "00 55", 2.5f, "10 is a multiple of 5.\nYou score!")]
    public void The_banner_tells_what_happens(int type, string yours, string others, float seconds, string text)
    {
        using var game = Open(Saved(type, yours, others));
        Enter(type, load: true);
        // Where a tile fits, the player lays it and the banner is about what follows. With 6-6 and
        // 5-5 he can't, and it is about his own turn.
        if (Tiles.FirstOrDefault(tile => !tile.IsDim) is { } tile)
            HeadlessHost.Drag(tile.LocalToGlobal(new SKPoint(30, 60)), Table);
        HeadlessHost.Run(seconds);
        Assert.True(Board.ui.help.Visible);
        // The "…" in a case marks a text that goes on. It is cut off, and only the beginning is
        // compared.
        Assert.StartsWith(text.TrimEnd('…'), Board.ui.help.textRect.mainText.Text);
    }

    /// <summary>The line is 3-3, 3-1, and the only tile that is left to draw fits.</summary>
    /// <param name="lays">What the player lays, so that the rival is stuck; empty when he is himself.</param>
    /// <param name="next">The banner that follows.</param>
    [Theory]
    [InlineData(DominoRules.Draw, "", "14", "No more moves.\nDraw a domino from the boneyard", "")]
    [InlineData(DominoRules.Draw, "14", "24", "Your opponent has to draw", "")]
    [InlineData(DominoRules.AllFives, "12", "24", "Your opponent has to draw", "10 is a multiple of 5.\nThe opponent scores!")]
    public void Who_has_to_draw_is_told_until_the_player_can_play(int type, string lays, string drawn, string told, string next)
    {
        // One hand gets all tiles except the two on the table, 5-5 and the one to be drawn. 5-5 is
        // in the other hand, which is stuck, and the boneyard holds a single tile.
        var all = string.Join(' ', Enumerable.Range(0, DominoManager.Count).Select(id => string.Concat(new DominoManager(id).values))
            .Except(["33", "13", "55", drawn]));
        using var game = Open(lays == "" ? Saved(type, "55", all) : Saved(type, all, "55"));
        Enter(type, load: true);
        // late adds up how long the banner still shows although the player could already play.
        var (help, late) = (Board.ui.help, 0f);
        var read = new Dictionary<string, float>();
        // All Fives tells about the spinner first.
        Watch(type == DominoRules.AllFives ? 3 : 1);
        if (lays == "")
            HeadlessHost.Click(Board.ui.boneYardContainer.row0.Children.Concat(Board.ui.boneYardContainer.row1.Children).Single());
        else
            HeadlessHost.Drag(Tile(lays[0] - '0', lays[1] - '0').LocalToGlobal(new SKPoint(5, 10)), Table);
        Watch(6.5f);

        // It only fades then, and takes nothing from what is said after it.
        Assert.InRange(late, 0, 0.55f);
        Assert.InRange(read[told], 0.5f, 1.5f);
        // The banner about the points has to stay for more than two seconds in full, although the
        // one before it was cut short.
        Assert.True(next == "" || read[next] > 2);

        void Watch(float seconds)
        {
            for (var t = 0f; t < seconds; t += Time.Step)
            {
                HeadlessHost.Run(Time.Step);
                var text = help.textRect.mainText.Text;
                // Only full visibility counts as readable, so the time of fading in and out is
                // left out.
                if (help.Alpha == 1)
                    read[text] = read.GetValueOrDefault(text) + Time.Step;
                if (help.Visible && text == told && Tiles.Any(tile => !tile.IsDim))
                    late += Time.Step;
            }
        }
    }

    [Fact]
    public void A_new_game_tells_who_begins()
    {
        // With the host in another time zone, a start stored in local time would be an hour or
        // more off and fail the check below.
        using var game = Open(zone: TestGame.Berlin);
        Enter(DominoRules.Block);
        // A player who travels still reads the true age of his game.
        Assert.Equal(App.Host.Now.UtcDateTime, Stored(DominoRules.Block)!.Started!.Value, TimeSpan.FromMinutes(1));

        // Tiles are dealt by chance, so this goes on until either side has begun.
        for (var told = new HashSet<bool>(); told.Count < 2; HeadlessHost.Run(1))
        {
            // Finds the tile that should begin: the 100 lifts any double above the heaviest other
            // tile, which has 11 pips. The index of its hand is the seat.
            var (best, seat) = Stored(DominoRules.Block)!.Hands!.Index()
                .SelectMany(hand => hand.Item.Select(id => (new DominoManager(id), hand.Index)))
                .MaxBy(held => held.Item1.Pips + (held.Item1.isDouble ? 100 : 0));
            Assert.Equal((seat == 0, best.isDouble) switch
            {
                (true, var hasDouble) => Language.Get(hasDouble ? 0 : 8),
                (_, true) => "Your opponent has the highest double\nand may start with any tile",
                _ => Language.Get("rival_dots"),
            }, Board.ui.help.textRect.mainText.Text);
            told.Add(seat == 0);
            // Opens the board again for another deal, as the loop needs to have seen a start by
            // each side.
            App.Scenes.Load(DominoGame.Board);
        }
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void An_idle_player_is_told_whose_turn_it_is(bool hasTouched, bool isTold)
    {
        using var game = Open(Saved(DominoRules.Draw, "14 66", "55 00"));
        Enter(DominoRules.Draw, load: true);
        // Any press shows that the player is there. Click itself waits a second, so this case has
        // run 4.8 seconds and still brings no reminder, while the other is told after 3.8.
        if (hasTouched)
            Click(Board.ui.pile);
        HeadlessHost.Run(3.8f);
        Assert.Equal(isTold, Board.ui.help is { Visible: true, textRect.mainText.Text: "It's your turn" });
    }

    [Fact]
    public void Totals_run_up_one_by_one_or_faster_when_there_are_many()
    {
        // 5-5, 6-6 and 1-2 have 10 + 12 + 3 = 25 pips, which is too many to be counted one by one.
        using var game = Open(Saved(DominoRules.Block, "14", "55 66 12"));
        Enter(DominoRules.Block, load: true);
        Tap(Tile(1, 4));
        var seen = new List<string>();
        // Looks at each single step and notes the text when it changes, so a skipped or repeated
        // number would show.
        for (var i = 0; i < 300; i++)
        {
            if (seen.LastOrDefault() != Points)
                seen.Add(Points);
            HeadlessHost.Run(Time.Step);
        }
        // Steps of two from 0 to 24, and then a last one to 25, so the odd total is met and not
        // passed.
        Assert.Equal([.. Enumerable.Range(0, 13).Select(i => $"{2 * i}:0"), "25:0"], seen);
    }

    [Fact]
    public void A_new_message_cuts_the_last_ones_stay_short()
    {
        using var game = Open();
        // A banner of its own, outside the board, so nothing else adds messages.
        var help = App.Root.AddChild(UITextHelp.CreateInstance());
        help.Initialize();
        help.DisplayMsg("first");
        HeadlessHost.Run(0.2f);
        help.DisplayMsg("second");
        HeadlessHost.Run(1.2f);
        // 1.4 seconds after it was shown the first text is still there, although another one
        // waits. At 1.6 the second has taken over.
        Assert.Equal("first", help.textRect.mainText.Text);
        HeadlessHost.Run(0.2f);
        Assert.Equal("second", help.textRect.mainText.Text);
        HeadlessHost.Run(3.3f);
        // The second text has nobody waiting behind it, so it stays its full time: it is there at
        // 4.9 seconds and gone at 5.3.
        Assert.True(help.Visible);
        HeadlessHost.Run(0.4f);
        Assert.False(help.Visible);
    }

    [Fact]
    public void The_texts_have_numbers()
    {
        using var game = new TestGame();
        // A number without a text gives an empty text and doesn't throw.
        Assert.Equal(("Rate", ""), (Language.Get(58), Language.Get(-1)));
        // The text holds a 3 as its example. A third argument takes the place of that 3; without
        // one the text stays as it is.
        Assert.Equal(("Saved 12 minutes ago", "Saved 3 minutes ago"), (Language.Get(36, "3", 12), Language.Get(36, "3")));
    }

    [Fact]
    public void Switches_count_for_all_games_and_the_music_stays_home()
    {
        // The switches are stored by their presence: the key is there while the music is off and
        // gone once it is on again.
        using var game = Open(store => store.Set("nomusic", 1));
        var speaker = (SilentSpeaker)App.Host.Speaker;
        Assert.DoesNotContain(game.Sounds, sound => sound.Contains("music"));
        Click(Menu.ui.settingsBtn);
        var settings = Menu.ui.Children.OfType<UISettings>().Single();
        // Turning the music on starts it at once, so it is the last sound played.
        Click(settings.musicImg);
        Assert.Contains("Sound/Domino/music", game.Sounds[^1]);
        Click(settings.soundImg);
        // Cleared after the sounds are switched off, so whatever is in the list later was played
        // in spite of that.
        game.Sounds.Clear();
        Click(settings.btnClose);
        Assert.DoesNotContain("Sound/Domino/click", game.Sounds);
        Assert.Equal((true, false), (App.Store.Has("nosound"), App.Store.Has("nomusic")));
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(1);
        // The music was switched on above, so something would still be playing if leaving for the
        // lobby didn't stop it.
        Assert.Equal((SceneDef.LOBBY, 0), (App.Scenes.Active, speaker.Playing));
    }
}
