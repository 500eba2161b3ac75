namespace Parlour.Solitaire;

/// <summary>What a player has reached in a level of Arcade.</summary>
/// <param name="Level">Its number on its map, from 1 on.</param>
/// <param name="IsLock">It can't be played yet.</param>
/// <param name="Star">0 to 3.</param>
/// <param name="Score">0 as long as it isn't won.</param>
public sealed record MapData(int Level, bool IsLock, int Star, int Score)
{
    const int TIMERATE = 60;

    public static int StarsFor(int time) => time < 2 * TIMERATE ? 3 : time < 3 * TIMERATE ? 2 : 1;

    /// <summary>The record after a win. A better one from before stays.</summary>
    public MapData Won(int time)
    {
        var star = StarsFor(time);
        // A slow win is a win, too, and 0 would say that there was none.
        var score = Math.Max(1, star switch
        {
            3 => 300 * TIMERATE - 100 * time,
            2 => 250 * TIMERATE - 50 * time,
            _ => 20 * TIMERATE - time,
        });
        return (star, score).CompareTo((Star, Score)) < 0 ? this : this with { IsLock = false, Star = star, Score = score };
    }
}
