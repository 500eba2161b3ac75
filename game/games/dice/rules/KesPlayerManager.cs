namespace Parlour.Dice;

/// <summary>One player's score sheet, and how far the player's turn is.</summary>
public class KesPlayerManager(DiceManager diceManager)
{
    public const int RollsInATurn = 3;

    protected DiceManager Dice { get; } = diceManager;

    /// <summary>Somebody at this screen.</summary>
    public virtual bool isDevicePlayer => true;

    public bool[] figureIsDone { get; } = new bool[Figures.totalFigures];
    public int[] scoreFigureResult { get; } = new int[Figures.totalFigures];

    /// <summary>What the dice on the table are worth.</summary>
    public ScoreManager Roll { get; private set; } = new([]);

    public int rollsLeft { get; protected set; } = RollsInATurn;

    /// <summary>Everything: boxes, bonus, and further yatzies.</summary>
    public int score => minorScore + minorBonusScore + yatzyMinorBonus + majorScore + yatzyMajorBonus;

    /// <summary>The boxes of a section alone.</summary>
    public int minorScore { get; private set; }
    public int majorScore { get; private set; }

    public int minorBonusScore { get; private set; }

    /// <summary>What further yatzies have brought, by the section in which they were scored.</summary>
    public int yatzyMinorBonus { get; private set; }
    public int yatzyMajorBonus { get; private set; }

    public int numberOfYatzy { get; private set; }

    public int minorFiguresLeft => figureIsDone.Take(Figures.numberOfMinorFigures).Count(done => !done);
    public int majorFiguresLeft => figureIsDone.Skip(Figures.numberOfMinorFigures).Count(done => !done);
    public int figuresLeft => minorFiguresLeft + majorFiguresLeft;

    public bool thereIsYatzy => Roll.five;

    /// <summary>Five of a kind bring fifty more once the box for them holds fifty, wherever they are scored.</summary>
    public bool newYatzyBonus => Roll.five && scoreFigureResult[Figures.Yatzy] == Figures.YatzyPoints;

    /// <summary>The last box that was filled.</summary>
    public Play? LastPlay { get; private set; }

    protected bool HasBonus => minorBonusScore > 0;

    public void MakeTheDiceRolling(IReadOnlyList<int>? faces = null)
    {
        Dice.RollTheDices(faces);
        Roll = new(Dice.diceResult);
        rollsLeft--;
    }

    /// <summary>Writes what the dice are worth into a box. That ends the turn.</summary>
    public void ValidateScoreForThisFigure(int figure) => Write(figure, Roll.scoreFigurePotential[figure], newYatzyBonus);

    /// <param name="isExtra">Further five of a kind have been rolled.</param>
    public void Write(int figure, int points, bool isExtra = false)
    {
        var hadBonus = HasBonus;
        scoreFigureResult[figure] = points;
        figureIsDone[figure] = true;

        var extra = isExtra ? Figures.YatzyPoints : 0;
        if (figure < Figures.numberOfMinorFigures)
        {
            minorScore += points;
            yatzyMinorBonus += extra;
            CheckBonus();
        }
        else
        {
            majorScore += points;
            yatzyMajorBonus += extra;
        }

        if (isExtra || figure == Figures.Yatzy && points > 0)
            numberOfYatzy++;
        LastPlay = new(figure, points, isExtra, HasBonus && !hadBonus);
    }

    /// <summary>Gets ready for the player's next turn.</summary>
    public virtual void ResetData()
    {
        rollsLeft = RollsInATurn;
        Roll = new([]);
    }

    /// <summary>Further yatzies don't count towards the bonus.</summary>
    void CheckBonus()
    {
        if (minorScore >= Figures.scoreToGetBonus)
            minorBonusScore = Figures.bonusReward;
    }
}

/// <summary>A box has been filled.</summary>
/// <param name="IsExtraYatzy">It brought fifty points more.</param>
/// <param name="EarnsBonus">It was the one that earned the bonus of the minor section.</param>
public sealed record Play(int Figure, int Points, bool IsExtraYatzy, bool EarnsBonus);
