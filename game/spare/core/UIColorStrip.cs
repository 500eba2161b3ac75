namespace Parlour.UI.Common;

/// <summary>A strip that is white in its layout and coloured here, the same in all themes.</summary>
public partial class UIColorStrip
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        imgBg.SetColor(CommonDefine.BG_COLOR);
    }
}
