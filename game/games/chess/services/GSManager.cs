namespace Parlour.Chess;

/// <summary>
/// The sounds of chess: effects, and music that changes with the scene. Two volumes of the player rule them, under Parlour's own
/// switch.
/// </summary>
public sealed class GSManager
{
    const string Folder = "Sound/Chess/";

    /// The tracks are made as loud as the effects, and should lie under them.
    const float MusicShare = 0.5f;

    readonly SoundSource sfxSource = new(), musicSource = new();
    readonly Random random = new();
    string? playing;
    int randomMusicIndex;
    float volume;
    Tween? fade;
    Routine? watcher;
    Voice? track;

    public GSManager()
    {
        randomMusicIndex = random.Next(GameConfig.randomMusic.Length);
        SoundTool.inst.AddListener(SoundEvent.MUTE_UPDATE, _ => FollowParlour());
        sfxSource.IsMuted = SoundTool.inst.IsMute();
    }

    public static GSManager Instance => App.One<GSManager>();

    /// <summary>From 0 to 1. What is turned up is to be heard, so it also turns Parlour's sound on.</summary>
    public float SfxVolume { get => Data.sfxVolume; set => SetVolume(ref Data.sfxVolume, value); }
    public float musicVolume { get => Data.musicVolume; set => SetVolume(ref Data.musicVolume, value); }

    /// <summary>What can be heard: Parlour's own switch may silence both.</summary>
    public bool IsSoundOn => SfxVolume > 0 && !SoundTool.inst.IsMute();
    public bool IsMusicOn => musicVolume > 0 && !SoundTool.inst.IsMute();

    static GameData Data => GDManager.Instance.Data;

    /// <summary>Turns the music off, or on for the running scene.</summary>
    public void ToggleMusic()
    {
        musicVolume = IsMusicOn ? 0 : 1;
        if (IsMusicOn)
            OnNewSceneLoaded(App.Scenes.Active);
        else
            StopMusic();
    }

    /// <summary>Plays the music of a scene: its own track without end, or one of several that take turns.</summary>
    public void OnNewSceneLoaded(string loadedSceneName)
    {
        var own = Array.Find(GameConfig.scenesMusicList, combo => combo.scene == loadedSceneName).music;
        if (own != null)
            PlayMusic(own, loop: true, fadeIn: true, 1);
        else
            PlayMusic(GameConfig.randomMusic[randomMusicIndex], loop: GameConfig.randomMusic.Length == 1, fadeIn: true, 1);
    }

    /// <summary>Plays a track, unless it plays already. At volume 0 there is no music.</summary>
    public void PlayMusic(string clip, bool loop, bool fadeIn = false, float fadeDuration = MyDef.defaultMusicFadeDuration)
    {
        if (!IsMusicOn)
        {
            StopMusic();
            return;
        }
        if (playing == clip && musicSource.IsPlaying)
        {
            SetMusicVolume(musicVolume);
            return;
        }

        StopMusic();
        playing = clip;
        SetMusicVolume(fadeIn ? 0 : musicVolume);
        track = musicSource.Play(Resources.Sound(clip), loop);
        if (fadeIn)
            App.Routines.Start(FadeIn(track, fadeDuration), this);
        if (!loop)
            watcher = App.Routines.Start(PlayNext(), this);
    }

    public void StopMusic(bool fadeOut = false, float fadeDuration = MyDef.defaultMusicFadeDuration)
    {
        if (fadeOut && musicSource.IsPlaying)
        {
            SetMusicVolume(0, true, fadeDuration);
            fade?.OnComplete(() => StopMusic());
            return;
        }
        fade?.Kill();
        watcher?.Stop();
        musicSource.Stop();
        playing = null;
    }

    public void PauseMusic() => SetPaused(true);
    public void UnPauseMusic() => SetPaused(false);
    public void PauseMusicToggle() => SetPaused(track is { IsPaused: false });

    /// <summary>Sets the track's volume, not the player's.</summary>
    public void SetMusicVolume(float to, bool withFade = false, float fadeDuration = MyDef.defaultMusicFadeDuration)
    {
        fade?.Kill();
        if (withFade)
            fade = Tween.To(() => volume, Apply, to, fadeDuration).By(Eases.Linear).Unscaled();
        else
            Apply(to);

        void Apply(float value) => musicSource.Volume = (volume = value) * MusicShare;
    }

    /// <summary>Plays an effect over whatever sounds.</summary>
    public void PlaySFX(string clip, float loudness = 1, float pitch = 1) =>
        sfxSource.PlayOnce(Resources.Sound(Folder + clip), loudness * SfxVolume, pitch);

    /// <summary>A track that is still on its way would find the fade over.</summary>
    IEnumerable<Wait> FadeIn(Voice? voice, float duration)
    {
        while (voice is { IsPlaying: true, HasBegun: false })
            yield return Wait.NextFrame;
        if (voice is { IsPlaying: true })
            SetMusicVolume(musicVolume, true, duration);
    }

    /// <summary>Once a track has ended, another one comes, for as long as chess is open.</summary>
    IEnumerable<Wait> PlayNext()
    {
        do
            yield return Wait.RealSeconds(0.5f);
        while (musicSource.IsPlaying);
        var last = randomMusicIndex;
        while (randomMusicIndex == last)
            randomMusicIndex = random.Next(GameConfig.randomMusic.Length);
        playing = null;
        watcher = null;
        OnNewSceneLoaded("");
    }

    void SetPaused(bool isPaused)
    {
        if (track != null)
            track.IsPaused = isPaused;
    }

    void SetVolume(ref float stored, float value)
    {
        stored = Math.Clamp(value, 0, 1);
        if (value > 0 && SoundTool.inst.IsMute())
            SoundTool.inst.SwitchMute();
    }

    /// <summary>Parlour's own switch counts at once; turned on while chess is open, it brings the music back.</summary>
    void FollowParlour()
    {
        sfxSource.IsMuted = SoundTool.inst.IsMute();
        if (SoundTool.inst.IsMute())
            StopMusic();
        else if (App.Scenes.Active is ChessRoom.Menu or ChessRoom.Board)
            OnNewSceneLoaded(App.Scenes.Active);
    }
}
