using Parlour.UI.Common;

namespace Parlour;

/// <summary>Offers coins for a video. The service that shows videos says when one is over.</summary>
public sealed class AdEarnCoinWindow : WindowExtend
{
    const int _cntAchieve = 25;

    public AdEarnCoinWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        ((UIAdEarnCoinFrame)ContentPane!).txtContent.Text = $"+{_cntAchieve}";
    }

    /// <param name="rwd">The video was watched to its end.</param>
    public void OnVideoClose(bool rwd)
    {
        Log.Info($"AdEarnCoinWindow.OnVideoClose with param {rwd}");
        if (rwd)
            Rewards.Pay(_cntAchieve, ObtainType.OT_SHOP_QUIT_VIDEO);
        Close();
    }
}
