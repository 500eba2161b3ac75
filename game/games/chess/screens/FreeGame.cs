using static Parlour.Chess.cgChessBoardScript;

namespace Parlour.Chess;

/// <summary>What the player has chosen for a free game.</summary>
/// <param name="Mode">Who plays which side.</param>
/// <param name="Difficulty">From 1 to 4.</param>
/// <param name="IsSmall">On six by six squares.</param>
/// <param name="DisplayAs3d">The board lies before the player instead of being seen from above.</param>
public sealed record FreeGame(BoardMode Mode, int Difficulty, bool IsSmall, bool DisplayAs3d = false);
