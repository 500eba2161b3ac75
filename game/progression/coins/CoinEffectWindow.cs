using Parlour.UI.Common;

namespace Parlour;

/// <summary>A handful of coins that fly to the purse. It takes no presses and goes by itself.</summary>
public abstract class FlightWindow : WindowExtend
{
    protected override void OnInit()
    {
        base.OnInit();
        Touchable = false;
        Motions = WindowMotion.None;
        Flight.Play(Close);
        SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Common/coin_move");
    }

    protected abstract Transition Flight { get; }
}

/// <summary>Follows coins that were won.</summary>
public sealed class CoinEffectWindow : FlightWindow
{
    protected override Transition Flight => ((UICoinMoveFrame)ContentPane!).coin_anim;
}

/// <summary>Follows the reward of an achievement.</summary>
public sealed class AchievementEffectWindow : FlightWindow
{
    protected override Transition Flight => ((UIAchievementRewardMoveFrame)ContentPane!).coin_anim;
}
