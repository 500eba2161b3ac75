using System.Globalization;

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

    /// <summary>Where the wheel stops.</summary>
    public int rewardIndex
    {
        get;
        set
        {
            field = value;
            SendEvent(RouletteEvent.REWARD_UPDATE);
        }
    }

    /// <summary>The extra turn has been given.</summary>
    public bool rewardedRouletteCount
    {
        get;
        set
        {
            field = value;
            SendEvent(RouletteEvent.REWARD_ROULETTE_COUNT_UPDATE);
        }
    }

    /// <summary>Rewards taken without a video since the lobby.</summary>
    public int notWatchAdCount { get; set; }

    /// <summary>The day's first turn is used up.</summary>
    public bool HasTurnedToday => App.Store.Text(PrefsDef.ROULETTE_DAY) == Today;

    /// <summary>The extra turn that the day's first one has won, and that is still to come.</summary>
    public bool HasExtraTurn => HasTurnedToday && App.Store.Int(PrefsDef.ROULETTE_EXTRA) == 1;

    public bool CanTurn => !HasTurnedToday || HasExtraTurn;

    static string Today => App.Host.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Uses a turn up. The day's first one leaves another if it wins coins.</summary>
    public void UseTurn(bool winsCoins)
    {
        App.Store.Set(PrefsDef.ROULETTE_EXTRA, !HasTurnedToday && winsCoins ? 1 : 0);
        App.Store.Set(PrefsDef.ROULETTE_DAY, Today);
    }
}
