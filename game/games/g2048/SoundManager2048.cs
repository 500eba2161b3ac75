/*
 * Gives 2048 its effects and its playlist, each under its own switch, through one shared instance.
 */
namespace Parlour.G2048;

/// <summary>The sounds and the music of 2048.</summary>
public sealed class SoundManager2048
{
    readonly SoundEffects effects = new("Sound/G2048/", SoundSwitch.Sounds);

    public SoundManager2048() => effects.Prepare("move", "merge", "merge2", "toggle", "best");

    public static SoundManager2048 Instance => App.One<SoundManager2048>();

    public Playlist Music { get; } =
        new(SoundSwitch.Music, "Sound/G2048/music1", "Sound/G2048/music2", "Sound/G2048/music3") { Volume = 0.5f };

    /// <summary>
    /// Callers name the occasion, and four of them share one clip: "close" at 0.5 plays "toggle" at
    /// 0.5. Other names go through unchanged.
    /// </summary>
    public void PlaySound(string sound, float volume) =>
        effects.Play(sound is "pop" or "change" or "close" or "lost" ? "toggle" : sound, volume);

    public void Stop()
    {
        effects.Stop();
        Music.Stop();
    }
}
