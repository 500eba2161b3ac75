/*
 * Checks the rules of Solitaire on Compute alone, without a screen: shuffling, legal moves, draws,
 * undo, hints, lost and won deals, and then the stored forms of deals and progress. Most tests
 * build a position with Deal, which puts given cards into eleven slots, ask Compute about it and
 * compare card values and slot numbers. Slots 0 to 6 are the columns, 7 to 10 the foundations. The
 * tests of SavedDeal and SoluteProgress that touch App.Store need an open TestGame.
 */
using Parlour.Solitaire;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Tests;

public class SolitaireRulesTests
{
    /// <summary>
    /// The even and odd places of this order don't tell the colours: the first two suits are red,
    /// the last two black.
    /// </summary>
    const int H = 0, D = 1, S = 2, C = 3;

    /// <summary>
    /// Ranks start at 1 here, but at 0 in the game's own Rank. The king of clubs is 4 * 12 + 3 =
    /// 51.
    /// </summary>
    internal static int Card(int rank, int suit) => 4 * (rank - 1) + suit;

    /// <summary>A deal with these cards in its slots. The others lie in the stock, or nowhere.</summary>
    internal static Compute Deal(int[][] slots, int[]? flips = null, int[]? waste = null, bool restToStock = true,
        eModeDraw mode = eModeDraw.OneCard)
    {
        // Tests name only the slots they need, and empty ones fill up the number that Load is
        // given.
        int[][] all = [.. slots, .. Enumerable.Repeat(Array.Empty<int>(), TOTAL_COLLUM - slots.Length)];
        // The cards left over stay in rising order, and a draw takes from the end, so the highest
        // value lies on top of the stock. Without restToStock they are missing altogether, which
        // keeps them from helping in tests of lost deals.
        int[] rest = [.. Enumerable.Range(0, 52).Except(all.SelectMany(slot => slot)).Except(waste ?? [])];
        var deal = new Compute(new Random(1)) { Mode = mode };
        deal.Load(new(-1, CardControl.InitCardValue(), all, [], flips ?? new int[7], 0, 0, restToStock ? rest : [], waste ?? []));
        return deal;
    }

    static string Text(Compute deal) => SavedDeal.Write(deal, -1, 0);

    /// <summary>The whole state but the number of moves.</summary>
    static string State(Compute deal)
    {
        var parts = Text(deal).Split('*');
        // Undo counts as a move itself, so this number differs even when the cards are back where
        // they were.
        parts[6] = "";
        return string.Join('*', parts);
    }

    [Fact]
    public void Every_deal_keeps_low_cards_off_the_bottom_of_the_columns()
    {
        var random = new Random(7);
        var deck = CardControl.InitCardValue();
        CardControl.ShufferCards(deck, random);
        Assert.Equal(51, deck[50]);

        for (var i = 0; i < 300; i++)
        {
            // The same seed shuffles this copy just as Deal shuffles the deck. What differs
            // afterwards is what Deal rearranges.
            var before = deck.ToArray();
            CardControl.ShufferCards(before, new Random(i));
            CardControl.Deal(deck, new Random(i));
            Assert.Equal(Enumerable.Range(0, 52), deck.Order());
            // Columns of one to seven cards begin at 0, 1, 3, 6, 10, 15 and 21. In the last two,
            // all cards but the top one are sorted with the highest at the bottom.
            Assert.Equal(before[15..20].OrderDescending(), deck[15..20]);
            Assert.Equal(before[21..27].OrderDescending(), deck[21..27]);
            // In the columns of three to five cards, an ace or a two at the bottom, values 0 to 7,
            // changes places with another card of its column. A two of hearts (4) at 3 and a 30 at
            // 4 end as 30 and 4.
            foreach (var (bottom, other) in new[] { (3, 4), (6, 8), (10, 12) })
                Assert.Equal(before[bottom] <= 7 ? (before[other], before[bottom]) : (before[bottom], before[other]),
                    (deck[bottom], deck[other]));
        }
    }

    [Fact]
    public void Cards_go_where_Klondike_lets_them()
    {
        int[][] slots = [[Card(2, S)], [Card(7, H), Card(6, S), Card(5, H), Card(4, C)], [Card(6, C)], [], [Card(9, H), Card(1, H)],
            [Card(9, S), Card(13, D)], [], [Card(1, C), Card(2, C), Card(3, C)], [], [], []];
        // Each flip is the number of hidden cards at the bottom of a column. The seven and both
        // nines are therefore face down and can't be lifted.
        var deal = Deal(slots, [0, 1, 0, 0, 1, 1, 0]);

        (int Card, int[] Run, int[] To, int? Tap)[] cases =
        [
            (Card(4, C), [Card(4, C)], [7], 7),
            (Card(5, H), [Card(5, H), Card(4, C)], [2], 2),
            (Card(9, S), [], [], null),
            (Card(7, H), [], [], null),
            (Card(1, H), [Card(1, H)], [8, 9, 10, 0], 0),
            (Card(13, D), [Card(13, D)], [3, 6], 3),
            (Card(2, C), [], [], null),
            (Card(3, C), [Card(3, C)], [], null),
        ];

        // Lift gives a card with all that lies on it, or nothing if it is hidden or buried in a
        // foundation. The ace may go to any empty foundation, but a tap prefers the black two in
        // column 0. The three of clubs can be lifted, yet no red four is there to take it.
        foreach (var (card, run, to, tap) in cases)
        {
            Assert.Equal(run, deal.Lift(card));
            Assert.Equal(to, deal.Destinations(run));
            Assert.Equal(tap, deal.TapDestination(run));
        }
    }

    [Fact]
    public void A_tap_exchanges_no_empty_place_for_another()
    {
        // One ace is up, another is alone in its column, and so is a king.
        int[][] slots = [[], [Card(1, S)], [Card(13, H), Card(12, C)], [], [], [], [], [Card(1, H)]];
        var deal = Deal(slots);
        // The foundation 8 is a gain for the ace in the column. The other ace would only change
        // foundations, and the king only columns.
        Assert.Equal([null, 8, null], new[] { Card(1, H), Card(1, S), Card(13, H) }.Select(card => deal.TapDestination(deal.Lift(card))));
        // Whoever drags a card there wants it there.
        Assert.Equal([8, 9, 10], deal.Destinations([Card(1, H)]));

        slots[4] = [Card(2, C)];
        Assert.Equal(4, Deal(slots).TapDestination([Card(1, H)]));
    }

    [Fact]
    public void A_draw_is_taken_back_as_it_was_made()
    {
        var deal = new Compute(new Random(5)) { Mode = eModeDraw.ThreeCard };
        int[] stock = [.. deal.Draws.ListCardResult];
        for (var i = 0; i < 8; i++)
            deal.Draw();
        // Eight draws of three use up the 24 cards. The last of the stock comes first, hence the
        // reversed order.
        Assert.Equal(stock.Reverse(), deal.Draws.ListCardDrawed);
        deal.Draw();
        Assert.Equal(stock, deal.Draws.ListCardResult);
        // The ninth draw turned the waste over, which costs no move.
        Assert.Equal(8, deal.MoveCount);

        deal.Mode = eModeDraw.OneCard;
        // The first undo brings the waste back and the second returns three cards, although the
        // mode is now one: an undo goes by the draw that was made. Both count, so 8 becomes 10.
        deal.Undo();
        deal.Undo();
        Assert.Equal(stock[..3], deal.Draws.ListCardResult);
        Assert.Equal(10, deal.MoveCount);

        // Fewer than three come one by one, and where nothing is left, nothing happens.
        deal = Deal([[]], waste: [.. Enumerable.Range(2, 50)], mode: eModeDraw.ThreeCard);
        deal.Draw();
        deal.Draw();
        Assert.Equal([1, 0], deal.Draws.ListCardDrawed.TakeLast(2));
        Assert.False(Deal([[]], restToStock: false).Draw());
    }

    [Theory]
    [InlineData(eModeDraw.OneCard)]
    [InlineData(eModeDraw.ThreeCard)]
    public void Everything_can_be_taken_back_to_the_first_card(eModeDraw mode)
    {
        var deal = new Compute(new Random(6)) { Mode = mode };
        var states = new Stack<string>();
        for (var step = 0; step < 60; step++)
        {
            // The state is stored before each move, so the stack gives them back in the order in
            // which Undo must reach them.
            states.Push(State(deal));
            if (deal.HandleCheckHint() is [var hint, ..])
                deal.Move(hint.ListCard, hint.ListDes[0]);
            else
                Assert.True(deal.Draw());
        }

        // Without a card that was turned up on the way, turning it down again would go untested.
        Assert.Contains(deal.Undos, undo => undo.IsFlip);
        while (states.TryPop(out var state))
        {
            Assert.True(deal.Undo());
            Assert.Equal(state, State(deal));
        }
        Assert.False(deal.Undo());
    }

    [Fact]
    public void Hints_show_what_uncovers_a_card_or_leads_up()
    {
        // The five lies on a covered card, the four of hearts on an open one, and the king has a column of its own.
        int[][] slots = [[Card(13, H)], [Card(9, C), Card(5, D)], [Card(6, S)], [Card(5, S), Card(4, H)], [Card(5, C)], [],
            [Card(8, H), Card(2, D)], [Card(1, D)]];
        var hints = Deal(slots, [0, 1, 0, 0, 0, 0, 1]).HandleCheckHint();
        Assert.Equal([(Card(5, D), 2), (Card(2, D), 7)], hints.Select(hint => (hint.ListCard[0], hint.ListDes[0])));
    }

    [Fact]
    public void A_deal_is_lost_only_when_not_even_a_preparing_move_helps()
    {
        // The four of hearts may step aside, and then the five of spades goes up.
        int[][] slots = [[Card(13, H), Card(5, S), Card(4, H)], [Card(13, D), Card(5, C)], [], [], [], [], [],
            [.. Enumerable.Range(1, 4).Select(r => Card(r, S))]];
        var deal = Deal(slots, [1, 1, 0, 0, 0, 0, 0], restToStock: false);
        // Column 1 has the black five that takes the four of hearts. The five of spades then
        // follows the four in slot 7 and uncovers a king.
        Assert.Equal([(Card(4, H), 1)], deal.HandleCheckHint().Select(hint => (hint.ListCard[0], hint.ListDes[0])));

        // Where all cards are open, the rest can go up by itself.
        Assert.Empty(Deal(slots, restToStock: false).HandleCheckHint());

        slots[7] = [Card(1, S)];
        deal = Deal(slots, [1, 1, 0, 0, 0, 0, 0], restToStock: false);
        // With only the ace of spades up, the five can't follow, so moving the four gains nothing.
        Assert.Empty(deal.HandleCheckHint());
        Assert.True(deal.CheckLose());

        // A card within the waste can be reached in every third place only, and at its end.
        (int Count, int Place, eModeDraw Mode, bool Lost)[] cases =
        [
            (6, 0, eModeDraw.OneCard, false), (6, 0, eModeDraw.ThreeCard, true), (6, 2, eModeDraw.ThreeCard, false),
            (6, 4, eModeDraw.ThreeCard, true), (7, 4, eModeDraw.ThreeCard, true), (7, 5, eModeDraw.ThreeCard, false),
            (7, 6, eModeDraw.ThreeCard, false),
        ];

        foreach (var (count, place, mode, lost) in cases)
        {
            // The red cards fit nowhere, and only the two of spades can go up. In draws of three,
            // the cards at places 2 and 5 come to lie on top, and the last one. Of seven cards,
            // place 6 is thus reachable and place 4 is not.
            int[] waste = [.. new[] { Card(9, H), Card(9, D), Card(10, H), Card(10, D), Card(11, H), Card(11, D), Card(8, H) }.Take(count)];
            waste[place] = Card(2, S);
            Assert.Equal(lost, Deal(slots, [1, 1, 0, 0, 0, 0, 0], waste, false, mode).CheckLose());
        }
    }

    [Fact]
    public void Hints_lead_on_over_several_moves_and_never_back()
    {
        // The five of hearts covers a card. The six for it has gone up, and so has the seven that the six needs.
        int[][] slots = [[Card(13, H), Card(5, H)], [Card(8, S)], [], [], [], [], [],
            [.. Enumerable.Range(1, 7).Select(r => Card(r, D))], [.. Enumerable.Range(1, 6).Select(r => Card(r, C))]];
        var deal = Deal(slots, [1, 0, 0, 0, 0, 0, 0], restToStock: false);
        foreach (var card in new[] { Card(7, D), Card(6, C), Card(5, H) })
        {
            // Each step must be the only hint. Otherwise the card just brought down could be sent
            // up again, and hints would go round in circles.
            var hint = Assert.Single(deal.HandleCheckHint());
            Assert.Equal((card, 1), (hint.ListCard[0], hint.ListDes[0]));
            deal.Move(hint.ListCard, 1);
        }
        Assert.Equal(0, deal.CardFlip[0]);

        // Without the eight there is no way.
        slots[1] = [];
        Assert.Empty(Deal(slots, [1, 0, 0, 0, 0, 0, 0], restToStock: false).HandleCheckHint());
    }

    [Fact]
    public void A_long_way_is_found_though_three_suits_are_up()
    {
        // Only hearts are missing, and the five covers four of them. It needs a black six, which lies deep in its foundation.
        int[][] slots = [new[] { 6, 4, 7, 10, 5 }, [11], [9], [], [8], [13], [12], [1, 2, 3]];
        int[][] hearts = [.. slots.Select(ranks => ranks.Select(rank => Card(rank, H)).ToArray())];
        int[][] others = [.. new[] { D, S, C }.Select(suit => Enumerable.Range(1, 13).Select(rank => Card(rank, suit)).ToArray())];
        // Seven cards, from the seven to the king, lie on each black six in its foundation and
        // have to come down before it. The one hint is the first step of that way.
        Assert.Single(Deal([.. hearts, .. others], [4, 0, 0, 0, 0, 0, 0], restToStock: false).HandleCheckHint());
    }

    [Fact]
    public void The_rest_goes_up_by_itself_even_when_a_foundation_is_empty()
    {
        var deal = Deal([[], [], [], [], [], [], [], [], [Card(1, S), Card(2, S)]]);
        Assert.True(deal.ChecAutokWin);
        Assert.Equal(50, deal.RunAutoWin().Length);
        Assert.True(deal.IsWon);
        // Spades keep the foundation where they began. The other suits fill the empty ones from
        // the left.
        Assert.Equal([H, S, D, C], deal.Collums.Skip(7).Select(slot => Suit(slot[0])));
        Assert.All(deal.Collums.Skip(7), slot => Assert.Equal(Enumerable.Range(0, 13), slot.Select(Rank)));
    }

    [Fact]
    public void A_damaged_deal_is_refused()
    {
        var deal = new Compute(new Random(2));
        deal.Draw();
        var text = SavedDeal.Write(deal, 22, 75);
        var read = SavedDeal.Read(text);
        Assert.Equal((22, 75, 1), (read.Level, read.Time, read.MoveCount));
        Assert.Contains("{\"Index\":23,\"Collum\":11,\"CollumDes\":11,\"ListCard\":[", text);

        using var game = new TestGame();
        // Each case replaces one part of a good text. Among them are a column of seven with all
        // seven cards hidden, too few flips, a time beyond the range of int, an empty stock whose
        // cards are then missing, and a move to slot 40.
        var parts = text.Split('*');
        (int Part, string Text)[] damages = [(0, "-2"), (2, ""), (4, "0_1_2_3_4_5_7"), (4, "0_1"), (4, "0_1_2_3_4_5_3"),
            (5, "99999999999"), (7, "x"), (7, ""),
            (3, "{\"Index\":1,\"Collum\":3,\"CollumDes\":40,\"ListCard\":[1]}"), (3, "{}"), (3, "null"), (3, "{"), (1, "0_1_1")];

        // Two foundations of one suit would leave none for another.
        var twins = Text(Deal([.. Enumerable.Repeat(Array.Empty<int>(), 7), [Card(1, H)], [Card(2, H)]]));
        string[] texts =
        [
            twins, "1*2",
            .. damages.Select(damage => string.Join('*', [.. parts[..damage.Part], damage.Text, .. parts[(damage.Part + 1)..]])),
        ];
        foreach (var damaged in texts)
        {
            App.Store.Set(SoluteProgress.DATA_GAME, damaged);
            // Read gives null for a text it refuses and complains once, which the count at the end
            // relies on.
            Assert.Null(Saved.Read(SoluteProgress.DATA_GAME, SavedDeal.Read));
        }
        Assert.Equal(texts.Length, game.Complaints.Count);
    }

    [Fact]
    public void Levels_follow_one_another_over_the_maps()
    {
        using var game = new TestGame();
        var progress = new SoluteProgress();
        Assert.StartsWith("*+1-0-0+0-0-0", App.Store.Text(SoluteProgress.USER_DATA));
        (int Time, int Star, int Score)[] wins = [(119, 3, 6100), (120, 2, 9000), (180, 1, 1020), (1200, 1, 1), (5000, 1, 1)];
        progress.CurrentLevel = 0;
        // SavePoint itself goes on to the next level, so CurrentLevel is set only once before the
        // loop.
        for (var level = 0; level < 10; level++)
            progress.SavePoint(wins[level % 5].Time);

        // The next start reads the same.
        progress = new() { CurrentLevel = 10 };
        Assert.Equal(wins.Select(win => (win.Star, win.Score)), progress.AllMapData.Take(5).Select(level => (level.Star, level.Score)));
        Assert.Equal((2, 10), (progress.CheckCurrentMap(), progress.NextLevel));
        Assert.Equal([false, true], progress.AllMapData[10..12].Select(level => level.IsLock));

        // The best result stays: more stars go before more points.
        foreach (var (time, best) in new[] { (200, 6100), (120, 6100), (100, 8000) })
        {
            // It must be set back each time, as SavePoint moves it on. 120 seconds bring 9000
            // points but only two stars, so three stars with 6100 stay. 100 seconds bring three
            // stars and 8000, which replaces them.
            progress.CurrentLevel = 0;
            progress.SavePoint(time);
            Assert.Equal((3, best), (progress.AllMapData[0].Star, progress.AllMapData[0].Score));
        }

        progress.CurrentLevel = 10;
        progress.SavePoint(60);
        Assert.Equal(11, App.Store.Int("LevelMax"));
        // This runs past the fifty stored levels, where saving must still work without a
        // complaint.
        while (progress.CurrentLevel < 52)
            progress.SavePoint(60);
        Assert.Equal(4, progress.CheckCurrentMap());
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_three_best_times_stay()
    {
        using var game = new TestGame(store => store.Set(SoluteProgress.USER_DATA, "*+1-x"));
        Assert.Equal(50, new SoluteProgress().AllMapData.Length);
        Assert.Single(game.Complaints);
        foreach (var time in new[] { 300, 200, 400, 250, 10000 })
            SoluteProgress.SaveTopScore(time);
        // 400 is among the three until 250 pushes it out, and 10000 never gets in.
        Assert.Equal([200, 250, 300], SoluteProgress.GetTopScore());
    }
}
