namespace Parlour.Dice;

/// <summary>How a computer player weighs what it could aim for.</summary>
/// <param name="minAverage">Below this many dice for each open minor box, the bonus is as good as earned.</param>
/// <param name="maxAverage">Above this many, it is as good as lost.</param>
/// <param name="minScoreToTarget">More than this is worth a big box early.</param>
/// <param name="breakFigure">With no more open boxes than this, it gives up boxes.</param>
/// <param name="yatzyBoost">How much more likely than it is five of a kind seems to it.</param>
/// <param name="chanceBonus">What it is worth that a failure can still go to the box that takes all.</param>
/// <param name="minGoodness">What an aim must be worth early in the game.</param>
/// <param name="minorBoost">How much it longs for the bonus.</param>
/// <param name="protective">It takes a full house when it has one.</param>
/// <param name="pickScenario">In which order it tries what to do with dice that fit nowhere.</param>
public sealed record AIProfile(float minAverage, float maxAverage, int minScoreToTarget, int breakFigure, float yatzyBoost,
    float chanceBonus, float minGoodness, float minorBoost, bool protective, params int[] pickScenario)
{
    /// <summary>The first face that counts as a high one.</summary>
    public const int breakHigh = 2;

    public static readonly AIProfile Wise = new(2.2f, 3.8f, 20, 7, 1.5f, 4, 8, 0.8f, false,
        0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14);

    public static readonly AIProfile Protective = new(2, 3.5f, 14, 10, 0.5f, 2, 6, 1.4f, true,
        0, 1, 2, 3, 4, 6, 7, 5, 7, 9, 10, 11, 13, 12, 14);
}
