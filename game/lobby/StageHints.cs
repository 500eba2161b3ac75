namespace Parlour;

/// <summary>
/// What hints have told about a stage. The player has paid for it, so it holds until the stage is solved, also when its board
/// waits for him no longer. The next run of the program only knows how many hints there were, and as many are free then, unless a
/// stored board says what they have told.
/// </summary>
/// <param name="key">Where their number is stored; null for a board that belongs to no stage.</param>
public sealed class StageHints(string? key = null)
{
    /// <summary>What hints have told, and what the player had made by then. Each thing says by itself what it is.</summary>
    public HashSet<object> Told { get; } = [];

    /// <summary>The ways to the goal that were found for the player, and along which hints have led him.</summary>
    public List<object> Ways { get; } = [];

    /// <summary>One new thing of each hint that has told any in this run, or of which a stored board knows it.</summary>
    public HashSet<object> Given { get; } = [];

    /// <summary>So many of those before this run are free no more: a board has come back with all that they gave.</summary>
    public int OnBoard { get; set; }

    /// <summary>So many of the next ones have been paid for already.</summary>
    public int Free => Math.Max(0, Paid - Given.Count - OnBoard);

    int Paid => key == null ? 0 : Math.Max(0, App.Store.Int(key));

    /// <summary>A hint tells this, which is new: one of the free ones, as long as there are any.</summary>
    public void Count(object fact)
    {
        if (key != null && Free == 0)
            App.Store.Set(key, Paid + 1);
        Given.Add(fact);
    }
}
