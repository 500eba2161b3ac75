namespace Parlour.UI.Hub;

/// <summary>The parts of a native ad in their places.</summary>
public partial class UINativeAdBody
{
    /// <summary>Shows what the ad has. Where a part is missing, the last ad's stays.</summary>
    public void Show(NativeAd ad)
    {
        Set(adChoiceTexture, ad.AdChoicesLogo);
        Set(appIcon, ad.Icon);
        Set(headlines, ad.Headline);
        Set(store, ad.Store);
        Set(bodyText, ad.Body);
        Set(bigImage, ad.Images.FirstOrDefault() ?? "");
        if (ad.CallToAction.Length > 0)
            callToAction.Title = ad.CallToAction;
    }

    /// <summary>Stars and store for a rated ad, its text for any other.</summary>
    public void ShowRating(double rating)
    {
        starRating.Visible = store.Visible = rating >= 0;
        bodyText.Visible = rating < 0;
        var band = rating < 2 ? 0 : (int)rating - 1;
        for (var i = 0; i < starRating.NumChildren; i++)
            starRating.GetChildAt(i).Visible = i == band;
    }

    static void Set(Loader loader, string address)
    {
        if (address.Length > 0)
            loader.Url = address;
    }

    static void Set(TextField field, string text)
    {
        if (text.Length > 0)
            field.Text = text;
    }
}

/// <summary>Asks for a native ad whenever it comes onto the stage. Until there is one, a house ad stands in its place.</summary>
public partial class UINativeAdsMethod
{
    const float Away = -10000;

    /// It may come at once, or only after the view has gone.
    NativeAd? received;

    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        body.X = Away;
        AdsNetwork.Instance.RequestNative(ad => received = ad);
        MyAds.GetInstance().Show(MyAds._SHOW_MIDLE_RIGHT);
    }

    protected override void OnRemovedFromStage()
    {
        MyAds.GetInstance().Hide(MyAds._SHOW_MIDLE_RIGHT);
        base.OnRemovedFromStage();
    }

    protected override void Update()
    {
        if (received is not { } ad)
            return;
        received = null;
        MyAds.GetInstance().Hide(MyAds._SHOW_MIDLE_RIGHT);
        body.Show(ad);
        body.ShowRating(ad.StarRating);
        body.X = 0;
    }
}

/// <summary>A native ad with a fixed place and no stars.</summary>
public partial class UINativeAdsMethodNotMove
{
    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        AdsNetwork.Instance.RequestNative(body.Show);
    }
}
