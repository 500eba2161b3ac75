using System.Numerics;

namespace Parlour;

/// <summary>
/// Somebody who folds by a rule of thumb and never looks ahead. One takes the largest place that there is, another goes on at the cell that
/// the fewest places can cover, and a third does both. They choose at random between equals.
/// </summary>
public static class FoldingBlocksBeginner
{
    /// <summary>The share of all plays that cover a board, one rule as likely as another.</summary>
    /// <param name="places">All that the colours can cover in the end, as a <see cref="FoldingBlocksThinker"/> sees it.</param>
    /// <param name="board">Its cells.</param>
    public static double Luck(ulong[] places, ulong board) =>
        (Luck(places, board, false, true, []) + Luck(places, board, true, false, []) + Luck(places, board, true, true, [])) / 3;

    /// <param name="places">What can still be covered.</param>
    /// <param name="open">The cells that are left.</param>
    /// <param name="isTight">Goes on at the tightest cell.</param>
    /// <param name="isLarge">Takes the largest place.</param>
    /// <param name="known">What has been worked out.</param>
    static double Luck(ulong[] places, ulong open, bool isTight, bool isLarge, Dictionary<ulong, double> known)
    {
        if (open == 0)
            return 1;
        if (known.TryGetValue(open, out var luck))
            return luck;
        var choice = isTight ? FoldingBlocksThinker.FindTightest(places, open) : [open];
        foreach (var cells in choice)
        {
            var near = Array.FindAll(places, place => (place & cells) != 0);
            if (isLarge && near.Length > 0)
            {
                var most = near.Max(BitOperations.PopCount);
                near = Array.FindAll(near, place => BitOperations.PopCount(place) == most);
            }
            foreach (var place in near)
                luck += Luck(FoldingBlocksThinker.Without(places, place), open & ~place, isTight, isLarge, known)
                    / near.Length / choice.Count;
        }
        return known[open] = luck;
    }
}
