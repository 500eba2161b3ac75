namespace Parlour;

/// <summary>What the ads are asked for by, and where the house ads stand.</summary>
public static class DataGame
{
    public const string AdBannerAndorid = "banner";
    public const string AdInerstitialAndoridLogo = "interstitial/start";
    /// The dearest interstitial is asked for first, and the cheapest, number 1, last.
    public const string AdInerstitialAndorid_1 = "interstitial/1";
    public const string AdInerstitialAndorid_2 = "interstitial/2";
    public const string AdInerstitialAndorid_3 = "interstitial/3";
    public const string AdReWardD = "video";
    public const string AdNative = "native";

    /// <summary>The house ads' list: a resource, so it is always at hand.</summary>
    public const string url = "bundle/houseAds";
}
