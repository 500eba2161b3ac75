namespace Parlour;

/// <summary>
/// The hand that shows the way out of a dead end: the reset button at first, later the hints, and nothing once the player knows
/// both. How often they have been used is kept under a key of each game's own.
/// </summary>
/// <param name="isNeeded">A player can't see that it is a dead end: then the sign always comes, in the end without the hand.</param>
public sealed class DeadEndGuide(string key, Component sign, Transition toReset, Transition toHint, bool isNeeded = false)
{
    public const int RESET_GUIDE_COUNT = 3, TIP_GUIDE_COUNT = 5;

    public int Count => App.Store.Int(key);

    public void Show()
    {
        var isKnown = Count >= TIP_GUIDE_COUNT;
        if (isKnown && !isNeeded)
            return;
        sign.GetChild("hand")!.Visible = !isKnown;
        if (!isKnown)
            (Count < RESET_GUIDE_COUNT ? toReset : toHint).Play(-1);
        sign.Visible = true;
    }

    public void Hide()
    {
        toReset.Stop();
        toHint.Stop();
        sign.Visible = false;
    }

    /// <summary>The player has taken a way out. Some ways teach only up to a lower count.</summary>
    public void Learn(int most = TIP_GUIDE_COUNT)
    {
        Hide();
        if (Count < most)
            App.Store.Set(key, Count + 1);
    }
}
