namespace Parlour.UI.Common;

/// <summary>The hand that shows how to play.</summary>
public partial class UICommonGuideFrame
{
    /// It shows the way now and then. Without a rest it would also keep the whole program at work.
    const float Breath = 3;
    const float Fade = 0.15f;

    /// <summary>Presses at the first place, goes on through all others and lifts, again and again.</summary>
    /// <param name="way">The places.</param>
    /// <param name="seconds">The time from one place to the next.</param>
    /// <param name="rest">The time at the last place before it lifts.</param>
    /// <param name="press">The time at the first place before it goes.</param>
    public Sequence Trace(SKPoint[] way, float seconds = 0.15f, float rest = 0.5f, float press = 0.5f)
    {
        var isTap = way.Length == 1;
        // It may point there already: then it stays in sight.
        if (!isTap && way[0] != new SKPoint(X, Y))
            Alpha = 0;
        MoveTo(way[0].X, way[0].Y);
        var steps = Tween.Sequence().Call(() =>
        {
            MoveTo(way[0].X, way[0].Y);
            tClick.Play();
        }).Append(Tween.Run(t => Alpha = Math.Max(Alpha, t), Fade).By(Eases.Linear)).Pause(press - Fade);
        foreach (var at in way.Skip(1))
            steps.Append(Tween.To(() => new SKPoint(X, Y), p => MoveTo(p.X, p.Y), at, seconds).By(Eases.Linear));
        steps.Pause(rest).Call(() => tClick1.Play()).Pause(Breath - Fade);
        // A leap back to the beginning would look like a part of the way.
        return steps.Append(Tween.Run(t => Alpha = isTap ? 1 : 1 - t, Fade).By(Eases.Linear)).Loop(-1).For(this);
    }
}
