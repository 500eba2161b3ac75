/*
 * Runs the daily wheel in a circle through the shared RouletteModel. The button asks the
 * controller, which lets the proxy draw only if a turn is left; the proxy writes the slot to the
 * model, and the model's event makes this window spin. Once the wheel has stopped, the window
 * shows the prize. Coins from the day's first turn then set the model's extra-turn flag, whose
 * event enables the button again.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>The wheel that turns once a day, and once more after it has won coins.</summary>
public sealed class Roulette2Window : WheelWindow
{
    readonly Roulette2Controller _roulette2Controller = new();

    UIRoulette2Frame _frmRoulette2 = null!;

    protected override void OnInit()
    {
        base.OnInit();
        _frmRoulette2 = (UIRoulette2Frame)ContentPane!;
        Prepare(_frmRoulette2.frmItems, RouletteDefine.REWARD_LIST2);
        _frmRoulette2.btnBack.Click.Add(OnCloseBtnClick);
        _frmRoulette2.btnStartRoulette.Click.Add(_roulette2Controller.StartRoulette);
        RouletteModel.inst.AddListener(RouletteEvent.REWARD_UPDATE, ShowRouletteReward);
        RouletteModel.inst.AddListener(RouletteEvent.REWARD_ROULETTE_COUNT_UPDATE, OnRewardRouletteCountUpdate);
        // Has to follow the listeners: writing the flag raises the event that sets the page and
        // the button for the turns still left, even if the flag keeps its value.
        _roulette2Controller.Roulette2WindowOpenedHandle();
    }

    protected override void OnDispose()
    {
        // The model doesn't belong to this window and would otherwise go on calling it after its
        // end.
        RouletteModel.inst.RemoveListener(RouletteEvent.REWARD_UPDATE, ShowRouletteReward);
        RouletteModel.inst.RemoveListener(RouletteEvent.REWARD_ROULETTE_COUNT_UPDATE, OnRewardRouletteCountUpdate);
        base.OnDispose();
    }

    static RouletteRewardStruct Prize => RouletteDefine.REWARD_LIST2[RouletteModel.inst.rewardIndex];

    void ShowRouletteReward(object? _)
    {
        _frmRoulette2.btnStartRoulette.Enabled = false;
        // The hint is free from now on, whatever happens to the wheel.
        if (Prize.rewardType == RouletteRewardType.USE_TIP)
            CharModel.inst.AddFreeTipCnt();
        Spin(RouletteModel.inst.rewardIndex, Prize, 0, ShowRewardConfirm);
    }

    void ShowRewardConfirm()
    {
        if (Prize.rewardType == RouletteRewardType.USE_TIP)
        {
            Game.ShowConfirmWindow(GameText._("You won a free hint for any puzzle."), ShieldBelow, hasLamp: true);
            Close();
            return;
        }

        // The flag is still false after the day's first turn and true after the extra one. Say the
        // first wins 40: they are shown and the button comes back. If the second wins 30, they are
        // shown and the window closes.
        if (RouletteModel.inst.rewardedRouletteCount)
        {
            ShowLastCoins();
            return;
        }
        ShowCoins();
        _roulette2Controller.RewardRouletteCount();
    }

    void OnRewardRouletteCountUpdate(object? _)
    {
        _frmRoulette2.ctrlRewardRouletteCount.SelectedIndex = RouletteModel.inst.rewardedRouletteCount ? 1 : 0;
        // After a first turn with coins this is true, because UseTurn has already stored the extra
        // turn.
        _frmRoulette2.btnStartRoulette.Enabled = RouletteModel.inst.CanTurn;
    }
}

public sealed class Roulette2Controller
{
    /// <summary>An extra turn that was won before the wheel was left is still there.</summary>
    public void Roulette2WindowOpenedHandle() => RouletteModel.inst.rewardedRouletteCount = RouletteModel.inst.HasExtraTurn;

    public void StartRoulette()
    {
        if (RouletteModel.inst.CanTurn)
            Roulette2ModelProxy.inst.GenerateReward();
    }

    public void RewardRouletteCount() => Roulette2ModelProxy.inst.RewardRouletteCount();
}

public sealed class Roulette2ModelProxy
{
    public static Roulette2ModelProxy inst => App.One<Roulette2ModelProxy>();

    /// <summary>Draws a prize and uses the turn up, both in the same moment.</summary>
    public void GenerateReward()
    {
        var slot = RouletteDefine.Pick(RouletteDefine.REWARD_LIST2);
        // The turn must be used up before rewardIndex is written, since that write starts the
        // wheel. On the day's first turn slot 3, 30 coins, leaves an extra turn; slot 2, a hint,
        // leaves none.
        RouletteModel.inst.UseTurn(RouletteDefine.REWARD_LIST2[slot].rewardType == RouletteRewardType.ADD_COIN);
        RouletteModel.inst.rewardIndex = slot;
    }

    public void RewardRouletteCount() => RouletteModel.inst.rewardedRouletteCount = true;
}
