namespace Parlour.Engine;

/// <summary>A sound that can be played: a score, and its samples once they are rendered.</summary>
public sealed class Clip(string name, Score score)
{
    /// <summary>Samples a second, in one channel.</summary>
    public const int Rate = 48000;

    /// Longer ones are music. A minute of it takes 12 MB, so its samples go when nobody plays it.
    const float LongestKept = 20;

    readonly WeakReference<float[]> music = new([]);
    Task<float[]>? rendering;

    public string Name => name;

    /// <summary>Seconds.</summary>
    public float Length => score.Length;

    /// <summary>Begins to render, so that the first playing comes at once.</summary>
    public void Prepare() => rendering ??= Task.Run(score.Render);

    /// <summary>Renders the whole piece, for whoever wants to measure it.</summary>
    public float[] Render() => score.Render();

    /// <summary>The samples, or null while they are still being rendered.</summary>
    internal float[]? Samples
    {
        get
        {
            if (music.TryGetTarget(out var kept) && kept.Length > 0)
                return kept;
            // Never in the frame that asks: it would stutter.
            Prepare();
            if (!rendering!.IsCompletedSuccessfully)
                return null;
            var samples = rendering.Result;
            if (Length > LongestKept)
            {
                music.SetTarget(samples);
                rendering = null;
            }
            return samples;
        }
    }
}
