using static Parlour.Dice.Figures;

namespace Parlour.Dice;

/// <summary>Which box gets the dice: the big ones first, then what costs least, always with an eye on the bonus.</summary>
public partial class PlayerManager_WiseAI
{
    void PickBestFigureToScore()
    {
        var figure = figureChosen >= 0 ? figureChosen : FindTheBestFigure();
        ValidateScoreForThisFigure(figure);
        yatzyFailed |= figure == Yatzy && scoreFigureResult[Yatzy] == 0;
    }

    int FindTheBestFigure()
    {
        if (CheckTheBadAssFigures() is >= 0 and var big)
            return big;
        if (CheckTheFourOfKind())
            return FourOfAKind;

        var minor = CheckTheMinorFigures(3, [5, 4, 3, 2, 1, 0]);
        if (minor >= 0 && (IsImpactOKForBonus(minor, 3) || minorFiguresLeft > 1
            || figuresLeft <= 2 && !IsOpen(FourOfAKind) && !IsOpen(Yatzy)))
            return minor;

        if (IsOpen(FourOfAKind) && Potential[FourOfAKind] > 0)
            return FourOfAKind;
        if (IsOpen(ThreeOfAKind) && Potential[ThreeOfAKind] > 0)
            return ThreeOfAKind;
        return profile.pickScenario.Select(FindTheBestFigureAccordingToProfil).First(figure => figure >= 0);
    }

    int CheckTheBadAssFigures()
    {
        if (Roll.five)
            return FindTheBoxForFive();
        if (IsOpen(LargeStraight) && Potential[LargeStraight] > 0)
            return LargeStraight;
        if (IsOpen(SmallStraight) && Potential[SmallStraight] > 0)
            return SmallStraight;
        return IsOpen(FullHouse) && Potential[FullHouse] > 0 && CheckFullHouseVersusMinorFigure() ? FullHouse : -1;
    }

    int FindTheBoxForFive()
    {
        int[] boxes = [Yatzy, Array.IndexOf(Counts, 5), FourOfAKind, ThreeOfAKind];
        if (averageToGetMinorBonus <= profile.minAverage)
            boxes = [.. boxes, 0, 1];
        return FirstOpen([.. boxes, Chance, .. Enumerable.Range(0, totalFigures).Reverse()]);
    }

    /// <summary>A good four of a kind goes there before the minor box of its face, unless the bonus hangs on that.</summary>
    bool CheckTheFourOfKind()
    {
        var points = Potential[FourOfAKind];
        var isBonusSettled = HasBonus || averageToGetMinorBonus >= profile.maxAverage || averageToGetMinorBonus <= profile.minAverage;
        if (!IsOpen(FourOfAKind) || !isBonusSettled || points == 0)
            return false;
        return points > profile.minScoreToTarget || HasBonus || figuresLeft < profile.breakFigure || !IsOpen(Array.IndexOf(Counts, 4));
    }

    /// <summary>A full house is passed over only for three dice that earn the bonus in the last minor box.</summary>
    bool CheckFullHouseVersusMinorFigure()
    {
        var face = Array.IndexOf(Counts, 3);
        return minorFiguresLeft != 1 || !IsOpen(face) || minorScore + 3 * (face + 1) < scoreToGetBonus;
    }

    /// <summary>The first of some minor boxes that is open and whose face shows on so many dice.</summary>
    int CheckTheMinorFigures(int dice, IEnumerable<int> faces) =>
        faces.Where(face => IsOpen(face) && Counts[face] >= dice).FirstOrDefault(-1);

    /// <summary>Whether so many dice of a face may go to its minor box without spoiling the bonus.</summary>
    /// <param name="looksAhead">It also minds what the last minor box would then need.</param>
    bool IsImpactOKForBonus(int face, int dice, bool looksAhead = false)
    {
        if (HasBonus)
            return true;
        var score = minorScore + dice * (face + 1);
        if (minorFiguresLeft == 1 && score < scoreToGetBonus && minorScore + 4 * (face + 1) >= scoreToGetBonus)
            return false;
        if (!looksAhead || minorFiguresLeft != 2)
            return true;
        return MathF.Ceiling(CalculateAverageDicesToGetBonus(score, face)) <= MathF.Ceiling(averageToGetMinorBonus)
            || averageToGetMinorBonus is < 2 or > 3;
    }

    /// <summary>Tries one thing to do with dice that fit nowhere; -1 when it isn't the time for it.</summary>
    int FindTheBestFigureAccordingToProfil(Fallback action)
    {
        var average = averageToGetMinorBonus;
        var (isSafe, isLost, isLate) = (average <= profile.minAverage, average >= profile.maxAverage, figuresLeft <= profile.breakFigure);
        return action switch
        {
            Fallback.PairWhileBonusIsNear when average < profile.minAverage || isLate && IsOpen(Chance) => Minor(2, 6),
            Fallback.GoodChance when isLate && IsOpen(Chance) && Potential[Chance] > profile.minScoreToTarget => Chance,
            Fallback.LowPair => Minor(2, 3),
            Fallback.Chance when IsOpen(Chance) => Chance,
            Fallback.PairWithoutBonus when HasBonus || average > profile.maxAverage => Minor(2, 6),
            Fallback.FaceWithForesight => Minor(1, average <= 1 ? 6 : 2, looksAhead: true),
            Fallback.PairForBonus when !HasBonus && (average <= 3 || isLost && minorFiguresLeft > 2 * majorFiguresLeft) => Minor(2, 5),
            Fallback.HardBoxForBonus when !HasBonus && !isLost && minorFiguresLeft < majorFiguresLeft && isLate =>
                GiveUpMajorFigure(all: false),
            Fallback.EmptyLowBoxWhenSettled when HasBonus || isSafe || isLost => Minor(0, 2),
            Fallback.LowFace => Minor(1, 2),
            Fallback.Pair => Minor(2, 6),
            Fallback.EmptyLowBox => Minor(0, 2),
            Fallback.AnyFace => Minor(1, 6),
            Fallback.MajorBox => GiveUpMajorFigure(all: true),
            Fallback.MinorBox => CheckTheMinorFigures(0, Enumerable.Range(0, 6)),
            _ => -1,
        };

        int Minor(int dice, int faces, bool looksAhead = false)
        {
            var face = CheckTheMinorFigures(dice, Enumerable.Range(0, faces));
            return face >= 0 && IsImpactOKForBonus(face, dice, looksAhead) ? face : -1;
        }
    }

    /// <param name="all">Also the boxes that are easy to fill.</param>
    int GiveUpMajorFigure(bool all)
    {
        if (IsOpen(Yatzy))
            return Yatzy;
        if (IsOpen(LargeStraight))
            return IsOpen(SmallStraight) ? FirstOpen(FullHouse, FourOfAKind, LargeStraight) : LargeStraight;
        return all ? FirstOpen(FullHouse, FourOfAKind, SmallStraight, ThreeOfAKind) : FirstOpen(FullHouse, FourOfAKind);
    }

    int FirstOpen(params IEnumerable<int> figures) => figures.Where(IsOpen).FirstOrDefault(-1);
}
