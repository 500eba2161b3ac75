namespace Parlour.UI.Flow;

/// <summary>A cell: the tint of the lines over it, the lines themselves, and between them a bridge's deck.</summary>
public partial class UIFlowGridFrame
{
    /// <summary>Makes a used cell like a new one.</summary>
    public void Clear()
    {
        // Both end where a cell stands at rest.
        tInit.Stop();
        tComplete.Stop();
        (Alpha, ScaleX, ScaleY) = (1, 1, 1);
        foreach (var part in (Element[])[frmLineBg, frmLineBg2, frmLine, frmLine2, imgBridge, imgTip])
            part.Visible = false;
    }
}
