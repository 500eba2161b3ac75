/*
 * Plays whole games of the two computer players with seeded dice and compares each with a
 * transcript. A transcript line carries its own input, the player's name and the seed, and Play
 * writes the same line anew from those two words. The player and the test share one DiceManager:
 * the player rolls and keeps through it, and the test reads the kept dice from it. Act has to be
 * called twice for each roll, and after each filled box both the player and the dice have to be
 * reset before the next turn begins.
 */
using Parlour.Dice;

namespace Parlour.Tests;

/// <summary>
/// Whole games of both computer players, chosen so that every rule of their choice decides in at least one of them: without it the
/// game would go on otherwise.
/// </summary>
public sealed class DiceComputerTests
{
    /// <summary>
    /// A player, the dice's seed, and thirteen turns: the dice that were kept after each roll ("-" for none), and the letter of the box.
    /// </summary>
    const string Games = """
        cool 23 5463.5463K 55.55J 66.666F 444.4444D 1111L 111.111A 5.555E 6.6226B 6I 4444.4444H 5.111G -.6M 3.33C
        cool 29 6.6666L 444.444D 66.666I 66.66M 555.555E 555.555G 213.111A 66.66F 666.666H 456.456J 33.333C -.-K -.2B
        cool 30 3456.3456J 333.333C 6.44M 2233.2233B 66.66E 66.66F 2211.2211A 1144.1144D 4135.4365L 55.55G H 6336.6336K 1122I
        cool 39 6.4365J 6.3625C 444.4444D K 66.66M 6.666F 55.555E 33.1331A 666.666H 44.444G 666.666L 4141.2I 22.22B
        cool 53 33.33C 1111L 6666F 4444.4444H K 4.2332B I 44.444D 5.55E 333.333G 21.241M 465.465A J
        cool 154 33.33A 55.5436J 55.55I 33.4253C 55.555E 6.444D 55.5342M 4253.4253B 6.666F 55.55G 66.666L 25.25K 6.66H
        cool 161 666.666F 412.44D 423.4231J 3546.3546M 66.33C 66.66B 66.66I 33.44A 66.66L 33.333H 55.555E 44.6444G 453.4563K
        cool 166 3456.3456K 44.55E 44.44D 11.4411I 66.666F J 33.33C 11.1111L 66.666G 66.66M 22.222B 44.333H 1.11A
        cool 183 55.55E 33.333C 66.66J 444.444I 66.66M 444.444D 111.111A 5555.5555H 66.66L 66.66F K 66.2B 5333.5333G
        cool 336 234.234J 6.66C 2534.2534K 6.66F 3131.3131A 5.55M 44.44B 5.333I 5.66L 333.3333H 5.555E 55.66G -.-D
        cool 351 55.55E 352.3452J 6.6M 6.66F 666.666H 333L 44.44D 22.222B 66.66K 6.666G 3.3A 111.-I -.3C
        cool 435 6354.6354J 5555L 5555.5555E 444.444D 6.4356F 33.333C 555.555H 2546K 6565I 66.11A 44.444G 2.2M 2.22B
        cool 440 66.66C 66.66M 3542.3524K J 55.555E 6.6A 44.66L 4.6B 66.666F 66.6666H 66.6666G 66.666I 44.44D
        cool 459 444.4444D 5432.5432J 55.555E 5412.5412K 66.666F 3.66G 1166.1166I 33.333H 4444.4444M 3.33C 2.22B 33.33A 33.66L
        cool 478 34.3214J 44.4444D K 666.666F 4646.4646M I 6666.6666L 66.666G 5.5A 5.55B 3.111H 5.555E -.33C
        cool 3715 44.4132J 222.222B 6.6666F 55.555E 44.444D 111.1111H 1441.1441I 444.4444G K 22.222M 3.33C 22.33A 33.333L
        cool 3855 55.55E 534.354J 444.444D 33.5353C 66.66F 222I 3465.3465M 44.444H 66.666G 432.4325A 5555.5555L 54.2354K 2.22B
        cool 4035 555L 6.66F 55.555E 55.543J 1155.1155A K 4.444D 555.555H 3.33C 444.4444G 6.6M 666B 5252.5252I
        cool 5381 6.66M 55.55E 325.532B 66.666F 241.564J 66.6116I 55.555G 33.33C 4635.44A 524.5243K 33.222H 4.4D 666.666L
        careful 9 333.3333C 4635.4635K 444I 44.44D J 6.6M 6L 555.555E 6.55F 6.44H 6.6B 6.6A 66.666G
        careful 51 333.333C 6.66A K 524.55E 214.214M 55.5555H J 333.333L 444.444D 444.444G 66.66F 22.3322I -.-B
        careful 74 I 44.444D 666.666F 66.666H 325.325B 444.444G 34.333C 4312.4312J 55.55E 45.435M K 11.111L -.-A
        careful 89 66.66F 55.55E 1133.33A 4.44D K 66.6644I 666.6666H 66.666G 222.222B J 5666.5666M 3.3C 66.666L
        careful 108 44.444D 66.666F 222.222B 55I 66.6666L 536.33C 231.231A 12.22G 356.3564J 4526.4526M 45.345K 5.555H 5.5E
        careful 267 K J 666.666F 5.5E 4.44D 22.22B 3.333C 444.444G 3344.3344M 555.5555H 1441I -.1L -.-A
        careful 276 555.5555E 43.1243J 1234.44M 55.55G 333.333C 2513.2513B 5312.5312L 66.66A 3451.44D 6.666F 3564K 22.6I 55.55H
        careful 295 66.66M 33.66A 142.3142J 6.66F 44.44L 444.444D 33.33C 222.222B 5.111I K 555.555E 6.66H 44.66G
        careful 296 555.555E 333.333C 6.66M 32.3421J 6.66L 6.66F 66.66B 222.2222H 55.55A 222.222G 435.4351K 55I 4.44D
        careful 414 6.33C 66.666F 66.666G 532.5324K 25.253J 5.44B 5656I 44.44D 666.6666H -.-M -.-E 55.555A 44.444L
        careful 480 3421.3421J 222.2222B 55.55E 44.44D 6.66F 3.3C 1616.1616I 32.3246M 44.333H 5312.5362A 66.66L 1151.1115G 54.245K
        careful 1062 K J 55.55M 33.33I 55.55L 5.55E 6.66B 444.444D 6.66F 555.555H 555.555G 3.-A -.-C
        careful 1397 55.55E 6.132J 1111.1111A 6.3223B 66.66F 66.666H 3443.3443C 55.5225M 2543.2543L 444.444G 2536.2536K 44.444D 44.44I
        careful 1984 66.666F 6345.6345J 44.44D 4411.4411A 333.333C 666.6666L 444.444H 6226I K 666.666G 5.55E M 2.-B
        careful 2368 66.6666L 324.342J 55.555I 44.333C 66.66F 44.44D 55.5555H 32.66G 423.423M -.352E 5436.5436K -.-A -.-B
        careful 5936 66.66M 55.55E 333.333C 123.123L 43.423K 1155I J 44.444D 6.222B 444.444G 66.66A 55.555H 6.66F
        careful 17280 66.66F 55.555E 2525I 444.444D 654.654M 231.235L 654.66A 564.666H 234.234C 2.2K 35.55B 66.34J 6.66G
        """;

    /// <summary>
    /// Each expected line is also the source of its input, so a changed seed or name changes the
    /// game that is played. The turns behind them are compared as text, and a single other die or
    /// box makes the line differ.
    /// </summary>
    [Fact]
    public void The_computer_plays_as_it_always_has()
    {
        var games = Games.Split('\n');
        // Words 0 and 1 are the name and the seed. The thirteen turns that follow aren't passed to
        // Play, which has to arrive at them by itself.
        Assert.Equal(games, games.Select(game => game.Split(' ')).Select(words => Play(words[0], int.Parse(words[1]))));
    }

    /// <summary>
    /// Returns a line in the form of Games. A turn such as "-.6M" means that nothing was kept after
    /// the first roll, one six after the second, and that box M was filled after the third. A lone
    /// "K" is a box that was filled after the first roll.
    /// </summary>
    static string Play(string name, int seed)
    {
        // The seed is the one source of chance here. A player that drew one number more or less
        // from it would change every roll that follows in its line.
        var dice = new DiceManager(new Random(seed));
        // "careful" stands for the protective player; any other name gives the wise one.
        PlayerManager_BasicAI player = name == "careful" ? new PlayerManager_ProtectiveAI(dice) : new PlayerManager_WiseAI(dice);
        var game = $"{name} {seed}";
        while (player.figuresLeft > 0)
        {
            // The count of open boxes is taken before the turn, because a smaller count is the
            // sign that the turn has ended.
            var (left, kept) = (player.figuresLeft, new List<string>());
            while (true)
            {
                // One call rolls, the next decides: it keeps dice or fills a box. Looking at the
                // dice between the two would show the choice of the roll before.
                player.Act();
                player.Act();
                // The roll after which a box is filled leaves no entry, so a turn has at most two
                // groups of kept dice.
                if (player.figuresLeft < left)
                    break;
                // Faces count from 0, hence the 1 that is added. The pips stand in the order of
                // the dice and not by size, as in "4135".
                var pips = string.Concat(dice.diceResult.Where((_, die) => dice.IsKept(die)).Select(face => face + 1));
                // Without the "-" a roll from which nothing is kept couldn't be told from one that
                // never took place.
                kept.Add(pips.Length > 0 ? pips : "-");
            }

            // The index of the filled box picks its letter: box 0 is A, box 12 is M.
            game += $" {string.Join('.', kept)}{StaticGameRecorder.alphabet[player.LastPlay!.Figure]}";
            // The box has been read from LastPlay by now. Both resets belong between two turns, so
            // that the next one starts with its full number of rolls and with no die kept.
            player.ResetData();
            dice.ResetDiceBoard();
        }

        return game;
    }
}
