namespace Parlour.Solitaire;

/// <summary>The sounds of Solitaire and their switch.</summary>
public sealed class AudioController
{
    const string IS_OFF_MUSIC = "IS_OFF_MUSIC";

    public static readonly SoundSwitch Switch = new(() => App.Store.Text(IS_OFF_MUSIC) != "TRUE",
        isOn => App.Store.Set(IS_OFF_MUSIC, isOn ? "FALSE" : "TRUE"));

    const string Folder = "Sound/Solitaire/";

    readonly SoundEffects effects = new(Folder, Switch, sources: 3);
    readonly SoundSource tune = new();

    public static AudioController Instance => App.One<AudioController>();

    /// <summary>Makes ready for the first touch.</summary>
    public void Prepare()
    {
        if (!App.Store.Has(IS_OFF_MUSIC))
            App.Store.Set(IS_OFF_MUSIC, "FALSE");
        effects.Prepare("sortCard", "wrong", "button", "showHint");
    }

    public void PlaySoundSortCard() => effects.Play("sortCard");
    public void PlaySoundWrong() => effects.Play("wrong");
    public void PlayWinGame() => effects.Play("winGame");
    public void PlayLoseGame() => effects.Play("loseGame");
    public void PlayButton() => effects.Play("button");
    public void PlayAutoWin() => effects.Play("autoWin");
    public void PlayShowHint() => effects.Play("showHint");

    /// <summary>A tune without end, for screens that want one.</summary>
    public void PlayBackGroundSound()
    {
        if (Switch.IsOn)
            tune.Play(Resources.Sound(Folder + "winGame"), loop: true);
    }

    public void OffBackGroundSound() => tune.Stop();

    public void Stop()
    {
        effects.Stop();
        OffBackGroundSound();
    }

    /// <summary>Flips the switch. The click of that very touch is heard only if there is sound from now on.</summary>
    public void OnOffSound()
    {
        Switch.IsOn = !Switch.IsOn;
        if (Switch.IsOn)
            PlayButton();
        else
            Stop();
    }
}
