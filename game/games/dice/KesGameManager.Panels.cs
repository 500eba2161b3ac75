using Parlour.UI.Dice;

namespace Parlour.Dice;

/// <summary>What opens over the board, the end of the game, and the ways out of it.</summary>
public sealed partial class KesGameManager
{
    /// <summary>The best game that was played alone before this one.</summary>
    int bestScore;

    /// <summary>The statistics were opened from the end of the game, and lead back there.</summary>
    bool isOverEnd;

    bool IsOver => numberOfRoundsDone == Figures.totalFigures || Array.TrueForAll(PMs, player => player.figuresLeft == 0);

    protected override void GoBack() => GoToMenu(finish: false);

    void BindPanels()
    {
        Bind(ui.settings, ui.stat, ui.rules);
        ui.btnHome.Click.Add(GoBack);
        ui.btnOptions.Click.Add(OpenOptionsScreen);
        ui.btnOptions.Enabled = !isLesson;
        ui.options.btnClose.Click.Add(ClosePanel);
        ui.options.btnNew.Click.Add(RelaunchThisGame);
        ui.options.btnStat.Click.Add(() => OpenStatScreen(ui.stat));
        ui.options.btnSettings.Click.Add(() => OpenPanel(ui.settings));
        ui.options.btnRules.Click.Add(() => OpenRulesScreen(ui.rules));

        var words = Texts.All("leaveSentence");
        ui.leaving.Say(words[0], words[1], stay: words[3], leave: words[2]);
        ui.leaving.btnStay.Click.Add(ClosePanel);
        ui.leaving.btnLeave.Click.Add(LeaveAsAsked);
        ui.lostTime.btnYes.Click.Add(() => CloseLostTimeScreen(play: true));
        ui.lostTime.btnHome.Click.Add(() => CloseLostTimeScreen(play: false));

        ui.end.btnClose.Click.Add(ClosePanel);
        ui.end.btnReplay.Click.Add(GoToTheSameGame);
        ui.end.btnHome.Click.Add(() => GoToMenu(finish: true));
        ui.end.btnStat.Click.Add(() =>
        {
            OpenStatScreen(ui.stat);
            isOverEnd = true;
        });
        ui.rate.Initialize(this, ClosePanel);
    }

    void OpenOptionsScreen()
    {
        PlaySound("option");
        // Another game would end the one in play.
        ui.options.btnNew.IsWayOut = phase != Phase.Over;
        ui.options.btnNew.rank.SelectedPage = phase == Phase.Over ? "first" : "plain";
        PopUps.Open(ui.options, 0.4f, ClosePanel);
    }

    protected override void ClosePanel()
    {
        base.ClosePanel();
        if (!IsDevice)
        {
            playerName[0] = Data.myName;
            ShowNames();
        }
        if (!isOverEnd)
            return;
        isOverEnd = false;
        PopUps.Open(ui.end, onBack: ClosePanel);
    }

    void OpenRateScreen()
    {
        Data.showRate = false;
        PlaySound("open");
        PopUps.Open(ui.rate, onBack: ui.rate.CloseRateScreen);
    }

    /// <summary>Time is up, whatever lies over the board.</summary>
    void OpenLostTimeScreen()
    {
        phase = Phase.Over;
        game?.Stop();
        ShowTurn();
        PlaySound("open");
        PopUps.Open(ui.lostTime, onBack: () => CloseLostTimeScreen(play: false), endsGame: true);
    }

    void CloseLostTimeScreen(bool play)
    {
        PlaySound("close");
        if (play)
            GoToTheSameGame();
        else
            GoToMenu(finish: true);
    }

    /// <summary>
    /// Asks before a game under way is given up. One against the clock is under way from the start; of a lesson nothing is lost.
    /// </summary>
    bool MustAsk => !Data.showTutorial && !IsOver && phase != Phase.Over && (numberOfRoundsDone > 0 || IsOnline);

    protected override Component? OpenLeavingScreen()
    {
        if (!MustAsk)
            return null;
        OpenPanel(ui.leaving, over: true);
        return ui.leaving;
    }

    /// <summary>Whoever stays wants to play on, and no longer needs the options.</summary>
    void RelaunchThisGame()
    {
        PopUps.Close();
        AskToLeave(GoToTheSameGame);
    }

    void GoToTheSameGame()
    {
        PlaySound("pop");
        GoTo(DiceGame.Board);
    }

    /// <summary>Whatever is still going on in this game doesn't count any more.</summary>
    void GoTo(string scene)
    {
        game?.Stop();
        App.Scenes.Load(scene);
    }

    void GoToMenu(bool finish)
    {
        if (!finish)
        {
            AskToLeave(() => GoToMenu(finish: true));
            return;
        }
        PlaySound("back");
        GoTo(DiceGame.Menu);
        // Whoever leaves the lesson wants to play.
        Data.showTutorial = false;
    }

    void SaveResult()
    {
        var results = KesSaveManager.Instance;
        bestScore = results[KesSaveManager.bestScore, 0];
        var hasWon = PMs.Length == 1 || PMs[0].score >= PMs[1].score;
        results.SaveGame(PMs[0], hasWon, IsAlone ? 0 : 1);
        Data.showRate = hasWon && Data.numberOfRates <= 3 && results.Games > 40 * Data.numberOfRates + 20;
    }

    void EndOfGame()
    {
        phase = Phase.Over;
        ShowTurn();
        if (!Data.showTutorial)
            AdsAll.Instance.ShowInterstitial();
        PlaySound("end");
        ui.end.Prepare(PMs, playerName, EndSentence());
        if (Data.showTutorial)
        {
            ui.end.kind.SelectedPage = "lesson";
            ui.end.ShowResult(PMs);
            // This panel has no button, and the lesson itself only leads on.
            PopUps.WayBack = ui.btnHome;
            PopUps.Open(ui.end, onBack: GoBack);
            return;
        }
        PopUps.Open(ui.end, onBack: ClosePanel, endsGame: true);
        Start(ScorePlayerAnimation());
    }

    bool IsTriumph => IsAlone ? PMs[0].score > bestScore : !IsDevice && PMs[0].score > PMs[1].score;

    string EndSentence()
    {
        var sentence = Texts.All("endGameSentence");
        if (IsAlone)
            return IsTriumph ? sentence[7] : sentence[0] + PMs[0].score + sentence[1];
        var lead = PMs[0].score - PMs[1].score;
        if (lead == 0)
            return sentence[6];
        return IsDevice ? sentence[2] + (lead > 0 ? 1 : 2) + sentence[3] : sentence[lead > 0 ? 4 : 5];
    }

    /// <summary>The totals count up until the first player's is reached; a press brings them there at once.</summary>
    IEnumerable<Wait> ScorePlayerAnimation()
    {
        var (end, click) = (ui.end, 0f);
        end.sentence.Visible = false;
        yield return Wait.Seconds(0.5f);
        var steps = PMs[0].score - UIEndPanel.StartOf(PMs[0].score);
        for (var counted = 0f; counted < steps; counted += 60 * App.Time.Delta)
        {
            end.ShowTotals(PMs, (int)counted);
            click += App.Time.Delta;
            if (click >= 0.05f)
            {
                click = 0;
                PlaySound("click");
            }
            yield return Wait.NextFrame;
            // They are still to be read, and the press that brings them there is meant for that.
            App.Stage.LetRead(end);
            if (App.Input.Phase == TouchPhase.Begin)
                break;
        }

        end.ShowResult(PMs);
        Bounce(end.column0.total, 0.3f);
        end.sentence.SetScale(0);
        end.sentence.Visible = true;
        Start(StaticMove.ChangeUIObjectScale(end.sentence, 1, Eases.BackOut, 0.5f));
        if (!IsTriumph)
            yield break;
        PlaySound("win");
        yield return Wait.Through(Burst(endSparks, end.sentence, 1));
    }
}
