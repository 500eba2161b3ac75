using Parlour.UI.Common;

namespace Parlour;

/// <summary>A handful of coins that fly to a purse. It takes no presses and goes by itself.</summary>
public sealed class CoinEffectWindow(Element purse) : WindowExtend
{
    /// <summary>When the first and the last coin of the layout's flight land, in seconds.</summary>
    public const float FirstLands = 0.58f, LastLands = 0.88f;

    protected override void OnInit()
    {
        base.OnInit();
        Touchable = false;
        Motions = WindowMotion.None;
        var coins = (UICoinMoveFrame)ContentPane!;
        var (start, end) = (Middle(coins.icon1), Middle(purse));
        coins.coin_anim.SetValue("purse", new(end.X - start.X, end.Y - start.Y));
        coins.coin_anim.Play(Close);
        PlaySound();
    }

    public static void PlaySound() => SoundTool.inst.PlaySoundEffect(GamePath.SOUND + "Common/coin_move");

    static SKPoint Middle(Element element) => element.LocalToGlobal(new SKPoint(element.Width / 2, element.Height / 2));
}
