namespace Parlour.Dice;

/// <summary>The sounds and the music of dice.</summary>
public sealed class KesSoundManager
{
    readonly SoundEffects effects = new("Sound/Dice/", SoundSwitch.Sounds);

    public KesSoundManager() => effects.Prepare("shake", "dice", "shine", "click", "play");

    public static KesSoundManager Instance => App.One<KesSoundManager>();

    public Playlist Music { get; } =
        new(SoundSwitch.Music, "Sound/Dice/music1", "Sound/Dice/music2", "Sound/Dice/music3") { Volume = 0.5f };

    public void PlaySound(string sound, float volume = 1) => effects.Play(sound, volume);

    /// <summary>Whoever comes back another time hears the music from its beginning.</summary>
    public void Stop()
    {
        effects.Stop();
        Music.Stop();
        Music.Rewind();
    }
}
