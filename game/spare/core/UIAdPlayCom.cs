namespace Parlour.UI.Common;

/// <summary>Asks for a rating, in the shape of a video button. It can also pay for a video that was watched in a game.</summary>
public partial class UIAdPlayCom
{
    const int VideoCoins = 25, RichEnough = 300;

    /// <summary>What the next video of the day is worth: the first most, the later ones less and less.</summary>
    public static int AchieveCoinCnt => DailyDataModel.inst.WatchVideoCntInGame switch
    {
        1 => 60,
        <= 3 => Random.Shared.Next(40, 51),
        <= 6 => Random.Shared.Next(30, 41),
        _ => Random.Shared.Next(20, 31),
    };

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        txtCnt.Text = "rate";
        Click.Add(AppTool.OpenScorePage);
    }

    public static void OnVideoClose(bool rewarded)
    {
        if (!rewarded)
            return;
        Rewards.Pay(VideoCoins, ObtainType.OT_GAME_VIDEO);
        DailyDataModel.inst.WatchOneVideoInGame();
    }

    /// <summary>Offers the video only to players who are short of coins.</summary>
    public void UpdatePolicyAView()
    {
        gTimes.Visible = false;
        Touchable = CharModel.inst.gold < RichEnough;
        ctrlState.SelectedPage = Touchable ? "ready" : "off";
    }
}
