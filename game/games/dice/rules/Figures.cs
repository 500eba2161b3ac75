namespace Parlour.Dice;

/// <summary>The boxes of the score sheet: 0 to 5 count one face each, from ones to sixes; these are the others.</summary>
public static class Figures
{
    public const int ThreeOfAKind = 6, FourOfAKind = 7, FullHouse = 8, SmallStraight = 9, LargeStraight = 10, Yatzy = 11, Chance = 12;

    public const int numberOfMinorFigures = 6, numberOfMajorFigures = 7, totalFigures = numberOfMinorFigures + numberOfMajorFigures;

    /// <summary>Points in the minor section that earn the bonus, and the bonus.</summary>
    public const int scoreToGetBonus = 63, bonusReward = 35;

    public const int YatzyPoints = 50;
}
