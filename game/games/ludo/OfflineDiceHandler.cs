namespace Parlour.Ludo;

/// <summary>
/// The die. It is kind to those who wait in their base, and never shows three sixes in a row: a family game should neither leave
/// somebody out nor let somebody run away.
/// </summary>
public sealed class OfflineDiceHandler(Random random)
{
    /// <summary>The last roll.</summary>
    public int diceValue { get; private set; }

    public void TakeDecisionToGetDiceValue(OfflinePlayerManager player)
    {
        var last = player.last2DiceValueArray;
        diceValue = last is [6, 6] ? random.Next(1, 6)
            : player.CheckIsAllTokenAtHomeOrAtFinalPos() && last[0] != -1 && !last.Contains(6) ? 6
            : random.Next(1, 7);
        (last[0], last[1]) = (last[1], diceValue);
    }
}
