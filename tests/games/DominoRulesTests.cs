/*
 * Checks the rules of domino without a screen: dealing, turns, legal moves, scores, the layout of
 * the line and the text a game is stored as. Id, Line, Hand and Ids turn readable digits such as
 * "34" into the ids the engine works with, so a test can state a position in one line. A position
 * then goes through NextTurn, which reports the turn and fills possibleMoves, and through Play,
 * ComputerMove or EndOfHand, whose results are compared. The placing checks hand it to a
 * BoardLine, where LayDominoesOnBoard has to run before the positions of the tiles are read.
 */
using Parlour.Domino;

namespace Parlour.Tests;

/// <summary>
/// Id, Line and Hand are internal because DominoTests builds its saved games with them, so a change
/// to the notation reaches both classes.
/// </summary>
public class DominoRulesTests
{
    /// <summary>
    /// Goes into each BoardLine made here. The coordinates expected below, such as the turn at x =
    /// 21, belong to this value.
    /// </summary>
    const float TableRatio = 1.2f;

    /// <summary>
    /// Numbers the tiles row by row, with the smaller number first: 0-0 to 0-6 are 0 to 6, 1-1 is
    /// 7, and 3-4 is 21 - 3 + 1 = 19. The order of a and b doesn't matter.
    /// </summary>
    internal static int Id(int a, int b) => 7 * Math.Min(a, b) - Math.Min(a, b) * (Math.Min(a, b) - 1) / 2 + Math.Abs(b - a);

    /// <summary>
    /// Each tile names the laid tile it joins. The first one joins nothing, and by convention its
    /// pair is 0, 0, which gives 0 as in a stored game.
    /// </summary>
    internal static (int Id, int On)[] Line(params (int A, int B, int OnA, int OnB)[] tiles) =>
        [.. tiles.Select(tile => (Id(tile.A, tile.B), Id(tile.OnA, tile.OnB)))];

    /// <summary>A running hand of two. Tiles are pairs of digits.</summary>
    internal static DominoHand Hand(int type, (int Id, int On)[] laid, string yours, string others, int turn = 0) =>
        DominoHand.Restore(type, laid, [Ids(yours), Ids(others)], turn, [], new(1))!;

    /// <summary>
    /// Expects pairs of digits with single spaces between them. An empty text would fail at
    /// tile[0], so a hand needs at least one tile here.
    /// </summary>
    static int[] Ids(string tiles) => [.. tiles.Split(' ').Select(tile => Id(tile[0] - '0', tile[1] - '0'))];

    [Fact]
    public void Tiles_are_counted_from_0_0_to_6_6()
    {
        var tiles = Enumerable.Range(0, DominoManager.Count).Select(id => new DominoManager(id)).ToList();
        Assert.All(tiles, tile => Assert.Equal(tile.domino_id, Id(tile.values[0], tile.values[1])));
        // Id gives the same number for both orders, so the round trip above can't tell them apart.
        // This does: the larger number is values[1], as in 0-6, which is tile 6.
        Assert.Equal((6, 6), (tiles[27].values[0], tiles[6].values[1]));
    }

    [Theory]
    [InlineData(DominoRules.Draw, 2, 400)]
    [InlineData(DominoRules.Block, 2, 300)]
    [InlineData(DominoRules.AllFives, 2, 1000)]
    [InlineData(DominoRules.AllFives, 4, 100)]
    public void Whole_hands_end_without_tiles_on_each_other(int type, int seats, int hands)
    {
        var touching = 0;
        for (var seed = 0; seed < hands; seed++)
        {
            // The seed is the number of the hand, so a hand that fails comes out the same in the
            // next run.
            var random = new Random(seed);
            var hand = new DominoHand(type, seats, random);
            hand.DistributeStartDominoes();
            hand.DecideWhichPlayerStarts();
            var turn = hand.NextTurn(false);
            while (turn != Turn.HandEnds)
            {
                // Reload has already called NextTurn(false) on the copy, so its possibleMoves are
                // filled and the turn found before still holds.
                if (random.Next(10) == 0)
                    hand = Reload(hand, type);
                // One turn may take several draws. They end in a tile that fits or in a pass, and
                // a pass skips the block below.
                while (turn == Turn.Draws)
                    turn = hand.Draw(hand.PickFromBoneyard());
                if (turn == Turn.Plays)
                {
                    // Half the moves are the computer's, the others any that the rules allow.
                    var (id, on) = hand.ComputerMove();
                    if (random.Next(2) == 0)
                    {
                        var (tile, places) = hand.possibleMoves.GetAt(random.Next(hand.possibleMoves.Count));
                        (id, on) = (tile, places[random.Next(places.Count)]);
                    }
                    CheckPlaceOf(hand, id, on);
                    // Counts positions, not hands: one hand can add several.
                    touching += CheckPlaces(hand) ? 1 : 0;
                }
                turn = hand.NextTurn(true);
            }

            // No tile may get lost or double: table, boneyard and hands together hold all 28 after
            // the last turn.
            Assert.Equal(DominoManager.Count,
                hand.layed_ids.Count + hand.boneyardDominoes.Count + hand.players.Sum(player => player.idsInHand.Count));
            var result = hand.EndOfHand();
            // The winner of a hand that was played out holds nothing, so tiles left with the
            // winner mean that the hand was blocked.
            Assert.Equal(result.IsBlocked, hand.players[result.winningPlayer].idsInHand.Count > 0);
        }
        // Only the arms of a spinner may, and seldom.
        Assert.InRange(touching, 0, type == DominoRules.AllFives ? hands / 5 : 0);
    }

    /// <summary>The line ends to the right, where other tiles may lie already: ahead of it, and above and below.</summary>
    [Theory]
    [InlineData("", 4, 0)]
    [InlineData("ahead", 2, 2)]
    [InlineData("ahead above", 2, -2)]
    [InlineData("ahead below", 2, 2)]
    public void A_number_sign_stands_where_it_hides_no_pips(string others, float x, float y)
    {
        (Vec, Vec) end = (new(0, 0), new(2, 0));
        // Without RemoveEmptyEntries the empty text would yield one empty name, and the last case
        // of the switch would lay a tile below.
        var laid = others.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(other => other switch
        {
            "ahead" => (new Vec(5, -1), new Vec(5, 1)),
            "above" => (new(0, 3), new(2, 3)),
            _ => (new(0, -3), new(2, -3)),
        });
        // A half reaches 1 to each side of its middle, so the tile ends at x = 3 and a sign of
        // radius 1 fits at x = 4. A tile ahead starts at x = 4 and is in the way, so the sign
        // moves to y = 2, or to y = -2 where that is taken as well.
        var signs = new SignPlaces([end, .. laid], new(-20, -20, 20, 20), radius: 1);
        Assert.Equal(new(x, y), signs.Next(end, new(5, 0)));
    }

    /// <summary>What is stored and read back is the same hand.</summary>
    static DominoHand Reload(DominoHand hand, int type)
    {
        var text = SavedGame.Of(hand, new(2026, 5, 4), 1, 0, 0, handEnded: false).ToString();
        var read = SavedGame.Parse(text).ToHand(type, new(1))!;
        Assert.Equal(hand.layed_ids, read.layed_ids);
        Assert.Equal(hand.players.Select(player => player.idsInHand), read.players.Select(player => player.idsInHand));
        // The stored text lists laid and held tiles but no boneyard. What remains is the same set
        // in an order of its own, hence the sorting.
        Assert.Equal(hand.boneyardDominoes.Order(), read.boneyardDominoes.Order());
        Assert.Equal(hand.players.Select(player => player.hasPassed), read.players.Select(player => player.hasPassed));
        // This has to come before the next comparison, as it works out the moves of both hands.
        // With false the turn stays where it is.
        Assert.Equal(hand.NextTurn(false), read.NextTurn(false));
        Assert.Equal(hand.possibleMoves, read.possibleMoves);
        return read;
    }

    /// <summary>Joined halves carry the joint's number and touch; no tiles cover the same place, and none is too small to read.</summary>
    /// <returns>Tiles that aren't joined touch, too.</returns>
    static bool CheckPlaces(DominoHand hand)
    {
        var line = new BoardLine(hand, TableRatio);
        line.LayDominoesOnBoard();
        Assert.InRange(line.Bounds.Max.x - line.Bounds.Min.x, 0, 48);
        // Each half covers four unit squares, named by their upper right corners: a half at (0, 0)
        // takes (0, 0), (-1, 0), (0, -1) and (-1, -1). TryAdd fails as soon as two tiles want the
        // same square.
        var covered = new Dictionary<Vec, DominoManager>();
        foreach (var tile in hand.layed_ids.Select(id => hand.dominoManagers[id]))
        {
            foreach (var half in new[] { tile.bottom_pos, tile.top_pos })
                for (var square = 0; square < 4; square++)
                    Assert.True(covered.TryAdd(half - new Vec(square % 2, square / 2), tile));

            foreach (var (id, joint) in tile.connected_dominoes)
            {
                var other = hand.dominoManagers[id];
                // A double yields two middles, so the nearest pair counts. Halves that lie end to
                // end are 2 apart. Beside a double that lies crosswise it is 2 along the line and
                // 1 across, which makes 3.
                var gap = Middles(tile, joint).SelectMany(a => Middles(other, joint).Select(b => a - b))
                    .Min(way => Math.Abs(way.x) + Math.Abs(way.y));
                Assert.InRange(gap, 1, 3);
            }
        }

        // Looking right and up is enough, since each pair of neighbouring squares is then met
        // once. An empty square falls back to the tile itself and counts as no neighbour.
        return covered.Any(at => new[] { at.Key + new Vec(1, 0), at.Key + new Vec(0, 1) }.Any(beside =>
            covered.GetValueOrDefault(beside, at.Value) is var other && other != at.Value
            && !at.Value.connected_dominoes.ContainsKey(other.domino_id)));
    }

    /// <summary>Plays a tile. Before that, its place is told from the neighbour, which may still move.</summary>
    static void CheckPlaceOf(DominoHand hand, int id, int on)
    {
        var line = new BoardLine(hand, TableRatio);
        var place = line.PlaceOf(id, on);
        // Remembered before the move, because laying the new tile may shift the whole line. Where
        // the neighbour has moved, the place told beforehand is not compared.
        var neighbour = on < 0 ? default : (hand.dominoManagers[on].bottom_pos, hand.dominoManagers[on].top_pos);
        hand.Play(id, on);
        line.LayDominoesOnBoard();
        var tile = hand.dominoManagers[id];
        if (on < 0 || neighbour == (hand.dominoManagers[on].bottom_pos, hand.dominoManagers[on].top_pos))
            Assert.Equal((tile.bottom_pos, tile.top_pos), place);
    }

    static IEnumerable<Vec> Middles(DominoManager tile, int value)
    {
        if (tile.values[0] == value)
            yield return tile.bottom_pos;
        if (tile.values[1] == value)
            yield return tile.top_pos;
    }

    /// <summary>
    /// A double beats any heavier tile: 0-0 begins against 6-5. Without doubles the pips decide,
    /// 5-6 with 11 against 3-4. In the last case 4-5 and 3-6 both have 9, and seat 0 begins.
    /// </summary>
    [Theory]
    [InlineData("66 01", "12 55", 0, true)]
    [InlineData("65 01", "12 00", 1, true)]
    [InlineData("12 03", "34 56", 1, false)]
    [InlineData("45 12", "36 01", 0, false)]
    public void The_highest_double_begins_or_else_the_heaviest_tile(string yours, string others, int starts, bool isDouble)
    {
        var hand = Hand(DominoRules.Draw, [], yours, others);
        // The tuple is filled from left to right, so playerTurn is read after
        // DecideWhichPlayerStarts has set it.
        Assert.Equal((isDouble, starts), (hand.DecideWhichPlayerStarts(), hand.playerTurn));
    }

    [Fact]
    public void Tiles_join_free_ends_only_and_a_spinner_on_all_sides()
    {
        // 3-3 in the middle, 3-1 and 3-2 beside it.
        var laid = Line((3, 3, 0, 0), (1, 3, 3, 3), (2, 3, 3, 3));
        // Both sides of 3-3 are taken, so 3-4 has no place under these rules. The free ends are 1
        // and 2, and 1-2 fits either.
        var hand = Hand(DominoRules.Draw, laid, "34 12 55", "00");
        Assert.Equal(Turn.Plays, hand.NextTurn(false));
        Assert.Equal([Id(1, 2)], hand.possibleMoves.Keys);
        Assert.Equal([Id(1, 3), Id(2, 3)], hand.possibleMoves[Id(1, 2)]);
        Assert.Equal((Id(1, 2), Id(1, 3)), hand.ComputerMove());

        // In All Fives the first double is a spinner: once both sides are taken, it takes tiles
        // above and below, too.
        var fives = Hand(DominoRules.AllFives, laid, "34 12 55", "00");
        fives.NextTurn(false);
        Assert.Equal([Id(3, 3)], fives.possibleMoves[Id(3, 4)]);
        fives.Play(Id(3, 4), Id(3, 3));
        // Place runs inside the condition, so the tiles are laid before bottom_pos is read. The 3
        // of the new tile lies 3 below the middle of the double.
        Assert.Equal(new Vec(0, -3), fives.dominoManagers[Id(3, 4)] is var third && Place(fives) ? third.bottom_pos : default);

        // Only the first double is one.
        var second = Hand(DominoRules.AllFives, Line((3, 3, 0, 0), (3, 5, 3, 3), (5, 5, 3, 5), (5, 6, 5, 5)), "45 34", "00");
        // 4-5 finds no place: 5-5 is the second double and closed on both sides. 3-4 joins the
        // free side of 3-3.
        second.NextTurn(false);
        Assert.Equal([Id(3, 4)], second.possibleMoves.Keys);

        // One side of a lone double or of any other lone tile is listed once.
        var lone = Hand(DominoRules.Draw, Line((3, 3, 0, 0)), "34", "00");
        lone.NextTurn(false);
        Assert.Equal([Id(3, 3)], lone.possibleMoves[Id(3, 4)]);
    }

    /// <summary>
    /// Returns true just so that it can stand inside a condition.
    /// </summary>
    static bool Place(DominoHand hand)
    {
        new BoardLine(hand, TableRatio).LayDominoesOnBoard();
        return true;
    }

    [Fact]
    public void A_line_turns_before_it_leaves_the_table()
    {
        // Seven tiles in a chain from 0 to 6 and on to 2. Each is 4 long, so the second halves of
        // the first six lie at 1, 5, 9 and so on up to 21.
        var laid = Line((0, 1, 0, 0), (1, 2, 0, 1), (2, 3, 1, 2), (3, 4, 2, 3), (4, 5, 3, 4), (5, 6, 4, 5), (2, 6, 5, 6));
        var hand = Hand(DominoRules.Draw, laid, "00", "11");
        Place(hand);
        Vec[] tops = [.. hand.layed_ids.Select(id => hand.dominoManagers[id].top_pos)];
        // Rightwards on the middle line it turns down.
        Assert.Equal([new(1, 0), new(5, 0), new(9, 0), new(13, 0), new(17, 0), new(21, 0), new(21, -2)], tops);
        // Bounds spans the middles of the halves, not their edges. The last tile has its 2 at (21,
        // -4).
        Assert.Equal((new Vec(-1, -4), new Vec(21, 0)), new BoardLine(hand, TableRatio).Bounds);
    }

    /// 0-1, 1-2 and so on lie in one row, with a double at the end. That needs room, a spinner even more.
    [Theory]
    [InlineData(DominoRules.Draw, 5, 17, 0)]
    [InlineData(DominoRules.AllFives, 5, 13, -4)]
    [InlineData(DominoRules.Draw, 6, 17, -4)]
    public void A_line_turns_earlier_before_a_double(int type, int last, int x, int y)
    {
        // With last = 5 the row is 0-1 to 4-5, each tile on the one before it, and 5-5 follows.
        // The position checked is that of the tile before the double: x = 17 on the middle line,
        // or turned down after x = 13 where the double is a spinner.
        var row = Enumerable.Range(0, last).Select(i => (Id(i, i + 1), i == 0 ? 0 : Id(i - 1, i)));
        var hand = Hand(type, [.. row, (Id(last, last), Id(last - 1, last))], "02", "03");
        Place(hand);
        Assert.Equal(new Vec(x, y), hand.dominoManagers[Id(last - 1, last)].top_pos);
    }

    /// <summary>
    /// "05:55" means 0-5 laid on 5-5. A double at an end counts both halves: 5-5 and 0 make 10,
    /// while 5-5 and 4 make 14 and score nothing. Covered on both sides it counts no more, so 4 and
    /// 1 make 5.
    /// </summary>
    [Theory]
    [InlineData("55:", 10)]
    [InlineData("05:", 5)]
    [InlineData("34:", 0)]
    [InlineData("00:", 0)]
    [InlineData("55: 05:55 35:55", 0)]
    [InlineData("55: 45:55 15:55", 5)]
    [InlineData("35: 55:35 03:35", 10)]
    [InlineData("05: 55:05 00:05", 10)]
    [InlineData("55: 45:55", 0)]
    [InlineData("55: 05:55", 10)]
    public void The_free_ends_score_when_they_make_a_multiple_of_five(string line, int points)
    {
        var laid = line.Split(' ').Select(tile => (Ids(tile[..2])[0], tile.Length > 3 ? Ids(tile[3..])[0] : 0)).ToArray();
        Assert.Equal(points, Hand(DominoRules.AllFives, laid, "66", "11").CalculateAllFivesPoints());
        Assert.Equal(0, Hand(DominoRules.Draw, laid, "66", "11").CalculateAllFivesPoints());
    }

    [Fact]
    public void What_a_move_would_total_is_what_it_totals_then()
    {
        var random = new Random(5);
        for (var i = 0; i < 100; i++)
        {
            var hand = new DominoHand(DominoRules.AllFives, 2, random);
            hand.DistributeStartDominoes();
            for (var turn = hand.NextTurn(false); turn == Turn.Plays; turn = hand.NextTurn(true))
            {
                var (id, on) = hand.ComputerMove();
                // The first tile has nothing to join, so its expected total is simply its own
                // pips.
                var expected = on == DominoHand.Table ? hand.dominoManagers[id].Pips : hand.EstimateAllFivesPoints(id, on);
                hand.Play(id, on);
                Assert.Equal(expected, hand.Ends().Sum(end => end.Pips));
            }
        }
        // The estimate is the plain total, not the score: the ends 3 and 1 give 4, though 4 brings
        // no points.
        Assert.Equal(4, Hand(DominoRules.AllFives, Line((3, 5, 0, 0)), "15", "00").EstimateAllFivesPoints(Id(1, 5), Id(3, 5)));
    }

    /// <summary>
    /// In Block the winner gets the other's pips in full. With 8 against 8 the lowest tile decides,
    /// 0-1 here. In All Fives 12, 14 and 2 pips give 10, 15 and 0, as rounding to the nearest five
    /// does.
    /// </summary>
    [Theory]
    [InlineData(DominoRules.Block, "05 12", "46", 0, 10)]
    [InlineData(DominoRules.Block, "56", "14 22", 1, 11)]
    [InlineData(DominoRules.Block, "15", "01 66", 0, 13)]
    [InlineData(DominoRules.Block, "05 12", "01 34", 1, 8)]
    [InlineData(DominoRules.AllFives, "01", "66", 0, 10)]
    [InlineData(DominoRules.AllFives, "01", "66 02", 0, 15)]
    [InlineData(DominoRules.AllFives, "02", "01", 1, 0)]
    public void A_blocked_hand_goes_to_the_fewest_pips_or_the_lowest_tile(int type, string yours, string others, int winner, int points) =>
        Assert.Equal(new HandResult(winner, IsBlocked: true, points), Hand(type, [], yours, others).EndOfHand());

    [Fact]
    public void Who_has_no_tile_has_played_out_whatever_the_other_holds()
    {
        var hand = Hand(DominoRules.Draw, [], "33", "00", turn: 1);
        Assert.Equal(new HandResult(1, IsBlocked: true, 6), hand.EndOfHand());
        hand.NextTurn(true);
        hand.Play(Id(3, 3), DominoHand.Table);
        // Seat 0 has laid its last tile, so it wins although 0-0 leaves seat 1 with no pips
        // either. The turn stays with the seat that ended the hand.
        Assert.Equal(Turn.HandEnds, hand.NextTurn(true));
        Assert.Equal((0, new HandResult(0, IsBlocked: false, 0)), (hand.playerTurn, hand.EndOfHand()));
    }

    [Fact]
    public void Only_passes_in_a_row_block_a_hand()
    {
        // Seat 0 passes once, but seat 1 then lays 1-4, which starts the count of passes again.
        // Two passes in a row are needed with two seats.
        var hand = Hand(DominoRules.Block, Line((3, 3, 0, 0), (1, 3, 3, 3)), "44 56", "14 22");
        Assert.Equal((Turn.Passes, Turn.Plays), (hand.NextTurn(false), hand.NextTurn(true)));
        hand.Play(Id(1, 4), Id(1, 3));
        Assert.Equal(Turn.Plays, hand.NextTurn(true));
        hand.Play(Id(4, 4), Id(1, 4));
        Assert.Equal([Turn.Passes, Turn.Passes, Turn.HandEnds], Enumerable.Range(0, 3).Select(_ => hand.NextTurn(true)));
    }

    [Fact]
    public void With_four_seats_two_play_together()
    {
        var hand = DominoHand.Restore(DominoRules.Block, [], [Ids("01"), Ids("66"), Ids("02"), Ids("56")], 0, [], new(1))!;
        // Seat 0 holds the fewest pips, 1, and gets those of all other seats, its partner's 12
        // included. Partners are seats 0 and 1.
        Assert.Equal(new HandResult(0, true, 12 + 2 + 11), hand.EndOfHand());
        Assert.Equal([true, true, false, false], Enumerable.Range(0, 4).Select(hand.IsYourSide));
    }

    [Fact]
    public void A_stored_game_is_a_text_of_strings()
    {
        var hand = Hand(DominoRules.Draw, Line((3, 3, 0, 0), (1, 3, 3, 3)), "34 12", "00", turn: 1);
        var now = new DateTime(2026, 5, 4, 9, 8, 7);
        Assert.Equal("""
            {"started":"2026-05-04 09:08:07","laid":[["18","0"],["9","18"]],"players":[{"ids":["19","8"]},{"ids":["0"]}],
            "handcount":"3","you":"45","opponent":"60","playercount":"2","turn":"1"}
            """.ReplaceLineEndings(""), SavedGame.Of(hand, now, 3, 45, 60, handEnded: false).ToString());
        // Between two hands no tiles are stored, and Hands is null when the text is read back.
        // That is how a game between hands is told from one with a running hand.
        var between = SavedGame.Of(hand, now, 4, 45, 60, handEnded: true).ToString();
        Assert.Equal("""
            {"started":"2026-05-04 09:08:07","laid":[],"handcount":"4","you":"45","opponent":"60","playercount":"2","turn":"1"}
            """, between);
        Assert.Equal((null, 4, now), SavedGame.Parse(between) is var read ? (read.Hands, read.HandCount, read.Started) : default);
    }

    /// <summary>
    /// Sound means: ids from 0 to 27, no tile twice, and each laid tile joined to a laid one with a
    /// matching number. In these cases an empty hand passes with seat 1, which has the turn and a
    /// line on the table, but not with seat 0 or before an empty table.
    /// </summary>
    [Theory]
    [InlineData("""[["18","0"],["9","18"]]""", """["1"]""", """["0"]""", true)]
    [InlineData("""[["18","0"],["9","18"]]""", """["18"]""", """["0"]""", false)]
    [InlineData("""[["18","0"],["9","18"]]""", """["28"]""", """["0"]""", false)]
    [InlineData("""[["18","0"],["9","18"]]""", """[]""", """["0"]""", false)]
    [InlineData("""[["18","0"],["0","18"]]""", """["1"]""", """["2"]""", false)]
    [InlineData("""[["18","0"],["9","5"]]""", """["1"]""", """["2"]""", false)]
    [InlineData("""[["18","0"],["9","18"]]""", """["1"]""", """[]""", true)]
    [InlineData("[]", """["1"]""", """[]""", false)]
    public void Tiles_that_cannot_be_right_count_as_a_game_between_two_hands(string laid, string yours, string others, bool isSound)
    {
        var game = SavedGame.Parse($$"""{"laid":{{laid}},"players":[{"ids":{{yours}}},{"ids":{{others}}}],"turn":"1"}""");
        Assert.Equal(isSound, game.ToHand(DominoRules.Draw, new(1)) != null);
    }

    /// <summary>
    /// Damaged text throws, unlike the readable but impossible tiles above, for which ToHand
    /// returns null.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[]")]
    [InlineData("""{"started":"yesterday"}""")]
    [InlineData("""{"laid":[["1"]]}""")]
    [InlineData("""{"laid":"1"}""")]
    [InlineData("""{"you":"many"}""")]
    [InlineData("""{"players":[null,{"ids":["x"]}]}""")]
    public void What_is_no_stored_game_says_so(string text) => Assert.Throws<FormatException>(() => SavedGame.Parse(text));
}
