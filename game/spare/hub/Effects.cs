namespace Parlour;

/// <summary>A source of particles, as far as its end depends on it. All times are seconds.</summary>
/// <param name="Delay">Before the first particle.</param>
/// <param name="Duration">How long particles are made.</param>
/// <param name="Lifetime">The longest life of one.</param>
/// <param name="Rate">Particles a second; 0 makes all of them at once.</param>
/// <param name="Loops">It never ends.</param>
public readonly record struct Emitter(float Delay, float Duration, float Lifetime, float Rate, bool Loops = false);

/// <summary>Short effects on elements: they end by themselves, or say when they do.</summary>
public static class Effects
{
    /// <summary>The seconds until the last particle is gone; null when that never happens.</summary>
    public static float? ParticleSystemLength(IReadOnlyCollection<Emitter> emitters) =>
        emitters.Any(e => e.Loops) ? null
            : emitters.Select(e => e.Delay + (e.Rate <= 0 ? e.Lifetime : Math.Max(e.Duration, e.Lifetime))).DefaultIfEmpty(0).Max();

    /// <summary>Removes a particle effect when it is over.</summary>
    public static void ParticleAutoDestroy(Element effect, IReadOnlyCollection<Emitter> emitters) =>
        After(effect, emitters, effect.Dispose);

    /// <summary>Hides a particle effect when it is over, so that it can be shown again.</summary>
    public static void ParticleAutoHide(Element effect, IReadOnlyCollection<Emitter> emitters) =>
        After(effect, emitters, () => effect.Visible = false);

    /// <summary>Tells everybody which animation has ended.</summary>
    public static void OnAnimationExit(string effectName) => Message.Send(MsgType.ANIMATION_PLAY_COMPLETE, effectName);

    /// <summary>Lets an element swell and settle.</summary>
    public static void Pop(Element element) =>
        Tween.Run(t => element.SetScale(0.8f + 0.4f * MathF.Sin(t * MathF.PI)), 0.5f).By(Eases.Linear).For(element);

    /// <summary>Leads a piece along the first places of a path, with a hop on each.</summary>
    public static IEnumerable<Wait> MoveAndScale(Element piece, IReadOnlyList<SKPoint> path, int places)
    {
        foreach (var place in path.Take(places))
        {
            var start = new SKPoint(piece.X, piece.Y);
            Tween.Run(t => piece.MoveTo(start.X + (place.X - start.X) * t, start.Y + (place.Y - start.Y) * t), 0.5f).By(Eases.Linear)
                .For(piece);
            Pop(piece);
            yield return Wait.Seconds(0.7f);
        }
    }

    static void After(Element effect, IReadOnlyCollection<Emitter> emitters, Action end)
    {
        if (ParticleSystemLength(emitters) is { } seconds)
            Tween.Run(_ => { }, seconds).For(effect).OnComplete(end);
        else
            Log.Error($"{effect} never ends by itself, so it stays.");
    }
}
