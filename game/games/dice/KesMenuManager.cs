using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>The menu of dice: four ways to play, and the panels.</summary>
public sealed partial class KesMenuManager : DiceScreen<UIMenu>
{
    bool isLeaving;

    UIModeTile[] GameBody => [ui.game0, ui.game1, ui.game2, ui.game3];

    protected override UIMenu Make() => UIMenu.CreateInstance();

    protected override void Created()
    {
        base.Created();
        Bind(ui.settings, ui.stat, ui.rules);
        ui.btnHome.Click.Add(MainAll.BackMM);
        ui.curtain.btnBack.Click.Add(GoBack);
        ui.btnSettings.Click.Add(() => OpenPanel(ui.settings));
        ui.btnStat.Click.Add(() => OpenStatScreen(ui.stat));
        ui.btnRules.Click.Add(() => OpenRulesScreen(ui.rules));

        foreach (var (mode, tile) in GameBody.Index())
        {
            tile.about.Text = Texts[$"rulesP4Text_{mode + 1}"];
            tile.Click.Add(() => LaunchGame(mode));
        }
        if (KesSaveManager.Instance[KesSaveManager.bestScore, 0] is > 0 and var best)
            ui.game0.about.Text = $"{Texts["bestScore"]}: {best}";
        BindNotices();
        ui.visit.SelectedPage = Data.showTutorial ? "first" : "later";
        ui.btnWelcome.Click.Add(StartTutorial);
        StartFloatingDice();
        Start(StaticMove.ChangeUIAlphaOpacity(ui.cover, false, 0, 1));
    }

    protected override void GoBack()
    {
        if (isLeaving)
            App.Scenes.Load(DiceGame.Menu);
        else
            MainAll.BackMM();
    }

    void LaunchGame(int mode)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        PlaySound("pop");
        Data.gameMode = KesStaticData.Modes[mode];
        Start(LaunchBoardSceneAnimation(ui.curtain, AdsAll.Instance.ShowInterstitial));
    }

    /// <summary>It begins with two people at one table.</summary>
    void StartTutorial()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        PlaySound("pop");
        Data.gameMode = KesStaticData.Device;
        Start(LaunchTutorial());
    }

    IEnumerable<Wait> LaunchTutorial()
    {
        Start(StaticMove.ChangeUIAlphaOpacity(ui.curtain, true, 1, 0.3f));
        yield return Wait.Seconds(0.3f);
        App.Scenes.Load(DiceGame.Board);
    }

    void StartFloatingDice()
    {
        foreach (var (i, die) in new[] { ui.dice0, ui.dice1, ui.dice2, ui.dice3, ui.dice4 }.Index())
            Tween.Run(t => die.Show(new(Y: (6 + 3 * (i % 3)) * MathF.Sin(t * MathF.Tau))), 6)
                .By(Eases.Linear).After(0.2f * i).Loop(-1).For(die);
    }
}
