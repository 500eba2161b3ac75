namespace Parlour.UI.Board;

/// <summary>Dims what lies below a pop-up, and takes its touches: also those at the window's sides, beyond the stage.</summary>
public partial class UIShade
{
    /// <summary>The arrow in the corner. If it is set here, it can still be pressed.</summary>
    public Element? WayBack { get; set; }

    public override Element? Hit(SKPoint point) =>
        WayBack is { IsOnStage: true } arrow && arrow.LocalToGlobal(arrow.Area).Contains(LocalToGlobal(point)) ? null : this;
}
