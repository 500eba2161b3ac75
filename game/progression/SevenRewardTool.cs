namespace Parlour;

public sealed class SevenRewardTool
{
    public static SevenRewardTool inst => App.One<SevenRewardTool>();

    /// <summary>The seven-day reward can be claimed now. It isn't given out at present.</summary>
    public bool IsGetReward() => false;
}
