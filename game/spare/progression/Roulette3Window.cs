/*
 * Draws a prize as soon as the window opens and spins the wheel to it. OnInit starts the draw
 * through the controller and the proxy, which put the slot into the shared RouletteModel;
 * REWARD_UPDATE then leads to ShowRouletteReward, which reads the slot back and spins.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>The wheel that turns by itself, pays coins and goes.</summary>
public sealed class Roulette3Window : WheelWindow
{
    const float StartsAfter = 1;

    readonly Roulette3Controller _roulette3Controller = new();

    protected override void OnInit()
    {
        base.OnInit();
        Prepare(((UIRoulette3Frame)ContentPane!).frmItems, RouletteDefine.REWARD_LIST3);
        RouletteModel.inst.AddListener(RouletteEvent.REWARD_UPDATE, ShowRouletteReward);
        // Stays last: the wheel must be prepared and the listener in place before the draw changes
        // the model.
        _roulette3Controller.Roulette3WindowOpenedHandle();
    }

    protected override void OnDispose()
    {
        // The model is shared beyond this window, so a listener left on it could call a disposed
        // wheel.
        RouletteModel.inst.RemoveListener(RouletteEvent.REWARD_UPDATE, ShowRouletteReward);
        base.OnDispose();
    }

    void ShowRouletteReward(object? _)
    {
        var slot = RouletteModel.inst.rewardIndex;
        Spin(slot, RouletteDefine.REWARD_LIST3[slot], StartsAfter, ShowLastCoins);
    }
}

public sealed class Roulette3Controller
{
    public void Roulette3WindowOpenedHandle() => StartRoulette();

    public void StartRoulette() => Roulette3ModelProxy.inst.GenerateReward();
}

public sealed class Roulette3ModelProxy
{
    public static Roulette3ModelProxy inst => App.One<Roulette3ModelProxy>();

    public void GenerateReward() => RouletteModel.inst.rewardIndex = RouletteDefine.Pick(RouletteDefine.REWARD_LIST3);
}
