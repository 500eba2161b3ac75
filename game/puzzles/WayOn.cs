namespace Parlour;

/// <summary>How a stage can still be solved: so many of the player's moves stay, and these follow them.</summary>
public sealed record WayOn<TMove>(int Kept, List<TMove> Moves);
