namespace Parlour.Solitaire;

/// <summary>A useful move.</summary>
/// <param name="Collum">The slot from which it leads, or <see cref="SoluteUndo.Waste"/>.</param>
/// <param name="Index">The place of the bottom card that moves.</param>
/// <param name="ListCard">The cards that move, the bottom one first.</param>
/// <param name="ListDes">Where they may go: foundations first, then columns.</param>
public sealed record Hint(int Collum, int Index, int[] ListCard, int[] ListDes);
