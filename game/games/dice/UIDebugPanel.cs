/*
 * Steps through settings, game counts and languages; each click handler added here hands its
 * action to Change, which redraws the labels afterwards. The changes stay in memory, as nothing
 * here writes to the store. KesMenuManager calls Initialize, then OpenDebug at each click, and on
 * closing compares language with the current one to decide whether to store it and reload the
 * counts.
 */
using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>
/// Lets developers see at once what takes a player many games, and read every language.
/// What it counts up is forgotten again.
/// </summary>
public partial class UIDebugPanel
{
    const int Presses = 10, MostRates = 4;

    int debug;

    public string language { get; private set; } = "";

    static KesStaticData Stored => KesStaticData.Instance;

    public void Initialize()
    {
        rateImage.Click.Add(() => Change(() => Stored.showRate = !Stored.showRate));
        btnRates.Click.Add(() => Change(() => Stored.numberOfRates = Stored.numberOfRates == MostRates ? 0 : Stored.numberOfRates + 1));
        btnGames.Click.Add(() => Change(() => KesSaveManager.Instance[KesSaveManager.numberOfGames, 0]++));
        // Games adds both columns, so both must be cleared for the label to show 0.
        btnReboot.Click.Add(() => Change(() => (KesSaveManager.Instance[KesSaveManager.numberOfGames, 0],
            KesSaveManager.Instance[KesSaveManager.numberOfGames, 1]) = (0, 0)));
        btnLanguage.Click.Add(() => Change(ChangeLanguage));
    }

    /// <summary>Every tenth call opens it.</summary>
    public bool OpenDebug()
    {
        // Calls one to nine only count. The tenth starts again from 0 and copies the current
        // language, so that closing without a new choice finds no difference.
        if (++debug < Presses)
            return false;
        (debug, language) = (0, Stored.language);
        Display();
        return true;
    }

    void ChangeLanguage()
    {
        var languages = StaticLanguage.ListOfLanguages;
        // The last of the 22, at index 21, leads to 22 % 22 = 0, the first again.
        language = languages[(languages.IndexOf(language) + 1) % languages.Count];
    }

    void Change(Action change)
    {
        change();
        Display();
    }

    void Display()
    {
        rateImage.toggle.state.SelectedPage = Stored.showRate ? "on" : "off";
        (btnRates.Title, btnGames.Title) = ($"Asked {Stored.numberOfRates} times", $"{KesSaveManager.Instance.Games} games");
        btnLanguage.Title = language;
    }
}
