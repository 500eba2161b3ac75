using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>Switches sound and music, which other games share. On the board it also leads away from there.</summary>
public partial class UISettings
{
    const float BoardHeight = 680;

    public void Initialize()
    {
        soundImg.Click.Add(ToggleSound);
        musicImg.Click.Add(ToggleMusic);
    }

    public void Prepare()
    {
        settingsTitle.Text = Language.Get(42);
        (soundImg.Title, musicImg.Title, btnDesign.Title) = (Language.Get(43), Language.Get(44), Language.Get(21));
        thisGameIsSavedAutomatically.Text = Language.Get(22);
        btnMenu.Title = Language.Get(47);
        Height = scene.SelectedPage == "board" ? BoardHeight : InitialHeight;
        Show();
    }

    void ToggleSound()
    {
        SoundSwitch.Sounds.IsOn = !SoundSwitch.Sounds.IsOn;
        DominoSoundManager.Instance.PlaySound("click");
        Show();
    }

    void ToggleMusic()
    {
        SoundSwitch.Music.IsOn = !SoundSwitch.Music.IsOn;
        if (SoundSwitch.Music.IsOn)
            DominoSoundManager.Instance.Music.Play();
        else
            DominoSoundManager.Instance.Music.Stop();
        Show();
    }

    void Show()
    {
        soundImg.toggle.state.SelectedPage = SoundSwitch.Sounds.IsOn ? "on" : "off";
        musicImg.toggle.state.SelectedPage = SoundSwitch.Music.IsOn ? "on" : "off";
    }
}
