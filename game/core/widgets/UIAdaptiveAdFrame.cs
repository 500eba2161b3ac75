namespace Parlour.UI.Common;

/// <summary>The finish card's place for an advertisement. It is empty: there is nobody who would fill it.</summary>
public partial class UIAdaptiveAdFrame
{
    /// <summary>A press that was meant for a window above the card counts as a trap, not as interest.</summary>
    public static void OnNativeBtnClick()
    {
        if (FinishWindow._instance?.isTopWindow != true)
            DailyDataModel.inst.OnFbNativeAdDailyTrap();
    }
}
