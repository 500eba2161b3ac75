namespace Parlour.Engine;

/// <summary>One playing of a clip. Its settings may change while it sounds.</summary>
public sealed class Voice(Clip clip, bool loop)
{
    public Clip Clip => clip;
    public bool Loop => loop;
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool IsPaused { get; set; }

    /// <summary>Its first sample is there. A long piece has to be rendered before.</summary>
    public bool HasBegun { get; internal set; }

    public bool IsPlaying
    {
        get;
        internal set
        {
            field = value;
            // Whoever remembers this voice doesn't mean its music.
            if (!value)
                Samples = null;
        }
    } = true;

    /// <summary>What sounds, perhaps still on its way; null once the voice is silent.</summary>
    internal Task<short[]>? Samples { get; private set; } = clip.Load();

    public void Stop() => IsPlaying = false;
}

/// <summary>Plays clips, several at once.</summary>
public abstract class Speaker : IDisposable
{
    public Voice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false)
    {
        var voice = new Voice(clip, loop) { Volume = volume, Pitch = pitch };
        Start(voice);
        return voice;
    }

    /// <summary>Lets another speaker begin what sounds here, and ends.</summary>
    public void HandOver(Speaker to)
    {
        foreach (var voice in Voices.Where(v => v.IsPlaying))
            to.Start(voice);
        Dispose();
    }

    public abstract IEnumerable<Voice> Voices { get; }
    protected internal abstract void Start(Voice voice);
    protected internal abstract void Step();
    public abstract void Dispose();
}

/// <summary>A speaker without a device. Sounds take their time and can be asked for, but nobody hears them.</summary>
public sealed class SilentSpeaker : Speaker
{
    readonly List<(Voice Voice, double Since)> voices = [];

    /// <summary>The names of all clips that were played, in their order.</summary>
    public List<string> Played { get; } = [];

    /// <summary>How loud and how high the last of them began. A device would sound so before anybody can change it.</summary>
    public (float Volume, float Pitch) LastStart { get; private set; }

    /// <summary>Seconds before a sound begins, as if it had to be rendered first.</summary>
    public double Delay { get; set; }

    public int Playing => voices.Count(v => v.Voice.IsPlaying);
    public override IEnumerable<Voice> Voices => voices.Select(v => v.Voice);

    protected internal override void Start(Voice voice)
    {
        Played.Add(voice.Clip.Name);
        LastStart = (voice.Volume, voice.Pitch);
        voice.HasBegun = Delay == 0;
        voices.Add((voice, App.Time.RealNow + Delay));
    }

    protected internal override void Step()
    {
        foreach (var (voice, since) in voices)
        {
            voice.HasBegun |= App.Time.RealNow >= since;
            if (!voice.Loop && App.Time.RealNow - since > voice.Clip.Length / voice.Pitch)
                voice.IsPlaying = false;
        }
        voices.RemoveAll(v => !v.Voice.IsPlaying);
    }

    public override void Dispose() => voices.Clear();
}

/// <summary>
/// Something that sounds: music, or the effects of one game. While muted it takes no new orders; what plays already
/// goes on unheard.
/// </summary>
public sealed class SoundSource
{
    readonly List<(Voice Voice, float Volume, float Pitch)> voices = [];
    float volume = 1, pitch = 1;
    bool isMuted;

    public bool IsMuted { get => isMuted; set => Apply(() => isMuted = value); }
    public float Volume { get => volume; set => Apply(() => volume = value); }
    public float Pitch { get => pitch; set => Apply(() => pitch = value); }
    public bool IsPlaying => voices.Exists(v => v.Voice.IsPlaying);

    /// <summary>Plays a clip alone; what sounded before stops.</summary>
    public Voice? Play(Clip? clip, bool loop = false)
    {
        if (isMuted || clip == null)
            return null;
        Stop();
        return Add(clip, loop, 1, 1);
    }

    /// <summary>
    /// Plays a clip once, over whatever sounds. Its own volume and pitch count from its first sample on; one that nobody would hear
    /// doesn't begin.
    /// </summary>
    public Voice? PlayOnce(Clip? clip, float volume = 1, float pitch = 1) =>
        isMuted || clip == null || volume * this.volume <= 0 ? null : Add(clip, false, volume, pitch);

    public void Stop()
    {
        voices.ForEach(v => v.Voice.Stop());
        voices.Clear();
    }

    Voice Add(Clip clip, bool loop, float ownVolume, float ownPitch)
    {
        voices.RemoveAll(v => !v.Voice.IsPlaying);
        var voice = App.Host.Speaker.Play(clip, volume * ownVolume, pitch * ownPitch, loop);
        voices.Add((voice, ownVolume, ownPitch));
        return voice;
    }

    void Apply(Action change)
    {
        change();
        foreach (var (voice, ownVolume, ownPitch) in voices)
            (voice.Volume, voice.Pitch) = (isMuted ? 0 : volume * ownVolume, pitch * ownPitch);
    }
}
