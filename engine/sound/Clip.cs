namespace Parlour.Engine;

/// <summary>A sound that can be played: a score, and its samples once they are rendered.</summary>
public sealed class Clip(string name, Score score)
{
    /// <summary>Samples a second, in one channel.</summary>
    public const int Rate = 48000;

    /// Longer pieces are rendered on another thread: nobody waits for music, and no frame may.
    const float LongestAtOnce = 2;

    Task<float[]>? rendering;

    public string Name => name;

    /// <summary>Seconds.</summary>
    public float Length => score.Length;

    /// <summary>The samples, or null while they are still being rendered.</summary>
    internal float[]? Samples
    {
        get
        {
            rendering ??= Length > LongestAtOnce ? Task.Run(score.Render) : Task.FromResult(score.Render());
            return rendering.IsCompletedSuccessfully ? rendering.Result : null;
        }
    }
}
