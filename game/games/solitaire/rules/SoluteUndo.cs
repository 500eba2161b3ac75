namespace Parlour.Solitaire;

/// <summary>One action that can be taken back. It is stored in this form.</summary>
/// <param name="Index">Where the cards lay in their source; <see cref="Recycled"/> when the waste became the stock.</param>
/// <param name="Collum">The source: a slot, <see cref="Waste"/>, or <see cref="Stock"/>.</param>
/// <param name="CollumDes">The destination: a slot, or <see cref="Stock"/> for what went to the waste or back.</param>
/// <param name="ListCard">The cards, the bottom one or the one drawn first in front.</param>
/// <param name="IsFlip">The move uncovered a card.</param>
public sealed record SoluteUndo(int Index, int Collum, int CollumDes, int[] ListCard, bool IsFlip)
{
    public const int Stock = 11, Waste = 12, Recycled = 100;
}
