namespace Parlour;

/// <summary>
/// What hints have told about a stage. The player has paid for it, so it holds until the stage is solved, also when its board
/// waits for him no longer.
/// </summary>
public sealed class StageHints
{
    /// <summary>What hints have told, and what the player had made by then. Each thing says by itself what it is.</summary>
    public HashSet<object> Told { get; } = [];

    /// <summary>The ways to the goal that were found for the player, and along which hints have led him.</summary>
    public List<object> Ways { get; } = [];
}
