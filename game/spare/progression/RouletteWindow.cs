/*
 * Runs the wheel that the player starts by hand. A press picks a slot, spins to it and then opens
 * the reward window with that slot. The start button stays disabled from then on, unless
 * REWARD_ROULETTE_COUNT arrives from the reward window and grants another turn.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>The wheel whose prizes a video makes bigger.</summary>
public sealed class RouletteWindow : WheelWindow
{
    UIRouletteFrame _frmRoulette = null!;
    int slot;

    protected override void OnInit()
    {
        base.OnInit();
        _frmRoulette = (UIRouletteFrame)ContentPane!;
        Prepare(_frmRoulette.frmItems, RouletteDefine.REWARD_LIST);
        // Each opening of the wheel may win one extra turn anew.
        RouletteModel.inst.rewardedRouletteCount = false;
        _frmRoulette.btnBack.Click.Add(OnCloseBtnClick);
        _frmRoulette.btnStartRoulette.Click.Add(OnStartRoulette);
        Message.AddListener(MsgType.REWARD_ROULETTE_COUNT, OnRewardRouletteCount, this);
    }

    protected override void OnDispose()
    {
        // A hint that nobody could show yet is kept for the next puzzle.
        if (IsTurning && RouletteDefine.REWARD_LIST[slot] is { rewardType: RouletteRewardType.USE_TIP, rewardCount: > 0 })
            CharModel.inst.AddFreeTipCnt();
        base.OnDispose();
    }

    void OnStartRoulette()
    {
        _frmRoulette.btnStartRoulette.Enabled = false;
        // Kept in a field because OnDispose needs it if the window goes while the wheel is
        // turning.
        slot = ChooseSlot();
        Spin(slot, RouletteDefine.REWARD_LIST[slot], 0, () =>
        {
            // Precedes the opening because the reward window counts the same coins as booked from
            // its constructor on.
            TakeBooked();
            WindowManager.Open(WindowId.ROULETTE_REWARD, null, slot);
        });
    }

    static int ChooseSlot()
    {
        // The key's presence is what counts, not the 0 stored in it: the first spin gets a fixed
        // slot, later ones don't.
        if (!App.Store.Has(PrefsDef.IS_FIRST_ROULETTE_REWARD))
        {
            App.Store.Set(PrefsDef.IS_FIRST_ROULETTE_REWARD, 0);
            return RouletteDefine.FIRST_REWARD;
        }
        // Coin prizes taken without a video raise this count; at the limit the slot is fixed
        // instead of drawn, until a hint taken with a video resets it.
        return DailyDataModel.inst.rouletteCoinNotWatchAd >= RouletteDefine.ROULETTE_COIN_NOT_WATCH_AD_MAX_COUNT
            ? RouletteDefine.ROULETTE_COIN_NOT_WATCH_AD_REWARD : RouletteDefine.Pick(RouletteDefine.REWARD_LIST);
    }

    void OnRewardRouletteCount(object? _)
    {
        _frmRoulette.ctrlRewardRouletteCount.SelectedIndex = 1;
        _frmRoulette.btnStartRoulette.Enabled = true;
    }
}
