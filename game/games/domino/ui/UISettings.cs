/*
 * Flips the shared sound and music switches and shows their state on two image buttons. Initialize
 * attaches the click handlers; a second call would attach them again, so that one click flips
 * twice. Prepare refills texts, height and both states.
 */
using Parlour.Domino;

namespace Parlour.UI.Domino;

/// <summary>Switches sound and music, which other games share. On the board it also leads away from there.</summary>
public partial class UISettings
{
    const float BoardHeight = 680;

    public void Initialize()
    {
        soundImg.Click.Add(() => Toggle(SoundSwitch.Sounds));
        musicImg.Click.Add(() => Toggle(SoundSwitch.Music));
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

    void Toggle(SoundSwitch what)
    {
        what.IsOn = !what.IsOn;
        // The switch has flipped by now, so the click is requested under the new state, whichever
        // that is.
        if (what == SoundSwitch.Sounds)
            DominoSoundManager.Instance.PlaySound("click");
        DominoSoundManager.Instance.Music.Follow();
        Show();
    }

    void Show()
    {
        soundImg.toggle.state.SelectedPage = SoundSwitch.Sounds.IsOn ? "on" : "off";
        musicImg.toggle.state.SelectedPage = SoundSwitch.Music.IsOn ? "on" : "off";
    }
}
