namespace Parlour.Engine;

/// <summary>How a movement spreads over its time: from 0 at 0 to 1 at 1.</summary>
public delegate float Ease(float t);

/// <summary>The eases by name. Layouts use the same names, beginning with a small letter.</summary>
public static class Eases
{
    public static readonly Ease Linear = t => t;
    public static readonly Ease QuadIn = t => t * t;
    public static readonly Ease QuadOut = t => t * (2 - t);
    public static readonly Ease QuadInOut = InOut(QuadIn);
    public static readonly Ease CubicIn = t => t * t * t;
    public static readonly Ease CubicOut = Out(CubicIn);
    public static readonly Ease CubicInOut = InOut(CubicIn);
    public static readonly Ease QuartIn = t => t * t * t * t;
    public static readonly Ease QuartOut = Out(QuartIn);
    public static readonly Ease SineIn = t => 1 - MathF.Cos(t * MathF.PI / 2);
    public static readonly Ease SineOut = Out(SineIn);
    public static readonly Ease SineInOut = InOut(SineIn);
    public static readonly Ease BackIn = Back(1.70158f);
    public static readonly Ease BackOut = Out(BackIn);
    public static readonly Ease BackInOut = InOut(BackIn);
    /// <summary>Overshoots by three hundredths: how a dialog lands.</summary>
    public static readonly Ease SoftBackOut = Out(Back(0.95f));

    static readonly Dictionary<string, Ease> ByName = typeof(Eases).GetFields()
        .Where(f => f.FieldType == typeof(Ease))
        .ToDictionary(f => f.Name, f => (Ease)f.GetValue(null)!, StringComparer.OrdinalIgnoreCase);

    public static Ease Get(string name) =>
        ByName.TryGetValue(name, out var ease) ? ease : throw new FormatException($"there is no ease \"{name}\"");

    /// <summary>An ease that begins by leaning back.</summary>
    public static Ease Back(float overshoot) => t => t * t * ((overshoot + 1) * t - overshoot);

    /// <summary>
    /// Moves evenly in the first share of its time and rests afterwards. It is for what stirs without end: a screen that changes in
    /// every frame keeps the machine busy.
    /// </summary>
    public static Ease Early(float share) => t => Math.Min(1, t / share);

    /// <summary>The same movement, run backwards.</summary>
    public static Ease Out(Ease ease) => t => 1 - ease(1 - t);

    static Ease InOut(Ease ease) => t => t < 0.5f ? ease(t * 2) / 2 : 1 - ease(2 - t * 2) / 2;
}

/// <summary>A curve through keys, as data. It may overshoot, and need not end at 1.</summary>
public sealed class Curve(params (float Time, float Value)[] keys)
{
    /// <summary>It rests for a moment at every key, so it never goes beyond them.</summary>
    public bool RestsAtKeys { get; init; }

    /// <summary>The value at a time, with smooth bends through the keys; level before the first and after the last.</summary>
    public float At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        var i = Array.FindIndex(keys, k => k.Time > time);
        var (a, b) = (keys[i - 1], keys[i]);
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        float Slope(int k) => RestsAtKeys || k == 0 || k == keys.Length - 1 ? 0
            : (keys[k + 1].Value - keys[k - 1].Value) / (keys[k + 1].Time - keys[k - 1].Time) * span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * Slope(i - 1)
             + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * Slope(i);
    }

    public static implicit operator Ease(Curve curve) => curve.At;
}
