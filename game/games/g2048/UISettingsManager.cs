/*
 * Ties the settings page to the sound switches and the chosen theme. The menu calls Prepare at
 * each opening, and Toggle calls it again after a change. Themes are stored through SaveManager,
 * while the switches are set directly.
 */
using Parlour.G2048;

namespace Parlour.UI.G2048;

/// <summary>The settings of 2048. Other games share the switches for sound and music.</summary>
public partial class UISettingsManager
{
    MenuManager mm = null!;

    static StaticData2048 data => StaticData2048.inst;

    public void Initialize(MenuManager menu)
    {
        mm = menu;
        btnContinue.Click.Add(Continue);
        soundImg.Click.Add(() => Toggle(SoundSwitch.Sounds));
        musicImg.Click.Add(() => Toggle(SoundSwitch.Music));
        btnHowToPlay.Click.Add(mm.OpenTutoPopUp);
        btnRate.Click.Add(RateUs);
        btnPrivacy.Click.Add(mm.OpenPrivacy);
        // A swatch wears the theme of its own index, so SelectedIndex can be stored as the theme
        // number.
        themes.ItemRenderer = (theme, swatch) => ((UISwatch)swatch).cell.Theme = theme;
        themes.ItemCount = ThemeManager.Count;
        themes.ItemClick.Add(ChooseTheme);
    }

    public void Prepare()
    {
        soundImg.toggle.state.SelectedPage = SoundSwitch.Sounds.IsOn ? "on" : "off";
        musicImg.toggle.state.SelectedPage = SoundSwitch.Music.IsOn ? "on" : "off";
        themes.SelectedIndex = data.themeChosen;
    }

    public void Continue()
    {
        mm.PlaySound("pop", 1);
        // This returns to the page named in _current_scene, which opening the settings leaves as
        // it was.
        mm.CloseSettingsSreen();
    }

    void Toggle(SoundSwitch what)
    {
        // The switch flips before the sound is asked for and before the playlist follows, so both
        // meet the new state.
        what.IsOn = !what.IsOn;
        mm.PlaySound("toggle", 1);
        SoundManager2048.Instance.Music.Follow();
        Prepare();
    }

    void RateUs()
    {
        mm.PlaySound("pop", 1);
        mm.OpenRatePopUp();
    }

    void ChooseTheme()
    {
        mm.PlaySound("toggle", 1);
        // This updates themeChosen too, so the start screen must be redrawn after it.
        SaveManager.SaveTheme(themes.SelectedIndex);
        // Cells take their colours when they are drawn; only the start screen keeps pictures of them.
        mm.ui.StartContainer.UpdateDisplay();
    }
}
