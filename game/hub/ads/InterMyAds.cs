using Parlour.UI.Hub;

namespace Parlour;

/// <summary>The house's own interstitial: another game of the collection, over everything, while the game behind it waits.</summary>
public sealed class InterMyAds : SceneObject
{
    /// So long nobody can close it by accident.
    const float TimeToClose = 1;

    UIHouseInterstitial? panel;
    IDisposable? hold;
    int _indexAds = -1;

    public static InterMyAds GetInstance() => Overlay.One<InterMyAds>();

    public bool CheckInsterstitialAvailable => MyAds.GetInstance()._numberAds > 0;

    /// <summary>Shows the next game that the player hasn't started yet.</summary>
    public void ShowInterstitial()
    {
        var ads = MyAds.GetInstance();
        if (!CheckInsterstitialAvailable || panel != null)
            return;
        _indexAds = ads.IndexShowAdsAfterCheckInstall(_indexAds + 1);
        var ad = ads.MyAdsClass[_indexAds];
        panel = HubLayers.Lift(UIHouseInterstitial.CreateInstance, HubLayers.Ads);
        panel._iConGame.Icon = ad._LinkImage;
        panel._name.Text = ad._Name;
        panel._des.Text = ad._des;
        panel._removeAds.Visible = !AdsAll.Instance._RemoveAds;
        panel._removeAds.Click.Add(RemoveAdsByInstallGame.GetInstance().Show);
        panel._iConGame.Click.Add(ClickAds);
        panel._btPlay.Click.Add(ClickAds);
        panel._BtClose.Click.Add(CloseAds);
        panel._BtClose.Enabled = false;
        hold = App.Time.Hold();
        Start(AllowToClose(panel));
    }

    /// <summary>Goes to the advertised game.</summary>
    public void ClickAds()
    {
        Hide();
        MyAds.GetInstance().Follow(_indexAds);
    }

    public void CloseAds()
    {
        if (panel is { _BtClose.Enabled: true })
            Hide();
    }

    static IEnumerable<Wait> AllowToClose(UIHouseInterstitial panel)
    {
        panel._BtClose.Title = "Loading...";
        yield return Wait.RealSeconds(TimeToClose);
        panel._BtClose.Title = "Touch To Continue";
        panel._BtClose.Enabled = true;
    }

    public void Hide()
    {
        App.Routines.Stop(this);
        panel?.Dispose();
        panel = null;
        hold?.Dispose();
    }
}
