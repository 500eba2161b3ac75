namespace Parlour;

/// <summary>
/// A wheel of six prizes. The prize is the player's as soon as the wheel starts; what follows only shows it. So a wheel that is
/// closed while it turns, or a program that ends then, has paid all the same.
/// </summary>
public abstract class WheelWindow : WindowExtend
{
    const float RestSeconds = 0.5f, WindUpSeconds = 0.35f, ShieldSeconds = 0.5f, SightSeconds = 0.8f;

    /// The coins that wait to be shown.
    int booked;
    Component wheel = null!;
    Transition? running;
    Tween? windUp;
    Action? landed;

    protected WheelWindow()
    {
        Modal = true;
        fitType = FitScreen.FullScreen;
    }

    /// <param name="disc">The part that turns.</param>
    /// <param name="prizes">What lies on it.</param>
    protected void Prepare(Component disc, IReadOnlyList<RouletteRewardStruct> prizes)
    {
        for (var i = 0; i < prizes.Count; i++)
            ((TextField)disc.Find($"frmItem{i + 1}.txtReward")!).Text = prizes[i].rewardType switch
            {
                RouletteRewardType.ADD_COIN => prizes[i].rewardCount.ToString(),
                RouletteRewardType.USE_TIP => GameText._("1 hint"),
                _ => "",
            };
        wheel = disc;
        CloseOnBack();
        ContentPane!.Opaque = true;
        // Not the click: the one that starts the wheel would end it, too.
        ContentPane.TouchBegin.Add(Hurry);
    }

    protected override void Update()
    {
        base.Update();
        if (isTopWindow && (App.Input.WentDown(Key.Enter) || App.Input.WentDown(Key.Space)))
            Hurry();
    }

    /// <summary>Turns the wheel until the slot is under the pointer, and then calls back.</summary>
    protected void Spin(int slot, RouletteRewardStruct prize, float delay, Action payout)
    {
        if (prize is { rewardType: RouletteRewardType.ADD_COIN, rewardCount: > 0 })
            Rewards.Owe(booked = prize.rewardCount);

        landed = payout;
        var pane = ContentPane!;
        if (wheel.Rotation % 360 is var rest && rest != 0)
        {
            windUp = Tween.Run(t => wheel.Rotation = rest * (1 - t), WindUpSeconds).By(Eases.QuadInOut).For(wheel);
            delay += WindUpSeconds;
        }
        // Whoever pressed twice to start it wants to see it turn.
        App.Stage.ScreenChanged(delay + SightSeconds);
        running = pane.GetTransition("rotate_star");
        running!.Play(1, delay, () =>
        {
            running = pane.GetTransition($"rotate_over{slot + 1}");
            running?.Play(Land);
        });

        void Land()
        {
            running = null;
            TimeManager.Add(RestSeconds, Finish, false, this);
        }
    }

    protected bool IsTurning => landed != null;

    /// <summary>Hands over the coins that wait to be shown.</summary>
    protected int TakeBooked()
    {
        var coins = booked;
        booked = 0;
        return coins;
    }

    protected void ShowCoins() => Rewards.Show(TakeBooked(), ObtainType.OT_ROULETTE);

    /// <summary>Shows the coins of the last turn, and goes.</summary>
    protected void ShowLastCoins()
    {
        Rewards.Show(TakeBooked(), ObtainType.OT_ROULETTE, ShieldBelow);
        Close();
    }

    /// <summary>For whoever presses once more than the wheel and its last prize needed.</summary>
    protected static void ShieldBelow() => App.Stage.ScreenChanged(ShieldSeconds);

    protected override void OnDispose()
    {
        if (booked > 0)
            Rewards.Credit(booked);
        base.OnDispose();
    }

    /// <summary>A press ends the whole turn, wherever it lands.</summary>
    void Hurry()
    {
        if (!IsTurning)
            return;
        windUp?.Kill(toEnd: true);
        while (running is { Playing: true } part)
            part.Finish();
        TimeManager.Remove(this);
        Finish();
    }

    void Finish()
    {
        var payout = landed;
        landed = null;
        payout?.Invoke();
    }
}
