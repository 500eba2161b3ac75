using Parlour.Solitaire;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.UI.Solitaire;

/// <summary>Sound, how many cards are drawn at once, and the ways to the three choosers.</summary>
public partial class UISettings
{
    /// <param name="choose">Leads to a chooser.</param>
    public void Initialize(Action<Look> choose)
    {
        SoundBtn.Click.Add(() =>
        {
            AudioController.Instance.OnOffSound();
            CheckSound();
        });
        SoluteSceneManager.OnClick(OneDrawKlon, () => ChangeDrawModeKlondike(1));
        SoluteSceneManager.OnClick(ThreeDrawKlon, () => ChangeDrawModeKlondike(3));
        SoluteSceneManager.OnClick(faces, () => choose(Look.Faces));
        SoluteSceneManager.OnClick(backs, () => choose(Look.Backs));
        SoluteSceneManager.OnClick(grounds, () => choose(Look.Grounds));
        (OneDrawKlon.card0.Visible, OneDrawKlon.card2.Visible) = (false, false);
    }

    public void Prepare()
    {
        CheckSound();
        CheckUiModeKlondike();
        faces.card.Address = UICard.Face(48, Look.Faces.Shown);
        backs.card.Address = UICard.Back(Look.Backs.Shown);
        foreach (var sample in new[] { OneDrawKlon.sample, ThreeDrawKlon.sample, faces.sample, backs.sample, grounds.sample })
            Look.Lay(sample, Look.Table);
    }

    /// <summary>Counts from the next deal on.</summary>
    void ChangeDrawModeKlondike(int mode)
    {
        SoluteProgress.Choose(SoluteProgress.GAME_MODE, mode);
        CheckUiModeKlondike();
    }

    void CheckSound() => SoundBtn.toggle.state.SelectedPage = AudioController.Switch.IsOn ? "on" : "off";

    void CheckUiModeKlondike()
    {
        OneDrawKlon.state.SelectedPage = SoluteProgress.Mode == eModeDraw.OneCard ? "on" : "off";
        ThreeDrawKlon.state.SelectedPage = SoluteProgress.Mode == eModeDraw.ThreeCard ? "on" : "off";
    }
}
