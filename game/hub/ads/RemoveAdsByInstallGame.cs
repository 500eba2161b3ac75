using Parlour.UI.Hub;

namespace Parlour;

/// <summary>Offers to leave out the interstitials of this run for whoever tries another game.</summary>
public sealed class RemoveAdsByInstallGame : SceneObject
{
    Overlay<UIRemoveAds>? panel;

    public static RemoveAdsByInstallGame GetInstance() => Kept.One<RemoveAdsByInstallGame>();

    /// The game on offer: an easy one that is news, or at least an easy one.
    int offer;

    ClassMyAds? Offer => MyAds.GetInstance().MyAdsClass.ElementAtOrDefault(offer);

    public void Show()
    {
        if (panel != null)
            return;
        panel = new("Hub", UIRemoveAds.CreateInstance, Layers.AdOffer, Close);
        panel.Pane.btnClose.Click.Add(Close);
        panel.Pane.btnLink.Click.Add(EnterLink);
        panel.Pane.btnCheck.Click.Add(CheckAppInstall);
        MyAds.GetInstance().Changed += Refresh;
        offer = -1;
        Refresh();
    }

    /// <summary>The panel may have opened before the list of games was read.</summary>
    void Refresh()
    {
        if (offer < 0 && MyAds.GetInstance()._numberAds > 0)
            offer = MyAds.GetInstance().IndexOfEasyGame();
        panel!.Pane._IconGame.Url = Offer?._LinkImage ?? "";
        panel.Pane.lblName.Text = Offer?._Name ?? "";
    }

    public void Close()
    {
        MyAds.GetInstance().Changed -= Refresh;
        panel?.Dispose();
        panel = null;
    }

    public void EnterLink()
    {
        if (Offer != null)
        {
            Close();
            InterMyAds.GetInstance().Hide();
        }
        MyAds.GetInstance().Follow(offer);
    }

    public void CheckAppInstall()
    {
        if (Offer == null)
            MyTipView.ShowTips("Please connect network!", 2);
        else if (Offer.HasStarted)
        {
            MyTipView.ShowTips("Full screen Ads Removed!", 2);
            AdsAll.Instance._removeFullScreenIn1Section = true;
            Close();
        }
        else
            MyTipView.ShowTips("Play this game once first.", 2);
    }
}
