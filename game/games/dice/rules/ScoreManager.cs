namespace Parlour.Dice;

/// <summary>What five dice are: what each box would get for them, and which faces belong together.</summary>
public sealed class ScoreManager
{
    public ScoreManager(IReadOnlyList<int> diceResult)
    {
        foreach (var face in diceResult)
            numberOfDiceWithThisSide[face]++;
        CheckMinorFigures();
        CheckMajorFigures();
    }

    /// <summary>The points of each box.</summary>
    public int[] scoreFigurePotential { get; } = new int[Figures.totalFigures];

    /// <summary>How many dice show each face.</summary>
    public int[] numberOfDiceWithThisSide { get; } = new int[DiceManager.numberOfSides];

    /// <summary>Exactly one face, or exactly two, shows on exactly two dice.</summary>
    public bool pair => numberOfDiceWithThisSide.Count(dice => dice == 2) == 1;
    public bool doublePair => numberOfDiceWithThisSide.Count(dice => dice == 2) == 2;
    public bool three => numberOfDiceWithThisSide.Contains(3);
    public bool four => numberOfDiceWithThisSide.Contains(4);
    public bool five => numberOfDiceWithThisSide.Contains(5);

    void CheckMinorFigures()
    {
        for (var face = 0; face < Figures.numberOfMinorFigures; face++)
            scoreFigurePotential[face] = numberOfDiceWithThisSide[face] * (face + 1);
    }

    /// <summary>There are no jokers: five of a kind is neither a full house nor a straight.</summary>
    void CheckMajorFigures()
    {
        var (sum, straight) = (scoreFigurePotential.Sum(), LongestRun());
        scoreFigurePotential[Figures.ThreeOfAKind] = three || four || five ? sum : 0;
        scoreFigurePotential[Figures.FourOfAKind] = four || five ? sum : 0;
        scoreFigurePotential[Figures.FullHouse] = three && pair ? 25 : 0;
        scoreFigurePotential[Figures.SmallStraight] = straight >= 4 ? 30 : 0;
        scoreFigurePotential[Figures.LargeStraight] = straight >= 5 ? 40 : 0;
        scoreFigurePotential[Figures.Yatzy] = five ? Figures.YatzyPoints : 0;
        scoreFigurePotential[Figures.Chance] = sum;
    }

    int LongestRun()
    {
        var (longest, run) = (0, 0);
        foreach (var count in numberOfDiceWithThisSide)
        {
            run = count > 0 ? run + 1 : 0;
            longest = Math.Max(longest, run);
        }

        return longest;
    }
}
