namespace Parlour.Ludo;

/// <summary>What other apps Ludo could speak of. Nobody sets these from afar, so there are none.</summary>
public sealed class LudoRemoteSettings
{
    public static LudoRemoteSettings Instance => App.One<LudoRemoteSettings>();

    /// <summary>A page about Ludo over the net.</summary>
    public string OnlineAppUrl { get; set; } = "";

    /// <summary>See <see cref="CrossPromotionUtility.SetGamesJsonData"/>.</summary>
    public string MoreGamesList { get; set; } = "";
}
