namespace Parlour.Ludo;

/// <summary>The sounds of Ludo and their switch.</summary>
public sealed class LudoSoundManager
{
    public const string PREFS_SOUNDSTATUS = "sound_status";

    public static readonly SoundSwitch Switch = new(() => App.Store.Int(PREFS_SOUNDSTATUS, 1) == 1,
        isOn => App.Store.Set(PREFS_SOUNDSTATUS, isOn ? 1 : 0));

    readonly SoundEffects effects = new("Sound/Ludo/", Switch, sources: 3);

    public LudoSoundManager() => effects.Prepare("rollDice", "tokenMove", "tokenKill", "tokenReachFinalPosition");

    public static LudoSoundManager Instance => App.One<LudoSoundManager>();

    public void PlaySound(string sound) => effects.Play(sound);

    public void PlayButtonClickSound() => PlaySound("buttonClickSound");

    public void Stop() => effects.Stop();
}
