using System.Globalization;

namespace Parlour;

public enum RouletteEvent { TRY_COUNT_UPDATE, REWARD_UPDATE, REWARD_ROULETTE_COUNT_UPDATE }

/// <summary>What the prize wheels share. Every write tells the listeners, also one that changes nothing.</summary>
public sealed class RouletteModel : ModelBase
{
    const string DayFormat = "yyyy-MM-dd";

    public static RouletteModel inst => App.One<RouletteModel>();

    /// <summary>Where the draws come from.</summary>
    public Random Random { get; set; } = Random.Shared;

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
    public bool HasTurnedToday =>
        DateTime.TryParseExact(App.Store.Text(PrefsDef.ROULETTE_DAY), DayFormat, CultureInfo.InvariantCulture, default, out var last)
        && !TimeTool.IsNewDay(last, App.Host.Now.Date);

    /// <summary>The extra turn that the day's first one has won, and that is still to come.</summary>
    public bool HasExtraTurn => HasTurnedToday && App.Store.Int(PrefsDef.ROULETTE_EXTRA) == 1;

    public bool CanTurn => !HasTurnedToday || HasExtraTurn;

    /// <summary>Uses a turn up. The day's first one leaves another if it wins coins.</summary>
    public void UseTurn(bool winsCoins)
    {
        var isFirst = !HasTurnedToday;
        App.Store.Set(PrefsDef.ROULETTE_EXTRA, isFirst && winsCoins ? 1 : 0);
        if (isFirst)
            App.Store.Set(PrefsDef.ROULETTE_DAY, App.Host.Now.ToString(DayFormat, CultureInfo.InvariantCulture));
    }
}
