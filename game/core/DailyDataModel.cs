namespace Parlour;

public enum DailyEvent { DAILY_VIDEO_UPDATE, DAILY_LOGIN, IN_GAME_WATCH_VIDEO_UPDATE }

/// <summary>Counters that begin anew every day, and how regularly the player comes. A new day is noticed at the start.</summary>
public sealed class DailyDataModel : ModelBase
{
    /// Beside the record, which holds the day of the year alone.
    const string YearKey = PrefsDef.DAILY_DATA + ".year";

    sealed class DailyData
    {
        public int dayOfYear, dailyVideo, consecutiveDay, totalDay;
        public bool isShowedScoreAuto;
        public int inGameWatchVideoCnt, adNativeInterstitialTrapCnt, fbNativeAdTrapCnt, rouletteCoinNotWatchAd;
    }

    DailyData data = new();

    public static DailyDataModel inst => App.One<DailyDataModel>();

    /// <summary>Videos that can still be watched today.</summary>
    public int dailyVideoCount => data.dailyVideo;
    public int TotalLoginDay => data.totalDay;
    public int ConsecutiveDay => data.consecutiveDay;
    public int WatchVideoCntInGame => data.inGameWatchVideoCnt;
    public int NativeInterstitialDailyCnt => data.adNativeInterstitialTrapCnt;
    public int fbNativeAdTrapCnt => data.fbNativeAdTrapCnt;

    /// <summary>Coins won at the wheel today without a video.</summary>
    public int rouletteCoinNotWatchAd
    {
        get => data.rouletteCoinNotWatchAd;
        set
        {
            data.rouletteCoinNotWatchAd = value;
            SaveDailyData();
        }
    }

    public void Init()
    {
        var today = App.Host.Now.Date;
        if (Saved.Read<DailyData>(PrefsDef.DAILY_DATA) is { } stored)
        {
            data = stored;
            var last = LastDay(today);
            if (!TimeTool.IsNewDay(last, today))
                return;
            Reset(today, last);
        }
        else
        {
            data = new() { consecutiveDay = 1 };
            Reset(today, today);
        }

        SaveDailyData();
        DailyLogin();
    }

    public void WatchedDailyVideo()
    {
        data.dailyVideo = Math.Max(0, data.dailyVideo - 1);
        SaveDailyData();
        SendEvent(DailyEvent.DAILY_VIDEO_UPDATE);
    }

    public void WatchOneVideoInGame()
    {
        data.inGameWatchVideoCnt++;
        SaveDailyData();
        SendEvent(DailyEvent.IN_GAME_WATCH_VIDEO_UPDATE);
    }

    public void OnNativeInterstitialDailyTrap()
    {
        data.adNativeInterstitialTrapCnt++;
        SaveDailyData();
    }

    public void OnFbNativeAdDailyTrap()
    {
        data.fbNativeAdTrapCnt++;
        SaveDailyData();
    }

    public bool IsShowedScoreAuto() => data.isShowedScoreAuto;

    /// <summary>Lands in the store with the next change of the record.</summary>
    public void ShowedScoreAuto() => data.isShowedScoreAuto = true;

    /// <summary>
    /// The date of the last start. Records from before the year was kept say only the day's number; then it was the latest
    /// day with that number.
    /// </summary>
    DateTime LastDay(DateTime today)
    {
        var (year, day) = (App.Store.Int(YearKey, today.Year), Math.Min(data.dayOfYear, 366));
        if (!App.Store.Has(YearKey))
            while (day > (year == today.Year ? today.DayOfYear : DateTime.IsLeapYear(year) ? 366 : 365))
                year--;
        return TimeTool.DayOfYear(year, day);
    }

    void Reset(DateTime today, DateTime last)
    {
        var days = (today - last).Days;
        data = new()
        {
            dayOfYear = today.DayOfYear,
            dailyVideo = 5,
            consecutiveDay = days >= 2 ? 1 : days == 1 ? data.consecutiveDay + 1 : data.consecutiveDay,
            totalDay = data.totalDay + 1,
        };
        App.Store.Set(YearKey, today.Year);
    }

    void DailyLogin()
    {
        var isHighest = App.Store.Int(PrefsDef.CONSECUTIVE_DAY) < data.consecutiveDay;
        if (isHighest)
            App.Store.Set(PrefsDef.CONSECUTIVE_DAY, data.consecutiveDay);
        SendEvent(DailyEvent.DAILY_LOGIN, isHighest ? data.consecutiveDay : null);
    }

    void SaveDailyData() => Saved.Write(PrefsDef.DAILY_DATA, data);
}
