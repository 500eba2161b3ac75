namespace Parlour;

public enum RouletteEvent { TRY_COUNT_UPDATE, REWARD_UPDATE, REWARD_ROULETTE_COUNT_UPDATE }

/// <summary>What the prize wheels share. Every write tells the listeners, also one that changes nothing.</summary>
public sealed class RouletteModel : ModelBase
{
    public static RouletteModel inst => App.One<RouletteModel>();

    /// <summary>How often the player has begun the running stage again.</summary>
    public int tryCount
    {
        get;
        set
        {
            field = value;
            SendEvent(RouletteEvent.TRY_COUNT_UPDATE);
        }
    }

    /// <summary>Rewards taken without a video since the lobby.</summary>
    public int notWatchAdCount { get; set; }
}
