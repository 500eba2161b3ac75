using Parlour.UI.Hub;

namespace Parlour;

/// <summary>The house's own interstitial: another game of the collection, over everything, while the game behind it waits.</summary>
public sealed class InterMyAds : SceneObject
{
    /// So long nobody can close it by accident.
    const float TimeToClose = 1;

    Overlay<UIHouseInterstitial>? panel;
    IDisposable? hold;
    int _indexAds = -1;

    public static InterMyAds GetInstance() => Kept.One<InterMyAds>();

    public bool CheckInsterstitialAvailable => MyAds.GetInstance()._numberAds > 0;

    /// <summary>Shows the next game that the player hasn't started yet.</summary>
    public void ShowInterstitial()
    {
        var ads = MyAds.GetInstance();
        if (!CheckInsterstitialAvailable || panel != null)
            return;
        _indexAds = ads.IndexShowAdsAfterCheckInstall(_indexAds + 1);
        var ad = ads.MyAdsClass[_indexAds];
        panel = new("Hub", UIHouseInterstitial.CreateInstance, Layers.Ads, CloseAds);
        var pane = panel.Pane;

        pane._iConGame.Icon = ad._LinkImage;
        pane._name.Text = ad._Name;
        pane._des.Text = ad._des;
        pane._removeAds.Visible = !AdsAll.Instance._RemoveAds;
        pane._removeAds.Click.Add(RemoveAdsByInstallGame.GetInstance().Show);
        pane._iConGame.Click.Add(ClickAds);
        pane._btPlay.Click.Add(ClickAds);
        pane._BtClose.Click.Add(CloseAds);
        pane._BtClose.Enabled = false;
        hold = App.Time.Hold();
        Start(AllowToClose(pane));
    }

    /// <summary>Goes to the advertised game.</summary>
    public void ClickAds()
    {
        Hide();
        MyAds.GetInstance().Follow(_indexAds);
    }

    public void CloseAds()
    {
        if (panel is { Pane._BtClose.Enabled: true })
            Hide();
    }

    static IEnumerable<Wait> AllowToClose(UIHouseInterstitial pane)
    {
        pane._BtClose.Title = "Loading...";
        yield return Wait.RealSeconds(TimeToClose);
        pane._BtClose.Title = "Touch To Continue";
        pane._BtClose.Enabled = true;
    }

    public void Hide()
    {
        App.Routines.Stop(this);
        panel?.Dispose();
        panel = null;
        hold?.Dispose();
    }
}
