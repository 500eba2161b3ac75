namespace Parlour.Domino;

/// <summary>A seat at the table. The player has seat 0, the computer all others.</summary>
public sealed class PlayerManager(int player_id)
{
    public int player_id { get; } = player_id;

    /// <summary>The tiles that the seat holds, in the order in which it got them.</summary>
    public List<int> idsInHand { get; } = [];

    /// <summary>The seat found no move at its last turn.</summary>
    public bool hasPassed { get; internal set; }
}
