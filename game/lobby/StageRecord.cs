namespace Parlour;

/// <summary>A stage that the player has passed.</summary>
/// <param name="lv">The mode's value plus 1.</param>
/// <param name="stg">The stage's number in its mode, from 1.</param>
/// <param name="t">The best time in seconds; 0 where the game takes no times.</param>
public sealed record StageRecord(int lv, int stg, int t);
