namespace Parlour.Engine;

/// <summary>One playing of a clip. Its settings may change while it sounds.</summary>
public sealed class Voice(Clip clip, bool loop)
{
    public Clip Clip => clip;
    public bool Loop => loop;
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool IsPaused { get; set; }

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

    protected abstract void Start(Voice voice);
    protected internal abstract void Step();
    public abstract void Dispose();
}

/// <summary>A speaker without a device. Sounds take their time and can be asked for, but nobody hears them.</summary>
public sealed class SilentSpeaker : Speaker
{
    readonly List<(Voice Voice, double Since)> voices = [];

    /// <summary>The names of all clips that were played, in their order.</summary>
    public List<string> Played { get; } = [];

    public int Playing => voices.Count(v => v.Voice.IsPlaying);
    public IEnumerable<Voice> Voices => voices.Select(v => v.Voice);

    protected override void Start(Voice voice)
    {
        Played.Add(voice.Clip.Name);
        voices.Add((voice, App.Time.RealNow));
    }

    protected internal override void Step()
    {
        foreach (var (voice, since) in voices)
            if (!voice.Loop && App.Time.RealNow - since > voice.Clip.Length / voice.Pitch)
                voice.IsPlaying = false;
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
    readonly List<Voice> voices = [];
    float volume = 1, pitch = 1;
    bool isMuted;

    public bool IsMuted { get => isMuted; set => Apply(() => isMuted = value); }
    public float Volume { get => volume; set => Apply(() => volume = value); }
    public float Pitch { get => pitch; set => Apply(() => pitch = value); }
    public bool IsPlaying => voices.Exists(v => v.IsPlaying);

    /// <summary>Plays a clip alone; what sounded before stops.</summary>
    public Voice? Play(Clip? clip, bool loop = false)
    {
        if (isMuted || clip == null)
            return null;
        Stop();
        return Add(clip, loop);
    }

    /// <summary>Plays a clip once, over whatever sounds.</summary>
    public Voice? PlayOnce(Clip? clip) => isMuted || clip == null ? null : Add(clip, false);

    public void Stop()
    {
        voices.ForEach(v => v.Stop());
        voices.Clear();
    }

    Voice Add(Clip clip, bool loop)
    {
        voices.RemoveAll(v => !v.IsPlaying);
        var voice = App.Host.Speaker.Play(clip, volume, pitch, loop);
        voices.Add(voice);
        return voice;
    }

    void Apply(Action change)
    {
        change();
        foreach (var voice in voices)
            (voice.Volume, voice.Pitch) = (isMuted ? 0 : volume, pitch);
    }
}
