/*
 * Checks the rules of Ludo without any picture: where squares lie, how the die, the tokens and the
 * computer decide, and how turns follow each other. Table sets up a game with given places and
 * dice, collects its events and calls GoOn in place of the view whenever the game waits for a
 * motion. Places are counted from each player's own start, so player p's place i lies on the
 * common square (i + 13p) % 52. The last test plays whole games between computers to show that
 * they end, and in about the expected time.
 */
using System.Numerics;
using Parlour.Ludo;
using static Parlour.Ludo.OfflineBoardManager;
using static Parlour.Ludo.OfflineGamePlayManager;
using static Parlour.Ludo.OfflinePlayerManager;

namespace Parlour.Tests;

public sealed class LudoRulesTests
{
    /// <summary>
    /// A token counts 0 to 50 round the board and 51 to 56, which is Home, up its own column. Wrap
    /// is the square just before its start, entered after 50 while the column is closed; Base is
    /// where it waits for a six.
    /// </summary>
    const int Base = OfflineTokenHandler.START_POSITION, Wrap = OfflineTokenHandler.CIRCULAR_ROUND_LAST_POSITION,
        Home = OfflineTokenHandler.FINAL_POSITION;

    /// <summary>Rolls what the test wants; each roll is taken as drawn, also where the die would be kinder.</summary>
    sealed class Rolls(params int[] values) : Random
    {
        /// <summary>
        /// Counts the draws; the list starts over after its end, so a single value serves for a
        /// whole test, and 6, 3, 5 is followed by 6 again.
        /// </summary>
        int next;

        public override int Next(int minValue, int maxValue) => values[next++ % values.Length];
    }

    /// <summary>
    /// Stands in for the screen. Tokens are set by their place in playerOnBoard, but read by player
    /// id: in a game of two the second array belongs to player 2.
    /// </summary>
    sealed class Table
    {
        public readonly OfflineGamePlayManager Game;
        public readonly List<LudoEvent> Events = [];

        /// <summary>
        /// Places are set and the listener is attached before StartGame, so the first TurnBegan is
        /// among the events. Players without an array keep the places the board gave them.
        /// </summary>
        public Table(int players, bool quick, Random random, params int[][] tokens)
        {
            Game = new OfflineBoardManager
            {
                playerSize = players,
                offlineGamePlayMode = quick ? OfflineGamePlayMode.QUICK_MODE : OfflineGamePlayMode.CLASSIC_MODE,
            }.InitializePlayerOnBoard(random);
            for (var player = 0; player < tokens.Length; player++)
                for (var token = 0; token < 4; token++)
                    Game.playerOnBoard[player].myTokens[token].currentPositionIndex = tokens[player][token];
            Game.Happened += Events.Add;
            Game.StartGame();
        }

        public int[] Tokens(int playerId) => [.. Game.GetPlayer(playerId)!.myTokens.Select(token => token.currentPositionIndex)];

        /// <summary>Sees everything until somebody has to act.</summary>
        public void Watch()
        {
            // GoOn needs the number of the current turn, as one from an earlier turn is ignored.
            // It is read anew for each step because a motion may end the turn.
            while (Game.WaitsFor == Step.Motion)
                Game.GoOn(Game.Turn);
        }

        /// <summary>
        /// Without a token the game is left waiting at Step.Token if there is a choice. With one,
        /// the tap is left out when the game has moved by itself or nothing could move.
        /// </summary>
        public void Roll(int token = -1)
        {
            Game.DiceTapped();
            Watch();
            if (token < 0 || Game.WaitsFor != Step.Token)
                return;
            Game.TokenTapped(Game.currentPlayerTurn.myTokens[token]);
            Watch();
        }
    }

    [Fact]
    public void The_ways_of_all_players_lie_on_one_board()
    {
        Assert.Equal(new Vector2(-2.10f, 0.35f), Round(GlobalStorage.globalPositions[13]));
        Assert.Equal(new Vector2(0, 2.45f), Round(GlobalStorage.globalPositions[24]));
        Assert.Equal(new Vector2(-0.35f, -2.45f), Round(GlobalStorage.globalPositions[51]));
        Assert.Equal(52, GlobalStorage.globalPositions.Select(Round).Distinct().Count());
        Assert.Equal(new Vector2(0, -0.35f), Round(GlobalStorage.playersPathPositions[0][56]));
        Assert.Equal(new Vector2(-2.10f, 0), Round(GlobalStorage.playersPathPositions[1][51]));

        // One square has four numbers.
        foreach (var (player, index) in new[] { (0, 50), (1, 37), (2, 24), (3, 11) })
        {
            // All four numbers mean the common square 50, for example 37 + 13 for player 1 and 24
            // + 26 for player 2.
            Assert.Equal(50, GlobalStorage.tokensGlobalPosition[player][index]);
            Assert.Equal(new Vector2(0, -2.45f), Round(GlobalStorage.playersPathPositions[player][index]));
        }
        // Squares in the columns belong to one player each: a hundred per player, counted from
        // one, plus the step. Place 51 of player 0 is 101, and place 56 of player 3 is 406.
        Assert.Equal([101, 406], [GlobalStorage.tokensGlobalPosition[0][51], GlobalStorage.tokensGlobalPosition[3][56]]);
        // Players -1 and 4 don't exist and give -1. For the others Wrap is the square before their
        // start, such as (51 + 13) % 52 = 12 for player 1.
        Assert.Equal([-1, 51, 12, 25, 38, -1], Enumerable.Range(-1, 6).Select(player =>
            OfflineGamePlayManager.GetGlobalPosition(player, OfflineTokenHandler.CIRCULAR_ROUND_LAST_POSITION)));

        // Rounding a tiny negative number gives a negative zero; adding 0f makes it a plain zero.
        static Vector2 Round(Vector2 point) => new(MathF.Round(point.X, 2) + 0f, MathF.Round(point.Y, 2) + 0f);
    }

    /// <summary>
    /// With a closed column 47 and a six lead over 48, 49, 50, Wrap and 0 to 1, as Wrap counts as a
    /// step. With an open one 50 and a six end exactly on 56.
    /// </summary>
    [Theory]
    [InlineData(Base, 6, true, 0)]
    [InlineData(50, 6, true, 56)]
    [InlineData(48, 3, false, Wrap)]
    [InlineData(47, 6, false, 1)]
    [InlineData(50, 6, false, 4)]
    [InlineData(Wrap, 1, false, 0)]
    [InlineData(Wrap, 2, true, 1)]
    public void A_token_goes_round_again_before_a_closed_column(int from, int dice, bool open, int to)
    {
        var player = new OfflinePlayerManager(1, 0, "", OfflinePlayerMode.LOCAL_PLAYER, open);
        player.myTokens[0].currentPositionIndex = from;
        Assert.True(player.myTokens[0].CanMove(dice));
        var way = player.myTokens[0].WayFor(dice);
        // The way lists every square entered, the last being the goal. Leaving the base is one
        // step, although it takes a six.
        Assert.Equal((from == Base ? 1 : dice, to), (way.Length, way[^1]));
    }

    [Theory]
    // The third roll in the base is a six, unless one of the two before it was.
    [InlineData(new[] { 3, 2 }, Base, 1, 6, 6)]
    [InlineData(new[] { 6, 2 }, Base, 1, 6, 0)]
    [InlineData(new[] { -1, 2 }, Base, 1, 6, 0)]
    [InlineData(new[] { 3, 2 }, Home, 1, 6, 6)]
    [InlineData(new[] { 3, 2 }, Wrap, 1, 6, 0)]
    [InlineData(new[] { 3, 2 }, 20, 1, 6, 0)]
    [InlineData(new[] { 6, 6 }, 20, 1, 5, 0)]
    [InlineData(new[] { 6, 6 }, Base, 1, 5, 0)]
    public void The_die_is_kind_and_never_shows_three_sixes(int[] last, int token, int least, int most, int only)
    {
        var player = new OfflinePlayerManager(0, 0, "", OfflinePlayerMode.LOCAL_PLAYER, true);
        player.myTokens[2].currentPositionIndex = token;
        var dice = new OfflineDiceHandler(new Random(3));
        var seen = new SortedSet<int>();

        // The two last rolls are put back before each draw, since the handler pushes the new roll
        // into the array. 300 draws are enough for this seed to show every face that is allowed.
        for (var i = 0; i < 300; i++)
        {
            last.CopyTo(player.last2DiceValueArray, 0);
            dice.TakeDecisionToGetDiceValue(player);
            Assert.Equal([last[1], dice.diceValue], player.last2DiceValueArray);
            seen.Add(dice.diceValue);
        }

        // If only is not 0, no other face may turn up; otherwise each face from least to most must
        // have been seen, so after two sixes 1 to 5 and no 6.
        Assert.Equal(only > 0 ? [only] : Enumerable.Range(least, most - least + 1), seen);
    }

    /// <summary>
    /// The rival starts 26 squares further on, so its places 49 and 8 are the common squares 23 and
    /// 34. In the second row 20 + 3 = 23 is a catch, and the second token is preferred to the
    /// first.
    /// </summary>
    [Theory]
    // Out of the base, a kill, home, a safe square, the home stretch, the first.
    [InlineData(6, new[] { 10, Base }, 1)]
    [InlineData(3, new[] { 10, 20 }, 1)]
    [InlineData(4, new[] { 31, 52 }, 1)]
    [InlineData(4, new[] { 47, 52 }, 1)]
    [InlineData(5, new[] { 40, 3 }, 1)]
    [InlineData(6, new[] { 12, 46 }, 1)]
    [InlineData(2, new[] { 14, 30 }, 0)]
    // Its own tokens are no prey.
    [InlineData(2, new[] { 14, 12 }, 0)]
    // A rival on a safe square passes for a kill, and so does one in its base for a token before its start.
    [InlineData(1, new[] { 12, 33 }, 1)]
    [InlineData(1, new[] { 12, Wrap }, 1)]
    public void The_computer_takes_the_first_rule_that_fits(int dice, int[] places, int chosen)
    {
        // The rival's tokens stand on the squares 23 and 34.
        var (player, rival) = (new OfflinePlayerManager(0, 0, "", OfflinePlayerMode.COMPUTER_PLAYER, false),
            new OfflinePlayerManager(2, 2, "", OfflinePlayerMode.LOCAL_PLAYER, false));
        (rival.myTokens[0].currentPositionIndex, rival.myTokens[1].currentPositionIndex) = (49, 8);
        foreach (var (i, place) in places.Index())
            player.myTokens[i].currentPositionIndex = place;
        // Just the first two tokens are offered: the others stand in the base, and a six would
        // bring one of them out before any other rule is tried.
        Assert.Same(player.myTokens[chosen],
            OfflineComputerPlayerLogicManager.CheckComputerTokenMovePossibilities(player.myTokens[..2], dice, [player, rival]));
    }

    [Fact]
    public void A_six_leaves_the_base_and_gives_another_turn()
    {
        var table = new Table(2, false, new Rolls(6, 3, 5));
        table.Roll();
        Assert.Equal([0, Base, Base, Base], table.Tokens(0));
        Assert.Equal(0, table.Game.currentPlayerTurn.playerId);

        // The only token that can moves by itself; then the player opposite has the turn and can't move.
        table.Roll();
        Assert.Equal([3, Base, Base, Base], table.Tokens(0));
        Assert.Equal(2, table.Game.currentPlayerTurn.playerId);
        table.Roll();
        Assert.Equal([Base, Base, Base, Base], table.Tokens(2));
        Assert.Equal(0, table.Game.currentPlayerTurn.playerId);
    }

    [Fact]
    public void A_choice_is_offered_only_between_places()
    {
        var table = new Table(2, false, new Rolls(2, 1, 2), [10, 10, 20, Base]);
        // Stacks the two tokens on square 10 first; the events of that are cleared so that later
        // ones can be told apart.
        table.Game.CheckTokenOnSameSquare(10);
        table.Events.Clear();
        table.Game.DiceTapped();
        table.Watch();
        Assert.Equal([0, 1, 2], table.Events.OfType<TokensOffered>().Single().Tokens.Select(token => token.myId));
        // A token in the base can't move with a two, so the tap has no effect and the game still
        // waits.
        table.Game.TokenTapped(table.Game.currentPlayerTurn.myTokens[3]);
        Assert.Equal(Step.Token, table.Game.WaitsFor);
        table.Game.TokenTapped(table.Game.currentPlayerTurn.myTokens[2]);
        table.Watch();
        Assert.Equal([10, 10, 22, Base], table.Tokens(0));

        // Those who were shown large for the choice make room for each other again.
        var stack = table.Events.OfType<TokensStacked>().First(stack => stack.Tokens.Count > 1);
        Assert.Equal([0, 1], stack.Tokens.Select(token => token.myId));

        // All that can move stand on one square, so the choice makes no difference and the first
        // token goes without being asked for.
        table = new(2, false, new Rolls(2), [10, 10, 10, Base]);
        table.Roll();
        Assert.Equal([12, 10, 10, Base], table.Tokens(0));
    }

    [Theory]
    // Caught a rival on square 5, stuck with a six, came home, and nothing of it.
    [InlineData(2, 3, true)]
    [InlineData(6, 53, true)]
    [InlineData(3, 53, true)]
    [InlineData(2, 4, false)]
    [InlineData(5, 53, false)]
    public void A_catch_a_home_or_a_six_gives_another_turn(int roll, int from, bool again)
    {
        // The rival's 31 is the common square 5, reached by 3 + 2. The 55 can't move with any of
        // these rolls, so at most the first token moves, and it needs no choice.
        var table = new Table(2, false, new Rolls(roll), [from, Home, Home, 55], [31, Base, Base, Base]);
        table.Roll(0);
        // Turn rises to 2 in each case: another roll of the same player counts as a new turn too.
        Assert.Equal((again ? 0 : 2, 2), (table.Game.currentPlayerTurn.playerId, table.Game.Turn));
    }

    [Fact]
    public void Two_tokens_that_are_caught_give_one_turn()
    {
        // Both stand on square 5.
        var table = new Table(2, true, new Rolls(6), [Wrap, 20, Base, Base], [31, 31, 40, Base]);
        table.Game.playerOnBoard[0].last2DiceValueArray[1] = 6;
        table.Game.playerOnBoard[0].last2DiceValueArray[0] = 3;
        table.Roll(0);
        Assert.Equal([5, 20, Base, Base], table.Tokens(0));
        Assert.Equal([Base, Base, 40, Base], table.Tokens(2));
        Assert.Equal([31, 31], table.Events.OfType<TokensKilled>().Single().Tokens.Select(killed => killed.From));
        Assert.Single(table.Events.OfType<TokensStacked>().Last().Tokens);
        // One is the beginning of the game, the other the single extra turn.
        Assert.Equal(2, table.Events.OfType<TurnBegan>().Count(turn => turn.Player.playerId == 0));
        Assert.Equal((2, Step.Dice), (table.Game.Turn, table.Game.WaitsFor));
        // The first catch in a quick game opens the column.
        Assert.True(table.Game.currentPlayerTurn.isAllowToEnterTokenIntoHomePath);
        // The rolls were 3 and 6 and a six came, which would leave two sixes; the older one is
        // blanked to -1, so the limit of two in a row starts afresh.
        Assert.Equal([-1, 6], table.Game.currentPlayerTurn.last2DiceValueArray);
    }

    [Fact]
    public void On_a_safe_square_all_stand_together_until_they_leave()
    {
        // 6 + 2 and the rival's 34 are both the common square 8, where nobody is caught.
        var table = new Table(2, false, new Rolls(2, 1), [6, Base, Base, Base], [34, Base, Base, Base]);
        table.Roll();
        Assert.Equal([8, Base, Base, Base], table.Tokens(0));
        Assert.Equal([0, 2], table.Events.OfType<TokensStacked>().Last().Tokens.Select(token => token.myPlayer.playerId));
        Assert.Equal(2, table.Game.currentPlayerTurn.playerId);

        table.Events.Clear();
        table.Roll();
        Assert.Equal([8, Base, Base, Base], table.Tokens(0));
        Assert.All(table.Events.OfType<TokensStacked>(), stack => Assert.Single(stack.Tokens));
        Assert.Equal([2, 0, 2], table.Events.OfType<TokensStacked>().Select(stack => stack.Tokens[0].myPlayer.playerId));
    }

    [Fact]
    public void Who_leaves_the_table_makes_room_for_the_others()
    {
        // Place 47 of player 1 is the common square 8 as well, (47 + 13) % 52. When its owner
        // leaves, the square must be looked at again, or the token left there would still count as
        // sharing.
        var table = new Table(3, false, new Rolls(1), [8, Base, Base, Base], [47, Base, Base, Base]);
        table.Game.CheckTokenOnSameSquare(8);
        Assert.True(table.Game.playerOnBoard[0].myTokens[0].isTokenTogetherOnSameSquare);
        table.Game.RemovePlayerFromTheGamePlay(table.Game.playerOnBoard[1]);
        Assert.False(table.Game.playerOnBoard[0].myTokens[0].isTokenTogetherOnSameSquare);
    }

    [Theory]
    [InlineData(false, 0, new[] { Home, 20, Base, Base })]
    [InlineData(true, 2, new[] { Home, Home, Home, Home })]
    public void The_first_token_home_ends_only_a_quick_game(bool quick, int next, int[] tokens)
    {
        // The 20 can move as well, so there is a choice and the test has to tap. It goes on step
        // by step instead of using Watch, in order to stop in the pause after the finish.
        var table = new Table(4, quick, new Rolls(3), [53, 20, Base, Base]);
        table.Game.playerOnBoard[0].isAllowToEnterTokenIntoHomePath = true;
        table.Game.playerOnBoard[0].last2DiceValueArray[1] = 5;
        table.Game.DiceTapped();
        table.Game.GoOn(table.Game.Turn);
        table.Game.TokenTapped(table.Game.currentPlayerTurn.myTokens[0]);
        table.Game.GoOn(table.Game.Turn);
        if (quick)
            // Whoever would be next leaves in the pause after a finish.
            table.Game.RemovePlayerFromTheGamePlay(table.Game.playerOnBoard[0]);
        table.Watch();
        Assert.Equal(next, table.Game.currentPlayerTurn.playerId);
        // In a quick game the winner's other tokens are counted as home too; in a classic one they
        // stay where they are.
        Assert.Equal(tokens, table.Tokens(0));
        Assert.Equal(-1, table.Events.OfType<TokenMoved>().Single().Token.myPlayer.last2DiceValueArray[0]);
    }

    [Theory]
    // Before a roll, while the die falls, while the token walks, while another runs back.
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_removed_player_leaves_a_whole_turn_to_the_next(int seen)
    {
        var table = new Table(3, false, new Rolls(1), [4, Base, Base, Base], [Base, Base, Base, Base], [31, Base, Base, Base]);
        var (turn, player) = (table.Game.Turn, table.Game.currentPlayerTurn);
        if (seen > 0)
            table.Game.DiceTapped();
        // One GoOn ends the fall of the die, the second ends the walk from 4 to 5, where player
        // 2's 31 is caught.
        for (var i = 1; i < seen; i++)
            table.Game.GoOn(turn);

        table.Game.RemovePlayerFromTheGamePlay(player);
        // The old number of the turn comes too late and must change nothing, otherwise the next
        // player would lose part of the turn.
        table.Game.GoOn(turn);
        Assert.Equal((1, Step.Dice, turn + 1), (table.Game.currentPlayerTurn.playerId, table.Game.WaitsFor, table.Game.Turn));
        // After the removal index 1 is player 2. Its token goes to the base when the walk ends,
        // not when it begins, so just the last case finds it there.
        Assert.Equal(seen == 3 ? Base : 31, table.Game.playerOnBoard[1].myTokens[0].currentPositionIndex);

        // What the last turn has begun doesn't end the next player's roll either.
        table.Game.DiceTapped();
        table.Game.GoOn(turn);
        Assert.IsType<DiceRolled>(table.Events[^1]);

        // Two must stay.
        Assert.False(table.Game.CanRemovePlayer);
        table.Game.RemovePlayerFromTheGamePlay(table.Game.currentPlayerTurn);
        Assert.Equal(2, table.Game.playerOnBoard.Count);
    }

    [Fact]
    public void Seats_and_colours_go_round_the_board()
    {
        var choice = new OfflineBoardManager
        {
            currentGamePlayWithLocalOrComputer = OfflineGamePlayWithLocalOrComputer.WITH_COMPUTER_PLAYER,
            boardSpriteIndex = 1,
        };
        // Colours follow the seats from boardSpriteIndex: 1 is yellow, and the seat opposite has
        // (1 + 2) % 4 = 3, blue.
        Assert.Equal([(0, "yellow", "", false), (2, "blue", "", true)], Seats());

        choice.currentGamePlayWithLocalOrComputer = OfflineGamePlayWithLocalOrComputer.WITH_LOCAL_PLAYER;
        (choice.playerSize, choice.boardSpriteIndex, choice.playerNames) = (3, 2, ["Ann", "", "Bo", "Cy"]);
        // Names belong to seats, so an empty one isn't filled by the next, and the fourth goes
        // unused with three players.
        Assert.Equal([(0, "green", "Ann", false), (1, "blue", "", false), (2, "red", "Bo", false)], Seats());

        (int, string, string, bool)[] Seats() => [.. choice.InitializePlayerOnBoard(new()).playerOnBoard
            .Select(p => (p.playerId, GlobalStorage.playersColors[p.myTokensColor], p.playerName, p.IsComputer))];
    }

    [Theory]
    [InlineData(2, false, 6)]
    [InlineData(3, false, 13)]
    [InlineData(4, false, 20)]
    [InlineData(2, true, 3)]
    [InlineData(3, true, 5)]
    [InlineData(4, true, 7)]
    public void Every_game_of_computers_ends(int players, bool quick, int minutes)
    {
        const int games = 1700;
        var seconds = new double[games];
        // Each game has its own seed and writes to its own element, so the games can run side by
        // side and a failing one can be played again by its number.
        Parallel.For(0, games, seed =>
        {
            var table = new Table(players, quick, new Random(seed));
            table.Game.playerOnBoard.ForEach(player => player.playerMode = OfflinePlayerMode.COMPUTER_PLAYER);
            for (var rolls = 0; table.Game.WaitsFor != Step.Nothing; rolls++)
            {
                if (rolls > 20_000)
                    Assert.Fail($"The game {seed} doesn't end.");
                // No token is named, because the computers choose for themselves.
                table.Roll();
                seconds[seed] += table.Events.Sum(SecondsOf);
                // The events of the last roll are kept, as GameOver is read from them below.
                if (table.Game.WaitsFor != Step.Nothing)
                    table.Events.Clear();
            }

            var places = Assert.IsType<GameOver>(table.Events[^1]).Places;
            Assert.Equal(players, places.Distinct().Count());
            // The last player is left out: the game ends as soon as nobody else is still playing.
            Assert.All(places.SkipLast(1), player => Assert.Equal(4, player.TokensHome));
        });

        // About as long as it takes on the screen.
        Assert.InRange(seconds.Average() / 60, minutes * 0.6, minutes * 1.4);

        // Estimates what the screen would need for an event: a walk of three squares takes 0.2 + 3
        // * 0.3 = 1.1 seconds. Of several caught tokens the one with the longest way back counts.
        static double SecondsOf(LudoEvent what) => what switch
        {
            TurnBegan => 0.3,
            DiceRolled => 0.4,
            TokenMoved move => 0.2 + 0.3 * move.Way.Count,
            TokensKilled killed => 0.6 + 0.05 * killed.Tokens.Max(token => token.From),
            Paused => 0.5,
            _ => 0,
        };
    }
}
