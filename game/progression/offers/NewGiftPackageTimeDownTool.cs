namespace Parlour;

/// <summary>NOSHOW stands for players who knew Parlour before there was a gift, SHOW for one who can still have it.</summary>
public enum NewGiftWinShowState { NOSHOW, SHOW, ALREADYSHOW }

/// <summary>
/// The beginner's gift: coins that wait for two days from the moment in which the player first sees them. Taken or let go, it never
/// comes back.
/// </summary>
public static class NewGiftPackageTimeDownTool
{
    public const int Coins = 100;
    const uint Lasts = 2 * TimeTool.DAY_SECOND;

    /// <summary>When the gift goes. The first question, which somebody asks who shows it, starts its time.</summary>
    public static uint giftExpUtc
    {
        get
        {
            var now = TimeTool.UtcSecond();
            // A damaged time, or one of a clock that ran ahead, must not keep the gift for ever.
            if (uint.TryParse(App.Store.Text(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME), out var start) && start <= now)
                return start + Lasts;
            App.Store.Set(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME, now.ToString());
            return now + Lasts;
        }
    }

    /// <summary>Seconds that are left.</summary>
    public static uint ivtGiftExp => GetShowState == NewGiftWinShowState.SHOW && giftExpUtc is var end && end > TimeTool.UtcSecond()
        ? end - TimeTool.UtcSecond() : 0;

    public static bool hasExp => ivtGiftExp == 0;

    /// <summary>It can be had, or will be once the player sees it. This question doesn't start its time.</summary>
    public static bool IsWaiting =>
        GetShowState == NewGiftWinShowState.SHOW && (!App.Store.Has(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME) || !hasExp);

    public static NewGiftWinShowState GetShowState => (NewGiftWinShowState)App.Store.Int(PrefsDef.NEW_GIFT_PACKAGE_SHOW_STATE);
    public static void SetShowState(NewGiftWinShowState state) => App.Store.Set(PrefsDef.NEW_GIFT_PACKAGE_SHOW_STATE, (int)state);

    public static string Text(uint seconds) => TimeTool.FormatSecondToHMS(seconds, "{0}:{1}:{2}");

    /// <summary>Shows the gift, unless it has just been taken or gone. Its buttons notice that only with the next second.</summary>
    public static void Open()
    {
        if (!hasExp)
            WindowManager.Open(WindowId.NEW_GIFT_PACKAGE);
    }

    /// <summary>Notes that the gift stands open: from now on its coins aren't lost with its time.</summary>
    public static void Hold()
    {
        if (!hasExp)
            App.Store.Set(PrefsDef.IS_NEW_GIFT_OPEN, 1);
    }

    /// <summary>
    /// The gift stands open no longer, or the run has ended in which it did. If it was taken or its time ran out meanwhile, its coins are
    /// owed from now on, and the answer is yes.
    /// </summary>
    public static bool Release()
    {
        if (!App.Store.Has(PrefsDef.IS_NEW_GIFT_OPEN))
            return false;
        App.Store.Delete(PrefsDef.IS_NEW_GIFT_OPEN);
        if (!hasExp)
            return false;
        End();
        Rewards.Owe(Coins);
        return true;
    }

    /// <summary>Shows every second how long the gift waits.</summary>
    /// <param name="owner">What shows it.</param>
    /// <param name="text">Where the time stands.</param>
    /// <param name="over">Runs when it is taken or has gone.</param>
    public static void CountDown(Element owner, TextField text, Action? over)
    {
        TimeManager.Remove(owner);
        TimeManager.Add(1, Tick, true, owner);
        Tick();

        void Tick()
        {
            if (ivtGiftExp is > 0 and var left)
            {
                text.Text = Text(left);
                return;
            }
            TimeManager.Remove(owner);
            End();
            over?.Invoke();
        }
    }

    /// <summary>Whoever has never been offered the gift isn't told that it has gone.</summary>
    public static void End()
    {
        if (GetShowState == NewGiftWinShowState.SHOW)
            SetShowState(NewGiftWinShowState.ALREADYSHOW);
    }
}
