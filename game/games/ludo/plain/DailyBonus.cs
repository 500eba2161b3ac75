using Parlour.UI.Ludo;

namespace Parlour.Ludo;

/// <summary>A chest with coins that can be opened once in 24 hours.</summary>
public sealed class DailyBonus
{
    const int Coins = 200, FlyingCoins = 13, SingleCoins = 100;

    /// Where the coins come from and where they go, in the panel.
    static readonly SKPoint Chest = new(248, 128), Purse = new(248, 298);

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1), Longest = TimeSpan.FromDays(1) - Second;

    static readonly string[] Keys = ["year", "month", "day", "hour", "minit", "second"];

    readonly SceneObject owner;
    readonly UIDailyBonusPanel panel;
    readonly Action<int> showScore;
    Routine? countdown;
    Tween? pulse;

    /// <param name="owner">The menu that it belongs to.</param>
    /// <param name="panel">Shows the chest.</param>
    /// <param name="showScore">Hears of new coins.</param>
    public DailyBonus(SceneObject owner, UIDailyBonusPanel panel, Action<int> showScore)
    {
        (this.owner, this.panel, this.showScore) = (owner, panel, showScore);
        panel.button_bonusClaim.Click.Add(ClaimBonus);
    }

    static DateTime Now => App.Host.Now.DateTime;

    /// <summary>How long it takes until the next bonus; null when it is there. Exactly a day is not yet enough.</summary>
    public static TimeSpan? Remaining(DateTime lastClaim, DateTime now)
    {
        // Both are told in whole seconds.
        var elapsed = TimeSpan.FromSeconds(Math.Floor((now - lastClaim).TotalSeconds));
        return elapsed > TimeSpan.FromDays(1) ? null : elapsed > Longest ? TimeSpan.Zero : Longest - elapsed;
    }

    public void InitializeDailyBonus()
    {
        panel.scoreText.Text = $"{LudoScoreManager.Instance.GetCurrentScore()}";
        CheckIfEligibleForBonus();
    }

    /// <summary>The countdown ends with the panel.</summary>
    public void CloseBonusPanel() => countdown?.Stop();

    public void ClaimBonus()
    {
        if (panel.chest.SelectedPage != "open")
            return;
        Store(Now);
        StartCoinAnim();
        LudoScoreManager.Instance.IncreaseCurrentScore(Coins);
        InitializeDailyBonus();
        showScore(LudoScoreManager.Instance.GetCurrentScore());
    }

    static void Store(DateTime time)
    {
        foreach (var (i, value) in new[] { time.Year, time.Month, time.Day, time.Hour, time.Minute, time.Second }.Index())
            App.Store.Set(Keys[i], value);
    }

    /// <summary>The last claim; null when there was none, or when it can't be read.</summary>
    static DateTime? LastClaim()
    {
        if (Keys.Select(key => App.Store.Int(key, -1)).ToArray() is not [var year, var month, var day, var hour, var minute, var second])
            return null;
        return DateTime.TryParse($"{year:0000}-{month:00}-{day:00}T{hour:00}:{minute:00}:{second:00}", out var time) ? time : null;
    }

    void CheckIfEligibleForBonus()
    {
        countdown?.Stop();
        var (last, now) = (LastClaim(), Now);
        if (last > now)
        {
            // The clock was set back. Without this the chest would stay shut for just as long.
            Store(now);
            last = now;
        }
        if (last is { } time && Remaining(time, now) is { } left)
            countdown = owner.Start(Count(left));
        else
            EligibleForBonus();
    }

    void EligibleForBonus()
    {
        panel.chest.SelectedPage = panel.dailyBonusRect.chest.SelectedPage = "open";
        pulse?.Kill();
        pulse = MenuHandler.UIRectScaleAnimations(panel.dailyBonusRect);
    }

    IEnumerable<Wait> Count(TimeSpan left)
    {
        pulse?.Kill();
        panel.dailyBonusRect.SetScale(1);
        panel.chest.SelectedPage = panel.dailyBonusRect.chest.SelectedPage = "closed";
        for (; left >= TimeSpan.Zero; left -= Second)
        {
            panel.text_timeRemaining.Text = $"{left.Hours}:{left.Minutes}:{left.Seconds}";
            yield return Wait.Seconds(1);
        }
        EligibleForBonus();
    }

    /// <summary>Coins fly from the chest to the number that they add to.</summary>
    void StartCoinAnim()
    {
        LudoSoundsManager.Instance.PlayCoinCollectionSound();
        for (var i = 0; i < FlyingCoins; i++)
            LetCoinFly(Chest + new SKPoint(Random.Shared.Next(-60, 61), Random.Shared.Next(-60, 61)), 1);
    }

    void LetCoinFly(SKPoint from, float seconds)
    {
        var coin = panel.rewardParentPanel.AddChild(new Picture { Address = "pictures/coin", Width = 44, Height = 44 });
        coin.MoveTo(from.X, from.Y);
        Tween.To(() => new SKPoint(coin.X, coin.Y), at => coin.MoveTo(at.X, at.Y), Purse, seconds).For(coin).OnComplete(coin.Dispose);
    }

    /// <summary>Pays a smaller reward coin by coin, and counts them.</summary>
    public Routine ScoreIncreaseEffect()
    {
        return owner.Start(Pay());

        IEnumerable<Wait> Pay()
        {
            var score = LudoScoreManager.Instance.GetCurrentScore();
            for (var paid = 1; paid <= SingleCoins; paid++)
            {
                (panel.scoreText.Text, panel.rewardCoinText.Text) = ($"{score + paid}", $"{SingleCoins - paid}");
                LetCoinFly(Chest, 0.2f);
                LudoSoundsManager.Instance.PlayCoinSound();
                yield return Wait.Seconds(0.005f);
            }
            panel.rewardCoinText.Text = "";
            LudoScoreManager.Instance.IncreaseCurrentScore(SingleCoins);
            CheckIfEligibleForBonus();
        }
    }
}
