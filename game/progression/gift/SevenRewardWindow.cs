using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>Seven days of gifts, one after the other. A day left out doesn't begin them anew. It pays however it is closed.</summary>
public sealed class SevenRewardWindow : WindowExtend
{
    /// Whoever collects it after midnight still gets the new day's gift.
    readonly DateTime date = App.Host.Now.Date;

    public SevenRewardWindow() => Modal = true;

    /// <summary>The day whose gift is next, from 0. A count that no round has begins a new one.</summary>
    public static int Day => CharModel.inst.rewardDayCount is var day && day >= 0 && day < GlobalData.DAY_REWARD.Count ? day : 0;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        var _frmSevenDayReward = (UISevenDayReward)ContentPane!;
        UIBtnDayReward[] _lstRewardButton =
        [
            _frmSevenDayReward.btnDay1, _frmSevenDayReward.btnDay2, _frmSevenDayReward.btnDay3, _frmSevenDayReward.btnDay4,
            _frmSevenDayReward.btnDay5, _frmSevenDayReward.btnDay6, _frmSevenDayReward.btnDay7,
        ];

        for (var i = 0; i < _lstRewardButton.Length; i++)
        {
            var button = _lstRewardButton[i];
            button.rewardState.SelectedPage = i < Day ? "received" : i == Day ? "today" : "unreceived";
            button.txtDay.Text = i == Day ? GameText._("Today") : string.Format(GameText.SEVEN_REWARD_1, i + 1);
            button.txtRewardNum.Text = $"+{GlobalData.DAY_REWARD[i]}";
        }
        _frmSevenDayReward.txtDay.Text = string.Format(GameText._("Day {0} of 7"), Day + 1);
        _frmSevenDayReward.btnObtain.Click.Add(OnCloseBtnClick);
    }

    protected override void OnCloseBtnClick() => Claim(GlobalData.DAY_REWARD[Day]);

    /// <summary>A video that was watched to its end doubles the gift.</summary>
    public void OnVideoClose(bool param)
    {
        if (param)
            Claim(2 * GlobalData.DAY_REWARD[Day]);
    }

    void Claim(int coins)
    {
        // First, so that it can be seen to go: the coins would cover it.
        Close();
        if (CharModel.inst.HasTakenReward(date))
            return;
        CharModel.inst.UpdateLastRewardTime(date.DayOfYear, true);
        CharModel.inst.UpdateRewardDayCount((Day + 1) % GlobalData.DAY_REWARD.Count, true);
        Rewards.Pay(coins, ObtainType.OT_SEVEN_REWARD, App.Stage.LetSee);
    }
}
