/*
 * Estimates in points what each goal is worth for the dice on the table, mostly as a chance from
 * StaticProbs times a score, then shifted by the profile, the bonus and the boxes still open.
 * CalculateTheBestMove weighs the results against each other, so they must stay on one scale.
 * GetTheBestMove has to set averageToGetMinorBonus first, and the straight estimate leaves
 * straightCombination behind for LockDicesForStraight.
 */
using static Parlour.Dice.AIProfile;
using static Parlour.Dice.Figures;

namespace Parlour.Dice;

/// <summary>What it is worth to aim for a box: the points it may bring, and what the attempt is good or bad for beside them.</summary>
public partial class PlayerManager_WiseAI
{
    float GetTheGoodnessOfAKind(int face)
    {
        // Index n holds the chance of ending with exactly n + 1 such dice. The array is new on
        // each call, so the boost stays local.
        var probs = StaticProbs.ProbForThisKind(Counts[face], rollsLeft);
        if (!yatzyFailed)
            probs[4] *= profile.yatzyBoost;
        return BoxForKind(face) switch
        {
            -1 => 0,
            ThreeOfAKind => GetTheGoodnessOfThreeOfKind(face, probs),
            FourOfAKind => GetTheGoodnessOfFourOfKind(face, probs),
            Yatzy => GetTheGoodnessOfYatzy(probs[4]),
            _ => GetTheGoodnessOfMinorFigure(face, probs),
        };
    }

    float GetTheGoodnessOfMinorFigure(int face, float[] probs)
    {
        var (pips, goodness) = (face + 1, yatzyFailed ? 0 : YatzyPoints * probs[4]);
        // Before minorBoost, the wish for the bonus grows with filled boxes but starts from the
        // pips: 6/21 for a six, 1/21 for a one.
        var longing = Math.Max((totalFigures - figuresLeft) / (float)totalFigures * 0.4f, pips / 21f) * profile.minorBoost;
        // Five dice already count as YatzyPoints above, so they join the loop only once that box
        // has failed.
        for (var dice = 1; dice <= (yatzyFailed ? 5 : 4); dice++)
        {
            goodness += probs[dice - 1] * pips * dice;
            // With an average of 2.4, one or two dice count against the bonus, three or more for
            // it.
            if (!HasBonus)
                goodness += longing * probs[dice - 1] * bonusReward * (dice < MathF.Ceiling(averageToGetMinorBonus) ? -0.4f : 1);
        }

        if (figuresLeft >= 9 && !yatzyFailed && Counts[face] >= 2)
            goodness += YatzyPoints * probs[4];
        if (face >= breakHigh && (!HasBonus || averageToGetMinorBonus > profile.maxAverage))
            goodness += (IsOpen(ThreeOfAKind) ? 6 * probs[2] : 0) + (IsOpen(FourOfAKind) ? 3 * probs[3] : 0);
        if (Counts[face] == 3 && IsOpen(FullHouse) && !Roll.pair)
            goodness += rollsLeft;
        if (!HasBonus && averageToGetMinorBonus <= 1 && figuresLeft >= 3 && !profile.protective)
            goodness -= 3;
        return goodness;
    }

    float GetTheGoodnessOfThreeOfKind(int face, float[] probs)
    {
        var pips = face + 1;
        // The two other dice are taken as 3 each: three fives make 15 + 6 = 21.
        var goodness = (3 * pips + 6) * probs[2] + (4 * pips + 3) * probs[3] + AllFive(pips) * probs[4];
        if (profile.protective)
            return goodness;
        var waste = (face > breakHigh ? 0 : breakHigh) + (IsOpen(FourOfAKind) ? 4 : 6);
        return goodness - Math.Max(0, (figuresLeft - 2) / (float)totalFigures * waste);
    }

    float GetTheGoodnessOfFourOfKind(int face, float[] probs)
    {
        var pips = face + 1;
        return (4 * pips + 3) * probs[3] + AllFive(pips) * probs[4] - (face < breakHigh ? breakHigh : 0)
            + (IsOpen(Chance) ? profile.chanceBonus / 3 : 0);
    }

    float AllFive(int pips) => yatzyFailed ? 5 * pips : YatzyPoints;

    float GetTheGoodnessOfYatzy(float prob) =>
        YatzyPoints * prob + (IsOpen(Chance) ? profile.chanceBonus : 0) + (HasBonus ? 2 : 0);

    float GetTheGoodnessOfStraight(bool largeDone, bool smallDone)
    {
        straightCombination = FindTheStraightCombination(smallDone);
        var (small, large) = straightCombination.Length > 0
            ? StaticProbs.StraightProbForThisString(straightCombination, rollsLeft) : (0.001f, 0);
        // The table keeps large and small chances apart, but a large straight also fills the small
        // box: 2345 with one roll gives 40 * 0.333 + 30 * 0.667 = 33.3, or 30 once the large box
        // is done.
        var goodness = (largeDone ? 30 : 40) * large;
        if (!smallDone)
            goodness += 30 * small;
        else if (IsOpen(Chance))
            goodness += profile.chanceBonus;
        return largeDone && figuresLeft >= 6 && !profile.protective ? goodness - 5 : goodness;
    }

    /// <summary>The pips on the table without the one that lies too far off.</summary>
    string FindTheStraightCombination(bool smallDone)
    {
        var faces = Enumerable.Range(0, DiceManager.numberOfSides).Where(face => Counts[face] > 0).ToList();
        // No straight holds both 1 and 6. Remove takes a face, not an index: 1356 becomes 356, and
        // 1236 becomes 123.
        if (faces.Contains(0) && faces.Contains(5))
            faces.Remove(faces.Contains(4) ? 0 : 5);
        return StaticProbs.CheckComb(string.Concat(faces.Select(face => face + 1)), rollsLeft, smallDone);
    }

    float GetTheGoodnessOfFullHouse()
    {
        // A finished full house never gets here, so three has no pair beside it. Four count as
        // three, since LockDicesForFullHouse keeps three of them.
        var start = Roll.pair ? FullHouseStart.Pair : Roll.three || Roll.four ? FullHouseStart.Three
            : Roll.doublePair ? FullHouseStart.TwoPairs : FullHouseStart.Nothing;
        var goodness = 25 * StaticProbs.ProbForFullHouse(start, rollsLeft);
        var pairs = Enumerable.Range(0, DiceManager.numberOfSides).Where(face => Counts[face] == 2).ToArray();

        if (Roll.pair && !IsOpen(pairs[0]))
            return goodness - 2;
        if (Roll.doublePair)
        {
            var isBonusSettled = averageToGetMinorBonus <= profile.minAverage || averageToGetMinorBonus > profile.maxAverage;
            // An open minor box softens a miss: open ones and fives with the bonus settled add 4 +
            // 2 = 6.
            goodness += pairs.Where(IsOpen).Sum(face => (face < 2 ? 2 : 0) + (isBonusSettled ? 2 : 0));
            if (!pairs.Any(IsOpen) && !IsOpen(Chance))
                goodness -= 4;
        }
        return IsOpen(Chance) ? goodness + profile.chanceBonus : goodness;
    }

    /// <summary>The box that takes all is something to aim for only at the end.</summary>
    float GetTheGoodnessOfLuck() =>
        figuresLeft > 3 ? 0 : (totalFigures - figuresLeft) * Potential[Chance] / totalFigures * 0.5f;
}
