using static Parlour.Dice.Figures;

namespace Parlour.Dice;

/// <summary>Plays the odds: it weighs every box that the dice could still reach, and keeps the dice that serve the best one.</summary>
public partial class PlayerManager_WiseAI(DiceManager diceManager, AIProfile profile) : PlayerManager_BasicAI(diceManager)
{
    enum Move { RerollAll, Keep, Score }

    /// <summary>How many dice each open minor box needs on average for the bonus.</summary>
    float averageToGetMinorBonus;

    /// <summary>The box for five of a kind has got nothing.</summary>
    bool yatzyFailed;

    /// <summary>The box it aims for, the face it collects there, and the pips it keeps for a straight.</summary>
    int figureTargeted, sideTargeted;
    string straightCombination = "";

    /// <summary>A box that the decision itself has settled.</summary>
    int figureChosen;

    public PlayerManager_WiseAI(DiceManager diceManager) : this(diceManager, AIProfile.Wise) { }

    int[] Potential => Roll.scoreFigurePotential;
    int[] Counts => Roll.numberOfDiceWithThisSide;

    bool IsOpen(int figure) => !figureIsDone[figure];

    protected override void GetTheBestMove()
    {
        figureChosen = -1;
        if (rollsLeft == 0)
        {
            PickBestFigureToScore();
            return;
        }

        averageToGetMinorBonus = HasBonus ? 0 : CalculateAverageDicesToGetBonus(minorScore);
        switch (CalculateTheBestMove())
        {
            case Move.RerollAll: Dice.ResetDiceBoard(); break;
            case Move.Keep: LockDices(); break;
            default: PickBestFigureToScore(); break;
        }
    }

    /// <summary>Infinite when no minor box is left.</summary>
    /// <param name="score">What the minor boxes hold.</param>
    /// <param name="filled">An open box that counts as filled.</param>
    float CalculateAverageDicesToGetBonus(int score, int filled = -1)
    {
        var pips = Enumerable.Range(0, numberOfMinorFigures).Where(face => IsOpen(face) && face != filled).Sum(face => face + 1);
        return (scoreToGetBonus - score) / (float)pips;
    }

    Move CalculateTheBestMove()
    {
        (figureTargeted, sideTargeted) = (-1, -1);
        if (Roll.five)
            return Move.Score;
        if (Potential[LargeStraight] > 0 && IsOpen(LargeStraight))
            return Settle(LargeStraight);
        if (Potential[SmallStraight] > 0 && IsOpen(SmallStraight) && !IsOpen(LargeStraight))
            return Settle(SmallStraight);

        var best = 0f;
        for (var face = 0; face < DiceManager.numberOfSides; face++)
            if (Counts[face] > 0 && GetTheGoodnessOfAKind(face) is var kind && kind >= best)
                (figureTargeted, sideTargeted, best) = (BoxForKind(face) is >= 0 and var box ? box : figureTargeted, face, kind);

        if (IsOpen(SmallStraight))
            Weigh(SmallStraight, GetTheGoodnessOfStraight(!IsOpen(LargeStraight), false));
        else if (IsOpen(LargeStraight))
            Weigh(LargeStraight, GetTheGoodnessOfStraight(false, true));

        if (IsOpen(FullHouse) && Potential[FullHouse] > 0)
        {
            if (profile.protective)
                return Settle(FullHouse);
            // Whether it goes there or to a minor box is looked at when it scores.
            if (Potential[FullHouse] > best)
                return Move.Score;
        }
        else if (IsOpen(FullHouse))
            Weigh(FullHouse, GetTheGoodnessOfFullHouse());

        if (IsOpen(Chance))
            Weigh(Chance, GetTheGoodnessOfLuck());
        return Decide(best);

        void Weigh(int figure, float goodness)
        {
            if (goodness > best)
                (figureTargeted, best) = (figure, goodness);
        }
    }

    Move Settle(int figure)
    {
        figureChosen = figure;
        return Move.Score;
    }

    Move Decide(float best)
    {
        var isLastMinor = figuresLeft == 2 && minorFiguresLeft == 1 && !HasBonus && averageToGetMinorBonus <= 3;
        if (isLastMinor && best < 5 && figureTargeted >= numberOfMinorFigures)
        {
            var face = Array.IndexOf(figureIsDone, false);
            if (Potential[face] == 0)
                return Move.RerollAll;
            (figureTargeted, sideTargeted) = (face, face);
        }

        var threshold = figuresLeft < 3 ? 0 : Math.Min(rollsLeft * 0.6f * figuresLeft, profile.minGoodness);
        return best > threshold ? Move.Keep : Move.RerollAll;
    }

    /// <summary>Where dice of one face go; -1 when all those boxes are full.</summary>
    int BoxForKind(int face) => FirstOpen(face, ThreeOfAKind, FourOfAKind, Yatzy);

    void LockDices()
    {
        var kept = figureTargeted switch
        {
            SmallStraight or LargeStraight => LockDicesForStraight(),
            FullHouse => LockDicesForFullHouse(),
            Chance => DiceWhere(face => face >= 4),
            _ => LockDicesForKind(),
        };
        if (kept.Count == DiceManager.numberOfDice && figureTargeted is ThreeOfAKind or FourOfAKind or Chance)
        {
            figureChosen = figureTargeted;
            PickBestFigureToScore();
        }
        else if (kept.Count is > 0 and < DiceManager.numberOfDice)
            Keep(kept);
    }

    /// <summary>Where further dice of the face bring no more than their pips, high dice of other faces are as good.</summary>
    List<int> LockDicesForKind()
    {
        var kept = DiceWhere(face => face == sideTargeted);
        var yatzyIsLost = !IsOpen(Yatzy) && scoreFigureResult[Yatzy] == 0;
        var enough = figureTargeted switch
        {
            ThreeOfAKind when yatzyIsLost && !IsOpen(FourOfAKind) && !IsOpen(FullHouse) && (Roll.three || Roll.four) => 3,
            FourOfAKind when yatzyIsLost && !IsOpen(ThreeOfAKind) && Roll.four => 4,
            _ => 0,
        };
        if (enough == 0)
            return kept;
        kept = [.. kept.Take(enough)];
        return [.. kept, .. DiceWhere(face => face >= 4).Except(kept)];
    }

    List<int> LockDicesForFullHouse()
    {
        if (Roll.pair || Roll.doublePair)
            return DiceWhere(face => Counts[face] == 2);
        return [.. DiceWhere(face => Counts[face] >= 3).Take(3)];
    }

    List<int> LockDicesForStraight() =>
        [.. straightCombination.Select(pip => Array.IndexOf(Dice.diceResult, pip - '1'))];

    List<int> DiceWhere(Func<int, bool> isWanted) =>
        [.. Enumerable.Range(0, DiceManager.numberOfDice).Where(die => isWanted(Dice.diceResult[die]))];
}
