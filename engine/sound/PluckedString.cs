namespace Parlour.Engine;

/// <summary>
/// A string: a burst of sound runs round a loop of one period and softens at each pass. Periods are no whole numbers of samples, so
/// a filter that only delays makes up for the rest; without it the string would be out of tune against all other voices.
/// </summary>
sealed class PluckedString
{
    const int Harmonics = 40;

    /// How strong each harmonic begins. It is the same for all pitches, so that none stands out.
    const float Strength = 0.09f;

    /// How fast it fades, besides what the softening takes.
    const float Fading = 0.8f;

    /// The pitch whose passes soften by the whole mean of two neighbours. Higher strings make more passes, so each does less.
    const float Middle = 262;

    readonly float[] ring;
    readonly float delay, softness, kept;
    int head;
    float last, delayed;

    public PluckedString(float pitch)
    {
        var share = MathF.Pow(Math.Min(1, Middle / pitch), 2.5f);
        (softness, kept) = ((1 - MathF.Sqrt(1 - share)) / 2, MathF.Exp(-Fading / pitch));
        // The softened sound comes late itself, by as much of a sample.
        var period = Clip.Rate / pitch - softness;
        ring = new float[(int)(period - 0.2f)];
        var rest = period - ring.Length;
        delay = (1 - rest) / (1 + rest);

        var random = new Random((int)pitch);
        for (var harmonic = 1; harmonic <= Math.Min(Harmonics, ring.Length / 2 - 1); harmonic++)
        {
            var phase = random.NextSingle() * MathF.Tau;
            for (var i = 0; i < ring.Length; i++)
                ring[i] += Strength * MathF.Cos(MathF.Tau * harmonic * i / ring.Length + phase);
        }
    }

    public float Next(double phase, float time)
    {
        var sample = ring[head];
        var softened = (sample + (last - sample) * softness) * kept;
        last = sample;
        // An all-pass: it lets everything through, but later.
        var passed = delay * softened + delayed;
        delayed = softened - delay * passed;
        ring[head] = passed;
        head = (head + 1) % ring.Length;
        return sample;
    }
}
