/*
 * Ties the settings page of 2048 to the stored choices. MenuManager calls Prepare before it shows
 * the page, so the controls start from the current data. The two toggles flip a value in
 * StaticData2048, store it and call Prepare again, so the data leads and the controls follow.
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
        soundImg.Click.Add(ToggleSound);
        musicImg.Click.Add(ToggleMusic);
        btnHowToPlay.Click.Add(() => mm.OpenTutoPopUp(0.4f));
        btnRate.Click.Add(RateUs);
        btnPrivacy.Click.Add(mm.OpenPrivacy);
        // The list index serves as theme number: swatch 2 wears theme 2, and picking it stores 2.
        themes.ItemRenderer = (theme, swatch) => ((UISwatch)swatch).cell.Theme = theme;
        themes.ItemCount = ThemeManager.Count;
        themes.ItemClick.Add(ChooseTheme);
    }

    public void Prepare()
    {
        soundImg.state.SelectedPage = data._hasSound ? "on" : "off";
        musicImg.state.SelectedPage = data._hasMusic ? "on" : "off";
        themes.SelectedIndex = data.themeChosen;
    }

    public void Continue()
    {
        mm.PlaySound("pop", 1);
        mm.CloseSettingsSreen();
    }

    void ToggleSound()
    {
        data._hasSound = !data._hasSound;
        mm.PlaySound("toggle", 1);
        SaveManager.SaveSwitches();
        Prepare();
    }

    void ToggleMusic()
    {
        data._hasMusic = !data._hasMusic;
        mm.PlaySound("toggle", 1);
        SaveManager.SaveSwitches();
        // PlayMusic starts nothing while _hasMusic is false, so the flag must be flipped before
        // this. It begins the next track and doesn't resume the stopped one.
        if (data._hasMusic)
            MusicManager2048.Instance.PlayMusic();
        else
            MusicManager2048.Instance.StopMusic();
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
        // SaveTheme also sets themeChosen, so it must run before the start screen is drawn anew.
        SaveManager.SaveTheme(themes.SelectedIndex);
        // Cells take their colours when they are drawn; only the start screen keeps pictures of them.
        mm.ui.StartContainer.UpdateDisplay();
    }
}
