/*
 * Plays Solitaire through its real screens: HeadlessHost clicks, drags, presses keys and lets time
 * pass, and the tests compare texts, pages, card positions and App.Store. Open prepares a stored
 * deal and the levels won, and enters the game from the lobby. After that a test usually goes on
 * with Continue or the Classic button. Scene, View and Deal are looked up anew at each use, so
 * they stay right when a test leaves the game and calls Enter again. Nothing moves between two
 * inputs unless Run or the wait of Click lets time pass, which is how hurried players are
 * imitated. AssertTidy compares the table with the rules and needs all cards at rest.
 */
using Parlour.Solitaire;
using Parlour.UI.Solitaire;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Tests;

public class SolitaireTests
{
    /// <summary>
    /// A card is four times its rank, counted from 0, plus its suit: 4 * 11 + 3 = 47 and 4 * 12 + 3
    /// = 51.
    /// </summary>
    const int QueenOfClubs = 47, KingOfClubs = 51;

    /// All cards are up but the king of clubs, which lies in the first column.
    static readonly string LastMove = Saved([[KingOfClubs], [], [], [], [], [], [], .. Suits(13, 13, 13, 12)]);

    /// The queen of clubs covers the king, the last card that lies face down.
    static readonly string LastCovered = Saved([[], [KingOfClubs, QueenOfClubs], [], [], [], [], [], .. Suits(13, 13, 13, 11)],
        [0, 1, 0, 0, 0, 0, 0]);

    /// <summary>
    /// Single fails if no scene or more than one is there, so a scene left behind would be noticed.
    /// </summary>
    static SoluteSceneManager Scene => App.Scenes.Objects.OfType<SoluteSceneManager>().Single();
    static UIGame View => Scene.ui;
    static Compute Deal => Scene.PlayGame.Deal;
    static string Stored => App.Store.Text(SoluteProgress.DATA_GAME);
    static string Levels => App.Store.Text(SoluteProgress.USER_DATA);

    /// <summary>
    /// Each count gives the lowest cards of the suit at its place. Twelve clubs are 3, 7 and so on
    /// up to the queen, 47.
    /// </summary>
    static int[][] Suits(params int[] counts) =>
        [.. counts.Select((count, suit) => Enumerable.Range(0, count).Select(rank => 4 * rank + suit).ToArray())];

    /// <summary>
    /// Levels are stored from 0, so 13 shows as Level 14. The 124 seconds become 125, shown as
    /// 2:05, in the one second that a last move takes.
    /// </summary>
    static string Saved(int[][] slots, int[]? flips = null) => SavedDeal.Write(SolitaireRulesTests.Deal(slots, flips), 13, 124);

    /// <summary>Enters the game with a stored deal and so many levels won.</summary>
    static TestGame Open(string deal = "", int won = 13, Action<Store>? prepare = null)
    {
        // Fifty levels, with a star before each ten of a map. An entry tells whether the level is
        // open, its stars and its points: with won at 13, levels 0 to 12 have points and 13 is
        // open but not yet won.
        var levels = string.Concat(Enumerable.Range(0, 50)
            .Select(i => $"{(i % 10 == 0 ? "*" : "")}+{(i <= won ? 1 : 0)}-0-{(i < won ? 5 : 0)}"));
        // The special preparation runs last, so it can override the deal and the levels.
        var game = TestGame.InLobby(store =>
        {
            store.Set(SoluteProgress.DATA_GAME, deal);
            store.Set(SoluteProgress.USER_DATA, levels);
            prepare?.Invoke(store);
        });
        Enter();
        return game;
    }

    static void Enter()
    {
        MyMainAll.Instance.Play(SoluteGame.Game);
        // The scene can be asked for only after it has been entered, which takes time.
        HeadlessHost.Run(1.2f);
    }

    /// <summary>
    /// The default wait is long enough for two calls to count as separate clicks.
    /// HeadlessHost.Click alone lets no time pass, so a second one at once makes a double click.
    /// </summary>
    static void Click(Element element, float wait = 0.6f)
    {
        HeadlessHost.Click(element);
        HeadlessHost.Run(wait);
    }

    /// <summary>
    /// Looks the card up by value among those on the table, and fails if it is missing or there
    /// twice.
    /// </summary>
    static UICard Card(int value) => View.play.table.Children.OfType<UICard>().Single(card => card.Value == value);

    /// <summary>
    /// The point lies only 20 below the upper edge, since a card in a column shows no more than a
    /// strip when others lie on it.
    /// </summary>
    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, 20));

    /// <summary>Goes on with the stored level.</summary>
    static void Continue() => Click(View.home.arcade.btnPlay);

    /// <summary>Presses the tile of Arcade beside its button.</summary>
    static void OpenMaps()
    {
        HeadlessHost.Click(Middle(View.home.arcade));
        HeadlessHost.Run(0.6f);
    }

    /// <summary>Wins the stored level.</summary>
    static void Win(bool drags = false)
    {
        Continue();
        // The drag takes a way round before it ends on the queen, the top card of the clubs. A
        // click leaves it to the rules to find that place.
        if (drags)
            HeadlessHost.Drag(Middle(Card(KingOfClubs)), Middle(Card(KingOfClubs)) + new SKPoint(40, -60), Middle(Card(QueenOfClubs)));
        else
            HeadlessHost.Click(Card(KingOfClubs));
        HeadlessHost.Run(1);
    }

    /// <summary>Every card lies where the rules have it, with the right side up, and in its order.</summary>
    static void AssertTidy()
    {
        (List<int> Cards, int Hidden)[] slots =
        [
            .. Deal.Collums.Select((cards, slot) => (cards, slot < NUMBER_COLLUM ? Deal.CardFlip[slot] : 0)),
            (Deal.Draws.ListCardDrawed, 0), (Deal.Draws.ListCardResult, Deal.Draws.ListCardResult.Count),
        ];
        // Columns, foundations, waste and stock together must hold each of the 52 cards exactly
        // once.
        Assert.Equal(Enumerable.Range(0, NUMBER_CARD), slots.SelectMany(slot => slot.Cards).Order());
        foreach (var (cards, hidden) in slots)
            foreach (var (i, value) in cards.Index())
            {
                var card = Card(value);
                // A card still on its way is not at its Home, so enough time must have passed
                // before this is called.
                Assert.Equal(card.Home, new(card.X, card.Y));
                // The first cards of a slot are the hidden ones, in the stock all of them. The
                // order in front begins at 1 in each slot, so a card covers those before it.
                Assert.Equal((i >= hidden, 1, i + 1), (card.IsOpen, card.ScaleX, card.SortingOrder));
                Assert.Contains(i < hidden ? "back" : "card", card.face.Address);
            }
    }

    [Theory]
    [InlineData(13, false)]
    [InlineData(13, true)]
    [InlineData(0, false)]
    public void A_won_level_counts_once_and_leads_to_the_next(int level, bool drags)
    {
        // Cutting off the two digits of 13 leaves the rest of the deal, to which another level is
        // joined.
        using var game = Open(level + LastMove[2..], won: level);
        Win(drags);
        Assert.Equal(($"Level {level + 1} won!", "2:05", ""), (View.win.Level.Text, View.win.YourScore.Text, Stored));
        Assert.Equal(($"Level {level + 1}", "1"), (View.play.LevelText.Text, View.play.MoveText.Text));
        // 125 seconds are past the limit for the third star, which 119 seconds still earn.
        Assert.Equal([true, true, false], new[] { View.win.star0, View.win.star1, View.win.star2 }.Select(star => star.Visible));
        // The won level has two stars and 8750 points, and the one after it has been opened
        // without a result.
        Assert.Contains("+1-2-8750+1-0-0", Levels);

        // Escape is as good as the button. The cards dance, and then the next deal comes.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(12);
        Assert.Equal(($"Level {level + 2}", "00:00"), (View.play.LevelText.Text, View.play.TimeText.Text));
        Assert.StartsWith($"{level + 1}*", Stored);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_wants_to_do_better_plays_the_level_again_and_has_still_won_it()
    {
        using var game = Open(LastMove);
        Win();
        Click(View.win.btnRetry);
        // The deal has no moves yet, so the button asks no question. The result of the win must
        // outlast this second deal.
        Click(View.play.btnNewGame);
        Assert.Equal(("Level 14", "00:00"), (View.play.LevelText.Text, View.play.TimeText.Text));
        Assert.Contains("+1-2-8750+1-0-0", Levels);
    }

    [Fact]
    public void The_house_beside_the_next_level_leads_to_the_map_with_the_stars_just_won()
    {
        // The last level of the first map.
        using var game = Open(LastMove.Replace("13*0_", "9*0_"), won: 9);
        Win();
        Click(View.win.btnHome);
        var won = View.map.box1.level9;
        // Fifty levels with three stars each make 150. The levels before this one were stored
        // without stars, so the two are those just won.
        Assert.Equal(("map", "Map 1", "open", "2/150"),
            (View.screen.SelectedPage, View.map.title.Text, won.state.SelectedPage, View.map.stars.Text));
        Assert.Equal(["@solitaire.lacquer", "@solitaire.lacquer", "@picture.slot"],
            new[] { won.star0, won.star1, won.star2 }.Select(star => star.Color));

        // The level that is played again leads back here, too, and the next one to its own map.
        Click(won, 4);
        // The four seconds let the whole deal be laid out, which leaves 24 cards in the stock.
        Assert.Equal(("Level 10", 24), (View.play.LevelText.Text, Deal.Draws.ListCardResult.Count));
        Click(View.play.btnBack);
        Assert.Equal("Map 1", View.map.title.Text);
        Click(View.map.btnNext);
        Assert.Equal("next", View.map.box2.level0.state.SelectedPage);
        Click(View.map.box2.level0, 4);
        Click(View.play.btnBack);
        Assert.Equal("Map 2", View.map.title.Text);
        Click(View.map.btnBack);
        Assert.Equal("2/150", View.home.arcade.stars.Text);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_deal_that_is_left_while_it_is_dealt_goes_on()
    {
        using var game = Open();
        Click(View.home.btnClassic, 1);
        Click(View.play.table.stock, 0.1f);
        Click(View.play.table.stock, 0.1f);
        // One second after the start the cards are still being dealt, yet the deal itself is
        // complete. The values are copied here, because Enter brings a new Deal to compare with.
        var cards = Deal.Collums.SelectMany(slot => slot).ToArray();
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);

        Enter();
        Click(View.home.btnClassic);
        Assert.Equal(cards, Deal.Collums.SelectMany(slot => slot));
        Assert.Equal(("2", 2), (View.play.MoveText.Text, Deal.Draws.ListCardDrawed.Count));
        Click(View.play.btnUndo);
        // Taking a draw back is a move of its own, so two moves become three while one drawn card
        // is left.
        Assert.Equal(("3", 1), (View.play.MoveText.Text, Deal.Draws.ListCardDrawed.Count));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_win_stays_won_when_the_player_leaves_its_pop_up()
    {
        using var game = Open(LastMove);
        Win();
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);
        Enter();
        // The win was stored before its pop-up was left: the next level is offered, and no
        // finished deal is kept.
        Assert.Equal(("Level 15", "New deal", ""), (View.home.arcade.btnPlay.Title, View.home.btnClassic.Title, Stored));
        Click(View.home.arcade.btnPlay, 4);
        // The columns of one to seven cards hold 28 together.
        Assert.Equal(("Level 15", 28), (View.play.LevelText.Text, Deal.Collums.Sum(slot => slot.Count)));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_deals_anew_before_the_win_is_shown_goes_on_at_once()
    {
        using var game = Open(LastMove);
        Continue();
        HeadlessHost.Click(Card(KingOfClubs));
        // No time passes between the two clicks, so the new deal begins before the win can be
        // shown. The level still counts as won, and its pop-up must not come up late over the next
        // deal.
        HeadlessHost.Click(View.play.btnNewGame);
        HeadlessHost.Run(4);
        Assert.Equal(("Level 15", false), (View.play.LevelText.Text, View.win.Visible));
        AssertTidy();
    }

    [Fact]
    public void Won_cards_dance_until_the_next_deal()
    {
        using var game = Open(LastMove);
        Win();
        HeadlessHost.Click(View.win.btnNext);
        HeadlessHost.Run(5);
        // Value 3 is the ace of clubs. At first the low cards lie in front.
        Assert.True(Card(KingOfClubs).SortingOrder < Card(3).SortingOrder);
        HeadlessHost.Run(0.2f);

        // Four piles, clubs on top, and the kings lowest in each.
        SKPoint[] piles = [new(30, 510), new(280, 760), new(530, 510), new(280, 260)];
        // The piles lie 250 from the point (280, 510), and a suit is the index of its pile: hearts
        // left, diamonds below, spades right, clubs on top. A distance of 30 is allowed, as the
        // cards are in motion.
        foreach (var card in View.play.table.Children.OfType<UICard>())
            Assert.True(SKPoint.Distance(piles[Suit(card.Value)], new(card.X, card.Y)) < 30);

        HeadlessHost.Run(1.3f);
        // They come forward as the piles turn.
        Assert.True(Card(KingOfClubs).SortingOrder > Card(3).SortingOrder);
        // The ace of clubs has come from the upper pile to the right one, a quarter turn. The next
        // deal is stored only when the dance is over.
        Assert.Equal((piles[2], ""), (new(Card(3).X, Card(3).Y), Stored));
        HeadlessHost.Run(0.6f);
        Assert.StartsWith("14*", Stored);

        HeadlessHost.Run(4);
        AssertTidy();
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_leaves_the_table_takes_no_card_along_and_finds_the_next_deal_ready()
    {
        using var game = Open(LastMove);
        Continue();
        var (king, queen) = (Middle(Card(KingOfClubs)), Middle(Card(QueenOfClubs)));
        // Pressing without release keeps the king in the hand while the screen changes.
        App.Input.PostPress(king);
        foreach (var at in new[] { king + new SKPoint(30, 30), queen })
        {
            App.Input.PostMove(at);
            HeadlessHost.Run(0.1f);
        }
        Assert.True(Card(KingOfClubs).held.Visible);

        HeadlessHost.Press(Key.Escape);
        // The release comes over the queen, where it would win the level if the card were still
        // held.
        App.Input.PostRelease(queen);
        HeadlessHost.Run(1);
        // The length leaves room for another second on the clock, 124 or 125. A win would have
        // emptied the store.
        Assert.Equal((LastMove.Length, false), (Stored.Length, Deal.IsWon));

        // The first Escape led from the table to the map, this one leads to the home screen, where
        // Win begins.
        HeadlessHost.Press(Key.Escape);
        Win();
        Click(View.win.btnNext);
        Assert.Equal("", Stored);
        HeadlessHost.Press(Key.Escape);
        // Leaving during the dance doesn't wait for its end: the next deal is stored at once and
        // can be found on the map.
        Assert.StartsWith("14*", Stored);
        Click(View.map.box1.level4);
        AssertTidy();
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_rest_goes_up_by_itself_if_the_player_wants_it()
    {
        using var game = Open(LastCovered);
        Continue();
        // With the queen gone up, the king is turned over and no card is hidden any more, which
        // brings the offer.
        Click(Card(QueenOfClubs), 1);
        Assert.Contains("Sound/Solitaire/autoWin", game.Sounds);
        var offered = Stored;

        // Behind the offer nothing can be touched.
        foreach (var covered in new Element[] { Card(KingOfClubs), View.play.btnNewGame, View.play.btnUndo, View.play.table.stock })
            Click(covered, 0.1f);
        Assert.Equal(offered, Stored);
        // After a refusal the button for undo takes over the offer, and its title changes to Auto.
        Click(View.autoWin.btnNo);
        Assert.Equal(("Auto", "02:05"), (View.play.btnUndo.Title, View.play.TimeText.Text));

        // The clock stands from now on, whatever the player does.
        Click(Card(QueenOfClubs), 3);
        Assert.Equal("02:05", View.play.TimeText.Text);

        // The offer outlives the program.
        Enter();
        Continue();
        // This is the Auto button now, also after the deal has been read back from the store.
        // Pressing it sends the rest up and wins the level.
        Click(View.play.btnUndo, 2);
        Assert.Equal(("Level 14 won!", "2:05", ""), (View.win.Level.Text, View.win.YourScore.Text, Stored));
        Click(View.win.btnNext);
        Click(View.play.btnNewGame, 4);
        // The next deal has hidden cards again, so the button must be back at undoing, with title
        // and icon.
        Assert.Equal(("Undo", "icon:Undo", "Level 15"), (View.play.btnUndo.Title, View.play.btnUndo.Icon, View.play.LevelText.Text));
        AssertTidy();
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_takes_the_offer_sees_the_rest_go_up_and_has_won()
    {
        using var game = Open(LastCovered);
        Continue();
        HeadlessHost.Click(Card(QueenOfClubs));
        // Time goes on by single steps, so the click below comes right after the offer has
        // appeared and must be ignored. The same click a second later is taken.
        while (!View.autoWin.Visible)
            HeadlessHost.Run(Time.Step);
        // A quick player's last click was still meant for the cards.
        Click(View.autoWin.btnYes, 1);
        Assert.True(View.autoWin.Visible);
        Click(View.autoWin.btnYes, 2);
        Assert.Equal((true, "Level 14 won!"), (View.win.Visible, View.win.Level.Text));
    }

    [Fact]
    public void Undo_rests_until_there_is_something_to_take_back()
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        Assert.False(View.play.btnUndo.Enabled);
        Click(View.play.table.stock);
        Assert.True(View.play.btnUndo.Enabled);
        Click(View.play.btnUndo);
        // The button goes by the moves that are left to take back and not by the number of moves,
        // which is 2 by now.
        Assert.False(View.play.btnUndo.Enabled);
    }

    [Fact]
    public void Each_of_the_last_cards_lies_in_its_column_until_it_goes_up()
    {
        const int queenOfHearts = 44;
        // A run goes down from the given rank to the ace and changes between two suits. Run(11, 0,
        // 3) begins with 44, 43 and 36: queen of hearts, jack of clubs, ten of hearts. The run
        // from the king with the same suits has exactly the other cards of both.
        static int[] Run(int from, int suit, int other) =>
            [.. Enumerable.Range(0, from + 1).Select(i => 4 * (from - i) + (i % 2 == 0 ? suit : other))];
        using var game = Open(Saved([[KingOfClubs], Run(King - 1, 0, 3), Run(King, 0, 3), Run(King, 1, 2), Run(King, 2, 1)]));
        Continue();
        var home = Card(queenOfHearts).Home;
        // The hint takes the queen to the black king, from where she is back before the cards begin to go.
        Click(View.play.btnHint, 0.4f);
        Assert.NotEqual(home, new(Card(queenOfHearts).X, Card(queenOfHearts).Y));
        Click(View.play.btnUndo, 0.5f);
        Assert.Equal(home, new(Card(queenOfHearts).X, Card(queenOfHearts).Y));
        // The ace of hearts has already gone up at this moment, while the queen still lies where
        // she was.
        Assert.Equal(112, Card(0).Y);

        HeadlessHost.Run(1.2f);
        AssertTidy();
        Assert.True(View.win.Visible);
    }

    [Fact]
    public void Whoever_comes_to_a_new_deal_finds_the_pack_ready()
    {
        using var game = Open();
        HeadlessHost.Click(View.home.btnClassic);
        // Equal points fall together in the set, so one point means that the 52 cards lie in a
        // single pile. It must be so directly after the click, before any time has passed.
        Assert.Single(Places());
        HeadlessHost.Run(4);

        // On the table the last deal is gathered before his eyes, also when he is in a hurry.
        HeadlessHost.Click(View.play.btnNewGame);
        // The cards of the last deal are still spread over the table and are gathered from there.
        Assert.True(Places().Count > 7);
        HeadlessHost.Press(Key.Escape);
        OpenMaps();
        HeadlessHost.Click(View.map.box1.level3);
        // Coming from a map, the player didn't see the cards lie about, so the pile is ready
        // although the last deal was left unfinished a moment ago.
        Assert.Single(Places());
        HeadlessHost.Run(4);
        AssertTidy();

        static HashSet<SKPoint> Places() => [.. View.play.table.Children.OfType<UICard>().Select(card => new SKPoint(card.X, card.Y))];
    }

    /// <summary>A deal in which nothing helps any more, found by drawing and moving until the end.</summary>
    static Compute Lost()
    {
        // The fixed seed makes the search find the same deal in each run.
        var deal = new Compute(new Random(4));
        // The pattern always matches and only names the hints for the body. The loop ends when no
        // hint is left, the deal isn't won, and CheckLose says that drawing won't help either.
        for (var steps = 0; deal.HandleCheckHint() is var hints && (hints.Count > 0 || deal.IsWon || !deal.CheckLose()); steps++)
            if (steps > 500 || deal.IsWon)
            {
                // A won deal, or one that goes on for more than 500 steps, is given up and the
                // search begins again.
                deal.Restart();
                steps = 0;
            }
            else if (hints.Count > 0)
                deal.Move(hints[0].ListCard, hints[0].ListDes[0]);
            else
                deal.Draw();
        return deal;
    }

    [Fact]
    public void Who_has_lost_may_take_moves_back()
    {
        using var game = Open(SavedDeal.Write(Lost(), -1, 50));
        Click(View.home.btnClassic);
        // No slot takes a card up there, but the clock runs.
        var touched = Card(Deal.Collums.First(slot => slot.Count > 0)[^1]);
        HeadlessHost.Drag(Middle(touched), new(408, 60));
        // Where nothing helps, asking for a hint brings up the loss, with its sound.
        Click(View.play.btnHint, 2);
        Assert.Contains("Sound/Solitaire/loseGame", game.Sounds);

        var moves = Deal.MoveCount;
        Click(View.play.btnUndo);
        // The pop-up covers the button, so this click must take nothing back. The undo counts only
        // after the pop-up has been closed.
        Assert.Equal(moves, Deal.MoveCount);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Click(View.play.btnHint);
        Click(View.lose.btnClose, 0.5f);
        Click(View.play.btnUndo, 2);
        // The undo itself is the one move more. The clock went from 50 to 51 with the drag and
        // stood still through both pop-ups.
        Assert.Equal((moves + 1, "00:51"), (Deal.MoveCount, View.play.TimeText.Text));
        AssertTidy();

        // The clock goes on with the next touch of a card.
        Click(touched, 1.5f);
        Assert.Equal("00:53", View.play.TimeText.Text);

        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_has_lost_may_deal_anew()
    {
        using var game = Open(SavedDeal.Write(Lost(), -1, 50));
        Click(View.home.btnClassic);
        Click(View.play.btnHint);
        var lost = Stored;
        // Enter only closes the pop-up. The stored deal must stay as it was, as a key pressed in
        // haste shouldn't cost the player his undo.
        HeadlessHost.Press(Key.Enter);
        HeadlessHost.Run(1);
        Assert.Equal((false, lost), (View.lose.Visible, Stored));
        Click(View.play.btnHint);
        // The button in the pop-up deals at once, without the question that other ways to a new
        // deal ask.
        Click(View.lose.btnNewGame, 4);
        Assert.Equal((false, "0", "00:00"), (View.lose.Visible, View.play.MoveText.Text, View.play.TimeText.Text));
    }

    [Theory]
    [InlineData(true, 0.1f)]
    [InlineData(true, 0.45f)]
    [InlineData(false, 0.45f)]
    public void Who_presses_on_and_on_sees_what_he_has_won(bool isKey, float pause)
    {
        // The level stored as 19 is shown as 20, the first that brings the question.
        using var game = Open(LastMove.Replace("13*0_", "19*0_"), won: 19);
        Click(View.home.arcade.btnPlay);
        HeadlessHost.Click(Card(KingOfClubs));
        // And after it the question for an opinion.
        Assert.InRange(HurriedHand.See(() => View.rate.Visible, isKey ? null : View.win.btnNext, pause), 1.5, 2.5);
        // It has covered the win, which is still there.
        Assert.True(View.win.Touchable);
    }

    [Fact]
    public void Every_twentieth_level_asks_for_an_opinion_over_the_win()
    {
        using var game = Open(LastMove.Replace("13*0_", "19*0_"), won: 19);
        Click(View.home.arcade.btnPlay);
        Click(Card(KingOfClubs), 2.5f);
        Assert.True(View.rate.Visible && View.win.Visible);
        // Answering closes only the question, and the win below it is still there.
        Click(View.rate.btnRate);
        Assert.Equal((false, true), (View.rate.Visible, View.win.Visible));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Deals_beyond_the_last_level_are_found_again()
    {
        // Were there as many maps, the player would be asked for an opinion after this one.
        using var game = Open(LastMove.Replace("13*0_", "59*0_"), won: 50);
        Assert.Equal("Level 60", View.home.arcade.btnPlay.Title);
        Click(View.home.arcade.btnPlay);
        Click(Card(KingOfClubs), 2.5f);
        // 60 can be divided by 20 like the others, but the maps end at level 50, and behind them
        // the question doesn't come.
        Assert.Equal((false, "Level 60 won!"), (View.rate.IsShown, View.win.Level.Text));
        Click(View.win.btnNext);
        Click(View.play.btnNewGame, 4);

        // The maps lie on the way home.
        HeadlessHost.Press(Key.Escape);
        Assert.Equal("map", View.screen.SelectedPage);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(("home", "Level 61"), (View.screen.SelectedPage, View.home.arcade.btnPlay.Title));
        Click(View.home.arcade.btnPlay);
        Assert.Equal(("play", "Level 61"), (View.screen.SelectedPage, View.play.LevelText.Text));
    }

    [Theory]
    [InlineData(50)]
    [InlineData(51)]
    public void Behind_the_last_map_the_numbers_go_on(int level)
    {
        // Level 50 is stored as 49 and is still open. For level 51 all fifty count as won, and
        // more can't be written into the list.
        using var game = Open(LastMove.Replace("13*0_", $"{level - 1}*0_"), won: Math.Min(level - 1, 50));
        Win();
        Assert.Equal(($"Level {level} won!", $"Level {level + 1}"), (View.win.Level.Text, View.win.btnNext.Title));
        // No deal waits there, but the player has come this far.
        Click(View.win.btnHome);
        HeadlessHost.Press(Key.Escape);
        Assert.Equal(("home", $"Level {level + 1}"), (View.screen.SelectedPage, View.home.arcade.btnPlay.Title));
        Click(View.home.arcade.btnPlay);
        Assert.Equal(("play", $"Level {level + 1}"), (View.screen.SelectedPage, View.play.LevelText.Text));
    }

    [Fact]
    public void A_Classic_win_shows_the_best_times_from_before_it()
    {
        using var game = Open("-1" + LastMove[2..], prepare: store =>
        {
            // The places are numbered from 1 in the store. The third has no time yet, which shows
            // as a dash.
            foreach (var (i, time) in new[] { 100, 300, SoluteProgress.NoTime }.Index())
                store.Set(SoluteProgress.TOP_SCORE + (i + 1), time);
        });
        Click(View.home.btnClassic);
        Click(Card(KingOfClubs), 1);
        Assert.Equal(["1:40", "5:00", "–"], new[] { View.win.top0, View.win.top1, View.win.top2 }.Select(top => top.time.Text));
        // The win took 125 seconds and goes between the two stored times. The pop-up above still
        // shows the list without it, while the home screen below has it.
        Assert.Equal([100, 125, 300], SoluteProgress.GetTopScore());
        Assert.False(View.win.btnRetry.IsShown);
        Click(View.win.btnHome);
        Assert.Equal(["1:40", "2:05", "5:00"], new[] { View.home.time0, View.home.time1, View.home.time2 }.Select(best => best.time.Text));
    }

    [Fact]
    public void Looks_and_draws_can_be_chosen()
    {
        using var game = Open(LastMove, prepare: store => store.Set(SoluteProgress.CARD_BACK, 9));
        Continue();
        Click(View.play.btnSettings);
        Assert.Equal(("on", "off"), (View.settings.OneDrawKlon.state.SelectedPage, View.settings.ThreeDrawKlon.state.SelectedPage));
        Click(View.settings.ThreeDrawKlon);
        // The choice is for the next deal, and the one in play goes on drawing single cards.
        Assert.Equal(eModeDraw.OneCard, Deal.Mode);

        // A back that isn't there marks none, and the first one shows.
        Assert.Equal("pictures/boards/card-back", View.settings.backs.card.Address);
        Click(View.settings.backs);
        Assert.DoesNotContain("on", Choices());
        Click(View.chooser.item2);
        HeadlessHost.Press(Key.Escape);

        // A slow double click leads there and chooses nothing.
        Click(View.settings.faces, 0.4f);
        Click(View.settings.faces);
        Assert.Equal(["on", "off", "off", "off"], Choices());
        Click(View.chooser.item1);
        Assert.Equal("pictures/boards/card2-club-K", Card(KingOfClubs).face.Address);
        AssertAdorned();

        Click(View.chooser.btnBack);
        Click(View.settings.grounds);
        Click(View.chooser.item1);
        Assert.Contains("baize", View.Palette!.Key);
        // The items count from 0, and the store keeps that number. The pictures count from 1: face
        // 1 shows card2, and back 2 shows card-back3.
        Assert.Equal((1, 2, 1, 3), (App.Store.Int(SoluteProgress.CARD_FACE), App.Store.Int(SoluteProgress.CARD_BACK),
            App.Store.Int(SoluteProgress.BACK_GROUND), App.Store.Int(SoluteProgress.GAME_MODE)));

        // Back on the table, the next deal has all of it.
        Click(View.chooser.btnBack);
        Click(View.settings.btnBack);
        Click(View.play.btnNewGame, 4);
        Assert.Equal("pictures/boards/card-back3", Card(Deal.Draws.ListCardResult[0]).face.Address);
        Click(View.play.table.stock, 0.5f);
        Assert.Equal(3, Deal.Draws.ListCardDrawed.Count);
        AssertTidy();
        Assert.Empty(game.Complaints);

        MainAll.BackMM();
        HeadlessHost.Run(0.5f);
        Enter();
        // The game has been entered anew, so the faces must come from the store and not from what
        // was left in memory.
        AssertAdorned();

        // On the home screen, in the settings and over a won deal.
        static void AssertAdorned() => Assert.Equal(5 + 3 + 3 + 4, new Component[]
        {
            View.home.fan, View.settings.OneDrawKlon, View.settings.ThreeDrawKlon, View.win,
        }.SelectMany(screen => screen.Children).Count(card => card is UILargeCard { Icon: var face } && face.StartsWith("pictures/boards/card2-")));

        string[] Choices() => [.. new[] { View.chooser.item0, View.chooser.item1, View.chooser.item2, View.chooser.item3 }
            .Select(item => item.state.SelectedPage)];
    }

    [Fact]
    public void Only_Solitaire_falls_silent_by_its_switch()
    {
        using var game = Open();
        Assert.Equal("FALSE", App.Store.Text("IS_OFF_MUSIC"));
        Click(View.home.btnSettings);
        game.Sounds.Clear();
        Click(View.settings.SoundBtn);
        Click(View.settings.btnBack);
        Click(View.home.btnClassic, 4);
        AudioController.Instance.PlayBackGroundSound();
        Assert.Empty(game.Sounds);
        // The switch of Solitaire is stored as off, while the sound shared with the other games
        // isn't muted. Leaving the game therefore brings sound back.
        Assert.Equal(("TRUE", false), (App.Store.Text("IS_OFF_MUSIC"), SoundTool.inst.IsMute()));
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);
        Assert.NotEmpty(game.Sounds);
    }

    [Fact]
    public void On_a_map_Tab_and_Enter_lead_to_the_level_that_comes_next()
    {
        using var game = Open(won: 3);
        OpenMaps();
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        // Three levels are won, so the fourth is the one that Tab reaches first.
        Assert.Equal(("play", "Level 4"), (View.screen.SelectedPage, View.play.LevelText.Text));
    }

    [Fact]
    public void Maps_turn_by_swipe_key_and_button()
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        var classic = Stored;
        Click(View.play.btnBack);
        OpenMaps();

        (Action Turn, string Map)[] turns =
        [
            (() => HeadlessHost.Press(Key.Left), "Map 1"), (() => HeadlessHost.Press(Key.Left), "Map 1"),
            (() => HeadlessHost.Press(Key.Right), "Map 2"), (() => HeadlessHost.Drag(new(500, 150), new(300, 160)), "Map 3"),
            (() => HeadlessHost.Click(View.map.btnNext), "Map 4"), (() => HeadlessHost.Click(View.map.btnNext), "Map 5"),
            (() => HeadlessHost.Press(Key.Right), "Map 5"), (() => HeadlessHost.Drag(new(300, 150), new(328, 150)), "Map 5"),
            (() => HeadlessHost.Drag(new(300, 150), new(332, 150)), "Map 4"),
            // A swipe that begins on a level doesn't start it.
            (() => HeadlessHost.Press(Key.Left), "Map 3"), (() => HeadlessHost.Press(Key.Left), "Map 2"),
            (() => HeadlessHost.Drag(new(112, 220), new(250, 220)), "Map 1"),
            (() => HeadlessHost.Press(Key.Right), "Map 2"), (() => HeadlessHost.Press(Key.Right), "Map 3"),
            // Only the way to the side counts, also when the finger goes down first.
            (() => HeadlessHost.Drag(new(400, 150), new(400, 190), new(365, 190)), "Map 4"),
            (() => HeadlessHost.Drag(new(400, 150), new(400, 190)), "Map 4"), (() => HeadlessHost.Press(Key.Left), "Map 3"),
        ];

        Assert.Equal("Map 2", View.map.title.Text);
        // The turns follow one another, so each expected map depends on the one before. The drags
        // show the limit: 28 to the side turns nothing, 32 does. Going 35 to the side after 40
        // down counts as well, but 40 down alone doesn't. The first and the last map have nothing
        // beyond them.
        foreach (var (turn, map) in turns)
        {
            turn();
            Assert.Equal(map, View.map.title.Text);
        }

        // A locked level only clicks, and a look at the maps costs nothing.
        HeadlessHost.Run(0.5f);
        // Two boxes take turns in showing the maps, and after half a second only the one for the
        // current map may be left.
        Assert.Single(new[] { View.map.box1, View.map.box2 }, box => box.Visible);
        HeadlessHost.Click(new SKPoint(320, 200));
        Assert.Equal("map", View.screen.SelectedPage);
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        Click(View.home.btnClassic);
        Assert.Equal(classic, Stored);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_clock_counts_only_what_is_played()
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        Click(View.play.table.stock);
        Click(View.play.table.stock);
        // Below the top card of the waste nothing can be touched.
        HeadlessHost.Click(Card(Deal.Draws.ListCardDrawed[0]).LocalToGlobal(new SKPoint(10, 50)));
        HeadlessHost.Run(2);
        // Neither drawing nor a click that hits no card starts the clock. The first touch of a
        // card does.
        Assert.Equal("00:00", View.play.TimeText.Text);

        HeadlessHost.Click(Card(Deal.Collums[6][^1]));
        HeadlessHost.Run(2);
        Assert.Equal("00:03", View.play.TimeText.Text);

        // Three rests of five seconds follow: the program paused, a window over the game, and the
        // settings. The clock must stand in each of them.
        App.Current.Pause(true);
        HeadlessHost.Run(5);
        App.Current.Pause(false);
        MainAll.ViewPolicy();
        HeadlessHost.Run(5);
        App.Root.TopWindow!.Hide();
        Click(View.play.btnSettings, 5);
        Click(View.settings.btnBack, 0.1f);
        Assert.Equal("00:03", View.play.TimeText.Text);
    }

    [Fact]
    public void A_stored_deal_that_is_already_won_makes_way_for_the_next()
    {
        using var game = Open(Saved([[], [], [], [], [], [], [], .. Suits(13, 13, 13, 13)]));
        Continue();
        HeadlessHost.Run(4);
        // All 52 cards are dealt again, 24 in the stock and 28 in the columns, so the player isn't
        // left before a finished table.
        Assert.Equal((24, 28), (Deal.Draws.ListCardResult.Count, Deal.Collums.Sum(slot => slot.Count)));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_damaged_deal_stops_nothing()
    {
        using var game = Open("13*0_1_1");
        // The text has only two parts. It is put aside while the game is being entered, and the
        // Classic button then simply deals.
        Assert.Equal("13*0_1_1", App.Store.Text(SoluteProgress.DATA_GAME + ".damaged"));
        Click(View.home.btnClassic, 4);
        AssertTidy();
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void Cards_can_be_touched_where_they_will_lie()
    {
        // The ace of hearts covers the two, and the king of clubs lies on top of the stock.
        using var game = Open(Saved([[4, 0], [], [], [], [], [], [50, 49]], [1, 0, 0, 0, 0, 0, 1]));
        Continue();
        SKPoint first = new(56, 300), second = new(144, 300), waste = new(520, 200);
        HeadlessHost.Click(first + new SKPoint(0, 30));
        HeadlessHost.Click(first);
        HeadlessHost.Click(View.play.table.stock);
        HeadlessHost.Click(waste);
        HeadlessHost.Drag(first, second);
        // No time passed between the inputs, so each one was aimed at where the rules have the
        // card while its picture was still moving. The ace and the two went up, the drawn king
        // took the empty first column, and the drag brought him to the second: five moves with the
        // draw.
        Assert.Equal([[], [KingOfClubs], [0, 4]], new[] { Deal.Collums[0], Deal.Collums[1], Deal.Collums[7] });
        Assert.Equal(5, Deal.MoveCount);
        HeadlessHost.Run(1);
        AssertTidy();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void A_double_click_plays_one_card(float slip)
    {
        // The ace of hearts covers the two, and both can go up. So can the two cards on top of the waste.
        const int queenOfSpades = 46, jack = 40;
        int[][] slots = [[4, 0], [], [], [], [QueenOfClubs], [queenOfSpades, jack], [50, 49]];
        using var game = Open(SavedDeal.Write(SolitaireRulesTests.Deal(slots, [1, 0, 0, 0, 0, 0, 1], waste: [5, 1]), 13, 0));
        Continue();
        // The second click follows 0.15 seconds after the first, a little beside it, and belongs
        // to the same double click. Another 0.3 seconds later a click counts again. With a slip of
        // 12 the first press is a small drag, which must be treated alike.
        foreach (var (at, half, whole) in new[] { (new SKPoint(56, 300), 1, 2), (new SKPoint(520, 150), 3, 4) })
        {
            HeadlessHost.Drag(at, at + new SKPoint(0, slip));
            HeadlessHost.Run(0.15f);
            HeadlessHost.Click(at + new SKPoint(3, -2));
            Assert.Equal(half, Deal.MoveCount);

            HeadlessHost.Run(0.3f);
            HeadlessHost.Click(at);
            Assert.Equal(whole, Deal.MoveCount);
        }

        // The level lies where the table has the jack, which could go to the other queen.
        HeadlessHost.Press(Key.Escape);
        HeadlessHost.Run(0.5f);
        var level = Middle(View.map.box1.level3);
        HeadlessHost.Click(level);
        HeadlessHost.Click(level);
        // The first click opens the level and the second hits the table, where it must not move
        // the jack. So the four moves from before remain.
        Assert.Equal(("play", 4), (View.screen.SelectedPage, Deal.MoveCount));
    }

    [Fact]
    public void A_card_and_the_stock_can_be_pressed_as_fast_as_wished()
    {
        using var game = Open(Saved([[4, 0], [], [], [], [], [], [50, 49]], [1, 0, 0, 0, 0, 0, 1]));
        Continue();
        HeadlessHost.Click(new SKPoint(56, 330));
        HeadlessHost.Click(View.play.table.stock);
        HeadlessHost.Click(View.play.table.stock);
        Assert.Equal((3, 2), (Deal.MoveCount, Deal.Draws.ListCardDrawed.Count));
        // Each is stored at once: nobody knows when the program ends.
        Assert.Equal(3, SavedDeal.Read(Stored).MoveCount);
    }

    /// <summary>The ace of hearts could go on the two in the first column, and up.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 0, true)]
    [InlineData(20, 7)]
    public void An_ace_goes_up_by_itself_when_it_is_let_go_beside_its_place(float aside, int slot, bool isAfterDrag = false)
    {
        const int two = 6;
        using var game = Open(Saved([[two], [], [], [KingOfClubs, 0]], [0, 0, 0, 1, 0, 0, 0]));
        Continue();
        var ace = Middle(Card(0));
        if (isAfterDrag)
            HeadlessHost.Drag(ace, ace + new SKPoint(88, 300));
        // Without a shift this is a tap, which prefers the two in the first column. With 20 to the
        // side the ace is dropped where no slot takes it, and it goes up. A drag into nowhere
        // before the tap must not change what the tap does.
        HeadlessHost.Drag(ace, ace + new SKPoint(aside, 0));
        Assert.Contains(0, Deal.Collums[slot]);
    }

    [Fact]
    public void A_hint_at_the_stock_is_seen_and_heard()
    {
        // All kings have columns, and the two black tens and the nine find no red card to lie on.
        // Only a draw is left, and the hint points at the stock.
        using var game = Open(Saved([[KingOfClubs], [50], [49], [48], [39], [38], [43, 35]], [0, 0, 0, 0, 0, 0, 1]));
        Continue();
        var stock = View.play.table.stock;
        Click(View.play.btnHint, 0.1f);
        Assert.True(stock.border.Visible);
        Assert.Contains("Sound/Solitaire/showHint", game.Sounds);
        Click(stock, 0.1f);
        Assert.False(stock.border.Visible);
    }

    [Theory]
    [InlineData(eModeDraw.OneCard, 1, true)]
    [InlineData(eModeDraw.ThreeCard, 3, true)]
    [InlineData(eModeDraw.ThreeCard, 2, false)]
    [InlineData(eModeDraw.OneCard, 0, false)]
    public void Only_full_draws_sound(eModeDraw mode, int inStock, bool isHeard)
    {
        // The waste gets the lowest cards, so the given number of the highest remains in the
        // stock. Too few for a full draw are silent, and so is turning over the waste when the
        // stock is empty.
        int[] rest = [.. Enumerable.Range(0, 52 - inStock)];
        var deal = SavedDeal.Write(SolitaireRulesTests.Deal([], waste: rest), 13, 0);
        using var game = Open(deal, prepare: store => store.Set(SoluteProgress.DEAL_MODE, mode == eModeDraw.OneCard ? 1 : 3));
        Continue();
        game.Sounds.Clear();
        HeadlessHost.Click(View.play.table.stock);
        Assert.Equal(isHeard, game.Sounds.Contains("Sound/Solitaire/sortCard"));
    }

    /// <summary>The queen of hearts may go on the king in the fourth column, and nowhere else.</summary>
    [Theory]
    [InlineData(321, 400, true)]
    [InlineData(280, 330, true)]
    [InlineData(362, 330, true)]
    [InlineData(262, 330, false)]
    [InlineData(380, 330, false)]
    [InlineData(232, 400, false)]
    [InlineData(408, 400, false)]
    [InlineData(321, 160, false)]
    public void A_card_counts_where_the_finger_lets_it_go(float x, float y, bool counts)
    {
        const int queen = 44;
        using var game = Open(Saved([[], [], [], [KingOfClubs], [], [], [4, queen]], [0, 0, 0, 0, 0, 0, 1]));
        Continue();
        // The card is held over a detour and then at the point, so that the landing can be looked
        // at before the release. The fourth column has its middle at 56 + 3 * 88 = 320: about 40
        // to either side still counts, 58 doesn't.
        HeadlessHost.Hold(Middle(Card(queen)), new(500, 600), new(x, y));
        var landing = View.play.table.landing;
        // Where the card doesn't count, only the visibility is compared, and the place is filled
        // in with the expected numbers.
        Assert.Equal((counts, 280, 290), (landing.Visible, counts ? landing.X : 280, counts ? landing.Y : 290));
        App.Input.PostRelease(new(x, y));
        HeadlessHost.Run(0.1f);
        Assert.False(landing.Visible);
        // A card that isn't accepted goes back to the last column.
        Assert.Equal(counts ? 3 : 6, Array.FindIndex(Deal.Collums, cards => cards.Contains(queen)));
        HeadlessHost.Run(0.5f);
        AssertTidy();
    }

    [Fact]
    public void A_deal_with_moves_ends_only_after_a_question()
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        var first = Stored;
        // Nothing has been moved in this deal, so it is replaced without a question.
        HeadlessHost.Click(View.play.btnNewGame);
        var second = Stored;
        // A double click deals once.
        Click(View.play.btnNewGame, 4);
        Assert.Equal((true, second), (first != second, Stored));

        Click(View.play.table.stock);
        var begun = Stored;
        HeadlessHost.Click(View.play.btnNewGame);
        Click(View.play.btnNewGame, 1);
        // The draw was a move, so now the button asks. The second click comes too fast to be an
        // answer, and the deal stays.
        Assert.Equal(("Sure?", begun), (View.play.btnNewGame.Title, Stored));
        HeadlessHost.Run(3);
        Assert.Equal("New deal", View.play.btnNewGame.Title);

        // The ways to another deal ask, too; a locked level only says how it opens.
        HeadlessHost.Press(Key.Escape);
        Click(View.home.arcade.btnPlay);
        Assert.Equal(("Sure?", "home"), (View.home.arcade.btnPlay.Title, View.screen.SelectedPage));
        var notice = ((UI.Preload.UIToast)App.Root.GetChild("Toast")!).bg;
        // The notice must end above the Classic button, or it would cover the way back to the
        // deal.
        Assert.True(notice.LocalToGlobal(notice.Area).Bottom < View.home.btnClassic.LocalToGlobal(default(SKPoint)).Y);
        OpenMaps();
        Click(View.map.box1.level3);
        Click(View.map.box1.level4);
        Assert.Equal(("Sure?", "15", begun), (View.map.box1.level3.Title, View.map.box1.level4.Title, Stored));
        Assert.Equal("It opens after level 14", TestGame.Notice);

        // Whoever turns the maps there and back is asked anew.
        Click(View.map.btnNext, 0.3f);
        Click(View.map.btnPrevious, 0.3f);
        Click(View.map.box1.level3);
        // Turning away from the map has dropped the question, so this click asks again instead of
        // confirming.
        Assert.Equal(("Sure?", begun), (View.map.box1.level3.Title, Stored));
        Click(View.map.box1.level3, 4);
        Assert.Equal("Level 14", View.play.LevelText.Text);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData(false)]
    // That another level is locked still holds.
    [InlineData(true)]
    public void The_notice_that_a_deal_will_end_goes_when_it_does_and_no_other_notice(bool isOther)
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        Click(View.play.table.stock);
        HeadlessHost.Press(Key.Escape);
        OpenMaps();
        Click(View.map.box1.level3);
        if (isOther)
            Click(View.map.box1.level4);
        Click(View.map.box1.level3, 0.3f);
        // Without the second click the notice is about the deal and goes with it. With it, the
        // notice about the locked level has taken its place and stays.
        Assert.Equal(("Level 14", isOther), (View.play.LevelText.Text, App.Root.GetChild("Toast")!.Visible));
    }

    [Fact]
    public void Enter_leads_back_to_the_deal_in_play_and_never_ends_it()
    {
        using var game = Open();
        UI.Board.UIBtnLead[] ways = [View.home.btnClassic, View.home.arcade.btnPlay];
        foreach (var into in ways)
        {
            // A second press answers the question about the deal before.
            while (View.screen.SelectedPage == "home")
                Click(into, 1);
            HeadlessHost.Run(3);
            Click(View.play.table.stock);
            var begun = Stored;
            GoHome();
            // Exactly one of the two buttons leads, and it is the one by which the deal in play
            // was begun. Enter goes to that button.
            Assert.Equal([into], ways.Where(way => way is { IsLead: true, rank.SelectedPage: "first" }));
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(1);
            Assert.Equal(("play", begun), (View.screen.SelectedPage, Stored));
            GoHome();
        }

        static void GoHome()
        {
            while (View.screen.SelectedPage != "home")
                HeadlessHost.Press(Key.Escape);
        }
    }

    [Fact]
    public void On_a_map_Enter_alone_never_ends_the_deal_in_play()
    {
        using var game = Open(won: 3);
        Click(View.home.btnClassic, 4);
        Click(View.play.table.stock);
        var begun = Stored;
        HeadlessHost.Press(Key.Escape);
        OpenMaps();
        // Half a second apart, the presses are slow enough to pass for answers, and still Enter
        // only asks.
        for (var press = 0; press < 3; press++)
        {
            HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(0.5f);
        }
        Assert.Equal(("map", "Sure?", begun), (View.screen.SelectedPage, View.map.box1.level3.Title, Stored));
        // Whoever reaches for the button means it.
        HeadlessHost.Press(Key.Tab);
        HeadlessHost.Press(Key.Enter);
        Assert.Equal("play", View.screen.SelectedPage);
    }

    [Fact]
    public void A_deal_keeps_its_draws_whatever_is_chosen_for_the_next()
    {
        using var game = Open();
        Click(View.home.btnClassic, 4);
        Click(View.play.btnSettings);
        Click(View.settings.ThreeDrawKlon);
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);

        Enter();
        Click(View.home.btnClassic);
        Click(View.play.table.stock);
        Assert.Equal(("Classic · draw one", 1), (View.play.mode.Text, Deal.Draws.ListCardDrawed.Count));
        HeadlessHost.Click(View.play.btnNewGame);
        // The pause makes the second click an answer to the question. Without it the two would be
        // one double click, and the old deal would stay.
        HeadlessHost.Run(0.5f);
        Click(View.play.btnNewGame, 4);
        Click(View.play.table.stock);
        Assert.Equal(("Classic · draw three", 3), (View.play.mode.Text, Deal.Draws.ListCardDrawed.Count));

        // The other way round it is the same.
        Click(View.play.btnSettings);
        Click(View.settings.OneDrawKlon);
        MainAll.BackMM();
        HeadlessHost.Run(0.5f);
        Enter();
        Click(View.home.btnClassic);
        Click(View.play.table.stock);
        // The choice for the next deal is one card again, but the stored deal has drawn three
        // twice.
        Assert.Equal((1, 6), (App.Store.Int(SoluteProgress.GAME_MODE), Deal.Draws.ListCardDrawed.Count));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void An_impatient_player_breaks_nothing(int seed)
    {
        // The seed serves twice, as the stored choice of draws and for the random steps, so a
        // failure can be repeated exactly.
        using var game = Open(prepare: store => store.Set(SoluteProgress.GAME_MODE, seed));
        var random = new Random(seed);
        Click(View.home.btnClassic, 0.3f);
        for (var step = 0; step < 600; step++)
        {
            var cards = View.play.table.Children.OfType<UICard>().Where(card => card.IsOpen).ToArray();
            var hints = Deal.HandleCheckHint();
            // Of twelve equal chances, five follow a hint so that the game gets ahead. A new deal
            // comes only once in 72 steps, or no deal would grow old. A case whose condition fails
            // does nothing in that step.
            switch (random.Next(12))
            {
                case 0 when random.Next(6) == 0: HeadlessHost.Click(View.play.btnNewGame); break;
                case 1: HeadlessHost.Click(View.play.btnUndo); break;
                case 2: HeadlessHost.Click(View.play.btnHint); break;
                case 3 or 4: HeadlessHost.Click(View.play.table.stock); break;
                case 5 when cards.Length > 0: HeadlessHost.Click(Middle(cards[random.Next(cards.Length)])); break;
                case 6 when cards.Length > 0:
                    HeadlessHost.Drag(Middle(cards[random.Next(cards.Length)]), new(random.Next(640), random.Next(100, 900)));
                    break;
                case > 6 when hints.Count > 0:
                    var hint = hints[random.Next(hints.Count)];
                    // Foundations 7 to 10 stand above the first four columns, so the remainder by
                    // 7 gives the place from the left. Slot 8 is aimed at (148, 160), column 1 at
                    // (148, 500).
                    HeadlessHost.Drag(Middle(Card(hint.ListCard[0])),
                        new(60 + 88 * (hint.ListDes[0] % 7), hint.ListDes[0] < 7 ? 500 : 160));
                    break;
            }

            // A lost deal covers the table, and all further clicks would miss it. Enter closes the
            // pop-up and leaves the deal as it is.
            if (Scene.ui.lose.Touchable && Scene.ui.lose.Visible)
                HeadlessHost.Press(Key.Enter);
            HeadlessHost.Run(random.NextSingle() * 0.2f);
            if (step % 50 != 49)
                continue;

            // The table is checked every fiftieth step only, after a rest long enough for dealing
            // and for the dance of a won deal to end.
            HeadlessHost.Run(12);
            AssertTidy();
        }

        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Developers_can_open_the_older_title()
    {
        using var game = new TestGame();
        // The game is opened directly from the list of editors and not through the lobby, so Open
        // and Enter aren't used here.
        Start.Edit(Array.Find(Rooms.Editors, editor => editor.Name == "solitaire")!);
        HeadlessHost.Run(0.5f);
        HeadlessHost.Click("MainMenu.btnSettings");
        HeadlessHost.Click("Setting.SoundBtn");
        Assert.False(AudioController.Switch.IsOn);
        HeadlessHost.Click("Setting.backs");
        HeadlessHost.Run(0.5f);
        // The page of the chooser must follow the entry by which it was opened.
        Assert.Equal(("chooser", "backs"), (View.screen.SelectedPage, View.chooser.of.SelectedPage));
        Click(View.chooser.btnBack);
        Click(View.settings.btnBack);
        Assert.Equal("home", View.screen.SelectedPage);
        Assert.Empty(game.Complaints);
    }
}
