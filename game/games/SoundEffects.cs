namespace Parlour;

/// <summary>
/// The sound effects of a board game by name.
/// As many sound at once as it has sources; one more takes the last one's place.
/// </summary>
/// <param name="folder">Where its sounds lie, such as "Sound/G2048/".</param>
/// <param name="isOn">The game's switch.</param>
/// <param name="sources">How many may sound at once.</param>
public sealed class SoundEffects(string folder, SoundSwitch isOn, int sources = 2)
{
    readonly SoundSource[] players = [.. Enumerable.Range(0, sources).Select(_ => new SoundSource())];
    readonly Onsets onsets = new();
    int next;

    /// <summary>One sound too many ends the oldest, not the last.</summary>
    public bool CutsOldest { get; init; }

    /// <summary>The game's own volume, over that of each sound.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Makes sounds ready that come in the middle of a motion.</summary>
    public void Prepare(params string[] sounds)
    {
        foreach (var sound in sounds)
            Resources.Sound(folder + sound)?.Prepare();
    }

    /// <summary>Plays a sound, but not twice in one frame.</summary>
    public void Play(string sound, float volume = 1, float pitch = 1)
    {
        if (!isOn.IsOn || !onsets.Begin(sound))
            return;
        var player = CutsOldest ? players[next = (next + 1) % sources] : Array.Find(players, p => !p.IsPlaying) ?? players[^1];
        (player.Volume, player.Pitch) = (volume * Volume, pitch);
        player.Play(Resources.Sound(folder + sound));
    }

    public void Stop() => Array.ForEach(players, player => player.Stop());
}

/// <summary>The music of a board game: its tracks one after another, with a pause between them, for as long as the game is open.</summary>
public sealed class Playlist(SoundSwitch isOn, params string[] tracks)
{
    readonly SoundSource player = new();
    int next;
    Routine? playing;

    public float Volume { get => player.Volume; set => player.Volume = value; }

    /// <summary>Seconds of silence between two tracks.</summary>
    public float Pause { get; set; } = 1;

    /// <summary>Starts when the game is entered, and plays on while it only changes its scene.</summary>
    public void Enter()
    {
        if (playing is not { IsRunning: true })
            Play();
    }

    /// <summary>
    /// A switch was turned, either one: that of the effects may have ended the silence of all of Parlour, and then music is to be heard.
    /// </summary>
    public void Follow()
    {
        if (isOn.IsOn)
            Enter();
        else
            Stop();
    }

    /// <summary>Plays the next track at once, and the others after it.</summary>
    public void Play()
    {
        Stop();
        if (isOn.IsOn)
            playing = App.Routines.Start(Tracks(), this);
    }

    public void Stop()
    {
        playing?.Stop();
        player.Stop();
    }

    /// <summary>Lets the first track be the next one.</summary>
    public void Rewind() => next = 0;

    IEnumerable<Wait> Tracks()
    {
        while (true)
        {
            player.Play(Resources.Sound(tracks[next]));
            next = (next + 1) % tracks.Length;
            while (player.IsPlaying)
                yield return Wait.NextFrame;
            yield return Wait.RealSeconds(Pause);
        }
    }
}
