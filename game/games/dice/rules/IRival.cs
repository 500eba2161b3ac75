namespace Parlour.Dice;

/// <summary>A player who isn't at this screen. Each call does one thing of the turn, so that it can be watched.</summary>
public interface IRival
{
    /// <summary>The rival's dice are on the table for all to see. A turn goes on as it began.</summary>
    bool IsWatched { get; set; }

    /// <summary>How many seconds the rival takes for the next thing.</summary>
    float ThinkingTime(Random random);

    void Act();
}
