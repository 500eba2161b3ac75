namespace Parlour.Domino;

/// <summary>The sounds and the music of Domino.</summary>
public sealed class DominoSoundManager
{
    static readonly string[] Tracks = ["Sound/Domino/music1", "Sound/Domino/music2", "Sound/Domino/music3"];

    readonly SoundEffects effects = new("Sound/Domino/", SoundSwitch.Sounds, sources: 3) { Volume = 0.8f, CutsOldest = true };

    public DominoSoundManager()
    {
        effects.Prepare("domino1", "domino2", "domino3", "domino4", "match", "hint");
        var first = Random.Shared.Next(Tracks.Length);
        Music = new(SoundSwitch.Music, [.. Tracks[first..], .. Tracks[..first]]) { Volume = 0.5f };
    }

    public static DominoSoundManager Instance => App.One<DominoSoundManager>();

    public Playlist Music { get; }

    /// <param name="sound">A name of the folder's, or "domino" for one of the four ways in which a tile touches the table.</param>
    public void PlaySound(string sound) => effects.Play(sound == "domino" ? $"domino{Random.Shared.Next(1, 5)}" : sound);

    public void Stop()
    {
        effects.Stop();
        Music.Stop();
    }
}
