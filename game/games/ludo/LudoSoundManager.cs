/*
 * Keeps three settings in the store as 1 or 0, and plays Ludo's sounds through one SoundEffects
 * that is given the switch for the sound setting.
 */
namespace Parlour.Ludo;

/// <summary>The sounds of Ludo and their switch.</summary>
public sealed class LudoSoundManager
{
    public const string PREFS_SOUNDSTATUS = "sound_status", PREFS_MUSICSTATUS = "music_status", PREFS_VIBRATIONSTATUS = "vibration_status";

    /// <summary>
    /// Asks the store at each reading and falls back to 1, so it doesn't depend on the constructor
    /// having run.
    /// </summary>
    public static readonly SoundSwitch Switch = new(() => App.Store.Int(PREFS_SOUNDSTATUS, 1) == 1,
        isOn => App.Store.Set(PREFS_SOUNDSTATUS, isOn ? 1 : 0));

    readonly SoundEffects effects = new("Sound/Ludo/", Switch, sources: 3);

    public LudoSoundManager()
    {
        // Writes back what is stored, or the default where a key is missing: a stored 0 stays 0.
        foreach (var (key, first) in new[] { (PREFS_SOUNDSTATUS, 1), (PREFS_MUSICSTATUS, 1), (PREFS_VIBRATIONSTATUS, 0) })
            App.Store.Set(key, App.Store.Int(key, first));
        effects.Prepare("rollDice", "tokenMove", "tokenKill", "tokenReachFinalPosition");
    }

    public static LudoSoundManager Instance => App.One<LudoSoundManager>();

    public void PlaySound(string sound) => effects.Play(sound);

    public void PlayButtonClickSound() => PlaySound("buttonClickSound");

    /// <summary>Keeps the player's wish for devices that can shake.</summary>
    public void VibrationOnOff(bool isOn) => App.Store.Set(PREFS_VIBRATIONSTATUS, isOn ? 1 : 0);

    public void Stop() => effects.Stop();
}
