/*
 * Builds the dice menu and sends the player on to the board. Created wires the buttons and panels,
 * labels the four tiles and starts the floating dice. Tiles, mode names and rule texts are matched
 * by index alone, so their order must agree. Data.gameMode carries the choice out of this scene,
 * and tells a later menu which tile to lead back to.
 */
using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>The menu of dice: four ways to play, and the panels.</summary>
public sealed partial class KesMenuManager : DiceScreen<UIMenu>
{
    UIModeTile[] GameBody => [ui.game0, ui.game1, ui.game2, ui.game3];

    protected override UIMenu Make() => UIMenu.CreateInstance();

    protected override void Created()
    {
        base.Created();
        Bind(ui.settings, ui.stat, ui.rules);
        ui.btnBack.Click.Add(GoBack);
        ui.btnSettings.Click.Add(() => OpenPanel(ui.settings));
        ui.btnStat.Click.Add(() => OpenStatScreen(ui.stat));
        ui.btnRules.Click.Add(() => OpenRulesScreen(ui.rules));

        var hasLongName = GameBody.Any(tile => TextLayout.Measure(tile.Title, tile.title.Style) > tile.title.Width);
        foreach (var (mode, tile) in GameBody.Index())
        {
            tile.about.Text = Texts[$"rulesP4Text_{mode + 1}"];
            // Where one name is too long, all four are set smaller.
            tile.length.SelectedPage = hasLongName ? "long" : "short";
            tile.Click.Add(() => LaunchGame(mode));
        }
        // Has to follow the loop, which would overwrite it with the rules text. The indexer gives
        // 0 where nothing is stored, and then the rules text stays.
        if (KesSaveManager.Instance[KesSaveManager.bestScore, 0] is > 0 and var best)
            ui.game0.about.Text = $"{Texts["bestScore"]}: {best}";
        BindNotices();
        ui.visit.SelectedPage = Data.showTutorial ? "first" : "later";
        ui.btnWelcome.Click.Add(StartTutorial);
        // The mode must be one of Modes: IndexOf gives -1 for another, and the tile lookup would
        // throw.
        App.Stage.LeadBackTo(GameBody[Array.IndexOf(KesStaticData.Modes, Data.gameMode)]);
        StartFloatingDice();
        Uncover(ui.cover);
    }

    protected override void GoBack() => MainAll.BackMM();

    /// <summary>
    /// The tutorial goes straight to OpenBoard and so skips the advertisement.
    /// </summary>
    void LaunchGame(int mode)
    {
        AdsAll.Instance.ShowInterstitial();
        OpenBoard(KesStaticData.Modes[mode]);
    }

    /// <summary>It begins with two people at one table.</summary>
    void StartTutorial() => OpenBoard(KesStaticData.Device);

    static void OpenBoard(string mode)
    {
        PlaySound("pop");
        Data.gameMode = mode;
        App.Scenes.Load(DiceGame.Board);
    }

    void StartFloatingDice()
    {
        // The swings are 9.6, 14.4, 19.2, 9.6 and 14.4 high, each starting 0.2 seconds after the
        // one before. A whole sine turn ends where it began, so the loop doesn't jump.
        foreach (var (i, die) in new[] { ui.dice0, ui.dice1, ui.dice2, ui.dice3, ui.dice4 }.Index())
            Tween.Run(t => die.Show(new(Y: (9.6f + 4.8f * (i % 3)) * MathF.Sin(t * MathF.Tau))), 6)
                .By(Eases.Linear).After(0.2f * i).Loop(-1).For(die);
    }
}
