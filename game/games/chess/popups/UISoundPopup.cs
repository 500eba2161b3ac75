/*
 * Ties a slider and a switch each for sound and music to the sound manager, which holds the
 * volumes. Each handler changes the manager first and then calls Refresh, which reads both rows
 * back from it. The player data is saved when the pop-up closes.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>Both volumes, each with a slider and a switch.</summary>
public partial class UISoundPopup : IPopUpContent
{
    static GSManager GS => GSManager.Instance;

    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        popup.OnPopupClosedCallback += _ => GDManager.Instance.SaveData();
        sound.slider.OnChange += OnSliderChange_Sound;
        music.slider.OnChange += OnSliderChange_Music;
        sound.toggle.Click.Add(() =>
        {
            // Switching on gives the full volume, whatever the slider showed before.
            GS.SfxVolume = GS.IsSoundOn ? 0 : 1;
            GS.PlaySFX(GameConfig.menuClickSfx);
            Refresh();
        });
        music.toggle.Click.Add(() =>
        {
            GS.ToggleMusic();
            Refresh();
        });
        Refresh();
    }

    /// <summary>The player hears at once how loud it is.</summary>
    void OnSliderChange_Sound(float volume)
    {
        GS.SfxVolume = volume;
        Refresh();
        GS.PlaySFX(GameConfig.menuClickSfx);
    }

    void OnSliderChange_Music(float volume)
    {
        GS.musicVolume = volume;
        Refresh();
        GS.PlayMusic(GameConfig.defaultMenuMusic, loop: true);
    }

    void Refresh()
    {
        // What is switched off is shown as 0, whatever volume the manager still holds for it.
        sound.Show("sound_volume", GS.IsSoundOn ? GS.SfxVolume : 0);
        music.Show("music_volume", GS.IsMusicOn ? GS.musicVolume : 0);
    }
}
