namespace Parlour;

/// <summary>
/// Pays every reward. Coins are stored as owed in the same moment as what earned them, and move to the purse when the
/// player has seen them: whenever the program ends, each coin has been paid exactly once.
/// </summary>
public static class Rewards
{
    /// <summary>Stores coins that are the player's from now on, though they aren't shown yet.</summary>
    public static void Owe(int coins) => App.Store.Set(PrefsDef.OWED_COINS, App.Store.Int(PrefsDef.OWED_COINS) + coins);

    /// <summary>Shows owed coins and credits them when the player has seen them; at once while others are being shown.</summary>
    /// <param name="closeCallback">Runs after their window has gone by itself or by a press.</param>
    public static void Show(int coins, ObtainType type, Action? closeCallback = null)
    {
        if (WindowManager.Opened(WindowId.COIN_ACHIEVE) || WindowManager.Opening(WindowId.COIN_ACHIEVE))
            Credit(coins);
        else
            WindowManager.Open(WindowId.COIN_ACHIEVE, null, coins, type, closeCallback);
    }

    public static void Pay(int coins, ObtainType type, Action? closeCallback = null)
    {
        Owe(coins);
        Show(coins, type, closeCallback);
    }

    /// <summary>Moves owed coins into the purse.</summary>
    public static void Credit(int coins)
    {
        App.Store.Set(PrefsDef.OWED_COINS, Math.Max(0, App.Store.Int(PrefsDef.OWED_COINS) - coins));
        CharModel.inst.AddGold(coins);
    }

    /// <summary>Pays what an earlier run was killed over.</summary>
    public static void CreditAll()
    {
        if (App.Store.Int(PrefsDef.OWED_COINS) is > 0 and var coins)
            Credit(coins);
    }
}
