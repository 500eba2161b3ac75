namespace Parlour.UI.Board;

/// <summary>Dims what lies below a pop-up, and takes its touches: also those at the window's sides, beyond the stage.</summary>
public partial class UIShade
{
    public override Element Hit(SKPoint point) => this;
}
