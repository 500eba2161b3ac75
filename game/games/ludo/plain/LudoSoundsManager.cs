namespace Parlour.Ludo;

/// <summary>The sounds and the music of the older front end, with its own switches.</summary>
public sealed class LudoSoundsManager
{
    const string MusicKey = "music", SoundKey = "sound";

    public static readonly SoundSwitch Music = WithKey(MusicKey), Sound = WithKey(SoundKey);

    readonly SoundEffects gamePlayAudioSrc = new("Sound/Ludo/", Sound, sources: 1), uiAudioSrc = new("Sound/Ludo/", Sound),
        coins = new("Sound/Hub/", Sound, sources: 1);

    /// <summary>The music. It plays on from the menu to the board.</summary>
    public Playlist gameBK { get; } = new(Music, "Sound/Ludo/music") { Volume = 0.5f };

    public static LudoSoundsManager Instance => App.One<LudoSoundsManager>();

    public void PlayDiceThrowSounds() => gamePlayAudioSrc.Play("rollDice");
    public void PlayPlayerStepSound() => gamePlayAudioSrc.Play("tokenMove");
    public void PlayToggleClickSound() => uiAudioSrc.Play("buttonClickSound", pitch: 1.2f);
    public void PlayUIButtonClickSound() => uiAudioSrc.Play("buttonClickSound");
    public void PlayCoinSound() => coins.Play("coins", volume: 0.5f);
    public void PlayCheerSound() => uiAudioSrc.Play("tokenReachFinalPosition");
    public void PlayKillSound() => uiAudioSrc.Play("tokenKill");
    public void PlayTokenEnterSound() => uiAudioSrc.Play("tokenMove");
    public void PlayCoinCollectionSound() => coins.Play("coins");

    /// <summary>Both are on until somebody turns them off, and stored from the first visit on.</summary>
    public static void StoreSwitches()
    {
        foreach (var key in new[] { MusicKey, SoundKey })
            if (!App.Store.Has(key))
                App.Store.Set(key, 1);
    }

    static SoundSwitch WithKey(string key) => new(() => App.Store.Int(key, 1) == 1, isOn => App.Store.Set(key, isOn ? 1 : 0));
}
