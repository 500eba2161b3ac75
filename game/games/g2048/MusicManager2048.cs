namespace Parlour.G2048;

/// <summary>The music of 2048: a few tracks one after another, for as long as the game is open.</summary>
public sealed class MusicManager2048
{
    static readonly string[] clips = ["Sound/G2048/music1", "Sound/G2048/music2", "Sound/G2048/music3"];

    readonly SoundSource AS = new() { Volume = 0.5f };
    int currentClip;
    Routine? co;

    public static MusicManager2048 Instance => App.One<MusicManager2048>();

    /// <summary>Starts when the game is entered, and plays on while it only changes its scene.</summary>
    public void Enter()
    {
        if (co is not { IsRunning: true })
            PlayMusic();
    }

    /// <summary>Plays the next track at once, and the others after it.</summary>
    public void PlayMusic()
    {
        StopMusic();
        if (StaticData2048.inst._hasMusic)
            co = App.Routines.Start(Play(), this);
    }

    public void StopMusic()
    {
        co?.Stop();
        AS.Stop();
    }

    IEnumerable<Wait> Play()
    {
        while (true)
        {
            AS.Play(Resources.Sound(clips[currentClip]));
            currentClip = (currentClip + 1) % clips.Length;
            while (AS.IsPlaying)
                yield return Wait.NextFrame;
            yield return Wait.RealSeconds(1);
        }
    }
}
