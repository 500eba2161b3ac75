/*
 * Ties the rows of the settings to the sound, the draw mode and the choosers. Initialize adds the
 * click handlers, so it should run once for a panel; Prepare reads the present state again and
 * belongs before each showing. The two sound methods are static because another settings panel
 * uses them for its own row.
 */
using Parlour.Solitaire;
using Parlour.UI.Board;
using static Parlour.Solitaire.SoliteGameData;

namespace Parlour.UI.Solitaire;

/// <summary>Sound, how many cards are drawn at once, and the ways to the three choosers.</summary>
public partial class UISettings
{
    /// <param name="choose">Leads to a chooser.</param>
    public void Initialize(Action<Look> choose)
    {
        BindSound(SoundBtn);
        SoluteSceneManager.OnClick(OneDrawKlon, () => ChangeDrawModeKlondike(1));
        SoluteSceneManager.OnClick(ThreeDrawKlon, () => ChangeDrawModeKlondike(3));
        SoluteSceneManager.OnClick(faces, () => choose(Look.Faces));
        SoluteSceneManager.OnClick(backs, () => choose(Look.Backs));
        SoluteSceneManager.OnClick(grounds, () => choose(Look.Grounds));
        (OneDrawKlon.card0.Visible, OneDrawKlon.card2.Visible) = (false, false);
    }

    /// <summary>Lets a row switch the sound.</summary>
    public static void BindSound(UIRowSwitch row) => row.Click.Add(() =>
    {
        AudioController.Instance.OnOffSound();
        // The toggle is read back from the switch after the change, not flipped by itself, so the
        // two can't drift apart.
        CheckSound(row);
    });

    public static void CheckSound(UIRowSwitch row) => row.toggle.state.SelectedPage = AudioController.Switch.IsOn ? "on" : "off";

    public void Prepare()
    {
        CheckSound(SoundBtn);
        CheckUiModeKlondike();
        faces.Show(UICard.Face(48, Look.Faces.Shown));
        backs.Show(UICard.Back(Look.Backs.Shown));
        grounds.Show();
        // The other rows lay the chosen table in their own Show; these two have none called here,
        // so a new table must be laid for them directly.
        Look.Lay(OneDrawKlon.sample, Look.Table);
        Look.Lay(ThreeDrawKlon.sample, Look.Table);
    }

    /// <summary>Counts from the next deal on.</summary>
    void ChangeDrawModeKlondike(int mode)
    {
        SoluteProgress.Choose(SoluteProgress.GAME_MODE, mode);
        // Both rows are marked from the stored mode, so it has to be stored first; one goes off as
        // the other goes on.
        CheckUiModeKlondike();
    }

    void CheckUiModeKlondike()
    {
        OneDrawKlon.state.SelectedPage = SoluteProgress.Mode == eModeDraw.OneCard ? "on" : "off";
        ThreeDrawKlon.state.SelectedPage = SoluteProgress.Mode == eModeDraw.ThreeCard ? "on" : "off";
    }
}
