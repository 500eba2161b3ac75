namespace Parlour.UI.MazeDash;

/// <summary>An item on its cell.</summary>
public partial class UIMazeDashItemRender
{
    /// <summary>The item is gone, but can still be seen going.</summary>
    public bool IsVanishing { get; private set; }
    /// <summary>It is a teleporter of the second pair, which has another colour.</summary>
    public bool IsSecondPair { get; private set; }

    public void Show(MazeDashItemData type, MazeDashLevelItemData item, bool isSecondPair = false)
    {
        IsSecondPair = isSecondPair;
        ctrlItem.SelectedPage = type.itemName + (isSecondPair ? "-b" : "");
        var turn = type.lstItemEffectData.FindIndex(effect => effect.itemEffect == MazeDashItemEffect.CHANGE_DIRECTION);
        Rotation = turn < 0 ? 0 : item.lstItemEffectParam[turn][0] * 90;
    }

    /// <summary>Lets the item go with one of the view's transitions, or at once.</summary>
    public void Vanish(string transition)
    {
        if (GetTransition(transition) is not { } going)
        {
            Visible = false;
            return;
        }
        IsVanishing = true;
        going.Play(() => (Visible, IsVanishing) = (false, false));
    }

    /// <summary>Takes the look of an item that stands there.</summary>
    public void Restore()
    {
        foreach (var transition in new[] { yaoshi_xiaoshi, lock_baoza })
            transition.Stop(false);
        IsVanishing = false;
        (imgItemIcon.Alpha, imgItemIcon.Rotation) = (1, 0);
        imgItemIcon.SetScale(1);
        imgItemIcon.MoveTo(0, 0);
    }
}
