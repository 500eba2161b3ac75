using System.Numerics;
using Parlour.UI.Ludo;

namespace Parlour.Ludo;

/// <summary>What flares up on the board for a moment, in a player's colour.</summary>
public static class EffectsManager
{
    /// <summary>On the square that a token has just left.</summary>
    public static void PlayPlayerStepEffect(Component layer, int color, Vector2 point) => Play(layer, color, point, "step", 0.5f);

    /// <summary>Where a token comes home.</summary>
    public static void PlayPlayerWinEffect(Component layer, int color, Vector2 point) => Play(layer, color, point, "home", 2);

    static void Play(Component layer, int color, Vector2 point, string kind, float seconds)
    {
        var effect = layer.AddChild(UISplash.CreateInstance());
        (effect.color.SelectedIndex, effect.kind.SelectedPage) = (color, kind);
        var at = UIToken.OnBoard(point);
        effect.MoveTo(at.X, at.Y);
        Tween.Run(t =>
        {
            effect.SetScale(0.5f + 0.6f * Eases.CubicOut(t));
            effect.Alpha = 2 - 2 * t;
        }, seconds).By(Eases.Linear).For(effect).OnComplete(effect.Dispose);
    }
}
