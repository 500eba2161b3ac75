using Parlour.UI.Hub;

namespace Parlour;

/// <summary>Leaves out the interstitials of this run for whoever has played the game on offer.</summary>
public sealed class RemoveAdsByInstallGame : SceneObject
{
    Overlay<UIRemoveAds>? panel;

    public static RemoveAdsByInstallGame GetInstance() => Kept.One<RemoveAdsByInstallGame>();

    /// The game on offer: an easy one that is news, or at least an easy one. It stays the same, or who has played it would be asked for
    /// the next.
    int offer = -1;

    ClassMyAds? Offer => MyAds.GetInstance().MyAdsClass.ElementAtOrDefault(offer);

    /// <summary>What was promised holds from then on, whether the player comes back to say so or not.</summary>
    public bool HasPlayed => Offer is { HasStarted: true };

    /// <summary>Asks for a try of the game on offer. Whoever has played it has done enough.</summary>
    public void Show()
    {
        if (panel != null)
            return;
        Choose();
        if (HasPlayed)
        {
            End();
            return;
        }
        panel = new("Hub", UIRemoveAds.CreateInstance, Layers.AdOffer, Close);
        panel.Pane.btnClose.Click.Add(Close);
        panel.Pane.btnLink.Click.Add(EnterLink);
        panel.Pane.btnCheck.Click.Add(CheckAppInstall);
        MyAds.GetInstance().Changed += Refresh;
        Refresh();
    }

    void Choose()
    {
        if (offer < 0 && MyAds.GetInstance()._numberAds > 0)
            offer = MyAds.GetInstance().IndexOfEasyGame();
    }

    /// <summary>The panel may have opened before the list of games was read.</summary>
    void Refresh()
    {
        Choose();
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
        else if (HasPlayed)
        {
            Close();
            End();
        }
        else
            MyTipView.ShowTips("Play this game once first", 2);
    }

    /// <summary>The interstitial that led here goes at once, too.</summary>
    static void End()
    {
        AdsAll.Instance._removeFullScreenIn1Section = true;
        InterMyAds.GetInstance().Hide();
        MyTipView.ShowTips("You won't see these again until you restart Parlour", 3);
    }
}
