namespace Parlour;

public enum RouletteRewardType { ADD_COIN, USE_TIP, BUY_GOODS }

/// <summary>A sixth of a prize wheel.</summary>
/// <param name="rewardType">What it holds.</param>
/// <param name="rewardCount">How much of it there is.</param>
/// <param name="adRewardCount">How much there is after a video.</param>
/// <param name="probability">Its chance; the six of a wheel make 1.</param>
public sealed record RouletteRewardStruct(RouletteRewardType rewardType, int rewardCount, int adRewardCount, float probability);

/// <summary>The prizes of the three wheels, clockwise from the pointer.</summary>
public static class RouletteDefine
{
    /// <summary>Where the first wheel stops at its very first turn.</summary>
    public const int FIRST_REWARD = 4;

    /// <summary>After so many coin prizes without a video in a day the first wheel only offers what a video pays.</summary>
    public const int ROULETTE_COIN_NOT_WATCH_AD_MAX_COUNT = 2, ROULETTE_COIN_NOT_WATCH_AD_REWARD = 4;

    /// Sums of fractions aren't exact, and a draw of 1 must still find the last prize.
    const float Tolerance = 0.000001f;

    public static readonly IReadOnlyList<RouletteRewardStruct> REWARD_LIST =
    [
        new(RouletteRewardType.ADD_COIN, 10, 40, 0.3f), new(RouletteRewardType.ADD_COIN, 20, 60, 0.2f),
        new(RouletteRewardType.ADD_COIN, 100, 200, 0.05f), new(RouletteRewardType.USE_TIP, 1, 1, 0.15f),
        new(RouletteRewardType.USE_TIP, 0, 1, 0.25f), new(RouletteRewardType.BUY_GOODS, 0, 480, 0.05f),
    ];

    public static readonly IReadOnlyList<RouletteRewardStruct> REWARD_LIST2 =
    [
        new(RouletteRewardType.ADD_COIN, 20, 20, 0.3f), new(RouletteRewardType.ADD_COIN, 40, 40, 0.2f),
        new(RouletteRewardType.USE_TIP, 1, 1, 0.1f), new(RouletteRewardType.ADD_COIN, 30, 30, 0.25f),
        new(RouletteRewardType.ADD_COIN, 100, 100, 0.05f), new(RouletteRewardType.USE_TIP, 1, 1, 0.1f),
    ];

    public static readonly IReadOnlyList<RouletteRewardStruct> REWARD_LIST3 =
    [
        new(RouletteRewardType.ADD_COIN, 15, 15, 0.1f), new(RouletteRewardType.ADD_COIN, 30, 30, 0.25f),
        new(RouletteRewardType.ADD_COIN, 50, 50, 0.1f), new(RouletteRewardType.ADD_COIN, 20, 20, 0.15f),
        new(RouletteRewardType.ADD_COIN, 25, 25, 0.35f), new(RouletteRewardType.ADD_COIN, 100, 100, 0.05f),
    ];

    public static int Pick(IReadOnlyList<RouletteRewardStruct> prizes) => Pick(prizes, RouletteModel.inst.Random.NextSingle());

    /// <param name="prizes">The six prizes of a wheel.</param>
    /// <param name="draw">From 0 to 1.</param>
    public static int Pick(IReadOnlyList<RouletteRewardStruct> prizes, float draw)
    {
        var slot = 0;
        while ((draw -= prizes[slot].probability) > Tolerance)
            slot++;
        return slot;
    }
}
