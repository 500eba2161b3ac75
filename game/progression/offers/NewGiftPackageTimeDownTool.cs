namespace Parlour;

public enum NewGiftWinShowState { NOSHOW, SHOW, ALREADYSHOW }

/// <summary>The beginner's offer, which ends two days after it was first asked for.</summary>
public static class NewGiftPackageTimeDownTool
{
    sealed class Offer
    {
        public readonly uint Ends = (uint.TryParse(App.Store.Text(PrefsDef.NEW_GIFT_AUTO_OPEN_TIME), out var start) ? start
            : TimeTool.UtcSecond()) + 2 * TimeTool.DAY_SECOND;
    }

    public static uint giftExpUtc => App.One<Offer>().Ends;

    /// <summary>Seconds that are left.</summary>
    public static uint ivtGiftExp => Math.Max(giftExpUtc, TimeTool.UtcSecond()) - TimeTool.UtcSecond();

    public static bool hasExp => ivtGiftExp == 0;

    public static NewGiftWinShowState GetShowState => (NewGiftWinShowState)App.Store.Int(PrefsDef.NEW_GIFT_PACKAGE_SHOW_STATE);
    public static void SetShowState(NewGiftWinShowState state) => App.Store.Set(PrefsDef.NEW_GIFT_PACKAGE_SHOW_STATE, (int)state);

    public static string Text(uint seconds) => TimeTool.FormatSecondToHMS(seconds, "{0}:{1}:{2}");

    /// <summary>Shows every second how long the offer lasts, until it is over.</summary>
    public static void CountDown(Element owner, TextField text, Action? over)
    {
        TimeManager.Add(1, Tick, true, owner);
        Tick();

        void Tick()
        {
            var left = ivtGiftExp;
            if (left > 0)
            {
                text.Text = Text(left);
                return;
            }
            TimeManager.Remove(owner);
            SetShowState(NewGiftWinShowState.ALREADYSHOW);
            over?.Invoke();
        }
    }
}
