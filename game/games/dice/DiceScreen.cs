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

    protected void OpenPanel(Component panel)
    {
        PlaySound("open");
        PopUps.Open(panel, onBack: ClosePanel);
    }

    protected virtual void ClosePanel()
    {
        // A name that is still being typed counts.
        App.Stage.Focus = null;
        PlaySound("close");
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

    /// <summary>Makes a game ready behind the curtain.</summary>
    /// <param name="before">What is done before the board appears.</param>
    protected IEnumerable<Wait> LaunchBoardSceneAnimation(UICurtain curtain, Action? before = null)
    {
        var isOnline = Data.gameMode == KesStaticData.Online;
        yield return Wait.Seconds(0.5f);
        Start(StaticMove.ChangeUIAlphaOpacity(curtain, true, 1, 0.3f));
        curtain.circle.Width = 0;
        yield return Wait.Seconds(0.2f);
        yield return Wait.Through(Fill(curtain, isOnline ? 2 + 2 * Random.Shared.NextSingle() : 1, isOnline));
        before?.Invoke();
        App.Scenes.Load(DiceGame.Board);
    }

    /// <summary>Covers the screen while a game is made ready.</summary>
    /// <param name="seconds">How long the bar takes to fill.</param>
    /// <param name="isUneven">It fills in jumps, as when something comes from afar.</param>
    protected static IEnumerable<Wait> Fill(UICurtain curtain, float seconds, bool isUneven)
    {
        var (random, next, full) = (new Random(), 0f, curtain.circle.InitialWidth);
        (curtain.Visible, curtain.circle.Width) = (true, 0);
        for (var t = 0f; t < seconds; t += App.Time.Delta)
        {
            if (t >= next)
            {
                next = isUneven ? t + random.NextSingle() * seconds * 0.1f : t;
                curtain.circle.Width = full * t / seconds;
            }
            curtain.cup.Rotation = 9 * MathF.Sin(t * 14);
            yield return Wait.NextFrame;
        }

        curtain.circle.Width = full;
    }
}
