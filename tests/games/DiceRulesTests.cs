/*
 * Checks the rules of the dice game without its board: what boxes are worth, the bonuses, kept
 * dice, the odds by which the computer chooses, and the written record of a game. Dice are given
 * as strings of pips, which Faces turns into the faces from 0 to 5 that the game uses. Most tests
 * put such dice into a player by MakeTheDiceRolling and let it fill a box, and a turn has to be
 * closed by ResetData before the next. Where chance is needed, a seeded Random makes the outcome
 * repeatable.
 */
using Parlour.Dice;

namespace Parlour.Tests;

public sealed class DiceRulesTests
{
    /// <summary>
    /// Faces count from 0, so "61616" becomes 5 0 5 0 5. Only the digits 1 to 6 give faces that
    /// exist.
    /// </summary>
    static int[] Faces(string pips) => [.. pips.Select(pip => pip - '1')];

    /// <summary>Rolls the dice as told and fills a box with them.</summary>
    static void Play(KesPlayerManager player, string pips, int figure)
    {
        player.MakeTheDiceRolling(Faces(pips));
        // The points come from the dice that were set in the line before, and figure is the index
        // of the box, 0 for the ones up to 12 for chance.
        player.ValidateScoreForThisFigure(figure);
        player.ResetData();
    }

    /// <summary>
    /// The three nested constructors are a player, its dice and a Random. The seed doesn't matter
    /// here, as Play names the faces of each roll.
    /// </summary>
    static KesPlayerManager Human() => new(new(new(1)));

    /// <summary>
    /// The points stand in the order of the boxes: ones to sixes, three and four of a kind, full
    /// house, small and large straight, five of a kind, chance. "51342" earns 30 and 40, since a
    /// large straight holds a small one. "11111" is worth nothing as a full house.
    /// </summary>
    [Theory]
    [InlineData("11111", "5 0 0 0 0 0 5 5 0 0 0 50 5")]
    [InlineData("51342", "1 2 3 4 5 0 0 0 0 30 40 0 15")]
    [InlineData("23456", "0 2 3 4 5 6 0 0 0 30 40 0 20")]
    [InlineData("12344", "1 2 3 8 0 0 0 0 0 30 0 0 14")]
    [InlineData("13456", "1 0 3 4 5 6 0 0 0 30 0 0 19")]
    [InlineData("12356", "1 2 3 0 5 6 0 0 0 0 0 0 17")]
    [InlineData("35353", "0 0 9 0 10 0 19 0 25 0 0 0 19")]
    [InlineData("44464", "0 0 0 16 0 6 22 22 0 0 0 0 22")]
    [InlineData("22665", "0 4 0 0 5 12 0 0 0 0 0 0 21")]
    public void Each_box_gets_what_the_dice_are_worth(string pips, string points) =>
        Assert.Equal(points, string.Join(' ', new ScoreManager(Faces(pips)).scoreFigurePotential));

    /// <summary>
    /// The four boxes before the threes bring 30, 15, 0 and 8, which makes 53. The threes add 9, 12
    /// or 15, so the sums are 62, one below the limit, and 65 and 68 above it.
    /// </summary>
    [Theory]
    [InlineData("13336", 62, 0)]
    [InlineData("33336", 65, 35)]
    [InlineData("33333", 68, 35)]
    public void Sixty_three_points_earn_the_bonus(string threes, int minor, int bonus)
    {
        var player = Human();
        Play(player, "66666", 5);
        Play(player, "55521", 4);
        Play(player, "22222", 0);
        Play(player, "22221", 1);
        Play(player, threes, 2);
        Assert.Equal((minor, bonus), (player.minorScore, player.minorBonusScore));
        // EarnsBonus speaks of the last play alone: it is true for the box that lifts the sum to
        // the limit.
        Assert.Equal(bonus > 0, player.LastPlay!.EarnsBonus);

        // It comes once.
        Play(player, "44441", 3);
        // The fours add 16. From 62 that leads to 78, and the bonus comes now; in the other rows
        // it has come before, and this play must not report it again.
        Assert.Equal((35, bonus == 0), (player.minorBonusScore, player.LastPlay.EarnsBonus));
    }

    /// <summary>
    /// The first five of a kind fills its own box with 50. The next one gives 20 in the fours and
    /// 50 on top, the third nothing as a full house, but again 50 on top.
    /// </summary>
    [Fact]
    public void Further_yatzies_bring_fifty_wherever_they_are_scored()
    {
        var player = Human();
        Play(player, "66666", Figures.Yatzy);
        Play(player, "44444", 3);
        Play(player, "44444", Figures.FullHouse);
        Assert.Equal((50 + 70 + 50, 3), (player.score, player.numberOfYatzy));
        // The extra fifty is booked in the section of the box that was filled: the fours are
        // minor, the full house is major.
        Assert.Equal((20, 50, 50), (player.minorScore, player.yatzyMinorBonus, player.yatzyMajorBonus));
        // The second value, the points of the box itself, is 0: the fifty on top is told by the
        // flag and isn't part of the points.
        Assert.Equal(new Play(Figures.FullHouse, 0, true, false), player.LastPlay);

        // Whoever has written a zero into the box for five of a kind gets no fifty later. Such
        // dice then bring their plain 20 and aren't counted either.
        var unlucky = Human();
        Play(unlucky, "12345", Figures.Yatzy);
        Play(unlucky, "44444", 3);
        Assert.Equal((20, 0), (unlucky.score, unlucky.numberOfYatzy));
    }

    /// <summary>
    /// Dice 1 and 3 show a single pip, which is face 0, and are locked. Fifty rolls must leave them
    /// at 0.
    /// </summary>
    [Fact]
    public void Kept_dice_stay_as_they_are()
    {
        var dice = new DiceManager(new Random(5));
        dice.RollTheDices(Faces("61616"));
        dice.LockOrUnlockThisDie(1);
        dice.LockOrUnlockThisDie(3);
        var others = new HashSet<int>();
        for (var i = 0; i < 50; i++)
        {
            dice.RollTheDices();
            Assert.Equal((0, 0), (dice.diceResult[1], dice.diceResult[3]));
            others.Add(dice.diceResult[0]);
        }

        // All six faces have turned up on die 0. Without this check, dice that never roll at all
        // would pass as well.
        Assert.Equal(6, others.Count);
    }

    /// <summary>
    /// The choice depends on the rolls to come and on whether the small straight is still open.
    /// With it done and two rolls left, "123" is cut to "23", which fits 12345 and 23456 alike,
    /// while the 1 fits only the first. With one roll left all three stay.
    /// </summary>
    [Theory]
    [InlineData("135", 2, false, "35")]
    [InlineData("1235", 1, false, "123")]
    [InlineData("1235", 2, true, "1235")]
    [InlineData("123", 2, true, "23")]
    [InlineData("123", 1, true, "123")]
    [InlineData("16", 2, false, "")]
    [InlineData("2345", 2, false, "2345")]
    public void Only_pips_that_help_a_straight_are_kept(string pips, int rolls, bool smallDone, string kept) =>
        Assert.Equal(kept, StaticProbs.CheckComb(pips, rolls, smallDone));

    /// <summary>
    /// The entry at index k is the chance to end with exactly k + 1 alike. One die and one roll
    /// give (5/6)^4 = 0.482253 for no second one, and (1/6)^4 = 0.000772 for all five. Without a
    /// roll each entry is 0, even that for the dice already there.
    /// </summary>
    [Theory]
    [InlineData(2, 2, "0 0.334898 0.442065 0.194509 0.028528")]
    [InlineData(4, 1, "0 0 0 0.833333 0.166667")]
    [InlineData(1, 1, "0.482253 0.385803 0.115741 0.015432 0.000772")]
    [InlineData(1, 0, "0 0 0 0 0")]
    public void The_odds_are_those_of_dice(int dice, int rolls, string odds) =>
        Assert.Equal(odds, string.Join(' ',
            StaticProbs.ProbForThisKind(dice, rolls).Select(odd => FormattableString.Invariant($"{odd:0.######}"))));

    /// <summary>
    /// Two of six faces complete two pairs, and two complete 2345 to a large straight: 1 - (4/6)^2
    /// = 0.5555556 with two rolls. The small straight gets the rest, as it counts only where the
    /// large one fails. Three rolls can't be left once dice lie, and give 0.
    /// </summary>
    [Theory]
    [InlineData(2, 0.5555556f, 0.44444445f, 0.5555556f)]
    [InlineData(1, 0.33333334f, 0.6666667f, 0.33333334f)]
    [InlineData(3, 0, 0, 0)]
    public void Two_pairs_and_a_row_of_four_have_good_odds(int rolls, float fullHouse, float small, float large) =>
        Assert.Equal((fullHouse, (small, large)),
            (StaticProbs.ProbForFullHouse(FullHouseStart.TwoPairs, rolls), StaticProbs.StraightProbForThisString("2345", rolls)));

    /// <summary>Boxes that are full, the first roll, and what the computer does with it: the box it fills or the dice it keeps.</summary>
    [Theory]
    [InlineData(false, "", "66666", "box 11")]
    [InlineData(false, "11:66666", "66666", "box 5")]
    [InlineData(false, "", "65432", "box 10")]
    [InlineData(false, "10:65432", "65432", "box 9")]
    [InlineData(true, "", "22255", "box 8")]
    [InlineData(false, "", "66612", "keeps 666")]
    [InlineData(true, "", "13345", "keeps 345")]
    [InlineData(false,
        "0:11111 1:22222 2:33333 3:44444 4:55555 5:66666 6:66666 7:66666 8:66655 9:12345 10:12345 11:12345", "65123", "keeps 65")]
    public void A_computer_plays_the_odds(bool protects, string full, string pips, string expected)
    {
        // In two rows the best box is full already. With the box for five of a kind taken, 66666
        // goes into the sixes, and with the large straight taken, 65432 goes into the small one.
        var dice = new DiceManager(new Random(1));
        var player = protects ? new PlayerManager_ProtectiveAI(dice) : new PlayerManager_WiseAI(dice);
        // An entry such as "10:65432" names the box and the dice that fill it. These turns come
        // first, so that the computer finds the sheet as the row describes it.
        foreach (var box in full.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Play(player, box.Split(':')[1], int.Parse(box.Split(':')[0]));

        // The first Act takes the computer's own roll. The wanted faces then replace it, and the
        // second Act decides on those.
        player.Act();
        player.MakeTheDiceRolling(Faces(pips));
        player.Act();
        var kept = string.Concat(Enumerable.Range(0, 5).Where(dice.IsKept).Select(die => dice.diceResult[die] + 1));
        // Kept dice mean that the turn goes on, so LastPlay would still tell of an earlier box. It
        // is read only if no die is kept.
        Assert.Equal(expected, kept.Length > 0 ? "keeps " + kept : $"box {player.LastPlay?.Figure}");
    }

    /// <summary>The computer must be a rival: a player who knows the game reaches about 200 points.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void A_computer_plays_whole_games_well(bool protects, bool isWatched)
    {
        // One seeded Random serves all 300 games, so the average is the same in every run.
        var random = new Random(7);
        var total = 0;
        for (var game = 0; game < 300; game++)
        {
            var dice = new DiceManager(random);
            PlayerManager_BasicAI player = protects ? new PlayerManager_ProtectiveAI(dice) : new PlayerManager_WiseAI(dice);
            player.IsWatched = isWatched;
            for (var turn = 1; turn <= Figures.totalFigures; turn++)
            {
                // The turn ends when one more box is full. Counting boxes instead of calls makes
                // the loop fit a watched player too, whatever number of steps its turn takes.
                while (player.figuresLeft > Figures.totalFigures - turn)
                    player.Act();
                // A box was filled after one, two or three rolls, not before the first and not
                // after a fourth.
                Assert.InRange(player.rollsLeft, 0, 2);
                player.ResetData();
                dice.ResetDiceBoard();
            }

            total += player.score;
        }

        Assert.InRange(total / 300, 195, 260);
    }

    /// <summary>
    /// A watched computer's game is written down step by step and read back by another player, who
    /// must reach the same sheet whether it is watched or not.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_that_was_written_down_can_be_played_again(bool isWatched)
    {
        var recorder = new StaticGameRecorder();
        var dice = new DiceManager(new Random(3));
        var player = new PlayerManager_WiseAI(dice) { IsWatched = true };
        while (player.figuresLeft > 0)
        {
            // Act doesn't say what it has done. The state before it is kept, and the difference
            // afterwards shows a roll, a changed die or a filled box.
            var (rolls, left) = (player.rollsLeft, player.figuresLeft);
            var kept = Enumerable.Range(0, 5).Select(dice.IsKept).ToArray();
            player.Act();
            if (player.rollsLeft < rolls)
                recorder.RecordRoll(2.5f, dice.diceResult);
            // Dice that are let go are written down like those that are kept; the record holds the
            // change, not the state.
            for (var die = 0; die < 5; die++)
                if (dice.IsKept(die) != kept[die])
                    recorder.RecordDiceLockedOrUnlocked(1, die);
            if (player.figuresLeft == left)
                continue;
            recorder.RecordPlay(3.5f, player.LastPlay!.Figure);
            player.ResetData();
            dice.ResetDiceBoard();
        }

        Assert.False(recorder.HasFailed);
        Assert.StartsWith("02Z", recorder.timeline);
        // The second player has dice with another seed, so equal sheets can come only from the
        // record.
        var again = new PlayerManager_RecordHuman(new(new Random(9)), recorder.timeline) { IsWatched = isWatched };
        while (again.figuresLeft > 0)
        {
            var left = again.figuresLeft;
            again.Act();
            if (again.figuresLeft < left)
                again.ResetData();
        }

        Assert.Equal(player.scoreFigureResult, again.scoreFigureResult);
        Assert.Equal(player.score, again.score);
    }

    /// <summary>
    /// Times are written with two digits and kept in bounds: 27 becomes 10 and -1 becomes 00. After
    /// "Z" stand the five faces, then a time with each touched die, and at last a time with the
    /// letter of the box.
    /// </summary>
    [Fact]
    public void A_record_that_cant_be_right_is_of_no_use()
    {
        var recorder = new StaticGameRecorder();
        recorder.RecordRoll(27, Faces("14642"));
        recorder.RecordDiceLockedOrUnlocked(7.2f, 1);
        recorder.RecordDiceLockedOrUnlocked(7.2f, 3);
        recorder.RecordPlay(-1, Figures.Chance);
        Assert.Equal(("10Z0353107105300M", false), (recorder.timeline, recorder.HasFailed));
        // A second box without a roll in between can't be part of a game, and the recorder marks
        // itself as failed.
        recorder.RecordPlay(1, 0);
        Assert.True(recorder.HasFailed);

        var turns = StaticGameRecorder.alphabet.Select(box => $"03Z0353102101{box}").ToArray();
        Assert.True(PlayerManager_RecordHuman.IsWholeGame(string.Concat(turns)));
        // These are the digits 0 and 3 of another script. Unicode counts them as digits, yet a
        // record may use only those from 0 to 9.
        Assert.False(PlayerManager_RecordHuman.IsWholeGame(string.Concat(turns).Replace("03Z", "\u0660\u0663Z")));
        // The wrong records are twelve turns, a box that is filled twice, something left over
        // behind the last turn, a face 6 where 5 is the highest, and nothing at all.
        foreach (var wrong in new[] { turns[..12], [.. turns[..12], turns[0]], [.. turns, "0"], ["03Z03561", .. turns], [] })
            Assert.Throws<FormatException>(() => new PlayerManager_RecordHuman(new(new(1)), string.Concat(wrong)));
    }
}
