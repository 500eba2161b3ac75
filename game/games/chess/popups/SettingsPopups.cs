/*
 * Puts difficulty and sound choices on two pop-ups and writes each change at once to the game data
 * or to GSManager. Begin binds the controls and fills them in when the pop-up is about to show.
 * The sound handlers change the manager first and refresh afterwards, because switches, icons and
 * percentages are read back from it. SaveData runs when the pop-up has closed, so several changes
 * end in one save.
 */
using Parlour.Chess;

namespace Parlour.UI.Chess;

/// <summary>The difficulty, and two switches for what can be heard.</summary>
public partial class UISettingsPopup : IPopUpContent
{
    const int Difficulties = 4;

    public void Begin(PopUp popup)
    {
        btnClose.Click.Add(popup.ClosePopup);
        popup.OnPopupClosedCallback += _ => GDManager.Instance.SaveData();

        // Set before ItemCount, since assigning the count draws the items through it. Item 0 takes
        // the text difficulty_0 and the die's page 1.
        groupedToggles.ItemRenderer = (i, item) =>
        {
            var toggle = (UIBtnChoice)item;
            toggle.Title = ChessText.Get($"difficulty_{i}");
            toggle.die.pips.SelectedPage = $"{i + 1}";
        };
        groupedToggles.ItemCount = Difficulties;
        // The stored difficulty counts from 1, the list from 0: a stored 3 selects item 2, and
        // pressing item 2 stores 3.
        groupedToggles.SelectedIndex = GDManager.Instance.Data.difficulty - 1;
        groupedToggles.ItemClick.Add(() =>
        {
            GDManager.Instance.Data.difficulty = groupedToggles.SelectedIndex + 1;
            GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
        });

        sfxButton.Click.Add(OnButtonPressed_Sound);
        musicButton.Click.Add(OnButtonPressed_Music);
        RefreshLabels();
    }

    void OnButtonPressed_Sound()
    {
        // Switching on sets full volume, whatever level was there before; no earlier value is kept
        // here.
        GSManager.Instance.SfxVolume = GSManager.Instance.IsSoundOn ? 0 : 1;
        RefreshLabels();
    }

    void OnButtonPressed_Music()
    {
        GSManager.Instance.ToggleMusic();
        RefreshLabels();
    }

    void RefreshLabels()
    {
        sfxButton.toggle.state.SelectedPage = GSManager.Instance.IsSoundOn ? "on" : "off";
        musicButton.toggle.state.SelectedPage = GSManager.Instance.IsMusicOn ? "on" : "off";
        sfxButton.Icon = GSManager.Instance.IsSoundOn ? "icon:VolumeHigh" : "icon:VolumeOff";
        musicButton.Icon = GSManager.Instance.IsMusicOn ? "icon:Music" : "icon:MusicOff";
    }
}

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
            GS.SfxVolume = GS.IsSoundOn ? 0 : 1;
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
        // A channel that is off is shown as 0, whatever volume the manager still holds for it.
        sound.Show("sound_volume", GS.IsSoundOn ? GS.SfxVolume : 0);
        music.Show("music_volume", GS.IsMusicOn ? GS.musicVolume : 0);
    }
}

public partial class UISliderRow
{
    public void Show(string name, float volume)
    {
        // The volume runs from 0 to 1: 0.5 reads 50%, while 0.004 rounds to 0 and reads as off.
        var percent = (int)Math.Round(volume * 100);
        label.Text = ChessText.Get(name) + (percent <= 0 ? ChessText.Get("off") : $"{percent}%");
        slider.Value = volume;
        toggle.look.state.SelectedPage = volume > 0 ? "on" : "off";
    }
}
