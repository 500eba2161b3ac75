/*
 * Readies a dice screen and opens panels over it. Created sets the stage's language, runs the
 * base's own set-up, then fills ui with texts and enters the music. Bind prepares the shared
 * panels and leads their close buttons to ClosePanel, which OpenPanel also hands over as the way
 * back. Rules and statistics are brought up to date each time, before they open.
 */
using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>What the menu and the board have in common: the leather table, and the panels that open over both.</summary>
public abstract class DiceScreen<T> : BoardScreen<T> where T : Component
{
    protected override string Package => "Dice";
    protected override Palette Table => Tables.Get(Tables.Leather);

    protected static KesStaticData Data => KesStaticData.Instance;
    protected static TextTable Texts => Data.Texts;

    protected static void PlaySound(string sound, float volume = 1) => KesSoundManager.Instance.PlaySound(sound, volume);

    protected override void Created()
    {
        App.Stage.Language = StaticLanguage.Code(Data.language);
        base.Created();
        Texts.Fill(ui);
        KesSoundManager.Instance.Music.Enter();
    }

    protected void OpenPanel(Component panel, bool over = false)
    {
        PlaySound("open");
        PopUps.Open(panel, onBack: ClosePanel, over: over);
    }

    protected virtual void ClosePanel()
    {
        // A name that is still being typed counts.
        App.Stage.Focus = null;
        // The sound depends on the panel on top, so it is chosen before Close takes that panel
        // away.
        PlaySound(PopUps.Top is UIOptionsPanel ? "option" : "close");
        PopUps.Close();
    }

    protected void Bind(UISettingsPanel settings, UIStatPanel stat, UIRulesPanel rules)
    {
        settings.Initialize();
        settings.btnClose.Click.Add(ClosePanel);
        stat.btnClose.Click.Add(ClosePanel);
        rules.Initialize(this);
        rules.btnClose.Click.Add(ClosePanel);
    }

    protected void OpenRulesScreen(UIRulesPanel rules)
    {
        rules.SetTexts();
        OpenPanel(rules);
    }

    protected void OpenStatScreen(UIStatPanel stat)
    {
        stat.PrepareStatisticScreen();
        OpenPanel(stat);
    }
}
