using Parlour.UI.Hub;

namespace Parlour;

/// <summary>The house's own interstitial: another game of the collection, over everything, while the game behind it waits.</summary>
public sealed class InterMyAds : SceneObject
{
    /// So long nobody can close it by accident, nor follow it with a press that was meant for the screen before.
    const float TimeToClose = 1;

    /// Which one was shown last is stored: most evenings have time for two or three only, and would all begin with the same.
    const string LastShown = "lastHouseAd";

    Overlay<UIHouseInterstitial>? panel;
    IDisposable? hold;
    ClassMyAds? shown;

    public static InterMyAds GetInstance() => Kept.One<InterMyAds>();

    /// <summary>There is a game left that is news to the player.</summary>
    public bool CheckInsterstitialAvailable => Next() != null;

    /// <summary>Shows the next game that is news to the player.</summary>
    public void ShowInterstitial()
    {
        if (panel != null || Next() is not { } ad)
            return;
        shown = ad;
        App.Store.Set(LastShown, ad._dbName);
        panel = new("Hub", UIHouseInterstitial.CreateInstance, Layers.Ads, CloseAds);
        var pane = panel.Pane;

        pane._iConGame.Icon = ad._LinkImage;
        // Pictures of board games are drawn for their own lacquer: pale dice are lost on a pale tile.
        if (GameLink.FindBoardGame(ad._PackName) is { } board)
            pane._iConGame.face.Color = "@" + board.Id;
        pane._name.Text = ad._Name;
        pane._des.Text = ad._des;
        pane._removeAds.Visible = !AdsAll.Instance._RemoveAds;
        pane._removeAds.Click.Add(RemoveAdsByInstallGame.GetInstance().Show);
        pane._iConGame.Click.Add(ClickAds);
        pane._btPlay.Click.Add(ClickAds);
        pane._BtClose.Click.Add(CloseAds);
        pane._BtClose.Enabled = pane.Touchable = false;
        hold = App.Time.Hold();
        Start(AllowToClose(pane));
    }

    /// <summary>Goes to the advertised game.</summary>
    public void ClickAds()
    {
        Hide();
        if (shown != null)
            GameLink.Open(shown._link);
    }

    public void CloseAds()
    {
        if (panel is { Pane._BtClose.Enabled: true })
            Hide();
    }

    /// <summary>The next record in turn whose game is news to the player; null when none is.</summary>
    static ClassMyAds? Next()
    {
        var (ads, last) = (MyAds.GetInstance().MyAdsClass, App.Store.Text(LastShown));
        return ads.SkipWhile(ad => ad._dbName != last).Skip(1).Concat(ads).FirstOrDefault(ad => ad.IsNews);
    }

    static IEnumerable<Wait> AllowToClose(UIHouseInterstitial pane)
    {
        yield return Wait.RealSeconds(TimeToClose);
        pane._BtClose.Enabled = pane.Touchable = true;
    }

    public void Hide()
    {
        App.Routines.Stop(this);
        panel?.Dispose();
        panel = null;
        hold?.Dispose();
    }
}
