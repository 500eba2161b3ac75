namespace Parlour.UI.Common;

/// <summary>The hand that shows how to play.</summary>
public partial class UICommonGuideFrame
{
    /// It shows the way now and then. Without a rest it would also keep the whole program at work.
    const float Breath = 3;

    /// <summary>Presses at the first place, goes on through all others and lifts, again and again.</summary>
    /// <param name="way">The places.</param>
    /// <param name="seconds">The time from one place to the next.</param>
    /// <param name="rest">The time at the last place before it lifts.</param>
    public Sequence Trace(SKPoint[] way, float seconds = 0.15f, float rest = 0.5f)
    {
        MoveTo(way[0].X, way[0].Y);
        var steps = Tween.Sequence().Call(() =>
        {
            MoveTo(way[0].X, way[0].Y);
            tClick.Play();
        }).Pause(0.5f);
        foreach (var at in way.Skip(1))
            steps.Append(Tween.To(() => new SKPoint(X, Y), p => MoveTo(p.X, p.Y), at, seconds).By(Eases.Linear));
        return steps.Pause(rest).Call(() => tClick1.Play()).Pause(Breath).Loop(-1).For(this);
    }
}
