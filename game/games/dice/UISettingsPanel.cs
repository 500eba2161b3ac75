/*
 * Ties each control to a value in KesStaticData or to a SoundSwitch, and keeps no copy of its own.
 * A press on a switch runs through Change, which flips the value and has Display redraw all the
 * switches from what is stored. The name takes another way: it is stored when the field loses the
 * focus. Initialize adds the handlers, so it should run once for a panel; with two handlers a
 * press would flip a switch and flip it back.
 */
using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>The player's name and switches. Each change counts at once.</summary>
public partial class UISettingsPanel
{
    static KesStaticData Settings => KesStaticData.Instance;

    public void Initialize()
    {
        (inputField.Prompt, inputField.IsPromptInForce) = (Settings.myName, true);
        // Submitting stores nothing here; giving up the focus leads to NameHasBeenChanged.
        inputField.Submit.Add(() =>
        {
            App.Stage.Focus = null;
            // Otherwise Tab would begin at the name once more.
            App.Stage.LeadTo(btnMusic);
        });
        inputField.FocusOut.Add(NameHasBeenChanged);
        (moves.Title, movesAI.Title) = (Label("gameMode_1"), Label("bot"));

        btnMusic.Click.Add(() => Toggle(SoundSwitch.Music));
        btnSound.Click.Add(() => Toggle(SoundSwitch.Sounds));
        btnPrivacy.Click.Add(() =>
        {
            KesSoundManager.Instance.PlaySound("toggle");
            MainAll.ViewPolicy();
        });
        moves.Click.Add(() => Change(() => Settings.showMovesOfOpponent = !Settings.showMovesOfOpponent));
        movesAI.Click.Add(() => Change(() => Settings.showMovesOfAI = !Settings.showMovesOfAI));
        timer.Click.Add(() => Change(() => Settings.enableOnlineTimer = !Settings.enableOnlineTimer));
        Display();
    }

    static string Label(string opponent) => $"{Settings.Texts[opponent]} | {Settings.Texts["showMoves"]}";

    void NameHasBeenChanged()
    {
        // Read before the next line empties the field; from then on the name shows as the prompt.
        Settings.myName = inputField.Text;
        (inputField.Text, inputField.Prompt) = ("", Settings.myName);
    }

    void Toggle(SoundSwitch what)
    {
        Change(() => what.IsOn = !what.IsOn);
        // Comes after the flip, so that the music meets the new state.
        KesSoundManager.Instance.Music.Follow();
    }

    void Change(Action change)
    {
        change();
        KesSoundManager.Instance.PlaySound("toggle");
        Display();
    }

    void Display()
    {
        btnMusic.Icon = SoundSwitch.Music.IsOn ? "icon:Music" : "icon:MusicOff";
        btnSound.Icon = SoundSwitch.Sounds.IsOn ? "icon:VolumeHigh" : "icon:VolumeOff";
        moves.toggle.state.SelectedPage = Settings.showMovesOfOpponent ? "on" : "off";
        movesAI.toggle.state.SelectedPage = Settings.showMovesOfAI ? "on" : "off";
        timer.toggle.state.SelectedPage = Settings.enableOnlineTimer ? "on" : "off";
    }
}
