namespace Parlour.UI.Hub;

/// <summary>A board game's tile. With a row for itself its title stands beside a larger picture.</summary>
public partial class UIBoardTile
{
    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (title == null || Width < 400)
            return;
        icon.MoveTo(Width / 2 - 145, 12);
        icon.Resize(170, 110);
        title.MoveTo(Width / 2 + 49, 0);
        title.Resize(Width / 2 - 65, Height - 7);
        (title.Align, title.FontSize) = (Align.Left, 32);
    }
}
