namespace Parlour;

/// <summary>
/// The hub's own sounds: tracks, single effects of which one sounds at a time, and effects that may overlap. Each is known by
/// its place in its list.
/// </summary>
public sealed class Sound : SceneObject
{
    public const int Click = 0, Reward = 1;

    /// Of one overlapping effect that many sound at once.
    const int MAXFXLOOP = 3;

    sealed class Current
    {
        public Sound? Player;
    }

    sealed class Track(string path)
    {
        readonly SoundSource source = new();

        public bool IsPlaying => source.IsPlaying;
        public void Play(bool loop = false) => source.Play(Resources.Sound(path), loop);
        public void Stop() => source.Stop();
    }

    readonly Track[] SoundBG, SourceSFX, SourceFXLoop;

    public Sound() : this([], ["Sound/Hub/click", "Sound/Hub/coins"], []) { }

    /// <param name="tracks">The paths of the background tracks.</param>
    /// <param name="single">Those of the single effects.</param>
    /// <param name="overlapping">Those of the effects that may sound several times at once.</param>
    public Sound(string[] tracks, string[] single, string[] overlapping)
    {
        SoundBG = [.. tracks.Select(path => new Track(path))];
        SourceSFX = [.. single.Select(path => new Track(path))];
        SourceFXLoop = [.. overlapping.SelectMany(path => Enumerable.Range(0, MAXFXLOOP).Select(_ => new Track(path)))];
    }

    /// <summary>The player that came last.</summary>
    public static Sound Instance => App.One<Current>().Player ?? App.Scenes.Add(new Sound());

    public bool SoundMusic { get; set; } = true;
    public bool SoundSfx { get; set; } = true;

    /// The player's one switch for all sound counts here too.
    static bool IsMuted => SoundTool.inst.IsMute();

    protected override void Created()
    {
        Keep();
        var current = App.One<Current>();
        if (current.Player is { } last)
            last.Start(last.EndWhenSilent());
        current.Player = this;
    }

    public void PlaySoundBG(int index)
    {
        if (!SoundMusic || IsMuted || SoundBG[index].IsPlaying)
            return;
        SoundBGALLStop();
        SoundBG[index].Play(loop: true);
    }

    public void SoundBGALLStop() => Array.ForEach(SoundBG, track => track.Stop());
    public void SoundBGStop(int index) => SoundBG[index].Stop();

    /// <summary>Plays a single effect from its beginning; whichever sounded stops.</summary>
    public void PlaySoundFX(int index)
    {
        if (!SoundSfx || IsMuted)
            return;
        SoundSFXALLStop();
        SourceSFX.ElementAtOrDefault(index)?.Play();
    }

    /// <summary>Praise, blame and a step on: each in several voices, where the list has them, so that none tires.</summary>
    public static void PlaySoundRight() => PlayAny(0, 5);
    public static void PlaySoundWrong() => PlayAny(6, 12);
    public static void PlaySoundTiep() => PlayAny(13, 17);

    static void PlayAny(int first, int last) => Instance.PlaySoundFX(Random.Shared.Next(first, last + 1));

    public void SoundSFXALLStop() => Array.ForEach(SourceSFX, track => track.Stop());

    /// <summary>Plays a single effect later, beside whatever sounds then.</summary>
    public void PlaySoundFXdelay(int index, float time) => Start(Later(index, time));

    IEnumerable<Wait> EndWhenSilent()
    {
        while (SoundBG.Concat(SourceSFX).Concat(SourceFXLoop).Any(track => track.IsPlaying))
            yield return Wait.NextFrame;
        Destroy();
    }

    IEnumerable<Wait> Later(int index, float time)
    {
        if (!SoundSfx)
            yield break;
        yield return Wait.Seconds(time);
        if (!IsMuted && !SourceSFX[index].IsPlaying)
            SourceSFX[index].Play();
    }

    /// <summary>Plays an overlapping effect once more, unless it sounds often enough already.</summary>
    public void PlaySoundFXLoop(int index)
    {
        if (SoundSfx && !IsMuted)
            SourceFXLoop.Skip(index * MAXFXLOOP).Take(MAXFXLOOP).FirstOrDefault(copy => !copy.IsPlaying)?.Play();
    }
}
