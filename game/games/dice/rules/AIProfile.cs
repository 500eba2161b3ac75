using static Parlour.Dice.Fallback;

namespace Parlour.Dice;

/// <summary>What can be done with dice that fit nowhere. A face or a pair goes to its minor box.</summary>
public enum Fallback
{
    /// <summary>A pair, while the bonus is near enough to bear it.</summary>
    PairWhileBonusIsNear,
    GoodChance,
    LowPair,
    Chance,
    /// <summary>A pair, once nothing can spoil the bonus any more.</summary>
    PairWithoutBonus,
    /// <summary>A face that leaves the last minor box a chance of the bonus.</summary>
    FaceWithForesight,
    /// <summary>A pair, while the bonus can still be earned by the other boxes.</summary>
    PairForBonus,
    /// <summary>Nothing in a box that is hard to fill, to save the bonus.</summary>
    HardBoxForBonus,
    /// <summary>Nothing in one of the lowest boxes, once the bonus is settled.</summary>
    EmptyLowBoxWhenSettled,
    LowFace,
    Pair,
    EmptyLowBox,
    AnyFace,
    /// <summary>Nothing in a major box.</summary>
    MajorBox,
    /// <summary>Whatever there is in a minor box.</summary>
    MinorBox,
}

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
    float chanceBonus, float minGoodness, float minorBoost, bool protective, params Fallback[] pickScenario)
{
    /// <summary>The first face that counts as a high one.</summary>
    public const int breakHigh = 2;

    public static readonly AIProfile Wise = new(2.2f, 3.8f, 20, 7, 1.5f, 4, 8, 0.8f, false,
        PairWhileBonusIsNear, GoodChance, LowPair, Chance, PairWithoutBonus, FaceWithForesight, PairForBonus, HardBoxForBonus,
        EmptyLowBoxWhenSettled, LowFace, Pair, EmptyLowBox, AnyFace, MajorBox, MinorBox);

    public static readonly AIProfile Protective = new(2, 3.5f, 14, 10, 0.5f, 2, 6, 1.4f, true,
        PairWhileBonusIsNear, GoodChance, LowPair, Chance, PairWithoutBonus, PairForBonus, HardBoxForBonus, FaceWithForesight,
        HardBoxForBonus, LowFace, Pair, EmptyLowBox, MajorBox, AnyFace, MinorBox);
}
