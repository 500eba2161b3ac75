namespace Parlour.UI.Hub;

/// <summary>A puzzle's tile. In a larger one the picture grows with it, and the title too unless the tile is only wider.</summary>
public partial class UIPuzzleTile
{
    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (title == null)
            return;
        title.FontSize = Math.Clamp(17 * Math.Min(Width / 138, Height / 134), 17, 24);
        var room = new SKRect(12, 11, Width - 12, title.Y - 4);
        icon.MoveTo(room.Left, room.Top);
        icon.Resize(room.Width, room.Height);
    }
}
