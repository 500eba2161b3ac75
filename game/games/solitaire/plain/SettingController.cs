using Parlour.UI.Solitaire;

namespace Parlour.Solitaire;

/// <summary>Simple settings: the sound, and the way to the card backs.</summary>
public sealed class SettingController
{
    readonly SoluteSceneManager scene;
    readonly UISetting ui = UISetting.CreateInstance();
    bool isPlayGame;

    public SettingController(SoluteSceneManager scene)
    {
        this.scene = scene;
        scene.ui.AddChild(ui);
        SoluteSceneManager.Texts.Fill(ui);
        ui.Visible = false;
        UISettings.BindSound(ui.SoundBtn);
        SoluteSceneManager.OnClick(ui.btnBack, OnBackClick);
        SoluteSceneManager.OnClick(ui.backs, OnCardPacksClick);
    }

    /// <param name="isPlayGame">They lead back to the table, not to the home panel.</param>
    public void ShowSetting(bool isPlayGame)
    {
        this.isPlayGame = isPlayGame;
        UISettings.CheckSound(ui.SoundBtn);
        ui.backs.Show(UICard.Back(Look.Backs.Shown));
        ui.Visible = true;
    }

    void OnCardPacksClick()
    {
        ui.Visible = false;
        scene.ShowChooser(Look.Backs, isPlayGame);
    }

    void OnBackClick()
    {
        ui.Visible = false;
        if (isPlayGame)
            scene.ShowPage("play");
        else
            scene.ShowHome();
    }
}
