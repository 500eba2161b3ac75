namespace Parlour;

/// <summary>Numbers that several rooms share.</summary>
public static class GlobalData
{
    public const int FRAME_RATE = 45;

    /// <summary>Free hints for each player.</summary>
    public const int FREE_TIP_CNT = 3;

    /// <summary>Coins for each hint after the free ones.</summary>
    public const int GAME_TIPS_COST = 50;

    /// <summary>Coins of the seven-day reward, from the first day on.</summary>
    public static readonly IReadOnlyList<int> DAY_REWARD = [25, 30, 35, 40, 45, 50, 100];
}
