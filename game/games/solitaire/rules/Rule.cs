using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.Solitaire;

/// <summary>
/// What may be picked up, where it may go, and which moves are worth a hint. Slots are seven columns and four foundations.
/// </summary>
public static class Rule
{
    /// <summary>The cards from this one up hang together.</summary>
    public static bool CheckInCollum(IReadOnlyList<int> slot, int index)
    {
        for (var i = index; i < slot.Count - 1; i++)
            if (!Follows(slot[i + 1], slot[i]))
                return false;
        return true;
    }

    /// <summary>Where a run may go: foundations first, then columns.</summary>
    /// <param name="slots">All slots.</param>
    /// <param name="value">Its bottom card.</param>
    /// <param name="count">How many cards it has.</param>
    public static IEnumerable<int> CheckAllCollum(IReadOnlyList<int>[] slots, int value, int count)
    {
        for (var slot = NUMBER_COLLUM; slot < TOTAL_COLLUM; slot++)
            if (slots[slot] is [.., var top] ? count == 1 && value - top == 4 : Rank(value) == 0)
                yield return slot;
        for (var slot = 0; slot < NUMBER_COLLUM; slot++)
            if (slots[slot] is [.., var top] ? Follows(value, top) : Rank(value) == King)
                yield return slot;
    }

    /// <summary>
    /// Where a run of a column would be of use: on a foundation, or in another column when that uncovers a card or empties the
    /// column. A king that has a column of its own stays there.
    /// </summary>
    /// <param name="slots">All slots.</param>
    /// <param name="collum">The column.</param>
    /// <param name="index">The place of the run's bottom card.</param>
    /// <param name="covered">How many cards of the column lie face down.</param>
    public static IEnumerable<int> ComputeHintDes(IReadOnlyList<int>[] slots, int collum, int index, int covered) =>
        CheckAllCollum(slots, slots[collum][index], slots[collum].Count - index).Where(to => to >= NUMBER_COLLUM
            || (slots[to].Count == 0 ? index != 0 : index == covered));
}
