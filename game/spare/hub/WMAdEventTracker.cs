namespace Parlour;

/// <summary>What an ad library outside the game can report, each with a text of its own.</summary>
public enum AdEvent
{
    FullScreenVideoDidLoad, FullScreenVideoLoadFail, FullScreenVideoDidClose, FullScreenVideoShowSuccess, FullScreenVideoShowFail,
    RewardVideoDidLoad, RewardVideoLoadFail, RewardVideoDidClose, RewardVideoShowSuccess, RewardVideoShowFail, RewardVideoRewardFail,
    RewardVideoRewardSucceed, BannerDidLoad, BannerLoadFail, NativeAdDidLoad, NativeAdLoadFail,
}

/// <summary>
/// Where such a library reports, from whatever thread it runs on. Listeners hear it there, in the order in which they came.
/// </summary>
public sealed class WMAdEventTracker
{
    readonly Lock changing = new();
    readonly Action<string>?[] listeners = new Action<string>?[Enum.GetValues<AdEvent>().Length];

    /// <summary>One for the whole program: a run of the game is known on its own thread only.</summary>
    public static WMAdEventTracker Instance { get; } = new();

    public void Add(AdEvent what, Action<string> listener)
    {
        lock (changing)
            listeners[(int)what] += listener;
    }

    public void Remove(AdEvent what, Action<string> listener)
    {
        lock (changing)
            listeners[(int)what] -= listener;
    }

    public void Raise(AdEvent what, string param) => Volatile.Read(ref listeners[(int)what])?.Invoke(param);
}
