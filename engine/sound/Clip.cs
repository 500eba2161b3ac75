using System.Runtime.InteropServices;

namespace Parlour.Engine;

/// <summary>A sound that can be played: a score, and its samples once they are rendered.</summary>
public sealed class Clip(string name, Score score)
{
    /// <summary>Samples a second, in one channel.</summary>
    public const int Rate = 48000;

    /// Longer ones are music. A minute of it takes 6 MB, so its samples go when nobody plays it.
    const float LongestKept = 20;

    /// What nobody waits for begins so many milliseconds later: the first pictures of a game that opens need all cores.
    const int Patience = 400;

    readonly Lock loading = new();
    readonly WeakReference<Task<short[]>?> music = new(null);
    Task<short[]>? sound;

    public string Name => name;

    /// <summary>Seconds.</summary>
    public float Length => score.Length;

    /// <summary>Renders soon, so that the first playing comes at once. One that is wanted before renders without delay.</summary>
    public void Prepare() => Task.Delay(Patience).ContinueWith(_ => Load());

    /// <summary>Renders the whole piece, in whole numbers: nobody hears the difference, and it takes half the room.</summary>
    public unsafe short[] Render()
    {
        // The managed heap would keep the room for a whole piece of music long after it is done.
        var memory = NativeMemory.AllocZeroed((nuint)score.Count, sizeof(float));
        try
        {
            var mix = new Span<float>(memory, score.Count);
            score.Render(mix);

            var samples = new short[mix.Length];
            for (var i = 0; i < samples.Length; i++)
                samples[i] = (short)MathF.Round(Math.Clamp(mix[i], -1, 1) * short.MaxValue);
            return samples;
        }
        finally
        {
            NativeMemory.Free(memory);
        }
    }

    /// <summary>
    /// The samples, or what renders them: never in the frame that asks, for it would stutter. Whoever plays music holds on to them.
    /// </summary>
    internal Task<short[]> Load()
    {
        lock (loading)
        {
            if (sound != null)
                return sound;
            if (Length <= LongestKept)
                return sound = Task.Run(Render);

            if (music.TryGetTarget(out var playing))
                return playing;
            var rendering = Task.Delay(Patience).ContinueWith(_ => Render());
            music.SetTarget(rendering);
            return rendering;
        }
    }
}
