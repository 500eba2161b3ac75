/*
 * Lets the player choose one of four difficulties and switch sound and music. A choice goes at
 * once into the player data or the sound manager, and the data is saved when the pop-up closes.
 * RefreshLabels reads the switches back from the manager, so it has to run after each change.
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

        groupedToggles.ItemRenderer = (i, item) =>
        {
            var toggle = (UIBtnChoice)item;
            toggle.Title = ChessText.Get($"difficulty_{i}");
            toggle.die.face.pips.SelectedPage = $"{i + 1}";
        };
        groupedToggles.ItemCount = Difficulties;
        // The data counts difficulties from 1 and the list from 0: a stored 3 selects item 2, and
        // the click handler adds the 1 again.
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
        // Switching on sets the full volume, not the one from before. The click sound comes
        // afterwards, so it is played under the new setting.
        GSManager.Instance.SfxVolume = GSManager.Instance.IsSoundOn ? 0 : 1;
        GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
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
