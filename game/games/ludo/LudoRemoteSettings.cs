namespace Parlour.Ludo;

/// <summary>What other apps Ludo could speak of. Nobody sets these from afar, so there are none.</summary>
public sealed class LudoRemoteSettings
{
    public static LudoRemoteSettings Instance => App.One<LudoRemoteSettings>();

    /// <summary>A page about Ludo over the net.</summary>
    public string OnlineAppUrl { get; set; } = "";

    /// <summary>A page of the makers, for whoever likes the game.</summary>
    public string SocialPageUrl { get; set; } = "";

    /// <summary>See <see cref="CrossPromotionUtility.SetGamesJsonData"/>.</summary>
    public string MoreGamesList { get; set; } = "";

    /// <summary>Leads to where a newer version would be.</summary>
    public static void UpdateApp() => MainAll.Rating2();
}
