/*
 * Hands out the prize of a finished spin and decides whether the wheel stays open for another
 * turn. Closing and the end of a video both go through Take, which has RewardHandle give a hint or
 * pay coins and then closes this window. Coins that were booked before are tracked in booked, so
 * that they are neither lost nor paid twice. A second turn is agreed with RouletteWindow through
 * the model's rewardedRouletteCount and a message.
 */
using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>The first wheel's prize: as it is, or bigger after a video.</summary>
public sealed class RouletteRewardWindow : WindowExtend
{
    readonly RouletteRewardStruct _rewardStruct;
    readonly int _rewardIndex;

    /// The coins that the wheel has booked and nobody has shown.
    int booked;
    /// <summary>
    /// Set when a video coin prize earns the extra turn; Take then leaves the wheel open.
    /// </summary>
    bool _isRouletteCountReward;

    public RouletteRewardWindow(int rewardIndex)
    {
        _rewardIndex = rewardIndex;
        _rewardStruct = RouletteDefine.REWARD_LIST[rewardIndex];
        booked = _rewardStruct.rewardType == RouletteRewardType.ADD_COIN ? _rewardStruct.rewardCount : 0;
        Modal = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmRouletteReward = (UIRouletteRewardFrame)ContentPane!;
        _frmRouletteReward.ctrlRewardType.SelectedIndex = _rewardIndex;
        _frmRouletteReward.imgRemoveAd1.Visible = _frmRouletteReward.imgRemoveAd2.Visible =
            _rewardStruct.rewardType == RouletteRewardType.BUY_GOODS;
        _frmRouletteReward.btnReward.Click.Add(OnRewardBtnClick);
    }

    protected override void OnDispose()
    {
        // Reached with a remainder only if PayCoins didn't run; it sets booked to 0 once it has
        // accounted for the coins.
        if (booked > 0)
            Rewards.Credit(booked);
        base.OnDispose();
    }

    /// <summary>The bigger prize asks for a video; there is none to fetch, so the plain one stays on offer.</summary>
    void OnRewardBtnClick()
    {
        // A hint that a video wouldn't increase, say 1 against 1, is handed over at once.
        if (_rewardStruct.rewardType == RouletteRewardType.USE_TIP && _rewardStruct.adRewardCount <= _rewardStruct.rewardCount)
            Take(false);
        else if (_rewardStruct.rewardType != RouletteRewardType.BUY_GOODS)
            Game.ShowConfirmWindow(GameText.COMMON_6, null);
    }

    protected override void OnCloseBtnClick() => Take(false);

    /// <param name="reward">The video was watched to its end.</param>
    public void OnVideoClose(bool reward) => Take(reward);

    void Take(bool video)
    {
        RewardHandle(video);
        Close();
        if (!_isRouletteCountReward)
            WindowManager.Close(WindowId.ROULETTE);
    }

    void RewardHandle(bool video)
    {
        if (!video)
            RouletteModel.inst.notWatchAdCount++;
        switch (_rewardStruct.rewardType)
        {
            case RouletteRewardType.USE_TIP:
                GiveHint(video);
                break;
            case RouletteRewardType.ADD_COIN:
                PayCoins(video);
                break;
        }
    }

    void GiveHint(bool video)
    {
        // A plain count above 0 is enough with or without a video; a plain 0 needs the video and a
        // video count of at least 1. The message that frees the hint goes out from the last
        // callback, after the confirmation and the effect window.
        if (_rewardStruct.rewardCount > 0 || video && _rewardStruct.adRewardCount >= 1)
            Game.ShowConfirmWindow(GameText.COMMON_10, () =>
                WindowManager.Open(WindowId.USE_TIP_EFFECT, null, () => Message.Send(MsgType.FREE_USE_TIP)));
        var daily = DailyDataModel.inst;
        // A hint taken with a video ends the run of coin prizes without one, so ChooseSlot goes
        // back to drawing by chance.
        if (video && daily.rouletteCoinNotWatchAd >= RouletteDefine.ROULETTE_COIN_NOT_WATCH_AD_MAX_COUNT)
            daily.rouletteCoinNotWatchAd = 0;
    }

    void PayCoins(bool video)
    {
        var coins = video ? _rewardStruct.adRewardCount : _rewardStruct.rewardCount;
        // Worked out before the coins are shown, because Take reads it right after this method
        // returns.
        if (video)
            _isRouletteCountReward = !RouletteModel.inst.rewardedRouletteCount;
        else
            DailyDataModel.inst.rouletteCoinNotWatchAd++;

        // Just the difference is new: with 50 booked and 100 for the video, 50 more are owed while
        // all 100 are shown. Without the video the difference is 0.
        Rewards.Owe(coins - booked);
        booked = 0;
        Rewards.Show(coins, ObtainType.OT_ROULETTE, OnCoinsClosed);
    }

    /// <summary>A coin prize with a video wins another turn, once.</summary>
    void OnCoinsClosed()
    {
        if (!_isRouletteCountReward)
        {
            WindowManager.Close(WindowId.ROULETTE);
            return;
        }
        // Set before the wheel is released, so a second video prize in the same wheel window finds
        // it true and wins no further turn.
        RouletteModel.inst.rewardedRouletteCount = true;
        Message.Send(MsgType.REWARD_ROULETTE_COUNT);
    }
}
