using Parlour.Chess;

namespace Parlour.UI.Chess;

public partial class UIMinigameButton
{
    int ID = -1;
    Action<int?> pointed = _ => { };

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        RollOver.Add(() => pointed(IsSpent ? null : ID));
        RollOut.Add(() => pointed(null));
    }

    /// <param name="id">The board's number, from 0.</param>
    /// <param name="onPoint">Hears when the pointer comes here, and with null when it leaves.</param>
    public void Show(int id, Action<int?> onPoint)
    {
        (ID, pointed) = (id, onPoint);
        var unlocked = GDManager.Instance.Data.lastMiniGameUnlocked;
        var won = GDManager.Instance.Data.miniGamesStars[id];
        title.Text = $"{id + 1}";
        state.SelectedPage = id > unlocked ? "locked" : id == unlocked && won == 0 ? "next" : "open";
        IsSpent = id > unlocked;
        stars.Show(won);
    }
}
